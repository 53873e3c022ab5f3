/*
 * Sets up what a level needs around it and takes it down again. The constructor opens the bundles
 * before it fetches the font and the audio database by name, starts the audio with the settings
 * kept here, and then puts the window manager on two layers of the content.
 */
#include "game/app/GameStage.h"
#include "core/audio/AudioController.h"
#include "core/scheduler/Juggler.h"
#include "game/app/screens/LevelWindows.h"
#include "platform/assets/Assets.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/text/Font.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

using namespace Platform;

class GameStage::AudioSettings final : public Core::BaseSettingsController {
public:
    // A key that was never stored counts as 1, so music is on at first.
    bool IsMusicEnabled() const override { return Preferences::GetInt("music", 1) != 0; }
    bool IsSoundsEnabled() const override { return Preferences::GetInt("sounds", 1) != 0; }
    void SetMusicEnabled(bool enabled) override { Set("music", enabled); }
    void SetSoundsEnabled(bool enabled) override { Set("sounds", enabled); }

private:
    void Set(const char* key, bool enabled) {
        Preferences::SetInt(key, enabled);
        Preferences::Save();
        // Comes after the save, so that a listener reading the setting back finds the new value.
        CallOnChanged();
    }
};

GameStage::GameStage() : _audioSettings(std::make_unique<AudioSettings>()) {
    for (const char* name : {"FontsEu", "MainUi", "MainM3", "AudioShared"})
        _bundles.push_back(Bundle::Open(Files::ShippedFolder() + "/bundles/" + name + ".bundle"));
    Label::SetDefaultFont(Assets::Get<Font>("Poetsen_One_MG"));
    Core::Juggler::Execute();
    Core::AudioController::Init(*_audioSettings);
    Core::AudioController::AddDatabase(Assets::Get<AudioDatabase>("SharedAudioDatabase"));
    const AppContent::LayerRefs& layers = _content.Layers();
    _windows = std::make_unique<GameWindowManager>(*layers.windows, *layers.pendingWindows);
    IWindowGame::Set(std::make_shared<LevelWindowGame>());
}

// The audio controller was given a reference to _audioSettings, so it is disposed here, before the
// members go.
GameStage::~GameStage() {
    _windows->Dispose();
    IWindowGame::Set(nullptr);
    Core::AudioController::Dispose();
}

} // namespace Quillmont::Game
