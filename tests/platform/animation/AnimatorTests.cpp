/*
 * Checks how animators play clips: the poses they write, the events they send, the transitions
 * they follow and the faults they report. The fixture is itself the source of assets: AddClip
 * parses a clip into its map and AddAnimator parses a controller that finds its clips there, so
 * clips have to be added first. Events reach a Listener on the animated object, which writes down
 * what it hears and can run a test's own code inside the call. Time moves through Frames, 0.1
 * seconds a frame unless told otherwise, or through Evaluate on a single animator.
 */
#include "base/Json.h"
#include "base/Random.h"
#include "platform/SceneFixture.h"
#include "platform/animation/Animator.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {
namespace {

/// Hears every clip event and may do something about it.
class Listener final : public Component {
    COMPONENT(Listener)
public:
    // Keeps the text before act runs, since act may destroy this very listener or throw, and what
    // was heard has to count all the same.
    void Hear(const std::string& what) {
        heard += what;
        if (act) act(what);
    }
    // Takes the number of an event, where Hear takes a text.
    void Count(int by) { count += by; }

    std::string heard;
    int count = 0;
    std::function<void(const std::string&)> act;
};
// Clip events call operations by these names, so they have to match the texts in the clips, as in
// [0.3, "Hear", "shown"].
DECLARE_COMPONENT(Listener, Component) { type.Operation("Hear", &Listener::Hear).Operation("Count", &Listener::Count); }

// Switches another object on in the late part of a frame, when the ordinary part has gone by
// without it.
class LateWaker final : public Component {
    COMPONENT(LateWaker)
public:
    void OnAwake() override { WantFrames(false, true); }
    void OnLateFrame() override { sleeper->SetActive(true); }
    Ref<SceneObject> sleeper;
};
DECLARE_COMPONENT(LateWaker, Component) {}

class AnimatorTest : public SceneTest, public IAssetSource {
protected:
    // An unknown name gives null; the test of faults counts on this for the name "No".
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
        const auto found = assets.find(std::pair(kind, std::string(name)));
        return found == assets.end() ? nullptr : found->second;
    }
    void AddClip(const std::string& name, std::string_view text) {
        // Adding a name again replaces the clip, as the test with two lengths of Blink does.
        assets[{EAssetKind::Clip, name}] = Clip::Parse(name, Base::Json::Parse(text), *this);
    }
    // Puts a Listener on the object along with the animator. The field listener points to the one
    // added last, so a test with more of them has to keep the others itself.
    Animator& AddAnimator(SceneObject& object, std::string_view controller) {
        listener = &object.Add<Listener>();
        auto& animator = object.Add<Animator>();
        animator.SetController(AnimatorController::Parse("Test", Base::Json::Parse(controller), *this));
        return animator;
    }
    // Gives the message of the Base::Error that T::Parse throws, or an empty text if the parse
    // succeeds. Other exceptions pass through.
    template<class T>
    std::string FaultOf(std::string_view text) {
        try {
            T::Parse("Bad", Base::Json::Parse(text), *this);
        } catch (const Base::Error& error) {
            return error.Message();
        }
        return {};
    }

    std::map<std::pair<EAssetKind, std::string>, std::shared_ptr<Asset>> assets;
    Listener* listener = nullptr;
};

// A power of two, so that the multiples used here are exact in a float and a plain cast turns
// times back into whole ticks.
constexpr float TICK = 1.f / 64;

/// The events of a clip that was played from `from` for `ticks` ticks, by counting every tick.
std::string EventsBy(const Clip& clip, int from, int ticks) {
    std::string events;
    const int length = static_cast<int>(clip.length / TICK);
    const auto add = [&](int tick) {
        for (const ClipEvent& event : clip.events)
            if (static_cast<int>(event.time / TICK) == tick) events += std::get<std::string>(event.arg);
    };
    // Until time moves nothing is sent, not even an event that lies right at the starting point.
    if (ticks == 0) return events;
    // The starting tick counts too. A looping clip of 4 ticks played from 2 for 3 ticks passes 2,
    // 3, 4 and 5, which adds the events at 2, 3, 4, 0 and 1. A clip that does not loop adds
    // nothing past its end.
    for (int now = from; now <= from + ticks; ++now) {
        if (now <= length) add(now);
        else if (clip.loops && now % length == 0) add(length);
        // Where one run ends the next begins, so the events at 0 follow those at the end within
        // the same tick. Without now > 0 a start at 0 would add them twice, as the lines above
        // have done it already.
        if (clip.loops && now > 0 && now % length == 0) add(0);
        else if (clip.loops && now > length) add(now % length);
    }
    return events;
}

// Plays random clips through 20 random frames each and compares everything heard so far with
// EventsBy after each frame. No frame may lose, repeat or reorder an event, even one that spans
// many runs of a short clip.
TEST_F(AnimatorTest, EventsComeOnceARunHoweverLongTheFrames) {
    for (std::uint64_t seed = 0; seed < 3000; ++seed) {
        Base::Random random(seed);
        auto clip = std::make_shared<Clip>("Random");
        // At least one tick, since EventsBy takes ticks modulo the length.
        const int length = random.Range(1, 30);
        clip->length = static_cast<float>(length) * TICK;
        clip->loops = random.Range(0, 2) == 0;
        // Each event has a letter of its own, so two that lie on the same tick and change places
        // are noticed too.
        for (int i = random.Range(0, 6); i > 0; --i)
            clip->events.push_back({static_cast<float>(random.Range(0, length + 1)) * TICK, "Hear",
                                    std::string(1, static_cast<char>('a' + i))});
        // EventsBy reads the events in the order Arrange leaves them in, so this has to come
        // before the clip is played.
        clip->Arrange();
        auto controller = std::make_shared<AnimatorController>("Random");
        // The state without a clip comes first, so that the clip is entered through Play alone, at
        // the point chosen below.
        controller->states = {{"idle", nullptr, 1, {}}, {"play", clip, 1, {}}};

        SceneObject& object = SceneObject::Create("Player");
        auto& ear = object.Add<Listener>();
        auto& animator = object.Add<Animator>();
        animator.SetController(controller);
        const int from = random.Range(0, length + 1);
        // Play takes a fraction of the clip: tick 3 of 12 goes in as 0.25.
        animator.Play("play", static_cast<float>(from) / static_cast<float>(length));
        for (int frame = 0, now = 0; frame < 20; ++frame) {
            const int step = random.Range(0, random.Range(1, 60));
            const bool isOn = random.Range(0, 6) > 0;
            // While the animator is off the speed counts as 0 here, though the animator itself
            // keeps the one it was last given.
            const int speed = isOn ? random.Range(0, 4) : 0;
            animator.SetEnabled(isOn);
            if (isOn) animator.SetSpeed(static_cast<float>(speed));
            Frames(1, static_cast<float>(step) * TICK);
            // A total since Play, just as heard is: 10 ticks at speed 3 add 30.
            now += step * speed;
            ASSERT_EQ(ear.heard, EventsBy(*clip, from, now)) << "seed " << seed << " from " << from << " now " << now;
        }
        object.Destroy();
    }
}

/// States that follow each other by themselves do so at the same moments in frames of any length.
TEST_F(AnimatorTest, TransitionsDoNotDependOnFrames) {
    for (std::uint64_t seed = 0; seed < 1000; ++seed) {
        Base::Random random(seed);
        auto controller = std::make_shared<AnimatorController>("Random");
        controller->parameters = {{"go", true, 0}, {"open", false, 0}};
        using enum AnimatorTransition::Condition::ETest;
        for (int i = 0; i < 4; ++i) {
            auto clip = std::make_shared<Clip>("Clip");
            clip->length = static_cast<float>(random.Range(1, 16)) * TICK;
            clip->loops = random.Range(0, 2) == 0;
            // The state's number at both ends turns the path through the states into text: one
            // whole run of s2 gives "22". A different path or a missed run therefore shows in what
            // is heard.
            for (const float at : {0.f, clip->length}) clip->events.push_back({at, "Hear", std::to_string(i)});
            clip->Arrange();
            AnimatorState& state = controller->states.emplace_back(AnimatorState{"s" + std::to_string(i), clip, 1, {}});
            const auto to = [&] { return "s" + std::to_string(random.Range(0, 4)); };
            // Added to an exit time of 1 below, so that the second way opens after one or more
            // whole runs.
            const float exit = static_cast<float>(random.Range(0, 3));
            state.transitions.push_back({to(), 0, 1, {{"go", Set}}});
            state.transitions.push_back({to(), 0, 1 + exit, {{"open", random.Range(0, 2) ? Set : NotSet}}});
        }
        // Two players share one controller and get the same commands. The first is moved tick by
        // tick and the second by the whole step at once, and both have to hear the same and end in
        // the same state.
        std::array<Listener*, 2> ears;
        std::array<Animator*, 2> animators;
        for (std::size_t i = 0; i < 2; ++i) {
            SceneObject& object = SceneObject::Create("Player");
            ears[i] = &object.Add<Listener>();
            animators[i] = &object.Add<Animator>();
            animators[i]->SetController(controller);
        }
        for (int frame = 0; frame < 20; ++frame) {
            const int step = random.Range(1, 60);
            const int command = random.Range(0, 4);
            // Commands are given before either animator moves, so both get them at the same point
            // of their clips.
            for (Animator* animator : animators) {
                if (command == 0) animator->SetTrigger("go");
                if (command == 1) animator->SetBool("open", frame % 2 == 0);
            }
            for (int tick = 0; tick < step; ++tick) animators[0]->Evaluate(TICK);
            animators[1]->Evaluate(static_cast<float>(step) * TICK);
            ASSERT_EQ(ears[0]->heard, ears[1]->heard) << "seed " << seed << " frame " << frame;
            ASSERT_EQ(animators[0]->CurrentState(), animators[1]->CurrentState()) << "seed " << seed;
        }
        Scenes::Reset();
    }
}

// Takes one clip to 0.25, to 0.5 and past its end, and checks both what the tracks write and what
// they have to leave alone.
TEST_F(AnimatorTest, ClipsWriteWhatTheyNameAndNothingElse) {
    // A key is a time, a value and the ease towards the next key. Before the colon stands the path
    // of a child, and nothing there means the animated object itself. Gone names no object here
    // and has to be passed over.
    AddClip("Pop", R"({"length": 1, "tracks": {"Body:scale": [[0, 0, "linear"], [1, 2]], ":alpha": [[0, 0.5]],
        "Body:x": [[0, 1, "step"], [0.5, 3]], "Body/Eye:active": [[0, false], [0.5, true]],
        "Body/Eye:color": [[0, "#000000", "linear"], [1, "#ff8000"]], "Gone:x": [[0, 9]]}})");
    SceneObject& root = SceneObject::Create("Root");
    auto& group = root.Add<CanvasGroup>();
    SceneObject& body = SceneObject::Create("Body", &root.GetTransform());
    SceneObject& eye = SceneObject::Create("Eye", &body.GetTransform());
    SceneObject& guest = SceneObject::Create("Guest", &body.GetTransform());
    auto& white = eye.Add<SpriteRenderer>();
    white.SetColor({1, 1, 1, 0.25f});
    body.GetTransform().SetLocalPosition({0, 7, 8});
    AddAnimator(root, R"({"states": {"default": "Pop"}})");

    Frames(1, 0.25f);
    EXPECT_FALSE(eye.IsActive());
    // At 0.25 the scale is 2 * 0.25 = 0.5, with z left at 1. The x stands at its first key, since
    // step holds 1 until the key at 0.5, and y and z keep what was set by hand.
    EXPECT_EQ(body.GetTransform().LocalScale(), Vec3(0.5f, 0.5f, 1));
    EXPECT_EQ(body.GetTransform().LocalPosition(), Vec3(1, 7, 8));
    EXPECT_EQ(group.alpha, 0.5f);
    // No track names Guest, so what is set by hand has to outlive the next frame although its
    // parent is animated.
    guest.GetTransform().SetLocalPosition({4, 4, 4});
    Frames(1, 0.25f);
    EXPECT_TRUE(eye.IsActive());
    EXPECT_EQ(body.GetTransform().LocalPosition().x, 3);
    // Halfway from black to #ff8000 green is 128 / 255 / 2, about 0.25. The colours name no alpha,
    // so the one set above stays.
    EXPECT_NEAR(white.GetColor().g, 0.25f, 0.01f);
    EXPECT_EQ(white.GetColor().a, 0.25f);
    EXPECT_EQ(guest.GetTransform().LocalPosition(), Vec3(4, 4, 4));
    body.Destroy(); // what is named may go
    Frames(1, 5);
    SceneObject& heir = SceneObject::Create("Body", &root.GetTransform()); // and another one take its place
    // Rebind looks the paths up again, so the new Body gets the last key, x = 3.
    root.Get<Animator>().Rebind();
    Frames(1);
    EXPECT_EQ(heir.GetTransform().LocalPosition().x, 3);
}

// Follows one window as it is prepared, shown, frozen, resumed, hidden by its own end event and at
// last destroyed by an event.
TEST_F(AnimatorTest, WindowsShowAndHide) {
    AddClip("Idle", R"({"length": 1, "loops": true, "tracks": {":x": [[0, 0]]}})");
    // The events are out of order here, yet the one at 0 has to be heard first.
    AddClip("Show", R"({"length": 0.3, "tracks": {":x": [[0, 1, "linear"], [0.3, 4]]},
        "events": [[0.3, "Hear", "shown"], [0, "Hear", "start "], [0, "Count", 3]]})");
    AddClip("Hide", R"({"length": 0.2, "events": [[0.2, "Hear", "hidden"]]})");
    SceneObject& window = SceneObject::Create("Window");
    window.SetActive(false);
    const std::string states = R"({"states": {"Idle": "Idle", "Show": "Show", "Hide": "Hide"}})";
    Animator& animator = AddAnimator(window, states);
    const Transform& place = window.GetTransform();

    // Switched on and played in one frame, prepared first.
    window.SetActive(true);
    // At speed 0 the pose is still written, x = 1 from the first key, but no event is sent because
    // time has not moved. The second Play, at speed 1, then sends those at 0.
    animator.SetSpeed(0);
    animator.Play("Show", 0);
    Frames(3);
    EXPECT_EQ(place.LocalPosition().x, 1);
    EXPECT_EQ(listener->heard, "");
    animator.SetSpeed(1);
    animator.Play("Show", 0);
    Frames(1, 0.15f);
    EXPECT_EQ(listener->heard, "start ");
    EXPECT_EQ(listener->count, 3);
    // 0.15 of 0.3 seconds is half the way: 1 + 3 * 0.5 = 2.5.
    EXPECT_NEAR(place.LocalPosition().x, 2.5f, 1e-5f);

    // Frozen by its own switch, it goes on from there; a state that runs already is not begun again.
    animator.SetEnabled(false);
    Frames(5);
    animator.SetEnabled(true);
    animator.Play("Show");
    EXPECT_NEAR(animator.NormalizedTime(), 0.5f, 1e-5f);
    Frames(1, 5);
    EXPECT_EQ(listener->heard, "start shown");
    EXPECT_GT(animator.NormalizedTime(), 1);

    // The end event hides the window for good, whatever is left of the frame.
    listener->act = [&](const std::string&) { window.SetActive(false); };
    animator.Play("Hide");
    Frames(1, 9);
    EXPECT_EQ(listener->heard, "start shownhidden");
    EXPECT_FALSE(window.IsActive());
    // Switched on again, the animator starts in the controller's first state, Idle, and not in
    // Hide where it was left.
    window.SetActive(true);
    EXPECT_EQ(animator.CurrentState(), "Idle");

    const Ref<SceneObject> gone = window;
    // The event at 0 comes first, so the window is destroyed from inside its own listener's call,
    // with nearly the whole frame still to go.
    listener->act = [&](const std::string&) { window.Destroy(); };
    animator.Play("Show", 0);
    Frames(1, 9);
    EXPECT_FALSE(gone);
}

/// Whatever the first of two listeners does at the first of two events, nobody is called who is gone, nobody is passed
/// over, and what it chose holds from that moment on.
TEST_F(AnimatorTest, HandlersOfEventsMayDoAnything) {
    AddClip("Show",
            R"({"length": 1, "tracks": {":x": [[0, 0, "linear"], [1, 8]], "Child:active": [[0, false], [0.25, true]]},
        "events": [[0.25, "Hear", "a"], [0.25, "Hear", "A"], [0.75, "Hear", "b"]]})");
    // What the first listener does, what both have heard by the end, and the x written by then.
    // The track runs from 0 to 8, so 2 means that playing stopped at the events at 0.25, and 8
    // that it went on to the end.
    struct Case {
        const char* name;
        void (*act)(Listener& first, Animator& animator);
        const char* firstHears;
        const char* secondHears;
        float x;
    };
    // An event that is being sent still reaches the second listener, unless the object itself is
    // destroyed. Holding lets "A" through, as time has reached it already, while the cases that
    // end or restart the playing drop it. Play from a handler gives up the rest of the step: x
    // stays at 2 and is not yet 4, the pose at 0.5. An exception stops nothing.
    const Case cases[] = {
        {"nothing", [](Listener&, Animator&) {}, "aAb", "aAb", 8},
        {"destroys the object", [](Listener& first, Animator&) { first.Owner().Destroy(); }, "a", "", 2},
        {"leaves", [](Listener& first, Animator&) { first.Destroy(); }, "a", "aAb", 8},
        {"destroys the animator", [](Listener&, Animator& animator) { animator.Destroy(); }, "a", "a", 2},
        {"switches it off", [](Listener&, Animator& animator) { animator.SetEnabled(false); }, "a", "a", 2},
        {"holds", [](Listener&, Animator& animator) { animator.SetSpeed(0); }, "aA", "aA", 2},
        {"takes the clips away", [](Listener&, Animator& animator) { animator.SetController(nullptr); }, "a", "a", 2},
        {"begins again", [](Listener&, Animator& animator) { animator.Play("Show", 0.5f); }, "a", "a", 2},
        {"fails", [](Listener&, Animator&) { throw Base::Error("oh"); }, "aAb", "aAb", 8},
    };
    for (const Case& one : cases) {
        SceneObject& object = SceneObject::Create("Window");
        SceneObject::Create("Child", &object.GetTransform());
        // Added before the listener that AddAnimator brings, and so called first.
        Listener& first = object.Add<Listener>();
        Animator& animator = AddAnimator(object, R"({"states": {"Show": "Show"}})");
        first.act = [&](const std::string&) { one.act(first, animator); };
        const Listener& second = *listener;
        animator.Evaluate(1);
        EXPECT_EQ(first.heard, one.firstHears) << one.name;
        EXPECT_EQ(second.heard, one.secondHears) << one.name;
        EXPECT_EQ(object.GetTransform().LocalPosition().x, one.x) << one.name;
        // The frame comes after the checks, which read components that a case may have destroyed.
        // It has no length, so that objects left from earlier cases do not move on. TakeFaults
        // then keeps the fault of one case out of the next.
        Frames(1, 0);
        TakeFaults();
    }
}

// The object is off during the ordinary part of the frame and comes on only in the late part. It
// has to stand at x = 5 by the end of that same frame, or its old place would be seen first.
TEST_F(AnimatorTest, WhatIsSwitchedOnLateStillShowsItsFirstPose) {
    AddClip("Idle", R"({"length": 1, "tracks": {":x": [[0, 5]]}})");
    SceneObject& object = SceneObject::Create("Coin");
    AddAnimator(object, R"({"states": {"default": "Idle"}})");
    object.SetActive(false);
    SceneObject::Create("Waker").Add<LateWaker>().sleeper = object;
    Frames(1);
    EXPECT_TRUE(object.IsActive());
    EXPECT_EQ(object.GetTransform().LocalPosition().x, 5);
}

TEST_F(AnimatorTest, PosesOnDemand) {
    AddClip("Turn", R"({"length": 2, "loops": true, "tracks": {":angle": [[0, 0, "linear"], [2, 180]]}})");
    AddClip("Move", R"({"length": 1, "tracks": {":angle": [[0, 350, "linear"], [1, 350]], ":x": [[0, 8]]}})");
    SceneObject& object = SceneObject::Create("Dial");
    Animator& animator = AddAnimator(object, R"({"states": {"turn": "Turn", "move": "Move", "empty": ""}})");
    const Transform& place = object.GetTransform();
    // In a loop only the place within the run counts, below zero too: 1.25 is 0.25, which gives 45
    // degrees, and -0.25 is 0.75, which gives 135. Exactly 1 is the end of the run, 180, and not
    // the start of the next.
    const std::pair<float, float> cases[] = {{0.25f, 45}, {1.25f, 45}, {-0.25f, 135}, {1, 180}, {0, 0}};
    // Evaluate has to write the pose even while the animator is switched off.
    animator.SetEnabled(false);
    for (const auto& [time, angle] : cases) {
        animator.Play("turn", time);
        animator.Evaluate(0);
        EXPECT_EQ(place.LocalAngles().z, angle) << time;
    }
    animator.Play("turn", 0.25f);
    animator.Evaluate(0);
    animator.SetEnabled(true);
    // The fade starts from the pose as it stands, and the old clip does not run on. After 0.1 of
    // 0.2 seconds x is halfway from 0 to 8, and the angle is halfway from 45 to 350, taken as -10:
    // (45 - 10) / 2 = 17.5. Until the fade ends CurrentState is still the old state, while
    // NormalizedTime is already that of the new one.
    animator.CrossFade("move", 0.2f);
    EXPECT_TRUE(animator.IsInTransition());
    EXPECT_EQ(animator.CurrentState(), "turn");
    Frames(1);
    EXPECT_NEAR(animator.NormalizedTime(), 0.1f, 1e-5f); // of the next
    EXPECT_NEAR(place.LocalPosition().x, 4, 1e-4f);
    EXPECT_NEAR(place.LocalAngles().z, 17.5f, 1e-3f); // the shorter way round
    Frames(1);
    EXPECT_FALSE(animator.IsInTransition());
    EXPECT_EQ(animator.CurrentState(), "move");
    animator.Play("empty", 0);
    EXPECT_EQ(animator.NormalizedTime(), 0);
    Frames(1);
    EXPECT_GE(animator.NormalizedTime(), 1); // nobody waits for a state without a clip
}

TEST_F(AnimatorTest, ParametersLeadToOtherStates) {
    AddClip("Long", R"({"length": 1, "loops": true})");
    SceneObject& object = SceneObject::Create("Curtain");
    // The part after the dot is enough to name a state, as "joy_in" does. The transition to hit
    // has no "from", so it is not bound to one state, and both of its conditions have to hold
    // together.
    Animator& animator = AddAnimator(object, R"({
        "states": {"hidden": "Long", "shown": "Long", "joy.joy_in": "Long", "hit": {"clip": "Long", "speed": 2}},
        "parameters": {"needShow": false, "hit": "trigger", "power": 0.5},
        "transitions": [{"from": "hidden", "to": "shown", "when": ["needShow"]},
                        {"from": "shown", "to": "hidden", "when": ["!needShow"], "exitTime": 1},
                        {"to": "hit", "when": ["hit", "power < 1"]}, {"from": "hit", "to": "joy_in", "exitTime": 1}]})");
    Frames(3);
    EXPECT_EQ(animator.CurrentState(), "hidden");
    animator.SetBool("needShow", true);
    Frames(3);
    EXPECT_EQ(animator.CurrentState(), "shown");
    // The condition holds at once, but exitTime 1 keeps the way back shut until the clip has run
    // through: six more frames fall short of that, and two more go past it.
    animator.SetBool("needShow", false);
    Frames(6);
    EXPECT_EQ(animator.CurrentState(), "shown");
    Frames(2);
    EXPECT_EQ(animator.CurrentState(), "hidden");
    animator.SetFloat("power", 1);
    // The trigger is not enough while power is 1, but it stays set and is used as soon as power
    // allows it.
    animator.SetTrigger("hit");
    Frames(1);
    EXPECT_EQ(animator.CurrentState(), "hidden");
    animator.SetFloat("power", 0);
    Frames(1);
    EXPECT_EQ(animator.CurrentState(), "hit");
    // At speed 2 the clip of 1 second is over after 0.5, which is five frames.
    Frames(5);
    EXPECT_EQ(animator.CurrentState(), "joy.joy_in");
    EXPECT_EQ(animator.CurrentShortName(), "joy_in");
    animator.SetTrigger("hit");
    // A trigger that has not been used yet is dropped here, or the frames below would lead to hit.
    animator.ResetTriggers();
    // Switching the object off and on puts back the parameters as well as the first state: with
    // needShow still true the two frames would lead to shown.
    animator.SetBool("needShow", true);
    object.SetActive(false);
    object.SetActive(true);
    Frames(2);
    EXPECT_EQ(animator.CurrentState(), "hidden"); // as the controller has it
    // Unknown names and an animator without a controller have to be put up with, since an
    // exception would fail the test. Without a controller the time counts as run out, so that code
    // waiting for the end goes on.
    animator.Play("nowhere");
    animator.SetTrigger("nothing");
    animator.SetController(nullptr);
    animator.Play("hidden");
    EXPECT_GE(animator.NormalizedTime(), 1);
    Frames(1);
}

// With clips of no length the two states would follow each other without end inside one frame.
// With 0.0000001 seconds a frame of 60 would take 600 million changes. In both cases the animator
// has to give up and report a single fault.
TEST_F(AnimatorTest, TransitionsThatChaseEachOtherHoldUpNobody) {
    for (const std::string length : {"0", "0.0000001"}) {
        AddClip("Blink", R"({"length": )" + length + "}");
        AddAnimator(SceneObject::Create("Lamp"), R"({"states": {"on": "Blink", "off": "Blink"}, "transitions": [
            {"from": "on", "to": "off", "exitTime": 1}, {"from": "off", "to": "on", "exitTime": 1}]})");
        Frames(1, 60);
        EXPECT_EQ(TakeFaults(), std::vector<std::string>{"transitions chase each other! (animator)"});
        Scenes::Reset();
    }
}

// Both objects have the same track, but each animator moves just its own object: the outer one is
// held at speed 0 while the inner one gets to 0.5.
TEST_F(AnimatorTest, NestedOnesRunByThemselves) {
    AddClip("Slide", R"({"length": 1, "tracks": {":x": [[0, 0, "linear"], [1, 1]]}})");
    SceneObject& outer = SceneObject::Create("Outer");
    SceneObject& inner = SceneObject::Create("Inner", &outer.GetTransform());
    Animator& of = AddAnimator(outer, R"({"states": {"default": "Slide"}})");
    AddAnimator(inner, R"({"states": {"default": "Slide"}})");
    of.SetSpeed(0);
    Frames(1, 0.5f);
    EXPECT_EQ(outer.GetTransform().LocalPosition().x, 0);
    EXPECT_EQ(inner.GetTransform().LocalPosition().x, 0.5f);
}

// Parses one broken text after another and looks for the expected words anywhere in the message. A
// text that parses after all gives an empty message, in which the words are not found, so that
// fails as well.
TEST_F(AnimatorTest, FaultsNameTheirPlace) {
    // An empty object is a valid clip. The controllers below need one that can be found, so that
    // they fail for the reason they are meant to show.
    AddClip("Idle", "{}");
    const std::pair<const char*, const char*> clips[] = {
        {R"({"tracks": {"Body:scal": [[0, 1]]}})", R"(clip Bad: unknown track "Body:scal")"},
        {R"({"tracks": {":x": []}})", R"(clip Bad: no keys in track ":x")"},
        {R"({"tracks": {":x": [[0, "a"]]}})", R"(clip Bad: a number is expected: "a")"},
        {R"({"tracks": {":x": [[0, 1, "fast"]]}})", R"(clip Bad: unknown ease: [0,1,"fast"])"},
        {R"({"tracks": {":sprite": [[0, "No"]]}})", "No"},
        {R"({"events": [[1]]})", "clip Bad: an event without an operation: [1]"},
        {R"({"events": [[1, "Hear", true]]})", R"(clip Bad: a number or a text is expected: [1,"Hear",true])"},
        {R"({"lenght": 1})", R"(clip Bad: unknown key "lenght")"},
    };
    for (const auto& [text, fault] : clips)
        EXPECT_NE(FaultOf<Clip>(text).find(fault), std::string::npos) << FaultOf<Clip>(text);
    // A transition with neither a "from" nor a condition is refused, which the last text shows.
    const std::pair<const char*, const char*> controllers[] = {
        {R"({"states": {}})", "no states"},
        {R"({"states": {"a": "No"}})", "No"},
        {R"({"states": {"a": {"clip": "Idle", "sped": 2}}})", R"(unknown key "sped")"},
        {R"({"states": {"a": "Idle"}, "transitions": [{"from": "a", "to": "b"}]})", R"(no state "b")"},
        {R"({"states": {"a": "Idle"}, "transitions": [{"from": "a", "to": "a", "when": ["x"]}]})",
         R"(no parameter "x")"},
        {R"({"states": {"a": "Idle"}, "transitions": [{"to": "a"}]})", "needs a condition"},
    };
    for (const auto& [text, fault] : controllers)
        EXPECT_NE(FaultOf<AnimatorController>(text).find(fault), std::string::npos)
            << FaultOf<AnimatorController>(text);
}

} // namespace
} // namespace Quillmont::Platform
