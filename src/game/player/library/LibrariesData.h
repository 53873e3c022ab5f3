#pragma once
#include "game/player/library/AdvTargetingLibrary.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/BattlePassLibrary.h"
#include "game/player/library/BotLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/DialogLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/EventLibraries.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/library/TutorialLibrary.h"

namespace Quillmont::Game {

/// All that the game offers, in one language: what the server sends and the device keeps. `LibraryList` makes libraries
/// of it.
class LibrariesData final : public Core::BaseLibrariesData {
public:
    LibrariesData();
    /// None for a text that is no whole document.
    static std::shared_ptr<LibrariesData> TryParse(std::string_view text);

    List<AdvTargetingLibItem> advTargeting;
    List<BankLibItem> bank;
    List<BankTypeLibItem> bankType;
    List<BattlePassLibItem> battlepass;
    List<BoostLibItem> boost;
    List<Core::BundleLibItem> bundle;
    Value<ControlLibData> control;
    List<CurrencyLibItem> currency;
    List<DailyLibItem> daily;
    List<DecorLibItem> decor;
    List<DecorSkinLibItem> decorSkins;
    List<DecorTypeLibItem> decorType;
    List<DialogLibItem> dialog;
    List<LevelLibItem> eventLevel;
    List<FakeMailLibItem> fakeMail;
    List<HideBoxPathLibItem> hideBoxPath;
    List<LevelLibItem> level;
    List<LevelHardnessLibItem> levelHardness;
    Value<LocaleLibData> locale;
    List<LocationLibItem> location;
    List<MarketLibItem> market;
    List<NotificationLibItem> notificationMobile;
    List<NpcBodyPartLibItem> npcBodyPart;
    List<NpcLibItem> npc;
    List<NpcSkinLibItem> npcSkins;
    List<PlatformActionLibItem> platformAction;
    List<QuestLibItem> quest;
    List<QuestChapterLibItem> questChapter;
    List<QuestDropLibItem> questDrop;
    List<QuestRangeLibItem> questRange;
    List<RateUsWindowLibItem> rateWindow;
    List<RewardLibItem> reward;
    List<RoomLibItem> room;
    List<BotsLibItem> bots;
    List<AvatarsLibItem> avatars;
    List<BotNamesLibItem> botNames;
    List<TutorialStepLibItem> tutorialStep;
    List<EventLibItem> event;
    List<StickerLibItem> stickers;
    List<BankTypeGroupLibItem> bankTypeGroup;

    int abId = 0;
    std::string overrideLibrary; ///< named in place of the version
    std::string abTrack;

    /// As the player comes to them; not part of the text, and settled when first asked for.
    std::vector<const QuestChapterLibItem*> chaptersByProgress;

    void Fields(Base::JsonFields& f);
};

} // namespace Quillmont::Game
