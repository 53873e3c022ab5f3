#pragma once
#include "platform/loop/Routine.h"
#include "platform/ui/Image.h"
#include "platform/ui/RawImage.h"
#include "platform/video/VideoPlayer.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

/// The film before the first visit. It ends once, whatever happens to it: at its end, when the player skips it, and
/// when the file is missing or broken. Then it counts as watched and is gone.
class LoadingScreenFrontUiVideoHelper final : public Platform::Component {
    COMPONENT(LoadingScreenFrontUiVideoHelper)
public:
    bool SkipIntro = false; ///< the film counts as seen

    void PlayVideo(Base::Action<> onDone) { PlayVideo(SkipIntro, std::move(onDone)); }
    void PlayVideo(bool skipRealVideo, Base::Action<> onDone);
    void ForceVideoComplete();

private:
    Platform::Routine Play();
    void FillScreen();
    void OnVideoDone();

    Platform::Ref<Platform::VideoPlayer> _videoPlayer;
    Platform::Ref<Platform::RawImage> _videoRawImg;
    Platform::Ref<Platform::Image> _videoPlayerBg;
    Platform::Ref<Ui::BaseButton> _panelSkip;
    Base::Action<> _playVideoDoneHandler;
    Base::Subscription _screenChanged;
    bool _isDone = false, _isUpright = true;
};

} // namespace Quillmont::Game
