#pragma once
#include "core/process/Process.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

/// Something whose progress the loading screen can show.
class ILoadingScreenProgressProvider {
public:
    virtual ~ILoadingScreenProgressProvider() = default;
    virtual float GetCurrentProgressForLoadingScreen() = 0; ///< 0 to 1
    virtual std::string GetCurrentProgressTextForLoadingScreen(float progress) = 0;
};

/// Follows the game as it loads; another task may take its place for a while.
class LoadingScreenProgressBar final : public Platform::Component {
    COMPONENT(LoadingScreenProgressBar)
public:
    static constexpr float MIN_FILLER_WIDTH = 146, MAX_FILLER_WIDTH = 850;
    using Provider = std::shared_ptr<ILoadingScreenProgressProvider>;

    void Init();
    void StartMainLoadingProgressTracking(std::shared_ptr<Core::Process> process);
    void StopMainLoadingProgressTracking();
    void StartSpecialProgressTracking(Provider provider);
    void StopSpecialProgressTracking();
    void WaitTillAnimationComplete(Base::Action<> onDone);
    void Show() { Owner().SetActive(true); }
    void Hide();
    /// Shows the progress of this moment, also when it has gone back.
    void ForceUpdate(bool instantMode) { Update(true, instantMode); }
    void Restart();

protected:
    void OnAwake() override { WantFrames(true); }
    void OnFrame() override;
    void OnDestroyed() override;

private:
    static float GetFillerWidthByProgress(float progress);
    void Creep();
    void SetWidth(float width);
    void SetProgress(float progress, bool instantMode);
    void ShowNumber(float progress);
    void ShowProvider(Provider provider);
    void Update(bool isForced, bool instantMode);

    Platform::Ref<Platform::UiRect> _fillerRectTransform;
    Platform::Ref<Platform::Label> _text;
    Platform::Tween _sizeTween;
    std::vector<Base::Action<>> _onSizeTweenCompleteHandler;
    Provider _main, _special, _current;
    Provider _numbers; ///< whose words the number is in; the bar grows on for a moment after the last one has gone
    int _framesSincePoll = 0;
    float _lastProgress = 0, _shownNumber = 0;
};

} // namespace Quillmont::Game
