/*
 * Makes windows on demand, keeps them by name and holds a lock on the running level for each
 * window shown. A window entry calls WindowOpener::Take, which gets the window from
 * LoadWindowAsset, fills it, and passes it to Show. _windowsAssets holds references that turn
 * empty when a window is destroyed, so lookups test the reference as well as the entry.
 */
#include "game/shell/GameWindowManager.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/RootContent.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// It is heard to come and to go.
Ui::Window& WithSounds(Ui::Window& window) {
    // To be applied once for each window made: the handlers stay on it through all its openings,
    // and a second call would play each sound twice.
    constexpr float VOLUME = 0.6f;
    window.OnOpening.Add([](Ui::BaseWindow& opening) { Ui::IUiGame::Get().PlaySound(opening, "window_show", VOLUME); });
    window.OnClosing.Add([](Ui::BaseWindow& closing) { Ui::IUiGame::Get().PlaySound(closing, "window_hide", VOLUME); });
    return window;
}

// The cast is unchecked: the window manager in place must be a GameWindowManager.
GameWindowManager& Manager() { return static_cast<GameWindowManager&>(Ui::WindowManager::Get()); }

} // namespace

void GameWindowManager::Dispose() {
    OnCloseAllWindows();
    DisposeAssets();
    WindowManager::Dispose();
}

/// What was destroyed counts as never made.
Ui::Window& GameWindowManager::LoadWindowAsset(const WindowAsset& asset, int copy) {
    // Copy 0 of BankWindow is kept as "BankWindow", copy 1 as "BankWindow2", so copies never share
    // an entry.
    const std::string keptName = std::string(asset.name) + (copy > 0 ? std::to_string(copy + 1) : "");
    // Makes an empty entry if there is none. The reference stays valid while the window is made,
    // even if other entries are added meanwhile, as a std::map does not move its elements.
    Ref<Ui::Window>& kept = _windowsAssets[keptName];
    if (kept) return *kept;
    const std::string name(asset.templateName.empty() ? asset.name : asset.templateName);
    IObjectFactory* factory = IWindowGame::Get().Factory(asset.source, asset.offer, asset.battlePass);
    SceneObject* made = factory ? factory->InstantiateObject(name, &LoadingWindowsLayer(), true) : nullptr;
    // Taken both when the bundle has no factory yet and when it lacks the template, as null was
    // allowed above.
    if (!made) return *(kept = MakeStandIn(asset));
    made->SetName(keptName);
    return *(kept = WithSounds(made->Get<Ui::Window>()));
}

Ui::Window& GameWindowManager::MakeStandIn(const WindowAsset& asset) {
    Core::Debug::LogWarning(Base::Format("There is no window {0} yet: a plain frame stands in for it", asset.name));
    // The result is used without a test, so the factory for MainUi must be there before windows
    // are opened.
    IObjectFactory* factory = IWindowGame::Get().Factory(EWindowSource::MainUi, {}, nullptr);
    SceneObject* made = factory->InstantiateObject("PlainWindow", &LoadingWindowsLayer(), false);
    made->SetName(std::string(asset.name));
    return made->Get<Ui::Window>();
}

bool GameWindowManager::TryDisposeWindowAsset(std::string_view objectName) {
    const auto kept = Manager()._windowsAssets.find(objectName);
    if (kept == Manager()._windowsAssets.end() || !kept->second || kept->second->Owner().IsActive()) return false;
    // Copied out first, because erasing destroys the entry's own reference. The name is free again
    // before Dispose runs.
    const Ref<Ui::Window> window = kept->second;
    Manager()._windowsAssets.erase(kept);
    window->Dispose(true);
    return true;
}

void GameWindowManager::TryRemoveWindowAsset(std::string_view objectName) {
    const auto kept = Manager()._windowsAssets.find(objectName);
    if (kept != Manager()._windowsAssets.end()) Manager()._windowsAssets.erase(kept);
}

bool GameWindowManager::IsInUse(std::string_view objectName) {
    const auto kept = Manager()._windowsAssets.find(objectName);
    return kept != Manager()._windowsAssets.end() && kept->second && Manager().Holds(*kept->second);
}

void GameWindowManager::PrepareBankPrefab(const Base::Action<>& onDone) {
    // Kept under the plain name as copy 0, so the first real opening finds this window instead of
    // making one. It is inactive until then.
    Manager().LoadWindowAsset({"BankWindow"}).Owner().SetActive(false);
    onDone();
}

void GameWindowManager::OnPrepareWindowForShow(Ui::BaseWindow& window) {
    // Without a level the lock is empty and nothing is stored. For a window that already has one,
    // the new lock exists before the old is let go.
    if (Base::Subscription lock = IWindowGame::Get().LockRound()) _roundLocks[window.Id()] = std::move(lock);
}

void GameWindowManager::OnWindowClose(Ui::BaseWindow& window) { _roundLocks.erase(window.Id()); }

void GameWindowManager::OnCloseAllWindows() {
    // While a blocked window remains, the locks stay; otherwise this also drops those whose
    // windows were never reported closed.
    if (!hasBlockedWindow) _roundLocks.clear();
}

Ui::Window& WindowOpener::Take(const WindowAsset& asset, int copy) {
    Ui::Window& window = Manager().LoadWindowAsset(asset, copy);
    // A kept window may still be closing when it is asked for again; that has to end before it is
    // loaded anew.
    Manager().EndClosing(window);
    return window;
}

Ui::Window* WindowOpener::Show(Ui::Window& window, bool useQueue) {
    Manager().Open(window, useQueue);
    return &window;
}

void WindowOpener::FailToLoad(const Ui::Window& window) {
    throw Base::Error(window.ToText() + " takes other arguments than it is opened with");
}

} // namespace Quillmont::Game
