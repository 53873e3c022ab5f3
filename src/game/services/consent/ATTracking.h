#pragma once
#include "base/Callback.h"
#include <memory>

namespace Quillmont::Game {

enum class EAuthorizationStatus : std::uint32_t { NotDetermined = 0, Restricted = 1, Denied = 2, Authorized = 3 };

/// Where the system itself asks whether an app may follow its user elsewhere. This one always agrees.
class ITrackingAuthorization {
public:
    virtual ~ITrackingAuthorization() = default;
    virtual EAuthorizationStatus AuthorizationStatus() const { return EAuthorizationStatus::Authorized; }
    virtual void RequestTrackingAuthorization(Base::Action<EAuthorizationStatus> onDone) {
        onDone(AuthorizationStatus());
    }
};

/// Most systems ask nothing of the kind: then the answer is unknown, and nobody is asked.
struct ATTracking {
    static EAuthorizationStatus Status();
    static void RequestTrackingAuthorization(Base::Action<EAuthorizationStatus> onDone);
    static void Set(std::unique_ptr<ITrackingAuthorization> tracking); ///< none: a system that does not ask
};

} // namespace Quillmont::Game
