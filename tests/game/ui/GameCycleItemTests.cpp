/*
 * Checks when an item reports that it is shown or hidden. The fixture builds the item from a JSON
 * template, counts its two callbacks and prepares it for animation before a test begins. The tests
 * then call Show and Hide and let a few frames pass between them.
 */
#include "core/CoreFixture.h"
#include "game/RegisterComponents.h"
#include "game/ui/tutorials/GameCycleItemView.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

// Carries the view as a field, so that the template can fill it from JSON.
class OneItem final : public Component {
    COMPONENT(OneItem)
public:
    GameCycleItemView item;
};
DECLARE_COMPONENT(OneItem, Component) { type.Field("item", &OneItem::item); }

class GameCycleItemTests : public Core::CoreTest {
protected:
    GameCycleItemTests() {
        // AlertWindow marks that the game's types are in; the fixture is built for each test, the
        // registry outlives it.
        if (!ComponentTypes::Find("AlertWindow")) RegisterComponents();
        if (!ComponentTypes::Find("OneItem")) ComponentTypes::Add(OneItem::StaticType());
        const auto made = Template::Parse("Item", Base::Json::Parse(R"({
            "components": {"CanvasGroup": {}, "OneItem": {"item": {
                "itemView": "", "tooltip": "Text", "arrowTransform": "Arrow", "arrowImage": "Arrow"}}},
            "children": [{"name": "Text", "rect": {}, "components": {"Label": {}}},
                         {"name": "Arrow", "rect": {}, "components": {"Image": {}}}]})"),
                                          Assets::All());
        item = &made->Instantiate<OneItem>(nullptr).item;
        item->OnShow = [this] { ++shown; };
        item->OnHide = [this] { ++hidden; };
        item->PrepareForAnimation();
    }
    GameCycleItemView* item = nullptr;
    int shown = 0, hidden = 0;
};

TEST_F(GameCycleItemTests, TheNextOneMayBeginBeforeTheArrowIsThere) {
    item->Show();
    // After 0.2 OnShow has not come yet; by 0.24 it has.
    Frames(20, 0.01f);
    EXPECT_EQ(shown, 0);
    Frames(4, 0.01f);
    EXPECT_EQ(shown, 1);
}

TEST_F(GameCycleItemTests, WhoeverIsShownAgainWasNotHidden) {
    item->Hide();
    Frames(1);
    // Show after one frame cancels the hiding, so no OnHide follows.
    item->Show();
    Frames(10);
    EXPECT_EQ(hidden, 0);
    item->Hide();
    Frames(2);
    EXPECT_EQ(hidden, 1);
}

} // namespace
} // namespace Quillmont::Game
