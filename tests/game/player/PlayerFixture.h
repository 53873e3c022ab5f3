#pragma once
#include "core/CoreFixture.h"
#include "core/collections/JsonUtility.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/LibrariesData.h"
#include "game/player/library/LibraryList.h"
#include "game/player/save/PlayerData.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/loop/Time.h"
#include "platform/loop/Workers.h"

namespace Quillmont::Game {

/// A device with a data folder of its own, on which the game can start and end. Its libraries are empty at first.
class PlayerTest : public Core::CoreTest {
protected:
    PlayerTest() { Load("{}"); }
    ~PlayerTest() override {
        player.reset();
        Platform::Workers::Finish();
        Platform::Time::SetUtcMilliseconds(std::nullopt);
        LibraryList::Reset();
    }

    /// Libraries that are left out are empty.
    void Load(const Base::Json& libraries) {
        Base::Json document = Base::Json::Parse(LibraryList::Instance().GetFilter());
        for (auto& [name, library] : document.Members())
            if (name != "control" && name != "locale") library = Base::Json::Array();
        for (const auto& [name, library] : libraries.Members()) document.Set(name, library);
        _documents.push_back(std::make_unique<LibrariesData>());
        Core::JsonUtility::FromJsonInto(document.Write(), *_documents.back());
        LibraryList::Instance().LoadData(*_documents.back());
    }
    void Load(const char* libraries) { Load(Base::Json::Parse(libraries)); }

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
    std::vector<std::unique_ptr<LibrariesData>> _documents; ///< of old ones somebody may still hold items
};

} // namespace Quillmont::Game
