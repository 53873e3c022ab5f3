#pragma once
#include "core/process/ProcessFactory.h"
#include "core/scheduler/Juggler.h"
#include "game/meta/story/StoryTracks.h"
#include "platform/animation/TimelinePlayer.h"

namespace Quillmont::Core {
class SerialProcess;
}

namespace Quillmont::Game {

/// Plays cutscenes, one at a time, on one timeline player. It finds the objects of their tracks by the paths in their
/// info tracks, and tells the end of each exactly once, however it comes: by itself, by a skip, an abort or a jump.
/// Whoever skips leaves everything as it would stand had it been watched.
class CutscenesController final : public Core::IUpdateHandler, public Base::Trackable {
public:
    using Asset = std::shared_ptr<Platform::Timeline>;
    using Done = Base::Action<>;

    explicit CutscenesController(Platform::TimelinePlayer* director);
    ~CutscenesController();

    inline static Base::Event<> OnCutsceneReady; ///< after every start, of any controller
    Base::Event<Platform::Timeline*> OnCutsceneStart, OnCutsceneEnded;
    /// A dialogue waits for a tap. Kept here for those who show dialogues.
    inline static bool IsSkipAvailable = false;

    void Activate();
    void Deactivate(); ///< what waits for an end keeps waiting
    void SetActive(bool isActive);
    void Dispose(); ///< what waits is forgotten without a call
    std::string GetName() const;

    /// Once from its beginning. `onStarted` is called when it begins.
    void PlayCutscene(const Asset& asset, Done onDone, Done onStarted = nullptr);
    /// Behind a dialogue, if there is one: that is shown as soon as the timeline plays, and ends it by
    /// `AbortCurrentCutscene` when it is done. Both may be missing.
    void PlayDialogCutscene(const Asset& asset, bool forceLoop, Core::AsyncAction dialogue, bool needScrollMainCamera,
                            Done onDone);
    /// Leaves what it would leave, without playing it.
    void SkipCutscene(const Asset& asset, Done onDone);
    void AbortCurrentCutscene();
    void AbortCurrentCutsceneBySkipper();
    void RemoveFromSkipper();

    /// Leaves a loop inside the timeline: it goes on from where it is.
    void BreakLoop();
    void FastEndCurrentCutscene(Done onDone);
    void SetCutsceneSpeed(double speed);
    void RewindCutscene() { SetCutsceneSpeed(_cutsceneRewindSpeed); }
    void RewindCurrentCutscene() { DispatchCutsceneEnd(); }
    void ManualSkip() { DispatchCutsceneEnd(); }
    void ClearDirector();

    /// Binds what is not bound yet. What cannot be found is logged and stays unbound.
    void RepairBindings(const Asset& cutscene, Done onDone);
    void RepairBindings(bool force, Done onDone); ///< of the current one; `force` looks for everything anew
    /// By scene path; null when it is not there. Throws when a character has no such part.
    static Platform::SceneObject* FindBindingObject(const std::string& fullName, bool needDebug);
    static TimelineInfoTrack* FindInfoTrack(Platform::Timeline* asset);
    static TimeMachineTrack* FindTimeMachineTrack(Platform::Timeline& asset);
    /// Binds the cutscene camera's track to this camera and mutes all others. Undo it with the next two.
    static void RepairCamera(Platform::SceneObject& camera, const Asset& asset, Platform::TimelinePlayer& director);
    static void SetMutedFlag(Platform::Timeline& asset, bool flag);
    static void ClearBindings(Platform::TimelinePlayer& director, Platform::Timeline& asset);

    /// While the cutscene camera is in use: glides it to where the next timeline begins.
    void PrepareCutsceneCamera(const Asset& asset, Done onDone);
    void ValidateCutsceneCam();
    static void ScrollMainToCutsceneCamera(bool forced, Done onDone);
    void ZoomCutsceneCameraToAppropriateZoom(Done onDone);
    static void ShowHideNpcs(Platform::Timeline& cutscene);

    // For testers.
    void SkipCutsceneDebug(const Asset& asset, Done onDone);
    void PlayTestCutSceneDebug(const Asset& asset, Done onDone) {
        PlayDialogCutscene(asset, false, nullptr, false, std::move(onDone));
    }
    const Asset& GetCurrentClipDebug() const { return _currentCutscene; }
    static void InfoTrackTest(Platform::Timeline& cutscene);
    static void SkipFlagTest(Platform::Timeline& cutscene);

private:
    struct BindingInfo {
        std::string bundleName, assetPath, gameType;
    };

    void Update() override;
    void Run(const std::shared_ptr<Core::SerialProcess>& chain, Done onDone);
    void Load(const Asset& cutscene, bool loop);
    void ProcessPlayingCutscene(const Asset& cutscene, bool loop);
    void ProcessCutsceneEnded();
    void DispatchCutsceneEnd();
    void UnmuteTimeMachine();
    /// To just before the end, and after this frame it ends.
    Platform::Routine ProcessSkipCutscene();
    Platform::Routine WaitForCutsceneEnd();
    Platform::Routine FastPlay();

    void RestoreBindingsFromScene(Platform::Timeline& cutscene);
    void RestoreBindingFromBundle(Platform::TimelineTrack& output, const std::string& path, Done onDone);
    static void LoadBindingObject(const std::string& objectScenePath, Base::Action<Platform::SceneObject*> onLoaded);
    static BindingInfo ConstructBindingInfo(std::vector<std::string> parts, const Platform::SceneObject* decorParent);

    Asset _currentCutscene;
    Platform::Ref<Platform::TimelinePlayer> _director, _testDirector;
    bool _isActive = false, _isLoop = false;
    bool _isPreparing = false, _isUnwanted = false; ///< it is about to begin; it was given up before that
    double _cutsceneRewindSpeed = 0, _duration = 0;
    int _plays = 0;      ///< counts what was begun, so that a late end does not end the next one
    Asset _mutedMachine; ///< whose time machine is muted until it ends
    std::vector<std::shared_ptr<Core::Process>> _chains; ///< that may still run
};

} // namespace Quillmont::Game
