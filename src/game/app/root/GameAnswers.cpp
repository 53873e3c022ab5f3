#include "game/app/root/GameAnswers.h"
#include "core/audio/AudioController.h"
#include "game/app/root/AppContent.h"
#include "game/app/screens/LevelWindows.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/windows/GameWindowManager.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game {
namespace {

class UiGame final : public Ui::IUiGame {
public:
    std::string Text(std::string_view place) const override {
        const std::string& text = LocaleLibrary::TextAt(place);
        return text.empty() ? IUiGame::Text(place) : text;
    }
    void PlaySound(Platform::Component& owner, const std::string& clip, float volume) const override {
        Core::AudioController::PlayClip(owner, clip, volume);
    }
    std::int64_t Timestamp() const override { return IGameClock::Get().Now(); }
};

class WindowGame final : public LevelWindowGame {
public:
    bool HasTexts() const override { return LocaleLibrary::Locale() != nullptr; }
    void ToUpperLayer(Platform::SceneObject& object) const override {
        object.GetTransform().SetParent(AppContent::Get().Layers().uiUpper.TryGet());
    }
};

} // namespace

void GameAnswers::Give() {
    Ui::IUiGame::Set(std::make_shared<UiGame>());
    GameWindowManager::SetGame(std::make_shared<WindowGame>());
}

void GameAnswers::TakeBack() {
    Ui::IUiGame::Set(nullptr);
    GameWindowManager::SetGame(nullptr);
}

} // namespace Quillmont::Game
