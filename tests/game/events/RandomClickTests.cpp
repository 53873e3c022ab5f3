/*
 * Throws long rows of random actions at the event windows and then checks that the game is still
 * in order. DoSomething picks one action and lets some frames run, Open and TapSomething do the
 * bulk of the work, and EndAll clears the screen so that the final comparison is made at rest. The
 * choices come from one generator seeded with the test parameter, and callbacks, gems and open
 * windows are accounted for in the end.
 */
#include "base/Random.h"
#include "game/events/Drag.h"
#include "game/events/EventsFixture.h"
#include "game/events/StickerAlbumWindow.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/shell/windows/EventWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/device/Screen.h"
#include <array>

namespace Quillmont::Game {
namespace {

/// Bees in levels, and furniture for tokens with the short pass that it belongs to.
constexpr std::string_view ALL_OTHERS = R"({
    "bundle":[{"id":11,"title":"event-bees"},{"id":12,"title":"event-decor"},{"id":13,"title":"event-decor-winter"},
        {"id":14,"title":"pass-ui"},{"id":15,"title":"pass-winter"}],
    "bank":[{"id":1},{"id":2,"type":32,"price":1,"cdShop":600,"drop":[{"id":14,"data":{"bpTokenMultiplier":[{"multiplier":2,"count":30}]}}]}],
    "decorSkins":[{"id":1,"bundleId":12,"systemId":"Var_1"},{"id":2,"bundleId":12,"systemId":"Var_2"},{"id":3,"bundleId":12,"systemId":"Var_3"}],
    "battlepass":[{"id":2,"uiBundle":14,"artBundle":15,"priceUnlock":1,"rewardsByStep":[{"price":10},{"price":10}],
        "battlepassData":{"type":"short","durationInDays":7,"begin":{"day":1,"month":1},"end":{"day":31,"month":12}}}],
    "event":[{"id":8,"title":"Bees","uiBundle":11,"artBundle":11,"event":{"type":"megaBoost","duration":90000,"iteration":90000,"scoreToLaunch":9}},
        {"id":9,"title":"Furniture","uiBundle":12,"artBundle":13,"event":{"type":"battlePassDecorEvent","battlePassType":2,
            "decors":[{"decorSkins":1},{"decorSkins":2},{"decorSkins":3}]},
            "arrayDrop":[{"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":7}]}}]}]}]})";

} // namespace

/// Somebody who opens what there is of events, taps anywhere, lets films fail and time run out. Windows are killed
/// under his finger, the clock leaps, the connection breaks. In the end he has what he had and what was reported, and
/// nothing is locked.
class RandomClickTest : public EventsTest, public testing::WithParamInterface<int> {
protected:
    RandomClickTest() : EventsTest(ALL_OTHERS) {
        // Both events of the added story must be ready before the first action, or opening their
        // windows would test nothing.
        for (const EventType type : {EventType::MegaBoost, EventType::BattlePassDecor})
            EXPECT_TRUE(WaitFor([this, type] { return player->Events->GetEventController(type)->IsReadyToShow(); }));
    }

    // From 0 to count - 1. Results are used as indexes, so the upper bound has to stay excluded,
    // and count must be at least 1.
    int Any(int count) { return _random.Range(0, count); }

    void Open() {
        const bool waits = Any(2) == 0;
        const int what = Any(9);
        const Base::Action<> onClose = Bind(this, [this] { ++closed; });
        // The last choice, 8, takes no closing callback. It is left out here, otherwise closed
        // could never catch up with opened.
        opened += what < 8 ? 1 : 0;
        switch (what) {
        case 0:
            OpenMysteryCaseWindow(EMysteryCaseState::StartWindow, onClose, waits);
            break;
        case 1:
            OpenCollectionWindow(onClose, waits);
            break;
        case 2:
            OpenGachaEventWindow(onClose, waits);
            break;
        case 3:
            // Tries to give a picture first, so that the album has something to drag.
            player->Events->StickerAlbumEvent().TryGiveSticker(StickerType::Ads, nullptr, true);
            OpenStickerAlbumWindow(onClose, waits);
            break;
        case 4:
            OpenDailyBonusWindow("manual", onClose, waits);
            break;
        case 5:
            OpenGachaTimeEndWindow(onClose, waits);
            break;
        case 6:
            OpenMegaBoostWindow(Any(2) == 0, onClose, waits);
            break;
        case 7:
            OpenBattlePassDecorWindow(onClose, waits);
            break;
        default:
            OpenBattlePassDecorMultiplierBuyWindow(waits);
        }
    }
    /// Not always where it belongs.
    void DragSticker() {
        const auto* album = StickerAlbumWindow::CurrentInstance();
        // Without an album, or without a picture waiting in it, the turn is spent on a tap.
        if (!album || !album->StickerSlot().IsActiveInHierarchy()) return TapSomething();
        const Platform::SceneObject* place = album->FirstStickerToClaim();
        // Three drags out of four go to the right place if there is one; the others are dropped on
        // the album itself.
        Drag(album->StickerSlot(), place && Any(4) > 0 ? *place : album->Owner());
    }
    /// One that can be seen, wherever that may be.
    void TapSomething() {
        // Collects the visible buttons of layers 2 and 3. "Close" gets in just once in four times,
        // so windows live long enough for something to happen in them.
        std::vector<Ui::BaseButton*> buttons;
        for (const int layer : {2, 3})
            for (Ui::BaseButton* button :
                 layers[static_cast<std::size_t>(layer)]->Owner().FindAllInChildren<Ui::BaseButton>())
                if (button->Owner().IsActiveInHierarchy() && (button->Owner().Name() != "Close" || Any(4) == 0))
                    buttons.push_back(button);
        // One turn in six, and each one without a button, hits a bare point instead. It lies at 0
        // to 99 hundredths of either side, so it stays within the screen.
        if (buttons.empty() || Any(6) == 0) {
            const Platform::Vec2 size = Platform::Screen::Size();
            const Platform::Vec2 place{size.x * static_cast<float>(Any(100)) / 100,
                                       size.y * static_cast<float>(Any(100)) / 100};
            // Down and Up get a frame each, so that they arrive as two separate events.
            for (const auto kind : {Platform::InputEvent::EKind::Down, Platform::InputEvent::EKind::Up}) {
                Platform::Input::Report({.kind = kind, .position = place});
                Frames(1, 0.02f);
            }
            return;
        }
        Tap(buttons[static_cast<std::size_t>(Any(static_cast<int>(buttons.size())))]->Owner());
    }
    void DoSomething() {
        constexpr int LASTS = 90'000, OVER = 4; // each event, and the pause after it
        // One number out of 50 chooses, and the branches are tried from top to bottom, so their
        // order counts. From 17 to 21 a window is opened if fewer than three are open; 19 with
        // three open becomes a tap, like everything from 22 on.
        const int what = Any(50);
        // Once this event is over, a 4 leaps ahead at once; before that it does so one time in
        // three. A 4 that does not leap ends up in the branch for the connection.
        const bool isOver = !player->Events->MysteryCaseEvent().IsReadyToShow();
        if (what == 0) clock->now += 3600;
        else if (what == OVER && (isOver || Any(3) == 0)) clock->now += LASTS;
        else if (what == 1) windows->CloseCurrent(true);
        else if (what < 4) PressBack();
        else if (what == 5)
            player->Ads->SwitcherState =
                std::array{Ads::SkipAds, Ads::AlwaysSuccess, Ads::NoAds}[static_cast<std::size_t>(Any(3))];
        else if (what < 8)
            Platform::Reachability::SetForced(Any(8) == 0 ? Platform::EReachability::None
                                                          : Platform::EReachability::Local);
        else if (what < 14) DragSticker();
        else if (what == 14)
            player->Events->CollectionEvent().SetCollected(player->Events->CollectionEvent().Collected() + Any(20));
        else if (what == 15) player->Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, 9);
        else if (what == 16)
            Platform::Screen::SetSize(Any(2) == 0 ? Platform::Vec2{1080, 2340} : Platform::Vec2{1920, 1080});
        else if (what < 22 && windows->OpenedWindowsAmount() < 3) Open();
        else TapSomething();
        // A third of the pauses have up to 59 steps of 0.05, almost 3 seconds; the rest have up to
        // 11. Zero is possible too, so the next action may come before an animation has moved.
        Run(0.05f * static_cast<float>(Any(Any(3) == 0 ? 60 : 12)));
    }
    void EndAll() {
        // Gives up after 200 rounds, and the checks of the test then report what is still open.
        for (int i = 0; i < 200 && (windows->HasOpenedWindows() || hud->HasActiveOverlays()); ++i) {
            TapRewards();
            PressBack();
            Run(0.3f);
            // Every fourth round closes by force, for windows that do not answer to Back, such as
            // those waiting for a decision.
            if (i % 4 == 3) windows->CloseCurrent(true);
            Run(0.7f);
        }
    }

    int opened = 0, closed = 0;

private:
    // A seed that fails can be run again with the same choices.
    Base::Random _random{static_cast<std::uint64_t>(GetParam())};
};

TEST_P(RandomClickTest, LeavesNothingLockedAndTheWalletAsReported) {
    player->Money->ChangeMoneyDatas(CurrencyLibrary::HARD_ID, 300);
    player->Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, 40);
    // The count starts after the gifts, which no window has reported and which would otherwise
    // look like a difference.
    start = Gems();
    reported = 0;
    for (int i = 0; i < 250; ++i) DoSomething();
    EndAll();
    // Gems of a case run that was broken off may still be owed. They are taken before the wallet
    // is compared.
    player->Events->MysteryCaseEvent().TakeUnclaimedRewards();
    Run(3);
    EXPECT_FALSE(windows->HasOpenedWindows());
    EXPECT_FALSE(hud->HasActiveOverlays());
    // Each window opened with a callback must have called it, also when it was closed by force; a
    // second call would break the balance as well.
    EXPECT_EQ(closed, opened);
    EXPECT_EQ(Gems(), start + reported);
    EXPECT_EQ(player->Money->GetFakeCurrencyCount(CurrencyLibrary::HARD_ID), Gems());

    // An open window proves more than an empty list: a forgotten lock or a stuck queue would keep
    // this one from reaching the state Open.
    Ui::Window& next = *OpenInternetAlertWindow(nullptr, true); // it is kept from nothing
    Run(2);
    EXPECT_EQ(next.State(), Ui::BaseWindow::WindowState::Open);
    PressBack();
    Run(2);
    EXPECT_FALSE(windows->HasOpenedWindows());
}

// The end of the range is excluded, so the seeds are 1 to 8.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomClickTest, testing::Range(1, 9));

} // namespace Quillmont::Game
