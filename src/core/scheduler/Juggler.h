#pragma once
#include "core/scheduler/HandlingBlock.h"
#include "platform/scene/Component.h"
#include <functional>
#include <type_traits>

namespace Quillmont::Core {

/// What the scheduler calls. Each is called on the main thread, between Add...Handler and Remove...Handler.
class IUpdateHandler : public BlockMember<IUpdateHandler> {
public:
    virtual void Update() = 0; ///< once a frame

protected:
    ~IUpdateHandler() = default;
};
class IAnimateHandler : public BlockMember<IAnimateHandler> {
public:
    virtual void AdvanceTime(float dt) = 0; ///< once a frame after all updates, with the scaled frame step

protected:
    ~IAnimateHandler() = default;
};
class ILateUpdateHandler : public BlockMember<ILateUpdateHandler> {
public:
    virtual void LateUpdate() = 0; ///< once a frame after the scene's own steps, tweens and animators

protected:
    ~ILateUpdateHandler() = default;
};
class IPauseHandler : public BlockMember<IPauseHandler> {
public:
    virtual void HandlePause(bool pauseStatus) = 0; ///< true when the application goes to the background

protected:
    ~IPauseHandler() = default;
};
class IFocusHandler : public BlockMember<IFocusHandler> {
public:
    virtual void HandleFocus(bool hasFocus) = 0;

protected:
    ~IFocusHandler() = default;
};
class IQuitHandler : public BlockMember<IQuitHandler> {
public:
    virtual void HandleQuit() = 0;

protected:
    ~IQuitHandler() = default;
};

/// The game's main-thread scheduler, a component on one lasting scene object, reached through its static operations.
/// In a frame it calls the update handlers, then the animate handlers, then runs what was queued for the main thread.
///
/// Routines and delayed calls run on its object: before Execute they fail, after its destruction they do nothing.
class Juggler final : public Platform::Component {
    COMPONENT(Juggler)
public:
    /// Marks the scheduler started.
    static void Execute();
    /// As at the start of the program, without handlers and queued work; for tests.
    static void Reset();

    static void AddUpdateHandler(IUpdateHandler& handler);
    static void RemoveUpdateHandler(IUpdateHandler& handler);
    static void AddAnimateHandler(IAnimateHandler& handler);
    static void RemoveAnimateHandler(IAnimateHandler& handler);
    static void AddLateUpdateHandler(ILateUpdateHandler& handler);
    static void RemoveLateUpdateHandler(ILateUpdateHandler& handler);
    static void AddPauseHandler(IPauseHandler& handler);
    static void RemovePauseHandler(IPauseHandler& handler);
    static void AddFocusHandler(IFocusHandler& handler);
    static void RemoveFocusHandler(IFocusHandler& handler);
    static void AddQuitHandler(IQuitHandler& handler);
    static void RemoveQuitHandler(IQuitHandler& handler);

    static Platform::RoutineHandle StartRoutine(Platform::Routine routine);
    static void StopRoutine(Platform::RoutineHandle routine);

    /// Calls `method` after `delay` seconds of scaled time, never inside this call. Arguments are copied now.
    static void Invoke(float delay, Base::Action<> method);
    template<class Arg, class... Args>
    static void Invoke(float delay, std::type_identity_t<Base::Action<Arg, Args...>> method, Arg arg, Args... args) {
        Invoke(delay, [=] { method(arg, args...); });
    }
    /// At the end of the frame that lies `frameCount` frames ahead; 0 is the end of this one.
    static void InvokeAfterWaitFrame(Base::Action<> action, int frameCount);

    /// The same on an object of one's own, which ends them when it is switched off.
    static void Invoke(Platform::Component& behaviour, float delay, Base::Action<> method);
    static void InvokeAfterWaitFrame(Platform::Component& behaviour, Base::Action<> action, int frameCount);
    /// Waits for the end of a frame `frames` times; 0 calls at once.
    static void Invoke(Platform::Component& behaviour, int frames, Base::Action<> method);

    /// The only operations for other threads: run in the next frame's drain at the latest, in the order queued.
    static void EnqueueInMainThread(std::function<void()> action);
    static void EnqueueInMainThread(Platform::Routine routine);

protected:
    void OnAwake() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnPause(bool pauseStatus) override;
    void OnFocus(bool hasFocus) override;
    void OnQuit() override;
    void OnDestroyed() override;

private:
    struct State;
    static State& Shared();
    static Juggler& CheckIfStarted();
    static void DrainMainThreadQueue();
    bool IsRegistered() const;
};

} // namespace Quillmont::Core
