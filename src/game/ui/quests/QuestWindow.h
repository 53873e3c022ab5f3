#pragma once
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/ui/flights/FlyAnimationHelper.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/quests/QuestItems.h"
#include "game/ui/rewards/PrizeBubble.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/widgets/Progressbars.h"

namespace Quillmont::Game {

class QuestController;

/// The chapter that is played: how far it is, the present at its end, and what can be done next. A quest is paid here
/// and then played where it belongs. Who comes back after the last quest of a range sees the next one open.
class QuestWindow final : public Ui::Window, public LoaderOf<OpenQuestWindow>, public CurrentWindow<QuestWindow> {
    COMPONENT(QuestWindow)
public:
    void Load(Base::Action<> onClose) override;
    void Close() override;

    /// Where chapter rewards come from.
    Platform::UiRect& Present() const { return _prizeButton->Owner().GetRect(); }
    QuestItem* FindQuestItem(int questId) const; ///< null when it has no card
    void LockScroll() { SetScrollOn(false); }
    void UnlockScroll() { SetScrollOn(true); }
    void SetQuestsVisible(bool isVisible) { _questsGroup->alpha = isVisible ? 1 : 0; }

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void AnimateShow(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;

private:
    static QuestController& Quests();
    void SetScrollOn(bool isOn);
    void Arrange();
    void ArrangeSlowly();
    float SheetTop() const { return _sheetTop; }
    void SetSheetTop(float top);
    void Fill();
    void FillPicture();
    void LoadImage(const Core::BundleLibItem* bundle, const char* name, Platform::Image& image);
    void FillRanges();
    void ScrollToCurrentRange();
    void FillPrize();
    void FillAd();
    void FillCards(std::string_view from);
    void LiveReload();

    float Progress(const QuestRangeLibItem* ignored) const;
    float Shown() const { return _shownProgress; }
    void SetShown(float progress);
    Platform::Tween ShowProgress(float progress, float seconds);

    void OnItemClick(QuestItem& item);
    void StartQuest(QuestItem& item);
    void RememberRange(const QuestLibItem& quest);
    void HandOver(const QuestLibItem& quest);

    void ShowNewRange(Base::Action<> onDone);
    float SlideCardsIn(Platform::Sequence& sequence);
    void WobblePresent(Platform::Sequence& sequence, float time);
    void GiveChapterPrize(Base::Action<> onDone);
    void TogglePrize(Ui::BaseButton&);
    void OnWatchClick(Ui::BaseButton&);

    std::shared_ptr<Platform::Template> _rangeTemplate, _questTemplate;
    Platform::Ref<Platform::LinearLayout> _ranges;
    Platform::Ref<Platform::GridLayout> _quests;
    Platform::Ref<Platform::CanvasGroup> _questsGroup;
    Platform::Ref<Platform::ScrollView> _rangesScroll, _questsScroll;
    Platform::Ref<Platform::UiRect> _view, _sheet;
    Platform::Ref<Platform::Image> _chapterImage, _host;
    Platform::Ref<Ui::Progressbar> _prizeProgressbar;
    Platform::Ref<Platform::Label> _prizeLabel;
    Platform::Ref<Ui::BaseButton> _prizeButton;
    Platform::Ref<Platform::SceneObject> _prizeCheck, _prizeEffect;
    Platform::Ref<PrizeBubble> _prizeBubble;
    Platform::Ref<QuestAdsWindowItem> _advItem;
    Platform::Ref<SoftCurrencyPanel> _softCurrencyPanel;
    Platform::Ref<FlyAnimationHelper> _flyAnimationHelper;

    Base::Action<> _onClose;
    std::vector<Platform::Ref<RangeItem>> _rangeItems;
    std::vector<Platform::Ref<QuestItem>> _questItems;
    std::optional<int> _completedRangeId; ///< whose last quest was begun; its end has not been shown yet
    std::optional<Drops> _advDrop;
    float _shownProgress = 0, _sheetTop = 0, _sheetLeft = 0;
    Platform::Sequence _sequence;
    Platform::Tween _sheetMotion;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
