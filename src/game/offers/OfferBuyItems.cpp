/*
 * Fills the cards of offers with several packs, and the small card that shows a single skin.
 * SpecialOfferBuyItem does the shared work in Load and leaves the goods to SetDrop, which the
 * double and triple cards fill in their own ways. A click goes out through OnBuyClick with the
 * pack of the card.
 */
#include "game/offers/OfferBuyItems.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

// --- One of the packs

DECLARE_COMPONENT(SpecialOfferBuyItem, Component) {
    type.Field("title", &SpecialOfferBuyItem::_title)
        .Field("buyBtn", &SpecialOfferBuyItem::_buyBtn)
        .Field("content", &SpecialOfferBuyItem::_content)
        .Field("completeIcon", &SpecialOfferBuyItem::_completeIcon);
}

void SpecialOfferBuyItem::OnAwake() {
    _buyBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) {
        // Until Load has run there is no pack, and a click does nothing.
        if (_bankItem) OnBuyClick.Raise(*_bankItem);
    }));
}

void SpecialOfferBuyItem::Load(const BankLibItem& pack, bool isBought) {
    // Set before SetDrop, because the double card calls Pack() there, which dereferences this
    // pointer. The pack is not copied and must outlive the card.
    _bankItem = &pack;
    _title->SetText(pack.title);
    _buyBtn->SetText(AppPurchasingUtil::GetStoreLocalizedPrice(pack));
    SetDrop(Drops::Known(pack.drop));
    SetBought(isBought);
}

void SpecialOfferBuyItem::SetBought(bool isBought) {
    constexpr float FADED = 0.5f;
    // Both states are written in full, so a card can go from bought back to on sale.
    _content->alpha = isBought ? FADED : 1;
    _completeIcon->SetActive(isBought);
    if (isBought) _buyBtn->Lock();
    else _buyBtn->Unlock();
}

// --- Of two

DECLARE_COMPONENT(DoubleSpecialOfferBuyItem, SpecialOfferBuyItem) {
    type.Field("drops", &DoubleSpecialOfferBuyItem::_drops).Field("price", &DoubleSpecialOfferBuyItem::_price);
}

void DoubleSpecialOfferBuyItem::SetDrop(const Drops& drops) {
    _drops->Load(drops);
    _price->Load(Pack());
}

// --- Of three

DECLARE_COMPONENT(TripleSpecialOfferBuyItem, SpecialOfferBuyItem) {
    type.Field("animator", &TripleSpecialOfferBuyItem::_animator)
        .Field("simpleDropItem", &TripleSpecialOfferBuyItem::_simpleDropItem)
        .Field("simpleDropsLayout", &TripleSpecialOfferBuyItem::_simpleDropsLayout);
}

void TripleSpecialOfferBuyItem::SetDrop(const Drops& drops) {
    _simpleDropsLayout->DestroyChildren();
    for (const UIDrop::Data& data : DropsOnCards(drops))
        _simpleDropItem->Instantiate<UIDrop>(&_simpleDropsLayout->GetTransform()).SetData(data);
    // The goods stay hidden until Show brings them in.
    _simpleDropsLayout->SetActive(false);
}

void TripleSpecialOfferBuyItem::Show() {
    constexpr float CARD_COMES = 0.5f;
    _animator->Play("Show", 0);
    // A second Show starts the half second anew instead of leaving two delays running.
    _dropsCome.Kill();
    _dropsCome = Tweens::Delay(CARD_COMES, Bind(this, [this] { _simpleDropsLayout->SetActive(true); }));
}

void TripleSpecialOfferBuyItem::Hide() {
    // Without this a delay still running would bring the goods back after the card was hidden.
    _dropsCome.Kill();
    _animator->Play("Hide", 0);
    _simpleDropsLayout->SetActive(false);
}

// --- Something to wear

DECLARE_COMPONENT(NpcSkinOfferPanelItem, Component) { type.Field("decorIcon", &NpcSkinOfferPanelItem::_decorIcon); }

void NpcSkinOfferPanelItem::Load(const NpcSkinLibItem& skin) {
    const NpcBodyPartLibItem* part = skin.NpcBodyPartLibItem();
    if (!part) return;
    const auto show = [this](std::shared_ptr<const Sprite> sprite) {
        // An empty sprite is passed over, which leaves the icon as it was.
        if (sprite) _decorIcon->SetSprite(std::move(sprite));
    };
    skin.GetSpriteForPreview(part->name, ESpriteType::Preview, Bind(this, show), true);
}

} // namespace Quillmont::Game
