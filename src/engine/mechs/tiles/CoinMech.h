#pragma once
#include "engine/mechs/shared/OwnTileMech.h"

namespace Quillmont::Match3 {

struct ICoinMechListener {
    virtual void OnCoinHarvested(Tile& coin) = 0;
};

/// Coins are there to be harvested: any hit takes one. Their goal is the level's only one and cannot be missed, for
/// what is there when the turns are used up is enough.
class CoinMech final : public HinderingTiles<PlainTiles<OwnTileMech<Tile>>>,
                       public IWeakHitSenseMech,
                       public ITurnReactMech {
public:
    static constexpr int ID = MechId::COIN;
    ICoinMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    int HarvestedCoinCount() const { return _harvestedCoinCount; }

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    int GoalPriority() const override { return 1; }
    const M3CountRelation* GetAccurateRoundGoalProgress(int) const override { return nullptr; }
    void OnTurnSpend() override;

private:
    int _harvestedCoinCount = 0;
};

} // namespace Quillmont::Match3
