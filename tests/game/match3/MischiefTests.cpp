/*
 * Plays levels while a Mischief does random things to the device, then checks that the game can
 * still be played and leaves nothing behind. The fixture counts listeners and tweens once
 * everything that stays has been made. PlayLevel then starts a level, lets the mischief act, hands
 * the device back, usually plays on with a bot, and leaves, comparing with that count. Choices are
 * drawn from the level's seed, which the trace prints, and Host answers the game's questions
 * through real windows that the mischief can touch too.
 */
#include "Luck.h"
#include "engine/rules/RoundDigest.h"
#include "game/match3/ShownLevel.h"
#include "game/match3/screen/LevelBot.h"
#include "game/match3/views/InputMechView.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/board/LevelBoostPanel.h"
#include "platform/device/Screen.h"
#include "platform/driver/ScreenView.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/ui/Button.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game::M3 {
namespace {

using Params = Match3ScreenParamsForLoad;

/// Has some of everything, and asks with real windows.
struct Host final : ILevelGame {
    // The answer comes later, from whichever button is pressed: No gives false, Yes gives true.
    static void Ask(Action<bool> onDone) {
        ConfirmWindowEntry(
            "Well?", "What now?", "No", "Yes", [onDone] { onDone(false); }, [onDone] { onDone(true); }, false, true,
            true, false);
    }

    // Nothing is taken off when a boost is spent, so there are boosts to try at any time.
    int BoostCount(int) const override { return 3; }
    std::optional<MegaBoostScores> MegaBoost() const override { return {{3, 3, 1}}; }
    bool PlaysTutorials() const override { return playsTutorials; }
    void OpenOutOfTurnsWindow(int failCount, Action<std::optional<OutOfTurnsBoosts>> onDone) override {
        Ask([=](bool takes) {
            using enum EStartAndFailBoostsType;
            // More moves are granted only while the fail count is below 3. From then on even a Yes
            // gives nothing, so a level cannot be prolonged for ever.
            onDone(takes && failCount < 3 ? std::optional(OutOfTurnsBoosts{ColorBomb, Moves}) : std::nullopt);
        });
    }
    void ShowLevelWinOverlay(Action<> onDone) override {
        // Both answers lead on, since a win leaves nothing to decide.
        Ask([onDone](bool) { onDone(); });
    }
    void OpenRestartLevelWindow(const Params& params, Action<std::optional<Params>> onDone) override {
        // Copies the params, because the window answers long after the caller's reference may have
        // gone.
        Ask([=](bool again) { onDone(again ? std::optional(params) : std::nullopt); });
    }
    void OpenLevelQuitWindow(Action<bool> onDone) override { Ask(std::move(onDone)); }
    void OpenLevelSettings() override { Match3Screen::Get().TryQuit(); }

    bool playsTutorials = false;
};

/// Somebody who does anything at all to the device, at any moment.
class Mischief {
public:
    Mischief(LevelStage& stage, std::uint64_t seed)
        : _stage(stage), _random(seed), _winsBeforeItsTime(_random.Range(0, 3) == 0) {}

    void Act() {
        // Each kind has a weight, and the weights add up to 88, the limit of the draw below. A
        // draw of 45 loses 30, then 12, and falls below 0 at the next 10: a button is pressed.
        // Change the limit along with the weights, or the last kinds are never reached or some
        // draws do nothing.
        static constexpr std::pair<int, void (Mischief::*)()> KINDS[] = {
            {30, &Mischief::SwapNeighbours}, {12, &Mischief::TapCell},      {10, &Mischief::PressButton},
            {8, &Mischief::SwipeAnywhere},   {3, &Mischief::LeaveFinger},   {3, &Mischief::LoseTouches},
            {4, &Mischief::TryToLeave},      {4, &Mischief::LookElsewhere}, {6, &Mischief::TurnScreen},
            {5, &Mischief::ChangeTimeScale}, {2, &Mischief::Stall},         {1, &Mischief::Win},
        };
        int place = _random.Range(0, 88);
        for (const auto& [weight, act] : KINDS)
            if ((place -= weight) < 0) return (this->*act)();
    }

    /// Hands the device back as others hold it.
    void Stop() {
        // Fingers may still be down, time may stand still at scale 0, and the screen may have any
        // size; a bot or a check after that needs all three put right.
        Input::CancelAll();
        Time::SetScale(1);
        _driver.SetScreen({1080, 1920});
    }

private:
    template<class T, std::size_t N>
    const T& AnyOf(const T (&items)[N]) {
        return items[_random.Range(0, static_cast<int>(N))];
    }
    Vec2 AnyPoint() { return {_random.Range(0.0f, Screen::Size().x), _random.Range(0.0f, Screen::Size().y)}; }
    // Rows and columns from 0 to 9, whatever the size of the board, so some touches go beside it.
    GridCell AnyCell() { return {_random.Range(0, 10), _random.Range(0, 10)}; }

    void SwapNeighbours() {
        const GridCell from = AnyCell();
        // The neighbour in the next row or in the next column, with equal chance.
        const GridCell to = _random.Range(0, 2) ? GridCell{from.row + 1, from.col} : GridCell{from.row, from.col + 1};
        _driver.Swipe(InputMechView::GetScreenPoint(from), InputMechView::GetScreenPoint(to),
                      _random.Range(0.0f, 0.3f));
    }
    void TapCell() {
        const Vec2 point = InputMechView::GetScreenPoint(AnyCell());
        for (int i = _random.Range(1, 4); i > 0; --i) {
            _driver.Tap(point);
            _driver.RunFor(0.1f);
        }
    }
    void PressButton() {
        // Collects the buttons that are active now, windows included, and taps the middle of one.
        // It is a real touch, so something lying over the button may take it instead.
        std::vector<Vec2> places;
        for (const SceneObject* root : Scenes::Active().Roots())
            for (const Button* button : root->FindAllInChildren<Button>())
                places.push_back(ScreenView::RectOf(button->Owner()).Center());
        if (places.empty()) return; // the panels have left
        _driver.Tap(places.at(static_cast<std::size_t>(_random.Range(0, static_cast<int>(places.size())))));
    }
    void SwipeAnywhere() { _driver.Swipe(AnyPoint(), AnyPoint(), _random.Range(0.0f, 2.0f), _random.Range(0, 3)); }
    void LeaveFinger() {
        // Reports only that the finger went down. No release follows, so it stays on the screen
        // while other things happen.
        Input::Report({.kind = InputEvent::EKind::Down, .finger = _random.Range(0, 3), .position = AnyPoint()});
    }
    void LoseTouches() { Input::CancelAll(); }
    void TryToLeave() { _stage.screen.TryQuit(); }
    void LookElsewhere() {
        // Half the time the app is paused, otherwise it loses the focus and keeps running for a
        // moment before it gets it back.
        if (_random.Range(0, 2)) return _driver.Pause(_random.Range(0.0f, 4000.0f));
        Loop::SetFocused(false);
        _driver.RunFor(_random.Range(0.0f, 0.5f));
        Loop::SetFocused(true);
    }
    void TurnScreen() {
        constexpr Vec2 SIZES[] = {{1080, 1920}, {1920, 1080}, {1080, 2640}, {240, 320}, {1000, 1000}, {2560, 720}};
        _driver.SetScreen(AnyOf(SIZES), AnyOf({0.0f, 0.0f, 90.0f}));
    }
    // Three of the seven entries are 1, so normal speed is the likeliest; 0 stops time altogether.
    void ChangeTimeScale() { Time::SetScale(AnyOf({0.0f, 0.1f, 1.0f, 1.0f, 1.0f, 4.0f, 30.0f})); }
    void Stall() {
        // One frame of 2 to 20, with the driver's seed at 0 while it lasts. A fresh seed follows
        // for the frames after it.
        _driver.SetSeed(0);
        _driver.SetStep(_random.Range(2.0f, 20.0f));
        _driver.Frame();
        _driver.SetSeed(_random.Next());
    }
    void Win() {
        // In two players of three this does nothing. Otherwise early wins would cut many levels
        // short.
        if (_winsBeforeItsTime) _stage.screen.TryWinLevelForDebug();
    }

    LevelStage& _stage;
    // Taken from the member above it, and _winsBeforeItsTime draws from _random, so the order of
    // these members matters.
    Driver& _driver = _stage.driver;
    Base::Random _random;
    const bool _winsBeforeItsTime;
};

/// Levels are played by somebody who does anything at all, then by somebody sensible.
class MischiefTest : public testing::Test {
protected:
    MischiefTest() {
        _stage.screen.LeaveEvent.Add([this](std::optional<Params>) { _isOver = true; });
        for (const std::string& file : LevelStage::AllLevels())
            if (!_stage.Play(file).starts_with("Unknown mechId")) _files.push_back(file); // all of it can be seen
        // What comes for the first time begins to listen, and stays.
        const SceneObject& canvas = _stage.stage.GetCanvas().Owner();
        // Shows and hides the dark once, so that what it adds for good is part of the baseline and
        // does not look like a leak later.
        _stage.hud.ShowHiderPanel(4, canvas.FindInChildren<ChooseLevelBoostButton>()->Owner().GetRect());
        _stage.hud.HideHiderPanel();
        for (Ui::DummyButton* button : canvas.FindAllInChildren<Ui::DummyButton>(true)) {
            if (button->Owner().IsActive()) continue;
            // Switched on and straight off again: it makes its first subscription now and ends as
            // inactive as it was.
            button->Owner().SetActive(true);
            button->Owner().SetActive(false);
        }
        _stage.screen.Unload();
        LetWindowsComeAndGo();
        // Counted last, with no level loaded, so it holds only what outlives a level.
        _before = Leftovers::Count();
    }

    void PlayLevel(std::uint64_t seed) {
        Base::Random random(seed);
        const std::string& file = _files[static_cast<std::size_t>(random.Range(0, static_cast<int>(_files.size())))];
        SCOPED_TRACE(file + ", seed " + std::to_string(seed));
        ASSERT_EQ(Start(file, random), "");
        Mischief mischief(_stage, random.Next());
        // In half of the levels a bot moves at the same time as the mischief.
        std::optional<LevelBot> otherPlayer;
        if (random.Range(0, 2)) otherPlayer.emplace(random.Next());
        for (int i = random.Range(0, 80); i > 0 && !_isOver; --i) {
            mischief.Act();
            if (random.Range(0, 3) == 0) _stage.driver.RunFor(random.Range(0.0f, 3.0f));
        }
        mischief.Stop();
        // Has to go before PlayOn, which brings a bot of its own.
        otherPlayer.reset();
        // One level in four is left straight after the mischief, with whatever was still moving.
        if (random.Range(0, 4) > 0) PlayOn(random.Next());
        Leave();
    }

    int restCount = 0; ///< levels that were seen at rest

private:
    /// Windows stay, once as many are made as ever ask at the same time.
    void LetWindowsComeAndGo() {
        // Opens three at once, because windows are kept and used again; later questions then find
        // them already made.
        for (int i = 0; i < 3; ++i) Host::Ask({});
        _stage.driver.RunFor(2);
        Ui::WindowManager::Get().CloseAllWindows(false);
        _stage.driver.RunFor(2);
    }

    std::string Start(const std::string& file, Base::Random& random) {
        _isOver = false;
        _host.playsTutorials = random.Range(0, 2);
        _stage.driver.SetSeed(random.Next());
        Params params;
        // Begins at 1, as Play would turn a 0 into 1.
        params.seed = random.Range(1, 1000000);
        params.levelToPlay.coins = random.Range(0, 3) * 10;
        if (random.Range(0, 3) == 0) params.levelToPlay.complexity.emplace_back().steps = random.Range(1, 6);
        params.winStreakLevel = random.Range(0, 6);
        for (const int boost : {1, 2, 3})
            if (random.Range(0, 4) == 0)
                params.startBoosts.push_back({static_cast<EStartAndFailBoostsType>(boost), true});
        return _stage.Play(file, params);
    }

    bool IsAtRest() {
        return RoundInteractions::Get().M3RoundInteractionsAllowed() && _stage.screen.Round().AreAllMechIsStable();
    }

    void PlayOn(std::uint64_t seed) {
        Driver& driver = _stage.driver;
        // A question left open keeps the round from resting, so it is confirmed, with at most 20
        // tries.
        for (int i = 0; i < 20 && !_isOver && !driver.RunUntil([this] { return IsAtRest(); }, 1); ++i)
            if (Scenes::FindObject("Confirm")) driver.Tap("Confirm");
        // Meanwhile what flies to the panels arrives.
        if (!driver.RunUntil([this] { return _isOver || !IsAtRest(); }, 6)) {
            // Reached only when the round stayed at rest for the whole wait. Otherwise these
            // checks are skipped, and restCount tells the test how often they ran.
            ++restCount;
            ExpectTilesStandInTheirCells();
            ExpectPanelsShowWhatIsLeft();
            EXPECT_EQ(FindFaultsAtRest(_stage.screen.Round().Api()), "");
            ExpectTheSameWithoutViews(_stage.screen);
        }
        LevelBot bot(seed);
        const auto moveCount = [this] { return _stage.screen.Round().GetReplay().inputActionLogItems.size(); };
        // Three moves more than there are now, or the end of the level, prove that play goes on.
        const std::size_t enough = moveCount() + 3;
        EXPECT_TRUE(driver.RunUntil([&] { return _isOver || moveCount() >= enough; }, 600)) << ScreenView::List();
    }

    void Leave() {
        _stage.screen.EndWork();
        _stage.driver.RunFor(0.5f); // the curtains close, and things are still on their way
        _stage.screen.Unload();
        EXPECT_EQ(M3Pools::Get().UsedCount(), 0);
        EXPECT_EQ(TilesView::Get().Count(), 0u);
        // Steady short frames, so that what was still fading or closing is finished before the
        // count.
        _stage.driver.SetSeed(0);
        _stage.driver.SetStep(0.1f);
        _stage.driver.RunFor(2);
        EXPECT_EQ(RoundInteractions::Get().LockCount(), 0);
        Leftovers now = Leftovers::Count();
        EXPECT_EQ(now.tweens, _before.tweens);
        // A window that was closed before it came keeps one until it opens again.
        if (now.listeners > _before.listeners) {
            // Opens the windows once more and counts again; only what is still too much after that
            // is a leak.
            LetWindowsComeAndGo();
            now = Leftovers::Count();
        }
        // Fewer than before is fine, whereas tweens have to match exactly.
        EXPECT_LE(now.listeners, _before.listeners);
        EXPECT_EQ(_stage.driver.FaultCount(), 0);
    }

    LevelStage _stage;
    Host _host;
    std::vector<std::string> _files;
    Leftovers _before;
    bool _isOver = false;
};

/// `--gtest_shuffle --gtest_repeat=50` does other things each time.
TEST_F(MischiefTest, ALevelCanBePlayedOnAfterAnything) {
    constexpr int COUNT = 100;
    // Each value of Luck begins its own block of a hundred seeds: 7 starts at 700.
    const auto first = Luck() * COUNT;
    const auto isEnough = [&](std::uint64_t count) { return count >= COUNT && restCount > COUNT / 10; };
    // Goes on past 100 levels, up to 300, until more than 10 were seen at rest. A failed ASSERT
    // leaves only PlayLevel, so HasFailure is what stops the loop.
    for (std::uint64_t i = 0; i < 3 * COUNT && !isEnough(i) && !HasFailure(); ++i) PlayLevel(first + i);
    EXPECT_GT(restCount, COUNT / 10);
}

} // namespace
} // namespace Quillmont::Game::M3
