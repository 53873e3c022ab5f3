#pragma once
#include "core/server/RequestQueue.h"
#include "core/server/RequestSender.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Core {

/// One request from the queue to its result: `process->Handle([](const RequestResult<T>& result) { ... })`. Exactly one
/// result comes, unless the process is aborted.
template<class T>
class RequestSendProcess final : public ResAsyncProcessOld<RequestResult<T>>, public IRequestProcess {
public:
    using Result = RequestResult<T>;
    using Done = ResAsyncProcessOld<Result>;

    RequestSendProcess(Request request, std::shared_ptr<RequestUrlBuilder> urlBuilder,
                       std::shared_ptr<RequestLogger> logger, bool enableTimeoutAction)
        : _logger(logger),
          _sender(std::move(request), std::move(urlBuilder), std::move(logger), enableTimeoutAction,
                  &Response::Read<T>) {
        this->Type = "RequestSendProcess";
    }

    using Done::Handle;
    /// One who fails does not keep the others from hearing it, nor the next request from its turn.
    void Handle(typename Done::ResultHandler onDone) override {
        Done::Handle([onDone = std::move(onDone)](const Result& result) {
            Platform::Loop::Guard("answer of the server", [&] { onDone(result); });
        });
    }
    RequestSender& Sender() { return _sender; }
    bool IsAborted() const override { return this->IsDestroyed(); }

private:
    std::string GetInfo() const override { return _sender.Info(); }

    void PerformExecute() override {
        _sender.Send(this->Id(), [self = std::static_pointer_cast<RequestSendProcess>(this->shared_from_this())](
                                     RequestSender::Outcome outcome) {
            self->OnExecuteDone({std::static_pointer_cast<const T>(std::move(outcome.response.data)),
                                 std::move(outcome.error), std::move(outcome.response.system), outcome.isSuccess});
        });
    }
    void PerformAbort() override {
        _sender.Stop();
        _logger->LogRequestAborted();
        OnAborted.Raise(*this);
    }
    void PerformClear() override {
        _sender.Stop();
        OnAborted.Clear();
        Done::PerformClear();
    }

    std::shared_ptr<RequestLogger> _logger;
    RequestSender _sender;
};

} // namespace Quillmont::Core
