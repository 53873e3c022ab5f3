/*
 * Plays a match in the steps in which the mech reports it. OnMatch notes its cells and tiles,
 * TryShowDestroyTile holds back their views, OnMatchTriedToGenerateBoostTile animates and releases
 * these, and OnMatchEnded drops the data and plays the sound. The order matters, as _currentData
 * lives from OnMatch to OnMatchEnded and the later steps read it without a check. UpdateM3 runs
 * only between matches without a boost, to notice the pause that resets the notes.
 */
#include "game/match3/views/MatchMechView.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game::M3 {

class MatchGfx final : public MechGfx<MatchGfx> {
public:
    ByActivationM3GfxAnimationPool spark{"Match_Spark", 1};
    void Populate(LevelRound&) override { spark.Populate(5); }
};

extern const MechViewKind MATCH_VIEW = MechViewKindOf<MatchMechView, MatchGfx>;

int MatchMechView::MatchData::IndexOf(const Tile& tile) const {
    const auto found = std::find(sortedInvolvedTiles.begin(), sortedInvolvedTiles.end(), &tile);
    return found == sortedInvolvedTiles.end() ? -1 : static_cast<int>(found - sortedInvolvedTiles.begin());
}

void MatchMechView::OnMatch(const MatchDetectionData& match) {
    _tilesForShowMatch.clear();
    MatchData& data = _currentData.emplace();
    data.originCell = &match.OriginCell();
    data.sortedInvolvedCells.assign(match.InvolvedCells().begin(), match.InvolvedCells().end());
    // Higher rows come first, then lower columns: (row 2, col 1), (3, 1), (3, 0) become (3, 0),
    // (3, 1), (2, 1). The index in this order later sets the delay of the pop.
    std::stable_sort(data.sortedInvolvedCells.begin(), data.sortedInvolvedCells.end(), [](auto* a, auto* b) {
        return a->Pos().row != b->Pos().row ? a->Pos().row > b->Pos().row : a->Pos().col < b->Pos().col;
    });
    // Tiles are read from the cells now, before they are destroyed. A tile and its cell share one
    // index, on which the lookup in OnMatchTriedToGenerateBoostTile relies.
    for (const BoardCell* cell : data.sortedInvolvedCells) data.sortedInvolvedTiles.push_back(cell->fixedTile);
}

TileDestruction MatchMechView::TryShowDestroyTile(Tile& tile) {
    const int index = _currentData ? _currentData->IndexOf(tile) : -1;
    TileView* view = index >= 0 ? TilesView::Get().GetTileViewByModel(&tile) : nullptr;
    // A cast of null gives null, so the one check below covers a tile outside the match, one
    // without a view and one that is not coloured.
    auto* colored = dynamic_cast<IColoredTileView*>(view);
    if (!colored) return {};
    colored->SaveDataForShowMatch(index);
    // From here the view is this class's to release, which happens in
    // OnMatchTriedToGenerateBoostTile.
    _tilesForShowMatch.push_back(view);
    return {.isHandled = true, .keepsTileView = true};
}

void MatchMechView::OnMatchTriedToGenerateBoostTile(Tile* spawnedBoost) {
    _currentData->spawnedBoost = spawnedBoost;
    if (spawnedBoost) ShowBoostBirth();
    for (TileView* view : _tilesForShowMatch) {
        auto& colored = dynamic_cast<IColoredTileView&>(*view);
        const int index = colored.SavedForShowMatchIndex();
        const GridCell cell = _currentData->sortedInvolvedCells[static_cast<std::size_t>(index)]->Pos();
        // Without a boost the tile at index 3 pops 3 * 0.02 = 0.06 after the first.
        if (spawnedBoost) ShowTileViewEmergenceToBoost(cell, colored, _currentData->originCell->Pos());
        else colored.ShowMatch(static_cast<float>(index) * MATCH3_BLOWS_DELAY);
        view->Release();
    }
    _tilesForShowMatch.clear();
}

void MatchMechView::ShowBoostBirth() {
    const GridCell origin = _currentData->originCell->Pos();
    ShowBurst(MatchGfx::Get().spark.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(origin));
    SharedGfx::Get().ShowCellHighlightFx(origin, 0, 0.9f);
    for (const BoardCell* cell : _currentData->sortedInvolvedCells) {
        // Cells at an even distance from the origin get 1, those at an odd distance 0.95, so
        // direct neighbours always differ a little.
        const bool isEven = (cell->Pos() - origin).ManhattanMagnitude() % 2 == 0;
        SharedGfx::Get().ShowCellHighlightFx(cell->Pos(), 0, isEven ? 1 : 0.95f);
    }
}

void MatchMechView::ShowTileViewEmergenceToBoost(GridCell currentCell, IColoredTileView& tileView, GridCell boostCell) {
    constexpr float TIME = 0.267f, LATE = 0.15f, SCALE = 0.665f;
    // The animation is taken out of the tile view, because the caller releases the view at once
    // while the flight goes on. The callback at the end of the sequence releases it.
    M3GfxAnimation* anim = tileView.UnlinkMainAnimForEmergence();
    if (!anim) return;
    Transform& display = anim->Display();
    BoardView::TransferToTileLayer(display);
    TweenM3Animations::DoTweenMoveToCell(display, boostCell, TIME);
    // Along its way it keeps its length until shortly before the end.
    const bool isStill = currentCell == boostCell;
    // A tile in the boost's row gets startX 0.15: its width shrinks in the last 0.117, its height
    // over the whole 0.267. A tile already in the boost's cell shrinks both ways from the start.
    const float startX = !isStill && currentCell.row == boostCell.row ? LATE : 0;
    const float startY = !isStill && currentCell.col == boostCell.col ? LATE : 0;
    M3TweenManager::Get()
        .GetNewSequence()
        .Insert(startX, Tweens::ScaleX(display, SCALE, TIME - startX))
        .Insert(startY, Tweens::ScaleY(display, SCALE, TIME - startY))
        .AppendCallback([anim] { anim->Release(); });
}

void MatchMechView::OnMatchEnded() {
    // Copied first, since reset destroys the data that holds it.
    Tile* boost = _currentData->spawnedBoost;
    _currentData.reset();
    if (boost) {
        // A match with a boost has its own clip and leaves both the note and the pause clock as
        // they are.
        if (auto* view = TilesView::Get().GetTileViewAs<ISpawnableTileView>(boost)) view->ShowMatchSpawn();
        return PlayLevelClip("match_boost");
    }
    if (!IsInJuggler()) M3Juggler::Get().Add(*this);
    // Each match without a boost starts the pause anew. The notes climb from match_1 to match_6
    // and stay there until UpdateM3 sees a pause longer than 1.
    _passedTime = 0;
    PlayLevelClip("match_" + std::to_string(_currentMatchSound));
    _currentMatchSound = std::min(_currentMatchSound + 1, LAST_SOUND);
}

void MatchMechView::UpdateM3() {
    _passedTime += Time::Step();
    if (_passedTime <= MATCH3_LAST_AUDIO_DELAY) return;
    M3Juggler::Get().Remove(*this);
    _currentMatchSound = 1;
}

} // namespace Quillmont::Game::M3
