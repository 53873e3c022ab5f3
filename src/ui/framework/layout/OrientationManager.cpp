/*
 * Polls the screen every 0.2 seconds and raises a static event when its orientation differs from
 * the stored one.
 */
#include "ui/framework/layout/OrientationManager.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(OrientationManager, Component) {}

Event<EScreenOrientation>& OrientationManager::OnOrientationChangedEvent() {
    static auto* changed = new Event<EScreenOrientation>;
    return *changed;
}

void OrientationManager::OnEnabled() {
    _orientation = Screen::Orientation();
    StartRoutine(Watch());
}

Routine OrientationManager::Watch() {
    while (true) {
        co_await Wait{0.2f};
        if (_orientation == Screen::Orientation()) continue;
        // Stored before the event, so that listeners calling Orientation() get the new value.
        _orientation = Screen::Orientation();
        OnOrientationChangedEvent().Raise(_orientation);
    }
}

} // namespace Quillmont::Ui
