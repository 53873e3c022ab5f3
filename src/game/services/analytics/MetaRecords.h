/*
 * Declares the record for events outside the levels and the functions that make it. A caller hands
 * over plain values, or a small argument struct where there are many, and gets a finished MetaData
 * by value, usable wherever a GameEventData is taken by reference. Several fields serve different
 * events in different ways, so a value can be read only together with the event name. Some of the
 * enums are used as indexes into tables of texts, which ties their numeric values to those tables.
 */
#pragma once
#include "game/player/economy/Drops.h"
#include "game/services/analytics/GameEventData.h"

/// What happens outside the levels. Each function makes the record of one event.
namespace Quillmont::Game::Records {

/// One wide record for all of them; each event fills the few fields that concern it.
struct MetaData : GameEventData {
    // Gives the base "meta" for each record of this type. The type and status are copied into
    // strings, so views of temporary text, such as a name joined with a suffix, may be passed for
    // them.
    explicit MetaData(std::string_view name, std::string_view type = {}, std::string_view status = {})
        : GameEventData(name, "meta"), type(type), status(status) {}

    std::string type, status;
    // The step is reused: a reward index, a checkpoint, a count of stickers or of obstacles. It is
    // unsigned and cast from int, so -1 would arrive as 4294967295.
    std::uint32_t step = 0, scene_id = 0;
    std::string timeline_name;
    std::uint32_t scene_duration = 0, scene_first_tap = 0, tap_count = 0; ///< seconds, and taps
    std::vector<std::uint32_t> progress_local, progress_remote;
    std::string place;
    // Signed, because these are changes and not balances, and a loss has to fit as well as a gain.
    int soft_update = 0, hard_update = 0, event_token_update = 0;
    int boost_spinner_update = 0, boost_rocket_bomb_update = 0, boost_bee_update = 0, boost_hammer_update = 0,
        boost_maul_update = 0, boost_glove_update = 0;
    // Skin ids, one entry for each item in the drops, repeats included.
    std::vector<int> decor_skin_update, wardrobe_skin_update;
    // The last one counts turns, not items that give extra moves.
    int life_update = 0, life_time_update = 0, turn_update = 0;
    int boost_spinner_time_update = 0, boost_rocket_bomb_time_update = 0, boost_bee_time_update = 0; ///< minutes
    std::uint8_t activation = 0; ///< beyond the 14th level
    // Depends on the event: the counter of a window, the id of a window or the negative arches of
    // a run.
    int counter = 0;
    // Builders without a pack pass 0 or leave the default, so 0 reads as no pack.
    std::int16_t bank_id = 0, bank_id_type = 0;
    std::string building_name, decor_name, decor_skin_type, decor_skin_name;
    std::int16_t decor_id = 0, decor_skin_id = 0;
    // The npc, body part and skin ids are cast from int to 16 unsigned bits, so they must lie
    // between 0 and 65535.
    std::uint16_t npc_id = 0;
    std::string npc_name, npc_wardrobe_name;
    std::uint16_t npc_wardrobe_id = 0;
    std::string npc_makeup_name;
    std::uint16_t npc_makeup_id = 0, npc_skin_id = 0;
    std::string npc_skin_type, npc_skin_name;
    int gacha_event_currency_update = 0;

    /// For records of trade: what came, for which pack of the bank.
    MetaData& Trade(int bankId, const Drops* drops = nullptr);
    // The comma assigns the place first and then yields the record, which lets a call end in
    // another field, as in data.At(tag).step = 3.
    MetaData& At(std::string_view tag) { return place = tag, *this; }

protected:
    void OwnFields(Base::JsonFields& f) override;
};

// Starts at 1 and is compared, not used as an index. A further kind would be named like Short
// until it gets a name of its own.
enum class EPassKind { Regular = 1, Short = 2 };
enum class EDressing { Wardrobe = 0, Makeup = 1 };
// The values are indexes into the types in DressingMetaData, so a new action needs a text at the
// same position there.
enum class EDressingAction { Place = 0, Tap = 1, SkinBuyReal = 2, SkinBuyCoin = 3, SkinBuyAds = 4 };
// The values are indexes into the status texts of StickerAlbumMetaData and also decide there
// whether place and step are filled.
enum class EStickerStatus { Start = 0, Get = 1, Claim = 2 };
// Indexes the source texts in StickerAlbumMetaData, so the order here and there must agree.
enum class EStickerSource { Level = 0, Ads = 1, Free = 2 };

MetaData BattlePassBoughtItemMetaData(EPassKind pass, const Drops& drops, std::string_view status, int index,
                                      int bankId);
MetaData BattlePassGrandPrizeMetaData(EPassKind pass, const Drops& drops, std::string_view status, int bankId);
MetaData BattlePassHintMetaData(EPassKind pass, int bankId);
MetaData BattlePassDecorsPreviewMetaData(EPassKind pass, int bankId);
MetaData BuyDecorInBattlePassEventMetaData(int tokens, const Drops& drops);
MetaData CheckInMeta(bool isApple, std::string_view status, const Drops& drops);
MetaData ClickStartMetaData();
MetaData OpenWindowMetaData(std::string_view type, std::string_view place, int counter);
MetaData CloseWindowMetaData(std::string_view type, std::string_view place, int counter);
MetaData WindowOpenMetaData(std::string_view type);
MetaData DailyBonusMetaData(int libItemId, std::string_view status, std::string_view place, int step);

struct DecorPanelAction {
    std::string type, buildingName;
    int decorId = 0;
    std::string decorName;
    int decorSkinId = 0;
    std::string skinType, skinName;
};
MetaData DecorPanelMeta(const DecorPanelAction& action);

// The dressing decides whether the body part is written to the wardrobe or the makeup fields, so
// it has to be set for makeup; the default is the wardrobe.
struct DressingEvent {
    EDressing dressing = EDressing::Wardrobe;
    EDressingAction action = EDressingAction::Tap;
    int npcId = 0;
    std::string npcName, bodyPartName;
    int bodyPartId = 0, skinId = 0;
    std::string skinType, skinName, status;
};
MetaData DressingMetaData(const DressingEvent& event);
MetaData DressingOpenMetaData(EDressing dressing, bool isManual, int npcId, std::string_view npcName);

/// Something was earned, bought or spent. `bankIdType` is the type of the pack.
MetaData DropChangedMetaData(std::string_view place, std::string_view type, const Drops& drops, int bankId = 0,
                             int bankIdType = 0);
/// For a skin: what it cost.
MetaData DropChangedMetaData(std::string_view place, std::string_view type, int npcId, int npcSkinId, int bankId,
                             int hardChange);

MetaData EnterBankMeta(std::string_view place);
MetaData ExploreBankMeta(std::string_view status, int bankId);
MetaData EnterLocationMeta(std::string_view status);
MetaData HomeClickMeta(std::string_view place);
MetaData GameStartMeta(std::string_view status);
MetaData StartStepMetaData(std::string_view type, std::string_view status);
MetaData StartCutsceneMetaData(int id, std::string_view timelineName);
MetaData FinishCutsceneMetaData(bool isSkipped, int id, std::string_view timelineName, float duration, float firstTap,
                                int tapCount);
MetaData SyncProgressMetaData(bool isLocalChosen);
MetaData IDFAWindowMetaData(std::string_view status);
MetaData IDFAWindowOurMetaData(std::string_view status, int windowId);
MetaData LanguageSwitchMetaData(std::string_view status);
MetaData MegaBoostMetaData(std::string_view status);
MetaData MysteryCaseMetaData(std::string_view status, int hardSpent, int step, std::string_view type,
                             std::string_view place);
MetaData OfferActivityMeta(std::string_view place, std::string_view type, int offerType, int bankId,
                           std::string_view status = {});
MetaData PiggyBankMeta(int checkPoint);
MetaData RateAppWindowMetaData(int targetStep, int counter);
MetaData StartRunnerMeta();
MetaData SkipRunnerMeta();
MetaData CompleteRunnerMeta(int score, int negativeArches, int obstacles);
MetaData StartEventMetaData(std::string_view type);
// The source and unclaimed count only when the status is Get.
MetaData StickerAlbumMetaData(EStickerStatus status, EStickerSource source, int claimed, int unclaimed);
MetaData GachaMeta(std::string_view status, int hardPrice, int gachaCurrency);
MetaData GachaBoughtMetaData(const Drops& drops, bool isSingle, int price);
MetaData TownMeta();
MetaData TownClickMeta(std::string_view type, std::string_view status, int step);

} // namespace Quillmont::Game::Records
