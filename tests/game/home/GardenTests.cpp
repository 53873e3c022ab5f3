#include "game/home/HomeFixture.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/ui/GameUIController.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

constexpr const char* BENCH = "Rooms/Garden_1/Decor/Bench";

class GardenTest : public HomeTest {
protected:
    /// Through the curtains.
    bool GoTo(int locationId) {
        auto params = std::make_shared<LocationScreenParamsForLoad>();
        params->locationId = locationId;
        ScreenManager::Get().SwitchToLocationScreen(std::move(params), true);
        return Comes([locationId] {
                   return ScreenManager::Get().State() == BaseScreenManager::StateType::Standby &&
                          LocationScreen::Get().CurrentLocationId() == locationId;
               }) &&
               IsHome();
    }
};

TEST_F(GardenTest, ABubbleOverTheBenchOpensItsChoiceAndLeadsBack) {
    ASSERT_TRUE(IsHome());
    ASSERT_TRUE(GoTo(2));
    Own(BENCH, "Var_1");
    LocationScreen::Get().SwitchToEditDecorState();
    const DecorBubble* bubble = SceneDecorController::Get().Bubbles().FindBubble(BENCH);
    ASSERT_TRUE(bubble && bubble->IsReadyForInteraction());
    CameraController::Get().ScrollMainCamera(Decor(BENCH).Bubble().Position(), 6, 0.1f, nullptr); // wherever it looked
    driver.RunFor(1);
    driver.Tap(AppContent::Get().Cameras().ui->WorldToScreen(bubble->GetTransform().Position()).XY() + Vec2{0, 40});
    ASSERT_TRUE(ComesState("BuyDecor"));
    ASSERT_TRUE(Comes([] { return GameUIController::Find<SkinsPanel>()->IsReadyForInteraction(); }));
    driver.RunFor(0.5f);
    driver.Tap("Keep");
    ASSERT_TRUE(ComesState("EditDecor"));
    LocationScreen::Get().SwitchToDefaultState();
    EXPECT_FALSE(bubble->IsReadyForInteraction());
}

TEST_F(GardenTest, WalkingToAndFroLeavesNothingBehind) {
    ASSERT_TRUE(IsHome());
    std::optional<Leftovers> first;
    for (int visit = 0; visit < 8; ++visit) {
        ASSERT_TRUE(GoTo(visit % 2 == 0 ? 2 : 1)) << "visit " << visit;
        EXPECT_EQ(LocationScreen::Get().GetCurrentState(), "Idle");
        EXPECT_FALSE(SceneDecorController::Get().CameraInAction());
        driver.RunFor(3);
        if (visit == 3) first = Leftovers::Count();
    }
    const Leftovers last = Leftovers::Count();
    EXPECT_EQ(last.objects, first->objects);
    EXPECT_EQ(last.listeners, first->listeners);
}

} // namespace
} // namespace Quillmont::Game
