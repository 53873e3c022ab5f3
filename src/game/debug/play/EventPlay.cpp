/*
 * Drives the event controllers through simulated days and keeps its own reckoning beside theirs.
 * The playing steps raise _earned by what was won, while LookAtAccounts adds up the wallet and
 * what is still owed, and both sums must agree. _books keeps what the last look saw of a kind, so
 * that LookAtTimes can tell a beginning or an end from mere waiting. PlayDay runs steps and looks
 * in turn, and the first mismatch throws Base::Error. Restart closes and reopens the game in
 * between, and the books and sums live on outside it.
 */
#include "game/debug/play/EventPlay.h"
#include "base/Text.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "game/debug/play/RandomSeasons.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/CollectionEventController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/library/LibraryList.h"
#include "game/player/save/PlayerData.h"
#include "platform/files/Files.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {
namespace {

constexpr int DAY = 86400;

EventsController& Events() { return *Player::Get().Events; }

// Soft money alone enters the accounts, so gacha tokens or decor in a drop do not disturb them.
int Worth(const Drops& drops) { return drops.GetMoneyDropByCurrencyId(CurrencyLibrary::SOFT_ID).value; }

void Require(bool isTrue, EventType event, const char* what) {
    if (!isTrue) throw Base::Error(Base::Format("{0}: {1}", Platform::NameOf(event), what));
}

} // namespace

/// Films come and go.
class EventPlay::World final : public IEventsGame {
public:
    // Restart draws hasFilms anew while the game is down, so the answer holds for a whole run.
    bool CanWatchAdForSticker() const override { return hasFilms; }
    int TokensOfLevel() const override { return 3; }

    bool hasFilms = true;
};

// The members are built in the order of their declaration: the seasons are made from _random and
// the time of _game, so both must exist first.
EventPlay::EventPlay(std::uint64_t seed)
    : _isServed(seed % 3 != 0),
      _random(seed),
      _game(_isServed),
      _library(MakeRandomSeasons(_random, _game.Now())),
      _world(std::make_shared<World>()),
      _bundles(std::make_shared<UnsteadyBundles>()) {
    // The shared generator is seeded as well, or code that draws from it would differ between two
    // runs of one seed.
    Base::Random::Shared() = Base::Random(seed);
    LibraryList::Instance().LoadData(*_library);
    IEventsGame::Set(_world);
    IBundles::Set(_bundles);
    _game.Start();
    // What the player starts with counts as earned, or the first look at the accounts would find
    // too much.
    _earned = Player::Get().Money->GetSoftCount();
}

// Kills the game while the world and the bundles are still set. The debug connection is a static
// switch that PlayDay may have left off, so it is put back for whoever comes next.
EventPlay::~EventPlay() {
    _game.Kill();
    IEventsGame::Set(nullptr);
    IBundles::Set(nullptr);
    Core::InternetChecker::SetDebugInternetIsOn(true);
}

// --- The library

/// While the game does not run: the library belongs to it. Seasons of a kind never overlap.
void EventPlay::MoveAnEnd() {
    auto& events = *_library->event;
    // Range leaves out its upper bound, so number is at most size - 2 and number + 1 still exists.
    // The list must hold at least two events.
    const auto number = static_cast<std::size_t>(_random.Range(0, static_cast<int>(events.size()) - 1));
    EventLibItem::EventData& event = events[number].event;
    const EventLibItem::EventData& next = events[number + 1].event;
    if (event.end == 0 || event.iteration != EventLibItem::EventData::NoIteration) return;
    // Ends are in milliseconds, the shift in seconds. A negative shift wraps when cast, but the
    // unsigned sum wraps back: -5 gives end - 5000. At least one second of the event remains.
    event.end = std::max(event.begin + 1000, event.end + static_cast<std::uint64_t>(_random.Range(-DAY, DAY)) * 1000);
    // Comes last, so that a longer season cannot reach into the next one of its kind.
    if (next.type == event.type) event.end = std::min(event.end, next.begin);
}

// --- A player

void EventPlay::PlayDay() {
    constexpr int STEPS = 10;
    for (int i = 0; i < STEPS; ++i) {
        if (_random.Range(0, 12) == 0) Core::InternetChecker::ToggleDebugInternetConnection();
        if (_random.Range(0, 12) == 0) _game.SetServer(_random.Range(0, 3) > 0);
        if (_random.Range(0, 40) == 0) ShiftClock();
        if (_random.Range(0, 15) == 0) Restart();
        if (_random.Range(0, 30) == 0) PlayBeforeTheServerAnswers();
        Look();
        PlayStep();
        // At most 17279 seconds, on average about a tenth of a day, so ten steps make roughly one
        // day.
        _game.Pass(_random.Range(0, 2 * DAY / STEPS));
        _game.Settle();
        Look();
    }
}

// Wins or loses a level, then plays the kinds that are ready. The accounts are checked after each
// played kind, so that an error names the one that caused it.
void EventPlay::PlayStep() {
    WinLevel();
    const auto play = [this](EventType type, void (EventPlay::*step)()) {
        if (!Events().GetEventController(type)->IsReadyToShow()) return;
        (this->*step)();
        LookAtAccounts(Platform::NameOf(type));
    };
    play(EventType::MysteryCase, &EventPlay::PlayMysteryCase);
    play(EventType::StickerAlbum, &EventPlay::PasteSticker);
    play(EventType::Gacha, &EventPlay::DrawPrizes);
    play(EventType::BattlePassDecor, &EventPlay::BuyDecor);
    CollectionEventController& collection = Events().CollectionEvent();
    // Nothing is added to _earned here: WinLevel counted these rewards when their steps were
    // completed, and until they are fetched they are pending.
    if (collection.IsReadyToShow() && _random.Range(0, 3) == 0) collection.GetPendingRewards(true);
}

// Raises only what the player should have. The money itself must come from ApplyDrops or from a
// controller, or LookAtAccounts fails.
void EventPlay::Earn(const Drops& drops) {
    _earned += Worth(drops);
    ++_rewards;
}

void EventPlay::WinLevel() {
    const LevelLibItem& level = *LevelLibrary::Get().GetItem(_random.Range(1, 3));
    StickerAlbumEventController& album = Events().StickerAlbumEvent();
    if (album.IsReadyToShow()) album.OnLevelStarted(level);
    // One level in three is started and not won, so nothing below may count for it.
    if (_random.Range(0, 3) == 0) return;

    CollectionEventController& collection = Events().CollectionEvent();
    if (collection.IsReadyToShow()) {
        LevelStatistics found;
        found.red_gem_collected = static_cast<std::uint32_t>(_random.Range(0, 50));
        // The steps completed before and after the win bound the new rewards: from 2 to 4, rewards
        // 2 and 3 are earned. One win may complete several steps or none.
        const int before = collection.GetCompletedSteps(collection.Collected());
        collection.OnLevelWon(found, 2);
        const std::vector<Drops> rewards = collection.StepRewards();
        for (int i = before; i < collection.GetCompletedSteps(collection.Collected()); ++i)
            Earn(rewards[static_cast<std::size_t>(i)]);
    }
    if (album.IsReadyToShow()) {
        album.TryGiveSticker(StickerType::Regular, &level);
        album.OnLevelWon(level);
    }
    GachaEventController& gacha = Events().GachaEvent();
    if (gacha.IsReadyToShow() && gacha.CanGetCurrenccy())
        Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, _random.Range(1, 6));
    gacha.OnLevelComplete();
    LookAtAccounts("a level");
}

/// What was gained and not lost must reach the player, wherever the run breaks off.
void EventPlay::PlayMysteryCase() {
    MysteryCaseEventController& cases = Events().MysteryCaseEvent();
    BeginRun(cases);
    // Leaves at once, before a case is opened, so nothing has been gained yet.
    if (_random.Range(0, 6) == 0) return BreakOffRun();
    while (_random.Range(0, 6) > 0) {
        cases.OnCaseOpened();
        if (!cases.PlayerWonLevelReward()) {
            // What this run has gained so far, which _earned already contains and which a lost run
            // must take out again.
            const int atRisk = Worth(cases.GainedRewardsDrops());
            cases.ResetUnclaimedReward();
            if (_random.Range(0, 2) == 0) {
                _earned -= atRisk;
                // This way out skips the end of the method, so the pause until the next free run
                // has to be set here too.
                cases.TrySetNextFreeAttempStamp();
                return;
            }
            // The player goes on: the gains become unclaimed again after the reset above, and
            // _earned stays as it is.
            cases.CopyGainedRewardsInUnclaimedReward();
            cases.IncreaseAttemptCounter();
        } else {
            _earned += cases.CurrentLevelReward().value;
            cases.UpdateGainedRewards(cases.CurrentLevelReward());
        }
        Require(cases.CurrentLevelRestRewards().size() >= 2, EventType::MysteryCase, "a case is empty");
        // Leaves before LevelUp, as there is no level above the top.
        if (cases.TopLevelReached()) break;
        cases.LevelUp();
    }
    // Without GiveReward the gains stay in unclaimedDrop, where LookAtAccounts still counts them.
    if (_random.Range(0, 3) > 0) cases.GiveReward([] {}); // or else the game breaks off
    cases.TrySetNextFreeAttempStamp();
}

// Three ways in: a fee when no free run is available, a run still owed from before, which is
// simply taken up, or a new free run. Only the last is held against the pause.
void EventPlay::BeginRun(MysteryCaseEventController& cases) {
    if (!cases.FreeAttemptIsAvailable()) {
        cases.OweRun(); // for a fee
    } else if (!cases.IsRunOwed()) {
        LookAtFreeRun();
        cases.UseFreeAttempt();
    }
    cases.ResetEventData(false);
}

/// Between the payment and the first case.
void EventPlay::BreakOffRun() {
    Restart();
    _nextFreeRun = 0; // the pause begins when a run ends, and this one did not
    Require(Events().MysteryCaseEvent().FreeAttemptIsAvailable(), EventType::MysteryCase,
            "a run that was paid for is gone");
}

void EventPlay::PasteSticker() {
    StickerAlbumEventController& album = Events().StickerAlbumEvent();
    album.TryGiveSticker(StickerType::Free);
    album.TryGiveSticker(StickerType::Ads, nullptr, _random.Range(0, 3) == 0);
    for (const Drops& reward : album.ClaimFirstUnclaimed()) {
        // Counted and paid as a pair; one without the other would part _earned from the wallet.
        Earn(reward);
        reward.ApplyDrops(true);
    }
    Require(album.UnclaimedAndClaimedCount() <= album.StickersCount(), EventType::StickerAlbum,
            "there are more stickers than places");
}

void EventPlay::DrawPrizes() {
    GachaEventController& gacha = Events().GachaEvent();
    while (gacha.CanBuyOneGacha() && gacha.CountNotGetRewards() > 0) {
        Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, -GachaEventController::OneChanceBuyPrice());
        for (const GachaRewardItem& prize : gacha.GetAndSetRewards(1)) {
            // insert answers false for an index that is already there. LookAtTimes empties the set
            // when the gacha begins again, so a prize may return then.
            Require(_prizes.insert(prize.Index).second, EventType::Gacha, "a prize came twice");
            Earn(Drops(prize.DropData));
            Drops(prize.DropData).ApplyDrops(true);
        }
    }
    // Also reached when nothing was drawn now, because the last prize may have gone in an earlier
    // step.
    if (gacha.CountNotGetRewards() == 0) gacha.FinishEvent();
}

void EventPlay::BuyDecor() {
    BattlePassDecorEventController& event = Events().BattlePassDecorEvent();
    event.SortDecors();
    const auto* next = event.GetDecorBuyIndex(0);
    if (_random.Range(0, 2) == 0 && next && event.DecorsCollectCount() < event.DecorsCount()) {
        Drops(Drops::Items{DropItem::DecorSkin(next->decorSkins)}).ApplyDrops(true);
        event.OnDecorCollect();
        // Must come before TryTakeChests: a chest opened by this purchase would otherwise be paid
        // out before _earned knows of it, and the accounts after this step would not agree.
        LookAtChests();
    }
    if (_random.Range(0, 3) > 0) event.TryTakeChests([](const std::optional<Drops>&, bool) {});
    Require(event.DecorsCollectCount() <= event.DecorsCount(), EventType::BattlePassDecor,
            "the player has more than there is");
}

/// What was written is what there was.
void EventPlay::Restart() {
    // The tuple holds copies, so it outlives the player data that goes with the game.
    const auto eventsOf = [](const Save::PlayerData& data) {
        return std::tuple(data.mysteryCaseEventItem, data.collectionEventItem, data.stickerAlbumEventItem,
                          data.battlePassDecorEventItem, data.megaBoostEventItem, data.gachaEventItem);
    };
    if (Events().BattlePassDecorEvent().EventSaveItem()->isActiveState)
        Events().BattlePassDecorEvent().CheckCollectItems();
    LookAtChests(); // what players own already counts as bought
    Player::Get().SaveData();
    Player::Get().ForcedSave();
    // Taken after saving, so that the copy and the file describe the same moment.
    const auto before = eventsOf(Player::Get().GetData());
    _game.Kill();
    // Read while the game is down, before a new start can change or write anything.
    const auto stored = Save::PlayerStore().LoadData();
    if (!stored || eventsOf(*stored) != before) throw Base::Error("the save has changed on its way");
    if (_random.Range(0, 5) == 0) MoveAnEnd();
    _bundles->areThere = _random.Range(0, 5) > 0;
    _world->hasFilms = _random.Range(0, 2) == 0;
    _game.Start();
    ++_restarts;
    // Compares the new run with the books of the old one, so a start that moves a season or loses
    // a reward shows at once.
    Look();
}

// The server goes away before the restart, so the new run plays its first step without an answer
// and gets one afterwards.
void EventPlay::PlayBeforeTheServerAnswers() {
    _game.SetServer(false);
    Restart();
    _game.Settle();
    PlayStep();
    _game.SetServer(true);
    _game.Settle();
}

void EventPlay::ShiftClock() {
    const int shift = _random.Range(-3 * DAY, 3 * DAY);
    // Asked before the shift, which may change the answer.
    const bool wasRight = EventsController::IsTimeKnown();
    _game.ShiftDeviceClock(shift);
    // Stays 0 unless a right clock was set back. Zero lies so far in the past that the one-day
    // rule in LookAtTimes then holds by itself.
    _clockSetBack = wasRight && shift < 0 ? _game.Now() : 0;
    _game.Settle();
}

// --- What must hold

void EventPlay::Look() {
    // Chests first, since LookAtAccounts relies on _chests being up to date.
    LookAtChests();
    // The index serves as EventType, so kinds with values from 0 to KINDS - 1 are looked at.
    for (std::size_t kind = 0; kind < KINDS; ++kind)
        LookAtTimes(*Events().GetEventController(static_cast<EventType>(kind)), _books[kind]);
    LookAtAccounts("time");
}

/// Each full third of the furniture pays once, also when nobody opens its chest.
void EventPlay::LookAtChests() {
    const BattlePassDecorEventController& event = Events().BattlePassDecorEvent();
    const int id = event.EventSaveItem()->bankId;
    if (id == 0) return;
    // Another item means other furniture, so its chests are counted from none.
    if (std::exchange(_decorEvent, id) != id) _chests = 0;
    const int opened = std::min(event.OpenedChestsCount(), static_cast<int>(event.ChestsDrop().size()));
    // Earns just the chests opened since the last look: with _chests at 1 and three open, numbers
    // 1 and 2 are added.
    for (; _chests < opened; ++_chests) Earn(Drops(event.ChestsDrop()[static_cast<std::size_t>(_chests)].drop));
}

/// A device whose clock is behind may have it earlier, but for a moment only.
void EventPlay::LookAtFreeRun() {
    const MysteryCaseEventController& cases = Events().MysteryCaseEvent();
    // The earlier of the true time and the game's, so a slow clock makes the check milder: at 1000
    // with a clock at 400 and a recovery of 3600, the next run may come at 4000.
    const std::int64_t known = std::min(_game.Now(), IGameClock::Get().ServerOrDeviceNow());
    const int begin = cases.EventSaveItem()->beginEventDateLastIteration;
    if (_isServed && begin == _casesBegan)
        Require(_game.Now() >= _nextFreeRun, EventType::MysteryCase, "a free run came too early");
    _casesBegan = begin;
    _nextFreeRun = known + cases.FreeAttemptRecoveryTime();
}

void EventPlay::LookAtAccounts(std::string_view after) {
    const Save::PlayerData& data = Player::Get().GetData();
    // Wallet, unclaimed case gains and pending drops together; chests opened but not taken follow
    // below. With 100 in the wallet and a waiting chest of 20, _earned must be 120.
    int has = Player::Get().Money->GetSoftCount() +
              Worth(Drops(data.mysteryCaseEventItem.unclaimedDrop.value_or(std::vector<DropData>()))) +
              Worth(Drops(data.battlePass.pendingBattlePassDrops));
    if (const BattlePassDecorEventController& event = Events().BattlePassDecorEvent(); event.EventSaveItem()->bankId)
        for (int i = event.GettedChests(); i < _chests; ++i)
            has += Worth(Drops(event.ChestsDrop()[static_cast<std::size_t>(i)].drop));
    if (has != _earned)
        throw Base::Error(Base::Format("after {0} the player has {1}, and should have {2}", after, has, _earned));
}

void EventPlay::LookAtTimes(const BaseEventController& event, Book& book) {
    const Save::EventItem& saved = *event.EventSaveItem();
    const EventType type = event.GetEventType();
    // Either the event has an item, or the library has none that is current.
    Require(event.LibItem() || !GameEventsManager::GetCurrentLibItem(event.AllLibItems()), type,
            "nobody noticed that it has come");
    // A saved bankId of 0 does not make it another season, as long as the first begin is the same.
    const bool isSameSeason = saved.beginEventDate == book.firstBegin && (!saved.bankId || saved.bankId == book.item);
    const int moved = saved.beginEventDateLastIteration - book.begin;
    // A beginning is also seen when the event was on at both looks but its begin has moved, so an
    // end and a start between two looks are not missed.
    if (saved.isActiveState && (!book.isOn || !isSameSeason || moved != 0)) {
        const bool returns = EventTimes::Iteration(*event.LibItem()) != EventLibItem::EventData::NoIteration;
        Require(!book.isFinished || !isSameSeason || returns, type, "it begins again for who has finished it");
        // One that was ended early may have begun again meanwhile.
        const bool keepsTime =
            event.LibItem()->incompatibility.empty() && !book.isFinished && type != EventType::BattlePassDecor;
        // At least 1, because it divides below. With a duration of 200 and a cooldown of 100, a
        // begin moved by 600 passes and one moved by 450 fails.
        const int period = std::max(event.Duration() + event.Cooldown(), 1);
        const bool wasClockAhead = moved < 0;
        Require(!isSameSeason || book.begin == 0 || !keepsTime || wasClockAhead || moved % period == 0, type,
                "it does not begin after whole periods");
        book.isFinished = false;
        if (type == EventType::Gacha) _prizes.clear();
        ++book.times;
        Tell(Base::Format("{0} begins, item {1}", Platform::NameOf(type), saved.bankId));
    } else if (!saved.isActiveState && book.isOn) {
        // Without a server the game may believe it is earlier than the begin. For a day after the
        // clock was set back, that must not end the event.
        const bool isBehind = !_isServed && EventsController::CurrentTime() < book.begin;
        Require(!isBehind || _game.Now() - _clockSetBack >= DAY, type, "a clock that was set back has ended it");
        Tell(Base::Format("{0} ends", Platform::NameOf(type)));
    }
    // Keeps the last item when the save has cleared it, so the next look can still recognise the
    // season.
    book.item = saved.bankId ? saved.bankId : book.item;
    book.firstBegin = saved.beginEventDate;
    book.begin = saved.beginEventDateLastIteration;
    book.isOn = saved.isActiveState;
    // Once finished stays finished within a season, until a new beginning above resets it.
    book.isFinished = event.IsFinished() || (book.isFinished && isSameSeason);
}

// Dated by the simulation's time, not the device's, which ShiftClock moves.
void EventPlay::Tell(const std::string& news) {
    _news += Base::Format("{0}  {1}\n", Core::TimeUtil::GetDateFormat(_game.Now(), false), news);
}

std::string EventPlay::Report() const {
    std::string times;
    for (std::size_t kind = 0; kind < KINDS; ++kind)
        times += Base::Format("{0}{1} {2}", kind ? ", " : "", Platform::NameOf(static_cast<EventType>(kind)),
                              _books[kind].times);
    return Base::Format("{0}events began: {1}; {2} rewards, the game restarted {3} times; {4} coins, each reward once",
                        _isServed ? "" : "without a server, ", times, _rewards, _restarts, _earned);
}

} // namespace Quillmont::Game
