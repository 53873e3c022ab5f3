/*
 * Lists the debug rows of the message windows and feeds several of them with titles, descriptions
 * and button texts taken from OwnTexts.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/services/server/GameResponses.h"
#include "game/shell/windows/MessageWindows.h"

namespace Quillmont::Game {
namespace {

// Makes the data anew at each call; a row that calls it several times passes each text by value
// into OpenRow.
InitControlData::WindowData OwnTexts() { return InitControlData::WindowData::For(nullptr); }

} // namespace

std::vector<WindowRow> MessageWindowRows() {
    // Samples fill the arguments from the left, so a leading nullptr holds the first place where a
    // later argument is the one that matters.
    return {
        WINDOW_ROW(OpenInternetAlertWindow),
        WINDOW_ROW(OpenWebInternetAlertWindow),
        WINDOW_ROW(OpenWebLevelAlertWindow, nullptr, 3),
        WINDOW_ROW(OpenSessionErrorWindow),
        WINDOW_ROW(OpenWebSessionErrorWindow),
        WINDOW_ROW(OpenAppVersionErrorWindow, OwnTexts().appVersion->title, OwnTexts().appVersion->description,
                   OwnTexts().appVersion->okBtn),
        WINDOW_ROW(OpenDiskFullAlert, nullptr, OwnTexts().diskFull->title, OwnTexts().diskFull->description,
                   OwnTexts().diskFull->okBtn),
        WINDOW_ROW(OpenLibraryUpdateWindow, OwnTexts().libraryUpdate->title, OwnTexts().libraryUpdate->description,
                   OwnTexts().libraryUpdate->okBtn, OwnTexts().libraryUpdate->cancelBtn),
        WINDOW_ROW(OpenDebugConfirmWindow, "Everything will be reset."),
        WINDOW_ROW(OpenWebGLWaitForResponseWindow),
        WINDOW_ROW(OpenWebGLAlertWindow),
    };
}

} // namespace Quillmont::Game
