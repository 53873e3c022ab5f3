/*
 * Runs a sale window whose pack may hold a decor skin. Loading fills texts, art and drops, and
 * remembers the skin in _dropDecor, which decides what happens next: with one, the window can
 * leave for a preview and come back, and a purchase ends in the showroom. On both ways the
 * caller's onClose is taken out of the window and handed on, so that it runs after the showroom
 * and not when the window closes.
 */
#include "game/meta/home/DecorOfferWindow.h"
#include "game/meta/home/IShowroom.h"
#include "game/meta/home/SkinBundles.h"
#include "game/ui/GameUIController.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(DecorOfferWindow, OfferWindow) {
    type.Field("buyButton", &DecorOfferWindow::_buyButton)
        .Field("decorBtn", &DecorOfferWindow::_decorBtn)
        .Field("description", &DecorOfferWindow::_description)
        .Field("saleContent", &DecorOfferWindow::_saleContent)
        .Field("sale", &DecorOfferWindow::_sale)
        .Field("decorImg", &DecorOfferWindow::_decorImg)
        .Field("currencyDrop", &DecorOfferWindow::_currencyDrop)
        .Field("drops", &DecorOfferWindow::_drops)
        .Field("background", &DecorOfferWindow::_background)
        .Field("bgImage", &DecorOfferWindow::_bgImage)
        .Field("panelImage", &DecorOfferWindow::_panelImage)
        .Field("mascotParent", &DecorOfferWindow::_mascotParent);
}

// False means that the base refused the offer, and nothing is filled in. The pack's texts are read
// by position: 0 is the title, 1 the description, 2 follows the discount number, and 3 heads the
// preview.
bool DecorOfferWindow::LoadDecorOffer(BankType type, Action<> onClose, Reopen reopen) {
    _reopen = std::move(reopen);
    if (!LoadOffer(type, std::move(onClose))) return false;
    SetFullScreen(Screen::IsPortrait());
    Dummy().title->SetText(PackText(0));
    _description->SetText(PackText(1));
    _saleContent->SetActive(Pack().discount >= 1);
    _sale->SetText(std::to_string(Pack().discount) + PackText(2));
    ShowPriceOn(*_buyButton);
    ShowArt();
    ShowDrops(Drops::Known(Pack().drop));
    return true;
}

/// Each pack brings a room and somebody who envies the player.
void DecorOfferWindow::ShowArt() {
    _bgImage->SetColor(ParseHtmlColor(Pack().firstColor));
    _panelImage->SetColor(ParseHtmlColor(Pack().secondColor));
    if (_mascot) _mascot->Destroy(); // it may be loaded again while it waits
    const IBundles::BundleRef art = TheOffer<BaseSpecialOfferController>()->Factory();
    // Without a bundle the colours are already set, but the background stays as it was and no
    // mascot appears.
    if (!art) return;
    _background->SetSprite(art->Find<Sprite>("background"));
    if (const auto mascot = art->Find<Template>("mascot")) _mascot = mascot->Instantiate(_mascotParent.TryGet());
}

// The drops come by value because the list is cut down at the end. If there are several decor
// skins, the last one is the one on offer; with none, or with an id the library doesn't know,
// _dropDecor is null and the preview button is hidden.
void DecorOfferWindow::ShowDrops(Drops goods) {
    _dropDecor = goods.decorSkins.empty() ? nullptr : DecorSkinLibrary::Get().GetItem(goods.decorSkins.back().id);
    _decorBtn->Owner().SetActive(_dropDecor);
    _currencyDrop->Owner().SetActive(false);
    for (const UIDrop::Data& data : DropsOnCards(goods)) {
        if (data.IsDecorDrop() && _decorImg)
            LoadDropPicture(data.dropItem,
                            Bind(this, [this](UIDrop::Picture picture) { _decorImg->SetSprite(std::move(picture)); }));
        // There is one currency card, so with several currency drops the last one stays on it.
        if (data.dropItem.type != DropItem::CURRENCY_DROP) continue;
        _currencyDrop->Owner().SetActive(true);
        _currencyDrop->SetData(data);
    }
    // Decor has its own picture and button, so it is taken out before the remaining goods go to
    // the group.
    goods.decorSkins.clear();
    _drops->Load(goods);
}

void DecorOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyUnplaced(Pack()); }));
    ListenTo(*_decorBtn, Bind(this, &DecorOfferWindow::OnDecorClick));
}

/// What is for the room is put up while the player looks on.
void DecorOfferWindow::OnSold(const Drops& goods) {
    if (!_dropDecor) return OfferWindow::OnSold(goods);
    ShowGoods(goods, Bind(this, [this] {
                  if (auto* hud = GameUIController::TryGet()) hud->SwitchToEmpty();
                  // This has to come before Close, as the callback now belongs to the showroom.
                  const Action<> onClose = TakeOnClose();
                  Close();
                  IShowroom::Get().ShowNewDecor(*_dropDecor, onClose);
              }));
}

void DecorOfferWindow::OnDecorClick(Ui::BaseButton&) {
    const auto decors =
        std::make_shared<const PreviewDecors>(PreviewDecors{.decors = {_dropDecor}, .title = PackText(3)});
    // Taps are blocked while the bundles are fetched and allowed again on success and failure
    // alike. If the fetch fails or the window is no longer open, it keeps its onClose and nothing
    // else happens.
    LockInteraction();
    FetchBundles(BundlesOf(decors->decors), Bind(this, [this, decors](bool isSuccess) {
                     AllowInteraction();
                     if (!isSuccess || State() != WindowState::Open) return;
                     if (auto* hud = GameUIController::TryGet()) hud->SwitchToEmpty();
                     // The way back holds copies of reopen and onClose instead of the window,
                     // which is closed before the preview starts.
                     const auto comeBack = [reopen = _reopen, onClose = TakeOnClose()] { reopen(onClose); };
                     Close();
                     IShowroom::Get().PreviewDecors(decors, comeBack);
                 }));
}

void DecorOfferWindow::ClearOnDestroy(bool restart) {
    if (_mascot) _mascot->Destroy();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
