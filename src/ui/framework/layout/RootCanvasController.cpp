/*
 * Registers the component through which others read the canvas's corners and scaler.
 */
#include "ui/framework/layout/RootCanvasController.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(RootCanvasController, Component) {}

} // namespace Quillmont::Ui
