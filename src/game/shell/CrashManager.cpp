/*
 * Passes the setting for crash collection on to the service that OnStart makes; a value that comes
 * before that is logged but not kept.
 */
#include "game/shell/CrashManager.h"
#include "core/logging/Debug.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(CrashManager, Component) {}

void CrashManager::OnStart() {
    Core::Debug::Log("[HMS]: Crash Initialized");
    _service = std::make_unique<CrashSdk>();
}

void CrashManager::EnableCrashCollection(bool value) {
    if (_service) _service->EnableCrashCollection(value);
    Core::Debug::LogFormat("[HMS]: Crash enableCrashCollection {0}", value);
}

} // namespace Quillmont::Game
