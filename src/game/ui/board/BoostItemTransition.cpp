/*
 * Starts an endless highlight loop on entering the show state, first stopping the previous one so
 * that two never run together.
 */
#include "game/ui/board/BoostItemTransition.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Platform::Wait;

DECLARE_COMPONENT(BoostItemTransition, Ui::UiTransition) {
    type.Field("highlightTransition", &BoostItemTransition::_highlightTransition)
        .Field("delay", &BoostItemTransition::_delay);
}

void BoostItemTransition::RegisterListeners() {
    OnEnterShowState.Add(Bind(this, [this] {
        StopRoutine(_shining);
        _shining = StartRoutine(Shine());
    }));
}

// Ends only when stopped from outside. With a delay of 2 it shines at 2 s, rests at 7 s and shines
// again at 9 s.
Platform::Routine BoostItemTransition::Shine() {
    constexpr const char* HIGHLIGHT = "highlight";
    constexpr float TIME = 5;
    for (;;) {
        co_await Wait{_delay};
        _highlightTransition->Show(HIGHLIGHT);
        co_await Wait{TIME};
        _highlightTransition->Prepare(HIGHLIGHT); // rests in its first frame
    }
}

} // namespace Quillmont::Game
