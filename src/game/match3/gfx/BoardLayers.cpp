/*
 * Builds the layers of the board as its children, each sorted above those made before it.
 */
#include "game/match3/gfx/BoardLayers.h"
#include "platform/draw/SortingGroup.h"

namespace Quillmont::Game::M3 {

namespace {

/// Above all that was made before.
Transform& AddLayer(Transform& board, const char* name) {
    SceneObject& layer = SceneObject::Create(name, &board);
    // The new layer is already counted: on an empty board the first gets 1, the next 2.
    layer.Add<SortingGroup>().SetOrder(board.ChildCount());
    return layer.GetTransform();
}

} // namespace

// Members are initialised in the order the class declares them, so that order decides what lies
// above.
BoardLayers::BoardLayers(Transform& board)
    : board(board),
      back(AddLayer(board, "Back")),
      foliageBack(AddLayer(board, "FoliageBack")),
      bushBack(AddLayer(board, "BushBack")),
      fig1(AddLayer(board, "Fig1")),
      fig2(AddLayer(board, "Fig2")),
      highFig(AddLayer(board, "HighFig")),
      front(AddLayer(board, "Front")),
      explosion{AddLayer(board, "ExplosionBack"), AddLayer(board, "ExplosionFig1"), AddLayer(board, "ExplosionFig2"),
                AddLayer(board, "ExplosionFront"), AddLayer(board, "ExplosionFx")},
      hider(AddLayer(board, "Hider")),
      aboveHider(AddLayer(board, "AboveHider")) {}

} // namespace Quillmont::Game::M3
