#include "platform/scene/Component.h"
#include "base/Log.h"
#include "platform/loop/RoutineRunner.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/SceneRunner.h"

namespace Quillmont::Platform {

const ComponentType& Component::StaticType() {
    static const auto type = ComponentType::Make<Component, Component>("Component", [](auto&) {});
    return type;
}

Transform& Component::GetTransform() const { return _owner->GetTransform(); }

void Component::SetEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    SceneRunner::Settle(*this);
}

bool Component::IsActiveAndEnabled() const { return _enabled && _owner->IsActiveInHierarchy(); }

RoutineHandle Component::StartRoutine(Routine routine) {
    if (!_destroyed) return RoutineRunner::Start(*this, std::move(routine));
    Base::Log::Error("a routine cannot start on a destroyed component: " + _owner->Name());
    return {};
}

void Component::StopRoutine(RoutineHandle routine) { RoutineRunner::Stop(routine); }

void Component::Destroy() { SceneRunner::Destroy(*this); }

void Component::WantFrames(bool frame, bool lateFrame) {
    if (frame == _wantsFrames && lateFrame == _wantsLateFrames) return;
    if (_live) SceneRunner::Unregister(*this);
    _wantsFrames = frame;
    _wantsLateFrames = lateFrame;
    if (_live) SceneRunner::Register(*this);
}

void Component::WantRectChanges() {
    if (_wantsRectChanges) return;
    if (_live) SceneRunner::Unregister(*this);
    _wantsRectChanges = true;
    if (_live) SceneRunner::Register(*this);
}

} // namespace Quillmont::Platform
