#include "game/match3/screen/PageFrame.h"
#include "game/match3/gfx/BoardLayers.h"
#include "game/match3/gfx/M3ColorItemSet.h"
#include "game/match3/views/BoardView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {

namespace {

/// Pieces of the board's border, by the cells that they surround: at the first node, between, and at the last.
SceneObject& MakeSide(const char* name, std::array<int, 3> codes, int cellCount, bool isUpright) {
    SceneObject& side = SceneObject::Create(name, &Layers().front);
    for (int i = 0; i <= cellCount; ++i) {
        const int code = codes[i == 0 ? 0 : i < cellCount ? 1 : 2];
        SceneObject& piece = SceneObject::Create("Piece", &side.GetTransform());
        piece.Add<SpriteRenderer>().SetSprite(GetSprite("Board_PageBorderElem" + std::to_string(code)));
        piece.GetTransform().SetLocalPosition(BoardView::GetLocalPosition(isUpright ? GridNode{i, 0} : GridNode{0, i}));
    }
    return side;
}

void Show(SceneObject& side, float x, float y, float hidden) {
    side.SetActive(hidden > 0.001f);
    side.GetTransform().SetLocalPosition({x, y});
}

} // namespace

PageFrame::PageFrame(int rowCount, int colCount)
    : _top(MakeSide("PageTop", {8, 12, 4}, colCount, false)),
      _bottom(MakeSide("PageBottom", {2, 3, 1}, colCount, false)),
      _left(MakeSide("PageLeft", {8, 10, 2}, rowCount, true)),
      _right(MakeSide("PageRight", {4, 5, 1}, rowCount, true)) {}

PageFrame::~PageFrame() {
    for (const Ref<SceneObject>& side : {_top, _bottom, _left, _right})
        if (side) side->Destroy();
}

void PageFrame::Place(const Rect& page, const HiddenParts& hidden) {
    Show(*_top, page.x, page.YMax(), hidden.top);
    Show(*_bottom, page.x, page.y, hidden.bottom);
    Show(*_left, page.x, page.YMax(), hidden.left);
    Show(*_right, page.XMax(), page.YMax(), hidden.right);
}

} // namespace Quillmont::Game::M3
