#pragma once
#include "engine/mechs/shared/AimedFlight.h"
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

class LollipopBox : public CellElement {
public:
    std::vector<int> itemColorIds; ///< below 1 for a plain lollipop
    std::vector<Tile*> itemTiles;  ///< in the same order; the last one flies first
    AimingArea aimingArea;
};

struct ILollipopBoxMechListener {
    virtual void OnLollipopBoxLevelChanged(LollipopBox& box) = 0;
    virtual void OnLollipopBoxMoved(LollipopBox& box) = 0;
    virtual void OnLollipopTransferringProcessStart(AimedFlight& flight) = 0;
    virtual void OnLollipopTransferringProcessDone(AimedFlight& flight) = 0;
    virtual void OnLollipopBoxDestroyed(LollipopBox& box) = 0;
};

/// A box that breaks open and throws its lollipops about.
class LollipopBoxMech final : public CellElementMech<LollipopBoxMech, LollipopBox, &BoardCell::lollipopBox>,
                              public Occupier<LollipopBoxMech>,
                              public Rider<LollipopBoxMech>,
                              public RobotVictim<LollipopBoxMech>,
                              public ParquetVeto<LollipopBoxMech>,
                              public AimedFlights<LollipopBoxMech>,
                              public IWeakHitSenseMech,
                              public ITileGeneratingMech {
public:
    static constexpr int ID = MechId::LOLLIPOP_BOX;
    static constexpr int GOAL_PRIORITY = 2;
    static constexpr int HIT_REACT_ORDER = HitOrder::SHIELD;
    ILollipopBoxMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    /// Every hit takes a level, whatever it comes from.
    void ReactOnElementHit(LollipopBox& box, const Hit& hit);
    void RemoveElement(LollipopBox& box);
    void OnElementMoved(LollipopBox& box) {
        if (listener) listener->OnLollipopBoxMoved(box);
    }

    bool AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                     const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker& marker, const TileKinds& expectedTiles) override;
    void MarkJetHitCellsForPossibleTileGeneration(IJetHitCellMarker&, const TileKinds&, bool) override {}

    void OnFlightStarted(AimedFlight& flight) {
        if (listener) listener->OnLollipopTransferringProcessStart(flight);
    }
    void OnFlightDone(AimedFlight& flight) {
        if (listener) listener->OnLollipopTransferringProcessDone(flight);
    }

private:
    void ThrowLollipops(LollipopBox& box);

    Aiming<ILollipopBoxAffectMech> _aiming;
};

} // namespace Quillmont::Match3
