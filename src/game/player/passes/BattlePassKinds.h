#pragma once
#include "game/player/passes/BattlePass.h"

namespace Quillmont::Game {

/// They run one after another, by their order.
class RegularBattlePass final : public BattlePass {
public:
    explicit RegularBattlePass(const BattlePassLibItem& libItem) : BattlePass(libItem, BattlePassType::Base) {}
    const Names& KindNames() const override;
    bool HasPurchaseEffects() const override { return true; }
    bool CheckCanActivate(std::int64_t serverTime, std::int64_t& endTime) const override;

private:
    void PerformFinish() override;
};

/// Each runs once, and begins on certain days of the year. Of several whose days have come the first in order begins.
class ShortBattlePass final : public BattlePass {
public:
    explicit ShortBattlePass(const BattlePassLibItem& libItem) : BattlePass(libItem, BattlePassType::Short) {}
    const Names& KindNames() const override;
    bool HasPurchaseEffects() const override { return false; }
    bool CheckCanActivate(std::int64_t serverTime, std::int64_t& endTime) const override;

    int Priority() const { return LibItem().battlepassData.order; }
    bool CanBeActivated(int month, int day) const;
    using Date = BattlePassTimeData::Date;
    static int CompareDates(const Date& left, const Date& right); ///< -1, 0 or 1
};

} // namespace Quillmont::Game
