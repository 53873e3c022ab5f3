/*
 * Tests touches with random scenes and random input. The first test builds nested canvases, groups
 * and masks together with a tree of Box, and compares the object hit at a point with the one Front
 * finds by a plain walk. The second sends unordered finger events to objects whose handlers
 * destroy, disable, move or throw, and then reads what each Witness wrote down. There the rule is
 * that presses and drags are closed in order unless the object was switched off in between.
 */
#include "base/Random.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/PointerEvents.h"
#include "platform/ui/UiFixture.h"

namespace Quillmont::Platform {
namespace {

/// A tree of upright rectangles that says by itself what lies in front.
struct Box {
    UiRect* rect = nullptr;
    // Points on the low edges belong to the box, points on the high ones do not.
    Vec2 low, high; ///< on the canvas
    bool isActive = true, catches = false, isMask = false;
    std::optional<int> order; ///< of a nested canvas with an order of its own
    std::optional<CanvasGroup::Touches> group;
    bool ignoresParents = false;
    std::vector<std::unique_ptr<Box>> children;
};

// The first entry of a scope has no box and carries the order of its canvas. In the entries after
// it the order is not used.
struct Seen {
    int order;
    const Box* box;
};

// What a box inherits from those above it. It is passed by value, so changes reach the children of
// a box but not its siblings.
struct Around {
    std::vector<const Box*> masks;
    // An index and not a reference, because the list of scopes may be moved in memory as it grows.
    int scope;
    bool blocks;
};

class RandomTouchTests : public UiTest {
protected:
    int Pick(int count) { return random.Range(0, count); }

    std::unique_ptr<Box> Grow(UiRect& parent, Vec2 parentMiddle, int depth) {
        auto box = std::make_unique<Box>();
        const Vec2 place{float(Pick(40) * 10 - 200), float(Pick(40) * 10 - 200)};
        const Vec2 size{float(Pick(40) * 10 + 10), float(Pick(40) * 10 + 10)};
        box->rect = &AddBox(parent, "Box", place, size);
        // The place is the middle of the box relative to the middle of its parent, and this sum
        // turns it into canvas coordinates.
        box->low = parentMiddle + place - size / 2;
        box->high = box->low + size;
        SceneObject& object = box->rect->Owner();
        // Of five cases, 0 to 2 have an image that catches touches, 3 has one that lets them
        // through and 4 has none.
        const int image = Pick(5);
        box->catches = image < 3;
        if (image < 4) object.Add<Image>().SetCatchesTouches(box->catches);
        if (Pick(6) == 0) {
            box->group = CanvasGroup::Touches{Pick(2) == 0, Pick(2) == 0};
            box->ignoresParents = Pick(3) == 0;
            auto& group = object.Add<CanvasGroup>();
            group.blocksTouches = box->group->blocksTouches;
            group.ignoresParents = box->ignoresParents;
        }
        if (Pick(6) == 0) {
            box->order = Pick(5) - 2;
            object.Add<Canvas>().SetOwnOrder(true);
            object.Get<Canvas>().SetOrder(*box->order);
        }
        box->isMask = Pick(6) == 0;
        if (box->isMask) object.Add<Mask>();
        box->isActive = Pick(8) > 0;
        for (int i = depth > 0 ? Pick(5) : 0; i > 0; --i)
            box->children.push_back(Grow(*box->rect, parentMiddle + place, depth - 1));
        // Set once the whole subtree stands, so the children are grown under an active parent.
        object.SetActive(box->isActive);
        return box;
    }

    /// What catches a touch at this point, by scopes in the order in which they begin.
    void Collect(const Box& box, Vec2 point, Around around, std::vector<std::vector<Seen>>& scopes) const {
        // An inactive box hides its whole subtree, along with any canvases in it.
        if (!box.isActive) return;
        const auto holds = [point](const Box& b) {
            return point.x >= b.low.x && point.x < b.high.x && point.y >= b.low.y && point.y < b.high.y;
        };
        if (box.order) {
            around.scope = static_cast<int>(scopes.size());
            // A canvas with an order of its own is not clipped by masks further up. What the
            // groups above say still holds, so blocks is left as it is.
            around.masks.clear();
            scopes.push_back({{*box.order, nullptr}});
        }
        // A group that doesn't block turns off everything below it, until another one ignores its
        // parents and blocks again.
        if (box.group) around.blocks = box.group->blocksTouches && (box.ignoresParents || around.blocks);
        // Added before the test below, so a mask counts for its children and for itself.
        if (box.isMask) around.masks.push_back(&box);
        const bool isSeen = std::ranges::all_of(around.masks, [&](const Box* mask) { return holds(*mask); });
        if (box.catches && around.blocks && isSeen && holds(box))
            scopes[static_cast<std::size_t>(around.scope)].push_back({0, &box});
        // Children come after their parent and later siblings after earlier ones, so the last
        // entry of a scope lies in front.
        for (const auto& child : box.children) Collect(*child, point, around, scopes);
    }
    const Box* Front(const Box& root, Vec2 point) const {
        std::vector<std::vector<Seen>> scopes{{{0, nullptr}}};
        Collect(root, point, {{}, 0, true}, scopes);
        // Must be stable: of two canvases with the same order, the one that begins later lies in
        // front.
        std::ranges::stable_sort(scopes, {}, [](const auto& scope) { return scope.front().order; });
        const Box* front = nullptr;
        // The highest scope that caught anything wins. One that holds nothing but its first entry
        // is passed over, and the touch falls through to those below.
        for (const auto& scope : scopes)
            if (scope.size() > 1) front = scope.back().box;
        return front;
    }

    Base::Random random{1};
};

TEST_F(RandomTouchTests, NestedCanvasesGroupsAndMasksAreHitAsAPlainWalkFindsThem) {
    int hits = 0;
    for (std::uint64_t seed = 1; seed <= 150; ++seed) {
        random = Base::Random(seed);
        const auto root = Grow(*canvas, {}, 5);
        for (int i = 0; i < 20; ++i) {
            // All edges lie on multiples of 5, so the added half keeps a point from ever falling
            // on one.
            const Vec2 point{float(Pick(60) * 10 - 300) + 0.5f, float(Pick(60) * 10 - 300) + 0.5f};
            const Box* expected = Front(*root, point);
            const auto hit = TouchHits::Front(ToScreen(point));
            ASSERT_EQ(hit ? hit->object : nullptr, expected ? &expected->rect->Owner() : nullptr)
                << "seed " << seed << " at " << point.x << ", " << point.y;
            hits += expected != nullptr;
        }
        root->rect->Owner().Destroy();
    }
    // Out of 3000 points. Without this the test would also pass if nothing were ever hit.
    EXPECT_GT(hits, 500);
}

/// Writes down all it hears, and may do anything while it hears it.
class Witness final : public Component, public IPressHandler, public IClickHandler, public IDragHandler {
    COMPONENT(Witness)
public:
    // Shared with the test, so a story can still be read after its object is destroyed.
    std::shared_ptr<std::string> heard = std::make_shared<std::string>();
    std::function<void()> disturb;
    static inline int deaf = 0; ///< calls to who should hear nothing

    void OnPointerDown(const PointerEvent&) override { Hear('d'); }
    void OnPointerUp(const PointerEvent&) override { Hear('u'); }
    void OnPointerClick(const PointerEvent&) override { Hear('c'); }
    void OnBeginDrag(const PointerEvent&) override { Hear('['); }
    void OnDrag(const PointerEvent&) override { Hear('-'); }
    void OnEndDrag(const PointerEvent&) override { Hear(']'); }

private:
    // Marks an interruption. After it no release or end of drag is owed any more.
    void OnDisabled() override { *heard += '!'; }
    void Hear(char what) {
        if (!IsActiveAndEnabled() || Owner().IsDestroyed()) ++deaf;
        *heard += what;
        // Comes last, because it may destroy this object or throw, and the call must be written
        // down by then.
        if (disturb) disturb();
    }
};
DECLARE_COMPONENT(Witness, Component) {}

TEST_F(RandomTouchTests, WhateverHandlersDoEveryObjectHearsWholeStories) {
    std::vector<std::shared_ptr<std::string>> stories;
    std::vector<Ref<SceneObject>> objects;
    SceneObject& system = SceneObject::Create("EventSystem");
    system.Add<EventSystem>();
    std::function<void()> disturb;
    const auto add = [&] {
        UiRect* parent = canvas;
        // The new object goes under a random earlier one. If that one is already destroyed, it
        // goes directly on the canvas.
        if (!objects.empty())
            if (const auto& other = objects[static_cast<std::size_t>(Pick(static_cast<int>(objects.size())))]; other)
                parent = &other->GetRect();
        Image& image = AddImage(*parent, "Object", {float(Pick(400) - 200), float(Pick(400) - 200)}, {300, 300});
        auto& witness = image.Owner().Add<Witness>();
        witness.disturb = [&] { disturb(); };
        stories.push_back(witness.heard);
        objects.emplace_back(image.Owner());
    };
    disturb = [&] {
        const int what = Pick(30);
        // Values 0 to 7 of 30 do something, so about a quarter of the calls disturb.
        if (what > 7 || objects.empty()) return;
        // A copy and not a reference, since add may make the list grow and move its entries.
        const Ref<SceneObject> one = objects[static_cast<std::size_t>(Pick(static_cast<int>(objects.size())))];
        if (what == 0) add();
        else if (what == 1) system.SetActive(false);
        else if (what == 2) throw Base::Error("a handler failed");
        else if (!one) return;
        else if (what <= 4) one->Destroy();
        else if (what == 5) one->SetActive(!one->IsActive());
        else if (what == 6) one->SetActive(false), one->SetActive(true);
        else one->GetTransform().SetParent(canvas);
    };
    std::array<Vec2, 3> places;
    for (int step = 0; step < 20000; ++step) {
        if (Pick(10) == 0 && std::ranges::count_if(objects, [](const auto& o) { return bool(o); }) < 25) add();
        // Handlers may switch the event system off, and this brings it back before long.
        if (Pick(8) == 0) system.SetActive(true);
        const int finger = Pick(3);
        Vec2& place = places[static_cast<std::size_t>(finger)];
        // Half of the events stay where the finger last was, which lets presses and releases meet
        // in one place and become clicks.
        if (Pick(2) == 0) place = {float(Pick(1000) - 500), float(Pick(1000) - 500)};
        using enum InputEvent::EKind;
        // Kinds are drawn without regard to what came before, so a finger may go up without being
        // down or go down twice.
        constexpr std::array KINDS{Down, Move, Move, Move, Up, Up, Cancel};
        Report(KINDS[static_cast<std::size_t>(Pick(7))], place, finger);
        if (Pick(2) == 0) Frames(1, 0.01f);
    }
    // Ends the touches that are still running, so that the stories are complete when they are
    // counted.
    Input::CancelAll();
    Frames(2);
    EXPECT_EQ(Witness::deaf, 0);
    // One story for each finger may run at a time, so only sums are compared between two interruptions.
    long clicks = 0, drags = 0;
    for (const auto& story : stories) {
        int held = 0, dragged = 0;
        for (const char what : *story) {
            // In "d[-]u" held goes 1 to 0 and dragged goes 1 to 0 inside it. A release without a
            // press would make held negative and fail below.
            held += (what == 'd') - (what == 'u');
            dragged += (what == '[') - (what == ']');
            if (what == '!') held = dragged = 0;
            ASSERT_TRUE(held >= 0 && dragged >= 0 && (what != '-' || dragged > 0)) << *story;
            clicks += what == 'c';
            drags += what == '[';
        }
        ASSERT_TRUE(held == 0 && dragged == 0) << *story;
    }
    EXPECT_GT(clicks, 50);
    EXPECT_GT(drags, 200);
    // The error thrown by the handlers is the only fault allowed, and the event system has to go
    // on after each one.
    for (const std::string& fault : TakeFaults()) EXPECT_EQ(fault, "a handler failed (touch of Object)");
}

} // namespace
} // namespace Quillmont::Platform
