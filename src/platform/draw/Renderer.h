#pragma once
#include "platform/draw/Material.h"
#include "platform/draw/Mesh.h"
#include "platform/math/Matrix.h"
#include "platform/scene/Component.h"

namespace Quillmont::Platform {

class Camera;
class DrawPass;
class Painter;
class Sprite;

/// Takes part in drawing: draws, or changes how everything below its object is drawn.
class DrawPart : public Component {
    COMPONENT(DrawPart)
public:
    enum ERole : std::uint8_t { RENDERER = 1, SORTING_GROUP = 2, CANVAS = 4, CANVAS_GROUP = 8, MASK = 16 };

protected:
    explicit DrawPart(ERole role) { _drawRole = role; }
};

/// Whatever can be seen: sprites, lines, trails, particles, and the graphics of the user interface. In the world the
/// order is: sorting layer, order, depth (far first), hierarchy, inside the nearest sorting group. Below a canvas only
/// the hierarchy counts, and `Order` has no meaning.
class Renderer : public DrawPart {
    COMPONENT(Renderer)
public:
    int SortingLayer() const { return _sortingLayer; }
    void SetSortingLayer(int layer) { _sortingLayer = layer; }
    int Order() const { return _order; }
    void SetOrder(int order) { _order = order; }

    /// Multiplied with everything it draws. Tweens and clips fade and tint any renderer by it.
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }

    /// None is the plain one for its kind.
    const std::shared_ptr<const Material>& GetMaterial() const { return _material; }
    void SetMaterial(std::shared_ptr<const Material> material) { _material = std::move(material); }
    /// Values for this renderer alone; what it does not set comes from the material.
    MaterialValues& Overrides() { return _overrides; }
    const MaterialValues& Overrides() const { return _overrides; }

protected:
    friend class DrawPass;
    Renderer() : DrawPart(RENDERER) {}

    /// Set by renderers that put their colour into what they draw: only its alpha is then multiplied.
    bool _colorsItself = false;

    /// Called for each camera that may see it, while the frame is drawn. Nothing in the scene may change inside.
    virtual void Draw(Painter& painter) = 0;

private:
    int _sortingLayer = 0, _order = 0;
    Color _color;
    std::shared_ptr<const Material> _material;
    MaterialValues _overrides;
};

/// A renderer that shows one sprite, for whoever changes it without knowing more: clips, icon loaders.
class ISpriteHolder {
public:
    virtual ~ISpriteHolder() = default;
    virtual const std::shared_ptr<const Sprite>& GetSprite() const = 0;
    virtual void SetSprite(std::shared_ptr<const Sprite> sprite) = 0; ///< none draws nothing
};

/// A renderer that can show a part of itself, from 0 to 1.
class IFillHolder {
public:
    virtual ~IFillHolder() = default;
    virtual float Fill() const = 0;
    virtual void SetFill(float part) = 0;
};

/// What a renderer hands its triangles to. Neighbours in the drawing order with the same texture and material become
/// one draw call. Fading groups, masks and the camera's view are applied here; the caller need not know them.
class Painter {
public:
    const Camera& GetCamera() const;

    /// Local triangles, placed by `place` and multiplied with the renderer's colour and `tint`. No texture is white; no
    /// material is the renderer's own, or the plain one.
    void Draw(const Mesh& mesh, const Matrix& place, const Texture* texture, PackedColor tint = {},
              const Material* material = nullptr);

    /// The length of a pixel in world units.
    float PixelSize() const;

    /// False when nothing of this local rectangle can be seen: a renderer with many triangles asks before it makes
    /// them.
    bool CanSee(Rect local, const Matrix& place) const;

private:
    friend class DrawPass;
    explicit Painter(DrawPass& pass) : _pass(&pass) {}
    DrawPass* _pass;
};

} // namespace Quillmont::Platform
