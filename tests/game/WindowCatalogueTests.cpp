#include "base/Random.h"
#include "core/util/InternetChecker.h"
#include "game/RegisterComponents.h"
#include "game/debug/windows/WindowCatalogue.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/player/LibraryDocuments.h"
#include "game/player/Player.h"
#include "game/player/library/LevelLibraries.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/EventWindows.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/PassWindows.h"
#include "game/shell/windows/RatingWindows.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/level/StartLevelWindow.h"
#include "game/ui/windows/AlertWindows.h"
#include "platform/assets/Bundle.h"
#include "platform/files/Files.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/loop/Workers.h"
#include "platform/tween/Tween.h"
#include "ui/UiFixture.h"
#include "ui/framework/RootContent.h"
#include <set>

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Base::Bind;
using State = Ui::BaseWindow::WindowState;

// Writes the calls into one text, so a single comparison covers both which calls came and in which
// order. The last entry has no space behind it because OnRateUsWindowOpened ends every case of the
// test.
class TestRateUs final : public IRateUs {
public:
    std::string WindowToOpen() const override { return chosen; }
    bool IsNativeShowsLimitReached() const override { return isLimitReached; }
    void RequestReview() override { heard += "review "; }
    void LogEvent(const std::string& action, int, const std::string&) override { heard += action + " "; }
    void LogOpenWindow() override { heard += "meta "; }
    void OnRateClick(int, bool isNative) override { heard += isNative ? "native " : "own "; }
    void OnRateUsWindowOpened(bool ownWindow) override { heard += ownWindow ? "window" : "none"; }

    std::string chosen, heard;
    bool isLimitReached = false;
};

class TestGame final : public IWindowGame, public Base::Trackable {
public:
    IRateUs* RateUs() const override { return &rateUs; }
    mutable TestRateUs rateUs;

    // The count rises at once and falls when the subscription ends. A window that forgets to give
    // its lock back leaves locks above 0.
    Base::Subscription LockRound() const override {
        ++locks;
        return Base::Subscription(Bind(this, [this] { --locks; }));
    }
    mutable int locks = 0;
};

class CatalogueTest : public Ui::FrameworkTest, public Base::Trackable {
protected:
    static void SetUpTestSuite() {
        // This runs once for each suite, and Monkey inherits it, so the lookup keeps the
        // components from being registered twice. The static bundle stays open for both suites.
        if (!ComponentTypes::Find("AlertWindow")) RegisterComponents();
        static const auto effects = Bundle::Open(Files::ShippedFolder() + "/bundles/MainM3.bundle");
    }
    // The player is set up and the services are in place before the manager exists, as windows may
    // ask for either. The destructor goes the opposite way and disposes of the manager while both
    // are still there.
    CatalogueTest() {
        player->CreateInitProcess()->Execute();
        player->CreateFinalizationProcess()->Execute();
        IWindowGame::Set(services);
        manager = std::make_unique<GameWindowManager>(AddLayer("Windows"), AddLayer("PendingWindows"));
    }
    ~CatalogueTest() override {
        manager->Dispose();
        IWindowGame::Set(nullptr);
        player.reset();
        Platform::Workers::Finish();
    }

    Transform& AddLayer(const char* name) {
        UiRect& layer = SceneObject::Create(name, canvas).GetRect();
        layer.SetAnchors({0, 0}, {1, 1});
        layer.SetSizeDelta({0, 0});
        return layer;
    }
    // Seconds are turned into frames of 0.05, so 1 makes 20 frames. Adding 0.5 rounds to the
    // nearest number; a plain cast could lose a frame when the quotient falls just short.
    static void Run(float seconds) { Frames(static_cast<int>(seconds / 0.05f + 0.5f), 0.05f); }
    // The word is copied into the action, which may run long after this call. A word that appears
    // twice in heard means that an action ran twice.
    Base::Action<> Note(std::string word) {
        return Bind(this, [this, word] { heard += word + " "; });
    }
    // The child must exist, since the result of the search is dereferenced without a check.
    static void TapChild(const Ui::Window& window, std::string_view name) { Tap(*window.Owner().FindDescendant(name)); }

    TemporaryFolder folder;
    LoadedLibraries libraries{SMALL_STORY};
    M3::LevelImporterFactory levelFiles{[](const std::string&) { return std::string(); }};
    std::unique_ptr<Player> player = std::make_unique<Player>();
    std::shared_ptr<TestGame> services = std::make_shared<TestGame>();
    std::unique_ptr<GameWindowManager> manager;
    std::string heard;
};

// The round is locked as soon as the window opens and free again once it has closed. Opening it a
// second time must return the same object rather than build another.
TEST_F(CatalogueTest, WindowsThatAreStillMissingOpenAsPlainFrames) {
    Ui::Window* window = OpenCollectionWindow(Note("seen"), true);
    ASSERT_NE(window, nullptr);
    EXPECT_EQ(window->Owner().Name(), "CollectionWindow");
    EXPECT_EQ(services->locks, 1);
    Run(1);
    TapChild(*window, "Ok");
    Run(1);
    EXPECT_EQ(heard, "seen ");
    EXPECT_EQ(services->locks, 0);
    EXPECT_EQ(OpenCollectionWindow(nullptr, true), window);
}

TEST_F(CatalogueTest, AQuestionIsAnsweredOnce) {
    // One template is used again with its buttons exchanged and then in the usual order, so the
    // third pass shows that the exchange does not stick.
    for (const bool isSwapped : {false, true, false}) {
        Ui::Window* window =
            OpenLibraryUpdateWindow("Title", "Text", "Ok", "Cancel", Note("no"), Note("yes"), isSwapped, true);
        Run(1);
        EXPECT_EQ(ConfirmWindow::CurrentInstance(), window);
        TapChild(*window, isSwapped ? "Cancel" : "Confirm");
        // Closing the window after the tap must not count as a second answer: heard has "yes" once
        // and no "no".
        manager->CloseCurrent(false);
        Run(1);
        EXPECT_EQ(heard, "yes ");
        heard.clear();
        EXPECT_EQ(ConfirmWindow::CurrentInstance(), nullptr);
    }
    OpenQuitWindow(Note("stay"), Note("leave"), true);
    Run(1);
    // A click beside the window answers like the refusing button. The second click comes while the
    // window is closing and must do nothing.
    manager->Hider().OnHiderClick.Raise();
    manager->Hider().OnHiderClick.Raise();
    Run(1);
    EXPECT_EQ(heard, "stay ");
}

/// One template serves all questions, but nobody's question is driven out by another.
TEST_F(CatalogueTest, EverybodyWhoAsksIsAnswered) {
    // Both questions are opened before a frame passes. The second gets a window of its own and
    // waits, and becomes the current instance only after the first is answered.
    Ui::Window* first = OpenQuitWindow(Note("stay"), Note("leave"), true);
    Ui::Window* second = OpenSkipQuestWindow(Note("wait"), Note("skip"), true);
    ASSERT_NE(first, second);
    Run(1);
    EXPECT_EQ(ConfirmWindow::CurrentInstance(), first);
    TapChild(*first, "Confirm");
    Run(1);
    EXPECT_EQ(ConfirmWindow::CurrentInstance(), second);
    TapChild(*second, "Cancel");
    Run(1);
    EXPECT_EQ(heard, "leave wait ");
    // Both windows are free by now, so the first is used again instead of a third being made.
    EXPECT_EQ(OpenQuitWindow(nullptr, nullptr, true), first);
    first->Close();
    Run(1);

    // The disk is full for each file that cannot be saved; one click is enough.
    heard.clear();
    // Alerts with the same text share one window, yet keep both callbacks. The version alert has
    // another text and is opened without the queue, so it is answered first, and then a single tap
    // gives "a b".
    Ui::Window* full = OpenDiskFullAlert(Note("a"), "Full", "Text", "Ok", true);
    EXPECT_EQ(OpenDiskFullAlert(Note("b"), "Full", "Text", "Ok", true), full);
    Ui::Window* old = OpenAppVersionErrorWindow("Old", "Text", "Ok", Note("c"), false);
    ASSERT_NE(old, full);
    Run(1);
    TapChild(*old, "Ok");
    Run(1);
    TapChild(*full, "Ok");
    Run(1);
    EXPECT_EQ(heard, "c a b ");
}

/// Two loads fail at once, and each wants to be tried again.
TEST_F(CatalogueTest, OneAlertAnswersEverybody) {
    int tries = 0;
    // The action refers to itself and to tries by reference, so both must live until the last
    // alert is closed. It opens a new alert from inside the closing of the old one on its first
    // two runs and stops at the third, which gives "a b", then one more "a" twice.
    const Base::Action<> retry = Bind(this, [&] {
        heard += "a ";
        if (++tries < 3) OpenAlert(retry, true);
    });
    OpenAlert(retry, true);
    OpenAlert(Note("b"), true);
    for (const char* expected : {"a b ", "a b a ", "a b a a "}) {
        Run(1);
        manager->CloseCurrent(true);
        Run(1);
        EXPECT_EQ(heard, expected);
    }
    EXPECT_FALSE(manager->HasOpenedWindows());
}

// With neither manager nor overlay, the callback runs at once and a fault is recorded, so the
// caller is not left waiting. With an overlay the callbacks are held back, and one tap runs both
// in the order of their alerts.
TEST_F(CatalogueTest, WithoutWindowsTheOverlayTellsOfFailures) {
    manager->Dispose();
    OpenAlert(Note("first"), true);
    EXPECT_EQ(heard, "first ");
    EXPECT_EQ(TakeFaults().size(), 1u);
    Ui::RootContent content;
    content.fatalErrorOverlay = Make<Ui::FatalErrorOverlay>("FatalErrorOverlay");
    OpenAlert(Note("second"), true);
    OpenAlert(Note("third"), true);
    Frames(1);
    Tap(*content.fatalErrorOverlay->Owner().FindDescendant("Ok"));
    EXPECT_EQ(heard, "first second third ");
    EXPECT_FALSE(content.fatalErrorOverlay->Owner().IsActive());
}

TEST_F(CatalogueTest, TheBankNeedsAConnection) {
    // This setting outlives the window and even the test, so it is switched on again below.
    Core::InternetChecker::SetDebugInternetIsOn(false);
    const auto notOpen = Bind(this, [this](Ui::BaseWindow&) { heard += "no bank "; });
    EXPECT_EQ(OpenBankWindow("", "", false, notOpen, true), nullptr);
    Run(1);
    manager->CloseCurrent(true);
    Run(1);
    Core::InternetChecker::SetDebugInternetIsOn(true);
    // The alert opens once more without a callback. Were the earlier one still attached, "no bank"
    // would be heard twice.
    OpenInternetAlertWindow(nullptr, true);
    Run(1);
    manager->CloseCurrent(true);
    Run(1);
    EXPECT_EQ(heard, "no bank ");
}

// The mail window is on screen, so the level window only stands in the queue, but it already
// counts as the current instance. That is enough for the battle pass to be refused, with its
// callback run at once and one fault recorded.
TEST_F(CatalogueTest, BattlePassesWaitForTheLevelWindow) {
    OpenMailWindow(nullptr, true);
    OpenStartLevelWindow("test", LevelLibrary::Get().GetItem(1), nullptr, false, nullptr,
                         true); // waits
    EXPECT_EQ(OpenBattlePassWindow(nullptr, "", "", Note("refused"), true), nullptr);
    EXPECT_EQ(heard, "refused ");
    EXPECT_EQ(TakeFaults().size(), 1u);
    EXPECT_NE(StartLevelWindow::CurrentInstance(), nullptr);
    // Ending the chain also drops windows that wait in the queue, and the current instance must go
    // with them.
    manager->EndWindowChainProcess(false); // it will not come
    EXPECT_EQ(StartLevelWindow::CurrentInstance(), nullptr);
}

TEST_F(CatalogueTest, ThePlayerIsAskedForARatingInTheChosenWay) {
    struct Case {
        const char *chosen, *heard, *window;
        bool isLimitReached = false;
    };
    // The rating way, the calls expected from it, the window to be opened and whether the limit
    // for native requests is reached. Native requests end with "none", because no window of the
    // game's own appears; at the limit "skip" takes the place of the review.
    constexpr Case CASES[] = {{"", "", ""},
                              {"stars", "window", "RateUsWindow_1"},
                              {"starsAndDrops", "window", "RateUsWindow_6"},
                              {"giftBefore", "window", "RateUsWindow_5"},
                              {"unheard of", "none", ""},
                              {"native", "review open meta native none", ""},
                              {"native", "skip meta none", "", true}};
    for (const Case& each : CASES) {
        TestRateUs& rateUs = services->rateUs;
        rateUs.chosen = each.chosen;
        rateUs.isLimitReached = each.isLimitReached;
        heard.clear();
        OpenRateUsWindowByType(Note("done"));
        EXPECT_EQ(std::exchange(rateUs.heard, {}), each.heard);
        // Without a window the callback has run already. With one it must wait until the window is
        // closed, and in both cases "done" is heard once by the end.
        EXPECT_EQ(heard.empty(), each.window[0] != 0);
        const bool hasWindow = manager->HasOpenedWindows();
        EXPECT_EQ(hasWindow, each.window[0] != 0);
        EXPECT_EQ(manager->WindowsLayer().Owner().FindChild(each.window) != nullptr, hasWindow);
        manager->CloseCurrent(true);
        Run(1);
        EXPECT_EQ(heard, "done ");
    }
    TakeFaults(); // the library has nothing to give
}

// The asset may go only when its window is closed. Disposing of it destroys the window, which
// empties the reference, and a second attempt finds nothing left to do.
TEST_F(CatalogueTest, WindowsInUseAreNotDisposedOf) {
    const Ref<Ui::Window> window = OpenMailWindow(nullptr, true);
    EXPECT_FALSE(GameWindowManager::TryDisposeWindowAsset("MailWindow"));
    Run(1);
    window->Close();
    Run(1);
    EXPECT_TRUE(GameWindowManager::TryDisposeWindowAsset("MailWindow"));
    EXPECT_FALSE(GameWindowManager::TryDisposeWindowAsset("MailWindow"));
    EXPECT_FALSE(window);
}

/// Everything that players and the game can do to windows, in any order and with frames of any length.
class Monkey : public CatalogueTest {
protected:
    Monkey() {
        manager->OnWindowOpeningEvent.Add(Bind(this, [this](Ui::BaseWindow& window) {
            ++openings;
            // Windows are used again, so the listener is added only the first time an id is seen.
            // Otherwise a window opened twice would add 2 to ends for one closing.
            if (known.insert(window.Id()).second) window.OnClosed.Add(Bind(this, [this](Ui::BaseWindow&) { ++ends; }));
        }));
        manager->OnFullScreenWindowsToggle.Add(Bind(this, [this](bool on) { isFullScreen = on; }));
    }
    // The base destructor disposes of the manager after the counters and the set of this class are
    // gone. Callbacks still attached would then write into destroyed members.
    ~Monkey() override { DropCallbacks(); } // the manager lives on

    std::vector<Ui::BaseWindow*> Windows() const {
        return manager->WindowsLayer().Owner().FindAllInChildren<Ui::BaseWindow>(true);
    }
    void OpenAny(bool useQueue) {
        const auto rows = WindowCatalogue();
        // The upper bound of Range is not included, so the size itself can be passed for an index.
        const auto& row = rows[static_cast<std::size_t>(random.Range(0, static_cast<int>(rows.size())))];
        row.open(useQueue);
    }
    // What to open is drawn when the action runs, not when it is made. Used as a callback, it
    // opens windows while others are just closing.
    Base::Action<> OpenNext() {
        return Bind(this, [this] { OpenAny(random.Range(0, 2) == 0); });
    }

    // One of 16 equally likely steps; five of them open something, so windows pile up. The window
    // chosen beforehand may be closed already, which is why the cases that close it look at its
    // state.
    void Act() {
        const auto windows = Windows();
        Ui::BaseWindow* any =
            windows.empty() ? nullptr
                            : windows[static_cast<std::size_t>(random.Range(0, static_cast<int>(windows.size())))];
        switch (random.Range(0, 16)) {
        case 0:
        case 1:
        case 2:
            return OpenAny(true);
        case 3:
        case 4:
            return OpenAny(false);
        case 5:
        case 6:
            if (any && any->State() != State::Closed) any->Close();
            return;
        case 7:
            if (any && any->State() != State::Closed) any->OnCloseTriggered();
            return;
        case 8:
            return manager->CloseCurrent(random.Range(0, 2) == 0);
        case 9:
        case 10:
            return manager->Hider().OnHiderClick.Raise();
        case 11:
            return BeginChain();
        case 12:
            return OpenAlert(random.Range(0, 2) == 0 ? OpenNext() : nullptr, true);
        case 13:
            if (any) any->OnceClosed([next = OpenNext()](Ui::BaseWindow&) { next(); });
            if (any) FailOnce(random.Range(0, 2) == 0 ? any->OnClosing : any->OnOpening);
            return;
        case 14:
            // A second draw makes this rare: 1 in 16 · 8 = 128 steps, or about twice in a run of
            // 300. The end of a chain below comes about once, 1 in 16 · 20 = 320.
            if (random.Range(0, 8) == 0) manager->CloseAllWindows(false);
            return;
        case 15:
            if (random.Range(0, 20) == 0) manager->EndWindowChainProcess(false);
            return;
        }
    }

    // The listener stays on the event, but the flag is set before the throw, so later calls pass.
    // The flag is shared because it has to outlive this function.
    void FailOnce(Base::Event<Ui::BaseWindow&>& event) {
        const auto isDone = std::make_shared<bool>();
        event.Add([isDone](Ui::BaseWindow&) {
            if (!std::exchange(*isDone, true)) throw Base::Error("a listener of the monkey");
        });
    }

    // One to three mail windows in a row. Each step reports that it is done only when its window
    // closes, so the chain stays open while the random steps go on.
    void BeginChain() {
        auto chain = std::make_shared<Core::SerialProcess>();
        for (int i = random.Range(1, 4); i > 0; --i)
            chain->AddAsyncAction(Bind(this, [this](Base::Action<> done) {
                Ui::Window* window = OpenMailWindow(nullptr, random.Range(0, 2) == 0);
                window->OnceClosed([done](Ui::BaseWindow&) { done(); });
            }));
        manager->BeginWindowChainProcess(chain);
    }

    void CheckVisibleWindowsAreKnown() const {
        int visible = 0;
        for (const Ui::BaseWindow* window : Windows())
            visible += window->Owner().IsActive() && window->State() != State::Closed;
        // A window on screen that the manager takes for closed or for still waiting would push the
        // visible count above this difference.
        EXPECT_LE(visible, manager->OpenedWindowsAmount() - manager->GetQueuedWindowsCount());
    }

    void CloseEverything() {
        // Closing can open new windows through callbacks, so one pass is not enough. The limit of
        // 2000 turns windows that never end into a failed check instead of a test that hangs.
        for (int i = 0; i < 2000 && (manager->HasOpenedWindows() || manager->HasWindowsChain()); ++i) {
            manager->CloseCurrent(true);
            Run(0.5f);
        }
        Run(1);
    }

    Base::Random random{0};
    std::set<std::int64_t> known;
    int openings = 0, ends = 0;
    bool isFullScreen = false;
};

// Fifteen runs of 300 steps share one manager, so whatever a run leaves behind would show in the
// next. After each, the locks and tweens must be at 0 and every opening must have had its closing.
TEST_F(Monkey, LeavesNothingOpenAndNothingLocked) {
    std::size_t objects = 0;
    for (std::uint64_t seed = 1; seed <= 15; ++seed) {
        SCOPED_TRACE(seed);
        random = Base::Random(seed);
        for (int step = 0; step < 300; ++step) {
            Act();
            // Zero to two frames, most of them short. One draw in ten takes frames of 0.7, long
            // enough to jump over much of an animation.
            Frames(random.Range(0, 3), random.Range(0, 10) == 0 ? 0.7f : random.Range(0.001f, 0.05f));
            CheckVisibleWindowsAreKnown();
        }
        CloseEverything();
        ASSERT_FALSE(manager->HasOpenedWindows());
        EXPECT_FALSE(manager->HasWindowsChain());
        EXPECT_EQ(manager->Hider().State(), Ui::WindowsHider::WindowsHiderState::Hide);
        EXPECT_EQ(services->locks, 0);
        EXPECT_EQ(Tweens::ActiveCount(), 0);
        EXPECT_EQ(openings, ends);
        EXPECT_FALSE(isFullScreen);
        for (const Ui::BaseWindow* window : Windows()) EXPECT_FALSE(window->Owner().IsActive()) << window->ToText();
        objects = std::max(objects, Windows().size());
        // Three kinds of fault belong to the game played here: a battle pass beside the level
        // window, a bank opened twice, and the errors that FailOnce throws. Anything else fails
        // the test.
        for (const std::string& fault : TakeFaults())
            EXPECT_TRUE(fault.find("Opening BP window while having") != fault.npos ||
                        fault.find("multi-opening of bankWindow") != fault.npos || fault.starts_with("a listener"))
                << fault;
        // Later runs would start from a broken state and only repeat the failure.
        if (HasFailure()) return;
    }
    // Guards against a test that passes because hardly anything was opened.
    EXPECT_GT(openings, 1000);
    // One for each template, and more for questions that wait at the same time.
    EXPECT_LE(objects, WindowCatalogue().size() + 8);
    // With true the window objects themselves are removed, not just closed. The next opening then
    // has to build its window anew, and it must be the only one.
    manager->CloseAllWindows(true);
    EXPECT_TRUE(Windows().empty());
    OpenAny(true);
    EXPECT_EQ(Windows().size(), 1u);
}

} // namespace
} // namespace Quillmont::Game
