#pragma once
#include "base/Random.h"
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "game/app/GameStage.h"
#include "game/people/NpcsStorage.h"
#include "game/meta/people/PeopleGame.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/player/library/LibrariesData.h"
#include "game/player/library/LibraryList.h"
#include "platform/crypto/Crypto.h"
#include "platform/driver/Driver.h"
#include "platform/files/Files.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/loop/Workers.h"
#include "ui/RegisterComponents.h"
#include "ui/framework/overlays/CutsceneHider.h"
#include <gtest/gtest.h>

namespace Quillmont::Game {

/// The people of the story and all that they say, on a screen that nobody sees. Somebody taps.
class StoryStage {
public:
    explicit StoryStage(std::uint64_t seed) : random(seed), driver({.step = 1.0f / 30, .seed = seed}) {
        curtain.Activate();
        curtain.ShowCurtainNow();
        driver.Frame();
    }

    /// What is loaded beside the game takes real time, and none of that which passes here.
    void Wait(float seconds) {
        for (int i = 0; i < 3; ++i) {
            Platform::Workers::Finish();
            driver.RunFor(seconds / 3);
        }
    }
    /// Whatever a player may do at this moment.
    void DoSomething() {
        Wait(static_cast<float>(random.Range(0, 12)) / 10);
        const int what = random.Range(0, 20);
        if (what < 2 && Platform::Driver::CanBeTouched("Skip")) driver.Tap("Skip");
        else if (Platform::Driver::CanBeTouched("Ok")) driver.Tap("Ok"); // there is no network
        else if (Platform::Driver::CanBeTouched("Confirm")) driver.Tap(what < 10 ? "Confirm" : "Cancel");
        else if (what < 17)
            driver.Tap({static_cast<float>(random.Range(100, 980)), static_cast<float>(random.Range(150, 1700))});
        else if (what == 17)
            driver.SetScreen(random.Range(0, 2) ? Platform::Vec2{1080, 1920} : Platform::Vec2{1920, 1080});
    }
    /// As after a restart of the game: what was shown is gone.
    void StartAnew() {
        dialogues.reset();
        dialogues = std::make_unique<GameDialogueManager>(*AppContent::Get().Layers().dialog);
        Wait(1);
    }
    /// False when the dialogue of this moment waits for ever.
    bool TapUntil(const std::function<bool()>& isOver) {
        for (int i = 0; i < 400 && !isOver(); ++i) DoSomething();
        return isOver();
    }

private:
    struct Beginning {
        Beginning() {
            static const bool once =
                (Core::RegisterComponents(), Ui::RegisterComponents(), Game::RegisterComponents(), true);
            (void)once;
            Core::Juggler::Reset();
            static const auto document = LibrariesData::TryParse(
                Platform::Crypto::Gunzip(Platform::Files::Read(Platform::Files::ShippedFolder() + "/Library_en.bin")));
            LibraryList::Instance().LoadData(*document);
        }
        ~Beginning() { LibraryList::Reset(); }
    };

public:
    Platform::TemporaryFolder folder;
    Base::Random random;
    Beginning beginning;
    Platform::Driver driver;
    GameStage stage;
    Ui::HiderController hiders{*AppContent::Get().Layers().uiUpper};
    PeopleGame people;
    NpcsStorage storage;
    CurtainController curtain{stage.GetCanvas()};
    std::unique_ptr<GameDialogueManager> dialogues =
        std::make_unique<GameDialogueManager>(*AppContent::Get().Layers().dialog);
};

} // namespace Quillmont::Game
