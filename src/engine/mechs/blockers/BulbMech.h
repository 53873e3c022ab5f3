#pragma once
#include "engine/mechs/shared/MultiCellMech.h"

namespace Quillmont::Match3 {

class BulbStand;

class BulbStandSlot {
public:
    BulbStand* object;
    BoardCell* cell;
    bool lightIsOn;
};

/// Bulbs along a cable.
class BulbStand : public MultiCellObject {
public:
    std::vector<BulbStandSlot> slots;
    bool isClosed = false;

    bool TestAllSlotsAreLighted() const { return std::ranges::all_of(slots, &BulbStandSlot::lightIsOn); }
};

struct IBulbMechListener {
    virtual void OnStandBulbSwitchedOn(BulbStandSlot& slot) = 0;
    virtual void OnStandDestroy(BulbStand& stand) = 0; ///< all its bulbs are on
    virtual void OnStandDestroyed(BulbStand& stand) = 0;
};

/// Any hit switches a bulb on, and each counts. A stand whose bulbs are all on goes.
class BulbMech final : public MultiCellMech<BulbMech, BulbStand, BulbStandSlot>,
                       public RobotVeto<BulbMech>,
                       public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::BULB;
    IBulbMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnObjectHit(BulbStand& stand, BoardCell& cell, const Hit& hit);
    bool WillHaveEffectOnCellStrongHit(const BoardCell& cell) const override;
    /// With a page that is left. What was dark counts: its bulbs may have hung on the next page, where nobody finds
    /// them.
    void Open(BoardCell& cell);

    bool TestIsLeftBehind(const BulbStand& stand, const GridRect& currentPageArea, const GridRect& nextPageArea) const;
    void MarkOne(IJetHitCellMarker& marker, const BulbStand& stand) const;
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const { MarkOneWithSearch(marker, *FindObject(cell)); }
    void MarkAll(IJetHitCellMarker& marker, bool withSearch) const;

private:
    void MarkOneWithSearch(IJetHitCellMarker& marker, const BulbStand& stand) const;
    void DestroyStand(BulbStand& stand);
};

} // namespace Quillmont::Match3
