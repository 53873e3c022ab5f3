/*
 * Fills the sticker album by dragging pictures to their places and checks that every page and the
 * whole album pay once. Album writes a story with two pages of six, the fixture starts the event
 * and opens the window, and Settle brings the screen to rest between actions, so that counts are
 * not read in the middle of an animation. Further tests take a page that cannot be drawn, the
 * waiting time for a free picture, and the film that earns one.
 */
#include "game/events/Drag.h"
#include "game/events/EventAnswers.h"
#include "game/events/OneEventFixture.h"
#include "game/events/StickerAlbumWindow.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/services/ads/GameAdsController.h"
#include "game/ui/rewards/RewardOverlay.h"
#include <random>

namespace Quillmont::Game {
namespace {

using Ads = GameAdsController::AdsSwitcherStateType;

constexpr int IN_PAGE = 6;

/// The small story with an album of two pages; they are worth 1 and 10 gems, and all of it 100.
std::string Album() {
    const auto gems = [](int count) {
        return R"([{"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":)" + std::to_string(count) + "}]}}]}]";
    };
    std::string stickers, pages;
    for (int page = 0; page < 2; ++page) {
        std::string ids;
        for (int i = 1; i <= IN_PAGE; ++i) {
            // Ids run on across the pages: 1 to 6 on the first, 7 to 12 on the second.
            const std::string id = std::to_string(page * IN_PAGE + i);
            ids += (i > 1 ? "," : "") + id;
            // Equal weights, so the pictures come in any order and both pages fill side by side.
            stickers += (stickers.empty() ? "" : ",") + (R"({"id":)" + id + R"(,"name":"sunflower","weight":1})");
        }
        pages +=
            (page > 0 ? "," : "") + (R"({"stickers":[)" + ids + R"(],"pageDrop":)" + gems(page == 0 ? 1 : 10) + "}");
    }
    Base::Json story = Base::Json::Parse(SMALL_STORY);
    story.Set("control", Base::Json::Parse(R"({"client":{"lives":{"max":5,"autoIncrementTime":1800},
        "admob":{"adUnitIdRewarded":"r"},"yandexmobile":{"adUnitIdRewarded":"r"}}})"));
    story.Set("advTargeting", Base::Json::Parse(R"([{"id":1,"type":32,"maxViewCount":99,"order":1}])"));
    story.Set("bundle", Base::Json::Parse(R"([{"id":1,"title":"event-album"}])"));
    story.Set("stickers", Base::Json::Parse("[" + stickers + "]"));
    story.Set("event", Base::Json::Parse(R"([{"id":3,"title":"Album","uiBundle":1,"artBundle":1,"event":{
        "type":"stickerAlbum","startOnLevel":1,"duration":900000,"iteration":90000,"timeToNewSticker":240,"pages":[)" +
                                         pages + R"(]},"arrayDrop":)" + gems(100) + "}]"));
    return story.Write();
}

} // namespace

class StickerAlbumTest : public OneEventTest, public testing::WithParamInterface<unsigned> {
protected:
    // Loads the album before each test, so the tests can change the event's library item or the
    // player's save straight away.
    StickerAlbumTest() { Begin(Album(), EventType::StickerAlbum); }
    StickerAlbumEventController& Event() const { return player->Events->StickerAlbumEvent(); }
    int Gems() const { return player->Money->GetHardCount(); }
    StickerAlbumWindow& Open() {
        OpenStickerAlbumWindow(Bind(this, [this] { ++ends; }), false);
        Run(2);
        // The reference is good until this window is closed; whoever closes it has to take the
        // result of the next Open.
        return *StickerAlbumWindow::CurrentInstance();
    }

    /// Until everything has come to rest; what was won is taken.
    void Settle(const Ui::Window& window) {
        const auto& group = window.Owner().Get<Platform::CanvasGroup>();
        // Waits for two things, the window's lock and the reward overlays, for at most 200 steps
        // of 0.2, or 40 seconds. Leaving after the first would let an overlay catch the next drag.
        for (int i = 0; i < 200 && (!group.interactable || hud->HasActiveOverlays()); ++i) {
            if (auto* overlay = layers[3]->Owner().FindInChildren<RewardOverlay>()) overlay->OnHideTriggered();
            Run(0.2f);
        }
        EXPECT_TRUE(group.interactable);
        Run(1);
    }

    int ends = 0;
};

/// Pages are turned, pictures dropped beside their places, and the window is closed now and then.
TEST_P(StickerAlbumTest, TheAlbumFillsAndPaysOnceHoweverOneGoesAboutIt) {
    ASSERT_TRUE(Event().IsReadyToShow());
    std::mt19937 random(GetParam());
    const int before = Gems();
    int openings = 1;
    StickerAlbumWindow* window = &Open();
    // With 12 pictures to place, 200 steps leave room for turns that give nothing, turn a page or
    // miss. If they do not suffice, the check after the loop fails.
    for (int step = 0; step < 200 && !Event().ClaimedEverything(); ++step) {
        if (random() % 3 == 0)
            Event().TryGiveSticker(random() % 2 ? StickerType::Ads : StickerType::Free, nullptr, true);
        if (random() % 8 == 0) {
            window->Close();
            Run(2);
            // The old pointer must not be used after Close, hence the new one at once.
            window = &Open();
            ++openings;
        }
        if (const char* button = random() % 2 ? "Left" : "Right"; random() % 4 == 0)
            if (const auto* found = window->Owner().FindDescendant(button); found->IsActiveInHierarchy()) Tap(*found);
        Settle(*window);
        // Read after Settle, so it holds the state just before the drag and a change can come from
        // nothing else.
        const int claimed = Event().ClaimedCount();
        // Null when the page on show has no place for the waiting picture. The drag then goes to
        // the wrong target and must claim nothing.
        const Platform::SceneObject* place = window->FirstStickerToClaim();
        // Dropping a picture on the button must neither claim it nor count as a tap that closes
        // the window.
        const auto* wrong = window->Owner().FindDescendant("Close");
        const bool isWaiting = window->StickerSlot().IsActiveInHierarchy() && Event().FirstUnclaimedSticker();
        if (!isWaiting) continue;
        const bool isRight = place && random() % 3 != 0;
        Drag(window->StickerSlot(), isRight ? *place : *wrong);
        Settle(*window);
        ASSERT_EQ(Event().ClaimedCount(), claimed + (isRight ? 1 : 0)) << "step " << step;
    }
    EXPECT_TRUE(Event().ClaimedEverything());
    EXPECT_FALSE(Event().TryGiveSticker(StickerType::Ads, nullptr, true)) << "there is none left";
    // 1 + 10 for the pages and 100 for the album.
    EXPECT_EQ(Gems(), before + 111);
    EXPECT_EQ(player->Money->GetFakeCurrencyCount(CurrencyLibrary::HARD_ID), Gems());
    window->Close();
    Run(2);
    // One callback for each opening, the last one included.
    EXPECT_EQ(ends, openings);
}
INSTANTIATE_TEST_SUITE_P(AnyWay, StickerAlbumTest, testing::Values(1u, 2u, 3u, 4u));

using StickerWindowTest = StickerAlbumTest;

/// No template has so few places: the page stays blank, and one can go on.
TEST_F(StickerWindowTest, APageThatNobodyCanDrawIsBlank) {
    // Leaves the second page two pictures in place of six. This is done before the window opens,
    // since the window reads its pages from the library item.
    Event().LibItem()->event.pages[1].stickers = {7, 8};
    StickerAlbumWindow& window = Open();
    Tap(*window.Owner().FindDescendant("Right"));
    Settle(window);
    EXPECT_FALSE(window.Owner().FindInChildren<StickerPage>());
    EXPECT_FALSE(window.FirstStickerToClaim());
    // Taking the list also clears the expected fault away; a second one would mean that the page
    // was tried again.
    EXPECT_EQ(TakeFaults().size(), 1u) << "the log tells which templates there are";
    Tap(*window.Owner().FindDescendant("Left"));
    Settle(window);
    EXPECT_TRUE(window.Owner().FindInChildren<StickerPage>());
}

TEST_F(StickerWindowTest, TheNextFreePictureTakesItsTimeAndAClockThatWasAheadAddsNone) {
    const int now = static_cast<int>(IGameClock::Get().Now());
    // The 240 of timeToNewSticker are minutes, so the pause is 14400 seconds.
    constexpr int PAUSE = 240 * 60;
    // Never given is due, a minute ago is not, and exactly one pause ago is due again. A time in
    // the future counts as due too, so a player who set the clock back does not wait for it to
    // catch up.
    for (const auto& [last, isDue] :
         {std::pair{0, true}, {now - 60, false}, {now - PAUSE, true}, {now + PAUSE, true}}) {
        player->GetData().stickerAlbumEventItem.lastFreeStickerTime = last;
        EXPECT_EQ(Event().CanGiveSticker(StickerType::Free), isDue) << last - now;
    }
}

TEST_F(StickerWindowTest, OnlyAFilmThatWasSeenGivesAPicture) {
    // The ads are started again because the story with their settings was loaded after the player
    // had been set up.
    player->Ads->Dispose();
    player->Ads->Init();
    player->Ads->SwitcherState = Ads::SkipAds;
    ASSERT_TRUE(WaitFor([this] { return player->Ads->CanShowAdsNow(EAdsPlace::StickerAlbumWindow).IsAvailable(); }));
    EventAnswers::Give();
    StickerAlbumWindow& window = Open();
    const Platform::SceneObject& film = *window.Owner().FindDescendant("Film");
    ASSERT_TRUE(film.IsActiveInHierarchy());
    Tap(film);
    Run(2);
    // The film was broken off, so nothing is given.
    EXPECT_EQ(Event().UnclaimedAndClaimedCount(), 0);
    player->Ads->SwitcherState = Ads::AlwaysSuccess;
    // The same button is tapped again without reopening the window, which works just if the failed
    // film released it.
    Tap(film);
    Run(2);
    EXPECT_EQ(Event().UnclaimedAndClaimedCount(), 1) << "the window was not left locked";
    EXPECT_FALSE(film.IsActiveInHierarchy());
    EventAnswers::TakeBack();
}

} // namespace Quillmont::Game
