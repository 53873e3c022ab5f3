#include "platform/loop/Phases.h"

namespace Quillmont::Platform::Phases {

void AdvanceTimelines() {}
void Layout() {}
void AdvanceParticles() {}
void AdvanceSound() {}

} // namespace Quillmont::Platform::Phases
