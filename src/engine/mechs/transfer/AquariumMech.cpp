/*
 * Runs the aquariums of a level: a fish food tile that is hit flies to an aquarium that still
 * needs food, and a fed aquarium goes from the board. A hit reserves a place through
 * transferringFishFoodCount, the landing turns it into progress by lowering the counter, and the
 * last landing leads to the removal. These stages are scheduled actions, so they share the
 * aquarium's two counts and the _instability count, which is raised at the hit and lowered once
 * per food.
 */
#include "engine/mechs/transfer/AquariumMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/transfer/TileReceiverLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind AQUARIUM_MECH = MechKindOf<AquariumMech>;

// --- Loading

void AquariumMech::Load(Level& level) {
    const auto& data = level.GetMech<TileReceiverLevelMech>(ID);
    for (const auto& [rect, groupId, count] : data.receivers) AddReceiver(rect, groupId).counter = count;
    OrderReceivers();
    // The sum of all counters limits how much food may be made: aquariums that need 5 and 3 give a
    // total of 8. The counters must be set before this.
    _stock.Load(Sum([](const Aquarium& aquarium) { return aquarium.counter; }), data.maxTilesOnBoard);
    for (const auto& [pos, colorId] : data.tiles) Api().LoadTileInCell(CreateTile(), pos);
}

int AquariumMech::TryPostLoad(Level&) {
    // Nothing has been changed up to here, so the call can be repeated after NOT_READY.
    if (!Api().TestTileGeneratingMechsArePostLoaded()) return LevelLoadingResultCode::NOT_READY;
    _goal.PostLoad();
    if (_stock.MaxTotal() < _stock.CreationProgress().CurrentCount())
        return LevelLoadingResultCode::TOO_MANY_FISH_FOODS;
    if (std::ranges::any_of(Receivers(), [](const Aquarium* aquarium) { return aquarium->counter < 1; }))
        return LevelLoadingResultCode::AQUARIUM_COMPLETE_ON_START;
    _stock.PostLoad();
    return LevelLoadingResultCode::OK;
}

// --- From the board to the fish

void AquariumMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo()) return;
    Aquarium* aquarium = FindTarget(true);
    if (!aquarium) aquarium = FindTarget(false);
    if (!aquarium) return KillTile(tile, CELL_LOCK_TIME); // the last one has gone with its page
    // Its Remove comes in LandFishFood, or in StartAquariumRemoval for the food that completes the
    // aquarium.
    _instability.Add();
    ++aquarium->transferringFishFoodCount;
    const int duration = DrawFlightTime(tile, *aquarium);
    if (listener) listener->OnFishFoodTransferringStarted(tile, *aquarium, duration);
    // The action carries the tile's id, not the tile, which is killed right below while the flight
    // goes on.
    Api().ScheduleAction(duration, [this, id = tile.Id(), aquarium] { LandFishFood(id, *aquarium); });
    KillTile(tile, CELL_LOCK_TIME);
}

// Takes the first in receiver order that has room beyond the food under way: with a counter of 3
// and 2 in flight one more fits, with 3 in flight none does.
Aquarium* AquariumMech::FindTarget(bool onActivePageOnly) const {
    const auto isOnPage = [this](const BoardCell* cell) { return Api().IsPosOnCurrentActivePage(cell->Pos()); };
    for (Aquarium* aquarium : Receivers())
        if (aquarium->NeedsMore() && (!onActivePageOnly || std::ranges::any_of(aquarium->cells, isOnPage)))
            return aquarium;
    return nullptr;
}

int AquariumMech::DrawFlightTime(Tile& fishFood, const Aquarium& aquarium) {
    constexpr int TRANSFERRING_EXTRA_DELAY = 1000;
    // The position is read just after, so it has to be fresh.
    Api().RefreshTilePos(fishFood);
    const GridVectorF way = aquarium.rect.TopLeftCell().CenterPoint() - fishFood.Pos();
    return GetTransferCoefs(way).GetDuration(way, Api().Random().GetFloat(0.9f, 1.1f)) + TRANSFERRING_EXTRA_DELAY;
}

// Both counts fall together, so what is left to reserve stays the same. As no more food is sent
// than the counter asks for, the counter reaches 0 just once, with the last landing.
void AquariumMech::LandFishFood(int fishFoodId, Aquarium& aquarium) {
    constexpr int LAST_LANDING_DURATION = 1515;
    --aquarium.transferringFishFoodCount;
    --aquarium.counter;
    if (listener) {
        listener->OnAquariumCounterChanged(aquarium);
        listener->OnFishFoodTransferringFinished(fishFoodId, aquarium);
    }
    _goal.AddOne();
    if (!aquarium.IsComplete()) return _instability.Remove();
    Api().ScheduleAction(LAST_LANDING_DURATION, [this, &aquarium] { StartAquariumRemoval(aquarium); });
}

void AquariumMech::StartAquariumRemoval(Aquarium& aquarium) {
    constexpr int AQUARIUM_REMOVAL_DURATION = 350;
    if (listener) listener->OnAquariumRemovalStarted(aquarium);
    // By now _instability is let go, so the page can be left before this action runs;
    // RemoveReceiver then finds the aquarium off the board.
    Api().ScheduleAction(AQUARIUM_REMOVAL_DURATION, [this, &aquarium] { RemoveReceiver(aquarium, false); });
    _instability.Remove();
}

void AquariumMech::RemoveReceiver(Aquarium& aquarium, bool isForced) {
    if (!aquarium.isOnBoard) return; // its page was left in the meantime
    TakeOffBoard(aquarium);
    if (listener) listener->OnAquariumRemoved(aquarium, isForced);
    FreeCells(aquarium);
}

} // namespace Quillmont::Match3
