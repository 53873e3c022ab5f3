/*
 * Keeps the local placement of objects, derives world placement from it on demand, and fits UI
 * rectangles into those of their parents. A change marks a transform and all below it as moved;
 * ToWorld later rebuilds the matrices it needs, ancestors first. For a rectangle, anchors, pivot,
 * anchored position and size delta are the source, and Arrange computes local position and size
 * from them. Only a changed size or pivot is passed on to the children for arranging.
 */
#include "platform/scene/Transform.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/LayoutMarks.h"
#include "platform/scene/SceneObject.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

float DivideScale(float value, float scale) { return scale == 0 ? value : value / scale; }
Vec3 DivideScale(Vec3 value, Vec3 scale) {
    return {DivideScale(value.x, scale.x), DivideScale(value.y, scale.y), DivideScale(value.z, scale.z)};
}
Vec3 Normalize(Vec3 angles) { return {NormalizeAngle(angles.x), NormalizeAngle(angles.y), NormalizeAngle(angles.z)}; }

} // namespace

DECLARE_COMPONENT(Transform, Component) {}
DECLARE_COMPONENT(UiRect, Transform) {}

void Transform::SetLocalPosition(Vec3 position) {
    if (position == _position) return;
    _position = position;
    OnPositionSet();
    MarkMoved();
}

void Transform::SetLocalAngles(Vec3 angles) {
    // Normalized before comparing, so that setting 360 over 0 counts as no move.
    angles = Normalize(angles);
    if (angles == _angles) return;
    _angles = angles;
    MarkMoved();
}

void Transform::SetLocalScale(Vec3 scale) {
    if (scale == _scale) return;
    _scale = scale;
    MarkMoved();
}

Vec3 Transform::Position() const { return ToWorld().origin; }

void Transform::SetPosition(Vec3 world) { SetLocalPosition(_parent ? _parent->ToLocalPoint(world) : world); }

bool Transform::IsFlat() const {
    for (const Transform* at = this; at; at = at->_parent)
        if (at->_angles.x != 0 || at->_angles.y != 0) return false;
    return true;
}

Matrix Transform::WorldRotation() const {
    const Matrix own = Matrix::FromAngles(_angles);
    return _parent ? _parent->WorldRotation() * own : own;
}

// While all turns are about z, the angles simply add up, without a detour through a matrix: 350
// above and 20 here give 10.
Vec3 Transform::Angles() const {
    if (!IsFlat()) return WorldRotation().ToAngles();
    float sum = 0;
    for (const Transform* at = this; at; at = at->_parent) sum += at->_angles.z;
    return {0, 0, NormalizeAngle(sum)};
}

void Transform::SetAngles(Vec3 world) {
    if (!_parent) return SetLocalAngles(world);
    // Below a parent at 350, a world angle of 10 gives -340, which SetLocalAngles stores as 20.
    if (world.x == 0 && world.y == 0 && _parent->IsFlat()) return SetLocalAngles({0, 0, world.z - _parent->Angles().z});
    const Matrix wanted = Matrix::FromAngles(Normalize(world));
    const Matrix above = _parent->WorldRotation();
    // Turning the wanted axes back by the parent's rotation expresses them in the parent's space,
    // which is the local rotation.
    SetLocalAngles(
        Matrix{above.DirectionBack(wanted.x), above.DirectionBack(wanted.y), above.DirectionBack(wanted.z), {}}
            .ToAngles());
}

// Turns the world axes back by the pure rotation and reads each one's length along itself. A
// mirrored axis therefore keeps its minus sign, which a plain length would lose.
Vec3 Transform::WorldScale() const {
    const Matrix& world = ToWorld();
    const Matrix turn = WorldRotation();
    return {turn.DirectionBack(world.x).x, turn.DirectionBack(world.y).y, turn.DirectionBack(world.z).z};
}

Vec3 Transform::Forward() const { return WorldRotation().z; }

const Matrix& Transform::ToWorld() const {
    if (_moved) {
        const Matrix own = Matrix::FromPlacement(_position, _angles, _scale);
        _toWorld = _parent ? _parent->ToWorld() * own : own;
        _moved = false;
    }
    return _toWorld;
}

// Undoes one level after another from the root down: position, then rotation, then scale.
// Inverting ToWorld instead would fail once a scale is 0.
Vec3 Transform::ToLocalPoint(Vec3 world) const {
    const Vec3 above = _parent ? _parent->ToLocalPoint(world) : world;
    return DivideScale(Matrix::FromAngles(_angles).DirectionBack(above - _position), _scale);
}

void Transform::SetParent(Transform* parent, bool keepWorld) {
    if (parent == _parent) return;
    if (parent && parent->IsInside(*this)) throw Base::Error("an object cannot lie below itself: " + Owner().Name());
    if (Owner().IsDestroyed() || (parent && parent->Owner().IsDestroyed()))
        throw Base::Error("object is being destroyed: " + Owner().Name());

    // World values and size depend on the old parent, so they are read before Leave.
    const Vec3 position = keepWorld ? Position() : Vec3();
    const Vec3 angles = keepWorld ? Angles() : Vec3();
    const Vec3 scale = keepWorld ? WorldScale() : Vec3();
    const UiRect* rect = Owner().TryRect();
    const Vec2 size = rect ? rect->Size() : Vec2();

    SceneObject& owner = Owner();
    // Also read before leaving, so that an object without a new parent becomes a root of the same
    // scene.
    Scene* home = owner.HomeScene();
    owner.Leave();
    owner.Enter(parent, home);
    OnParentSet();
    // OnParentSet does nothing for a plain transform, yet its world matrix is outdated all the
    // same.
    MarkMoved();
    if (keepWorld) {
        SetPosition(position);
        SetAngles(angles);
        SetLocalScale(parent ? DivideScale(scale, parent->WorldScale()) : scale);
        if (rect) owner.GetRect().SetSize(size);
    }
    // Refreshed after the placement is final, so that what wakes here does not see a halfway
    // state.
    owner.RefreshActive();
    owner.TellLayoutAbove();
}

Transform& Transform::Child(int index) const {
    if (index < 0 || index >= ChildCount()) throw Base::Error("no such child of " + Owner().Name());
    return *_children[static_cast<std::size_t>(index)];
}

int Transform::SiblingIndex() const { return Owner().PlaceAmongSiblings(); }

void Transform::SetSiblingIndex(int index) { Owner().SetPlaceAmongSiblings(index); }

void Transform::SetAsLast() { SetSiblingIndex(std::numeric_limits<int>::max()); }

bool Transform::IsInside(const Transform& ancestor) const {
    for (const Transform* at = this; at; at = at->_parent)
        if (at == &ancestor) return true;
    return false;
}

// Several moves between two calls count as one, so compare for equality and do not read it as a
// number of moves.
std::uint32_t Transform::Version() const {
    ToWorld(); // the next move counts again
    return _version;
}

void Transform::MarkMoved() {
    // A marked transform has only marked ones below it, because ToWorld clears the ancestors
    // first. Stopping here is thus enough and keeps repeated moves cheap.
    if (_moved) return;
    _moved = true;
    ++_version;
    for (Transform* child : _children) child->MarkMoved();
}

void Transform::CopyPlacement(const Transform& from) {
    _position = from._position;
    _angles = from._angles;
    _scale = from._scale;
}

void UiRect::CopyPlacement(const UiRect& from) {
    Transform::CopyPlacement(from);
    _anchorMin = from._anchorMin;
    _anchorMax = from._anchorMax;
    _pivot = from._pivot;
    _anchoredPosition = from._anchoredPosition;
    _sizeDelta = from._sizeDelta;
    _size = from._size;
}

Rect UiRect::ParentRect() const {
    const UiRect* above = Parent() ? Parent()->Owner().TryRect() : nullptr;
    return above ? above->LocalRect() : Rect();
}

// The point at the pivot's fraction of the anchored area, in the parent's local units. In a
// centred parent of 200 x 100, full stretch with pivot (0, 0.5) gives (-100, 0).
Vec2 UiRect::AnchorPoint() const {
    const Rect area = ParentRect();
    return Vec2{area.x, area.y} + area.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

// The inverse of Arrange; without it the next Arrange would move the rectangle back.
void UiRect::OnPositionSet() { _anchoredPosition = _position.XY() - AnchorPoint(); }

void UiRect::Arrange() {
    // A parent width of 200, anchors from 0 to 1 and a delta of -40 give a width of 160.
    const Vec2 size = ParentRect().Size() * (_anchorMax - _anchorMin) + _sizeDelta;
    const Vec2 place = AnchorPoint() + _anchoredPosition;
    if (place != _position.XY()) {
        _position = {place, _position.z};
        MarkMoved();
    }
    if (size == _size) return;
    // Stored before the children are arranged, since they read it through ParentRect.
    _size = size;
    if (Owner().HasLayout() || (Parent() && Parent()->Owner().HasLayout())) LayoutMarks::Resized(*this);
    ArrangeChildren();
}

void UiRect::ArrangeChildren() {
    for (Transform* child : Children())
        if (UiRect* rect = child->Owner().TryRect()) rect->Arrange();
}

void UiRect::SetAnchors(Vec2 min, Vec2 max) {
    _anchorMin = min;
    _anchorMax = max;
    Arrange();
}

void UiRect::SetPivot(Vec2 pivot) {
    if (pivot == _pivot) return;
    _pivot = pivot;
    Arrange();
    // A new pivot shifts the local rectangle without changing its size, so Arrange alone would not
    // reach the children.
    ArrangeChildren();
}

void UiRect::SetAnchoredPosition(Vec2 position) {
    _anchoredPosition = position;
    Arrange();
}

void UiRect::SetSizeDelta(Vec2 delta) {
    _sizeDelta = delta;
    Arrange();
}

Vec2 UiRect::OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }

Vec2 UiRect::OffsetMax() const { return _anchoredPosition + _sizeDelta * (Vec2{1, 1} - _pivot); }

// Moves the lower left corner and leaves the upper right one. With anchored position 10, delta 100
// and pivot 0.5, the offsets are -40 and 60; setting -30 gives delta 90 and position 15, and the
// upper offset stays 60.
void UiRect::SetOffsetMin(Vec2 offset) {
    const Vec2 moved = offset - OffsetMin();
    _sizeDelta = _sizeDelta - moved;
    _anchoredPosition += moved * (Vec2{1, 1} - _pivot);
    Arrange();
}

void UiRect::SetOffsetMax(Vec2 offset) {
    const Vec2 moved = offset - OffsetMax();
    _sizeDelta += moved;
    // Weighted by the pivot itself, as here the lower left corner has to stay.
    _anchoredPosition += moved * _pivot;
    Arrange();
}

void UiRect::SetSize(Vec2 size) { SetSizeDelta(size - ParentRect().Size() * (_anchorMax - _anchorMin)); }

std::array<Vec3, 4> UiRect::WorldCorners() const {
    const Rect rect = LocalRect();
    const Matrix& world = ToWorld();
    return {world.Point({rect.x, rect.y}), world.Point({rect.x, rect.YMax()}), world.Point({rect.XMax(), rect.YMax()}),
            world.Point({rect.XMax(), rect.y})};
}

} // namespace Quillmont::Platform
