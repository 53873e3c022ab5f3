/*
 * Runs level after level in a cycle: NextLevel builds the parameters, Play loads them into the
 * screen, and the screen's LeaveEvent leads back to Play. The order of the level to play is kept
 * in _order and in the preferences; OnLevelWon moves both on, and NextLevel reads _order. The
 * windows for victory, defeat and leaving answer through the callback they are given. A level file
 * named in the options takes the place of the shipped one.
 */
#include "app/Campaign.h"
#include "base/Log.h"
#include "base/Text.h"
#include "game/match3/views/MagicTimeMechView.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/assets/Assets.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/input/Input.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game::M3;
using Base::Action;
using Game::GameWindowManager;

namespace {

constexpr const char* LEVEL_KEY = "campaignLevel";

void Say(std::string title, std::string text, std::string button, std::string_view picture, Action<> onDone) {
    GameWindowManager::AlertWindowEntry(std::move(title), std::move(text), std::move(button), {},
                                        Assets::Get<Sprite>(picture), false, std::move(onDone), false, false);
}

/// `no` stands on the button that invites to be pressed.
void Ask(std::string title, std::string text, std::string no, std::string yes, Action<bool> onDone) {
    // Joins the two callbacks of the window into one answer: false from the button `no`, true from
    // `yes`. Both closures copy onDone, since either may be the one that is called.
    GameWindowManager::ConfirmWindowEntry(
        std::move(title), std::move(text), std::move(no), std::move(yes), [onDone] { onDone(false); },
        [onDone] { onDone(true); }, false, true, true, false);
}

} // namespace

Campaign::Campaign(const Options& options)
    : _options(options),
      _levelFiles([](const std::string&) { return std::string(); }),
      _hud(_stage.GetCanvas()),
      _screen(_hud) {
    for (const auto& level : _levelFiles.ShippedLevels().levels) _files.push_back(level.fileName);
    // The file list has to be filled by now, as it gives the upper bound: a saved order of 40 with
    // 30 levels becomes 30. Without a saved one play starts at 1.
    _order = std::clamp(Preferences::GetInt(LEVEL_KEY, 1), 1, static_cast<int>(_files.size()));
    // Parameters that come with the event are played as they are; without them NextLevel builds
    // new ones from the current _order.
    _screen.LeaveEvent.Add(Bind(this, [this](std::optional<Params> next) { Play(next ? *next : NextLevel()); }));
    _hud.PauseEvent.Add(Bind(&_screen, &Match3Screen::TryQuit));
    Core::Juggler::AddUpdateHandler(*this);
    if (_options.bot) _bot.emplace(static_cast<std::uint64_t>(_options.seed));
    Play(NextLevel());
}

Campaign::~Campaign() {
    // Members are destroyed after this body, so the updates stop and the level is unloaded while
    // the stage and the hud still exist.
    Core::Juggler::RemoveUpdateHandler(*this);
    _screen.Unload();
}

void Campaign::Update() {
    if (!Input::KeyWentDown(EKey::Back)) return;
    // One press does one thing: it closes an open window, or else asks to leave, and that only
    // while nothing locks the round.
    if (auto& windows = GameWindowManager::Get(); windows.HasOpenedWindows()) windows.CloseCurrent(false);
    else if (RoundInteractions::Get().LockCount() == 0) _screen.TryQuit();
}

Campaign::Params Campaign::NextLevel() const {
    Params params;
    params.seed = _options.seed;
    params.winStreakLevel = _options.streak;
    params.levelToPlay.coins = 20;
    for (const int boost : _options.boosts)
        params.startBoosts.push_back({static_cast<Match3::EStartAndFailBoostsType>(boost), true});
    if (_options.level.empty()) {
        params.levelToPlay.id = params.levelToPlay.order = _order;
        // Orders count from 1 and the list from 0: order 1 takes _files[0].
        params.levelToPlay.file = _files[static_cast<std::size_t>(_order - 1)];
    } else {
        params.levelToPlay.file = _options.level;
        params.debugMode = true;
        // The file is read at each call, so another try sees what has changed in it.
        params.importer = std::make_shared<Match3Core::JsonLevelImporter>(Files::Read(_options.level), _options.level);
    }
    return params;
}

void Campaign::Play(const Params& params) {
    // An empty fault means that the level is loaded, and only then may work begin. Otherwise the
    // button of the message builds the parameters anew and loads again.
    _screen.Load(params, Bind(this, [this](std::string fault) {
                     if (fault.empty()) return _screen.BeginWork();
                     Base::Log::Error("the level cannot be played: " + fault);
                     Say("Oh no!", "This level cannot be played.", "Try again", "icon-acorn",
                         Bind(this, [this] { Play(NextLevel()); }));
                 }));
}

// A boost that was never stored counts as 3, so spending boost 2 for the first time stores 2 under
// "boost2".
int Campaign::BoostCount(int boostId) const { return Preferences::GetInt(Base::Format("boost{0}", boostId), 3); }

void Campaign::SpendBoost(int boostId) {
    Preferences::SetInt(Base::Format("boost{0}", boostId), BoostCount(boostId) - 1);
    Preferences::Save();
}

void Campaign::OnLevelWon(const Params&) {
    // After the last level the order stays where it is, so that level is played again.
    _order = std::min(_order + 1, static_cast<int>(_files.size()));
    Preferences::SetInt(LEVEL_KEY, _order);
    Preferences::Save();
}

void Campaign::ShowLevelWinOverlay(Action<> onDone) {
    // With the 20 coins that NextLevel sets and a final drop of 15 the window says 35.
    const int coins =
        _screen.TargetLevelLibItem().coins + LevelRoundView::Get().GetMechView<MagicTimeMechView>()->FinalDrop();
    Say("Well done!", Base::Format("You have earned {0} coins.", coins), "Next level", "icon-coin", std::move(onDone));
}

void Campaign::OpenRestartLevelWindow(const Params& params, Action<std::optional<Params>> onDone) {
    PlayLevelClip("defeat");
    // The parameters are copied into the closure, because the window answers after this call; the
    // new try gets the same level, seed and boosts.
    Say("Once more?", "You will do it this time.", "Try again", "icon-acorn", [onDone, params] { onDone(params); });
}

void Campaign::OpenLevelQuitWindow(Action<bool> onDone) {
    Ask("Leave the level?", "Your moves so far will be lost.", "Play on", "Leave", std::move(onDone));
}

} // namespace Quillmont::App
