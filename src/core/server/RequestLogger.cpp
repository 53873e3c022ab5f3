#include "core/server/RequestLogger.h"
#include "core/logging/Debug.h"
#include "platform/device/Device.h"

namespace Quillmont::Core {

std::shared_ptr<RequestLogger> RequestLogger::Create() {
    return std::make_shared<RequestLogger>(Platform::Device::IsDevelopmentBuild());
}

void RequestLogger::LogRequestError(const std::string& info, const RequestError& error) {
    ++_requestCounter;
    Debug::LogErrorFormat("Request ({0}) {1} received error: {2}", _requestCounter, info, error.ToText());
}

} // namespace Quillmont::Core
