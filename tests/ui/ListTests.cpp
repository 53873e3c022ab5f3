/*
 * Checks a scrolling list that has a few row objects for many items, and the tweens that remember
 * where they were made. MakeList builds the list from templates written here and notes in shown
 * which item each row was last filled with. CheckRows then works out from the scroll position
 * which items must be in view and compares them with the rows' names and places. Tests move, grow,
 * empty or refill the list and call it again.
 */
#include "base/Random.h"
#include "ui/UiFixture.h"
#include "ui/framework/lists/InfiniteScroll.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {
namespace {

class ListTest : public FrameworkTest, public Base::Trackable {
protected:
    /// 400 x 550 with items of 100, five apart.
    InfiniteScroll& MakeList(const std::string& type = "Vertical") {
        const Base::Json item = Base::Json::Parse(R"({"rect": {"size": [100, 100]}, "components": {"Image": {}}})");
        // Parsed before the list, whose template asks the source for "Item" by name.
        itemTemplate = Template::Parse("Item", item, Assets::All());
        const std::string text =
            R"({"rect": {"size": [400, 550]}, "components": {"Image": {}, "ScrollView": {"viewport": "View"},
            "InfiniteScroll": {"itemTemplate": "Item", "itemSpacing": 5, "type": ")" +
            type + R"("}}, "children": [{"name": "View", "rect": {"anchors": "stretch", "size": [0, 0]},
            "children": [{"name": "Rows", "rect": {"anchors": "top-left", "pivot": [0, 1], "size": [400, 550]}}]}]})";
        auto& list =
            Template::Parse("List", Base::Json::Parse(text), *this->source)->Instantiate<InfiniteScroll>(canvas);
        list.OnFill.Add(Bind(this, [this](int index, SceneObject& view) {
            EXPECT_GE(index, 0);
            // A row that is used again overwrites its entry, so the map holds the item it shows
            // now.
            shown[&view] = index;
        }));
        rows = list.Owner().FindDescendant("Rows")->GetRect();
        return list;
    }

    /// Every row that can be seen shows its own item, and none is missing.
    void CheckRows(const InfiniteScroll& list) {
        const bool upright = list.GetScrollType() == InfiniteScroll::ScrollType::Vertical;
        const UiRect& view = list.Owner().FindChild("View")->GetRect();
        // The view's top left corner as seen from the rows, which is how far the list has been
        // scrolled. Downwards y is negative, hence the changed sign below.
        const Vec3 start = rows->FromOther(view, {view.LocalRect().x, view.LocalRect().YMax()});
        const float from = upright ? -start.y : start.x, to = from + (upright ? 550 : 400);
        int missing = 0;
        for (int index = 0; index < list.Count(); ++index) {
            // Item 0 lies from 5 to 105, item 1 from 110 to 210, and so on. One that touches the
            // view by less than a hundredth may be missing.
            const float place = 5 + 105.0f * static_cast<float>(index);
            if (place + 100 <= from + 0.01f || place >= to - 0.01f) continue;
            missing += !list.IsVisible(index);
        }
        EXPECT_EQ(missing, 0);
        // A view of 550 shows six or seven items at once, so ten rows leave a small reserve and
        // prove that they are used again.
        EXPECT_LE(rows->ChildCount(), 10);
        for (const Transform* row : rows->Children()) {
            // Throws for a row that was never filled.
            const int index = shown.at(&row->Owner());
            EXPECT_EQ(row->Owner().Name(), std::to_string(index));
            EXPECT_LT(index, list.Count());
            const Vec2 place = row->Owner().GetRect().AnchoredPosition();
            EXPECT_FLOAT_EQ(upright ? -place.y : place.x, 5 + 105.0f * static_cast<float>(index));
        }
    }

    /// Finds the item among the game's assets.
    class Source final : public IAssetSource {
    public:
        explicit Source(const std::shared_ptr<Template>& item) : _item(item) {}
        std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
            return name == "Item" ? _item : Assets::All().Find(kind, name);
        }

    private:
        // A reference to the fixture's pointer and not a copy: the source is made while that is
        // still empty, and MakeList fills it later.
        const std::shared_ptr<Template>& _item;
    };

    std::shared_ptr<Template> itemTemplate;
    std::unique_ptr<Source> source = std::make_unique<Source>(itemTemplate);
    Ref<UiRect> rows;
    std::map<const SceneObject*, int> shown;
};

TEST_F(ListTest, FlungAtRandomEveryRowShowsItsItem) {
    for (const char* type : {"Vertical", "Horizontal"}) {
        InfiniteScroll& list = MakeList(type);
        list.InitData(10'000);
        CheckRows(list);
        auto& scroll = list.Owner().Get<ScrollView>();
        Base::Random random(3);
        for (int i = 0; i < 400; ++i) {
            const float speed = random.Range(-60'000.0f, 60'000.0f);
            if (random.Range(0, 5) == 0) scroll.SetVelocity({speed, speed});
            if (random.Range(0, 20) == 0) scroll.SetPosition({random.Value(), random.Value()});
            Frames(1, random.Range(0.005f, 0.1f));
            CheckRows(list);
            // One wrong row would go on failing through hundreds of steps.
            if (HasFailure()) return;
        }
        list.Owner().Destroy();
    }
}

TEST_F(ListTest, GrowsAndShrinksByItsLastItem) {
    InfiniteScroll& list = MakeList();
    list.InitData(2);
    list.AddLastItem();
    EXPECT_EQ(rows->ChildCount(), 3);
    CheckRows(list);
    for (int left = 2; left >= 0; --left) {
        list.RemoveLastItem();
        EXPECT_EQ(rows->ChildCount(), left);
    }
    EXPECT_EQ(list.Count(), 0);
}

/// Whoever fills a row finds out that there is less to show, or nothing.
TEST_F(ListTest, IsBuiltAnewFromInsideItsFilling) {
    InfiniteScroll& list = MakeList();
    list.OnFill.Add(Bind(this, [&](int index, SceneObject&) {
        // A single removal happens per filling of row 2, so the list must fill anew after each: 7,
        // 6, 5, 4. With four left, row 3 clears it while InitData is still at work.
        if (index == 2 && list.Count() > 4) list.RemoveLastItem();
        if (index == 3 && list.Count() == 4) list.Clear();
    }));
    list.InitData(7);
    EXPECT_EQ(list.Count(), 0);
    EXPECT_EQ(rows->ChildCount(), 0);
}

/// In a tab that nobody has opened yet.
TEST_F(ListTest, IsFilledBeforeItWakes) {
    // The list is made and given its data while inactive, and must show them once it wakes.
    canvas->Owner().SetActive(false);
    InfiniteScroll& list = MakeList();
    list.InitData(100);
    canvas->Owner().SetActive(true);
    Frames(2);
    CheckRows(list);
    list.MoveTo(InfiniteScroll::MoveDirection::Bottom, 0);
    Frames(3);
    EXPECT_TRUE(list.IsVisible(99));
}

TEST_F(ListTest, MovesToAnItemAndGivesTheListBack) {
    InfiniteScroll& list = MakeList();
    auto& scroll = list.Owner().Get<ScrollView>();
    list.InitData(1000);
    list.MoveTo(50, 0);
    Frames(3);
    EXPECT_TRUE(list.IsVisible(50));
    // Item 49 ends at 5250 and item 50 begins at 5255, so the list has to stop with 50 at its very
    // top.
    EXPECT_FALSE(list.IsVisible(49));
    EXPECT_TRUE(scroll.IsVertical());

    list.MoveTo(InfiniteScroll::MoveDirection::Bottom, 1);
    Frames(3);
    // Dragging is off while the list moves by itself. Clear breaks the move off and must give it
    // back, as must reaching the end.
    EXPECT_FALSE(scroll.IsVertical()); // under way
    list.Clear();
    EXPECT_TRUE(scroll.IsVertical());
    list.InitData(1000);
    list.MoveTo(InfiniteScroll::MoveDirection::Bottom, 1);
    Frames(20);
    EXPECT_TRUE(list.IsVisible(999));
    EXPECT_TRUE(scroll.IsVertical());

    // Three items end at 315 of 550, so a move has no way to go and must still end and free the
    // list.
    list.InitData(3); // all fit: there is nowhere to go
    list.MoveTo(2, 1);
    Frames(10);
    EXPECT_TRUE(list.IsVisible(0));
    EXPECT_TRUE(scroll.IsVertical());
}

/// The place that built a tween is named when its target dies, or when its callback fails.
TEST_F(ListTest, TweensTellWhereTheyWereMade) {
    std::vector<std::string> warnings;
    // The sink writes into a local, so it is removed before the test ends.
    const int sink = Base::Log::AddSink([&](const Base::LogEntry& entry) {
        if (entry.level == Base::ELogLevel::Warning) warnings.push_back(entry.text);
    });
    SceneObject& badge = SceneObject::Create("Badge", canvas);
    DOScaleDbg(badge.GetTransform(), "Badge::Show", 2, 1);
    Frames(1);
    badge.Destroy();
    Frames(2);
    Base::Log::RemoveSink(sink);
    EXPECT_EQ(warnings, std::vector<std::string>{"DOScale tween target fail! info: Badge::Show"});

    int calls = 0;
    DOVirtualDbg::DelayedCall("Badge::Each", 0.1f, [&] { ++calls; }).SetLoops(3);
    // The first kind calls back on each of its three loops, this one once when all are over: 3 +
    // 10 = 13.
    DOVirtualDbg::DelayedCall2("Badge::End", 0.1f, [&] { calls += 10; }).SetLoops(3);
    DOVirtualDbg::DelayedCall("Badge::Fail", 0.1f, [] { throw Base::Error("oh"); });
    Frames(5);
    EXPECT_EQ(calls, 13);
    const auto faults = TakeFaults();
    ASSERT_EQ(faults.size(), 1u);
    // What follows is a stack, which differs from build to build, so the beginning alone is
    // compared.
    EXPECT_TRUE(faults[0].starts_with("DelayedCall callback fail! info:Badge::Fail, msg=oh, stack="));
}

} // namespace
} // namespace Quillmont::Ui
