#include "game/shell/EasterEggController.h"
#include "platform/SceneFixture.h"
#include "platform/driver/Driver.h"

namespace Quillmont::Game {
namespace {

using Platform::Vec2;

class EasterEggTest : public Platform::SceneTest {
protected:
    /// How often it was found, with so many seconds after each swipe.
    int Swipe(const std::string& ways, float pause) {
        Platform::Driver driver;
        auto& egg = Platform::SceneObject::Create("Egg").Add<EasterEggController>();
        int found = 0;
        egg.OnEasterEggActivate.Add([&found] { ++found; });
        for (const char way : ways) {
            const Vec2 middle{540, 960};
            const Vec2 move = way == 'u'   ? Vec2{20, 400}
                              : way == 'd' ? Vec2{20, -400}
                                           : Vec2{way == 'r' ? 400.0f : -400.0f, 20};
            driver.Swipe(middle, middle + move, 0.15f);
            driver.RunFor(pause);
        }
        egg.Owner().Destroy();
        return found;
    }
};

TEST_F(EasterEggTest, FiveSwipesInTheirOrderFindIt) {
    EXPECT_EQ(Swipe("urdlu", 1), 1);
    EXPECT_EQ(Swipe("urdluurdlu", 1), 2);
    EXPECT_EQ(Swipe("urdlu", 4), 0);
    EXPECT_EQ(Swipe("urldlu", 1), 0);
    EXPECT_EQ(Swipe("uurdlu", 1), 0); // the wrong one is no new beginning
    EXPECT_EQ(Swipe("uuurdlu", 1), 1);
}

} // namespace
} // namespace Quillmont::Game
