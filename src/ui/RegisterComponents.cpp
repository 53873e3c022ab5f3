/*
 * Hands the component types of the user interface framework to ComponentTypes. It walks one
 * written list and adds the types in that order, each by reference to the object that its class
 * returns from StaticType. Nothing is kept here between calls, so a second call would hand over
 * the whole list again.
 */
#include "ui/RegisterComponents.h"
#include "ui/framework/animations/OverlayTransition.h"
#include "ui/framework/animations/UIElementAnimations.h"
#include "ui/framework/animations/UiTransition.h"
#include "ui/framework/buttons/IconButton.h"
#include "ui/framework/buttons/PriceButtons.h"
#include "ui/framework/buttons/SwitchButtons.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/layout/CutoutMaskable.h"
#include "ui/framework/layout/OrientationManager.h"
#include "ui/framework/layout/RootCanvasController.h"
#include "ui/framework/layout/SafeArea.h"
#include "ui/framework/layout/ScaleFitters.h"
#include "ui/framework/layout/ScreenAspectRatioController.h"
#include "ui/framework/layout/ScreenLayouts.h"
#include "ui/framework/lists/InfiniteScroll.h"
#include "ui/framework/overlays/CutsceneHider.h"
#include "ui/framework/overlays/FPSChecker.h"
#include "ui/framework/overlays/FatalErrorOverlay.h"
#include "ui/framework/overlays/HintOverlay.h"
#include "ui/framework/overlays/Overlay.h"
#include "ui/framework/overlays/ScreenSwitchOverlay.h"
#include "ui/framework/overlays/TapController.h"
#include "ui/framework/panels/Panel.h"
#include "ui/framework/widgets/DragAndDrop.h"
#include "ui/framework/widgets/LocaleLabel.h"
#include "ui/framework/widgets/Progressbars.h"
#include "ui/framework/widgets/SettingGroup.h"
#include "ui/framework/windows/PlainWindow.h"

namespace Quillmont::Ui {

// A new component class needs its header above and a line in this list; nothing here finds classes
// by itself. Naming a class also refers to its StaticType, so the linker has to bring in the code
// that defines it.
void RegisterComponents() {
    // The list holds addresses, so StaticType must return a reference to an object that lives on,
    // not a value. The entries must all have the same pointer type, or the type of the list cannot
    // be deduced. The whole list is built before the loop begins, so each StaticType has run
    // before the first Add.
    for (const ComponentType* type : {
             &UiTransition::StaticType(),
             &UiOrientableTransition::StaticType(),
             &OverlayTransition::StaticType(),
             &AnimationEventController::StaticType(),
             &UIDropdownAnimation::StaticType(),
             &UIImageAnimation::StaticType(),
             &UITextAnimation::StaticType(),
             &UIJumpAnimation::StaticType(),
             &UIGrayscaleShader::StaticType(),
             &DummyButton::StaticType(),
             &SimpleTextButton::StaticType(),
             &AnimatedTextButton::StaticType(),
             &SimpleTextAnimationEventButton::StaticType(),
             &PriceGroup::StaticType(),
             &TextPriceButton::StaticType(),
             &IconPriceButton::StaticType(),
             &IconButton::StaticType(),
             &FullscreenButton::StaticType(),
             &IconChangeButton::StaticType(),
             &IconSwitchButton::StaticType(),
             &ToggleSlideButton::StaticType(),
             &ObjectSwitchButton::StaticType(),
             &SafeArea::StaticType(),
             &ClipBorders::StaticType(),
             &ScreenAspectRatioController::StaticType(),
             &RootCanvasController::StaticType(),
             &OrientationManager::StaticType(),
             &ParentScaleFitter::StaticType(),
             &ChildrenFitter::StaticType(),
             &TurningLayout::StaticType(),
             &TurningPlace::StaticType(),
             &TurningArea::StaticType(),
             &TurningSize::StaticType(),
             &LocaleLabel::StaticType(),
             &BankLoadingOverlay::StaticType(),
             &ShrinkToFit::StaticType(),
             &CutoutMaskable::StaticType(),
             &WindowDummy::StaticType(),
             &PlainWindow::StaticType(),
             &FullscreenPanel::StaticType(),
             &FatalErrorOverlay::StaticType(),
             &ScreenSwitchOverlay::StaticType(),
             &CutsceneHider::StaticType(),
             &HintOverlay::StaticType(),
             &LoaderText::StaticType(),
             &TapController::StaticType(),
             &ClickDragHandler::StaticType(),
             &FPSChecker::StaticType(),
             &InfiniteScroll::StaticType(),
             &Progressbar::StaticType(),
             &QuestProgressbar::StaticType(),
             &ImageFilledProgressbar::StaticType(),
             &SlicedFilledProgressbar::StaticType(),
             &SettingGroup::StaticType(),
             &DragAndDrop::StaticType(),
         })
        ComponentTypes::Add(*type);
}

} // namespace Quillmont::Ui
