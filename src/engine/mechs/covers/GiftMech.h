#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

class Gift : public CellElement {
public:
    bool hasFlower = false;
    Tile* innerTile = nullptr; ///< what lay in the cell, as long as the gift hides it
};

/// Gift wrap around a cell: every hit takes a layer off it, and under the thick ones nobody sees the tile. The goal
/// counts flowers, which lie in some gifts in place of a tile.
class GiftMech final : public CellElementMech<GiftMech, Gift>,
                       public WrapVetoes<GiftMech>,
                       public FallVeto<GiftMech>,
                       public KiteVeto<GiftMech>,
                       public IRobotReactMech,
                       public IWeakHitSenseMech,
                       public IColorBombAndBoostTileProtectMech,
                       public ISimpleTileSpawnAtStartAffectMech,
                       public ITileGeneratingMech {
public:
    static constexpr int ID = MechId::GIFT, GOAL_PRIORITY = 3, HIT_REACT_ORDER = HitOrder::SHIELD;

    struct MovedGift {
        BoardCell* formerCell;
        BoardCell* newCell;
    };
    /// A belt has moved gifts.
    Base::Event<std::span<const MovedGift>> ElementsMovedToCells;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnElementHit(Gift& gift, const Hit&);
    void RemoveElement(Gift& gift);
    void OnElementMoved(Gift& gift);
    bool IsReadyToReactOnRobotMove(const BoardCell&, const BoardCell&) const override { return true; }
    bool ReactOnRobotMove(BoardCell& from, BoardCell& to) override;
    void FixElementsInCellsForConveyor(std::span<const Move> moves) override;

    bool TestAllowPostComboHitToBoostCell(const BoardCell& cell) const override { return !Closes(cell); }
    /// Until the flowers are laid nobody knows.
    bool KnowsCellsWithoutSimpleTiles() const override { return _areFlowersGenerated; }
    bool AllowsSimpleTileSpawnAtStart(const BoardCell& cell) const override {
        const Gift* gift = FindElement(cell);
        return !gift || !gift->hasFlower;
    }

    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) override;

    bool AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                     const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker&, const TileKinds&) override {}
    void MarkJetHitCellsForPossibleTileGeneration(IJetHitCellMarker& marker, const TileKinds&, bool) override;

private:
    static constexpr int MIN_HIDING_LEVEL = 3;
    static bool IsHiding(const Gift& gift) { return gift.level >= MIN_HIDING_LEVEL; }

    int FlowerCount() const;
    /// How many more flowers the most demanding goal asks for.
    int MissingFlowerCount() const;
    int TryGenerateExtraFlowers();
    bool IsHeldByElement(const Tile& tile) const;
    void RevealTile(Gift& gift);
    void TakeOff(Gift& gift);
    /// The hits that bring the hidden tile to light.
    void MarkToReveal(IJetHitCellMarker& marker, const Gift& gift) const;

    std::vector<BoardCell*> _flowerMarkCells; ///< where flowers may be added
    bool _areFlowersGenerated = false;
};

} // namespace Quillmont::Match3
