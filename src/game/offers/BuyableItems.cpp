/*
 * Shows one helper on sale, for money or for a film, and passes a tap on to whoever listens;
 * nothing is bought here. SetInfo and SetAdvInfo both go through Show, which keeps the item and
 * picks the button to be seen, and then each puts the words on its own button. A tap on either
 * button raises the same event with the kept item, so the event alone does not tell money from
 * film.
 */
#include "game/offers/BuyableItems.h"
#include "base/Random.h"
#include "game/shell/windows/WindowText.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(UiSimpleMarketItem, Component) {
    type.Field("boost", &UiSimpleMarketItem::_boost)
        .Field("priceIcoTransform", &UiSimpleMarketItem::_priceIcoTransform)
        .Field("buyButton", &UiSimpleMarketItem::_buyButton)
        .Field("advWatchButton", &UiSimpleMarketItem::_advWatchButton)
        .Field("btnAnimator", &UiSimpleMarketItem::_btnAnimator);
}

void UiSimpleMarketItem::OnAwake() {
    // One handler serves both buttons. Until an item has been shown, a tap does nothing.
    const auto onClick = Base::Bind(this, [this](Ui::BaseButton&) {
        if (_marketItem) OnBuyClick.Raise(*_marketItem);
    });
    _buyButton->AddClickListener(onClick);
    if (_advWatchButton) _advWatchButton->AddClickListener(onClick);
}

void UiSimpleMarketItem::Lock() {
    _buyButton->Lock();
    if (_advWatchButton) _advWatchButton->Lock();
}

void UiSimpleMarketItem::Unlock() {
    _buyButton->Unlock();
    if (_advWatchButton) _advWatchButton->Unlock();
}

void UiSimpleMarketItem::SetInfo(const MarketLibItem& marketItem) {
    Show(marketItem, marketItem.Drop(), false);
    _buyButton->SetText(std::to_string(marketItem.Price().GetHard()));
}

void UiSimpleMarketItem::SetAdvInfo(const MarketLibItem& marketItem, const Drops& drops) {
    Show(marketItem, drops, true);
    if (_advWatchButton) _advWatchButton->SetText(WindowText("reward.buyBtn"));
}

/// One helper; drops without any leave what was shown before.
void UiSimpleMarketItem::Show(const MarketLibItem& marketItem, const Drops& drops, bool isForFilm) {
    // Only the address is kept, so the item has to live for as long as it is on show here.
    _marketItem = &marketItem;
    const auto datas = UIDrop::DatasOf(drops);
    const auto helper =
        std::ranges::find(datas, DropItem::BOOST_DROP, [](const auto& one) { return one.dropItem.type; });
    if (helper != datas.end()) _boost->SetData(*helper);
    _buyButton->Owner().SetActive(!isForFilm);
    if (_advWatchButton) _advWatchButton->Owner().SetActive(isForFilm);
}

/// Every now and then its button draws the eye.
Routine UiSimpleMarketItem::Beckon(UiSimpleMarketItem& item) {
    constexpr float LEAST = 2, MOST = 5;
    while (true) {
        // The pause comes first and is drawn anew for each round, from 2 to 5 seconds, so items
        // side by side seldom flash together.
        co_await Wait{Base::Random::Shared().Range(LEAST, MOST)};
        item._btnAnimator->Play("btnHighlight", 0);
    }
}

} // namespace Quillmont::Game
