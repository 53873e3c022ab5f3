#pragma once
#include "game/offers/PackPrice.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/offers/OfferWindow.h"

namespace Quillmont::Game {

/// Something at once and something every day. Once it was bought, the presents that wait are taken here.
class SubscriptionOfferWindow final : public OfferWindow, public LoaderOf<OpenSubscriptionOfferWindow> {
    COMPONENT(SubscriptionOfferWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void ShowSecondsLeft(std::int64_t seconds) override;

private:
    void ShowPictures();
    void ShowForSale();
    void ShowBought();
    void OnBuyClick(Ui::BaseButton&);
    void OnGetClick(Ui::BaseButton&);

    Platform::Ref<Platform::Image> _mainBg, _mainBgItem, _windowBg, _itemImage; ///< what the offer's bundle brings
    Platform::Ref<Platform::Label> _amount, _description, _timeLeft;
    Platform::Ref<Platform::SceneObject> _forSale, _bought; ///< one of them is seen
    Platform::Ref<Ui::SimpleTextButton> _buyButton, _getButton;
    Platform::Ref<PackPrice> _price;
    Platform::Ref<Platform::SceneObject> _sale; ///< how much less it costs
    bool _isDiscount = false;                   ///< who had all its days may have it again for less
};

} // namespace Quillmont::Game
