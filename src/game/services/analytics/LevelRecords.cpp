/*
 * Builds the records of the table for levels: start, end, and purchases or boosts in between. The
 * constructor takes what it can from the player and, if a level is loaded, from its round; the
 * functions at the end then add what only their caller knows. The goals go into an array in which
 * the position tells the kind, so its length and order are fixed. Complete and failed levels share
 * `EndOfLevel`, which adds up boosts brought in and boosts used. These functions have to run while
 * the round still exists, or the fields taken from it keep their defaults.
 */
#include "game/services/analytics/LevelRecords.h"
#include "engine/core/ReplayText.h"
#include "engine/mechs/flow/BoostActionMech.h"
#include "engine/mechs/moves/MatchMech.h"
#include "engine/mechs/moves/ShuffleMech.h"
#include "engine/mechs/moves/TurnMech.h"
#include "engine/rules/interfaces/GoalInterfaces.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/player/Player.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game::Records {

using namespace Match3;

namespace {

// Names a goal by its mechanic and, where one mechanic serves several goals, by a sub id. A
// `subId` left at 0 is passed on as it is.
struct GoalKind {
    int mechId;
    int subId = 0;
};

/// The places of `cond_array`, as the server knows them: lollipops stand in it twice.
constexpr GoalKind GOAL_KINDS[] = {{MechId::BOX},
                                   {MechId::BUBBLE},
                                   {MechId::COOKIE},
                                   {MechId::DONUT_BOX},
                                   {MechId::DUCK},
                                   {MechId::GIFT},
                                   {MechId::ICE},
                                   {MechId::KEY},
                                   {MechId::PARQUET},
                                   {MechId::SIMPLE_TILE, 1},
                                   {MechId::SIMPLE_TILE, 2},
                                   {MechId::SIMPLE_TILE, 3},
                                   {MechId::SIMPLE_TILE, 4},
                                   {MechId::SIMPLE_TILE, 5},
                                   {MechId::SIMPLE_TILE, 6},
                                   {MechId::WATER},
                                   {MechId::ROBOT},
                                   {MechId::LOLLIPOP},
                                   {MechId::FLOWER_POT},
                                   {MechId::BOOST_TILE_GOAL, MechId::LINE},
                                   {MechId::BOOST_TILE_GOAL, MechId::JET},
                                   {MechId::BOOST_TILE_GOAL, MechId::BOMB},
                                   {MechId::BOOST_TILE_GOAL, MechId::COLOR_BOMB},
                                   {MechId::BOOST_TILE_GOAL},
                                   {MechId::ENVELOPE},
                                   {MechId::BUSH},
                                   {MechId::RULER},
                                   {MechId::FOLIAGE},
                                   {MechId::BLANKET},
                                   {MechId::CHAIN},
                                   {MechId::TV},
                                   {MechId::ICE_CREAM},
                                   {MechId::LOLLIPOP},
                                   {MechId::FILM_REEL},
                                   {MechId::WALLPAPER},
                                   {MechId::POPCORN},
                                   {MechId::KITE},
                                   {MechId::BOOK},
                                   {MechId::CASKET},
                                   {MechId::CAMERA},
                                   {MechId::BULB},
                                   {MechId::JELLY},
                                   {MechId::AQUARIUM},
                                   {MechId::SCULPT},
                                   {MechId::LIANA},
                                   {MechId::TICKET},
                                   {MechId::TOWEL},
                                   {MechId::ICE_BLOCK},
                                   {MechId::COFFEE},
                                   {MechId::SAFE},
                                   {MechId::GRASS},
                                   {MechId::GRASS_SACK}};
// Guards the length, not the order. Positions count from 0, so simple tiles 1 to 6 are at 9 to 14
// and lollipops at 17 and 32; an entry put in the middle would shift the meaning of those behind
// it.
static_assert(std::size(GOAL_KINDS) == 52);

std::uint32_t Count(int count) { return static_cast<std::uint32_t>(std::max(0, count)); }

// Null without a level screen and also while it is still loading, so that a half-built round is
// not read.
M3::OrvelLevelRound* CurrentRound() {
    auto* screen = M3::Match3Screen::TryGet();
    return screen && screen->IsLoaded() ? &screen->Round() : nullptr;
}

// Null has two causes: there is no round, or the round lacks this mechanic. Callers treat both
// alike and leave their fields as they are.
template<class Mech>
const Mech* GetMech() {
    M3::OrvelLevelRound* round = CurrentRound();
    return round ? round->Api().FindMech<Mech>() : nullptr;
}

float GoalProgress(const MechApi& api, const GoalKind& kind) {
    const auto* mech = api.FindMech<IGoalProvideMech>(kind.mechId);
    // A level without the mechanic, without such a goal or with a total of 0 gives `NO_GOAL`. This
    // sets a goal that is absent apart from one that is not begun, and no ratio is taken of a
    // total of 0.
    const M3CountRelation* progress = mech ? mech->GetAccurateRoundGoalProgress(kind.subId) : nullptr;
    return progress && progress->TotalCount() != 0 ? progress->NormalRatio() : LevelData::NO_GOAL;
}

std::uint32_t HardPrice(int boostId) {
    auto* market = MarketLibrary::TryGet();
    // Boosts outside the inventory list have no price in the market and cost 0, so the market is
    // not asked for them.
    const bool isSold = std::ranges::find(INVENTORY_BOOST_IDS, boostId) != std::end(INVENTORY_BOOST_IDS);
    return market && isSold ? Count(market->GetBoostHardPrice(boostId)) : 0;
}

/// Those brought into the level; their types are the ids of boosts.
void AddStartBoosts(LevelData& data) {
    auto* screen = M3::Match3Screen::TryGet();
    if (!screen) return;
    for (const auto& boost : screen->Params().startBoosts) {
        const int id = static_cast<int>(boost.type);
        // Only the ids 1 to 3 count as brought in; other types are passed over, in the number as
        // well as in the cost.
        if (id < 1 || id > 3) continue;
        ++data.spend_count;
        data.spend_amount += HardPrice(id);
    }
}

void AddUsedBoosts(LevelData& data) {
    const auto* actions = GetMech<BoostActionMech>();
    if (!actions) return;
    // Types 1 to 7 are counted, but the inventory has only 1 to 6. With two uses of type 4 at 100
    // and one of type 7, `spend_count` grows by 3 and `spend_amount` by 200.
    for (int type = 1; type < 8; ++type) {
        const std::uint32_t count = Count(actions->SuccessfulTriggerCount(static_cast<EBoostActionType>(type)));
        data.spend_count += count;
        data.spend_amount += count * HardPrice(type);
    }
}

void SetAttempt(LevelData& data) {
    // The attempt under way counts too: after two failures in a row this is 3. Without a player
    // the default stays.
    if (Player* player = Player::TryGet()) data.attempt = player->GetData().levels.failStreak + 1;
}

std::uint32_t EarnedTickets(bool fromShortPass) {
    const Player* player = Player::TryGet();
    // Asks for the short or the other pass; 0 when there is no player, no passes or no current
    // pass of that sort.
    const auto pass = player && player->BattlePasses ? player->BattlePasses->Current(fromShortPass) : nullptr;
    return pass ? Count(pass->EarnedTicketsCount) : 0;
}

// Both boost functions add to the same two sums, so the order of their calls does not matter, but
// each may run only once for a record.
LevelData EndOfLevel(std::string_view name, std::string_view status, const LevelStatistics& statistics) {
    LevelData data(name, status);
    AddStartBoosts(data);
    AddUsedBoosts(data);
    SetAttempt(data);
    data.collected = statistics;
    data.tellsTokens = true;
    return data;
}

} // namespace

// The base constructor has run before, so `level` and `level_type` are ready for `FillLevel`. The
// array gets its full length here, which keeps the positions right even when no round is there to
// fill it.
LevelData::LevelData(std::string_view name, std::string_view status, EBroadcastChannel channel)
    : GameEventData(name, "levels", channel), status(status), cond_array(std::size(GOAL_KINDS), NO_GOAL) {
    FillLevel();
    if (CurrentRound()) FillRound();
}

void LevelData::FillLevel() {
    const Player* player = Player::TryGet();
    if (!player || !player->Levels) return;
    seed = static_cast<std::uint32_t>(player->Levels->LastPlayedSeed());
    const ControlClient* client = ControlLibrary::Client();
    // True once the player has reached the last level that the client knows. If that is 500, level
    // 499 gives false and 500 true. Level 0, the default without a player, never counts.
    level_cap = client && level != 0 && level >= Count(client->lastLevel);
    const LevelLibItem* item = CurrentLevelLibItem();
    if (!item) return;
    type = level_type;
    static constexpr const char* NAMES[] = {"easy", "medium", "hard", ""};
    // The difficulty is used as an index, so its values must stay within 0 to 3 and in the order
    // of these names.
    visual_difficulty = NAMES[static_cast<std::size_t>(item->Difficulty())];
}

void LevelData::FillRound() {
    // Taken without a check; the constructor calls this only when there is a round.
    M3::OrvelLevelRound& round = *CurrentRound();
    level_preprod = Count(M3::Match3Screen::Get().LevelPreprod());
    boost_status = round.WasAssisted();
    boost_status_ads = round.WasFreeAssisted();
    if (const auto* turns = GetMech<TurnMech>()) {
        // The total includes extra turns. With 18 of 25 turns done and 5 of them extra, this
        // reports 18 done, 7 left, 5 bought and 20 as the maximum of the level itself.
        const M3CountRelation balance = turns->TurnsCountBalance();
        turns_done = Count(balance.CurrentCount());
        turns_left = Count(balance.TotalCount() - balance.CurrentCount());
        turns_bought = Count(turns->ExtraTurnCount());
        turns_max = Count(balance.TotalCount() - turns->ExtraTurnCount());
    }
    turns_tip = Count(round.counts.hintedTurnCount);
    if (const auto* matches = GetMech<MatchMech>()) {
        matched_auto = Count(matches->AutoGeneratedBoostCount());
        matched_special = Count(matches->ByUserGeneratedBoostCount());
    }
    if (const auto* shuffles = GetMech<ShuffleMech>()) reshuffles = Count(shuffles->ShuffleCount());
    // Writes over the array in place, one entry for each goal kind. Both have the same length, as
    // the constructor sized the array by `GOAL_KINDS`.
    std::ranges::transform(GOAL_KINDS, cond_array.begin(),
                           [&](const GoalKind& kind) { return GoalProgress(round.Api(), kind); });
    recommended_seed = round.counts.recommendedSeedMode;
    replay = EncodeReplay(round.GetReplay());
}

void LevelData::OwnFields(Base::JsonFields& f) {
    f("type", type)("subtype", subtype)("status", status)("seed", seed)("level_preprod", level_preprod);
    f("boost_status", boost_status)("boost_status_ads", boost_status_ads)("level_cap", level_cap);
    f("visual_difficulty", visual_difficulty)("boost_id", boost_id)("bank_id", bank_id)("turns_done", turns_done);
    f("turns_left", turns_left)("turns_bought", turns_bought)("turns_max", turns_max)("turns_tip", turns_tip);
    f("matched_auto", matched_auto)("matched_special", matched_special)("reshuffles", reshuffles);
    f("hard_gain", hard_gain)("soft_gain", soft_gain)("hard_spend", hard_spend)("soft_spend", soft_spend);
    f("spend_count", spend_count)("spend_amount", spend_amount)("place", place)("step", step)("attempt", attempt);
    f("cond_array", cond_array)("recommended_seed", recommended_seed)("magic_time_skip", magic_time_skip);
    f("battlepass_curency", battlepass_curency)("bpw_curency", bpw_curency)("replay", replay);
    LevelStatistics& c = collected;
    f("bee_collected", c.bee_collected)("rocket_collected", c.rocket_collected)("bomb_collected", c.bomb_collected);
    f("spinner_collected", c.spinner_collected)("red_gem_collected", c.red_gem_collected);
    f("yellow_gem_collected", c.yellow_gem_collected)("green_gem_collected", c.green_gem_collected);
    f("blue_gem_collected", c.blue_gem_collected)("purple_gem_collected", c.purple_gem_collected);
    f("orange_gem_collected", c.orange_gem_collected)("mega_used", c.mega_used);
    std::uint32_t eventGain = 0;
    // Unless the flag is set, the key is left out altogether, which is not the same to a reader as
    // a 0. The tokens below are handled alike.
    if (tellsEventGain) f("event_currency_gain", eventGain);
    if (tellsTokens) f("token_collected", c.token_collected);
}

// The boosts brought in are told here and again in the record of the end, so adding up both
// records would count them twice.
LevelData StartLevelData() {
    LevelData data(GameEventName::StartLevel, "start");
    AddStartBoosts(data);
    SetAttempt(data);
    return data;
}

LevelData CompleteLevelData(const LevelStatistics& statistics, std::uint32_t magicTimeSkip) {
    LevelData data = EndOfLevel(GameEventName::CompleteLevel, "complete", statistics);
    // Coins dropped in the round count as hard gain and keys as soft gain. Without a round both
    // keep their defaults, and the record is sent all the same.
    if (const M3::OrvelLevelRound* round = CurrentRound()) {
        data.hard_gain = Count(round->counts.totalCoinDropCount);
        data.soft_gain = Count(round->counts.totalKeyDropCount);
    }
    data.magic_time_skip = magicTimeSkip;
    data.battlepass_curency = EarnedTickets(false);
    data.bpw_curency = EarnedTickets(true);
    data.tellsEventGain = true;
    return data;
}

LevelData FailedLevelData(const LevelStatistics& statistics) {
    // A level lost because of a shuffle is reported as "error", so it can be told from one that
    // the player failed.
    return EndOfLevel(GameEventName::FailedLevel, statistics.lose_by_shuffle ? "error" : "failed", statistics);
}

LevelData BoostBuyLevelData(std::string_view place, int boostId, int count, int moneySpent, int extraMoves,
                            bool forAds) {
    LevelData data(GameEventName::BoostBuyLevel, forAds ? "boost_buy_ads" : "boost_buy", EBroadcastChannel::Quillmont);
    data.place = place;
    data.boost_id = Count(boostId);
    data.spend_count = Count(count);
    // A boost paid for by watching an ad costs no money, whatever sum the caller passes.
    data.hard_spend = forAds ? 0 : Count(moneySpent);
    // Replaces the total of the round, which the constructor may have put here, by the moves of
    // this purchase.
    data.turns_bought = Count(extraMoves);
    return data;
}

// One boost is spent in the level: the price goes to `hard_spend`, while `spend_count` and
// `spend_amount` are left alone.
LevelData BoostSpendLevelData(std::string_view place, int boostId, int boostPrice) {
    LevelData data(GameEventName::BoostSpendLevel, "boost_spend", EBroadcastChannel::Quillmont);
    data.place = place;
    data.boost_id = Count(boostId);
    data.hard_spend = Count(boostPrice);
    return data;
}

// Like the record above but without a price, as the boost came from an ad.
LevelData BoostForAdvSpendLevelData(std::string_view place, int boostId) {
    LevelData data(GameEventName::BoostForAdvSpendLevel, "boost_ads", EBroadcastChannel::Quillmont);
    data.place = place;
    data.boost_id = Count(boostId);
    return data;
}

LevelData BankBuyLevelData(std::string_view place, int bankId) {
    // Names no channel and so takes the default of the constructor, unlike the three boost records
    // above.
    LevelData data(GameEventName::BankBuyLevel, "bank_buy");
    data.place = place;
    data.bank_id = Count(bankId);
    return data;
}

} // namespace Quillmont::Game::Records
