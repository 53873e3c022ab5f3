#pragma once
#include "game/shell/WindowEntry.h"
#include "ui/framework/windows/WindowManager.h"
#include <map>

namespace Quillmont::Game {

/// Makes the game's windows and keeps them. Each is made once, when it is first opened, and used again for every later
/// opening: what a second `Load` is given takes the place of the first, so subscribe to `OnClosed` for one time only.
///
/// What opens them stands in `shell/windows`.
class GameWindowManager final : public Ui::WindowManager {
public:
    GameWindowManager(Platform::Transform& windowsLayer, Platform::Transform& queuedWindowsLayer)
        : WindowManager(windowsLayer, queuedWindowsLayer) {}
    void Dispose() override;

    /// Makes the largest window ahead of its first opening.
    static void PrepareBankPrefab(const Base::Action<>& onDone);
    static bool IsInUse(std::string_view objectName); ///< or waits in the queue
    /// Destroys a window that is not in use; false when it is, or when there is none.
    static bool TryDisposeWindowAsset(std::string_view objectName);
    /// Forgets a window, which stays as it is.
    static void TryRemoveWindowAsset(std::string_view objectName);
    void DisposeAssets() { _windowsAssets.clear(); }

private:
    friend class WindowOpener;
    Ui::Window& LoadWindowAsset(const WindowAsset& asset, int copy = 0);
    Ui::Window& MakeStandIn(const WindowAsset& asset);

    void OnPrepareWindowForShow(Ui::BaseWindow& window) override;
    void OnWindowClose(Ui::BaseWindow& window) override;
    void OnCloseAllWindows() override;

    std::map<std::string, Platform::Ref<Ui::Window>, std::less<>> _windowsAssets;
    /// Each window that is open keeps touches away from the level beneath it.
    std::map<std::int64_t, Base::Subscription> _roundLocks;
};

} // namespace Quillmont::Game
