/*
 * Shows the AFK offer, which is had either for money or for films. Load stops when LoadOffer
 * fails; otherwise it fills title, drops and price and shows one of the two buttons, by whether
 * FilmsLeft is above zero. Taps go on to BuyPack or WatchFilm.
 */
#include "game/offers/AfkSpecialOfferWindow.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;

DECLARE_COMPONENT(AfkSpecialOfferWindow, OfferWindow) {
    type.Field("buyButton", &AfkSpecialOfferWindow::_buyButton)
        .Field("watchAdsButton", &AfkSpecialOfferWindow::_watchAdsButton)
        .Field("adsCounter", &AfkSpecialOfferWindow::_adsCounter)
        .Field("drops", &AfkSpecialOfferWindow::_drops);
}

void AfkSpecialOfferWindow::Load(Base::Action<> onClose) {
    if (!LoadOffer(BankType::AFK, std::move(onClose))) return;
    const std::string title = PackText(0);
    Dummy().title->SetText(title.empty() ? Locale("afkSpecialOffer.title") : title);
    _drops->Load(Drops::Known(Pack().drop));
    const bool isForFilms = FilmsLeft() > 0;
    _buyButton->Owner().SetActive(!isForFilms);
    _watchAdsButton->Owner().SetActive(isForFilms);
    ShowPriceOn(*_buyButton);
    _watchAdsButton->SetText(Locale("afkSpecialOffer.watchAdsButton"));
    // Fills the counter for the first time: with 3 films left it reads "x3".
    OnFilmWatched();
}

void AfkSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
    ListenTo(*_watchAdsButton, Bind(this, [this](Ui::BaseButton&) { WatchFilm(); }));
}

void AfkSpecialOfferWindow::OnFilmWatched() { _adsCounter->SetText("x" + std::to_string(FilmsLeft())); }

} // namespace Quillmont::Game
