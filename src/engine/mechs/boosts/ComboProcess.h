#pragma once
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

class ComboMech;

/// Two boost tiles, swapped together, while they do something bigger than either. Meanwhile nothing falls into or out
/// of its cells, and no tile in them is swapped or tapped.
class ComboProcess : public IParquetCarryProcess {
public:
    virtual ~ComboProcess() = default;

    void Start(ComboMech& comboMech, BoardCell& fromCell, BoardCell& toCell);
    /// Returns to the pool of its combo, clean.
    virtual void Release() { _involvedCells.clear(); }

    BoardCell& FromCell() const { return *_involvedCells[0]; }
    BoardCell& ToCell() const { return *_involvedCells[1]; } ///< the effect comes from here
    bool Uses(const BoardCell& cell) const { return &FromCell() == &cell || &ToCell() == &cell; }
    /// The two of the swap first.
    std::span<BoardCell* const> InvolvedCells() const { return _involvedCells; }
    const IParquetCarryProcess* ParentParquetCarryProcess() const override { return nullptr; }
    bool StartsOnParquet() const override { return std::ranges::any_of(_involvedCells, &BoardCell::hasParquet); }

    virtual bool HoldsCell(const BoardCell& cell) const {
        return std::ranges::find(_involvedCells, &cell) != _involvedCells.end();
    }
    virtual bool TestAllowsTileHit(const Tile&) const { return true; }
    virtual void OnSomeTileFixedInCell() {}
    virtual void OnBeforeTileKill(const Tile&) {}

protected:
    virtual void PerformStart() = 0;
    /// The last step of every combo.
    void SetIsDone();

    MechApi& Api() const;
    /// To be called before each hit on a cell.
    void TellCellHit(BoardCell& cell);
    void KillBoostTile(Tile* tile) const {
        if (tile && tile->BoostMech()) tile->BoostMech()->TryKillTile(*tile);
    }
    void AddTemporaryLock(int duration) {
        Api().AddTemporaryCellLock(FromCell(), duration);
        Api().AddTemporaryCellLock(ToCell(), duration);
    }
    Tile* SelectTileFromStartCells(int mechId) const {
        return FromCell().fixedTile->ParentMechId() == mechId ? FromCell().fixedTile : ToCell().fixedTile;
    }
    Tile* SelectAnotherTileFromStartCells(const Tile* tile) const {
        return FromCell().fixedTile == tile ? ToCell().fixedTile : FromCell().fixedTile;
    }
    void AddInvolvedCell(BoardCell& cell) { _involvedCells.push_back(&cell); }

private:
    ComboMech* _comboMech = nullptr;
    std::vector<BoardCell*> _involvedCells;
};

/// A kind of combo: what its process is, and who watches it.
template<class TProcess>
class Combo {
public:
    typename TProcess::IListener* listener = nullptr;

    TProcess& GetProcessInstance() {
        TProcess& process = _processPool.GetItem();
        process.SetParentCombo(*this);
        return process;
    }
    void ReleaseProcessInstance(TProcess& process) { _processPool.ReleaseItem(process); }

private:
    M3Pool<TProcess> _processPool;
};

/// TProcess names its IListener, and tells with TestTileTypesAcceptableForStart(mechId, mechId) which boost tiles make
/// it.
template<class TProcess>
class ComboProcessOf : public ComboProcess {
public:
    void SetParentCombo(Combo<TProcess>& parentCombo) { _parentCombo = &parentCombo; }
    void Release() override {
        ComboProcess::Release();
        _parentCombo->ReleaseProcessInstance(static_cast<TProcess&>(*this));
    }

protected:
    auto* Listener() const { return _parentCombo->listener; }

private:
    Combo<TProcess>* _parentCombo = nullptr;
};

} // namespace Quillmont::Match3
