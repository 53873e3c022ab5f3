/*
 * Tries out the small helpers around the core: number and list functions, sequences run as
 * processes, animator state actions, scene paths, the screen watcher, the exit stack, object trees
 * and keyed collections. Most tests let callbacks append to a string and compare it, which checks
 * order and number of calls at once. Those on the CoreTest fixture move time on with Frames, while
 * the others need no running loop.
 */
#include "core/CoreFixture.h"
#include "core/collections/SerializeDictionary.h"
#include "core/collections/SortedMultiValueList.h"
#include "core/process/SerialProcess.h"
#include "core/scene/AnimatorStateEvent.h"
#include "core/scene/SceneExtensions.h"
#include "core/storage/IO.h"
#include "core/util/ExitStack.h"
#include "core/util/ObjectTree.h"
#include "core/util/QMExtension.h"
#include "core/util/ScreenWatcher.h"
#include "platform/animation/AnimatorController.h"
#include <cmath>

using namespace Quillmont;
using namespace Quillmont::Core;
using namespace Quillmont::Platform;

TEST(QMExtension, Numbers) {
    EXPECT_EQ(QMExtension::ToString(1.5f, "0.000", true), "1.5");
    EXPECT_EQ(QMExtension::ToString(2, "0.00", true), "2");
    // Trimming may only remove zeros behind a decimal point, so 100 must not shrink to 1.
    EXPECT_EQ(QMExtension::ToString(100, "0", true), "100");
    EXPECT_EQ(QMExtension::ToString(1.5f, "0.00"), "1.50");
    EXPECT_EQ(QMExtension::ToLimited(5, 0, 3), 3);
    // With the limits the wrong way round the lower one wins, as -1 lies below 4.
    EXPECT_EQ(QMExtension::ToLimited(-1, 4, 3), 4);
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ(QMExtension::Round({2.5f, 3.5f, -2.6f}), (Vec3{2, 4, -3}));
    // The value is not held at the end point: 20 lies beyond 10 and the line goes on to 200.
    EXPECT_EQ(QMExtension::LinearInterp(0, 0, 10, 100, 20), 200);
    // Both points have the same x. Equal values give that value, different ones have no answer and
    // give NaN.
    EXPECT_EQ(QMExtension::LinearInterp(1, 7, 1, 7, 5), 7);
    EXPECT_TRUE(std::isnan(QMExtension::LinearInterp(1, 0, 1, 7, 5)));
    // Halfway with exponent 2 gives 0.5 * 0.5 * 100 = 25.
    EXPECT_FLOAT_EQ(QMExtension::NonlinearInterp(0, 0, 10, 100, 2, 5), 25);
}

namespace {
struct Prize final : IElementWithWeight {
    explicit Prize(float weight) : weight(weight) {}
    float Weight() const override { return weight; }
    float weight;
};
} // namespace

TEST(QMExtension, Lists) {
    Base::Log::SetConsole(false);
    std::vector<Prize> prizes{Prize(1), Prize(3), Prize(0)};
    int drawn[3] = {};
    // The result points into the vector, so the subtraction gives its index. Weights 1 and 3 of 4
    // in all make about 1000 and 3000 of 4000 draws. The tolerance of 200 is over seven standard
    // deviations, so chance hardly ever fails the test.
    for (int i = 0; i < 4000; ++i) ++drawn[QMExtension::GetRandomElementByWeight(prizes) - prizes.data()];
    EXPECT_NEAR(drawn[0], 1000, 200);
    EXPECT_NEAR(drawn[1], 3000, 200);
    std::vector<Prize> none;
    EXPECT_EQ(QMExtension::GetRandomElementByWeight(none), nullptr);
    Base::Log::SetConsole(true);

    std::vector<char> list{'A', 'B', 'C', 'D'};
    // The items move to the front one after the other, so the one named last ends up first.
    QMExtension::SetToFirst(list, {'D', 'B'});
    EXPECT_EQ(std::string(list.begin(), list.end()), "BDAC");
    EXPECT_EQ(QMExtension::FirstIndex(list, 'A'), 2);
    EXPECT_EQ(QMExtension::FirstIndex(list, [](char c) { return c == 'x'; }), -1);
    // Five items are asked for from index 3, but only one is there. The list keeps it, as Pop
    // finds the same C afterwards.
    EXPECT_EQ(QMExtension::Splice(list, 3, 5), std::vector<char>{'C'});
    EXPECT_EQ(QMExtension::Pop(list), 'C');

    Base::OrderedMap<int, char> map;
    for (int i = 0; i < 5; ++i) map.Set(i, static_cast<char>('a' + i));
    Base::OrderedMap<int, bool> first;
    first.Set(3, true);
    QMExtension::SetToFirst(map, first);
    EXPECT_EQ(*QMExtension::FirstValue(map), 'd');
    EXPECT_EQ(QMExtension::Shuffle(map).Count(), 5);
}

class UtilityTest : public CoreTest {};

TEST_F(UtilityTest, SequencesWaitForTheirProcess) {
    std::string calls;
    const auto build = [&] {
        Sequence sequence = Sequence::Create();
        sequence.AppendInterval(0.25f).AppendCallback([&] { calls += "end "; });
        return sequence;
    };
    Sequence running = build();
    const auto serial = std::make_shared<SerialProcess>();
    serial->AddSequence(running);
    // The same number of frames that is enough after Execute passes here without effect, so the
    // process really holds the sequence back.
    Frames(5);
    EXPECT_EQ(calls, "");
    serial->Execute([&] { calls += "done"; });
    Frames(5);
    EXPECT_EQ(calls, "end done");

    calls.clear();
    const auto killed = ProcessFactory::FromSequence(build());
    killed->Execute([&] { calls += "done"; });
    // A kill must silence both the callback in the sequence and the one given to Execute.
    killed->KillIfIncomplete();
    Frames(5);
    EXPECT_EQ(calls, "");

    Sequence early = build();
    // Keeps the sequence usable after its completion, so that it can still be handed to a process.
    // It is killed by hand at the end.
    early.SetAutoKill(false);
    early.Complete();
    const auto instant = ProcessFactory::FromSequence(early);
    instant->Execute();
    // No frame has run since Execute, so a finished sequence must complete its process within that
    // call.
    EXPECT_EQ(instant->CurrentState(), Process::State::Complete);
    early.Kill();

    calls.clear();
    Sequence tween = build();
    QMExtension::KillWithCallbacks(tween);
    // The second call finds the sequence already ended and must not run the callback again.
    QMExtension::KillWithCallbacks(tween);
    EXPECT_EQ(calls, "end ");
}

TEST_F(UtilityTest, ActionsOfAStateRunWhenItIsEntered) {
    auto controller = std::make_shared<AnimatorController>("Door");
    for (const char* name : {"Base.closed", "Base.opened"}) controller->states.emplace_back().name = name;
    SceneObject& door = SceneObject::Create("Door");
    auto& animator = door.Add<Animator>();
    animator.SetController(controller);
    auto& states = door.Add<AnimatorStateEvent>();
    states.animator = animator;
    Frames(1);
    std::string entered;
    // A state may be named with or without its layer, so both forms are used.
    states.statesEnterActions = {{"opened", [&] { entered += "o"; }}, {"Base.closed", [&] { entered += "c"; }}};
    // Playing opened while it is already the current state is no new entry, so four plays give
    // three letters.
    for (const char* state : {"opened", "opened", "closed", "opened"}) {
        animator.Play(state);
        Frames(2);
    }
    EXPECT_EQ(entered, "oco");
}

TEST_F(UtilityTest, PathsLeadBackToTheirObjects) {
    SceneObject& room = SceneObject::Create("Room");
    SceneObject& decor = SceneObject::Create("Decor", &room.GetTransform());
    SceneObject& shelf = SceneObject::Create("Shelf", &decor.GetTransform());
    for (SceneObject* parent : {&decor, &shelf}) SceneObject::Create("Lamp", &parent->GetTransform());
    SceneObject::Create("Lamp", &shelf.GetTransform()).SetActive(false);
    const auto find = Extensions::FindTransformInScene;
    EXPECT_EQ(Extensions::GetScenePath(shelf), "Room/Decor/Shelf");
    EXPECT_EQ(find("Room/Decor/Shelf"), std::vector<Transform*>{&shelf.GetTransform()});
    // A part that is not found is passed over, and the search goes on for the next one.
    EXPECT_EQ(find("Room/Missing/Decor"), std::vector<Transform*>{&decor.GetTransform()});
    // Only one lamp hangs directly below Decor, so a count of two shows that the star also
    // searches deeper.
    EXPECT_EQ(find("Room/Decor/*Lamp").size(), 2u);
    EXPECT_TRUE(find("Room").empty() && find("a/b").empty() && find("Room/*Bed").empty());
    // The text after the last star counts: "c" for the first call, nothing for a text without a
    // star or with one at its end.
    EXPECT_EQ(Extensions::After("a*b*c", "*") + Extensions::After("abc", "*") + Extensions::After("ab*", "*"), "c");
}

TEST_F(UtilityTest, AnUprightScreenIsFollowedWhenItTurnsOver) {
    const Screen::State before = Screen::Get();
    Screen::State state = before;
    state.orientation = EScreenOrientation::Portrait;
    Screen::Set(state);
    SceneObject::Create("MainCamera").Add<Camera>();
    auto& watcher = SceneObject::Create("Watcher").Add<ScreenWatcher>();
    std::string heard;
    watcher.OnOrientationChanged.Add(
        [&](EScreenOrientation now) { heard += now == EScreenOrientation::PortraitUpsideDown ? "over " : "back "; });
    watcher.OnRectDimensionsChanged.Add([&] { heard += "rect "; });
    // Gives back what was heard during this turn and clears it for the next one.
    const auto turn = [&](EScreenOrientation to) {
        state.orientation = to;
        Screen::Set(state);
        Frames(5);
        return std::exchange(heard, {});
    };
    // Before Init the watcher must be silent. The turn back to Portrait below gives Init a known
    // start.
    EXPECT_EQ(turn(EScreenOrientation::PortraitUpsideDown), "");
    turn(EScreenOrientation::Portrait);
    watcher.Init();
    EXPECT_EQ(turn(EScreenOrientation::PortraitUpsideDown), "over rect ");
    // Landscape is ignored and does not replace the last upright orientation, so the next turn to
    // Portrait is still reported as a change.
    EXPECT_EQ(turn(EScreenOrientation::LandscapeLeft), "");
    EXPECT_EQ(turn(EScreenOrientation::Portrait), "back rect ");
    watcher.Dispose();
    EXPECT_EQ(turn(EScreenOrientation::PortraitUpsideDown), "");
    state.autoRotation = false;
    Screen::Set(state);
    Loop::SetFocused(false);
    Loop::SetFocused(true);
    EXPECT_EQ(Screen::Wanted(), watcher.CurrentOrientation());
    Screen::SetWanted(EScreenOrientation::AutoRotation);
    // The screen state is shared by the whole process, so the one found at the start is put back.
    Screen::Set(before);
}

TEST(ExitStack, RunsEachActionOnceAndTheLastFirst) {
    std::string heard;
    const auto say = [&heard](char c) { return Base::Action<>([&heard, c] { heard += c; }); };
    const Base::Action<> a = say('a'), b = say('b');
    {
        ExitStack stack;
        // The second a is ignored and keeps its first place: a, b, c without b runs backwards as
        // "ca". Had it moved to the top, the text would be "ac". The actions run when the stack
        // leaves its block.
        for (const Base::Action<>& action : {a, b, say('c'), a}) stack.Add(action);
        stack.Remove(b);
    }
    EXPECT_EQ(heard, "ca");
}

namespace {

// Lives outside the test because the disposed objects have no other way to report. The test clears
// it first.
std::string lastWords;

struct Leaf : TObject {
    Leaf(std::string name, IObject* parent) : TObject(parent), name(std::move(name)) {}
    void PerformDispose() override { lastWords += name + " "; }
    std::string name;
};

class Branch final : public TMonoObject {
    COMPONENT(Branch)
protected:
    void PerformCreate() override { lastWords += "created "; }
    void PerformDispose() override { lastWords += Name() + " "; }
};
DECLARE_COMPONENT(Branch, TMonoObject) {}

} // namespace

TEST_F(UtilityTest, ObjectsGoWithAllBelowThem) {
    lastWords.clear();
    auto& branch = SceneObject::Create("branch").Add<Branch>();
    // low and away hang below branch, and leaf below low. The object in the block below is
    // destroyed before the branch is disposed and must not be named in the text.
    Leaf low("low", &branch), leaf("leaf", &low), away("away", &branch);
    { Leaf gone("gone", &branch); }
    away.SetParent(nullptr);
    // Disposes from the bottom up: leaf, low, then the branch itself. away has no parent any more
    // and is left alone.
    branch.Dispose();
    Frames(1);
    EXPECT_EQ(lastWords, "created leaf low branch ");
    EXPECT_TRUE(leaf.Disposed());
    // Already disposed with the branch, so a second call adds nothing.
    low.Dispose();
    EXPECT_EQ(lastWords, "created leaf low branch ");
}

TEST(Collections, KeepTheirOrderAndTheirKeys) {
    SortedMultiValueList<int, char> list;
    // Values are sorted by key, and those with the same key keep the order in which they were
    // added: b for 1, then a and c for 2.
    for (const auto& [key, value] : {std::pair(2, 'a'), {1, 'b'}, {2, 'c'}}) list.Add(key, value);
    std::string seen;
    list.ForEach([&](char c) { seen += c; });
    EXPECT_EQ(seen, "bac");
    EXPECT_EQ(list.ValuesCount(2), 2);
    EXPECT_THROW(list.Values(3), Base::Error);

    using Texts = SerializeDictionary<std::string, std::string>;
    auto texts = Base::FromJson<Texts>(R"({"list":[{"key":"A","value":"a"},{"key":"B","value":"b"}]})");
    texts.Set("C", "c");
    // Setting a key that exists replaces its value in place, so A stays ahead of C in the text
    // below.
    texts.Set("A", "x");
    texts.Remove("B");
    EXPECT_EQ(*texts.GetValue("A"), "x");
    EXPECT_FALSE(texts.GetValue("B"));
    EXPECT_EQ(Base::ToJson(texts), R"({"list":[{"key":"A","value":"x"},{"key":"C","value":"c"}]})");
    // A key given twice is refused, at the latest when its value is asked for.
    EXPECT_THROW(Base::FromJson<Texts>(R"({"list":[{"key":"A"},{"key":"A"}]})").GetValue("A"), Base::Error);

    using Pair = Texts::Pair;
    const std::string bytes = IO::ToByteArray(Pair{"A", "a"});
    EXPECT_EQ(IO::FromByteArray<Pair>(bytes)->value, "a");
    // Empty input gives no value, but bytes of another type throw.
    EXPECT_FALSE(IO::FromByteArray<Pair>(""));
    // The extra parentheses keep the macro from splitting its argument at the comma between the
    // template arguments.
    EXPECT_THROW((IO::FromByteArray<SerializeKeyAndValue<int, int>>(bytes)), Base::Error);
}
