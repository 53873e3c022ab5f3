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

void BoardCamera::SetSizeFor(const GridRect& board) {
    const int rows = M3Math::Clamp(board.rowCount, MIN_ROW_COUNT_ON_SCREEN, MAX_ROW_COUNT_ON_SCREEN);
    const int cols = M3Math::Clamp(board.colCount, MIN_COL_COUNT_ON_SCREEN, MAX_COL_COUNT_ON_SCREEN);
    _board = BoardView::GetLocalRect(board);
    _windowSize = Vec2{static_cast<float>(cols), static_cast<float>(rows)} * BoardView::CELL_SIZE;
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

Tween BoardCamera::Approach(float duration) {
    constexpr float FAR = 1.25f;
    const auto set = [this](float distance) {
        _distance = distance;
        Fit();
    };
    set(FAR);
    return Tweens::To([this] { return _distance; }, set, 1, duration).SetEase(EEase::OutCubic).SetTarget(_camera);
}

Rect BoardCamera::WithBorder(Rect window) const {
    constexpr float BORDER = 0.3f, GAP = 0.03f;
    const auto border = [&](float hidden) { return std::clamp(BORDER - hidden, GAP, BORDER); };
    // The board's rectangle hangs down from its corner.
    const float left = border(window.x - _board.x), right = border(_board.XMax() - window.XMax());
    const float top = border(_board.y - window.YMax()), bottom = border(window.y - (_board.y - _board.height));
    return {window.x - left, window.y - bottom, window.width + left + right, window.height + top + bottom};
}

void BoardCamera::Fit() {
    const UiRect& canvas = Canvas::RootOf(_area->Owner())->Owner().GetRect();
    const Vec2 whole = canvas.Size(), area = _area->Size();
    if (area.x <= 0 || area.y <= 0) return;
    const float unitsPerCanvasUnit = _distance * std::max(_windowSize.x / area.x, _windowSize.y / area.y);
    const Vec2 areaMiddle = canvas.FromOther(*_area, _area->LocalRect().Center()).XY() - canvas.LocalRect().Center();
    const Vec2 screen = whole * unitsPerCanvasUnit, corner = _middle - areaMiddle * unitsPerCanvasUnit - screen / 2;
    Rect seen{corner.x, corner.y, screen.x, screen.y};
    if (_hasPageMask)
        seen = WithBorder({_middle.x - _windowSize.x / 2, _middle.y - _windowSize.y / 2, _windowSize.x, _windowSize.y});
    _camera->settings.viewport = {(seen.x - corner.x) / screen.x, (seen.y - corner.y) / screen.y, seen.width / screen.x,
                                  seen.height / screen.y};
    _camera->SetSize(seen.height / 2);
    Transform& transform = _camera->GetTransform();
    transform.SetPosition({seen.Center(), transform.Position().z});
}

} // namespace Quillmont::Game::M3
