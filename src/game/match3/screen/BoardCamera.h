#pragma once
#include "engine/core/GridRect.h"
#include "game/match3/screen/PageFrame.h"
#include "platform/draw/Camera.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game::M3 {

/// Shows a part of the board in the room that the panels leave, however the screen is turned. Small boards are shown as
/// large as one of 7 rows and columns.
class BoardCamera final : public Base::Instance<BoardCamera> {
public:
    /// `area` is that room, in the canvas of the user interface.
    BoardCamera(Transform& parent, UiRect& area);

    Camera& GetCamera() const { return *_camera; }
    /// As large as the board or its pages need.
    void SetSizeFor(const GridRect& board);
    /// Of a board of several pages, only the one that it looks at is seen.
    void SetPageMaskEnabled(bool isEnabled);
    void LookAt(GridPoint middle);
    Vec2 Middle() const { return _middle; } ///< what it looks at
    float Top() const;                      ///< the upper edge of what is seen
    /// What the board, or one page of it, takes of the canvas, as seen from one of its elements.
    Rect PlaceFrom(const UiRect& element) const;
    Tween MoveTo(GridPoint middle, float duration);
    /// Comes nearer, as a level begins.
    Tween Approach(float duration);
    /// Follows the room, which turns with the screen.
    void Fit();

private:
    static constexpr int MIN_ROW_COUNT_ON_SCREEN = 7, MIN_COL_COUNT_ON_SCREEN = 7;
    static constexpr int MAX_ROW_COUNT_ON_SCREEN = 11, MAX_COL_COUNT_ON_SCREEN = 9;

    static Vec2 SizeOf(int rowCount, int colCount);
    /// Pages may reach beyond a small board: where all of it is seen, it stands in the middle.
    Vec2 PlaceToLookAt(GridPoint middle) const;
    /// What is seen of a page, on a screen that would show so much: with room for its border and what lies beyond, but
    /// nothing of its neighbours.
    Rect SeenPage(const Rect& screen);

    Ref<Camera> _camera;
    Ref<UiRect> _area;
    Rect _board;
    int _rowCount = 0, _colCount = 0;    ///< of the board that are seen at once
    Vec2 _windowSize;                    ///< of what must be seen at least, in units
    Vec2 _middle;                        ///< what it looks at
    float _distance = 1;                 ///< above 1 the board looks smaller
    std::optional<PageFrame> _pageFrame; ///< of boards with several pages
};

} // namespace Quillmont::Game::M3
