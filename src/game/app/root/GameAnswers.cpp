#include "game/app/root/GameAnswers.h"
#include "core/audio/AudioController.h"
#include "game/app/root/AppContent.h"
#include "game/app/screens/LevelWindows.h"
#include "game/app/screens/ScreenManager.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/meta/people/NpcsStorage.h"
#include "game/player/Player.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/quests/IQuestGame.h"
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

class EconomyGame final : public IEconomyGame {
public:
    void DressNpc(int npcId) const override {
        if (auto* people = NpcsStorage::TryGet()) people->UpdateSkins(npcId);
    }
    bool InGameBoostUsedInLastRound() const override {
        const auto* level = M3::Match3Screen::TryGet();
        return level && level->inGameBoostUsedInLastRound;
    }
};

class QuestGame final : public IQuestGame {
public:
    void GoToCurrentLocation(Base::Action<> onDone) const override {
        ScreenManager& screens = ScreenManager::Get();
        if (screens.State() != BaseScreenManager::StateType::Standby) return onDone();
        screens.AutoSwitchToCurrentRangeScreen(nullptr, nullptr, true, std::move(onDone));
    }
};

} // namespace

void GameAnswers::Give() {
    IEconomyGame::Set(std::make_shared<EconomyGame>());
    IQuestGame::Set(std::make_shared<QuestGame>());
    Ui::IUiGame::Set(std::make_shared<UiGame>());
    GameWindowManager::SetGame(std::make_shared<WindowGame>());
}

void GameAnswers::TakeBack() {
    IEconomyGame::Set(nullptr);
    IQuestGame::Set(nullptr);
    Ui::IUiGame::Set(nullptr);
    GameWindowManager::SetGame(nullptr);
}

} // namespace Quillmont::Game
