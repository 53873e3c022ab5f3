/*
 * Counts how often a boost item starts its highlight. None is seen before Show, one within 15
 * frames after it, and a second within the next 60. The item comes from a JSON template, so the
 * component types must be registered before it is parsed.
 */
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "game/ui/board/BoostItemTransition.h"
#include "platform/SceneFixture.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include "ui/RegisterComponents.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

class BoostItemTest : public SceneTest {
protected:
    static void SetUpTestSuite() {
        // The static makes the registration run once in a process, even if the suite is set up
        // again.
        static const bool once =
            (Core::RegisterComponents(), Ui::RegisterComponents(), Game::RegisterComponents(), true);
        (void)once;
    }
};

TEST_F(BoostItemTest, ItShinesAgainAndAgainFromWhenItIsShown) {
    const Base::Json text = Base::Json::Parse(
        R"({"components": {"BoostItemTransition": {"highlightTransition": "Shine", "delay": 1}},
            "children": [{"name": "Shine", "components": {"UiTransition": {}}}]})");
    SceneObject& boost = Template::Parse("Boost", text, Assets::All())->Instantiate();
    int shines = 0;
    boost.FindChild("Shine")->Get<Ui::UiTransition>().OnEnterShowState.Add([&] { ++shines; });
    Frames(20);
    EXPECT_EQ(shines, 0);
    boost.Get<BoostItemTransition>().Show("");
    Frames(15);
    EXPECT_EQ(shines, 1);
    Frames(60);
    EXPECT_EQ(shines, 2);
}

} // namespace
} // namespace Quillmont::Game
