/*
 * Fills a gallery page with a grid of buttons that open the windows of live events or give the
 * player what those windows count, such as tokens, stickers and found items. Open first builds a
 * GalleryGame, which brings the player, HUD and window manager, then makes the menu and ties an
 * action to each button by its name. The actions reach the game through Player::Get() and
 * GameUIController::Get() and hold nothing of their own, so they depend on _game staying alive as
 * long as the menu does.
 */
#include "app/gallery/Gallery.h"
#include "app/gallery/GalleryGame.h"
#include "app/gallery/Widgets.h"
#include "game/events/CollectionHud.h"
#include "game/events/EventAnswers.h"
#include "game/player/Player.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/ending/LevelWinOverlay.h"
#include "platform/ui/LayoutGroup.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game;

namespace {

// Two columns of 420 with a gap of 20 take 860 of the 900 units. Fourteen buttons make seven rows,
// 7 * 130 + 6 * 20 = 1030 of 1200; an eighth row (1180) still fits, a ninth does not. The names
// must match those that Open passes to AddAction.
constexpr std::string_view MENU = R"({
    "rect": {"anchors": "center", "size": [900, 1200]}, "components": {"GridLayout": {"cellSize": [420, 130], "spacing": [20, 20], "align": [0.5, 0.5], "columns": 2}}, "children": [
        {"name": "LuckyDip", "template": "ButtonGreenMedium"}, {"name": "GiveTokens", "template": "ButtonOrangeMedium"},
        {"name": "NearlyOver", "template": "ButtonGreenMedium"}, {"name": "MoreTokens", "template": "ButtonGreenMedium"},
        {"name": "WinLevel", "template": "ButtonBlueMedium"}, {"name": "Panels", "template": "ButtonBlueMedium"},
        {"name": "Album", "template": "ButtonPurpleMedium"}, {"name": "GiveSticker", "template": "ButtonOrangeMedium"},
        {"name": "Boxes", "template": "ButtonPurpleMedium"}, {"name": "Luck", "template": "ButtonOrangeMedium"},
        {"name": "Jars", "template": "ButtonRedMedium"}, {"name": "FillTwo", "template": "ButtonOrangeMedium"},
        {"name": "Days", "template": "ButtonRedMedium"}, {"name": "NextDay", "template": "ButtonOrangeMedium"}]})";

/// Everything is on, for a player who has come far.
class EventsMenu final : public GalleryMenu {
    COMPONENT(EventsMenu)
public:
    void Open() {
        // As constants these can be read in the lambdas below without a capture.
        constexpr int LEVEL = 60, TOKENS = 33;
        _game = std::make_unique<GalleryGame>(Owner().GetRect());
        EventAnswers::Give();
        // Set after the GalleryGame is built: its constructor changes the level for a while and
        // puts back the one it found.
        Player::Get().GetData().levels.currentLevelOrder = LEVEL;
        // GalleryGame has forced the reachability to Local by now, so this second Init runs with a
        // network.
        Player::Get().Ads->Dispose(); // it was without a connection
        Player::Get().Ads->Init();
        Player::Get().Ads->SwitcherState = GameAdsController::AdsSwitcherStateType::AlwaysSuccess;
        // In the lower layer the buttons stay beneath the HUD and the windows they open.
        SceneObject& menu = MakeFromText(_game->lowerLayer, MENU);
        AddAction(menu, "LuckyDip", [] { OpenGachaEventWindow([] {}, false); });
        AddAction(menu, "GiveTokens", [] { Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, TOKENS); });
        AddAction(menu, "NearlyOver", [] { OpenGachaTimeEndWindow([] {}, false); });
        AddAction(menu, "MoreTokens", [] {
            OpenGachaBuyCurrencyWindow(
                13, [](bool) {}, false);
        });
        AddAction(menu, "WinLevel", [] {
            LevelWinOverlay::Win win;
            win.gains.soft = 50;
            win.gains.gacha = 2;
            // The gains are credited before the overlay gets its copy of the win.
            win.gains.Credit();
            GameUIController::Get().ShowOverlay<LevelWinOverlay>(win, nullptr);
        });
        AddAction(menu, "Panels",
                  [] { GameUIController::Get().SwitchToMain(GameUIController::ScreenEnterType::NotEnter); });
        AddAction(menu, "Album", [] { OpenStickerAlbumWindow([] {}, false); });
        AddAction(menu, "GiveSticker",
                  [] { Player::Get().Events->StickerAlbumEvent().TryGiveSticker(StickerType::Ads, nullptr, true); });
        AddAction(menu, "Boxes", [] {
            OpenMysteryCaseWindow(
                EMysteryCaseState::StartWindow, [] {}, false);
        });
        AddAction(menu, "Luck", [] { // none of it, then all, then as it comes
            MysteryCaseEventController& cases = Player::Get().Events->MysteryCaseEvent();
            // Each press moves the pair (win, lose) on by one: (false, false) becomes (false,
            // true), then (true, false), then (false, false) again. The exchange moves the old
            // lose into win and yields the old win; && evaluates it first, so the last operand
            // already reads the new win.
            cases.DebugLevelLose = !std::exchange(cases.DebugLevelWin, cases.DebugLevelLose) && !cases.DebugLevelWin;
            cases.TryLuck();
        });
        AddAction(menu, "Days", [] {
            OpenDailyBonusWindow(
                "manual", [] {}, false);
        });
        AddAction(menu, "NextDay", [] { Player::Get().DailyBonus->DebugResetTimer(); });
        AddAction(menu, "Jars", [] { OpenCollectionWindow([] {}, false); });
        AddAction(menu, "FillTwo", [] {
            constexpr int FOUND = 400; // fills two jars and a part of the third
            CollectionEventController& jars = Player::Get().Events->CollectionEvent();
            // SetCollected takes the whole sum, so the present one is added to make every press go
            // further.
            jars.SetCollected(jars.Collected() + FOUND);
            GameUIController::Get().ShowOverlay<CollectionOverlay>(Base::Action<>());
        });
    }

private:
    // Replaces the OnDestroyed of GalleryMenu, so it has to end the game itself. The answers are
    // taken back after that, while nothing of the game is left to ask for them.
    void OnDestroyed() override {
        _game.reset();
        EventAnswers::TakeBack();
    }
};
DECLARE_COMPONENT(EventsMenu, GalleryMenu) {}

} // namespace

/// The windows of live events, and what players need for them.
void EventsPage(const GalleryStage& stage) {
    // Gallery::Open keeps the lowest 100 units free for its bar; this takes them back. It makes a
    // new canvas for every page, so the next one has its margin again.
    stage.canvas.SetOffsetMin({}); // windows cover the whole screen
    stage.canvas.Owner().Add<EventsMenu>().Open();
}

} // namespace Quillmont::App
