/*
 * Checks what the end of a level pays and shows: the win overlay with its ad roulette, the window
 * for a player without turns, and the money box. The fixture writes its own settings into the
 * small story, so rates and ads are known to the tests. Gains are worked out from a level,
 * credited at once and then handed to the overlay, which may raise them through a film or a win
 * streak. Tests hurry or press the overlay at awkward moments and then compare the balance, the
 * counters and the number of callbacks.
 */
#include "base/Random.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/ending/LevelEndWindow.h"
#include "game/ui/ending/LevelWinOverlay.h"
#include "game/ui/ending/MoneyBoxOverlays.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Base::Bind;

class LevelEndingTest : public HudTest {
protected:
    LevelEndingTest() { LoadLibraries(1.5f); }
    // Reloads the story with extra settings; lowestRate becomes the third rate of the roulette.
    // The HUD is already running when the constructor calls this, so whatever has read the library
    // before must be started again to see the change.
    void LoadLibraries(float lowestRate) {
        std::string text = SMALL_STORY;
        const std::string client = R"("client":{)";
        // Goes in directly behind the opening brace of the client block, which is why the inserted
        // text ends with a comma.
        text.insert(text.find(client) + client.size(),
                    R"("winStreak":{"enabled":true,"minLevel":1,"hasSoftFactor":true},"moneyBoxCrystallsForLevel":10,
                       "admob":{"adUnitIdRewarded":"r"},"yandexmobile":{"adUnitIdRewarded":"r"},
                       "levelWinAdvReward":{"first":3,"second":2,"third":)" +
                        Base::ToText(lowestRate) + "},");
        // Position 1 is just inside the outermost brace, so this text needs a comma at its end,
        // too.
        text.insert(1, R"("advTargeting":[{"id":1,"type":31,"maxViewCount":99,"order":1}],)");
        libraries.Load(text);
    }
    // The same drop for each hardness, so that differences in the gains come from the hardness
    // alone.
    static LevelLibItem Level(ELevelHardness hardness) {
        LevelLibItem level;
        level.id = 5;
        level.hardness = hardness;
        for (const DropItem& item :
             {DropItem::Money(1, 50), DropItem::Money(2, 4), DropItem::Money(6, 2), DropItem::Boost(3, 1)})
            level.drop.push_back(item.ConvertToDropData());
        return level;
    }
    void WinInARow(int levels) {
        for (int i = 0; i < levels; ++i) player->WinStreak->LevelWin();
    }
};

TEST_F(LevelEndingTest, HardLevelsMultiplyCoinsAndBonusLevelsPayWhatWasHarvested) {
    struct Case {
        ELevelHardness hardness;
        int soft, hard;
    };
    // Every level drops 50 coins and 4 gems, and 12 more gems are passed in. Hard triples the
    // coins to 150, and 4 + 12 makes 16 gems. Only the bonus level adds the 43 harvested: 4 + 12 +
    // 43 = 59.
    for (const auto& [hardness, soft, hard] : {Case{ELevelHardness::Easy, 50, 16}, Case{ELevelHardness::Hard, 150, 16},
                                               Case{ELevelHardness::Medium, 20, 16}, // it names an amount of its own
                                               Case{ELevelHardness::BonusLevel, 50, 59}}) {
        const LevelWinGains gains = LevelWinGains::Of(Level(hardness), 12, 43);
        EXPECT_EQ(gains.soft, soft) << static_cast<int>(hardness);
        EXPECT_EQ(gains.hard, hard) << static_cast<int>(hardness);
        // Money of kind 6 is counted apart from coins and gems.
        EXPECT_EQ(gains.hub, 2);
        EXPECT_EQ(gains.others, Drops(Drops::Items{DropItem::Boost(3, 1)}));
    }
}

/// Whatever is tapped, watched and when: all of it is paid, once, and the counters show it in the end.
TEST_F(LevelEndingTest, AWinIsPaidOnce) {
    hud->SwitchToLevel(false);
    for (std::uint64_t seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE(seed);
        Base::Random random(seed);
        const auto chance = [&] { return random.Range(0, 2) == 1; };
        // A turn spent and a loss break the streak of the round before, so that each seed starts
        // its own.
        player->WinStreak->OnTurnSpend();
        player->WinStreak->LevelLose();
        player->WinStreak->StartPlayLevel();
        WinInARow(random.Range(1, 6));
        const int softBefore = player->Money->GetSoftCount(), hardBefore = player->Money->GetHardCount();

        LevelWinOverlay::Win win;
        win.gains =
            LevelWinGains::Of(Level(chance() ? ELevelHardness::Hard : ELevelHardness::Easy), random.Range(0, 20), 0);
        win.canShowAds = chance();
        // Credited before the overlay exists, so the player would keep the win even if the overlay
        // were never seen.
        win.gains.Credit();
        int soft = win.gains.soft, ends = 0;
        EXPECT_EQ(player->Money->GetSoftCount(), softBefore + soft) << "at once";
        auto& overlay = hud->ShowOverlay<LevelWinOverlay>(win, Bind(this, [&] { ++ends; }));
        if (win.canShowAds && chance()) {
            // Between 0 and 3.9 seconds, so the film may succeed at any stage of the overlay.
            Run(0.1f * static_cast<float>(random.Range(0, 40)));
            // Read directly before the film succeeds, with no frame between, as the roulette may
            // still be turning. This amount replaces the plain gain and is not added to it.
            soft = overlay.Owner().FindInChildren<AdvRoulette>(true)->Reward();
            overlay.OnMiniGameAdsShowedSuccess();
        }
        for (int i = 0; i < 400 && ends == 0; ++i) {
            // Uneven pauses let the taps fall into different phases of the animation.
            Run(0.05f * static_cast<float>(random.Range(1, 12)));
            if (overlay.IsShown()) overlay.OnHideTriggered();
        }
        Run(1);
        // A streak can double the coins: a hard level without a film then pays 300 instead of 150.
        // Gems are not doubled.
        const bool isDoubled = player->WinStreak->NeedAddFactorDrop();
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(player->Money->GetSoftCount(), softBefore + soft * (isDoubled ? 2 : 1));
        EXPECT_EQ(player->Money->GetHardCount(), hardBefore + win.gains.hard);
        EXPECT_EQ(player->Money->GetFakeSoftCount(), player->Money->GetSoftCount());
        EXPECT_EQ(player->Money->GetFakeHardCount(), player->Money->GetHardCount());
        EXPECT_FALSE(hud->HasActiveOverlays());
    }
}

/// The answer comes when it likes: who taps meanwhile loses nothing.
TEST_F(LevelEndingTest, NothingHappensBetweenThePressForAFilmAndItsAnswer) {
    using Ads = GameAdsController::AdsSwitcherStateType;
    // Fixes the answer about the network, so that it does not depend on the machine.
    Reachability::SetForced(EReachability::Local);
    player->Ads->Dispose();
    player->Ads->Init(); // with the library of this test
    player->Ads->SwitcherState = Ads::AlwaysSuccess;
    ASSERT_TRUE(WaitFor([this] { return player->Ads->CanShowAdsNow(EAdsPlace::WinMiniGame).IsAvailable(); }));
    // One win leaves the coins as they are and five in a row double them. With the film skipped,
    // the plain 50 coins count, doubled to 100.
    for (const auto& [ads, winsInARow] :
         {std::pair{Ads::AlwaysSuccess, 1}, {Ads::AlwaysSuccess, 5}, {Ads::SkipAds, 5}}) {
        player->Ads->SwitcherState = ads;
        player->WinStreak->OnTurnSpend();
        player->WinStreak->LevelLose();
        player->WinStreak->StartPlayLevel();
        WinInARow(winsInARow);
        LevelWinOverlay::Win win{.gains = LevelWinGains::Of(Level(ELevelHardness::Easy), 0, 0), .canShowAds = true};
        const int before = player->Money->GetSoftCount();
        win.gains.Credit();
        int ends = 0;
        auto& overlay = hud->ShowOverlay<LevelWinOverlay>(win, Bind(this, [&] { ++ends; }));
        Run(3);
        const AdvRoulette& roulette = *overlay.Owner().FindInChildren<AdvRoulette>(true);
        // Read before the button is pressed: this is the reward the player was promised, and later
        // taps must not change it.
        const int more = roulette.Reward();
        const SceneObject& film = *overlay.Owner().FindDescendant("Film");
        film.Get<Button>().clicked.Raise();
        // Taps that come before the film has answered. They must neither end the overlay nor cost
        // the promised reward.
        for (int i = 0; i < 3; ++i) overlay.OnHideTriggered();
        Run(0.1f);
        EXPECT_FALSE(film.IsActive()) << "there is no other film yet";
        for (int i = 0; i < 400 && ends == 0; ++i) {
            Run(0.1f);
            if (overlay.IsShown()) overlay.OnHideTriggered();
        }
        Run(1);
        const int soft = (ads == Ads::SkipAds ? win.gains.soft : more) * (winsInARow == 5 ? 2 : 1);
        EXPECT_EQ(player->Money->GetSoftCount(), before + soft);
        EXPECT_EQ(player->Money->GetFakeSoftCount(), before + soft);
    }
    // The forced state is static and would otherwise carry over into later tests.
    Reachability::SetForced(std::nullopt);
}

TEST_F(LevelEndingTest, ARouletteThatCouldTakeSomethingAwayStaysAway) {
    // A lowest rate of 0 could leave less than was won, so the roulette must be hidden. With 1 the
    // worst result keeps the gain, and it may show.
    for (const float lowestRate : {0.0f, 1.0f}) {
        LoadLibraries(lowestRate);
        auto& overlay =
            hud->ShowOverlay<LevelWinOverlay>(LevelWinOverlay::Win{.gains = {}, .canShowAds = true}, nullptr);
        EXPECT_EQ(overlay.Owner().FindInChildren<AdvRoulette>(true)->Owner().IsActive(), lowestRate >= 1);
        overlay.Dispose();
        // A new HUD for each rate, so that nothing of the previous overlay is used again.
        EndHud();
        StartHud();
    }
}

TEST_F(LevelEndingTest, WhoHasNoTurnsLeftBuysSomeOrSeesWhatIsLost) {
    player->Money->ChangeMoneyDatas(2, 30);
    player->Lives->ReserveLife();
    std::vector<std::vector<int>> answers;
    // Opens the window and waits until it has come. The result is empty if no window is there.
    const auto open = [&] {
        OpenOutOfTurnsWindow(1, Bind(this, [&](std::vector<int> boosts) { answers.push_back(std::move(boosts)); }),
                             false);
        Run(1);
        return LevelEndWindow::CurrentInstance.TryGet();
    };
    using enum LevelEndWindow::LevelEndWindowState;
    LevelEndWindow* window = open();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->CurrentState(), BuyTurns);
    // The first close gives no answer yet: it only moves on to the view of what would be lost. The
    // second one is the refusal.
    window->OnCloseTriggered();
    EXPECT_EQ(window->CurrentState(), LoseStuff);
    Run(1);
    EXPECT_TRUE(answers.empty());
    window->OnCloseTriggered();
    // One answer, and it holds no boosts.
    EXPECT_EQ(answers, (std::vector<std::vector<int>>{{}}));
    // Answering does not close the window; whoever opened it has to ask for that.
    window->CloseAsSoonAsPossible();
    Run(1);
    EXPECT_FALSE(LevelEndWindow::CurrentInstance);

    window = open();
    const int before = player->Money->GetHardCount();
    // Pressed twice in the same frame, yet the 12 gems may be taken only once.
    for (int press = 0; press < 2; ++press) window->Owner().FindDescendant("Buy")->Get<Button>().clicked.Raise();
    Run(2);
    EXPECT_EQ(answers.back(), std::vector{BoostLibrary::ID_EXTRA_MOVES});
    // The refusal from before and this purchase, with nothing added by the second press.
    EXPECT_EQ(answers.size(), 2u);
    EXPECT_EQ(player->Money->GetHardCount(), before - 12);
    EXPECT_EQ(player->Money->GetFakeHardCount(), before - 12);
    window->CloseAsSoonAsPossible();
    Run(1);
}

// Offers and box in one object, so the test can publish it and also read and set its content
// directly.
class SmallMoneyBox final : public IMoneyBox, public IHomeOffers {
public:
    int collected = 0;
    int CollectedCoinCount() const override { return collected; }
    int MinCurrency() const override { return 50; }
    int MaxCurrency() const override { return 100; }
    // Adds without a limit, so it is the caller who must stop at the maximum. A full 10 added to
    // 95 would show up as 105.
    void AddCollectedCoinCount(int count) override { collected += count; }
    void SetPrevCollectedCoinCount(int) override {}
    // The interface is const but hands out a box that can be changed, hence the cast.
    IMoneyBox* MoneyBox() const override { return const_cast<SmallMoneyBox*>(this); }
};

/// It goes by itself; a tap only hurries it.
TEST_F(LevelEndingTest, AMoneyBoxFillsUpToItsBrim) {
    const auto box = std::make_shared<SmallMoneyBox>();
    IHomeOffers::Set(box);
    struct Case {
        int before;
        std::string shown, more;
        int after;
    };
    const std::string full = LocaleLibrary::Text("panels.moneyBox.fullLabel");
    // A level brings 10. From 10 the box goes to 20; from 95 only 5 still fit below the maximum of
    // 100; a full box gets nothing, but still shows its overlay.
    for (const auto& [before, shown, more, after] :
         {Case{10, "20", "+ 10", 20}, Case{95, full, "+ 5", 100}, Case{100, full, "+ 0", 100}})
        for (const bool isTapped : {false, true}) {
            SCOPED_TRACE(before);
            box->collected = before;
            int ends = 0;
            auto& overlay = hud->ShowOverlay<MoneyBoxLevelOverlay>(Bind(this, [&] { ++ends; }));
            Run(0.5f);
            const auto text = [&](const char* name) {
                return overlay.Owner().FindDescendant(name)->FindInChildren<Label>(true)->Text();
            };
            EXPECT_EQ(text("Plate"), shown);
            EXPECT_EQ(text("More"), more);
            if (isTapped) overlay.OnHideTriggered();
            // With the tap, the overlay is done 1.7 seconds after it was shown. Without it, it is
            // still there after 2.5 seconds and ends by itself within the next two.
            Run(isTapped ? 1.2f : 2);
            EXPECT_EQ(ends, isTapped ? 1 : 0);
            Run(2);
            EXPECT_EQ(ends, 1);
            // Hurrying changes only the time, never the amount.
            EXPECT_EQ(box->collected, after);
            EXPECT_FALSE(hud->HasActiveOverlays());
        }
    // The offers are static, so they are withdrawn before the next test.
    IHomeOffers::Set(nullptr);
}

} // namespace
} // namespace Quillmont::Game
