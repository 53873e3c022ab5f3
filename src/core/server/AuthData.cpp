#include "core/server/AuthData.h"
#include "core/config/ConfigurationData.h"

namespace Quillmont::Core {

bool AuthData::Redirect(const std::string& newPid, const std::string& newHost) {
    if (newPid == pid && newHost == apiUrl) return false;
    pid = newPid;
    SetHost(newHost);
    return true;
}

void AuthData::SwitchToDevServer() { SetHost(ConfigurationData::Instance().Server().DevHostUrl()); }
void AuthData::SwitchToProdServer() { SetHost(ConfigurationData::Instance().Server().ProductionHostUrl()); }

void AuthData::SetHost(const std::string& host) {
    apiUrl = host;
    OnHostChanged.Raise();
}

} // namespace Quillmont::Core
