#pragma once
#include "base/Event.h"
#include <string>

namespace Quillmont::Core {

/// Who talks to which server. One for each session, shared by all that works for it.
struct AuthData {
    AuthData(std::string project, std::string serverKey, std::string platformId, std::string platform,
             std::string apiUrl)
        : project(std::move(project)),
          serverKey(std::move(serverKey)),
          platform(std::move(platform)),
          platformId(std::move(platformId)),
          apiUrl(std::move(apiUrl)) {}

    /// False when the server has sent us where we are.
    bool Redirect(const std::string& newPid, const std::string& newHost);
    void SwitchToDevServer();
    void SwitchToProdServer();

    Base::Event<> OnHostChanged; ///< or the process that serves us there

    std::string project;
    std::string serverKey;  ///< signs requests; never sent, never logged
    std::string platform;   ///< as servers name it
    std::string platformId; ///< the player's; empty for a new one
    std::string apiUrl;     ///< host and port, without a scheme
    std::string staticUrl;  ///< where files lie; empty until the server has said so
    std::string pid;        ///< the process that serves this session; empty at first
    std::string origin;
    std::string locale;

private:
    void SetHost(const std::string& host);
};

} // namespace Quillmont::Core
