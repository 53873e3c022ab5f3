/*
 * Lists the debug rows of the level windows, with samples from the level and boost libraries where
 * an opener is given one.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/player/economy/Drops.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/shell/windows/LevelWindows.h"

namespace Quillmont::Game {
namespace {

// Gives null when the library has no levels, because front() must not be called on an empty range.
const LevelLibItem* AnyLevel() {
    const auto levels = LevelLibrary::Get().EnumerateItems();
    return levels.empty() ? nullptr : &levels.front();
}

} // namespace

std::vector<WindowRow> LevelWindowRows() {
    // The macro puts the samples inside the row's function, so the libraries are read when a row
    // is opened, not when this list is built.
    return {
        WINDOW_ROW(OpenStartLevelWindow, std::string("catalogue"), AnyLevel()),
        WINDOW_ROW(OpenOutOfTurnsWindow),
        WINDOW_ROW(OpenLevelQuitWindow),
        WINDOW_ROW(OpenRestartLevelWindow),
        WINDOW_ROW(OpenLivesBuyWindow),
        WINDOW_ROW(OpenLivesUnlimitedWindow),
        WINDOW_ROW(OpenLastLevelWindow),
        WINDOW_ROW(OpenChaptersEndAlert),
        WINDOW_ROW(OpenNoAdsWindow),
        WINDOW_ROW(OpenLevelSettingsWindow),
        WINDOW_ROW(OpenBoostBuyWindow, BoostLibrary::Get().GetItem(BoostLibrary::ID_ROCKET_AND_BOMB)),
        WINDOW_ROW(OpenNewBoostWindow, std::make_shared<const Drops>(Drops::Items{DropItem::Boost(4, 3)})),
        WINDOW_ROW(OpenBoostUseWindow, BoostLibrary::Get().GetItem(BoostLibrary::ID_DOUBLE_BEE)),
        WINDOW_ROW(OpenNotEnoughKeysWindow),
    };
}

} // namespace Quillmont::Game
