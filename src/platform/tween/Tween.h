#pragma once
#include "base/Callback.h"
#include "platform/math/Color.h"
#include "platform/math/Vector.h"
#include "platform/scene/Ref.h"
#include "platform/tween/Ease.h"
#include <cstring>
#include <functional>
#include <span>
#include <string>
#include <string_view>

namespace Quillmont::Platform {

enum class ELoopKind { Restart, BackAndForth };
enum class ETweenPass { Normal, Late };

/// A handle: copies name the same tween. Handles of ended tweens may still be asked, paused, killed and completed;
/// any other use of one throws.
///
/// A tween starts in the next tween pass, never inside the call that builds it, so that options and callbacks can
/// still be set; duration 0 completes in that pass. Its start value is read when it starts, its end value when it is
/// built. One built before the pass of a frame advances in that frame, one built during the pass from the next on.
/// The default ease is out-quad.
///
/// What is seen does not depend on the length of frames: whatever falls into one frame happens in time order, each
/// callback with the values of its own moment. A callback may kill, complete, pause or restart any tween, its own too.
class Tween {
public:
    Tween() = default;

    Tween& SetEase(Ease ease);
    /// Delay and loops are set before a tween joins a sequence.
    Tween& SetDelay(float seconds);
    /// -1 is endless. While a sequence runs back, the callbacks in it stay silent.
    Tween& SetLoops(int count, ELoopKind kind = ELoopKind::Restart);
    /// The end is counted from the start value.
    Tween& SetRelative(bool relative = true);
    /// Writes whole numbers.
    Tween& SetSnapping(bool snapping = true);
    Tween& SetUnscaled(bool unscaled = true);
    Tween& SetPass(ETweenPass pass);
    /// What Kill, Complete and the like by target reach. When it dies the tween ends, and nothing is written.
    Tween& SetTarget(Ref<Referable> target);
    /// Names the tween when a callback fails. With an `operation` it is also told to the log, once, that the target
    /// died under the tween; the text is kept until then as it is.
    Tween& SetDebugText(std::string_view text, const char* operation = nullptr);
    /// Off: a completed tween stays and can be restarted.
    Tween& SetAutoKill(bool autoKill);

    /// Setting one replaces the one set before.
    Tween& OnStart(Base::Action<> callback); ///< once, when the start value is read
    Tween& OnUpdate(Base::Action<> callback);
    Tween& OnLoop(Base::Action<> callback); ///< at the end of each loop, the last one too
    Tween& OnComplete(Base::Action<> callback);
    Tween& OnKill(Base::Action<> callback); ///< however it ends

    /// A tween in a sequence is played by the sequence: these four leave it alone.
    void Play();
    void Pause();
    void Restart(); ///< from the start values read the first time, its delay included
    /// Callbacks on the way forward run, those on the way back do not. It goes on from there as it did before, or with
    /// `andPlay` also when it was paused.
    void GoTo(float seconds, bool andPlay = false);

    /// Stops and calls nothing but OnKill.
    void Kill();
    /// Jumps to the end values and runs every pending callback in time order inside the call, nested ones too.
    /// An endless one finishes its running loop.
    void Complete();
    /// The running loop is the last one.
    void EndAfterLoop();

    bool IsActive() const; ///< not ended; a paused one is active
    bool IsPlaying() const;
    bool IsComplete() const; ///< nothing more will come of it by itself: it reached its end or was killed
    float Elapsed() const;   ///< in the running loop, without the delay
    float Duration() const;  ///< of one loop
    float ElapsedShare() const; ///< of the running loop; falls again in one that runs back
    explicit operator bool() const { return IsActive(); }
    bool operator==(const Tween&) const = default;

protected:
    friend class TweenEngine;
    explicit Tween(std::uint64_t id) : _id(id) {}
    std::uint64_t _id = 0;
};

/// Tweens and callbacks on one time line. Equal times run in the order inserted; a child killed or completed by its own
/// handle, or whose target died, leaves the sequence running. Trailing callbacks and intervals count in its length. Its
/// own ease bends the whole time line and is linear by default. Tweens that have ended already are passed over.
class Sequence : public Tween {
public:
    Sequence() = default;
    static Sequence Create();

    Sequence& Append(Tween tween);
    /// Beside whatever was placed last.
    Sequence& Join(Tween tween);
    Sequence& Insert(float seconds, Tween tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCallback(Base::Action<> callback);
    Sequence& InsertCallback(float seconds, Base::Action<> callback);

private:
    friend class TweenEngine;
    explicit Sequence(std::uint64_t id) : Tween(id) {}
};

class Transform;
class UiRect;

enum class EPathKind { Linear, CatmullRom, CubicBezier }; ///< Bezier points come as triples: end, control 1, control 2

struct PathOptions {
    EPathKind kind = EPathKind::Linear;
    int resolution = 10;  ///< steps a segment for even speed along the length
    bool local = false;
    float lookAhead = -1; ///< turns the object's x axis along the path, looking this share of it ahead; below 0 it does not
    float angleOffset = 0;
};

/// Which components of a value a tween writes; the others stay live.
enum ETweenAxes : std::uint8_t { AXIS_X = 1, AXIS_Y = 2, AXIS_Z = 4, AXIS_ALPHA = 8, AXIS_ALL = 15 };

/// How a tween reads and writes its value, as floats in a row.
struct TweenProperty {
    Referable* object = nullptr;
    void (*read)(Referable* object, const void* held, float* values) = nullptr;
    void (*write)(Referable* object, const void* held, const float* values) = nullptr;
    int size = 1;
    std::shared_ptr<const void> held;
};

class Tweens {
public:
    template<class T>
    using Getter = std::function<T()>;
    template<class T>
    using Setter = std::function<void(T)>;

    static Tween To(Getter<float> get, Setter<float> set, float end, float seconds);
    static Tween To(Getter<Vec2> get, Setter<Vec2> set, Vec2 end, float seconds);
    static Tween To(Getter<Vec3> get, Setter<Vec3> set, Vec3 end, float seconds);
    static Tween To(Getter<Color> get, Setter<Color> set, Color end, float seconds);

    /// What a component reads and writes by two operations, or a field of it, without anything on the heap:
    /// `Tweens::Property<&Camera::Size, &Camera::SetSize>(camera, 5, 0.3f)`.
    template<auto Get, auto Set = nullptr, class C>
    static Tween Property(C& target, std::remove_cvref_t<std::invoke_result_t<decltype(Get), C&>> end, float seconds,
                          int axes = AXIS_ALL);

    /// The alpha alone of whatever has one, or a colour.
    template<class C>
    static Tween Fade(C& target, float end, float seconds) {
        if constexpr (requires { &C::alpha; }) return Property<&C::alpha>(target, end, seconds);
        else return Property<&C::GetColor, &C::SetColor>(target, {1, 1, 1, end}, seconds, AXIS_ALPHA);
    }
    template<class C>
    static Tween Tint(C& target, Color end, float seconds) {
        return Property<&C::GetColor, &C::SetColor>(target, end, seconds);
    }

    static Tween Move(Transform& target, Vec3 end, float seconds);
    static Tween MoveX(Transform& target, float end, float seconds); ///< the other axes stay live
    static Tween MoveY(Transform& target, float end, float seconds);
    static Tween MoveZ(Transform& target, float end, float seconds);
    static Tween MoveLocal(Transform& target, Vec3 end, float seconds);
    static Tween MoveLocalX(Transform& target, float end, float seconds);
    static Tween MoveLocalY(Transform& target, float end, float seconds);
    static Tween MoveLocalZ(Transform& target, float end, float seconds);
    static Tween Scale(Transform& target, Vec3 end, float seconds);
    static Tween Scale(Transform& target, float end, float seconds);
    static Tween ScaleX(Transform& target, float end, float seconds);
    static Tween ScaleY(Transform& target, float end, float seconds);
    static Tween ScaleZ(Transform& target, float end, float seconds);
    /// The shortest way round, or by more than a full turn when `beyond360`. A relative one turns as far as it is told.
    static Tween RotateLocal(Transform& target, Vec3 end, float seconds, bool beyond360 = false);
    static Tween Rotate(Transform& target, Vec3 end, float seconds, bool beyond360 = false);
    static Tween MoveAnchored(UiRect& target, Vec2 end, float seconds);
    static Tween MoveAnchoredX(UiRect& target, float end, float seconds);
    static Tween MoveAnchoredY(UiRect& target, float end, float seconds);
    /// In jumps of that height; a relative sequence ends that far from its start.
    static Sequence JumpAnchored(UiRect& target, Vec2 end, float height, int jumps, float seconds, bool snapping = false);
    /// Of the size delta.
    static Tween Size(UiRect& target, Vec2 end, float seconds);
    /// From where the object then stands through the points, which are copied, at even speed.
    static Tween Path(Transform& target, std::span<const Vec3> points, float seconds, const PathOptions& options = {});
    /// Out and back, swinging `vibrato` times a second, by `elasticity` of the way to the other side. No tween when the
    /// duration is not above 0.
    static Tween PunchScale(Transform& target, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
    static Tween PunchPosition(Transform& target, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);

    /// On unscaled time unless told otherwise; a tween like any other: kill, pause or complete it early.
    static Sequence Delay(float seconds, Base::Action<> callback, bool unscaled = true);

    /// Tweens in sequences too; the sequences go on without them. Tells how many there were.
    static int KillTarget(const Referable& target, bool complete = false);
    static int CompleteTarget(const Referable& target);
    static bool IsTweening(const Referable& target);
    static void KillAll();
    static int ActiveCount(); ///< a sequence counts as one

    /// Advances all tweens of a pass; the frame calls it.
    static void RunPass(ETweenPass pass, float step, float unscaledStep);

private:
    static Tween Build(TweenProperty property, const float* end, float seconds, int axes);
};

template<auto Get, auto Set, class C>
Tween Tweens::Property(C& target, std::remove_cvref_t<std::invoke_result_t<decltype(Get), C&>> end, float seconds,
                       int axes) {
    using T = decltype(end);
    static_assert(std::is_trivially_copyable_v<T> && sizeof(T) % sizeof(float) == 0 && sizeof(T) <= 4 * sizeof(float));
    TweenProperty property;
    property.object = &target;
    property.size = sizeof(T) / sizeof(float);
    property.read = [](Referable* object, const void*, float* values) {
        const T value = std::invoke(Get, *static_cast<C*>(object));
        std::memcpy(values, &value, sizeof(T));
    };
    property.write = [](Referable* object, const void*, const float* values) {
        T value;
        std::memcpy(static_cast<void*>(&value), values, sizeof(T));
        if constexpr (std::is_member_object_pointer_v<decltype(Get)>) static_cast<C*>(object)->*Get = value;
        else (static_cast<C*>(object)->*Set)(value);
    };
    float values[4];
    std::memcpy(values, &end, sizeof(T));
    return Build(std::move(property), values, seconds, axes);
}

} // namespace Quillmont::Platform
