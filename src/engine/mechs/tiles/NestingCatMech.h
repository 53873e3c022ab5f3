#pragma once
#include "engine/mechs/shared/OwnTileMech.h"

namespace Quillmont::Match3 {

class NestingCatTile : public Tile {
public:
    const std::vector<int>* colorIds = nullptr; ///< of all cats of one nest, from the outermost inwards
    int order = 0;                              ///< which of them this is
    bool HasLastOrder() const { return order + 1 >= static_cast<int>(colorIds->size()); }

protected:
    void PerformClear() override {
        colorIds = nullptr;
        order = 0;
    }
};

struct INestingCatMechListener {
    virtual void OnNestingCatBirth(NestingCatTile& hitCat, NestingCatTile& newborn) = 0;
    virtual void OnNestingCatBirthFinished(NestingCatTile& newborn) = 0;
};

/// Cats within cats. They match by colour; a hit brings out the next smaller one, which changes places with whatever
/// lies beside it. The last one counts.
class NestingCatMech final : public LevelOnlyTileMech<NestingCatTile>,
                             public IShuffleAffectMech,
                             public ITileSpawnOrReplaceAffectMech {
public:
    static constexpr int ID = MechId::NESTING_CAT;
    static constexpr int SWAP_DURATION = 300;
    INestingCatMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    int GoalPriority() const override { return 3; }
    bool AllowsShuffleForTile(const Tile& tile) const override { return tile.ParentMech() != this; }
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override {
        return cell.nestingCatProcessCount == 0 && !Closes(cell);
    }

private:
    /// The newborn on its way, and the tile that makes room for it. Without room both cells are the same.
    struct Birth {
        TileRef newborn;
        TileRef swapTile;
        BoardCell* fromCell = nullptr;
        BoardCell* toCell = nullptr;
    };

    NestingCatTile& CreateCat(const std::vector<int>& colorIds, int order, bool hasColor);
    void StartBirth(NestingCatTile& cat);
    void FinishBirth(const Birth& birth);
    BoardCell* FindSwapCell(const NestingCatTile& cat);
    bool AllowsSwap(const NestingCatTile& cat, const BoardCell& from, const BoardCell& to) const;
    void HoldCell(BoardCell& cell);
    void FreeCell(BoardCell& cell);

    std::vector<std::vector<int>> _colorIdsOfNests; ///< they stay where they are
    std::span<INearbyPosActionStableAffectMech* const> _stableAffectMechs;
    std::span<INearbyPosActionTemporaryAffectMech* const> _temporaryAffectMechs;
    M3Pool<Birth> _births;
};

} // namespace Quillmont::Match3
