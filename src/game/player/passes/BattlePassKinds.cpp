/*
 * Holds what sets the two kinds of passes apart: their names and the rule by which each may begin.
 * After the common check a kind asks the controller whether its turn has come: a regular pass by
 * the saved order, which moves on when one finishes, a short one by the day of the year and its
 * order among the others.
 */
#include "game/player/passes/BattlePassKinds.h"
#include "game/player/Player.h"
#include "game/player/passes/BattlePassController.h"
#include <chrono>

namespace Quillmont::Game {

const BattlePass::Names& RegularBattlePass::KindNames() const {
    static const Names names = {"BattlePassWindow", "BattlePassBuyWindow", "session_start",
                                "event_start",      "level_auto",          "meta",
                                "failed",           "battlepass_step_ads", "bp_regular_ticket"};
    return names;
}

bool RegularBattlePass::CheckCanActivate(std::int64_t serverTime, std::int64_t& endTime) const {
    return BattlePass::CheckCanActivate(serverTime, endTime) && Player::Get().BattlePasses->IsNextRegular(*this);
}

void RegularBattlePass::PerformFinish() {
    BattlePassController& passes = *Player::Get().BattlePasses;
    passes.SetBaseBattlePassOrder(passes.BaseBattlePassOrder() + 1);
}

const BattlePass::Names& ShortBattlePass::KindNames() const {
    static const Names names = {"BattlePassShortWindow",
                                "BattlePassShortBuyWindow",
                                "bpw_session_start",
                                "bpw_event_start",
                                "bpw_level_auto",
                                "bpw_meta",
                                "bpw_failed",
                                "bpw_step_ads",
                                "bp_short_ticket"};
    return names;
}

bool ShortBattlePass::CheckCanActivate(std::int64_t serverTime, std::int64_t& endTime) const {
    using namespace std::chrono;
    // Days are counted by UTC, whatever the player's time zone: 86399 is still 1 January 1970,
    // 86400 is the 2nd.
    const year_month_day today(floor<days>(sys_seconds(seconds(serverTime))));
    return BattlePass::CheckCanActivate(serverTime, endTime) &&
           Player::Get().BattlePasses->IsFirstShort(*this, static_cast<int>(static_cast<unsigned>(today.month())),
                                                    static_cast<int>(static_cast<unsigned>(today.day())));
}

bool ShortBattlePass::CanBeActivated(int month, int day) const {
    const Date begin = LibItem().battlepassData.begin;
    Date end = LibItem().battlepassData.end, today{day, month};
    if (CompareDates(begin, end) > 0) { // over the new year
        // Has to come before end is moved. For 20 December to 10 January, 5 January becomes month
        // 13 and lies within the range; 25 December stays in month 12 and fits too; 15 January
        // stays in month 1, before the beginning.
        if (CompareDates(today, end) <= 0) today.month += 12;
        end.month += 12;
    }
    return CompareDates(today, begin) >= 0 && CompareDates(today, end) <= 0;
}

int ShortBattlePass::CompareDates(const Date& left, const Date& right) {
    // Months decide first, so 31 January is before 1 February.
    const auto order = std::pair(left.month, left.day) <=> std::pair(right.month, right.day);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

} // namespace Quillmont::Game
