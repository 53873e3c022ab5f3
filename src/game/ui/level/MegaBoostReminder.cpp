/*
 * Shows how long the mega boost will still run and opens its event when tapped. The event is asked
 * for anew on each use, so no pointer to it is kept. SetTimer decides whether the object is active
 * at all; after that the frame handler keeps the text up to date.
 */
#include "game/ui/level/MegaBoostReminder.h"
#include "game/ui/TimeText.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {
namespace {

IMegaBoostEvent* Event() {
    IMegaBoostEvent* event = ILevelEvents::Get().MegaBoost();
    return event && event->IsReadyToShow() ? event : nullptr;
}

} // namespace

DECLARE_COMPONENT(MegaBoostLevelWindowReminder, Component) {
    type.Field("btn", &MegaBoostLevelWindowReminder::_btn).Field("timer", &MegaBoostLevelWindowReminder::_timer);
}

void MegaBoostLevelWindowReminder::OnAwake() {
    WantFrames(true);
    _btn->AddClickListener([](Ui::BaseButton&) {
        if (IMegaBoostEvent* event = Event()) event->OpenWindow();
    });
}

void MegaBoostLevelWindowReminder::SetTimer() {
    Owner().SetActive(Event() != nullptr);
    // A clamped time is never -1, so the next OnFrame writes the label even if the time has not
    // changed.
    _shownTime = -1;
    if (Event()) OnFrame();
}

/// An event that ends in the open window leaves it without a time.
void MegaBoostLevelWindowReminder::OnFrame() {
    const IMegaBoostEvent* event = Event();
    const int left = event ? std::max(0, event->GetLeftTime()) : 0;
    if (std::exchange(_shownTime, left) == left) return;
    _timer->SetText(left > 0 ? SecondsToTimeString(left) : std::string());
}

} // namespace Quillmont::Game
