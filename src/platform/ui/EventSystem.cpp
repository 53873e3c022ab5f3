/*
 * Carries each finger from its first touch to its end and sends the matching callbacks to scene
 * objects. Down looks up who answers and stores a Press; Move and Up find it again by finger, and
 * Up removes it. RouteAll feeds in the events of a frame in order and cancels open presses when
 * the system is off. Callbacks may change objects, components and the list of presses, so the code
 * works on copies and weak references while it sends.
 */
#include "platform/ui/EventSystem.h"
#include "platform/draw/Canvas.h"
#include "platform/input/Gestures.h"
#include "platform/input/HitArea.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Phases.h"
#include "platform/ui/PointerEvents.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

/// Who answers to a finger, until it is gone or was switched off.
class Answerer {
public:
    // Remembers how often the object had been switched off by now. Switched off and on again, it
    // has a higher count and no longer answers, though it is active.
    Answerer(SceneObject* object = nullptr) : _object(object), _timesOff(object ? object->TimesSwitchedOff() : 0) {}
    SceneObject* TryGet() const {
        SceneObject* object = _object.TryGet();
        return object && object->TimesSwitchedOff() == _timesOff ? object : nullptr;
    }
    explicit operator bool() const { return TryGet() != nullptr; }
    // Two that have nobody left are equal too.
    bool operator==(const Answerer& other) const { return TryGet() == other.TryGet(); }

private:
    Ref<SceneObject> _object;
    std::uint32_t _timesOff;
};

// One finger that is down. The three answerers may be different objects: on a button inside a
// scrolling area, the button is pressed and clicked while the area is dragged.
struct Press {
    PointerEvent event;
    Answerer pressed, clicked, dragged;
    bool isDragging = false;
};

struct State {
    int awake = 0, enabled = 0;
    std::vector<Press> presses;
    std::vector<std::vector<Ref<Component>>> spareLists; ///< reused, since a drag sends something in every frame
};

State& Shared() {
    // Never freed, so components destroyed late at exit can still count themselves out.
    static auto* state = new State;
    return *state;
}

// The pointer leads into the vector and is stale as soon as a press is added or removed.
Press* FindPress(int finger) {
    auto& presses = Shared().presses;
    const auto found = std::ranges::find(presses, finger, [](const Press& press) { return press.event.finger; });
    return found == presses.end() ? nullptr : &*found;
}

template<class Handler>
Handler* AsHandler(const Component& component) {
    // Disabled components do not answer, so the search goes on above them.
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

template<class Call>
void Deliver(const Component& component, Call call) {
    // A throwing handler is logged and the remaining ones still get their call.
    try {
        call();
    } catch (...) {
        Loop::LogFault("touch of " + component.Owner().Name());
    }
}

template<class Handler, class... More>
void Send(const Answerer& to, void (Handler::*callback)(const PointerEvent&, More...), const PointerEvent& event,
          More... more) {
    const SceneObject* object = to.TryGet();
    if (!object) return;
    auto& spare = Shared().spareLists;
    // The components are copied as references, since a handler may add or destroy some. The list
    // is taken out of the spares while in use, so a Send nested in a callback gets another one.
    std::vector<Ref<Component>> components;
    if (!spare.empty()) {
        components = std::move(spare.back());
        spare.pop_back();
    }
    for (const auto& component : object->Components()) components.emplace_back(*component);
    for (const Ref<Component>& component : components) {
        if (!component) continue;
        // Asked just before each call: a component that an earlier handler disabled is left out.
        if (Handler* handler = AsHandler<Handler>(*component))
            Deliver(*component, [&] { (handler->*callback)(event, more...); });
    }
    components.clear();
    spare.push_back(std::move(components));
}

/// Notes where the pointer is and what lies there: of the user interface, else of the scene. Tells whether it was the
/// user interface.
bool Aim(PointerEvent& event, Vec2 position) {
    // Must come before the position is overwritten.
    event.movement = position - event.position;
    event.position = position;
    event.over = nullptr;
    Camera* seenBy = nullptr;
    Vec3 world;
    const auto graphic = TouchHits::Front(position);
    if (graphic) {
        event.over = graphic->object;
        seenBy = graphic->camera;
        world = graphic->world;
    } else if (const auto hit = SceneTouches::Front(position)) {
        event.over = hit->area->Owner();
        seenBy = hit->camera;
        world = hit->world;
    }
    // Another camera's world may lie elsewhere: what is dragged goes on in its own.
    if (seenBy && (!event.camera || event.camera == Ref<Camera>(seenBy))) {
        event.camera = seenBy;
        event.world = world;
    } else if (event.camera) {
        // Keeps the depth of the last world point, so a dragged thing moves parallel to the
        // screen.
        event.world = event.camera->ScreenToWorld({position, event.camera->WorldToScreen(event.world).z});
    }
    return graphic.has_value();
}

void Down(const Press& aimed) {
    Press press = aimed;
    SceneObject* hit = press.event.over.TryGet();
    press.pressed = HandlerOf<IPressHandler>(hit);
    press.clicked = HandlerOf<IClickHandler>(hit);
    press.dragged = HandlerOf<IDragHandler>(hit);
    // Stored before anything is sent, so a cancel from within a callback finds it; the sends use
    // the local copy.
    Shared().presses.push_back(press);
    Send(press.dragged, &IDragHandler::OnBeforeDrag, press.event);
    Send(press.pressed, &IPressHandler::OnPointerDown, press.event);
}

void Move(const InputEvent& input) {
    Press* press = FindPress(input.finger);
    if (!press || !press->dragged) return;
    Aim(press->event, input.position);
    // Measured from where the finger went down, so many small moves add up to a drag.
    const bool begins = !press->isDragging && (input.position - press->event.start).Length() > Input::TapRange();
    if (!begins && !press->isDragging) return;
    const Press now = *press; // callbacks may end it
    if (begins) {
        // All changes to the stored press come before the first Send, after which the pointer may
        // be stale.
        press->isDragging = true;
        press->clicked = nullptr;
        if (now.pressed != now.dragged) {
            // The pressed object gets its release now and is cleared, so Up does not send it a
            // second one. If it is also the dragged one, it stays pressed until the finger lifts.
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
    // Removed before the callbacks run, so none of them can end the same press twice; CancelAll
    // also relies on this to finish.
    std::erase_if(Shared().presses, [finger](const Press& p) { return p.event.finger == finger; });
    if (!press.pressed && !press.clicked && !press.dragged) return;
    Aim(press.event, position);
    // The release must lie over the same click handler, but not over the same graphic: a press on
    // a button's label and a release on its edge is a click.
    const bool isClick =
        !isCancelled && press.clicked && HandlerOf<IClickHandler>(press.event.over.TryGet()) == press.clicked.TryGet();
    Send(press.pressed, &IPressHandler::OnPointerUp, press.event);
    // Asked again, since OnPointerUp may have switched the object off or destroyed it.
    if (isClick && press.clicked && CanvasGroup::Around(*press.clicked.TryGet()).interactable)
        Send(press.clicked, &IClickHandler::OnPointerClick, press.event);
    if (press.isDragging) Send(press.dragged, &IDragHandler::OnEndDrag, press.event);
}

void Wheel(float steps) {
    PointerEvent event;
    // Both are set before Aim, so the movement comes out as zero.
    event.position = event.start = Input::PointerPosition();
    Aim(event, event.position);
    Send(HandlerOf<IWheelHandler>(event.over.TryGet()), &IWheelHandler::OnWheel, event, steps);
}

void CancelAll() {
    while (!Shared().presses.empty()) {
        const PointerEvent event = Shared().presses.back().event;
        Up(event.finger, event.position, true);
    }
}

/// Several moves within a frame are one.
bool IsFollowedByMove(std::span<const InputEvent> rest, int finger) {
    // The finger's next touch event decides: of Move, Move, Up the first move is skipped and the
    // second is sent, so the release follows the latest position.
    for (const InputEvent& event : rest)
        if (event.finger == finger && event.kind <= InputEvent::EKind::Cancel)
            return event.kind == InputEvent::EKind::Move;
    return false;
}

} // namespace

DECLARE_COMPONENT(EventSystem, Component) {}

// Without any awake system touches are on; otherwise at least one must be enabled.
bool EventSystem::IsOn() { return Shared().awake == 0 || Shared().enabled > 0; }

SceneObject* EventSystem::GetHovered() {
    const auto hit = Input::HasPointer() ? TouchHits::Front(Input::PointerPosition()) : std::nullopt;
    return hit ? hit->object : nullptr;
}

std::vector<SceneObject*> EventSystem::GetAllHovered() {
    std::vector<SceneObject*> objects;
    SceneObject* hovered = GetHovered();
    for (Transform* at = hovered ? &hovered->GetTransform() : nullptr; at; at = at->Parent())
        objects.push_back(&at->Owner());
    return objects;
}

void EventSystem::OnAwake() { ++Shared().awake; }
void EventSystem::OnDestroyed() { --Shared().awake; }
void EventSystem::OnEnabled() { ++Shared().enabled; }
void EventSystem::OnDisabled() { --Shared().enabled; }

/// Fingers first, then what lies below them.
void EventSystem::Route(const InputEvent& event, std::span<const InputEvent> rest) {
    using enum InputEvent::EKind;
    Press press;
    press.event.finger = event.finger;
    press.event.position = press.event.start = event.position;
    const bool begins = event.kind == Down && IsOn();
    if (begins) Platform::Up(event.finger, event.position, true); // its end was lost
    if (begins && Aim(press.event, event.position)) Input::MarkOverUi(event);
    // Gestures hear of the event even while the system is off, and after a touch on the user
    // interface has been marked.
    Gestures::Tell(event);
    // Asked a second time, because what Gestures sets off may have switched the system.
    if (!IsOn()) return;
    if (begins) Platform::Down(press);
    else if (event.kind == Up || event.kind == Cancel) Platform::Up(event.finger, event.position, event.kind == Cancel);
    else if (event.kind == Move && !IsFollowedByMove(rest, event.finger)) Platform::Move(event);
}

void EventSystem::RouteAll() {
    const auto events = Input::Events();
    for (std::size_t i = 0; i < events.size(); ++i) {
        if (events[i].kind == InputEvent::EKind::Wheel && IsOn()) Wheel(events[i].wheel);
        else if (events[i].kind <= InputEvent::EKind::Cancel && events[i].button == 0)
            Route(events[i], events.subspan(i + 1));
    }
    // Ends what was held when the system went off, even if no event came in this frame.
    if (!IsOn()) CancelAll();
    Gestures::TellFrame();
}

void Phases::SendTouches() { EventSystem::RouteAll(); }

} // namespace Quillmont::Platform
