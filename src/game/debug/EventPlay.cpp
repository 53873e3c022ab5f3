/*
 * Plays random days of a player through the live events and checks that events begin when they may
 * and that coins add up. The constructor makes a library from the seed, loads it and starts the
 * game; PlayDay then mixes disturbances, restarts and play. Two records are kept beside the game:
 * _earned, raised where coins are due, and a Book per kind with what the last Look saw. Look
 * compares both with the game, and a mismatch throws. Any new step that brings or costs the player
 * coins must therefore change _earned as well.
 */
#include "game/debug/EventPlay.h"
#include "base/Text.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "game/player/economy/DecorController.h"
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

Drops Coins(int count) { return Drops::CreateMoneyDrop(count, 0, 0, 0, 0); }

int Worth(const Drops& drops) { return drops.GetMoneyDropByCurrencyId(CurrencyLibrary::SOFT_ID).value; }

void Require(bool isTrue, EventType event, const char* what) {
    if (!isTrue) throw Base::Error(Base::Format("{0}: {1}", Platform::NameOf(event), what));
}

} // namespace

/// Films come and go.
class EventPlay::World final : public IEventsGame {
public:
    bool CanWatchAdForSticker() const override { return hasFilms; }
    int TokensOfLevel() const override { return 3; }

    bool hasFilms = true;
};

// RandomLibrary draws from _random and asks _game for the time, so both members have to be
// initialised before _library.
EventPlay::EventPlay(std::uint64_t seed)
    : _random(seed),
      _library(RandomLibrary(_random, _game.Now())),
      _world(std::make_shared<World>()),
      _bundles(std::make_shared<UnsteadyBundles>()) {
    // The shared generator gets the seed too, so what the game draws from it also follows from the
    // seed.
    Base::Random::Shared() = Base::Random(seed);
    LibraryList::Instance().LoadData(*_library);
    IEventsGame::Set(_world);
    IBundles::Set(_bundles);
    _game.Start();
    // The starting balance counts as earned, because LookAtAccounts compares whole balances and
    // not changes.
    _earned = Player::Get().Money->GetSoftCount();
}

EventPlay::~EventPlay() {
    // The game goes first, while the world and the bundles it was started with are still set. The
    // internet switch is global and PlayDay may have left it off, so it is turned on again at the
    // end.
    _game.Kill();
    IEventsGame::Set(nullptr);
    IBundles::Set(nullptr);
    Core::InternetChecker::SetDebugInternetIsOn(true);
}

// --- The library

/// Each kind has either seasons with dates, or one event without, and returns or not.
std::shared_ptr<LibrariesData> EventPlay::RandomLibrary(Base::Random& random, std::int64_t now) {
    // The filter serves as a list of library names. All but two become empty arrays, so that
    // parsing finds every library, and the code below fills those the events need.
    Base::Json json = Base::Json::Parse(LibraryList::Instance().GetFilter());
    for (auto& [name, library] : json.Members())
        if (name != "control" && name != "locale") library = Base::Json::Array();
    json.Set("control", Base::Json::Parse(R"({"client":{"lives":{"max":5,"autoIncrementTime":1800},
        "bpDecorEventMultiplier":30,"gachaTimeEndWindowShowTime":3600}})"));
    json.Set("market",
             Base::Json::Parse(R"([{"id":21,"price":[{"id":1,"data":{"currency":[{"currencyID":7,"count":2}]}}]}])"));
    json.Set("level", Base::Json::Parse(R"([{"id":1,"order":1,"file":"a","hardness":1},
        {"id":2,"order":2,"file":"b","hardness":2}])"));
    json.Set("decor", Base::Json::Parse(R"([{"id":1,"scenePath":"sofa"}])"));
    json.Set("bundle", Base::Json::Parse(R"([{"id":1}])"));
    auto library = LibrariesData::TryParse(json.Write());
    if (!library) throw Base::Error("the library cannot be read");

    const auto drop = [&] { return Coins(random.Range(1, 100)).GetAllDropDatas(); };
    const auto drops = [&](int count) {
        std::vector<EventLibItem::Drop> all;
        for (int i = 0; i < count; ++i) all.push_back({drop()});
        return all;
    };
    constexpr int STICKERS = 12, DECORS = 10, PASSES = 40;
    for (int id = 1; id <= STICKERS; ++id) {
        StickerLibItem& sticker = library->stickers->emplace_back();
        sticker.id = id;
        sticker.weight = random.Range(1, 6);
    }
    for (int id = 1; id <= DECORS; ++id) {
        DecorSkinLibItem& skin = library->decorSkins->emplace_back();
        skin.id = id;
        skin.decorId = 1;
        skin.systemId = std::to_string(id);
    }

    // Short passes, one after another.
    library->bank->emplace_back().id = 1;
    for (int pass = 1; pass <= PASSES; ++pass) {
        BattlePassLibItem& item = library->battlepass->emplace_back();
        item.id = pass;
        item.uiBundle = item.artBundle = item.priceUnlock = 1;
        item.battlepassData.type = "short";
        item.battlepassData.begin = {1, 1};
        item.battlepassData.end = {31, 12};
        item.battlepassData.durationInDays = random.Range(3, 10);
        item.battlepassData.order = pass;
        item.rewardsByStep.resize(2);
        item.rewardsByStep[1].price = 10;
    }

    int id = 0;
    // Use the returned item before the next add, since growing the list may move the items.
    const auto add = [&](EventType type) -> EventLibItem& {
        EventLibItem& item = library->event->emplace_back();
        item.id = ++id;
        item.uiBundle = item.artBundle = 1;
        item.event.type = GameEventsManager::GetEventType(type);
        // The id may belong to an item that is added later. LookAtTimes does not ask for whole
        // periods from an item with such a list, as another event can shift its begin.
        if (random.Range(0, 5) == 0) item.incompatibility.push_back(random.Range(1, 12));
        switch (type) {
        case EventType::MysteryCase:
            item.event.lifeRecoveryTime = random.Range(0, DAY);
            // Makes three ranges that join without a gap: levels 1 to 3, 4 to 6 and 7 to 9, with a
            // guaranteed reward on 1, 4 and 7.
            for (int level = 1; level < 9; level += 3) {
                EventLibItem::MysteryCaseRangeRewards& range = item.event.levelRewards.emplace_back();
                range.firstLevel = range.guaranteedRewardLevel = level;
                range.finalLevel = level + 2;
                range.chanceWinning = random.Value();
                // The bound is drawn anew at every check, so three categories are certain and each
                // further one is less likely. PlayMysteryCase relies on there being several, as it
                // wants at least two left on a level.
                for (int i = 0; i < random.Range(3, 6); ++i) {
                    DropData& category = range.reward.emplace_back();
                    category.id = DropItem::CATEGORY_CURRENCY;
                    category.data.weight = 1;
                    DropData::MoneyChance& coins = category.data.currencyCategory.emplace_back();
                    coins.currencyID = CurrencyLibrary::SOFT_ID;
                    coins.count = random.Range(1, 100);
                    coins.weight = 1;
                }
            }
            break;
        case EventType::Collection:
            item.event.collectItem = EventLibItem::EventData::CollectionTarget::Red;
            for (int i = 0; i < random.Range(1, 10); ++i) item.dropConditions.push_back(random.Range(0, 200));
            // One drop for each condition, so that a step's number is also the index of its
            // reward, as WinLevel uses it.
            item.arrayDrop = drops(static_cast<int>(item.dropConditions.size()));
            break;
        case EventType::StickerAlbum:
            item.event.timeToNewSticker = random.Range(1, 1000);
            item.event.pages = {{{1, 2, 3, 4}, drops(1)}, {{5, 6, 7, 8, 9, 10, 11, 12}, drops(2)}};
            item.arrayDrop = drops(1);
            break;
        case EventType::BattlePassDecor:
            // The pass is drawn at random, so several of these events may share one pass while
            // another pass has none.
            item.event.battlePassType = random.Range(1, PASSES + 1);
            for (int i = 0; i < random.Range(1, DECORS + 1); ++i) item.event.decors.push_back({i + 1, {}});
            item.arrayDrop = drops(3);
            break;
        case EventType::MegaBoost:
            break;
        case EventType::Gacha:
            for (int i = 0; i < random.Range(1, 12); ++i)
                item.event.rewards.push_back({.weight = random.Value(), .drop = drop()});
            break;
        }
        return item;
    };
    for (std::size_t kind = 0; kind < KINDS; ++kind) {
        const auto type = static_cast<EventType>(kind);
        if (type == EventType::BattlePassDecor) {
            for (int i = 0; i < PASSES; ++i) add(type);
            continue;
        }
        // An event without dates is the only one of its kind here. It lasts from six hours up to
        // ten days, and iteration, where it is set, lets it return.
        if (random.Range(0, 2) == 0) { // without dates
            EventLibItem::EventData& event = add(type).event;
            event.duration = random.Range(DAY / 4, 10 * DAY);
            if (random.Range(0, 4) > 0) event.iteration = random.Range(0, 10 * DAY);
            continue;
        }
        // The first season may have begun up to three days ago, so the game can start in the
        // middle of one.
        std::int64_t begin = now + random.Range(-3 * DAY, 10 * DAY);
        for (int i = random.Range(1, 12); i > 0; --i) {
            EventLibItem::EventData& event = add(type).event;
            const int duration = random.Range(DAY, 20 * DAY);
            // The library keeps milliseconds, while the clock and the durations here are in
            // seconds.
            event.begin = static_cast<std::uint64_t>(begin) * 1000;
            event.end = static_cast<std::uint64_t>(begin + duration) * 1000;
            // The next season starts at this one's end or later. One that begins on day 2, lasts 5
            // days and is followed by a gap of 3 makes the next begin on day 10.
            begin += duration + random.Range(0, 20 * DAY);
            // Only the last season of a kind, where i is 1, may return; an earlier one would run
            // into its successor.
            if (i == 1 && random.Range(0, 2) == 0) event.iteration = random.Range(0, 10 * DAY);
        }
    }
    return library;
}

/// While the game does not run: the library belongs to it. Seasons of a kind never overlap.
void EventPlay::MoveAnEnd() {
    auto& events = *_library->event;
    // The last item is never drawn, because the one after the drawn item is read below.
    const auto number = static_cast<std::size_t>(_random.Range(0, static_cast<int>(events.size()) - 1));
    EventLibItem::EventData& event = events[number].event;
    const EventLibItem::EventData& next = events[number + 1].event;
    // Events without dates have no end to move, and one that returns would change its whole period
    // with it.
    if (event.end == 0 || event.iteration != EventLibItem::EventData::NoIteration) return;
    // A negative shift wraps around as an unsigned number and the sum wraps back, so -3600 seconds
    // takes 3,600,000 milliseconds off. At least one second of the season remains.
    event.end = std::max(event.begin + 1000, event.end + static_cast<std::uint64_t>(_random.Range(-DAY, DAY)) * 1000);
    // Seasons of a kind were added in order and side by side, so the next item of the same type is
    // the next season, and its begin is the limit.
    if (next.type == event.type) event.end = std::min(event.end, next.begin);
}

// --- A player

void EventPlay::PlayDay() {
    constexpr int STEPS = 10;
    for (int i = 0; i < STEPS; ++i) {
        if (_random.Range(0, 12) == 0) Core::InternetChecker::ToggleDebugInternetConnection();
        if (_random.Range(0, 12) == 0) _game.SetServer(_random.Range(0, 3) > 0);
        if (_random.Range(0, 40) == 0) _game.ShiftDeviceClock(_random.Range(-3 * DAY, 3 * DAY));
        if (_random.Range(0, 15) == 0) Restart();
        // This look enters what the disturbances and a restart have changed, before PlayStep acts
        // on it. The one at the end of the step does the same for the time that has passed.
        Look();
        PlayStep();
        // With ten steps the limit is 17280 seconds, twice a tenth of a day, so the steps add up
        // to about one day on average.
        _game.Pass(_random.Range(0, 2 * DAY / STEPS));
        _game.Settle();
        Look();
    }
}

void EventPlay::PlayStep() {
    WinLevel();
    // Runs a step only while its event is ready to show, and checks the coins right after it, so
    // that an error names the event that caused the difference.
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
    // Nothing is booked here, since WinLevel booked these steps when they were reached. Coins
    // given a second time would show at the next Look.
    if (collection.IsReadyToShow() && _random.Range(0, 3) == 0) collection.GetPendingRewards(true);
}

void EventPlay::Earn(const Drops& drops) {
    _earned += Worth(drops);
    ++_rewards;
}

void EventPlay::WinLevel() {
    const LevelLibItem& level = *LevelLibrary::Get().GetItem(_random.Range(1, 3));
    StickerAlbumEventController& album = Events().StickerAlbumEvent();
    if (album.IsReadyToShow()) album.OnLevelStarted(level);
    // A lost level ends here: the album has heard of the start, but no event hears of a win and
    // nothing is booked.
    if (_random.Range(0, 3) == 0) return;

    CollectionEventController& collection = Events().CollectionEvent();
    if (collection.IsReadyToShow()) {
        LevelStatistics found;
        found.red_gem_collected = static_cast<std::uint32_t>(_random.Range(0, 50));
        // Has to be read before OnLevelWon adds the gems. If the steps go from 2 to 4, the rewards
        // with index 2 and 3 are booked. They are not applied here, because the controller pays
        // them itself.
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
    // This is the gacha's own currency, which Worth does not count, so _earned stays as it is.
    if (gacha.IsReadyToShow() && gacha.CanGetCurrenccy())
        Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, _random.Range(1, 6));
    gacha.OnLevelComplete();
    LookAtAccounts("a level");
}

/// What was gained and not lost must reach the player, wherever the run breaks off.
void EventPlay::PlayMysteryCase() {
    // Gains are booked as soon as they are won, though they are not paid yet. Wins of 30 and 50
    // raise _earned by 80; giving up after a loss takes the 80 off again, while playing on keeps
    // them.
    MysteryCaseEventController& cases = Events().MysteryCaseEvent();
    if (cases.FreeAttemptIsAvailable()) cases.UseFreeAttempt();
    cases.ResetEventData(false);
    while (_random.Range(0, 6) > 0) {
        if (!cases.PlayerWonLevelReward()) {
            const int atRisk = Worth(cases.GainedRewardsDrops());
            cases.ResetUnclaimedReward();
            if (_random.Range(0, 2) == 0) {
                _earned -= atRisk;
                cases.TrySetNextFreeAttempStamp();
                return;
            }
            // The reset above emptied the unclaimed reward, so the gains are put back for a player
            // who goes on. Otherwise they would be missing from the sum in LookAtAccounts.
            cases.CopyGainedRewardsInUnclaimedReward();
            cases.IncreaseAttemptCounter();
        } else {
            // The value can be booked as coins because RandomLibrary fills the cases with soft
            // currency alone.
            _earned += cases.CurrentLevelReward().value;
            cases.UpdateGainedRewards(cases.CurrentLevelReward());
        }
        Require(cases.CurrentLevelRestRewards().size() >= 2, EventType::MysteryCase, "a case is empty");
        if (cases.TopLevelReached()) break;
        cases.LevelUp();
    }
    // Without the claim the gains stay in the save as unclaimed. LookAtAccounts counts them there,
    // so the sum is right either way.
    if (_random.Range(0, 3) > 0) cases.GiveReward([] {}); // or else the game breaks off
    cases.TrySetNextFreeAttempStamp();
}

void EventPlay::PasteSticker() {
    StickerAlbumEventController& album = Events().StickerAlbumEvent();
    album.TryGiveSticker(StickerType::Free);
    album.TryGiveSticker(StickerType::Ads, nullptr, _random.Range(0, 3) == 0);
    // The album hands these rewards over without paying them, so they are booked and applied
    // together. Without ApplyDrops the player would have less than _earned.
    for (const Drops& reward : album.ClaimFirstUnclaimed()) {
        Earn(reward);
        reward.ApplyDrops(true);
    }
    Require(album.UnclaimedAndClaimedCount() <= album.StickersCount(), EventType::StickerAlbum,
            "there are more stickers than places");
}

void EventPlay::DrawPrizes() {
    GachaEventController& gacha = Events().GachaEvent();
    while (gacha.CanBuyOneGacha() && gacha.CountNotGetRewards() > 0) {
        // The price is paid before each draw, so the loop condition sees the new balance and stops
        // when one more draw cannot be afforded.
        Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, -GachaEventController::OneChanceBuyPrice());
        for (const GachaRewardItem& prize : gacha.GetAndSetRewards(1)) {
            // The insert fails for an index drawn before. LookAtTimes empties the set when the
            // gacha begins again, as the same prizes may then return.
            Require(_prizes.insert(prize.Index).second, EventType::Gacha, "a prize came twice");
            Earn(Drops(prize.DropData));
            Drops(prize.DropData).ApplyDrops(true);
        }
    }
    if (gacha.CountNotGetRewards() == 0) gacha.FinishEvent();
}

void EventPlay::BuyDecor() {
    BattlePassDecorEventController& event = Events().BattlePassDecorEvent();
    event.SortDecors();
    const auto* next = event.GetDecorBuyIndex(0);
    // Bought about every other time, and only while a next decor exists and some are still
    // missing.
    if (_random.Range(0, 2) == 0 && next && event.DecorsCollectCount() < event.DecorsCount()) {
        Drops(Drops::Items{DropItem::DecorSkin(next->decorSkins)}).ApplyDrops(true);
        event.OnDecorCollect();
    }
    // The reward can be empty, for which nothing is booked. It is not applied here either, since
    // the controller pays it.
    event.TryTakeChests([this](const std::optional<Drops>& reward, bool) {
        if (reward) Earn(*reward);
    });
    Require(event.DecorsCollectCount() <= event.DecorsCount(), EventType::BattlePassDecor,
            "the player has more than there is");
}

/// What was written is what there was.
void EventPlay::Restart() {
    // The tuple holds copies, so the comparison below still works after Kill has ended the game
    // they came from.
    const auto eventsOf = [](const Save::PlayerData& data) {
        return std::tuple(data.mysteryCaseEventItem, data.collectionEventItem, data.stickerAlbumEventItem,
                          data.battlePassDecorEventItem, data.megaBoostEventItem, data.gachaEventItem);
    };
    Player::Get().SaveData();
    Player::Get().ForcedSave();
    const auto before = eventsOf(Player::Get().GetData());
    _game.Kill();
    // A new store reads the save back, so the comparison is with what was written and not with
    // what was in memory.
    const auto stored = Save::PlayerStore().LoadData();
    if (!stored || eventsOf(*stored) != before) throw Base::Error("the save has changed on its way");
    // The library, the bundles and the films change only between Kill and Start, so the game meets
    // them as a player does who comes back later.
    if (_random.Range(0, 5) == 0) MoveAnEnd();
    _bundles->areThere = _random.Range(0, 5) > 0;
    _world->hasFilms = _random.Range(0, 2) == 0;
    _game.Start();
    ++_restarts;
    // Enters at once what the start itself has begun or ended, before the next step adds to it.
    Look();
}

// --- What must hold

void EventPlay::Look() {
    for (std::size_t kind = 0; kind < KINDS; ++kind)
        LookAtTimes(*Events().GetEventController(static_cast<EventType>(kind)), _books[kind]);
    LookAtAccounts("time");
}

void EventPlay::LookAtAccounts(std::string_view after) {
    // Unclaimed coins of the mystery case belong to the player too: a balance of 500 with 80
    // unclaimed must match an _earned of 580.
    const int has =
        Player::Get().Money->GetSoftCount() +
        Worth(Drops(Player::Get().GetData().mysteryCaseEventItem.unclaimedDrop.value_or(std::vector<DropData>())));
    if (has != _earned)
        throw Base::Error(Base::Format("after {0} the player has {1}, and should have {2}", after, has, _earned));
}

void EventPlay::LookAtTimes(const BaseEventController& event, Book& book) {
    const Save::EventItem& saved = *event.EventSaveItem();
    const EventType type = event.GetEventType();
    // A bankId of zero names no item, so the date alone decides then.
    const bool isSameSeason = saved.beginEventDate == book.firstBegin && (!saved.bankId || saved.bankId == book.item);
    const int moved = saved.beginEventDateLastIteration - book.begin;
    // Active now is not enough to notice a begin, as an event may have ended and begun again
    // between two looks. A changed season or a moved begin gives that away.
    if (saved.isActiveState && (!book.isOn || !isSameSeason || moved != 0)) {
        const bool returns = EventTimes::Iteration(*event.LibItem()) != EventLibItem::EventData::NoIteration;
        Require(!book.isFinished || !isSameSeason || returns, type, "it begins again for who has finished it");
        // One that was ended early may have begun again meanwhile.
        const bool keepsTime =
            event.LibItem()->incompatibility.empty() && !book.isFinished && type != EventType::BattlePassDecor;
        // At least 1, because the remainder below divides by it. With a duration of 3 days and a
        // cooldown of 2, the begin may move by 0, 5 or 10 days, but not by 4.
        const int period = std::max(event.Duration() + event.Cooldown(), 1);
        Require(!isSameSeason || book.begin == 0 || !keepsTime || moved % period == 0, type,
                "it does not begin after whole periods");
        book.isFinished = false;
        if (type == EventType::Gacha) _prizes.clear();
        ++book.times;
        Tell(Base::Format("{0} begins, item {1}", Platform::NameOf(type), saved.bankId));
    } else if (!saved.isActiveState && book.isOn) {
        Tell(Base::Format("{0} ends", Platform::NameOf(type)));
    }
    // The last known item is kept while the save names none, so that the season is recognised when
    // the id is back.
    book.item = saved.bankId ? saved.bankId : book.item;
    book.firstBegin = saved.beginEventDate;
    book.begin = saved.beginEventDateLastIteration;
    book.isOn = saved.isActiveState;
    // Once finished, the book stays so until the next begin clears it, even if the controller no
    // longer says so.
    book.isFinished |= event.IsFinished();
}

void EventPlay::Tell(const std::string& news) {
    _news += Base::Format("{0}  {1}\n", Core::TimeUtil::GetDateFormat(_game.Now(), false), news);
}

std::string EventPlay::Report() const {
    std::string times;
    for (std::size_t kind = 0; kind < KINDS; ++kind)
        times += Base::Format("{0}{1} {2}", kind ? ", " : "", Platform::NameOf(static_cast<EventType>(kind)),
                              _books[kind].times);
    // The words about each reward hold because LookAtAccounts throws on any difference, so a run
    // that went wrong does not get this far.
    return Base::Format("events began: {0}; {1} rewards, the game restarted {2} times; {3} coins, each reward once",
                        times, _rewards, _restarts, _earned);
}

} // namespace Quillmont::Game
