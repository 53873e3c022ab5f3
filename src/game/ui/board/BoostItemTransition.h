#pragma once
#include "platform/loop/Routine.h"
#include "ui/framework/animations/UiTransition.h"

namespace Quillmont::Game {

/// Of a boost that nobody must overlook: once it is shown it shines every few seconds.
class BoostItemTransition final : public Ui::UiTransition {
    COMPONENT(BoostItemTransition)
public:
    void SetHighlightDelay(float seconds) { _delay = seconds; } ///< before each time

protected:
    void RegisterListeners() override;
    void RemoveListeners() override { StopRoutine(_shining); }

private:
    Platform::Routine Shine();

    Platform::Ref<Ui::UiTransition> _highlightTransition;
    float _delay = 0;
    Platform::RoutineHandle _shining;
};

} // namespace Quillmont::Game
