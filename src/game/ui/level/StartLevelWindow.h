#pragma once
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/level/LevelWindow.h"
#include "game/ui/level/WinStreakPanel.h"

namespace Quillmont::Game {

/// Before a level: what there is to do, how well it pays, and what the player takes along.
class StartLevelWindow final : public LevelWindow,
                               public LoaderOf<StartLevelWindowEntry>,
                               public CurrentWindow<StartLevelWindow> {
    COMPONENT(StartLevelWindow)
public:
    StartLevelWindow() : LevelWindow({EAdsPlace::Lvl_start, "start_level", false, true}) {}

    void Load(const LevelLibItem* level, Base::Action<> onClose, bool debugMode, ReplayRef replay) override;
    void Close() override;

    // For a lesson, which decides what can be touched.
    void Lock();
    void Unlock();

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void OnCompleteShowing() override;
    void ClearOnDestroy(bool restart) override;

private:
    void OnOpeningHandler(Ui::BaseWindow&);
    void Begin() override;

    Platform::Ref<WinStreakPanel> _winStreakPanel;
    Platform::Ref<Platform::Label> _descriptionLabel;
    Base::Action<> _onClose;
    int _winStreakLevel = 0;
    bool _hasBegun = false;
    bool _canAttachListeners = true; ///< off while a lesson holds it
};

} // namespace Quillmont::Game
