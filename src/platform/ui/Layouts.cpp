/*
 * Collects objects whose layout is out of date and rebuilds them in rounds. A mark climbs from the
 * changed object through the unbroken chain of ancestors that have active layout parts, so that
 * one rebuild covers the whole chain. A rebuild finishes X before it begins Y, and on each axis
 * measures from the children up, then places from the parent down. The root being rebuilt is kept
 * in shared state, which lets size changes made by the rebuild itself pass without a new mark.
 */
#include "platform/ui/Layouts.h"
#include "base/Log.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Phases.h"
#include "platform/scene/LayoutMarks.h"
#include "platform/ui/CanvasScaler.h"
#include "platform/ui/LayoutElement.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

/// Layouts that chase each other must not hang a frame.
constexpr int ROUNDS = 16;

struct State {
    // Two lists, because a rebuild may mark again: new marks go to the first while the second is
    // being walked.
    std::vector<Ref<SceneObject>> marked, now;
    const SceneObject* inWork = nullptr;
};

State& Shared() {
    // Never deleted, so calls late in the shutdown of the program still find it.
    static auto* state = new State;
    return *state;
}

const SceneObject* Above(const SceneObject& object) {
    const Transform* parent = object.GetTransform().Parent();
    return parent ? &parent->Owner() : nullptr;
}

template<class Visit>
void ForParts(const SceneObject& object, Visit visit) {
    if (!object.HasLayout()) return;
    for (const auto& component : object.Components())
        if (component->IsActiveAndEnabled())
            if (auto* part = dynamic_cast<LayoutPart*>(component.get())) visit(*part);
}

} // namespace

DECLARE_COMPONENT(LayoutPart, Component) {}

void LayoutPart::OnEnabled() { Layouts::Mark(Owner()); }
void LayoutPart::OnDisabled() { Layouts::Mark(Owner()); }

void Phases::Layout() {
    CanvasScaler::ApplyAll();
    Layouts::Update();
}

void LayoutMarks::ChildrenChanged(SceneObject& parent) { Layouts::Mark(parent); }

void LayoutMarks::Resized(UiRect& rect) {
    const SceneObject* root = Shared().inWork;
    if (!root) return Layouts::Mark(rect.Owner());
    // What the work itself does is known to it, except where it reaches layouts of their own.
    const SceneObject* above = Above(rect.Owner());
    // A size set on a child of a placing object is part of the running work and needs no mark. An
    // object whose parent places nothing would be missed, so it is marked for the next round.
    if (&rect.Owner() != root && !(above && Layouts::Places(*above))) Layouts::Mark(rect.Owner());
}

bool Layouts::Places(const SceneObject& object) {
    bool places = false;
    ForParts(object, [&places](LayoutPart&) { places = true; });
    return places;
}

void Layouts::Mark(const SceneObject& object) {
    if (!object.IsActiveInHierarchy()) return;
    const SceneObject* root = Places(object) ? &object : nullptr;
    // Starts at the parent even when the object has no parts itself: a plain text in a list marks
    // the list. The climb ends at the first ancestor without active parts.
    for (const SceneObject* at = Above(object); at && Places(*at); at = Above(*at)) root = at;
    if (!root) return;
    auto& marked = Shared().marked;
    const Ref<SceneObject> mark(const_cast<SceneObject*>(root));
    if (std::ranges::find(marked, mark) == marked.end()) marked.push_back(mark);
}

void Layouts::Update() {
    State& state = Shared();
    // A part may get here from within its own rebuild, and the lists must not be swapped then.
    if (state.inWork) return;
    for (int round = 0; round < ROUNDS && !state.marked.empty(); ++round) {
        state.now.swap(state.marked);
        for (const Ref<SceneObject>& root : state.now)
            if (root && root->IsActiveInHierarchy()) Rebuild(*root);
        state.now.clear();
    }
    // Marks left after the last round are named by the first of them and dropped, so the next
    // frame starts afresh.
    if (state.marked.empty()) return;
    const SceneObject* left = state.marked.front().TryGet();
    Base::Log::Warning("layouts do not settle: " + (left ? left->Name() : std::string("gone")));
    state.marked.clear();
}

void Layouts::Rebuild(SceneObject& root) {
    Shared().inWork = &root;
    // A fault in one part must not leave the root set, or each later update would return at its
    // first check.
    try {
        for (const EAxis axis : {EAxis::X, EAxis::Y}) {
            Measure(root, axis);
            Place(root, axis);
        }
    } catch (...) {
        Loop::LogFault("layout of " + root.Name());
    }
    Shared().inWork = nullptr;
}

void Layouts::Measure(SceneObject& object, EAxis axis) {
    // Layouts beneath an object that places nothing are roots of their own and get their own
    // marks.
    if (!Places(object)) return;
    for (Transform* child : object.GetTransform().Children())
        if (child->Owner().IsActiveInHierarchy()) Measure(child->Owner(), axis);
    ForParts(object, [axis](LayoutPart& part) { part.Measure(axis); });
    // Two sources for one length would undo each other in turn, so the parent's parts go first.
    if (IsSizedFromAbove(object, axis)) return;
    ForParts(object, [axis](LayoutPart& part) { part.SizeItself(axis); });
}

void Layouts::Place(SceneObject& object, EAxis axis) {
    if (!Places(object)) return;
    ForParts(object, [axis](LayoutPart& part) { part.Place(axis); });
    for (Transform* child : object.GetTransform().Children())
        if (child->Owner().IsActiveInHierarchy()) Place(child->Owner(), axis);
}

bool Layouts::IsSizedFromAbove(const SceneObject& object, EAxis axis) {
    if (LayoutElement::IsIgnored(object)) return false;
    bool isSized = false;
    if (const SceneObject* above = Above(object))
        ForParts(*above, [&](LayoutPart& part) { isSized = isSized || part.SizesChildren(axis); });
    return isSized;
}

LayoutWish Layouts::WishOf(const SceneObject& object, EAxis axis) {
    LayoutWish all{0, 0, 0}, own;
    for (const auto& component : object.Components()) {
        const auto* wisher = component->IsEnabled() ? dynamic_cast<const ILayoutWisher*>(component.get()) : nullptr;
        if (!wisher) continue;
        const LayoutWish wish = wisher->Wish(axis);
        if (dynamic_cast<const LayoutElement*>(component.get())) {
            own = wish;
            continue;
        }
        all.min = std::max(all.min, wish.min);
        all.preferred = std::max(all.preferred, wish.preferred);
        all.share = std::max(all.share, wish.share);
    }
    // A LayoutElement replaces the others' wishes where it has one. With preferred 100 from a
    // picture and only a min of 120 from the element, min becomes 120 and preferred is raised to
    // 120 below.
    if (own.min >= 0) all.min = own.min;
    if (own.preferred >= 0) all.preferred = own.preferred;
    if (own.share >= 0) all.share = own.share;
    all.preferred = std::max(all.preferred, all.min);
    return all;
}

void SetLength(UiRect& rect, EAxis axis, float length) {
    Vec2 size = rect.Size();
    (axis == EAxis::X ? size.x : size.y) = length;
    if (size != rect.Size()) rect.SetSize(size);
}

} // namespace Quillmont::Platform
