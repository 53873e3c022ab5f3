/*
 * Fills the window that sells one pack of clothes and shows a character wearing them. Load takes
 * the goods the player does not own yet, lays out a card for each skin the library knows, and puts
 * the remaining goods in a panel of their own. Payment is by the buy button or by films, and Load
 * picks which content is seen. The skins kept in _skins are needed again when BeginShow shows the
 * character and TryOnSkins dresses it, so Load has to come first.
 */
#include "game/offers/NpcSkinConversionSpecialOfferWindow.h"
#include "game/player/library/CharacterLibraries.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(NpcSkinConversionSpecialOfferWindow, OfferWindow) {
    type.Field("buyButton", &NpcSkinConversionSpecialOfferWindow::_buyButton)
        .Field("watchAdsButton", &NpcSkinConversionSpecialOfferWindow::_watchAdsButton)
        .Field("buyContent", &NpcSkinConversionSpecialOfferWindow::_buyContent)
        .Field("adsContent", &NpcSkinConversionSpecialOfferWindow::_adsContent)
        .Field("adsCounter", &NpcSkinConversionSpecialOfferWindow::_adsCounter)
        .Field("description", &NpcSkinConversionSpecialOfferWindow::_description)
        .Field("price", &NpcSkinConversionSpecialOfferWindow::_price)
        .Field("topBg", &NpcSkinConversionSpecialOfferWindow::_topBg)
        .Field("bottomBg", &NpcSkinConversionSpecialOfferWindow::_bottomBg)
        .Field("scroll", &NpcSkinConversionSpecialOfferWindow::_scroll)
        .Field("layout", &NpcSkinConversionSpecialOfferWindow::_layout)
        .Field("skinTemplate", &NpcSkinConversionSpecialOfferWindow::_skinTemplate)
        .Field("character", &NpcSkinConversionSpecialOfferWindow::_character)
        .Field("place", &NpcSkinConversionSpecialOfferWindow::_place)
        .Field("dropPanel", &NpcSkinConversionSpecialOfferWindow::_dropPanel)
        .Field("currencyDrop", &NpcSkinConversionSpecialOfferWindow::_currencyDrop)
        .Field("drops", &NpcSkinConversionSpecialOfferWindow::_drops);
}

void NpcSkinConversionSpecialOfferWindow::Load(BankType type, Base::Action<> onClose) {
    // Cleared before LoadOffer can fail, so that a window that did not load holds no skins of an
    // earlier pack.
    _skins.clear();
    if (!LoadOffer(type, std::move(onClose))) return;
    SetFullScreen(Screen::IsPortrait());
    // Texts are taken by position: 0 is the title, 1 the description, and RewardTitle takes 4.
    Dummy().title->SetText(PackText(0));
    _description->SetText(PackText(1));
    _bottomBg->SetColor(ParseHtmlColor(Pack().firstColor));
    _topBg->SetColor(ParseHtmlColor(Pack().secondColor));
    _price->Load(Pack());
    ShowPriceOn(*_buyButton);
    _watchAdsButton->SetText(Locale("npcSkinConversion.adsBtn"));
    // With 3 films left the ads content is seen and the counter says x3; with 0 the buy content is
    // seen instead.
    _buyContent->SetActive(FilmsLeft() == 0);
    _adsContent->SetActive(FilmsLeft() > 0);
    // Called here by hand to fill the counter before the first film.
    OnFilmWatched();
    const Drops goods = Drops::Known(Pack().drop).WithoutOwned();
    ShowSkins(goods);
    ShowOtherGoods(goods);
}

void NpcSkinConversionSpecialOfferWindow::ShowSkins(const Drops& goods) {
    _layout->DestroyChildren();
    for (const DropItem& item : goods.wardrobeSkins) {
        const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(item.id);
        // An id the library does not know gets neither a card nor a place in _skins.
        if (!skin) continue;
        _skins.push_back(skin);
        _skinTemplate->Instantiate<NpcSkinOfferPanelItem>(&_layout->GetTransform()).Load(*skin);
    }
}

void NpcSkinConversionSpecialOfferWindow::ShowOtherGoods(Drops goods) {
    // The goods came by value, so the caller's copy keeps its skins. They have cards already and
    // must not appear twice.
    goods.wardrobeSkins.clear();
    const std::vector<UIDrop::Data> others = DropsOnCards(goods);
    _dropPanel->SetActive(!others.empty());
    _currencyDrop->Owner().SetActive(false);
    // There is one card for currency, so if several such drops came, the last would stay on it.
    for (const UIDrop::Data& data : others) {
        if (data.dropItem.type != DropItem::CURRENCY_DROP) continue;
        _currencyDrop->Owner().SetActive(true);
        _currencyDrop->SetData(data);
    }
    _drops->Load(goods);
}

void NpcSkinConversionSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
    ListenTo(*_watchAdsButton, Bind(this, [this](Ui::BaseButton&) { WatchFilm(); }));
}

/// Nothing is worn over what the pack holds.
void NpcSkinConversionSpecialOfferWindow::TryOnSkins() {
    // Built once, at the first call. It goes on before the skins of the pack, so a coat among
    // those is tried on after it and is not undone.
    static const NpcSkinLibItem NO_COAT = [] {
        NpcSkinLibItem none;
        none.defaultSkin = true;
        none.npcBodyPart = NpcBodyPartLibrary::COAT;
        return none;
    }();
    _character->TryOnSkin(NO_COAT);
    for (const NpcSkinLibItem* skin : _skins) _character->TryOnSkin(*skin);
}

/// She turns once, to be seen from all sides.
void NpcSkinConversionSpecialOfferWindow::BeginShow() {
    constexpr Ui::DebugInfo INFO = "NpcSkinConversionSpecialOfferWindow::BeginShow";
    constexpr float TIME = 0.8f;
    OfferWindow::BeginShow();
    _scroll->SetVerticalPosition(1);
    // Dressing waits for the character to report that it is shown.
    _character->Show(Bind(this, [this] {
        TryOnSkins();
        // An earlier turn is ended first, or two tweens would rotate the same transform. A full
        // 360 degrees in 0.8 seconds brings the character back to where it faced.
        _turn.Kill();
        _turn = Ui::DORotateDbg(*_place, INFO, {0, 360, 0}, TIME, true);
    }));
}

void NpcSkinConversionSpecialOfferWindow::OnFilmWatched() { _adsCounter->SetText(Base::Format("x{0}", FilmsLeft())); }

void NpcSkinConversionSpecialOfferWindow::ClearOnDestroy(bool restart) {
    // The turn moves _place, so it ends before the character and the base window are cleared.
    _turn.Kill();
    _character->Clear();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
