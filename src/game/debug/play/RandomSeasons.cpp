/*
 * Builds a library of random game events, together with the stickers, skins and battle passes that
 * the events refer to by id. The constructor fills these first, then each kind of event is added,
 * either with a duration only or as a row of dated seasons. Taking the library moves it out of the
 * builder, so that comes last. All choices come from the given random source, so the same state of
 * it and the same time give the same library.
 */
#include "game/debug/play/RandomSeasons.h"
#include "game/debug/play/EmptyLibrary.h"
#include "game/player/events/GameEventsManager.h"

namespace Quillmont::Game {
namespace {

constexpr int DAY = 86400;
// The album pages below name the stickers 1 to 12 one by one, so a smaller STICKERS would leave
// them pointing at nothing.
constexpr int STICKERS = 12, DECORS = 10, PASSES = 40;

class RandomSeasons {
public:
    explicit RandomSeasons(Base::Random& random)
        : _random(random),
          _library(MakeEmptyLibrary(
              {{"control", R"({"client":{"lives":{"max":5,"autoIncrementTime":1800},
                    "bpDecorEventMultiplier":30,"gachaTimeEndWindowShowTime":3600}})"},
               {"market", R"([{"id":21,"price":[{"id":1,"data":{"currency":[{"currencyID":7,"count":2}]}}]}])"},
               {"level", R"([{"id":1,"order":1,"file":"a","hardness":1},{"id":2,"order":2,"file":"b","hardness":2}])"},
               {"decor", R"([{"id":1,"scenePath":"sofa"}])"},
               {"bundle", R"([{"id":1}])"}})) {
        AddStickers();
        AddSkins();
        AddPasses();
    }
    // Leaves the builder empty; nothing can be added afterwards.
    std::shared_ptr<LibrariesData> Take() { return std::move(_library); }

    // Pass decor events get no times of their own here. Each other kind is, with even chances,
    // either a single event without dates or a row of seasons.
    void AddKind(EventType type, std::int64_t now) {
        if (type == EventType::BattlePassDecor) { // one for each pass
            for (int i = 0; i < PASSES; ++i) AddEvent(type);
        } else if (_random.Range(0, 2) == 0) {
            AddWithoutDates(AddEvent(type));
        } else {
            AddSeasons(type, now);
        }
    }

private:
    void AddStickers() {
        for (int id = 1; id <= STICKERS; ++id) {
            StickerLibItem& sticker = _library->stickers->emplace_back();
            sticker.id = id;
            sticker.weight = _random.Range(1, 6);
        }
    }

    void AddSkins() {
        for (int id = 1; id <= DECORS; ++id) {
            DecorSkinLibItem& skin = _library->decorSkins->emplace_back();
            skin.id = id;
            skin.decorId = 1;
            skin.systemId = std::to_string(id);
        }
    }

    /// Short ones, one after another.
    void AddPasses() {
        _library->bank->emplace_back().id = 1;
        for (int pass = 1; pass <= PASSES; ++pass) {
            BattlePassLibItem& item = _library->battlepass->emplace_back();
            item.id = pass;
            item.uiBundle = item.artBundle = item.priceUnlock = 1;
            item.battlepassData.type = "short";
            // The window covers the whole year, from 1 January to 31 December, and the order
            // follows the id. With 3 to 9 days each, the forty passes take 120 to 360 days
            // together.
            item.battlepassData.begin = {1, 1};
            item.battlepassData.end = {31, 12};
            item.battlepassData.durationInDays = _random.Range(3, 10);
            item.battlepassData.order = pass;
            item.rewardsByStep.resize(2);
            item.rewardsByStep[1].price = 10;
        }
    }

    std::vector<DropData> Coins() {
        return Drops::CreateMoneyDrop(_random.Range(1, 100), 0, 0, 0, 0).GetAllDropDatas();
    }
    std::vector<EventLibItem::Drop> Rewards(std::size_t count) {
        std::vector<EventLibItem::Drop> all;
        while (all.size() < count) all.push_back({Coins()});
        return all;
    }

    EventLibItem& AddEvent(EventType type) {
        EventLibItem& item = _library->event->emplace_back();
        // The size after the insertion gives ids from 1 without gaps, in the order of adding.
        // Callers finish with the returned reference before they add another event, since a
        // growing list may move its items.
        item.id = static_cast<int>(_library->event->size());
        item.uiBundle = item.artBundle = 1;
        item.event.type = GameEventsManager::GetEventType(type);
        // One event in five names an id from 1 to 11, perhaps of an event that is added later. The
        // forty pass events alone make sure that these ids exist in the end.
        if (_random.Range(0, 5) == 0) item.incompatibility.push_back(_random.Range(1, 12));
        Fill(item, type);
        return item;
    }

    // Fills what is particular to the kind; times are left to the callers, apart from the recovery
    // and sticker times.
    void Fill(EventLibItem& item, EventType type) {
        switch (type) {
        case EventType::MysteryCase:
            item.event.lifeRecoveryTime = _random.Range(0, DAY);
            // Goes through 1, 4 and 7, which gives the ranges 1 to 3, 4 to 6 and 7 to 9 without
            // gap or overlap.
            for (int level = 1; level < 9; level += 3) item.event.levelRewards.push_back(Cases(level));
            break;
        case EventType::Collection:
            item.event.collectItem = EventLibItem::EventData::CollectionTarget::Red;
            // The limit is drawn anew before each turn, so there are 1 to 9 conditions and short
            // lists are the likelier ones.
            for (int i = 0; i < _random.Range(1, 10); ++i) item.dropConditions.push_back(_random.Range(0, 200));
            // Sized by the conditions, so that each has its reward.
            item.arrayDrop = Rewards(item.dropConditions.size());
            break;
        case EventType::StickerAlbum:
            item.event.timeToNewSticker = _random.Range(1, 1000);
            item.event.pages = {{{1, 2, 3, 4}, Rewards(1)}, {{5, 6, 7, 8, 9, 10, 11, 12}, Rewards(2)}};
            item.arrayDrop = Rewards(1);
            break;
        case EventType::BattlePassDecor:
            // Drawn separately for each event, so several may share a pass.
            item.event.battlePassType = _random.Range(1, PASSES + 1);
            // Counting down keeps the ids distinct: a draw of 3 adds 3, 2 and 1, and a draw of 0
            // leaves the event without decors.
            for (int i = _random.Range(0, DECORS + 1); i > 0; --i) item.event.decors.push_back({i, {}});
            item.arrayDrop = Rewards(3);
            break;
        case EventType::MegaBoost:
            break;
        case EventType::Gacha:
            for (int i = 0; i < _random.Range(1, 12); ++i)
                item.event.rewards.push_back({.weight = _random.Value(), .drop = Coins()});
            break;
        }
    }

    EventLibItem::MysteryCaseRangeRewards Cases(int firstLevel) {
        EventLibItem::MysteryCaseRangeRewards range;
        range.firstLevel = range.guaranteedRewardLevel = firstLevel;
        range.finalLevel = firstLevel + 2;
        range.chanceWinning = _random.Value();
        // The lowest limit is 3, so there are always three to five categories. All weigh the same,
        // and each holds one amount of soft money.
        for (int i = 0; i < _random.Range(3, 6); ++i) {
            DropData& category = range.reward.emplace_back();
            category.id = DropItem::CATEGORY_CURRENCY;
            category.data.weight = 1;
            DropData::MoneyChance& coins = category.data.currencyCategory.emplace_back();
            coins.currencyID = CurrencyLibrary::SOFT_ID;
            coins.count = _random.Range(1, 100);
            coins.weight = 1;
        }
        return range;
    }

    void AddWithoutDates(EventLibItem& item) {
        // From six hours to just under ten days. One event in four is left without an iteration.
        item.event.duration = _random.Range(DAY / 4, 10 * DAY);
        if (_random.Range(0, 4) > 0) item.event.iteration = _random.Range(0, 10 * DAY);
    }

    /// They never overlap.
    void AddSeasons(EventType type, std::int64_t now) {
        // The first season may have begun up to three days ago, so some are already running. The
        // time is in seconds and must lie more than three days after zero, or the unsigned
        // conversion below would wrap.
        std::int64_t begin = now + _random.Range(-3 * DAY, 10 * DAY);
        for (int i = _random.Range(1, 12); i > 0; --i) {
            EventLibItem::EventData& event = AddEvent(type).event;
            const int duration = _random.Range(DAY, 20 * DAY);
            // The dates of events are in milliseconds, while the duration and the iteration stay
            // in seconds.
            event.begin = static_cast<std::uint64_t>(begin) * 1000;
            event.end = static_cast<std::uint64_t>(begin + duration) * 1000;
            // Moves past the end and a gap of less than 20 days. A season that begins on day 0 and
            // lasts 5 days, with a gap of 2, puts the next on day 7; a gap of 0 lets it begin just
            // as the last one ends.
            begin += duration + _random.Range(0, 20 * DAY);
            // The countdown reaches 1 at the last season, the only one of the row that may get an
            // iteration.
            if (i == 1 && _random.Range(0, 2) == 0) event.iteration = _random.Range(0, 10 * DAY);
        }
    }

    Base::Random& _random;
    std::shared_ptr<LibrariesData> _library;
};

} // namespace

// Takes the time in seconds.
std::shared_ptr<LibrariesData> MakeRandomSeasons(Base::Random& random, std::int64_t now) {
    constexpr EventType KINDS[] = {EventType::MysteryCase,     EventType::Collection, EventType::StickerAlbum,
                                   EventType::BattlePassDecor, EventType::MegaBoost,  EventType::Gacha};
    RandomSeasons seasons(random);
    // The order of the kinds decides the ids and which random numbers each gets, so changing it
    // changes the library for a given seed.
    for (const EventType kind : KINDS) seasons.AddKind(kind, now);
    return seasons.Take();
}

} // namespace Quillmont::Game
