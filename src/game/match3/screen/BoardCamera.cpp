#include "game/match3/screen/BoardCamera.h"
#include "engine/core/M3Math.h"
#include "game/match3/views/BoardView.h"
#include "platform/draw/Canvas.h"

namespace Quillmont::Game::M3 {

BoardCamera::BoardCamera(Transform& parent, UiRect& area)
    : _camera(SceneObject::Create("BoardCamera", &parent).Add<Camera>()), _area(area) {
    _camera->GetTransform().SetLocalPosition({0, 0, -100});
    _camera->settings.layers = 1; // not the background
}

void BoardCamera::SetSizeFor(const GridRect& area) {
    const int rows = M3Math::Clamp(area.rowCount, MIN_ROW_COUNT_ON_SCREEN, MAX_ROW_COUNT_ON_SCREEN);
    const int cols = M3Math::Clamp(area.colCount, MIN_COL_COUNT_ON_SCREEN, MAX_COL_COUNT_ON_SCREEN);
    _boardSize = Vec2{static_cast<float>(cols), static_cast<float>(rows)} * BoardView::CELL_SIZE;
    Fit();
}

void BoardCamera::LookAt(GridPoint middle) {
    _middle = BoardView::GetLocalPosition(middle).XY();
    Fit();
}

Tween BoardCamera::MoveTo(GridPoint middle, float duration) {
    return Tweens::To([this] { return _middle; },
                      [this](Vec2 at) {
                          _middle = at;
                          Fit();
                      },
                      BoardView::GetLocalPosition(middle).XY(), duration)
        .SetTarget(_camera);
}

void BoardCamera::Fit() {
    const UiRect& canvas = Canvas::RootOf(_area->Owner())->Owner().GetRect();
    const Vec2 whole = canvas.Size(), area = _area->Size();
    if (area.x <= 0 || area.y <= 0) return;
    const float unitsPerCanvasUnit = std::max(_boardSize.x / area.x, _boardSize.y / area.y);
    _camera->SetSize(whole.y * unitsPerCanvasUnit * 0.5f);
    const Vec2 areaMiddle = canvas.FromOther(*_area, _area->LocalRect().Center()).XY() - canvas.LocalRect().Center();
    const Vec2 place = _middle - areaMiddle * unitsPerCanvasUnit;
    Transform& transform = _camera->GetTransform();
    transform.SetPosition({place, transform.Position().z});
}

} // namespace Quillmont::Game::M3
