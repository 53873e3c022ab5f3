/*
 * Plays a round, saves it as replay text, loads that text and demands that the second run goes
 * exactly like the first. Probes stand in for three mechs of the real table and write what reaches
 * them into a common story, together with the time and a random number. The level must be filled
 * before round.Load, and the replay text must be fetched before round.Clear, which empties the
 * log. Further tests cover empty replays and values that the text can hold only in part.
 */
#include "base/Text.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/Level.h"
#include "engine/core/LevelFiles.h"
#include "engine/core/ReplayText.h"
#include "engine/mechs/flow/EventTokenLevelMech.h"
#include "engine/mechs/moves/GravityLevelMech.h"
#include "engine/mechs/moves/SwapLevelMech.h"
#include "engine/mechs/moves/TurnLevelMech.h"
#include "engine/rules/LevelRound.h"

using namespace Quillmont;
using namespace Quillmont::Match3;

namespace {

/// What happened to the round, with its time and a random number, as all would differ after any change of order.
thread_local std::string story;

// Telling draws from the round's own generator, so it takes part in what it records. One call too
// many or too few changes the numbers of later entries.
void Tell(MechApi& api, std::string_view what) {
    story += Base::Format("{0}:{1}:{2} ", api.LevelRoundPassedTime(), what, api.Random().GetInt(1000));
}

// Takes part in replays through its log: the actions it returns are those the round can play again
// later. It accepts every action, so the story depends on when actions arrive and not on what the
// board allows.
class InputProbe final : public BaseMech, public IInputMech, public IUpdatableMech {
public:
    static constexpr int ID = MechId::INPUT;
    bool TryTriggerAction(const InputAction& action) override {
        _log.push_back({Api().LevelRoundPassedTime(), action});
        Tell(Api(), ToText(action));
        // A task set for later shows whether scheduled actions also run at the same time and in
        // the same order during playback.
        Api().ScheduleAction(7, [this] { Tell(Api(), "task"); });
        return true;
    }
    const std::vector<InputActionLogItem>& GetActionLogItems() const override { return _log; }
    // One draw for each update. The stories can agree only if playback makes as many updates
    // between two entries as the first run did, however the time is cut into calls.
    void Update(int) override { Api().Random().GetValue(); }

private:
    std::vector<InputActionLogItem> _log;
};

class StartBonusProbe final : public BaseMech, public IStartBonusMech {
public:
    static constexpr int ID = MechId::START_BONUS;
    void AllowStart() override { Tell(Api(), "start"); }
};

// Only keeps the prices, so that a round has some to put into its replay.
class MagicTimeProbe final : public BaseMech, public IMagicTimeMech {
public:
    static constexpr int ID = MechId::MAGIC_TIME;
    MagicTimePrices Prices() const override { return _prices; }
    void FixPrices(const MagicTimePrices& prices) override { _prices = prices; }

private:
    MagicTimePrices _prices;
};

// The descriptors store the addresses of these objects, which therefore have to outlive every
// table made below.
constexpr MechKind INPUT_PROBE = MechKindOf<InputProbe>, START_BONUS_PROBE = MechKindOf<StartBonusProbe>,
                   MAGIC_TIME_PROBE = MechKindOf<MagicTimeProbe>;

// Works on a copy, so the shared table stays as it is for other tests. The probes carry the ids of
// the mechs they replace, and the rest of the table remains real.
std::vector<MechDescriptor> MechsWithProbes() {
    std::vector<MechDescriptor> mechs(Mechs().begin(), Mechs().end());
    for (MechDescriptor& mech : mechs) {
        if (mech.id == MechId::INPUT) mech.mech = &INPUT_PROBE;
        if (mech.id == MechId::START_BONUS) mech.mech = &START_BONUS_PROBE;
        if (mech.id == MechId::MAGIC_TIME) mech.mech = &MAGIC_TIME_PROBE;
    }
    return mechs;
}

class Playback : public testing::Test {
protected:
    void SetUp() override {
        // The story is global to the thread and would otherwise begin with the entries of the test
        // before.
        story.clear();
        level.Import(JsonLevelImporter(ReadLevelFile("formats/least.json")));
    }

    std::vector<MechDescriptor> mechs = MechsWithProbes();
    Level level;
    // Declared after mechs because it is built from that table; members are made in the order of
    // their declaration.
    LevelRound round{mechs};
};

} // namespace

TEST_F(Playback, RepeatsTheRoundAndItsReplay) {
    level.LoadRandomSeed(4711);
    level.levelId = 12;
    level.levelLib = 1;
    level.GetMech<StartBonusLevelMech>().startBoostsInfos = {{EStartAndFailBoostsType::ColorBomb, true}};
    level.GetMech<EventTokenLevelMech>().enabled = true;
    ASSERT_EQ(round.Load(level), 0);
    round.FindMech<IMagicTimeMech>()->FixPrices({{2, 2, 2, 2}, {9, 9, 9, 9}});
    round.TryTriggerInputAction({.id = InputActionId::ANY_KEY});
    round.Update(20);
    round.AllowStartBonuses();
    round.TryTriggerInputAction({.id = InputActionId::BOOST_TILE_TRIGGER, .pos = {1, 2}});
    round.TryTriggerInputAction({.id = InputActionId::SKIP});
    round.Update(60000);
    round.TryTriggerInputAction({.id = InputActionId::EXIT});
    round.Update(50);
    // The exchange also empties the story for the second run.
    const std::string firstStory = std::exchange(story, {}), replayText = round.GetEncodedReplay();
    round.Clear();
    EXPECT_EQ(round.GetReplay().inputActionLogItems.size(), 0u);

    auto replay = std::make_shared<Replay>();
    ASSERT_EQ(TryLoadReplayFromString(replayText, *replay), EDecodeErrorType::None);
    // Seed, start boosts, event token and prices are not set again. For the texts at the end to be
    // equal, they have to come out of the replay.
    level.Clear();
    level.Import(JsonLevelImporter(ReadLevelFile("formats/least.json")));
    level.levelId = 12;
    level.levelLib = 1;
    level.replay.LoadForPlayback(replay);
    ASSERT_EQ(round.Load(level), 0);
    EXPECT_TRUE(round.IsReplayPlaybackMode());
    EXPECT_EQ(round.RandomSeed(), 4711);
    round.AllowStartBonuses(); // the views of another day: the replay knows better
    // The same 20 + 60000 + 50 = 60070 as before, but in steps of 7. That makes 8581 full steps up
    // to 60067 and a last one of 3, which std::min cuts to size.
    for (int time = 0; time < 60070; time += 7) round.Update(std::min(7, 60070 - time));
    EXPECT_FALSE(round.IsReplayPlaybackMode());
    EXPECT_EQ(story, firstStory);
    EXPECT_EQ(round.GetEncodedReplay(), replayText);
}

// With no action to wait for, playback starts and finishes inside Load. The listener must
// therefore be set before it, and the seed of the replay still applies.
TEST_F(Playback, OfAnEmptyLogEndsWhileLoading) {
    struct Listener : ILevelRoundListener {
        std::string heard;
        void OnLevelRoundReplayPlaybackStarted() override { heard += "started "; }
        void OnLevelRoundReplayPlaybackFinished() override { heard += "finished "; }
    } listener;
    round.listener = &listener;
    auto replay = std::make_shared<Replay>();
    replay->randomSeed = 99;
    level.replay.LoadForPlayback(replay);
    ASSERT_EQ(round.Load(level), 0);
    EXPECT_EQ(listener.heard, "started finished ");
    EXPECT_EQ(round.RandomSeed(), 99);
}

// Load trims the level itself to what the replay text can hold, so that the round being played and
// its later playback use the same numbers. That is why the checks read the level again after
// loading.
TEST_F(Playback, OfATunedRoundIsPossible) {
    auto& gravity = level.GetMech<GravityLevelMech>();
    gravity.maxVel = 0.00012345f;
    gravity.acc = 0.0000004f;
    level.GetMech<SwapLevelMech>().swapDuration = 70000;
    level.GetMech<TurnLevelMech>().turnCountOverride = 300;
    level.LoadRandomSeed(1);
    level.levelId = 100000;
    auto& overrides = level.GetMech<GeneratorLevelMech>().genColorWeightOverrides;
    for (int i = 0; i < 40; ++i) overrides.push_back({i % 7, i});
    ASSERT_EQ(round.Load(level), 0);
    EXPECT_EQ(gravity.maxVel, 0); // its acceleration is too small to be kept
    EXPECT_EQ(overrides.size(), 5u);
    // The indices 1, 8, 15, 22, 29 and 36 all name colour 1, and the entry that remains has 36,
    // the last and largest of them. In this way 40 overrides shrink to five.
    EXPECT_EQ(overrides[0].weightInHundredths, 36);
    Replay replay;
    ASSERT_EQ(TryLoadReplayFromString(round.GetEncodedReplay(), replay), EDecodeErrorType::None);
    EXPECT_EQ(replay.swapDuration, level.GetMech<SwapLevelMech>().swapDuration);
    // A count of 300 is stored as 255, the largest value of one byte.
    EXPECT_EQ(replay.turnCountOverride, 255);

    // With an acceleration large enough to be kept, the speed survives too, but only to six
    // decimals: 0.00012345 becomes 0.000123.
    gravity.maxVel = 0.00012345f;
    gravity.acc = 0.0001f;
    round.Clear();
    ASSERT_EQ(round.Load(level), 0);
    ASSERT_EQ(TryLoadReplayFromString(round.GetEncodedReplay(), replay), EDecodeErrorType::None);
    EXPECT_EQ(replay.gravityMaxVel, gravity.maxVel);
    EXPECT_EQ(gravity.maxVel, 0.000123f);
}

// The replay names a top speed but no acceleration. Loading must set the speed to 0, as it does
// above for an acceleration that is too small.
TEST_F(Playback, FallsAtTheUsualSpeedWithoutAcceleration) {
    auto replay = std::make_shared<Replay>();
    replay->randomSeed = 99;
    replay->gravityMaxVel = 0.01f; // as in a text that somebody has changed
    level.replay.LoadForPlayback(replay);
    ASSERT_EQ(round.Load(level), 0);
    EXPECT_EQ(level.GetMech<GravityLevelMech>().maxVel, 0);
}
