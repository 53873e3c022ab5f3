/*
 * Changes screens by building a chain of steps for each switch and running it in order. The three
 * public switch methods fill in an order for Run, which claims the Switching state, lets
 * AddLeaving and AddEntering append their steps, and has the chain give the state back at its end.
 * Screens are made on first need, kept in _screens and found by name. A killed chain or a screen's
 * FailedEvent ends in Fail. Init and Start must come first, because a switch begins from a standby
 * state.
 */
#include "game/shell/BaseScreenManager.h"
#include "core/logging/Debug.h"
#include "core/logging/Syslog.h"
#include "game/shell/StateCheck.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;
using Core::SerialProcess;
using enum BaseScreenManager::StateType;

namespace {

constexpr const char* LOG_PREFIX = "ScreenManager: ";

void Log(const std::string& message) { Core::Debug::LogWarning(LOG_PREFIX + message); }

} // namespace

BaseScreenManager::BaseScreenManager() { Log("Ctor"); }

void BaseScreenManager::Move(StateType from, StateType to) {
    CheckState(_state, from);
    _state = to;
}

void BaseScreenManager::Init() {
    Log("Init");
    Move(WaitingForInit, WaitingForStart);
    PerformInit();
}

void BaseScreenManager::Start() {
    Log("Start");
    Move(WaitingForStart, Standby);
    PerformStart();
}

BaseScreenManager::ScreenRef BaseScreenManager::FindScreen(const std::string& name) const {
    const auto found = std::ranges::find(_screens, name, [](const auto& screen) { return screen->Name(); });
    return found == _screens.end() ? nullptr : *found;
}

void BaseScreenManager::SwitchToScreen(const std::string& targetScreenName, bool withCurtains,
                                       ScreenParams paramsForLoad, Action<> onDone, AsyncAction betweenScreensAction,
                                       AsyncAction disposeAction) {
    Run({SwitchType::Full, targetScreenName, withCurtains, std::move(paramsForLoad), std::move(onDone),
         std::move(betweenScreensAction), std::move(disposeAction)});
}

void BaseScreenManager::PreSwitchToScreen(const std::string& targetScreenName, ScreenParams paramsForLoad,
                                          Action<> onDone) {
    Run({SwitchType::Pre, targetScreenName, false, std::move(paramsForLoad), std::move(onDone), nullptr, nullptr});
}

void BaseScreenManager::PostSwitchToScreen(const std::string& targetScreenName, bool withCurtains, Action<> onDone) {
    Run({SwitchType::Post, targetScreenName, withCurtains, nullptr, std::move(onDone), nullptr, nullptr});
}

// Keeps Pre and Post in pairs. Pre notes its target, and Post must name the same one and clears
// the note: after a Pre to "A", a Post to "B" throws.
void BaseScreenManager::CheckPreSwitched(const Switch& order) {
    if (order.type == SwitchType::Pre) {
        if (!_preSwitchedScreenName.empty())
            throw Base::Error("found already pre-switched screen '" + _preSwitchedScreenName + "'!");
        _preSwitchedScreenName = order.target;
    } else if (order.type == SwitchType::Post) {
        if (_preSwitchedScreenName.empty())
            throw Base::Error("screen '" + order.target + "' must be pre-switched before!");
        if (order.target != _preSwitchedScreenName)
            throw Base::Error("target screen '" + order.target + "' does not match pre-switched screen '" +
                              _preSwitchedScreenName + "'!");
        _preSwitchedScreenName.clear();
    }
}

void BaseScreenManager::Run(const Switch& order) {
    const std::string name = Base::Format("SwitchToScreen({0},{1})", Platform::NameOf(order.type), order.target);
    Log(name + "...");
    Core::Syslog::LogInfo(LOG_PREFIX + name + "...");
    // A Post can start only from the state that a Pre leaves behind, and the other two only from
    // plain Standby. After a Pre, a Full switch therefore doesn't find the state it expects.
    Move(order.type == SwitchType::Post ? PreSwitchedStandby : Standby, Switching);
    _nextScreenName = order.target;
    CheckPreSwitched(order);

    const auto chain = std::make_shared<SerialProcess>(true, name);
    // Listed so that KillAllSwitchProcesses can reach the chain while it runs. Its own last step
    // takes it off the list.
    _switchProcesses.push_back(chain);
    // With curtains, a Full switch from A to B runs: A ends work, curtains show, A ends displaying
    // and unloads, disposeAction, betweenScreensAction, B is provided, made current, loaded and
    // begins displaying, curtains hide, B begins work. A Pre only provides and loads B, and the
    // Post does the rest without betweenScreensAction.
    if (order.type != SwitchType::Pre) AddLeaving(*chain, order);
    if (order.betweenScreensAction) chain->AddAsyncAction(order.betweenScreensAction);
    AddEntering(*chain, order);
    chain->AddSyncAction(Bind(this, [this, name, type = order.type] {
        Log(name + " done");
        Move(Switching, type == SwitchType::Pre ? PreSwitchedStandby : Standby);
    }));
    // Only the bare pointer is captured, for comparison. A shared one would make the chain own
    // itself through its own step.
    chain->AddSyncAction(Bind(this, [this, ended = chain.get()] {
        std::erase_if(_switchProcesses, [ended](const auto& process) { return process.get() == ended; });
    }));
    chain->OnKill.Add(Bind(this, &BaseScreenManager::Fail));
    chain->Execute(order.onDone);
}

/// The screen that is shown when the switch begins goes; the first switch has none.
void BaseScreenManager::AddLeaving(SerialProcess& chain, const Switch& order) {
    // Taken while the chain is built, because SetCurrent replaces _currentScreen later on. The
    // steps hold the old screen alive through their copies.
    const ScreenRef old = _currentScreen;
    if (old && !order.withCurtains) chain.AddSyncAction(Bind(this, &BaseScreenManager::PerformCut));
    if (old) chain.AddSyncAction([old] { old->EndWork(); });
    // Curtains are shown on the first switch too, when no old screen exists; what follows here,
    // disposeAction included, is left out then.
    if (order.withCurtains)
        chain.AddAsyncAction(Bind(this, [this](Action<> done) { PerformShowCurtains(std::move(done)); }));
    if (!old) return;
    chain.AddSyncAction([old] {
        old->EndDisplaying();
        old->Unload();
    });
    if (order.disposeAction) chain.AddAsyncAction(order.disposeAction);
}

void BaseScreenManager::AddEntering(SerialProcess& chain, const Switch& order) {
    // Looked up when a step runs and not now, since the screen may not exist before the
    // ProvideScreen step has made it.
    const auto target = [this, name = order.target] { return FindScreen(name); };
    if (order.type != SwitchType::Post)
        chain.AddAsyncAction(
            Bind(this, [this, order](Action<> done) { ProvideScreen(order.target, std::move(done)); }));
    // Comes before the loading in a Full switch, so CurrentScreen already gives the new screen
    // while that loads. In a Pre the old screen stays current, as the player still sees it.
    if (order.type != SwitchType::Pre) chain.AddSyncAction(Bind(this, [this, target] { SetCurrent(target()); }));
    if (order.type != SwitchType::Post)
        chain.AddAsyncAction(Bind(this, [target, params = order.paramsForLoad](Action<> done) {
            // Not a preload, even in a Pre: the screen has to wait in WaitingForBeginDisplaying,
            // or the Post could not display it.
            target()->Load(params, std::move(done), false);
        }));
    if (order.type == SwitchType::Pre) return;
    chain.AddSyncAction(Bind(this, [target] { target()->BeginDisplaying(); }));
    if (order.withCurtains)
        chain.AddAsyncAction(Bind(this, [this](Action<> done) { PerformHideCurtains(std::move(done)); }));
    else chain.AddSyncAction(Bind(this, &BaseScreenManager::PerformCutEnd));
    chain.AddSyncAction(Bind(this, [target] { target()->BeginWork(); }));
}

void BaseScreenManager::SetCurrent(const ScreenRef& screen) {
    _previousScreen = std::exchange(_currentScreen, screen);
    _nextScreenName.clear();
    OnCurrentScreenChanged();
}

// Leaves the manager's own state alone. Load with preLoad set ends in WaitingForUnload and Unload
// leads back to WaitingForLoad, so the screen is initialised and ready for a real visit.
void BaseScreenManager::PreLoadScreen(const std::string& screenName, ScreenParams paramsForLoad, Action<> onDone) {
    const auto screen = [this, screenName] { return FindScreen(screenName); };
    const auto process = std::make_shared<SerialProcess>();
    process->AddAsyncAction(
        Bind(this, [this, screenName](Action<> done) { ProvideScreen(screenName, std::move(done)); }));
    process->AddAsyncAction(
        Bind(this, [screen, paramsForLoad](Action<> done) { screen()->Load(paramsForLoad, std::move(done), true); }));
    process->AddSyncAction(Bind(this, [screen] { screen()->Unload(); }));
    process->OnKill.Add(Bind(this, &BaseScreenManager::Fail));
    process->Execute(std::move(onDone));
}

void BaseScreenManager::ProvideScreen(const std::string& screenName, Action<> onDone) {
    const std::string name = "ProvideScreen(" + screenName + ")";
    Log(name + "...");
    if (FindScreen(screenName)) {
        Log(name + " done (screen already exists)");
        return onDone();
    }
    ScreenRef screen = CreateScreen(screenName);
    if (!screen) throw Base::Error("failed to create screen by name: " + screenName);
    screen->FailedEvent.Add(Bind(this, &BaseScreenManager::Fail));
    // Listed before Init, because the callback may come at once and the steps after it look the
    // screen up by name.
    _screens.push_back(screen);
    screen->Init([name, onDone] {
        Log(name + " done");
        onDone();
    });
}

/// Whatever went wrong has been logged; the game is between two screens and can't know how far it came.
void BaseScreenManager::Fail() {
    // Killing the chains on purpose raises OnKill as well, and that must not be reported as a
    // failed switch.
    if (!_isKilling) OnSwitchFailed();
}

void BaseScreenManager::KillAllSwitchProcesses() {
    _isKilling = true;
    // The list is emptied before the loop, which walks its own copy, so nothing that a kill sets
    // off can change the list under it.
    for (const auto& process : std::exchange(_switchProcesses, {})) process->KillIfIncomplete();
}

// Forgets the screens at once but disposes of them only as the returned process runs. With A, B
// and C made in that order and B excepted, _screens keeps B, and the process disposes of A and
// then of C.
std::shared_ptr<Core::Process> BaseScreenManager::DisposeAllScreensWithExcept(const std::string& exceptedScreenName) {
    const auto goes = [&](const ScreenRef& screen) { return screen && screen->Name() != exceptedScreenName; };
    if (goes(_previousScreen)) _previousScreen = nullptr;
    if (goes(_currentScreen)) {
        _currentScreen = nullptr;
        OnCurrentScreenChanged();
    }
    if (_preSwitchedScreenName != exceptedScreenName) {
        _preSwitchedScreenName.clear();
        // The screen that was loaded ahead goes too, so no Post can follow and a Full switch must
        // be possible again.
        if (_state == PreSwitchedStandby) _state = Standby;
    }
    auto process = std::make_shared<SerialProcess>();
    std::vector<ScreenRef> stays;
    for (const ScreenRef& screen : std::exchange(_screens, {})) {
        if (!goes(screen)) {
            stays.push_back(screen);
            continue;
        }
        // Dispose is called only when the process gets here, so one screen has gone before the
        // next begins to end its visit.
        process->AddLazyItem([screen] { return screen->Dispose(); });
        process->AddSyncAction([screen] {}); // which lives until then
    }
    _screens = std::move(stays);
    return process;
}

std::shared_ptr<Core::Process> BaseScreenManager::DisposeScreen(const std::string& screenName) {
    const ScreenRef screen = FindScreen(screenName);
    if (!screen) return Core::ProcessFactory::CreateEmpty();
    std::erase(_screens, screen);
    auto process = std::make_shared<SerialProcess>();
    // Unlike above, Dispose runs right now: the visit has ended when this method returns, and only
    // the process it gave back is left for the caller to run.
    process->AddItem(screen->Dispose());
    process->AddSyncAction([screen] {});
    return process;
}

} // namespace Quillmont::Game
