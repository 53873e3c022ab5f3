/*
 * Turns the command line into one of several shows or the whole game and runs it in one of two
 * ways: by a script without a window, or in a window. In both, Start creates what is played, and
 * End takes it down before the scenes and the loop are reset. Components are registered before
 * anything is started. The exit code is 0 for a good end, 1 when a driven script found faults and
 * 2 for an exception.
 */
#include "app/DialogueShow.h"
#include "app/LevelTrial.h"
#include "app/Options.h"
#include "app/RunShow.h"
#include "app/SceneShow.h"
#include "app/gallery/Gallery.h"
#include "base/Error.h"
#include "core/RegisterComponents.h"
#include "core/config/ConfigurationData.h"
#include "game/RegisterComponents.h"
#include "game/app/root/App.h"
#include "game/debug/GameBot.h"
#include "game/shell/AppOptions.h"
#include "platform/device/Device.h"
#include "platform/device/Memory.h"
#include "platform/device/Window.h"
#include "platform/driver/Script.h"
#include "platform/files/Files.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/net/WebRequest.h"
#include "platform/scene/Scene.h"
#include "ui/RegisterComponents.h"
#include <cstdio>

using namespace Quillmont;

namespace {

// The bot is declared after the game, so it is built once the game exists and destroyed before it.
struct PlayedGame {
    explicit PlayedGame(int seed) : bot(static_cast<std::uint64_t>(seed)) {}
    Game::App game;
    Game::GameBot bot;
};

/// What was started ends before the scene does.
std::shared_ptr<void> Start(const App::Options& options) {
    // The first match wins: a scene goes before a level, and both go before the gallery and the
    // bot. A scene name is tried as a dialogue, then as a run; what is left goes to SceneShow,
    // which throws when it finds no such cutscene.
    if (!options.scene.empty()) {
        if (const auto* dialogue = App::DialogueShow::Find(options.scene))
            return std::make_shared<App::DialogueShow>(*dialogue);
        if (App::RunShow::Exists(options.scene)) return std::make_shared<App::RunShow>(options.scene);
        return std::make_shared<App::SceneShow>(options.scene);
    }
    if (!options.level.empty()) return std::make_shared<App::LevelTrial>(options);
    if (!options.gallery && options.bot) return std::make_shared<PlayedGame>(options.seed);
    if (!options.gallery) return std::make_shared<Game::App>();
    App::ShowGallery(options.galleryPage);
    // The gallery has no owner to keep; End copes with null, since resetting an empty pointer does
    // nothing.
    return nullptr;
}

void UseDevelopersServer(const std::string& authority) {
    Core::ServerData& server = Core::ConfigurationData::Instance().Server();
    server.UseHost(server.DevHostUrl());
    Platform::WebRequest::SetAuthority(authority);
}

/// Workers may be busy for a game that has gone: they end before what they use does.
void End(std::shared_ptr<void> game) {
    // The caller has to move its pointer in: a second owner would keep the game alive through the
    // resets below.
    game.reset();
    Platform::Scenes::Reset();
    Platform::Loop::Reset();
}

int Drive(const App::Options& options) {
    const auto script = Platform::Script::Parse(Platform::Files::Read(options.script));
    // Set before Start, so that the game already finds it when it is built.
    Game::AppOptions::Get().skipsWelcome = !script.WantsWelcome();
    Platform::Driver driver({.draws = true});
    auto game = Start(options);
    script.Play(driver);
    Platform::Loop::Quit();
    End(std::move(game));
    // Read after End, so that whatever the driver notes while the game is taken down is still in
    // the report and in the exit code.
    std::fputs(driver.Report().c_str(), stdout);
    return driver.FaultCount() == 0 ? 0 : 1;
}

/// Whether it is to start again.
bool Play(const App::Options& options) {
    // Declared before the game, so it still stands when End takes the game down and closes only on
    // return.
    Platform::Window window({});
    auto game = Start(options);
    window.Run();
    End(std::move(game));
    return Platform::Device::WantsRestart();
}

} // namespace

int main(int count, char** words) {
    Platform::Memory::UseLargePages();
    Platform::Device::KeepFilesPrivate();
    Platform::Time::RealNow(); // counts from now on
    try {
        Core::RegisterComponents();
        Ui::RegisterComponents();
        Game::RegisterComponents();
        const App::Options options = App::Options::Parse(count, words);
        if (options.help) {
            std::fputs(App::Options::HELP, stdout);
            std::fputs(Platform::Script::HELP, stdout);
            return 0;
        }
        // Done before either way of playing starts, so that the game is built with this server
        // already chosen.
        if (!options.authority.empty()) UseDevelopersServer(options.authority);
        if (!options.script.empty()) return Drive(options);
        // By now Play has returned, so the game and the window are gone before the program starts
        // anew with the same words.
        if (Play(options)) Platform::Device::RestartProgram(words);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "maple-grove: %s\n", error.what());
        return 2;
    }
}
