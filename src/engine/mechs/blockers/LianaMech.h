#pragma once
#include "engine/mechs/shared/MultiCellMech.h"

namespace Quillmont::Match3 {

class Liana;

class LianaFlower {
public:
    Liana* object;
    BoardCell* cell;
    int level;
    int index; ///< along the stem
};

class Liana : public MultiCellObject {
public:
    std::vector<LianaFlower> flowers;
    bool isClosed = false;
    int variation = 0;

    /// A flower is open, and the liana about to go.
    bool IsComplete() const {
        return std::ranges::any_of(flowers, [](const LianaFlower& flower) { return flower.level < 1; });
    }
};

struct ILianaMechListener {
    virtual void OnLianaFlowerLevelChanged(LianaFlower& flower) = 0;
    virtual void OnLianaDestroy(LianaFlower& flower) = 0; ///< the one that has opened
};

/// Every hit opens a flower a little; the first one that is open takes the whole liana with it.
class LianaMech final : public MultiCellMech<LianaMech, Liana, LianaFlower>,
                        public RobotVeto<LianaMech>,
                        public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::LIANA;
    ILianaMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnObjectHit(Liana& liana, BoardCell& cell, const Hit& hit);
    /// On a page that is left it does not count.
    void Open(BoardCell& cell);
    void MarkOne(IJetHitCellMarker& marker, const Liana& liana) const;

private:
    void WitherFrom(LianaFlower& flower);
};

} // namespace Quillmont::Match3
