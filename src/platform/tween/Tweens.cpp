/*
 * Builds tweens for transforms, rects and accessors given by the caller, and ends or completes
 * them by target. What a tween changes is wrapped in a TweenProperty, and Build gives it a node in
 * the one engine; punches, turns and paths then change the motion of that node before the handle
 * goes out. Handles name nodes by id, so a node is looked up again through Find or Need rather
 * than kept. The two functions in Phases move the tweens, one pass each, with the scaled and the
 * unscaled step.
 */
#include "platform/animation/AnimatorRunner.h"
#include "platform/loop/Phases.h"
#include "platform/loop/Time.h"
#include "platform/scene/Transform.h"
#include "platform/tween/TweenEngine.h"

namespace Quillmont::Platform {

namespace {

TweenEngine& Engine() { return TweenEngine::Get(); }

// Keeps both functions behind one shared pointer; only a read and write made with the same T may
// cast it back.
template<class T>
struct Accessors {
    Tweens::Getter<T> get;
    Tweens::Setter<T> set;
};

template<class T>
TweenProperty MakeProperty(Tweens::Getter<T> get, Tweens::Setter<T> set) {
    TweenProperty property;
    property.held = std::make_shared<Accessors<T>>(Accessors<T>{std::move(get), std::move(set)});
    // Counts the floats in T, 3 for a Vec3. T has to be nothing but floats, and at most four, as
    // Write holds its values in an array of four.
    property.size = sizeof(T) / sizeof(float);
    property.read = [](Referable*, const void* held, float* values) {
        const T value = static_cast<const Accessors<T>*>(held)->get();
        std::memcpy(values, &value, sizeof(T));
    };
    property.write = [](Referable*, const void* held, const float* values) {
        T value;
        std::memcpy(static_cast<void*>(&value), values, sizeof(T));
        static_cast<const Accessors<T>*>(held)->set(value);
    };
    return property;
}

template<auto Get, auto Set, class C>
Tween OneAxis(C& target, float end, float seconds, int axis) {
    using T = std::remove_cvref_t<std::invoke_result_t<decltype(Get), C&>>;
    // Only the coordinate named by axis is filled in. The others are no end values, since axis
    // goes along as the mask of what may change.
    T all;
    (axis == AXIS_X ? all.x : all.y) = end;
    // A Vec2 has no z, so this must not even be compiled for it.
    if constexpr (std::is_same_v<T, Vec3>)
        if (axis == AXIS_Z) all.z = end;
    return Tweens::Property<Get, Set>(target, all, seconds, axis);
}

constexpr auto MoveOneAxis = OneAxis<&Transform::Position, &Transform::SetPosition, Transform>;
constexpr auto MoveLocalOneAxis = OneAxis<&Transform::LocalPosition, &Transform::SetLocalPosition, Transform>;
constexpr auto ScaleOneAxis = OneAxis<&Transform::LocalScale, &Transform::SetLocalScale, Transform>;
constexpr auto MoveAnchoredOneAxis = OneAxis<&UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition, UiRect>;

Tween SetTurning(Tween tween, bool beyond360) {
    // Otherwise the motion stays Straight and the numbers are walked as given, so 0 to 720 makes
    // two full turns.
    if (!beyond360) Engine().Need(tween).motion = TweenNode::EMotion::Angles;
    return tween;
}

Tween SetPunching(Tween tween, float seconds, int vibrato, float elasticity) {
    TweenNode& node = Engine().Need(tween);
    // From here on Write takes the end values as the height of the swing around the start.
    node.motion = TweenNode::EMotion::Punch;
    node.ease = EEase::Linear;
    // A vibrato of 10 over 0.5 seconds gives 5 - 1 = 4 half waves. With 0 the sine would stay at 0
    // and nothing would move, hence at least 1.
    node.swings = std::max(1, static_cast<int>(static_cast<float>(vibrato) * seconds) - 1);
    node.elasticity = elasticity;
    return tween;
}

template<bool IS_LOCAL>
void ReadPlace(Referable* object, const void*, float* values) {
    const auto& transform = *static_cast<Transform*>(object);
    const Vec3 place = IS_LOCAL ? transform.LocalPosition() : transform.Position();
    values[0] = place.x, values[1] = place.y, values[2] = place.z;
}

template<bool IS_LOCAL, bool TURNS>
void WritePlace(Referable* object, const void*, const float* values) {
    auto& transform = *static_cast<Transform*>(object);
    const Vec3 place{values[0], values[1], values[2]};
    if (IS_LOCAL) transform.SetLocalPosition(place);
    else transform.SetPosition(place);
    if (!TURNS) return;
    // Only z follows the path; x and y are written back as read.
    const Vec3 angles = IS_LOCAL ? transform.LocalAngles() : transform.Angles();
    const Vec3 turned{angles.x, angles.y, values[3]};
    if (IS_LOCAL) transform.SetLocalAngles(turned);
    else transform.SetAngles(turned);
}

template<bool IS_LOCAL>
TweenProperty PathProperty(Transform& target, bool turns) {
    TweenProperty property;
    property.object = &target;
    // A fourth value is what makes Write ask the path for an angle.
    property.size = turns ? 4 : 3;
    property.read = ReadPlace<IS_LOCAL>;
    property.write = turns ? WritePlace<IS_LOCAL, true> : WritePlace<IS_LOCAL, false>;
    return property;
}

} // namespace

namespace Phases {

void AdvanceTweens() { Tweens::RunPass(ETweenPass::Normal, Time::Step(), Time::UnscaledStep()); }

void AdvanceLateTweens() {
    AnimatorRunner::ShowNewcomers(); // late tweens win over them too
    Tweens::RunPass(ETweenPass::Late, Time::Step(), Time::UnscaledStep());
}

} // namespace Phases

Tween Tweens::Build(TweenProperty property, const float* end, float seconds, int axes) {
    TweenNode& node = Engine().Create(TweenNode::EMotion::Straight, seconds);
    node.axes = static_cast<std::uint8_t>(axes);
    // Reads property.size floats, so end must point at as many; the node has room for four.
    std::copy_n(end, property.size, node.to);
    // The object is also the first target, so KillTarget and IsTweening find the tween. One built
    // from a getter and a setter has no object and gets no target here.
    if (property.object) {
        node.object = property.object;
        Engine().SetTarget(node, property.object);
    }
    node.property = std::move(property);
    return TweenEngine::Handle(node);
}

Tween Tweens::To(Getter<float> get, Setter<float> set, float end, float seconds) {
    return Build(MakeProperty(std::move(get), std::move(set)), &end, seconds, AXIS_ALL);
}

Tween Tweens::To(Getter<Vec2> get, Setter<Vec2> set, Vec2 end, float seconds) {
    // Build reads on from x, which relies on the coordinates lying next to each other as floats.
    return Build(MakeProperty(std::move(get), std::move(set)), &end.x, seconds, AXIS_ALL);
}

Tween Tweens::To(Getter<Vec3> get, Setter<Vec3> set, Vec3 end, float seconds) {
    return Build(MakeProperty(std::move(get), std::move(set)), &end.x, seconds, AXIS_ALL);
}

Tween Tweens::To(Getter<Color> get, Setter<Color> set, Color end, float seconds) {
    return Build(MakeProperty(std::move(get), std::move(set)), &end.r, seconds, AXIS_ALL);
}

Tween Tweens::Move(Transform& target, Vec3 end, float seconds) {
    return Property<&Transform::Position, &Transform::SetPosition>(target, end, seconds);
}
Tween Tweens::MoveX(Transform& target, float end, float seconds) { return MoveOneAxis(target, end, seconds, AXIS_X); }
Tween Tweens::MoveY(Transform& target, float end, float seconds) { return MoveOneAxis(target, end, seconds, AXIS_Y); }
Tween Tweens::MoveZ(Transform& target, float end, float seconds) { return MoveOneAxis(target, end, seconds, AXIS_Z); }

Tween Tweens::MoveLocal(Transform& target, Vec3 end, float seconds) {
    return Property<&Transform::LocalPosition, &Transform::SetLocalPosition>(target, end, seconds);
}
Tween Tweens::MoveLocalX(Transform& target, float end, float seconds) {
    return MoveLocalOneAxis(target, end, seconds, AXIS_X);
}
Tween Tweens::MoveLocalY(Transform& target, float end, float seconds) {
    return MoveLocalOneAxis(target, end, seconds, AXIS_Y);
}
Tween Tweens::MoveLocalZ(Transform& target, float end, float seconds) {
    return MoveLocalOneAxis(target, end, seconds, AXIS_Z);
}

Tween Tweens::Scale(Transform& target, Vec3 end, float seconds) {
    return Property<&Transform::LocalScale, &Transform::SetLocalScale>(target, end, seconds);
}
Tween Tweens::Scale(Transform& target, float end, float seconds) { return Scale(target, Vec3{end, end, end}, seconds); }
Tween Tweens::ScaleX(Transform& target, float end, float seconds) { return ScaleOneAxis(target, end, seconds, AXIS_X); }
Tween Tweens::ScaleY(Transform& target, float end, float seconds) { return ScaleOneAxis(target, end, seconds, AXIS_Y); }
Tween Tweens::ScaleZ(Transform& target, float end, float seconds) { return ScaleOneAxis(target, end, seconds, AXIS_Z); }

Tween Tweens::RotateLocal(Transform& target, Vec3 end, float seconds, bool beyond360) {
    return SetTurning(Property<&Transform::LocalAngles, &Transform::SetLocalAngles>(target, end, seconds), beyond360);
}
Tween Tweens::Rotate(Transform& target, Vec3 end, float seconds, bool beyond360) {
    return SetTurning(Property<&Transform::Angles, &Transform::SetAngles>(target, end, seconds), beyond360);
}

Tween Tweens::MoveAnchored(UiRect& target, Vec2 end, float seconds) {
    return Property<&UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition>(target, end, seconds);
}
Tween Tweens::MoveAnchoredX(UiRect& target, float end, float seconds) {
    return MoveAnchoredOneAxis(target, end, seconds, AXIS_X);
}
Tween Tweens::MoveAnchoredY(UiRect& target, float end, float seconds) {
    return MoveAnchoredOneAxis(target, end, seconds, AXIS_Y);
}
Tween Tweens::Size(UiRect& target, Vec2 end, float seconds) {
    return Property<&UiRect::SizeDelta, &UiRect::SetSizeDelta>(target, end, seconds);
}

Sequence Tweens::JumpAnchored(UiRect& target, Vec2 end, float height, int jumps, float seconds, bool snapping) {
    struct Jump {
        float start = 0, climb = 0, height = 0;
    };
    // The height of the hop is tweened into this state instead of the rect, because y is made of
    // two movements that OnUpdate adds up.
    const auto state = std::make_shared<Jump>();
    const Ref<UiRect> rect = target;
    // Each jump is a way up and a way down: 2 jumps in 1 second are 4 loops of 0.25 seconds, every
    // other one run back.
    const int ways = 2 * std::max(jumps, 1);
    Tween hops = To([state] { return state->height; }, [state](float now) { state->height = now; }, height,
                    seconds / static_cast<float>(ways));
    hops.SetSnapping(snapping).SetLoops(ways, ELoopKind::BackAndForth);
    Tween way = MoveAnchoredX(target, end.x, seconds);
    way.SetEase(EEase::Linear).SetSnapping(snapping);

    Sequence jump = Sequence::Create();
    jump.Append(way).Join(hops).SetTarget(target).SetEase(EEase::OutQuad);
    jump.OnStart([state, rect, jump, end] {
        // Taken when the jump starts, not when it is built, so a move in between counts.
        state->start = rect->AnchoredPosition().y;
        // A relative jump climbs by end.y itself; otherwise a start of 40 and an end of 100 make a
        // climb of 60.
        state->climb = Engine().Need(jump).relative ? end.y : end.y - state->start;
    });
    jump.OnUpdate([state, rect, jump] {
        // The climb follows the same curve as the sequence: half way through, OutQuad gives 0.75,
        // so of 60 it has climbed 45. Below, x stays as the other tween set it.
        const float climbed = state->climb * Ease(EEase::OutQuad).At(jump.ElapsedShare());
        rect->SetAnchoredPosition({rect->AnchoredPosition().x, state->start + state->height + climbed});
    });
    return jump;
}

Tween Tweens::Path(Transform& target, std::span<const Vec3> points, float seconds, const PathOptions& options) {
    // Made before the node, since it throws on unusable points and would otherwise leave a
    // half-built tween in the engine.
    auto path = std::make_unique<TweenPath>(points, options);
    // A look ahead of 0 still turns, as AngleAt then uses its smallest one; a negative value
    // leaves the angles alone.
    const bool turns = options.lookAhead >= 0;
    // Write takes no end values for a path, but Build copies up to four.
    const float unused[4] = {};
    const Tween tween = Build(options.local ? PathProperty<true>(target, turns) : PathProperty<false>(target, turns),
                              unused, seconds, AXIS_ALL);
    TweenNode& node = Engine().Need(tween);
    node.motion = TweenNode::EMotion::Path;
    node.path = std::move(path);
    return tween;
}

Tween Tweens::PunchScale(Transform& target, Vec3 punch, float seconds, int vibrato, float elasticity) {
    // Written this way round it also catches NaN. No tween is built, and the caller gets a default
    // handle.
    if (!(seconds > 0)) return {};
    return SetPunching(Scale(target, punch, seconds), seconds, vibrato, elasticity);
}

Tween Tweens::PunchPosition(Transform& target, Vec3 punch, float seconds, int vibrato, float elasticity) {
    if (!(seconds > 0)) return {};
    return SetPunching(MoveLocal(target, punch, seconds), seconds, vibrato, elasticity);
}

Sequence Tweens::Delay(float seconds, Base::Action<> callback, bool unscaled) {
    Sequence delay = Sequence::Create();
    // The interval is all there is in it; the callback waits for the sequence to complete.
    delay.AppendInterval(seconds).OnComplete(std::move(callback)).SetUnscaled(unscaled);
    return delay;
}

int Tweens::KillTarget(const Referable& target, bool complete) {
    // Ids instead of nodes, because a callback may end other tweens of the list meanwhile.
    const std::vector<std::uint64_t> all = Engine().ListTargeted(&target);
    for (const std::uint64_t id : all) {
        if (TweenNode* node = complete ? Engine().Find(id) : nullptr) Engine().Complete(*node);
        // Complete may have ended it already, so it is looked up anew; what is still there ends
        // here.
        if (TweenNode* node = Engine().Find(id)) Engine().End(*node);
    }
    // Counts what was listed at the beginning, even if a callback ended some of it first.
    return static_cast<int>(all.size());
}

int Tweens::CompleteTarget(const Referable& target) {
    const std::vector<std::uint64_t> all = Engine().ListTargeted(&target);
    for (const std::uint64_t id : all)
        if (TweenNode* node = Engine().Find(id)) Engine().Complete(*node);
    return static_cast<int>(all.size());
}

bool Tweens::IsTweening(const Referable& target) { return Engine().HasTarget(target); }

void Tweens::KillAll() {
    // The list is taken once, so what a callback builds meanwhile is not in it and is left alone.
    for (const std::uint64_t id : Engine().ListTargeted(nullptr))
        if (TweenNode* node = Engine().Find(id)) Engine().End(*node);
}

int Tweens::ActiveCount() { return Engine().CountActive(); }

void Tweens::RunPass(ETweenPass pass, float step, float unscaledStep) { Engine().RunPass(pass, step, unscaledStep); }

} // namespace Quillmont::Platform
