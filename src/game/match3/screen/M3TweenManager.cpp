/*
 * Collects the tweens of a round while active and kills them when it is closed. Ended ones are not
 * reported; Register sweeps them out now and then, when the list has grown to a threshold.
 */
#include "game/match3/screen/M3TweenManager.h"
#include "base/Error.h"

namespace Quillmont::Game::M3 {

void M3TweenManager::Activate() {
    if (_isActive) throw Base::Error("m3TweenManager is already active!");
    _isActive = true;
}

void M3TweenManager::ClearAndDeactivate() {
    if (!_isActive) throw Base::Error("m3TweenManager is already inactive!");
    _isActive = false;
    // The list is taken out of the member first, so the loop does not depend on it.
    for (Tween& tween : std::exchange(_tweens, {})) tween.Kill();
}

Tween M3TweenManager::AddTween(Tween tween) {
    Register(tween);
    return tween;
}

Sequence M3TweenManager::GetNewSequence() {
    const Sequence sequence = Sequence::Create();
    Register(sequence);
    return sequence;
}

void M3TweenManager::Register(Tween tween) {
    if (!_isActive) throw Base::Error("m3TweenManager is not active!");
    if (_tweens.size() >= _sweepAt) {
        std::erase_if(_tweens, [](const Tween& old) { return !old.IsActive(); });
        // Twice the survivors, so sweeps stay rare as the list grows: 100 left means the next at
        // 200, 20 left means 64.
        _sweepAt = std::max<std::size_t>(64, _tweens.size() * 2);
    }
    _tweens.push_back(tween);
}

} // namespace Quillmont::Game::M3
