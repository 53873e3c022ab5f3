#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/ElementListener.h"
#include "engine/mechs/shared/Instability.h"
#include "engine/mechs/shared/OwnTileMech.h"
#include "engine/mechs/tiles/LevelTile.h"

namespace Quillmont::Match3 {

class CasketTile : public LevelTile {
public:
    bool hasRing = false;

protected:
    void PerformClear() override {
        LevelTile::PerformClear();
        hasRing = false;
    }
};

/// Caskets: whatever hits them, up to three hits each, and nobody can swap them. Only those that hold a ring count, and
/// which ones do shows in the end.
class CasketMech final : public LevelOnlyTileMech<CasketTile>,
                         public SwapVeto<CasketMech>,
                         public IWeakHitSenseMech,
                         public IStabilizableMech {
public:
    static constexpr int ID = MechId::CASKET;
    IElementListener<CasketTile>* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    bool IsStable() const override { return _instability.IsStable(); }

    int GoalPriority() const override { return 3; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) override;

private:
    int HitsLeft(const CasketTile& casket) const override { return casket.level; }
    void OnOwnTileDeath(CasketTile& casket) override { CountSteps(casket, casket.level); }
    void Destroy(CasketTile& casket);
    /// Only rings are counted.
    void CountSteps(const CasketTile& casket, int count) {
        if (casket.hasRing) _goal.AddSteps(count);
    }
    int RingCount() const;
    int GreatestGoalCount() const;
    bool TryHandOutRings(int count);

    std::vector<CasketTile*> _ringMarkedCaskets; ///< those that may get a ring
    Instability _instability{*this};
};

} // namespace Quillmont::Match3
