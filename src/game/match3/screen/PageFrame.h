#pragma once
#include "game/match3/Names.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Game::M3 {

/// How far a board goes on beyond the sides of what is seen of it, in units.
struct HiddenParts {
    float left = 0, right = 0, top = 0, bottom = 0;
};

/// Closes the frame of a board that is seen page by page, where it goes on beyond the page. It stays in its place on
/// screen while the pages pass below it.
class PageFrame {
public:
    static constexpr float WIDTH = 0.14f; ///< units

    /// Around pages of so many cells.
    PageFrame(int rowCount, int colCount);
    ~PageFrame();
    PageFrame(const PageFrame&) = delete;
    PageFrame& operator=(const PageFrame&) = delete;

    void Place(const Rect& page, const HiddenParts& hidden);

private:
    Ref<SceneObject> _top, _bottom, _left, _right;
};

} // namespace Quillmont::Game::M3
