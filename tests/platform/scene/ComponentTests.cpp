/*
 * Checks in which order a component's callbacks come when its object is created, switched,
 * destroyed or disturbed from within a callback. Each Recorder appends its notes to the shared
 * list heard; a test acts on the scene and compares what Take returns. Take also empties the list,
 * so each comparison covers only what happened since the last one.
 */
#include "platform/SceneFixture.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {
namespace {

std::vector<std::string> heard;

/// Writes down every callback as "name:callback".
class Recorder : public Component {
    COMPONENT(Recorder)
public:
    std::string title;
    std::function<void()> whenAwake, whenEnabled, whenDisabled;

private:
    void Note(const char* what) { heard.push_back(title + ":" + what); }
    void OnAwake() override {
        WantFrames(true, true);
        // A title set before the component wakes is kept. On an active object Add wakes it at
        // once, so tests that set a title switch the object off first.
        title = title.empty() ? Owner().Name() : title;
        Note("awake");
        if (whenAwake) whenAwake();
    }
    void OnEnabled() override {
        Note("enabled");
        if (whenEnabled) whenEnabled();
    }
    void OnStart() override { Note("start"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDisabled() override {
        Note("disabled");
        if (whenDisabled) whenDisabled();
    }
    void OnDestroyed() override { Note("destroyed"); }
};
DECLARE_COMPONENT(Recorder, Component) {}

using Heard = std::vector<std::string>;
Heard Take() { return std::exchange(heard, {}); }

class ComponentTests : public SceneTest {
protected:
    // The list outlives a single test, so leftovers are dropped here.
    ComponentTests() { heard.clear(); }
};

TEST_F(ComponentTests, CallbacksComeInTheirOrder) {
    SceneObject& a = SceneObject::Create("a");
    a.Add<Recorder>();
    SceneObject& b = SceneObject::Create("b", &a.GetTransform());
    b.Add<Recorder>();
    EXPECT_EQ(Take(), (Heard{"a:awake", "a:enabled", "b:awake", "b:enabled"}));
    Frames(1);
    EXPECT_EQ(Take(), (Heard{"a:start", "b:start", "a:frame", "b:frame", "a:late", "b:late"}));
    a.SetActive(false);
    // The child is disabled with its parent, though its own switch is still on.
    EXPECT_EQ(Take(), (Heard{"a:disabled", "b:disabled"}));
    Frames(1);
    EXPECT_EQ(Take(), Heard());
    b.SetActive(false);
    a.SetActive(true);
    EXPECT_EQ(Take(), Heard{"a:enabled"});
    a.Destroy();
    // The child was already off, so it gets no second "disabled".
    EXPECT_EQ(Take(), (Heard{"a:disabled", "a:destroyed", "b:destroyed"}));
}

TEST_F(ComponentTests, WhatNeverWokeIsNotDestroyedAloud) {
    SceneObject& a = SceneObject::Create("a");
    a.SetActive(false);
    a.Add<Recorder>();
    a.Destroy();
    EXPECT_EQ(Take(), Heard());
}

TEST_F(ComponentTests, MaySwitchItselfOffOrDestroyItselfWhileWaking) {
    SceneObject& a = SceneObject::Create("a");
    a.SetActive(false);
    Recorder& first = a.Add<Recorder>();
    a.Add<Recorder>().title = "second";
    // Switching off while the first wakes stops the round: the second does not wake and the first
    // is not enabled.
    first.whenAwake = [&a] { a.SetActive(false); };
    a.SetActive(true);
    EXPECT_EQ(Take(), Heard{"a:awake"});
    first.whenEnabled = [&a] { a.Destroy(); };
    const Ref<SceneObject> ref = a;
    a.SetActive(true);
    EXPECT_FALSE(ref);
    // The first woke in the earlier round, so only the second wakes now. It was not yet enabled
    // when the object ended, hence no "second:disabled".
    EXPECT_EQ(Take(), (Heard{"second:awake", "a:enabled", "a:disabled", "a:destroyed", "second:destroyed"}));
    Frames(1);
    EXPECT_EQ(Take(), Heard());
}

TEST_F(ComponentTests, AFaultIsLoggedAndTheNextOneRuns) {
    SceneObject& a = SceneObject::Create("a");
    a.SetActive(false);
    a.Add<Recorder>().whenAwake = [] { throw Base::Error("broken"); };
    a.Add<Recorder>().title = "second";
    a.SetActive(true);
    // All components of the object wake before the first is enabled, and one whose OnAwake threw
    // is enabled all the same.
    EXPECT_EQ(Take(), (Heard{"a:awake", "second:awake", "a:enabled", "second:enabled"}));
    EXPECT_EQ(TakeFaults(), (Heard{"broken (Recorder.OnAwake of a)"}));
}

} // namespace
} // namespace Quillmont::Platform
