/*
 * Checks how the player's state is saved, reloaded and repaired on a device with its own data
 * folder. Most tests change the player, write or drop the change, end the game with Kill and then
 * load again, so that an expectation rests on what reached storage and not on what memory still
 * held. LoadPlayer ends before the finalization, so tests that must control the moment of a save
 * use it instead of StartPlayer. TakeFaults hands over the faults gathered so far and empties the
 * list, which lets a loop count them afresh in each round.
 */
#include "core/config/ConfigurationData.h"
#include "core/config/Testers.h"
#include "game/player/PlayerFixture.h"
#include "game/player/save/GameStorageController.h"
#include "game/player/save/PlayerGameSettings.h"
#include "platform/device/Device.h"
#include <filesystem>

using namespace Quillmont;
using namespace Quillmont::Game;
using Platform::Preferences;
using Mode = Player::LibraryMode;

TEST_F(PlayerTest, ManyChangesAreOneWrite) {
    StartPlayer();
    int writes = 0;
    player->OnFlush.Add([&] { ++writes; });
    // All hundred calls fall into one frame, so a single save is due SAVE_SKIP_FRAMES frames
    // later: none after one frame less, one with the next frame.
    for (int i = 0; i < 100; ++i) player->SetRef("Ivy");
    Frames(Player::SAVE_SKIP_FRAMES - 1);
    EXPECT_EQ(writes, 0);
    Frames(1);
    EXPECT_EQ(writes, 1);
    EXPECT_EQ(Stored()->ref, "Ivy");
    // Three more intervals pass without a change. The count stays at 1, because a change asks for
    // a save and the passing of time alone does not.
    Frames(3 * Player::SAVE_SKIP_FRAMES);
    EXPECT_EQ(writes, 1);
}

TEST_F(PlayerTest, NothingIsLostWhenTheGameStops) {
    // Four ways to stop, each of which has to write the waiting change by itself, since no frame
    // runs between SetRef and Kill.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"paused", [] { Platform::Loop::SetPaused(true), Platform::Loop::SetPaused(false); }},
        {"quit", [] { Platform::Loop::Quit(); }},
        {"restarted", [this] { player->Dispose(); }},
        {"forced", [this] { player->ForcedSave(); }},
    };
    for (const auto& [name, end] : ends) {
        StartPlayer();
        // The name of the way is also the value, so the ref stored in the round before cannot pass
        // for the new one.
        player->SetRef(name);
        end();
        Kill();
        EXPECT_EQ(Stored()->ref, name);
    }
}

TEST_F(PlayerTest, WhatWasRemovedStaysRemoved) {
    StartPlayer();
    player->ForcedSave();
    // This change is still waiting when the data is removed. Neither the forced save nor Dispose
    // may write it afterwards, or the removed player would be back at the next start.
    player->SetRef("late");
    player->RemoveAllData();
    player->ForcedSave();
    player->Dispose();
    Kill();
    EXPECT_FALSE(Stored());
    EXPECT_FALSE(Save::PlayerStore().LoadSettings());
}

/// The library, the letters and the server know languages by the game's own names.
TEST_F(PlayerTest, ANewDeviceSpeaksItsOwnersLanguage) {
    const std::string before = Platform::Device::LanguageCode();
    for (const auto& [device, game] : {std::pair{"uk", "ru"}, {"zh", "ch"}, {"ja", "jp"}, {"de", "de"}, {"el", "en"}}) {
        Platform::Device::SetLanguage(device);
        // The locale is settled when the settings are constructed, so a new object is needed for
        // each device language. Three codes are renamed, de stays as it is and el ends as en.
        EXPECT_EQ(Save::PlayerGameSettings().locale, game) << device;
    }
    // The language belongs to the device and not to the fixture, so it is put back for the tests
    // that follow. A failed EXPECT does not leave the test, so this line is still reached.
    Platform::Device::SetLanguage(before);
}

TEST_F(PlayerTest, ASecondStartCountsAndKeepsTheStamp) {
    LoadPlayer();
    EXPECT_EQ(player->GetData().sessionId, 1);
    EXPECT_FALSE(player->GetData().gotInitialData);
    const std::string hash = player->Settings->Hash();
    EXPECT_FALSE(hash.empty());
    // Loading counts the session in memory but stores no data. The first record comes with the
    // forced save below.
    EXPECT_FALSE(Stored());
    player->ForcedSave();
    const std::int64_t stamp = player->GetData().stamp;
    Kill();
    LoadPlayer();
    // The second load continues from the stored session 1 and makes it 2, while the stamp and the
    // settings hash come back unchanged.
    EXPECT_EQ(player->GetData().sessionId, 2);
    EXPECT_EQ(player->GetData().stamp, stamp);
    EXPECT_EQ(player->Settings->Hash(), hash);
}

TEST_F(PlayerTest, ASaveThatCannotBeDecryptedIsPutAside) {
    // Plain text is put where an encrypted save belongs. The player begins anew with session 1,
    // and the old text must still be found under the other key after a save has taken its place.
    Preferences::SetText("PlayerData", "from another build");
    LoadPlayer();
    player->ForcedSave();
    EXPECT_EQ(player->GetData().sessionId, 1);
    EXPECT_EQ(Preferences::GetText(Save::PlayerStore::DAMAGED_DATA_FIELD), "from another build");
    EXPECT_EQ(TakeFaults().size(), 1u);
}

TEST_F(PlayerTest, ASaveThatCannotBeReadIsNeverOverwritten) {
    // Unlike plain text, these are encrypted properly and fail only when they are read: JSON that
    // breaks off, an array and a null. Such a save stays under its own key, and saving is held
    // back.
    for (const char* text : {"{\"quests\":", "[]", "null"}) {
        GameStorageController::LocalStorage().SaveSecure("PlayerData", text);
        // The stored form is kept for the comparison, so even writing the same content in another
        // form would be noticed.
        const std::string stored = Preferences::GetText("PlayerData");
        LoadPlayer();
        EXPECT_EQ(TakeFaults().size(), 2u);
        player->ForcedSave();
        player->Dispose();
        EXPECT_EQ(Preferences::GetText("PlayerData"), stored);
    }
}

TEST_F(PlayerTest, TheSaveBeforeTakesThePlaceOfADamagedOne) {
    const std::string path = folder.Path() + "/preferences.json";
    // Flushes after each save, so that two calls leave two separate states of the file.
    const auto save = [&](int days) {
        Save::PlayerData data;
        data.daysGone = days;
        Save::PlayerStore().SaveData(data);
        Preferences::Flush();
    };
    // Flips the lowest bit of one byte in the file itself, then reloads, because the preferences
    // in memory would otherwise hide the damage.
    const auto damage = [&](std::size_t place) {
        std::string text = Platform::Files::Read(path);
        text[place] ^= 1;
        Platform::Files::Write(path, text);
        Preferences::Reload();
    };
    for (const std::size_t place : {0, 20, 500, 5}) { // the file, the beginning and the middle of the save, its key
        // The newest save says 2 and the one before it says 1. The damage strikes the newest, so a
        // load that finds 1 has gone back exactly one save.
        save(1);
        save(2);
        damage(place);
        LoadPlayer();
        EXPECT_EQ(player->GetData().daysGone, 1) << place;
        TakeFaults();
    }
}

/// With its settings the device would lose its account. Nobody else on the machine may read them.
TEST_F(PlayerTest, DamagedSettingsCostNoAccount) {
    const std::string path = folder.Path() + "/preferences.json";
    Platform::Device::KeepFilesPrivate();
    LoadPlayer();
    // The id is flushed first and another setting after it, so the state before the last flush
    // already holds the id that must survive.
    player->Settings->SetMobileId("me");
    Preferences::Flush();
    player->Settings->SetMusicEnabled(false);
    Preferences::Flush();
    // Checked after two flushes, so the rights must also hold for a file that has been written
    // again, and not just for the first one.
    EXPECT_EQ(std::filesystem::status(path).permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    Kill();
    std::string text = Platform::Files::Read(path);
    // Spoils one character just before the first key found by name, which damages the settings.
    text[text.find("locale") - 2] = 'x';
    Platform::Files::Write(path, text);
    Preferences::Reload();
    LoadPlayer();
    EXPECT_EQ(player->PlayerId(), "me");
    EXPECT_EQ(TakeFaults().size(), 1u);
}

TEST_F(PlayerTest, WhatIsKnownOfTheInstallationIsNoNews) {
    StartPlayer();
    player->SetAfConversionData("set", "campaign", "paid");
    // Clears the mark left by the first call, so that the next check sees the effect of the
    // repeated values alone.
    player->Settings->SetDirty(false);
    player->SetAfConversionData("set", "campaign", "paid");
    EXPECT_FALSE(player->Settings->IsDirty());
    player->SetAfConversionData("", "", "organic");
    EXPECT_TRUE(player->Settings->IsDirty());
}

TEST_F(PlayerTest, TheFirstCheaterMarkStays) {
    LoadPlayer();
    player->TrySetCheaterFlag(1);
    // Mark 1 is already set, so 4 is refused.
    player->TrySetCheaterFlag(4);
    EXPECT_EQ(player->GetData().cheater, 1);
}

TEST_F(PlayerTest, ReadyIsToldOnce) {
    int told = 0;
    // A handler given before the start waits for it, one given while the player is ready runs at
    // once, and one given after Dispose waits for the next start. Each runs one time: the second
    // start raises the count from 2 to 3, where keeping the first two handlers would have made it
    // 5.
    Player::HandleInitialize([&] { ++told; });
    StartPlayer();
    EXPECT_EQ(told, 1);
    Player::HandleInitialize([&] { ++told; });
    EXPECT_EQ(told, 2);
    player->Dispose();
    Player::HandleInitialize([&] { ++told; });
    EXPECT_EQ(told, 2);
    StartPlayer();
    EXPECT_EQ(told, 3);
}

TEST_F(PlayerTest, TheLibraryFollowsTesterThenTestThenBuild) {
    const std::string& main = Core::ConfigurationData::Instance().Library().MainLibver();
    LoadPlayer();
    int raised = 0;
    const auto listening = Player::LibraryModeChangedEvent().Subscribe([&] { ++raised; });

    // While no tester mode is in force, the version of the running test is used.
    player->SetLibraryMode(Mode::Ab, "b7", 7, "track", "name");
    EXPECT_EQ(player->GetCurrentLibraryMode(), Mode::Ab);
    EXPECT_EQ(player->GetCurrentLibver(), "b7");
    player->SetLibraryMode(Mode::Hack, "try");
    EXPECT_EQ(player->GetCurrentLibraryMode(), Mode::Main); // nobody has confirmed an admin
    Core::Testers::ConfirmAdmin();
    // The mode set above is not set again. The confirmation and the restart together are what
    // bring it into force.
    Core::Testers::NoteRestart();
    EXPECT_EQ(player->GetCurrentLibraryMode(), Mode::Hack);
    EXPECT_EQ(player->GetCurrentLibver(), "try");
    EXPECT_EQ(Player::GetInitLibver(), main);
    // Choosing the tester's library has dropped the test entry b7. The value for none is the word
    // null and not an empty text.
    EXPECT_EQ(player->GetData().adTestData.libver, "null");
    player->SetLibraryMode(Mode::Main, "");
    EXPECT_EQ(player->GetCurrentLibraryMode(), Mode::Main);
    EXPECT_EQ(player->GetCurrentLibver(), main);

    const std::uint64_t changes = player->ChangeCount();
    // The mode is Main already, so nothing is counted as a change and no save becomes due.
    player->SetMainLibraryMode();
    EXPECT_EQ(player->ChangeCount(), changes);
    EXPECT_EQ(raised, 4);
    EXPECT_THROW(player->SetLibraryMode(Mode::Undefined, ""), Base::Error);
    // The confirmation is held by Testers and outlives the player, so it is cleared here for the
    // tests that follow.
    Core::Testers::Reset();
}
