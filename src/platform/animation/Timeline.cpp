/*
 * Reads timelines from JSON and keeps the table of track kinds they may name. Parse calls
 * ReadTrack for each root, which finds the maker by the type's name, fills the clips and the
 * kind's own data, and goes on to the children. Arrange comes last, since it lists the bindable
 * tracks and settles the duration from what was read.
 */
#include "platform/animation/Timeline.h"
#include "platform/animation/TimelineTracks.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Platform {

namespace {

struct Registry {
    std::map<std::string, TimelineTrackTypes::Maker, std::less<>> makers;
    bool hasOwn = false;
};

Registry& Shared() {
    static Registry registry;
    // The flag is set before the platform's tracks are added, because Add comes back through here
    // and would otherwise start the adding again without end.
    if (!std::exchange(registry.hasOwn, true)) AddPlatformTracks();
    return registry;
}

} // namespace

TimelineTrackTypes::Maker TimelineTrackTypes::Find(std::string_view name) {
    const auto& makers = Shared().makers;
    const auto found = makers.find(name);
    return found == makers.end() ? nullptr : found->second;
}

// The first maker under a name stays; emplace ignores a second one.
void TimelineTrackTypes::Add(std::string_view name, Maker maker) { Shared().makers.emplace(name, maker); }

void TimelineClip::Fields(Base::JsonFields& fields) {
    fields("name", name)("start", start)("length", length)("blend", blend);
}

TimelineTrack::TimelineTrack() {
    static std::int64_t last = 0;
    _id = ++last;
}

void TimelineTrack::Read(const Base::Json&, IAssetSource&) {}

void TimelineTrack::CollectMoments(std::vector<double>& times) const {
    for (const TimelineClip& clip : clips) {
        times.push_back(clip.start);
        times.push_back(clip.End());
    }
}

void Timeline::Arrange() {
    _outputs.clear();
    const auto add = [this](TimelineTrack& track) {
        // The pointers belong to roots and their children, so Arrange must run again when either
        // list changes.
        if (!track.IsGroup()) _outputs.push_back(&track);
    };
    for (const auto& root : roots) {
        add(*root);
        for (const auto& child : root->children) add(*child);
    }
    // A duration above 0 stays, even if clips end later. Otherwise the latest moment counts: a
    // clip from 2 that lasts 3 makes it 5.
    if (duration > 0) return;
    std::vector<double> times;
    for (const TimelineTrack* track : _outputs) track->CollectMoments(times);
    for (const double time : times) duration = std::max(duration, time);
}

std::shared_ptr<TimelineTrack> Timeline::ReadTrack(const Base::Json& text, IAssetSource& assets, bool isInGroup) const {
    const std::string& type = text["type"].AsText();
    const std::string place = "timeline " + Name() + ", track \"" + text["name"].AsText() + "\": ";
    const TimelineTrackTypes::Maker make = TimelineTrackTypes::Find(type);
    if (!make) throw Base::Error(place + "there is no kind of track named \"" + type + "\"");
    const std::shared_ptr<TimelineTrack> track = make();
    // Arrange looks only one level below the roots, so tracks any deeper would never be listed.
    if (isInGroup && track->IsGroup()) throw Base::Error(place + "a group inside a group");
    Base::JsonFields::ReadJson(text["name"], track->name);
    Base::JsonFields::ReadJson(text["clips"], track->clips);
    // Asked in the negative so that NaN, which fails every comparison, is refused too.
    for (const TimelineClip& clip : track->clips)
        if (!(clip.start >= 0 && clip.length >= 0 && std::isfinite(clip.End())))
            throw Base::Error(place + "a clip out of time");
    try {
        track->Read(text, assets);
    } catch (const Base::Error& error) {
        throw Base::Error(place + error.Message());
    }
    for (const Base::Json& child : text["tracks"].Items()) track->children.push_back(ReadTrack(child, assets, true));
    return track;
}

std::shared_ptr<Timeline> Timeline::Parse(const std::string& name, const Base::Json& text, IAssetSource& assets) {
    auto timeline = std::make_shared<Timeline>(name);
    timeline->duration = text["duration"].AsDouble();
    timeline->place = text["place"].AsText();
    for (const Base::Json& track : text["tracks"].Items())
        timeline->roots.push_back(timeline->ReadTrack(track, assets, false));
    timeline->Arrange();
    return timeline;
}

} // namespace Quillmont::Platform
