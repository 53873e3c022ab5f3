#include "core/server/RequestLogger.h"
#include "core/logging/Debug.h"
#include "core/logging/LogText.h"
#include "platform/device/Device.h"

namespace Quillmont::Core {

std::shared_ptr<RequestLogger> RequestLogger::Create() {
    return std::make_shared<RequestLogger>(Platform::Device::IsDevelopmentBuild());
}

/// An answer that could not be read is quoted in its error, and may hold a session.
void RequestLogger::LogRequestError(const std::string& info, const RequestError& error) {
    ++_requestCounter;
    Debug::LogErrorFormat("Request ({0}) {1} received error: {2}", _requestCounter, info, QuoteForLog(error.ToText()));
}

} // namespace Quillmont::Core
