#include "game/app/loading/GameControllers.h"
#include "core/process/Process.h"
#include "game/shell/AppContent.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/LocationSceneStateMachine.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/home/SceneDecorShowAnimationController.h"
#include "game/people/NpcsStorage.h"
#include "game/meta/people/PeopleGame.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/NpcsManager.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/notifications/NotificationService.h"
#include "game/ui/GameUIController.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/friends/PlayerSocial.h"
#include "ui/framework/overlays/CutsceneHider.h"
// Every controller that start-up makes. One whose header is missing here stands in its place below and does nothing.

namespace Quillmont::Game {

class GameDialogueManager;
class QuestsCutscenesController;
class TutorialController;
using Ui::HiderController;

namespace {

template<class T>
concept Complete = requires {
    sizeof(T);
};

template<class T, class... Args>
std::shared_ptr<void> Make(Args&... args) {
    if constexpr (Complete<T>) return std::make_shared<T>(args...);
    else return nullptr;
}

/// `action` gets the one there is; false without it.
template<class T, class Action>
bool With(Action action) {
    if constexpr (Complete<T>) {
        if (T* object = T::TryGet()) {
            action(*object);
            return true;
        }
    }
    return false;
}

/// Those who are lent, and what they ask of the game.
struct People {
    PeopleGame game;
    NpcsStorage storage;
};

/// Friends come when they come: nobody waits for them.
std::shared_ptr<void> MakeSocial() {
    auto social = std::make_shared<PlayerSocial>();
    social->CreateSubcontrollersSetupProcess()->Execute();
    return social;
}

std::shared_ptr<void> MakeController(EController which) {
    const AppContent& content = AppContent::Get();
    const AppContent::LayerRefs& layers = content.Layers();
    const AppContent::CameraRefs& cameras = content.Cameras();
    switch (which) {
    case EController::NotificationService:
        return Make<NotificationService>();
    case EController::PlayerSocial:
        return MakeSocial();
    case EController::GameHudDropController:
        return Make<GameHudDropController>(*layers.uiUpper);
    case EController::GameHudPriceController:
        return Make<GameHudPriceController>(*layers.uiUpper);
    case EController::GameUIController:
        return Make<GameUIController>(*cameras.game, *cameras.ui, *cameras.uiCharacter, *layers.uiLower,
                                      *layers.uiUpper);
    case EController::TutorialController:
        return Make<TutorialController>();
    case EController::HiderController:
        return Make<HiderController>(*layers.uiUpper);
    case EController::CameraController:
        return Make<CameraController>();
    case EController::GameDialogueManager:
        return Make<GameDialogueManager>(*layers.dialog);
    case EController::NpcsStorage:
        return std::make_shared<People>();
    case EController::NpcsManager:
        return Make<NpcsManager>();
    case EController::SceneDecorController:
        return Make<SceneDecorController>();
    case EController::CurtainController:
        return Make<CurtainController>(*layers.uiLower);
    case EController::QuestsCutscenesController:
        return Make<QuestsCutscenesController>();
    case EController::LocationSceneStateMachine:
        return Make<LocationSceneStateMachine>();
    }
    return nullptr;
}

} // namespace

/// The last one made goes first.
GameControllers::~GameControllers() {
    for (auto made = _made.rbegin(); made != _made.rend(); ++made) made->reset();
}

void GameControllers::Provide(EController which) {
    std::shared_ptr<void>& made = _made[static_cast<std::size_t>(which)];
    if (!made) made = MakeController(which);
}

void GameControllers::Dispose(EController which) { _made[static_cast<std::size_t>(which)].reset(); }

void GameControllers::SwitchUiToEmpty() {
    With<GameUIController>([](auto& ui) { ui.SwitchToEmpty(); });
}

void GameControllers::SelectSceneType(MainScreenType type) {
    With<GameUIController>([type](auto& ui) { ui.SetSelectedSceneType(type); });
}

void GameControllers::ResetLocationZoom() {
    With<CameraController>([](auto& camera) { camera.SetMaxZoom(ControlLibrary::Client()->camera.zoomMax); });
}

void GameControllers::PrepareRewardOverlay(Base::Action<> onDone) {
    if (!With<GameUIController>([&](auto& ui) { ui.PrepareRewardOverlay(onDone); })) onDone();
}

void GameControllers::InitCutscenes(Base::Action<> onDone) {
    const bool asked = With<QuestsCutscenesController>(
        [&](auto& cutscenes) { cutscenes.CreateInitProcess(Player::Get().QuestControllers())->Execute(onDone); });
    if (!asked) onDone();
}

void GameControllers::RunNotificationsLines() {
    With<NotificationService>([](auto& service) { service.RunNotificationsLines(); });
}

void GameControllers::CancelNotificationsLines() {
    With<NotificationService>([](auto& service) { service.CancelNotificationsLines(); });
}

void GameControllers::KillDecorShowAnimations() {
    With<SceneDecorShowAnimationController>([](auto& animations) { animations.Kill(); });
}

} // namespace Quillmont::Game
