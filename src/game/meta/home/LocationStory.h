/*
 * Declares the place's side of the cutscene interface. It has no fields, so nothing here goes
 * stale when another place is shown.
 */
#pragma once
#include "game/meta/story/IStoryGame.h"

namespace Quillmont::Game {

/// Answers cutscenes for the place that is shown.
class LocationStory final : public IStoryGame {
public:
    // Null while no place or no art scene is shown.
    Platform::SceneObject* CutsceneCamera() override;
    Platform::SceneObject* MainCamera() override;
    void DisableSceneCamera() override;
    void EnableSceneCamera() override;
    // To be asked before scrolling the main camera or zooming the cutscene camera.
    bool HasCameraController() const override;
    void ScrollMainToCutsceneCamera(float speed, bool isForced, bool takesSize, Done onDone) override;
    void ScrollCamera(Platform::SceneObject& camera, Platform::Vec3 position, float size, float seconds,
                      Done onDone) override;
    void ZoomCutsceneCameraToAppropriateZoom(Done onDone) override;
    void StopTrackingCurrentSplitModeController() override;
    void KeepInPlace(Platform::SceneObject& camera) override;

    std::string FindDecorBundle(int decorId, const std::string& variant) override;
    // False means the bundle's name is unknown and onLoaded will not be called. After true it gets
    // the object or null, possibly before this returns.
    bool InstantiateFromBundle(const std::string& bundle, const std::string& asset, Platform::Transform* parent,
                               Base::Action<Platform::SceneObject*> onLoaded) override;
    int FirstCurrentQuestId() const override;
    float CutsceneRewindSpeed() const override;
    void AddSkipHandler(Done handler, ESkip tag) override;
    void RemoveSkipHandler(Done handler, ESkip tag) override;
    void TellDialogueWaits() override;
};

} // namespace Quillmont::Game
