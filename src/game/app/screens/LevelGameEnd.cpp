#include "game/app/screens/LevelGame.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MagicTimeMechView.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/assets/Assets.h"
// What the end of a level means for the player.

namespace Quillmont::Game {

void LevelGame::OnLevelWon(const Params& params) {
    Player& player = Player::Get();
    player.Lives->UnreserveLife(true);
    player.Levels->FinishLevel(true);
    player.WinStreak->LevelWin();
    _coins = params.levelToPlay.coins + M3::LevelRoundView::Get().GetMechView<M3::MagicTimeMechView>()->FinalDrop();
    player.Drop->ApplyInstantDrop(Drops(Drops::Items{DropItem::Money(CurrencyLibrary::SOFT_ID, _coins)}));
}

void LevelGame::ShowLevelWinOverlay(Action<> onDone) {
    GameWindowManager::AlertWindowEntry(LocaleLibrary::Text("overlays.levelWin.title"), Base::Format("+{0}", _coins),
                                        "Ok", {}, Platform::Assets::Get<Platform::Sprite>("icon-coin"), false,
                                        std::move(onDone), false, false);
}

void LevelGame::OpenLevelQuitWindow(Action<bool> onDone) {
    // To stay is the button that invites to be pressed.
    GameWindowManager::ConfirmWindowEntry(
        LocaleLibrary::Text("windows.levelQuit.title"), LocaleLibrary::Text("windows.levelQuit.description"),
        LocaleLibrary::Text("windows.levelQuit.continueBtn"), LocaleLibrary::Text("windows.levelQuit.quitBtn"),
        [onDone] { onDone(false); }, [onDone] { onDone(true); }, false, true, true, false);
}

} // namespace Quillmont::Game
