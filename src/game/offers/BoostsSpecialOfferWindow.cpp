#include "game/offers/BoostsSpecialOfferWindow.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(BoostsSpecialOfferWindow, OfferWindow) {
    type.Field("buyButton", &BoostsSpecialOfferWindow::_buyButton)
        .Field("sale", &BoostsSpecialOfferWindow::_sale)
        .Field("saleLabel", &BoostsSpecialOfferWindow::_saleLabel)
        .Field("drops", &BoostsSpecialOfferWindow::_drops);
}

void BoostsSpecialOfferWindow::Load(Base::Action<> onClose) {
    if (!LoadOffer(BankType::BoostsOffer, std::move(onClose))) return;
    _sale->SetActive(Pack().discount >= 1);
    _saleLabel->SetText(Base::Format("{0}{1}", Pack().discount, LocaleLibrary::Text("shared.sale")));
    _drops->Load(Drops::Known(Pack().drop));
    ShowPriceOn(*_buyButton);
}

void BoostsSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Base::Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
}

} // namespace Quillmont::Game
