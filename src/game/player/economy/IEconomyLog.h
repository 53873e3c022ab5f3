#pragma once
#include "base/Door.h"
#include <cstdint>
#include <string_view>

namespace Quillmont::Game {

struct BankLibItem;
struct Drops;
struct LevelStatistics;

/// What the economy reports to whoever studies the game.
class IEconomyLog : public Base::Door<IEconomyLog> {
public:
    virtual ~IEconomyLog() = default;

    /// Something was earned or spent: `type` is "reward" or "spend".
    struct Change {
        std::string_view place, type;
        int soft = 0, hard = 0, life = 0;
    };
    virtual void DropChanged(const Change&) const {}
    struct Sale {
        std::string_view place, type;
        const Drops& change;               ///< the goods less what they cost
        const BankLibItem* pack = nullptr; ///< of those that cost real money, or films in its place
        std::string_view status = {};      ///< of a sale in steps, and which one it is
        int step = 0;
    };
    virtual void Bought(const Sale&) const {}
    /// In real money. `reason` is what led the player there.
    virtual void Paid(const BankLibItem&, std::string_view /*place*/, std::string_view /*reason*/) const {}
    /// The level is still the current one.
    virtual void LevelCompleted(const LevelStatistics&, std::uint32_t /*magicTimeSkipped*/) const {}
    virtual void LevelFailed(const LevelStatistics&) const {}
    /// A day of a daily bonus may be taken; days count from 1.
    virtual void DailyBonusAvailable(int /*libItemId*/, int /*day*/) const {}
};

} // namespace Quillmont::Game
