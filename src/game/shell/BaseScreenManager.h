#pragma once
#include "core/process/SerialProcess.h"
#include "game/shell/BaseScreen.h"
#include <vector>

namespace Quillmont::Game {

/// Moves the game from one screen to the next. Switches never queue: one that is asked for while another runs throws.
class BaseScreenManager : public Base::Trackable {
public:
    enum class StateType : std::int32_t { WaitingForInit, WaitingForStart, Standby, Switching, PreSwitchedStandby };
    /// All at once; or first only the loading, beside the screen that is shown, and later the rest.
    enum class SwitchType : std::int32_t { Full, Pre, Post };
    using AsyncAction = Base::Action<Base::Action<>>; ///< must call what it is given

    BaseScreenManager();
    BaseScreenManager(const BaseScreenManager&) = delete;
    BaseScreenManager& operator=(const BaseScreenManager&) = delete;
    virtual ~BaseScreenManager() = default;

    void Init();
    void Start();

    StateType State() const { return _state; }
    const std::string& NextScreenName() const { return _nextScreenName; } ///< of the switch that runs; else empty
    BaseScreen* CurrentScreen() const { return _currentScreen.get(); }
    BaseScreen* PreviousScreen() const { return _previousScreen.get(); }
    /// Null until it was needed once.
    BaseScreen* GetScreen(const std::string& name) const { return FindScreen(name).get(); }

    /// `disposeAction` comes when the old screen has been unloaded, `betweenScreensAction` before the new one is made.
    void SwitchToScreen(const std::string& targetScreenName, bool withCurtains, ScreenParams paramsForLoad,
                        Base::Action<> onDone = nullptr, AsyncAction betweenScreensAction = nullptr,
                        AsyncAction disposeAction = nullptr);
    void PreSwitchToScreen(const std::string& targetScreenName, ScreenParams paramsForLoad, Base::Action<> onDone);
    void PostSwitchToScreen(const std::string& targetScreenName, bool withCurtains, Base::Action<> onDone);
    /// Warms a screen up without showing it.
    void PreLoadScreen(const std::string& screenName, ScreenParams paramsForLoad, Base::Action<> onDone);
    /// Makes and initialises it unless it is there.
    void ProvideScreen(const std::string& screenName, Base::Action<> onDone);

    /// For the end of the program: nothing can be switched afterwards.
    void KillAllSwitchProcesses();
    /// To be run by the caller.
    std::shared_ptr<Core::Process> DisposeAllScreensWithExcept(const std::string& exceptedScreenName);
    std::shared_ptr<Core::Process> DisposeScreen(const std::string& screenName);

protected:
    virtual void PerformInit() = 0;
    virtual void PerformStart() = 0;
    virtual std::unique_ptr<BaseScreen> CreateScreen(const std::string& screenName) = 0;
    virtual void PerformShowCurtains(Base::Action<> onDone) = 0;
    virtual void PerformHideCurtains(Base::Action<> onDone) = 0;
    /// There are no curtains: the next screen takes the place of this one at once.
    virtual void PerformCut() {}
    virtual void PerformCutEnd() {} ///< the next screen can be seen
    virtual void OnCurrentScreenChanged() {}
    /// A switch has failed halfway; no other one is possible.
    virtual void OnSwitchFailed() {}

private:
    struct Switch {
        SwitchType type = SwitchType::Full;
        std::string target;
        bool withCurtains = false;
        ScreenParams paramsForLoad;
        Base::Action<> onDone;
        AsyncAction betweenScreensAction, disposeAction;
    };
    using ScreenRef = std::shared_ptr<BaseScreen>;

    void Move(StateType from, StateType to);
    void Run(const Switch& order);
    void CheckPreSwitched(const Switch& order);
    void AddLeaving(Core::SerialProcess& chain, const Switch& order);
    void AddEntering(Core::SerialProcess& chain, const Switch& order);
    ScreenRef FindScreen(const std::string& name) const;
    void SetCurrent(const ScreenRef& screen);
    void Fail();

    std::string _nextScreenName;
    ScreenRef _currentScreen, _previousScreen;
    StateType _state = StateType::WaitingForInit;
    std::vector<ScreenRef> _screens; ///< in the order in which they were made
    std::vector<std::shared_ptr<Core::Process>> _switchProcesses;
    std::string _preSwitchedScreenName;
    bool _isKilling = false; ///< the program ends
};

} // namespace Quillmont::Game
