/*
 * Draws loading progress as a filler of changing width and a number. About every fifth frame
 * Update asks the current provider for its progress; a rise starts a short tween that moves width
 * and number together, and between tweens Creep lets the bar drift on. Tracking goes through fixed
 * states: the main provider starts, a special one may take over and give way again, then the main
 * one stops; any other order throws. _numbers may outlive _current until the last tween ends, so
 * that the final number can still be worded.
 */
#include "game/app/loading/LoadingScreenProgressBar.h"
#include "base/Text.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include <cmath>

namespace Quillmont::Game {

using Base::Bind;

namespace {

class MainLoadingProgressProvider final : public ILoadingScreenProgressProvider {
public:
    explicit MainLoadingProgressProvider(std::shared_ptr<Core::Process> process) : _process(std::move(process)) {}
    float GetCurrentProgressForLoadingScreen() override { return _process->GetProgress(); }
    std::string GetCurrentProgressTextForLoadingScreen(float progress) override {
        // Rounds to the nearest whole number, a half going to the even side in the default
        // rounding mode: 0.426 gives 43%, 0.125 gives 12%.
        return Base::Format("{0}%", static_cast<int>(std::nearbyint(progress * 100)));
    }

private:
    std::shared_ptr<Core::Process> _process;
};

void Require(bool condition) {
    if (!condition) throw Base::Error("unexpected error!");
}

} // namespace

DECLARE_COMPONENT(LoadingScreenProgressBar, Component) {
    type.Field("filler", &LoadingScreenProgressBar::_fillerRectTransform)
        .Field("text", &LoadingScreenProgressBar::_text);
}

// Below about 0.17 the filler keeps its least width: 0.1 would give 85 and is raised to 146, while
// 0.5 gives 425 and 1 gives 850.
float LoadingScreenProgressBar::GetFillerWidthByProgress(float progress) {
    return std::clamp(progress * MAX_FILLER_WIDTH, MIN_FILLER_WIDTH, MAX_FILLER_WIDTH);
}

void LoadingScreenProgressBar::SetProgress(float progress, bool instantMode) {
    constexpr float DURATION = 0.25f;
    _sizeTween.Kill();
    const float target = GetFillerWidthByProgress(progress);
    if (instantMode) {
        ShowNumber(progress);
        return SetWidth(target);
    }
    // Width and number start from what is shown now, so an interrupted tween goes on without a
    // jump. The number's end is read from _lastProgress at each step, so it follows a poll that
    // comes in while the tween runs.
    const auto grow = [this, from = _fillerRectTransform->Size().x, number = _shownNumber, target](float share) {
        SetWidth(std::lerp(from, target, share));
        ShowNumber(std::lerp(number, _lastProgress, share));
    };
    _sizeTween = Platform::Tweens::To([] { return 0.0f; }, grow, 1, DURATION)
                     .SetTarget(_fillerRectTransform)
                     .OnComplete(Bind(this, [this] {
                         _sizeTween = {};
                         if (!_current) _numbers = nullptr;
                         // The list is emptied before the calls, so a handler may begin a new wait
                         // without disturbing this loop.
                         for (const auto& handler : std::exchange(_onSizeTweenCompleteHandler, {})) handler();
                     }));
}

/// It counts as the bar grows, and is not there before it.
void LoadingScreenProgressBar::ShowNumber(float progress) {
    _shownNumber = progress;
    if (_numbers) _text->SetText(_numbers->GetCurrentProgressTextForLoadingScreen(progress));
}

void LoadingScreenProgressBar::OnFrame() {
    constexpr int FRAMES_BETWEEN_POLLS = 5;
    if (++_framesSincePoll >= FRAMES_BETWEEN_POLLS) Update(false, false);
    if (_current && !_sizeTween.IsActive()) Creep();
}

/// Some steps take long and can't tell how far they are: a bar that stands still looks as if the game did. It runs
/// ahead of them by a little.
void LoadingScreenProgressBar::Creep() {
    constexpr float AHEAD = 120, SHARE = 0.3f; // of what is left of it, in a second
    const float width = _fillerRectTransform->Size().x;
    const float end = std::min(GetFillerWidthByProgress(_lastProgress) + AHEAD, MAX_FILLER_WIDTH);
    // The step shrinks with the distance left. At progress 0.5 the end is 425 + 120 = 545; from
    // 425, a frame of 1/60 second adds 120 * 0.3 / 60 = 0.6.
    if (width < end) SetWidth(width + (end - width) * SHARE * Platform::Time::UnscaledStep());
}

void LoadingScreenProgressBar::SetWidth(float width) {
    _fillerRectTransform->SetSize({width, _fillerRectTransform->Size().y});
}

void LoadingScreenProgressBar::Update(bool isForced, bool instantMode) {
    constexpr float SMALLEST_STEP = 0.002f;
    if (!_current) return;
    _framesSincePoll = 0;
    const float progress = _current->GetCurrentProgressForLoadingScreen();
    // Unforced polls ignore a fall, and a rise of less than 0.002, so that the tween isn't
    // restarted for nothing.
    if (!isForced && progress < _lastProgress + SMALLEST_STEP) return;
    _lastProgress = progress;
    _numbers = _current;
    // Creep may have carried the bar past the new target: at width 500, a progress of 0.55 asks
    // for 467.5. The bar then stays, and just the number changes, unless a running tween will
    // bring it there.
    if (isForced || GetFillerWidthByProgress(progress) > _fillerRectTransform->Size().x)
        SetProgress(progress, instantMode);
    else if (!_sizeTween.IsActive()) ShowNumber(progress);
}

void LoadingScreenProgressBar::ShowProvider(Provider provider) {
    _current = std::move(provider);
    // Forced, since the new provider may stand lower than the one before it.
    ForceUpdate(false);
}

void LoadingScreenProgressBar::Init() {
    _numbers = nullptr;
    SetProgress(0, true);
    _text->SetText("");
}

void LoadingScreenProgressBar::StartMainLoadingProgressTracking(std::shared_ptr<Core::Process> process) {
    Require(!_main && !_special && !_current);
    _main = std::make_shared<MainLoadingProgressProvider>(std::move(process));
    ShowProvider(_main);
}

void LoadingScreenProgressBar::StopMainLoadingProgressTracking() {
    Require(!_special && _main && _current == _main);
    // Read once more before _current goes, as Update does nothing without it. The bar may still be
    // growing when this returns.
    ForceUpdate(false);
    _main = _current = nullptr;
}

void LoadingScreenProgressBar::StartSpecialProgressTracking(Provider provider) {
    Require(!_special && _main && _current == _main);
    _special = std::move(provider);
    ShowProvider(_special);
}

void LoadingScreenProgressBar::StopSpecialProgressTracking() {
    Require(_special && _current == _special && _main);
    _special = nullptr;
    ShowProvider(_main);
}

void LoadingScreenProgressBar::WaitTillAnimationComplete(Base::Action<> onDone) {
    if (_sizeTween.IsActive()) _onSizeTweenCompleteHandler.push_back(std::move(onDone));
    else onDone();
}

void LoadingScreenProgressBar::Hide() {
    Owner().SetActive(false);
    GameAnalyticsController::LogEvent(Records::GameStartMeta("progress_bar_finish"));
}

void LoadingScreenProgressBar::Restart() {
    // Handlers still waiting from the abandoned run are dropped uncalled; Init then kills its
    // tween.
    _onSizeTweenCompleteHandler.clear();
    _main = _special = _current = nullptr;
    _lastProgress = 0;
    Init();
    Owner().SetActive(true);
}

// The tween's callbacks hold a plain pointer to this bar, so it must not run on after the bar is
// gone.
void LoadingScreenProgressBar::OnDestroyed() { _sizeTween.Kill(); }

} // namespace Quillmont::Game
