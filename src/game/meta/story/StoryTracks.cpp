/*
 * Gives timelines the story's own tracks: jumps in time, changes of parent, faces, emotions,
 * sounds, a hider over the screen and swapped materials. A track makes a mixer, and the mixer's
 * Show gets the state of the clips at a moment and applies it to the scene. The clips of the
 * moment, the track's clips and its data go by the same index, so their order must agree. Mixers
 * remember what they have already done, because Show comes again while a clip lasts. During a
 * skip, jumps and sounds are left out and no hider is opened, but whatever changes the scene for
 * good still happens.
 */
#include "game/meta/story/StoryTracks.h"
#include "base/Text.h"
#include "game/meta/story/CutscenePaths.h"
#include "game/people/IActor.h"
#include "platform/animation/TimelinePlayer.h"
#include "platform/draw/Renderer.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(SkipCutsceneReceiver, Component) { type.Operation("Notify", &SkipCutsceneReceiver::Notify); }

namespace {

// Moves the player when it comes upon a clip whose condition is met. With a marker "wait" at
// second 2 and a clip at second 8 that jumps to "wait", the timeline repeats from 2 to 8 until the
// condition no longer holds. Markers are collected beforehand, so a jump may lead forwards as well
// as back.
class TimeMachineMixer final : public TimelineMixer {
public:
    explicit TimeMachineMixer(const TimeMachineTrack& track) : _track(track) {
        for (std::size_t i = 0; i < track.data.size(); ++i)
            if (track.data[i].action == TimeMachineClip::TimeMachineAction::Marker)
                _markerClips.emplace(track.data[i].markerLabel, track.clips[i].start); // the first of a label counts
    }

    void Show(const TimelineMoment& moment) override {
        using enum TimeMachineClip::TimeMachineAction;
        // A loop would otherwise throw the skip back before it reaches the end.
        if (moment.isSkipping) return;
        for (std::size_t i = 0; i < moment.clips.size(); ++i) {
            const TimeMachineClip& clip = _track.data[i];
            if (moment.clips[i].weight <= 0 || clip.action == Marker || !clip.ConditionMet()) continue;
            if (clip.action == JumpToTime) {
                moment.player.SetTime(clip.timeToJumpTo);
                continue;
            }
            // Any action but a marker or a jump to a time ends up here. An unknown label leaves
            // the time alone and also ends the look at the remaining clips.
            const auto marker = _markerClips.find(clip.markerToJumpTo);
            if (marker == _markerClips.end()) return;
            moment.player.SetTime(marker->second);
        }
    }

private:
    const TimeMachineTrack& _track;
    std::map<std::string, double> _markerClips;
};

class TimelineRetargetMixer final : public TimelineMixer {
public:
    explicit TimelineRetargetMixer(const TimelineRetargetTrack& track)
        : _track(track), _clipExecuted(track.clips.size()) {}

    void Show(const TimelineMoment& moment) override {
        for (std::size_t i = 0; i < moment.clips.size(); ++i) {
            if (moment.clips[i].weight <= 0 || _clipExecuted[i]) continue;
            // Noted before the move, so a clip whose objects are not found is not tried again. A
            // timeline that loops over the clip does not move the object a second time either.
            _clipExecuted[i] = true;
            Move(_track.data[i]);
        }
    }

private:
    static void Move(const TimelineRetargetData& data) {
        SceneObject* target = CutscenePaths::FindActive(data.targetObjPath);
        // Only the parent's path is adapted to the model that is present; the target is looked for
        // as it is written. If either is missing, the object stays where it is.
        SceneObject* parent = CutscenePaths::FindActive(CutscenePaths::WithPresentModel(data.parentObjPath));
        if (target && parent) target->GetTransform().SetParent(&parent->GetTransform(), data.stayWorldPosition);
    }

    const TimelineRetargetTrack& _track;
    std::vector<bool> _clipExecuted;
};

class RobotEmotionChangerMixer final : public TimelineMixer {
public:
    explicit RobotEmotionChangerMixer(const RobotEmotionChangerTrack& track)
        : _track(track), _isShown(track.clips.size()) {}

    void Show(const TimelineMoment& moment) override {
        if (!moment.bound) return;
        for (std::size_t i = 0; i < moment.clips.size(); ++i) {
            const bool plays = moment.clips[i].isPlaying;
            // The object's id is remembered instead of a mere flag: if another robot is bound
            // while the clip plays, it gets the face too. When the clip ends, the face stays.
            if (plays && _isShown[i] != moment.bound->Id()) ShowFace(*moment.bound, _track.data[i].emotion);
            _isShown[i] = plays ? moment.bound->Id() : 0;
        }
    }

private:
    static void ShowFace(const SceneObject& robot, ERobotEmotion emotion) {
        constexpr const char* FACES[] = {"",      "em_01", "em_06", "em_03", "em_08", "em_07",
                                         "em_09", "",      "em_05", "em_02", "em_04"};
        const SceneObject* top = robot.FindChild("robot_base/robot_top");
        if (!top) return;
        const auto index = static_cast<std::size_t>(emotion);
        // The emotion's number is the index, so the order of the table must follow the enum: 2
        // gives "em_06". The check keeps a number past the end from reading outside the table.
        const std::string_view face = index < std::size(FACES) ? FACES[index] : "";
        // Everything below the top is switched on or off by its name, nested objects included, so
        // nothing but faces should hang there.
        top->Walk(true, [&](const SceneObject& object) {
            if (&object != top) const_cast<SceneObject&>(object).SetActive(object.Name() == face);
            return false;
        });
    }

    const RobotEmotionChangerTrack& _track;
    std::vector<std::int64_t> _isShown; ///< by clip, on which object
};

class CutsceneHiderMixer final : public TimelineMixer {
public:
    explicit CutsceneHiderMixer(const CutsceneHiderTrack& track) : _track(track) {}
    // Playback may end in the middle of a clip, and the hider must not stay on the screen then.
    ~CutsceneHiderMixer() override { Hide(); }

    void Show(const TimelineMoment& moment) override {
        constexpr float LONGEST = 5;
        for (std::size_t i = 0; i < moment.clips.size(); ++i) {
            if (!moment.clips[i].isPlaying) {
                // Just the clip that opened the hider closes it. If clip 0 ends as clip 1 begins,
                // this frees the place in time for clip 1 within the same loop.
                if (_shown == i) Hide();
            } else if (!_shown && !moment.isSkipping && Ui::HiderController::TryGet()) {
                _hider = Ui::HiderController::Get().CreateCutsceneHider(LONGEST);
                _hider->Load(_track.data[i].Locale);
                _hider->Show();
                _shown = i;
            }
        }
    }

private:
    void Hide() {
        _shown.reset();
        const Ref<Ui::CutsceneHider> hider = std::exchange(_hider, {});
        Ui::HiderController* controller = Ui::HiderController::TryGet();
        // By now the controller may be showing another hider, which is not ours to close.
        if (hider && controller && controller->Hider() == hider.TryGet()) controller->Hide();
    }

    const CutsceneHiderTrack& _track;
    std::optional<std::size_t> _shown; ///< which clip's; it may have closed itself since
    Ref<Ui::CutsceneHider> _hider;
};

class EmotionMixer final : public TimelineMixer {
public:
    explicit EmotionMixer(const EmotionTrack& track) : _track(track) {}

    void Show(const TimelineMoment& moment) override {
        // Where clips overlap, the last one in the list wins; -1 stands for none and brings the
        // idle emotion back.
        int shown = -1;
        for (std::size_t i = 0; i < moment.clips.size(); ++i)
            if (moment.clips[i].isPlaying) shown = static_cast<int>(i);
        // Without a bound object `_shown` is left as it is, so the emotion is made up for once
        // there is one.
        if (!moment.bound || shown == _shown) return;
        _shown = shown;
        static const std::string IDLE = "idle";
        if (auto* actor = moment.bound->FindInChildren<IActor>(true))
            actor->ShowEmotion(shown < 0 ? IDLE : _track.data[static_cast<std::size_t>(shown)].emotion);
    }

private:
    const EmotionTrack& _track;
    int _shown = -1;
};

class SoundMixer final : public TimelineMixer {
public:
    explicit SoundMixer(const SoundTrack& track) : _track(track), _wasPlaying(track.clips.size()) {}

    void Show(const TimelineMoment& moment) override {
        for (std::size_t i = 0; i < moment.clips.size(); ++i) {
            const bool begins = moment.clips[i].isPlaying && !_wasPlaying[i];
            // Kept up during a skip as well: if the skip ends inside a clip, its sound does not
            // start halfway through. A clip that is left and entered again sounds again.
            _wasPlaying[i] = moment.clips[i].isPlaying;
            if (begins && !moment.isSkipping)
                Ui::IUiGame::Get().PlaySound(moment.player, _track.data[i].sound, _track.data[i].volume);
        }
    }

private:
    const SoundTrack& _track;
    std::vector<bool> _wasPlaying;
};

} // namespace

class TimelineChangeMaterialMixer final : public TimelineMixer {
public:
    explicit TimelineChangeMaterialMixer(const TimelineChangeMaterialTrack& track) : _track(track) {}

    void Show(const TimelineMoment& moment) override {
        auto* renderer = moment.bound ? moment.bound->Find<Renderer>() : nullptr;
        if (!renderer) return;
        // Has to be taken before the first change, or the swapped material would pass for the
        // original.
        if (!_track._originalMaterial) _track._originalMaterial = renderer->GetMaterial();
        // The first clip with any weight decides; between clips the original is back.
        for (std::size_t i = 0; i < moment.clips.size(); ++i)
            if (moment.clips[i].weight > 0) return renderer->SetMaterial(_track.data[i].materialToSet);
        renderer->SetMaterial(*_track._originalMaterial);
    }

    // Puts the original back even if playback stops inside a clip. If Show never found a renderer,
    // there is nothing to restore.
    void OnStopped(SceneObject* bound) override {
        auto* renderer = bound ? bound->Find<Renderer>() : nullptr;
        // Forgotten then: the next playback may find another one.
        const auto original = std::exchange(_track._originalMaterial, std::nullopt);
        if (renderer && original) renderer->SetMaterial(*original);
    }

private:
    const TimelineChangeMaterialTrack& _track;
};

void TimelineInfoTrack::Read(const Base::Json& track, IAssetSource&) {
    Base::JsonFields::ReadJson(track["info"], info);
}

// Goes by the name of the output: of several entries with one name the first counts, and outputs
// that share a name share the entry. Null when there is none.
const TimelineInfoTrack::TLInfo* TimelineInfoTrack::Find(const TimelineTrack& output) const {
    for (const TLInfo& entry : info)
        if (entry.bindingName == output.name) return &entry;
    return nullptr;
}

// The strings are the keys in the stored timelines; a member may be renamed freely, a key may not.
void TimeMachineClip::Fields(Base::JsonFields& f) {
    f("action", action)("condition", condition)("markerToJumpTo", markerToJumpTo)("markerLabel", markerLabel);
    f("timeToJumpTo", timeToJumpTo);
}

void TimelineRetargetData::Fields(Base::JsonFields& f) {
    f("targetObjPath", targetObjPath)("parentObjPath", parentObjPath)("stayWorldPosition", stayWorldPosition);
}

// Looked up by name here, so that the mixer can set the material without searching during a frame.
void TimelineChangeMaterialData::Resolve(IAssetSource& assets) { materialToSet = assets.Get<Material>(materialName); }

// The mixer holds a reference to the track, not a copy, so the track must outlive it.
template<class Mixer, class Track>
std::unique_ptr<TimelineMixer> Make(const Track& track) {
    return std::make_unique<Mixer>(track);
}
using Made = std::unique_ptr<TimelineMixer>;
Made TimeMachineTrack::MakeMixer() const { return Make<TimeMachineMixer>(*this); }
Made TimelineRetargetTrack::MakeMixer() const { return Make<TimelineRetargetMixer>(*this); }
Made TimelineChangeMaterialTrack::MakeMixer() const { return Make<TimelineChangeMaterialMixer>(*this); }
Made RobotEmotionChangerTrack::MakeMixer() const { return Make<RobotEmotionChangerMixer>(*this); }
Made CutsceneHiderTrack::MakeMixer() const { return Make<CutsceneHiderMixer>(*this); }
Made EmotionTrack::MakeMixer() const { return Make<EmotionMixer>(*this); }
Made SoundTrack::MakeMixer() const { return Make<SoundMixer>(*this); }

// Each type is registered under its own class name; a new kind of track has to be added here too,
// or that name leads to nothing.
void AddStoryTracks() {
    TimelineTrackTypes::Add<TimelineInfoTrack>("TimelineInfoTrack");
    TimelineTrackTypes::Add<TimeMachineTrack>("TimeMachineTrack");
    TimelineTrackTypes::Add<TimelineRetargetTrack>("TimelineRetargetTrack");
    TimelineTrackTypes::Add<TimelineChangeMaterialTrack>("TimelineChangeMaterialTrack");
    TimelineTrackTypes::Add<RobotEmotionChangerTrack>("RobotEmotionChangerTrack");
    TimelineTrackTypes::Add<CutsceneHiderTrack>("CutsceneHiderTrack");
    TimelineTrackTypes::Add<CharBubbleIconTrack>("CharBubbleIconTrack");
    TimelineTrackTypes::Add<CharBubbleTextTrack>("CharBubbleTextTrack");
    TimelineTrackTypes::Add<EmotionTrack>("EmotionTrack");
    TimelineTrackTypes::Add<SoundTrack>("SoundTrack");
}

} // namespace Quillmont::Game
