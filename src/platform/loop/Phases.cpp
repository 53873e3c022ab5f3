#include "platform/loop/Phases.h"

namespace Quillmont::Platform::Phases {

void AdvanceTweens() {}
void AdvanceAnimators() {}
void AdvanceTimelines() {}
void AdvanceLateTweens() {}
void Layout() {}
void AdvanceParticles() {}
void AdvanceSound() {}
void Draw() {}

} // namespace Quillmont::Platform::Phases
