/*
 * Keeps the state of a target and leaves the actual work to Find and the Perform methods. Load
 * must come first, as it stores the tools and takes the first look; Look then advances the state
 * each frame. Flags pair the start and stop calls, so repeated ones do no work twice.
 */
#include "game/tutorial/objects/TutorialObjectController.h"
#include "base/Text.h"

namespace Quillmont::Game {

void TutorialObjectController::Load(const std::string& params, TutorialTools& tools) {
    _tools = &tools;
    PerformLoad(params);
    Look();
}

void TutorialObjectController::Look() {
    if (_isGone) return;
    const EPresence presence = Find();
    // After Ready, even Coming means gone. Before it, Missing means gone only if the target was
    // seen: Coming, then Missing ends it, while Missing from the start keeps waiting.
    if (_isReady || presence == EPresence::Missing) {
        _isGone = _isReady ? presence != EPresence::Ready : _wasThere;
        return;
    }
    _wasThere = true;
    if (presence != EPresence::Ready) return;
    _isReady = true;
    PerformReady();
}

void TutorialObjectController::ShowArrow(Base::Action<> onDone) {
    if (std::exchange(_arrowIsActive, true)) return onDone();
    PerformShowArrow(std::move(onDone));
}

void TutorialObjectController::TryHideArrow() {
    if (std::exchange(_arrowIsActive, false)) PerformHideArrow();
}

void TutorialObjectController::StartActionTracking() {
    if (!std::exchange(_actionTrackingInProgress, true)) PerformStartActionTracking();
}

void TutorialObjectController::TryStopActionTracking() {
    if (std::exchange(_actionTrackingInProgress, false)) PerformStopActionTracking();
}

int TutorialObjectController::ToInt(const std::string& params, std::string_view error) {
    if (const auto number = Base::ParseInt(params)) return static_cast<int>(*number);
    throw Base::Error(std::string(error));
}

} // namespace Quillmont::Game
