/*
 * Checks what a player can take into a level from the start window, first as pure decisions and
 * then in the window itself. Two tables test the look of a boost button and the plan of the
 * multipliers without a scene. The other tests share a fixture that extends a small library text,
 * sets a recording stage behind the window and fixes the connection and the advertisements. The
 * longest one walks the window with seeded random taps, then compares what the stage was given
 * with the boosts held before and after they are used.
 */
#include "base/Random.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/Level.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/ads/networks/StandInNetwork.h"
#include "game/shell/StartLevelEventData.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/level/LevelGoals.h"
#include "game/ui/level/LevelMultipliers.h"
#include "game/ui/level/StartLevelWindow.h"
#include "platform/files/Files.h"
#include "platform/loop/Time.h"
#include "platform/net/Reachability.h"
#include "platform/scene/Scene.h"
#include "platform/ui/Button.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Base::Bind;

// Many rows set several facts at once and pass only if the stronger one wins: a missing boost
// beats a replay, a replay beats the lock, developers beat the lock, and a time without cost beats
// a boost that was taken. Facts left out keep their defaults; isHeld alone gives Normal, so by
// default the boost exists and is unlocked.
TEST(ChooseBoostButton, TheFirstThingThatHoldsDecidesHowItLooks) {
    using Button = ChooseBoostButton;
    using enum Button::ELook;
    struct Case {
        const char* name;
        Button::Situation situation;
        Button::ELook look;
    };
    const Case cases[] = {
        {"there is no such boost", {.hasBoost = false, .isReplay = true, .isHeld = true}, Locked},
        {"a replay was played with it", {.isReplay = true, .isInReplay = true, .isUnlocked = false}, ReplaySelected},
        {"a replay was played without it", {.isReplay = true, .isHeld = true, .isChosen = true}, ReplayNotSelected},
        {"it comes later", {.isUnlocked = false, .isUnlimited = true, .isHeld = true, .isChosen = true}, Locked},
        {"developers have it all", {.isUnlocked = false, .isDebug = true}, Normal},
        {"it costs nothing for a while", {.isUnlimited = true, .isHeld = true, .isChosen = true}, Unlimited},
        {"it was taken", {.isHeld = true, .isChosen = true}, Chosen},
        {"it was taken, and the last one has gone", {.isChosen = true}, NeedBuy},
        {"it was won", {.isChosen = true, .isGotForAd = true}, Chosen},
        {"developers win nothing", {.isDebug = true, .isGotForAd = true}, Normal},
        {"a lesson gives it away", {.isInfinite = true}, Chosen},
        {"it can be taken", {.isHeld = true}, Normal},
        {"there is none", {}, NeedBuy},
    };
    for (const Case& c : cases) EXPECT_EQ(Button::LookFor(c.situation), c.look) << c.name;
}

// The multiplier of the level has the main place and the bubble; one of tokens moves in when the
// level has none, that is, at 1. The field tokens keeps the whole product either way: level 3 with
// X2 shows 3, and tokens is 2.
TEST(LevelMultipliers, TheLevelIsToldFirstAndThenWhatNothingElseTells) {
    using Tokens = ILevelEvents::TokenMultipliers;
    using Plan = LevelMultipliers::Plan;
    // The times differ so that a plan which took the wrong one would fail. With BOTH on an easy
    // level, X2 fills the main place with its 20, X3 stands beside it with its 30, and tokens is 2
    // * 3 = 6.
    constexpr Tokens X2{.isX2 = true, .x2TimeLeft = 20}, X3{.isX3 = true, .x3TimeLeft = 30},
        BOTH{.isX2 = true, .isX3 = true, .x2TimeLeft = 20, .x3TimeLeft = 30};
    struct Case {
        const char* name;
        int level;
        std::optional<Tokens> tokens;
        Plan plan;
    };
    const Case cases[] = {
        {"an easy level", 1, {}, {}},
        {"a hard one", 3, {}, {.shown = 3, .hasBubble = true}},
        {"an event that multiplies nothing", 1, Tokens(), {}},
        {"twice the tokens", 1, X2, {.shown = 2, .isOfTokens = true, .timeLeft = 20, .tokens = 2}},
        {"three times", 1, X3, {.shown = 3, .isOfTokens = true, .timeLeft = 30, .tokens = 3}},
        {"both",
         1,
         BOTH,
         {.shown = 2, .isOfTokens = true, .timeLeft = 20, .hasX3 = true, .x3TimeLeft = 30, .tokens = 6}},
        {"a hard level and twice the tokens", 3, X2, {.shown = 3, .hasBubble = true, .tokens = 2}},
        {"a hard level and both",
         2,
         BOTH,
         {.shown = 2, .hasBubble = true, .hasX3 = true, .x3TimeLeft = 30, .tokens = 6}},
    };
    for (const Case& c : cases) EXPECT_TRUE(LevelMultipliers::PlanFor(c.level, c.tokens) == c.plan) << c.name;
}

/// The game behind the window: begins a level, or refuses.
class Stage final : public IHudGame {
public:
    // A refusal leaves begun as it was, so a test can tell it from a start.
    bool StartLevel(const StartLevelEventData& data) const override {
        if (refuses) return false;
        begun = data;
        return true;
    }
    // Mutable because StartLevel is const in the interface and still has to record what it was
    // given.
    mutable std::optional<StartLevelEventData> begun;
    bool refuses = false;
};

class LevelWindowTest : public HudTest {
protected:
    // The order matters: the library is completed and loaded, then stage, connection and
    // advertising plan are set, and last the advertising controller starts again on top of them.
    LevelWindowTest() {
        std::string text = SMALL_STORY;
        // Inserts right behind the first occurrence of the marker, which must be present in the
        // text. The pieces end with a comma because they join entries that follow.
        const auto insert = [&text](const std::string& behind, const char* what) {
            text.insert(text.find(behind) + behind.size(), what);
        };
        insert(
            R"("client":{)",
            R"("winStreak":{"enabled":true,"minLevel":1},"boostsMinLevel":{"spinner":1,"bees":1,"fireworksAndBomb":1},
                                    "admob":{"adUnitIdRewarded":"r"},"yandexmobile":{"adUnitIdRewarded":"r"},)");
        insert(R"("market":[)", R"({"id":1,"price":[{"id":1,"data":{"currency":[{"currencyID":2,"count":30}]}}],
                                    "drop":[{"id":2,"data":{"boost":[{"boostID":1,"count":3}]}}]},
                                   {"id":2,"price":[{"id":1,"data":{"currency":[{"currencyID":2,"count":30}]}}],
                                    "drop":[{"id":2,"data":{"boost":[{"boostID":2,"count":3}]}}]},)");
        // Position 1 lies just behind the opening brace, so this becomes the first key of the
        // whole library.
        text.insert(1, R"("advTargeting":[{"id":1,"type":3,"maxViewCount":9999,"order":1}],)");
        libraries.Load(text);
        IHudGame::Set(stage);
        Reachability::SetForced(EReachability::Local);
        StandInNetwork::Plan() = {.next = {},
                                  .otherwise = EAdOutcome::Watched,
                                  .shortestDelay = 0,
                                  .longestDelay = 0.0002f,
                                  .failures = 0,
                                  .card = nullptr};
        player->Ads->Dispose();
        player->Ads->Init(); // with the networks that the library names
        player->Ads->SwitcherState = GameAdsController::AdsSwitcherStateType::AlwaysSuccess;
        EXPECT_TRUE(WaitFor([this] { return player->Ads->CanShowAdsNow(EAdsPlace::Lvl_start).IsAvailable(); }, 0.05f));
    }
    // These settings are reached through static functions and would outlive the fixture, so they
    // are put back for the next test.
    ~LevelWindowTest() override {
        IHudGame::Set(nullptr);
        Reachability::SetForced({});
        StandInNetwork::Plan() = {};
    }

    StartLevelWindow* Open() {
        hud->TryShowLevelStartWindow("test", true, nullptr);
        Run(1);
        return StartLevelWindow::CurrentInstance();
    }
    // An object that is missing, hidden or not interactable is passed over without a failure. The
    // random walk relies on this, as it presses Film without asking whether it is offered.
    static void Press(const SceneObject& where, const char* name) {
        SceneObject* object = const_cast<SceneObject&>(where).FindDescendant(name);
        if (object && object->IsActiveInHierarchy() && object->Get<Button>().IsInteractable())
            object->Get<Button>().Click();
    }
    int Held(int boostId) const { return player->Boosts->GetBoostCount(boostId); }
    // The end must lie after now: a boost whose end is exactly now costs something again.
    bool IsEndless(int boostId) const {
        const Save::BoostItem* held = player->Boosts->GetUnlimitedBoost(boostId);
        return held && held->unlimited && held->endTimestamp > IGameClock::Get().Now();
    }
    static void LetTimePass(int seconds) {
        Time::SetUtcMilliseconds(Time::UtcMilliseconds() + seconds * 1000LL);
        Run(0.2f);
    }

    std::shared_ptr<Stage> stage = std::make_shared<Stage>();
    M3::LevelImporterFactory levelFiles{[](const std::string&) { return std::string(); }};
};

// Reads the level files of both folders themselves, so a goal whose sprite is missing fails here.
// EXPECT lets one run report them all, with file and path.
TEST_F(LevelWindowTest, EveryGoalOfALevelHasAPicture) {
    for (const std::string folder : {"content/levels/level/main/", "content/levels/level/demo/"}) {
        for (const std::string& file : Files::List(folder)) {
            Match3Core::Level level;
            level.Import(Match3Core::JsonLevelImporter(Files::Read(folder + file)));
            for (const auto& goal : level.Goals()) {
                const std::string picture = LevelGoalFactory::GetGoalImagePath(goal.mechId, goal.subId);
                EXPECT_TRUE(Assets::Find<Sprite>(picture)) << file << ": " << picture;
            }
        }
    }
}

TEST_F(LevelWindowTest, OneTapTellsOneThing) {
    StartLevelWindow* window = Open();
    ASSERT_TRUE(window);
    Press(window->Owner(), "Info");
    Run(1);
    EXPECT_TRUE(hud->HasActiveOverlays());
    EXPECT_EQ(windows->OpenedWindowsAmount(), 1);
}

/// Taps, purchases, advertisements and times that end, in any order: the level begins with what was chosen, and costs
/// exactly those that were neither won nor without end.
TEST_F(LevelWindowTest, WhatIsTakenAlongIsPaidOnceAndNeverWithWhatIsMissing) {
    using enum GameAdsController::AdsSwitcherStateType;
    constexpr auto BOOSTS = BoostLibrary::START_LEVEL_BOOSTS;
    int won = 0, bought = 0, ended = 0;
    for (std::uint64_t seed = 1; seed <= 150; ++seed) {
        SCOPED_TRACE(seed);
        Base::Random random(seed);
        player->Ads->ResetAllShowCounts();
        // The call adds a difference, so the wanted amount minus the present one sets it: with 50
        // held and 20 drawn, it adds -30. The boosts below are set the same way.
        player->Money->ChangeMoneyDatas(CurrencyLibrary::HARD_ID, random.Range(0, 70) - player->Money->GetHardCount());
        for (const int id : BOOSTS) {
            player->Boosts->ChangeBoostData(id, random.Range(0, 3) - Held(id), true);
            if (random.Range(0, 4) == 0) player->Boosts->AddUnlimitedBoost(id, random.Range(5, 60));
        }
        StartLevelWindow* window = Open();
        ASSERT_TRUE(window);
        for (int i = random.Range(0, 12); i > 0 && !stage->begun; --i) {
            const SceneObject& content = window->Owner();
            switch (random.Range(0, 6)) {
            case 0:
                // Counted before the clock moves, since afterwards IsEndless may already be false.
                ended += IsEndless(BOOSTS[0]) || IsEndless(BOOSTS[1]) || IsEndless(BOOSTS[2]);
                LetTimePass(random.Range(1, 40));
                break;
            case 1:
                player->Ads->SwitcherState = random.Range(0, 2) ? AlwaysSuccess : SkipAds;
                Press(content, "Film");
                break;
            default:
                const auto buttons = content.FindInChildren<ChooseBoostPanel>(true)->EnumerateButtons();
                auto& button = buttons[static_cast<std::size_t>(random.Range(0, 3))]->Owner().Get<Button>();
                if (button.IsInteractable()) button.Click();
                Run(0.6f);
                // A tap can open the shop instead of choosing the boost. A purchase is recognised
                // by the money that is gone, so pressing Buy without paying does not count.
                if (const SceneObject* shop = Scenes::FindObject("BoostBuyWindow")) {
                    const int before = player->Money->GetHardCount();
                    Press(*shop, random.Range(0, 3) ? "Buy" : "Close");
                    bought += player->Money->GetHardCount() < before;
                    Run(2);
                    // Neither window may stay open, or the next step would not meet the start
                    // window. Both are looked up by name, as either may be gone already.
                    for (const char* name : {"BankWindow", "BoostBuyWindow"})
                        if (SceneObject* open = Scenes::FindObject(name)) open->Get<Ui::BaseWindow>().Close();
                    Run(0.5f);
                }
            }
            Run(0.5f);
        }
        if (!stage->begun) {
            // The first press is refused, and the second has to begin the level all the same: a
            // refusal must leave the window usable.
            stage->refuses = true;
            Press(window->Owner(), "StartLevel");
            stage->refuses = false;
            Press(window->Owner(), "StartLevel");
        }
        ASSERT_TRUE(stage->begun);
        // Emptying begun here lets the next seed start its walk, whose loop stops as soon as a
        // level has begun.
        const StartLevelEventData data = *std::exchange(stage->begun, std::nullopt);
        std::map<int, int> expected;
        for (const int id : BOOSTS) {
            const bool isChosen = std::ranges::count(data.startBoosts, id) > 0, isWon = data.lastGotBoostAfterAdv == id;
            // Worked out before UseStartBoosts changes the numbers. A chosen boost with 2 held
            // that was neither won nor endless expects 1 afterwards; a won or endless one still
            // expects 2.
            const bool costs = isChosen && !isWon && !IsEndless(id);
            won += isWon;
            EXPECT_LE(std::ranges::count(data.startBoosts, id), 1);
            EXPECT_GE(Held(id), costs ? 1 : 0) << id;
            expected[id] = Held(id) - costs;
        }
        UseStartBoosts(data);
        for (const int id : BOOSTS) EXPECT_EQ(Held(id), expected[id]) << id;
        window->Close();
        Run(1);
        // The player is the same for the whole test, so the clock moves on before the next seed
        // sets him up again.
        LetTimePass(100);
    }
    // Without these the test could pass on walks that met no film, no purchase and no endless
    // boost.
    EXPECT_GT(won, 5);
    EXPECT_GT(bought, 5);
    EXPECT_GT(ended, 5);
}

TEST_F(LevelWindowTest, TurnsForRealMoneyArePaidOnceAndGoIntoTheLevel) {
    BankLibItem pack;
    pack.id = 77;
    pack.drop = {DropItem::Boost(BoostLibrary::ID_EXTRA_MOVES, 2).ConvertToDropData()};
    int taken = 0;
    const auto onBuy = [&taken](const Drops& drops) { taken += drops.GetBoostDropCount(BoostLibrary::ID_EXTRA_MOVES); };
    const Ui::Window* window = OpenBuyTurnsWindow(&pack, onBuy, false);
    ASSERT_TRUE(window);
    Run(1);
    // The taps follow each other without a frame between them, so the purchase has to be guarded
    // at once. A callback that came twice would make taken 4 instead of 2.
    for (int tap = 0; tap < 3; ++tap) Press(window->Owner(), "Buy");
    Run(1);
    EXPECT_EQ(taken, 2);
    EXPECT_EQ(Held(BoostLibrary::ID_EXTRA_MOVES), 2);
    const auto& payments = player->GetData().billing.items;
    ASSERT_EQ(payments.size(), 1u);
    EXPECT_EQ(payments[0].bankId, 77);
}

} // namespace
} // namespace Quillmont::Game
