#include "base/Random.h"
#include "game/events/EventsFixture.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/shell/windows/EventWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game {

/// Somebody who opens what there is of events, taps anywhere, lets films fail and time run out. Windows are killed
/// under his finger, the clock leaps. In the end he has what he had and what was reported, and nothing is locked.
class RandomClickTest : public EventsTest, public testing::WithParamInterface<int> {
protected:
    int Any(int count) { return _random.Range(0, count); }

    void Open() {
        ++opened;
        const Base::Action<> onClose = Bind(this, [this] { ++closed; });
        const bool waits = Any(2) == 0;
        switch (Any(5)) {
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
            player->Events->StickerAlbumEvent().TryGiveSticker(StickerType::Ads, nullptr, true);
            OpenStickerAlbumWindow(onClose, waits);
            break;
        default:
            OpenDailyBonusWindow("manual", onClose, waits);
        }
    }
    /// One that can be seen, wherever that may be.
    void TapSomething() {
        std::vector<Ui::BaseButton*> buttons;
        for (const int layer : {2, 3})
            for (Ui::BaseButton* button :
                 layers[static_cast<std::size_t>(layer)]->Owner().FindAllInChildren<Ui::BaseButton>())
                if (button->Owner().IsActiveInHierarchy()) buttons.push_back(button);
        if (buttons.empty() || Any(6) == 0) {
            const Platform::Vec2 size = Platform::Screen::Size();
            const Platform::Vec2 place{size.x * static_cast<float>(Any(100)) / 100,
                                       size.y * static_cast<float>(Any(100)) / 100};
            for (const auto kind : {Platform::InputEvent::EKind::Down, Platform::InputEvent::EKind::Up}) {
                Platform::Input::Report({.kind = kind, .position = place});
                Frames(1, 0.02f);
            }
            return;
        }
        Tap(buttons[static_cast<std::size_t>(Any(static_cast<int>(buttons.size())))]->Owner());
    }
    void DoSomething() {
        const int what = Any(40);
        if (what == 0) clock->now += Any(2) == 0 ? 3600 : DAY;
        else if (what == 1) windows->CloseCurrent(true);
        else if (what < 4) PressBack();
        else if (what < 6) player->Ads->SwitcherState = Any(2) == 0 ? Ads::SkipAds : Ads::AlwaysSuccess;
        else if (what == 6)
            player->Events->CollectionEvent().SetCollected(player->Events->CollectionEvent().Collected() + Any(20));
        else if (what == 7)
            Platform::Screen::SetSize(Any(2) == 0 ? Platform::Vec2{1080, 2340} : Platform::Vec2{1920, 1080});
        else if (what < 12 && windows->OpenedWindowsAmount() < 3) Open();
        else TapSomething();
        Run(0.05f * static_cast<float>(Any(Any(4) == 0 ? 60 : 8)));
    }
    void EndAll() {
        for (int i = 0; i < 200 && (windows->HasOpenedWindows() || hud->HasActiveOverlays()); ++i) {
            TapRewards();
            PressBack();
            Run(0.3f);
            if (i % 4 == 3) windows->CloseCurrent(true);
            Run(0.7f);
        }
    }

    int opened = 0, closed = 0;

private:
    Base::Random _random{static_cast<std::uint64_t>(GetParam())};
};

TEST_P(RandomClickTest, LeavesNothingLockedAndTheWalletAsReported) {
    player->Money->ChangeMoneyDatas(CurrencyLibrary::HARD_ID, 300);
    player->Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, 40);
    start = Gems();
    reported = 0;
    for (int i = 0; i < 250; ++i) DoSomething();
    EndAll();
    player->Events->MysteryCaseEvent().TakeUnclaimedRewards();
    Run(3);
    EXPECT_FALSE(windows->HasOpenedWindows());
    EXPECT_FALSE(hud->HasActiveOverlays());
    EXPECT_EQ(closed, opened);
    EXPECT_EQ(Gems(), start + reported);
    EXPECT_EQ(player->Money->GetFakeCurrencyCount(CurrencyLibrary::HARD_ID), Gems());

    Ui::Window& next = *OpenInternetAlertWindow(nullptr, true); // it is kept from nothing
    Run(2);
    EXPECT_EQ(next.State(), Ui::BaseWindow::WindowState::Open);
    PressBack();
    Run(2);
    EXPECT_FALSE(windows->HasOpenedWindows());
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomClickTest, testing::Range(1, 9));

} // namespace Quillmont::Game
