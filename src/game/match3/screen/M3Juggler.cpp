/*
 * Calls its targets from a linked list, with the cursor kept in a member so that Add and Remove
 * can correct it during a pass. Nodes move between the list in use and the spare one.
 */
#include "game/match3/screen/M3Juggler.h"
#include "base/Error.h"

namespace Quillmont::Game::M3 {

// One Remove for each place. ForgetTargets sets the count to 0, so a target that outlives the
// round does not call an inactive juggler, which would throw.
IM3Updatable::~IM3Updatable() {
    while (_places > 0) M3Juggler::Get().Remove(*this);
}

void M3Juggler::CheckIsActive() const {
    if (!_isActive) throw Base::Error("m3juggler is not active!");
}

void M3Juggler::Activate() {
    if (_isActive) throw Base::Error("already active!");
    _isActive = true;
}

void M3Juggler::ClearAndDeactivate() {
    if (!_isActive) throw Base::Error("already inactive!");
    ForgetTargets();
    _isActive = false;
}

void M3Juggler::ForgetTargets() {
    for (IM3Updatable* target : _targets) target->_places = 0;
    _spare.splice(_spare.end(), _targets);
    _next = _targets.end();
}

void M3Juggler::Add(IM3Updatable& target) {
    CheckIsActive();
    if (_spare.empty()) _spare.push_back(nullptr);
    const auto node = _spare.begin();
    *node = &target;
    ++target._places;
    _targets.splice(_targets.end(), _spare, node);
    // At the end of the list the cursor would miss the newcomer, so it is set on it.
    if (_next == _targets.end()) _next = node;
}

void M3Juggler::Remove(IM3Updatable& target) {
    CheckIsActive();
    if (target._places == 0) return;
    auto node =
        _next != _targets.end() && *_next == &target ? _next : std::find(_targets.begin(), _targets.end(), &target);
    // The cursor must step on before the node moves, or the pass would go on in the spare list.
    if (node == _next) ++_next;
    --target._places;
    _spare.splice(_spare.end(), _targets, node);
}

void M3Juggler::Update() {
    _next = _targets.begin();
    while (_next != _targets.end()) {
        // The cursor moves on before the call, so the target may remove itself in it.
        IM3Updatable& target = **_next++;
        target.UpdateM3();
    }
}

} // namespace Quillmont::Game::M3
