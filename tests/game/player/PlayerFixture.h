#pragma once
#include "core/CoreFixture.h"
#include "game/player/LibraryDocuments.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/save/PlayerData.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/loop/Time.h"
#include "platform/loop/Workers.h"

namespace Quillmont::Game {

/// A device with a data folder of its own, on which the game can start and end. Its libraries are empty at first.
class PlayerTest : public Core::CoreTest {
protected:
    ~PlayerTest() override {
        player.reset();
        Platform::Workers::Finish();
        Platform::Time::SetUtcMilliseconds(std::nullopt);
    }

    /// Libraries that are left out are empty.
    void Load(const Base::Json& libraries) { _libraries.Load(libraries.Write()); }
    void Load(const char* libraries) { _libraries.Load(libraries); }

    /// Up to the end of the first loading; nothing saves by itself yet.
    void LoadPlayer() {
        player = std::make_unique<Player>();
        player->CreateInitProcess()->Execute();
    }
    void StartPlayer() {
        LoadPlayer();
        player->CreateFinalizationProcess()->Execute();
    }
    /// As when the system ends the game: only what was written is left.
    void Kill() {
        player.reset();
        Platform::Workers::Finish();
        Platform::Preferences::Reload();
    }
    std::optional<Save::PlayerData> Stored() { return Save::PlayerStore().LoadData(); }

    Platform::TemporaryFolder folder;
    std::unique_ptr<Player> player;

private:
    LoadedLibraries _libraries;
};

} // namespace Quillmont::Game
