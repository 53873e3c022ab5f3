/*
 * Hands the component types that runs use to the platform's register, one after the other, from a
 * single fixed list.
 */
#include "game/runner/RunnerComponents.h"
#include "game/runner/GameLifetimeScope.h"
#include "game/runner/Looks.h"
#include "game/runner/Screens.h"

namespace Quillmont::Runner {

// A component that is declared for runs has to be added to this list by hand as well: the five
// that Movement.cpp declares all stand here, for instance. RunnerCloseWindow belongs to the Game
// namespace and isn't among them.
void RegisterComponents() {
    // The list holds pointers, since an initializer list can't hold references; Add gets the type
    // itself.
    for (const Platform::ComponentType* type : {
             &GameStateBinder::StaticType(),
             &GameLifetimeScope::StaticType(),
             &MoveInput::StaticType(),
             &MoveComponent::StaticType(),
             &PlayerMoveController::StaticType(),
             &CameraFollower::StaticType(),
             &CameraController::StaticType(),
             &Volume::StaticType(),
             &TriggerComponent::StaticType(),
             &Coin::StaticType(),
             &Trash::StaticType(),
             &FxFactory::StaticType(),
             &Arch::StaticType(),
             &SkinnedMeshRemapper::StaticType(),
             &CharacterAppearanceFactory::StaticType(),
             &PlayerAnimationListener::StaticType(),
             &PlayerVisualController::StaticType(),
             &PlayerAppearanceController::StaticType(),
             &PlayerTriggerController::StaticType(),
             &VisibilityComponent::StaticType(),
             &VisibilityController::StaticType(),
             &ScreenView::StaticType(),
             &CountdownScreen::StaticType(),
             &GameScreen::StaticType(),
             &LoadScreen::StaticType(),
             &PauseScreen::StaticType(),
             &GameOverScreen::StaticType(),
             &TimerComponent::StaticType(),
         })
        Platform::ComponentTypes::Add(*type);
}

} // namespace Quillmont::Runner
