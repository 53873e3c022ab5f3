#pragma once
#include "platform/tween/Tween.h"
#include "platform/tween/TweenPath.h"
#include <vector>

namespace Quillmont::Platform {

/// One tween or sequence in its slot.
struct TweenNode {
    enum class EMotion : std::uint8_t { Straight, Angles, Punch, Path, Sequence };

    /// What comes next. It is set before a callback runs, so that a callback that moves the same tween finds it whole.
    enum class EStage : std::uint8_t { Running, LoopOver, NextLoop, Finished, Ended };

    /// Something on the time line of a sequence: a child, or a callback when there is none.
    struct Entry {
        double at = 0;
        std::uint64_t child = 0;
        Base::Action<> callback;
        bool done = false;
    };

    std::uint32_t slot = 0;
    std::uint32_t generation = 1;
    std::uint32_t turn = 0; ///< counts whoever moved or ended it; a caller that finds another number leaves it alone
    std::uint64_t built = 0;
    std::uint64_t listed = 0; ///< its place in the pass; 0 in a sequence
    std::uint64_t parent = 0;

    EMotion motion = EMotion::Straight;
    EStage stage = EStage::Running;
    ETweenPass pass = ETweenPass::Normal;
    ELoopKind loopKind = ELoopKind::Restart;
    std::uint8_t axes = AXIS_ALL;
    bool alive = false;
    bool started = false;
    bool paused = false;
    bool unscaled = false;
    bool relative = false;
    bool snapping = false;
    bool autoKill = true;

    int loops = 1;
    int loop = 0;
    double duration = 0;
    double local = 0; ///< in the running loop
    double delay = 0;
    double waited = 0;

    Ref<Referable> target;
    Ref<Referable> object; ///< what the property belongs to
    TweenProperty property;
    float from[4] = {};
    float to[4] = {};
    float elasticity = 0;
    int swings = 0;
    Ease ease;
    std::unique_ptr<TweenPath> path;

    std::vector<Entry> entries; ///< by time, equal times as inserted
    std::uint32_t edits = 0;
    double position = 0;   ///< what the entries show
    double lastPlaced = 0; ///< where Join joins

    Base::Action<> onStart, onUpdate, onLoop, onComplete, onKill;
    std::string debugText;
    const char* operation = nullptr;

    std::uint64_t Id() const { return static_cast<std::uint64_t>(generation) << 32 | slot; }
    bool IsSequence() const { return motion == EMotion::Sequence; }
    bool RunsBack() const { return loopKind == ELoopKind::BackAndForth && loop % 2 == 1; }
    double Elapsed() const { return loop * duration + local; }
    double FullDuration() const { return std::max(loops, 1) * duration; }
    bool HasMoreLoops() const { return loops < 0 ? duration > 0 : loop + 1 < loops; }
    /// Where the running loop stands on its way from start to end, before the ease.
    double Way() const { return RunsBack() ? duration - local : local; }
    /// As new, but for what names the slot; the entries keep their memory.
    void Clear();
};

} // namespace Quillmont::Platform
