#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/device/Screen.h"
#include "platform/draw/Sprite.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game {

using Text = std::string;
using Action = Base::Action<>;
using Picture = std::shared_ptr<const Platform::Sprite>;

namespace {

std::string Locale(std::string_view place) { return Ui::IUiGame::Get().Text("windows." + std::string(place)); }

struct Alert {
    Text title, description, okLabel;
    Action okClick;
    bool isClosable = false;
};

Ui::Window* Say(Alert alert, bool useQueue) {
    constexpr WindowEntry<Text, Text, Text, Action, Picture, bool, Action, bool> ENTRY{"AlertWindow"};
    return ENTRY(std::move(alert.title), std::move(alert.description), std::move(alert.okLabel),
                 std::move(alert.okClick), nullptr, alert.isClosable, nullptr, alert.isClosable, useQueue);
}

struct Question {
    Text title, description, cancelLabel, confirmLabel;
    Action cancelClick, confirmClick;
    bool closedByHiderClick = true, skipIsConfirm = false, isSwapButtonColors = false;
};

Ui::Window* Ask(Question question, bool useQueue) {
    constexpr WindowEntry<Text, Text, Text, Text, Action, Action, bool, bool, bool> ENTRY{"ConfirmWindow"};
    return ENTRY(std::move(question.title), std::move(question.description), std::move(question.cancelLabel),
                 std::move(question.confirmLabel), std::move(question.cancelClick), std::move(question.confirmClick),
                 question.closedByHiderClick, question.skipIsConfirm, question.isSwapButtonColors, useQueue);
}

bool IsOffer(BankType type, std::int32_t number) { return static_cast<std::int32_t>(type) == number; }

} // namespace

Ui::Window* GameWindowManager::OpenStartLevelWindow(const Text& from, const LevelLibItem* level, Action onClose,
                                                    bool debugMode, const Match3::Replay* replay, bool useQueue) {
    Core::Debug::Log("start level window opened from  " + from);
    return Entry<const LevelLibItem*, Action, bool, const Match3::Replay*>("StartLevelWindow")(
        level, std::move(onClose), debugMode, replay, useQueue);
}

Ui::Window* GameWindowManager::OpenRestartLevelWindow(Base::Action<const StartLevelEventData&> callback,
                                                      bool useQueue) {
    Ui::Window* window =
        Entry<Base::Action<const StartLevelEventData&>>("RestartLevelWindow")(std::move(callback), useQueue);
    GetGame().PlayLevelClip("replay");
    return window;
}

Ui::Window* GameWindowManager::OpenLastLevelWindow(Action callback, bool useQueue) {
    return Entry<Text, Text, Text, Text, Action>("LastLevelWindow")(
        Locale("lastLevel.title"), Locale("lastLevel.subtitle"), Locale("lastLevel.okBtn"),
        Locale("lastLevel.okNoTransitionBtn"), std::move(callback), useQueue);
}

Ui::Window* GameWindowManager::OpenChaptersEndAlert(Action callback, bool useQueue) {
    return Entry<Text, Text, Text, Text, Action>("LastLevelWindow")(
        Locale("chaptersEnd.title"), Locale("chaptersEnd.description"), Locale("lastLevel.okBtn"),
        Locale("lastLevel.okNoTransitionBtn"), std::move(callback), useQueue);
}

Ui::Window* GameWindowManager::OpenLevelSettingsWindow(bool useMegaboostSettingsIcon, bool useQueue) {
    return Entry<bool, Action>(Platform::Screen::IsPortrait() ? "LevelSettingsWindow" : "LevelSettingsWindowHor")(
        useMegaboostSettingsIcon, nullptr, useQueue);
}

Ui::Window* GameWindowManager::OpenBuyTurnsWindow(const BankLibItem* bankItem, Base::Action<const Drops&> onBuy,
                                                  bool useQueue) {
    if (Core::InternetChecker::IsConnectionAvailable())
        return Entry<const BankLibItem*, Base::Action<const Drops&>>("BuyTurnsWindow")(bankItem, std::move(onBuy),
                                                                                       useQueue);
    Core::Debug::LogWarning("Internet not available");
    OpenInternetAlertWindow(nullptr, useQueue);
    return nullptr;
}

Ui::Window* GameWindowManager::OpenRunnerCloseWindow(Action onConfirmed, Action onCanceled, bool useQueue) {
    return Ask({Locale("runnerClose.title"), Locale("runnerClose.description"), Locale("runnerClose.playBtn"),
                Locale("runnerClose.exitBtn"), std::move(onConfirmed), std::move(onCanceled), false},
               useQueue);
}

Ui::Window* GameWindowManager::OpenSkipQuestWindow(Action cancelClick, Action confirmClick, bool useQueue) {
    return Ask({Locale("skipQuest.title"), Locale("skipQuest.description"), Locale("skipQuest.cancel"),
                Locale("skipQuest.confirm"), std::move(cancelClick), std::move(confirmClick), true, true},
               useQueue);
}

Ui::Window* GameWindowManager::OpenQuitWindow(Action cancelClick, Action confirmClick, bool useQueue) {
    Ui::Window* window = Ask({Locale("quit.title"), Locale("quit.description"), Locale("quit.cancel"),
                              Locale("quit.confirm"), std::move(cancelClick), std::move(confirmClick)},
                             useQueue);
    GetGame().ToUpperLayer(window->Owner());
    return window;
}

Ui::Window* GameWindowManager::OpenBankWindow(const Text& bankPlaceTag, const Text& metaPlaceTag,
                                              bool fromRestartWindow, Base::Action<Ui::BaseWindow&> callBackIfNotOpen,
                                              bool useQueue) {
    if (Core::InternetChecker::IsConnectionAvailable())
        return Entry<Text, Text, bool>("BankWindow")(bankPlaceTag, metaPlaceTag, fromRestartWindow, useQueue);
    OpenInternetAlertWindow(nullptr, useQueue)->OnceClosed(std::move(callBackIfNotOpen));
    return nullptr;
}

Ui::Window* GameWindowManager::OpenPendingBattlePassDropsWindow(Action callback, bool useQueue) {
    return Entry<Text, Text, Action>("RestorePurchaseWindow")(Locale("pendingBattlePassDrops.title"),
                                                              Locale("pendingBattlePassDrops.description"),
                                                              std::move(callback), useQueue);
}

Ui::Window* GameWindowManager::OpenPrivacyPolicyWindow(Action onClose, Action onAcceptBtn, bool useQueue) {
    return Entry<bool, Action, Action>("PrivacyPolicyWindow")(false, std::move(onClose), std::move(onAcceptBtn),
                                                              useQueue);
}

Ui::Window* GameWindowManager::OpenSessionErrorWindow(Action okClick, bool useQueue) {
    return Say({Locale("quit.title"), Locale("quit.description"), Locale("quit.cancel"), std::move(okClick), true},
               useQueue);
}

Ui::Window* GameWindowManager::OpenWebSessionErrorWindow(Action okClick, bool useQueue) {
    return Say({Locale("sessionErrorWindow.title"), Locale("sessionErrorWindow.description"),
                Locale("sessionErrorWindow.okBtn"), std::move(okClick)},
               useQueue);
}

Ui::Window* GameWindowManager::OpenAppVersionErrorWindow(const Text& title, const Text& description, const Text& okBtn,
                                                         Action okClick, bool useQueue) {
    return Say({title, description, okBtn, std::move(okClick)}, useQueue);
}

Ui::Window* GameWindowManager::OpenDiskFullAlert(Action okClick, const Text& title, const Text& description,
                                                 const Text& okBtn, bool useQueue) {
    return Say({title, description, okBtn, std::move(okClick)}, useQueue);
}

Ui::Window* GameWindowManager::OpenLibraryUpdateWindow(const Text& title, const Text& description, const Text& okBtn,
                                                       const Text& cancelBtn, Action cancelClick, Action confirmClick,
                                                       bool isSwap, bool useQueue) {
    return Ask(
        {title, description, cancelBtn, okBtn, std::move(cancelClick), std::move(confirmClick), true, false, isSwap},
        useQueue);
}

Ui::Window* GameWindowManager::OpenDebugConfirmWindow(const Text& message, Action onConfirmed, Action onCanceled,
                                                      bool useQueue) {
    return Ask({"", message, "#Отмена", "#OK", std::move(onCanceled), std::move(onConfirmed)}, useQueue);
}

Ui::Window* GameWindowManager::OpenBattlePassExtensionSpecialOfferWindow(BankType type, Action onClose, bool useQueue) {
    BattlePass* battlePass = IsOffer(type, 31)   ? GetGame().RegularBattlePass()
                             : IsOffer(type, 30) ? GetGame().ShortBattlePass()
                                                 : nullptr;
    return Entry<BattlePass*, BankType, Action>("BattlePassExtensionSpecialOfferWindow")(battlePass, type,
                                                                                         std::move(onClose), useQueue);
}

Ui::Window* GameWindowManager::OpenBattlePassSaleSpecialOfferWindow(BankType type, Action onClose, bool useQueue) {
    BattlePass* battlePass = IsOffer(type, 48)   ? GetGame().RegularBattlePass()
                             : IsOffer(type, 47) ? GetGame().ShortBattlePass()
                                                 : nullptr;
    return Entry<BattlePass*, BankType, Action>("BattlePassSaleSpecialOfferWindow")(battlePass, type,
                                                                                    std::move(onClose), useQueue);
}

Ui::Window* GameWindowManager::OpenNpcSkinConversionSpecialOfferWindow(BankType bankType, Action onClose,
                                                                       bool needDisposeWindowsAsset, bool useQueue) {
    constexpr std::string_view NAME = "NpcSkinConversionSpecialOfferWindow";
    if (needDisposeWindowsAsset) TryDisposeWindowAsset(NAME);
    return Entry<BankType, Action>(NAME, Offer, static_cast<std::int32_t>(bankType))(bankType, std::move(onClose),
                                                                                     useQueue);
}

Ui::Window* GameWindowManager::OpenCoinsForBeginnersSpecialOfferWindow(Action onClose, bool useQueue) {
    constexpr int COINS_FOR_BEGINNERS = 49;
    return Entry<BankType, Action>("CoinsForBeginnersSpecialOfferWindow", Offer,
                                   COINS_FOR_BEGINNERS)(BankType{COINS_FOR_BEGINNERS}, std::move(onClose), useQueue);
}

Ui::Window* GameWindowManager::OpenBattlePassWindow(BattlePass* battlePass, const Text& placeTag,
                                                    const Text& openedFromTag, Action onClose, bool useQueue) {
    if (IsInUse("QuestWindow") || IsInUse("StartLevelWindow")) {
        Core::Debug::LogError("MG-03894: Opening BP window while having QuestWindow/StartLevelWindow opened");
        onClose();
        return nullptr;
    }
    const IWindowGame::PassWindows names = GetGame().WindowsOf(battlePass);
    return Entry<Text, BattlePass*, Action, Text>::Open({names.windowName, Pass, 0, battlePass, names.windowTemplate},
                                                        useQueue, placeTag, battlePass, std::move(onClose),
                                                        openedFromTag);
}

Ui::Window* GameWindowManager::OpenBattlePassBuyWindow(BattlePass* battlepass, Action onBuy, const Text& openedFromTag,
                                                       bool useQueue) {
    const std::string name = GetGame().WindowsOf(battlepass).buyWindowName;
    return Entry<BattlePass*, Text, Action>::Open({name, Pass, 0, battlepass, "BattlePassBuyWindow"}, useQueue,
                                                  battlepass, openedFromTag, std::move(onBuy));
}

Ui::Window* GameWindowManager::OpenBattlePassCharacterCardWindow(BattlePass* battlePass) {
    return Entry<BattlePass*>::Open({"BattlePassCharacterCardWindow", Pass, 0, battlePass}, false, battlePass);
}

namespace {

template<class... Args>
void OpenEmpty(const WindowEntry<Args...>& entry, bool useQueue) {
    entry(Args()..., useQueue);
}
template<class... Args>
void OpenEmpty(Ui::Window* (*open)(Args...), bool useQueue) {
    std::tuple<std::decay_t<Args>...> args;
    if constexpr (std::is_same_v<std::tuple_element_t<sizeof...(Args) - 1, decltype(args)>, bool>)
        std::get<sizeof...(Args) - 1>(args) = useQueue;
    std::apply(open, std::move(args));
}

} // namespace

std::span<const GameWindowManager::CatalogueRow> GameWindowManager::Catalogue() {
#define ROW(operation)                                                                                                 \
    {                                                                                                                  \
#operation, [](bool useQueue) { OpenEmpty(GameWindowManager::operation, useQueue); }                           \
    }
    static constexpr CatalogueRow ROWS[] = {
        ROW(OpenStartLevelWindow),
        ROW(OpenOutOfTurnsWindow),
        ROW(OpenLevelQuitWindow),
        ROW(OpenRestartLevelWindow),
        ROW(OpenLivesBuyWindow),
        ROW(OpenLivesUnlimitedWindow),
        ROW(OpenLastLevelWindow),
        ROW(OpenChaptersEndAlert),
        ROW(OpenNoAdsWindow),
        ROW(OpenLevelSettingsWindow),
        ROW(OpenBoostBuyWindow),
        ROW(OpenNewBoostWindow),
        ROW(OpenBuyTurnsWindow),
        ROW(OpenRunnerStartWindow),
        ROW(OpenRunnerCloseWindow),
        ROW(OpenQuestWindow),
        ROW(OpenSkipQuestWindow),
        ROW(OpenQuitWindow),
        ROW(OpenMailWindow),
        ROW(OpenNavigationWindow),
        ROW(OpenBundlesDownloadWindow),
        ROW(OpenBankWindow),
        ROW(OpenPendingBattlePassDropsWindow),
        ROW(OpenAdminRewardWindow),
        ROW(OpenMainSettingsWindow),
        ROW(OpenAdvancedSettingsWindow),
        ROW(OpenLanguageSettingsWindow),
        ROW(OpenAvatarNicknameWindow),
        ROW(OpenDeleteAccountWindow),
        ROW(OpenPrivacyPolicyWindow),
        ROW(OpenEnableNotificationsWindow),
        ROW(OpenSocialLoginWindow),
        ROW(OpenSocialLoginRewardWindow),
        ROW(OpenSocialLoginErrorWindow),
        ROW(OpenVersionControlWindow),
        ROW(OpenVersionAlertWindow),
        ROW(OpenInternetAlertWindow),
        ROW(OpenWebInternetAlertWindow),
        ROW(OpenSessionErrorWindow),
        ROW(OpenWebSessionErrorWindow),
        ROW(OpenAppVersionErrorWindow),
        ROW(OpenDiskFullAlert),
        ROW(OpenLibraryUpdateWindow),
        ROW(OpenDebugConfirmWindow),
        ROW(OpenWebGLWaitForResponseWindow),
        ROW(OpenWebGLAlertWindow),
        ROW(OpenRateUsWindow1),
        ROW(OpenRateUsWindow2),
        ROW(OpenRateUsWindow3),
        ROW(OpenRateUsWindow4),
        ROW(OpenRateUsWindow5),
        ROW(OpenRateUsWindow6),
        ROW(OpenMegaBoostWindow),
        ROW(OpenMysteryCaseWindow),
        ROW(OpenMysteryCaseBadBoxWindow),
        ROW(OpenMysteryCaseQuitWindow),
        ROW(OpenGachaEventWindow),
        ROW(OpenGachaTimeEndWindow),
        ROW(OpenGachaBuyCurrencyWindow),
        ROW(OpenGachaProbabilitiestWindow),
        ROW(OpenBattlePassDecorWindow),
        ROW(OpenBattlePassDecorMultiplierBuyWindow),
        ROW(OpenCollectionWindow),
        ROW(OpenStickerAlbumWindow),
        ROW(OpenDailyBonusWindow),
        ROW(OpenDecorSkinConversionSpecialOfferWindow),
        ROW(OpenBattlePassSpecialOfferWindow),
        ROW(OpenDoubleBattleSpecialPassOfferWindow),
        ROW(OpenBattlePassExtensionSpecialOfferWindow),
        ROW(OpenBattlePassSaleSpecialOfferWindow),
        ROW(OpenDoubleSpecialOfferWindow),
        ROW(OpenTripleSpecialOfferWindow),
        ROW(OpenNpcSkinConversionSpecialOfferWindow),
        ROW(OpenMoneyBoxWindow),
        ROW(OpenUnicornPiggyBankWindow),
        ROW(OpenAfkSpecialOfferWindow),
        ROW(OpenBoostsSpecialOfferWindow),
        ROW(OpenCascadeSpecialWindow),
        ROW(OpenCoinsForBeginnersSpecialOfferWindow),
        ROW(OpenBattlePassWindow),
        ROW(OpenBattlePassBuyWindow),
        ROW(OpenBattlePassCharacterCardWindow),
    };
#undef ROW
    return ROWS;
}

} // namespace Quillmont::Game
