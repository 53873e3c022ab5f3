/*
 * Plays one level file in a cycle: Play reads the file and loads it, and whenever the screen is
 * left, Play runs again. Nothing is carried over from round to round but the options, so an edited
 * file shows its changes in the next round. The constructor also sets up texts and lessons, some
 * of them through hooks shared by the whole program, which the destructor clears again.
 */
#include "app/LevelTrial.h"
#include "app/ShippedLibrary.h"
#include "base/Log.h"
#include "base/Text.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MagicTimeMechView.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/tutorial/Lessons.h"
#include "platform/assets/Assets.h"
#include "platform/files/Files.h"
#include "platform/input/Input.h"
#include "ui/framework/IUiGame.h"
#include <filesystem>

namespace Quillmont::App {

using namespace Platform;
using namespace Game::M3;
using Base::Action;
using Game::GameWindowManager;

namespace {

void Say(std::string title, std::string text, std::string button, std::string_view picture, Action<> onDone) {
    Game::AlertWindowEntry(std::move(title), std::move(text), std::move(button), {}, Assets::Get<Sprite>(picture),
                           false, std::move(onDone), false, false);
}

/// Levels of the campaign are named after it. Only with it the game knows what to say about one.
int IdOf(const std::filesystem::path& level) {
    // The folder directly above the file decides: "main/12.json" gives 12, while "other/12.json"
    // gives 0. A name in "main" that is no number gives 0 too.
    if (level.parent_path().filename() != "main") return 0;
    return static_cast<int>(Base::ParseInt(level.stem().string()).value_or(0));
}

} // namespace

LevelTrial::LevelTrial(const Options& options)
    : _options(options), _hud(_stage.GetCanvas()), _screen(_hud), _lessons(*_stage.Layers().tutorial) {
    ShowShippedTexts();
    _lessons.Init();
    if (!_options.bot) Game::ILessons::Set(std::make_shared<Game::Lessons>()); // nobody would answer them
    // The parameters that the event may bring are left aside, since Play makes its own from the
    // options and the file.
    _screen.LeaveEvent.Add(Bind(this, [this](const std::optional<Params>&) { Play(); }));
    Core::Juggler::AddUpdateHandler(*this);
    if (_options.bot) _bot.emplace(static_cast<std::uint64_t>(_options.seed));
    // Comes last, for loading may already call on the lessons, the event and the bot set up above.
    Play();
}

LevelTrial::~LevelTrial() {
    // Updates end first and the level is unloaded while the members it uses still exist. The two
    // hooks are static and would outlive this object, so they are set back to null.
    Core::Juggler::RemoveUpdateHandler(*this);
    _screen.Unload();
    Game::ILessons::Set(nullptr);
    Ui::IUiGame::Set(nullptr);
}

void LevelTrial::Update() {
    if (!Input::KeyWentDown(EKey::Back)) return;
    // An open window takes the key first, so a press while the question about leaving is open
    // closes the question instead of asking again.
    if (auto& windows = GameWindowManager::Get(); windows.HasOpenedWindows()) windows.CloseCurrent(false);
    else _screen.TryQuit();
}

void LevelTrial::Play() {
    Params params;
    params.seed = _options.seed;
    params.winStreakLevel = _options.streak;
    params.debugMode = true;
    params.levelToPlay.coins = 20;
    params.levelToPlay.file = _options.level;
    params.levelToPlay.id = IdOf(_options.level);
    // The numbers become enum values without a check here; Options::Parse lets only 1 to 3
    // through.
    for (const int boost : _options.boosts)
        params.startBoosts.push_back({static_cast<Match3::EStartAndFailBoostsType>(boost), true});
    const std::string text = Files::Read(_options.level); // anew, for it may have been changed
    params.importer = std::make_shared<Match3Core::JsonLevelImporter>(text, _options.level);
    // The callback gets an empty text when the level is loaded, and BeginWork must wait for that.
    // With a fault the button of the message calls Play, which reads the file again, so it can be
    // mended in between.
    _screen.Load(params, Bind(this, [this](const std::string& fault) {
                     if (fault.empty()) return _screen.BeginWork();
                     Base::Log::Error("the level cannot be played: " + fault);
                     Say("Oh no!", "This level cannot be played.", "Try again", "icon-acorn",
                         Bind(this, &LevelTrial::Play));
                 }));
}

void LevelTrial::ShowLevelWinOverlay(Action<> onDone) {
    // Level coins plus what the magic time view dropped at the end: 20 and 15 make 35. The sum is
    // taken before the window opens, while the view is there.
    const int coins =
        _screen.TargetLevelLibItem().coins + LevelRoundView::Get().GetMechView<MagicTimeMechView>()->FinalDrop();
    Say("Well done!", Base::Format("You have earned {0} coins.", coins), "Once more", "icon-coin", std::move(onDone));
}

void LevelTrial::OpenRestartLevelWindow(const Params& params, Action<std::optional<Params>> onDone) {
    PlayLevelClip("defeat");
    // onDone and the parameters are copied, as the button is pressed long after this call has
    // returned.
    Say("Once more?", "You will do it this time.", "Try again", "icon-acorn", [onDone, params] { onDone(params); });
}

void LevelTrial::OpenLevelQuitWindow(Action<bool> onDone) {
    Game::ConfirmWindowEntry(
        "Leave the level?", "It begins anew.", "Play on", "Leave", [onDone] { onDone(false); },
        [onDone] { onDone(true); }, false, true, true, false);
}

} // namespace Quillmont::App
