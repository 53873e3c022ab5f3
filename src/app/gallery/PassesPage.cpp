/*
 * Puts up a menu of buttons that bring battle passes into different states and open the windows,
 * offers and overlays that belong to them. Opening it sets four global services, builds a game
 * around the canvas, raises the player's level and then ties an action to each button by name.
 * Most actions go through one wrapper that looks up the chosen pass at the click and does nothing
 * without an active one. Destroying the menu takes down the game first and the services after it.
 */
#include "app/gallery/Gallery.h"
#include "app/gallery/GalleryGame.h"
#include "app/gallery/Widgets.h"
#include "game/meta/home/PlaceBundles.h"
#include "game/passes/BattlePassInfoOverlay.h"
#include "game/passes/LevelPasses.h"
#include "game/passes/PassGame.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LiveController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/IWindowGame.h"
#include "game/shell/windows/EventWindows.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/shell/windows/PassWindows.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "platform/ui/LayoutGroup.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game;
using Base::Bind;

namespace {

// The names are the link to the code: Open finds each button by its name, so a change here needs
// the same change there. Two columns of 420 with a gap of 20 take 860 of the 900 in width.
constexpr std::string_view MENU = R"({
    "rect": {"anchors": "center", "size": [900, 900]}, "components": {"GridLayout": {"cellSize": [420, 130], "spacing": [20, 20], "align": [0.5, 0.5], "columns": 2}}, "children": [
        {"name": "OpenRegular", "template": "ButtonGreenMedium"}, {"name": "OpenShort", "template": "ButtonGreenMedium"},
        {"name": "OpenOffer", "template": "ButtonOrangeMedium"}, {"name": "OpenHost", "template": "ButtonOrangeMedium"},
        {"name": "Explain", "template": "ButtonBlueMedium"}, {"name": "GiveTickets", "template": "ButtonBlueMedium"},
        {"name": "BuyIt", "template": "ButtonPurpleMedium"}, {"name": "NextPass", "template": "ButtonPurpleMedium"},
        {"name": "NoMoves", "template": "ButtonRedMedium"}, {"name": "NoLives", "template": "ButtonRedMedium"}, {"name": "ComeHome", "template": "ButtonRedMedium"}, {"name": "ShopCard", "template": "ButtonRedMedium"},
        {"name": "Furniture", "template": "ButtonOrangeMedium"}, {"name": "Multipliers", "template": "ButtonOrangeMedium"}, {"name": "GiveTokens", "template": "ButtonOrangeMedium"},
        {"name": "LastDays", "template": "ButtonBlueMedium"}, {"name": "StartOffers", "template": "ButtonBlueMedium"},
        {"name": "ForLess", "template": "ButtonGreenMedium"}, {"name": "MoreTime", "template": "ButtonGreenMedium"}, {"name": "BothPasses", "template": "ButtonGreenMedium"}, {"name": "ForTheRoom", "template": "ButtonGreenMedium"}]})";

// Hands on a bundle only after everything in it is loaded, so whoever asked can use its contents
// straight away. A bundle that can't be opened is reported as null, so onDone is called on that
// path too.
class PassBundles final : public IBundles {
    void Open(const Core::BundleLibItem& item, Base::Action<BundleRef> onDone) const override {
        PlaceBundles::Get().Open(item, [onDone](const BundleRef& bundle) {
            // The inner action captures the bundle as well, since it has to pass it on when
            // loading is done.
            if (bundle) bundle->LoadAll()->WhenDone([onDone, bundle] { onDone(bundle); });
            else onDone(nullptr);
        });
    }
};

// Answers from the player's present passes at each call and stores nothing, so a pass that has
// been replaced is seen at once. WindowsOf reads its names from the pass without a check and must
// not be given null.
class PassWindowGame final : public IWindowGame {
    std::shared_ptr<BattlePass> RegularBattlePass() const override { return Player::Get().BattlePasses->Regular; }
    std::shared_ptr<BattlePass> ShortBattlePass() const override { return Player::Get().BattlePasses->Short; }
    PassWindows WindowsOf(const BattlePass* pass) const override {
        return {pass->KindNames().WindowName, pass->KindNames().BuyWindowName, pass->WindowTemplate()};
    }
};

class PassesMenu final : public GalleryMenu {
    COMPONENT(PassesMenu)
public:
    // Meant to be called once, right after the component is added. The services are in place
    // before the game is built, and the level is set before the menu exists, so no button can be
    // pressed in a half-made state.
    void Open() {
        IBundles::Set(std::make_shared<PassBundles>());
        IPassGame::Set(std::make_shared<PassGame>());
        ILevelPasses::Set(std::make_shared<LevelPasses>());
        IWindowGame::Set(std::make_shared<PassWindowGame>());
        _game = std::make_unique<GalleryGame>(Owner().GetRect());
        constexpr int LEVEL = 60; // from there on all offers of passes are made
        Player::Get().GetData().levels.currentLevelOrder = LEVEL;
        SceneObject& menu = MakeFromText(_game->lowerLayer, MENU);
        // Wraps an action so that it runs only with an active pass. The pass is looked up at each
        // click and not when the menu is built, so a switch between regular and short, or a
        // finished pass, counts from the next click on.
        const auto add = [&](const char* name, Base::Action<BattlePass::PassRef> action) {
            AddAction(menu, name, Bind(this, [this, action] {
                          if (Pass()) action(Pass());
                      }));
        };
        // Shared by the two buttons below, which differ only in the kind of pass they choose
        // first.
        const auto open = [](const BattlePass::PassRef& pass) {
            Game::OpenBattlePassWindow(
                pass, "manual", pass->KindNames().MainWindowTag, [] {}, true);
        };
        // This button and the next don't use the wrapper, because they must change the choice
        // before the pass is looked up. The choice stays even if there is no such pass, and the
        // buttons made with the wrapper then do nothing until the other kind is chosen.
        AddAction(menu, "OpenRegular", Bind(this, [this, open] {
                      _isShort = false;
                      if (Pass()) open(Pass());
                  }));
        AddAction(menu, "OpenShort", Bind(this, [this, open] {
                      _isShort = true;
                      if (Pass()) open(Pass());
                  }));
        add("OpenOffer", [](const BattlePass::PassRef& pass) {
            Game::OpenBattlePassBuyWindow(
                pass, [] {}, "manual", false);
        });
        add("OpenHost", [](const BattlePass::PassRef& pass) { Game::OpenBattlePassCharacterCardWindow(pass); });
        add("Explain",
            [](const BattlePass::PassRef& pass) { GameUIController::Get().ShowOverlay<BattlePassInfoOverlay>(pass); });
        add("GiveTickets", [](const BattlePass::PassRef& pass) {
            constexpr int SOME = 70;
            pass->IncreaseTicketCount(SOME);
        });
        add("BuyIt", [](const BattlePass::PassRef& pass) { pass->DebugActivate(); });
        // Takes no notice of which pass it gets, but by way of the wrapper it still needs an
        // active one, as do the other actions here that leave their parameter unnamed.
        add("NoMoves", [](const BattlePass::PassRef&) { Game::OpenOutOfTurnsWindow(1, {}, false); });
        add("NoLives", [](const BattlePass::PassRef&) {
            Player::Get().Lives->ChangeLiveDatas(-2, true);
            Game::OpenLivesBuyWindow([] {}, false);
        });
        add("ComeHome", [](const BattlePass::PassRef& pass) {
            // The count is set by hand first, as if ten tickets had just been won in a level, so
            // that there is something to show.
            pass->EarnedTicketsCount = 10;
            ILevelPasses::Get().ShowEarnedTickets([] {});
        });
        add("ShopCard", [](const BattlePass::PassRef&) { Game::OpenBankWindow("", "", false, {}, false); });
        add("Furniture", [](const BattlePass::PassRef&) { Game::OpenBattlePassDecorWindow([] {}, false); });
        add("Multipliers", [](const BattlePass::PassRef&) { Game::OpenBattlePassDecorMultiplierBuyWindow(false); });
        add("GiveTokens", [](const BattlePass::PassRef&) {
            constexpr int SOME = 40;
            // One set of drops is applied twice, first as real and then as fake, so both calls
            // must get the same object.
            const Drops tokens(Drops::Items{DropItem::Money(CurrencyLibrary::BP_TOKEN_ID, SOME)});
            tokens.ApplyRealDrops(true);
            tokens.ApplyFakeDrops();
        });
        // This action and the next bypass the wrapper, so they can be used even while no pass is
        // active.
        AddAction(menu, "LastDays", [] { LetPassesEndSoon(); });
        AddAction(menu, "StartOffers", [] { Player::Get().SpecialOffers->DebugStart(); });
        // Here, as in the other offers made for one kind of pass, the type of the pass picks the
        // bank entry: a short pass gets the short one, any other the regular one.
        add("ForLess", [](const BattlePass::PassRef& pass) {
            Game::OpenBattlePassSaleSpecialOfferWindow(
                pass->Type == BattlePassType::Short ? BankType::ShorSaleBPOffer : BankType::RegularSaleBPOffer, {},
                false);
        });
        add("MoreTime", [](const BattlePass::PassRef& pass) {
            Game::OpenBattlePassExtensionSpecialOfferWindow(
                pass->Type == BattlePassType::Short ? BankType::ShortBPExtension : BankType::RegularBPExtension, {},
                false);
        });
        add("BothPasses", [](const BattlePass::PassRef&) {
            Game::OpenDoubleBattleSpecialPassOfferWindow(BankType::DoubleBPOffer, {}, false);
        });
        add("ForTheRoom", [](const BattlePass::PassRef& pass) {
            Game::OpenBattlePassSpecialOfferWindow(
                pass->Type == BattlePassType::Short ? BankType::ShorBPOffer : BankType::RegularBPOffer, {}, false);
        });
        // Once the pass is finished, the next click on any button asks again for the current one,
        // so nothing here holds on to the old pass.
        add("NextPass", [](const BattlePass::PassRef& pass) { pass->Finish(); });
    }

private:
    /// That is when most is offered.
    static void LetPassesEndSoon() {
        // In seconds, like the stamps it is added to.
        constexpr int DAY = 86400;
        Save::BattlePassSaveData& passes = Player::Get().GetData().battlePass;
        // Moves the end of both passes, whichever is chosen in the menu, and skips one that has no
        // saved data. If the server's time is 1000, the new end is 87400. The change is made in
        // the player's own data, which is then saved and set again.
        for (auto* pass : {&passes.regularBattlePass, &passes.shortBattlePass})
            if (*pass) (*pass)->endStamp = static_cast<int>(IGameClock::Get().ServerNow()) + DAY;
        Player::Get().SaveData();
        Player::Get().ForcedSave(); // offers ask anew for whom they are
        Player::Get().SetData(Player::Get().GetData());
    }
    /// Null until its pictures are there.
    BattlePass::PassRef Pass() const {
        // A pass that exists but isn't active counts as none, so callers have a single null check
        // to make.
        const auto& pass = Player::Get().BattlePasses->Current(_isShort);
        return pass && pass->IsActive() ? pass : nullptr;
    }

    void OnDestroyed() override {
        // The game goes while the services are still set, since they were there for its whole
        // life. They are then cleared in the reverse of the order in which Open set them.
        _game.reset();
        IWindowGame::Set(nullptr);
        ILevelPasses::Set(nullptr);
        IPassGame::Set(nullptr);
        IBundles::Set(nullptr);
    }

    // Which kind the wrapped actions work on; regular until OpenShort is pressed.
    bool _isShort = false;
};
DECLARE_COMPONENT(PassesMenu, GalleryMenu) {}

} // namespace

/// Battle passes at any stage: both windows, the offer, and what explains them.
void PassesPage(const GalleryStage& stage) {
    stage.canvas.SetOffsetMin({}); // windows cover the whole screen
    stage.canvas.Owner().Add<PassesMenu>().Open();
}

} // namespace Quillmont::App
