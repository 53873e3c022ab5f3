/*
 * Runs the closing reward of a won round as a chain of scheduled steps driven by `_state`.
 * Completed round goals start phase 1, which locks input and waits for a continue command; phase 3
 * begins once the board is stable and no mega boost is pending. It counts the coins first, then
 * triggers boost tiles one at a time, turns spare turns into new boost tiles and triggers those
 * too. `_isStable` is dropped and raised along the way, because some steps wait for the whole
 * board to settle. Steps still scheduled after an early end find `Ended` and return.
 */
#include "engine/mechs/flow/MagicTimeMech.h"
#include "engine/mechs/flow/BoostTilePlacing.h"
#include "engine/mechs/flow/FinishMech.h"
#include "engine/rules/StateKeeper.h"
#include <algorithm>

namespace Quillmont::Match3 {

extern const MechKind MAGIC_TIME_MECH = MechKindOf<MagicTimeMech>;

namespace {

constexpr int GENERATE_DURATION = 150;
// Much longer than the gap between two generations, so spawns overlap: tiles generated at 0, 150
// and so on up to 900 are still under way when the first lands at 1010. `_tileForSpawnCount` keeps
// track of them.
constexpr int BEFORE_SPAWN_DURATION = 1010;
constexpr int BLOW_DURATION = 300;
constexpr int RETRY_DELAY = 10;
constexpr int SECOND_BLOWING_DELAY = 10;
// The position in this list is the boost index used throughout. `BoostMechs()` and both price
// lists must keep the same order, so index 2 is the bomb in each of them.
constexpr std::array BOOST_IDS = {MechId::LINE, MechId::JET, MechId::BOMB, MechId::COLOR_BOMB};

} // namespace

std::array<IBoostTileMech*, MagicTimeMech::BOOST_COUNT> MagicTimeMech::BoostMechs() const {
    return {Api().LineMech(), Api().JetMech(), Api().BombMech(), Api().ColorBombMech()};
}

int MagicTimeMech::FindBoost(const Tile& tile) const {
    const auto found = std::ranges::find(BOOST_IDS, tile.ParentMechId());
    return found == BOOST_IDS.end() ? -1 : static_cast<int>(found - BOOST_IDS.begin());
}

void MagicTimeMech::FixPrices(const MagicTimePrices& prices) {
    _prices = prices;
    _arePricesFixed = true;
}

// --- The last goal

/// Nothing is won any more in a round that the player has left.
void MagicTimeMech::ReactOnRoundGoalProgressChanged() {
    // The flag lets the phase start once, however many goal events follow. It is set before
    // `StartPhase1()`, so events raised from inside that call are ignored too.
    if (_ignoresGoalEvents || !Api().GoalMech().TestAllRoundGoalsCompleted()) return;
    if (Api().FindMech<FinishMech>()->IsOver()) return;
    _ignoresGoalEvents = true;
    StartPhase1();
}

void MagicTimeMech::StartPhase1() {
    _isStable = false;
    HasBecomeUnstable();
    _phase1IsStarted = true;
    Api().InputMech().AddLockCount();
    Api().GeneratorMech().SetAllGeneratorsAsSimpleAllColor();
    // Set before the listener is told, so that a listener may answer with `OnContinueCommand()`
    // from within its callback.
    _isWaitingForContinueCommand = true;
    if (listener) listener->OnMagicTimePhase1Started();
}

bool MagicTimeMech::OnContinueCommand() {
    if (!std::exchange(_isWaitingForContinueCommand, false)) return false;
    StartPhase3();
    return true;
}

void MagicTimeMech::OnMegaBoostDone() {
    if (_isWaitingForStabilityBeforePhase3) StartPhase3();
}

void MagicTimeMech::StartPhase3() {
    if (_state != EState::Inactive) return;
    // This mech must count as stable here, or its own phase 1 would make the check below fail for
    // ever. The flag drops again once the blowing begins.
    _isStable = true;
    const bool waitsForMegaBoost = Api().MegaBoostMech().IsWaitingStabilizationForPhase2();
    if (waitsForMegaBoost || !Api().AreAllMechIsStable()) {
        _isWaitingForStabilityBeforePhase3 = true;
        if (!waitsForMegaBoost) Api().SheduleUntilStabilisedAction([this] { StartPhase3(); });
        else HasBecomeStable(); // or the mega boost may wait for ever
        return;
    }
    _isWaitingForStabilityBeforePhase3 = false;
    _spawnCounter = Api().TurnMech().TurnsCountBalance().LeftCount();
    if (listener && !_arePricesFixed) _prices = listener->GetPrices();
    // Counted before the first boost tile goes off, while they are still on the page. An early end
    // in a later step therefore keeps the full sum.
    const std::vector<int> boosts = CountCoins();
    _state = EState::FirstBlowing;
    _isStable = false;
    HasBecomeUnstable();
    if (listener) {
        listener->LogBoosts(boosts);
        listener->OnMagicTimePhase3Started();
    }
    Api().ScheduleAction(BLOW_DURATION, [this] { PerformBlowStep(); });
}

int MagicTimeMech::CoinsFor(const Tile& boostTile) const {
    // A tile that is no boost gives -1, which turns into a huge index that `at` rejects with an
    // exception. Check with `FindBoost()` first, as `CountCoins()` does.
    return _prices.coins.at(static_cast<std::size_t>(FindBoost(boostTile)));
}

/// The boost tiles on the page, and what the spare turns would buy.
std::vector<int> MagicTimeMech::CountCoins() {
    std::vector<int> boosts;
    for (const Tile* tile : Api().GetActivePageTiles()) {
        if (FindBoost(*tile) < 0) continue;
        _finalCoins += CoinsFor(*tile);
        boosts.push_back(tile->ParentMechId());
    }
    const int smallestPrice = *std::ranges::min_element(_prices.turns);
    // Plays the purchase through on a copy of the counter, so no turn is spent yet. With turn
    // prices 3, 4, 5 and 6 and 8 spare turns, a draw of the 5 adds 5 coins and leaves 3; as 3 < 3
    // is false, it stops there. While the loop runs, at least the cheapest boost is affordable, so
    // the draw is never -1. A price of zero or less would keep it from ending, hence the break.
    for (int turnCount = _spawnCounter; smallestPrice < turnCount;) {
        const auto boost = static_cast<std::size_t>(ChooseAffordableBoost(turnCount));
        const int price = _prices.turns[boost];
        _fakeBoosts.push_back(BOOST_IDS[boost]);
        turnCount -= price;
        _finalCoins += price;
        if (price <= 0) break;
    }
    return boosts;
}

int MagicTimeMech::ChooseAffordableBoost(int turnCount) {
    std::array<int, BOOST_COUNT> affordable{};
    int count = 0;
    for (int boost = 0; boost < BOOST_COUNT; ++boost)
        if (_prices.turns[static_cast<std::size_t>(boost)] <= turnCount)
            affordable[static_cast<std::size_t>(count++)] = boost;
    return count == 0 ? -1 : Api().Random().ChooseFromListRange(affordable, count);
}

// --- Boost tiles go off, one by one

bool MagicTimeMech::TryBlow() {
    const std::vector<Tile*> tiles = Api().GetActivePageTiles();
    // Searches from the back of the page's tile list and takes the first boost tile that may be
    // hit now; the others wait for later steps.
    const auto last = std::find_if(tiles.rbegin(), tiles.rend(), [this](const Tile* tile) {
        return FindBoost(*tile) >= 0 && Api().HitMech().TestTileHitAllowed(tile);
    });
    if (last == tiles.rend()) return false;
    (*last)->BoostMech()->TryTriggerTile(**last);
    return true;
}

void MagicTimeMech::PerformBlowStep() {
    if (_state == EState::Ended) return;
    if (TryBlow()) return Api().ScheduleAction(BLOW_DURATION, [this] { PerformBlowStep(); });
    // No boost tile can go off at the moment, but falling tiles may still change that. The stable
    // step tries once more after the board has settled, and moves to the next stage only if that
    // fails as well.
    _isStable = true;
    Api().SheduleUntilStabilisedAction([this] { PerformStableBlowStep(); });
}

void MagicTimeMech::PerformStableBlowStep() {
    if (_state == EState::Ended) return;
    if (TryBlow()) return Api().ScheduleAction(BLOW_DURATION, [this] { PerformBlowStep(); });
    if (_state == EState::FirstBlowing) {
        _isStable = false;
        _state = EState::Spawning;
        return Api().ScheduleAction(GENERATE_DURATION, [this] { PerformGenerationStep(); });
    }
    _isSkipped = false;
    End();
}

// --- Spare turns become boost tiles

void MagicTimeMech::PerformGenerationStep() {
    if (_state == EState::Ended) return;
    GenerateTileToNextSpawn();
    if (_state == EState::Spawning) Api().ScheduleAction(GENERATE_DURATION, [this] { PerformGenerationStep(); });
    else TryFinishSpawn();
}

void MagicTimeMech::GenerateTileToNextSpawn() {
    BoardCell* cell = Api().SpawnMech().TryFindCellToSpawnSomething(&_reservedCells, nullptr);
    // Without a free cell there is no draw, so the random sequence does not advance. Either way a
    // -1 ends the generation, even if some turns are left over.
    const int boost = cell ? ChooseAffordableBoost(_spawnCounter) : -1;
    if (boost < 0) {
        _state = EState::WaitingForLastSpawn;
        return;
    }
    _spawnCounter -= _prices.turns[static_cast<std::size_t>(boost)];
    Tile& tile = BoostMechs()[static_cast<std::size_t>(boost)]->CreateTile();
    // It stays away from its pool as well, or the next one would be the same.
    if (std::ranges::find(_generatedTiles, &tile) != _generatedTiles.end()) return;
    ++_tileForSpawnCount;
    _generatedTiles.push_back(&tile);
    _reservedCells.Add(*cell);
    _awaitingCells.Add(*cell);
    if (listener) listener->OnSpawnTileGenerated(*cell);
    Api().ScheduleAction(BEFORE_SPAWN_DURATION, [this, &tile, cell] { PerformSpawnStep(tile, *cell); });
}

void MagicTimeMech::PerformSpawnStep(Tile& tile, BoardCell& cell) {
    if (_state == EState::Ended) return;
    if (Api().GravityMech().FindTileWhichIsMovingToCell(cell))
        return Api().ScheduleAction(RETRY_DELAY, [this, &tile, &cell] { PerformSpawnStep(tile, cell); });
    PutTileInPlace(Api(), tile, cell, [&](Tile*) {
        if (listener) listener->OnTileSpawnedInCell(tile, cell);
    });
    _awaitingCells.Remove(cell);
    --_tileForSpawnCount;
    TryFinishSpawn();
}

void MagicTimeMech::TryFinishSpawn() {
    // The second blowing waits for the last tile under way. Leftover turns hold it up only while
    // generation may still spend them: with 2 turns left and a cheapest price of 3, the state is
    // already `WaitingForLastSpawn` and the 2 no longer matter.
    if (_tileForSpawnCount != 0 || (_spawnCounter > 0 && _state != EState::WaitingForLastSpawn)) return;
    _state = EState::SecondBlowing;
    Api().ScheduleAction(SECOND_BLOWING_DELAY, [this] { PerformBlowStep(); });
}

void MagicTimeMech::OnBeforeTileKill(Tile& tile, bool) {
    // Boost tiles killed before phase 3 earn nothing here; from then on, chain reactions count as
    // well as the tiles triggered by `TryBlow()`.
    const int boost = _state == EState::Inactive ? -1 : FindBoost(tile);
    if (boost < 0) return;
    if (listener) listener->OnBoostTileTrigger(tile);
    _alternativeCoins += _prices.turns[static_cast<std::size_t>(boost)];
}

// --- The end

bool MagicTimeMech::TryEnd() {
    if (!_phase1IsStarted || _state == EState::Ended) return false;
    End();
    return true;
}

void MagicTimeMech::End() {
    const M3CountRelation turns = Api().TurnMech().TurnsCountBalance();
    if (listener) listener->OnEndCalled(_isSkipped, _fakeBoosts, turns.CurrentCount(), turns.LeftCount());
    if (_isWaitingForStabilityBeforePhase3) return;
    // The forecast is a lower bound. If it says 12 and the tiles that went off add up to 15, the
    // result is 15; after an early end with only 6 reached, it stays 12.
    _finalCoins = std::max(_finalCoins, _alternativeCoins);
    _isStable = true;
    _state = EState::Ended;
    _isWaitingForContinueCommand = false;
    HasBecomeStable();
    Api().FinishMech().HandleMagicTimeEnded();
    if (listener) listener->OnMagicTimePhase3Ended();
}

void MagicTimeMech::KeepState(StateKeeper& keeper) {
    keeper.Keep(_state, _isStable, _phase1IsStarted, _ignoresGoalEvents, _isWaitingForContinueCommand,
                _isWaitingForStabilityBeforePhase3, _isSkipped, _spawnCounter, _finalCoins, _alternativeCoins,
                _tileForSpawnCount, _generatedTiles, _reservedCells, _awaitingCells, _fakeBoosts);
}

} // namespace Quillmont::Match3
