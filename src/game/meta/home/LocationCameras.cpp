/*
 * Points the cutscene camera at a piece of furniture, or at the first picture of a film, and
 * brings the player's camera to the same view. SetCutsceneCameraToDecor does the framing for
 * previews, quests and edits alike; its callers then scroll or jump there and, where something is
 * to be chosen, open the state for it. Scrolling takes time, so the callbacks check that the
 * screen and the furniture are still there before they go on.
 */
#include "game/meta/home/CameraController.h"
#include "game/meta/home/LocationSceneStateMachine.h"
#include "game/meta/home/LocationScreen.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/meta/story/CutscenesController.h"
#include "game/meta/story/NpcsManager.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/IGameScreens.h"
#include "platform/input/HitArea.h"
#include "platform/scene/EnumNames.h"
// What the screen of the places does with its cameras, and how what stands there is changed.

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

constexpr float SCROLL_SPEED = 40;

/// Sizes are made for upright screens. Wide ones see so much beside a thing that the camera can go nearer.
float SizeOnWideScreens(float size, float heightOfThing) {
    // The size is half the visible height, hence the division by 2. Size 10 becomes 5.625 for a
    // thing 4 high, which needs only 2.74; a thing 9 high needs 9 / 0.73 / 2 = 6.16 and gets that.
    // The result does not fall below zoomMin.
    constexpr float UPRIGHT = 9 / 16.0f, ABOVE_STRIP = 0.73f; // a part of the height
    return std::max({size * UPRIGHT, heightOfThing / ABOVE_STRIP / 2, ControlLibrary::Client()->camera.zoomMin});
}

/// The camera goes there first. It takes its time: the player may have gone elsewhere before it is there.
void GoAndChoose(LocationScreen& place, SceneDecor& decor, BuyDecorState::Choice choice) {
    choice.decor = &decor;
    place.SetCutsceneCameraToDecor(decor);
    const auto begin = [&place, decor = Ref<SceneDecor>(decor), choice = std::move(choice)] {
        // If the screen has changed its state or the furniture is gone, the choice is dropped and
        // neither of its callbacks is called.
        const bool isStillShown = place.State() == BaseScreen::StateType::WaitingForEndWork;
        if (decor && isStillShown) LocationSceneStateMachine::Get().SwitchToBuyDecorState(choice);
    };
    CameraController::Get().ScrollMainToCutsceneCamera(Bind(&place, begin), SCROLL_SPEED, false, true);
}

/// The player owns the looks that cost nothing, and where no films are shown those that a film would bring.
void GiveFreeLooks(const SceneDecor& decor) {
    const DecorLibItem* item = decor.GetDecorLibItem();
    if (!item) return;
    DecorController& record = *Player::Get().Decor;
    DecorSkinLibrary& looks = DecorSkinLibrary::Get();
    for (const DecorSkinLibItem* skin : looks.EnumerateDefaultSkinsForDecor(item->id))
        record.AddSkin(decor.ScenePath(), skin->systemId);
    if (SkinsPanel::CanShowAds(false)) return;
    for (const DecorSkinLibItem* skin : looks.EnumerateItemsForDecor(item->id))
        if (skin->IsAvailableAds()) record.AddSkin(decor.ScenePath(), skin->systemId);
}

/// Keeps what was chosen until whoever asked can hear it.
class HeldChoice {
public:
    explicit HeldChoice(LocationScreen::OnChosen onChosen) : _onChosen(std::move(onChosen)) {}
    // Works in either order. A choice made before LetHear is stored and passed on there, the last
    // one if there were several; after LetHear a choice goes straight through.
    void Choose(const std::string& variant) {
        _variant = variant;
        if (_isHeard) _onChosen(variant);
    }
    void LetHear() {
        _isHeard = true;
        if (_variant) _onChosen(*_variant);
    }

private:
    LocationScreen::OnChosen _onChosen;
    std::optional<std::string> _variant;
    bool _isHeard = false;
};

} // namespace

void LocationScreen::EnableSceneCamera() {
    _mainCamera->Owner().SetActive(true);
    if (_currentArtScene) _currentArtScene->SetCutsceneCameraActive(false);
    CameraController::Get().Activate();
}

void LocationScreen::DisableSceneCamera() {
    if (_currentArtScene) _currentArtScene->SetCutsceneCameraActive(true);
    _mainCamera->Owner().SetActive(false);
    CameraController::Get().Deactivate();
}

void LocationScreen::StopTrackingCurrentSplitModeController() {
    if (_currentArtScene) _currentArtScene->StopTrackingSplitModeController();
}

// Frames the furniture in three steps: size, position, then limits. It moves the cutscene camera
// alone and leaves it to the callers how the player's camera follows. A current art scene is
// required.
void LocationScreen::SetCutsceneCameraToDecor(const SceneDecor& decor) {
    constexpr float ABOVE_STRIP = 0.2f, ROOM = 1.06f;
    Camera& camera = _currentArtScene->CutsceneCamera();
    const DecorLibItem* item = decor.GetDecorLibItem();
    const float size = item && item->zoom > 0 ? item->zoom : ControlLibrary::Client()->defaultDecorZoom;
    const HitArea* area = decor.Owner().Find<HitArea>();
    const Vec3 thing = (area ? area->Size() : Vec3{}) * ROOM;
    // The width fits when the size is at least half of it divided by the aspect. A thing 10 wide
    // becomes 10.6 with ROOM, and at an aspect of 0.5625 needs 10.6 / 0.5625 / 2 = 9.42, so a zoom
    // of 8 is widened to that.
    camera.SetSize(
        std::max(camera.Aspect() > 1 ? SizeOnWideScreens(size, thing.y) : size, thing.x / camera.Aspect() / 2));
    // The camera sits lower than the thing by a fifth of its size, which puts the thing above the
    // middle: at size 10 the centre lies 2 units below it. Without a position the camera stays
    // where it was.
    if (const auto place = decor.GetPosition())
        camera.GetTransform().SetPosition(
            {place->x, place->y - camera.Size() * ABOVE_STRIP, camera.GetTransform().Position().z});
    // The player's camera follows there, and must not show what lies beyond the place.
    const CameraBounds& bounds = _currentArtScene->CameraBounds();
    // The size is cut before the position is clamped, since how far the camera may move depends on
    // how much it sees.
    camera.SetSize(std::min(camera.Size(), bounds.LargestSize(camera)));
    bounds.Clamp(camera);
}

// Where the camera looks first.

/// As the cutscene begins that comes next.
void LocationScreen::UpdateMainCamProperties(Done onDone) {
    // The early ways out call onDone as well, so the caller goes on even when no view was set. A
    // new view needs a decorating range and a first quest that is not in the state During.
    const QuestController* quests = Player::Get().Quests;
    if (!quests || quests->CurrentQuests().empty() || !quests->CurrentRange() ||
        quests->CurrentRange()->Type() != EQuestType::Decorating)
        return onDone();
    const auto& current = quests->CurrentQuests().front();
    const QuestLibItem* quest = QuestLibrary::Get().GetItem(current.id);
    const Core::BundleLibItem* item = quest ? quest->BundleLibItem() : nullptr;
    if (!item || current.state == QuestController::QuestState::During) return onDone();
    // The film is looked up by the name of the quest's state with "_1" behind it. If the bundle or
    // the film is missing, the camera stays as it is.
    PlaceBundles::Get().Open(*item, Bind(this, [this, onDone, name = std::string(NameOf(current.state)) + "_1"](
                                                   const PlaceBundles::BundleRef& bundle) {
        if (const auto timeline = bundle ? bundle->Find<Timeline>(name) : nullptr) SetCamProperties(timeline);
        onDone();
    }));
}

// Evaluates the film at one sixtieth of a second, reads where it has put the cutscene camera and
// gives that to the player's camera. The director for this is made once and reused.
void LocationScreen::SetCamProperties(const std::shared_ptr<Timeline>& timeline) {
    constexpr double FIRST_FRAME = 0.016666668;
    if (!_startCamDirector) _startCamDirector = SceneObject::Create("StartCamPos").Add<TimelinePlayer>();
    TimelinePlayer& director = *_startCamDirector;
    Camera& camera = _currentArtScene->CutsceneCamera();
    director.SetEnabled(true);
    CutscenesController::RepairCamera(camera.Owner(), timeline, director);
    director.SetTimeline(timeline);
    // The object is switched on for the film to pose it, while the camera on it is disabled and so
    // draws nothing.
    camera.SetEnabled(false);
    camera.Owner().SetActive(true);
    director.SetTime(FIRST_FRAME);
    director.Evaluate();
    camera.Owner().SetActive(false);
    camera.SetEnabled(true);
    // Size and position are read after Evaluate has applied the film and before its bindings are
    // cleared.
    CameraController::Get().SetOrthographicSize(camera.Size());
    CameraController::Get().SetCameraPosition(camera.GetTransform());
    CutscenesController::ClearBindings(director, *timeline);
    CutscenesController::SetMutedFlag(*timeline, false);
    director.SetTimeline(nullptr);
    director.SetEnabled(false);
}

// The event decor wins, then a single previewed one, then the centre of several; several without a
// centre give null. One of the two sources must be set, which TryMoveCameraToPreviewDecor checks.
const SceneDecor* LocationScreen::FindPreviewTarget() const {
    const SceneDecorController& decors = SceneDecorController::Get();
    if (_bpEventDecor) return decors.FindDecor(_bpEventDecor->decor->Decor());
    const auto& skins = _decorsForPreview->decors;
    if (skins.size() == 1) return decors.FindDecor(skins.front()->Decor());
    if (skins.size() < 2 || _decorsForPreview->centerDecorId < 1) return nullptr;
    return decors.FindDecor(DecorLibrary::Get().GetItem(_decorsForPreview->centerDecorId));
}

void LocationScreen::TryMoveCameraToPreviewDecor() {
    constexpr float JUMP = 20;
    if (!_decorsForPreview && !_bpEventDecor) return;
    CameraController& camera = CameraController::Get();
    const ControlClient::CameraControls& control = ControlLibrary::Client()->camera;
    camera.SetOrthographicSize(control.zoomMax);
    // A group may need a wider view than the usual limit, so the limit itself is raised: zoomMax
    // 10 with a scale of 1.5 gives 15.
    if (_decorsForPreview && _decorsForPreview->decors.size() > 1 && _decorsForPreview->centerDecorId >= 1) {
        camera.SetMaxZoom(control.zoomMax * control.zoomMaxScale);
        camera.SetOrthographicSize(camera.MaxZoom());
    }
    const SceneDecor* target = FindPreviewTarget();
    if (!target) return;
    SetCutsceneCameraToDecor(*target);
    camera.ScrollMainToCutsceneCamera(nullptr, JUMP, true, true);
    // Asked for after the scroll, so the widest view replaces the size made for the furniture
    // alone.
    camera.SetOrthographicSize(camera.MaxZoom());
}

// Changing what stands here.

void LocationScreen::ReturnFromDecorDrop() {
    IGameScreens::Get().SwitchToPreviousScreenFromPreviewOrDropSetLocationState(false);
}

void LocationScreen::SetupDecorDropGet() {
    SceneDecor* decor = SceneDecorController::Get().FindDecor(_decorDropGet->Decor());
    if (!decor) return ReturnFromDecorDrop();
    // The new look is recorded before the choice opens. Taking it and giving up both lead back to
    // the previous screen.
    Player::Get().Decor->SetState(_decorDropGet->Decor()->scenePath, _decorDropGet->systemId);
    GoAndChoose(*this, *decor,
                {.onSelectDone = Bind(this, [this](const std::string&) { ReturnFromDecorDrop(); }),
                 .onSelectAborted = Bind(this, &LocationScreen::ReturnFromDecorDrop)});
}

void LocationScreen::GoAndEditDecor(SceneDecor& decor, Done onDone) {
    constexpr float SPEED = 20;
    SetCutsceneCameraToDecor(decor);
    // Locked while the camera travels; the callback unlocks it first, before it decides anything,
    // so that both branches leave it unlocked.
    CameraController::Get().LockPhysicsRaycaster();
    const auto edit = [decor = Ref<SceneDecor>(decor), onDone = std::move(onDone)] {
        CameraController::Get().UnLockPhysicsRaycaster();
        // The screen is looked up afresh, as it may have gone during the scroll. onDone is handed
        // to EditDecor or called right here, so it is not lost.
        LocationScreen* place = LocationScreen::TryGet();
        const auto* windows = GameWindowManager::TryGet();
        const bool staysHere = place && place->IsWorking() && place->GetCurrentState() == IdleState::TYPE &&
                               !(windows && windows->HasOpenedWindows());
        if (decor && staysHere) place->EditDecor(*decor, false, onDone);
        else if (onDone) onDone(); // the player has gone on meanwhile
    };
    CameraController::Get().ScrollMainToCutsceneCamera(edit, SPEED, false, true);
}

void LocationScreen::EditDecor(SceneDecor& decor, bool fromBubble, Done onDone) {
    // Choosing and giving up end alike: the state is switched back first, then the camera returns
    // from where LookAtDecor has sent it.
    const Done end = Bind(this, [this, fromBubble] {
        if (fromBubble) SwitchToEditDecorState();
        else SwitchToDefaultState();
        CameraController::Get().LookBack();
    });
    LocationSceneStateMachine::Get().SwitchToBuyDecorState({.decor = &decor,
                                                            .onSelectDone = [end](const std::string&) { end(); },
                                                            .onSelectAborted = end,
                                                            .fromHub = SceneDecorController::Get().IsHubLocation(),
                                                            .onDone = std::move(onDone)});
    LookAtDecor(decor);
}

// The cutscene camera serves as a measure: it is framed and its pose is read, and LookAt gets the
// result without a scroll.
void LocationScreen::LookAtDecor(const SceneDecor& decor) {
    SetCutsceneCameraToDecor(decor);
    const Camera& there = _currentArtScene->CutsceneCamera();
    CameraController::Get().LookAt(there.GetTransform().Position(), there.Size());
}

void LocationScreen::SetupQuestDecor(SceneDecor& decor, OnChosen onSelectDone, Done onSelectAborted,
                                     const QuestLibItem* hubQuest) {
    GiveFreeLooks(decor);
    if (auto* people = NpcsManager::TryGet()) people->HideAll([] {});
    // Shared because the callbacks outlive this function. Something may be chosen while
    // GoAndChoose is still running; the caller hears of it from LetHear on.
    const auto choice = std::make_shared<HeldChoice>(std::move(onSelectDone));
    GoAndChoose(*this, decor,
                {.onSelectDone = [choice](const std::string& variant) { choice->Choose(variant); },
                 .onSelectAborted = std::move(onSelectAborted),
                 .isFromQuest = true,
                 .fromHub = SceneDecorController::Get().IsHubLocation(),
                 .hubQuest = hubQuest});
    choice->LetHear();
}

} // namespace Quillmont::Game
