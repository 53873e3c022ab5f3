/*
 * Turns a change of a run's status into calls on the listeners that care for it. The binder
 * gathers them from the scene and sets the first status; from there SetValue leads to
 * OnStateChanged, and Tell picks out those with the fitting interface.
 */
#include "game/runner/GameState.h"
#include "base/Error.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Runner {
namespace {

template<class Face>
void Tell(const std::vector<IStateListener*>& listeners, void (Face::*operation)()) {
    // Goes through a copy, so that the list may change while listeners are told. One removed
    // meanwhile is still told, and so must still exist.
    for (IStateListener* listener : std::vector(listeners))
        if (auto* face = dynamic_cast<Face*>(listener)) (face->*operation)();
}

} // namespace

void GameState::OnStateChanged(EStatus status) {
    switch (status) {
    case EStatus::Initialized:
        return Tell(Listeners(), &IGameInitialized::OnGameInitialized);
    case EStatus::Preparing:
        return Tell(Listeners(), &IGamePrepared::OnGamePrepared);
    case EStatus::Playing:
        return Tell(Listeners(), &IGameStarted::OnGameStarted);
    case EStatus::Paused:
        return Tell(Listeners(), &IGamePaused::OnGamePaused);
    case EStatus::Finished:
        return Tell(Listeners(), &IGameFinished::OnGameFinished);
    case EStatus::Off:
        break;
    }
    // A run starts as Off; setting it back ends here, after the value has already changed.
    throw Base::Error("The status of a run is out of range: state");
}

DECLARE_COMPONENT(GameStateBinder, Component) { type.Field("listeners", &GameStateBinder::_listeners); }

void GameStateBinder::Construct(GameState& gameState) {
    _gameState = &gameState;
    for (const Platform::Ref<Platform::SceneObject>& object : _listeners)
        if (object)
            for (IStateListener* listener : object->FindAllInChildren<IStateListener>(true))
                gameState.AddListener(*listener);
    // Set after the listeners are in, or they would miss it.
    gameState.SetValue(EStatus::Initialized);
}

void GameStateBinder::OnDestroyed() {
    // Null if Construct never ran.
    if (_gameState) _gameState->RemoveAllListeners();
}

} // namespace Quillmont::Runner
