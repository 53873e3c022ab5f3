#pragma once
#include "base/Event.h"
#include "platform/animation/TimelineTracks.h"
#include "platform/draw/Material.h"
#include "ui/framework/overlays/CutsceneHider.h"

namespace Quillmont::Game {

/// What stands beside the tracks of cutscenes: where in the scene each of them finds its object. The baker writes it.
class TimelineInfoTrack final : public Platform::TimelineTrack {
public:
    struct TLInfo {
        std::string bindingName;   ///< the name of the track
        std::string bingingObject; ///< its scene path; empty for what is no object. Stored files spell the key so.
        void Fields(Base::JsonFields& f) { f("bindingName", bindingName)("bingingObject", bingingObject); }
    };
    std::vector<TLInfo> info;

    /// The first that names the track; null when there is none.
    const TLInfo* Find(const TimelineTrack& output) const;

protected:
    void Read(const Base::Json& track, Platform::IAssetSource& assets) override;
};

/// Marks places of a timeline and jumps to them each time a clip is reached, until its track is muted or the timeline
/// is moved past it.
struct TimeMachineClip {
    enum class TimeMachineAction { Marker = 0, JumpToTime = 1, JumpToMarker = 2 };
    enum class Condition { Always = 0, Never = 1 };
    TimeMachineAction action = TimeMachineAction::Marker;
    Condition condition = Condition::Always;
    std::string markerToJumpTo, markerLabel;
    float timeToJumpTo = 0;

    bool ConditionMet() const { return condition == Condition::Always; }
    void Fields(Base::JsonFields& f);
};
class TimeMachineTrack final : public Platform::TimelineTrackOf<TimeMachineClip> {
public:
    std::unique_ptr<Platform::TimelineMixer> MakeMixer() const override;
};

/// Moves an object under another parent, once in each playback.
struct TimelineRetargetData {
    std::string targetObjPath, parentObjPath; ///< scene paths
    bool stayWorldPosition = false;
    void Fields(Base::JsonFields& f);
};
class TimelineRetargetTrack final : public Platform::TimelineTrackOf<TimelineRetargetData> {
public:
    std::unique_ptr<Platform::TimelineMixer> MakeMixer() const override;
};

/// Gives the bound renderer another material while a clip plays.
struct TimelineChangeMaterialData {
    std::string materialName;
    std::shared_ptr<const Platform::Material> materialToSet;
    void Fields(Base::JsonFields& f) { f("materialToSet", materialName); }
    void Resolve(Platform::IAssetSource& assets);
};
class TimelineChangeMaterialTrack final : public Platform::TimelineTrackOf<TimelineChangeMaterialData> {
public:
    std::unique_ptr<Platform::TimelineMixer> MakeMixer() const override;

private:
    friend class TimelineChangeMaterialMixer;
    /// Before the first clip; a rebuilt playback still knows it.
    mutable std::optional<std::shared_ptr<const Platform::Material>> _originalMaterial;
};

enum class ERobotEmotion {
    _1_Neutral = 1,
    _2_Surprised,
    _3_Enamoured,
    _4_PokerFace,
    _5_Cry,
    _6_Phone,
    _7_Empty,
    _8_Broken,
    _9_Angry,
    _10_Expletive,
};
/// Switches the faces of the robot, which are objects below its head.
struct RobotEmotionChangerClipData {
    ERobotEmotion emotion = ERobotEmotion::_1_Neutral;
    void Fields(Base::JsonFields& f) { f("emotion", emotion); }
};
class RobotEmotionChangerTrack final : public Platform::TimelineTrackOf<RobotEmotionChangerClipData> {
public:
    std::unique_ptr<Platform::TimelineMixer> MakeMixer() const override;
};

/// Tells over a curtain that time passes.
struct CutsceneHiderClipData {
    Ui::EHiderLocale Locale = Ui::EHiderLocale::SomeTimeLater;
    void Fields(Base::JsonFields& f) { f("Locale", Locale); }
};
class CutsceneHiderTrack final : public Platform::TimelineTrackOf<CutsceneHiderClipData> {
public:
    std::unique_ptr<Platform::TimelineMixer> MakeMixer() const override;
};

/// Where a bubble comes up beside whoever it belongs to.
enum class ECharBubbleSide {
    SelfControl, ///< the bubble knows
    LeftBottom,
    LeftMidBottom,
    RightMidBottom,
    RightBottom,
    LeftTop,
    LeftMidTop,
    RightMidTop,
    RightTop,
};
/// A bubble with a picture, and one with words. These only tell of it; whoever shows bubbles reads them.
struct CharBubbleIconClip {
    std::string icon; ///< a template
    ECharBubbleSide SpawnSide = ECharBubbleSide::SelfControl;
    void Fields(Base::JsonFields& f) { f("icon", icon)("SpawnSide", SpawnSide); }
};
struct CharBubbleTextClip {
    ECharBubbleSide SpawnSide = ECharBubbleSide::SelfControl;
    void Fields(Base::JsonFields& f) { f("SpawnSide", SpawnSide); }
};
using CharBubbleIconTrack = Platform::TimelineTrackOf<CharBubbleIconClip>;
using CharBubbleTextTrack = Platform::TimelineTrackOf<CharBubbleTextClip>;

/// The bound figure shows an emotion while a clip plays, and is at rest again when none does.
struct EmotionClip {
    std::string emotion;
    void Fields(Base::JsonFields& f) { f("emotion", emotion); }
};
class EmotionTrack final : public Platform::TimelineTrackOf<EmotionClip> {
public:
    std::unique_ptr<Platform::TimelineMixer> MakeMixer() const override;
};

/// Sounds, as loud as the player's settings allow.
struct SoundClip {
    std::string sound;
    float volume = 1;
    void Fields(Base::JsonFields& f) { f("sound", sound)("volume", volume); }
};
class SoundTrack final : public Platform::TimelineTrackOf<SoundClip> {
public:
    std::unique_ptr<Platform::TimelineMixer> MakeMixer() const override;
};

/// A cutscene that waits for the player in a loop tells by its signal "Notify" that it can now be left.
class SkipCutsceneReceiver final : public Platform::Component {
    COMPONENT(SkipCutsceneReceiver)
public:
    inline static Base::Event<> OnAvailableSkip;
    void Notify() { OnAvailableSkip.Raise(); }
};

/// As timelines name them.
void AddStoryTracks();

} // namespace Quillmont::Game
