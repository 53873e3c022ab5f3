#include "game/app/GameStage.h"
#include "core/audio/AudioController.h"
#include "core/scheduler/Juggler.h"
#include "game/app/AppAudio.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/RoundInteractions.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/text/Font.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

using namespace Platform;

class GameStage::AudioSettings final : public Core::BaseSettingsController {
public:
    bool IsMusicEnabled() const override { return Preferences::GetInt("music", 1) != 0; }
    bool IsSoundsEnabled() const override { return Preferences::GetInt("sounds", 1) != 0; }
    void SetMusicEnabled(bool enabled) override { Set("music", enabled); }
    void SetSoundsEnabled(bool enabled) override { Set("sounds", enabled); }

private:
    void Set(const char* key, bool enabled) {
        Preferences::SetInt(key, enabled);
        Preferences::Save();
        CallOnChanged();
    }
};

namespace {

class WindowGame final : public IWindowGame {
    /// The board rests while a window is open.
    Base::Subscription LockRound() const override {
        auto* interactions = M3::RoundInteractions::TryGet();
        if (!interactions) return {};
        interactions->AddM3RoundInteractionsLock();
        return Base::Subscription([] {
            if (auto* locked = M3::RoundInteractions::TryGet()) locked->RemoveM3RoundInteractionsLock();
        });
    }
    void PlayLevelClip(const std::string& clip) const override { M3::PlayLevelClip(clip); }
};

} // namespace

GameStage::GameStage() : _audioSettings(std::make_unique<AudioSettings>()) {
    for (const char* name : {"FontsEu", "MainUi", "MainM3", "AudioShared"})
        _bundles.push_back(Bundle::Open(Files::ShippedFolder() + "/bundles/" + name + ".bundle"));
    Label::SetDefaultFont(Assets::Get<Font>("Poetsen_One_MG"));

    SceneObject& lasting = SceneObject::Create("Game");
    _lasting = lasting;
    lasting.Add<Core::Juggler>();
    lasting.Add<AudioSource>();
    lasting.Add<AppAudio>();
    Core::Juggler::Execute();
    SceneObject::Create("EventSystem", &lasting.GetTransform()).Add<EventSystem>();
    Core::AudioController::Init(*_audioSettings);
    Core::AudioController::AddDatabase(Assets::Get<AudioDatabase>("SharedAudioDatabase"));

    SceneObject& eye = SceneObject::Create("UiCamera", &lasting.GetTransform());
    eye.GetTransform().SetLocalPosition({0, 0, -100});
    Camera& camera = eye.Add<Camera>();
    camera.settings.depth = 10;
    camera.settings.layers = 0; // nothing but its canvas
    SceneObject& canvas = SceneObject::Create("Canvas", nullptr, SceneObject::EKind::Ui);
    _canvas = canvas;
    canvas.Add<Platform::Canvas>().SetCamera(&camera);
    CanvasScaler& scaler = canvas.Add<CanvasScaler>();
    _screenChanged = Screen::Changed().Subscribe([&scaler] { scaler.FitScreen(); });
    scaler.FitScreen();
    const auto addLayer = [&canvas](const char* name) -> UiRect& {
        UiRect& layer = SceneObject::Create(name, &canvas.GetTransform()).GetRect();
        layer.SetAnchors({0, 0}, {1, 1});
        layer.SetSizeDelta({0, 0});
        return layer;
    };
    _screenLayer = addLayer("Screen");
    UiRect& windows = addLayer("Windows");
    _windows = std::make_unique<GameWindowManager>(windows, addLayer("PendingWindows"));
    GameWindowManager::SetGame(std::make_shared<WindowGame>());
}

GameStage::~GameStage() {
    _windows->Dispose();
    GameWindowManager::SetGame(nullptr);
    Core::AudioController::Dispose();
    _canvas->Destroy();
    _lasting->Destroy();
}

} // namespace Quillmont::Game
