/*
 * Runs the window that opens when the turns are used up or the player wants to leave the level.
 * One Load offers more turns, the other asks about quitting; both fill the window through
 * LoadContent and report through Decide, which hands the answer to the stored action. A press to
 * leave may first lead to another page, chosen by TryUpdateContent, and only the next press
 * decides. Turns gained by crystals, films, a pack or a pass end in Decide(true), with the boosts
 * to use listed in _buyingBoosts. ClearOnDestroy lets go of subscriptions, tween, items and the
 * action.
 */
#include "game/ui/ending/LevelEndWindow.h"
#include "core/audio/AudioController.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/player/Player.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/passes/IHomePasses.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/StartLevelEventData.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/TimeText.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/LevelExtras.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;
using Core::InternetChecker;

namespace {

constexpr const char* PLACE = "fail_level";

// Null when no level is in play, so callers have to check.
const LevelLibItem* PlayedLevel() {
    const StartLevelEventData* played = IHudGame::Get().LevelInPlay();
    return played ? played->level : nullptr;
}

bool IsReplay() {
    const StartLevelEventData* played = IHudGame::Get().LevelInPlay();
    return played && played->replay;
}

bool IsDebug() {
    const StartLevelEventData* played = IHudGame::Get().LevelInPlay();
    return played && played->debugMode;
}

} // namespace

DECLARE_COMPONENT(LevelEndWindow, Ui::Window) {
    type.Field("box", &LevelEndWindow::_box)
        .Field("buyTurnsBlock", &LevelEndWindow::_buyTurnsBlock)
        .Field("loseBlock", &LevelEndWindow::_loseBlock)
        .Field("infiniteLivesBlock", &LevelEndWindow::_infiniteLivesBlock)
        .Field("exitBlock", &LevelEndWindow::_exitBlock)
        .Field("extraBoosts", &LevelEndWindow::_extraBoosts)
        .Field("infiniteLivesTimer", &LevelEndWindow::_infiniteLivesTimer)
        .Field("actionCount", &LevelEndWindow::_actionCount)
        .Field("offerText", &LevelEndWindow::_offerText)
        .Field("buyText", &LevelEndWindow::_buyText)
        .Field("priceText", &LevelEndWindow::_priceText)
        .Field("watchText", &LevelEndWindow::_watchText)
        .Field("adsCounter", &LevelEndWindow::_adsCounter)
        .Field("movesBoostIcon", &LevelEndWindow::_movesBoostIcon)
        .Field("goals", &LevelEndWindow::_goals)
        .Field("exitGoals", &LevelEndWindow::_exitGoals)
        .Field("lostItems", &LevelEndWindow::_lostItems)
        .Field("extraBoostsPlace", &LevelEndWindow::_extraBoostsPlace)
        .Field("passPlace", &LevelEndWindow::_passPlace)
        .Field("crystal", &LevelEndWindow::_crystal)
        .Field("itemTemplate", &LevelEndWindow::_itemTemplate)
        .Field("buyButton", &LevelEndWindow::_buyButton)
        .Field("watchAdsButton", &LevelEndWindow::_watchAdsButton)
        .Field("continueButton", &LevelEndWindow::_continueButton)
        .Field("continuePlace", &LevelEndWindow::_continuePlace)
        .Field("quitButton", &LevelEndWindow::_quitButton)
        .Field("counters", &LevelEndWindow::_counters)
        .Field("winStreakPanel", &LevelEndWindow::_winStreakPanel)
        .Field("character", &LevelEndWindow::_character);
}

// --- What it says

void LevelEndWindow::Load(int failCount, Action<std::vector<int>> onProlong) {
    _failCount = failCount;
    // The list is read when the decision falls, not now, because a pack or a pass may have
    // replaced it by then. An empty list tells the caller that the player does not go on.
    _onDecisionDone =
        Bind(this, [this, onProlong](bool goesOn) { onProlong(goesOn ? _buyingBoosts : std::vector<int>()); });
    LoadContent(false);
    Core::AudioController::PlayClip(*this, "moves_out");
}

void LevelEndWindow::Load(Action<bool> onQuit) {
    // ShowOffer runs for this case too and needs a number, though its buttons stay hidden.
    _failCount = 1;
    // True means quitting here, whereas in the other Load it means going on.
    _onDecisionDone = std::move(onQuit);
    LoadContent(true);
}

void LevelEndWindow::LoadContent(bool openedVoluntary) {
    CurrentInstance = *this;
    SetClosedByHiderClick(false);
    // Set before the content is built, since the texts, the offer and the first page depend on it.
    _openedVoluntary = openedVoluntary;
    _successBuy = _closeRequested = false;
    _needShowBuyTurns = true;
    _counters->SetPlace(PLACE, "inside_level");
    ShowTexts();
    // This has to come before ShowLostItems, which counts what the offer has already put into
    // _items.
    ShowOffer();
    if (!openedVoluntary) ShowPass();
    ShowLostItems();
    // The goals are read from the round, which is asked for only once the screen has loaded.
    if (M3::Match3Screen* screen = M3::Match3Screen::TryGet(); screen && screen->IsLoaded())
        for (const auto& goals : {_goals, _exitGoals}) goals->Load(screen->Round(), true);
    // With no earlier page SwitchToState sets the first one directly, without the animation.
    _levelEndWindowState = LevelEndWindowState::None;
    SwitchToState(openedVoluntary ? LevelEndWindowState::LevelExit : LevelEndWindowState::BuyTurns);
}

void LevelEndWindow::ShowTexts() {
    Dummy().title->SetText(Locale(_openedVoluntary ? "levelQuit.title" : "outOfTurns.title"));
    _continueButton->SetText(Locale("levelQuit.continueBtn"));
    _quitButton->SetText(Locale("levelQuit.quitBtn"));
    _watchText->SetText(Locale("outOfTurns.watchAdsButton"));
    const Action<> showTime = Bind(this, [this] {
        _infiniteLivesTimer->SetText(SecondsToTimeString(Player::Get().Lives->InfiniteLivesTimeLeft()));
    });
    // Called once by hand, so the time is right before the first tick.
    showTime();
    _livesTicks = Player::Get().Lives->OnTick.Subscribe(showTime);
}

/// To those who are meant, and to all whom this time is too dear: each costs more than the one before.
bool LevelEndWindow::OffersAds() const {
    Player& player = Player::Get();
    const ControlClient& settings = *ControlLibrary::Client();
    // Empty rules count as meant for nobody here, so they have to be ruled out before asking.
    const auto isMeant = [&](const TargetingRules& rules) { return !rules.empty() && player.CheckTargeting(rules); };
    // Any of three reasons will do: a matching entry of turnsForAdsTargeting, matching
    // offersForAdsTargeting, or a price the player cannot pay. The last needs at least one entry
    // in turnsForAdsTargeting, whether it matches or not. The price is that of _marketLib, so
    // ShowOffer has to choose the item first.
    const bool isForPlayer = std::ranges::any_of(settings.turnsForAdsTargeting,
                                                 [&](const auto& entry) { return isMeant(entry.targeting); }) ||
                             isMeant(settings.offersForAdsTargeting) ||
                             (!settings.turnsForAdsTargeting.empty() && !MoreTurns(_marketLib->Price()).CanPay());
    return isForPlayer && InternetChecker::IsConnectionAvailable() &&
           player.Ads->CanShowAdsEver(EAdsPlace::Fail_level_turns) &&
           player.Ads->CanShowAdsNow(EAdsPlace::Fail_level_turns).IsAvailable();
}

/// Each time costs more and brings more.
void LevelEndWindow::ShowOffer() {
    constexpr int OFFERS = 3;
    // Fail counts 1, 2 and 3 have offers of their own. A fourth fail gets the third offer, and so
    // does a count below 1.
    const int number = _failCount >= 1 && _failCount <= OFFERS ? _failCount : OFFERS;
    // The items have consecutive ids: the second offer is ID_EXTRA_MOVES + 1.
    _marketLib = MarketLibrary::Get().GetItem(MarketLibrary::ID_EXTRA_MOVES + number - 1);
    _offerText->SetText(Locale(Base::Format("outOfTurns.description{0}", number)));
    const BoostLibItem& moves = *BoostLibrary::Get().GetItem(BoostLibrary::ID_EXTRA_MOVES);
    _movesBoostIcon->SetSprite(MainPicture(moves.ImagePath()));
    _actionCount->SetText(Base::Format("+{0}", moves.GetTurns()));
    _buyingBoosts.clear();
    for (const UIDrop::Data& data : UIDrop::DatasOf(_marketLib->Drop())) {
        const DropItem& item = data.dropItem;
        if (item.type != DropItem::BOOST_DROP) continue;
        // One id for each piece: a drop of two pieces of one boost adds its id twice.
        _buyingBoosts.insert(_buyingBoosts.end(), static_cast<std::size_t>(item.value), item.id);
        // The turns have their own icon and count above, so they go into the list but get no item
        // here.
        if (item.id == BoostLibrary::ID_EXTRA_MOVES) continue;
        auto& extra = _itemTemplate->Instantiate<UIDrop>(_extraBoostsPlace.TryGet());
        extra.SetData(data);
        _items.emplace_back(extra);
    }
    // At this point _items holds nothing but the extra boosts of the offer, so an offer of turns
    // alone hides the block.
    _extraBoosts->SetActive(!_items.empty());
    _buyText->SetText(IsDebug() ? "Use & Continue * " : Locale("outOfTurns.buyBtn"));
    _priceText->SetText(IsDebug() ? std::string() : std::to_string(_marketLib->Price().GetHard()));

    // What films cost is taken from the first offer, whatever the fail count; what they bring
    // still comes from _marketLib.
    const MarketLibItem& forAds = *MarketLibrary::Get().GetItem(MarketLibrary::ID_EXTRA_MOVES);
    _adsTransaction =
        Player::Get().AdsPrice->GetTransaction(AdsPriceController::GetId(forAds), forAds.adShowsPrice, true, true);
    ShowAdsCounter();
    const bool offersAds = !_openedVoluntary && OffersAds();
    if (offersAds)
        GameAnalyticsController::LogAdsEvent({nullptr, Game::ToText(EAdsPlace::Fail_level_turns)},
                                             {EAdType::Rewarded, EAdStatus::Available});
    // Films and crystals are never offered side by side: the buy button shows just when the other
    // does not. A window opened to quit has neither, but gets the continue and quit buttons.
    _watchAdsButton->Owner().SetActive(offersAds);
    _buyButton->Owner().SetActive(!_openedVoluntary && !offersAds);
    _continuePlace->SetActive(_openedVoluntary);
    _quitButton->Owner().SetActive(_openedVoluntary);
}

void LevelEndWindow::ShowAdsCounter() {
    // With a price of 3 films and 1 watched it reads x2. A price below 2 needs no counter, and the
    // text stays empty.
    const int left = _adsTransaction->Price() - _adsTransaction->WatchedAds();
    _adsCounter->SetText(_adsTransaction->Price() < 2 ? std::string() : Base::Format("x{0}", left));
}

void LevelEndWindow::ShowLostItems() {
    const ILevelEvents& events = ILevelEvents::Get();
    const LevelLibItem* level = PlayedLevel();
    // Remembered because the extra boosts of the offer share _items with what can be lost.
    const std::size_t extras = _items.size();
    const auto addDrop = [this](const DropItem& item) {
        for (const UIDrop::Data& data : UIDrop::DatasOf(Drops(Drops::Items{item}))) AddLostItem(data);
    };
    if (Player::Get().Lives->HasReservedLife()) addDrop(DropItem::Lives(1));
    if (level) {
        // A level's multiplier raises the promised extras, the tokens and the gacha currency
        // alike; the reserved life above and the sticker do not depend on it.
        const int multiplier = level->HardnessCurrencyMultiplier();
        for (const UIDrop::Data& extra : LevelExtras::Promised(multiplier)) AddLostItem(extra);
        if (auto sticker = events.StickerFor(*level)) AddLostItem(UIDrop::Data::CreateStickerData(std::move(sticker)));
        if (const int tokens = events.CollectedTokens(multiplier); tokens > 0)
            addDrop(DropItem::Money(CurrencyLibrary::BP_TOKEN_ID, tokens));
        if (events.GivesGachaCurrency()) addDrop(DropItem::Money(CurrencyLibrary::GACHA, multiplier));
    }
    // With 2 extras and 5 items in the end there are 3 things to lose; with 2 and 2 there is
    // nothing, and TryUpdateContent passes over the page of losses.
    _hasAnythingToLose = _items.size() > extras;
}

void LevelEndWindow::AddLostItem(const UIDrop::Data& data) {
    auto& item = _itemTemplate->Instantiate<UIDrop>(_lostItems.TryGet());
    item.SetData(data);
    // Kept so that ClearOnDestroy can destroy the copy made from the template.
    _items.emplace_back(item);
}

// --- From one thing to the next

SceneObject* LevelEndWindow::BlockOf(LevelEndWindowState state) const {
    switch (state) {
    case LevelEndWindowState::BuyTurns:
        return _buyTurnsBlock.TryGet();
    case LevelEndWindowState::LoseStuff:
        return _loseBlock.TryGet();
    case LevelEndWindowState::InfiniteLives:
        return _infiniteLivesBlock.TryGet();
    case LevelEndWindowState::LevelExit:
        return _exitBlock.TryGet();
    case LevelEndWindowState::None:
        break;
    }
    return nullptr;
}

void LevelEndWindow::SwitchToState(LevelEndWindowState state) {
    // The state is exchanged first, so it already names the new page while the old block is still
    // shrinking.
    SceneObject* old = BlockOf(std::exchange(_levelEndWindowState, state));
    // The way to the page of losses is the animated one; other changes happen at once.
    if (old && state == LevelEndWindowState::LoseStuff) return Replace(*old, *BlockOf(state));
    for (const auto& block : {_buyTurnsBlock, _loseBlock, _infiniteLivesBlock, _exitBlock}) {
        block->SetActive(block.TryGet() == BlockOf(state));
        // An animation cut short may have left a block small, so each gets its full size back.
        block->GetTransform().SetLocalScale({1, 1, 1});
    }
}

void LevelEndWindow::Replace(SceneObject& old, SceneObject& next) {
    constexpr Ui::DebugInfo INFO = "LevelEndWindow::Replace";
    // The old block shrinks during the first sixth of a second, the second sixth is a pause, and
    // the next block grows during the third, half a second in all.
    constexpr float TIME = 1.0f / 6;
    // Held until the sequence completes, so that a press cannot change the page in the middle of
    // it.
    LockInteraction();
    next.GetTransform().SetLocalScale({0, 0, 1});
    _stateSwitchTween = Sequence::Create();
    _stateSwitchTween.Append(Ui::DOScaleDbg(old.GetTransform(), INFO, 0, TIME).SetEase(EEase::InSine));
    _stateSwitchTween.AppendCallback(Bind(this, [&old, &next] {
        old.SetActive(false);
        // Hidden by now, the old block gets its size back for the next time it is shown.
        old.GetTransform().SetLocalScale({1, 1, 1});
        next.SetActive(true);
    }));
    _stateSwitchTween.Insert(2 * TIME,
                             Ui::DOScaleDbg(next.GetTransform(), INFO, 1, TIME).SetEase({EEase::OutBack, 1.3f}));
    _stateSwitchTween.OnComplete(Bind(this, [this] { AllowInteraction(); }));
}

bool LevelEndWindow::TryUpdateContent() {
    constexpr float BAGS_Y = -46; // with room for what is said above them
    using enum LevelEndWindowState;
    // True means that another page has been shown and the press is used up; false leaves the
    // decision to the caller. The offer is followed by the losses if there are any. The question
    // about quitting always has a next page, the losses or the infinite lives. Those two are the
    // last.
    if (_levelEndWindowState == BuyTurns && _hasAnythingToLose) SwitchToState(LoseStuff);
    else if (_levelEndWindowState == LevelExit) SwitchToState(_hasAnythingToLose ? LoseStuff : InfiniteLives);
    else return false;
    if (Player::Get().WinStreak->CanShowOnLevelEnd()) {
        // The win streak panel takes over from the pass, which is removed before the bags come.
        RemovePass();
        _winStreakPanel->AnimateShowBags(BAGS_Y);
    }
    return true;
}

/// Whoever is asked hears one answer.
void LevelEndWindow::Decide(bool decision) {
    // Once the window has been told to close from outside, the asker hears nothing more from it.
    if (_closeRequested) return;
    // The action is taken out of the member before it runs, so it is not called a second time and
    // may itself store a new one by loading the window again.
    std::exchange(_onDecisionDone, nullptr)(decision);
}

void LevelEndWindow::OnCloseTriggered() {
    if (Locked() || _closeRequested || IsReplay()) return;
    // The purchase is already under way, so closing now counts as going on and the boosts are not
    // lost.
    if (_successBuy) {
        Core::Debug::LogWarning("Close _buyingBoosts");
        return Decide(true);
    }
    // In debug mode the page of losses is passed over and the first close decides.
    if (IsDebug() || !TryUpdateContent()) Decide(false);
}

void LevelEndWindow::OnQuitClick(Ui::BaseButton&) {
    // The first press shows what leaving means, the second one quits.
    if (!TryUpdateContent()) Decide(true);
}

void LevelEndWindow::CloseAsSoonAsPossible() {
    // Set before closing, so that Decide, buying and the close trigger are refused from here on.
    _closeRequested = true;
    const bool isWaiting = State() == WindowState::Closed; // for its turn
    // While the window is opening, the close waits for OnOpened; a window that is already open, or
    // still waiting for its turn, closes now.
    if (isWaiting || State() == WindowState::Open) Close();
    else if (State() == WindowState::Opening)
        _closeWhenOpen = OnOpened.Subscribe(Bind(this, [this](Ui::BaseWindow&) {
            _closeWhenOpen = {};
            Close();
        }));
}

// --- Going on

void LevelEndWindow::OnBuyClick(Ui::BaseButton&) {
    // _successBuy keeps a second press from paying again while the first purchase is still being
    // settled.
    if (IsReplay() || _closeRequested || _successBuy) return;
    const Purchase purchase = MoreTurns(_marketLib->Price());
    if (IsDebug() || purchase.CanPay()) GetDrop(purchase);
    else OfferMoney();
}

/// A pack with turns in it, the first time.
void LevelEndWindow::OfferMoney() {
    const auto packs = BankLibrary::Get().GetItemsByType(BankType::WithTurns);
    // The first pack whose targeting the player meets is taken, so the order of the library
    // decides between several.
    const auto pack = std::ranges::find_if(
        packs, [](const BankLibItem* item) { return Player::Get().CheckTargeting(item->targeting); });
    // The bank opens instead if the window of packs is disabled, no pack fits, or a pack was
    // already offered since the last Load.
    if (!ControlLibrary::Client()->buyTurnsWindowEnabled || pack == packs.end() || !_needShowBuyTurns) {
        OpenBankWindow(PLACE, "inside_level", false, nullptr, false);
        return;
    }
    // Cleared before the window opens, so the next press without enough crystals leads to the
    // bank.
    _needShowBuyTurns = false;
    OpenBuyTurnsWindow(*pack, Bind(this, &LevelEndWindow::OnTurnsBought), false);
}

void LevelEndWindow::OnTurnsBought(const Drops& drops) {
    // A purchase without turns changes nothing, and the player stays in this window.
    if (drops.GetBoostDropCount(BoostLibrary::ID_EXTRA_MOVES) <= 0) return;
    // What the offer had listed is replaced by a single boost of extra turns, however many the
    // pack held.
    _buyingBoosts = {BoostLibrary::ID_EXTRA_MOVES};
    Decide(true);
}

void LevelEndWindow::OnWatchAdsClick(Ui::BaseButton&) {
    if (!CanWatchAd(EAdsPlace::Fail_level_turns)) return;
    // Lock and missing listeners last until OnAdDone, which undoes both unless the status is
    // Started.
    LockInteraction();
    DetachListeners();
    // The goods are named to the advertisement just when the transaction is almost complete;
    // before that it gets no drops.
    const std::optional<Drops> drops =
        _adsTransaction->AlmostComplete() ? std::optional(_marketLib->Drop()) : std::nullopt;
    Player::Get().Ads->ShowAd(EAdsPlace::Fail_level_turns, drops, Bind(this, &LevelEndWindow::OnAdDone));
}

/// Whatever became of it, the player can go on here.
void LevelEndWindow::OnAdDone(const ShowAdResult& result) {
    // A start is not an end yet, so the window stays locked until the next report.
    if (result.Status == EAdStatus::Started) return;
    AllowInteraction();
    AttachListeners();
    if (result.Status != EAdStatus::Watched) return;
    // Only a film watched to its end counts, and it is counted before asking whether the price is
    // met. With a price of 2 the first film updates the counter and the second one gives the
    // goods.
    _adsTransaction->WatchAd();
    if (_adsTransaction->Complete()) GetDrop(MoreTurns(Purchase::Films{*_adsTransaction}));
    else ShowAdsCounter();
}

/// They are used at once.
Purchase LevelEndWindow::MoreTurns(Purchase::Cost cost) const {
    // Asked before cost is moved into the result, after which it must not be read. The give action
    // is empty because the boosts reach the level through _buyingBoosts.
    const bool isMoney = std::holds_alternative<Price>(cost);
    return {.cost = std::move(cost),
            .goods = _marketLib->Drop(),
            .place = {PLACE, isMoney ? "boost_buy" : "turn_buy_ads"},
            .moneyFlies = isMoney,
            .give = [] {}};
}

void LevelEndWindow::GetDrop(const Purchase& purchase) {
    // Set before Buy, so a press on buy in the meantime is refused; OnBought takes it back if the
    // purchase fails.
    _successBuy = true;
    if (IsDebug()) return Decide(true);
    LockInteraction();
    // Null when films pay; the record then has a price of 0 and its last argument true.
    const Price* price = std::get_if<Price>(&purchase.cost);
    for (const DropItem& boost : purchase.goods.boosts)
        GameAnalyticsController::LogEvent(
            Records::BoostBuyLevelData(PLACE, boost.id, boost.value, price ? price->GetHard() : 0, 0, !price));
    M3::PlayLevelClip("moves_buy");
    purchase.Buy(Bind(this, &LevelEndWindow::OnBought));
}

void LevelEndWindow::OnBought(const Purchase::Receipt& receipt) {
    constexpr int PARTS = 5;
    constexpr float FLIGHT_TIME = 0.8f;
    // An empty receipt means that nothing was bought: the window is unlocked, and the player may
    // try again.
    if (!receipt) {
        _successBuy = false;
        return AllowInteraction();
    }
    if (receipt.flight < 0) return Decide(true); // films have paid
    const Price& price = _marketLib->Price();
    // The crystals fly in parts: a price of 90 gives 18 to each, while 3 / 5 would be 0 and is
    // raised to 1. The decision waits until the flight is over, so the window does not go away
    // beneath it.
    GameHudPriceController::Get().ApplyHudPrice(price, _crystal->Position(), receipt.flight,
                                                {.countPerPart = std::max(price.GetHard() / PARTS, 1),
                                                 .previewType = PreviewType::size150x150,
                                                 .duration = FLIGHT_TIME,
                                                 .from = _counters->Crystals()},
                                                Bind(this, [this] { Decide(true); }));
}

// --- What a battle pass adds

/// The short one comes first. None is sold that films pay for.
void LevelEndWindow::ShowPass() {
    for (const bool isShort : {true, false}) {
        IHomePass* pass = IHomePasses::Get().Pass(isShort);
        // The first pass that can be shown and is neither bought nor paid for by films is taken,
        // and the search ends there. If it makes no panel, the place is hidden and the other pass
        // is not tried.
        if (!pass || !pass->IsReadyToShow() || pass->IsPurchased() || pass->IsAllAds()) continue;
        const auto* panel = pass->CreateTurnsPanel(*_passPlace, Bind(this, &LevelEndWindow::OnBattlePassBuyed));
        return _passPlace->Owner().SetActive(panel);
    }
}

void LevelEndWindow::OnBattlePassBuyed() {
    const int turns = BoostLibrary::Get().GetItem(BoostLibrary::ID_EXTRA_MOVES)->GetTurns();
    const int more = ControlLibrary::Client()->battlePassOutOfTurnsTurnsAdd;
    // Rounded up to whole boosts: 7 more turns at 5 a boost are (7 + 4) / 5 = 2 boosts. A boost
    // has to give at least one turn, since this divides by it.
    _buyingBoosts.assign(static_cast<std::size_t>((more + turns - 1) / turns), BoostLibrary::ID_EXTRA_MOVES);
    RemovePass();
    Decide(true);
}

void LevelEndWindow::RemovePass() {
    _passPlace->Owner().DestroyChildren();
    _passPlace->Owner().SetActive(false);
}

// --- Coming and going

void LevelEndWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_continueButton, Bind(this, &LevelEndWindow::OnContinueClick));
    ListenTo(*_quitButton, Bind(this, &LevelEndWindow::OnQuitClick));
    ListenTo(*_buyButton, Bind(this, &LevelEndWindow::OnBuyClick));
    ListenTo(*_watchAdsButton, Bind(this, &LevelEndWindow::OnWatchAdsClick));
}

void LevelEndWindow::Place() {
    constexpr float BELOW_PERSON = -190, BESIDE_PERSON = 60;
    // Called before the window shows and again at each screen change, so that turning the device
    // moves the box.
    _box->SetAnchoredPosition({0, Screen::IsPortrait() ? BELOW_PERSON : BESIDE_PERSON});
}

void LevelEndWindow::BeginShow() {
    Place();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &LevelEndWindow::Place));
    Window::BeginShow();
    _winStreakPanel->LoadFromLoseLevel();
    // The emotion waits for the callback, because Show begins by clearing the one remembered
    // before.
    _character->Show(Bind(this, [this] { _character->PlayEmotion("sad"); }));
    auto& windows = GameWindowManager::Get();
    _opening = windows.OnWindowOpeningEvent.Subscribe(Bind(this, &LevelEndWindow::OnOtherWindowOpening));
    _closing = windows.OnWindowCloseEvent.Subscribe(Bind(this, &LevelEndWindow::OnOtherWindowClosed));
    ShowBanner();
}

/// One at a time. It makes way for other windows and comes back after them.
void LevelEndWindow::ShowBanner() {
    // Without this a second call would ask for another banner on top of the one showing.
    if (_bannerShowed) return;
    GameAdsController& ads = *Player::Get().Ads;
    // The flag stays false when no banner can be had, so the next window that closes gives another
    // chance.
    _bannerShowed = InternetChecker::IsConnectionAvailable() && ads.CanShowAdsNow(EAdsPlace::OutOfTurns).IsAvailable();
    Core::Debug::Log(_bannerShowed ? "show Banner LevelEndWindow" : "cant show Banner  LevelEndWindow");
    if (_bannerShowed) ads.ShowAd(EAdsPlace::OutOfTurns, {}, nullptr);
}

void LevelEndWindow::HideBanner() {
    // This also runs while the window is being destroyed, when the player may already be gone.
    const Player* player = Player::TryGet();
    // The exchange makes a second call harmless; both AnimateHide and ClearOnDestroy come here.
    if (std::exchange(_bannerShowed, false) && player && player->Ads) player->Ads->HideBanner(EAdsPlace::OutOfTurns);
}

void LevelEndWindow::OnOtherWindowOpening(Ui::BaseWindow& other) {
    if (&other != this) HideBanner();
}

void LevelEndWindow::OnOtherWindowClosed(Ui::BaseWindow& other) {
    constexpr int FEW = 2;
    // This window is one of those counted, so at most one other may still be open when the banner
    // comes back.
    if (&other != this && State() == WindowState::Open && GameWindowManager::Get().OpenedWindowsAmount() <= FEW)
        ShowBanner();
}

void LevelEndWindow::AnimateHide(Action<> onDone) {
    // Dropped before the banner is hidden, so another window closing during the animation cannot
    // bring it back.
    _opening = {};
    _closing = {};
    HideBanner();
    Window::AnimateHide(std::move(onDone));
}

void LevelEndWindow::ClearOnDestroy(bool restart) {
    _screenChanged = {};
    _opening = {};
    _closing = {};
    HideBanner();
    RemovePass();
    // Its callbacks hold references to the blocks and must not run after this.
    _stateSwitchTween.Kill();
    _closeWhenOpen = {};
    _livesTicks = {};
    _character->Clear();
    _winStreakPanel->Clear();
    for (const auto& item : _items)
        if (item) item->Owner().Destroy();
    _items.clear();
    _onDecisionDone = nullptr;
    // A newer window may have taken this place by now, and its entry must stay.
    if (CurrentInstance.TryGet() == this) CurrentInstance = nullptr;
    Window::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
