#pragma once
#include "game/offers/BundleOfferWindows.h"
#include "game/offers/BuyableItems.h"
#include "game/offers/WithImageTransitions.h"

namespace Quillmont::Game {

/// Two packs, and a helper for gems or a film. Who has all three sees the picture behind them.
class WithImageSpecialOfferWindow final : public BundleOfferWindow, public LoaderOf<OpenWithImageSpecialOfferWindow> {
    COMPONENT(WithImageSpecialOfferWindow)
public:
    void Load(BankType type, Base::Action<> onClose, Base::Action<> onPicture) override;

protected:
    void AttachListeners() override;
    void BeginShow() override;
    void AnimateHide(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;
    void OnSold(const Drops& goods) override;

private:
    void SetMarketContent();
    void SetHelperBought(bool isBought);
    void OnMarketClick(const MarketLibItem& item);
    void OnWatchAdvClick();
    Purchase PurchaseOfHelper(Purchase::Cost cost, const Drops& goods);
    void FlyPrice(Base::Action<> onDone);
    void OnTurned();
    void OnContinueClick(Ui::BaseButton&);

    Platform::Ref<UiSimpleMarketItem> _uiMarketItem;
    Platform::Ref<Platform::CanvasGroup> _helperCard; ///< fades when it was bought
    Platform::Ref<Platform::SceneObject> _helperDone; ///< lies on it then
    Platform::Ref<UIDrop> _mainReward;
    Platform::Ref<Platform::Image> _offerPicture;
    Platform::Ref<Platform::SceneObject> _mainRewardFlyParticles;
    Platform::Ref<Ui::DummyButton> _continueButton; ///< all of the window, once everything is bought
    Platform::Ref<Platform::Label> _continueText;
    Platform::Ref<WithImageItemTransitionController> _transitions;
    std::optional<Drops> _advDrop; ///< for a film
    bool _isHelperBought = false;  ///< it was the last thing that was bought
    Platform::Sequence _flight;
};

} // namespace Quillmont::Game
