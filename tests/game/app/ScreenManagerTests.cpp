/*
 * Screen switches are driven with dummy screens that write every call they hear into a shared
 * journal, and the tests compare it with the expected order. The manager makes these screens and
 * moves curtains, and the callbacks of both go through Pending, which answers at once or holds
 * them back for a random later moment. The first tests use immediate answers and exact
 * transcripts. The last one mixes random requests with random answers and checks what must hold in
 * any order.
 */
#include "base/Text.h"
#include "core/CoreFixture.h"
#include "game/shell/BaseScreenManager.h"
#include <gmock/gmock.h>
#include <random>

namespace Quillmont::Game {
namespace {

using StateType = BaseScreenManager::StateType;
using Base::Action;

/// Answers that come later, in any order that a test likes.
struct Pending {
    std::vector<Action<>> answers;
    std::mt19937 random;
    bool atOnce = true; ///< else as chance has it

    // With atOnce unset, about half of the answers are still given inside the call and the rest
    // are kept until RunOne picks them. Both ways matter, since a caller may be re-entered before
    // its own call has returned.
    void Answer(Action<> done) {
        if (atOnce || random() % 2 == 0) done();
        else answers.push_back(std::move(done));
    }
    void RunOne() {
        if (answers.empty()) return;
        const auto at = answers.begin() + static_cast<std::ptrdiff_t>(random() % answers.size());
        // The answer is copied out and erased before it runs, because running it may add new
        // answers and so move the vector's elements.
        const Action<> answer = *at;
        answers.erase(at);
        answer();
    }
};

struct Journal {
    Pending pending;
    std::vector<std::string> lines;
    bool curtainsClosed = false;
    int working = 0, mostWorking = 0;
    void Add(const std::string& line) { lines.push_back(line); }
    // Returns the lines joined by spaces and leaves the journal empty, so each expectation covers
    // what has happened since the last Take.
    std::string Take() { return Base::Join(std::exchange(lines, {}), " "); }
};

class DummyScreen final : public BaseScreen {
public:
    DummyScreen(const std::string& name, Journal& journal) : BaseScreen(name), _journal(journal) {}

private:
    void PerformInit(Action<> onDone) override { Wait("init", std::move(onDone)); }
    void PerformLoad(const ScreenParams&, Action<> onDone) override { Wait("load", std::move(onDone)); }
    void PerformBeginDisplaying() override { Add("show"); }
    void PerformBeginWork() override {
        Add("work");
        // At both ends of the work the base class must not yet, or no longer, report the screen as
        // working: the flag is up strictly between the two hooks.
        EXPECT_FALSE(IsWorking());
        // The highest count is kept, so two screens that worked at the same time are noticed even
        // after one of them has rested.
        _journal.mostWorking = std::max(_journal.mostWorking, ++_journal.working);
    }
    void PerformEndWork() override {
        Add("rest");
        EXPECT_FALSE(IsWorking());
        --_journal.working;
    }
    void PerformEndDisplaying() override { Add("hide"); }
    void PerformUnload() override { Add("unload"); }
    std::shared_ptr<Core::Process> PerformDispose() override {
        Add("dispose");
        return Core::ProcessFactory::CreateEmpty();
    }
    void Add(const std::string& line) { _journal.Add(Name() + "-" + line); }
    void Wait(const std::string& line, Action<> onDone) {
        Add(line);
        _journal.pending.Answer(std::move(onDone));
    }

    Journal& _journal;
};

class DummyManager final : public BaseScreenManager {
public:
    // The journal is bound before the body runs. Init and Start may reach the virtual hooks from
    // here, since the object is already a DummyManager in its own constructor body.
    explicit DummyManager(Journal& journal) : _journal(journal) {
        Init();
        Start();
    }
    int failures = 0;

private:
    void PerformInit() override {}
    void PerformStart() override {}
    // The name "Nowhere" yields no screen, which is how a test provokes a failed switch.
    std::unique_ptr<BaseScreen> CreateScreen(const std::string& name) override {
        return name == "Nowhere" ? nullptr : std::make_unique<DummyScreen>(name, _journal);
    }
    void PerformShowCurtains(Action<> onDone) override { Curtains(true, std::move(onDone)); }
    void PerformHideCurtains(Action<> onDone) override { Curtains(false, std::move(onDone)); }
    void Curtains(bool closed, Action<> onDone) {
        // Closing closed curtains or opening open ones is an error, so closings and openings must
        // alternate.
        EXPECT_NE(_journal.curtainsClosed, closed);
        _journal.curtainsClosed = closed;
        _journal.Add(closed ? "close" : "open");
        _journal.pending.Answer(std::move(onDone));
    }
    void OnSwitchFailed() override { ++failures; }

    Journal& _journal;
};

class ScreenManagerTest : public Core::CoreTest {
protected:
    Journal journal;
    // Declared after the journal, to which it holds a reference, and therefore destroyed before
    // it.
    DummyManager manager{journal};
};

TEST_F(ScreenManagerTest, ASwitchGoesFromOneScreenToTheNextBehindCurtains) {
    manager.SwitchToScreen("A", false, nullptr);
    EXPECT_EQ(journal.Take(), "A-init A-load A-show A-work");
    manager.SwitchToScreen(
        "B", true, nullptr, nullptr, [this](Action<> done) { journal.Add("between"), done(); },
        [this](Action<> done) { journal.Add("gone"), done(); });
    EXPECT_EQ(journal.Take(), "A-rest close A-hide A-unload gone between B-init B-load B-show open B-work");
    EXPECT_EQ(manager.PreviousScreen()->Name(), "A");
    // A switch to the screen that is already shown unloads and loads it again. There is no second
    // "B-init", as initialisation belongs to a screen's first use.
    manager.SwitchToScreen("B", false, nullptr);
    EXPECT_EQ(journal.Take(), "B-rest B-hide B-unload B-load B-show B-work");
}

TEST_F(ScreenManagerTest, APreSwitchedScreenWaitsBesideTheOneThatIsShown) {
    manager.SwitchToScreen("A", false, nullptr);
    manager.PreLoadScreen("B", nullptr, nullptr);
    journal.Take();
    manager.PreSwitchToScreen("B", nullptr, nullptr);
    EXPECT_EQ(journal.Take(), "B-load");
    EXPECT_TRUE(manager.CurrentScreen()->IsWorking());
    // While a pre-switched screen waits, an ordinary switch is refused and the state stays as it
    // was. The post-switch below is what ends the waiting.
    EXPECT_THROW(manager.SwitchToScreen("C", false, nullptr), Base::Error);
    EXPECT_EQ(manager.State(), StateType::PreSwitchedStandby);
    manager.PostSwitchToScreen("B", true, nullptr);
    EXPECT_EQ(journal.Take(), "A-rest close A-hide A-unload B-show open B-work");
    EXPECT_EQ(manager.State(), StateType::Standby);
}

TEST_F(ScreenManagerTest, ARestartLeavesOneScreen) {
    for (const char* name : {"A", "B", "Loading"}) manager.SwitchToScreen(name, false, nullptr);
    manager.PreLoadScreen("C", nullptr, nullptr);
    journal.Take();
    const auto disposal = manager.DisposeAllScreensWithExcept("Loading");
    // Asking for the disposal does nothing by itself; screens are disposed of when the returned
    // process is executed.
    EXPECT_EQ(journal.Take(), "");
    disposal->Execute();
    EXPECT_EQ(journal.Take(), "A-dispose B-dispose C-dispose");
    EXPECT_EQ(manager.CurrentScreen()->Name(), "Loading");
    EXPECT_EQ(manager.PreviousScreen(), nullptr);
    // A was disposed of, so it is made anew and has to go through "A-init" again.
    manager.SwitchToScreen("A", false, nullptr);
    EXPECT_EQ(journal.Take(), "Loading-rest Loading-hide Loading-unload A-init A-load A-show A-work");
}

TEST_F(ScreenManagerTest, AScreenThatCannotBeMadeIsReported) {
    manager.SwitchToScreen("Nowhere", false, nullptr);
    EXPECT_EQ(manager.failures, 1);
    EXPECT_THAT(TakeFaults(), testing::ElementsAre(testing::HasSubstr("failed to create screen by name: Nowhere")));
}

/// Whatever is asked at whatever time: screens hear their calls in the one order there is (they throw otherwise, which
/// the log would tell), at most one is with the player, and a refused call changes nothing.
TEST_F(ScreenManagerTest, NoOrderOfCallsBringsScreensIntoDisorder) {
    for (unsigned seed = 0; seed < 100; ++seed) {
        Journal chaos;
        chaos.pending.atOnce = false;
        std::mt19937& random = chaos.pending.random;
        // The seed fixes requests and answers alike, since both draw from this generator. A seed
        // and a step from a failure message are enough to repeat the run.
        random.seed(seed);
        DummyManager screens(chaos);
        std::string preSwitched;
        int answers = 0, expected = 0;
        for (int step = 0; step < 300; ++step) {
            if (random() % 2 == 0) {
                chaos.pending.RunOne();
                continue;
            }
            // Four names, A to D, are few enough that requests often meet a screen that is already
            // known or shown.
            const std::string name(1, static_cast<char>('A' + random() % 4));
            const bool curtains = random() % 2 == 0;
            const auto type = static_cast<BaseScreenManager::SwitchType>(random() % 3);
            const StateType before = screens.State();
            // State and number of lines are noted before the call. After a refusal both must be
            // unchanged, which shows that the manager checks before it acts.
            const std::size_t said = chaos.lines.size();
            const bool isPost = type == BaseScreenManager::SwitchType::Post;
            // A post-switch needs a screen standing by from a pre-switch; the two other kinds need
            // plain standby. While a switch is under way neither holds, so all three are refused.
            const bool mayRun = before == (isPost ? StateType::PreSwitchedStandby : StateType::Standby);
            if (mayRun && isPost && name != preSwitched) continue; // throws, but too late to stay as it was
            const bool isShown = screens.CurrentScreen() && screens.CurrentScreen()->Name() == name;
            if (mayRun && type == BaseScreenManager::SwitchType::Pre && isShown) continue; // is loaded already
            const auto done = [&answers] { ++answers; };
            try {
                if (isPost) screens.PostSwitchToScreen(name, curtains, done);
                else if (type == BaseScreenManager::SwitchType::Pre) screens.PreSwitchToScreen(name, nullptr, done);
                else screens.SwitchToScreen(name, curtains, nullptr, done);
                ASSERT_TRUE(mayRun) << "seed " << seed << ", step " << step;
                if (type == BaseScreenManager::SwitchType::Pre) preSwitched = name;
                ++expected;
            } catch (const Base::Error&) {
                ASSERT_FALSE(mayRun) << "seed " << seed << ", step " << step;
                ASSERT_EQ(chaos.lines.size(), said);
                ASSERT_EQ(screens.State(), before);
            }
        }
        while (!chaos.pending.answers.empty()) chaos.pending.RunOne();
        // Once the held answers have run out, every accepted request must have called its callback
        // exactly once in total: fewer means a lost switch, more a doubled one.
        ASSERT_EQ(answers, expected) << "seed " << seed;
        ASSERT_LE(chaos.mostWorking, 1) << "seed " << seed;
        // Guards against a run in which nearly everything was refused and the checks above proved
        // little.
        ASSERT_GT(expected, 10);
    }
}

} // namespace
} // namespace Quillmont::Game
