#pragma once
#include "game/match3/Names.h"
#include <list>

namespace Quillmont::Game::M3 {

/// Called once a frame, after the engine and the view timeline, between M3Juggler::Add and Remove.
class IM3Updatable {
public:
    virtual void UpdateM3() = 0;

protected:
    IM3Updatable() = default;
    IM3Updatable(const IM3Updatable&) = delete;
    IM3Updatable& operator=(const IM3Updatable&) = delete;
    ~IM3Updatable(); ///< leaves the juggler
    bool IsInJuggler() const { return _places > 0; }

private:
    friend class M3Juggler;
    int _places = 0; ///< in the juggler's list
};

/// Everything in a level that wants a call each frame. It takes targets only while a round is shown.
class M3Juggler final : public Base::Instance<M3Juggler> {
public:
    M3Juggler() = default;
    ~M3Juggler() { ForgetTargets(); }

    void Activate();
    /// Forgets all targets.
    void ClearAndDeactivate();

    /// Added twice, it is called twice a frame. Who joins during a pass is called in that pass.
    void Add(IM3Updatable& target);
    /// One place of the target, also during a pass; nothing when it has none.
    void Remove(IM3Updatable& target);
    void Update();
    std::size_t Count() const { return _targets.size(); }

private:
    using Targets = std::list<IM3Updatable*>;
    void CheckIsActive() const;
    void ForgetTargets();

    Targets _targets, _spare; ///< spare nodes, so that joining costs no heap
    Targets::iterator _next = _targets.end();
    bool _isActive = false;
};

} // namespace Quillmont::Game::M3
