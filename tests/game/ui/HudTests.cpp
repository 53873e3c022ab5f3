/*
 * Drives the HUD through rewards, payments, windows, quests and reminders, and checks both what is
 * shown and what the player owns. Money has two counts: the real one changes at once when a drop
 * or price is applied, while the fake one, which the counters show, follows as the flying parts
 * land. Most checks therefore apply something, run some frames and compare the two. A transaction
 * id links the player's account to the flight that settles it. At the end a seeded random test
 * mixes all these acts and expects the counts to agree and each callback to have been called once.
 */
#include "base/Random.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/meta/home/BuyDecorPanel.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/services/ads/AdCard.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/hud/Reminders.h"
#include "game/ui/quests/QuestWindow.h"
#include "game/ui/tutorials/TutorialOverlays.h"
#include "platform/AllocationCount.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include "platform/tween/Tween.h"
#include "platform/ui/EventSystem.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Base::Bind;
using EnterType = GameUIController::ScreenEnterType;

// Money of kind 1 is the soft currency, kind 2 the hard one.
Price CoinPrice(int coins) {
    Price price;
    price.moneyPriceItems = {PriceItem::Money(1, coins)};
    return price;
}

TEST_F(HudTest, CountersFollowWhatLandsPartByPart) {
    // A new player has no coins, so the counter starts from 100.
    player->Money->ChangeMoneyDatas(1, 100);
    const Drops reward(Drops::Items{DropItem::Money(1, 25), DropItem::Lives(1), DropItem::Boost(4, 2)});
    const int id = player->Drop->ApplyAnimatedDrop(reward);
    int ends = 0;
    drops->ShowHudDrop(reward, {{}}, id, {.countPerPart = 10}, Bind(this, [&] { ++ends; }));
    // The account holds all 25 new coins before any part has landed.
    EXPECT_EQ(player->Money->GetSoftCount(), 125);
    std::vector<int> seen;
    for (int i = 0; i < 60; ++i) {
        // One frame at a time, so that parts landing in different frames are seen as separate
        // steps.
        Run(0.05f);
        if (const int count = player->Money->GetFakeSoftCount(); seen.empty() || seen.back() != count)
            seen.push_back(count);
    }
    // At ten per part, 25 coins fly as 10, 10 and 5.
    EXPECT_EQ(seen, (std::vector{100, 110, 120, 125}));
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(player->Drop->OpenTransactions().empty());

    const int priceId = player->Price->PayAnimatedPrice(CoinPrice(12));
    // This callback raises the same counter as the drop's, so ends reaches 2 means that both were
    // answered once.
    prices->ApplyHudPrice(CoinPrice(12), {}, priceId, {.countPerPart = 5}, Bind(this, [&] { ++ends; }));
    // The price is paid already, but the counter has not moved yet.
    EXPECT_EQ(player->Money->GetFakeSoftCount(), 125);
    // No frame runs between this call and the checks: even an empty drop settles the 12 coins of
    // the price at once, and 125 becomes 113.
    player->Drop->ApplyAnimatedDrop({}); // whatever comes next, all that flies lands before it
    EXPECT_EQ(player->Money->GetFakeSoftCount(), 113);
    EXPECT_EQ(ends, 2);
}

TEST_F(HudTest, APartThatIsLostOnItsWayCounts) {
    const Drops reward(Drops::Items{DropItem::Money(2, 7)});
    const int id = player->Drop->ApplyAnimatedDrop(reward);
    const int before = player->Money->GetFakeHardCount();
    drops->ShowHudDrop(reward, {{}}, id, {}, nullptr);
    // Four frames: long enough for the flight to have begun, with nothing awaited for its landing.
    Run(0.2f);
    // Destroys the flying objects along with everything else on the upper layer. Their worth must
    // still reach the counter, and the controller must not go on waiting for them.
    layers[3]->Owner().DestroyChildren();
    EXPECT_EQ(player->Money->GetFakeHardCount(), before + 7);
    EXPECT_TRUE(drops->IsIdle());
}

TEST_F(HudTest, ItMakesWayForWindowsAndOverlaysAndComesBack) {
    hud->SwitchToMain(EnterType::Enter);
    Run(1.2f);
    EXPECT_TRUE(IsShown(EHudPanel::LevelStart));
    int answers = 0;
    hud->Panels().Show(EHudPanel::Collection, Bind(this, [&] { ++answers; })); // its event does not exist here
    // No frame has run: a panel that cannot be shown answers inside the call, so its caller is not
    // left waiting.
    EXPECT_EQ(answers, 1);
    Ui::Window* window = OpenInternetAlertWindow(nullptr, false);
    Run(1);
    EXPECT_FALSE(IsShown(EHudPanel::LevelStart));
    int ends = 0;
    // Asked for while the window is still open, so that two things in turn keep the panels away.
    hud->ShowReward({.drops = Drops(Drops::Items{DropItem::Money(1, 5)}), .onDone = Bind(this, [&] { ++ends; })});
    window->Close();
    Run(1.5f);
    EXPECT_FALSE(IsShown(EHudPanel::LevelStart)) << "an overlay still covers it";
    // Back dismisses the reward. The long run after it leaves time for the coins to land and the
    // panels to return.
    PressBack();
    Run(3.5f);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(IsShown(EHudPanel::LevelStart));
    hud->SwitchToLevel(false);
    Run(1);
    EXPECT_FALSE(IsShown(EHudPanel::Lives));
}

TEST_F(HudTest, ARewardThatWaitsForItsTurnIsThePlayersAlready) {
    const int before = player->Money->GetHardCount();
    const auto reward = [](int gems) { return Reward{.drops = Drops(Drops::Items{DropItem::Money(2, gems)})}; };
    hud->ShowReward(reward(5));
    hud->ShowReward(reward(7));
    // Both rewards are credited when they are asked for, although only one can be on the screen.
    EXPECT_EQ(player->Money->GetHardCount(), before + 12);
    std::vector<int> seen = {before};
    for (int i = 0; i < 80; ++i) {
        // Back is pressed once per second of game time, which dismisses the rewards one after the
        // other.
        if (i % 10 == 0) PressBack();
        Run(0.1f);
        if (const int count = player->Money->GetFakeHardCount(); count != seen.back()) seen.push_back(count);
    }
    // The counter moves once per reward, first by 5 and then by 7. Going straight to 12 more would
    // mean that the waiting reward had been shown too early.
    EXPECT_EQ(seen, (std::vector{before, before + 5, before + 12}));
    EXPECT_FALSE(hud->HasActiveOverlays());
}

/// Whoever chooses may go shopping meanwhile.
TEST_F(HudTest, AChoiceKeepsItsWayOutUnderWindowsAndOverlays) {
    hud->SwitchToSelectSkin(true, false);
    // The panel is made by the test and not by the HUD, which is why the test also disposes of it
    // at the end.
    auto& panel = Assets::Get<Template>("BuyDecorPanel")->Instantiate<BuyDecorPanel>(layers[0]);
    hud->ShowOverlayPanel(panel);
    hud->Panels().Show(EHudPanel::HardCurrency);
    Run(1);
    OpenInternetAlertWindow(nullptr, false);
    int ends = 0;
    hud->ShowReward({.drops = Drops(Drops::Items{DropItem::Money(2, 5)}), .onDone = Bind(this, [&] { ++ends; })});
    Run(1.5f);
    PressBack(); // the reward
    Run(3);
    EXPECT_EQ(ends, 1);
    // The first Back went to the reward alone, and the window beneath it is still open.
    EXPECT_TRUE(windows->HasOpenedWindows());
    PressBack(); // the window that lies on top of the choice
    Run(1.5f);
    EXPECT_FALSE(windows->HasOpenedWindows());
    // Two presses were used up by the reward and the window. Had either reached the choice as
    // well, this panel would have been declined and closed.
    EXPECT_EQ(panel.State(), Ui::BasePanel::PanelState::Shown);
    EXPECT_TRUE(IsShown(EHudPanel::SelectionEnd));
    EXPECT_TRUE(IsShown(EHudPanel::HardCurrency));
    panel.Dispose();
}

TEST_F(HudTest, AnAdvertisementBetweenScreensEndsWithoutATouch) {
    auto& ad = Make<AdCard>("AdCard");
    // While an event system is active the ad waits for its cross, even beyond its full time. Once
    // touches are off nobody could press the cross, so the ad has to end by itself.
    SceneObject& touches = SceneObject::Create("EventSystem");
    touches.Add<EventSystem>();
    int ends = 0;
    ad.Show(EAdType::Interstitial, [&ends](bool) { ++ends; });
    // One second more than the ad lasts, so that only the cross can be holding it.
    Run(AdCard::OTHER_SECONDS + 1);
    EXPECT_EQ(ends, 0) << "it has a cross";
    touches.SetActive(false);
    Run(0.2f);
    EXPECT_EQ(ends, 1);
}

TEST_F(HudTest, AQuestThatIsPaidGivesWayToTheNext) {
    hud->SwitchToMain(EnterType::Enter);
    player->Money->ChangeMoneyDatas(1, 60);
    Run(1.5f);
    auto* window = dynamic_cast<QuestWindow*>(OpenQuestWindow(nullptr, false));
    ASSERT_NE(window, nullptr);
    Run(1);
    QuestItem* sweep = window->FindQuestItem(1);
    ASSERT_NE(sweep, nullptr);
    // The second quest is not listed until the first one is paid.
    EXPECT_EQ(window->FindQuestItem(2), nullptr);
    // The quest costs 10, so three clicks must leave 50 of the 60 coins and not 30.
    for (int taps = 0; taps < 3; ++taps) sweep->GetButton().Owner().Get<Button>().Click(); // an eager finger pays once
    Run(3);
    EXPECT_EQ(player->Money->GetSoftCount(), 50);
    EXPECT_EQ(player->Money->GetFakeSoftCount(), 50);
    ASSERT_NE(window->FindQuestItem(2), nullptr);
    // This quest costs more than the 50 coins left: nothing is taken, and the tutorial overlay
    // opens to show where coins come from.
    window->FindQuestItem(2)->GetButton().Owner().Get<Button>().Click(); // too dear
    Run(1);
    EXPECT_EQ(player->Money->GetSoftCount(), 50);
    EXPECT_TRUE(MetaTutorialOverlay::IsActive());
    Run(1);
    // The button is found by its path, so renaming a node in the overlay's template breaks this
    // step. It closes the overlay and leaves the quest window open.
    Tap(*layers[3]->Owner().FindChild("MetaTutorialOverlay/Round/Tasks/Button"));
    Run(1);
    EXPECT_FALSE(MetaTutorialOverlay::IsActive());
    EXPECT_TRUE(windows->HasOpenedWindows()) << "the quests are still to be seen";
    // Stands ready before the Levels button is tapped, because that tap may begin a level.
    M3::LevelImporterFactory levelFiles([](const std::string&) { return std::string(); });
    // Opens the same overlay by another way, with a price far above the balance.
    player->Price->ShowCantPayPrice(CoinPrice(1000));
    Run(2);
    Tap(*layers[3]->Owner().FindChild("MetaTutorialOverlay/Round/Levels/Button"));
    Run(2);
    EXPECT_EQ(QuestWindow::CurrentInstance(), nullptr) << "levels are where coins come from";
    // Closes whatever the tap has opened, so that the quest panel can come back.
    windows->CloseAllWindows(false);
    Run(2);
    EXPECT_TRUE(IsShown(EHudPanel::Quest));
}

TEST_F(HudTest, WhoeverIsAskedToBuyAnswersOnce) {
    auto& panel = Assets::Get<Template>("BuyDecorPanel")->Instantiate<BuyDecorPanel>(layers[0]);
    // Both events write into one list, which shows the order of the answers as well as their
    // number.
    std::vector<std::string> answers;
    panel.OnDecorAccept.Add(Bind(this, [&](const std::string& skin) { answers.push_back(skin); }));
    panel.OnDecline.Add(Bind(this, [&] { answers.emplace_back("no"); }));
    DecorSkinLibItem skin;
    skin.systemId = "Var_2";
    panel.Load(skin);
    hud->ShowOverlayPanel(panel);
    Run(1);
    // Only the first tap counts: the two after it and the Decline that follows must add nothing.
    for (int taps = 0; taps < 3; ++taps) Tap(*panel.Owner().FindDescendant("Accept"));
    Tap(*panel.Owner().FindDescendant("Decline"));
    EXPECT_EQ(answers, std::vector<std::string>{"Var_2"});
    // Loading again makes the panel ready for one new answer. Of the two presses of Back, the
    // first gives "no" and the second is ignored.
    panel.Load(skin);
    for (int presses = 0; presses < 2; ++presses) {
        PressBack();
        Run(0.1f);
    }
    EXPECT_EQ(answers, (std::vector<std::string>{"Var_2", "no"}));
    panel.Dispose();
}

/// They are filled before they are switched on.
TEST_F(HudTest, WindowsOpenAgainAsTheyDidAtFirst) {
    hud->SwitchToMain(EnterType::Enter);
    Run(1.5f);
    // The second visit is the one that matters, since by then each window has been opened and
    // closed before.
    for (int visit = 0; visit < 2; ++visit)
        for (const auto open : {+[] { OpenQuestWindow(nullptr, true); }, +[] { OpenNavigationWindow(true); }}) {
            open();
            Run(1);
            EXPECT_TRUE(windows->HasOpenedWindows());
            windows->CloseAllWindows(false);
            Run(1);
        }
}

TEST_F(HudTest, WhoeverCanPayForAQuestIsToldSo) {
    player->Quests->SetQuestState(*QuestLibrary::Get().GetItem(1), Save::QuestData::QuestState::During);
    // Rules out the reminder about new quests, so that a banner can only mean that the quest is
    // affordable.
    player->Quests->SetHasQuestsToRemind(false);
    // The amounts are added to the balance: with nothing no reminder may come, with 60 coins the
    // quest can be paid and it must.
    for (const int coins : {0, 60}) {
        player->Money->ChangeMoneyDatas(1, coins);
        hud->SwitchToMain(EnterType::Enter);
        Run(2);
        EXPECT_EQ(Scenes::FindObject("Reminder") != nullptr, coins > 0);
        // Leaving the main screen makes the next round a new entry, and the reminder is looked for
        // on entry.
        hud->SwitchToEmpty();
        Run(2);
    }
}

TEST_F(HudTest, AtRestItAllocatesNothing) {
    hud->SwitchToMain(EnterType::Enter);
    // Time for the entry animations to end, so that only the HUD at rest is measured.
    Run(8);
    Workers::Finish(); // what still loads allocates, too
    const std::size_t before = AllocationCount();
    // Sixty frames, and not one allocation in any of them.
    Run(3);
    EXPECT_EQ(AllocationCount(), before);
}

TEST_F(HudTest, ARemindersWordsFitEvenWhenTheLastOneIsStillGoing) {
    ReminderPanelsController& reminders = hud->Reminders();
    for (const int id : {1, 2}) {
        player->Quests->NewQuestsForReminder = {id};
        reminders.TryShowQuestReminder();
        // Short enough for the first banner to be still up when the second quest is announced. Its
        // text must then be that of quest 2 and not the old one.
        Run(1.5f);
        const SceneObject* banner = Scenes::FindObject("QuestReminder");
        ASSERT_TRUE(banner && banner->IsActive());
        EXPECT_EQ(banner->FindDescendant("Words")->Get<Label>().Text(), QuestLibrary::Get().GetItem(id)->title);
        // A quest that has been told leaves the list, or it would be announced again.
        EXPECT_EQ(player->Quests->NewQuestsForReminder, std::vector<int>());
    }
}

TEST_F(HudTest, WhatIsCoveredBeforeItComesIsToldAnotherTime) {
    ReminderPanelsController& reminders = hud->Reminders();
    // A reference into the player's data, so the checks below see what the controller does to the
    // list.
    auto& pending = player->GetData().decorData.pendingDecors;
    player->Quests->NewQuestsForReminder = {1};
    pending = {{11}};
    for (const auto tell :
         {&ReminderPanelsController::TryShowQuestReminder, &ReminderPanelsController::TryShowDecorReminder}) {
        (reminders.*tell)();
        // Hidden after two frames, before the banner has fully come. Such a reminder does not
        // count as told, and its entry must stay in the list.
        Run(0.1f);
        reminders.Hide();
        Run(1);
    }
    EXPECT_EQ(player->Quests->NewQuestsForReminder, std::vector<int>{1});
    EXPECT_EQ(pending, std::vector<Save::PendingItem>{{11}});
    // Left alone for a second this time, the reminder counts as told and the entry is taken away.
    reminders.TryShowDecorReminder();
    Run(1);
    EXPECT_NE(pending, std::vector<Save::PendingItem>{{11}});
}

/// Whatever is done to it, and when.
class HudMonkey : public HudTest, public testing::WithParamInterface<int> {
public:
    using Act = void (HudMonkey::*)();

    // Hands out a callback that counts its calls. The counter is shared, so it can still be read
    // after the HUD that held the callback is gone.
    Base::Action<> Expect() {
        const auto calls = std::make_shared<int>(0);
        _calls.push_back(calls);
        return [calls] { ++*calls; };
    }
    // Up to 299 coins, up to 19 gems and up to nine other things; the upper bound of Range is not
    // included, as the index into the four things shows.
    Drops SomeDrops() {
        Drops some = Drops::CreateMoneyDrop(_random.Range(0, 300), _random.Range(0, 20), 0, 0, 0);
        // A draw of zero would leave an item worth nothing, so such items are removed.
        std::erase_if(some.money, [](const DropItem& money) { return money.value == 0; });
        for (int left = _random.Range(0, 10); left > 0; --left) {
            const DropItem things[] = {DropItem::Boost(_random.Range(1, 6), 1), DropItem::Lives(1),
                                       DropItem::UnlimitedBoost(1, 15), DropItem::InfiniteLives(5)};
            some.AddUpDropPart(things[_random.Range(0, 4)]);
        }
        return some;
    }

    void Grant() {
        const Drops reward = SomeDrops();
        const int id = player->Drop->ApplyAnimatedDrop(reward);
        drops->ShowHudDrop(reward, {{}}, id, {.countPerPart = _random.Range(20, 90)}, Expect());
    }
    // A price the player cannot pay is skipped before Expect is called, or the final check would
    // wait for an answer that never comes.
    void Pay() {
        const Price price = CoinPrice(_random.Range(1, 60));
        if (!player->Price->CheckCanPayPrice(price)) return;
        const int id = player->Price->PayAnimatedPrice(price);
        prices->ApplyHudPrice(price, {}, id, {.countPerPart = _random.Range(10, 40)}, Expect());
    }
    void Win() {
        Reward reward{.drops = SomeDrops(), .onDone = Expect()};
        reward.showPresent = _random.Range(0, 2) == 1;
        hud->ShowReward(std::move(reward));
    }
    void TapAnywhere() {
        const Vec2 size = Screen::Size();
        const Vec2 point{_random.Range(0, 100) * size.x / 100, _random.Range(0, 100) * size.y / 100};
        Input::Report({.kind = InputEvent::EKind::Down, .position = point});
        // One frame lies between press and release, so the HUD sees the finger down before it goes
        // up.
        Run(0.05f);
        Input::Report({.kind = InputEvent::EKind::Up, .position = point});
    }
    void GoBack() { PressBack(); }
    void OpenWindow() { OpenInternetAlertWindow(nullptr, _random.Range(0, 2) == 1); }
    void CloseWindows() { windows->CloseAllWindows(false); }
    void Turn() { Screen::SetSize(Screen::IsPortrait() ? Vec2{1920, 1080} : Vec2{1080, 1920}); }
    // In one case out of three it goes through the empty screen; otherwise it enters the main
    // screen, often while already there.
    void SwitchState() {
        if (_random.Range(0, 3) == 0) hud->SwitchToEmpty();
        hud->SwitchToMain(EnterType::Enter);
    }
    /// Who waited for something may be gone with the old HUD, but is never called twice.
    void Restart() {
        EndHud();
        // Counters at 0 or 1 are settled by the restart and dropped. One at 2 or more stays in the
        // list and fails the last check.
        std::erase_if(_calls, [](const auto& calls) { return *calls <= 1; });
        StartHud();
        hud->SwitchToMain(EnterType::Enter);
    }

    // Presses Back every quarter of a second until no overlay or window is left, for at most 100
    // seconds of game time. The four seconds after that let the last parts land and the panels
    // return.
    void CalmDown() {
        for (int i = 0; i < 400 && (hud->HasActiveOverlays() || windows->HasOpenedWindows()); ++i) {
            PressBack();
            Run(0.25f);
        }
        Run(4);
    }

    M3::LevelImporterFactory _levelFiles{[](const std::string&) { return std::string(); }}; // a tap may begin a level
    // The seed is the test's parameter, so the number in a failing test's name tells which series
    // of acts to repeat.
    Base::Random _random{static_cast<std::uint64_t>(GetParam())};
    std::vector<std::shared_ptr<int>> _calls;
};

TEST_P(HudMonkey, LeavesTheAccountsRightAndNothingBehind) {
    // Acts that are listed twice are drawn twice as often. These are the grants, the payments and
    // the taps.
    static constexpr Act ACTS[] = {&HudMonkey::Grant,        &HudMonkey::Grant,  &HudMonkey::Pay,
                                   &HudMonkey::Pay,          &HudMonkey::Win,    &HudMonkey::TapAnywhere,
                                   &HudMonkey::TapAnywhere,  &HudMonkey::GoBack, &HudMonkey::OpenWindow,
                                   &HudMonkey::CloseWindows, &HudMonkey::Turn,   &HudMonkey::SwitchState,
                                   &HudMonkey::Restart};
    hud->SwitchToMain(EnterType::Enter);
    for (int i = 0; i < 120; ++i) {
        (this->*ACTS[_random.Range(0, static_cast<int>(std::size(ACTS)))])();
        // From 0 to 1.1 seconds. With 0 no frame runs, so two acts can meet within the same frame.
        Run(static_cast<float>(_random.Range(0, 12)) * 0.1f);
    }
    CalmDown();
    EXPECT_FALSE(hud->HasActiveOverlays());
    // Once everything has landed, what is shown must equal what is owned, whatever was interrupted
    // on the way.
    EXPECT_EQ(player->Money->GetFakeSoftCount(), player->Money->GetSoftCount());
    EXPECT_EQ(player->Money->GetFakeHardCount(), player->Money->GetHardCount());
    EXPECT_TRUE(player->Drop->OpenTransactions().empty());
    EXPECT_TRUE(player->Price->OpenTransactions().empty());
    EXPECT_TRUE(drops->IsIdle());
    EXPECT_TRUE(prices->IsIdle());
    // Called exactly once: 0 would be a lost answer, 2 a repeated one.
    for (const auto& calls : _calls) EXPECT_EQ(*calls, 1);
    for (const EHudPanel panel : {EHudPanel::Lives, EHudPanel::SoftCurrency, EHudPanel::LevelStart, EHudPanel::Menu}) {
        EXPECT_TRUE(IsShown(panel));
        EXPECT_TRUE(hud->Panels().At(panel)->Owner().Get<CanvasGroup>().interactable) << "it is still locked";
    }
    EXPECT_LE(layers[3]->ChildCount(), 1) << "besides the overlay for rewards";
}

// The end is not included: seeds 1 to 8.
INSTANTIATE_TEST_SUITE_P(Seeds, HudMonkey, testing::Range(1, 9));

} // namespace
} // namespace Quillmont::Game
