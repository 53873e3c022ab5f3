#pragma once
#include "game/match3/gfx/BoardLayers.h"
#include "game/match3/gfx/SharedGfx.h"
#include "game/match3/screen/M3TimeLineScheduler.h"
#include "game/match3/screen/M3TweenManager.h"
#include "game/match3/views/ViewInterfaces.h"

namespace Quillmont::Game::M3 {

/// What people see of one mech of the engine. It hears from its mech and answers with pictures, flights and sounds; it
/// changes the round by input actions only.
class MechView : public Base::Trackable {
public:
    explicit MechView(Match3::BaseMech& mech) : _baseMech(mech) {}
    MechView(const MechView&) = delete;
    MechView& operator=(const MechView&) = delete;
    virtual ~MechView() = default;

    Match3::BaseMech& BaseMech() const { return _baseMech; }

    void Load() { PerformLoad(); }
    void PostLoad() { PerformPostLoad(); }
    void Dispose();

protected:
    /// All views exist, and so do the tiles that the level begins with. Join the mech and what you need; look up others
    /// in PerformPostLoad.
    virtual void PerformLoad() = 0;
    virtual void PerformPostLoad() {}
    /// Only for what does not end by itself: pooled objects, tweens, delayed actions and subscriptions do.
    virtual void PerformClear() {}

    /// Puts the view into the listener's place of an engine object until it is cleared: `ListenTo(_mech.listener,
    /// *this)`.
    template<class Listener>
    void ListenTo(Listener*& place, std::type_identity_t<Listener>& view) {
        place = &view;
        Keep(Base::Subscription([&place] { place = nullptr; }));
    }
    /// Ends with the view's round.
    void Keep(Base::Subscription subscription) { _subscriptions.push_back(std::move(subscription)); }

private:
    Match3::BaseMech& _baseMech;
    std::vector<Base::Subscription> _subscriptions;
};

/// The view of a mech of the class T.
template<class T>
class MechViewOf : public MechView {
public:
    explicit MechViewOf(Match3::BaseMech& mech) : MechView(mech), _mech(dynamic_cast<T&>(mech)) {}

protected:
    T& _mech;
};

} // namespace Quillmont::Game::M3
