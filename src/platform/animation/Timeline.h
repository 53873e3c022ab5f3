#pragma once
#include "base/Json.h"
#include "platform/assets/Asset.h"
#include <span>
#include <vector>

namespace Quillmont::Platform {

class SceneObject;
class TimelinePlayer;

/// When something on a track happens. What it is, each kind of track keeps beside it.
struct TimelineClip {
    std::string name;
    double start = 0, length = 0; ///< seconds
    double blend = 0;             ///< takes so long to count fully
    double End() const { return start + length; }
    void Fields(Base::JsonFields& fields);
};

/// One clip at the moment that is shown.
struct ClipState {
    bool isPlaying = false; ///< from its start until just before its end; at the end of the timeline, too
    float weight = 0;       ///< above 0 while it plays
};

/// What a mixer gets each time a moment is shown.
struct TimelineMoment {
    TimelinePlayer& player;
    SceneObject* bound; ///< null when the track is bound to nothing, or to what was destroyed
    double time;
    /// The player hurries to a later time: what would only be seen or heard meanwhile is left out, what lasts is not.
    bool isSkipping;
    std::span<const ClipState> clips; ///< in the order of the track's
};

/// What one track does while its timeline plays. It is made for each playback, so all that it remembers begins afresh.
/// It may set the player's time, stop the player or destroy it. Every clip's start and end are shown exactly, in their
/// order, however long the frame.
class TimelineMixer {
public:
    virtual ~TimelineMixer() = default;
    virtual void Show(const TimelineMoment& moment) = 0;
    /// The player was stopped, or plays another timeline. `bound` may be null.
    virtual void OnStopped(SceneObject* bound) { (void)bound; }
};

/// A row of clips; the player binds it to one object. Kinds of tracks are final classes, so `As` tests the exact type.
class TimelineTrack {
public:
    TimelineTrack();
    TimelineTrack(const TimelineTrack&) = delete;
    TimelineTrack& operator=(const TimelineTrack&) = delete;
    virtual ~TimelineTrack() = default;

    std::int64_t Id() const { return _id; } ///< never given twice in one run
    std::string name;
    std::vector<TimelineClip> clips;
    std::vector<std::shared_ptr<TimelineTrack>> children; ///< of groups
    /// Left out of what is built from now on. It lies on the asset, which all players share: who mutes it unmutes it.
    bool muted = false;

    template<class T>
    T* As() {
        return dynamic_cast<T*>(this);
    }
    virtual bool IsGroup() const { return false; }
    /// None for what does nothing at run time.
    virtual std::unique_ptr<TimelineMixer> MakeMixer() const { return nullptr; }
    /// Moments beside the starts and ends of clips that must be shown exactly.
    virtual void CollectMoments(std::vector<double>& times) const;

protected:
    friend class Timeline;
    /// What this kind has beside name and clips. Errors need not name the track.
    virtual void Read(const Base::Json& track, IAssetSource& assets);

private:
    std::int64_t _id;
};

/// A track whose clips each carry a record, read from the clip's own text.
template<class Data>
class TimelineTrackOf : public TimelineTrack {
public:
    std::vector<Data> data; ///< in the order of the clips

protected:
    void Read(const Base::Json& track, IAssetSource& assets) override {
        for (const Base::Json& clip : track["clips"].Items()) {
            Base::JsonFields::ReadJson(clip, data.emplace_back());
            if constexpr (requires { data.back().Resolve(assets); }) data.back().Resolve(assets);
        }
    }
};

class GroupTrack final : public TimelineTrack {
public:
    bool IsGroup() const override { return true; }
};

/// The kinds of tracks that timelines may name; each floor adds its own when it registers its components.
class TimelineTrackTypes {
public:
    using Maker = std::shared_ptr<TimelineTrack> (*)();
    template<class T>
    static void Add(std::string_view name) {
        Add(name, []() -> std::shared_ptr<TimelineTrack> { return std::make_shared<T>(); });
    }
    static Maker Find(std::string_view name); ///< null when there is none

private:
    static void Add(std::string_view name, Maker maker);
};

/// Who does what when, without saying which objects of the scene they are: that each player binds.
class Timeline final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Timeline;
    using Asset::Asset;

    double duration = 0;
    std::string place;                                 ///< the template in which it plays by itself; may be empty
    std::vector<std::shared_ptr<TimelineTrack>> roots; ///< groups hold one level of others

    /// All tracks that can be bound, in order.
    const std::vector<TimelineTrack*>& Outputs() const { return _outputs; }
    /// The first of that kind among the roots and their children.
    template<class T>
    T* Find() const {
        for (TimelineTrack* track : _outputs)
            if (T* found = track->As<T>()) return found;
        return nullptr;
    }
    /// Whoever puts tracks together by hand ends with it. A duration of 0 becomes the end of the last clip.
    void Arrange();

    /// Throws with the names of timeline and track for everything that is wrong with the text.
    static std::shared_ptr<Timeline> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);

private:
    std::shared_ptr<TimelineTrack> ReadTrack(const Base::Json& text, IAssetSource& assets, bool isInGroup) const;
    std::vector<TimelineTrack*> _outputs;
};

} // namespace Quillmont::Platform
