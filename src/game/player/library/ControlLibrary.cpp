/*
 * Binds the remotely changed settings to JSON keys and gives the rest of the game one way to reach
 * them. Control goes from the library's data to its client object, and from there to the nested
 * groups, each of which binds its own keys; a life limit thus sits at client.lives.max. The key
 * strings are the contract with the stored document, while member names matter only to C++ code.
 * Readers go through Client(), which has to be checked for null.
 */
#include "game/player/library/ControlLibrary.h"

namespace Quillmont::Game {

// All settings sit under this one key, so a setting placed beside "client" in the document is not
// picked up by the bindings here.
void ControlLibData::Fields(Base::JsonFields& f) { f("client", client); }

ControlLibrary::ControlLibrary() : BaseSingleDataLibrary("control") {}

// With max 5 and autoIncrementTime 1800, one life takes 30 minutes and five take 9000 seconds. The
// price is a list, so the document needs an array even for a single entry.
void ControlClient::LivesControls::Fields(Base::JsonFields& f) {
    f("max", max)("autoIncrementTime", autoIncrementTime)("price", price);
}
void ControlClient::HideableObjectConst::Fields(Base::JsonFields& f) {
    f("fadeInTime", fadeInTime)("fadeOutTime", fadeOutTime);
}
void ControlClient::CameraControls::Fields(Base::JsonFields& f) {
    f("zoomMin", zoomMin)("zoomMax", zoomMax)("zoomMaxScale", zoomMaxScale)("zoomInit", zoomInit);
    f("dampenFactor", dampenFactor);
}
// These keys are not the ones that MagicTimeBoostCost uses: here it is "bees" and a joint
// "fireworksAndBomb", there "bee" and "bomb". Copying a group from one to the other would lose
// values.
void ControlClient::BoostsMinLevel::Fields(Base::JsonFields& f) {
    f("glove", glove)("maul", maul)("hammer", hammer)("bees", bees)("fireworksAndBomb", fireworksAndBomb);
    f("spinner", spinner);
}
void ControlClient::MagicTimeBoostCost::Fields(Base::JsonFields& f) {
    f("bomb", bomb)("bee", bee)("rocket", rocket)("spinner", spinner);
}
void ControlClient::NotificationControls::Fields(Base::JsonFields& f) {
    f("lineDuration", lineDuration)("scheduleRange", scheduleRange);
}
// A general pair of strings that serves both languages and runnerLevelTriggers, so a change of its
// keys alters both lists.
void ControlClient::KeyValueControls::Fields(Base::JsonFields& f) { f("key", key)("value", value); }
void ControlClient::LivesForAds::Fields(Base::JsonFields& f) { f("trigger", trigger)("limit", limit); }
void ControlClient::RateUsControls::Fields(Base::JsonFields& f) {
    f("revoteSupported", revoteSupported)("interval", interval)("sessionInterval", sessionInterval);
    f("showsLimit", showsLimit);
}
void ControlClient::TutorialControls::Fields(Base::JsonFields& f) { f("timeout", timeout); }
void ControlClient::FacebookControls::Fields(Base::JsonFields& f) {
    f("setAutoLogAppEventsEnabled", setAutoLogAppEventsEnabled);
}
void ControlClient::EnableNotesPermission::Fields(Base::JsonFields& f) {
    f("maxPermissionsCount", maxPermissionsCount)("newPermissionCoolDown", newPermissionCoolDown);
}
void ControlClient::FriendsFeedPanel::Fields(Base::JsonFields& f) { f("hideOnLevels", hideOnLevels); }
// Despite its name, postboxLvl holds targeting rules and not a level number, unlike the two counts
// beside it.
void ControlClient::PostboxControls::Fields(Base::JsonFields& f) {
    f("postboxLimit", postboxLimit)("showCountInSession", showCountInSession)("postboxLvl", postboxLvl);
}
void ControlClient::AdConversion::Fields(Base::JsonFields& f) {
    f("platforms", platforms)("decorSkinCoef", decorSkinCoef)("npcSkinCoef", npcSkinCoef);
}
void ControlClient::RandomSpecialOfferReminder::Fields(Base::JsonFields& f) {
    f("showCountInSession", showCountInSession)("howOftenToShow", howOftenToShow);
    f("stateTransitionType", stateTransitionType);
}
void ControlClient::IDFA::Fields(Base::JsonFields& f) {
    f("rewardEnabled", rewardEnabled)("showLevel", showLevel)("noRewardWindowEnabled", noRewardWindowEnabled);
}
// Holds rules and a waiting time only. The ids for the networks are in admob, applovin and
// yandexmobile, which are siblings of this group under client and not parts of it.
void ControlClient::Ads::Fields(Base::JsonFields& f) {
    f("enabledTargeting", enabledTargeting)("secondaryMediatorTargeting", secondaryMediatorTargeting);
    f("loadAdFailedCooldown", loadAdFailedCooldown);
}
// The three network groups repeat the same key names without clashing, because each is bound
// inside its own object. ApplovinData has no testDevices key, so a list given there has no member
// to go to.
void ControlClient::AdmobData::Fields(Base::JsonFields& f) {
    f("adUnitIdRewarded", adUnitIdRewarded)("adUnitIdInterstitial", adUnitIdInterstitial);
    f("adUnitIdBanner", adUnitIdBanner)("testDevices", testDevices);
}
void ControlClient::ApplovinData::Fields(Base::JsonFields& f) {
    f("adUnitIdRewarded", adUnitIdRewarded)("adUnitIdInterstitial", adUnitIdInterstitial);
    f("adUnitIdBanner", adUnitIdBanner);
}
void ControlClient::YandexMobileData::Fields(Base::JsonFields& f) {
    f("adUnitIdRewarded", adUnitIdRewarded)("adUnitIdInterstitial", adUnitIdInterstitial);
    f("adUnitIdBanner", adUnitIdBanner)("testDevices", testDevices);
}
void ControlClient::LevelWinAdvReward::Fields(Base::JsonFields& f) {
    f("first", first)("second", second)("third", third);
}
void ControlClient::SyslogControls::Fields(Base::JsonFields& f) {
    f("appLogsLimit", appLogsLimit)("requestsLogsLimit", requestsLogsLimit);
}
void ControlClient::WinStreakData::Fields(Base::JsonFields& f) {
    f("minLevel", minLevel)("hasSoftFactor", hasSoftFactor)("enabled", enabled);
}
void ControlClient::BattlePass::Fields(Base::JsonFields& f) {
    f("levelTicketsCount", levelTicketsCount)("reduceTicketsOnLevelLose", reduceTicketsOnLevelLose);
}
// Wraps the rules in an object, so each element of turnsForAdsTargeting is written as
// {"targeting": ...} and not as bare rules.
void ControlClient::ArrayTargetings::Fields(Base::JsonFields& f) { f("targeting", targeting); }
void ControlClient::PiggyBank::Fields(Base::JsonFields& f) {
    f("firstCheckPoint", firstCheckPoint)("secondCheckPoint", secondCheckPoint)("lastCheckPoint", lastCheckPoint);
}

// A new setting needs both a member and an entry here; without the entry it keeps its initial
// value whatever the document says. The split into statements has no meaning, since they all add
// to the same object through f. Odd spellings such as "moneyBoxCrystallsForLevel" must stay,
// because a corrected key would no longer match existing documents.
void ControlClient::Fields(Base::JsonFields& f) {
    f("beginCameraMovementThreshold", beginCameraMovementThreshold)("decorDetectTime", decorDetectTime);
    // The move threshold is multiplied by 1000 and compared with a squared distance: 0.4 stands
    // for 400, which a way of 20 reaches, as 20 * 20 = 400. Doubling the value therefore does not
    // double the distance.
    f("decorActivationTime", decorActivationTime)("decorMoveThreshold", decorMoveThreshold);
    f("cutsceneRewindSpeed", cutsceneRewindSpeed)("magicTimeSkipLevel", magicTimeSkipLevel);
    f("initialDrops", initialDrops)("lives", lives)("hideableObjectConst", hideableObjectConst)("camera", camera);
    f("lastLevel", lastLevel)("lastChapter", lastChapter)("boostsMinLevel", boostsMinLevel)("fbReward", fbReward);
    // Both costs have the same type and the same four keys, and only the outer key tells turns
    // from coins.
    f("magicTimeBoostCostTurns", magicTimeBoostCostTurns)("magicTimeBoostCostCoins", magicTimeBoostCostCoins);
    f("netMarketRevenue", netMarketRevenue)("groupLink", groupLink)("groupFbId", groupFbId);
    f("notification", notification)("charAutoInteractionRange", charAutoInteractionRange)("languages", languages);
    f("failsForHint", failsForHint)("linksFromRateWindow", linksFromRateWindow);
    f("mobileAdsTestDevices", mobileAdsTestDevices)("chaptersInBuild", chaptersInBuild);
    f("privacyPolicyEnabled", privacyPolicyEnabled)("pauseLimit", pauseLimit);
    f("buyTurnsWindowEnabled", buyTurnsWindowEnabled)("maxJsonItemCountForSend", maxJsonItemCountForSend);
    f("skinPanelTargeting", skinPanelTargeting)("livesForAdsOnFail", livesForAdsOnFail);
    // Units differ from setting to setting: this sync time is in seconds, bundlesCacheExpiration
    // in days and m3SwapDuration in milliseconds. Check the member's unit before changing a value.
    f("kibanaSyncTime", kibanaSyncTime)("chaptersCountForReloading", chaptersCountForReloading);
    f("chaptersCountBeforeEnd", chaptersCountBeforeEnd)("bundlesCacheExpiration", bundlesCacheExpiration);
    f("bundlesManualDeleteEnabled", bundlesManualDeleteEnabled)("rateUs", rateUs)("tutorial", tutorial);
    f("seedVariations", seedVariations)("recommendedSeedsEnabled", recommendedSeedsEnabled)("facebook", facebook);
    f("dailyBonusWindowBundle", dailyBonusWindowBundle)("enableNotesPermission", enableNotesPermission);
    f("fbAuthorizeButtonsEnabled", fbAuthorizeButtonsEnabled)("forceReloadLimit", forceReloadLimit);
    f("levelsInBuild", levelsInBuild)("levelsCountForUpdate", levelsCountForUpdate);
    f("randomSpecialOfferReminder", randomSpecialOfferReminder)("delayOfCloseLevelAd", delayOfCloseLevelAd);
    f("friendsFeedPanel", friendsFeedPanel)("postbox", postbox)("autoSyncTime", autoSyncTime);
    f("pingSyncTime", pingSyncTime)("popupsEnabled", popupsEnabled)("questReminderIcoScale", questReminderIcoScale);
    f("okPrepareAdCooldown", okPrepareAdCooldown)("afActivationLevelEvent", afActivationLevelEvent)("idfa", idfa);
    f("m3BoardShakingEnabled", m3BoardShakingEnabled)("m3EnlargedTilesEnabled", m3EnlargedTilesEnabled);
    f("firstLevelAutoStart", firstLevelAutoStart)("adConversion", adConversion)("useAppQuit", useAppQuit);
    f("mapPanelTargeting", mapPanelTargeting)("retryLevelImporterLimit", retryLevelImporterLimit);
    f("m3SwapDuration", m3SwapDuration)("m3GravityMaxVel", m3GravityMaxVel)("m3GravityAcc", m3GravityAcc);
    f("m3JetFlightDurCoef1", m3JetFlightDurCoef1)("m3JetFlightDurCoef2", m3JetFlightDurCoef2);
    f("m3JetFlightMaxTotalDur1", m3JetFlightMaxTotalDur1)("m3JetFlightMaxTotalDur2", m3JetFlightMaxTotalDur2);
    f("m3JetFlightMinRadius", m3JetFlightMinRadius)("m3JetFlightMaxRadius", m3JetFlightMaxRadius);
    f("maxTimeDelta", maxTimeDelta)("maxSlotsOffer", maxSlotsOffer)("ads", ads)("admob", admob)("applovin", applovin);
    f("yandexmobile", yandexmobile)("starterVideoEnabled", starterVideoEnabled)("defaultDecorZoom", defaultDecorZoom);
    f("moneyBoxCrystallsForLevel", moneyBoxCrystallsForLevel);
    f("battlePassPurchasedEffects", battlePassPurchasedEffects);
    // These battlePass... keys lie directly under client. The object bound as "battlePass" further
    // down is separate and holds just the two ticket settings.
    f("battlePassPurchasedLifesCount", battlePassPurchasedLifesCount);
    f("battlePassOutOfTurnsTurnsAdd", battlePassOutOfTurnsTurnsAdd)("locationsEnabled", locationsEnabled);
    f("showMapQuestId", showMapQuestId)("levelWinAdvReward", levelWinAdvReward)("showVirality", showVirality);
    f("battlePassExtensionTime", battlePassExtensionTime);
    f("battlePassExtensionTicketsBonus", battlePassExtensionTicketsBonus)("autoPlayOnComplete", autoPlayOnComplete);
    f("antiAliasing", antiAliasing)("bpDecorEventMultiplier", bpDecorEventMultiplier);
    f("offersForAdsTargeting", offersForAdsTargeting)("isMagicTimeDropsEnabled", isMagicTimeDropsEnabled);
    f("syslog", syslog)("privacyButtonEnabled", privacyButtonEnabled)("showOffersOnStart", showOffersOnStart);
    f("skipVideoButtonEnabled", skipVideoButtonEnabled)("showFirstLocationOnStart", showFirstLocationOnStart);
    f("fpsLogTimeInterval", fpsLogTimeInterval)("hubEnabled", hubEnabled)("decorPanelTargeting", decorPanelTargeting);
    f("clusterZoom", clusterZoom)("enableAudio", enableAudio)("winStreak", winStreak)("battlePass", battlePass);
    // enableRunnerMetagame takes targeting rules, not true or false as the name suggests, unlike
    // enableAudio just above.
    f("enableRunnerMetagame", enableRunnerMetagame)("runnerLevelTriggers", runnerLevelTriggers);
    f("runnerCoinsPenalty", runnerCoinsPenalty)("gachaTimeEndWindowShowTime", gachaTimeEndWindowShowTime);
    f("consentTestDevices", consentTestDevices)("appsflyerLogLevels", appsflyerLogLevels);
    f("turnsForAdsTargeting", turnsForAdsTargeting)("piggyBank", piggyBank)("logCurrency", logCurrency);
    f("interstitialWinAltTargeting", interstitialWinAltTargeting);
}

// Two things can be absent, the library itself and its data, and either gives null; the order of
// the tests keeps Data() from being called on a null library. The result points into the library's
// data and is not a copy, so ask again when needed instead of keeping it beyond the life of that
// data.
const ControlClient* ControlLibrary::Client() {
    const ControlLibrary* library = TryGet();
    return library && library->Data() ? &library->Data()->client : nullptr;
}

} // namespace Quillmont::Game
