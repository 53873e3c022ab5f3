/*
 * The whole game runs here without a display: from the loading screen home, into levels and runs,
 * and through restarts and sudden ends. The fixture builds an App, and the driver passes frames,
 * taps and keys while the tests wait for named buttons or screens. Quit and Begin end one session
 * and start the next over the same files, so saves carry over. Helpers replace server and asset
 * steps with moody ones, collect level reports or play levels at random from fixed seeds. Faults
 * are counted to the end, and a test that provokes some must say how many.
 */
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "game/app/assets/AssetSteps.h"
#include "game/app/assets/GameAssetsController.h"
#include "game/app/root/App.h"
#include "game/app/screens/RunnerScreen.h"
#include "game/debug/GameBot.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/meta/MainScreenHelper.h"
#include "game/meta/story/CurtainController.h"
#include "game/player/SettingsController.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/player/sync/SyncManager.h"
#include "game/runner/RunnerService.h"
#include "game/runner/Screens.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/services/server/IServerSteps.h"
#include "game/services/server/ServerAnswers.h"
#include "game/shell/AppOptions.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/RunnerWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/friends/PlayerSocial.h"
#include "platform/device/Device.h"
#include "platform/driver/Driver.h"
#include "platform/driver/ScreenView.h"
#include "platform/files/Files.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/loop/Workers.h"
#include "platform/net/Reachability.h"
#include "platform/scene/Scene.h"
#include "ui/RegisterComponents.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <malloc.h>
#include <random>

namespace Quillmont::Game {
namespace {

using namespace Platform;

using Done = Base::Action<>;
using ProcessRef = std::shared_ptr<Core::Process>;

/// Answers when it likes, and sometimes twice. It remembers who asked.
class Mood {
public:
    // The seed settles how often and how late answers come, so a start can be repeated exactly.
    explicit Mood(unsigned seed) : _random(seed) {}
    std::vector<std::string> asked;

    void Answer(const char* what, const Done& onDone) {
        asked.emplace_back(what);
        // The bound is drawn anew at each check. The first pass runs whatever is drawn, the second
        // in half of the cases, and a third is impossible because 2 is never below 1 or 2. So
        // there are one or two answers, each given at once in a third of the cases or else after 0
        // to 39 frames.
        for (unsigned i = 0; i < 1 + _random() % 2; ++i) {
            if (_random() % 3 == 0) onDone();
            else Core::Juggler::InvokeAfterWaitFrame(onDone, static_cast<int>(_random() % 40));
        }
    }
    // The given work runs first, and the name is written down when it has ended. The step holds a
    // pointer to this Mood, which must therefore outlive the game that runs the process.
    ProcessRef Process(const char* what, ProcessRef work = Core::ProcessFactory::CreateEmpty()) {
        auto process = std::make_shared<Core::SerialProcess>();
        process->AddItem(std::move(work));
        process->AddAsyncAction([this, what](const Done& onDone) { Answer(what, onDone); });
        return process;
    }

private:
    std::mt19937 _random;
};

class MoodyServer final : public IServerSteps {
public:
    explicit MoodyServer(Mood& mood) : _mood(mood) {}

private:
    // There is no callback to delay here, so the call is merely recorded.
    void CreateRequestController() override { _mood.asked.emplace_back("server"); }
    ProcessRef CreateInitProcess() override { return _mood.Process("session"); }
    ProcessRef CreateInitContinueProcess() override { return _mood.Process("account"); }
    void TryCheckAbTest(Done onDone) override { _mood.Answer("test group", onDone); }
    void InitSocialServices(Done onDone) override { _mood.Answer("sign-in", onDone); }
    void TryGiveLoginReward(Done onDone) override { _mood.Answer("reward", onDone); }

    Mood& _mood;
};

/// The real bundles, which take their time.
class MoodyAssets final : public IAssetSteps {
public:
    explicit MoodyAssets(Mood& mood) : _mood(mood) {}

private:
    // Wraps a callback so that the real step's end is what gets recorded, and the caller hears of
    // it when the mood allows. Names from the assets thus mark work that is done, while the
    // server's direct answers mark a request.
    Done Later(const char* what, Done onDone) {
        return [this, what, onDone = std::move(onDone)] { _mood.Answer(what, onDone); };
    }
    void InitAssetsHelper(Done onDone) override { _real.InitAssetsHelper(Later("lists", std::move(onDone))); }
    ProcessRef CreateInitProcess() override { return _mood.Process("bundles", _real.CreateInitProcess()); }
    ProcessRef CreateReloadProcess() override { return _mood.Process("bundles again", _real.CreateReloadProcess()); }
    void PreloadMainM3(Done onDone) override { _real.PreloadMainM3(Later("levels", std::move(onDone))); }
    void InitArtdesSharedFactory(Done onDone) override {
        _real.InitArtdesSharedFactory(Later("shared art", std::move(onDone)));
    }
    void CreateUpdater() override { _real.CreateUpdater(); }
    void PauseUpdates() override { _real.PauseUpdates(); }
    void ResumeUpdates() override { _real.ResumeUpdates(); }

    Mood& _mood;
    // The real steps do the work. Those that create, pause or resume updates are passed straight
    // on and leave no trace in the list.
    AssetSteps _real;
};

/// The whole game on a new device, without a display.
class StartTest : public testing::Test {
protected:
    StartTest() {
        static const bool once =
            (Core::RegisterComponents(), Ui::RegisterComponents(), Game::RegisterComponents(), true);
        (void)once;
        // Without a network a start doesn't depend on the machine. Options and reachability are
        // set before Begin, so the App is built with them, and the destructor puts both back for
        // other tests.
        Reachability::SetForced(EReachability::None);
        AppOptions::Get() = {.skipsWelcome = true, .skipsLessons = true};
        Begin();
    }
    ~StartTest() override {
        Quit();
        AppOptions::Get() = {};
        Reachability::SetForced(std::nullopt);
        // Compared after the game has been taken down, so faults raised while quitting count too.
        EXPECT_EQ(driver.FaultCount(), expectedFaults);
    }
    void Quit() {
        // The App goes first, while the scenes and the loop that its parts may still use exist.
        app.reset();
        Scenes::Reset();
        Loop::Reset();
    }
    void Begin() {
        Core::Juggler::Reset();
        // Call Quit before Begin. The new App is built before the assignment destroys an old one,
        // so without it two games would exist for a moment.
        app = std::make_unique<App>();
    }

    /// Frames take no time here, so whoever reads files beside them is waited for.
    bool Comes(const char* name) {
        // Waits 120 times half a second, at most about a minute of game time. Between the waits a
        // showing cutscene is tapped, since it would otherwise keep the button from ever being
        // touchable.
        for (int i = 0; i < 120; ++i) {
            if (driver.RunUntil([name] { return Workers::Finish(), Driver::CanBeTouched(name); }, 0.5f)) return true;
            const auto* story = IQuestsCutscenes::TryGet(); // new players hear how it begins
            if (story && story->IsCutsceneShowing()) driver.Tap(Vec2{540, 900});
        }
        return false;
    }
    // The assertions in here end this helper and not the test that calls it. It returns with the
    // board at rest, a second after the screen has arrived.
    void BeginLevel() {
        ASSERT_TRUE(Comes("PlayButton"));
        driver.Tap("PlayButton");
        ASSERT_TRUE(Comes("StartLevel"));
        driver.Tap("StartLevel");
        ASSERT_TRUE(driver.RunUntil([] { return Screen() == ScreenNames::MATCH3 && IsAtRest(); }));
        driver.RunFor(1);
    }
    static std::string Screen() { return ScreenManager::Get().CurrentScreen()->Name(); }
    // Screen can already name the new screen while the switch is still going on, so waits ask for
    // both.
    static bool IsAtRest() { return ScreenManager::Get().State() == BaseScreenManager::StateType::Standby; }

    // The members are destroyed from the bottom up: the game before the driver that runs it, and
    // the folder last.
    TemporaryFolder folder;
    Driver driver;
    std::unique_ptr<App> app;
    int expectedFaults = 0;
};

TEST_F(StartTest, FromTheLoadingScreenHomeIntoALevelAndBack) {
    EXPECT_TRUE(IsAtRest());
    EXPECT_FALSE(ScreenManager::Get().MayLeave()); // the game takes the player home
    ASSERT_TRUE(Comes("PlayButton"));
    EXPECT_EQ(Screen(), ScreenNames::LOCATION);
    const int lives = Player::Get().Lives->Count();

    driver.Tap("PlayButton");
    ASSERT_TRUE(Comes("StartLevel"));
    driver.Tap("StartLevel");
    ASSERT_TRUE(driver.RunUntil([] { return Screen() == ScreenNames::MATCH3 && IsAtRest(); }));
    EXPECT_FALSE(M3::RoundInteractions::Get().M3RoundInteractionsAllowed());
    driver.PressKey(EKey::Back); // the board can't be touched yet, but left
    ASSERT_TRUE(Comes("Stay"));
    driver.Tap("Stay");
    ASSERT_TRUE(driver.RunUntil([] { return M3::RoundInteractions::Get().M3RoundInteractionsAllowed(); }));
    OpenLevelSettingsWindow(false, true);
    ASSERT_TRUE(Comes("Exit"));
    driver.Tap("Exit");
    ASSERT_TRUE(Comes("Stay"));
    driver.Tap("Stay");
    driver.RunFor(1);
    M3::Match3Screen::Get().TryWinLevelForDebug();
    const auto isParty = [] { return GameUIController::Get().HasActiveOverlays(); };
    ASSERT_TRUE(driver.RunUntil(isParty));
    // The party is tapped away twice a second. The limit of 40 taps, some 20 seconds, keeps an
    // overlay that never ends from hanging the test.
    for (int taps = 0; taps < 40 && isParty(); ++taps) {
        driver.RunFor(0.5f);
        driver.Tap(Vec2{540, 700});
    }
    ASSERT_TRUE(Comes("PlayButton"));
    EXPECT_EQ(Screen(), ScreenNames::LOCATION);
    EXPECT_EQ(Player::Get().Levels->CurrentLevelOrder(), 2u);
    // A won level is free: the count is the same as before it was begun.
    EXPECT_EQ(Player::Get().Lives->Count(), lives);
    EXPECT_FALSE(Scenes::FindObject("BackgroundCamera")) << "the grove behind levels is still drawn";
}

/// However fast a machine is, it waits for what moves; nothing else may be added to that.
TEST_F(StartTest, TheHomeOpensWhenAllMovementHasEnded) {
    constexpr float BAR = 0.25f, CURTAIN = 0.4f, FRAMES_OF_LOADING = 0.4f;
    const auto isHome = [] { return Workers::Finish(), Screen() == ScreenNames::LOCATION && IsAtRest(); };
    // The limit is 0.25 + 2 * 0.4 + 0.4 = 1.45 seconds of game time: the bar, the curtain closing
    // and opening, and a little for frames in which things load.
    EXPECT_TRUE(driver.RunUntil(isHome, BAR + 2 * CURTAIN + FRAMES_OF_LOADING));
}

/// What reports tell of the levels that were played.
class LevelReports final : public AnalyticsService {
public:
    struct Book {
        int begun = 0, won = 0, lost = 0;
        std::uint32_t gems = 0;
    };
    // The book belongs to the test and the service to the analytics controller. Tests call Reset
    // on the controller so that no report is written into a book that is gone.
    explicit LevelReports(Book& book) : _book(book) {}

private:
    bool IsInitialized() const override { return true; }
    EBroadcastChannel BroadcastChannel() const override { return EBroadcastChannel::Quillmont; }
    void Initialize() override {}
    void HandleCustom(Records::GameEventData& record) override {
        // Other kinds of records give null here and are passed over.
        const auto* level = dynamic_cast<const Records::LevelData*>(&record);
        if (!level) return;
        // A comparison adds 0 or 1, so a record raises one of the three counters at most. Gems are
        // added from every level record, whatever its name.
        _book.begun += level->Name == "START_LEVEL";
        _book.won += level->Name == "COMPLETE_LEVEL";
        _book.lost += level->Name == "FAILED_LEVEL";
        _book.gems += level->collected.red_gem_collected + level->collected.blue_gem_collected;
    }

    Book& _book;
};

/// Levels, quests, lessons, dialogues and choices, in whatever order they come.
TEST_F(StartTest, ANewPlayerGetsOn) {
    // The fixture has already begun a game in which lessons are skipped, so it is ended and begun
    // again with them.
    Quit();
    AppOptions::Get().skipsLessons = false;
    Begin();
    LevelReports::Book book;
    ASSERT_TRUE(Comes("PlayButton"));
    GameAnalyticsController::AddService(std::make_unique<LevelReports>(book));
    GameBot bot(3);
    driver.SetStep(0.05f);
    std::uint32_t seen = 0; // windows in a level tell what would be lost
    // Asked again and again while the bot plays. The player or the levels may not exist at that
    // moment, which counts as not far enough. On the way it keeps the highest number of red gems
    // that a running level has shown.
    const auto hasComeFar = [&seen] {
        Workers::Finish();
        const Player* player = Player::TryGet();
        if (!player || !player->Levels) return false;
        if (player->Levels->IsPlayingLevel())
            seen = std::max(seen, player->Levels->StatisticsWithoutMagicTime().red_gem_collected);
        // The order begins at 1 and rises by one with a win, so the first value above 4 is 5,
        // after exactly four wins. That is why the book must show four.
        return player->Levels->CurrentLevelOrder() > 4;
    };
    ASSERT_TRUE(driver.RunUntil(hasComeFar, 1200));
    EXPECT_GE(Player::Get().Quests->CompletedQuestsCount(), 2);
    EXPECT_EQ(book.won, 4);
    // Levels that were lost or left are begun as well, so there may be more beginnings than wins.
    EXPECT_GE(book.begun, book.won);
    EXPECT_GT(book.gems, 50u);
    EXPECT_GT(seen, 0u);
    GameAnalyticsController::Reset();
}

TEST_F(StartTest, WithoutAServerTheGameCountsTheDaysAway) {
    constexpr std::int64_t DAY = 24 * 60 * 60 * 1000;
    ASSERT_TRUE(Comes("PlayButton"));
    ASSERT_GT(Player::Get().GetData().lastTimeSeen, 0);
    // Times are in milliseconds, so this moves the last visit back by 432,000,000. The save has to
    // be forced before Quit, because the next session knows only what was written.
    Player::Get().GetData().lastTimeSeen -= 5 * DAY;
    Player::Get().ForcedSave();
    Quit();
    Begin();
    ASSERT_TRUE(Comes("PlayButton"));
    EXPECT_EQ(Player::Get().GetData().daysGone, 5);
}

TEST_F(StartTest, ALevelThatTheGameDidNotOutliveIsReportedAsLost) {
    BeginLevel();
    Quit();
    LevelReports::Book book;
    // Added between the sessions, so that it already listens when the second one finds the
    // unfinished level during its start.
    GameAnalyticsController::AddService(std::make_unique<LevelReports>(book));
    Begin();
    EXPECT_TRUE(Comes("PlayButton"));
    EXPECT_EQ(book.lost, 1);
    GameAnalyticsController::Reset();
}

/// Many put the phone away as soon as they have won.
TEST_F(StartTest, AWonLevelCountsWhenTheGameIsClosedDuringTheParty) {
    for (const int seconds : {0, 2, 4}) {
        BeginLevel();
        const Player& player = Player::Get();
        // Level and lives are copied as numbers because the player ends with Quit. After Begin
        // there is a new one, which has to be fetched again.
        const std::uint32_t level = player.Levels->CurrentLevelOrder();
        const int hearts = player.Lives->Count();
        M3::Match3Screen::Get().TryWinLevelForDebug();
        driver.RunFor(static_cast<float>(seconds));
        EXPECT_TRUE(player.Levels->IsPlayingLevel()) << "the party is over";
        Quit();
        EXPECT_EQ(Leftovers::Count().objects, 0);
        EXPECT_EQ(Leftovers::Count().tweens, 0);
        Begin();
        ASSERT_TRUE(Comes("PlayButton"));
        EXPECT_EQ(Player::Get().Levels->CurrentLevelOrder(), level + 1) << "closed after " << seconds << " s";
        // Lives were counted inside the level, when one had already been taken for it. Winning
        // gives it back, hence one more than before.
        EXPECT_EQ(Player::Get().Lives->Count(), hearts + 1) << "closed after " << seconds << " s";
    }
}

/// The phone may end a game in the background, or keep it for a night.
TEST_F(StartTest, ALevelOutlastsANightInTheBackground) {
    constexpr float NIGHT = 12 * 60 * 60;
    BeginLevel();
    // A night in the middle of a level changes nothing: the same screen is there and the board can
    // still be touched.
    driver.Pause(NIGHT);
    driver.RunFor(5);
    ASSERT_EQ(Screen(), ScreenNames::MATCH3);
    EXPECT_TRUE(M3::RoundInteractions::Get().M3RoundInteractionsAllowed());
    M3::Match3Screen::Get().TryWinLevelForDebug();
    driver.RunFor(1);
    // Even a short pause during the party settles the win. Without it the level would still count
    // as being played at this point, as the test above shows.
    driver.Pause(1);
    EXPECT_FALSE(Player::Get().Levels->IsPlayingLevel());
    driver.RunFor(1);
    driver.Pause(NIGHT);
    // With the level settled, a night away leads to a fresh start from the loading screen.
    EXPECT_TRUE(driver.RunUntil([] { return Screen() == ScreenNames::LOADING; })) << "nothing is lost any more";
    ASSERT_TRUE(Comes("PlayButton"));
    EXPECT_EQ(Player::Get().Levels->CurrentLevelOrder(), 2u);
}

/// What the player could do next with a level: press something in the window that is open, or end it.
class LevelPlayer {
public:
    LevelPlayer(Driver& driver, unsigned seed) : _driver(driver), _random(seed) {}
    std::string road;

    // Does one thing at a time, for what lies on top: an overlay is tapped, then a known window
    // gets a button, then any other window the back key, and only a free board has its level
    // ended. If none of these applies, nothing is done and the caller lets time pass. The list's
    // order decides when several known windows exist.
    void Act() {
        if (GameUIController::Get().HasActiveOverlays()) return _driver.Tap(Vec2{540, 700});
        for (const char* name : {"BankWindow", "LivesBuyWindow", "LevelSettingsWindow", "LevelEndWindow",
                                 "RestartLevelWindow", "NewBoostWindow"})
            if (const SceneObject* window = Scenes::FindObject(name)) return PressSomething(*window);
        if (GameWindowManager::Get().HasOpenedWindows()) return _driver.PressKey(EKey::Back);
        if (M3::RoundInteractions::TryGet() && M3::RoundInteractions::Get().M3RoundInteractionsAllowed()) EndLevel();
    }

private:
    void PressSomething(const SceneObject& window) {
        // The null at the front stands for the back key, so there is always something to choose
        // and the remainder is never taken by zero. With Close and Buy found the list has three
        // entries, and a draw of 4 gives entry 1, Close.
        std::vector<const SceneObject*> buttons{nullptr};
        for (const char* name : {"Close", "Buy", "Stay", "Leave", "StartLevel", "Exit", "Take"})
            if (const SceneObject* button = const_cast<SceneObject&>(window).FindDescendant(name);
                button && button->IsActiveInHierarchy())
                buttons.push_back(button);
        const SceneObject* button = buttons[_random() % buttons.size()];
        // The road is noted before the tap, so a failure message also contains the step that led
        // to it.
        road += window.Name() + ": " + (button ? button->Name() : "the back key") + "\n";
        if (button) _driver.Tap(ScreenView::RectOf(*button).Center());
        else _driver.PressKey(EKey::Back);
    }
    void EndLevel() {
        using namespace Match3::InputActionId;
        const unsigned choice = _random() % 5;
        // The names are indexed by the same number that the branches below test, so the two orders
        // must agree: 0 wins, 1 loses, and so on up to 4.
        road += std::array{"wins", "loses", "wants to leave", "opens the settings", "aims a hammer"}[choice] +
                std::string("\n");
        if (choice < 2) M3::Match3Screen::Get().Round().TryTriggerInputAction({.id = choice ? DBG_LOSE : DBG_WIN});
        else if (choice == 2) _driver.PressKey(EKey::Back);
        else if (choice == 3) OpenLevelSettingsWindow(false, true);
        else M3::ILevelHud::Get().BoostPanel().OnBoostChosen(BoostLibrary::ID_HAMMER);
    }
    Driver& _driver;
    std::mt19937 _random;
};

/// Won, lost, gone on with, left and tried again, in any order: there is always a way home, and each level that was not
/// won costs one life.
TEST_F(StartTest, WhateverBecomesOfALevelThePlayerGetsOn) {
    ASSERT_TRUE(Comes("PlayButton"));
    driver.SetStep(0.05f);
    for (unsigned visit = 1; visit <= 20; ++visit) {
        Player& player = Player::Get();
        // Odd visits get 500 more hard currency and even ones lose all they have, so windows that
        // sell something are met with and without the means.
        player.Money->ChangeMoneyDatas(CurrencyLibrary::HARD_ID, visit % 2 ? 500 : -player.Money->GetHardCount());
        player.Lives->FillLives();
        int lives = player.Lives->Count(), fails = player.GetData().levels.usualFailStreak;
        // Each call also lets half a second pass and keeps count. A fail streak that has grown
        // since the last look costs one expected life; one that has fallen back, as from 2 to 0,
        // costs nothing. Calls must be frequent enough that two failures don't fall between them.
        const auto isHome = [&] {
            driver.RunFor(0.5f);
            const int now = player.GetData().levels.usualFailStreak;
            if (now > std::exchange(fails, now)) --lives;
            return Screen() == ScreenNames::LOCATION && IsAtRest() && Driver::CanBeTouched("PlayButton");
        };
        LevelPlayer somebody(driver, visit);
        driver.Tap("PlayButton");
        ASSERT_TRUE(Comes("StartLevel"));
        driver.Tap("StartLevel");
        // At most 600 rounds, at least 300 seconds of game time. Home counts only when the button
        // there can be touched, so a window left open over it keeps the player acting.
        for (int i = 0; i < 600 && !isHome(); ++i) somebody.Act();
        ASSERT_TRUE(isHome()) << somebody.road;
        EXPECT_EQ(player.Lives->Count(), lives) << somebody.road;
    }
}

/// With anything open, flying or in the player's hand.
TEST_F(StartTest, TheGameMayEndAtAnyMomentOfALevel) {
    std::mt19937 random(8);
    driver.SetStep(0.05f);
    for (unsigned visit = 1; visit <= 10; ++visit) {
        ASSERT_TRUE(Comes("PlayButton"));
        Player::Get().Lives->FillLives();
        BeginLevel();
        LevelPlayer somebody(driver, visit);
        // Up to 11 acts with pauses of 0 to 0.9 seconds. When 0 is drawn the game ends straight
        // after the level has begun.
        for (unsigned i = random() % 12; i > 0; --i) {
            somebody.Act();
            driver.RunFor(0.1f * static_cast<float>(random() % 10));
        }
        Quit();
        const Leftovers left = Leftovers::Count();
        EXPECT_EQ(left.objects, 0) << somebody.road;
        EXPECT_EQ(left.tweens, 0) << somebody.road;
        Begin();
    }
}

TEST_F(StartTest, TheBackKeyAsksBeforeItEndsTheGame) {
    ASSERT_TRUE(Comes("PlayButton"));
    // The second after the key gives a window time to open or close before it is asked about.
    const auto press = [this] {
        driver.PressKey(EKey::Back);
        driver.RunFor(1);
    };
    press();
    EXPECT_TRUE(GameWindowManager::Get().HasOpenedWindows());
    EXPECT_FALSE(Driver::CanBeTouched("PlayButton"));
    // The second press closes the question and must not be taken as a yes.
    press();
    EXPECT_FALSE(GameWindowManager::Get().HasOpenedWindows());
    EXPECT_TRUE(Driver::CanBeTouched("PlayButton"));
}

/// Without what the allocator keeps for later, which goes up and down with the workers.
std::size_t BytesInUse() {
    // Uordblks holds the bytes in use within the allocator's arenas and hblkhd those in blocks
    // mapped on their own. Large buffers can be found in the second alone, so both are added.
    const struct mallinfo2 all = ::mallinfo2();
    return all.uordblks + all.hblkhd;
}

TEST_F(StartTest, RestartsLeaveNothingBehind) {
    ASSERT_TRUE(Comes("PlayButton"));
    constexpr int KNOWN = 5; ///< restarts after which whatever is fetched while the player is at home is there
    constexpr std::size_t A_LITTLE = 1 << 20;
    Leftovers first;
    std::size_t early = 0;
    // The loop makes 16 restarts, 0 to 15. The measure is taken after number 5 and compared after
    // number 15, both odd and so of the same kind, with ten restarts between them.
    for (int i = 0; i <= 3 * KNOWN; ++i) { // of two kinds; the first and the last that count are of one
        ScreenManager::Get().DoSoftRestart(i % 2 == 0, false);
        // A restart that is under way refuses another.
        EXPECT_THROW(ScreenManager::Get().DoSoftRestart(true, false), Base::Error);
        ASSERT_TRUE(Comes("PlayButton")) << "restart " << i;
        EXPECT_EQ(Player::Get().Ads->OnAdResult.Count(), 1u); // else films are reported twice
        // Six seconds at home, with the workers finished before each, let late loading settle so
        // that it isn't mistaken for a leak.
        for (int second = 0; second < 6; ++second) {
            Workers::Finish();
            driver.RunFor(1);
        }
        if (i != KNOWN) continue;
        first = Leftovers::Count();
        early = BytesInUse();
    }
    EXPECT_EQ(Leftovers::Count(), first);
    // Memory may differ by less than 1 MiB over ten restarts, so a leak of some 105 kB in each
    // would be noticed. The counted leftovers must be equal.
    EXPECT_LT(BytesInUse(), early + A_LITTLE);
}

/// Each new session has a save of its own.
TEST_F(StartTest, FriendsWriteIntoTheSaveThatIsPlayed) {
    std::vector<User> friends(4);
    // The distance from the first element is the index, which gives "friend 0" to "friend 3". It
    // works because user is a reference into the vector.
    for (User& user : friends) user.Uid = "friend " + std::to_string(&user - friends.data());
    // Two rounds, with 4 and then 3 letters. Removing one in the first leaves 3 in the save, and
    // after the restart exactly these must come back from it.
    for (std::size_t letters = friends.size(); letters > 2; --letters) {
        ASSERT_TRUE(Comes("PlayButton"));
        PlayerSocial& social = PlayerSocial::Get();
        social.Friends.SetFriends(friends);
        ASSERT_EQ(social.Mail.LettersCount(), static_cast<int>(letters));
        social.Mail.RemoveLetter(social.Mail.GetLetter(0));
        EXPECT_EQ(Player::Get().GetData().fakeMail.fakeMailInfo.size(), letters - 1);
        ScreenManager::Get().DoSoftRestart(true, false);
    }
    ASSERT_TRUE(Comes("PlayButton"));
}

/// A run is any scene; it ends when it says so.
TEST_F(StartTest, ARunPaysAndLeadsBackToWhereItWasBegun) {
    ASSERT_TRUE(Comes("PlayButton"));
    // Plays one run from beginning to end with a given score, and checks that its scene is loaded
    // for the run and gone afterwards.
    const auto play = [this](int score) {
        ScreenManager::Get().SwitchToRunnerScreen("HintOverlay");
        EXPECT_TRUE(driver.RunUntil([] { return Workers::Finish(), Screen() == ScreenNames::Runner && IsAtRest(); }));
        EXPECT_TRUE(Scenes::IsLoaded("HintOverlay"));
        auto& runner = dynamic_cast<RunnerScreen&>(*ScreenManager::Get().CurrentScreen());
        runner.OnLevelEnded({.Score = score});
        EXPECT_TRUE(driver.RunUntil([] { return Screen() == ScreenNames::LOCATION && IsAtRest(); }));
        EXPECT_FALSE(Scenes::IsLoaded("HintOverlay"));
        // A run ends once. A second end is refused, so it can't be paid twice.
        EXPECT_THROW(runner.OnLevelEnded({}), Base::Error);
    };
    const int before = Player::Get().Money->GetSoftCount();
    play(0);
    ASSERT_TRUE(Comes("PlayButton"));
    play(7);
    // The run with score 0 has paid nothing, so the sum is that of the second run alone.
    EXPECT_EQ(Player::Get().Money->GetSoftCount(), before + 7);
    EXPECT_TRUE(driver.RunUntil([] { return GameUIController::Get().HasActiveOverlays(); })); // with the coins
}

TEST_F(StartTest, WhoLeavesARunIsPaidWhatTheScreenSays) {
    ASSERT_TRUE(Comes("PlayButton"));
    EXPECT_TRUE(GameAssetsController::Get().IsRunnerMetaReady);
    const int before = Player::Get().Money->GetSoftCount();
    OpenRunnerStartWindow("RunLane", false);
    ASSERT_TRUE(Comes("Play"));
    driver.Tap("Play");
    ASSERT_TRUE(driver.RunUntil([] { return Workers::Finish(), Screen() == ScreenNames::Runner && IsAtRest(); }));
    ASSERT_TRUE(Comes("Pause"));
    // Time for the run to get going and score, since the test asks for more than 0 below.
    driver.RunFor(6);
    driver.PressKey(EKey::Back);
    ASSERT_TRUE(Comes("Leave"));
    driver.PressKey(EKey::Back); // he stays after all
    ASSERT_TRUE(Comes("Pause"));
    driver.RunFor(2);
    // Read directly before Pause is tapped, so that the number on the screen is the one that gets
    // paid.
    const std::string score = Scenes::FindComponent<Runner::GameScreen>()->Score();
    EXPECT_GT(std::stoi(score), 0);
    driver.Tap("Pause");
    ASSERT_TRUE(Comes("Leave")); // the quiet button leaves
    driver.Tap("Leave");
    EXPECT_TRUE(driver.RunUntil([] { return Screen() == ScreenNames::LOCATION && IsAtRest(); }));
    EXPECT_EQ(Player::Get().Money->GetSoftCount(), before + std::stoi(score));
}

/// Over the place in which somebody has spoken; where it can't be loaded the story goes on.
TEST_F(StartTest, ARunAfterADialogueIsPaidBeforeTheStoryGoesOn) {
    ASSERT_TRUE(Comes("PlayButton"));
    // The library is shared, so the change reaches the service. The dialogue number in the step,
    // 1, is matched with the trigger "dialogue-id-1".
    auto& triggers = const_cast<ControlClient*>(ControlLibrary::Client())->runnerLevelTriggers;
    QuestStep step;
    step.stepDialog.dialog = 1;
    bool goesOn = false;
    triggers.clear();
    RunnerService::CheckAvailability(step)->Execute([&goesOn] { goesOn = true; });
    // Reading with exchange also lowers the flag, so the next check can't pass on an old answer.
    // Here the process has ended within Execute, without a frame.
    EXPECT_TRUE(std::exchange(goesOn, false)) << "the library names none";

    const int before = Player::Get().Money->GetSoftCount();
    GameUIController::Get().SwitchToEmpty(); // as while the story is told
    driver.RunFor(1);
    triggers = {{"dialogue-id-1", "RunLane"}};
    CurtainController::Get().ShowCurtainNow(); // the run is not seen through the story's frame
    RunnerService::CheckAvailability(step)->Execute([&goesOn] { goesOn = true; });
    ASSERT_TRUE(Comes("Pause"));
    EXPECT_FALSE(CurtainController::Get().Curtain()->IsShown());
    driver.RunFor(8);
    const int score = std::stoi(Scenes::FindComponent<Runner::GameScreen>()->Score());
    driver.Tap("Pause");
    ASSERT_TRUE(Comes("Leave")); // the quiet button leaves
    driver.Tap("Leave");
    // The coins show an overlay that waits for a tap, and the story goes on after it. Twenty
    // seconds are allowed.
    for (int i = 0; i < 40 && !goesOn; ++i) {
        driver.RunFor(0.5f);
        if (GameUIController::Get().HasActiveOverlays()) driver.Tap(Vec2{540, 700});
    }
    EXPECT_TRUE(std::exchange(goesOn, false));
    // The run had put the story's curtain away and must leave it as it was found.
    EXPECT_TRUE(CurtainController::Get().Curtain()->IsShown());
    CurtainController::Get().HideCurtain();
    EXPECT_GT(score, 0);
    EXPECT_EQ(Player::Get().Money->GetSoftCount(), before + score);

    RunnerService::CheckAvailability(step)->Execute([&goesOn] { goesOn = true; });
    EXPECT_TRUE(std::exchange(goesOn, false)) << "the game had ended before the quest was done: no second pay";
    // The run is remembered as passed and would be skipped again. Clearing the memory makes the
    // next call really try to load its scene.
    Player::Get().GetData().passedRunnerLevels.clear();

    triggers = {{"dialogue-id-1", "Nowhere"}};
    RunnerService::CheckAvailability(step)->Execute([&goesOn] { goesOn = true; });
    EXPECT_TRUE(driver.RunUntil([&goesOn] { return Workers::Finish(), goesOn; }));

    ScreenManager::Get().SwitchToRunnerScreen("Nowhere");
    // Before the switch has got going the player is still at home and at rest, and the check below
    // would succeed at once. A second lets it begin.
    driver.RunFor(1);
    EXPECT_TRUE(driver.RunUntil([] { return Screen() == ScreenNames::LOCATION && IsAtRest(); }));
    // Scenes that can't be loaded are reported as faults. Their number is left open, but it must
    // not be zero.
    expectedFaults = driver.FaultCount();
    EXPECT_GT(expectedFaults, 0);
}

/// Nothing begins before what it needs, every start comes to its end, and chance alone decides what comes when.
TEST_F(StartTest, WhoeverIsAskedMayAnswerWhenHeLikes) {
    Reachability::SetForced(EReachability::Local);
    // Gives back what was asked in a first start and in a restart after it. The inner Quit must
    // come before the return, since processes of the game point to mood.
    const auto start = [this](unsigned seed) {
        Quit();
        Mood mood(seed);
        Begin();
        IServerSteps::Set(std::make_shared<MoodyServer>(mood));
        IAssetSteps::Set(nullptr); // one at a time
        IAssetSteps::Set(std::make_shared<MoodyAssets>(mood));
        EXPECT_TRUE(Comes("PlayButton")) << "seed " << seed;
        // Takes the first list and leaves an empty one, so that the restart is recorded by itself.
        auto first = std::exchange(mood.asked, {});
        ScreenManager::Get().DoSoftRestart(true, false);
        EXPECT_TRUE(Comes("PlayButton")) << "restart after seed " << seed;
        Quit();
        return std::pair(first, mood.asked);
    };
    for (unsigned seed = 1; seed <= 3; ++seed) {
        auto [first, again] = start(seed);
        // The same seed is played a second time and must give the same list, including the place
        // of "lists", which is taken out only afterwards.
        EXPECT_EQ(start(seed).first, first) << "seed " << seed;
        // The erased count shows that the lists were fetched exactly once, wherever in the order
        // that was.
        EXPECT_EQ(std::erase(first, "lists"), 1u); // these wait for nobody
        const std::vector<std::string> inOrder{"sign-in",    "server",        "session", "bundles", "account",
                                               "test group", "bundles again", "levels",  "reward",  "shared art"};
        // Some answers come twice, yet each name stands here once: a repeated answer must not
        // carry the start a step further.
        EXPECT_EQ(first, inOrder) << "seed " << seed;
        // A restart has no sign-in and doesn't load the bundles from the beginning; it reloads
        // them twice, before the account and after the test group.
        const std::vector<std::string> inOrderAgain{"server",  "session",    "bundles again",
                                                    "account", "test group", "bundles again",
                                                    "levels",  "reward",     "shared art"};
        EXPECT_EQ(again, inOrderAgain) << "seed " << seed;
    }
}

/// The program may end at any moment.
TEST_F(StartTest, AStartThatIsCutShortLeavesNothingBehind) {
    Quit();
    // Some listeners may exist without any game, so their number is measured here and compared
    // later. Objects, tweens and routines must drop to zero.
    const Leftovers none = Leftovers::Count();
    std::mt19937 random(4);
    for (int i = 0; i < 12; ++i) {
        // From 0 to 499 frames, so a game may also be ended before its first frame.
        const unsigned frames = random() % 500;
        Begin();
        for (unsigned frame = 0; frame < frames; ++frame) {
            driver.Frame();
            // Work beside the loop is finished in every frame, so the point at which a start is
            // cut depends on the frame number and not on the machine's speed.
            Workers::Finish();
        }
        Quit();
        const Leftovers left = Leftovers::Count();
        EXPECT_EQ(left.objects, 0) << "after " << frames << " frames";
        EXPECT_EQ(left.tweens, 0) << "after " << frames << " frames";
        EXPECT_EQ(left.routines, 0) << "after " << frames << " frames";
        EXPECT_EQ(left.listeners, none.listeners) << "after " << frames << " frames";
    }
}

/// A step that fails ends the start, and the player hears of it.
TEST_F(StartTest, AStartThatFailsSaysSo) {
    class BrokenServer final : public IServerSteps {
        // One step throws instead of calling back. The others keep what the interface does by
        // default, so the start gets as far as this one.
        void TryCheckAbTest(Done) override { throw Base::Error("no test group"); }
    };
    Reachability::SetForced(EReachability::Local);
    IServerSteps::Set(std::make_shared<BrokenServer>());
    EXPECT_TRUE(Comes("Ok"));
    // The failure is also reported as a fault, so the count is taken over for the fixture's final
    // check.
    expectedFaults = driver.FaultCount();
    EXPECT_GT(expectedFaults, 0);
}

TEST_F(StartTest, APackageThatLacksAFileSaysSo) {
    Quit();
    const std::string whole = Files::ShippedFolder(), part = folder.Path() + "/part";
    Files::CreateFolder(part);
    // The copy consists of links to all entries except one. The paths are made absolute because a
    // relative link would be resolved from the new folder.
    for (const auto& entry : std::filesystem::directory_iterator(whole))
        if (const auto name = entry.path().filename(); name != "BundlesCacheInfo.txt")
            std::filesystem::create_symlink(std::filesystem::absolute(entry.path()),
                                            std::filesystem::path(part) / name);
    Files::SetShippedFolder(part);
    Begin();
    EXPECT_TRUE(Comes("Ok"));
    // The game ends before the folder is set back, so it doesn't change under a running session.
    Quit();
    Files::SetShippedFolder(whole);
    expectedFaults = driver.FaultCount();
    EXPECT_EQ(expectedFaults, 1);
}

/// The server may tell only when the home is ready, or the player in it, that another device has played on.
TEST_F(StartTest, ASaveThatComesLateIsSeen) {
    class LateServer final : public IServerSteps {
        std::shared_ptr<ISyncGame> SyncGame() override { return ServerAnswers::MakeSyncGame(); }
    };
    // Hands an answer of another device straight to the merge, with the player's own data and a
    // different level, since this fixture has no network.
    const auto play = [](std::uint32_t level) {
        ResponseGame server{"another", 1, Player::Get().GetData(), 0};
        server.syncData->levels.currentLevelOrder = level;
        Player::Get().Settings->SetDirty(false);
        SyncManager::Get().Merge(server, nullptr, 0, true);
    };
    // Reads the level from the home's button, so it tests what the player sees and not merely the
    // save. Call it after Comes, as the button must be there.
    const auto shown = [] { return Driver::FindTouchable("PlayButton")->FindChild("Face/Level")->Get<Label>().Text(); };
    AppOptions::Get().skipsWelcome = false;
    IServerSteps::Set(std::make_shared<LateServer>());
    ASSERT_TRUE(Comes("Accept"));
    driver.Tap("Accept");
    ASSERT_TRUE(Comes("playBtn"));
    // The home isn't open yet, so the new level only has to show when it does.
    play(6);
    AppOptions::Get().skipsWelcome = true; // no film
    ASSERT_TRUE(Comes("PlayButton"));
    EXPECT_TRUE(shown().ends_with('6')) << shown();
    play(7);
    // Here the home is already open and is left for the loading screen. This is awaited first,
    // because the old button could otherwise be taken for the new one.
    ASSERT_TRUE(driver.RunUntil([] { return Screen() == ScreenNames::LOADING; }));
    ASSERT_TRUE(Comes("PlayButton"));
    EXPECT_TRUE(shown().ends_with('7')) << shown();
}

} // namespace
} // namespace Quillmont::Game
