/*
 * Fills the window that sells the golden pass in a bundle and ties its button to the purchase.
 * Texts, price and colours come from the loaded pack, the pictures from the pass, so Load needs
 * both before it calls ShowArt. The character is put up at run time and receives its picture
 * through a small component of its own.
 */
#include "game/offers/BattlePassSaleSpecialOfferWindow.h"
#include "game/ui/PassArt.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(BattlePassSaleOfferCharImage, Component) {
    type.Field("image", &BattlePassSaleOfferCharImage::_image);
}

void BattlePassSaleOfferCharImage::SetImage(const std::shared_ptr<const Sprite>& picture) {
    PassArt::Show(_image.TryGet(), picture);
}

DECLARE_COMPONENT(BattlePassSaleSpecialOfferWindow, PassOfferWindow) {
    using W = BattlePassSaleSpecialOfferWindow;
    type.Field("buyButton", &W::_buyButton)
        .Field("price", &W::_price)
        .Field("description", &W::_description)
        .Field("bgImage", &W::_bgImage)
        .Field("coloredImages", &W::_coloredImages)
        .Field("decorImages", &W::_decorImages)
        .Field("characterPlace", &W::_characterPlace)
        .Field("decorPlace", &W::_decorPlace);
}

void BattlePassSaleSpecialOfferWindow::Load(std::shared_ptr<BattlePass> pass, BankType type, Base::Action<> onClose) {
    // Everything below reads the pack or the pass, so a failed offer or a null pass ends here.
    if (!LoadOffer(type, std::move(onClose)) || !pass) return;
    _battlePass = std::move(pass);
    // The pack's first text is the title, its second the description.
    Dummy().title->SetText(PackText(0));
    _description->SetText(PackText(1));
    ShowPriceOn(*_buyButton);
    _price->Load(Pack());
    ShowArt();
}

void BattlePassSaleSpecialOfferWindow::ShowArt() {
    _bgImage->SetColor(ParseHtmlColor(Pack().firstColor));
    for (const auto& image : _coloredImages) image->SetColor(ParseHtmlColor(Pack().secondColor));
    for (const auto& image : _decorImages) PassArt::Show(image.TryGet(), PassArt::Find(*_battlePass, PassArt::SIGNS));
    PutUp("decorImg", *_decorPlace);
    const SceneObject* host = PutUp("char", *_characterPlace);
    // The object may be missing or lack the component; then the window simply shows no character.
    if (auto* image = host ? host->Find<BattlePassSaleOfferCharImage>() : nullptr)
        image->SetImage(PassArt::Find(*_battlePass, PassArt::GLAD_CHARACTER));
}

void BattlePassSaleSpecialOfferWindow::AttachListeners() {
    PassOfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
}

} // namespace Quillmont::Game
