#pragma once
#include "engine/mechs/boosts/LineMech.h"

namespace Quillmont::Match3 {

struct IBoostActionMechListener {
    virtual void OnHammerBlowStarted(GridCell pos) = 0;
    virtual void OnHammerBlowEnded(GridCell pos) = 0;
    virtual void OnMaulBlowStarted(GridCell pos) = 0;
    virtual void OnMaulBlowEnded(GridCell pos) = 0;
    virtual void OnGloveSwapStarted(GridCell fromPos, GridCell toPos) = 0;
    virtual void OnGloveSwapEnded() = 0;
};

/// What the player brings along: the hammer hits one cell, the maul a cell with its row and column, the glove exchanges
/// two neighbours. None of them costs a turn.
class BoostActionMech final : public BaseMech,
                              public IBoostActionMech,
                              public IParquetCarryMech,
                              public ITileKillListenMech {
public:
    static constexpr int ID = MechId::BOOST_ACTION;
    IBoostActionMechListener* listener = nullptr;

    /// A glove on its way; parquet sticks to it.
    struct GloveSwapProcess final : IParquetCarryProcess {
        BoardCell* cell1 = nullptr;
        BoardCell* cell2 = nullptr;
        bool Uses(const BoardCell& cell) const { return cell1 == &cell || cell2 == &cell; }
        const IParquetCarryProcess* ParentParquetCarryProcess() const override { return nullptr; }
        bool StartsOnParquet() const override { return cell1->hasParquet || cell2->hasParquet; }
    };

    void Load(Level& level) override;
    bool TryTriggerBoostActionAtPos(EBoostActionType type, std::span<const GridCell> poses) override;
    bool TryTriggerGloveBoostFirstCellActionAtPos(GridCell pos) override;
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    void KeepState(StateKeeper& keeper) override;

    // For previews.
    bool TestAllowTriggerHammerAtPos(GridCell pos) const;
    bool TestAllowTriggerMaulAtPos(GridCell pos) const;
    bool TestPosIsGoodForGlove(GridCell pos, bool isSourcePos) const;

    int SuccessfulTriggerCount(EBoostActionType type) const { return _successCounts[static_cast<std::size_t>(type)]; }
    int SuccessfulTriggerCount() const;

private:
    bool IsPosAdmitted(GridCell pos) const;
    bool IsPosAdmittedForBoost(GridCell pos) const;
    bool IsAllowedByTutorial(GridCell pos) const;
    bool TryTriggerHammer(GridCell pos);
    bool TryTriggerMaul(GridCell pos);
    bool TryTriggerGlove(std::span<const GridCell> poses);
    bool IsFreeForSwap(const BoardCell& cell) const;
    void SwapByGlove(GloveSwapProcess& glove);
    void GiveUpGlove(GloveSwapProcess& glove);
    void OnGloveSwapDone(GloveSwapProcess& glove, SwapProcess& swap);

    const ITutorialMech* _tutorialMech = nullptr;
    std::span<IGloveAffectMech* const> _gloveAffectMechs;
    std::span<IBoostActionAffectMech* const> _boostActionAffectMechs;
    M3Pool<GloveSwapProcess> _gloveProcesses;
    std::vector<GloveSwapProcess*> _gloves; ///< under way: no cell can take part in two
    SwapProcess* _finishingSwap = nullptr;  ///< the one whose tiles are just being put down
    std::array<int, 8> _successCounts{};
};

} // namespace Quillmont::Match3
