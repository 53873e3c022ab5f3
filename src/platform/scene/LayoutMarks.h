#pragma once

namespace Quillmont::Platform {

class SceneObject;
class UiRect;

/// Tells the layouts of the user interface, which define these, what they have to look at again.
struct LayoutMarks {
    static void ChildrenChanged(SceneObject& parent);
    static void Resized(UiRect& rect);
};

} // namespace Quillmont::Platform
