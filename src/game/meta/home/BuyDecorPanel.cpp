/*
 * Shows one look with its picture, name and price, and turns the two buttons into a single answer.
 * Load fills the panel and remembers the look in _skin; Accept and Close each take it out before
 * they raise their event, so a second tap finds nothing left to answer. The picture may come later
 * than the rest.
 */
#include "game/meta/home/BuyDecorPanel.h"
#include "core/audio/AudioController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(BuyDecorPanel, Ui::OverlayPanel) {
    type.Field("acceptBtn", &BuyDecorPanel::_acceptBtn)
        .Field("declineBtn", &BuyDecorPanel::_declineBtn)
        .Field("decorImage", &BuyDecorPanel::_decorImage)
        .Field("name", &BuyDecorPanel::_name)
        .Field("price", &BuyDecorPanel::_price);
}

void BuyDecorPanel::Load(const DecorSkinLibItem& skin) {
    _skin = &skin;
    _name->SetText(skin.title);
    // Looks that are paid for with ads have no sum to show, so the price is hidden for them as it
    // is for free ones.
    const bool costsMoney = skin.IsPaid() && skin.paidSettings.PaidType() != PaidSettings::EPaidType::Ads;
    _price->Owner().SetActive(costsMoney);
    if (costsMoney) {
        const PriceItem money = skin.paidSettings.Price().moneyPriceItems.front();
        _price->SetCurrency(MainPicture(money.Picture()), money.value);
    }
    _decorImage->SetSprite(nullptr);
    if (const DecorLibItem* decor = skin.Decor())
        decor->GetSpriteForPreview(skin.systemId, ESpriteType::Preview,
                                   Bind(this, [this, &skin](std::shared_ptr<const Sprite> picture) {
                                       // A slow picture of an earlier look must not cover the one
                                       // loaded since; after an answer _skin is null and the
                                       // picture is dropped, too.
                                       if (_skin == &skin) _decorImage->SetSprite(std::move(picture));
                                   }));
}

void BuyDecorPanel::PerformInit() {
    OverlayPanel::PerformInit();
    _acceptBtn->SetText(LocaleLibrary::Text("panels.skins.apply"));
    _acceptBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { Accept(); }));
    _declineBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { Close(); }));
}

void BuyDecorPanel::PerformBeforeShow() { Core::AudioController::PlayClip(*this, "long_click"); }

void BuyDecorPanel::Accept() {
    if (const auto* skin = std::exchange(_skin, nullptr)) OnDecorAccept.Raise(skin->systemId);
}

void BuyDecorPanel::Close() {
    if (std::exchange(_skin, nullptr)) OnDecline.Raise();
}

} // namespace Quillmont::Game
