#include "game/app/screens/LevelScreen.h"
#include "core/logging/Debug.h"
#include "game/app/screens/ScreenManager.h"
#include "game/player/sync/SyncManager.h"
#include "game/shell/AppContent.h"
#include "game/ui/GameUIController.h"

namespace Quillmont::Game {

using Base::Bind;

LevelScreen::Level::Level() : hud(*AppContent::Get().Layers().uiLower), screen(hud) {}

void LevelScreen::PerformInit(Base::Action<> onDone) {
    _level = std::make_unique<Level>();
    _level->screen.LeaveEvent.Add(Bind(this, &LevelScreen::Leave));
    onDone();
}

void LevelScreen::PerformLoad(const ScreenParams& params, Base::Action<> onDone) {
    const auto own = As<LevelScreenParamsForLoad>(params);
    _level->screen.Load(_level->game.Begin(own->start), Bind(this, [this, onDone](std::string fault) {
                            _fault = std::move(fault);
                            // What another device has played must not come into the middle of a level.
                            if (SyncManager* sync = SyncManager::TryGet()) sync->Dispose();
                            onDone();
                        }));
}

void LevelScreen::PerformUnload() {
    _level->screen.Unload();
    if (SyncManager* sync = SyncManager::TryGet()) sync->Activate();
}

void LevelScreen::PerformBeginDisplaying() {
    if (_fault.empty()) _level->screen.BeginDisplaying();
}

/// A level that can't be played costs nothing: the player goes back to where he came from.
void LevelScreen::PerformBeginWork() {
    if (_fault.empty()) return _level->screen.BeginWork();
    Core::Debug::LogError("the level cannot be played: " + _fault);
    _level->game.GiveUp(Bind(this, [this] { Leave(std::nullopt); }));
}

void LevelScreen::PerformEndWork() {
    if (auto* hud = GameUIController::TryGet()) hud->SwitchToEmpty();
    _level->screen.EndWork();
}

std::shared_ptr<Core::Process> LevelScreen::PerformDispose() {
    _level.reset();
    return Core::ProcessFactory::CreateEmpty();
}

/// A level that can't begin leaves the player where he chose it.
void LevelScreen::Leave(const std::optional<M3::Match3ScreenParamsForLoad>& next) {
    ScreenManager& screens = ScreenManager::Get();
    if (!screens.MayLeave()) return;
    if (next) screens.TrySwitchToMatch3Screen(_level->game.Next());
    else screens.SwitchOutFromMatch3Screen();
}

} // namespace Quillmont::Game
