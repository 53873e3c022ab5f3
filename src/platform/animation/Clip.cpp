/*
 * Turns the JSON text of a clip into sorted tracks and events, and works out what a track shows at
 * a given time. Clip::Parse lets ClipReader fill the clip and then calls Arrange, which puts keys
 * and events in time order and numbers the nodes. After that ClipTrack::At finds the key at a time
 * and eases towards the next one. ClipEvent::CallOn stands apart: it hands an event to the
 * components of an object that know its operation.
 */
#include "platform/animation/Clip.h"
#include "base/Json.h"
#include "base/Log.h"
#include "platform/draw/Sprite.h"
#include "platform/loop/Loop.h"
#include "platform/scene/SceneObject.h"
#include "platform/tween/Ease.h"
#include <algorithm>

namespace Quillmont::Platform {

namespace {

constexpr float SHORTEST_LOOP = 0.001f; ///< what is shorter has nothing to repeat

struct TrackName {
    std::string_view name;
    std::vector<EClipValue> values;
};

// A name with several values makes one track for each of them, so "color" in the text becomes
// three tracks in the clip.
const TrackName TRACK_NAMES[] = {
    {"x", {EClipValue::PositionX}},
    {"y", {EClipValue::PositionY}},
    {"z", {EClipValue::PositionZ}},
    {"angle", {EClipValue::AngleZ}},
    {"angleX", {EClipValue::AngleX}},
    {"angleY", {EClipValue::AngleY}},
    {"scale", {EClipValue::ScaleX, EClipValue::ScaleY}},
    {"scaleX", {EClipValue::ScaleX}},
    {"scaleY", {EClipValue::ScaleY}},
    {"anchoredX", {EClipValue::AnchoredX}},
    {"anchoredY", {EClipValue::AnchoredY}},
    {"width", {EClipValue::Width}},
    {"height", {EClipValue::Height}},
    {"alpha", {EClipValue::Alpha}},
    {"color", {EClipValue::ColorR, EClipValue::ColorG, EClipValue::ColorB}},
    {"active", {EClipValue::Active}},
    {"enabled", {EClipValue::Enabled}},
    {"sprite", {EClipValue::Sprite}},
    {"fill", {EClipValue::FillAmount}},
    {"viewSize", {EClipValue::ViewSize}},
    {"viewX", {EClipValue::ViewX}},
    {"viewWidth", {EClipValue::ViewWidth}},
};

constexpr std::pair<std::string_view, EClipEase> EASE_NAMES[] = {
    {"step", EClipEase::Step},
    {"linear", EClipEase::Linear},
    {"smooth", EClipEase::Smooth},
    {"in", EClipEase::In},
    {"out", EClipEase::Out},
    {"out-back", EClipEase::OutBack},
    {"out-elastic", EClipEase::OutElastic},
};

// Gives the share of the way to the next key for a share t of the time. Step stays at 0, so the
// value holds until the next key takes over; Smooth at 0.25 gives 0.15625, Out gives 0.4375.
float Eased(EClipEase ease, float t) {
    static const Ease BACK = EEase::OutBack, ELASTIC{EEase::OutElastic, 1};
    switch (ease) {
    case EClipEase::Step:
        return 0;
    case EClipEase::Linear:
        return t;
    case EClipEase::Smooth:
        return t * t * (3 - 2 * t);
    case EClipEase::In:
        return t * t;
    case EClipEase::Out:
        return t * (2 - t);
    case EClipEase::OutBack:
        return BACK.At(t);
    case EClipEase::OutElastic:
        return ELASTIC.At(t);
    }
    return t;
}

/// Reads a clip's text; knows its name for the faults it reports.
class ClipReader {
public:
    ClipReader(Clip& clip, IAssetSource& assets) : _clip(clip), _assets(assets) {}

    void Read(const Base::Json& text) {
        for (const auto& [key, value] : text.Members()) {
            if (key == "length") _clip.length = Number(value);
            else if (key == "loops") _clip.loops = value.AsBool();
            else if (key == "tracks")
                for (const auto& [place, keys] : value.Members()) ReadTrack(place, keys);
            else if (key == "events")
                for (const Base::Json& event : value.Items()) ReadEvent(event);
            else Fail("unknown key \"" + key + "\"");
        }
        // A length given in the text stands, even when keys or events lie beyond it.
        if (text.Has("length")) return;
        for (const ClipTrack& track : _clip.tracks) _clip.length = std::max(_clip.length, track.keys.back().time);
        for (const ClipEvent& event : _clip.events) _clip.length = std::max(_clip.length, event.time);
    }

private:
    [[noreturn]] void Fail(const std::string& text) const { throw Base::Error("clip " + _clip.Name() + ": " + text); }

    float Number(const Base::Json& json) const {
        if (!json.IsNumber()) Fail("a number is expected: " + json.Write());
        return static_cast<float>(json.AsDouble());
    }

    float Time(const Base::Json& json) const {
        const float time = Number(json);
        if (time < 0) Fail("a time below 0");
        return time;
    }

    void ReadTrack(const std::string& place, const Base::Json& keys) {
        // The last colon parts the node from the value: "Body/Arm:angle" moves angle on
        // "Body/Arm", and ":x" has an empty node, which is the object itself.
        const std::size_t colon = place.rfind(':');
        const std::string_view name = std::string_view(place).substr(colon == std::string::npos ? 0 : colon + 1);
        const auto found = std::find_if(std::begin(TRACK_NAMES), std::end(TRACK_NAMES),
                                        [name](const TrackName& track) { return track.name == name; });
        if (colon == std::string::npos || found == std::end(TRACK_NAMES)) Fail("unknown track \"" + place + "\"");
        // KeyAt answers 0 at the least and At reads that key unasked, so a track must have one.
        if (keys.Items().empty()) Fail("no keys in track \"" + place + "\"");
        for (std::size_t i = 0; i < found->values.size(); ++i) {
            ClipTrack& track = _clip.tracks.emplace_back();
            track.node = place.substr(0, colon);
            track.value = found->values[i];
            // The keys are read anew for each value, because a colour gives another channel to
            // each of its tracks.
            for (const Base::Json& key : keys.Items()) track.keys.push_back(ReadKey(key, track.value));
        }
    }

    ClipKey ReadKey(const Base::Json& json, EClipValue value) const {
        ClipKey key;
        key.time = Time(json[0]);
        if (value == EClipValue::Sprite) {
            if (!json[1].IsText()) Fail("a sprite is expected: " + json.Write());
            // An empty text leaves the key's sprite null, which is then what the track shows from
            // that key on.
            if (!json[1].AsText().empty()) key.sprite = _assets.Get<Sprite>(json[1].AsText());
        } else if (value >= EClipValue::ColorR && value <= EClipValue::ColorB) {
            const std::optional<Color> color = ParseHexColor(json[1].AsText());
            if (!color) Fail("a colour is expected: " + json.Write());
            key.value = value == EClipValue::ColorR ? color->r : value == EClipValue::ColorG ? color->g : color->b;
        } else if (json[1].Kind() == Base::Json::EKind::Bool) {
            // True becomes 1 and false 0; ClipPose takes 0.5 and more as on.
            key.value = json[1].AsBool();
        } else {
            key.value = Number(json[1]);
        }
        // Without a third entry the key keeps the ease it was made with, Smooth.
        if (json.Items().size() < 3) return key;
        const auto ease = std::find_if(std::begin(EASE_NAMES), std::end(EASE_NAMES),
                                       [&json](const auto& named) { return named.first == json[2].AsText(); });
        if (ease == std::end(EASE_NAMES)) Fail("unknown ease: " + json.Write());
        key.ease = ease->second;
        return key;
    }

    void ReadEvent(const Base::Json& json) {
        ClipEvent& event = _clip.events.emplace_back();
        event.time = Time(json[0]);
        event.operation = json[1].AsText();
        if (event.operation.empty()) Fail("an event without an operation: " + json.Write());
        const Base::Json& arg = json[2];
        // Whole numbers are tested before numbers in general, so that they reach the operation as
        // int and not as float; null leaves the argument as it was made.
        if (arg.IsText()) event.arg = arg.AsText();
        else if (arg.Kind() == Base::Json::EKind::Int) event.arg = static_cast<int>(arg.AsInt());
        else if (arg.IsNumber()) event.arg = static_cast<float>(arg.AsDouble());
        else if (!arg.IsNull()) Fail("a number or a text is expected: " + json.Write());
    }

    Clip& _clip;
    IAssetSource& _assets;
};

template<class T>
void SortByTime(std::vector<T>& timed) {
    // Stable, so that entries of the same time keep the order in which they were written: events
    // are listed in that order, and of two such keys the later one wins.
    std::stable_sort(timed.begin(), timed.end(), [](const T& a, const T& b) { return a.time < b.time; });
}

} // namespace

void ClipEvent::CallOn(const SceneObject& object) const {
    const Ref<SceneObject> owner = const_cast<SceneObject&>(object);
    const auto& components = object.Components();
    bool wasHeard = false;
    for (std::size_t i = 0; owner && i < components.size();) {
        Component& component = *components[i];
        if (const ComponentType::Operation* called = component.Type().FindOperation(operation)) {
            // Finding the operation is what counts as hearing, however the call then goes.
            wasHeard = true;
            Loop::Guard(operation, [&] { (*called)(component, arg); });
        }
        // One that took itself away has left its place to the next.
        if (i < components.size() && components[i].get() == &component) ++i;
    }
    if (!wasHeard) Base::Log::Warning("nobody hears the clip event " + operation + " on " + object.Name());
}

// These have nothing halfway between two keys: At returns the key's value as it is, and ClipPose
// leaves them out of cross-fades.
bool ClipTrack::IsSwitch() const {
    return value == EClipValue::Active || value == EClipValue::Enabled || value == EClipValue::Sprite;
}

// Needs sorted keys. With keys at 0, 1 and 1 seconds, a time of 1 gives index 2, so two keys at
// one time make a jump; a time before the first key gives index 0.
std::size_t ClipTrack::KeyAt(float time) const {
    std::size_t key = 0;
    while (key + 1 < keys.size() && keys[key + 1].time <= time) ++key;
    return key;
}

float ClipTrack::At(float time) const {
    const std::size_t at = KeyAt(time);
    const ClipKey& from = keys[at];
    // Before the first key and after the last the value holds. Past this line from.time < time <
    // to.time, so the division below never has 0 under it.
    if (at + 1 == keys.size() || time <= from.time || IsSwitch()) return from.value;
    const ClipKey& to = keys[at + 1];
    // From 10 at 1 s to 20 at 3 s, a time of 1.5 s is a quarter of the way: Linear gives 12.5,
    // Smooth 11.5625.
    return from.value + (to.value - from.value) * Eased(from.ease, (time - from.time) / (to.time - from.time));
}

void Clip::Arrange() {
    nodes.clear();
    for (ClipTrack& track : tracks) {
        SortByTime(track.keys);
        const auto known = std::find(nodes.begin(), nodes.end(), track.node);
        // For a new node this is the size of the list, just the place that push_back gives it
        // next.
        track.nodeIndex = static_cast<std::uint32_t>(known - nodes.begin());
        if (known == nodes.end()) nodes.push_back(track.node);
    }
    // Tracks of one node come to stand together. Poses find nodes by nodeIndex and held values by
    // a track's place, so both must be settled before a ClipPose is made.
    std::stable_sort(tracks.begin(), tracks.end(),
                     [](const ClipTrack& a, const ClipTrack& b) { return a.nodeIndex < b.nodeIndex; });
    SortByTime(events);
    // Comes after the length is known: a clip with a single key at 0 and no length of its own has
    // length 0 and does not loop, whatever its text says.
    if (length < SHORTEST_LOOP) loops = false;
}

std::shared_ptr<Clip> Clip::Parse(const std::string& name, const Base::Json& text, IAssetSource& assets) {
    auto clip = std::make_shared<Clip>(name);
    ClipReader(*clip, assets).Read(text);
    clip->Arrange();
    return clip;
}

} // namespace Quillmont::Platform
