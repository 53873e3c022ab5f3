#include "game/ui/level/MegaBoostWindow.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/GameUIController.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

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
    _onDone = std::move(onDone);
    OnceClosed(Bind(this, [this](Ui::BaseWindow&) { std::exchange(_onDone, nullptr)(); }));
    _playBtn->SetText(LocaleLibrary::Text("windows.megaBoost.playBtn"));
    const IMegaBoostEvent* event = ILevelEvents::Get().MegaBoost();
    Dummy().title->SetText(event ? event->Title() : LocaleLibrary::Text("overlays.megaBoostInfo.title"));
    _description->SetText(event ? event->StartDescription() : std::string());
}

void MegaBoostWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_playBtn, Bind(this, &MegaBoostWindow::OnPlayClick));
    ListenTo(*_infoBtn, Bind(this, &MegaBoostWindow::OnInfoClick));
}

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

DECLARE_COMPONENT(MegaBoostInfoOverlay, Ui::Overlay) {
    type.Field("content", &MegaBoostInfoOverlay::_content).Field("steps", &MegaBoostInfoOverlay::_steps);
}

void MegaBoostInfoOverlay::Load(Action<> onDone) {
    constexpr float DARK = 0.907f;
    Hider().ChangeTargetColor(Ui::WindowsHider::Shade(DARK));
    CallWhenGone(std::move(onDone));
    _content->alpha = 0;
    for (const auto& step : _steps) {
        step->alpha = 0;
        step->GetTransform().SetLocalScale({0, 0, 1});
    }
}

void MegaBoostInfoOverlay::AnimateShowChildren() {
    constexpr Ui::DebugInfo INFO = "MegaBoostInfoOverlay::AnimateShowChildren";
    constexpr float FIRST_STEP = 0.2f, BETWEEN_STEPS = 0.25f, STEP_FADE_TIME = 0.1875f, GROW_TIME = 0.125f;
    constexpr Vec3 PUNCH{0.05f, 0.05f, 0};
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Insert(0, Ui::DOFadeDbg(*_content, INFO, 1, FADE_TIME));
    _sequence.InsertCallback(FADE_TIME, Bind(this, [this] { OnAnimateShowDone(); }));
    float time = FIRST_STEP;
    for (const auto& step : _steps) {
        _sequence.Insert(time, Ui::DOFadeDbg(*step, INFO, 1, STEP_FADE_TIME));
        _sequence.Insert(time, Ui::DOScaleDbg(step->GetTransform(), INFO, 1, GROW_TIME));
        _sequence.Insert(time + GROW_TIME, Ui::DOPunchScaleDbg(step->GetTransform(), INFO, PUNCH, GROW_TIME, 1));
        time += BETWEEN_STEPS;
    }
}

void MegaBoostInfoOverlay::AnimateHideChildren() {
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Append(Ui::DOFadeDbg(*_content, "MegaBoostInfoOverlay::AnimateHideChildren", 0, FADE_TIME));
    _sequence.OnComplete(Bind(this, [this] { OnAnimateHideDone(); }));
}

} // namespace Quillmont::Game
