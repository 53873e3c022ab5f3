/*
 * Serves effects and pictures that different elements share: cell highlights, effect colours and
 * tile images. ShowCellHighlightFx borrows a frame that returns to its pool by itself, and
 * IsOneOfMany chooses its state by how many highlights came shortly before. Colours come from the
 * fixed table or from the view of the tile's mech.
 */
#include "game/match3/gfx/SharedGfx.h"
#include "game/match3/gfx/BoardLayers.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/LevelRoundView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {

void SharedGfx::Populate(LevelRound&) {
    _whiteCellFramePool.Populate(20);
    _rocketFinalExplosionsPool.Populate(10);
    _coloredExplosionPools.Populate(10);
}

void SharedGfx::ShowCellHighlightFx(GridCell cell, float delay, float speedCoef) {
    M3GfxAnimation& frame = GetWhiteCellFrame(Layers().back);
    frame.Display().SetLocalPosition(BoardView::GetCellCenter(cell));
    const char* state = IsOneOfMany() ? "emergenceOfMany" : "emergence";
    // Has to come before the delayed play, which would otherwise be replaced by it.
    frame.GotoAndStop(state); // dark while it waits
    frame.PlayOnceAndRelease(state, speedCoef, 0, delay);
}

// Counts the call it answers, so ask once for a highlight. The first 12 calls of a wave get false,
// the 13th true. A wave is timed from its first call, not its latest, and a clock that has gone
// back starts a new one.
bool SharedGfx::IsOneOfMany() {
    constexpr float WAVE_TIME = 300;
    constexpr int MANY = 12;
    const float now = M3EngineUpdater::Get().passedTime;
    if (now < _firstOfWave || now > _firstOfWave + WAVE_TIME) {
        _firstOfWave = now;
        _shiningCells = 0;
    }
    return ++_shiningCells > MANY;
}

Color SharedGfx::GetFxColor(int colorId) {
    switch (colorId) {
    case 1:
        return {0.871f, 0.2f, 0.255f};
    case 2:
        return {0.953f, 0.678f, 0.247f};
    case 3:
        return {1, 0.886f, 0.016f};
    case 4:
        return {0.322f, 0.859f, 0.322f};
    case 5:
        return {0.267f, 0.675f, 0.796f};
    case 6:
        return {0.835f, 0.486f, 0.898f};
    default:
        return {0, 0, 0};
    }
}

Color SharedGfx::GetFxColorByTile(const Tile& tile) const {
    // The tile's own colour goes first; without one its mech's view decides, and black is left
    // when there is no such view.
    if (tile.isColorType && tile.ColorId() > 0) return GetFxColor(tile.ColorId());
    const auto* view = LevelRoundView::Get().FindMechView<ITileFxColorProvideMechView>(tile.ParentMechId());
    return view ? view->GetFxColorByTile(tile) : Color{0, 0, 0};
}

// The image is a fresh clone, not lent by a pool, so there is no Release for it.
SceneObject& SharedGfx::CreateTileImage(const M3Sprite& sprite, Transform& parent) const {
    SceneObject& image = _tileImagePrefab.Clone(parent);
    image.Get<SpriteRenderer>().SetSprite(sprite);
    return image;
}

} // namespace Quillmont::Game::M3
