#include "core/server/CoreRequests.h"

namespace Quillmont::Core {

std::shared_ptr<RequestSendProcess<StatResponse>> LogRequest::Send(const std::string& index, const std::string& type,
                                                                   const std::string& doc,
                                                                   Base::Action<> onServerError) {
    RequestController* line = RequestController::TryGet();
    if (!line) return nullptr;
    Request request("log");
    request.canSendOnFatalError = true;
    request.AddArgument("index", index);
    request.AddArgument("type", type);
    request.AddWWWArgument("doc", doc);
    return line->Send<StatResponse>(std::move(request), {std::move(onServerError)});
}

std::shared_ptr<RequestSendProcess<StatResponse>> PingRequest::Send(Base::Action<> onServerError) {
    RequestController* line = RequestController::TryGet();
    return line ? line->Send<StatResponse>(Request("ping"), {std::move(onServerError)}) : nullptr;
}

} // namespace Quillmont::Core
