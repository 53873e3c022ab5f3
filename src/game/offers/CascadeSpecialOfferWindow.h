#pragma once
#include "game/player/offers/CascadeSpecialOfferController.h"
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/offers/OfferWindow.h"
#include "game/ui/offers/PackDrops.h"
#include "platform/scene/Template.h"
#include "platform/ui/ScrollView.h"

namespace Quillmont::Game {

/// One step of a cascade.
class CascadeItem final : public Platform::Component {
    COMPONENT(CascadeItem)
public:
    enum class EState : std::uint8_t { Locked, Next, Taken };

    void Load(const BankLibItem& pack, std::size_t number); ///< the dearer, the more it looks
    void Load(const MarketLibItem& gift);
    void Show(EState state);
    void ShowTaken(Base::Action<> onDone);
    void Welcome(); ///< the cat comes over from the step before
    void HideArrow();

    OfferSubItemType ItemType() const { return _bankLibItem ? OfferSubItemType::Bank : OfferSubItemType::Market; }
    int Id() const { return _bankLibItem ? _bankLibItem->id : _marketLibItem->id; }
    bool IsSound() const; ///< what is said to be free costs nothing
    /// `reason`: what led the player here.
    Purchase MakePurchase(const std::string& reason, std::size_t step) const;
    Ui::SimpleTextButton& Button() const { return *_button; }

protected:
    void OnDestroyed() override;

private:
    void ShowReward(const Drops& drops, const std::string& words);

    Platform::Ref<Ui::SimpleTextButton> _button;
    Platform::Ref<Platform::Label> _crystalCount;
    Platform::Ref<Platform::SceneObject> _gift;
    Platform::Ref<Platform::Image> _gems; ///< in what holds as many
    std::vector<std::shared_ptr<Platform::Sprite>> _gemsImages;
    Platform::Ref<BankItemStartLevelBoostsGroup> _drops; ///< what else there is
    Platform::Ref<Platform::UiRect> _cat;                ///< sits on what is next
    Platform::Ref<Platform::SceneObject> _light, _completeIcon, _arrow;
    Platform::Ref<Platform::CanvasGroup> _content;
    const BankLibItem* _bankLibItem = nullptr;
    const MarketLibItem* _marketLibItem = nullptr;
    Platform::Sequence _taking, _hop;
};

/// Twelve steps, taken from above: two free ones, then paid and free ones in turn. Only the next one can be taken.
class CascadeSpecialOfferWindow final : public OfferWindow,
                                        public LoaderOf<OpenCascadeSpecialWindow>,
                                        public CurrentWindow<CascadeSpecialOfferWindow> {
    COMPONENT(CascadeSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;

    /// For lessons.
    const CascadeItem* FirstStep() const { return _steps.empty() ? nullptr : _steps.front().TryGet(); }

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void OnCompleteShowing() override;
    void OnSold(const Drops& goods) override;
    void ClearOnDestroy(bool restart) override;

private:
    void Arrange(const CascadeSpecialOfferController& offer);
    void Refresh();
    void ScrollToNext(float seconds);
    std::size_t Next() const; ///< the number of steps when all are taken
    void OnStepClick(const CascadeItem& step);
    void OnShown();
    void OnTaken();
    void Turn();

    std::shared_ptr<Platform::Template> _itemTemplate;
    Platform::Ref<Platform::UiRect> _contentItem;
    Platform::Ref<Platform::ScrollView> _scrollRect;
    std::vector<Platform::Ref<CascadeItem>> _steps;
    std::size_t _taken = 0; ///< the last one
    Platform::Tween _scrolling;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
