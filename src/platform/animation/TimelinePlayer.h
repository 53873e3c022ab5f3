#pragma once
#include "base/Event.h"
#include "platform/animation/Timeline.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

enum class ETimelineEnd { Hold, Loop };

/// Plays a timeline on objects that are bound to its tracks. It never starts by itself. Switched off it stands still;
/// what it has moved stays where it is, also after it is stopped.
class TimelinePlayer final : public Component {
    COMPONENT(TimelinePlayer)
public:
    const std::shared_ptr<Timeline>& GetTimeline() const { return _timeline; }
    /// Stops, and goes back to time 0. Bindings belong to tracks, so they stay.
    void SetTimeline(std::shared_ptr<Timeline> timeline);
    double Duration() const { return _timeline ? _timeline->duration : 0; }

    /// One object for each track, at most; null unbinds it.
    void Bind(const TimelineTrack& track, SceneObject* object);
    SceneObject* Bound(const TimelineTrack& track) const;

    /// From the present time on; the first step of time comes with this frame or the next.
    void Play();
    void Stop();
    bool IsPlaying() const { return _isPlaying; }

    double CurrentTime() const { return _time; }
    /// Jumps: nothing between is shown. Cut to the timeline's length.
    void SetTime(double time);
    /// Goes there through all that lies between, at once and unseen: afterwards everything stands as if it had been
    /// played.
    void SkipTo(double time);
    /// Shows the present time now, whether it plays or not.
    void Evaluate();
    /// Looks anew at what is muted; all else goes on.
    void Rebuild();

    /// 0 holds. It belongs to the playback: false when there is none.
    bool SetSpeed(double speed);
    double Speed() const;
    ETimelineEnd End() const { return _end; }
    void SetEnd(ETimelineEnd end) { _end = end; }

    Base::Event<TimelinePlayer&> Stopped;

private:
    class Playback;
    friend class TimelineRunner;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { Stop(); }

    Playback& Current();
    void Advance(double seconds);
    /// Shows all moments on the way to that time. The answer is how far it came before a mixer jumped elsewhere.
    double GoTo(double time, bool isSkipping);
    void Show(bool isSkipping);

    std::shared_ptr<Timeline> _timeline;
    std::vector<std::pair<std::int64_t, Ref<SceneObject>>> _bindings; ///< by the track's id
    std::shared_ptr<Playback> _playback;
    double _time = 0;
    bool _isShown = false;    ///< the present time was
    std::uint32_t _jumps = 0; ///< counts whoever set the time
    bool _isPlaying = false;
    ETimelineEnd _end = ETimelineEnd::Hold;
};

} // namespace Quillmont::Platform
