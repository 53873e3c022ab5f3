#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/economy/Drops.h"

namespace Quillmont::Game {

/// A reward whose parts are still on their way to the counters.
struct DropTransaction {
    int id = 0;
    Drops drops; ///< what has not arrived

    void DeductPart(const DropItem& part) { drops.SubstractDropPart(part); }
    bool IsCompleted() const { return drops.IsEmpty(); }
};

/// Gives rewards to the player. The save has all of it at once; what the screen shows changes at once too, or part by
/// part as each arrives at its counter.
class DropController final : public PlayerSubcontroller {
public:
    void ReloadData(Save::PlayerData&) override {}
    void Clear() override {}
    void Init() override {}
    void Dispose() override {}

    void ApplyInstantDrop(const Drops& drops);
    /// What the player owns already is paid out, in real and in shown money.
    void ApplyRealDrops(const Drops& reward, bool setDecorSkins, bool setNpcSkins);
    void ApplyFakeDrops(const Drops& drops);
    /// Answers the number under which its parts arrive. Such numbers count from 0 while the game runs.
    int ApplyAnimatedDrop(const Drops& drops);
    /// Also counts what belongs to no open transaction.
    void ApplyDropPart(const DropItem& part, int transactionId);
    void ApplyDropItem(const DropItem& part);
    /// Nothing of it is on its way any more, whatever was counted.
    void CloseTransaction(int transactionId);

    /// Rewards with skins, or with anything that lasts a while, stay open until they are closed.
    const std::vector<DropTransaction>& OpenTransactions() const { return _transactions; }

private:
    std::vector<DropTransaction> _transactions;
    int _transactionId = -1;
};

} // namespace Quillmont::Game
