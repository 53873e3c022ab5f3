/*
 * Shakes the scene tree with random changes and checks that the callbacks still come in a sound
 * order. Each frame, the test makes some changes, raises a signal, runs the loop and walks the
 * whole tree. Witness components check their own state in each callback and then call misbehave,
 * which may start another change from inside the running one. The seed is the test parameter, so a
 * failing run can be repeated with the same number.
 */
#include "base/Random.h"
#include "base/ScopeGuard.h"
#include "platform/SceneFixture.h"
#include "platform/loop/RoutineRunner.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {
namespace {

/// Checks on itself that callbacks come in a sound order, and does something wild in some of them.
class Witness : public Component {
    COMPONENT(Witness)
public:
    // Shared by all witnesses and called without a check, so it must be set before the first one
    // wakes and stay set until the last one is gone.
    inline static std::function<void(Witness&)> misbehave;
    inline static int alive = 0;
    inline static int disorder = 0;
    int signals = 0;
    // Also a check: a destroyed witness must no longer be reached by the signal.
    void OnSignal() {
        if (_gone) ++disorder;
        ++signals;
    }

private:
    void Expect(bool holds) {
        if (!holds) ++disorder;
    }
    void OnAwake() override {
        Expect(!_woken && !_gone);
        _woken = true;
        ++alive;
        WantFrames(true, true);
        misbehave(*this);
    }
    void OnEnabled() override {
        Expect(_woken && !_on && !_gone && IsActiveAndEnabled());
        _on = true;
        // The routine depends on the object being active, not on this component being enabled, so
        // it may still run from an earlier time. Starting it again would leave two.
        if (!RoutineRunner::IsRunning(_routine)) _routine = StartRoutine(Live());
        misbehave(*this);
    }
    void OnStart() override {
        Expect(_on && !_started);
        _started = true;
        misbehave(*this);
    }
    void OnFrame() override {
        Expect(_on && _started);
        misbehave(*this);
    }
    void OnLateFrame() override { Expect(_on && _started); }
    void OnDisabled() override {
        Expect(_on && !_gone);
        _on = false;
        misbehave(*this);
    }
    void OnDestroyed() override {
        Expect(_woken && !_on && !_gone);
        _gone = true;
        --alive;
        misbehave(*this);
    }
    // Lives inside the routine, so its destructor runs when the routine is ended from outside,
    // which is one more moment to cause trouble in. Guard is needed because an exception leaving a
    // destructor would end the program.
    struct Farewell {
        Witness& witness;
        ~Farewell() {
            Loop::Guard("farewell", [this] { misbehave(witness); });
        }
    };
    Routine Live() {
        const Farewell farewell{*this};
        for (;;) {
            co_await NextFrame{};
            Expect(_woken && !_gone && Owner().IsActiveInHierarchy());
            misbehave(*this);
            co_await EndOfFrame{};
            Expect(_woken && !_gone && Owner().IsActiveInHierarchy());
            misbehave(*this);
        }
    }
    bool _woken = false, _on = false, _started = false, _gone = false;
    RoutineHandle _routine;
};
DECLARE_COMPONENT(Witness, Component) {}

class RandomTreeTests : public SceneTest, public testing::WithParamInterface<int> {
protected:
    ~RandomTreeTests() override {
        // Must come before misbehave is emptied, because the callbacks of the last witnesses still
        // call it and an empty function would throw.
        Scenes::Reset();
        Witness::misbehave = nullptr;
    }

    // Dead references are removed first, so the result is alive at this moment. It is null if no
    // object is left.
    SceneObject* Any() {
        std::erase_if(_objects, [](const Ref<SceneObject>& ref) { return !ref; });
        return _objects.empty() ? nullptr : _objects[_random.Next() % _objects.size()].TryGet();
    }

    /// One random change anywhere in the tree.
    void Change() {
        SceneObject* object = Any();
        // Without an object the choice is 0, which makes one, so an emptied tree grows again.
        switch (object ? _random.Range(0, 11) : 0) {
        case 0:
        case 1:
        case 2: {
            if (_objects.size() > 60) return;
            SceneObject& made = SceneObject::Create("n", object ? &object->GetTransform() : nullptr);
            // Listed before the Witness is added: adding can wake it and set off further changes,
            // which may destroy the new object.
            _objects.emplace_back(made);
            made.Add<Witness>();
            return;
        }
        case 3:
            object->SetActive(!object->IsActive());
            return;
        case 4: {
            // References are taken beforehand, since the plain pointer can't be asked once the
            // object is gone.
            const Ref<SceneObject> ref = object;
            const Ref<Witness> part = object->Find<Witness>();
            object->Destroy();
            EXPECT_TRUE(_depth > 0 || (!ref && !part)); // within its own end it is still there
            return;
        }
        case 5: {
            SceneObject* other = Any();
            // Moving an object below its own descendant would close a ring, so such pairs are left
            // alone.
            if (other && !other->GetTransform().IsInside(object->GetTransform()))
                object->GetTransform().SetParent(&other->GetTransform(), _random.Range(0, 2) == 0);
            return;
        }
        case 6:
            if (auto* witness = object->Find<Witness>()) witness->SetEnabled(!witness->IsEnabled());
            return;
        case 7: {
            const Ref<Witness> witness = object->Find<Witness>();
            if (witness) witness->Destroy();
            EXPECT_TRUE(_depth > 0 || !witness);
            return;
        }
        case 8:
            if (!object->GetTransform().Parent()) Scenes::KeepForever(*object);
            return;
        case 9:
            // A second draw makes this rarer than the other changes, as it takes a whole scene at
            // once.
            if (_random.Range(0, 8) == 0) Scenes::Unload(Scenes::All().back()->Name());
            return;
        case 10: {
            Witness& witness = object->Add<Witness>();
            if (Ref<Witness>(witness)) signal.Add(Base::Bind(&witness, &Witness::OnSignal)); // not if its wake ended it
            return;
        }
        }
    }

    void CheckTree() {
        int walked = 0;
        for (const auto& scene : Scenes::All())
            for (const SceneObject* root : scene->Roots()) CheckNode(*root, true, walked);
        std::erase_if(_objects, [](const Ref<SceneObject>& ref) { return !ref; });
        // Each living object must be met exactly as often as it is listed. One that no scene holds
        // would make walked too small, one held twice too large.
        EXPECT_EQ(walked, static_cast<int>(_objects.size()));
    }

    void CheckNode(const SceneObject& object, bool isParentActive, int& walked) {
        ++walked;
        EXPECT_FALSE(object.IsDestroyed());
        EXPECT_TRUE(Ref<const SceneObject>(object));
        // An object counts as active only if it and everything above it are switched on; roots
        // start with true.
        EXPECT_EQ(object.IsActiveInHierarchy(), isParentActive && object.IsActive());
        for (const Transform* child : object.GetTransform().Children()) {
            EXPECT_EQ(child->Parent(), &object.GetTransform());
            CheckNode(child->Owner(), object.IsActiveInHierarchy(), walked);
        }
    }

    Base::Random _random{static_cast<std::uint64_t>(GetParam())};
    std::vector<Ref<SceneObject>> _objects;
    int _depth = 0; ///< of changes within callbacks
    Base::Event<> signal;
};

TEST_P(RandomTreeTests, CallbacksStaySoundWhateverTheyDo) {
    Witness::alive = Witness::disorder = 0;
    Witness::misbehave = [this](Witness&) {
        // Changes nest at most three deep within an outer one, and only some callbacks make any,
        // so that a change comes to an end.
        if (_depth >= 3 || _random.Range(0, 4) != 0) return;
        const Base::ScopedValue deeper(_depth, _depth + 1);
        Change();
    };
    for (int frame = 0; frame < 300; ++frame) {
        // Guard keeps an exception from ending the test; it turns up among the faults looked at
        // below.
        for (int i = _random.Range(0, 6); i > 0; --i) Loop::Guard("change", [this] { Change(); });
        signal.Raise();
        Frames(1);
        // What is being destroyed refuses new children and parents; nothing else may go wrong.
        for (const std::string& fault : TakeFaults())
            EXPECT_TRUE(fault.starts_with("object is being destroyed")) << fault;
        CheckTree();
    }
    // From here on nothing may be made any more, or Reset could leave new objects behind. Then
    // each witness that woke must have been destroyed and each routine ended.
    Witness::misbehave = [](Witness&) {};
    Scenes::Reset();
    EXPECT_EQ(Witness::alive, 0);
    EXPECT_EQ(Witness::disorder, 0);
    EXPECT_EQ(RoutineRunner::Count(), 0);
}

// The upper end is not included, so the seeds are 1 to 59.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomTreeTests, testing::Range(1, 60));

} // namespace
} // namespace Quillmont::Platform
