#pragma once
#include "base/Instance.h"
#include "ui/framework/layout/RootCanvasController.h"
#include "ui/framework/overlays/FPSChecker.h"
#include "ui/framework/overlays/FatalErrorOverlay.h"

namespace Quillmont::Ui {

/// What lasts as long as the program and is needed everywhere. The application publishes it when it starts.
struct RootContent : Base::Instance<RootContent> {
    Ref<Canvas> uiCanvas;
    Ref<RootCanvasController> canvasController;
    Ref<FatalErrorOverlay> fatalErrorOverlay;
    Ref<FPSChecker> fpsChecker;

    /// From back to front.
    struct LayerRefs {
        Ref<Transform> uiLower, dialog, windows, uiUpper;
        Ref<Transform> pendingWindows; ///< where windows are made
    } layerRefs;
};

} // namespace Quillmont::Ui
