#pragma once
#include "platform/animation/Clip.h"
#include "platform/animation/Timeline.h"

namespace Quillmont::Platform {

class Template;

/// Moves what lies at and below the bound object, cameras too, by clips like those of animators: by name, or written
/// into the track. A clip writes while it plays and once at its end; what nobody moves afterwards stays there. With a
/// `blend` it begins from wherever things are.
struct MotionClip {
    Base::Json motion;
    std::shared_ptr<const Clip> clip;
    void Fields(Base::JsonFields& fields) { fields("motion", motion); }
    void Resolve(IAssetSource& assets);
};
class AnimationTrack final : public TimelineTrackOf<MotionClip> {
public:
    std::unique_ptr<TimelineMixer> MakeMixer() const override;
};

/// The bound object is active while a clip plays, and else it is not.
class ActivationTrack final : public TimelineTrack {
public:
    std::unique_ptr<TimelineMixer> MakeMixer() const override;
};

/// Puts a copy of a template below the bound object while its clip plays: an effect, a thing that somebody holds.
/// Without a bound object it stands in the scene.
struct ControlClip {
    std::string what;
    std::shared_ptr<const Template> made;
    void Fields(Base::JsonFields& fields) { fields("template", what); }
    void Resolve(IAssetSource& assets);
};
class ControlTrack final : public TimelineTrackOf<ControlClip> {
public:
    std::unique_ptr<TimelineMixer> MakeMixer() const override;
};

/// Calls operations by name on the components of the bound object, each time that time passes one; whoever skips passes
/// them too. `signals` are written like the events of a clip: [[time, operation, argument]].
class SignalTrack final : public TimelineTrack {
public:
    std::vector<ClipEvent> signals;
    std::unique_ptr<TimelineMixer> MakeMixer() const override;
    void CollectMoments(std::vector<double>& times) const override;

protected:
    void Read(const Base::Json& track, IAssetSource& assets) override;
};

void AddPlatformTracks();

} // namespace Quillmont::Platform
