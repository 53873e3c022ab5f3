#pragma once

/// What a frame calls in the modules, in the order in which the loop calls it. Each function is defined by its module.
/// Steps are read from Time.
namespace Quillmont::Platform::Phases {

void PollInput();       ///< input: what happened since the last frame
void SendTouches();     ///< to the user interface and to what lies in the scene
void WatchConnection(); ///< while somebody waits for it to change
void AdvanceTweens();
void AdvanceAnimators(); ///< with their clip events
void AdvanceTimelines();
// Here components hear OnLateFrame.
void AdvanceLateTweens();
void Layout();       ///< may run more than once a frame, until no rectangle changes any more
bool FinishLayout(); ///< tells canvases' listeners; true when that may have changed something
void AdvanceParticles();
void AdvanceSound();
void Draw(); ///< left out when the frame is not to be drawn

} // namespace Quillmont::Platform::Phases
