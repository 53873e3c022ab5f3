#pragma once
#include "engine/mechs/flow/StartBonusLevelMech.h"
#include "game/player/economy/LevelController.h"
#include "game/services/analytics/GameEventData.h"

namespace Quillmont::Game::Records {

/// A level at the moment of an event, with how far each of its goals is. Without a running round its part is 0.
struct LevelData : GameEventData {
    LevelData(std::string_view name, std::string_view status, EBroadcastChannel channel = EBroadcastChannel::Default);

    static constexpr float NO_GOAL = -1000;

    std::string type, subtype, status;
    std::uint32_t seed = 0, level_preprod = 0;
    std::uint8_t boost_status = 0, boost_status_ads = 0, level_cap = 0;
    std::string visual_difficulty;
    std::uint32_t boost_id = 0, bank_id = 0;
    std::uint32_t turns_done = 0, turns_left = 0, turns_bought = 0, turns_max = 0, turns_tip = 0;
    std::uint32_t matched_auto = 0, matched_special = 0, reshuffles = 0;
    std::uint32_t hard_gain = 0, soft_gain = 0, hard_spend = 0, soft_spend = 0, spend_count = 0, spend_amount = 0;
    std::string place;
    std::uint32_t step = 0, attempt = 0;
    std::vector<float> cond_array; ///< the share of each kind of goal that is reached
    std::uint8_t recommended_seed = 0;
    std::uint32_t magic_time_skip = 0;
    std::uint32_t battlepass_curency = 0, bpw_curency = 0;
    std::string replay;
    LevelStatistics collected;

    bool tellsEventGain = false, tellsTokens = false; ///< only some kinds have these fields

protected:
    void OwnFields(Base::JsonFields& f) override;

private:
    void FillLevel();
    void FillRound();
};

// The kinds of them.

LevelData StartLevelData();
LevelData CompleteLevelData(const LevelStatistics& statistics, std::uint32_t magicTimeSkip);
LevelData FailedLevelData(const LevelStatistics& statistics);
/// `place` is a GamePlaceTag.
LevelData BoostBuyLevelData(std::string_view place, int boostId, int count, int moneySpent, int extraMoves,
                            bool forAds);
LevelData BoostSpendLevelData(std::string_view place, int boostId, int boostPrice);
LevelData BoostForAdvSpendLevelData(std::string_view place, int boostId);
LevelData BankBuyLevelData(std::string_view place, int bankId);

} // namespace Quillmont::Game::Records
