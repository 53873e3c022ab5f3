/*
 * Plays the jar event through its overlay and its window, with a library built here so that the
 * size of each jar is known. A test sets what was collected, shows the overlay or opens the
 * window, lets simulated time run and looks at what came up. The callback from CountEnd adds to
 * ends, which tells whether an overlay or a window has finished, and whether it did so just once.
 */
#include "game/events/CollectionHud.h"
#include "game/events/OneEventFixture.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/ScrollTrack.h"
#include "game/ui/rewards/RewardOverlay.h"
#include <thread>

namespace Quillmont::Game {
namespace {

/// The small story with three jars of 10, 20 and 30, and more of 100 if wanted.
std::string Jars(int more = 0) {
    const auto jar = [](int gems) {
        return R"({"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":)" + std::to_string(gems) + "}]}}]}";
    };
    // Size i belongs to reward i, so both lists grow together. Jars(2) gives the sizes
    // 10,20,30,100,100 and rewards of 1,2,3,4,4 gems.
    std::string sizes = "10,20,30", rewards = jar(1) + "," + jar(2) + "," + jar(3);
    for (int i = 0; i < more; ++i) {
        sizes += ",100";
        rewards += "," + jar(4);
    }
    Base::Json story = Base::Json::Parse(SMALL_STORY);
    story.Set("bundle", Base::Json::Parse(R"([{"id":1,"title":"event-jars"}])"));
    story.Set("event",
              Base::Json::Parse(R"([{"id":2,"title":"Jars","startDescription":"Pick","uiBundle":1,"artBundle":1,
        "event":{"type":"collectibleEvent","startOnLevel":1,"duration":90000,"iteration":90000,"collectItem":1},
        "dropConditions":[)" + sizes +
                                R"(],"arrayDrop":[)" + rewards + "]}]"));
    return story.Write();
}

} // namespace

class CollectionTest : public OneEventTest {
protected:
    CollectionTest() { Begin(Jars(), EventType::Collection); }
    CollectionEventController& Event() { return player->Events->CollectionEvent(); }
    Base::Action<> CountEnd() {
        return Bind(this, [this] { ++ends; });
    }

    int ends = 0;
};

/// Nothing, a part, exactly one, more than one, and all of them.
TEST_F(CollectionTest, WhatWasFoundIsShownOnceAndTheWindowOpensAtAnyStage) {
    ASSERT_TRUE(Event().IsReadyToShow());
    // The sizes add up, so the jars are full at 10, 30 and 60. From one value to the next, 10, 35
    // and 60 each fill one more jar, while 5 fills none.
    for (const int collected : {0, 5, 10, 35, 60}) {
        SCOPED_TRACE(collected);
        ends = 0;
        Event().SetCollected(collected);
        hud->ShowOverlay<CollectionOverlay>(CountEnd());
        bool cameOutOfTheBar = false;
        // At most 60 half seconds, so an overlay that hangs fails the check of ends instead of
        // blocking the run.
        for (int i = 0; i < 60 && hud->HasActiveOverlays(); ++i) {
            if (auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>()) {
                cameOutOfTheBar |= overlay->Owner().FindDescendant("Next") != nullptr;
                overlay->OnHideTriggered();
            }
            Run(0.5f);
        }
        EXPECT_EQ(cameOutOfTheBar, collected >= 10);
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(Event().OldCollected, collected);
        Ui::Window* window = OpenCollectionWindow(CountEnd(), false);
        Run(2);
        EXPECT_EQ(window->Owner().FindAllInChildren<CollectionWindowItem>().size(), 3u);
        window->Close();
        Run(2);
        EXPECT_EQ(ends, 2);
    }
}

/// The window is used again, and its list is longer than the screen.
TEST_F(CollectionTest, TheJarThatIsBeingFilledIsInSightEachTime) {
    Begin(Jars(15), EventType::Collection);
    // 1100 is 60 for the first three jars, ten full ones of 100 and 40 in the next, which is the
    // 14th of 18. 60 stands at the empty fourth, so the list has to come back up.
    for (const int collected : {0, 1100, 60}) {
        SCOPED_TRACE(collected);
        Event().SetCollected(collected);
        Ui::Window* window = OpenCollectionWindow(nullptr, false);
        Run(2);
        const auto items = window->Owner().FindAllInChildren<CollectionWindowItem>();
        const auto current = std::ranges::find_if(items, &CollectionWindowItem::IsCurrent);
        ASSERT_NE(current, items.end());
        const auto& list = *window->Owner().FindInChildren<Platform::ScrollView>();
        EXPECT_TRUE(ScrollTrack::Overlap((*current)->Owner().GetRect(), list.Viewport()));
        window->Close();
        Run(2);
    }
}

TEST_F(CollectionTest, WhatWasWonIsShownAlsoWhenTheEventEndsMeanwhile) {
    Event().SetCollected(35);
    hud->ShowOverlay<CollectionOverlay>(CountEnd());
    Run(1);
    Event().OnTimerExpired.Raise();
    int rewards = 0;
    bool wasThere = false;
    for (int i = 0; i < 400 && hud->HasActiveOverlays(); ++i) {
        Run(0.1f);
        auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>();
        // Counts an overlay when it appears, not at each look: wasThere holds the last look, and a
        // change from none to one adds. At 35 two jars are full, hence the 2 below.
        if (!std::exchange(wasThere, overlay != nullptr) && overlay) ++rewards;
        if (overlay) overlay->OnHideTriggered();
    }
    EXPECT_EQ(rewards, 2);
    EXPECT_EQ(ends, 1);
}

} // namespace Quillmont::Game
