/*
 * Runs the start film over the loading screen, from choosing the file to handing control back.
 * PlayVideo hooks up the film's end, its errors and the ways to skip it, then starts the Play
 * routine. End, error and skip meet in OnVideoDone, which lets only the first of them through,
 * saves that the film was watched, brings the music back, destroys the owner and calls whoever
 * waits.
 */
#include "game/app/loading/IntroVideo.h"
#include "core/audio/AudioController.h"
#include "core/logging/Debug.h"
#include "core/scene/SceneExtensions.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/AppAudio.h"
#include "game/shell/AppContent.h"
#include "game/shell/Skipper.h"
#include "platform/device/Screen.h"
#include "platform/files/Files.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Fitters.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr auto SKIP = Skipper::SkipHandlerTagType::NotDefined;
constexpr float TALLEST = 19.5f / 9; ///< the films fill such a screen; others see less of their longer sides

} // namespace

DECLARE_COMPONENT(LoadingScreenFrontUiVideoHelper, Component) {
    type.Field("videoPlayer", &LoadingScreenFrontUiVideoHelper::_videoPlayer)
        .Field("videoRawImg", &LoadingScreenFrontUiVideoHelper::_videoRawImg)
        .Field("videoPlayerBg", &LoadingScreenFrontUiVideoHelper::_videoPlayerBg)
        .Field("panelSkip", &LoadingScreenFrontUiVideoHelper::_panelSkip);
}

// The handler is stored first, since a film that counts as seen goes straight to OnVideoDone,
// which takes it. The caller is then called back before PlayVideo returns.
void LoadingScreenFrontUiVideoHelper::PlayVideo(bool skipRealVideo, Base::Action<> onDone) {
    _playVideoDoneHandler = std::move(onDone);
    if (skipRealVideo) return OnVideoDone();
    _videoPlayer->OnEnd.Add(Bind(this, &LoadingScreenFrontUiVideoHelper::OnVideoDone));
    _videoPlayer->OnError.Add(Bind(this, [this](const std::string& error) {
        Core::Debug::LogError("VideoPlayer error: " + error);
        OnVideoDone();
    }));
    Skipper::AddSkipHandler(Bind(this, &LoadingScreenFrontUiVideoHelper::ForceVideoComplete), SKIP);
    if (ControlLibrary::Client()->skipVideoButtonEnabled) {
        _panelSkip->Owner().SetActive(true);
        _panelSkip->AddClickListener(Bind(this, [this](Ui::BaseButton&) { ForceVideoComplete(); }));
    }
    AppAudio::StopMusic(false);
    // Read once, as it picks both the file below and the shape in FillScreen; it must be set
    // before either.
    _isUpright = Screen::IsPortrait();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &LoadingScreenFrontUiVideoHelper::FillScreen));
    FillScreen();
    using Names = Core::StartVideoHelper;
    _videoPlayer->Prepare(Files::ShippedFolder() + "/" + (_isUpright ? Names::VerticalName : Names::HorizontalName));
    StartRoutine(Play());
}

/// Whoever turns the phone meanwhile sees all of the film that was begun.
void LoadingScreenFrontUiVideoHelper::FillScreen() {
    auto& fitter = _videoRawImg->Owner().Get<AspectFitter>();
    // Upright the aspect is 9 / 19.5, about 0.46; lying it is about 2.17. Cover may cut the edges,
    // so it serves only while the phone is held as it was at the start.
    fitter.SetAspect(_isUpright ? 1 / TALLEST : TALLEST);
    fitter.SetFit(_isUpright == Screen::IsPortrait() ? AspectFitter::EFit::Cover : AspectFitter::EFit::Inside);
}

/// A picture that stands still for a second is helped on.
Routine LoadingScreenFrontUiVideoHelper::Play() {
    constexpr std::int64_t STEP = 5;
    while (!_videoPlayer->IsPrepared()) co_await NextFrame{};
    GameAnalyticsController::LogEvent(Records::StartStepMetaData("intro", "start"));
    _videoPlayer->Play();
    Core::AudioController::PlayClip(*this, "first_film");
    _videoRawImg->SetTexture(_videoPlayer->Picture());
    _videoPlayerBg->Owner().SetActive(true);
    _videoRawImg->Owner().SetActive(true);
    // The loop has no way out of its own: the end of the film is told by OnEnd, not here.
    for (std::int64_t last = _videoPlayer->Frame();; last = _videoPlayer->Frame()) {
        co_await Wait{1};
        if (_videoPlayer->Frame() != last) continue;
        const std::int64_t count = _videoPlayer->FrameCount();
        // At frame 100 of 300 this goes on to 105. At 297 the sum, 302, lies past the end, so it
        // goes back to 295.
        _videoPlayer->SetFrame(last + STEP < count ? last + STEP : count - STEP);
        Core::Debug::Log("Detect freeze. Rewind to 5 frame.");
    }
}

void LoadingScreenFrontUiVideoHelper::ForceVideoComplete() {
    _videoPlayer->Stop();
    OnVideoDone();
}

void LoadingScreenFrontUiVideoHelper::OnVideoDone() {
    if (std::exchange(_isDone, true)) return;
    GameAnalyticsController::LogEvent(Records::StartStepMetaData("intro", "finish"));
    Skipper::RemoveSkipHandler(Bind(this, &LoadingScreenFrontUiVideoHelper::ForceVideoComplete), SKIP);
    if (Player* player = Player::TryGet()) player->SaveStarterVideoWatchingState();
    if (_videoPlayer->Frame() > 0) Core::AudioController::StopClip(*this);
    AppContent::Get().Audio().PlayMainBgm();
    // Moved to a local before Destroy, so that the last call needs nothing of this object.
    const Base::Action<> onDone = std::move(_playVideoDoneHandler);
    Owner().Destroy();
    onDone();
}

} // namespace Quillmont::Game
