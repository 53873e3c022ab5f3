#pragma once
#include "core/server/RequestController.h"

namespace Quillmont::Core {

/// The requests that every game has. Null without a session: then nothing is sent.

struct LogRequest {
    /// An error report.
    static std::shared_ptr<RequestSendProcess<StatResponse>> Send(const std::string& index, const std::string& type,
                                                                  const std::string& doc, Base::Action<> onServerError);
};

struct PingRequest {
    /// What counts is the server's time, which every answer tells.
    static std::shared_ptr<RequestSendProcess<StatResponse>> Send(Base::Action<> onServerError);
};

} // namespace Quillmont::Core
