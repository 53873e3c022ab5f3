#pragma once
#include "base/Event.h"
#include "platform/loop/Loop.h"
#include <memory>

namespace Quillmont::Platform {

/// Something that takes a while. It may be done already when it is returned; `WhenDone` then calls at once.
/// Everything is heard on the main thread.
class AsyncOperation {
public:
    virtual ~AsyncOperation() = default;

    bool IsDone() const { return _done; }
    virtual float Progress() const { return _done ? 1 : _progress; }
    /// Empty when it went well.
    const std::string& Fault() const { return _fault; }

    void WhenDone(Base::Action<> callback) {
        if (_done) callback();
        else _whenDone.Add([heard = std::move(callback)] { Loop::Guard("end of an operation", heard); });
    }

    void SetProgress(float progress) { _progress = progress; }
    void Finish(std::string fault = {}) {
        if (_done) return;
        _done = true;
        _fault = std::move(fault);
        _whenDone.Raise();
        _whenDone.Clear();
    }

protected:
    /// Nobody hears of the end any more.
    void DropCallbacks() { _whenDone.Clear(); }

private:
    bool _done = false;
    float _progress = 0;
    std::string _fault;
    Base::Event<> _whenDone;
};

} // namespace Quillmont::Platform
