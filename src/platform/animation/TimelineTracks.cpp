/*
 * Gives each kind of track the mixer that turns clip states into effects: poses, activity, copies
 * of templates or calls. TimelinePlayer hands a mixer one moment after another, and the mixer
 * remembers between them what it has begun, so that beginnings and ends are noticed by comparison.
 * Entries of a mixer, of its track's clips and data, and of the moment's states share one index.
 * Mixers refer to their track, which must outlive them.
 */
#include "platform/animation/TimelineTracks.h"
#include "platform/animation/ClipPose.h"
#include "platform/animation/TimelinePlayer.h"
#include "platform/scene/Template.h"
#include <cmath>

namespace Quillmont::Platform {

namespace {

class AnimationMixer final : public TimelineMixer {
public:
    explicit AnimationMixer(const AnimationTrack& track) : _track(track), _parts(track.clips.size()) {}

    void Show(const TimelineMoment& moment) override {
        if (!moment.bound) return;
        for (std::size_t i = 0; i < _parts.size(); ++i) {
            Part& part = _parts[i];
            const bool plays = moment.clips[i].isPlaying;
            if (!plays && !part.isPlaying) continue;
            // Also when another object was bound in the middle of a clip: its nodes must be found,
            // and its own state read, before anything is written.
            if (!part.isPlaying || part.root.TryGet() != moment.bound) Begin(i, *moment.bound);
            // Set before Write, which looks at it: a clip that has just ended writes its last pose
            // in full, without blending.
            part.isPlaying = plays;
            // One that has just ended leaves its last pose; one whose time was turned back never was.
            if (plays || moment.time > _track.clips[i].start) Write(i, moment.time, moment.clips[i].weight);
        }
    }

private:
    struct Part {
        bool isPlaying = false;
        Ref<SceneObject> root;
        std::optional<ClipPose> pose;
        std::vector<float> held; ///< what it began with
    };

    void Begin(std::size_t index, const SceneObject& root) {
        Part& part = _parts[index];
        // The pose is kept when a clip begins again; only its nodes are looked up anew.
        if (part.pose) part.pose->FindNodes(root);
        else part.pose.emplace(_track.data[index].clip, root);
        part.root = const_cast<SceneObject&>(root);
        // Must be read before this clip's first write. Without a blend the weight is never below 1
        // while the clip plays, so Write does not need it.
        if (_track.clips[index].blend > 0) part.pose->Read(part.held);
    }

    void Write(std::size_t index, double time, float weight) {
        const Clip& motion = *_track.data[index].clip;
        // The frame that notices the end may lie behind it, so time is cut to the clip's length.
        double local = std::min(time - _track.clips[index].start, _track.clips[index].length);
        if (motion.loops && local > motion.length) {
            local = std::fmod(local, motion.length);
            // A full round ends on the last pose, not on the first: a motion of 2 in a clip of 6
            // stands at 2 when it ends, and at 1 after 5.
            if (local == 0) local = motion.length;
        }
        const Part& part = _parts[index];
        if (part.isPlaying && weight < 1) part.pose->Write(static_cast<float>(local), &part.held, weight);
        else part.pose->Write(static_cast<float>(local));
    }

    const AnimationTrack& _track;
    std::vector<Part> _parts;
};

class ActivationMixer final : public TimelineMixer {
    void Show(const TimelineMoment& moment) override {
        bool isActive = false;
        for (const ClipState& clip : moment.clips) isActive |= clip.isPlaying;
        // One playing clip is enough. It is compared at each moment, so a change made by others is
        // undone at the next one.
        if (moment.bound && moment.bound->IsActive() != isActive) moment.bound->SetActive(isActive);
    }
};

class ControlMixer final : public TimelineMixer {
public:
    explicit ControlMixer(const ControlTrack& track) : _track(track), _made(track.clips.size()) {}
    ~ControlMixer() override {
        // The copies go with the mixer: when the playback ends, or when its track was muted and
        // the player rebuilt.
        for (std::size_t i = 0; i < _made.size(); ++i) TakeAway(i);
    }

    void Show(const TimelineMoment& moment) override {
        for (std::size_t i = 0; i < _made.size(); ++i) {
            if (!moment.clips[i].isPlaying) TakeAway(i);
            else if (!moment.isSkipping && !_made[i].WasSet())
                _made[i] = _track.data[i].made->Instantiate(moment.bound ? &moment.bound->GetTransform() : nullptr);
        }
    }

private:
    void TakeAway(std::size_t index) {
        // The entry is emptied first, so a clip that plays again makes a new copy. Nothing happens
        // if the object is already gone.
        if (SceneObject* object = std::exchange(_made[index], {}).TryGet()) object->Destroy();
    }

    const ControlTrack& _track;
    std::vector<Ref<SceneObject>> _made;
};

class SignalMixer final : public TimelineMixer {
public:
    explicit SignalMixer(const SignalTrack& track) : _track(track) {}

    void Show(const TimelineMoment& moment) override {
        // The mixer lives through a Rebuild, so showing the same time again does not call its
        // signals twice. The start value of -1 lets signals at 0 through.
        if (std::exchange(_lastTime, moment.time) == moment.time) return; // shown again
        for (std::size_t i = 0; moment.bound && i < _track.signals.size(); ++i)
            if (_track.signals[i].time == moment.time) _track.signals[i].CallOn(*moment.bound);
    }

private:
    const SignalTrack& _track;
    double _lastTime = -1;
};

} // namespace

void MotionClip::Resolve(IAssetSource& assets) {
    // Text is the name of a clip, and a missing one throws; anything else is the motion itself,
    // which gets no name.
    clip = motion.IsText() ? assets.Get<Clip>(motion.AsText()) : Clip::Parse("", motion, assets);
}

void ControlClip::Resolve(IAssetSource& assets) { made = assets.Get<Template>(what); }

void SignalTrack::Read(const Base::Json& track, IAssetSource& assets) {
    Base::Json clip;
    // Dressed up as a clip that has only events, so that signals are read by the same rules as
    // those.
    clip.Set("events", track["signals"]);
    signals = Clip::Parse("", clip, assets)->events;
}

void SignalTrack::CollectMoments(std::vector<double>& times) const {
    TimelineTrack::CollectMoments(times);
    // Playing must stop exactly at these times. Otherwise a frame would step over a signal, since
    // the mixer calls only those whose time equals the moment's.
    for (const ClipEvent& signal : signals) times.push_back(signal.time);
}

std::unique_ptr<TimelineMixer> AnimationTrack::MakeMixer() const { return std::make_unique<AnimationMixer>(*this); }
std::unique_ptr<TimelineMixer> ActivationTrack::MakeMixer() const { return std::make_unique<ActivationMixer>(); }
std::unique_ptr<TimelineMixer> ControlTrack::MakeMixer() const { return std::make_unique<ControlMixer>(*this); }
std::unique_ptr<TimelineMixer> SignalTrack::MakeMixer() const { return std::make_unique<SignalMixer>(*this); }

void AddPlatformTracks() {
    TimelineTrackTypes::Add<GroupTrack>("GroupTrack");
    TimelineTrackTypes::Add<AnimationTrack>("AnimationTrack");
    TimelineTrackTypes::Add<ActivationTrack>("ActivationTrack");
    TimelineTrackTypes::Add<ControlTrack>("ControlTrack");
    TimelineTrackTypes::Add<SignalTrack>("SignalTrack");
}

} // namespace Quillmont::Platform
