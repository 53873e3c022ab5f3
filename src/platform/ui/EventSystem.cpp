#include "platform/ui/EventSystem.h"
#include "platform/device/Screen.h"
#include "platform/draw/Canvas.h"
#include "platform/input/Input.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Phases.h"
#include "platform/ui/PointerEvents.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

/// How far a tap may wander, as a part of the screen's shorter side.
constexpr float TAP_RANGE = 0.015f;

struct Press {
    PointerEvent event;
    Ref<SceneObject> pressed, clicked, dragged;
    bool isDragging = false;
};

struct State {
    int awake = 0, enabled = 0;
    std::vector<Press> presses;
};

State& Shared() {
    static auto* state = new State;
    return *state;
}

Press* FindPress(int finger) {
    auto& presses = Shared().presses;
    const auto found = std::ranges::find(presses, finger, [](const Press& press) { return press.event.finger; });
    return found == presses.end() ? nullptr : &*found;
}

template<class Handler>
Handler* AsHandler(const Component& component) {
    return component.IsActiveAndEnabled() ? dynamic_cast<Handler*>(const_cast<Component*>(&component)) : nullptr;
}

/// The object itself or the nearest one above that answers to this kind of event.
template<class Handler>
SceneObject* HandlerOf(SceneObject* object) {
    for (Transform* at = object ? &object->GetTransform() : nullptr; at; at = at->Parent())
        for (const auto& component : at->Owner().Components())
            if (AsHandler<Handler>(*component)) return &at->Owner();
    return nullptr;
}

template<class Handler>
void Send(Ref<SceneObject> to, void (Handler::*callback)(const PointerEvent&), const PointerEvent& event) {
    if (!to) return;
    std::vector<Ref<Component>> components;
    for (const auto& component : to->Components()) components.emplace_back(*component);
    for (const Ref<Component>& component : components) {
        if (!component) continue;
        if (Handler* handler = AsHandler<Handler>(*component))
            Loop::Guard("touch of " + component->Owner().Name(), [&] { (handler->*callback)(event); });
    }
}

/// Notes where the pointer is and what lies there.
void Aim(PointerEvent& event, Vec2 position) {
    const auto hit = TouchHits::Front(position);
    event.movement = position - event.position;
    event.position = position;
    event.over = hit ? hit->object : nullptr;
    if (hit) {
        event.world = hit->world;
        event.camera = hit->camera;
    } else if (event.camera) {
        event.world = event.camera->ScreenToWorld({position, event.camera->WorldToScreen(event.world).z});
    }
}

void Down(const InputEvent& input) {
    if (FindPress(input.finger)) return;
    Press press;
    press.event.finger = input.finger;
    press.event.position = press.event.start = input.position;
    Aim(press.event, input.position);
    SceneObject* hit = press.event.over.TryGet();
    press.pressed = HandlerOf<IPressHandler>(hit);
    press.clicked = HandlerOf<IClickHandler>(hit);
    press.dragged = HandlerOf<IDragHandler>(hit);
    Shared().presses.push_back(press);
    Send(press.pressed, &IPressHandler::OnPointerDown, press.event);
}

void Move(const InputEvent& input) {
    Press* press = FindPress(input.finger);
    if (!press || (!press->dragged && !press->pressed && !press->clicked)) return;
    Aim(press->event, input.position);
    if (!press->dragged) return;
    const Vec2 screen = Screen::Size();
    const bool begins =
        !press->isDragging && (input.position - press->event.start).Length() > TAP_RANGE * std::min(screen.x, screen.y);
    if (!begins && !press->isDragging) return;
    const Press now = *press; // callbacks may end it
    if (begins) {
        press->isDragging = true;
        press->clicked = nullptr;
        if (now.pressed != now.dragged) {
            press->pressed = nullptr;
            Send(now.pressed, &IPressHandler::OnPointerUp, now.event);
        }
        Send(now.dragged, &IDragHandler::OnBeginDrag, now.event);
    }
    Send(now.dragged, &IDragHandler::OnDrag, now.event);
}

void Up(int finger, Vec2 position, bool isCancelled) {
    Press* found = FindPress(finger);
    if (!found) return;
    Press press = *found;
    std::erase_if(Shared().presses, [finger](const Press& p) { return p.event.finger == finger; });
    Aim(press.event, position);
    const bool isClick =
        !isCancelled && press.clicked && HandlerOf<IClickHandler>(press.event.over.TryGet()) == press.clicked.TryGet();
    Send(press.pressed, &IPressHandler::OnPointerUp, press.event);
    if (isClick && press.clicked && CanvasGroup::Around(*press.clicked).interactable)
        Send(press.clicked, &IClickHandler::OnPointerClick, press.event);
    if (press.isDragging) Send(press.dragged, &IDragHandler::OnEndDrag, press.event);
}

void CancelAll() {
    while (!Shared().presses.empty()) {
        const PointerEvent event = Shared().presses.back().event;
        Up(event.finger, event.position, true);
    }
}

/// Several moves within a frame are one.
bool IsFollowedByMove(std::span<const InputEvent> rest, int finger) {
    for (const InputEvent& event : rest)
        if (event.finger == finger && event.kind <= InputEvent::EKind::Cancel)
            return event.kind == InputEvent::EKind::Move;
    return false;
}

} // namespace

DECLARE_COMPONENT(EventSystem, Component) {}

bool EventSystem::IsOn() { return Shared().awake == 0 || Shared().enabled > 0; }

void EventSystem::OnAwake() { ++Shared().awake; }
void EventSystem::OnDestroyed() { --Shared().awake; }
void EventSystem::OnEnabled() { ++Shared().enabled; }
void EventSystem::OnDisabled() { --Shared().enabled; }

void Phases::SendTouches() {
    const auto events = Input::Events();
    for (std::size_t i = 0; i < events.size(); ++i) {
        if (!EventSystem::IsOn()) break;
        const InputEvent& event = events[i];
        if (event.button != 0) continue;
        using enum InputEvent::EKind;
        if (event.kind == Down) Platform::Down(event);
        else if (event.kind == Up || event.kind == Cancel)
            Platform::Up(event.finger, event.position, event.kind == Cancel);
        else if (event.kind == Move && !IsFollowedByMove(events.subspan(i + 1), event.finger)) Platform::Move(event);
    }
    if (!EventSystem::IsOn()) CancelAll();
}

} // namespace Quillmont::Platform
