/*
 * Maps the JSON of the server's answers onto structs and readies two of them for use. The Fields
 * methods pair JSON keys with members for Base::JsonFields, and nested structs bring their own.
 * WindowData::For then fills in windows that the server left out with the game's own texts, and
 * FriendsResponse::Users turns the friends into a list of User without duplicates.
 */
#include "game/services/server/GameResponses.h"
#include "game/player/library/LocaleLibrary.h"
#include <algorithm>

namespace Quillmont::Game {

void InitControlData::VersionControlData::Fields(Base::JsonFields& f) {
    // The strings are the server's keys and must stay even if a member is renamed. A new member
    // needs a pair here, or it is not read.
    f("title", title)("description", description)("selectBtn", selectBtn)("date", date);
}

void InitControlData::VersionAlertData::Fields(Base::JsonFields& f) {
    f("title", title)("confirmLabel", confirmLabel)("okLabel", okLabel)("cancelBtn", cancelBtn);
    f("confirmBtn", confirmBtn)("confirmationDictionary", confirmationDictionary);
}

void InitControlData::AppVersionData::Fields(Base::JsonFields& f) {
    f("title", title)("description", description)("okBtn", okBtn);
}

void InitControlData::LibraryUpdateData::Fields(Base::JsonFields& f) {
    f("title", title)("description", description)("okBtn", okBtn)("cancelBtn", cancelBtn);
}

void InitControlData::LibraryErrorData::Fields(Base::JsonFields& f) {
    f("title", title)("description", description)("tryLater", tryLater)("retry", retry)("support", support);
}

void InitControlData::DiskFullData::Fields(Base::JsonFields& f) {
    f("title", title)("description", description)("okBtn", okBtn);
}

void InitControlData::WindowData::Fields(Base::JsonFields& f) {
    // The windows are optional: one that is missing from the answer stays empty until For
    // completes it.
    f("versionControl", versionControl)("versionAlert", versionAlert)("appVersion", appVersion);
    f("libraryUpdate", libraryUpdate)("libraryError", libraryError)("diskFull", diskFull);
}

namespace {

// Built anew at each call and not kept, so that the texts follow what LocaleLibrary holds at that
// time.
InitControlData::WindowData OwnTexts() {
    using Texts = LocaleLibrary;
    InitControlData::WindowData own;
    // The braces fill members by position, here and below. Two texts in the wrong order would
    // still compile and show up in each other's place.
    own.versionControl = {Texts::Text("windows.versionControl.title"),
                          Texts::Text("windows.versionControl.description"),
                          Texts::Text("windows.versionControl.selectBtn"), Texts::Text("windows.versionControl.date")};
    own.versionAlert = {
        Texts::Text("windows.versionAlert.title"),      Texts::Text("windows.versionAlert.confirmLabel"),
        Texts::Text("windows.versionAlert.okLabel"),    Texts::Text("windows.versionAlert.cancelBtn"),
        Texts::Text("windows.versionAlert.confirmBtn"), {"OK", "ОК"}}; // of two alphabets
    own.appVersion = {Texts::Text("windows.appVersion.title"), Texts::Text("windows.appVersion.description"),
                      Texts::Text("windows.appVersion.okBtn")};
    own.libraryUpdate = {Texts::Text("windows.libraryUpdate.title"), Texts::Text("windows.libraryUpdate.description"),
                         Texts::Text("windows.libraryUpdate.okBtn"), Texts::Text("windows.libraryUpdate.cancelBtn")};
    own.libraryError = {Texts::Text("windows.libraryError.title"), Texts::Text("windows.libraryError.description"),
                        Texts::Text("windows.libraryError.tryLater"), Texts::Text("windows.libraryError.retry"),
                        Texts::Text("windows.libraryError.support")};
    own.diskFull = {Texts::Text("windows.diskFull.title"), Texts::Text("windows.diskFull.description"),
                    Texts::Text("windows.diskFull.okBtn")};
    return own;
}

} // namespace

void InitConnectionResponse::AuthvarsData::Fields(Base::JsonFields& f) {
    f("platformId", platformId)("locale", locale);
}
void InitConnectionResponse::LibraryData::Fields(Base::JsonFields& f) {
    f("version", version)("url", url)("name", name);
}
void AuthorizeResponse::ResponseGeoIP::Fields(Base::JsonFields& f) { f("country", country); }
void AuthorizeResponse::ResponseReward::Fields(Base::JsonFields& f) {
    f("id", id)("title", title)("text", text)("drop", drop);
}
void AuthorizeResponse::Fields(Base::JsonFields& f) { f("user", user)("rewards", rewards); }
void AbStartResponse::Fields(Base::JsonFields& f) { f("abId", abId)("abTrack", abTrack)("library", library); }
void FriendsResponse::Fields(Base::JsonFields& f) { f("friends", friends); }

// Gives texts in which all six windows are set, so callers may dereference them untested; a null
// control gives the game's own throughout. A window is replaced as a whole: if the server sent
// appVersion alone, it stays, even with an empty title, and the other five come from OwnTexts.
InitControlData::WindowData InitControlData::WindowData::For(const InitControlData* control) {
    WindowData texts = control ? control->window : WindowData();
    const WindowData own = OwnTexts();
    // Takes pointers to members because the windows differ in type; the fold repeats the
    // assignment for each of them.
    const auto complete = [&](auto... windows) {
        ((texts.*windows = texts.*windows ? texts.*windows : own.*windows), ...);
    };
    // A window added to WindowData has to be listed here too, or it may stay empty for callers
    // that dereference it.
    complete(&WindowData::versionControl, &WindowData::versionAlert, &WindowData::appVersion,
             &WindowData::libraryUpdate, &WindowData::libraryError, &WindowData::diskFull);
    return texts;
}

void InitControlData::Fields(Base::JsonFields& f) {
    f("chaptersCountForPreloading", chaptersCountForPreloading)("bundleLoaderProcessCount", bundleLoaderProcessCount);
    // Versions are read as plain text. CompareAppVersions splits them when they are needed, and
    // one that it can't compare asks for no update.
    f("window", window)("appVersionV2", appVersionV2)("libraryUpdateVersionV2", libraryUpdateVersionV2);
    f("softLibraryUpdateVersionV2", softLibraryUpdateVersionV2)("marketUrl", marketUrl);
    f("downloadSizeFormat", downloadSizeFormat)("afAttributionWaitingTime", afAttributionWaitingTime);
    f("afAttributionErrorEnable", afAttributionErrorEnable);
}

void InitConnectionResponse::GameData::Fields(Base::JsonFields& f) {
    // TakeSession passes pid and apiUrl to Redirect, while userId becomes the player's id in the
    // settings.
    f("apiUrl", apiUrl)("staticUrl", staticUrl)("pid", pid)("userId", userId)("authvars", authvars);
}

void InitConnectionResponse::AbTestingItemData::Fields(Base::JsonFields& f) {
    f("id", id)("library", library)("targeting", targeting)("exitTargeting", exitTargeting)("available", available);
}

void InitConnectionResponse::Fields(Base::JsonFields& f) {
    // What is missing matters to GameRequestController: without game the answer counts as a
    // failure, without initControl the version checks pass, and without abTesting no LibrarySwitch
    // runs. In libraryList the position tells which library is meant.
    f("game", game)("abTesting", abTesting)("initControl", initControl)("libraryList", libraryList);
}

void AuthorizeResponse::ResponseUser::Fields(Base::JsonFields& f) {
    // The member game is the server's save: OnAuthorizeAnswer takes the player's id from it and
    // hands it to the merge along with sessionId.
    f("game", game)("creation", creation)("type", type)("geoIp", geoIp)("sessionId", sessionId);
}

void FriendsResponse::Friend::Fields(Base::JsonFields& f) {
    f("uid", uid)("firstName", firstName)("lastName", lastName)("picLink50x50", picLink50x50);
    f("picLink128x128", picLink128x128)("online", online)("gender", gender)("age", age)("lastOnline", lastOnline);
    f("isAppUser", isAppUser);
}

/// Who has no id can't be told from others; and nobody is a friend twice.
std::vector<User> FriendsResponse::Users() const {
    std::vector<User> users;
    for (const Friend& each : friends) {
        // The first entry of a uid wins and the server's order is kept: a, b, an empty one and a
        // again give a, b. The search runs through the users found so far, so the work grows with
        // the square of the list.
        if (each.uid.empty() || std::ranges::find(users, each.uid, &User::Uid) != users.end()) continue;
        // The reference holds for this round, as nothing else is added to the vector before the
        // next one.
        User& user = users.emplace_back();
        user.Uid = each.uid;
        user.FirstName = each.firstName;
        user.LastName = each.lastName;
        user.PicLink50x50 = each.picLink50x50;
        user.PicLink128x128 = each.picLink128x128;
        user.Online = each.online;
        user.SetGender(each.gender);
        user.Age = each.age;
        user.LastOnline = each.lastOnline;
        user.isAppUser = each.isAppUser;
    }
    return users;
}

} // namespace Quillmont::Game
