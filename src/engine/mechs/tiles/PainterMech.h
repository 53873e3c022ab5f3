#pragma once
#include "engine/mechs/moves/SwapPatterns.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

/// Colours a level once all else is in place, so that no match is ready and a move exists. It also knows the moves that
/// need no colours.
class PainterMech final : public BaseMech, public IPainterMech {
public:
    static constexpr int ID = MechId::PAINTER;

    int TryPostLoad(Level& level) override;
    void OnTileCreated(Tile& tile) override;
    bool CheckHasUnrelatedTurns(const CellSet& fieldCells) const override;

    /// A boost tile that may be swapped with a neighbour.
    struct BoostSwapTurn {
        Tile* tile = nullptr;                                       ///< none when the field has no such turn
        std::array<bool, GridDir::MAIN_4_DIRS.size()> directions{}; ///< in that order
        GridDir comboDirection = GridDir::ZERO;                     ///< to another boost tile
    };
    /// The first one; or, when asked for a combo, the first that makes one, or else the last.
    BoostSwapTurn CheckBoostSwapTriggerTurns(const CellSet& fieldCells, bool tryFindCombo) const;

private:
    struct ColorGroup {
        int key;
        int colorId = 0; ///< 0 until it is painted
        std::vector<Tile*> tiles;
        std::vector<IColorGroupObject*> objects;
    };
    class Painting;

    int PaintLevel(Level& level);
    void GatherColorGroups(Level& level);
    ColorGroup& GroupOf(int key);
    bool PaintVisibleBoard();
    void PaintHiddenTiles();
    void PaintLaterPages();
    bool CheckHasBoostTriggerActionTurns(const CellSet& fieldCells) const;
    bool CheckBoostSwapPossible(const BoardCell& from, const BoardCell* to) const;

    bool _isDone = false;
    std::vector<Tile*> _tilesToPaint; ///< in the order of making
    std::vector<const Tile*> _paintedTiles;
    std::vector<ColorGroup> _groups;
    bool _hasVisibleGroups = false;
    std::span<const int> _colorIds;
};

} // namespace Quillmont::Match3
