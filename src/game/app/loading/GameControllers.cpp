/*
 * Makes the game's controllers on demand and holds them, one slot of `_made` for each EController
 * value. Provide fills an empty slot through MakeController, Dispose empties it, and the
 * destructor empties them all. The remaining methods pass calls on to controllers they find
 * through TryGet rather than in the slots. If the controller isn't there they do nothing, but a
 * callback that was handed in still runs, so nobody waits for a missing one.
 */
#include "game/app/loading/GameControllers.h"
#include "core/logging/Debug.h"
#include "core/process/Process.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/LocationSceneStateMachine.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/home/SceneDecorShowAnimationController.h"
#include "game/meta/people/PeopleGame.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/NpcsManager.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/people/NpcsStorage.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/notifications/NotificationService.h"
#include "game/shell/AppContent.h"
#include "game/shell/AppOptions.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/friends/PlayerSocial.h"
#include "platform/assets/Assets.h"
#include "ui/framework/overlays/CutsceneHider.h"

namespace Quillmont::Game {

namespace {

/// Those who are lent, and what they ask of the game.
struct People {
    // Both live in one slot and go together. Members are destroyed in reverse order, so the
    // storage goes before the game it was made after.
    PeopleGame game;
    NpcsStorage storage;
};

/// Friends come when they come: nobody waits for them.
std::shared_ptr<void> MakeSocial() {
    auto social = std::make_shared<PlayerSocial>();
    social->CreateSubcontrollersSetupProcess()->Execute();
    return social;
}

/// One step that can't be played must not keep anybody from the game: then it teaches nothing.
std::shared_ptr<void> MakeLessons(Platform::UiRect& layer) {
    auto lessons = std::make_shared<TutorialController>(layer);
    // If Init throws a std::exception, the half-prepared controller is destroyed on the way out
    // and the slot stays empty. Exceptions of other types pass through to the caller of Provide.
    try {
        lessons->Init();
        return lessons;
    } catch (const std::exception& error) {
        Core::Debug::LogException(error);
        return nullptr;
    }
}

// A shared_ptr<void> remembers how to delete the type it was made with, so controllers without a
// common base can share one container and still have their own destructors run. Null is a valid
// result and means that there is no such controller.
std::shared_ptr<void> MakeController(EController which) {
    // The cases below dereference the layers and cameras without a check, so the content must have
    // them before a controller that needs them is provided.
    const AppContent& content = AppContent::Get();
    const AppContent::LayerRefs& layers = content.Layers();
    const AppContent::CameraRefs& cameras = content.Cameras();
    switch (which) {
    case EController::NotificationService:
        return std::make_shared<NotificationService>();
    case EController::PlayerSocial:
        return MakeSocial();
    case EController::GameHudDropController:
        return std::make_shared<GameHudDropController>(*layers.uiUpper);
    case EController::GameHudPriceController:
        return std::make_shared<GameHudPriceController>(*layers.uiUpper);
    case EController::GameUIController:
        return std::make_shared<GameUIController>(*cameras.game, *cameras.ui, *cameras.uiCharacter, *layers.uiLower,
                                                  *layers.uiUpper);
    case EController::TutorialController:
        // When lessons are skipped the slot stays empty, just as after a failed Init.
        return AppOptions::Get().skipsLessons ? nullptr : MakeLessons(*layers.tutorial);
    case EController::HiderController:
        return std::make_shared<Ui::HiderController>(*layers.uiUpper);
    case EController::CameraController:
        return std::make_shared<CameraController>();
    case EController::GameDialogueManager:
        return std::make_shared<GameDialogueManager>(*layers.dialog);
    case EController::NpcsStorage:
        return std::make_shared<People>();
    case EController::NpcsManager:
        return std::make_shared<NpcsManager>();
    case EController::SceneDecorController:
        return std::make_shared<SceneDecorController>();
    case EController::CurtainController:
        return std::make_shared<CurtainController>(*layers.uiLower);
    case EController::QuestsCutscenesController:
        return std::make_shared<QuestsCutscenesController>();
    case EController::LocationSceneStateMachine:
        return std::make_shared<LocationSceneStateMachine>();
    }
    return nullptr;
}

} // namespace

/// The last one made goes first.
GameControllers::~GameControllers() {
    // The walk goes by slot, from the highest EController value down, and not by the time of
    // making. If slot 5 was filled before slot 2, it is still emptied first. Controllers that lean
    // on others should therefore have the higher values.
    for (auto made = _made.rbegin(); made != _made.rend(); ++made) made->reset();
}

void GameControllers::Provide(EController which) {
    std::shared_ptr<void>& made = _made[static_cast<std::size_t>(which)];
    // A filled slot is left alone, so Provide can be called repeatedly. A slot that got null
    // counts as empty, and the next call tries again.
    if (!made) made = MakeController(which);
}

// Emptying an empty slot does no harm, and a later Provide makes a new controller.
void GameControllers::Dispose(EController which) { _made[static_cast<std::size_t>(which)].reset(); }

void GameControllers::SwitchUiToEmpty() {
    if (auto* ui = GameUIController::TryGet()) ui->SwitchToEmpty();
}

void GameControllers::SelectSceneType(MainScreenType type) {
    if (auto* ui = GameUIController::TryGet()) ui->SetSelectedSceneType(type);
}

void GameControllers::ResetLocationZoom() {
    // The control library is read only when there is a camera, and must be loaded by then.
    if (auto* camera = CameraController::TryGet()) camera->SetMaxZoom(ControlLibrary::Client()->camera.zoomMax);
}

/// Its sparks are pictures of levels, which workers are unpacking. Who doesn't wait unpacks them once more.
void GameControllers::PrepareRewardOverlay(Base::Action<> onDone) {
    // The interface is looked up when the picture has come, not when it is asked for, since it may
    // have been disposed of in between. Nothing of this object is captured, so the answer may also
    // come after its end.
    const auto prepare = [onDone = std::move(onDone)] {
        if (auto* ui = GameUIController::TryGet()) ui->PrepareRewardOverlay(onDone);
        else onDone();
    };
    Platform::Assets::FindAsync(Platform::EAssetKind::Sprite, "fx-sparkle", true)->WhenDone(prepare);
}

void GameControllers::InitCutscenes(Base::Action<> onDone) {
    auto* story = QuestsCutscenesController::TryGet();
    // The init process takes over the callback and runs it when it has finished; without a story
    // it runs at once.
    if (story) story->CreateInitProcess(Player::Get().QuestControllers())->Execute(std::move(onDone));
    else onDone();
}

void GameControllers::RunNotificationsLines() {
    if (auto* service = NotificationService::TryGet()) service->RunNotificationsLines();
}

void GameControllers::CancelNotificationsLines() {
    if (auto* service = NotificationService::TryGet()) service->CancelNotificationsLines();
}

void GameControllers::KillDecorShowAnimations() {
    // MakeController has no case for this controller, so it lives and ends outside the slots and
    // may well be absent here.
    if (auto* animations = SceneDecorShowAnimationController::TryGet()) animations->Kill();
}

} // namespace Quillmont::Game
