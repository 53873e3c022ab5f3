#pragma once
#include "base/Event.h"
#include <memory>
#include <string>

namespace Quillmont::Core {

/// The older style of asynchronous work, on which server requests are built: flags instead of a state, and handlers
/// that may join at any time, also after the end.
class IProcessOld {
public:
    virtual ~IProcessOld() = default;
    virtual int Id() const = 0;
    virtual float Progress() const = 0;
    virtual bool IsDone() const = 0;
    virtual bool IsInProgress() const = 0;
    /// A description for logs.
    virtual std::string Info() const = 0;
    virtual void Execute() = 0;
    /// Stops the work and ends the process for good; no handler hears of it.
    virtual void Abort() = 0;
    /// `onDone` runs at once when the process is done already.
    virtual void Handle(Base::Action<> onDone) = 0;
};

/// Make these with std::make_shared, as the newer processes.
class AbstractProcessOld : public virtual IProcessOld, public std::enable_shared_from_this<AbstractProcessOld> {
public:
    static constexpr const char* TYPE = "AbstractProcess";

    AbstractProcessOld(const AbstractProcessOld&) = delete;
    AbstractProcessOld& operator=(const AbstractProcessOld&) = delete;

    int Id() const override { return _id; }
    float Progress() const override { return _progress; }
    bool IsDone() const override { return _isDone; }
    bool IsInProgress() const override { return _isInProgress; }
    std::string Info() const override { return GetInfo(); }
    void Execute() override;
    void Abort() override;

    Base::Event<float> OnProgress; ///< each time the progress grows
    std::string DebugName;

protected:
    AbstractProcessOld();

    bool IsDestroyed() const { return _isDestroyed; }
    /// Smaller values are ignored: progress only grows.
    void SetProgress(float progress);
    void MarkDone();
    void Clear();

    virtual std::string GetInfo() const;
    virtual void PerformExecute() = 0;
    virtual void PerformAbort() = 0;
    virtual void PerformClear() = 0;

    std::string Type = TYPE; ///< shown in Info and in error messages

private:
    static int _idCounter;
    int _id;
    bool _isInProgress = false;
    bool _isDone = false;
    bool _isDestroyed = false;
    float _progress = 0;
};

class SimpleAsyncProcessOld : public AbstractProcessOld {
public:
    static constexpr const char* TYPE = "SimpleAsyncProcess";
    using CallTarget = Base::Action<Base::Action<>>;

    explicit SimpleAsyncProcessOld(CallTarget callTarget) : _callTarget(std::move(callTarget)) { Type = TYPE; }
    void Handle(Base::Action<> onDone) override;

protected:
    SimpleAsyncProcessOld() = default;

    void OnExecuteDone();
    [[noreturn]] void FailWithoutCallTarget() const;
    virtual void NotifyCompleteHandlers() { _onDone.Raise(); }

    void PerformExecute() override;
    void PerformAbort() override {}
    void PerformClear() override;

private:
    CallTarget _callTarget;
    Base::Event<> _onDone;
};

/// Its typed handlers hear the result before the plain ones hear that it is done.
template<class TCallResultType>
class ResAsyncProcessOld : public SimpleAsyncProcessOld {
public:
    static constexpr const char* TYPE = "ResAsyncProcess<TCallResultType>";
    using ResultHandler = Base::Action<const TCallResultType&>;
    using CallTarget = Base::Action<ResultHandler>;

    explicit ResAsyncProcessOld(CallTarget callTarget) : _callTarget(std::move(callTarget)) { Type = TYPE; }

    virtual const TCallResultType& Result() const { return _result; }
    using SimpleAsyncProcessOld::Handle;
    virtual void Handle(ResultHandler onDone) {
        if (IsDone()) onDone(_result);
        else _onDone.Add(std::move(onDone));
    }

protected:
    ResAsyncProcessOld() = default;

    void OnExecuteDone(const TCallResultType& callResult) {
        _result = callResult;
        SimpleAsyncProcessOld::OnExecuteDone();
    }
    void NotifyCompleteHandlers() override {
        _onDone.Raise(_result);
        SimpleAsyncProcessOld::NotifyCompleteHandlers();
    }
    void PerformExecute() override {
        if (!_callTarget) FailWithoutCallTarget();
        _callTarget([self = std::static_pointer_cast<ResAsyncProcessOld>(shared_from_this())](
                        const TCallResultType& result) { self->OnExecuteDone(result); });
    }
    void PerformClear() override {
        SimpleAsyncProcessOld::PerformClear();
        _callTarget = nullptr;
        _onDone.Clear();
    }

private:
    CallTarget _callTarget;
    Base::Event<const TCallResultType&> _onDone;
    TCallResultType _result{};
};

} // namespace Quillmont::Core
