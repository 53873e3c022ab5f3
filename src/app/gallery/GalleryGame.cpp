/*
 * Sets up a simulated game with a player, friends, offers, events, HUD and windows inside one
 * canvas, and takes it all down again. The constructor first installs the services the game asks
 * for and moves the data folder aside, then starts the game, fills it with things to show, and
 * last builds the windows and HUD on their layers. The helpers above it work on the global Player,
 * so they can run only once the game has started. The destructor goes back through this and
 * restores the services, folder and preferences, which the whole program shares.
 */
#include "app/gallery/GalleryGame.h"
#include "app/ShippedLibrary.h"
#include "core/scene/SceneExtensions.h"
#include "core/scheduler/Juggler.h"
#include "game/app/root/SideItemList.h"
#include "game/debug/EventCalendar.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/meta/home/FeatureBundles.h"
#include "game/offers/OfferGame.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/events/CollectionEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/offers/GrowingOffers.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/save/PlayerData.h"
#include "game/services/consent/ATTracking.h"
#include "game/services/rating/RateUsController.h"
#include "game/services/social/SocialLoginHelper.h"
#include "game/shell/GameWindowManager.h"
#include "game/ui/GameUIController.h"
#include "game/ui/HudEconomyGame.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/friends/PlayerSocial.h"
#include "platform/draw/Canvas.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/input/Input.h"
#include "platform/loop/Workers.h"
#include "platform/net/Reachability.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game;

namespace {

std::vector<User> SomeFriends() {
    std::vector<User> friends;
    for (const char* name : {"Basil", "Clover", "Linden", "Fern", "Alder", "Rowena", "Juniper"}) {
        User& user = friends.emplace_back();
        user.Uid = user.FirstName = name;
        // The size already counts the new friend, so the second, fourth and sixth (Clover, Fern
        // and Rowena) are users of the app and the other four are not.
        user.isAppUser = friends.size() % 2 == 0;
        user.SetGender(user.isAppUser ? "female" : "male");
    }
    return friends;
}

/// As after the level whose window has the most in it.
void LetRate() {
    constexpr int LEVEL = 27;
    Save::LevelData& levels = Player::Get().GetData().levels;
    // The level is changed just for this call, which reads it from the player's data, and is put
    // back below.
    const auto before = std::exchange(levels.currentLevelOrder, LEVEL);
    // Stays forced after this function; the destructor of GalleryGame lifts it.
    Reachability::SetForced(EReachability::Local);
    Player::Get().RateUs->OpenRateUsWindow("winLevel");
    levels.currentLevelOrder = before;
}

/// Whatever can be sold to beginners and to others, some of it half full.
void StartOffers() {
    constexpr int LEVELS[] = {20, 70}, DAYS_AWAY = 5, CRYSTALS = 540, WON_LEVELS = 7;
    Player& player = Player::Get();
    const auto before = player.GetData().levels.currentLevelOrder;
    player.GetData().daysGone = DAYS_AWAY;
    // Two passes, so that offers for level 20 and those for level 70 can both start. Level and
    // days away are saved before each DebugStart, which has to find them in place.
    for (const int level : LEVELS) {
        player.GetData().levels.currentLevelOrder = level;
        player.SaveData();
        player.ForcedSave(); // offers ask anew for whom they are
        player.SpecialOffers->DebugStart();
    }
    for (const BankType type :
         {BankType::Conversion, BankType::ConversionEvent, BankType::WithImage, BankType::SimpleOffer,
          BankType::DecorPlusNpcSkin, BankType::DoubleSpecialOfferWithSkin, BankType::SubscriptionDisposable})
        player.SpecialOffers->DebugStartResting(type);
    // Without a money box there is nothing to fill, and the crystals are left out.
    if (auto* box = player.SpecialOffers->GetOffer<MoneyBoxSpecialOfferController>(BankType::MoneyBox))
        box->AddCollectedCoinCount(CRYSTALS);
    for (int i = 0; i < WON_LEVELS; ++i) player.SpecialOffers->OnLevelWon();
    player.GetData().levels.currentLevelOrder = before;
}

/// All kinds of them, with some jars full. They come one after another, and whoever opens a window wants to see it.
void StartEvents(SimulatedGame& game) {
    constexpr int LEVEL = 60, FOUND = 300, LONGEST = 12;
    using enum EventType;
    constexpr EventType TYPES[] = {MysteryCase, Collection, StickerAlbum, MegaBoost, Gacha};
    Player& player = Player::Get();
    // Kept at 60 until the waiting below is over, since the events get ready during it.
    const auto before = std::exchange(player.GetData().levels.currentLevelOrder, LEVEL);
    for (const EventType type : TYPES) player.Events->GetEventController(type)->TryOn(EventsController::CurrentTime());
    player.Events->CollectionEvent().HackSetCollected(FOUND);
    const auto isReady = [&player](EventType type) { return player.Events->GetEventController(type)->IsReadyToShow(); };
    // Each round lets the game settle and the workers finish, and the loop ends as soon as all
    // five events are ready. After twelve rounds it goes on regardless, so a slow event cannot
    // hold up the page for good.
    for (int i = 0; i < LONGEST && !std::ranges::all_of(TYPES, isReady); ++i) {
        game.Settle();
        Workers::Finish();
    }
    player.GetData().levels.currentLevelOrder = before;
}

/// In the middle of a run, with something to take.
void StartDays() {
    Save::DailyBonusData& days = Player::Get().GetData().dailyBonus;
    // Needs at least one item in the library, as front() has no answer for an empty list.
    days.libItemId = DailyLibrary::Get().EnumerateItems().front().id;
    days.startTime = static_cast<int>(IGameClock::Get().ServerNow());
    // The run starts now by the clock, so the day is set by hand instead of following from the
    // time gone by.
    days.currentDayIndex = 3;
}

} // namespace

// _ownFolder takes the data folder before the body changes it, and the destructor relies on that.
// A page before this one must have put its folder back by then, or the path would gain a second
// "/gallery".
GalleryGame::GalleryGame(UiRect& canvas) : lowerLayer(AddLayer(canvas, "UiLower")), _ownFolder(Files::DataFolder()) {
    Core::ComponentUtility::FindOrCreateDontDestroyable<Core::Juggler>("Juggler");
    Core::Juggler::Execute();
    ShowShippedTexts();
    // These services are in place before the game starts, so that it finds them from its first
    // step on.
    IEconomyGame::Set(std::make_shared<HudEconomyGame>());
    ISideItems::Set(std::make_shared<SideItemList>());
    IBundles::Set(std::make_shared<FeatureBundles>());
    IOfferGame::Set(std::make_shared<OfferGame>());
    ATTracking::Set(std::make_unique<ITrackingAuthorization>());
    // Has to come before the preferences are read again and the game starts; otherwise both would
    // work on the player's real files.
    Files::SetDataFolder(_ownFolder + "/gallery");
    Preferences::Reload();
    _game = std::make_unique<SimulatedGame>();
    HoldAllEvents();
    _game->Start();
    _social = std::make_unique<PlayerSocial>();
    _social->Friends.SetFriends(SomeFriends());
    LetRate();
    StartOffers();
    StartDays();
    StartEvents(*_game);
    _daysBundle = Bundle::Open(Files::ShippedFolder() + "/bundles/daily-bonus.bundle");
    SocialLoginHelper::SetAvailablePlatforms({ESocialService::Apple, ESocialService::Facebook});

    // A statement of its own, because arguments are evaluated in no fixed order: this way the
    // layer is surely made before the one for open windows.
    UiRect& pending = AddLayer(canvas, "PendingWindows");
    windows = std::make_unique<GameWindowManager>(AddLayer(canvas, "Windows"), pending);
    UiRect& upper = AddLayer(canvas, "UiUpper");
    drops = std::make_unique<GameHudDropController>(upper);
    prices = std::make_unique<GameHudPriceController>(upper);
    // One camera serves all three parts that the HUD asks for. The canvas must therefore lie under
    // a root Canvas that has a camera.
    Camera& camera = *Canvas::RootOf(canvas.Owner())->GetCamera();
    hud = std::make_unique<GameUIController>(camera, camera, camera, lowerLayer, upper);
}

// What was built last goes first: HUD and windows still use the player, so they end before _game.
// The window manager is just disposed here; its memory is freed with the other members after the
// body.
GalleryGame::~GalleryGame() {
    hud.reset();
    prices.reset();
    drops.reset();
    windows->Dispose();
    SocialLoginHelper::SetAvailablePlatforms({});
    _social.reset();
    _game.reset();
    Reachability::SetForced(std::nullopt);
    ATTracking::Set(nullptr);
    IEconomyGame::Set(nullptr);
    ISideItems::Set(nullptr);
    IBundles::Set(nullptr);
    IOfferGame::Set(nullptr);
    Ui::IUiGame::Set(nullptr);
    // After _game is gone, so that anything it writes while closing still lands in the gallery's
    // folder. The preferences are read again after the folder is back, not before.
    Files::SetDataFolder(_ownFolder);
    Preferences::Reload();
}

UiRect& GalleryGame::AddLayer(UiRect& canvas, const char* name) {
    UiRect& layer = SceneObject::Create(name, &canvas).GetRect();
    // Anchors at the corners and no extra size make the layer as large as the canvas, also when
    // that changes.
    layer.SetAnchors({0, 0}, {1, 1});
    layer.SetSizeDelta({0, 0});
    return layer;
}

DECLARE_COMPONENT(GalleryMenu, Component) {}

// Uses _game untested, so a menu made from this class has to create it before its first frame, as
// EventsMenu does in Open.
void GalleryMenu::OnFrame() {
    if (Input::KeyWentDown(EKey::Back)) _game->windows->CloseCurrent(false);
}

} // namespace Quillmont::App
