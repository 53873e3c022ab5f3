#pragma once
#include "core/server/AuthData.h"
#include "core/server/Request.h"
#include <memory>

namespace Quillmont::Core {

/// Addresses and signatures of requests. They follow what the session knows at that moment, so ask again before each
/// transfer.
class RequestUrlBuilder {
public:
    explicit RequestUrlBuilder(std::shared_ptr<AuthData> authData) : _authData(std::move(authData)) {}
    virtual ~RequestUrlBuilder() = default;

    std::string BuildURL(const Request& request) const;
    /// A digest of who asks, what and with which arguments, and of a key that only we and the server know.
    std::string GetSignature(const Request& request) const;
    /// What is built from now on goes to where the server wants us.
    void HandleRedirect(const std::string& newPid, const std::string& newHost) { _authData->Redirect(newPid, newHost); }

protected:
    /// Who asks, as members of a JSON object.
    virtual std::string GetIdentity() const;

private:
    std::string GetMethodString(const std::string& method) const;
    std::string GetAuthvars() const;

    std::shared_ptr<AuthData> _authData;
};

} // namespace Quillmont::Core
