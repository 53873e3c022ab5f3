/*
 * Shows the state of the background download in two places: a window with a progress bar and one
 * button, and a side panel item with a count. Both take their numbers from AssetsManager and
 * redraw on its events, while the window also recomputes its bar on each frame. The button flips
 * the manager's pause flag and, when going on, calls UpdateAssets. Where there is no manager, the
 * window shows its complete state and the item asks to be hidden.
 */
#include "game/app/assets/BundlesDownloadWindow.h"
#include "core/util/InternetChecker.h"
#include "game/shell/ITestMachine.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::InternetChecker;

DECLARE_COMPONENT(BundlesDownloadWindow, Ui::Window) {
    type.Field("loadingDescription", &BundlesDownloadWindow::_loadingDescription)
        .Field("completeDescription", &BundlesDownloadWindow::_completeDescription)
        .Field("progressbar", &BundlesDownloadWindow::_progressbar)
        .Field("downloadBtn", &BundlesDownloadWindow::_downloadBtn)
        .Field("completeBtn", &BundlesDownloadWindow::_completeBtn);
}

void BundlesDownloadWindow::OnAwake() {
    Window::OnAwake();
    _progressbar->Load(0, 1);
    WantFrames(true);
}

// Errors win over the counts: even when both counts are equal, HasErrors leads to the error state
// and not to the complete one.
void BundlesDownloadWindow::Load() {
    Dummy().title->SetText(Locale("assetsUpdate.title"));
    const AssetsManager* updater = AssetsManager::TryGet();
    if (!updater || (!updater->HasErrors && updater->UpdatedCount() == updater->TotalCount()))
        return UpdateDesign(DownloadState::Complete);
    if (updater->HasErrors) UpdateDesign(DownloadState::Error);
    else ShowRunning();
}

void BundlesDownloadWindow::ShowRunning() {
    UpdateDesign(AssetsManager::Get().DownloadIsPaused ? DownloadState::Paused : DownloadState::Downloading);
}

// The complete state must return before AssetsManager::Get is reached, because Load also picks it
// when there is no manager, and because LABELS has entries for the values 0 to 2 only.
void BundlesDownloadWindow::UpdateDesign(DownloadState state) {
    const bool isComplete = state == DownloadState::Complete;
    // The three refs have different types, so the list names their common base to make one loop
    // possible.
    for (Platform::Component* part : std::initializer_list<Platform::Component*>{
             _loadingDescription.TryGet(), _progressbar.TryGet(), _downloadBtn.TryGet()})
        part->Owner().SetActive(!isComplete);
    _completeDescription->Owner().SetActive(isComplete);
    _completeBtn->Owner().SetActive(isComplete);
    if (isComplete) {
        _completeDescription->SetText(Locale("assetsUpdate.completeDescription"));
        return _completeBtn->SetText(Locale("assetsUpdate.playBtn"));
    }
    const AssetsManager& updater = AssetsManager::Get();
    _loadingDescription->SetText(state == DownloadState::Error
                                     ? Locale("assetsUpdate.errorDescription")
                                     : Base::Format("{0} {1}/{2}", Locale("assetsUpdate.description"),
                                                    updater.UpdatedCount(), updater.TotalCount()));
    constexpr const char* LABELS[] = {"assetsUpdate.pauseBtn", "assetsUpdate.startBtn", "assetsUpdate.repeatBtn"};
    _downloadBtn->SetText(Locale(LABELS[static_cast<int>(state)]));
}

/// Never looks empty.
void BundlesDownloadWindow::UpdateProgressBar() {
    constexpr float SMALLEST = 0.05f;
    const AssetsManager* updater = AssetsManager::TryGet();
    if (!updater || !_progressbar->Owner().IsActive()) return;
    auto bytes = static_cast<float>(updater->DownloadedBytes());
    // The part of the running bundle is added to what is done. With 50 of 200 bytes done and 30
    // received, the share is 80 / 200 = 0.4; with 4 of 200 it is 0.02, and the bar shows 0.05.
    if (_webRequest && InternetChecker::IsConnectionAvailable())
        bytes += static_cast<float>(_webRequest->ReceivedBytes());
    const std::uint32_t total = updater->TotalBytes();
    // An empty total must not be divided by, and the cap holds when the received bytes push the
    // sum past the total.
    const float share = total == 0 ? 0 : std::min(1.0f, bytes / static_cast<float>(total));
    _progressbar->UpdateProgress(std::max(share, SMALLEST));
}

void BundlesDownloadWindow::OnDownloadBtnClick(Ui::BaseButton&) {
    if (!InternetChecker::IsConnectionAvailable()) {
        OpenInternetAlertWindow(nullptr, false);
        return;
    }
    AssetsManager& updater = AssetsManager::Get();
    updater.DownloadIsPaused = !updater.DownloadIsPaused;
    // The flag has to be flipped before this, since ShowRunning picks the button's label from it.
    ShowRunning();
    if (!updater.DownloadIsPaused) updater.UpdateAssets();
}

void BundlesDownloadWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_downloadBtn, Bind(this, &BundlesDownloadWindow::OnDownloadBtnClick));
    ListenTo(*_completeBtn, Bind(this, &BundlesDownloadWindow::OnCompleteBtnClick));
    AssetsManager* updater = AssetsManager::TryGet();
    if (!updater) return;
    ListenTo(
        updater->OnStart_AssetDownload,
        Bind(this, [this](const Core::BundleLibItem*, AssetsManager::RequestRef request) { _webRequest = request; }));
    // ShowRunning renews the count in the description. The request is dropped before the bar is
    // redrawn, so its received bytes no longer come on top of DownloadedBytes.
    ListenTo(updater->OnComplete_AssetDownload, Bind(this, [this](const Core::BundleLibItem*) {
                 ShowRunning();
                 _webRequest = nullptr;
                 UpdateProgressBar();
             }));
    ListenTo(updater->OnAllAssetsLoaded, Bind(this, [this](bool allCompleted) {
                 UpdateDesign(allCompleted ? DownloadState::Complete : DownloadState::Error);
                 if (allCompleted) ITestMachine::Get().DownloadBundlesCompleted();
             }));
}

void BundlesDownloadWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _webRequest = nullptr;
}

// --- The button beside the home

DECLARE_COMPONENT(DownloadBundlesItem, SidePanelItem) {
    type.Field("reminder", &DownloadBundlesItem::_reminder).Field("count", &DownloadBundlesItem::_count);
}

void DownloadBundlesItem::OnAwake() {
    SidePanelItem::OnAwake();
    _reminder->SetActive(false);
    AssetsManager* assets = AssetsManager::TryGet();
    if (!assets) return;
    _progress =
        assets->OnComplete_AssetDownload.Subscribe(Bind(this, [this](const Core::BundleLibItem*) { ShowCount(); }));
    _loaded = assets->OnAllAssetsLoaded.Subscribe(Bind(this, &DownloadBundlesItem::OnAllAssetsLoaded));
}

void DownloadBundlesItem::ShowCount() {
    const AssetsManager* assets = AssetsManager::TryGet();
    if (assets) _count->SetText(Base::Format("{0}/{1}", assets->UpdatedCount(), assets->TotalCount()));
}

// The item is wanted only while something is left: 3/5 shows it, 5/5 or a missing manager hides
// it.
void DownloadBundlesItem::ActivateAndUpdateVisibilityAtPanel() {
    const AssetsManager* assets = AssetsManager::TryGet();
    ShowCount();
    SetVisibleAtPanel(assets && assets->UpdatedCount() < assets->TotalCount());
}

// A round that ended with something missing lights the reminder and leaves the visibility as it
// was. The light goes out with a click or with a complete round.
void DownloadBundlesItem::OnAllAssetsLoaded(bool isComplete) {
    _reminder->SetActive(!isComplete);
    if (isComplete) SetVisibleAtPanel(false);
}

void DownloadBundlesItem::OnClick() {
    _reminder->SetActive(false);
    OpenBundlesDownloadWindow(true);
}

} // namespace Quillmont::Game
