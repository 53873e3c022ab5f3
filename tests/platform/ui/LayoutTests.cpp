/*
 * Checks where rows, columns, grids and fitters put UI rectangles, first against places worked out
 * by hand and then against a second, simpler calculation. The tests change settings or the tree,
 * run the layout pass and compare corners and sizes, measured from the parent's upper left corner.
 * The random test keeps a Model tree beside the scene tree: Grow builds both, Mutate changes both
 * in the same way, and CheckChildren walks down from the root with the places it expects. The two
 * trees must keep the same child order, activity and settings, or the comparison means nothing.
 */
#include "base/Random.h"
#include "platform/ui/Fitters.h"
#include "platform/ui/LayoutElement.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/UiFixture.h"

namespace Quillmont::Platform {
namespace {

/// The upper left corner inside the parent, y downwards, and the size.
Rect PlaceOf(const UiRect& rect) {
    // Local positions count upwards from the pivots, so x is measured between the left edges and y
    // is turned round from the upper edges. The cast requires the parent to be a UiRect too.
    const Rect parent = static_cast<UiRect*>(rect.Parent())->LocalRect(), own = rect.LocalRect();
    return {rect.LocalPosition().x + own.x - parent.x, parent.YMax() - rect.LocalPosition().y - own.YMax(), own.width,
            own.height};
}

class LayoutTests : public UiTest {
protected:
    template<class C>
    C& AddGroup(Vec2 size) {
        return AddBox(*canvas, "Group", {}, size).Owner().Add<C>();
    }
    static std::vector<Rect> Places(const LayoutGroup& group) {
        std::vector<Rect> places;
        // The order is that of the children in the scene, and inactive ones would be listed as
        // well.
        for (const Transform* child : group.GetTransform().Children())
            places.push_back(PlaceOf(child->Owner().GetRect()));
        return places;
    }
};

TEST_F(LayoutTests, RowsPlaceAndShareRoom) {
    auto& row = AddGroup<RowLayout>({500, 100});
    UiRect& parent = row.Owner().GetRect();
    AddBox(parent, "A", {7, 7}, {100, 50});
    UiRect& b = AddBox(parent, "B", {}, {200, 80});
    row.SetPadding({10, 20, 5, 5});
    row.SetSpacing(-10);
    Loop::RunLayout();
    // A's own position of 7, 7 is overruled. B starts at 10 + 100 - 10 = 100, so the negative
    // spacing makes the two overlap.
    EXPECT_EQ(Places(row), (std::vector<Rect>{{10, 5, 100, 50}, {100, 5, 200, 80}}));
    row.SetAlign({1, 0});
    Loop::RunLayout();
    // Children and spacing take 290 and the padding 30, which leaves 180 of 500 to the left: 10 +
    // 180 = 190. An upright align of 0 means the bottom, so A ends 5 above the lower edge at 100 -
    // 5 - 50 = 45.
    EXPECT_EQ(Places(row), (std::vector<Rect>{{190, 45, 100, 50}, {280, 15, 200, 80}}));

    row.SetAlign({0, 1});
    row.SetSpacing(0);
    row.SetPadding({});
    row.SetSizes(true, true);
    for (const char* name : {"A", "B"}) parent.Owner().FindChild(name)->Add<LayoutElement>().SetMinSize({100, 40});
    b.Owner().Get<LayoutElement>().SetPreferredSize({300, 60});
    b.Owner().Get<LayoutElement>().SetShare({1, 0});
    Loop::RunLayout();
    // A takes its minimum of 100. B would like 300 and, as the one with a share, also gets the 100
    // left over.
    EXPECT_EQ(Places(row), (std::vector<Rect>{{0, 0, 100, 40}, {100, 0, 400, 60}}));
    parent.SetSize({300, 50});
    Loop::RunLayout();
    // The minimums add up to 200 and the wishes to 400, so a width of 300 lies halfway and B gets
    // 100 + 200 / 2. Across the row B would like 60 but is held to the 50 there are.
    EXPECT_EQ(Places(row), (std::vector<Rect>{{0, 0, 100, 40}, {100, 0, 200, 50}})) << "half of what it would like";
}

TEST_F(LayoutTests, RowsTakeInWhatMovesThere) {
    auto& row = AddGroup<RowLayout>({500, 100});
    UiRect& guest = AddBox(*canvas, "Guest", {7, 7}, {100, 50});
    Loop::RunLayout();
    // The layout has already settled once, so the change of parent alone has to make the row place
    // its new child.
    guest.SetParent(&row.GetTransform());
    Loop::RunLayout();
    EXPECT_EQ(PlaceOf(guest), (Rect{0, 0, 100, 50}));
}

TEST_F(LayoutTests, GridsWithFixedColumnsRowsOrNeither) {
    auto& grid = AddGroup<GridLayout>({350, 500});
    for (int i = 0; i < 5; ++i) AddBox(grid.Owner().GetRect(), "Cell", {}, {1, 1});
    grid.SetCellSize({100, 50});
    grid.SetSpacing({10, 20});
    const auto corners = [&] {
        Loop::RunLayout();
        std::vector<Vec2> all;
        for (const Rect& place : Places(grid)) all.push_back({place.x, place.y});
        return all;
    };
    // Three cells and two gaps take 320 of the 350, a fourth would need 430, so the row breaks
    // after three.
    EXPECT_EQ(corners(), (std::vector<Vec2>{{0, 0}, {110, 0}, {220, 0}, {0, 70}, {110, 70}}));
    grid.SetColumns(2);
    EXPECT_EQ(corners(), (std::vector<Vec2>{{0, 0}, {110, 0}, {0, 70}, {110, 70}, {0, 140}}));
    // One row replaces the two columns set before, and all five cells stand side by side.
    grid.SetRows(1);
    grid.Owner().Add<SizeFitter>().SetFit(SizeFitter::EFit::Preferred, SizeFitter::EFit::Preferred);
    EXPECT_EQ(corners().back(), Vec2(440, 0));
    // Five cells and four gaps make 5 * 100 + 4 * 10 = 540. The size is up to date because the
    // call of corners above has run the layout.
    EXPECT_EQ(grid.Owner().GetRect().Size(), Vec2(540, 50));
}

TEST_F(LayoutTests, SwitchedOffChildrenStayAndMayMove) {
    auto& column = AddGroup<ColumnLayout>({100, 500});
    UiRect& first = AddBox(column.Owner().GetRect(), "First", {}, {100, 100});
    UiRect& second = AddBox(column.Owner().GetRect(), "Second", {}, {100, 100});
    Frames(1);
    column.SetEnabled(false);
    first.Owner().SetActive(false);
    second.SetAnchoredPosition({3, 4});
    Frames(2);
    // With the column enabled, the inactive first child would have let the second move to the top.
    // Disabled, it must leave the position set by hand alone.
    EXPECT_EQ(second.AnchoredPosition(), Vec2(3, 4));
    column.SetEnabled(true);
    Frames(1);
    // Enabling is enough to have the column place its children again, and the inactive first one
    // takes no room.
    EXPECT_EQ(PlaceOf(second), Rect(0, 0, 100, 100));
    first.Owner().SetActive(true);
    second.SetAsFirst();
    Frames(1);
    EXPECT_EQ(PlaceOf(first), Rect(0, 100, 100, 100));
    second.Owner().Destroy();
    // The layout runs directly after the destruction, without a frame between them.
    Loop::RunLayout();
    EXPECT_EQ(PlaceOf(first), Rect(0, 0, 100, 100)) << "rebuilt lists do not see old rows";
}

TEST_F(LayoutTests, AspectFollowsEachSideAndTheParent) {
    UiRect& parent = AddBox(*canvas, "Parent", {}, {400, 100});
    UiRect& box = AddBox(parent, "Box", {}, {60, 50});
    auto& fitter = box.Owner().Add<AspectFitter>();
    fitter.SetAspect(2);
    const auto size = [&](AspectFitter::EFit fit) {
        fitter.SetFit(fit);
        Loop::RunLayout();
        return box.Size();
    };
    using enum AspectFitter::EFit;
    // Height is worked out from the width, 60 / 2 = 30. The next line goes the other way, from
    // that height of 30 back to a width of 60.
    EXPECT_EQ(size(Height), Vec2(60, 30));
    EXPECT_EQ(size(Width), Vec2(60, 30));
    // At 2 to 1 the height of 100 is the tighter limit in a parent of 400 x 100. Cover takes the
    // larger choice instead and lets the height grow to 200.
    EXPECT_EQ(size(Inside), Vec2(200, 100));
    EXPECT_EQ(size(Cover), Vec2(400, 200));
    parent.SetSize({100, 100});
    Loop::RunLayout();
    // Nothing on the fitter was touched here, so the new size of the parent must reach it. To
    // cover a height of 100 the box has to be 200 wide.
    EXPECT_EQ(box.Size(), Vec2(200, 100));
}

TEST_F(LayoutTests, AFaultInOneLeavesTheOthers) {
    using enum SizeFitter::EFit;
    SceneObject::Create("Plain").Add<SizeFitter>().SetFit(Preferred, Preferred); // has no rectangle
    auto& row = AddGroup<RowLayout>({500, 100});
    AddBox(row.Owner().GetRect(), "A", {7, 7}, {100, 50});
    Loop::RunLayout();
    EXPECT_EQ(Places(row), (std::vector<Rect>{{0, 0, 100, 50}}));
    EXPECT_EQ(TakeFaults(), std::vector<std::string>{"no UI object: Plain (layout of Plain)"});
}

/// A tree of rows and columns that says by itself where everything belongs, by plain recursion from wishes to places.
struct Model {
    UiRect* rect = nullptr;
    // The first two say what the node is and stay as Grow or the test set them, the others change
    // at random. Both sizes and spreads hold for the two axes alike.
    bool isGroup = false, isRow = false, sizes = false, spreads = false, isActive = true;
    Padding padding;
    float spacing = 0;
    // Align has y upwards, so 0, 1 is the upper left corner.
    Vec2 align{0, 1}, min, preferred; ///< the latter of leaves
    std::vector<std::unique_ptr<Model>> children;

    struct Wish {
        float min, preferred, share;
    };
    // Inactive children take neither room nor spacing, so wishes and places are both worked out
    // from this list.
    std::vector<Model*> Active() const {
        std::vector<Model*> active;
        for (const auto& child : children)
            if (child->isActive) active.push_back(child.get());
        return active;
    }
    float Pads(bool x) const { return x ? padding.left + padding.right : padding.top + padding.bottom; }
    // Works out what a node asks for on one axis, its own padding included. A group adds its
    // children up along its direction and takes the largest across it.
    Wish Want(bool x) const {
        if (!isGroup) return {x ? min.x : min.y, x ? preferred.x : preferred.y, 0};
        Wish all{0, 0, 0};
        const auto active = Active();
        for (const Model* child : active) {
            const Wish wish = ChildWish(*child, x);
            if (x == isRow) all = {all.min + wish.min, all.preferred + wish.preferred, all.share + wish.share};
            else
                all = {std::max(all.min, wish.min), std::max(all.preferred, wish.preferred),
                       std::max(all.share, wish.share)};
        }
        // Without the check for an empty list, the unsigned size minus one would wrap round to a
        // huge number.
        const float more = Pads(x) + (x == isRow && !active.empty() ? spacing * float(active.size() - 1) : 0);
        // Spacing and padding may be negative, so an empty group with a right padding of -5 and
        // none on the left would otherwise ask for less than nothing.
        all.min = std::max(0.f, all.min + more);
        all.preferred = std::max(all.min, all.preferred + more);
        return all;
    }
    /// Whose size is its own keeps it: fitted groups what they want, leaves what they prefer.
    Wish ChildWish(const Model& child, bool x) const {
        Wish wish = child.Want(x);
        // A minimum equal to the preferred size keeps the child from being squeezed, and shares
        // from further down are dropped.
        if (!sizes) wish = {wish.preferred, wish.preferred, 0};
        if (spreads) wish.share = std::max(wish.share, 1.f);
        return wish;
    }
    void Check(Rect place, int& wrong) const {
        const Rect is = PlaceOf(*rect);
        for (const float difference :
             {is.x - place.x, is.y - place.y, is.width - place.width, is.height - place.height})
            if (std::abs(difference) > 0.05f) ++wrong;
        // Goes on with the expected size, not the one found, so the expectation never depends on
        // the layout under test.
        CheckChildren({place.width, place.height}, wrong);
    }
    void CheckChildren(Vec2 size, int& wrong) const {
        const auto active = Active();
        std::vector<std::array<float, 4>> places(active.size()); // start and length of both axes
        for (const bool x : {true, false}) {
            // Places count downwards but align counts upwards, hence 1 - align.y as the part of
            // the spare room that goes before the children.
            const float length = x ? size.x : size.y, lead = x ? align.x : 1 - align.y;
            const float before = x ? padding.left : padding.top;
            const Wish all = Want(x);
            const float spare = std::max(0.f, length - all.preferred);
            // The part of the way from minimum to preferred that the length allows. A minimum of
            // 200, a wish of 400 and a length of 300 give 0.5.
            const float open =
                all.preferred > all.min ? std::clamp((length - all.min) / (all.preferred - all.min), 0.f, 1.f) : 1;
            // Spare room either goes to children with shares or moves the whole run by align,
            // never both.
            float at = before + (all.share > 0 ? 0 : spare * lead);
            for (std::size_t i = 0; i < active.size(); ++i) {
                const Wish wish = ChildWish(*active[i], x);
                float room, start;
                if (x == isRow) {
                    room = wish.min + (wish.preferred - wish.min) * open +
                           (all.share > 0 ? spare * wish.share / all.share : 0);
                    start = at;
                    at += room + spacing;
                } else {
                    const float inner = length - Pads(x);
                    // The minimum wins over the room there is, so a child may stick out. With 80
                    // inside and a minimum of 100, the next line starts it 20 too early for a lead
                    // of 1 and not at all early for 0.
                    room = std::max(wish.min, std::min(inner, wish.share > 0 ? inner : wish.preferred));
                    start = before + (inner - room) * lead;
                }
                // A child that isn't sized may get more room than it fills when the group spreads.
                // It then lies inside that room by align.
                const float own = sizes ? room : active[i]->Want(x).preferred;
                places[i][x ? 0 : 1] = start + (room - own) * lead;
                places[i][x ? 2 : 3] = own;
            }
        }
        for (std::size_t i = 0; i < active.size(); ++i)
            active[i]->Check({places[i][0], places[i][1], places[i][2], places[i][3]}, wrong);
    }
};

class RandomLayoutTests : public LayoutTests {
protected:
    // From 0 to count - 1, which the callers rely on when they index with it.
    int Pick(int count) { return random.Range(0, count); }

    /// Into the settings of a group, or the wishes of a leaf.
    void Change(Model& node) {
        if (!node.isGroup) {
            node.min = {float(Pick(5)) * 10, float(Pick(5)) * 10};
            node.preferred = node.min + Vec2{float(Pick(6)) * 10, float(Pick(6)) * 10};
            auto& element = node.rect->Owner().GetOrAdd<LayoutElement>();
            element.SetMinSize(node.min);
            element.SetPreferredSize(node.preferred);
            // Groups that don't size their children go by the size of the rectangle itself, so it
            // has to agree with the wish in the model.
            node.rect->SetSize(node.preferred);
            return;
        }
        auto& layout = node.rect->Owner().Get<LinearLayout>();
        node.spacing = float(Pick(6) * 5 - 5);
        // The right padding runs from -5 to 10 and the others from 0 to 15, in steps of 5.
        node.padding = {float(Pick(4) * 5), float(Pick(4) * 5 - 5), float(Pick(4) * 5), float(Pick(4) * 5)};
        node.align = {float(Pick(3)) / 2, float(Pick(3)) / 2};
        node.sizes = Pick(2) == 0;
        node.spreads = Pick(3) == 0;
        layout.SetSpacing(node.spacing);
        layout.SetPadding(node.padding);
        layout.SetAlign(node.align);
        layout.SetSizes(node.sizes, node.sizes);
        layout.SetSpreads(node.spreads, node.spreads);
        // A leaf that was sized gets its own size back.
        for (const auto& child : node.children)
            if (!child->isGroup) child->rect->SetSize(child->preferred);
    }

    std::unique_ptr<Model> Grow(UiRect& parent, int depth) {
        auto node = std::make_unique<Model>();
        node->rect = &AddBox(parent, "Node", {}, {50, 50});
        // The pivot is not kept in the model, because it must make no difference to the place.
        node->rect->SetPivot({float(Pick(3)) / 2, float(Pick(3)) / 2});
        // At depth 0 the node is a leaf, which ends the recursion.
        node->isGroup = depth > 0 && Pick(3) > 0;
        if (node->isGroup) {
            node->isRow = Pick(2) == 0;
            if (node->isRow) node->rect->Owner().Add<RowLayout>();
            else node->rect->Owner().Add<ColumnLayout>();
            // A nested group under a parent that doesn't size takes its wished size from this
            // fitter. Under one that does, the model expects the parent's size to win.
            node->rect->Owner().Add<SizeFitter>().SetFit(SizeFitter::EFit::Preferred, SizeFitter::EFit::Preferred);
            for (int i = Pick(5); i > 0; --i) node->children.push_back(Grow(*node->rect, depth - 1));
        }
        // Comes after the children are grown, because for a group it also resets the sizes of its
        // leaves.
        Change(*node);
        return node;
    }
    static void List(Model& node, std::vector<Model*>& all) {
        all.push_back(&node);
        for (const auto& child : node.children) List(*child, all);
    }

    void Mutate(Model& root) {
        std::vector<Model*> all;
        List(root, all);
        // The pointers are gathered anew at each call, since a mutation may free nodes.
        Model& node = *all[static_cast<std::size_t>(Pick(static_cast<int>(all.size())))];
        const int count = static_cast<int>(node.children.size());
        switch (Pick(5)) {
        case 0:
            if (node.isGroup) node.children.push_back(Grow(*node.rect, 1));
            return;
        case 1:
            if (count == 0) return;
            node.children.back()->rect->Owner().Destroy();
            node.children.pop_back();
            return;
        case 2:
            if (count == 0) return;
            node.children.front()->rect->SetAsLast();
            // SetAsLast moves the first child behind the others, and the rotation does the same in
            // the model.
            std::ranges::rotate(node.children, node.children.begin() + 1);
            return;
        case 3:
            // The root stays active, because the check starts at its children and never looks at
            // its own flag.
            if (&node == &root) return;
            node.isActive = !node.isActive;
            node.rect->Owner().SetActive(node.isActive);
            return;
        default:
            Change(node);
        }
    }

    Base::Random random{1};
};

TEST_F(RandomLayoutTests, TreesAreWhereAPlainRecursionPutsThem) {
    for (std::uint64_t seed = 1; seed <= 60; ++seed) {
        random = Base::Random(seed);
        UiRect& box = AddBox(*canvas, "Root", {}, {500, 500});
        Model root;
        root.rect = &box;
        // The root gets no fitter, so it keeps the 500 x 500 that the check below starts from.
        root.isGroup = root.isRow = true;
        box.Owner().Add<RowLayout>();
        for (int i = 0; i < 3; ++i) root.children.push_back(Grow(box, 3));
        Change(root);
        for (int step = 0; step < 25; ++step) {
            // The first pass checks the tree as grown, each later one the result of a single
            // mutation. Seed and step in the message are enough to find the same tree again.
            Loop::RunLayout();
            int wrong = 0;
            root.CheckChildren({500, 500}, wrong);
            ASSERT_EQ(wrong, 0) << "seed " << seed << ", step " << step;
            Mutate(root);
        }
        box.Owner().Destroy();
    }
}

} // namespace
} // namespace Quillmont::Platform
