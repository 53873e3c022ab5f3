/*
 * Fills the panel under one decor on sale: the label, a price whose colour tells whether the
 * player can pay, and a preview picture that is handed over through a callback. The loader stands
 * in until that callback runs, and each request takes a new number, so an answer to an older
 * request is dropped.
 */
#include "game/meta/home/DecorBuyPanels.h"
#include "game/player/Player.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(BPDecorSkinPanel, ButtonPanel) {
    type.Field("priceCount", &BPDecorSkinPanel::_priceCount)
        .Field("label", &BPDecorSkinPanel::_label)
        .Field("loaderIcon", &BPDecorSkinPanel::_loaderIcon)
        .Field("decorImage", &BPDecorSkinPanel::_decorImage);
}
DECLARE_COMPONENT(BPDecorEventClosePanel, ButtonPanel) {}

void BPDecorSkinPanel::Load(const BPEventDecor& decor) {
    constexpr const char *USUAL_PRICE_COLOR = "#FFFFFF", *CANT_BUY_PRICE_COLOR = "#DB2323";
    _label->SetText(LocaleLibrary::Text("windows.battlepassEvent.buyItemLabel"));
    _priceCount->SetText(std::to_string(decor.price.GetBPToken()));
    const bool canPay = Player::Get().Price->CheckCanPayPrice(decor.price);
    _priceCount->SetColor(ParseHtmlColor(canPay ? USUAL_PRICE_COLOR : CANT_BUY_PRICE_COLOR));
    const DecorLibItem* thing = decor.decor->Decor();
    _loaderIcon->SetActive(thing != nullptr);
    _decorImage->Owner().SetActive(false);
    if (!thing) return;
    // The capture raises _request and keeps the new value. If two decors are loaded in a row, the
    // first callback holds 1 while the field is 2, so its late picture can't replace the second
    // one.
    const auto show = [this, request = ++_request](std::shared_ptr<const Sprite> picture) {
        if (request != _request) return;
        _loaderIcon->SetActive(false);
        _decorImage->Owner().SetActive(picture != nullptr);
        if (picture) _decorImage->SetSprite(std::move(picture));
    };
    thing->GetSpriteForPreview(decor.decor->systemId, ESpriteType::Preview, Base::Bind(this, show));
}

} // namespace Quillmont::Game
