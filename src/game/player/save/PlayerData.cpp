/*
 * Gives the player record its start state, its JSON keys and its way of taking over another
 * record. CopyFrom first replaces everything with the source, then puts back what belongs to this
 * device, and at last lets five progress parts take in the source through their own CopyFrom. A
 * new member is therefore taken from the source unless it is put back there, and it needs a line
 * in Fields.
 */
#include "game/player/save/PlayerData.h"
#include "platform/device/Device.h"

namespace Quillmont::Game::Save {

bool ABTestData::SetData(int newId, const std::string& newLibver, const std::string& newTrack,
                         const std::string& newName) {
    // The exchange returns the old values, so one comparison covers all four fields: a second
    // SetMainMode in a row gives false. The new record is built before the old one is moved out,
    // so the arguments may refer to this record's own strings.
    const ABTestData old = std::exchange(*this, {newId, newLibver, newTrack, newName});
    return *this != old;
}

void ABTestData::Fields(Base::JsonFields& f) { f("id", id)("libver", libver)("track", track)("name", name); }

void PlayerData::LoadInitialState(int session) {
    // The members not named here are left alone, so a record already in use would keep its money
    // and levels.
    sessionId = session;
    adTestData.SetMainMode();
    // The default is true, so without this line a new player would count as having had the first
    // rewards.
    gotInitialData = false;
    quests.currentChapterOrder = 0;
    hubQuests.currentChapterOrder = 0;
}

void PlayerData::CopyFrom(const PlayerData& source) {
    // With itself as the source, the exchange would move the content out and then assign the
    // emptied record.
    if (&source == this) return;
    PlayerData old = std::exchange(*this, source);
    daysGone = old.daysGone;
    sessionId = old.sessionId;
    avatarData = std::move(old.avatarData);
    isStarterVideoWatched = old.isStarterVideoWatched;
    // A development build takes over the source's clock offset; elsewhere an offset of 0 here
    // stays 0 even if the source has 3600.
    if (!Platform::Device::IsDevelopmentBuild()) timeHack = old.timeHack;

    const auto copy = [](auto& part, auto& oldPart, const auto& sourcePart) {
        // The exchange has already put the source's part here. The old one goes back first, so
        // that its CopyFrom starts from this device's state.
        part = std::move(oldPart);
        part.CopyFrom(sourcePart);
    };
    copy(quests, old.quests, source.quests);
    copy(hubQuests, old.hubQuests, source.hubQuests);
    copy(levels, old.levels, source.levels);
    copy(dailyBonus, old.dailyBonus, source.dailyBonus);
    copy(winStreakData, old.winStreakData, source.winStreakData);
}

void PlayerData::Fields(Base::JsonFields& f) {
    f("gotInitialData", gotInitialData)("timeHack", timeHack)("fbRewardReceived", fbRewardReceived)("stamp", stamp);
    f("registerStamp", registerStamp)("lastTimeSeen", lastTimeSeen)("daysGone", daysGone)("sessionId", sessionId);
    f("cheater", cheater)("privacyAccept", privacyAccept)("quests", quests)("hubQuests", hubQuests)("lives", lives);
    f("levels", levels)("dailyBonus", dailyBonus)("moneyData", moneyData)("decorData", decorData);
    f("adTransactions", adTransactions)("npcData", npcData)("boostData", boostData)("tutorialData", tutorialData);
    f("avatarData", avatarData)("billing", billing)("specialOfferData", specialOfferData)("rewards", rewards);
    f("appRated", appRated)("type", type)("adTestData", adTestData)("adsData", adsData)("rateUsData", rateUsData);
    f("firebaseNotificationToken", firebaseNotificationToken);
    f("lastEnableNotesPermissionTime", lastEnableNotesPermissionTime)("notesPermissionCount", notesPermissionCount);
    // This key and PassedRunnerLevels begin with a capital, unlike their members.
    f("LevelRangeShowsData", levelRangeShowsData)("fakeMail", fakeMail)("okGiftData", okGiftData);
    f("afAdset", afAdset)("afCampaign", afCampaign)("afAttribution", afAttribution)("ref", ref);
    f("idfaRequested", idfaRequested)("isStarterVideoWatched", isStarterVideoWatched)("battlePass", battlePass);
    f("mysteryCaseEventItem", mysteryCaseEventItem)("collectionEventItem", collectionEventItem);
    f("stickerAlbumEventItem", stickerAlbumEventItem)("battlePassDecorEventItem", battlePassDecorEventItem);
    f("megaBoostEventItem", megaBoostEventItem)("gachaEventItem", gachaEventItem);
    f("cascadeEventItem", cascadeEventItem)("lastBattlePassId", lastBattlePassId)("winStreakData", winStreakData);
    f("PassedRunnerLevels", passedRunnerLevels);
}

} // namespace Quillmont::Game::Save
