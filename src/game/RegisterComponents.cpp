#include "game/RegisterComponents.h"
#include "game/app/loading/LoadingScreenUi.h"
#include "game/app/screens/BaseScreenWithScene.h"
#include "game/meta/people/SceneCharacter.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/SplitModeController.h"
#include "game/meta/story/StoryTracks.h"
#include "game/services/ads/AdCard.h"
#include "game/ui/windows/AlertWindows.h"
#include "game/ui/windows/BackgroundContent.h"

namespace Quillmont::Game {

void RegisterComponents() {
    for (const Platform::ComponentType* type : {
             &AdCard::StaticType(),
             &BaseScreenScene::StaticType(),
             &LoadingScreenProgressBar::StaticType(),
             &LoadingScreenUiObject::StaticType(),
             &AlertWindow::StaticType(),
             &BackgroundContent::StaticType(),
             &ConfirmWindow::StaticType(),
             &InternetAlertWindow::StaticType(),
             &SceneCurtain::StaticType(),
             &SplitModeController::StaticType(),
             &SkipCutsceneReceiver::StaticType(),
             &Figure::StaticType(),
             &FigurePart::StaticType(),
             &SceneCharacter::StaticType(),
         })
        Platform::ComponentTypes::Add(*type);
    AddStoryTracks();
}

} // namespace Quillmont::Game
