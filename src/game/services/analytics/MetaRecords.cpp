/*
 * Builds the analytics records for events outside level play and gives their fields JSON names. A
 * builder creates a MetaData with its event name, sets the fields that concern the event and
 * returns it by value; fields left alone keep the defaults from the struct. Trade and At return
 * the record itself, so builders chain them and can end the chain with one more assignment. Trade
 * copies what it needs out of a Drops during the call and keeps no pointer to it. OwnFields later
 * lists the finished fields for the JSON.
 */
#include "game/services/analytics/MetaRecords.h"
#include "base/Text.h"
#include "game/player/library/EconomyLibraries.h"

namespace Quillmont::Game::Records {

namespace Event = GameEventName;
using std::string_view;

namespace {

// Any kind other than Regular gives "bpw". The result is a std::string and not a view so that
// callers can append to it with +, as in "battlepass" and "_reward" making "battlepass_reward".
std::string NameOf(EPassKind pass) { return pass == EPassKind::Regular ? "battlepass" : "bpw"; }
// Both texts are literals, so the view stays valid after the call.
string_view NameOf(EDressing dressing) { return dressing == EDressing::Wardrobe ? "wardrobe" : "makeup"; }

// The comparison in Trade is strict: level 14 still gives activation 0, and level 15 gives 1.
constexpr std::uint32_t LAST_LEVEL_BEFORE_ACTIVATION = 14;

} // namespace

// Fills the part that records of trade share. The pack and activation are set on each call, but
// the balance fields are touched only when drops are given, so Trade(bankId) alone still marks
// activation.
MetaData& MetaData::Trade(int bankId, const Drops* drops) {
    // Kept in 16 signed bits, so an id above 32767 would not arrive unchanged.
    bank_id = static_cast<std::int16_t>(bankId);
    activation = level > LAST_LEVEL_BEFORE_ACTIVATION;
    if (!drops) return *this;
    // Money is looked up by currency id: 1 goes to the soft field and 2 to the hard one.
    soft_update = drops->GetMoneyDropByCurrencyId(1).value;
    hard_update = drops->GetMoneyDropByCurrencyId(2).value;
    // The pointers must stand in the order of INVENTORY_BOOST_IDS: the count for the id at index 0
    // goes to the spinner, the one at index 5 to the glove. Reordering one side alone would put
    // counts under the wrong names, and that table needs at least six entries.
    int* const boosts[] = {&boost_spinner_update, &boost_rocket_bomb_update, &boost_bee_update,
                           &boost_hammer_update,  &boost_maul_update,        &boost_glove_update};
    for (std::size_t i = 0; i < std::size(boosts); ++i) *boosts[i] = drops->GetBoostDropCount(INVENTORY_BOOST_IDS[i]);
    // Extra moves are told in turns, not in pieces: 2 of them at 5 turns each would make
    // turn_update 10. With a count of 0, or without the library item, the field keeps the value it
    // had.
    if (const int count = drops->GetBoostDropCount(BoostLibrary::ID_EXTRA_MOVES); count != 0)
        if (const BoostLibItem* moves = BoostLibrary::Get().GetItem(BoostLibrary::ID_EXTRA_MOVES))
            turn_update = count * moves->GetTurns();
    // These ids have an order of their own, in which 2 is the bee and 3 the rocket bomb, so the
    // pointer table above cannot serve here. Values are assigned, not added: of two items with the
    // same id the last one counts. Other ids are passed over.
    for (const DropItem& item : drops->unlimitedBoosts) {
        if (item.id == 1) boost_spinner_time_update = item.value;
        if (item.id == 2) boost_bee_time_update = item.value;
        if (item.id == 3) boost_rocket_bomb_time_update = item.value;
    }
    // Skin ids are appended, so a second Trade with drops on the same record would lengthen the
    // lists, while money and lives would be overwritten.
    for (const DropItem& item : drops->decorSkins) decor_skin_update.push_back(item.id);
    for (const DropItem& item : drops->wardrobeSkins) wardrobe_skin_update.push_back(item.id);
    life_update = drops->lives.value;
    life_time_update = drops->infiniteLives.value;
    return *this;
}

// Each pair is a JSON name and the member it is read from. A member added to MetaData is not
// written by this method until it gets a pair here. The names repeat the members letter for
// letter, but they are separate strings, so renaming a member leaves the JSON as it was.
void MetaData::OwnFields(Base::JsonFields& f) {
    f("type", type)("status", status)("step", step)("scene_id", scene_id)("timeline_name", timeline_name);
    f("scene_duration", scene_duration)("scene_first_tap", scene_first_tap)("tap_count", tap_count);
    f("progress_local", progress_local)("progress_remote", progress_remote)("place", place);
    f("soft_update", soft_update)("hard_update", hard_update)("event_token_update", event_token_update);
    f("boost_spinner_update", boost_spinner_update)("boost_rocket_bomb_update", boost_rocket_bomb_update);
    f("boost_bee_update", boost_bee_update)("boost_hammer_update", boost_hammer_update);
    f("boost_maul_update", boost_maul_update)("boost_glove_update", boost_glove_update);
    f("decor_skin_update", decor_skin_update)("wardrobe_skin_update", wardrobe_skin_update);
    f("life_update", life_update)("life_time_update", life_time_update)("turn_update", turn_update);
    f("boost_spinner_time_update", boost_spinner_time_update);
    f("boost_rocket_bomb_time_update", boost_rocket_bomb_time_update);
    f("boost_bee_time_update", boost_bee_time_update)("activation", activation)("counter", counter);
    f("bank_id", bank_id)("bank_id_type", bank_id_type)("building_name", building_name)("decor_name", decor_name);
    f("decor_skin_type", decor_skin_type)("decor_skin_name", decor_skin_name)("decor_id", decor_id);
    f("decor_skin_id", decor_skin_id)("npc_id", npc_id)("npc_name", npc_name);
    f("npc_wardrobe_name", npc_wardrobe_name)("npc_wardrobe_id", npc_wardrobe_id);
    f("npc_makeup_name", npc_makeup_name)("npc_makeup_id", npc_makeup_id)("npc_skin_id", npc_skin_id);
    f("npc_skin_type", npc_skin_type)("npc_skin_name", npc_skin_name);
    f("gacha_event_currency_update", gacha_event_currency_update);
}

// The index of the reward goes to step. For the Regular pass the type is "battlepass_reward" and
// the place "battlepass"; any other pass gives "bpw_reward" and "bpw".
MetaData BattlePassBoughtItemMetaData(EPassKind pass, const Drops& drops, string_view status, int index, int bankId) {
    MetaData data(Event::BattlePassBoughtItem, NameOf(pass) + "_reward", status);
    data.Trade(bankId, &drops).At(NameOf(pass));
    data.step = static_cast<std::uint32_t>(index);
    return data;
}

// Has no index to tell, so step stays 0, unlike in the record of a single bought item.
MetaData BattlePassGrandPrizeMetaData(EPassKind pass, const Drops& drops, string_view status, int bankId) {
    MetaData data(Event::BattlePassGrandPrizeData, NameOf(pass) + "_reward", status);
    data.Trade(bankId, &drops).At(NameOf(pass));
    return data;
}

// Trade gets no drops here, so the balance fields stay 0 and only the pack and activation are
// filled.
MetaData BattlePassHintMetaData(EPassKind pass, int bankId) {
    MetaData data(Event::BattlePassHint, NameOf(pass) + "_hint", "open");
    data.Trade(bankId).At(NameOf(pass));
    return data;
}

MetaData BattlePassDecorsPreviewMetaData(EPassKind pass, int bankId) {
    MetaData data(Event::BattlePassDecorsPreview, NameOf(pass) + "_decor_hint", "open");
    data.Trade(bankId).At(NameOf(pass));
    return data;
}

// The tokens are stored with the sign the caller gives them. Trade does not write
// event_token_update, so the drops cannot overwrite it.
MetaData BuyDecorInBattlePassEventMetaData(int tokens, const Drops& drops) {
    MetaData data(Event::BuyDecorInBPEvent, "token_on_gem", "event_decor_buy");
    data.Trade(0, &drops);
    data.event_token_update = tokens;
    return data;
}

// Passes 0 as the pack, so the record tells the drops and activation without a purchase.
MetaData CheckInMeta(bool isApple, string_view status, const Drops& drops) {
    MetaData data(Event::CheckInMeta, isApple ? "apple_connection" : "fb_connection", status);
    data.Trade(0, &drops);
    return data;
}

MetaData ClickStartMetaData() { return MetaData(Event::ClickStartMeta, "play_button"); }

// Shared by the open and close records, so that both fill the same fields and differ only in event
// name and status.
static MetaData WindowMetaData(string_view name, string_view type, string_view status, string_view place, int counter) {
    MetaData data(name, type, status);
    data.At(place).counter = counter;
    return data;
}
MetaData OpenWindowMetaData(string_view type, string_view place, int counter) {
    return WindowMetaData(Event::OpenWindowMeta, type, "open", place, counter);
}
MetaData CloseWindowMetaData(string_view type, string_view place, int counter) {
    return WindowMetaData(Event::CloseWindowMeta, type, "close", place, counter);
}
// A separate event from OpenWindowMetaData: the status is "open_window", and neither place nor
// counter is set.
MetaData WindowOpenMetaData(string_view type) { return MetaData(Event::WindowOpenMeta, type, "open_window"); }

// The item id becomes part of the type, so id 3 gives "daily_3".
MetaData DailyBonusMetaData(int libItemId, string_view status, string_view place, int step) {
    MetaData data(Event::DailyBonus, "daily_" + Base::ToText(libItemId), status);
    data.At(place).step = static_cast<std::uint32_t>(step);
    return data;
}

// Both ids are narrowed to 16 signed bits, so they must not exceed 32767. The texts are copied,
// and the action need not outlive the call.
MetaData DecorPanelMeta(const DecorPanelAction& action) {
    MetaData data(Event::DecorPanel, action.type);
    data.At(GamePlaceTag::DecorPanel);
    data.building_name = action.buildingName;
    data.decor_id = static_cast<std::int16_t>(action.decorId);
    data.decor_name = action.decorName;
    data.decor_skin_id = static_cast<std::int16_t>(action.decorSkinId);
    data.decor_skin_type = action.skinType;
    data.decor_skin_name = action.skinName;
    return data;
}

MetaData DressingMetaData(const DressingEvent& event) {
    const std::string place(NameOf(event.dressing));
    // Indexed by the value of EDressingAction, so the entries must keep its order. The first two
    // depend on the dressing: Tap, which is 1, gives "makeup_tap" for makeup, while SkinBuyCoin,
    // which is 3, gives "skin_buy_coin" for both.
    const std::string types[] = {place + "_place", place + "_tap", "skin_buy_real", "skin_buy_coin", "skin_buy_ads"};
    MetaData data(Event::Wardrobe, types[static_cast<std::size_t>(event.action)], event.status);
    data.At(place);
    // The body part goes into either the wardrobe pair or the makeup pair of name and id. The
    // other pair stays empty and 0.
    const bool isWardrobe = event.dressing == EDressing::Wardrobe;
    (isWardrobe ? data.npc_wardrobe_name : data.npc_makeup_name) = event.bodyPartName;
    (isWardrobe ? data.npc_wardrobe_id : data.npc_makeup_id) = static_cast<std::uint16_t>(event.bodyPartId);
    data.npc_id = static_cast<std::uint16_t>(event.npcId);
    data.npc_name = event.npcName;
    data.npc_skin_id = static_cast<std::uint16_t>(event.skinId);
    data.npc_skin_type = event.skinType;
    data.npc_skin_name = event.skinName;
    return data;
}

// The place tells which dressing was opened, the status whether the player or the game opened it.
MetaData DressingOpenMetaData(EDressing dressing, bool isManual, int npcId, string_view npcName) {
    MetaData data(Event::WardrobeOpen, "open_window", isManual ? "manual" : "auto");
    data.At(NameOf(dressing)).npc_name = npcName;
    data.npc_id = static_cast<std::uint16_t>(npcId);
    return data;
}

// Trade knows only the id of the pack, so its type is set at the end of the chain.
MetaData DropChangedMetaData(string_view place, string_view type, const Drops& drops, int bankId, int bankIdType) {
    MetaData data(Event::DropChangedMeta, type);
    data.Trade(bankId, &drops).At(place).bank_id_type = static_cast<std::int16_t>(bankIdType);
    return data;
}

// Trade is called without drops and leaves the balances alone, so hard_update holds just
// hardChange, sign included: -50 is stored as -50.
MetaData DropChangedMetaData(string_view place, string_view type, int npcId, int npcSkinId, int bankId,
                             int hardChange) {
    MetaData data(Event::DropChangedMeta, type);
    data.Trade(bankId).At(place).hard_update = hardChange;
    data.npc_id = static_cast<std::uint16_t>(npcId);
    data.npc_skin_id = static_cast<std::uint16_t>(npcSkinId);
    return data;
}

MetaData EnterBankMeta(string_view place) {
    MetaData data(Event::EnterBank, "enter_bank");
    data.At(place);
    return data;
}

MetaData ExploreBankMeta(string_view status, int bankId) {
    MetaData data(Event::ExploreBank, "bank_explore", status);
    data.Trade(bankId);
    return data;
}

MetaData EnterLocationMeta(string_view status) {
    MetaData data(Event::EnterLocation, "enter_location", status);
    data.At(GamePlaceTag::MainLocation);
    return data;
}

// Trade(0) is called for the sake of activation; the pack stays 0.
MetaData HomeClickMeta(string_view place) {
    MetaData data(Event::HomeClick, "home");
    data.Trade(0).At(place);
    return data;
}

MetaData GameStartMeta(string_view status) { return MetaData(Event::GameStart, "game_start", status); }
MetaData StartStepMetaData(string_view type, string_view status) { return MetaData(Event::StartStep, type, status); }

MetaData StartCutsceneMetaData(int id, string_view timelineName) {
    MetaData data(Event::StartCutsceneMeta, "cutscene", "start");
    data.scene_id = static_cast<std::uint32_t>(id);
    data.timeline_name = timelineName;
    return data;
}

// The times are cut, not rounded: 12.9 becomes 12. Neither may be -1 or less, because such a float
// has no defined conversion to an unsigned type.
MetaData FinishCutsceneMetaData(bool isSkipped, int id, string_view timelineName, float duration, float firstTap,
                                int tapCount) {
    MetaData data(Event::FinishCutsceneMeta, "cutscene", isSkipped ? "skipped" : "complete");
    data.scene_id = static_cast<std::uint32_t>(id);
    data.timeline_name = timelineName;
    data.scene_duration = static_cast<std::uint32_t>(duration);
    data.scene_first_tap = static_cast<std::uint32_t>(firstTap);
    data.tap_count = static_cast<std::uint32_t>(tapCount);
    return data;
}

MetaData SyncProgressMetaData(bool isLocalChosen) {
    return MetaData(Event::SyncProgressMeta, "progress", isLocalChosen ? "set_local" : "set_remote");
}

MetaData IDFAWindowMetaData(string_view status) { return MetaData(Event::IDFAWindowMeta, "idfa_window", status); }

// The window id travels in counter, as the record has no field of its own for it.
MetaData IDFAWindowOurMetaData(string_view status, int windowId) {
    MetaData data(Event::IDFAOurWindowMeta, "idfa_window_our", status);
    data.counter = windowId;
    return data;
}

MetaData LanguageSwitchMetaData(string_view status) {
    return MetaData(Event::LanguageSwitchData, "language_switch", status);
}
MetaData MegaBoostMetaData(string_view status) { return MetaData(Event::MegaBoostEventData, "mega_boost", status); }

// The amount is negated to become a change of the balance: 30 spent gives hard_update -30.
MetaData MysteryCaseMetaData(string_view status, int hardSpent, int step, string_view type, string_view place) {
    MetaData data(Event::MysteryCaseEventData, type, status);
    data.At(place).hard_update = -hardSpent;
    data.step = static_cast<std::uint32_t>(step);
    return data;
}

// The type of the offer shares bank_id_type with the type of a pack.
MetaData OfferActivityMeta(string_view place, string_view type, int offerType, int bankId, string_view status) {
    MetaData data(Event::OfferActivityMeta, type, status);
    data.Trade(bankId).At(place).bank_id_type = static_cast<std::int16_t>(offerType);
    return data;
}

MetaData PiggyBankMeta(int checkPoint) {
    MetaData data(Event::PiggyBank, "piggy_bank");
    data.At("check_point").step = static_cast<std::uint32_t>(checkPoint);
    return data;
}

MetaData RateAppWindowMetaData(int targetStep, int counter) {
    MetaData data(Event::RateAppWindowMeta, "rate_window", "rate");
    data.step = static_cast<std::uint32_t>(targetStep);
    data.counter = counter;
    return data;
}

MetaData StartRunnerMeta() { return MetaData(Event::StartRunner, "runner", "start"); }
MetaData SkipRunnerMeta() { return MetaData(Event::SkipRunner, "runner", "skip"); }

// The run borrows general fields: the score goes to soft_update, the negative arches to counter
// and the obstacles to step. For this event soft_update is therefore a score and not the result of
// Trade.
MetaData CompleteRunnerMeta(int score, int negativeArches, int obstacles) {
    MetaData data(Event::CompleteRunner, "runner", "complete");
    data.soft_update = score;
    data.counter = negativeArches;
    data.step = static_cast<std::uint32_t>(obstacles);
    return data;
}

MetaData StartEventMetaData(string_view type) { return MetaData(Event::StartEvent, type, "event_start"); }

MetaData StickerAlbumMetaData(EStickerStatus status, EStickerSource source, int claimed, int unclaimed) {
    // Indexed by EStickerStatus, whose names differ from the texts: Get is written as "claim" and
    // Claim as "paste".
    static constexpr const char* STATUSES[] = {"event_start", "claim", "paste"};
    static constexpr const char* SOURCES[] = {"level", "ads", "free"};
    MetaData data(Event::StickerAlbumEventData, "sticker_collection", STATUSES[static_cast<std::size_t>(status)]);
    // The source is told for Get alone; otherwise place stays empty and the source is not read.
    if (status == EStickerStatus::Get) data.At(SOURCES[static_cast<std::size_t>(source)]);
    // For Get the step is the sum: 3 claimed and 2 unclaimed give 5. For Claim the same numbers
    // give 3, and Start leaves the step at 0.
    if (status != EStickerStatus::Start)
        data.step = static_cast<std::uint32_t>(claimed + (status == EStickerStatus::Get ? unclaimed : 0));
    return data;
}

// Both amounts are stored as given, without the change of sign made in MysteryCaseMetaData.
MetaData GachaMeta(string_view status, int hardPrice, int gachaCurrency) {
    MetaData data(Event::GACHA_EVENT, "gacha_event", status);
    data.hard_update = hardPrice;
    data.gacha_event_currency_update = gachaCurrency;
    return data;
}

// The price goes to the gacha currency, a field Trade does not write, so price and drops stand
// side by side in one record.
MetaData GachaBoughtMetaData(const Drops& drops, bool isSingle, int price) {
    MetaData data(Event::GACHA_BOUGHT, "gacha_event", isSingle ? "gacha_open_x1" : "gacha_open_x10");
    data.Trade(0, &drops).gacha_event_currency_update = price;
    return data;
}

MetaData TownMeta() { return MetaData(Event::Town, "town"); }

MetaData TownClickMeta(string_view type, string_view status, int step) {
    MetaData data(Event::TownClick, type, status);
    data.step = static_cast<std::uint32_t>(step);
    return data;
}

} // namespace Quillmont::Game::Records
