/*
 * Plays timelines through CutscenesController in a small scene and checks how they end, what they
 * leave behind and how their bindings are found. The fixture builds two people, a cup, a director
 * and the cameras, and parses timelines from JSON written in the tests. Time moves only as tests
 * run frames, and two counters tell whether the waiting callback and the end event came exactly as
 * often as they should. The last test leaves the controller aside and checks the line that follows
 * a split camera view.
 */
#include "base/Random.h"
#include "base/Text.h"
#include "core/CoreFixture.h"
#include "core/scene/SceneExtensions.h"
#include "game/RegisterComponents.h"
#include "game/meta/story/CutscenesController.h"
#include "game/meta/story/IStoryGame.h"
#include "game/meta/story/SplitModeController.h"
#include "game/people/IActor.h"
#include "platform/AllocationCount.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

// Keeps the emotions in the order they were shown, each followed by a space, so a test can compare
// the end of the list.
class Actor final : public Component, public IActor {
    COMPONENT(Actor)
public:
    void ShowEmotion(const std::string& emotion) override { shown += emotion + " "; }
    std::string shown;
};
DECLARE_COMPONENT(Actor, Component) {}

// The game as cutscenes see it: it owns both cameras, writes down what is asked from bundles, and
// can hold back the camera's arrival so that a test decides when a scene may begin.
class Location final : public IStoryGame {
public:
    Location() {
        eye = SceneObject::Create("CutSceneCamera");
        eye->Add<Camera>().SetSize(3);
        main = SceneObject::Create("MainCamera");
        main->Add<Camera>();
    }
    SceneObject* CutsceneCamera() override { return eye.TryGet(); }
    SceneObject* MainCamera() override { return main.TryGet(); }
    bool InstantiateFromBundle(const std::string& bundle, const std::string& asset, Transform* parent,
                               Base::Action<SceneObject*> onLoaded) override {
        // Written down before the parent is checked, so a refused request is listed too. Without a
        // parent the answer is false and onLoaded is not called.
        asked += bundle + ":" + asset + " ";
        if (!parent) return false;
        // Loading finishes inside the call, so whoever waits for it can go on without a frame
        // between.
        onLoaded(failsToLoad ? nullptr : &SceneObject::Create(asset, parent));
        return true;
    }
    void ScrollMainToCutsceneCamera(float, bool isForced, bool, Done onDone) override {
        // A far camera keeps the callback until the test calls onArrived itself. A near or forced
        // one arrives inside the call.
        if (isFarAway && !isForced) onArrived = std::move(onDone);
        else onDone();
    }
    std::string FindDecorBundle(int id, const std::string& variant) override {
        // Var_1 is the one variant with a bundle: id 7 gives decor-7.
        return variant == "Var_1" ? "decor-" + std::to_string(id) : std::string();
    }
    Ref<SceneObject> eye, main;
    std::string asked;
    bool failsToLoad = false, isFarAway = false;
    Done onArrived;
};

class CutsceneTests : public Core::CoreTest, public IAssetSource {
protected:
    CutsceneTests() {
        RegisterComponents();
        // The game has to be set before cutscenes are played, and it is withdrawn in the
        // destructor only after the controller has gone.
        IStoryGame::Set(location);
        SceneObject& people = SceneObject::Create("Characters");
        // Each person is a point with a model named main below it, which carries the Actor and an
        // arm with a hand. The paths in MakeStory, Stand and PutBack depend on this shape.
        for (const char* name : {"Ash", "Hazel"}) {
            SceneObject& point = SceneObject::Create(name, &people.GetTransform());
            SceneObject& model = SceneObject::Create("main", &point.GetTransform());
            model.Add<Actor>();
            SceneObject::Create("hand", &SceneObject::Create("arm", &model.GetTransform()).GetTransform());
        }
        SceneObject::Create("Cup", &SceneObject::Create("Things").GetTransform());
        director = SceneObject::Create("Director").Add<TimelinePlayer>();
        controller = std::make_unique<CutscenesController>(director.TryGet());
        controller->Activate();
        // However a cutscene ends, the event has to name its timeline. Tests compare the count in
        // ends with the number of scenes they ended.
        controller->OnCutsceneEnded.Add([this](Timeline* ended) {
            EXPECT_NE(ended, nullptr);
            ++ends;
        });
    }
    ~CutsceneTests() override {
        controller.reset();
        IStoryGame::Set(nullptr);
    }

    std::shared_ptr<Asset> Find(EAssetKind, std::string_view) override { return nullptr; }
    // The info track is put after the given ones, so a test can count its own tracks from 0. At
    // least one track is needed because a comma follows them; the binding entries may be left out,
    // which makes an empty list.
    std::shared_ptr<Timeline> Parse(const std::string& name, const std::string& tracks, const std::string& info) {
        return Timeline::Parse(name,
                               Base::Json::Parse("{\"tracks\": [" + tracks +
                                                 R"(, {"type": "TimelineInfoTrack", "name": "Info", "info": [)" + info +
                                                 "]}]}"),
                               *this);
    }
    /// Hazel comes, takes the cup while her arm is up, waits, and puts it down.
    std::shared_ptr<Timeline> MakeStory() {
        // The story lasts 5 seconds. The arm is up at 90 degrees by 1.5, when the cup changes
        // parents but keeps its place in the world, so where it sits in the hand depends on the
        // arm's pose at that moment. At 2.8 time jumps back to the marker at 2, again and again,
        // until the loop is broken; from 3 to 4 the arm sinks to 20 degrees with the cup. The
        // bindings are loosely spelled: one writes hazel in lower case, another names a child that
        // the scene does not have.
        return Parse("Story", R"(
            {"type": "ActivationTrack", "name": "seen", "clips": [{"start": 0.5, "length": 4.5}]},
            {"type": "AnimationTrack", "name": "moves", "clips": [
                {"start": 0.5, "length": 1, "motion": {"tracks": {":x": [[0, -3], [1, 1]], "arm:angle": [[0, 0], [1, 90]]}}},
                {"start": 3, "length": 1, "motion": {"tracks": {"arm:angle": [[0, 90], [1, 20]]}}}]},
            {"type": "TimelineRetargetTrack", "name": "takes", "clips": [
                {"start": 1.5, "length": 0, "targetObjPath": "Things/Cup", "parentObjPath": "Characters/Hazel/main/arm/hand", "stayWorldPosition": true}]},
            {"type": "TimeMachineTrack", "name": "waits", "clips": [
                {"start": 2, "length": 0, "action": 0, "markerLabel": "wait"},
                {"start": 2.8, "length": 0, "action": 2, "markerToJumpTo": "wait"}]},
            {"type": "EmotionTrack", "name": "feels", "clips": [{"start": 1, "length": 1, "emotion": "joy"}, {"start": 4, "length": 1, "emotion": "calm"}]},
            {"type": "AnimationTrack", "name": "eye", "clips": [{"start": 0, "length": 5, "motion": {"tracks": {":x": [[0, 2], [5, 7]]}}}]})",
                     R"({"bindingName": "seen", "bingingObject": "Characters/hazel/main"},
            {"bindingName": "moves", "bingingObject": "Characters/Hazel/whatever"}, {"bindingName": "feels", "bingingObject": "Characters/Hazel/main"},
            {"bindingName": "eye", "bingingObject": "CutSceneCamera"})");
    }
    // Goes by position and not by name: the model is the first child of Hazel's point.
    static SceneObject& Model() {
        return Scenes::FindObject("Characters")->FindChild("Hazel")->GetTransform().Child(0).Owner();
    }
    /// Where everybody stands, and whose hand holds what.
    std::string Stand() {
        // Makes one line per entry with path, x, y, angle and whether it is switched on, so two
        // endings can be compared as text. The cup's path tells who holds it.
        std::string all;
        for (const char* name : {"Hazel", "arm", "main", "Cup", "CutSceneCamera"}) {
            const SceneObject* object = name == std::string("CutSceneCamera") ? location->eye.TryGet()
                                        : name == std::string("Cup")          ? cup.TryGet()
                                        : name == std::string("Hazel")        ? &Model()
                                                                              : Model().FindDescendant("arm");
            const Vec3 at = object->GetTransform().Position(), angles = object->GetTransform().Angles();
            // Values below 0.004 are written as 0. A tiny negative one could otherwise come out as
            // -0.00 and make two equal stands differ.
            all += Base::Format("{0} {1:0.00} {2:0.00} {3:0.0} {4}\n", Core::Extensions::GetScenePath(*object),
                                std::abs(at.x) < 0.004f ? 0 : at.x, std::abs(at.y) < 0.004f ? 0 : at.y, angles.z,
                                object->IsActive());
        }
        return all;
    }
    void PutBack() {
        // The parent has to come first, as the values set afterwards are relative to it. After a
        // play the cup still hangs in Hazel's hand.
        cup->GetTransform().SetParent(&Scenes::FindObject("Things")->GetTransform(), false);
        cup->GetTransform().SetLocalPosition({1.5f, 0, 0});
        cup->GetTransform().SetLocalAngles({});
        Model().GetTransform().SetLocalPosition({});
        Model().FindChild("arm")->GetTransform().SetLocalAngles({});
        Model().FindChild("arm")->FindChild("hand")->GetTransform().SetLocalPosition({0, -1, 0});
        Model().SetActive(false);
    }

    std::shared_ptr<Location> location = std::make_shared<Location>();
    Ref<TimelinePlayer> director;
    std::unique_ptr<CutscenesController> controller;
    // Has to be set by a test before it calls Stand or PutBack, which both dereference it.
    Ref<SceneObject> cup;
    int ends = 0;
};

/// However it is watched, hurried, skipped or given up: it ends once, whoever waits goes on, and all stand as after a
/// full play.
TEST_F(CutsceneTests, EveryWayThroughLeavesTheSame) {
    cup = Scenes::FindObject("Cup");
    const auto story = MakeStory();
    std::string expected;
    for (int round = 0; round < 80; ++round) {
        // The seed follows from the round, so a failing round number brings back the same way,
        // steps and speed.
        Base::Random random(static_cast<std::uint64_t>(round + 1));
        PutBack();
        Model().Get<Actor>().shown.clear();
        ends = 0;
        int done = 0;
        const auto onDone = [&done] { ++done; };
        // Round 0 gives the measure for the others: an even, full play whose loop is broken after
        // 400 frames of 0.01, at about 4 seconds. Way 1 skips and way 2 plays as a dialogue; the
        // rest play normally and differ in how they are ended below.
        const int way = round == 0 ? 0 : random.Range(0, 6);
        if (way == 1) controller->SkipCutscene(story, onDone);
        else if (way == 2) controller->PlayDialogCutscene(story, random.Range(0, 2) == 1, nullptr, false, onDone);
        else controller->PlayCutscene(story, onDone);
        const int until = round == 0 ? 400 : random.Range(0, 80);
        // Stops as soon as the callback is heard. A scene that never ends runs into the limit of
        // 2000 frames and then fails on the count, instead of hanging the test.
        for (int frame = 0; frame < 2000 && done == 0; ++frame) {
            // Later rounds take uneven steps of 0.01 to 0.21 seconds, so clips without length,
            // like the one at 1.5, fall between two frames and must still take effect.
            Frames(1, round == 0 ? 0.01f : 0.01f + random.Value() * 0.2f);
            // The speed changes halfway to the moment of ending, so some rounds are ended while
            // they run fast and others while they run slowly.
            if (frame == until / 2 && way != 0) controller->SetCutsceneSpeed(random.Range(0.2f, 9.f));
            // A skip gets no further help: it has to come to its end by itself.
            if (frame < until || way == 1) continue;
            if (way == 0 || way == 3) controller->BreakLoop(); // again and again, as all others
            else if (way == 4) controller->FastEndCurrentCutscene(nullptr);
            else controller->AbortCurrentCutscene();
        }
        // A few more frames would let a second callback or a second end event show up in the
        // counts.
        Frames(3);
        EXPECT_EQ(done, 1) << "round " << round << ", way " << way;
        EXPECT_EQ(ends, 1) << "round " << round << ", way " << way;
        if (round == 0) expected = Stand();
        EXPECT_EQ(Stand(), expected) << "round " << round << ", way " << way;
        // Joy lasts from 1 to 2 and calm from 4 to 5, with idle for the pause between them. Even a
        // skipped or aborted scene has to pass through the three in this order; calm stays, as the
        // story ends with it.
        EXPECT_TRUE(Model().Get<Actor>().shown.ends_with("joy idle calm ")) << Model().Get<Actor>().shown;
        // The same story object serves all rounds. If this track stayed muted, the next round
        // would run without its loop.
        EXPECT_FALSE(story->Find<TimeMachineTrack>()->muted);
    }
    // The other rounds are only compared with round 0, so this makes sure that the measure itself
    // is right and the cup ended up in the hand.
    EXPECT_NE(expected.find("Characters/Hazel/main/arm/hand/Cup"), std::string::npos) << expected;
}

TEST_F(CutsceneTests, WhoGivesUpBeforeTheFirstPictureSeesNoneOfThem) {
    const auto story = MakeStory();
    // The camera now stays on its way, so the scene is given up before it has begun.
    location->isFarAway = true;
    int done = 0;
    controller->PlayDialogCutscene(story, false, nullptr, true, [&done] { ++done; });
    Frames(3);
    controller->AbortCurrentCutscene();
    // The arrival comes after the scene was given up. It must neither start the story nor tell the
    // waiting one a second time.
    location->onArrived();
    Frames(5);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(ends, 1);
    location->isFarAway = false;
    // The given-up scene must not reach into this one: if its abort still counted, the callback
    // would come early and done would be 2.
    controller->PlayDialogCutscene(story, false, nullptr, true, [&done] { ++done; });
    Frames(20);
    EXPECT_EQ(done, 1) << "the next one is watched";
}

TEST_F(CutsceneTests, AFrameOfASceneAllocatesNothing) {
    cup = Scenes::FindObject("Cup");
    const auto story = MakeStory();
    std::size_t made = 0;
    for (int round = 0; round < 2; ++round) { // the first one fills what is used again
        PutBack();
        controller->PlayCutscene(story, nullptr);
        // 12 frames of 0.05 lead to about 0.6 seconds, just after Hazel appears at 0.5. The 6
        // measured frames end near 0.9, before the emotion at 1, so they hold running motion but
        // no clip that begins.
        Frames(12, 0.05f);
        const std::size_t before = AllocationCount();
        Frames(6, 0.05f); // she comes
        // Overwritten in each round, so only the second one is judged, when what is used again
        // already exists.
        made = AllocationCount() - before;
        // Ends the scene before the next round puts everything back and plays the same story from
        // the start.
        controller->AbortCurrentCutscene();
        Frames(4);
    }
    EXPECT_EQ(made, 0u);
}

TEST_F(CutsceneTests, NothingWaitsForEver) {
    int done = 0;
    const auto onDone = [&done] { ++done; };
    controller->PlayCutscene(Parse("Empty", R"({"type": "SoundTrack", "name": "s"})", ""), onDone); // no length at all
    Frames(3);
    EXPECT_EQ(done, 1);
    controller->SkipCutscene(Parse("Empty", R"({"type": "SoundTrack", "name": "s"})", ""), onDone);
    Frames(3);
    EXPECT_EQ(done, 2);
    // With neither a timeline nor a talk there is nothing to wait for, so the callback comes
    // inside the call.
    controller->PlayDialogCutscene(nullptr, false, nullptr, true, onDone);
    EXPECT_EQ(done, 3);
    Base::Action<> talk;
    // The talk hands its end callback to the test. Without a timeline the scene lasts exactly
    // until the test calls it, and no frame is needed after that.
    controller->PlayDialogCutscene(
        nullptr, false, [&talk](Base::Action<> end) { talk = end; }, true, onDone);
    EXPECT_EQ(done, 3);
    talk();
    EXPECT_EQ(done, 4);
    // A dialogue never loops its timeline; both have to end.
    controller->PlayDialogCutscene(
        MakeStory(), true, [&talk](Base::Action<> end) { talk = end; }, false, onDone);
    Frames(2);
    // The timeline has ended but the talk has not, so done stays at 4. Calling talk then lets the
    // scene finish and raises it to 5.
    controller->AbortCurrentCutscene();
    Frames(5);
    EXPECT_EQ(done, 4);
    talk();
    Frames(2);
    EXPECT_EQ(done, 5);
    // Whoever disposes of it forgets who waited.
    controller->PlayCutscene(MakeStory(), onDone);
    Frames(2);
    // Disposing also destroys the director, and the waiting callback is dropped: even 100 more
    // frames leave done at 5.
    controller->Dispose();
    EXPECT_FALSE(director);
    Frames(100);
    EXPECT_EQ(done, 5);
}

// Marks an object as a piece of decor with library id 7, which the location turns into the bundle
// decor-7.
class Decor final : public Component, public ISceneDecor {
    COMPONENT(Decor)
public:
    std::string AssetPath() const override { return "Sofa"; }
    std::optional<int> LibraryId() const override { return 7; }
};
DECLARE_COMPONENT(Decor, Component) {}

TEST_F(CutsceneTests, FindsLoadsAndGoesOnWithoutWhatIsMissing) {
    SceneObject* at = nullptr;
    // Each object is made below the one before it, which gives the path Rooms/Hall/Decor/Sofa. The
    // loop ends with at on the Sofa, and that is where the Decor belongs.
    for (const char* name : {"Rooms", "Hall", "Decor", "Sofa"})
        at = &SceneObject::Create(name, at ? &at->GetTransform() : nullptr);
    at->Add<Decor>();
    const auto trackOf = [](const char* name) {
        return std::string(R"({"type": "ActivationTrack", "name": ")") + name +
               R"(", "clips": [{"start": 0, "length": 1}]})";
    };
    const auto entryOf = [](const char* name, const char* path) {
        // Doubled braces stand for single ones in the format, so the result is a plain JSON
        // object.
        return Base::Format(R"({{"bindingName": "{0}", "bingingObject": "{1}"}})", name, path);
    };
    // Each track stands for one case. Var_1 is missing but is a known variant of the Sofa, so it
    // comes from the decor bundle; oldState is no variant and is asked from the bundle of its
    // room; tail cannot be found at all; things/cup differs from the scene in upper and lower case
    // only.
    const auto story = Parse(
        "Rooms", trackOf("skin") + "," + trackOf("state") + "," + trackOf("bone") + "," + trackOf("cup"),
        entryOf("skin", "Rooms/Hall/Decor/Sofa/Var_1") + "," + entryOf("state", "Rooms/Hall/Decor/Sofa/oldState") +
            "," + entryOf("bone", "Characters/Ash/main/tail") + "," + entryOf("cup", "things/cup"));
    int done = 0;
    controller->RepairBindings(story, [&done] { ++done; });
    EXPECT_EQ(done, 1);
    // Only the two missing decor objects are asked for, in the order of their tracks. Neither the
    // tail nor the cup leads to a request.
    EXPECT_EQ(location->asked, "decor-7:Var_1 Rooms/Hall_base:Sofa/oldState ");
    // The index follows the order in which the tracks were given, as the info track comes last.
    const auto boundTo = [&](int index) { return director->Bound(*story->Outputs()[static_cast<std::size_t>(index)]); };
    ASSERT_NE(boundTo(0), nullptr);
    EXPECT_FALSE(boundTo(0)->IsActive()); // what an activation track waits for comes switched off
    // The missing tail leaves its track unbound and is reported as a fault, but the binding after
    // it is still made and the callback still comes.
    EXPECT_EQ(boundTo(2), nullptr);
    EXPECT_EQ(boundTo(3), Scenes::FindObject("Cup"));
    const auto faults = TakeFaults();
    ASSERT_FALSE(faults.empty());
    EXPECT_NE(
        faults[0].find("FindBindingObjectFailed! questId=0 cutscene=Rooms, msg=Failed to find binding for tail,  msg="),
        std::string::npos)
        << faults[0];
}

TEST_F(CutsceneTests, TheCameraIsReadFromATimelineThatIsNotPlayed) {
    const auto story = MakeStory();
    location->main->SetActive(false);
    // Hazel is switched on although her activation clip starts only at 0.5. Were the whole story
    // applied at its beginning, she would be switched off.
    Model().SetActive(true);
    int done = 0;
    controller->PrepareCutsceneCamera(story, [&done] { ++done; });
    EXPECT_EQ(done, 1);
    // The camera's own track begins at x = 2, so this is its place at time 0.
    EXPECT_NEAR(location->eye->GetTransform().Position().x, 2, 0.01f);
    EXPECT_TRUE(Model().IsActive()); // nobody else has moved
    // The story may be played afterwards, so no track may stay muted from reading the camera.
    for (const TimelineTrack* track : story->Outputs()) EXPECT_FALSE(track->muted);
    EXPECT_EQ(Scenes::FindObject("TestDirector"), nullptr);
}

TEST_F(CutsceneTests, TheSeparatorFollowsASplitView) {
    SceneObject& layer = SceneObject::Create("Layer", nullptr, SceneObject::EKind::Ui);
    Image& separator = SceneObject::Create("Separator", &layer.GetTransform()).Add<Image>();
    separator.Owner().SetActive(false);
    auto& split = location->eye->Add<SplitModeController>();
    Camera& camera = location->eye->Get<Camera>();
    split.Initialize(camera, separator);
    // With a layer 1000 wide, a viewport edge at 0.3 belongs at 300. The size is set after
    // Initialize, so the position has to follow the layer's present width.
    layer.GetRect().SetSizeDelta({1000, 500});
    const auto show = [&](float x, float width) {
        camera.settings.viewport = {x, 0, width, 1};
        Frames(2, 0.01f);
    };
    // The value in at is only looked at where tracking is expected.
    struct Case {
        float x, width, at;
        bool isTracking;
    };
    // The cases run one after another on the same controller, so each starts from the state the
    // last one left. The line follows the inner edge of the view: its left side if the view starts
    // inside the screen (0.3 gives 300), otherwise its right side (0.6 gives 600).
    for (const Case& one : {Case{0.6f, 0.4f, 0, false}, Case{0.3f, 0.7f, 300, true}, Case{0, 1, 0, false},
                            Case{0, 0.6f, 600, true}, Case{0, 0.9f, 900, true}, Case{0, 1, 1000, false}}) {
        show(one.x, one.width);
        EXPECT_EQ(split.IsTracking(), one.isTracking) << one.x << " " << one.width;
        if (one.isTracking) {
            EXPECT_NEAR(separator.Owner().GetRect().AnchoredPosition().x, one.at, 1);
            EXPECT_TRUE(separator.Owner().IsActive());
        }
    }
    layer.GetRect().SetSizeDelta({500, 1000}); // the screen was turned
    // The width is now 500, so the same 0.6 has to give 300 instead of 600.
    show(0, 0.6f);
    EXPECT_NEAR(separator.Owner().GetRect().AnchoredPosition().x, 300, 1);
    show(0, 1);
    // Tracking stops as soon as the view is full again, but the line gets some more frames before
    // it has to be switched off.
    Frames(10);
    EXPECT_FALSE(separator.Owner().IsActive());
}

} // namespace
} // namespace Quillmont::Game
