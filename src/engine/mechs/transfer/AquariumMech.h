#pragma once
#include "engine/mechs/shared/TileReceiverMech.h"

namespace Quillmont::Match3 {

class Aquarium : public TileReceiver {
public:
    int counter = 0;                   ///< how much food its fish still need
    int transferringFishFoodCount = 0; ///< how much of it is on its way
    bool IsComplete() const { return counter == 0; }
    bool NeedsMore() const { return counter > transferringFishFoodCount; }
};

struct IAquariumMechListener {
    virtual void OnFishFoodTransferringStarted(Tile& fishFood, Aquarium& targetAquarium, int duration) = 0;
    virtual void OnFishFoodTransferringFinished(int fishFoodId, Aquarium& targetAquarium) = 0;
    virtual void OnAquariumCounterChanged(Aquarium& aquarium) = 0;
    virtual void OnAquariumRemovalStarted(Aquarium& aquarium) = 0;
    virtual void OnAquariumRemoved(Aquarium& aquarium, bool isForced) = 0;
};

/// Fish food has no colour: any hit, also that of a match beside it, sends it to an aquarium, where it counts.
class AquariumMech final : public PlainTiles<TileReceiverMech<AquariumMech, Tile, Aquarium>>, public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::AQUARIUM;
    IAquariumMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;

    bool NeedsTiles(const Aquarium& aquarium, const BoardCell&) const { return !aquarium.IsComplete(); }
    void RemoveReceiver(Aquarium& aquarium, bool isForced);

private:
    Aquarium* FindTarget(bool onActivePageOnly) const;
    int DrawFlightTime(Tile& fishFood, const Aquarium& aquarium);
    void LandFishFood(int fishFoodId, Aquarium& aquarium);
    void StartAquariumRemoval(Aquarium& aquarium);
};

} // namespace Quillmont::Match3
