#pragma once
#include "platform/scene/Component.h"
#include <memory>

namespace Quillmont::Game {

/// The device's own service that collects crashes. This one stands in for it, and only remembers what it was told.
class CrashSdk {
public:
    virtual ~CrashSdk() = default;
    virtual void EnableCrashCollection(bool enabled) { isEnabled = enabled; }

    bool isEnabled = true;
};

/// Begins to collect when it starts, and stands there as long as the program runs.
class CrashManager final : public Platform::Component {
    COMPONENT(CrashManager)
public:
    void EnableCrashCollection(bool value);

protected:
    void OnStart() override;

private:
    std::unique_ptr<CrashSdk> _service; ///< none until it starts
};

} // namespace Quillmont::Game
