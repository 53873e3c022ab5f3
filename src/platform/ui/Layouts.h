#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

enum class EAxis { X, Y };

/// How long something wants to be along one axis; below 0 it does not care.
struct LayoutWish {
    float min = -1, preferred = -1;
    float share = -1; ///< of the room that is left over
};

/// A component with wishes for its object: texts, pictures, groups of others.
class ILayoutWisher {
public:
    virtual ~ILayoutWisher() = default;
    /// Heights are asked for when widths are final.
    virtual LayoutWish Wish(EAxis axis) const = 0;
};

/// Places or sizes rectangles. The work is done before the frame is drawn, once, and only where something has changed:
/// first all widths from the innermost outwards, then the places from the outermost inwards, then the same for heights.
class LayoutPart : public Component {
    COMPONENT(LayoutPart)
protected:
    friend class Layouts;
    LayoutPart() { _isLayout = true; }
    void OnEnabled() override;
    void OnDisabled() override;

    virtual void Measure(EAxis) {}
    /// When all wishes of the object are known and nobody else gives it a length.
    virtual void SizeItself(EAxis) {}
    virtual void Place(EAxis) {}
    virtual bool SizesChildren(EAxis) const { return false; }
};

class Layouts {
public:
    /// The wishes of an object have changed, or what it holds.
    static void Mark(const SceneObject& object);
    /// Brings everything in place that was marked; `Loop::RunLayout` tells the rect callbacks, too.
    static void Update();

    /// Of all its components together; none is below 0.
    static LayoutWish WishOf(const SceneObject& object, EAxis axis);

private:
    friend struct LayoutMarks;
    static bool Places(const SceneObject& object);
    static void Rebuild(SceneObject& root);
    static void Measure(SceneObject& object, EAxis axis);
    static void Place(SceneObject& object, EAxis axis);
    static bool IsSizedFromAbove(const SceneObject& object, EAxis axis);
};

/// The length of a rectangle along an axis.
inline float LengthOf(Vec2 size, EAxis axis) { return axis == EAxis::X ? size.x : size.y; }
void SetLength(UiRect& rect, EAxis axis, float length);

} // namespace Quillmont::Platform
