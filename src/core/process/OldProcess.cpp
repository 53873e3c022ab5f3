#include "core/process/OldProcess.h"
#include "base/Error.h"
#include "base/Text.h"

namespace Quillmont::Core {

int AbstractProcessOld::_idCounter = 0;

AbstractProcessOld::AbstractProcessOld() : _id(++_idCounter) {}

void AbstractProcessOld::Execute() {
    if (_isInProgress || _isDone) return;
    if (_isDestroyed) throw Base::Error(Type + " -> Execute: Process has been destroyed!");
    const auto keep = shared_from_this();
    _isInProgress = true;
    PerformExecute();
}

void AbstractProcessOld::Abort() {
    if (_isDestroyed) return;
    const auto keep = shared_from_this();
    PerformAbort();
    _isInProgress = false;
    Clear();
    _isDestroyed = true;
}

void AbstractProcessOld::SetProgress(float progress) {
    if (!(progress > _progress)) return;
    _progress = progress;
    OnProgress.Raise(progress);
}

void AbstractProcessOld::MarkDone() {
    _isInProgress = false;
    _isDone = true;
    SetProgress(1);
}

void AbstractProcessOld::Clear() {
    OnProgress.Clear();
    PerformClear();
}

std::string AbstractProcessOld::GetInfo() const {
    const std::string info = Base::Format("Process id={0} type={1} isInProgress={2} isDone={3} isDestroyed={4}", _id,
                                          Type, _isInProgress, _isDone, _isDestroyed);
    return DebugName.empty() ? info : info + " name=" + DebugName;
}

void SimpleAsyncProcessOld::Handle(Base::Action<> onDone) {
    if (IsDone()) onDone();
    else _onDone.Add(std::move(onDone));
}

void SimpleAsyncProcessOld::OnExecuteDone() {
    const auto keep = shared_from_this();
    MarkDone();
    NotifyCompleteHandlers();
    Clear();
}

void SimpleAsyncProcessOld::FailWithoutCallTarget() const {
    throw Base::Error(Type + " -> PerformExecute: Call target must be not null!");
}

void SimpleAsyncProcessOld::PerformExecute() {
    if (!_callTarget) FailWithoutCallTarget();
    _callTarget(
        [self = std::static_pointer_cast<SimpleAsyncProcessOld>(shared_from_this())] { self->OnExecuteDone(); });
}

void SimpleAsyncProcessOld::PerformClear() {
    _callTarget = nullptr;
    _onDone.Clear();
}

} // namespace Quillmont::Core
