/*
 * Creates one object of each library that the game uses and hands them over as a list of owning
 * base pointers. A new library has to be added to CreateLibraries, or this list will not hold it.
 */
#include "game/player/library/LibraryList.h"
#include "game/player/library/LibrariesData.h"

namespace Quillmont::Game {
namespace {

template<class... TLibraries>
auto Create() {
    // Filled by push_back, since a braced list would have to copy the unique_ptrs, which cannot be
    // copied. The comma fold runs from left to right, so the vector keeps the order of the
    // template arguments.
    std::vector<std::unique_ptr<Core::BaseLibrary>> libraries;
    (libraries.push_back(std::make_unique<TLibraries>()), ...);
    return libraries;
}

} // namespace

LibraryList::Libraries LibraryList::CreateLibraries() {
    return Create<AdvTargetingLibrary, AvatarsLibrary, BankLibrary, BankTypeLibrary, BattlePassLibrary, BoostLibrary,
                  BotNamesLibrary, BotsLibrary, Core::BundleLibrary, ControlLibrary, CurrencyLibrary, DailyLibrary,
                  DecorLibrary, DecorSkinLibrary, DecorTypeLibrary, DialogLibrary, EventLevelLibrary, EventLibrary,
                  FakeMailLibrary, HideBoxPathLibrary, LevelHardnessLibrary, LevelLibrary, LocaleLibrary,
                  LocationLibrary, MarketLibrary, NotificationLibrary, NpcBodyPartLibrary, NpcLibrary, NpcSkinLibrary,
                  PlatformActionLibrary, QuestLibrary, QuestChapterLibrary, QuestDropLibrary, QuestRangeLibrary,
                  RateUsWindowLibrary, RewardLibrary, RoomLibrary, StickerLibrary, TutorialStepLibrary,
                  BankTypeGroupLibrary>();
}

} // namespace Quillmont::Game
