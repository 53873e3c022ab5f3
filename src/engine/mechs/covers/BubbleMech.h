#pragma once
#include "engine/mechs/shared/GoalBook.h"

namespace Quillmont::Match3 {

struct IBubbleMechListener {
    virtual void OnBubbleDestroy(Tile& tile) = 0;
};

/// Bubbles around simple tiles. A bubble goes wherever its tile goes, and is won when the tile dies.
class BubbleMech final : public OneGoalMech,
                         public IBubbleMech,
                         public ITileKillListenMech,
                         public IProgressionReactMech,
                         public ITileMovingListenMech,
                         public ISpreadableElementSpawnAffectMech,
                         public ITileSpawnOrReplaceAffectMech {
public:
    static constexpr int ID = MechId::BUBBLE;
    IBubbleMechListener* listener = nullptr;

    const std::vector<Tile*>& BubbledTiles() const { return _bubbledTiles; }
    bool HasBubble(const Tile& tile) const override {
        return std::ranges::find(_bubbledTiles, &tile) != _bubbledTiles.end();
    }
    bool HasBubbleAtCell(const BoardCell& cell) const { return cell.fixedTile && HasBubble(*cell.fixedTile); }
    /// Only within the limits of the level, and only on tiles that can carry one.
    void TryGenerateBubbleOnTile(Tile& tile) override;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    void ReactOnProgressionPageChanged() override;
    void OnTileEnteredActivePage(Tile& tile) override {
        if (HasBubble(tile)) _pageBalance.Increment();
    }
    void OnTileLeftActivePage(Tile& tile) override;

    bool AllowsSpreadableElementSpreading(const BoardCell&, const BoardCell& to) const override {
        return !HasBubbleAtCell(to);
    }
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override { return !HasBubbleAtCell(cell); }

    int GoalPriority() const override { return 4; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) override;

private:
    bool TestBubbleSpawnOnTileSupported(const Tile& tile) const;
    void AddBubble(Tile& tile) {
        _bubbledTiles.push_back(&tile);
        _creationProgress.Increment();
    }

    std::vector<Tile*> _bubbledTiles;
    M3CountRelation _creationProgress; ///< all that were ever made, those of the start with them
    M3CountRelation _pageBalance;      ///< those on the page in sight
};

} // namespace Quillmont::Match3
