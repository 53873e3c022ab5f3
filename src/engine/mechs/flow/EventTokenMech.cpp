/*
 * Gives tokens to some simple tiles and counts each token when its tile dies. Start picks the
 * first bearers, TryAddTokenToTile adds more by chance, and OnBeforeTileKill collects. They share
 * _tokenedTiles, a list of bare pointers, so a tile has to leave it before it is gone.
 */
#include "engine/mechs/flow/EventTokenMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/flow/EventTokenLevelMech.h"
#include "engine/mechs/tiles/SimpleTileMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind EVENT_TOKEN_MECH = MechKindOf<EventTokenMech>;

void EventTokenMech::Load(Level& level) { _isEnabled = level.GetMech<EventTokenLevelMech>().enabled; }

void EventTokenMech::Start() {
    constexpr std::size_t START_TOKENS_COUNT = 5;
    if (!_isEnabled) return;
    const auto& simpleTiles = Api().FindMech<SimpleTileMech>()->Tiles();
    _tokenedTiles.assign(simpleTiles.begin(), simpleTiles.end());
    // Shuffling and then cutting picks at random without repeats. With 3 simple tiles min(3, 5)
    // keeps all 3, with 40 it keeps 5.
    Api().Random().ShuffleList(_tokenedTiles);
    _tokenedTiles.resize(std::min(_tokenedTiles.size(), START_TOKENS_COUNT));
}

void EventTokenMech::TryAddTokenToTile(Tile& tile) {
    constexpr float GENERATE_PROBABILITY = 0.1f;
    if (!_isEnabled || _allGoalsCompleted || !tile.IsSimpleTile()) return;
    // The draw comes before the search, so a tile that already has a token uses up a random number
    // too. Swapping the tests would change the random sequence.
    if (!Api().Random().GetBool(GENERATE_PROBABILITY) || IsTileContainsToken(tile)) return;
    _tokenedTiles.push_back(&tile);
    if (listener) listener->OnTokenAddedToTile(tile);
}

bool EventTokenMech::IsTileContainsToken(const Tile& tile) const {
    return std::ranges::find(_tokenedTiles, &tile) != _tokenedTiles.end();
}

void EventTokenMech::OnBeforeTileKill(Tile& tile, bool) {
    const auto found = std::ranges::find(_tokenedTiles, &tile);
    if (found == _tokenedTiles.end()) return;
    ++_collectedTokensCount;
    if (listener) listener->OnDestroyToken(tile);
    std::erase(_tokenedTiles, &tile);
}

void EventTokenMech::ReactOnRoundGoalProgressChanged() {
    // Once true it is not asked again, so no new tokens appear even if a goal should open again.
    if (_isEnabled && !_allGoalsCompleted) _allGoalsCompleted = Api().GoalMech().TestAllRoundGoalsCompleted();
}

void EventTokenMech::KeepState(StateKeeper& keeper) {
    keeper.Keep(_tokenedTiles, _collectedTokensCount, _allGoalsCompleted);
}

} // namespace Quillmont::Match3
