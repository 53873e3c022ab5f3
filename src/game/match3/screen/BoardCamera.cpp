/*
 * Turns a point of the board and the size of a window into the viewport, size and position of a
 * camera. The other methods change _middle, _distance, _windowSize or the page frame, and Fit
 * derives the camera from them anew each time. SetSizeFor has to come first, because the places to
 * look at, the page frame and PlaceFrom all use the sizes it stores.
 */
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/views/BoardView.h"
#include "platform/draw/Canvas.h"
#include <algorithm>

namespace Quillmont::Game::M3 {

BoardCamera::BoardCamera(Transform& parent, UiRect& area)
    : _camera(SceneObject::Create("BoardCamera", &parent).Add<Camera>()), _area(area) {
    _camera->GetTransform().SetLocalPosition({0, 0, -100});
    _camera->settings.layers = 1; // not the background
}

void BoardCamera::SetSizeFor(const GridRect& board) {
    _rowCount = std::min(board.rowCount, MAX_ROW_COUNT_ON_SCREEN);
    _colCount = std::min(board.colCount, MAX_COL_COUNT_ON_SCREEN);
    _board = BoardView::GetLocalRect(board);
    // A board of 5 rows and 12 columns gives counts of 5 and 9, but a window of 7 by 9 cells: the
    // counts are what is seen at once, the window is what has to fit.
    _windowSize = SizeOf(std::max(_rowCount, MIN_ROW_COUNT_ON_SCREEN), std::max(_colCount, MIN_COL_COUNT_ON_SCREEN));
    Fit();
}

Vec2 BoardCamera::SizeOf(int rowCount, int colCount) {
    return Vec2{static_cast<float>(colCount), static_cast<float>(rowCount)} * BoardView::CELL_SIZE;
}

Vec2 BoardCamera::PlaceToLookAt(GridPoint middle) const {
    const Vec2 place = BoardView::GetLocalPosition(middle).XY();
    // Each axis decides for itself. With 7 rows and 12 columns the height fits, so y stays at the
    // board's middle, while x follows the point. The board's y is its upper edge, hence the minus.
    return {_board.width <= _windowSize.x ? _board.x + _board.width / 2 : place.x,
            _board.height <= _windowSize.y ? _board.y - _board.height / 2 : place.y};
}

void BoardCamera::LookAt(GridPoint middle) {
    _middle = PlaceToLookAt(middle);
    Fit();
}

float BoardCamera::Top() const { return _camera->GetTransform().Position().y + _camera->Size(); }

Rect BoardCamera::PlaceFrom(const UiRect& element) const {
    const Vec2 area = _area->Size();
    // The same scale as in Fit but without _distance, so the answer is the place at rest even
    // while Approach runs. A window of 7 by 7 cells in an area of 700 by 1400 gives cells of 100,
    // and a board of 5 by 5 takes 500 by 500.
    const Vec2 size = SizeOf(_rowCount, _colCount) / std::max(_windowSize.x / area.x, _windowSize.y / area.y);
    const Vec2 corner = element.FromOther(*_area, _area->LocalRect().Center()).XY() - size / 2;
    return {corner.x, corner.y, size.x, size.y};
}

Tween BoardCamera::MoveTo(GridPoint middle, float duration) {
    return Tweens::To([this] { return _middle; },
                      [this](Vec2 at) {
                          _middle = at;
                          Fit();
                      },
                      PlaceToLookAt(middle), duration)
        .SetTarget(_camera);
}

Tween BoardCamera::Approach(float duration) {
    constexpr float FAR = 1.25f;
    const auto set = [this](float distance) {
        _distance = distance;
        // Set before the tween exists, so that the board is already small when the approach
        // begins: 1.25 times the units are seen, which shows it at 80% of its size.
        Fit();
    };
    set(FAR);
    return Tweens::To([this] { return _distance; }, set, 1, duration).SetEase(EEase::OutCubic).SetTarget(_camera);
}

void BoardCamera::SetPageMaskEnabled(bool isEnabled) {
    // The old frame goes first, as the new one takes the present counts. What is seen changes with
    // the next Fit.
    _pageFrame.reset();
    if (isEnabled) _pageFrame.emplace(*_camera->GetTransform().Parent(), _rowCount, _colCount);
}

Rect BoardCamera::SeenPage(const Rect& screen) {
    constexpr float BORDER = 0.7f;
    const Vec2 size = SizeOf(_rowCount, _colCount);
    const Rect page{_middle.x - size.x / 2, _middle.y - size.y / 2, size.x, size.y};
    // The board's rectangle hangs down from its corner.
    const HiddenParts hidden{page.x - _board.x, _board.XMax() - page.XMax(), _board.y - page.YMax(),
                             page.y - (_board.y - _board.height)};
    _pageFrame->Place(page, hidden, screen);
    // The border shrinks by what the board hides on that side: 0.3 hidden leaves 0.4, and 0.7 or
    // more leaves none, so no neighbouring page shows. At the board's edge, or beyond it, the full
    // 0.7 stays.
    const auto border = [&](float beyond) { return std::clamp(BORDER - beyond, 0.0f, BORDER); };
    const float left = border(hidden.left), bottom = border(hidden.bottom);
    return {page.x - left, page.y - bottom, page.width + left + border(hidden.right),
            page.height + bottom + border(hidden.top)};
}

void BoardCamera::Fit() {
    const UiRect& canvas = Canvas::RootOf(_area->Owner())->Owner().GetRect();
    const Vec2 whole = canvas.Size(), area = _area->Size();
    // Without a room there is nothing to divide by, so the camera stays as it was.
    if (area.x <= 0 || area.y <= 0) return;
    // The tighter axis decides, so that the whole window fits into the area.
    const float unitsPerCanvasUnit = _distance * std::max(_windowSize.x / area.x, _windowSize.y / area.y);
    const Vec2 areaMiddle = canvas.FromOther(*_area, _area->LocalRect().Center()).XY() - canvas.LocalRect().Center();
    // Puts _middle at the centre of the area, not of the screen. At 0.01 units per canvas unit, a
    // canvas 1000 wide and an area centred 100 to the right, the corner lies 6 units left of
    // _middle.
    const Vec2 screen = whole * unitsPerCanvasUnit, corner = _middle - areaMiddle * unitsPerCanvasUnit - screen / 2;
    Rect seen{corner.x, corner.y, screen.x, screen.y};
    if (_pageFrame) seen = SeenPage(seen);
    // Viewport and size shrink together when a page mask narrows the view, so the scale stays the
    // same.
    _camera->settings.viewport = {(seen.x - corner.x) / screen.x, (seen.y - corner.y) / screen.y, seen.width / screen.x,
                                  seen.height / screen.y};
    _camera->SetSize(seen.height / 2);
    Transform& transform = _camera->GetTransform();
    transform.SetPosition({seen.Center(), transform.Position().z});
}

} // namespace Quillmont::Game::M3
