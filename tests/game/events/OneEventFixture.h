/*
 * Base for tests that need one event in a story of their own: Begin loads the story, rebuilds the
 * player's events from it and waits for the event, and the destructor takes back the bundles and
 * the forced connection.
 */
#pragma once
#include "game/meta/home/FeatureBundles.h"
#include "game/player/events/EventsController.h"
#include "game/player/save/PlayerData.h"
#include "game/ui/HudFixture.h"
#include "platform/net/Reachability.h"
#include <thread>

namespace Quillmont::Game {

/// A player in a small story with one live event.
class OneEventTest : public HudTest {
protected:
    ~OneEventTest() override {
        Platform::Reachability::SetForced(std::nullopt);
        IBundles::Set(nullptr);
    }
    /// Returns when the event can be seen.
    void Begin(const std::string& library, EventType type) {
        IBundles::Set(std::make_shared<FeatureBundles>());
        Platform::Reachability::SetForced(Platform::EReachability::Local);
        libraries.Load(library);
        player->SetData(player->GetData());
        // The events are rebuilt after the library has been loaded, in this order: dispose,
        // reload, init.
        player->Events->Dispose();
        player->Events->ReloadData(player->GetData());
        player->Events->Init();
        EXPECT_TRUE(WaitFor([this, type] { return player->Events->GetEventController(type)->IsReadyToShow(); }));
    }
};

} // namespace Quillmont::Game
