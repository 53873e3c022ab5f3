#pragma once
#include "base/Error.h"
#include "core/process/Process.h"
#include <memory>
#include <string>

namespace Quillmont::Game {

/// What a screen is given for one visit; each kind of screen has its own.
struct BaseScreenParamsForLoad {
    virtual ~BaseScreenParamsForLoad() = default;
    virtual std::string ToString() const { return {}; } ///< for the log
};
using ScreenParams = std::shared_ptr<const BaseScreenParamsForLoad>;

/// A place of the game, of which one is shown at a time. It is initialised once and then serves many visits: load,
/// begin displaying, begin work, end work, end displaying, unload. Only the screen manager calls these; whoever writes
/// a screen overrides the Perform... operations, which always come in this order.
class BaseScreen : public Base::Trackable {
public:
    enum class StateType : std::int32_t {
        WaitingForInit,
        Initializing,
        WaitingForLoad,
        Loading,
        WaitingForBeginDisplaying,
        WaitingForBeginWork,
        WaitingForEndWork,
        WaitingForEndDisplaying,
        WaitingForUnload,
        Disposed,
    };

    explicit BaseScreen(std::string name);
    BaseScreen(const BaseScreen&) = delete;
    BaseScreen& operator=(const BaseScreen&) = delete;
    virtual ~BaseScreen() = default;

    /// It can't go on, and who waits for it will not be answered.
    Base::Event<> FailedEvent;

    const std::string& Name() const { return _name; }
    /// The player has it: from the end of BeginWork to the start of EndWork.
    bool IsWorking() const { return _isWorking; }
    StateType State() const { return _state; }

    void Init(Base::Action<> onDone);
    /// A screen that is loaded ahead, with `preLoad`, can only be unloaded next.
    void Load(const ScreenParams& params, Base::Action<> onDone, bool preLoad);
    void BeginDisplaying();
    void BeginWork();
    void EndWork();
    void EndDisplaying();
    void Unload();
    /// Ends the visit from wherever it is; the screen has gone when the process is done. Not possible while it is being
    /// initialised or loaded.
    std::shared_ptr<Core::Process> Dispose();

protected:
    // Those with a callback call it once, at once or later. What can't go on throws, or raises FailedEvent when it
    // finds out later; otherwise the game stands still behind its curtains.

    virtual void PerformInit(Base::Action<> onDone) = 0;
    virtual void PerformLoad(const ScreenParams& params, Base::Action<> onDone) = 0;
    virtual void PerformBeginDisplaying() = 0; ///< still behind the curtains
    virtual void PerformBeginWork() = 0;       ///< the curtains are open
    virtual void PerformEndWork() = 0;
    virtual void PerformEndDisplaying() = 0; ///< the curtains have closed
    virtual void PerformUnload() = 0;
    virtual std::shared_ptr<Core::Process> PerformDispose() = 0;

    /// The parameters as what this screen is given.
    template<class Params>
    static std::shared_ptr<const Params> As(const ScreenParams& params) {
        if (auto own = std::dynamic_pointer_cast<const Params>(params)) return own;
        throw Base::Error("these are not the parameters of this screen!");
    }

private:
    void Log(const std::string& message) const;
    void Move(StateType from, StateType to);

    std::string _name;
    StateType _state = StateType::WaitingForInit;
    bool _isWorking = false;
};

} // namespace Quillmont::Game
