/*
 * Applies all canvas scalers when the layout phase of the loop runs.
 */
#include "platform/loop/Phases.h"
#include "platform/ui/CanvasScaler.h"

namespace Quillmont::Platform {

void Phases::Layout() { CanvasScaler::ApplyAll(); }

} // namespace Quillmont::Platform
