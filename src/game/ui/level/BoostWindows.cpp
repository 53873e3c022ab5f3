/*
 * Fills and runs three small windows: one sells a boost for crystals, one sells a pack with turns
 * for real money, and one shows a boost that was given. Load has to come first, since it stores
 * the item, the goods and the callback that the click handlers use. The boost windows call back
 * once they are completely hidden, while the turns window calls back only after a successful
 * purchase. Both selling windows lock interaction before they buy, so that a second tap can't
 * start another purchase.
 */
#include "game/ui/level/BoostWindows.h"
#include "game/player/Player.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/EventNames.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/level/IStartLevelWindow.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

// --- A pack of a boost

DECLARE_COMPONENT(BoostBuyWindow, Ui::Window) {
    type.Field("buyButton", &BoostBuyWindow::_buyButton)
        .Field("description", &BoostBuyWindow::_description)
        .Field("buttonLabel", &BoostBuyWindow::_buttonLabel)
        .Field("priceLabel", &BoostBuyWindow::_priceLabel)
        .Field("boostCount", &BoostBuyWindow::_boostCount)
        .Field("boostImage", &BoostBuyWindow::_boostImage)
        .Field("buyButtonCrystalIcon", &BoostBuyWindow::_buyButtonCrystalIcon)
        .Field("counters", &BoostBuyWindow::_counters)
        .Field("flyAnimationHelper", &BoostBuyWindow::_flyAnimationHelper);
}

// Gives the row of names for a tag, or null for an unknown one. Callers then go on with empty
// place names and skip the trade record, so the sale itself does not depend on this table.
const BoostBuyWindow::Place* BoostBuyWindow::FindPlace(std::string_view tag) {
    namespace Tag = GamePlaceTag;
    // The columns can differ within a row: a boost asked for at FailLevel opens the shop as
    // BankFailLevel, but is recorded under StartLevel in both other columns.
    static constexpr Place PLACES[] = {
        {Tag::StartLevel, Tag::BankStartLevel, Tag::StartLevel, Tag::StartLevel},
        {Tag::FailLevel, Tag::BankFailLevel, Tag::StartLevel, Tag::StartLevel},
        {Tag::InsideLevel, Tag::BankInsideLevel, Tag::InsideLevel, Tag::InsideLevel},
        {Tag::AdviceLevel, Tag::AdviceLevel, Tag::FailLevel, Tag::AdviceLevel},
    };
    const auto found = std::ranges::find(PLACES, tag, &Place::tag);
    return found == std::end(PLACES) ? nullptr : found;
}

void BoostBuyWindow::Load(const BoostLibItem* boost, Ref<Ui::Window> startLevelWindow, Action<> callback,
                          std::string placeTag, bool fromRestartWindow) {
    _boost = boost;
    _startLevelWindow = startLevelWindow;
    _callback = std::move(callback);
    _placeTag = std::move(placeTag);
    _fromRestartWindow = fromRestartWindow;
    _market = MarketLibrary::Get().GetItemWithBoostDrop(boost->id);
    // OnBuyClick uses _market without a check, so a boost that has no market item must not get
    // past this point.
    if (!_market) throw Base::Error("nobody sells the boost " + boost->title);
    const Place* place = FindPlace(_placeTag);
    _counters->SetPlace(_placeTag, place ? std::string(place->bank) : std::string(), fromRestartWindow);
    Dummy().title->SetText(boost->title);
    _description->SetText(boost->description);
    _boostCount->SetText(Base::Format("x{0}", _market->Drop().GetBoostDropCount(boost->id)));
    _buttonLabel->SetText(LocaleLibrary::Text("windows.boostBuy.buyBtn"));
    _priceLabel->SetText(std::to_string(_market->Price().GetHard()));
    _boostImage->SetSprite(MainPicture(boost->ImagePath()));
}

void BoostBuyWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_buyButton, Bind(this, &BoostBuyWindow::OnBuyClick));
}

/// The player has the boost at once; the crystals only show what it cost.
void BoostBuyWindow::OnBuyClick(Ui::BaseButton& button) {
    constexpr float FLIGHT_TIME = 0.9f, FLIGHT_DELAY = 0.1f;
    // Read from the same market item as the labels, so the price and count recorded are those the
    // player saw.
    const int hard = _market->Price().GetHard(), count = _market->Drop().GetBoostDropCount(_boost->id);
    const Place* place = FindPlace(_placeTag);
    const Purchase purchase{.cost = _market->Price(),
                            .goods = Drops(Drops::Items{DropItem::Boost(_boost->id, count)}),
                            .place =
                                place ? Purchase::Place{std::string(place->report), "boost_buy"} : Purchase::Place()};
    if (!purchase.CanPay()) {
        // With too few crystals the shop opens and this window stays as it is, unlocked, so the
        // player can come back and press again.
        OpenBankWindow(_placeTag, place ? std::string(place->bank) : std::string(), _fromRestartWindow, nullptr, false);
        return;
    }
    LockInteraction();
    // Interaction returns when the crystals have landed, but the button itself stays locked until
    // the window is hidden, so the pack can't be bought again while it closes.
    button.Lock();
    // Chosen before the purchase, because a boost button that hears of the new count looks up
    // whether its boost is chosen. If it were not yet, the button would turn to Normal and take
    // the choice back. A start window that is gone or of another kind gives null here and is left
    // alone.
    if (auto* asking = dynamic_cast<IStartLevelWindow*>(_startLevelWindow.TryGet())) asking->Choose(*_boost, false);
    purchase.Buy();
    if (place)
        GameAnalyticsController::LogEvent(Records::BoostBuyLevelData(place->trade, _boost->id, count, hard, 0, false));
    const Action<> onFlown = Bind(this, [this] {
        AllowInteraction();
        Close();
    });
    // Kept so that ClearOnDestroy can stop it. With 0.1 s of delay and 0.9 s of flight, the window
    // closes about one second after the purchase.
    _flight = _flyAnimationHelper->AnimateFlyingCrystals({.container = GetTransform(),
                                                          .start = _counters->Crystals(),
                                                          .end = *_buyButtonCrystalIcon,
                                                          .time = FLIGHT_TIME,
                                                          .delay = FLIGHT_DELAY,
                                                          .scaleTarget = {},
                                                          .onDone = onFlown});
}

void BoostBuyWindow::OnCompleteHiding() {
    _buyButton->Unlock();
    // The callback is taken out before it runs, so it runs once, and a Load made from inside it
    // can store a new one without losing it.
    std::exchange(_callback, nullptr)();
}

void BoostBuyWindow::ClearOnDestroy(bool restart) {
    // Stopped first, as the end of the flight would otherwise unlock and close a window that is
    // being torn down.
    _flight.Kill();
    _startLevelWindow = nullptr;
    Window::ClearOnDestroy(restart);
}

// --- A pack with turns

DECLARE_COMPONENT(BuyTurnsWindow, Ui::Window) {
    type.Field("boostTurnsLabel", &BuyTurnsWindow::_boostTurnsLabel)
        .Field("dropPlace", &BuyTurnsWindow::_dropPlace)
        .Field("buyBtn", &BuyTurnsWindow::_buyBtn)
        .Field("bankBtn", &BuyTurnsWindow::_bankBtn)
        .Field("dropTemplate", &BuyTurnsWindow::_dropTemplate);
}

void BuyTurnsWindow::Load(const BankLibItem* bankItem, Action<const Drops&> onBuy) {
    _bankItem = bankItem;
    _onBuy = std::move(onBuy);
    // ShowContents reads the drops, so they have to be set before it is called.
    _drops = Drops::Known(bankItem->drop);
    Dummy().title->SetText(bankItem->title);
    _bankBtn->SetText(LocaleLibrary::Text("windows.buyTurns.moreOffers"));
    _buyBtn->SetText(AppPurchasingUtil::GetStoreLocalizedPrice(*bankItem));
    ShowContents();
    const std::uint32_t level = Player::Get().Levels->CurrentLevelOrder();
    // The first show on level 12 is reported as "first", because the stored level differs; a
    // second one on the same level is "manual". The level is stored only after the comparison.
    GameAnalyticsController::LogOfferActivityEvent(level == _lastShowLevel ? "manual" : "first",
                                                   static_cast<int>(bankItem->type), "bank_available", bankItem->id);
    _lastShowLevel = level;
}

/// Turns are told by their number, everything else by its picture.
void BuyTurnsWindow::ShowContents() {
    constexpr int TURNS_OF_BOOST = 5;
    int turns = 0;
    for (const UIDrop::Data& data : UIDrop::DatasOf(_drops)) {
        if (data.dropItem.type == DropItem::BOOST_DROP && data.dropItem.id == BoostLibrary::ID_EXTRA_MOVES) {
            // Extra moves from several drops add up and get no picture: values 1 and 2 make (1 +
            // 2) * 5 = 15 turns, shown as "+15". With none, the label is emptied, which also
            // removes the text of an earlier pack.
            turns += data.dropItem.value * TURNS_OF_BOOST;
            continue;
        }
        auto& item = _dropTemplate->Instantiate<UIDrop>(_dropPlace.TryGet());
        item.SetData(data);
        // Remembered so that ClearOnDestroy can remove the pictures made for this pack.
        _items.emplace_back(item);
    }
    _boostTurnsLabel->SetText(turns > 0 ? Base::Format("+{0}", turns) : std::string());
}

void BuyTurnsWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_buyBtn, Bind(this, &BuyTurnsWindow::OnBuyClick));
    ListenTo(*_bankBtn, Bind(this, &BuyTurnsWindow::OnBankClick));
}

void BuyTurnsWindow::OnBuyClick(Ui::BaseButton&) {
    Purchase purchase = Purchase::OfPack(*_bankItem, BANK_PLACE);
    // The price is set anew as real money for this pack, with the place of this window; the pack
    // itself was built with the place of the shop.
    purchase.cost = Purchase::RealMoney{_bankItem, PLACE};
    purchase.goodsFly = true;
    purchase.putsSkinsOn = true;
    LockInteraction();
    purchase.Buy(Bind(this, &BuyTurnsWindow::OnBought));
}

/// The level goes on with it; then the player gets to see what he has.
void BuyTurnsWindow::OnBought(const Purchase::Receipt& receipt) {
    // The lock is lifted for either outcome. After a failure the listeners and the callback are
    // still there, so the player can try again in the same window.
    AllowInteraction();
    if (!receipt) return void(OpenPurchaseFailedWindow(nullptr, false));
    // Both are taken out before Close, since clearing the window drops the callback. From here on
    // nothing relies on the window's own fields.
    const Drops drops = _drops;
    const Action<const Drops&> onBuy = std::exchange(_onBuy, nullptr);
    DetachListeners(); // it is sold once
    Close();
    onBuy(drops);
    GameUIController::Get().ShowReward({.drops = drops, .dropManagement = Reward::DropManagement::Fake});
}

void BuyTurnsWindow::OnBankClick(Ui::BaseButton&) {
    Ui::Window* bank = OpenBankWindow(PLACE, BANK_PLACE, false, nullptr, false);
    // If the shop did not open, this window stays, so the player is not left without either.
    if (!bank) return;
    // The pack and the callback are copied into the handler because this window closes right away
    // and may clear its own. When the shop closes, the same offer opens again with them.
    bank->OnceClosed([item = _bankItem, onBuy = _onBuy](Ui::BaseWindow&) { OpenBuyTurnsWindow(item, onBuy, false); });
    Close();
}

void BuyTurnsWindow::ClearOnDestroy(bool restart) {
    for (const auto& item : _items)
        if (item) item->Owner().Destroy();
    _items.clear();
    _onBuy = nullptr;
    Window::ClearOnDestroy(restart);
}

// --- A boost that was given

DECLARE_COMPONENT(NewBoostWindow, Ui::Window) {
    type.Field("takeButton", &NewBoostWindow::_takeButton)
        .Field("description", &NewBoostWindow::_description)
        .Field("boostCount", &NewBoostWindow::_boostCount)
        .Field("boostImage", &NewBoostWindow::_boostImage);
}

void NewBoostWindow::Load(std::shared_ptr<const Drops> drops, Action<> callback) {
    _callback = std::move(callback);
    _takeButton->SetText(LocaleLibrary::Text("windows.newBoost.takeBtn"));
    for (const DropItem& item : drops->boosts) {
        const BoostLibItem* boost = BoostLibrary::Get().GetItem(item.id);
        // Unknown ids are passed over. The window has room for one boost, so with several known
        // ones the last stays on display.
        if (!boost) continue;
        Dummy().title->SetText(boost->title);
        _description->SetText(boost->description);
        _boostCount->SetText(Base::Format("x{0}", item.value));
        _boostImage->SetSprite(MainPicture(boost->ImagePath()));
    }
}

void NewBoostWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_takeButton, Bind(this, &NewBoostWindow::OnTakeClick));
}

// Runs after the window is hidden, and the field is emptied first, so the callback can't run twice
// for one Load.
void NewBoostWindow::OnCompleteHiding() { std::exchange(_callback, nullptr)(); }

} // namespace Quillmont::Game
