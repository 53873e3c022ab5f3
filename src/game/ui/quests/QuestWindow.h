#pragma once
#include "game/ui/flights/FlyAnimationHelper.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/quests/QuestItems.h"
#include "game/ui/rewards/PrizeBubble.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/widgets/Progressbars.h"

namespace Quillmont::Game {

class QuestController;

/// The chapter that is played: how far it is, the present at its end, and what can be done next. A quest is paid here
/// and then played where it belongs.
class QuestWindow final : public Ui::Window, public LoaderOf<GameWindowManager::OpenQuestWindow> {
    COMPONENT(QuestWindow)
public:
    void Load(Base::Action<> onClose) override;
    void Close() override;
    void Dispose(bool destroyObj) override;

    /// Where chapter rewards come from.
    Platform::UiRect& Present() const { return _prizeButton->Owner().GetRect(); }
    QuestItem* FindQuestItem(int questId) const; ///< null when it has no card

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void DetachListeners() override;
    void OnCompleteShowing() override;
    void ClearOnDestroy(bool restart) override;

private:
    static QuestController& Quests();
    void Arrange();
    void Fill();
    void FillRanges();
    void FillCards();
    void ShowProgress(float seconds);
    float Progress() const;
    void OnItemClick(QuestItem& item);
    void StartQuest(QuestItem& item);
    void HandOver(const QuestLibItem& quest);
    void CompleteHere(const QuestLibItem& quest);
    void SlideCardsIn();
    void GiveChapterPrize();
    void TogglePrize(Ui::BaseButton&) { _prizeBubble->ToggleState(); }
    float Shown() const { return _shownProgress; }
    void SetShown(float progress);

    std::shared_ptr<Platform::Template> _rangeTemplate, _questTemplate;
    Platform::Ref<Platform::Transform> _ranges;
    Platform::Ref<Platform::GridLayout> _quests;
    Platform::Ref<Platform::ScrollView> _questsScroll;
    Platform::Ref<Platform::UiRect> _sheet, _cardsArea;
    Platform::Ref<Ui::Progressbar> _prizeProgressbar;
    Platform::Ref<Platform::Label> _prizeLabel;
    Platform::Ref<Ui::BaseButton> _prizeButton;
    Platform::Ref<Platform::SceneObject> _prizeCheck;
    Platform::Ref<PrizeBubble> _prizeBubble;
    Platform::Ref<SoftCurrencyPanel> _softCurrencyPanel;
    Platform::Ref<FlyAnimationHelper> _flyAnimationHelper;

    Base::Action<> _onClose;
    std::vector<Platform::Ref<RangeItem>> _rangeItems;
    std::vector<Platform::Ref<QuestItem>> _questItems;
    int _shownRange = 0; ///< the one whose quests the player saw last
    float _shownProgress = 0;
    Platform::Sequence _sequence;
    Platform::Tween _progressTween;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
