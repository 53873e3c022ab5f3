/*
 * Registers the fields of the run's screens by name and holds the work that goes beyond passing a
 * value to a label. SetCountdown replaces the number and animates it, while TimerComponent runs a
 * routine that raises events as seconds pass. The two do not know each other, so whoever listens
 * to the timer has to hand the text on.
 */
#include "game/runner/Screens.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Runner {

using namespace Platform;

DECLARE_COMPONENT(ScreenView, Component) { type.Field("canvas", &ScreenView::_canvas); }
DECLARE_COMPONENT(CountdownScreen, ScreenView) { type.Field("countdownText", &CountdownScreen::_countdownText); }
DECLARE_COMPONENT(GameScreen, ScreenView) {
    type.Field("pauseBtn", &GameScreen::_pauseBtn).Field("scoreText", &GameScreen::_scoreText);
}
DECLARE_COMPONENT(LoadScreen, ScreenView) { type.Field("playBtn", &LoadScreen::_playBtn); }
DECLARE_COMPONENT(PauseScreen, ScreenView) { type.Field("resumeBtn", &PauseScreen::_resumeBtn); }
DECLARE_COMPONENT(GameOverScreen, ScreenView) {
    type.Field("gameOverText", &GameOverScreen::_gameOverText)
        .Field("archesText", &GameOverScreen::_archesText)
        .Field("binsText", &GameOverScreen::_binsText)
        .Field("restartBtn", &GameOverScreen::_restartBtn)
        .Field("continueBtn", &GameOverScreen::_continueBtn);
}
DECLARE_COMPONENT(TimerComponent, Component) { type.Field("durationInSeconds", &TimerComponent::_durationInSeconds); }

void GameOverScreen::SetCounts(int arches, int bins) {
    _archesText->SetText(std::to_string(arches));
    _binsText->SetText(std::to_string(bins));
}

/// Each number comes large and settles.
void CountdownScreen::SetCountdown(const std::string& text) {
    constexpr float LARGE = 1.3f, SETTLING = 0.35f;
    _countdownText->SetText(text);
    Transform& number = _countdownText->GetTransform();
    // A number that comes before the last one has settled would otherwise leave two tweens writing
    // the same scale.
    Tweens::KillTarget(number);
    number.SetLocalScale({LARGE, LARGE, 1});
    Tweens::Scale(number, 1, SETTLING).SetEase(EEase::OutBack).SetDebugText("CountdownScreen::SetCountdown");
}

void TimerComponent::Play() {
    // While the handle is set, another Play starts nothing, so two countdowns cannot raise the
    // same events.
    if (!_countdown) _countdown = StartRoutine(Countdown());
}

Routine TimerComponent::Countdown() {
    constexpr float TICK = 1;
    // The starting value is not raised: 3 seconds give 2, 1 and 0, one second apart, then Elapsed.
    // Zero or less goes straight to Elapsed.
    for (float left = _durationInSeconds; left > 0;) {
        co_await Wait{TICK};
        OnChanged(left -= TICK);
    }
    Elapsed();
}

} // namespace Quillmont::Runner
