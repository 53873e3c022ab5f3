#include "platform/loop/Phases.h"

namespace Quillmont::Platform::Phases {

void AdvanceTimelines() {}
void Layout() {}

} // namespace Quillmont::Platform::Phases
