#include "platform/AllocationCount.h"
#include "platform/SceneFixture.h"
#include "platform/loop/RoutineRunner.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Platform {
namespace {

class Mover final : public Component {
    COMPONENT(Mover)
    void OnAwake() override { WantFrames(true, true); }
    void OnFrame() override { GetTransform().SetLocalPosition({static_cast<float>(Time::Now()), 0}); }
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
            root.SetActive(i % 10 != 0);
            Frames(1);
        }
    };
    play(40);
    const std::size_t before = AllocationCount();
    play(100);
    EXPECT_EQ(AllocationCount(), before);
    EXPECT_GT(calls, 300);
    Tweens::KillAll();
}

} // namespace
} // namespace Quillmont::Platform
