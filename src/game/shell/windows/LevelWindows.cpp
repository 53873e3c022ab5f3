/*
 * Wraps the entries of level windows where opening takes more than passing arguments on: logging,
 * a clip, a choice by orientation or fixed texts.
 */
#include "game/shell/windows/LevelWindows.h"
#include "core/logging/Debug.h"
#include "game/shell/windows/WindowText.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game {

Ui::Window* OpenStartLevelWindow(const std::string& from, const LevelLibItem* level, Base::Action<> onClose,
                                 bool debugMode, ReplayRef replay, bool useQueue) {
    // Only the log uses the origin; the window is not told of it.
    Core::Debug::Log("start level window opened from  " + from);
    return StartLevelWindowEntry(level, std::move(onClose), debugMode, std::move(replay), useQueue);
}

Ui::Window* OpenRestartLevelWindow(RestartAction callback, bool useQueue) {
    Ui::Window* window = RestartLevelWindowEntry(std::move(callback), useQueue);
    // Played on each call right after the opening, whatever useQueue says.
    IWindowGame::Get().PlayLevelClip("replay");
    return window;
}

Ui::Window* OpenLevelSettingsWindow(bool useMegaboostSettingsIcon, bool useQueue) {
    // Orientation is read once, at opening. Both entries have the same type, so one reference can
    // stand for either.
    const auto& entry = Platform::Screen::IsPortrait() ? LevelSettingsWindowEntry : LevelSettingsWindowHorEntry;
    // The null fills the window's callback slot, as this opener offers none.
    return entry(useMegaboostSettingsIcon, nullptr, useQueue);
}

Ui::Window* OpenLastLevelWindow(Base::Action<> callback, bool useQueue) {
    return LastLevelWindowEntry(WindowText("lastLevel.title"), WindowText("lastLevel.subtitle"),
                                WindowText("lastLevel.okBtn"), WindowText("lastLevel.okNoTransitionBtn"),
                                std::move(callback), useQueue);
}

// The same window and button labels as the last level alert; only title and text differ, so a
// change to that window shows in both.
Ui::Window* OpenChaptersEndAlert(Base::Action<> callback, bool useQueue) {
    return LastLevelWindowEntry(WindowText("chaptersEnd.title"), WindowText("chaptersEnd.description"),
                                WindowText("lastLevel.okBtn"), WindowText("lastLevel.okNoTransitionBtn"),
                                std::move(callback), useQueue);
}

} // namespace Quillmont::Game
