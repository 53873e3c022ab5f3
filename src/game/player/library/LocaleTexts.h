#pragma once
#include <string_view>

namespace Quillmont::Game {

/// Every text that the game can ask for, in the order of the document: a place, then the texts there.
inline constexpr std::string_view LOCALE_TEXTS[] = {
    // clang-format off
    "windows.internetAlert: title subtitle downloadBtn",
    "windows.lastLevel: title subtitle noDecorSubtitle okBtn okNoTransitionBtn",
    "windows.lastQuest: title subtitle okBtn",
    "windows.languageSettings: title description",
    "windows.mainSettings: title signInButton signOutButton languageButton helpButton advancedButton "
        "editAvatarButton defaultName hasSignInDescription withoutSignInDescription version userID soundSetting "
        "musicSetting notificationsSetting advancedTitle deleteAccountButton personalDataButton",
    "windows.lives: title enoughTitle unlimitedTitle enoughDescription unlimitedDescription timerDescription "
        "unlimitedTimerDescription playButton buyButton advInfo advCount moreLivesTitle moreLivesDescription "
        "bpDescription",
    "windows.rate: title description longDescription likeBtnText dislikeBtnText yesBtnText noBtnText likeText",
    "windows.rate.support: title description contactUsBtn notNowBtn mailPrefix",
    "windows.rate.reward: title description pickUpButton",
    "windows.rateWithDrop: description",
    "windows.rateUsThx: title description closeBtn",
    "windows.rateUsInGameReview: title description sendBtn placeHolder",
    "windows.startLevel: title description startButton middleDifficulty hardDifficulty advButton "
        "doubleJetDescription unlimitedBoostHint bonusLabel multiplierLabel",
    "windows.restartLevel: title description boosts playButton middleDifficulty hardDifficulty",
    "windows.bank: title mostPopular bestPrice expandTitle sale watchAdsInfo watchAdsButton sets dailyTitle dailyBtn",
    "windows.quest: questBtn jumpInBtn completeBtn allDoneTitle allDoneDescription prizeTitle advDescription",
    "windows.quest.travel.notAvailable: title description cancel",
    "windows.skipQuest: title description cancel confirm",
    "windows.dialog: chooseAnswer skipBtn",
    "windows.notEnoughKeys: title description_1 description_2 description_3 playButton",
    "windows.quit: title description cancel confirm",
    "windows.outOfTurns: watchBtn description3 lastLife lastTicket ticketLoss loseEntityDescription "
        "loseEntityStreak1 loseEntityStreak2 loseEntityStreak3 loseEntityTickets title buyBtn watchAdsButton "
        "description1 description2 battlePassDescription battlePassGoldPass battlePassRewards battlePassActivateBtn",
    "windows.outOfTurns.confirmWindow: title question cancel apply",
    "windows.levelQuit: title continueBtn quitBtn description infinityDescription",
    "windows.newBoost: takeBtn",
    "windows.signInReward: title description okBtn",
    "windows.signInError: title description okBtn",
    "windows.assetsUpdate: title description completeDescription errorDescription startBtn pauseBtn playBtn "
        "repeatBtn",
    "windows.reward: buyBtn pickUpWithBonusBtn",
    "windows.dailyBonus: title takeBtn advBtn advDescription currentDay day nextDayDescription",
    "windows.specialOffer: title description cancel",
    "windows.afkSpecialOffer: title watchAdsButton",
    "windows.withImageSpecialOffer: title",
    "windows.simpleSpecialOffer: title buyButton",
    "windows.tripleSpecialOffer: description buyButton",
    "windows.doubleSpecialOfferWithSkin: title labelText",
    "windows.doggyBank: title description fullDescription buyBtn full",
    "windows.restorePurchase: title description takeBtn",
    "windows.pendingBattlePassDrops: title description",
    "windows.bank_canceled: header text button",
    "windows.boostHint: title description button",
    "windows.noAds: title description okBtn",
    "windows.privacyPolicy: description privacyButtonLabel acceptLabel cancelLabel",
    "windows.buyTurns: moreOffers",
    "windows.decorDisabledAds: title description cancel bubbleText adLoadingDescription",
    "windows.npcSkins: tabInfo tabSkins buttonApply buttonAd buttonLock textLock textEvent lockHint noNetwork",
    "windows.notesPermissionWindow: title description okBtn laterBtn",
    "windows.sessionErrorWindow: title description okBtn",
    "windows.versionControl: title description selectBtn date",
    "windows.versionAlert: title confirmLabel okLabel cancelBtn confirmBtn",
    "windows.appVersion: title description okBtn",
    "windows.libraryUpdate: title description okBtn cancelBtn",
    "windows.libraryError: title description tryLater retry support",
    "windows.diskFull: title description okBtn",
    "windows.mail: title noLettersDescription",
    "windows.rewardGroup: getFreeCoins fbGroupDescription news",
    "windows.signIn: title description appleBtn fbBtn",
    "windows.askIDFA: title1 title2 description1 description2 okBtn1 okBtn2 rewardRefuse rewardAccept",
    "windows.fatalErrorWindow: title description descriptionWithoutError okBtn",
    "windows.subscriptionOffer: title notBoughtDescription notBoughtDescriptionDiscount boughtDescriptionHeader "
        "boughtDescriptionSmall boughtDescriptionTimeLeft getButton",
    "windows.webInternetAlert: title subtitle okBtn retryBtn",
    "windows.boostBuy: buyBtn",
    "windows.battlePassBuy: title description livesDecription contentLabel goldTicket",
    "windows.avatarWindow: title saveButton nicknamePlaceholder",
    "windows.avatarNicknameWindow: title setButton",
    "windows.chaptersEnd: title description cancel",
    "windows.battlepass: itemTakeButton freeTabLabel goldTabLabel activationButton moreRewards "
        "eventFinishedButtonText activationButtonDescription takeBigPrizeBtn takeBigPrizeBtnDescription "
        "keepPlayingForBigPrize decorsPreviewTitle lockAndNotBuyedItemHelpLabel lockItemHelpLabel "
        "freeLineAdvDescription goldLineAdvDescription allDecorsPreview headerText",
    "windows.battlepass.bigPrize: title canTakepDescription needPayDescription notEnougthTicketsDescription "
        "notComleteAllStagesDescription",
    "windows.npcSkinConversion: adsBtn adsDescription",
    "windows.mysteryCase: takeDropBtn firstDescription secondDescription thirdDescription bigPrize freePlay paidPlay "
        "title freeAttempTimerDescription",
    "windows.mysteryCaseBadBox: title description buyBtn adsBtn freeAttemp",
    "windows.mysteryCaseQuit: quitTitle takeTitle quitDescription takeDescription playBtn quitBtn takeBtn",
    "windows.webGLSaveData: title description",
    "windows.webGLAlert: title description button",
    "windows.battlePassExtension: title buyBtn goldenPass timeItemTitle days ticketsItemTitle "
        "ticketsItemDescription1 ticketsItemDescription2 sale",
    "windows.stickerAlbum: pagePrize collectedEverything getMainPrize newSticker dragToStick getNewSticker watchAd",
    "windows.battlepassEvent: description onePreviewItemLabel allPreviewItemsLabel buyItemLabel",
    "windows.multiplierBuy: withMultiplierDescription withoutMultiplierDescription title buyedLabel",
    "windows.megaBoost: playBtn",
    "windows.boostsSpecialOffer: title",
    "windows.doubleBattlePass: title descriptionDecor descriptionRewards",
    "windows.deleteAccount: title description confirm cancel mailPrefix",
    "windows.coinsForBeginners: title beforeCardTitle afterCardTitle",
    "windows.runnerClose: title description exitBtn playBtn",
    "windows.runnerStart: title playBtn",
    "windows.gacha: title open remaining sale probabilities finishDescription finishClose skip get",
    "windows.gachaProbabilities: title avatarLabel nonAvatarLabel avatarChance nonAvatarChance description",
    "windows.gachaTimeEnd: title playBtn description",
    "windows.gachaBuyCurrency: title buyBtn description",
    "windows.cascade: title freeBtn",
    "panels.lives: full",
    "panels.map: places home",
    "panels.levelInfo: title moves",
    "panels.questReminder: title",
    "panels.factReminder: title",
    "panels.decorReminder: description futureDescription",
    "panels.decorPanel: simpleText buyFor advText advDescription advLoading",
    "panels.friendsFeedPanel: invite notification addFriend okInvite okGift",
    "panels.skins: apply watchAds",
    "panels.moneyBox: fullLabel",
    "panels.battlePassReminder: description",
    "panels.quest: reminder",
    "panels.stickerReminder: winAndGetSticker",
    "panels.megaBoostPanel: watchAds",
    "panels.winStreak: lockDescription level loseDescription",
    "panels.gachaLevelWin: title",
    "overlays: cutsceneHider fewhoursearlier tobecontinued stillsometimelater andstill",
    "overlays.metaTutorial: beatLevels completeTasks makeupDressupRenovate",
    "overlays.lockBoost: title description",
    "overlays.welcome: playBtn fbBtn saveTitle",
    "overlays.allGoalsComplete: title reward",
    "overlays.levelWin: title",
    "overlays.levelDoneAd: description buttonAd",
    "overlays.boostDrop: title",
    "overlays.loader: title",
    "overlays.tap: tapSkip tapContinue",
    "overlays.reward: tapToOpen",
    "overlays.chapterComplete: title adminTitle",
    "overlays.moneyBoxInfo: title description step1 step2 step3 levelComplete",
    "overlays.battlePassInfo: title description step1 step2 step3 goladPass goladPassDescription",
    "overlays.moneyBoxLevel: take",
    "overlays.lvlBoosterTip.hammer: title description",
    "overlays.lvlBoosterTip.sledgehammer: title description",
    "overlays.lvlBoosterTip.glove: title description",
    "overlays.decorReward: titleDecor titleSkin titleDecorSkin unlockOn unlockInFuture",
    "overlays.mysteryCaseReward: withGrandPrizeTitle withoutGrandPrizeTitle",
    "overlays.mysteryCaseInfo: title step1 step2 step3",
    "overlays.battlePassChestReward: title",
    "overlays.collectionInfo: getReward",
    "overlays.stickerGive: title",
    "overlays.stickerAlbumInfo: title login play getPrize",
    "overlays.battlePassEventInfo: title step1 step2 step3 step4",
    "overlays.megaBoostInfo: title step1 step2 step3 tutorialBubble megaBoostFullBubbleDescription",
    "overlays.hubTutorial: title subtitle completeLevels getRewards purchase clickToPlay",
    "overlays.winStreak: title description step1 step2",
    "overlays.gachaInfo: title step1 step2 step3 playLevel",
    "overlays.dailyInfo: title step1 step2 step3",
    "overlays.piggyBankInfo: title description step1 step2 levelComplete",
    "popup: reshuffle nomoves noMovesForMegaBoost",
    "tutorial: tapToSkip",
    "shared: sale",
    "shared.time: seconds minutes hours days",
    "shared.buttons: advButton",
    // clang-format on
};

/// Where a text stands, such as "windows.lives.title". One that does not exist does not compile.
class LocaleText {
public:
    consteval LocaleText(const char* place) : _place(place) {
        if (!Exists(_place)) throw "there is no text of this name: add it to LOCALE_TEXTS";
    }
    constexpr std::string_view Place() const { return _place; }

    static constexpr bool Exists(std::string_view place) {
        const std::size_t dot = place.rfind('.');
        if (dot == std::string_view::npos || dot + 1 == place.size()) return false;
        const std::string_view group = place.substr(0, dot), name = place.substr(dot + 1);
        for (std::string_view line : LOCALE_TEXTS)
            if (line.starts_with(group) && line[group.size()] == ':')
                return HasWord(line.substr(group.size() + 1), name);
        return false;
    }

private:
    static constexpr bool HasWord(std::string_view words, std::string_view name) {
        for (std::size_t at = words.find(name); at != std::string_view::npos; at = words.find(name, at + 1))
            if (words[at - 1] == ' ' && (at + name.size() == words.size() || words[at + name.size()] == ' '))
                return true;
        return false;
    }
    std::string_view _place;
};

} // namespace Quillmont::Game
