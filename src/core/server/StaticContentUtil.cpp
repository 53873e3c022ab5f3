#include "core/server/StaticContentUtil.h"
#include "core/logging/Debug.h"
#include "core/server/RequestController.h"
#include "platform/net/WebRequest.h"

namespace Quillmont::Core {

using Platform::WebRequest;

void StaticContentUtil::LoadTextAsync(const std::string& subUrl, Base::Action<const std::string*> onDone,
                                      float timeOut) {
    RequestController* session = RequestController::TryGet();
    if (!session || subUrl.empty()) {
        Debug::LogError(session ? "invalid sub url: " : "invalid static url: ");
        return onDone(nullptr);
    }
    const std::string address = session->GetFullStaticUrl(subUrl);
    Debug::Log("FULL URL: " + address);
    const auto request = WebRequest::Get(address);
    request->SetTimeout(timeOut);
    request->WhenDone([raw = request.get(), onDone] { // it lives until it has called
        const bool isThere = raw->Result() == WebRequest::EResult::Success;
        if (!isThere) Debug::LogError("a file could not be loaded: " + raw->Fault());
        onDone(isThere ? &raw->Body() : nullptr);
    });
    request->Send();
}

} // namespace Quillmont::Core
