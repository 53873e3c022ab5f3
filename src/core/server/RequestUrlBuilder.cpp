#include "core/server/RequestUrlBuilder.h"
#include "base/Text.h"
#include "core/config/ConfigurationData.h"
#include "platform/crypto/Crypto.h"
#include <algorithm>
#include <array>

namespace Quillmont::Core {
namespace {

constexpr const char* REQUEST_FORMAT = R"(format={"serialize":"json"})";

} // namespace

/// Braces and quotes outside the arguments go out as they are: that is how the server reads and signs them.
std::string RequestUrlBuilder::BuildURL(const Request& request) const {
    std::string url = "https://" + GetMethodString(request.Method()) + REQUEST_FORMAT;
    for (const auto& [key, value] : request.Args()) url += "&" + key + "=" + Platform::EscapeUrl(value);
    return url + "&origin=" + _authData->origin + "&" + GetAuthvars() + "&sig=" + GetSignature(request);
}

std::string RequestUrlBuilder::GetMethodString(const std::string& method) const {
    const AuthData& auth = *_authData;
    const std::string project = auth.project + "-" + auth.platform;
    if (auth.apiUrl.empty())
        return Base::Format("{0}.{1}/{2}/{3}/?", auth.project, ConfigurationData::Instance().Server().ApiDomain(),
                            project, method);
    if (auth.pid.empty()) return Base::Format("{0}/{1}/{2}?", auth.apiUrl, project, method);
    return Base::Format("{0}/{1}/{2}/{3}?", auth.apiUrl, project, auth.pid, method);
}

std::string RequestUrlBuilder::GetAuthvars() const {
    return Base::Replace("authvars={" + GetIdentity() + "}", "%22", "\"");
}

std::string RequestUrlBuilder::GetIdentity() const {
    return Base::Format(R"("platformId":"{0}","locale":"{1}")", _authData->platformId, _authData->locale);
}

/// The three parts are sorted, the key always comes last. Values are signed as they are, not as they travel.
std::string RequestUrlBuilder::GetSignature(const Request& request) const {
    std::string arguments;
    for (const auto& [key, value] : request.Args()) arguments += (arguments.empty() ? "" : "&") + key + "=" + value;
    std::array parts{GetAuthvars(), std::string(REQUEST_FORMAT), arguments};
    std::ranges::sort(parts);
    return Platform::Crypto::Md5Hex(Base::Join(parts, "&") + "&" + _authData->serverKey);
}

} // namespace Quillmont::Core
