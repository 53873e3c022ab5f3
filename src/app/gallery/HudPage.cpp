/*
 * Puts a grid of buttons over a game HUD, so that rewards, payments, overlays and level endings
 * can be set off by hand. HudPage adds a HudShow to the canvas and calls Open, which makes the
 * GalleryGame, fills the menu and then switches the HUD to its main state. The buttons work on two
 * things they share: _game, for what is shown, and the global Player, whose data keeps what an
 * earlier button did to it. On destruction the level events are cleared and the game is let go.
 */
#include "app/gallery/BusyTimes.h"
#include "app/gallery/Gallery.h"
#include "app/gallery/GalleryGame.h"
#include "app/gallery/Widgets.h"
#include "core/scheduler/Juggler.h"
#include "game/meta/home/BuyDecorPanel.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/meta/home/DecorRewardOverlay.h"
#include "game/meta/home/QuestPopupPanel.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/ending/LevelEndWindow.h"
#include "game/ui/ending/LevelWinOverlay.h"
#include "game/ui/ending/MoneyBoxOverlays.h"
#include "game/ui/ending/WinStreakOverlay.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/hud/Reminders.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/rewards/PresentOverlays.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game;
using Base::Bind;

namespace {

// The 28 buttons of AddButtons fill seven rows of four, 7 * 96 + 6 * 8 = 720 high; one more button
// starts an eighth row.
constexpr std::string_view MENU = R"({"rect": {"anchors": "center", "size": [1000, 700]},
    "components": {"GridLayout": {"cellSize": [250, 96], "spacing": [10, 8], "align": [0.5, 0.5], "columns": 4}}})";

/// So many things, of every kind in turn.
Drops SomeReward(int things) {
    // Takes the first entries in order, so 3 gives two kinds of money and one boost. The count
    // isn't checked against the array, so it has to stay between 0 and 12.
    const DropItem all[] = {DropItem::Money(1, 250), DropItem::Money(2, 10),          DropItem::Boost(4, 2),
                            DropItem::Boost(2, 1),   DropItem::Boost(5, 1),           DropItem::UnlimitedBoost(3, 15),
                            DropItem::Lives(2),      DropItem::InfiniteLives(30),     DropItem::Boost(1, 3),
                            DropItem::Boost(6, 1),   DropItem::UnlimitedBoost(1, 60), DropItem::Boost(3, 2)};
    return Drops(Drops::Items(std::begin(all), std::begin(all) + things));
}

/// The HUD with a player of its own, who may be given things and made to pay.
class HudShow final : public Component {
    COMPONENT(HudShow)
public:
    // The game has to exist before the menu, which is put into its lowerLayer, and before any
    // press, since the button actions use _game without asking whether it is there.
    void Open() {
        _game = std::make_unique<GalleryGame>(Owner().GetRect());
        AddButtons(MakeFromText(_game->lowerLayer, MENU));
        _game->hud->SwitchToMain(GameUIController::ScreenEnterType::Enter);
    }

private:
    void AddButtons(SceneObject& menu) {
        // Twelve is all that SomeReward has. The count is captured by value, as the loop variable
        // is gone by the time a button is pressed.
        for (const int things : {1, 3, 12}) {
            const std::string count = std::to_string(things);
            AddButton(menu, "Win " + count, [this, things] { Win(things, false); });
            AddButton(menu, "Unpack " + count, [this, things] { Win(things, true); });
        }
        // The drop goes to the player first, and the id this returns is handed on with the same
        // drop, which ties the flight to what was given.
        AddButton(menu, "Fly", [this] {
            const Drops reward(Drops::Items{DropItem::Money(1, 60), DropItem::Money(2, 5), DropItem::Boost(4, 1)});
            const int id = Player::Get().Drop->ApplyAnimatedDrop(reward);
            _game->drops->ShowHudDrop(reward, {GetTransform().Position()}, id, {.countPerPart = 10}, nullptr);
        });
        // Without 50 of the money the press ends at the check, with nothing paid and nothing
        // flying. Otherwise it goes as with the drop: pay first, then show it under the id
        // received.
        AddButton(menu, "Pay", [this] {
            Price price;
            price.moneyPriceItems = {PriceItem::Money(1, 50)};
            if (!Player::Get().Price->CheckCanPayPrice(price)) return;
            const int id = Player::Get().Price->PayAnimatedPrice(price);
            _game->prices->ApplyHudPrice(price, GetTransform().Position(), id, {.countPerPart = 10}, nullptr);
        });
        // The level, the streak and the boost are written to the player before the window is asked
        // for, so it opens on these values.
        AddButton(menu, "Level 30", [this] {
            Player& player = Player::Get();
            player.GetData().levels.currentLevelOrder = 30;
            player.GetData().winStreakData.currentWinStreakLevel = 3;
            player.Boosts->ChangeBoostData(BoostLibrary::ID_DOUBLE_BEE, 2, true);
            _game->hud->TryShowLevelStartWindow("HudPage", true, nullptr);
        });
        // From here on.
        AddButton(menu, "Events", [] { ILevelEvents::Set(std::make_shared<BusyTimes>()); });
        AddButton(menu, "Level won", [this] { WinLevel(true); });
        AddButton(menu, "Won, no film", [this] { WinLevel(false); });
        AddButton(menu, "No moves", [] { AskAboutEnd(false); });
        AddButton(menu, "Leave level", [] { AskAboutEnd(true); });
        // The three lives go before the window opens, so it meets the lowered count.
        AddButton(menu, "Lives", [] {
            Player::Get().Lives->ChangeLiveDatas(-3, false);
            Game::OpenLivesBuyWindow(nullptr, true);
        });
        AddButton(menu, "No coins", [this] { _game->hud->ShowMetaTutorialOverlay(false, "HudPage"); });
        AddButton(menu, "No hub coins", [this] { _game->hud->ShowHubTutorialOverlay("HudPage"); });
        AddButton(menu, "Streak", [this] { _game->hud->ShowOverlay<WinStreakOverlay>(); });
        AddButton(menu, "Money box", [this] { _game->hud->ShowOverlay<MoneyBoxLevelOverlay>(nullptr); });
        AddButton(menu, "Boost", [this] { _game->hud->ShowOverlay<BoostDropOverlay>(DropItem::Boost(3, 2), nullptr); });
        // Five things from SomeReward are two kinds of money and three boosts.
        AddButton(menu, "Come back", [this] {
            RewardLibItem reward;
            reward.title = "Hello again";
            reward.text1 = "It's good to see you.";
            reward.drop = SomeReward(5).GetAllDropDatas();
            _game->hud->ShowOverlay<ReturnRewardOverlay>(reward, nullptr);
        });
        AddButton(menu, "For the house", [this] {
            Drops drops;
            // Takes the first eight skins in library order, so the library has to hold at least
            // that many.
            for (const DecorSkinLibItem& skin : DecorSkinLibrary::Get().EnumerateItems().first(8))
                drops.AddDecorSkin(skin.id);
            _game->hud->ShowOverlay<DecorRewardOverlay>(drops, DecorRewardOverlay::Reason(), std::optional<int>(),
                                                        nullptr);
        });
        // Nothing in the game asks like this.
        AddButton(menu, "Confirm", [this] { Ask(MakePanel<ConfirmPanel>("ConfirmPanel")); });
        AddButton(menu, "Buy decor", [this] {
            const auto skins = DecorSkinLibrary::Get().EnumerateItems();
            auto& panel = MakePanel<BuyDecorPanel>("BuyDecorPanel");
            // Picks the first paid skin. The search result is used directly, so the library has to
            // have one. Load comes before Ask, which shows the panel.
            panel.Load(*std::ranges::find_if(skins, &DecorSkinLibItem::IsPaid));
            Ask(panel);
        });
        AddButton(menu, "Sticker", [this] {
            _game->hud->ShowStickerOverlay(UIDrop::Data::CreateStickerData(MainPicture("icon-photo")), nullptr);
        });
        // The list of new quests is replaced by the first current quest before the reminder is
        // tried. This needs at least one current quest.
        AddButton(menu, "Remind", [this] {
            Player::Get().Quests->NewQuestsForReminder = {Player::Get().Quests->CurrentQuests().front().id};
            _game->hud->Reminders().TryShowQuestReminder();
        });
        AddButton(menu, "Quest", [this] { ShowQuest(); });
        // Nothing is loaded: the overlay simply stays up until the delayed call hides it, 1.5
        // after the press.
        AddButton(menu, "Load", [this] {
            _game->hud->ShowSmthLoadingOverlay();
            Core::Juggler::Invoke(*this, 1.5f, Bind(this, [this] { _game->hud->HideSmthLoadingOverlay(nullptr); }));
        });
    }
    // The object becomes a child of the menu, so the grid places buttons in the order of these
    // calls. The name serves as caption too. The action is copied into the listener, which drops
    // the button argument that the actions have no use for.
    void AddButton(SceneObject& menu, const std::string& name, Base::Action<> action) {
        SceneObject& object = MakeFromText(menu.GetRect(), R"({"extends": "ButtonPurpleMedium"})");
        object.SetName(name);
        auto& button = object.Get<Ui::SimpleTextButton>();
        button.SetText(name);
        button.AddClickListener(Bind(this, [action](Ui::BaseButton&) { action(); }));
    }
    // The template called name has to carry a Panel component. The panel lives in the scene under
    // lowerLayer, and the Ask methods dispose of it once it is answered.
    template<class Panel>
    Panel& MakePanel(std::string_view name) {
        return Assets::Get<Template>(name)->Instantiate<Panel>(&_game->lowerLayer);
    }
    /// Any answer ends it.
    static void Ask(ConfirmPanel& panel) {
        // Disposing waits in the callback of Hide, so the panel is still there while it hides. The
        // listener is added before Show, so no answer can be missed.
        panel.AddClickListener(Bind(&panel, [&panel](Ui::BaseButton&) { panel.Hide([&panel] { panel.Dispose(); }); }));
        panel.Show();
    }
    // Accepting and declining share one ending. The string that comes with accepting is dropped,
    // so this code buys nothing.
    void Ask(BuyDecorPanel& panel) {
        const Base::Action<> end = Bind(&panel, [&panel] { panel.Hide([&panel] { panel.Dispose(); }); });
        panel.OnDecorAccept.Add([end](const std::string&) { end(); });
        panel.OnDecline.Add(end);
        _game->hud->ShowOverlayPanel(panel);
    }
    /// Nobody plays it, so one follows the other.
    void ShowQuest() {
        // With no current quest this leaves before anything is made or the HUD is emptied; front()
        // below relies on that.
        const auto& quests = Player::Get().Quests->CurrentQuests();
        if (quests.empty()) return;
        QuestPopupPanel& panel = *QuestPopupPanel::Create();
        panel.Load(*QuestLibrary::Get().GetItem(quests.front().id));
        // Declining is the way back: it brings back the HUD that SwitchToEmpty cleared below.
        // Without this handler the HUD would stay empty after the quest.
        panel.OnDecline.Add(Bind(&panel, [this, &panel] {
            panel.Leave();
            _game->hud->SwitchToMain(GameUIController::ScreenEnterType::NotEnter);
        }));
        _game->hud->SwitchToEmpty();
        _game->hud->ShowOverlayPanel(panel);
    }
    // Shared start of WinLevel and AskAboutEnd. The level order is set first, so that the streak
    // starts on level 30. The life reserved here is the one WinLevel unreserves.
    static void BeginLevel() {
        constexpr int WITH_STREAK = 30;
        Player& player = Player::Get();
        player.GetData().levels.currentLevelOrder = WITH_STREAK;
        player.WinStreak->StartPlayLevel();
        player.Lives->ReserveLife();
    }
    /// One more in a row each time.
    void WinLevel(bool canShowAds) {
        BeginLevel();
        Player::Get().Lives->UnreserveLife(true);
        Player::Get().WinStreak->LevelWin();
        LevelWinOverlay::Win win;
        win.gains.soft = 50;
        win.gains.hard = 12;
        win.gains.hub = 2;
        // Asks whichever events are set at this moment, so pressing Events beforehand can change
        // the gain.
        win.gains.gacha = ILevelEvents::Get().GivesGachaCurrency();
        win.canShowAds = canShowAds;
        // The gains are credited before the overlay opens, so the player has them however the
        // overlay ends.
        win.gains.Credit();
        _game->hud->ShowOverlay<LevelWinOverlay>(win, nullptr);
    }
    /// Whatever is answered, the window goes.
    static void AskAboutEnd(bool wantsToLeave) {
        BeginLevel();
        // One turn counts as spent before the question is asked, so the level has been played and
        // not just opened.
        Player::Get().WinStreak->OnTurnSpend();
        // Takes any argument, so one lambda serves both windows. CurrentInstance is read when the
        // answer comes, not here, where the window isn't open yet.
        const auto close = [](const auto&) { LevelEndWindow::CurrentInstance->CloseAsSoonAsPossible(); };
        if (wantsToLeave) Game::OpenLevelQuitWindow(close, false);
        else Game::OpenOutOfTurnsWindow(2, close, false);
    }
    // Win and Unpack with the same count give the same things; withPresent adds the title and the
    // present.
    void Win(int things, bool withPresent) {
        Reward reward{.drops = SomeReward(things), .title = withPresent ? "Chapter complete!" : ""};
        reward.showPresent = withPresent;
        _game->hud->ShowReward(std::move(reward));
    }

    void OnDestroyed() override {
        // The events are set for the whole program, not for this page. Without this, BusyTimes
        // would still be in force after the page is gone.
        ILevelEvents::Set(nullptr);
        _game.reset();
    }

    // Empty until Open; owned here and let go in OnDestroyed.
    std::unique_ptr<GalleryGame> _game;
};
DECLARE_COMPONENT(HudShow, Component) {}

} // namespace

/// What stands around the home, and how winning and paying looks.
void HudPage(const GalleryStage& stage) {
    stage.canvas.SetOffsetMin({}); // it needs the whole screen
    stage.canvas.Owner().Add<HudShow>().Open();
}

} // namespace Quillmont::App
