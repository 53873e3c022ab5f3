/*
 * Builds a complete HUD on a test canvas, around a new player and a small story library, for tests
 * to drive frame by frame. The constructor publishes the economy, runs the player's two start
 * processes, lays out four full-size layers and then starts the HUD on them. Tests change the
 * player's accounts or report input, call Run to let game time pass, and read panel states back.
 * The economy is shared through a static setter, so the destructor clears it after the HUD,
 * windows and player are gone.
 */
#pragma once
#include "game/RegisterComponents.h"
#include "game/player/LibraryDocuments.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/shell/GameWindowManager.h"
#include "game/ui/GameUIController.h"
#include "game/ui/HudEconomyGame.h"
#include "game/ui/flights/HudFlights.h"
#include "platform/files/Preferences.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/loop/Workers.h"
#include "ui/UiFixture.h"
#include <chrono>
#include <thread>

namespace Quillmont::Game {

/// The HUD with a new player, on a screen without a home.
class HudTest : public Ui::FrameworkTest, public Base::Trackable {
protected:
    static void SetUpTestSuite() {
        // Component types stay registered between suites of one process, so a second registration
        // is skipped.
        if (!Platform::ComponentTypes::Find("AlertWindow")) RegisterComponents();
        // Being static, the bundle is opened once and held until the process ends.
        static const auto effects = Platform::Bundle::Open(Platform::Files::ShippedFolder() + "/bundles/MainM3.bundle");
    }
    HudTest() {
        IEconomyGame::Set(std::make_shared<HudEconomyGame>());
        player = std::make_unique<Player>();
        player->CreateInitProcess()->Execute();
        player->CreateFinalizationProcess()->Execute();
        // The order gives the indices used everywhere else: 0 is Lower, 1 Pending, 2 Windows and 3
        // Upper.
        for (const char* name : {"Lower", "Pending", "Windows", "Upper"}) {
            Platform::UiRect& layer = Platform::SceneObject::Create(name, canvas).GetRect();
            layer.SetAnchors({0, 0}, {1, 1});
            layer.SetSizeDelta({0, 0});
            layers.push_back(&layer);
        }
        windows = std::make_unique<GameWindowManager>(*layers[2], *layers[1]);
        StartHud();
    }
    // The HUD goes while the windows and the player still exist, and worker tasks are finished
    // before the economy is withdrawn.
    ~HudTest() override {
        EndHud();
        windows->Dispose();
        player.reset();
        Platform::Workers::Finish();
        IEconomyGame::Set(nullptr);
    }

    void StartHud() {
        drops = std::make_unique<GameHudDropController>(*layers[3]);
        prices = std::make_unique<GameHudPriceController>(*layers[3]);
        Platform::Camera& camera = *Platform::Canvas::RootOf(canvas->Owner())->GetCamera();
        hud = std::make_unique<GameUIController>(camera, camera, camera, *layers[0], *layers[3]);
    }
    /// In the order in which the game restarts.
    void EndHud() {
        hud.reset();
        drops.reset();
        prices.reset();
    }
    void PressBack() {
        Platform::Input::Report({.kind = Platform::InputEvent::EKind::KeyDown, .key = Platform::EKey::Back});
        Platform::Input::Report({.kind = Platform::InputEvent::EKind::KeyUp, .key = Platform::EKey::Back});
    }
    /// What loads beside the frames is waited for, so that each run brings the same.
    static void Run(float seconds) {
        // The added half rounds to the nearest frame, so 0.1 seconds gives two frames even if the
        // division falls just short. Run(0) gives none.
        for (int i = static_cast<int>(seconds / 0.05f + 0.5f); i > 0; --i) {
            Platform::Workers::Finish();
            Frames(1, 0.05f);
        }
    }
    /// Bundles and networks take real time, on a busy machine much of it.
    template<class Condition>
    static bool WaitFor(const Condition& isThere, float step = 0.1f) {
        // Each round sleeps a real millisecond and also moves game time on by step, so animations
        // advance while it waits. It gives up after 60,000 rounds, a minute at the least.
        for (int i = 0; i < 60'000 && !isThere(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Run(step);
        }
        // Asked once more, since the last round may have brought it.
        return isThere();
    }
    Ui::BasePanel::PanelState StateOf(EHudPanel panel) const { return hud->Panels().At(panel)->State(); }
    bool IsShown(EHudPanel panel) const { return StateOf(panel) == Ui::BasePanel::PanelState::Shown; }

    // Declared first and so destroyed last, after the libraries and the player.
    Platform::TemporaryFolder folder;
    LoadedLibraries libraries{SMALL_STORY};
    std::unique_ptr<Player> player;
    std::vector<Platform::UiRect*> layers;
    std::unique_ptr<GameWindowManager> windows;
    std::unique_ptr<GameHudDropController> drops;
    std::unique_ptr<GameHudPriceController> prices;
    std::unique_ptr<GameUIController> hud;
};

} // namespace Quillmont::Game
