#pragma once
#include "platform/draw/Mesh.h"
#include "platform/draw/Renderer.h"
#include "platform/scene/Transform.h"

namespace Quillmont::Platform {

/// Fills the rectangle of its object in a canvas, and can be touched there, whatever its opacity is.
class Graphic : public Renderer {
    COMPONENT(Graphic)
public:
    /// False: touches go through to what lies behind it.
    bool CatchesTouches() const { return _catchesTouches; }
    void SetCatchesTouches(bool catches) { _catchesTouches = catches; }

protected:
    explicit Graphic(bool catchesTouches) : _catchesTouches(catchesTouches) {}
    Rect LocalRect() const;

private:
    bool _catchesTouches;
};

/// Beside a graphic: says which touches inside its rectangle hit it.
class ITouchFilter {
public:
    virtual ~ITouchFilter() = default;
    /// In pixels from the lower left of the screen.
    virtual bool AcceptsTouch(Vec2 point, const Camera& camera) = 0;
};

} // namespace Quillmont::Platform
