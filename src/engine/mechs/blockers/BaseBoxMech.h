/*
 * Keeps what boxes of one kind share, from loading to the return of the tile beneath. Load creates
 * the elements, and TryPostLoad later hides the tiles under them. A hit must pass the kind's own
 * test before the base class handles it. RemoveElement and a robot's move both end in DestroyBox
 * and differ in when the tile returns: at once for a robot, otherwise in a scheduled action, with
 * boxTileRevealInProgress on the cell holding off spawns and robots in between.
 */
#pragma once
#include "engine/core/Level.h"
#include "engine/mechs/blockers/BoxLevelMech.h"
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"
#include "engine/mechs/shared/HiddenTiles.h"

namespace Quillmont::Match3 {

// A scheduled reveal still reads the cell and hiddenTile after the box was taken out of its cell,
// so a box must outlive its removal.
class BaseBox : public CellElement {
public:
    Tile* hiddenTile = nullptr; ///< lay in the cell when the level began, and comes back when the box is gone
};

/// Boxes fill a cell, shut its tile in and open after some hits. A kind of box says with TestHitAllowed(box, hit) which
/// ones harm it.
template<class M, class Box>
class BaseBoxMech : public CellElementMech<M, Box>,
                    public BoxVetoes<M>,
                    public Hindrance<M>,
                    public Rider<M>,
                    public IRobotReactMech,
                    public ITileGeneratingMech,
                    public IWeakHitSenseMech {
    using Base = CellElementMech<M, Box>;

public:
    static constexpr int GOAL_PRIORITY = 6;
    static constexpr int HIT_REACT_ORDER = HitOrder::SHIELD;
    using Base::Api;
    using Base::Closes;
    using Base::listener;

    void Load(Level& level) override {
        _robotMech = Api().template FindMech<IRobotMech>();
        // More than one kind of box keeps its data in a BoxLevelMech, hence the lookup by ID.
        // SetUp goes through Self so that a kind's own version hides the empty one below.
        for (const BoxLevelMech::Box& box : level.GetMech<BoxLevelMech>(M::ID).boxes)
            this->Self().SetUp(this->AddElement(box.pos, box.level), box);
    }
    /// Only once all tiles are in place, bubbles with them.
    int TryPostLoad(Level&) override {
        // Nothing has been changed yet when this gives NOT_READY, so the call can be repeated.
        if (!Api().IsPostLoaded(MechId::SIMPLE_TILE) || !Api().IsPostLoaded(MechId::BUBBLE))
            return LevelLoadingResultCode::NOT_READY;
        for (Box* box : this->Elements()) {
            // Null when the cell has no fixed tile; such a box later opens without a reveal.
            box->hiddenTile = box->cell->fixedTile;
            if (box->hiddenTile) Api().HideTile(*box->hiddenTile);
        }
        _goal.PostLoad();
        this->StartFineCount();
        return LevelLoadingResultCode::OK;
    }

    void ReactOnElementHit(Box& box, const Hit& hit) {
        if (this->Self().TestHitAllowed(box, hit)) Base::ReactOnElementHit(box, hit);
    }
    void RemoveElement(Box& box) { DestroyBox(box, false); }
    void OnElementMoved(Box& box) {
        if (box.hiddenTile) MoveHiddenTile(Api(), *box.hiddenTile, *box.cell);
        Base::OnElementMoved(box);
    }
    void SetUp(Box&, const BoxLevelMech::Box&) {}
    /// Asked about cells in sight and out of it.
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const {
        // The cell must hold a box: its level is read straight from what FindElement gives.
        Api().HitMech().MarkJetHitCellsForCellHitReaction(marker, cell, *this, this->Self().FindElement(cell)->level, 0,
                                                          0);
    }

    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override {
        // The flag covers the gap after the box has gone and before its tile is back, when the
        // cell looks free but is still spoken for.
        return !Closes(cell) && !cell.boxTileRevealInProgress;
    }
    bool IsReadyToReactOnRobotMove(const BoardCell&, const BoardCell& to) const override {
        return !to.boxTileRevealInProgress;
    }
    bool ReactOnRobotMove(BoardCell&, BoardCell& to) override {
        Box* box = this->Self().FindElement(to);
        // With true the tile is revealed before this returns, not in a scheduled action.
        if (box) DestroyBox(*box, true);
        return box != nullptr;
    }

    bool AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                     const GridRect& nextPageArea) const override {
        return std::ranges::none_of(this->Elements(), [&](const Box* box) {
            return IsLeftBehind(box->cell->Pos(), currentPageArea, nextPageArea) &&
                   TestHidesTileOfKind(box->hiddenTile, tiles);
        });
    }
    void MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker&, const TileKinds&) override {}
    // The kinds asked for are ignored: all boxes are marked, whatever lies under them.
    void MarkJetHitCellsForPossibleTileGeneration(IJetHitCellMarker& marker, const TileKinds&, bool) override {
        this->MarkAll(marker, false);
    }

protected:
    using Base::_goal;

private:
    void DestroyBox(Box& box, bool forRobot) {
        constexpr int CELL_LOCK_TIME = 450, REVEAL_DELAY = 1;
        BoardCell& cell = *box.cell;
        Api().AddTemporaryCellLock(cell, CELL_LOCK_TIME);
        this->TakeOutOfCell(box);
        if (box.hiddenTile) {
            // Held until RevealTileInCell removes it, so each such lock needs exactly one reveal.
            Api().AddCellLock(cell);
            if (forRobot) RevealTileInCell(box, true);
            else {
                cell.boxTileRevealInProgress = true;
                Api().ScheduleAction(REVEAL_DELAY, [this, &box] { RevealTileInCell(box, false); });
            }
        }
        _goal.AddOne();
        // Layers still left count as steps: a robot that enters a box at level 3 adds one box and
        // 3 steps.
        _goal.AddSteps(box.level);
        Api().OnGravityRouteAffected(cell);
        Api().OnFixTilesInCellAffected(cell);
        if (listener) listener->OnDestroyed(box);
        this->UpdateGravityAround(cell);
    }

    /// The others hear of the tile unless a robot takes it along, so that it may match at once.
    void RevealTileInCell(Box& box, bool ignoreFixTileNotification) {
        box.cell->boxTileRevealInProgress = false;
        Api().RevealTile(*box.hiddenTile, *box.cell, true, ignoreFixTileNotification);
        Api().RemoveCellLock(*box.cell);
        // Robots are refused while the flag is set, so they are told only after flag and lock are
        // gone.
        if (_robotMech) _robotMech->OnReactorReadyStateChanged();
    }

    IRobotMech* _robotMech = nullptr; ///< none in levels without robots
};

} // namespace Quillmont::Match3
