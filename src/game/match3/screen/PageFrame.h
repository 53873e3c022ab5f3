#pragma once
#include "game/match3/Names.h"
#include "platform/draw/Camera.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Game::M3 {

/// How far a board goes on beyond the sides of what is seen of it, in units.
struct HiddenParts {
    float left = 0, right = 0, top = 0, bottom = 0;
};

/// Closes the frame of a board that is seen page by page, where it goes on beyond the page. It stays in its place on
/// screen while the pages pass below it. A camera of its own draws it round the cut edges of the board.
class PageFrame {
public:
    /// Around pages of so many cells.
    PageFrame(Transform& parent, int rowCount, int colCount);
    ~PageFrame();
    PageFrame(const PageFrame&) = delete;
    PageFrame& operator=(const PageFrame&) = delete;

    /// `screen` is what the whole screen shows; all in units of the board.
    void Place(const Rect& page, const HiddenParts& hidden, const Rect& screen);

private:
    static constexpr int RENDER_LAYER = 2; ///< seen by its own camera alone

    Ref<SceneObject> _root;
    Ref<Camera> _camera;
    Ref<SceneObject> _top, _bottom, _left, _right;
};

} // namespace Quillmont::Game::M3
