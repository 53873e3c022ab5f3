#pragma once
#include "engine/mechs/shared/AimedFlight.h"
#include "engine/mechs/shared/SquareObjectMech.h"

namespace Quillmont::Match3 {

class Tv : public SquareObject {
public:
    TileVariant innerTileVariant;
    int innerTileCount = 0; ///< how many shots are left
    std::vector<Tile*> innerTiles;
    AimingArea aimingArea;
    SourceFilter hitSources;

    /// Seen in it, and the next to fly; none after the last shot.
    Tile* NextInnerTile() const { return innerTiles.empty() ? nullptr : innerTiles.back(); }
};

/// Tvs have no levels.
struct ITvMechListener : IElementListener<Tv>, IAimedFlightListener {};

/// A tv shoots a tile whenever something hits it, and goes with its last one.
class TvMech final : public FilteringHitSources<SquareObjectMech<TvMech, Tv>>,
                     public AimedFlights<TvMech>,
                     public IWeakHitSenseMech,
                     public ITileGeneratingMech {
public:
    static constexpr int ID = MechId::TV;
    ITvMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnObjectHit(Tv& tv, BoardCell& cell, const Hit& hit);
    void Open(BoardCell& cell); ///< shoots all it has

    bool AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                     const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker& marker, const TileKinds& expectedTiles) override;
    void MarkJetHitCellsForPossibleTileGeneration(IJetHitCellMarker&, const TileKinds&, bool) override {}

private:
    void TryShoot(Tv& tv);
    void RemoveTv(Tv& tv);

    Aiming<ITvAffectMech> _aiming;
};

} // namespace Quillmont::Match3
