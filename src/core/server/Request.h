#pragma once
#include "core/logging/Syslog.h"
#include "platform/net/WebForm.h"

namespace Quillmont::Core {

/// What is asked of the game's server.
class Request {
public:
    using Arguments = Syslog::Arguments; ///< in the order in which they were added: the signature depends on it

    /// With details the log shows the form and the answer.
    explicit Request(std::string method, bool includeLogDetails = false)
        : _method(std::move(method)), _includeLogDetails(includeLogDetails) {}

    /// Part of the address, and signed. Fails for a key that is there already.
    void AddArgument(const std::string& key, std::string value);
    /// A field of the form that travels as the body; not signed.
    void AddWWWArgument(const std::string& key, const std::string& value);
    void AddBinaryData(std::string name, std::string bytes, std::string fileName = {},
                       std::string contentType = "application/octet-stream");

    const std::string& Method() const { return _method; }
    const Arguments& Args() const { return _args; }
    const Platform::WebForm& WwwFormData() const { return _wwwFormData; }
    const Arguments& WwwArgs() const { return _wwwArgs; } ///< of the form, for the log
    bool IncludeLogDetails() const { return _includeLogDetails; }

    bool canSendOnFatalError = false;

private:
    std::string _method;
    bool _includeLogDetails;
    Arguments _args, _wwwArgs;
    Platform::WebForm _wwwFormData;
};

} // namespace Quillmont::Core
