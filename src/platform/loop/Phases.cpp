#include "platform/loop/Phases.h"

namespace Quillmont::Platform::Phases {

void AdvanceTimelines() {}
void Layout() {}
void AdvanceParticles() {}

} // namespace Quillmont::Platform::Phases
