#pragma once
#include "base/Event.h"
#include "platform/scene/Component.h"
#include <vector>

namespace Quillmont::Runner {

/// Takes part in a run: it also derives from those of the five interfaces below that it wants to hear of.
class IStateListener {
public:
    virtual ~IStateListener() = default;
};
class IGameInitialized {
public:
    virtual void OnGameInitialized() = 0;
};
class IGamePrepared {
public:
    virtual void OnGamePrepared() = 0;
};
class IGameStarted {
public:
    virtual void OnGameStarted() = 0;
};
class IGamePaused {
public:
    virtual void OnGamePaused() = 0;
};
class IGameFinished {
public:
    virtual void OnGameFinished() = 0;
};

/// A value that tells when it becomes another one: first its event, then whoever derives from it.
template<class T>
class State {
public:
    virtual ~State() = default;

    T Value() const { return _value; }
    void SetValue(T value) {
        if (value == _value) return;
        _value = value;
        OnValueChanged(value);
        OnStateChanged(value);
    }
    Base::Event<T> OnValueChanged;

    /// In the order in which they came; who comes twice is told twice.
    const std::vector<IStateListener*>& Listeners() const { return _listeners; }
    void AddListener(IStateListener& listener) { _listeners.push_back(&listener); }
    void RemoveListener(const IStateListener& listener) {
        const auto found = std::ranges::find(_listeners, &listener);
        if (found != _listeners.end()) _listeners.erase(found);
    }
    void RemoveAllListeners() { _listeners.clear(); }

protected:
    virtual void OnStateChanged(T value) = 0;

private:
    std::vector<IStateListener*> _listeners;
    T _value{};
};

enum class EStatus : std::uint8_t {
    Off,
    Initialized, ///< everybody is there; the countdown runs
    Preparing,   ///< somebody has pressed play on the load screen, where there is one
    Playing,
    Paused,
    Finished,
};

class GameState final : public State<EStatus> {
public:
    using Status = EStatus;

private:
    void OnStateChanged(EStatus status) override;
};

/// Brings the parts of the scene that take part in a run together with its status.
class GameStateBinder final : public Platform::Component {
    COMPONENT(GameStateBinder)
public:
    void Construct(GameState& gameState);

private:
    void OnDestroyed() override;

    std::vector<Platform::Ref<Platform::SceneObject>> _listeners; ///< with all that lies below them
    GameState* _gameState = nullptr;
};

} // namespace Quillmont::Runner
