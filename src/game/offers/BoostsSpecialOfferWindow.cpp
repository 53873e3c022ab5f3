/*
 * Fills a window with one pack of boosts, its price and its contents, and sells that pack at a tap
 * on the button.
 */
#include "game/offers/BoostsSpecialOfferWindow.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(BoostsSpecialOfferWindow, OfferWindow) {
    type.Field("buyButton", &BoostsSpecialOfferWindow::_buyButton)
        .Field("price", &BoostsSpecialOfferWindow::_price)
        .Field("drops", &BoostsSpecialOfferWindow::_drops);
}

void BoostsSpecialOfferWindow::Load(Base::Action<> onClose) {
    // A failed offer ends here, because the lines below read its pack.
    if (!LoadOffer(BankType::BoostsOffer, std::move(onClose))) return;
    _price->Load(Pack());
    _drops->Load(Drops::Known(Pack().drop));
    ShowPriceOn(*_buyButton);
}

void BoostsSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Base::Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
}

} // namespace Quillmont::Game
