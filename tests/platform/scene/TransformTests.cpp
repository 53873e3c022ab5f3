/*
 * Places transforms and interface rectangles in small scenes and compares what they report with
 * hand-worked figures. The plain transform tests cover angles, flattened scales, reparenting,
 * sibling order and the version number. The rectangle tests work on an inner rectangle under a
 * canvas of 1000 by 2000 units and check how anchors, offsets, pivot, size and position follow
 * from one another. One of them applies thousands of random changes and recomputes the expected
 * layout from the parent's rectangle, so that a stale value anywhere in the tree shows up.
 */
#include "base/Random.h"
#include "platform/SceneFixture.h"

namespace Quillmont::Platform {
namespace {

// The tolerance holds for each axis by itself, not for the distance between the two points.
void ExpectNear(Vec3 a, Vec3 b, float by = 1e-3f) {
    EXPECT_NEAR(a.x, b.x, by);
    EXPECT_NEAR(a.y, b.y, by);
    EXPECT_NEAR(a.z, b.z, by);
}

class TransformTests : public SceneTest {
protected:
    static Transform& Make(Transform* parent = nullptr) { return SceneObject::Create("t", parent).GetTransform(); }
};

TEST_F(TransformTests, AnglesRunCounterClockwiseAndReadBackBelow360) {
    Transform& parent = Make();
    Transform& child = Make(&parent);
    // Angles are stored in the range from 0 up to 360, so -90 reads back as 270. The child's local
    // (1, 0) turned by -90 degrees ends at (0, -1). A world angle of 30 then needs a local one of
    // 30 - 270 = -240, which reads as 120.
    parent.SetLocalAngles({0, 0, -90});
    EXPECT_EQ(parent.LocalAngles().z, 270);
    child.SetLocalPosition({1, 0});
    ExpectNear(child.Position(), {0, -1});
    child.SetAngles({0, 0, 30});
    EXPECT_FLOAT_EQ(child.LocalAngles().z, 120);
    EXPECT_FLOAT_EQ(child.Angles().z, 30);
    // Adding 360 to so small a negative angle rounds to exactly 360 in a float, which is outside
    // the range and has to come back as 0.
    child.SetLocalAngles({0, 0, -1e-7f});
    EXPECT_EQ(child.LocalAngles().z, 0);
    parent.SetLocalAngles({0, 90, 0}); // turned to the right, it looks along x
    ExpectNear(parent.Forward(), {1, 0, 0});
}

TEST_F(TransformTests, FlattenedParentsKeepWhatLiesBelowReachable) {
    Transform& pooled = Make();
    pooled.SetLocalPosition({0, 0, 5});
    // With a z scale of 0 the child's z of 3 vanishes and only the parent's 5 is left. The way
    // back cannot divide by 0: for z = 7 the expected 2 is just 7 - 5, as if the scale were 1.
    pooled.SetLocalScale({1, 1, 0});
    Transform& child = Make(&pooled);
    child.SetLocalPosition({1, 2, 3});
    EXPECT_EQ(child.Position(), Vec3(1, 2, 5));
    EXPECT_EQ(pooled.ToLocalPoint({1, 2, 7}), Vec3(1, 2, 2));
}

TEST_F(TransformTests, ReparentingKeepsPlaceAngleAndSize) {
    Base::Random random(7);
    for (int round = 0; round < 200; ++round) {
        // Even rounds turn around z alone, odd rounds around all three axes, so both the flat and
        // the spatial case are covered.
        const bool flat = round % 2 == 0;
        const auto place = [&](Transform& t) {
            t.SetLocalPosition({random.Range(-9.0f, 9.0f), random.Range(-9.0f, 9.0f), random.Range(-9.0f, 9.0f)});
            const float scale = random.Range(0.2f, 3.0f); // uneven scales shear, and no transform can hold that
            t.SetLocalScale({scale, scale, scale});
            t.SetLocalAngles({flat ? 0 : random.Range(-400.0f, 400.0f), flat ? 0 : random.Range(-400.0f, 400.0f),
                              random.Range(-400.0f, 400.0f)});
        };
        Transform& a = Make();
        // This one gets a parent of its own, so the moved object changes from a chain of one
        // parent to a chain of two.
        Transform& b = Make(&Make());
        Transform& moved = Make(&a);
        place(a);
        place(*b.Parent());
        place(b);
        place(moved);
        // Taken before the change of parent. A point away from the origin notices a wrong angle or
        // scale, which the position alone would not.
        const Vec3 corner = moved.ToWorldPoint({1, 2, 3});
        moved.SetParent(&b);
        ExpectNear(moved.ToWorldPoint({1, 2, 3}), corner, 0.02f);
        // Scales multiply down the chain, so the moved object may be as small as 0.2 * 0.2 = 0.04
        // in the world. The way back to local then enlarges rounding errors 25 times, hence the
        // wider tolerance.
        ExpectNear(moved.ToLocalPoint(corner), {1, 2, 3}, 0.02f);
        const Vec3 local = moved.LocalPosition();
        // With false the local values stay as they are and the object jumps in the world, so the
        // comparison can be exact.
        moved.SetParent(&a, false);
        EXPECT_EQ(moved.LocalPosition(), local);
    }
}

TEST_F(TransformTests, SiblingsKeepTheirOrder) {
    Transform& parent = Make();
    Transform* c[] = {&Make(&parent), &Make(&parent), &Make(&parent)};
    // The order goes from 0 1 2 to 2 0 1. Index 99 is beyond the end and is held to the last
    // place, which gives 2 1 0.
    c[2]->SetAsFirst();
    c[0]->SetSiblingIndex(99);
    EXPECT_EQ(parent.Children(), (std::vector<Transform*>{c[2], c[1], c[0]}));
    EXPECT_EQ(c[0]->SiblingIndex(), 2);
    // An object cannot go below its own child, since the chain of parents would close into a ring.
    EXPECT_THROW(parent.SetParent(c[1]), Base::Error);
}

TEST_F(TransformTests, VersionCountsEveryMoveAbove) {
    Transform& parent = Make();
    Transform& child = Make(&parent);
    const std::uint32_t before = child.Version();
    parent.SetLocalPosition({1, 0});
    EXPECT_NE(child.Version(), before);
    // Reading must not change the number, and a second move after a read must still be noticed.
    const std::uint32_t after = child.Version();
    EXPECT_EQ(child.Version(), after);
    parent.SetLocalPosition({2, 0});
    EXPECT_NE(child.Version(), after);
}

class RectTests : public SceneTest {
protected:
    // Members are set up in the order they are declared, so the canvas has to stand before the
    // inner rectangle that takes it as parent. Only the canvas names its kind; an object made
    // under a rectangle has one too.
    UiRect& canvas = SceneObject::Create("canvas", nullptr, SceneObject::EKind::Ui).GetRect();
    UiRect& inner = SceneObject::Create("inner", &canvas).GetRect();
    RectTests() { canvas.SetSizeDelta({1000, 2000}); }
};

TEST_F(RectTests, StretchesWithItsParent) {
    inner.SetAnchors({0, 0}, {1, 1});
    // The offsets count from the anchored corners: 1000 - 10 - 30 = 960 wide and 2000 - 20 - 40 =
    // 1940 high. The canvas is centred on its pivot, so the lower left corner lies at -500 + 10
    // and -1000 + 20.
    inner.SetOffsetMin({10, 20});
    inner.SetOffsetMax({-30, -40});
    EXPECT_EQ(inner.Size(), Vec2(960, 1940));
    EXPECT_EQ(inner.WorldCorners()[0], Vec3(-490, -980));
    EXPECT_EQ(inner.WorldCorners()[2], Vec3(470, 960));
    UiRect& deep = SceneObject::Create("deep", &inner).GetRect();
    // Both anchors in the upper right corner tie this one to that corner of its parent, two levels
    // below the canvas whose size and pivot change next.
    deep.SetAnchors({1, 1}, {1, 1});
    EXPECT_EQ(deep.Position(), Vec3(470, 960));
    canvas.SetSizeDelta({2000, 1000});
    EXPECT_EQ(inner.Size(), Vec2(1960, 940));
    EXPECT_EQ(deep.Position(), Vec3(970, 460));
    // The canvas now reaches from 0 to 2000 and from 0 to 1000, so the corner lies at 2000 - 30
    // and 1000 - 40.
    canvas.SetPivot({0, 0});
    EXPECT_EQ(deep.Position(), Vec3(1970, 960));
}

TEST_F(RectTests, AnchoredAndLocalPositionFollowEachOther) {
    inner.SetAnchors({0, 1}, {0, 1});
    inner.SetPivot({0, 1});
    // The anchor is the canvas's upper left corner at (-500, 1000), and the anchored position is
    // added to it.
    inner.SetAnchoredPosition({5, -5});
    EXPECT_EQ(inner.LocalPosition(), Vec3(-495, 995));
    inner.SetLocalPosition({0, 0, 3});
    EXPECT_EQ(inner.AnchoredPosition(), Vec2(500, -1000));
    inner.SetAnchors({0, 0}, {1, 0});
    // Between anchors that are apart, the size delta is what the size adds to their distance: 300
    // - 1000 = -700 across, while the height of 50 is taken as it is.
    inner.SetSize({300, 50});
    EXPECT_EQ(inner.Size(), Vec2(300, 50));
    EXPECT_EQ(inner.SizeDelta(), Vec2(-700, 50));
    EXPECT_EQ(inner.LocalPosition().z, 3);
}

/// Whatever is changed, and in whichever order: each rectangle lies where its own figures and its parent's rectangle
/// put it, and each object where the chain of its parents does.
TEST_F(RectTests, RandomChangesLeaveNothingStale) {
    Base::Random random(3);
    // The upper end of a whole-number range is left out, so this gives -8 to 8.
    const auto number = [&random] { return static_cast<float>(random.Range(-8, 9)); };
    // Gives 0, 0.5 or 1 on each axis. The lower anchor may come out above the upper one, and sizes
    // may become negative; the rules checked below hold then as well.
    const auto corner = [&random] { return Vec2{random.Range(0, 3) * 0.5f, random.Range(0, 3) * 0.5f}; };
    std::vector<UiRect*> rects{&canvas, &inner};
    // The parent is picked among the rectangles made so far, which gives a random tree with the
    // canvas at its root.
    for (int i = 0; i < 12; ++i)
        rects.push_back(&SceneObject::Create("r", rects[static_cast<std::size_t>(random.Range(0, i + 2))]).GetRect());
    const std::function<void(UiRect&)> changes[] = {
        [&](UiRect& rect) { rect.SetAnchors(corner(), corner()); },
        [&](UiRect& rect) { rect.SetPivot(corner()); },
        [&](UiRect& rect) {
            rect.SetAnchoredPosition({number(), number()});
        },
        [&](UiRect& rect) {
            rect.SetSizeDelta({number(), number()});
        },
        [&](UiRect& rect) {
            rect.SetLocalPosition({number(), number(), number()});
        },
        [&](UiRect& rect) {
            rect.SetOffsetMin({number(), number()});
        },
        [&](UiRect& rect) {
            rect.SetOffsetMax({number(), number()});
        },
        [&](UiRect& rect) {
            rect.SetSize({number(), number()});
        },
        [&](UiRect& rect) {
            rect.SetLocalScale({1, random.Range(0, 2) ? 1.f : -1.f, 1});
        },
        [&](UiRect& rect) {
            UiRect& other = *rects[static_cast<std::size_t>(random.Range(0, static_cast<int>(rects.size())))];
            // A parent from below the rectangle itself would close a ring. Half of the moves keep
            // the place in the world, the others the local figures.
            if (!other.IsInside(rect)) rect.SetParent(&other, random.Range(0, 2) == 0);
        },
    };
    for (int round = 0; round < 20000; ++round) {
        // Index 0 is the canvas, which stays unchanged as the fixed root.
        UiRect& rect = *rects[static_cast<std::size_t>(random.Range(1, static_cast<int>(rects.size())))];
        changes[random.Range(0, static_cast<int>(std::size(changes)))](rect);
        if (random.Range(0, 3) == 0) continue; // several changes between two looks
        // Looks at the whole tree and not just at the changed rectangle, because a change also
        // moves what lies below it.
        for (const UiRect* at : rects) {
            if (at == &canvas) continue;
            const UiRect& above = at->Parent()->Owner().GetRect();
            const Rect area = above.LocalRect();
            // Expected corners on one axis: in a parent from -500 to 500, an anchor of 0 with an
            // offset of 10 gives -490, and an anchor of 1 with an offset of -30 gives 470.
            const Vec2 low = Vec2{area.x, area.y} + area.Size() * at->AnchorMin() + at->OffsetMin();
            const Vec2 high = Vec2{area.x, area.y} + area.Size() * at->AnchorMax() + at->OffsetMax();
            const Vec2 place = low + (high - low) * at->Pivot();
            ASSERT_NEAR((at->Size() - (high - low)).Length(), 0, 0.1f) << round;
            ASSERT_NEAR((at->LocalPosition().XY() - place).Length(), 0, 0.1f) << round;
            // The world position has to agree with the parent's own conversion, which fails if
            // either of the two still holds an old place.
            ASSERT_NEAR((at->Position() - above.ToWorldPoint(at->LocalPosition())).Length(), 0, 0.1f) << round;
        }
    }
}

TEST_F(RectTests, KeepsItsSizeOnTheScreenUnderAnotherParent) {
    inner.SetAnchors({0, 0}, {1, 1});
    // The inner rectangle is now 900 by 1900. Under the new parent of 50 by 50 the same size delta
    // would give a width of 50 - 100 = -50, so the move has to work out new figures, with the
    // parent's scale of 2 in mind as well.
    inner.SetSizeDelta({-100, -100});
    const auto corners = inner.WorldCorners();
    UiRect& other = SceneObject::Create("other", &canvas).GetRect();
    other.SetSizeDelta({50, 50});
    other.SetLocalScale({2, 2, 2});
    inner.SetParent(&other);
    for (std::size_t i = 0; i < 4; ++i) ExpectNear(inner.WorldCorners()[i], corners[i]);
}

} // namespace
} // namespace Quillmont::Platform
