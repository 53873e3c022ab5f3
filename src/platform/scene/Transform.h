#pragma once
#include "platform/math/Matrix.h"
#include "platform/scene/Component.h"
#include <array>
#include <vector>

namespace Quillmont::Platform {

/// The place of a scene object in the one tree of board, UI and scenes: +x right, +y up, +z away from the viewer,
/// angles in degrees counter-clockwise. It stands for its object wherever only place and hierarchy matter.
/// Conversions treat an axis of scale 0 as 1, so that what lies in a flattened object stays reachable.
class Transform : public Component {
    COMPONENT(Transform)
public:
    void Destroy() = delete; ///< it goes with its object

    Vec3 LocalPosition() const { return _position; }
    void SetLocalPosition(Vec3 position);
    Vec3 LocalAngles() const { return _angles; } ///< each in [0, 360)
    void SetLocalAngles(Vec3 angles);
    Vec3 LocalScale() const { return _scale; } ///< 0 and negative are legal
    void SetLocalScale(Vec3 scale);

    Vec3 Position() const;
    void SetPosition(Vec3 world);
    Vec3 Angles() const;
    void SetAngles(Vec3 world);
    Vec3 WorldScale() const;
    Vec3 Forward() const;

    const Matrix& ToWorld() const;
    Vec3 ToWorldPoint(Vec3 local) const { return ToWorld().Point(local); }
    Vec3 ToLocalPoint(Vec3 world) const;
    /// A point of another object's space in this one's.
    Vec3 FromOther(const Transform& other, Vec3 point) const { return ToLocalPoint(other.ToWorldPoint(point)); }

    Transform* Parent() const { return _parent; }
    /// `keepWorld` keeps place, angle and size on the screen; otherwise the local values stay. Without a parent it is a
    /// root of the scene it was in.
    void SetParent(Transform* parent, bool keepWorld = true);
    int ChildCount() const { return static_cast<int>(_children.size()); }
    Transform& Child(int index) const; ///< throws when there is none
    const std::vector<Transform*>& Children() const { return _children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index); ///< cut to what is there
    void SetAsFirst() { SetSiblingIndex(0); }
    void SetAsLast();
    bool IsInside(const Transform& ancestor) const; ///< true for itself

    /// Counts up whenever this or an ancestor moved; whoever caches by placement compares it.
    std::uint32_t Version() const;

protected:
    /// Whatever changes the placement calls it; everything below is placed anew when next asked.
    void MarkMoved();
    /// The local position was set, or the parent is another one.
    virtual void OnPositionSet() {}
    virtual void OnParentSet() {}
    void CopyPlacement(const Transform& from);
    Vec3 _position;
    Vec3 _angles;
    Vec3 _scale{1, 1, 1};

private:
    friend class SceneObject;
    friend class Template;
    friend class TemplateBuilder;
    friend class TreeCopy;
    Transform* _parent = nullptr;
    std::vector<Transform*> _children;
    Matrix WorldRotation() const;
    bool IsFlat() const; ///< it and all above turn about z only
    mutable Matrix _toWorld;
    mutable bool _moved = true; ///< then all below are marked too
    std::uint32_t _version = 0;
};

/// The transform of a UI object: a rectangle tied to its parent's rectangle. 100 canvas units are 1 world unit; local
/// positions below a canvas are in canvas units.
class UiRect final : public Transform {
    COMPONENT(UiRect)
public:
    Vec2 AnchorMin() const { return _anchorMin; }
    Vec2 AnchorMax() const { return _anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    Vec2 Pivot() const { return _pivot; }
    void SetPivot(Vec2 pivot);
    /// Of the pivot, from the anchors' reference point.
    Vec2 AnchoredPosition() const { return _anchoredPosition; }
    void SetAnchoredPosition(Vec2 position);
    /// The size beyond that of the anchored area.
    Vec2 SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(Vec2 delta);
    Vec2 OffsetMin() const; ///< of the lower left corner from the lower left anchor
    Vec2 OffsetMax() const;
    void SetOffsetMin(Vec2 offset);
    void SetOffsetMax(Vec2 offset);

    /// In local units, around the pivot; always up to date.
    Rect LocalRect() const { return {-_pivot.x * _size.x, -_pivot.y * _size.y, _size.x, _size.y}; }
    Vec2 Size() const { return _size; }
    /// Sets the size delta so that this size results with the present anchors.
    void SetSize(Vec2 size);
    /// Bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> WorldCorners() const;

private:
    friend class TreeCopy;
    void CopyPlacement(const UiRect& from);
    void OnPositionSet() override;
    void OnParentSet() override { Arrange(); }
    /// Places this by its parent's rectangle, and what lies below by its own when that changed.
    void Arrange();
    void ArrangeChildren();
    Rect ParentRect() const;
    Vec2 AnchorPoint() const;

    Vec2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f};
    Vec2 _pivot{0.5f, 0.5f};
    Vec2 _anchoredPosition;
    Vec2 _sizeDelta{100, 100};
    Vec2 _size{100, 100};
};

} // namespace Quillmont::Platform
