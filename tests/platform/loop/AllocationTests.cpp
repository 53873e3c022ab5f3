/*
 * Counts allocations to show that a scene, once warm, runs on without new ones. Both tests build
 * many objects in motion, play some frames so that whatever grows can reach its size, note the
 * count, and expect it unchanged after 100 more. A last check in each proves that something was
 * really going on, since a scene standing still would pass as well.
 */
#include "platform/AllocationCount.h"
#include "platform/SceneFixture.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/input/Input.h"
#include "platform/loop/RoutineRunner.h"
#include "platform/loop/Time.h"
#include "platform/particles/ParticleSystem.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Platform {
namespace {

class Mover final : public Component {
    COMPONENT(Mover)
    void OnAwake() override { WantFrames(true, true); }
    void OnFrame() override { GetTransform().SetLocalPosition({static_cast<float>(Time::Now()), 0}); }
    // The result is not needed. Asking is the point: the position is wanted after the move, within
    // the same frame.
    void OnLateFrame() override { GetTransform().Position(); }
};
DECLARE_COMPONENT(Mover, Component) {}

Routine Breathe() {
    for (;;) {
        co_await Wait{0.2f};
        co_await NextFrame{};
        co_await EndOfFrame{};
    }
}

using AllocationTests = SceneTest;

TEST_F(AllocationTests, AWarmSceneAllocatesNothing) {
    int calls = 0;
    SceneObject& root = SceneObject::Create("root");
    for (int i = 0; i < 300; ++i) {
        // One object in three stands alone, 100 in all; the other 200 hang under the root and are
        // switched on and off with it.
        SceneObject& object = SceneObject::Create("moved", i % 3 ? &root.GetTransform() : nullptr);
        object.Add<Mover>().StartRoutine(Breathe());
        Tweens::Scale(object.GetTransform(), 2, 0.3f).SetLoops(-1, ELoopKind::BackAndForth);
        const Vec3 bend[] = {{1, 0}, {1, 1}};
        Sequence sequence = Sequence::Create();
        sequence.Append(Tweens::Path(object.GetTransform(), bend, 0.5f, {.kind = EPathKind::CatmullRom}));
        sequence.AppendCallback([&calls] { ++calls; }).SetLoops(-1).SetPass(ETweenPass::Late);
    }
    const auto play = [&root](int frames) {
        for (int i = 0; i < frames; ++i) {
            // The root is off for one frame in ten, at 0, 10, 20 and so on, so the switching must
            // not allocate either.
            root.SetActive(i % 10 != 0);
            Frames(1);
        }
    };
    // At 0.1 seconds a frame this makes 4 seconds, or eight rounds of the path of 0.5 seconds.
    play(40);
    const std::size_t before = AllocationCount();
    play(100);
    EXPECT_EQ(AllocationCount(), before);
    EXPECT_GT(calls, 300);
    // The sequences repeat without end and hold a reference to the local counter, so they have to
    // go before it does.
    Tweens::KillAll();
}

class Ear final : public Component {
    COMPONENT(Ear)
public:
    // Only the length is kept, since storing the text would be an allocation of the test's own.
    void Hear(const std::string& what) { letters += what.size(); }
    std::size_t letters = 0;
};
// The clip names its operation as text, and this entry is where that name is tied to the method.
DECLARE_COMPONENT(Ear, Component) { type.Operation("Hear", &Ear::Hear); }

/// Clips with their events and cross-fades, sprays, and fingers that move and tap.
TEST_F(AllocationTests, AWarmScreenInMotionAllocatesNothing) {
    const auto clip = Clip::Parse("Swing", Base::Json::Parse(R"({"length": 0.35, "loops": true,
        "tracks": {"Child:x": [[0, 0], [0.2, 1]], "Child:active": [[0, true], [0.3, false]]},
        "events": [[0, "Hear", "a text too long to be kept inside"], [0.35, "Hear", "end"]]})"),
                                  Assets::All());
    auto controller = std::make_shared<AnimatorController>("Swing");
    controller->states = {{"there", clip, 1, {}}, {"back", clip, 1, {}}};
    std::vector<Animator*> animators;
    for (int i = 0; i < 50; ++i) {
        SceneObject& object = SceneObject::Create("Swing");
        // The clip's tracks look for this name, "Child:x" and "Child:active".
        SceneObject::Create("Child", &object.GetTransform());
        object.Add<Ear>();
        animators.push_back(&object.Add<Animator>());
        animators.back()->SetController(controller);
        auto& spray = object.Add<ParticleSystem>();
        spray.settings.rate = 50;
        spray.settings.loops = true;
        spray.Play();
    }
    const auto play = [&animators](int frames) {
        for (int i = 0; i < frames; ++i) {
            // Seven is odd, so the remainder by 2 changes each time: 0 fades to "back", 7 to
            // "there", 14 to "back" again.
            if (i % 7 == 0)
                for (Animator* animator : animators) animator->CrossFade(i % 2 ? "there" : "back", 0.2f);
            // A touch takes five frames: down at 0, moves at 1 to 3, up at 4. Both 60 and 100 are
            // multiples of five, so each run ends with the finger lifted.
            const auto kind = i % 5 == 0   ? InputEvent::EKind::Down
                              : i % 5 == 4 ? InputEvent::EKind::Up
                                           : InputEvent::EKind::Move;
            Input::Report({.kind = kind, .position = {static_cast<float>(i % 5), 0}});
            Frames(1);
        }
    };
    play(60);
    const std::size_t before = AllocationCount();
    play(100);
    EXPECT_EQ(AllocationCount() - before, 0u);
    // One round of the clip sends 33 and 3 letters, so it takes 28 rounds, or 1008 letters, to
    // pass this mark.
    EXPECT_GT(animators[0]->Owner().Get<Ear>().letters, 1000u);
}

} // namespace
} // namespace Quillmont::Platform
