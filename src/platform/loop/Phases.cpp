/*
 * Gives the timeline step an empty body, so the loop's call to it does nothing.
 */
#include "platform/loop/Phases.h"

namespace Quillmont::Platform::Phases {

void AdvanceTimelines() {}

} // namespace Quillmont::Platform::Phases
