/*
 * Carries what cutscenes ask for over to the location screen, the camera controller, the bundles,
 * the player's quests and the skipper. It keeps nothing between calls: each one looks up what is
 * there at that moment. Turning the scene camera on or off and keeping a camera in place do
 * nothing when their target is absent, whereas scrolling the main camera and zooming the cutscene
 * camera need a camera controller. Queries give null, an empty string or 0 when there is nothing
 * to tell.
 */
#include "game/meta/home/LocationStory.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/LocationScreen.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/AppContent.h"
#include "game/shell/ITestMachine.h"
#include "game/shell/Skipper.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;

SceneObject* LocationStory::CutsceneCamera() {
    const LocationScreen* screen = LocationScreen::TryGet();
    return screen && screen->CurrentArtScene() ? &screen->CurrentArtScene()->CutsceneCameraObject() : nullptr;
}

SceneObject* LocationStory::MainCamera() { return &AppContent::Get().Cameras().game->Owner(); }

void LocationStory::DisableSceneCamera() {
    if (auto* screen = LocationScreen::TryGet()) screen->DisableSceneCamera();
}

void LocationStory::EnableSceneCamera() {
    if (auto* screen = LocationScreen::TryGet()) screen->EnableSceneCamera();
}

bool LocationStory::HasCameraController() const { return CameraController::TryGet(); }

void LocationStory::ScrollMainToCutsceneCamera(float speed, bool isForced, bool takesSize, Done onDone) {
    CameraController::Get().ScrollMainToCutsceneCamera(std::move(onDone), speed, isForced, takesSize);
}

void LocationStory::ScrollCamera(SceneObject& camera, Vec3 position, float size, float seconds, Done onDone) {
    // Called on the class itself, so this scroll needs no controller object, unlike the two that
    // go through Get.
    CameraController::ScrollCamera(camera.Get<Camera>(), position, size, seconds, std::move(onDone));
}

void LocationStory::ZoomCutsceneCameraToAppropriateZoom(Done onDone) {
    CameraController::Get().ZoomCutsceneCameraToAppropriateZoom(std::move(onDone));
}

void LocationStory::StopTrackingCurrentSplitModeController() {
    if (auto* screen = LocationScreen::TryGet()) screen->StopTrackingCurrentSplitModeController();
}

void LocationStory::KeepInPlace(SceneObject& camera) {
    const auto* cameras = CameraController::TryGet();
    // A camera is left where it is when there is no controller or it has no bounds.
    if (cameras && cameras->Bounds()) cameras->Bounds()->Fit(camera.Get<Camera>());
}

std::string LocationStory::FindDecorBundle(int decorId, const std::string& variant) {
    const Core::BundleLibItem* bundle = DecorSkinLibrary::FindBundleById(decorId, variant);
    return bundle ? bundle->title : std::string();
}

bool LocationStory::InstantiateFromBundle(const std::string& bundle, const std::string& asset, Transform* parent,
                                          Base::Action<SceneObject*> onLoaded) {
    const Core::BundleLibItem* item = Core::BundleLibrary::Get().GetBundleByName(bundle, true);
    if (!item) return false;
    PlaceBundles::Get().Open(*item, [=, below = Ref<Transform>(parent)](const PlaceBundles::BundleRef& opened) {
        const auto made = opened ? opened->Find<Template>(asset) : nullptr;
        // The parent may have gone while the bundle was opening. The raw pointer tells only
        // whether a parent was asked for, and the reference whether it still lives; without this
        // check the object would be made under no parent at all.
        if (!made || (parent && !below)) return onLoaded(nullptr);
        SceneObject& object = made->Instantiate(below.TryGet());
        object.SetName(std::string(TitleOf(asset))); // by which the place for it remembers what was there last
        onLoaded(&object);
    });
    return true;
}

int LocationStory::FirstCurrentQuestId() const {
    // Quests are looked at only when there is a player, so this can be asked before one exists.
    const QuestController* quests = Player::TryGet() ? Player::Get().Quests : nullptr;
    return quests && !quests->CurrentQuests().empty() ? quests->CurrentQuests().front().id : 0;
}

float LocationStory::CutsceneRewindSpeed() const {
    const ControlClient* control = ControlLibrary::Client();
    return control ? control->cutsceneRewindSpeed : 0;
}

void LocationStory::AddSkipHandler(Done handler, ESkip tag) {
    // The tag is carried over by its number, so ESkip and the skipper's own tags must keep equal
    // values. Removal casts in the same way.
    Skipper::AddSkipHandler(std::move(handler), static_cast<Skipper::SkipHandlerTagType>(tag));
}
void LocationStory::TellDialogueWaits() { ITestMachine::Get().Dialog(); }
void LocationStory::RemoveSkipHandler(Done handler, ESkip tag) {
    Skipper::RemoveSkipHandler(handler, static_cast<Skipper::SkipHandlerTagType>(tag));
}

} // namespace Quillmont::Game
