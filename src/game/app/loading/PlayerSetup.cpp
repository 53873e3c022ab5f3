/*
 * Sets up the player's controllers and takes the loaded data through its last steps before play.
 * CreateFinalizationProcess runs the steps in a row: migrate the data, set up the controllers,
 * migrate the home, validate, start saving, abort a level left open. The setup itself is a graph
 * in which each controller waits for those it requires. All controllers work from the shared
 * _data, and a change in any of them leads to SaveData.
 */
#include "core/process/ConditionalProcess.h"
#include "core/process/SerialProcess.h"
#include "game/player/HomeMigration.h"
#include "game/player/Player.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/economy/AdsPriceController.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/FinishedLessons.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/NeedsController.h"
#include "game/player/economy/NpcController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/player/save/SaveMigration.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/rating/RateUsController.h"
// Every controller of the player.

namespace Quillmont::Game {

/// The same controller is set up again when the game restarts around the player.
template<class T, class... Args>
void Player::SetUp(T*& controller, const Args&... args) {
    if (controller) {
        // The object stays and is emptied, so pointers to it remain good after a restart. The
        // constructor arguments matter only in the other branch, where it is first made.
        controller->Clear();
    } else {
        auto made = std::make_unique<T>(args...);
        controller = made.get();
        // Attached once, when the controller is made; attaching it on each pass would multiply the
        // saves per change. _controllers owns the object, and the member is a plain pointer to it.
        made->OnInternalDataChanged.Add(Bind(this, &Player::SaveData));
        _controllers.push_back(std::move(made));
    }
    // The data goes in before Init, on the first pass as well as on later ones.
    controller->ReloadData(*_data);
    controller->Init();
}

// To be called once Money and Lives have been set up.
void Player::SyncControllersFakeDatas() {
    Money->SyncDatas();
    Lives->SyncDatas();
}

void Player::SetupQuestController() {
    SetUp(Quests);
    Quests->CheckQuests();
}

void Player::SetupHubQuestController() {
    const ControlClient* control = ControlLibrary::Client();
    // Without control data, or with the hub switched off, HubQuests is left as it was, so its
    // users must expect null.
    if (control && control->hubEnabled) SetUp(HubQuests, true);
}

std::shared_ptr<Core::Process> Player::CreateSubcontrollersSetupProcess() {
    auto graph = std::make_shared<Core::ConditionalProcess>(true, "Player.CreateSubcontrollersSetupProcess");
    const auto add = [&](const char* tag, auto& controller) {
        // Holds a reference to the member itself, not its present value, which is null until SetUp
        // fills it.
        return graph->AddSyncAction(Bind(this, [this, &controller] { SetUp(controller); })).SetDebugTag(tag);
    };
    // The order decides who comes first of those that are ready.
    auto quests = graph->AddSyncAction(Bind(this, &Player::SetupQuestController)).SetDebugTag("questSetupItem");
    auto hubQuests =
        graph->AddSyncAction(Bind(this, &Player::SetupHubQuestController)).SetDebugTag("hubQuestSetupItem");
    add("levelsSetupItem", Levels);
    add("needsSetupItem", Needs);
    auto money = add("moneySetupItem", Money);
    auto lives = add("livesSetupItem", Lives);
    auto price = add("priceSetupItem", Price);
    auto drop = add("dropSetupItem", Drop);
    auto dailyBonus = add("dailyBonusSetupItem", DailyBonus);
    auto decor = add("decorSetupItem", Decor);
    auto npc = add("npcSetupItem", Npc);
    add("skinsForAdsSetupItem", AdsPrice);
    auto boosts = add("boostSetupItem", Boosts);
    auto specialOffers = add("specialOfferItem", SpecialOffers);
    auto battlePasses = add("battlepassItem", BattlePasses);
    auto events = add("eventsItem", Events);
    auto ads =
        graph->AddSyncAction(Bind(this, [this] { SetUp(Ads, _isUserConsentObtained); })).SetDebugTag("adsController");
    add("tutorialSetupItem", Tutorial);
    add("rateUsItem", RateUs);
    auto winStreak = add("winStrickItem", WinStreak);
    auto tracking = graph->AddAsyncAction(Bind(this, &Player::RequestTrackingAuthorization))
                        .SetDebugTag("RequestTrackingAuthorization");
    auto consent =
        graph->AddAsyncAction(Bind(this, &Player::RequestConsentInformation)).SetDebugTag("RequestConsentInformation");

    // Drop is the knot of the graph: it waits for money, lives, boosts, decor and npc, and the
    // controllers that require it follow. So quests, though added first, run after all six. On the
    // other side, tracking comes before consent, consent before ads, and special offers need both
    // ads and drop.
    quests.AddRequirements({drop});
    hubQuests.AddRequirements({drop});
    price.AddRequirements({money, lives});
    drop.AddRequirements({money, lives, boosts, decor, npc});
    dailyBonus.AddRequirements({drop});
    battlePasses.AddRequirements({drop});
    specialOffers.AddRequirements({drop, ads});
    events.AddRequirements({lives, drop, battlePasses}); // one of the events belongs to a pass
    ads.AddRequirements({consent});
    consent.AddRequirements({tracking});
    winStreak.AddRequirements({money});
    return graph;
}

std::shared_ptr<Core::Process> Player::CreateFinalizationProcess() {
    auto process = std::make_shared<Core::SerialProcess>(true, "Player.CreateFinalizationProcess");
    // Must stay ahead of the setup, because SetUp hands *_data to each controller.
    process->AddSyncAction(Bind(this, &Player::MigrateData)).SetDebugTag("MigrateData");
    process->AddLazyItem([this] { return CreateSubcontrollersSetupProcess(); })
        .SetDebugTag("CreateSubcontrollersSetupProcess");
    process
        ->AddSyncAction(Bind(this,
                             [this] {
                                 // New data has no old home to carry over. The step needs the
                                 // controllers and so can't be part of MigrateData.
                                 if (!_isNewData) MigrateHome(*this);
                             }))
        .SetDebugTag("MigrateDataAfterControllers");
    process->AddSyncAction(Bind(this, &Player::ValidateData)).SetDebugTag("ValidateData");
    process->AddSyncAction(Bind(this, &Player::StartSaving)).SetDebugTag("AttachListeners");
    process->AddSyncAction(Bind(this, &Player::TryAbortLastPlayingLevel)).SetDebugTag("TryAbortLastPlayingLevel");
    process->AddSyncAction(Bind(this, &Player::OnInitialized));
    return process;
}

void Player::MigrateData() {
    if (_isNewData) return;
    // A full copy, since the migration changes the data in place and the comparison needs the
    // former state.
    const Save::PlayerData before = *_data;
    Save::MigrateData(*_data);
    if (*_data != before) SaveData(); // else every start would have news for the server
}

void Player::ValidateData() {
    // Marks that the initial drops were given, so a later pass doesn't give them again. On such a
    // pass the data also stops counting as new.
    if (_data->gotInitialData) {
        _isNewData = false;
        return;
    }
    // Needs Drop, so this step has to follow the setup of the controllers.
    if (const ControlClient* control = ControlLibrary::Client())
        Drop->ApplyInstantDrop(Drops::Known(control->initialDrops));
    _data->gotInitialData = true;
    SaveData();
}

/// The game ended during a level.
void Player::TryAbortLastPlayingLevel() {
    if (Levels->IsPlayingLevel()) AbortLevel();
}

// Empties the offers and events but keeps the objects; the next setup fills them again through
// SetUp, which calls Clear once more. The checks allow a call before the first setup.
void Player::HoldTillNextFinalization() {
    if (SpecialOffers) SpecialOffers->Clear();
    if (Events) Events->Clear();
}

} // namespace Quillmont::Game
