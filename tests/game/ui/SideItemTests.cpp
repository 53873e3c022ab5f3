/*
 * Checks an item of the side panel that has a time limit and a picture fetched later. The test
 * item exposes its time, news and icon name as plain fields, while LatePictures holds back the
 * answers until a test gives them. The tests change these fields, run frames or ask for an update,
 * and then look at visibility, at the number of requests and at how often the time was read.
 */
#include "game/ui/HudFixture.h"
#include "game/ui/hud/SidePanels.h"
#include "platform/assets/Assets.h"
#include "platform/net/Reachability.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"
#include "platform/ui/EventSystem.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// Answers when the test says so.
class LatePictures final : public IBundlePictures {
public:
    // Requests are kept in the order they came and stay in the list when answered, so the index
    // passed to Answer is the number of the request, from 0.
    void LoadSprite(const Core::BundleLibItem&, const std::string& name, OnSprite onDone) override {
        asked.emplace_back(name, std::move(onDone));
    }
    void Answer(std::size_t request, const char* sprite) {
        asked[request].second(sprite ? Assets::Get<Sprite>(sprite) : nullptr);
    }
    std::vector<std::pair<std::string, OnSprite>> asked;
};

class TestTimedItem final : public WithIconSidePanelItem {
    COMPONENT(TestTimedItem)
public:
    std::optional<std::int64_t> left;
    bool hasNews = false;
    std::string iconName = "icon";
    int opened = 0;
    // Mutable because LeftTime, which counts here, is const.
    mutable int looks = 0; ///< how often it asked for the time
    using WithIconSidePanelItem::ReloadIcon;
    void Tap() { OnClick(); }

protected:
    std::optional<std::int64_t> LeftTime() const override {
        ++looks;
        return left;
    }
    bool HasNews() const override { return hasNews; }
    const Core::BundleLibItem* Bundle() const override { return &_bundle; }
    std::string IconName() const override { return iconName; }
    void Open() override { ++opened; }

private:
    Core::BundleLibItem _bundle;
};
DECLARE_COMPONENT(TestTimedItem, WithIconSidePanelItem) {}

class SideItemTest : public HudTest {
protected:
    SideItemTest() {
        // The type has to be known before the template below is parsed, as its JSON names the
        // component.
        ComponentTypes::Add(TestTimedItem::StaticType());
        Reachability::SetForced(EReachability::Local);
        const auto text = Base::Json::Parse(R"({"extends": "SidePanelItem", "components": {"TestTimedItem": {
            "animator": "", "button": "", "icon": "Face/Icon", "timerText": "Face/Time/Text",
            "loadingImage": "Face/Waiting", "reminder": "Face/Badge"}}})");
        item = Template::Parse("TestTimedItem", text, Assets::All())->Instantiate<TestTimedItem>(canvas);
    }
    ~SideItemTest() override { Reachability::SetForced(std::nullopt); }

    bool IsOn(const char* part) { return item->Owner().FindChild("Face")->FindChild(part)->IsActive(); }

    LatePictures pictures;
    Ref<TestTimedItem> item;
};

TEST_F(SideItemTest, ItStandsThereFromItsPictureToItsEnd) {
    item->ActivateAndUpdateVisibilityAtPanel();
    EXPECT_TRUE(pictures.asked.empty()); // there is nothing to show yet
    item->left = 7200;
    item->ActivateAndUpdateVisibilityAtPanel();
    EXPECT_FALSE(item->IsVisibleAtPanel());
    item->ReloadIcon(); // it stands for something else meanwhile
    // Request 0 was overtaken by ReloadIcon, so its late answer must not make the item visible;
    // only request 1 counts.
    pictures.Answer(0, "icon-gift");
    EXPECT_FALSE(item->IsVisibleAtPanel());
    pictures.Answer(1, "icon-mail");
    EXPECT_TRUE(item->IsVisibleAtPanel());
    EXPECT_FALSE(IsOn("Badge"));

    item->hasNews = true;
    item->left = 3000;
    Reachability::SetForced(EReachability::None);
    // While an hour or more was left, the item looked at its time only about once a second. 61
    // frames of 0.02 seconds, 1.22 in all, are enough for it to notice the new state. Later, with
    // 3000 left, 7 frames will do.
    Frames(61, 0.02f);
    EXPECT_TRUE(IsOn("Waiting"));
    EXPECT_TRUE(IsOn("Badge"));
    item->Tap();
    EXPECT_EQ(item->opened, 0);
    Reachability::SetForced(EReachability::Local);
    item->Tap();
    EXPECT_EQ(item->opened, 1);
    item->left = 0;
    Frames(7, 0.02f);
    EXPECT_FALSE(item->IsVisibleAtPanel());
}

TEST_F(SideItemTest, ANewPictureIsFetchedOnlyWhenItStandsForSomethingElse) {
    item->left = 7200;
    item->ActivateAndUpdateVisibilityAtPanel();
    pictures.Answer(0, "icon-gift");
    item->ActivateAndUpdateVisibilityAtPanel();
    EXPECT_EQ(pictures.asked.size(), 1u);
    // Another name asks for another picture, and the item disappears until that one has come.
    item->iconName = "iconFull";
    item->ActivateAndUpdateVisibilityAtPanel();
    ASSERT_EQ(pictures.asked.size(), 2u);
    EXPECT_EQ(pictures.asked[1].first, "iconFull");
    EXPECT_FALSE(item->IsVisibleAtPanel());
    pictures.Answer(1, "icon-mail");
    EXPECT_TRUE(item->IsVisibleAtPanel());
}

TEST_F(SideItemTest, ItAppearsWhenItsTimeBeginsWhileOthersAreSeen) {
    item->ActivateAndUpdateVisibilityAtPanel();
    item->LookWhileHidden();
    EXPECT_TRUE(pictures.asked.empty());
    item->left = 7200;
    item->LookWhileHidden();
    pictures.Answer(0, nullptr);
    item->LookWhileHidden();
    EXPECT_EQ(pictures.asked.size(), 1u); // what could not be had waits for the next visit
    // A time that runs out ends the wait after the failed picture: the next one, with 3600 left,
    // makes request 1 without a new visit.
    item->left = 0;
    item->LookWhileHidden();
    item->left = 3600; // the next one
    item->LookWhileHidden();
    pictures.Answer(1, "icon-mail");
    EXPECT_TRUE(item->IsVisibleAtPanel());
}

TEST_F(SideItemTest, ItWorksOnlyAsOftenAsItsPlateChanges) {
    item->left = 1;
    item->ActivateAndUpdateVisibilityAtPanel();
    pictures.Answer(0, "icon-gift");
    // Each case expects two looks within twice its frames. At 3599 or without a connection that
    // means 14 frames, or 0.28 seconds; at 3600 and online it takes 122 frames, or 2.44 seconds.
    // The pace thus changes exactly at one hour.
    const struct {
        std::optional<std::int64_t> left;
        EReachability connection;
        int frames;
    } CASES[] = {{3599, EReachability::Local, 7}, {3600, EReachability::Local, 61}, {3600, EReachability::None, 7}};
    for (const auto& [left, connection, frames] : CASES) {
        SCOPED_TRACE(frames);
        item->left = left;
        Reachability::SetForced(connection);
        item->ActivateAndUpdateVisibilityAtPanel();
        // Read after the update above, so that looks made by the update itself are not counted.
        const int before = item->looks;
        Frames(2 * frames, 0.02f);
        EXPECT_EQ(item->looks, before + 2);
    }
}

} // namespace
} // namespace Quillmont::Game
