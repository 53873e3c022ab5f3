#pragma once
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/level/LevelWindow.h"

namespace Quillmont::Game {

/// After a level was lost or left, which is booked when this window is loaded: the same level once more, or home.
class RestartLevelWindow final : public LevelWindow, public LoaderOf<RestartLevelWindowEntry> {
    COMPONENT(RestartLevelWindow)
public:
    RestartLevelWindow() : LevelWindow({EAdsPlace::LevelRestart, "fail_level", true, false}) {}
    void Load(RestartAction callback) override;
    void OnCloseTriggered() override;

protected:
    void OnAwake() override;
    void BeginShow() override;
    void AnimateHide(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;

private:
    void Begin() override;
    static void ShowBanner();
    static void HideBanner();

    RestartAction _callback;
    std::vector<int> _lessonBoosts; ///< as they were before the level
};

} // namespace Quillmont::Game
