/*
 * Declares the lollipop box and its mech, put together from shared parts that take the mech as a
 * template argument and supply the cell, page and flight behaviour. What is special to boxes is
 * left here: loading their contents, throwing them on removal, and answering which lollipops a box
 * can still bring.
 */
#pragma once
#include "engine/mechs/shared/AimedFlight.h"
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

class LollipopBox : public CellElement {
public:
    std::vector<int> itemColorIds; ///< below 1 for a plain lollipop
    std::vector<Tile*> itemTiles;  ///< in the same order; the last one flies first
    // Where its lollipops may be aimed. A level with a box whose area has no cells is refused.
    AimingArea aimingArea;
};

// One listener hears both of the boxes and of their flights.
struct ILollipopBoxMechListener : IElementListener<LollipopBox>, IAimedFlightListener {};

/// A box that breaks open and throws its lollipops about.
class LollipopBoxMech final : public CellElementMech<LollipopBoxMech, LollipopBox, ILollipopBoxMechListener>,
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

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    // Ends the box at once, whatever its level, and throws its contents.
    void RemoveElement(LollipopBox& box);

    bool AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                     const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker& marker, const TileKinds& expectedTiles) override;
    // Boxes mark nothing for this question; they answer the one about visible generation above.
    void MarkJetHitCellsForPossibleTileGeneration(IJetHitCellMarker&, const TileKinds&, bool) override {}

private:
    void ThrowLollipops(LollipopBox& box);

    Aiming<ILollipopBoxAffectMech> _aiming;
};

} // namespace Quillmont::Match3
