#pragma once
#include "game/app/assets/AssetsManager.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/ui/hud/SidePanels.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/widgets/Progressbars.h"

namespace Quillmont::Game {

/// Shows how far the download of the coming chapters is. Its one button pauses it, goes on or tries again.
class BundlesDownloadWindow final : public Ui::Window, public LoaderOf<OpenBundlesDownloadWindow> {
    COMPONENT(BundlesDownloadWindow)
public:
    enum class DownloadState { Downloading = 0, Paused = 1, Error = 2, Complete = 3 };
    void Load() override;

protected:
    void OnAwake() override;
    void OnFrame() override { UpdateProgressBar(); }
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    void UpdateDesign(DownloadState state);
    void UpdateProgressBar();
    void OnDownloadBtnClick(Ui::BaseButton&);
    void OnCompleteBtnClick(Ui::BaseButton&) { Close(); }
    void ShowRunning();

    Platform::Ref<Platform::Label> _loadingDescription, _completeDescription;
    Platform::Ref<Ui::Progressbar> _progressbar;
    Platform::Ref<Ui::SimpleTextButton> _downloadBtn, _completeBtn;
    AssetsManager::RequestRef _webRequest;
};

/// Things of later chapters are still on their way.
class DownloadBundlesItem final : public SidePanelItem {
    COMPONENT(DownloadBundlesItem)
public:
    void ActivateAndUpdateVisibilityAtPanel() override;

protected:
    void OnAwake() override;
    void OnClick() override;

private:
    void OnAllAssetsLoaded(bool isComplete);
    void ShowCount();

    Platform::Ref<Platform::SceneObject> _reminder; ///< something could not be fetched
    Platform::Ref<Platform::Label> _count;
    Base::Subscription _progress, _loaded;
};

} // namespace Quillmont::Game
