/*
 * Builds four strips of border sprites once, one for each side, and afterwards only moves and
 * toggles them. Place is to be called whenever the page, the screen or the hidden amounts change:
 * it fits the frame's own camera to the screen and shows just those sides beyond which the board
 * goes on.
 */
#include "game/match3/screen/PageFrame.h"
#include "game/match3/gfx/M3ColorItemSet.h"
#include "game/match3/views/BoardView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {

namespace {

/// Pieces of the board's border, by the cells that they surround: at the first node, between, and at the last.
SceneObject& MakeSide(SceneObject& frame, const char* name, std::array<int, 3> codes, int cellCount, bool isUpright) {
    SceneObject& side = SceneObject::Create(name, &frame.GetTransform());
    // A row of n cells has n + 1 nodes, hence `<=`. Three columns at the top give the codes 8, 12,
    // 12, 4.
    for (int i = 0; i <= cellCount; ++i) {
        const int code = codes[i == 0 ? 0 : i < cellCount ? 1 : 2];
        SceneObject& piece = SceneObject::Create("Piece", &side.GetTransform());
        piece.Add<SpriteRenderer>().SetSprite(GetSprite("Board_PageBorderElem" + std::to_string(code)));
        piece.GetTransform().SetLocalPosition(BoardView::GetLocalPosition(isUpright ? GridNode{i, 0} : GridNode{0, i}));
    }
    return side;
}

// The small threshold keeps a rounding remainder from counting as a hidden part.
void Show(SceneObject& side, float x, float y, float hidden) {
    side.SetActive(hidden > 0.001f);
    side.GetTransform().SetLocalPosition({x, y});
}

} // namespace

PageFrame::PageFrame(Transform& parent, int rowCount, int colCount)
    : _root(SceneObject::Create("PageFrame", &parent)),
      _camera(SceneObject::Create("PageFrameCamera", &_root->GetTransform()).Add<Camera>()),
      _top(MakeSide(*_root, "PageTop", {8, 12, 4}, colCount, false)),
      _bottom(MakeSide(*_root, "PageBottom", {2, 3, 1}, colCount, false)),
      _left(MakeSide(*_root, "PageLeft", {8, 10, 2}, rowCount, true)),
      _right(MakeSide(*_root, "PageRight", {4, 5, 1}, rowCount, true)) {
    _root->SetRenderLayer(RENDER_LAYER);
    _camera->settings.layers = 1u << RENDER_LAYER;
    _camera->settings.depth = 1; // over the board, below the panels
}

PageFrame::~PageFrame() {
    if (_root) _root->Destroy();
}

// Left and right hang from the page's top edge, since their pieces were laid out from row 0 on.
void PageFrame::Place(const Rect& page, const HiddenParts& hidden, const Rect& screen) {
    _camera->SetSize(screen.height / 2);
    _camera->GetTransform().SetPosition({screen.Center(), -100});
    Show(*_top, page.x, page.YMax(), hidden.top);
    Show(*_bottom, page.x, page.y, hidden.bottom);
    Show(*_left, page.x, page.YMax(), hidden.left);
    Show(*_right, page.XMax(), page.YMax(), hidden.right);
}

} // namespace Quillmont::Game::M3
