/*
 * Introduces the mega boost event and leads on to the level start window or to the steps that
 * explain it. The thread through it is _onDone: whoever opened the window waits for it, and it
 * either runs on closing or is handed to what opens next.
 */
#include "game/ui/level/MegaBoostWindow.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/GameUIController.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

// --- The event introduces itself

DECLARE_COMPONENT(MegaBoostWindow, Ui::Window) {
    type.Field("description", &MegaBoostWindow::_description)
        .Field("playBtn", &MegaBoostWindow::_playBtn)
        .Field("infoBtn", &MegaBoostWindow::_infoBtn);
}

void MegaBoostWindow::Load(bool fromReminder, Action<> onDone) {
    _fromReminder = fromReminder;
    // Whoever opened it before, and still waits, hears of the same end.
    _onDone = [before = std::exchange(_onDone, nullptr), onDone = std::move(onDone)] {
        before();
        onDone();
    };
    // Reads _onDone at closing time, not now. After a button has handed it on, an empty action is
    // left here, so the waiting side is not told too early.
    OnceClosed(Bind(this, [this](Ui::BaseWindow&) { std::exchange(_onDone, nullptr)(); }));
    _playBtn->SetText(LocaleLibrary::Text("windows.megaBoost.playBtn"));
    // The event may be over by now; the window then falls back to a general title and an empty
    // description.
    const IMegaBoostEvent* event = ILevelEvents::Get().MegaBoost();
    Dummy().title->SetText(event ? event->Title() : LocaleLibrary::Text("overlays.megaBoostInfo.title"));
    _description->SetText(event ? event->StartDescription() : std::string());
}

void MegaBoostWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_playBtn, Bind(this, &MegaBoostWindow::OnPlayClick));
    ListenTo(*_infoBtn, Bind(this, &MegaBoostWindow::OnInfoClick));
}

// From the reminder this merely closes, and closing runs _onDone. Otherwise _onDone must be handed
// over before Close, which would run it.
void MegaBoostWindow::OnPlayClick(Ui::BaseButton&) {
    if (!_fromReminder)
        GameUIController::Get().TryShowLevelStartWindow("MegaBoostWindow", true, std::exchange(_onDone, nullptr));
    Close();
}

void MegaBoostWindow::OnInfoClick(Ui::BaseButton&) {
    GameUIController::Get().ShowOverlay<MegaBoostInfoOverlay>(std::exchange(_onDone, nullptr));
    GameAnalyticsController::LogEvent(Records::MegaBoostMetaData("tap_icon_i"));
    Close();
}

// --- What to do

DECLARE_COMPONENT(MegaBoostInfoOverlay, StepsOverlay) {}

} // namespace Quillmont::Game
