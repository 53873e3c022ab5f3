#pragma once
#include "engine/rules/MechApi.h"

/// What elements in cells are in the way of. A mech takes the mixins that fit, or a bundle of them, and names itself as
/// M:
///     class SculptMech final : public CellElementMech<SculptMech, ...>, public Occupier<SculptMech>, ...
/// They ask the mech four things; CellElementMech has them all:
///     bool Closes(const BoardCell& cell) const;                     whether an element of its is in the way there
///     void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell);  marks for jets what removes it
///     void Open(BoardCell& cell);                                   removes it at once
///     void MarkAll(IJetHitCellMarker& marker, bool withSearch);     marks all that a jet could do to its elements
/// The last three are asked of closed cells only.
namespace Quillmont::Match3 {

/// Which cell of a step counts: the one ahead, or both.
enum class EVeto : std::uint8_t { To, Either };

template<class M, class Interface>
class CellAnswer : public Interface {
protected:
    M& Mech() { return static_cast<M&>(*this); }
    const M& Mech() const { return static_cast<const M&>(*this); }
    bool BarsWay(const BoardCell& from, const BoardCell& to, EVeto veto = EVeto::Either) const {
        return Mech().Closes(to) || (veto == EVeto::Either && Mech().Closes(from));
    }
};

// --- What stands there

/// In place of a tile: the hub itself then keeps tiles out.
template<class M>
class Occupier : public CellAnswer<M, ICellTileSlotOccupyMech> {
public:
    bool OccupiesCellTileSlot(const BoardCell& cell) const override { return this->Mech().Closes(cell); }
    void UnoccupyCellTileSlot(BoardCell& cell) override {
        if (this->Mech().Closes(cell)) this->Mech().Open(cell);
    }
    void MarkJetHitCellsForUnoccupyCellTileSlot(IJetHitCellMarker& marker, BoardCell& cell) override {
        this->Mech().MarkToOpen(marker, cell);
    }
    void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) override { this->Mech().MarkAll(marker, false); }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const override { return this->Mech().Closes(cell); }
};

/// In the way without taking the place of a tile.
template<class M>
class Hindrance : public CellAnswer<M, IHinderingMech> {
public:
    void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) override { this->Mech().MarkAll(marker, false); }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const override { return this->Mech().Closes(cell); }
};

/// Belts carry it along. For CellElementMech; the mech hears OnElementMoved(element).
template<class M>
class Rider : public CellAnswer<M, IConveyorMovingReactMech> {
public:
    using Move = IConveyorMovingReactMech::Move;
    void* GetConveyorMovableElementAtCell(const BoardCell& cell) const override {
        return this->Mech().FindElement(cell);
    }
    void FixElementsInCellsForConveyor(std::span<const Move> moves) override {
        for (const Move& move : moves) {
            auto& element = *static_cast<typename M::Element*>(move.element);
            this->Mech().PutIntoCell(element, *move.newCell);
            this->Mech().OnElementMoved(element);
        }
    }
    void UnfixElementInCellForConveyor(BoardCell& cell) override {
        this->Mech().TakeOutOfCell(*this->Mech().FindElement(cell));
    }
};

/// A robot that steps there removes it.
template<class M>
class RobotVictim : public CellAnswer<M, IRobotReactMech> {
public:
    bool IsReadyToReactOnRobotMove(const BoardCell&, const BoardCell&) const override { return true; }
    bool ReactOnRobotMove(BoardCell&, BoardCell& to) override {
        if (!this->Mech().Closes(to)) return false;
        this->Mech().Open(to);
        return true;
    }
};

// --- What it does not let happen

template<class M, EVeto VETO = EVeto::To>
class RobotVeto : public CellAnswer<M, IRobotAffectMech> {
public:
    bool AllowsRobotMove(const BoardCell& from, const BoardCell& to) const override {
        return !this->BarsWay(from, to, VETO);
    }
    void MarkJetHitCellsForRobotMoveAllowance(IJetHitCellMarker& marker, BoardCell& from, BoardCell& to) override {
        if (VETO == EVeto::Either && this->Mech().Closes(from)) this->Mech().MarkToOpen(marker, from);
        if (this->Mech().Closes(to)) this->Mech().MarkToOpen(marker, to);
    }
};

template<class M, EVeto VETO = EVeto::To>
class BeltVeto : public CellAnswer<M, IConveyorMovingAffectMech> {
public:
    bool AllowsConveyorMoving(const BoardCell& from, const BoardCell& to) const override {
        return !this->BarsWay(from, to, VETO);
    }
};

template<class M, EVeto VETO = EVeto::To>
class SpreadVeto : public CellAnswer<M, ISpreadableElementSpawnAffectMech> {
public:
    bool AllowsSpreadableElementSpreading(const BoardCell& from, const BoardCell& to) const override {
        return !this->BarsWay(from, to, VETO);
    }
};

template<class M>
class ParquetVeto : public CellAnswer<M, IParquetPassageAffectMech> {
public:
    bool AllowsParquetPassageAtCell(const BoardCell& cell) const override { return !this->Mech().Closes(cell); }
    void MarkJetHitCellsForParquetPassageAllowanceAtCell(IJetHitCellMarker& marker, BoardCell& cell) override {
        this->Mech().MarkToOpen(marker, cell);
    }
};

template<class M>
class SwapVeto : public CellAnswer<M, INearbyPosActionStableAffectMech> {
public:
    bool BlocksNearbyPosActionWithCellsStably(const BoardCell& from, const BoardCell& to) const override {
        return this->BarsWay(from, to);
    }
    bool BlocksCellForNearbyPosActionStably(const BoardCell& cell) const override { return this->Mech().Closes(cell); }
};

template<class M>
class DoubleTapVeto : public CellAnswer<M, IBoostTileTriggerActionBlockMech> {
public:
    bool TestBlocksBoostTrigger(const BoardCell& cell) const override { return this->Mech().Closes(cell); }
};

template<class M>
class GloveVeto : public CellAnswer<M, IGloveAffectMech> {
public:
    bool AllowsGloveSwapAtCell(const BoardCell& cell) const override { return !this->Mech().Closes(cell); }
};

template<class M>
class ShuffleVeto : public CellAnswer<M, IShuffleAffectMech> {
public:
    bool AllowsShuffleForTile(const Tile& tile) const override {
        return !tile.fixedCell || !this->Mech().Closes(*tile.fixedCell);
    }
};

template<class M>
class SpawnVeto : public CellAnswer<M, ITileSpawnOrReplaceAffectMech> {
public:
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override { return !this->Mech().Closes(cell); }
};

template<class M>
class StartTileVeto : public CellAnswer<M, ISimpleTileSpawnAtStartAffectMech> {
public:
    bool AllowsSimpleTileSpawnAtStart(const BoardCell& cell) const override { return !this->Mech().Closes(cell); }
};

template<class M>
class LollipopVeto : public CellAnswer<M, ILollipopAffectMech> {
public:
    bool AllowsLollipopColorizationAtCell(const BoardCell& cell) const override { return !this->Mech().Closes(cell); }
};

template<class M>
class KiteVeto : public CellAnswer<M, IKiteLiftAffectMech> {
public:
    bool AllowsKiteLifting(const BoardCell& from, const BoardCell& to) const override {
        return !this->BarsWay(from, to);
    }
    bool AllowsKiteLifting(const BoardCell& from) const override { return !this->Mech().Closes(from); }
};

template<class M>
class TileHitVeto : public CellAnswer<M, ITileHitAffectMech> {
public:
    bool TestAllowsTileHit(const Tile& tile) const override {
        return !tile.fixedCell || !this->Mech().Closes(*tile.fixedCell);
    }
};

/// A match that includes the cell does not reach its neighbours from there.
template<class M>
class MatchHitVeto : public CellAnswer<M, IMatchWeakHitAffectMech> {
public:
    bool AllowsMatchWeakHitFromCell(const BoardCell& cell) const override { return !this->Mech().Closes(cell); }
};

template<class M>
class ActivityVeto : public CellAnswer<M, IActivityAffectMech> {
public:
    bool AllowsActivityAtCell(const BoardCell& cell) const override { return !this->Mech().Closes(cell); }
};

/// Keeps tiles where they are: none comes to rest there, falls in or falls out.
template<class M>
class FallVeto : public CellAnswer<M, IGravityRouteAffectMech>, public IFixTilesInCellAffectMech {
public:
    bool AllowsFixTilesInCell(const BoardCell& cell) const override { return !this->Mech().Closes(cell); }
    bool AllowsGravityRoute(const BoardCell& from, const BoardCell& to, EMovingType) const override {
        return !this->BarsWay(from, to);
    }
    bool AllowsGravityRouteFromGenerator(const BoardCell& to) const override { return !this->Mech().Closes(to); }
    void RemoveGravityRouteAffectionAtCell(BoardCell& cell) override {
        if (this->Mech().Closes(cell)) this->Mech().Open(cell);
    }
    void MarkJetHitCellsForGravityRouteAllowance(IJetHitCellMarker& marker, BoardCell& from, BoardCell& to,
                                                 EMovingType) override {
        if (this->Mech().Closes(to)) this->Mech().MarkToOpen(marker, to);
        if (this->Mech().Closes(from)) this->Mech().MarkToOpen(marker, from);
    }
};

// --- Bundles

/// Jam and hollows: the cell is out of sight. Tiles fall through it, belts and robots pass.
template<class M>
class HiddenCellVetoes : public TileHitVeto<M>,
                         public SwapVeto<M>,
                         public DoubleTapVeto<M>,
                         public LollipopVeto<M>,
                         public SpreadVeto<M> {};

/// The tile stays until the cell is free, but may fall.
template<class M>
class HeldTileVetoes : public SwapVeto<M>,
                       public DoubleTapVeto<M>,
                       public GloveVeto<M>,
                       public ShuffleVeto<M>,
                       public SpawnVeto<M>,
                       public LollipopVeto<M>,
                       public SpreadVeto<M>,
                       public ParquetVeto<M> {};

/// Tickets.
template<class M>
class FrozenCellVetoes : public HeldTileVetoes<M>, public BeltVeto<M>, public RobotVeto<M> {};

/// Ice, chains and gifts: wrapped around the tile of one cell. Belts carry them along.
template<class M>
class WrapVetoes : public HeldTileVetoes<M>, public MatchHitVeto<M>, public Hindrance<M>, public Rider<M> {};

/// Boxes: a tile in the cell is shut in.
template<class M>
class BoxVetoes : public FallVeto<M>,
                  public SwapVeto<M>,
                  public GloveVeto<M>,
                  public ShuffleVeto<M>,
                  public SpawnVeto<M>,
                  public StartTileVeto<M>,
                  public LollipopVeto<M>,
                  public SpreadVeto<M>,
                  public ParquetVeto<M>,
                  public KiteVeto<M> {};

/// Blankets and wallpapers: nothing under them moves or can be reached.
template<class M>
class CoverVetoes : public FallVeto<M>,
                    public TileHitVeto<M>,
                    public SwapVeto<M>,
                    public DoubleTapVeto<M>,
                    public GloveVeto<M>,
                    public ShuffleVeto<M>,
                    public SpawnVeto<M>,
                    public SpreadVeto<M, EVeto::Either>,
                    public BeltVeto<M, EVeto::Either>,
                    public RobotVeto<M, EVeto::Either>,
                    public ParquetVeto<M>,
                    public KiteVeto<M>,
                    public ActivityVeto<M> {};

} // namespace Quillmont::Match3
