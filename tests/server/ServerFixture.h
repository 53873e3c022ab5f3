#pragma once
#include "core/config/ConfigurationData.h"
#include "core/server/RequestController.h"
#include "game/player/PlayerFixture.h"
#include "platform/net/Reachability.h"
#include "platform/net/WebRequest.h"
#include "server/GroveServer.h"
#include <chrono>
#include <thread>

namespace Quillmont::Game {

using Server::EMood;

/// A device beside a server of its own that it trusts. However busy the machine is, nothing runs out of time unless a
/// test is in a hurry.
class ServerTest : public PlayerTest {
protected:
    static constexpr int PATIENCE = 60, HURRY = 1; ///< seconds that a request may take

    ServerTest() {
        Platform::Reachability::SetForced(Platform::EReachability::Local);
        Platform::WebRequest::SetAuthority(server.AuthorityFile());
        Core::RequestSettings::timeout = PATIENCE;
        server.SetListener([this](const std::string& method, bool isSigned, EMood) {
            const std::lock_guard lock(_mutex);
            _heard.push_back(method + (isSigned ? "" : "!"));
        });
    }
    ~ServerTest() override {
        Core::RequestController::IsExistsFatalError = false;
        Core::RequestController::OnGetFatalError().Clear();
        Core::RequestSettings::timeout = Core::RequestSettings::REQUEST_TIMEOUT;
        Platform::WebRequest::SetAuthority("");
        Platform::Reachability::SetForced(std::nullopt);
    }

    /// Runs frames until it is so; false when it never gets so.
    template<class Condition>
    bool Wait(Condition condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(2 * PATIENCE);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            Frames(1, 0.001f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    /// What has come since the last call, with a mark behind what was signed badly.
    std::vector<std::string> TakeHeard() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_heard, {});
    }
    static const std::string& Key() { return Core::ConfigurationData::Instance().Server().SigningKey(); }

private:
    std::mutex _mutex;
    std::vector<std::string> _heard;

protected:
    Server::GroveServer server{{folder.Path() + "/server", MAPLE_BINARY_DIR "/content", Key(), 0}};
};

} // namespace Quillmont::Game
