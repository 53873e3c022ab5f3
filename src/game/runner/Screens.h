/*
 * Gives each screen of a run a narrow face: Show and Hide switch the canvas, setters write to
 * labels, and buttons are handed out for others to listen to. No screen reacts to its own buttons
 * or decides when it appears. The timer stands beside them as a plain component that reports
 * through events.
 */
#pragma once
#include "base/Event.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"
// What one sees over a run. These only show; the presenters know when and what.

namespace Quillmont::Runner {

class ScreenView : public Platform::Component {
    COMPONENT(ScreenView)
public:
    virtual void Show() { SetVisible(true); }
    virtual void Hide() { SetVisible(false); }

private:
    void SetVisible(bool isVisible) {
        // The object that holds the canvas is switched, which need not be the one that holds the
        // screen. With no canvas assigned, Show and Hide do nothing.
        if (_canvas) _canvas->Owner().SetActive(isVisible);
    }
    Platform::Ref<Platform::Canvas> _canvas;
};

class CountdownScreen final : public ScreenView {
    COMPONENT(CountdownScreen)
public:
    // Read back from the label, so there is no second copy that could differ from what is shown.
    const std::string& CountdownText() const { return _countdownText->Text(); }
    void SetCountdown(const std::string& text);

private:
    Platform::Ref<Platform::Label> _countdownText;
};

class GameScreen final : public ScreenView {
    COMPONENT(GameScreen)
public:
    // Dereferenced without a check, as in the other screens: the field has to be assigned before
    // anyone asks for the button.
    Platform::Button& PauseBtn() const { return *_pauseBtn; }
    const std::string& Score() const { return _scoreText->Text(); }
    void SetScore(const std::string& text) { _scoreText->SetText(text); }

private:
    Platform::Ref<Platform::Button> _pauseBtn;
    Platform::Ref<Platform::Label> _scoreText;
};

class LoadScreen final : public ScreenView {
    COMPONENT(LoadScreen)
public:
    Platform::Button& PlayBtn() const { return *_playBtn; }

private:
    Platform::Ref<Platform::Button> _playBtn;
};

class PauseScreen final : public ScreenView {
    COMPONENT(PauseScreen)
public:
    Platform::Button& ResumeBtn() const { return *_resumeBtn; }

private:
    Platform::Ref<Platform::Button> _resumeBtn;
};

class GameOverScreen final : public ScreenView {
    COMPONENT(GameOverScreen)
public:
    const std::string& GameOverText() const { return _gameOverText->Text(); }
    void SetGameOverText(const std::string& text) { _gameOverText->SetText(text); }
    void SetCounts(int arches, int bins);
    Platform::Button& RestartBtn() const { return *_restartBtn; }
    Platform::Button& ContinueBtn() const { return *_continueBtn; }

private:
    Platform::Ref<Platform::Label> _gameOverText, _archesText, _binsText;
    Platform::Ref<Platform::Button> _restartBtn, _continueBtn;
};

/// Counts seconds down, once.
class TimerComponent final : public Platform::Component {
    COMPONENT(TimerComponent)
public:
    Base::Event<float> OnChanged; ///< the seconds that are left
    // Raised once the loop has ended, so after the last OnChanged.
    Base::Event<> Elapsed;
    float DurationInSeconds() const { return _durationInSeconds; }
    void Play();

private:
    Platform::Routine Countdown();

    float _durationInSeconds = 1;
    // Kept so that Play can tell that a countdown has been started.
    Platform::RoutineHandle _countdown;
};

} // namespace Quillmont::Runner
