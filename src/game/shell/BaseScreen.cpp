/*
 * Runs a screen through its life as a state machine. The steps of a visit name the state they
 * expect and the one that follows, then hand the real work to the matching Perform operation. Init
 * and Load pass through a state of their own that lasts until their callback comes. Unload leads
 * back to WaitingForLoad, so the same screen can be loaded again until Dispose ends the cycle.
 */
#include "game/shell/BaseScreen.h"
#include "core/logging/Debug.h"
#include "core/logging/Syslog.h"
#include "core/process/ProcessFactory.h"
#include "game/shell/StateCheck.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;
using enum BaseScreen::StateType;

BaseScreen::BaseScreen(std::string name) : _name(std::move(name)) { Log("Ctor"); }

void BaseScreen::Log(const std::string& message) const { Core::Debug::Log("screen '" + _name + "': " + message); }

void BaseScreen::Move(StateType from, StateType to) {
    CheckState(_state, from);
    _state = to;
}

void BaseScreen::Init(Action<> onDone) {
    Log("Init...");
    // The state changes before PerformInit is called, because the callback may come at once and
    // expects to find Initializing.
    Move(WaitingForInit, Initializing);
    PerformInit(Bind(this, [this, onDone] {
        Log("Init done");
        Move(Initializing, WaitingForLoad);
        onDone();
    }));
}

void BaseScreen::Load(const ScreenParams& params, Action<> onDone, bool preLoad) {
    Log(Base::Format("Load({0})...", params ? params->ToString() : std::string()));
    Move(WaitingForLoad, Loading);
    PerformLoad(params, Bind(this, [this, onDone, preLoad] {
                    Log("Load done");
                    Move(Loading, preLoad ? WaitingForUnload : WaitingForBeginDisplaying);
                    onDone();
                }));
}

void BaseScreen::BeginDisplaying() {
    Log("BeginDisplaying");
    Move(WaitingForBeginDisplaying, WaitingForBeginWork);
    PerformBeginDisplaying();
}

void BaseScreen::BeginWork() {
    Log("BeginWork");
    Core::Syslog::LogInfo("screen '" + _name + "': BeginWork");
    Move(WaitingForBeginWork, WaitingForEndWork);
    PerformBeginWork();
    // Set only after PerformBeginWork has returned, and cleared in EndWork before PerformEndWork,
    // so neither operation runs with the flag set by this visit.
    _isWorking = true;
}

void BaseScreen::EndWork() {
    Log("EndWork");
    Core::Syslog::LogInfo("screen '" + _name + "': EndWork");
    Move(WaitingForEndWork, WaitingForEndDisplaying);
    _isWorking = false;
    PerformEndWork();
}

void BaseScreen::EndDisplaying() {
    Log("EndDisplaying");
    Move(WaitingForEndDisplaying, WaitingForUnload);
    PerformEndDisplaying();
}

void BaseScreen::Unload() {
    Log("Unload");
    Move(WaitingForUnload, WaitingForLoad);
    PerformUnload();
}

std::shared_ptr<Core::Process> BaseScreen::Dispose() {
    Log("Dispose");
    switch (_state) {
    case WaitingForInit:
        throw Base::Error("can not dispose while waiting for init!");
    case Initializing:
    case Loading:
        throw Base::Error("can not dispose while initializing or loading!");
    case Disposed:
        return Core::ProcessFactory::CreateEmpty();
    case WaitingForBeginDisplaying: // never shown, so there is nothing to hide
        _state = WaitingForUnload;
        break;
    // Displaying has begun but work has not, so EndWork is left out while EndDisplaying is still
    // due.
    case WaitingForBeginWork:
        _state = WaitingForEndDisplaying;
        break;
    default:
        break;
    }
    // Each step leaves the state that the next test looks for. From WaitingForEndWork all three
    // run, from WaitingForBeginWork only EndDisplaying and Unload, and from WaitingForLoad none.
    if (_state == WaitingForEndWork) EndWork();
    if (_state == WaitingForEndDisplaying) EndDisplaying();
    if (_state == WaitingForUnload) Unload();
    if (_state != WaitingForLoad) throw Base::Error("Something wrong...");
    // Set before PerformDispose, so that a second call gets an empty process instead of disposing
    // twice.
    _state = Disposed;
    return PerformDispose();
}

} // namespace Quillmont::Game
