/*
 * Passes questions about tracking to one object held for the whole program, and answers
 * NotDetermined while none is set.
 */
#include "game/services/consent/ATTracking.h"

namespace Quillmont::Game {
namespace {

std::unique_ptr<ITrackingAuthorization>& Tracking() {
    static std::unique_ptr<ITrackingAuthorization> tracking;
    return tracking;
}

} // namespace

EAuthorizationStatus ATTracking::Status() {
    return Tracking() ? Tracking()->AuthorizationStatus() : EAuthorizationStatus::NotDetermined;
}

void ATTracking::RequestTrackingAuthorization(Base::Action<EAuthorizationStatus> onDone) {
    // With no object set nothing happens and onDone is not called, so nobody may wait for it.
    if (Tracking()) Tracking()->RequestTrackingAuthorization(std::move(onDone));
}

void ATTracking::Set(std::unique_ptr<ITrackingAuthorization> tracking) { Tracking() = std::move(tracking); }

} // namespace Quillmont::Game
