/*
 * Looks after the places of a location: it restores their looks, shades locked rooms and turns a
 * long press into a request to change a decor. InitLocation finds and restores the places,
 * LoadLocation makes them current, and Activate shows them and starts listening; Deactivate and
 * UnloadLocation take this back. A press on a place starts AdvanceTime, which first shows the
 * selector and then raises OnDecorSwitch, unless movement, a second finger or a window gets in the
 * way. These steps share _pendingDecor, the timer and _isSelectorExists, so they must be reset
 * together.
 */
#include "game/meta/home/SceneDecorController.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/DecorSelector.h"
#include "game/meta/home/MaterialsManager.h"
#include "game/meta/home/TrashQuests.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Core::Debug;
using Core::ParallelProcess;

SceneDecorController::SceneDecorController() {
    const ControlClient* control = ControlLibrary::Client();
    _beginMovementThreshold = control ? control->beginCameraMovementThreshold : 0;
    // AdvanceTime compares this with a squared distance. A setting of 10 gives 10000, which is 100
    // units of finger travel.
    _decorMoveThreshold = control ? control->decorMoveThreshold * 1000 : 0;
    _decorDetectTime = control ? control->decorDetectTime : 0;
    _decorActivationTime = control ? control->decorActivationTime : 0;
}

void SceneDecorController::Dispose() {
    // An object that is not the current instance must not tear down what the current one uses.
    // Deactivate comes early because it still needs the list of places, and the instance is
    // released last.
    if (TryGet() != this) return;
    Debug::LogWarning("ALERT! SceneDecorController::Dispose");
    Deactivate();
    SetCameraInAction(false);
    _sceneDecorSetsByLocationId.clear();
    _lockedRooms.clear();
    _bubbles.Destroy();
    DecorSelector::Destroy();
    ReleaseInstance();
}

void SceneDecorController::AddTrashQuestToFix(const QuestLibItem& quest) { TrashQuests::Add(quest); }

// Places.

SceneDecorController::Decors& SceneDecorController::GetSceneDecors(int locationId, const SceneObject* roomsRoot) {
    Decors& decors = _sceneDecorSetsByLocationId[locationId];
    // The search is made once per location and the result kept. LoadLocation passes no root, so it
    // finds places only if InitLocation has run for that location before.
    if (decors.empty() && roomsRoot) decors = roomsRoot->FindAllInChildren<SceneDecor>(true);
    return decors;
}

/// A gym that was decorated has no dumbbells lying about any more.
void SceneDecorController::FixUserSave() {
    constexpr int GYM_QUEST = 473;
    constexpr const char* GYM_DECOR = "Rooms/Gym/Decor/Decor_6";
    const Player& player = Player::Get();
    if (!player.Quests || !player.Quests->IsQuestComplete(GYM_QUEST)) return;
    const std::string state = Base::ToLower(player.Decor->GetState(GYM_DECOR));
    // Only an empty record or the first state is moved on; a skin the player chose, such as
    // "Var_1", is left as it is.
    if (state.empty() || state == "state_1") player.Decor->SetState(GYM_DECOR, "State_2");
}

void SceneDecorController::InitLocation(const SceneObject& roomsRoot, const DecorClusters& clusters, int locationId,
                                        Done onDone) {
    if (Loop::IsQuitting()) return Debug::Log("SceneDecorController return on InitLocation");
    const Decors& decors = GetSceneDecors(locationId, &roomsRoot);
    // The save is corrected once per controller, and before the restore below, which reads the
    // same record.
    if (!std::exchange(_isSaveFixed, true)) FixUserSave();

    // The steps run strictly in turn: hide the places, settle the trash quests, make the bubbles,
    // restore the looks, then check for failed bundles. Each step has its own copy of the list,
    // because UnloadLocation may erase the stored one while the process still runs. Lazy items are
    // built when their turn comes, so they see what earlier steps have changed.
    const auto process = std::make_shared<Core::SerialProcess>();
    process->AddSyncAction([decors] {
        for (SceneDecor* decor : decors) decor->Init();
    });
    process->AddLazyItem([decors, locationId] { return TrashQuests::CreateFixProcess(locationId, decors); });
    process->AddAsyncAction(Bind(this, [this, decors, clusters, locationId](Done done) {
        _bubbles.Create(locationId, decors, clusters, std::move(done));
    }));
    process->AddLazyItem([decors] { return CreateRestoreProcess(decors); });
    process->AddAsyncAction([decors](Done done) { CheckBundlesError(decors, std::move(done)); });
    process->Execute(std::move(onDone));
}

std::shared_ptr<Core::Process> SceneDecorController::CreateRestoreProcess(const Decors& decors) {
    auto process = std::make_shared<ParallelProcess>(true, "SceneDecorController.RestoreDecorProcess");
    // Places are restored side by side. One that has been destroyed before its turn reports done
    // at once, so the process does not wait for it.
    for (SceneDecor* decor : decors)
        process
            ->AddAsyncAction([decor = Ref<SceneDecor>(*decor)](Done done) {
                if (decor) decor->RestoreDecor(std::move(done));
                else done();
            })
            .SetDebugTag("PreloadDecorBundle");
    return process;
}

void SceneDecorController::CheckBundlesError(const Decors& decors, Done onDone) {
    // The flag is cleared as it is read, so a retry is judged by its own failures alone.
    if (!std::exchange(HasErrorOnRestoreDecor, false)) return onDone();
    const auto again = [decors, onDone] {
        // The retry covers all the places, but a look that is already loaded and shown is left as
        // it is, so just the missing ones cost time. The check then runs again, and onDone waits
        // until a round passes without a failure.
        CreateRestoreProcess(decors)->Execute([decors, onDone] { CheckBundlesError(decors, onDone); });
    };
    // With no window manager nobody can be asked to retry, so the location goes on with what was
    // loaded.
    if (!GameWindowManager::TryGet()) return onDone();
    OpenInternetAlertWindow(again, true);
}

std::shared_ptr<Core::Process> SceneDecorController::LoadLocation(SceneObject& roomsRoot, int locationId) {
    _currentRoomsRoot = roomsRoot;
    _currentLocationId = locationId;
    _currentSceneDecors = GetSceneDecors(locationId, nullptr);
    _bubbles.SetLocation(locationId);
    Decors changed;
    // Only marked decors of this location are restored again, and each mark is removed as it is
    // used; marks for other locations wait for their own load. The process is returned unstarted,
    // so the caller has to execute it.
    for (SceneDecor* decor : _currentSceneDecors)
        if (std::erase(_needRestoreDecors, decor->GetDecorLibItem()) > 0) changed.push_back(decor);
    if (changed.empty()) return Core::ProcessFactory::CreateEmpty();
    return CreateRestoreProcess(changed);
}

void SceneDecorController::UnloadLocation(int locationId) {
    _currentSceneDecors.clear();
    _sceneDecorSetsByLocationId.erase(locationId);
    // Rooms of other locations stay in the set. A room the library no longer knows is dropped too,
    // since its location cannot be told.
    std::erase_if(_lockedRooms, [locationId](int id) {
        const RoomLibItem* room = RoomLibrary::Get().GetItem(id);
        return !room || room->location == locationId;
    });
    _bubbles.Destroy();
}

void SceneDecorController::Activate() {
    // A second call would subscribe twice and handle each press twice. LoadLocation has to come
    // first, because the places, the rooms' root and the location id are taken from it.
    if (std::exchange(_isActive, true)) return;
    for (SceneDecor* decor : _currentSceneDecors) {
        decor->Activate();
        _listening.push_back(
            decor->OnPointerDownEvent.Subscribe(Bind(this, &SceneDecorController::HandleDecorPointerDown)));
        _listening.push_back(
            decor->OnPointerUpEvent.Subscribe(Bind(this, &SceneDecorController::HandleDecorPointerUp)));
    }
    CameraController& camera = CameraController::Get();
    _listening.push_back(camera.OnCameraMoveBegin.Subscribe(Bind(this, &SceneDecorController::OnCameraMoveBegin)));
    _listening.push_back(camera.OnCameraMoveEnd.Subscribe(Bind(this, [this] { _cameraInMovement = false; })));
    _listening.push_back(camera.OnCameraZoomBegin.Subscribe(Bind(this, [this] { _cameraInZoom = true; })));
    _listening.push_back(camera.OnCameraZoomEnd.Subscribe(Bind(this, [this] { _cameraInZoom = false; })));
    _listening.push_back(camera.OnCameraZoom.Subscribe(Bind(this, [this] { _bubbles.OnZoom(); })));
    _listening.push_back(
        Player::Get().Quests->OnInternalDataChanged.Subscribe(Bind(this, &SceneDecorController::CheckLockRooms)));
    CheckLockRooms();
}

void SceneDecorController::Deactivate() {
    if (!std::exchange(_isActive, false)) return;
    ClearPendingDecor(true);
    _listening.clear();
    for (SceneDecor* decor : _currentSceneDecors) decor->Deactivate();
    // The list is emptied here, so LoadLocation is needed again before the next Activate has
    // places to show.
    _currentSceneDecors.clear();
}

/// A room that a quest has yet to open lies in the shade.
void SceneDecorController::CheckLockRooms() {
    constexpr Color SHADE{0.5f, 0.5f, 0.5f, 1}, LIGHT;
    for (const RoomLibItem& room : RoomLibrary::Get().EnumerateItems()) {
        if (room.location != _currentLocationId || room.quest == 0) continue;
        const bool isLocked = !Player::Get().Quests->IsQuestComplete(room.quest);
        if (isLocked) _lockedRooms.insert(room.id);
        else if (_lockedRooms.erase(room.id) == 0) continue;
        if (const SceneObject* object = _currentRoomsRoot->FindChild(room.name))
            MaterialsManager::SetColors(object->FindAllInChildren<Renderer>(true), isLocked ? SHADE : LIGHT);
    }
}

// One of them.

SceneDecor* SceneDecorController::FindDecor(const DecorLibItem* item) const {
    if (!item) Debug::LogError("DecorLibItem is null!");
    else if (_currentSceneDecors.empty()) Debug::LogWarning("_currentSceneDecors is null!");
    else return FindDecor(item->scenePath);
    return nullptr;
}

SceneDecor* SceneDecorController::FindDecor(std::string_view scenePath) const {
    for (SceneDecor* decor : _currentSceneDecors)
        if (Base::EqualsIgnoreCase(decor->ScenePath(), scenePath)) return decor;
    return nullptr;
}

bool SceneDecorController::IsHubLocation() const { return IsHubLocation(_currentLocationId); }

bool SceneDecorController::IsHubLocation(int locationId) {
    const Player* player = Player::TryGet();
    if (!player || !player->HubQuests) return false;
    const auto& chapters = player->HubQuests->Chapters();
    return std::any_of(chapters.begin(), chapters.end(),
                       [=](const QuestChapterLibItem* chapter) { return chapter->location == locationId; });
}

void SceneDecorController::AddNeedRestoreDecors(const DecorLibItem& item) {
    // Items are compared and kept by address, so they must outlive the list. Marking one twice has
    // no further effect.
    if (std::find(_needRestoreDecors.begin(), _needRestoreDecors.end(), &item) == _needRestoreDecors.end())
        _needRestoreDecors.push_back(&item);
}

void SceneDecorController::UpdateDecorStates() {
    for (SceneDecor* decor : _currentSceneDecors) decor->UpdateCurrentVariant();
}

void SceneDecorController::SetSceneDecors(const Skins& skins, Done onDone) {
    const auto process = std::make_shared<Core::SerialProcess>();
    for (SceneDecor* decor : _currentSceneDecors)
        for (const DecorSkinLibItem* skin : skins) {
            if (skin->Decor() != decor->GetDecorLibItem()) continue;
            // The steps run in turn, so if two skins belong to one place, the later one in the
            // list stays visible. This changes what is seen and does not write the player's
            // record.
            process->AddAsyncAction([decor = Ref<SceneDecor>(*decor), name = skin->systemId](Done done) {
                if (!decor) return done();
                decor->LoadDecorVariant(name, false, false, [decor, name, done] {
                    if (decor) decor->ChangeDecorVariant(name, true, false);
                    done();
                });
            });
        }
    process->Execute(std::move(onDone));
}

void SceneDecorController::RestoreDecors(Done onDone) {
    if (!Debug::IsDebugBuild()) return onDone();
    // The record is changed first because the restore reads it. A place whose quest is completed
    // may get its quest variant back this way.
    Player::Get().Decor->RemoveSkins();
    CreateRestoreProcess(_currentSceneDecors)->Execute(std::move(onDone));
}

// A finger rests on one of them.

void SceneDecorController::OnCameraMoveBegin(float glide) {
    // A glide up to the threshold leaves the press alive: with a threshold of 5, a glide of 5 is
    // ignored and 6 ends the press.
    if (glide <= _beginMovementThreshold) return;
    // The selector has to be hidden before _pendingDecor is cleared, since an unforced hide does
    // nothing without a pending decor.
    HideDecorSelector(false);
    _pendingDecor = nullptr;
    _cameraInMovement = true;
}

void SceneDecorController::HandleDecorPointerDown(SceneDecor& decor, const PointerEvent& event) {
    _pendingDecor = decor;
    _lastPressPos = event.position;
    _decorPointerHandleTime = 0;
    Core::Juggler::RemoveAnimateHandler(*this); // another finger may have put it there
    Core::Juggler::AddAnimateHandler(*this);
}

void SceneDecorController::AdvanceTime(float dt) {
    _decorPointerHandleTime += dt;
    const std::span<const Finger> fingers = Input::Fingers();
    // A second finger or a running camera action ends the press altogether, and the timing stops
    // with it.
    if (CameraInAction() || fingers.size() > 1) return ClearPendingDecor(true);
    if (fingers.empty() || _decorPointerHandleTime <= _decorDetectTime) return;
    const Vec2 way = fingers[0].position - fingers[0].start;
    const auto* windows = GameWindowManager::TryGet();
    // Distances are squared to match the threshold. With 10000, a way of 60 by 70 gives 8500 and
    // counts as resting, while 80 by 80 gives 12800 and is taken as a drag. An open window also
    // ends the press, however still the finger is.
    if (way.x * way.x + way.y * way.y < _decorMoveThreshold && !(windows && windows->HasOpenedWindows()))
        return TryChangeDecor();
    HideDecorSelector(false);
    _pendingDecor = nullptr;
    _cameraInMovement = true;
    _decorPointerHandleTime = 0;
}

void SceneDecorController::TryChangeDecor() {
    constexpr const char* NEVER_CHANGED = "Decor_666";
    if (!_pendingDecor || _pendingDecor->IsLocked() || _pendingDecor->Owner().Name() == NEVER_CHANGED ||
        IsHubLocation())
        return;
    TryShowDecorSelector();
    // Showing the selector sets the timer back to zero, so the activation time counts from then.
    // With 0.2 to detect and 0.5 to activate, the selector comes after about 0.2 and the switch
    // after about 0.7. When the selector is blocked, the timer is not reset and the switch comes
    // at about 0.5.
    if (_decorPointerHandleTime < _decorActivationTime) return;
    // The decor is copied first because the next call clears _pendingDecor. The press is over
    // before the event is raised, so listeners find no timer running and no selector.
    const Ref<SceneDecor> decor = _pendingDecor;
    ClearPendingDecor(false);
    OnDecorSwitch.Raise(*decor);
}

void SceneDecorController::TryShowDecorSelector() {
    // One selector is shown per press; without this check the timer would restart on each frame
    // and the activation time would never be reached.
    if (_isSelectorBlocked || _isSelectorExists) return;
    _decorPointerHandleTime = 0;
    _isSelectorExists = true;
    DecorSelector::Show(_lastPressPos);
}

void SceneDecorController::ClearPendingDecor(bool force) {
    // Hiding comes first, as it may depend on _pendingDecor. Leaving the juggler stops AdvanceTime
    // until the next press.
    HideDecorSelector(force);
    _decorPointerHandleTime = 0;
    Core::Juggler::RemoveAnimateHandler(*this);
    _pendingDecor = nullptr;
}

void SceneDecorController::HideDecorSelector(bool force) {
    // An unforced hide acts only when an unlocked decor is pending and its selector is up. A
    // forced one goes ahead regardless, for endings where that state may already be gone.
    if (!force && (!_pendingDecor || _pendingDecor->IsLocked() || !_isSelectorExists)) return;
    _isSelectorExists = false;
    DecorSelector::Hide();
}

} // namespace Quillmont::Game
