#pragma once
#include "engine/mechs/shared/GroupedTargets.h"
#include "engine/mechs/shared/Instability.h"
#include "engine/mechs/shared/MultiCellMech.h"
#include "engine/mechs/shared/OwnTileMech.h"

namespace Quillmont::Match3 {

/// Stands in several cells and collects tiles until it is complete, then it goes.
struct TileReceiver : MultiCellObject {
    GridRect rect;
    int groupId = 0; ///< 0 is no group
    bool isOnBoard = true;
};

/// A place for one tile in a receiver.
struct TileSlot {
    enum class EState : std::uint8_t { Empty, Receiving, Filled };
    TileReceiver* receiver = nullptr;
    int index = 0;
    EState state = EState::Empty;
    int colorId = 0; ///< of what is in it or on its way
};

struct SlottedReceiver : TileReceiver {
    std::vector<TileSlot> slots;

    void AddSlots(int count) {
        for (int i = 0; i < count; ++i) slots.push_back({this, i});
    }
    TileSlot* FindEmptySlot() {
        const auto found = std::ranges::find(slots, TileSlot::EState::Empty, &TileSlot::state);
        return found == slots.end() ? nullptr : &*found;
    }
    int EmptySlotCount() const {
        return static_cast<int>(std::ranges::count(slots, TileSlot::EState::Empty, &TileSlot::state));
    }
    bool IsComplete() const {
        return std::ranges::all_of(slots, [](const TileSlot& slot) { return slot.state == TileSlot::EState::Filled; });
    }
};

/// The base of mechs whose tiles fly to receivers: flower pots to shelves, books to bookcases, fish food to aquariums.
/// A jet removes a receiver by hitting the tiles. T is the tile, E the receiver.
///
/// The mech says what a hit on a tile does, and
///     bool NeedsTiles(const E& receiver, const BoardCell& cell) const; whether that cell of it may not be left behind
///     void RemoveReceiver(E& receiver, bool isForced);
template<class M, class T, class E>
class TileReceiverMech : public OwnTileMech<T>,
                         public IStabilizableMech,
                         public IMultiCellObjectOwnMech,
                         public Occupier<M>,
                         public BeltVeto<M>,
                         public RobotVeto<M>,
                         public ParquetVeto<M> {
    using Base = OwnTileMech<T>;

public:
    using Base::Api;
    /// In the order in which they are served.
    const std::vector<E*>& Receivers() const { return _receivers; }
    const IMultiCellObject* GetMultiCellObjectAtCell(const BoardCell& cell) const override { return cell.Find<E>(); }
    int GoalPriority() const override { return 1; }
    bool IsStable() const override { return _instability.IsStable(); }

    bool TestGenerationSourceIsEnabled(bool checkCreationAllowed) const override {
        return this->AllowsGenerationForGoal(checkCreationAllowed);
    }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override {
        const auto needsTiles = [&](const E* receiver) {
            return std::ranges::any_of(receiver->cells, [&](const BoardCell* cell) {
                return IsLeftBehind(cell->Pos(), currentPageArea, nextPageArea) && Self().NeedsTiles(*receiver, *cell);
            });
        };
        return std::ranges::none_of(_receivers, needsTiles) &&
               Base::AllowsProgressionPageSwitchByOwnRoundGoals(goals, currentPageArea, nextPageArea);
    }

    // --- For CellAnswers
    bool Closes(const BoardCell& cell) const { return cell.Find<E>(); }
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell&) const { this->Harvest(marker, true); }
    void MarkAll(IJetHitCellMarker& marker, bool) const {
        const auto isInSight = [this](const E* receiver) {
            return std::ranges::any_of(receiver->cells,
                                       [this](const BoardCell* cell) { return Api().TestTileSlotIsVisible(*cell); });
        };
        if (std::ranges::any_of(_receivers, isInSight)) this->Harvest(marker, true);
    }
    /// Only a page that is left can ask for it. What a goal still needs stays.
    void Open(BoardCell& cell) {
        E& receiver = *cell.Find<E>();
        if (!this->MainGoal() || receiver.IsComplete()) Self().RemoveReceiver(receiver, true);
    }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const override {
        return cell.fixedTile && cell.fixedTile->ParentMech() == this;
    }

    void KeepState(StateKeeper& keeper) override {
        Base::KeepState(keeper);
        keeper.KeepObjects(_receivers);
    }

protected:
    static constexpr int CELL_LOCK_TIME = 50; ///< after a tile has left its cell

    E& AddReceiver(const GridRect& rect, int groupId) {
        E& receiver = _pool.GetItem();
        receiver.rect = rect;
        receiver.groupId = groupId;
        for (const GridCell pos : rect.Cells()) {
            BoardCell& cell = *Api().GetBoardCell(pos);
            if (Closes(cell)) throw M3Exception(*this, "two objects in cell " + cell.Text());
            cell.Put(&receiver);
            receiver.cells.push_back(&cell);
        }
        _receivers.push_back(&receiver);
        return receiver;
    }
    void OrderReceivers() { OrderTargetsByGroup(_receivers, Api().Random()); }
    /// Of all receivers together.
    template<class F>
    int Sum(F getCount) const {
        int sum = 0;
        for (const E* receiver : _receivers) sum += std::invoke(getCount, *receiver);
        return sum;
    }

    void TakeOffBoard(E& receiver) {
        receiver.isOnBoard = false;
        std::erase(_receivers, &receiver);
        for (BoardCell* cell : receiver.cells) cell->template Clear<E>();
    }
    /// Tiles may fall in.
    void FreeCells(const E& receiver) {
        Api().AddCellsLock(receiver.cells);
        Api().OnCellTileSlotsUnoccupied(receiver.cells);
        Api().RemoveCellsLock(receiver.cells);
    }

    Instability _instability{*this};

private:
    M& Self() { return static_cast<M&>(*this); }
    const M& Self() const { return static_cast<const M&>(*this); }

    M3Pool<E> _pool; ///< keeps its receivers to the end of the round
    std::vector<E*> _receivers;
};

} // namespace Quillmont::Match3
