/*
 * Starts the whole game under a simulated driver and gives tests the waits and gestures that bring
 * it home, to another place or to a state of the location screen. The constructor sets the date,
 * the network and the options before it makes the App, and the destructor takes the App down
 * before it resets the rest. Both waiting loops let the workers finish before they look at their
 * condition, and act between attempts so that a cutscene or a window cannot block them.
 * SwitchOffAndOn exchanges the App within a test while driver and folder stay.
 */
#pragma once
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "game/app/root/App.h"
#include "game/meta/home/LocationScreen.h"
#include "game/player/economy/DecorController.h"
#include "game/shell/AppOptions.h"
#include "game/shell/GameWindowManager.h"
#include "platform/device/Screen.h"
#include "platform/driver/Driver.h"
#include "platform/files/Preferences.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Workers.h"
#include "platform/net/Reachability.h"
#include "platform/scene/Scene.h"
#include "ui/RegisterComponents.h"
#include <gtest/gtest.h>

namespace Quillmont::Game {

/// The game at home, played without a display.
class HomeTest : public testing::Test {
protected:
    explicit HomeTest(const Platform::DriverOptions& options = {}) : driver(options) {
        // A static, because each test builds its own fixture but registration has to run once in
        // the process. The list ends in true to give the static a value.
        static const bool once =
            (Core::RegisterComponents(), Ui::RegisterComponents(), Game::RegisterComponents(), true);
        (void)once;
        Core::Juggler::Reset();
        Platform::Reachability::SetForced(Platform::EReachability::None);
        driver.SetDate(2026, 12, 24); // what is on follows the calendar
        AppOptions::Get() = {.skipsWelcome = true, .skipsLessons = true};
        app = std::make_unique<App>();
    }
    ~HomeTest() override {
        // The App goes first, then the workers end what they still have in hand, and only after
        // that are the scenes cleared.
        app.reset();
        Platform::Workers::Finish();
        Platform::Scenes::Reset();
        AppOptions::Get() = {};
        Platform::Reachability::SetForced(std::nullopt);
        // Counted last, so faults that come up while the App is taken down are included.
        EXPECT_EQ(driver.FaultCount(), expectedFaults);
    }

    /// Frames take no time here, so whoever reads files beside them is waited for.
    template<class Condition>
    bool Comes(const Condition& condition) {
        // 120 waits of up to 0.5 each, so it gives up after about 60 on the driver's clock.
        for (int i = 0; i < 120; ++i) {
            if (driver.RunUntil([&] { return Platform::Workers::Finish(), condition(); }, 0.5f)) return true;
            const auto* story = IQuestsCutscenes::TryGet(); // new players hear how it begins
            if (story && story->IsCutsceneShowing()) driver.Tap(Platform::Screen::Size() * 0.47f);
        }
        return false;
    }
    void SwitchOffAndOn() {
        app.reset();
        Platform::Workers::Finish();
        Platform::Scenes::Reset();
        Platform::Loop::Reset();
        Core::Juggler::Reset();
        Platform::Preferences::Reload();
        app = std::make_unique<App>();
    }
    /// Offers and presents that open by themselves are declined, whoever speaks is heard out.
    bool IsHome() {
        using Platform::Driver;
        for (int i = 0; i < 120; ++i) {
            const auto isHome = [] { return Platform::Workers::Finish(), Driver::CanBeTouched("PlayButton"); };
            if (driver.RunUntil(isHome, 0.5f)) return true;
            const auto* windows = GameWindowManager::TryGet();
            if (windows && windows->HasOpenedWindows()) driver.PressKey(Platform::EKey::Back);
            else if (Driver::CanBeTouched("Skip")) driver.Tap(Platform::Screen::Size() * 0.47f);
        }
        return false;
    }
    /// Through the curtains.
    bool GoTo(int locationId) {
        auto params = std::make_shared<LocationScreenParamsForLoad>();
        params->locationId = locationId;
        // The id alone would not do: the manager must be in Standby again as well, and IsHome then
        // clears away what opens on arrival.
        ScreenManager::Get().SwitchToLocationScreen(std::move(params), true);
        return Comes([locationId] {
                   return ScreenManager::Get().State() == BaseScreenManager::StateType::Standby &&
                          LocationScreen::Get().CurrentLocationId() == locationId;
               }) &&
               IsHome();
    }
    bool ComesState(const char* state) {
        return Comes([state] { return LocationScreen::Get().GetCurrentState() == state; });
    }
    // The path has to name a thing that the controller finds, for the pointer is dereferenced at
    // once.
    static SceneDecor& Decor(const char* path) { return *SceneDecorController::Get().FindDecor(path); }

    /// The player owns all looks of a thing and has chosen one.
    void Own(const char* path, const std::string& chosen) {
        for (const char* skin : {"Var_1", "Var_2", "Var_3"}) Player::Get().Decor->AddSkin(path, skin);
        Player::Get().Decor->SetState(path, chosen);
        bool isDone = false;
        Decor(path).RestoreDecor([&isDone] { isDone = true; });
        EXPECT_TRUE(Comes([&isDone] { return isDone; }));
    }
    /// A finger rests on it.
    void Hold(const char* path) {
        const Platform::Camera& camera = *AppContent::Get().Cameras().game;
        const Platform::Vec3 at = camera.WorldToScreen(*Decor(path).GetPosition());
        // Start and end are the same point, so the swipe is a press of 1.5 that does not move.
        driver.Swipe({at.x, at.y}, {at.x, at.y}, 1.5f);
    }

    int expectedFaults = 0; ///< that the log tells in this test
    // The folder is declared before the driver, so it is there first and is removed after it.
    Platform::TemporaryFolder folder;
    Platform::Driver driver;
    std::unique_ptr<App> app;
};

} // namespace Quillmont::Game
