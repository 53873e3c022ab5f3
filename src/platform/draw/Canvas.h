#pragma once
#include "base/Event.h"
#include "platform/draw/Camera.h"
#include "platform/draw/Renderer.h"
#include "platform/scene/Ref.h"

namespace Quillmont::Platform {

/// A closed scope in which everything is drawn in the order of the hierarchy. One below another takes part in that
/// order unless it has an order of its own: then it stands beside the outermost canvas, past the masks around it.
class Canvas : public DrawPart {
    COMPONENT(Canvas)
public:
    Canvas() : DrawPart(CANVAS) {}

    /// Draws it and whatever lies in it on the same render layer, which then need not be among the camera's. Who was
    /// put on another layer is seen by the cameras of that one, such as a figure that is drawn into a texture. None:
    /// every camera that sees the render layer.
    Camera* GetCamera() const { return _camera.TryGet(); }
    void SetCamera(Camera* camera) { _camera = camera; }
    int SortingLayer() const { return _sortingLayer; }
    void SetSortingLayer(int layer) { _sortingLayer = layer; }
    int Order() const { return _order; }
    void SetOrder(int order) { _order = order; }
    /// Has no meaning for the outermost, whose order always counts.
    bool HasOwnOrder() const { return _ownOrder; }
    void SetOwnOrder(bool own) { _ownOrder = own; }

    /// Before each frame is drawn, when all sizes are final; what a handler changes is laid out once more.
    static Base::Event<>& WillDraw();

    /// The outermost canvas around an object, itself included; null when it is in none.
    static Canvas* RootOf(const SceneObject& object);
    /// What it covers of the screen, or of the texture that its camera draws into, in pixels.
    Rect PixelRect() const;
    /// Pixels in one canvas unit.
    float ScaleFactor() const;

private:
    Ref<Camera> _camera;
    int _sortingLayer = 0, _order = 0;
    bool _ownOrder = false;
};

/// Fades and switches everything below it.
class CanvasGroup final : public DrawPart {
    COMPONENT(CanvasGroup)
public:
    CanvasGroup() : DrawPart(CANVAS_GROUP) {}

    float alpha = 1;
    bool interactable = true;  ///< false: touches are swallowed and click nothing
    bool blocksTouches = true; ///< false: touches go through
    bool ignoresParents = false;

    /// What all groups around an object, itself included, make of its touches.
    struct Touches {
        bool interactable = true, blocksTouches = true;
    };
    static Touches Around(const SceneObject& object);
};

/// Cuts everything below its object to a shape. Masks may lie in masks. What draws with a material whose `_StencilComp`
/// is 6 shows outside the nearest picture mask instead.
class Mask final : public DrawPart {
    COMPONENT(Mask)
public:
    enum class EShape {
        Rect,    ///< the object's rectangle, also when turned; costs next to nothing
        Picture, ///< the opacity of the renderer on this object
    };
    Mask() : DrawPart(MASK) {}

    EShape shape = EShape::Rect;
    bool showsPicture = true; ///< whether the renderer that gives the shape is seen itself
    Vec2 softness;            ///< of a rectangle: width of its faded edges, in local units
};

} // namespace Quillmont::Platform
