#pragma once
#include "engine/mechs/blockers/RollingMech.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/elements/ObjectMechView.h"

namespace Quillmont::Game::M3 {

/// The view of something that rolls up. It is as long as the engine says, frame by frame.
template<class E>
class RollingView : private IM3Updatable {
public:
    virtual void ShowStart() { M3Juggler::Get().Add(*this); }
    virtual void ShowStop() {
        StandStill();
        ShowLength(static_cast<float>(_object.Length()));
    }

protected:
    explicit RollingView(const E& object) : _object(object) {}
    /// `length` in cells.
    virtual void ShowLength(float length) = 0;
    void StandStill() { M3Juggler::Get().Remove(*this); }

    const E& _object;

private:
    void UpdateM3() override {
        ShowLength(_object.GetDynamicLength(static_cast<int>(M3EngineUpdater::Get().passedTime)));
    }
};

/// View is a RollingView that shows its end with ShowRemoval(goal).
template<class Mech, class View, class E>
class RollingMechView : public ObjectMechView<Mech, View, IRollingListener<E>> {
public:
    using ObjectMechView<Mech, View, IRollingListener<E>>::ObjectMechView;

    void OnReducingStarted(E& object) override { this->ViewOf(object).ShowStart(); }
    void OnReducingStopped(E& object) override { this->ViewOf(object).ShowStop(); }
    void OnRemoved(E& object) override { this->ViewOf(object).ShowRemoval(this->_mech.MainGoal()); }
};

} // namespace Quillmont::Game::M3
