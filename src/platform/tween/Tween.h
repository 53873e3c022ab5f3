#pragma once
#include "base/Callback.h"
#include "platform/math/Color.h"
#include "platform/math/Vector.h"
#include "platform/scene/Ref.h"
#include "platform/tween/Ease.h"
#include <span>
#include <string>

namespace Quillmont::Platform {

enum class ELoopKind { Restart, BackAndForth };
enum class ETweenPass { Normal, Late };

/// A handle: copies name the same tween. Handles of ended tweens may still be asked, killed and completed.
///
/// A tween starts in the next tween pass, never inside the call that builds it, so that options and callbacks can
/// still be set; duration 0 completes in that pass. Its start value is read when it starts, its end value when it is
/// built. One built before the pass of a frame advances in that frame. The default ease is out-quad.
class Tween {
public:
    Tween() = default;

    Tween& SetEase(Ease ease);
    Tween& SetDelay(float seconds);
    /// -1 is endless.
    Tween& SetLoops(int count, ELoopKind kind = ELoopKind::Restart);
    Tween& SetRelative(bool relative = true);
    Tween& SetSnapping(bool snapping = true);
    Tween& SetUnscaled(bool unscaled = true);
    Tween& SetPass(ETweenPass pass);
    /// What Kill, Complete and the like by target reach. When it dies the tween ends, and nothing is written.
    Tween& SetTarget(Ref<Referable> target);
    /// Named in the log when the target died or a callback failed.
    Tween& SetDebugText(std::string text);
    /// Off: a completed tween stays and can be restarted.
    Tween& SetAutoKill(bool autoKill);

    /// Setting one replaces the one set before.
    Tween& OnStart(Base::Action<> callback);
    Tween& OnUpdate(Base::Action<> callback);
    Tween& OnLoop(Base::Action<> callback);
    Tween& OnComplete(Base::Action<> callback);
    Tween& OnKill(Base::Action<> callback); ///< however it ends

    void Play();
    void Pause();
    void Restart();
    /// Stops and calls nothing but OnKill.
    void Kill();
    /// Jumps to the end values and runs every pending callback in time order inside the call, nested ones too.
    /// An endless one finishes its running loop.
    void Complete();
    void GoTo(float seconds, bool andPlay = false);

    bool IsActive() const; ///< not ended; a paused one is active
    bool IsPlaying() const;
    bool IsComplete() const;
    float Elapsed() const;  ///< in the running loop, without the delay
    float Duration() const; ///< of one loop
    float ElapsedShare() const;
    explicit operator bool() const { return IsActive(); }
    bool operator==(const Tween&) const = default;

protected:
    friend class TweenEngine;
    friend class Tweens;
    explicit Tween(std::uint64_t id) : _id(id) {}
    std::uint64_t _id = 0;
};

/// Tweens and callbacks on one time line. Equal times run in the order inserted; a child completed by its own handle
/// leaves the sequence running. Trailing callbacks and intervals count in its length.
class Sequence : public Tween {
public:
    Sequence() = default;
    static Sequence Create();

    Sequence& Append(Tween tween);
    /// Beside the tween appended last.
    Sequence& Join(Tween tween);
    Sequence& Insert(float seconds, Tween tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCallback(Base::Action<> callback);
    Sequence& InsertCallback(float seconds, Base::Action<> callback);

private:
    explicit Sequence(std::uint64_t id) : Tween(id) {}
};

class Transform;
class UiRect;

enum class EPathKind { Linear, CatmullRom, CubicBezier }; ///< Bezier points come as triples: end, control 1, control 2

struct PathOptions {
    EPathKind kind = EPathKind::Linear;
    int resolution = 10;    ///< steps a segment for even speed along the length
    bool local = false;
    float lookAhead = -1;   ///< turns the object along the path, looking this share of it ahead; below 0 it does not turn
    float angleOffset = 0;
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

    static Tween Move(Transform& target, Vec3 end, float seconds);
    static Tween MoveLocal(Transform& target, Vec3 end, float seconds);
    static Tween MoveLocalX(Transform& target, float end, float seconds); ///< the other axes stay live
    static Tween MoveLocalY(Transform& target, float end, float seconds);
    static Tween Scale(Transform& target, Vec3 end, float seconds);
    static Tween Scale(Transform& target, float end, float seconds);
    static Tween ScaleX(Transform& target, float end, float seconds);
    static Tween ScaleY(Transform& target, float end, float seconds);
    /// The shortest way round, or by more than a full turn when `beyond360`.
    static Tween RotateLocal(Transform& target, Vec3 end, float seconds, bool beyond360 = false);
    static Tween Rotate(Transform& target, Vec3 end, float seconds, bool beyond360 = false);
    static Tween MoveAnchored(UiRect& target, Vec2 end, float seconds);
    static Tween Size(UiRect& target, Vec2 end, float seconds);
    /// Points are copied.
    static Tween Path(Transform& target, std::span<const Vec3> points, float seconds, const PathOptions& options = {});
    static Tween PunchScale(Transform& target, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
    static Tween PunchPosition(Transform& target, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
    static Tween ShakePosition(Transform& target, Vec3 strength, float seconds, int vibrato = 10);

    /// On unscaled time unless told otherwise; a tween like any other: kill, pause or complete it early.
    static Sequence Delay(float seconds, Base::Action<> callback, bool unscaled = true);

    static int KillTarget(const Referable& target, bool complete = false);
    static int CompleteTarget(const Referable& target);
    static bool IsTweening(const Referable& target);
    static void KillAll();
    static int ActiveCount();
};

} // namespace Quillmont::Platform
