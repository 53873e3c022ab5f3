/*
 * Compiles cutscene scripts into timeline JSON and checks the result against the place where the
 * scene plays. ScriptReader walks the rows in order, keeps the running time, collects clips and
 * signals in one track per kind and object, then closes what is still open and writes the sorted
 * tracks with a last one that binds track names to object paths. PutCutscenes stores that text in
 * the tray. FindMissing builds it again, sets up the place with its people and looks up the paths
 * and animated nodes in it.
 */
#include "baker/scenes/CutsceneScript.h"
#include "baker/Recipes.h"
#include "base/Text.h"
#include "platform/animation/TimelineTracks.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Template.h"
#include <algorithm>
#include <cmath>
#include <set>

namespace Quillmont::Bake {

using Base::Json;
using namespace Platform;

namespace {

constexpr const char* CAMERA = "camera";
constexpr const char* CAMERA_PATH = "CutSceneCamera";
constexpr const char* SKIP_SIGNAL = "SkipCutsceneReceiver";
// How long a turn takes when its row has no `for`.
constexpr double TURN_TIME = 0.1;

/// Keys that say who, when and how long; every other one is something to do.
constexpr std::string_view FRAME_KEYS[] = {"who", "when", "for", "ease", "blend", "with", "volume", "about"};

Json Object(std::initializer_list<std::pair<std::string_view, Json>> members) {
    Json object = Json::Object();
    for (const auto& [key, value] : members) object.Set(key, value);
    return object;
}
Json List(std::initializer_list<Json> items) {
    Json list = Json::Array();
    for (const Json& item : items) list.Add(item);
    return list;
}

/// One track while the script is read.
struct Row {
    // Type and path identify a track. The name is only a label, which Repeat and Write may change;
    // the path is empty when the track belongs to nobody.
    std::string type, name, path;
    Json clips = Json::Array(), signals = Json::Array();
};

// Good for one Read: the state of the last row carries over to the next, and writing sorts and
// renames the tracks in place. It keeps a reference to the script, which must outlive it.
class ScriptReader {
public:
    explicit ScriptReader(const Json& script) : _script(script) {}

    Json Read() {
        CheckKeys(_script, {"about", "bundle", "place", "who", "script", "length"});
        for (const auto& [name, path] : _script["who"].Members())
            if (path.AsText().empty()) Fail(name + " has no path");
        for (const Json& row : _script["script"].Items()) {
            ++_row;
            ReadRow(row);
        }
        // Row 0 makes Fail leave out the row number, since errors from here on concern the whole
        // script.
        _row = 0;
        if (_length <= 0) Fail("nothing happens");
        // A `length` in the script replaces the computed one, whether longer or shorter. It has to
        // be settled before CloseOpenOnes, which ends the open clips there.
        _length = NumberOf(_script, "length", _length);
        CloseOpenOnes();
        return Write();
    }

private:
    [[noreturn]] void Fail(const std::string& text) const {
        throw Base::Error(_row > 0 ? Base::Format("row {0}: {1}", _row, text) : text);
    }

    void CheckKeys(const Json& json, std::initializer_list<std::string_view> known) const {
        for (const auto& [key, value] : json.Members())
            if (std::ranges::find(known, key) == known.end()) Fail("nobody understands \"" + key + "\"");
    }

    // The camera's name is reserved and wins over an entry of the same name in `who`.
    std::string PathOf(const std::string& name) const {
        if (name == CAMERA) return CAMERA_PATH;
        const Json* path = _script["who"].Find(name);
        if (!path) Fail("nobody is called \"" + name + "\"");
        return path->AsText();
    }
    /// "Hazel/*handL": below somebody who is named.
    std::string PathBelow(const std::string& name) const {
        const std::size_t slash = name.find('/');
        return PathOf(name.substr(0, slash)) + (slash == std::string::npos ? "" : name.substr(slash));
    }

    /// One track of each kind for each object.
    Row& RowOf(const std::string& type, const std::string& who) {
        // The search compares paths, not names, so two names for one object share their tracks.
        // The returned reference holds only until the next new track, because the vector may move
        // its rows.
        const std::string path = who.empty() ? "" : PathOf(who);
        const auto found =
            std::ranges::find_if(_rows, [&](const Row& row) { return row.type == type && row.path == path; });
        if (found != _rows.end()) return *found;
        return _rows.emplace_back(Row{type, who.empty() ? type : who, path, Json::Array(), Json::Array()});
    }

    using Members = std::initializer_list<std::pair<std::string_view, Json>>;
    Json& AddClip(const std::string& type, const std::string& who, double start, double length, Members what = {}) {
        Json& clip = RowOf(type, who).clips.Add(Object({{"start", start}, {"length", length}}));
        for (const auto& [key, value] : what) clip.Set(key, value);
        return clip;
    }

    /// Without `when` a row begins where the last one ends.
    double StartOf(const Json& row) const {
        // If the last row ran from 2 to 5, a missing `when` gives 5, the number 1 gives 1, "with"
        // gives 2 and "+0.5" gives 5.5. This works because _start and _end still belong to the
        // last row here.
        const Json& when = row["when"];
        if (when.IsNull()) return _end;
        if (when.IsNumber()) return when.AsDouble();
        if (when.AsText() == "with") return _start;
        const std::string& text = when.AsText();
        const std::optional<double> later = text.starts_with('+') ? Base::ParseDouble(text.substr(1)) : std::nullopt;
        if (!later) Fail("nobody understands when \"" + text + "\" is");
        return _end + *later;
    }

    void ReadRow(const Json& row) {
        _start = StartOf(row);
        // Written as a negation so that NaN fails as well.
        if (!(_start >= 0)) Fail("it would begin before the scene");
        double length = 0;
        bool isAnything = false;
        for (const auto& [verb, what] : row.Members()) {
            if (std::ranges::find(FRAME_KEYS, verb) != std::end(FRAME_KEYS)) continue;
            // The verbs of a row all begin at _start, and the row lasts as long as its longest
            // one.
            length = std::max(length, Do(verb, what, row));
            isAnything = true;
        }
        if (!isAnything) Fail("nothing happens in it");
        // What takes no time beside another row does not cut that one short.
        const bool isBeside = row["when"].IsText() && row["when"].AsText() == "with";
        // A signal "with" a walk from 0 to 4 leaves the end at 4. A row of length 2 beside that
        // walk sets it to 2, and the next row begins there; _length still keeps the latest end.
        if (length > 0 || !isBeside) _end = _start + length;
        _length = std::max(_length, _end);
    }

    /// How long it takes.
    double Do(const std::string& verb, const Json& what, const Json& row) {
        // Adds what the verb asks for at _start and returns the time it takes; moving the clock is
        // left to ReadRow. The order of the checks matters: the verbs handled before the test for
        // an empty `who` need nobody, the others do.
        const std::string& who = row["who"].AsText();
        // Whoever appears has turned already.
        const double length = NumberOf(row, "for", verb == "turns" && !row.Has("appears") ? TURN_TIME : 0);
        if (length < 0) Fail("a time below 0");
        // Here the verb's own value is the time, not `for`.
        if (verb == "waits") return what.AsDouble();
        if (verb == "mark") return Mark(what.AsText());
        if (verb == "repeats") return Repeat(what.AsText());
        if (verb == "caption") return Lasting("CutsceneHiderTrack", {}, {{"Locale", Caption(what)}}, length, row);
        if (verb == "sound") return Sound(what, row);
        if (who.empty()) Fail("who \"" + verb + "\"?");
        if (verb == "appears") Appear(who, what);
        else if (verb == "leaves") Leave(who);
        else if (verb == "stands") Move(who, Place(what), 0, row);
        else if (verb == "goes") Move(who, Place(what), length, row);
        else if (verb == "turns") Move(who, Object({{"angleY", Angle(what)}}), length, row);
        else if (verb == "size") Move(who, Object({{who == CAMERA ? "viewSize" : "scale", what}}), length, row);
        else if (verb == "view") Move(who, Object({{"viewX", what[0]}, {"viewWidth", what[1]}}), length, row);
        else if (verb == "moves") Lasting("AnimationTrack", who, {{"motion", Motion(what)}}, length, row);
        else if (verb == "plays") Lasting("AnimationTrack", who, {{"motion", what}}, length, row);
        else if (verb == "feels") Feel(who, what, length);
        else if (verb == "goesTo") Retarget(who, what.AsText());
        else if (verb == "calls") Signal(who, what, row["with"]);
        else if (verb == "wears") Lasting("TimelineChangeMaterialTrack", who, {{"materialToSet", what}}, length, row);
        else if (verb == "face") Lasting("RobotEmotionChangerTrack", who, {{"emotion", Face(what)}}, length, row);
        else if (verb == "shows") Lasting("ControlTrack", who, {{"template", what}}, length, row);
        else Fail("nobody understands \"" + verb + "\"");
        return length;
    }

    double Lasting(const std::string& type, const std::string& who, Members what, double length, const Json& row) {
        // A clip of this kind has an effect that covers a span, so a missing time is an error,
        // whereas Move takes 0 to mean at once.
        if (length <= 0) Fail("it needs a time \"for\" which it lasts");
        Json& clip = AddClip(type, who, _start, length, what);
        if (const double blend = NumberOf(row, "blend", 0); blend > 0) clip.Set("blend", blend);
        return length;
    }

    Json Caption(const Json& text) const {
        constexpr std::string_view CAPTIONS[] = {"some time later", "a few hours earlier", "to be continued",
                                                 "still some time later", "and still"};
        const auto* found = std::ranges::find(CAPTIONS, text.AsText());
        if (found == std::end(CAPTIONS)) Fail("there is no caption \"" + text.AsText() + "\"");
        // The timeline stores the position in the table, so "to be continued" becomes 2.
        // Reordering the table would change the captions of existing scripts.
        return found - std::begin(CAPTIONS);
    }

    Json Face(const Json& emotion) const {
        constexpr std::string_view FACES[] = {"neutral", "surprised", "enamoured", "poker face", "cry",
                                              "phone",   "empty",     "broken",    "angry",      "expletive"};
        const auto* found = std::ranges::find(FACES, emotion.AsText());
        if (found == std::end(FACES)) Fail("the robot has no face \"" + emotion.AsText() + "\"");
        // Faces count from 1: "neutral" is 1 and "cry" is 5. Their order is part of the output,
        // like that of the captions.
        return found - std::begin(FACES) + 1;
    }
    Json Place(const Json& at) const {
        if (at.Items().size() != 2 || !at[0].IsNumber() || !at[1].IsNumber()) Fail("a place [x, y] is expected");
        return Object({{"x", at[0]}, {"y", at[1]}});
    }
    Json Angle(const Json& to) const {
        if (to.IsNumber()) return to;
        if (to.AsText() == "right") return 0;
        if (to.AsText() == "left") return 180;
        Fail("one turns left, right or by degrees");
    }
    static Json Motion(const Json& tracks) { return Object({{"tracks", tracks}}); }

    /// To these values, at once or in that time: from the last ones that the script gave it, or else from wherever it
    /// is.
    void Move(const std::string& who, const Json& values, double length, const Json& row) {
        // If x was last set to 2, going to 5 in 3 seconds writes the keys [0, 2, "smooth"] and [3,
        // 5]. If x was never set, only [3, 5] is written and the clip blends over the 3 seconds
        // instead.
        const std::string path = PathOf(who);
        Json tracks = Json::Object();
        bool isKnown = true;
        for (const auto& [value, to] : values.Members()) {
            if (!to.IsNumber()) Fail("a number is expected");
            // When the value is known already, try_emplace leaves the old one in place. It serves
            // as the starting key below and is overwritten only after that.
            const auto [last, isNew] = _values.try_emplace(path + ":" + value, to);
            isKnown = isKnown && !isNew;
            Json& keys = tracks.Set(":" + value, Json::Array());
            if (length > 0 && !isNew) keys.Add(List({0, last->second, row["ease"].AsText("smooth")}));
            keys.Add(List({length, to}));
            last->second = to;
        }
        Json& clip = AddClip("AnimationTrack", who, _start, length, {{"motion", Motion(tracks)}});
        // One unknown value is enough to make the whole clip blend, as the blend belongs to the
        // clip and not to a single value.
        if (!isKnown && length > 0) clip.Set("blend", length);
    }

    void Appear(const std::string& who, const Json& at) {
        // Only the time is noted, since the length of the activation clip is unknown until Leave
        // or CloseOpenOnes writes it.
        if (!_seenSince.emplace(who, _start).second) Fail(who + " is there already");
        // Anything but an array lets somebody appear without being moved.
        if (at.IsArray()) Move(who, Place(at), 0, Json());
    }
    void Leave(const std::string& who) {
        const auto seen = _seenSince.find(who);
        if (seen == _seenSince.end()) Fail(who + " is not there");
        // Whoever leaves at the very moment of appearing gets no clip.
        if (_start > seen->second) AddClip("ActivationTrack", who, seen->second, _start - seen->second);
        _seenSince.erase(seen);
    }

    /// Until the next one when no time is given.
    void Feel(const std::string& who, const Json& emotion, double length) {
        // An emotion without a time gets a huge length that the next one cuts: begun at 2 and
        // followed by another at 6, it lasts 4. A timed one is only ever shortened, and a
        // successor that starts earlier brings it to 0 rather than below.
        const auto last = _feeling.find(who);
        if (last != _feeling.end()) {
            Json& clip = RowOf("EmotionTrack", who).clips.Items()[last->second];
            const double start = clip["start"].AsDouble();
            clip.Set("length", std::min(clip["length"].AsDouble(), std::max(0.0, _start - start)));
            _feeling.erase(last);
        }
        constexpr double ENDLESS = 1e6;
        AddClip("EmotionTrack", who, _start, length > 0 ? length : ENDLESS, {{"emotion", emotion}});
        // An index is kept instead of a reference, because the list grows. It stays right as long
        // as clips are only appended, so nothing may sort them before Write.
        _feeling[who] = RowOf("EmotionTrack", who).clips.Items().size() - 1;
        if (emotion.AsText() == "walk" && length > 0) AddSteps(length);
    }

    /// Whoever walks is heard, unless the scene has steps of its own.
    void AddSteps(double length) {
        constexpr double PACE = 0.4;
        const auto& rows = _script["script"].Items();
        // The whole script is searched, so a "heels" row after the walk silences these steps too.
        if (std::ranges::any_of(rows, [](const Json& row) { return row["sound"].AsText() == "heels"; })) return;
        // A walk of 1 gives steps at 0, 0.4 and 0.8, alternating step_1, step_2, step_1, each
        // lasting 0.2.
        for (int i = 0; i * PACE < length; ++i)
            AddClip("SoundTrack", {}, _start + i * PACE, PACE / 2, {{"sound", i % 2 ? "step_2" : "step_1"}});
    }

    void Retarget(const std::string& who, const std::string& to) {
        // PathNow must be asked before _movedTo changes below, for the clip has to find the object
        // where it hangs until now.
        AddClip("TimelineRetargetTrack", {}, _start, 0,
                {{"targetObjPath", PathNow(who)}, {"parentObjPath", PathBelow(to)}, {"stayWorldPosition", true}});
        const std::string path = PathOf(who);
        // The object keeps its own last name under the new parent: "Characters/Hazel" taken to
        // "Rooms/Hall" is then "Rooms/Hall/Hazel".
        _movedTo[path] = PathBelow(to) + path.substr(path.rfind('/'));
        // With a new parent the last values no longer count as known, so the next timed move
        // blends from wherever the object is. The colon in the prefix spares objects whose path
        // merely begins alike.
        std::erase_if(_values, [&](const auto& value) { return value.first.starts_with(path + ":"); });
    }
    /// Somebody who was taken along stands elsewhere since.
    std::string PathNow(const std::string& who) const {
        const auto moved = _movedTo.find(PathOf(who));
        return moved == _movedTo.end() ? PathOf(who) : moved->second;
    }

    void Signal(const std::string& who, const Json& operation, const Json& arg) {
        Json signal = List({_start, operation});
        // The third element exists only when the row has a `with`.
        if (!arg.IsNull()) signal.Add(arg);
        RowOf("SignalTrack", who).signals.Add(signal);
    }

    double Sound(const Json& sound, const Json& row) {
        Json& clip = AddClip("SoundTrack", {}, _start, NumberOf(row, "for", 0), {{"sound", sound}});
        if (row.Has("volume")) clip.Set("volume", row["volume"]);
        // Without `for` the clip has length 0 and the next row does not wait for the sound.
        return NumberOf(row, "for", 0);
    }

    double Mark(const std::string& label) {
        // Marks are known only once their row has been read, so Repeat can reach back but not
        // ahead.
        if (!_marks.emplace(label, _start).second) Fail("the mark \"" + label + "\" stands twice");
        AddClip("TimeMachineTrack", {}, _start, 0, {{"action", 0}, {"markerLabel", label}});
        return 0;
    }
    double Repeat(const std::string& label) {
        const auto mark = _marks.find(label);
        if (mark == _marks.end()) Fail("there is no mark \"" + label + "\" before it");
        // The jump must go back in time; a mark at the same moment would leave nothing to play
        // between the two.
        if (_start <= mark->second) Fail("nothing lies between it and its mark");
        AddClip("TimeMachineTrack", {}, _start, 0, {{"action", 2}, {"markerToJumpTo", label}});
        // Whoever waits for the player tells when it can go on.
        Row& signals = RowOf("SignalTrack", CAMERA);
        // The camera's signal track is found by type and path, so renaming it is harmless to the
        // search, and later signals to the camera land in it as well.
        signals.name = SKIP_SIGNAL;
        // The signal is sent at the time of the mark, where the repeated stretch begins, not at
        // the jump.
        signals.signals.Add(List({mark->second, "Notify"}));
        return 0;
    }

    // Whoever has not left stays until the end, and a last emotion is cut there. It needs the
    // final _length and the clips in the order in which they were added.
    void CloseOpenOnes() {
        for (const auto& [who, since] : _seenSince) AddClip("ActivationTrack", who, since, _length - since);
        for (const auto& [who, index] : _feeling) {
            Json& clip = RowOf("EmotionTrack", who).clips.Items()[index];
            const double start = clip["start"].AsDouble();
            clip.Set("length", std::min(clip["length"].AsDouble(), _length - start));
        }
    }

    /// Who is switched on comes first, and what takes things along after what moves.
    static int RankOf(const Row& row) {
        constexpr std::string_view ORDER[] = {"ActivationTrack", "AnimationTrack", "TimelineRetargetTrack"};
        // A type that is not listed gets 3, one past the last, and so comes after the listed ones.
        return static_cast<int>(std::ranges::find(ORDER, row.type) - std::begin(ORDER));
    }

    Json Write() {
        // The sort is stable, so tracks of equal rank stay in the order in which the script first
        // used them.
        std::ranges::stable_sort(_rows, {}, RankOf);
        Json tracks = Json::Array(), info = Json::Array();
        std::set<std::string> used;
        for (Row& row : _rows) {
            // The counter is shared by all tracks.
            for (const std::string own = row.name; !used.insert(row.name).second;)
                row.name = Base::Format("{0} {1}", own, _nextName++);
            // FindMissingIn reads these two keys back under exactly these spellings. Tracks
            // without a path are bound to nothing.
            if (!row.path.empty()) info.Add(Object({{"bindingName", row.name}, {"bingingObject", row.path}}));
            // Rows may jump back in time, and activation clips are added only when somebody
            // leaves, so clips are not yet in order of their start.
            std::ranges::stable_sort(row.clips.Items(), {}, [](const Json& clip) { return clip["start"].AsDouble(); });
            Json track = Object({{"type", row.type}, {"name", row.name}, {"clips", row.clips}});
            if (!row.signals.Items().empty()) track.Set("signals", row.signals);
            tracks.Add(track);
        }
        // The info track has to stay last, as FindMissingIn takes it from the back.
        tracks.Add(Object({{"type", "TimelineInfoTrack"}, {"name", "Info"}, {"info", info}}));
        return Object({{"duration", _length}, {"place", _script["place"]}, {"tracks", tracks}});
    }

    const Json& _script;
    int _row = 0;
    double _start = 0, _end = 0, _length = 0; ///< of the last row, and of all
    std::vector<Row> _rows;
    std::map<std::string, Json> _values; ///< what was last set, by "path:value"
    // Both hold start times: the first by the name of whoever is present, the second by the label
    // of the mark.
    std::map<std::string, double> _seenSince, _marks;
    std::map<std::string, std::size_t> _feeling; ///< which clip of its track is open
    // From the path given in `who` to the one after the latest goesTo.
    std::map<std::string, std::string> _movedTo;
    int _nextName = 1;
};

using Bundles = std::vector<std::shared_ptr<Bundle>>;

/// Its objects, as they stand when it is loaded and people have come to their points.
class Place {
public:
    Place(const Template& place, const Bundles& bundles) {
        // Somebody's bundle is found by the name of their point: "Hazel" takes "npc-hazel". A
        // point that already has a child is left as it is, so at most one is added.
        place.InstantiateInto(_scene);
        const SceneObject* points = FindRoot("Characters");
        for (Transform* point : points ? points->GetTransform().Children() : std::vector<Transform*>())
            for (const auto& bundle : bundles)
                if (point->ChildCount() == 0 && bundle->Name() == "npc-" + Base::ToLower(point->Owner().Name()))
                    bundle->Get<Template>("main")->Instantiate(point);
    }
    ~Place() {
        while (!_scene.Roots().empty()) _scene.Roots().front()->Destroy();
    }
    Place(const Place&) = delete;
    Place& operator=(const Place&) = delete;

    /// Null when there is none; `isOpen` when people come there only later.
    const SceneObject* Find(const std::string& path, bool& isOpen) const {
        const std::vector<std::string> parts = Base::Split(path, '/');
        const SceneObject* at = FindRoot(parts[0]);
        for (std::size_t i = 1; at && i < parts.size(); ++i) {
            // The third part of a path under Characters is not compared by name; it stands for the
            // last child of the point, whatever that is called. A point without children counts as
            // open.
            const bool isModel = i == 2 && parts[0] == "Characters";
            const int count = at->GetTransform().ChildCount();
            // Variants of furniture are made when they are needed.
            const bool isVariant = i == 4 && parts[0] == "Rooms" && parts[2] == "Decor";
            // Set anew at each step. A path of a single part never gets here, so the caller must
            // start with false.
            isOpen = (isModel && count == 0) || isVariant;
            if (isOpen) return nullptr;
            at = isModel ? &at->GetTransform().Child(count - 1).Owner() : FindBelow(*at, parts[i]);
        }
        return at;
    }
    static const SceneObject* FindBelow(const SceneObject& object, const std::string& path) {
        if (path.empty()) return &object;
        // A star searches at any depth, so "*handL" finds the hand without the bones between.
        return path.front() == '*' ? object.FindDescendant(path.substr(1)) : object.FindChild(path);
    }

private:
    const SceneObject* FindRoot(const std::string& name) const {
        // The first part of a path may name something below a root, not just a root itself.
        for (const SceneObject* root : _scene.Roots())
            if (const SceneObject* found = root->Name() == name ? root : root->FindDescendant(name)) return found;
        return nullptr;
    }

    Scene _scene;
};

/// What the tracks of one timeline look for in vain.
void FindMissingIn(const Json& text, const Timeline& timeline, const Place& place, std::vector<std::string>& missing) {
    const auto look = [&](const std::string& path) {
        bool isOpen = false;
        const SceneObject* found = place.Find(path, isOpen);
        if (!found && !isOpen) missing.push_back(timeline.Name() + ": " + timeline.place + " has no " + path);
        return found;
    };
    for (std::size_t i = 0; i < timeline.Outputs().size(); ++i) {
        // Outputs and written tracks are matched by index, so the timeline must have been made
        // from the same script and keep the order of its tracks.
        const Json& track = text["tracks"][i];
        for (const Json& clip : track["clips"].Items())
            if (clip.Has("parentObjPath")) look(clip["parentObjPath"].AsText());
        for (const Json& entry : text["tracks"].Items().back()["info"].Items()) {
            if (entry["bindingName"] != track["name"]) continue;
            const SceneObject* bound = look(entry["bingingObject"].AsText());
            const auto* motions = bound ? timeline.Outputs()[i]->As<AnimationTrack>() : nullptr;
            // The object being there is not enough for an animation: the nodes that its motions
            // move are looked up below it too.
            for (const MotionClip& motion : motions ? motions->data : std::vector<MotionClip>())
                for (const std::string& node : motion.clip->nodes)
                    if (!Place::FindBelow(*bound, node))
                        missing.push_back(timeline.Name() + ": " + track["name"].AsText() + " has no " + node);
        }
    }
}

/// That of its file, unless a scene has one of its own.
const std::string& BundleOf(const Json& document, const Json& script) {
    return script.Has("bundle") ? script["bundle"].AsText() : document["bundle"].AsText();
}

} // namespace

Json WriteTimeline(const Json& script) { return ScriptReader(script).Read(); }

void PutCutscenes(Tray& tray, const std::filesystem::path& recipes) {
    Recipes({recipes}).ForEach(
        "cutscenes", [&](const std::string&, const Json& document, const std::string& name, const Json& script) {
            // The last Write turns the JSON into text; the compiling happens in WriteTimeline.
            tray.Put(BundleOf(document, script), name + ".timeline.json", WriteTimeline(script).Write());
        });
}

// The bundle of each scene that has a place must be among `bundles` and contain its timeline.
// Scenes without a place are passed over, as there is nothing to compare them with.
std::vector<std::string> FindMissing(const std::filesystem::path& recipes, const Bundles& bundles) {
    std::vector<std::string> missing;
    Recipes({recipes}).ForEach(
        "cutscenes", [&](const std::string&, const Json& document, const std::string& name, const Json& script) {
            if (script["place"].AsText().empty()) return;
            const auto bundle = std::ranges::find(bundles, BundleOf(document, script), &Bundle::Name);
            const auto timeline = (*bundle)->Get<Timeline>(name);
            // A fresh place is built for each scene and torn down after it.
            const Place place(*Assets::Get<Template>(timeline->place), bundles);
            FindMissingIn(WriteTimeline(script), *timeline, place, missing);
        });
    return missing;
}

} // namespace Quillmont::Bake
