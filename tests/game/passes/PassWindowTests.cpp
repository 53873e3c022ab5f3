/*
 * Plays the battle pass window with bundles from the shipped folder and holds the player's money
 * against what the pass says was taken. The test parameter does two things: it seeds the random
 * touches, and its parity picks the library, odd for a path with one reward a stage, even for a
 * free and a paid one on every stage. The fixture makes an active pass from a save record and
 * moves its time by hand through Update; tests then add tickets, open the window and tap. `opened`
 * and `closed` show whether each opening was answered. A second fixture builds on the first to
 * watch earned tickets fly on the home screen.
 */
#include "base/Random.h"
#include "game/passes/BattlePassWindow.h"
#include "game/passes/LevelPasses.h"
#include "game/passes/PassGame.h"
#include "game/passes/PassSideItems.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/passes/BattlePassKinds.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/IWindowGame.h"
#include "game/shell/windows/PassWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/hud/ISideItems.h"
#include "platform/device/Screen.h"
#include "platform/driver/Driver.h"
#include "platform/net/Reachability.h"
#include "platform/ui/EventSystem.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// Stages with coins, hearts or boxes; the second kind has one reward on each.
std::string Coins(int count, int crystals = 0) {
    // One currency entry. Coins(14, 2) lists two of them, 14 of currency 1 and 2 of currency 2,
    // while without crystals the second entry is left out altogether.
    const auto money = [](int id, int amount) {
        return R"({"currencyID":)" + std::to_string(id) + R"(,"count":)" + std::to_string(amount) + "}";
    };
    return R"([{"id":1,"data":{"currency":[)" + money(1, count) + (crystals ? "," + money(2, crystals) : "") + "]}}]";
}

std::string Library(bool isPath) {
    constexpr int STAGES = 24;
    std::string stages;
    for (int i = 0; i < STAGES; ++i) {
        // On a path the odd stages have no free reward and the even ones no paid reward: stage 0
        // gives 10 coins free, stage 1 only 101 paid. Every fifth free reward adds 2 crystals, so
        // stage 4 gives 14 coins and 2 crystals.
        const std::string free = isPath && i % 2 ? "[]" : Coins(10 + i, i % 5 == 4 ? 2 : 0);
        const std::string paid = isPath && i % 2 == 0 ? "[]" : Coins(100 + i, i % 7 == 6 ? 3 : 0);
        stages += (i ? R"(,{"price":10,"free":)" : R"({"price":10,"free":)") + free + R"(,"paid":)" + paid + "}";
    }
    std::string text = SMALL_STORY;
    // Drops the closing brace of the small story so that more libraries can follow inside the same
    // object; the last string closes it again.
    text.pop_back();
    return text + R"(,"bundle":[{"id":901,"title":"pass-ui"},{"id":902,"title":"pass-harvest"}],
        "bank":[{"id":900,"title":"Golden pass"}],
        "battlepass":[{"id":1,"title":"Harvest","uiBundle":901,"artBundle":902,"priceUnlock":900,
        "firstColor":"#1f6a58","battlepassData":{"type":"base","durationInDays":28},
        "mainPrize":[{"ticketPrices":30,"drop":)" +
           Coins(1000) + R"(}],"rewardsByStep":[)" + stages + "]}]}";
}

class ShippedBundles final : public IBundles {
    void Open(const Core::BundleLibItem& item, Base::Action<BundleRef> onDone) const override {
        onDone(Bundle::Open(Files::ShippedFolder() + "/bundles/" + item.title + ".bundle"));
    }
};

class PassNames final : public IWindowGame {
    PassWindows WindowsOf(const BattlePass* pass) const override {
        return {pass->KindNames().WindowName, pass->KindNames().BuyWindowName, pass->WindowTemplate()};
    }
};

class PassWindowTest : public HudTest, public testing::WithParamInterface<int> {
protected:
    PassWindowTest() {
        // The event system has to exist before the HUD starts, so the one begun by the base
        // fixture is ended and started anew.
        Reachability::SetForced(EReachability::Local);
        SceneObject::Create("EventSystem").Add<EventSystem>();
        EndHud();
        StartHud();
        IBundles::Set(std::make_shared<ShippedBundles>());
        IPassGame::Set(std::make_shared<PassGame>());
        IWindowGame::Set(std::make_shared<PassNames>());
        libraries.Load(Library(GetParam() % 2));
        // Takes its item from the library, so it can be made only after the load above.
        pass = std::make_shared<RegularBattlePass>(BattlePassLibrary::Get().EnumerateItems().front());
        Save::BattlePassData& record = save.regularBattlePass.emplace();
        record.state = BattlePassState::Active;
        record.id = 1;
        // Lies after the 1'000'000 that Update gets below, so the pass is running; the test in
        // which time runs out goes to 3'000'000 to get past it.
        record.endStamp = 2'000'000;
        pass->Init(save);
        pass->LoadBundles([](bool isSuccess) { EXPECT_TRUE(isSuccess); });
        Run(0.5f);
        pass->Update(1'000'000);
    }
    ~PassWindowTest() override {
        // Windows are closed and given a moment while the interfaces are still there, and only
        // then are these taken away.
        windows->CloseAllWindows(true);
        Run(0.1f);
        IWindowGame::Set(nullptr);
        IPassGame::Set(nullptr);
        IBundles::Set(nullptr);
        Reachability::SetForced(std::nullopt);
    }

    void Open() {
        // Random steps call this again and again; `opened` must count only real openings, or it
        // could not be compared with `closed`.
        if (BattlePassWindow::CurrentInstance()) return;
        ++opened;
        OpenBattlePassWindow(
            pass, "test", "test", [this] { ++closed; }, true);
    }
    // Picks a point by whole percents of the screen as it is now, since the screen may have turned
    // since the last tap. The release is only reported; the caller's next Run lets it take effect.
    void TapAnywhere() {
        const Vec2 size = Screen::Size();
        const Vec2 point{random.Range(0, 100) * size.x / 100, random.Range(0, 100) * size.y / 100};
        Input::Report({.kind = InputEvent::EKind::Down, .position = point});
        Run(0.05f);
        Input::Report({.kind = InputEvent::EKind::Up, .position = point});
    }
    // What the player should have got, worked out from the pass and not from the purse: the worth
    // of each reward marked as taken, free and paid, plus the big prize. With stage 0 free and
    // stage 1 paid taken on a path that is 10 + 101 = 111 coins.
    int Earned(int currency) const {
        const auto worth = [currency](const Drops& drops) { return drops.GetMoneyDropByCurrencyId(currency).value; };
        int sum = 0;
        for (int stage = 0; stage <= pass->LastStage(); ++stage)
            for (const bool isFree : {true, false})
                if (const Drops drop = pass->GetDrop(stage, isFree); pass->CheckItemIsTaken(stage, isFree))
                    sum += worth(drop);
        // The big prize can be taken several times, so its worth is multiplied by the count.
        return sum + pass->TakenBigPrizes() * worth(pass->CurrentBigPrizeDrop());
    }

    Save::BattlePassSaveData save;
    std::shared_ptr<BattlePass> pass;
    // Seeded by the parameter, so a failing run repeats with the same touches.
    Base::Random random{static_cast<std::uint64_t>(GetParam())};
    int opened = 0, closed = 0;
};

TEST_P(PassWindowTest, WhateverIsTouchedThePlayerHasWhatWasTakenAndIsNeverStuck) {
    const int coins = player->Money->GetSoftCount(), crystals = player->Money->GetHardCount();
    for (int i = 0; i < 800; ++i) {
        Open();
        // Mostly taps; now and then the back button, a turn of the screen, some tickets or, while
        // the pass is not yet bought, its activation.
        const int act = random.Range(0, 40);
        if (act == 0) PressBack();
        else if (act == 1) Screen::SetSize(Screen::IsPortrait() ? Vec2{1920, 1080} : Vec2{1080, 2340});
        else if (act < 5) pass->IncreaseTicketCount(random.Range(0, 25));
        else if (act == 5 && !pass->IsPurchased()) pass->DebugActivate();
        else TapAnywhere();
        // From nothing to under a second or so, so that touches also land in the middle of
        // animations.
        Run(static_cast<float>(random.Range(0, 10)) * 0.1f);
    }
    // The bound turns a window that cannot be left into failed checks below instead of a test that
    // never ends.
    for (int i = 0; i < 200 && (hud->HasActiveOverlays() || windows->HasOpenedWindows()); ++i) {
        PressBack();
        Run(0.25f);
    }
    Run(4);
    EXPECT_FALSE(windows->HasOpenedWindows());
    EXPECT_FALSE(hud->HasActiveOverlays());
    EXPECT_TRUE(GameUIController::EventSystemActive());
    EXPECT_EQ(closed, opened);
    // Without this the two sums below would also agree as 0 and 0.
    EXPECT_GT(Earned(1), 0) << "nothing was taken at all";
    EXPECT_EQ(player->Money->GetSoftCount() - coins, Earned(1));
    EXPECT_EQ(player->Money->GetHardCount() - crystals, Earned(2));
}

TEST_P(PassWindowTest, NewStagesOpenAndThenItCanBeLeft) {
    // At ten tickets a stage this completes one stage and leaves five towards the next.
    constexpr int TICKETS = 15;
    pass->IncreaseTicketCount(TICKETS);
    Open();
    Run(1);
    const SceneObject& cross = *BattlePassWindow::CurrentInstance()->Owner().FindDescendant("Close");
    Run(9);
    EXPECT_FALSE(pass->HasNewLevel());
    Tap(cross);
    Run(1);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(pass->StartValue.CurrentTicketsCount, pass->CurrentTicketsCount()) << "the bar would fall back";
}

TEST_P(PassWindowTest, TheTrackIsStillThereWhenTheScreenTurns) {
    constexpr Vec2 UPRIGHT{1080, 1920}, WIDE{1920, 1080};
    Open();
    Run(1);
    const SceneObject& window = BattlePassWindow::CurrentInstance()->Owner();
    for (const Vec2 size : {UPRIGHT, WIDE, UPRIGHT}) {
        Screen::SetSize(size);
        Run(0.5f);
        EXPECT_FALSE(window.FindAllInChildren<BattlePassDropItem>().empty()) << "nothing is seen of it";
        Tap(*window.FindDescendant("More")); // to its end
        Run(1);
    }
}

TEST_P(PassWindowTest, TheBarShowsTheSameShareWhenTheScreenTurns) {
    pass->IncreaseTicketCount(5); // of the ten that the first stage costs
    Open();
    Run(4);
    const SceneObject& bar = *BattlePassWindow::CurrentInstance()->Owner().FindDescendant("Tickets");
    for (const Vec2 size : {Vec2{1080, 1920}, Vec2{1920, 1080}, Vec2{1080, 1920}}) {
        Screen::SetSize(size);
        Run(2);
        const float room = bar.FindDescendant("Room")->GetRect().Size().x;
        // Five of ten tickets fill half of the room, however wide the room is in this position of
        // the screen, give or take one unit.
        EXPECT_NEAR(bar.FindDescendant("Fill")->GetRect().Size().x, room / 2, 1);
    }
}

TEST_P(PassWindowTest, SingleRewardsAreTakenAsFastAsOneTaps) {
    constexpr int TICKETS = 60, SEEN = 2; // a path has so many free ones in view
    const int coins = player->Money->GetSoftCount();
    pass->IncreaseTicketCount(TICKETS);
    // Puts the window's last stage level with the current one, so that no newly opened stages come
    // between the taps, as they do in the test above.
    pass->SetLastWindowStage(pass->CurrentStage());
    Open();
    Run(2);
    int taken = 0;
    for (auto* item : BattlePassWindow::CurrentInstance()->Owner().FindAllInChildren<BattlePassDropItem>()) {
        const bool canTake = item->IsAvailable() && item->State() == BattlePassDropItem::BPDropState::SingleDrop;
        if (!canTake || taken == SEEN) continue;
        Tap(item->Owner());
        Run(0.1f);
        ++taken;
    }
    EXPECT_EQ(taken, SEEN);
    EXPECT_GT(Earned(1), 0);
    // Checked before the longer wait, so an overlay that comes up and goes away again would be
    // noticed.
    EXPECT_FALSE(hud->HasActiveOverlays());
    Run(1);
    EXPECT_EQ(player->Money->GetSoftCount() - coins, Earned(1));
    // After a second the fake count must have caught up with the real one.
    EXPECT_EQ(player->Money->GetFakeSoftCount(), player->Money->GetSoftCount());
}

TEST_P(PassWindowTest, WhenTheTimeIsOverItsOfferClosesAndWhatIsOwedComesAtOnce) {
    Open();
    Run(2);
    Tap(BattlePassWindow::CurrentInstance()->ActivationBpButton().Owner());
    Run(1);
    // Owed rewards are put in place before the time runs out, so that closing the window finds
    // them waiting.
    player->GetData().battlePass.pendingBattlePassDrops =
        Drops::CreateMoneyDrop(5, 0, 0, 0, 0).GetAllDropDatas(); // as its controller does it
    pass->Update(3'000'000);
    Run(1);
    Tap(*BattlePassWindow::CurrentInstance()->Owner().FindDescendant("Close"));
    Run(2);
    EXPECT_TRUE(windows->HasOpenedWindows()) << "nothing is handed out";
    // The opener is not called yet, because a window is still open for what is owed.
    EXPECT_EQ(closed, 0);
}

// Gives 1 to 6, the upper end being left out: three seeds for the path and three for two rewards
// on each stage.
INSTANTIATE_TEST_SUITE_P(Seeds, PassWindowTest, testing::Range(1, 7));

class PassesOnly final : public ISideItems {
    Kinds Left() const override { return {&BattlePassRegularSidePanelItem::StaticType()}; }
};

class TicketsTest : public PassWindowTest {
protected:
    TicketsTest() {
        // The HUD is ended before the list of side items changes and started after it, so that it
        // is built with the pass item alone.
        EndHud();
        ISideItems::Set(std::make_shared<PassesOnly>());
        StartHud();
        player->BattlePasses->Clear(); // its clock goes by another time
        player->BattlePasses->Regular = pass;
    }
    ~TicketsTest() override { ISideItems::Set(nullptr); }
    // Asks whether a touch would reach the button, not whether it is seen; below, the panel is
    // shown while this is still false.
    static bool CanPlay() { return Driver::FindTouchable("PlayButton"); }
};

TEST_P(TicketsTest, TheHomeIsThereWhileTheyFlyAndCanBeTouchedAfterwards) {
    constexpr int EARNED = 10;
    pass->EarnedTicketsCount = EARNED;
    bool haveLanded = false;
    LevelPasses().ShowEarnedTickets([&haveLanded] { haveLanded = true; });
    Run(1);
    // One second in, the tickets are still flying; five seconds in, they must have landed and the
    // earned count must be used up.
    EXPECT_FALSE(haveLanded);
    EXPECT_TRUE(IsShown(EHudPanel::LevelStart));
    EXPECT_FALSE(CanPlay());
    Run(4);
    EXPECT_TRUE(haveLanded);
    EXPECT_EQ(pass->EarnedTicketsCount, 0);
    hud->ShowMainUI(GameUIController::ScreenEnterType::NotEnter, true);
    Run(1);
    EXPECT_TRUE(CanPlay());
}

// An even parameter, so every stage has a free and a paid reward.
INSTANTIATE_TEST_SUITE_P(TwoLines, TicketsTest, testing::Values(2));

} // namespace
} // namespace Quillmont::Game
