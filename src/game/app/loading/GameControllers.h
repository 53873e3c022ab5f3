#pragma once
#include "base/Callback.h"
#include "game/shell/MainScreen.h"
#include <array>
#include <memory>

namespace Quillmont::Game {

/// Controllers that are made when the game starts and taken down before it restarts inside the program.
enum class EController : std::uint8_t {
    NotificationService,
    PlayerSocial,
    GameHudDropController,
    GameHudPriceController,
    GameUIController,
    TutorialController,
    HiderController,
    CameraController,
    GameDialogueManager,
    NpcsStorage,
    NpcsManager,
    SceneDecorController,
    CurtainController,
    QuestsCutscenesController,
    LocationSceneStateMachine,
};

class GameControllers final {
public:
    ~GameControllers();

    /// Makes it unless it is there.
    void Provide(EController which);
    void Dispose(EController which);
    bool Has(EController which) const { return At(which) != nullptr; }

    // What start-up asks of them; nothing where they are not there.

    static void SwitchUiToEmpty();
    static void SelectSceneType(MainScreenType type);
    static void ResetLocationZoom();
    static void PrepareRewardOverlay(Base::Action<> onDone);
    static void InitCutscenes(Base::Action<> onDone);
    static void RunNotificationsLines();
    static void CancelNotificationsLines();
    static void KillDecorShowAnimations();

private:
    static constexpr std::size_t COUNT = static_cast<std::size_t>(EController::LocationSceneStateMachine) + 1;
    const std::shared_ptr<void>& At(EController which) const { return _made[static_cast<std::size_t>(which)]; }

    std::array<std::shared_ptr<void>, COUNT> _made;
};

} // namespace Quillmont::Game
