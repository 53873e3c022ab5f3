#include "game/RegisterComponents.h"
#include "game/meta/people/Figure.h"
#include "game/services/ads/AdCard.h"
#include "game/ui/windows/AlertWindows.h"

namespace Quillmont::Game {

void RegisterComponents() {
    for (const Platform::ComponentType* type : {
             &AdCard::StaticType(),
             &AlertWindow::StaticType(),
             &ConfirmWindow::StaticType(),
             &InternetAlertWindow::StaticType(),
             &Figure::StaticType(),
             &FigurePart::StaticType(),
         })
        Platform::ComponentTypes::Add(*type);
}

} // namespace Quillmont::Game
