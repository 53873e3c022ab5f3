/*
 * Opens the game's windows where more is needed than passing arguments on: texts are looked up, a
 * variant is picked by screen or battle pass, or the connection is checked first. Most simple
 * messages and questions go through Say and Ask, which turn a small struct into the long argument
 * list of the shared alert and confirm windows. At the end, Catalogue lists openers by name, each
 * with sample arguments, so that a window can be opened without the game state that normally leads
 * to it. OpenWith fills in whatever a sample leaves out.
 */
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/sync/SyncGame.h"
#include "game/services/server/GameResponses.h"
#include "game/shell/GameWindowManager.h"
#include "platform/device/Screen.h"
#include "platform/draw/Sprite.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game {

using Text = std::string;
using Action = Base::Action<>;

namespace {

// Puts the common prefix before the key: "quit.title" asks for "windows.quit.title".
std::string Locale(std::string_view place) { return Ui::IUiGame::Get().Text("windows." + std::string(place)); }

// What differs between plain alerts. Say uses isClosable twice, for a click on the hider and for a
// triggered close, so an alert allows both or neither.
struct Alert {
    Text title, description, okLabel;
    Action okClick;
    bool isClosable = false;
};

Ui::Window* Say(Alert alert, bool useQueue) {
    return GameWindowManager::AlertWindowEntry(std::move(alert.title), std::move(alert.description),
                                               std::move(alert.okLabel), std::move(alert.okClick), nullptr,
                                               alert.isClosable, nullptr, alert.isClosable, useQueue);
}

// Callers fill this by position, so the order of the fields is part of the contract: the cancel
// label and click come before those of confirm. Left out, the flags let a click on the hider close
// the window, make a skip cancel, and keep the button colours.
struct Question {
    Text title, description, cancelLabel, confirmLabel;
    Action cancelClick, confirmClick;
    bool closedByHiderClick = true, skipIsConfirm = false, isSwapButtonColors = false;
};

Ui::Window* Ask(Question question, bool useQueue) {
    return GameWindowManager::ConfirmWindowEntry(
        std::move(question.title), std::move(question.description), std::move(question.cancelLabel),
        std::move(question.confirmLabel), std::move(question.cancelClick), std::move(question.confirmClick),
        question.closedByHiderClick, question.skipIsConfirm, question.isSwapButtonColors, useQueue);
}

constexpr int COINS_FOR_BEGINNERS = 49;

// Compares by number, so an offer can be told apart here without a named enumerator.
bool IsOffer(BankType type, std::int32_t number) { return static_cast<std::int32_t>(type) == number; }

} // namespace

Ui::Window* GameWindowManager::OpenStartLevelWindow(const Text& from, const LevelLibItem* level, Action onClose,
                                                    bool debugMode, ReplayRef replay, bool useQueue) {
    // The origin goes into the log only; the window does not get it.
    Core::Debug::Log("start level window opened from  " + from);
    return StartLevelWindowEntry(level, std::move(onClose), debugMode, std::move(replay), useQueue);
}

Ui::Window* GameWindowManager::OpenRestartLevelWindow(RestartAction callback, bool useQueue) {
    Ui::Window* window = RestartLevelWindowEntry(std::move(callback), useQueue);
    GetGame().PlayLevelClip("replay");
    return window;
}

Ui::Window* GameWindowManager::OpenLastLevelWindow(Action callback, bool useQueue) {
    return LastLevelWindowEntry(Locale("lastLevel.title"), Locale("lastLevel.subtitle"), Locale("lastLevel.okBtn"),
                                Locale("lastLevel.okNoTransitionBtn"), std::move(callback), useQueue);
}

// Shares the window of the last level, and its two button labels, with a title and description of
// its own.
Ui::Window* GameWindowManager::OpenChaptersEndAlert(Action callback, bool useQueue) {
    return LastLevelWindowEntry(Locale("chaptersEnd.title"), Locale("chaptersEnd.description"),
                                Locale("lastLevel.okBtn"), Locale("lastLevel.okNoTransitionBtn"), std::move(callback),
                                useQueue);
}

Ui::Window* GameWindowManager::OpenLevelSettingsWindow(bool useMegaboostSettingsIcon, bool useQueue) {
    // The orientation is read once, at opening. Both entries take the same arguments, so one call
    // serves either.
    const auto& entry = Platform::Screen::IsPortrait() ? LevelSettingsWindowEntry : LevelSettingsWindowHorEntry;
    return entry(useMegaboostSettingsIcon, nullptr, useQueue);
}

// Without a connection the internet alert opens instead, onBuy is dropped and the result is null,
// so a caller must not count on getting a window.
Ui::Window* GameWindowManager::OpenBuyTurnsWindow(const BankLibItem* bankItem, Base::Action<const Drops&> onBuy,
                                                  bool useQueue) {
    if (Core::InternetChecker::IsConnectionAvailable())
        return BuyTurnsWindowEntry(bankItem, std::move(onBuy), useQueue);
    Core::Debug::LogWarning("Internet not available");
    OpenInternetAlertWindow(nullptr, useQueue);
    return nullptr;
}

// The cancel side of the question bears the play label and runs onConfirmed, and the confirm side
// bears the exit label and runs onCanceled. Closing by a trigger or skipping therefore ends in
// onConfirmed. A click on the hider does not close it.
Ui::Window* GameWindowManager::OpenRunnerCloseWindow(Action onConfirmed, Action onCanceled, bool useQueue) {
    return Ask({Locale("runnerClose.title"), Locale("runnerClose.description"), Locale("runnerClose.playBtn"),
                Locale("runnerClose.exitBtn"), std::move(onConfirmed), std::move(onCanceled), false},
               useQueue);
}

// The last flag makes a skip confirm, so the quest is skipped along with the question; elsewhere
// in this list a skip cancels.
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

// The callback is for the offline case alone: it runs when the internet alert has closed and is
// handed that alert, not a bank window. The result is null then, although an alert is on the
// screen.
Ui::Window* GameWindowManager::OpenBankWindow(const Text& bankPlaceTag, const Text& metaPlaceTag,
                                              bool fromRestartWindow, Base::Action<Ui::BaseWindow&> callBackIfNotOpen,
                                              bool useQueue) {
    if (Core::InternetChecker::IsConnectionAvailable())
        return BankWindowEntry(bankPlaceTag, metaPlaceTag, fromRestartWindow, useQueue);
    OpenInternetAlertWindow(nullptr, useQueue)->OnceClosed(std::move(callBackIfNotOpen));
    return nullptr;
}

// Borrows the window for restored purchases and changes its texts.
Ui::Window* GameWindowManager::OpenPendingBattlePassDropsWindow(Action callback, bool useQueue) {
    return RestorePurchaseWindowEntry(Locale("pendingBattlePassDrops.title"),
                                      Locale("pendingBattlePassDrops.description"), std::move(callback), useQueue);
}

Ui::Window* GameWindowManager::OpenPrivacyPolicyWindow(Action onClose, Action onAcceptBtn, bool useQueue) {
    return PrivacyPolicyWindowEntry(false, std::move(onClose), std::move(onAcceptBtn), useQueue);
}

Ui::Window* GameWindowManager::OpenSessionErrorWindow(Action okClick, bool useQueue) {
    return Say({Locale("sessionErrorWindow.title"), Locale("sessionErrorWindow.description"),
                Locale("sessionErrorWindow.okBtn"), std::move(okClick), true},
               useQueue);
}

// Same texts as OpenSessionErrorWindow, but isClosable keeps its default of false, so neither the
// hider nor a triggered close gets rid of the alert.
Ui::Window* GameWindowManager::OpenWebSessionErrorWindow(Action okClick, bool useQueue) {
    return Say({Locale("sessionErrorWindow.title"), Locale("sessionErrorWindow.description"),
                Locale("sessionErrorWindow.okBtn"), std::move(okClick)},
               useQueue);
}

// The texts come ready from the caller and are not looked up through Locale. This alert can't be
// closed past its button.
Ui::Window* GameWindowManager::OpenAppVersionErrorWindow(const Text& title, const Text& description, const Text& okBtn,
                                                         Action okClick, bool useQueue) {
    return Say({title, description, okBtn, std::move(okClick)}, useQueue);
}

Ui::Window* GameWindowManager::OpenDiskFullAlert(Action okClick, const Text& title, const Text& description,
                                                 const Text& okBtn, bool useQueue) {
    return Say({title, description, okBtn, std::move(okClick)}, useQueue);
}

// The parameters name the ok label before the cancel label, while Question wants cancel first, so
// the two change places here. A skip cancels, and isSwap exchanges the colours of the buttons.
Ui::Window* GameWindowManager::OpenLibraryUpdateWindow(const Text& title, const Text& description, const Text& okBtn,
                                                       const Text& cancelBtn, Action cancelClick, Action confirmClick,
                                                       bool isSwap, bool useQueue) {
    return Ask(
        {title, description, cancelBtn, okBtn, std::move(cancelClick), std::move(confirmClick), true, false, isSwap},
        useQueue);
}

// The callbacks change places on the way, since Question takes cancel before confirm. The labels
// are written out here and not looked up by key.
Ui::Window* GameWindowManager::OpenDebugConfirmWindow(const Text& message, Action onConfirmed, Action onCanceled,
                                                      bool useQueue) {
    return Ask({"", message, "#Отмена", "#OK", std::move(onCanceled), std::move(onConfirmed)}, useQueue);
}

// The number of the offer decides whose pass is shown: 31 takes the regular one, 30 the short one,
// and any other number opens the window with a null pass.
Ui::Window* GameWindowManager::OpenBattlePassExtensionSpecialOfferWindow(BankType type, Action onClose, bool useQueue) {
    PassRef battlePass = IsOffer(type, 31)   ? GetGame().RegularBattlePass()
                         : IsOffer(type, 30) ? GetGame().ShortBattlePass()
                                             : nullptr;
    return BattlePassExtensionSpecialOfferWindowEntry(std::move(battlePass), type, std::move(onClose), useQueue);
}

// Picks the pass as the extension offer does, but by its own numbers: 48 for the regular one and
// 47 for the short one.
Ui::Window* GameWindowManager::OpenBattlePassSaleSpecialOfferWindow(BankType type, Action onClose, bool useQueue) {
    PassRef battlePass = IsOffer(type, 48)   ? GetGame().RegularBattlePass()
                         : IsOffer(type, 47) ? GetGame().ShortBattlePass()
                                             : nullptr;
    return BattlePassSaleSpecialOfferWindowEntry(std::move(battlePass), type, std::move(onClose), useQueue);
}

Ui::Window* GameWindowManager::OpenNpcSkinConversionSpecialOfferWindow(BankType bankType, Action onClose,
                                                                       bool needDisposeWindowsAsset, bool useQueue) {
    constexpr std::string_view NAME = "NpcSkinConversionSpecialOfferWindow";
    // Has to come before Open, which uses an asset of the same name; afterwards it could take away
    // what the new window needs.
    if (needDisposeWindowsAsset) TryDisposeWindowAsset(NAME);
    return OfferEntry::Open({NAME, Offer, static_cast<std::int32_t>(bankType)}, useQueue, bankType, std::move(onClose));
}

Ui::Window* GameWindowManager::OpenCoinsForBeginnersSpecialOfferWindow(Action onClose, bool useQueue) {
    return CoinsForBeginnersSpecialOfferWindowEntry(BankType{COINS_FOR_BEGINNERS}, std::move(onClose), useQueue);
}

Ui::Window* GameWindowManager::OpenBattlePassWindow(PassRef battlePass, const Text& placeTag, const Text& openedFromTag,
                                                    Action onClose, bool useQueue) {
    if (IsInUse("QuestWindow") || IsInUse("StartLevelWindow")) {
        Core::Debug::LogError("MG-03894: Opening BP window while having QuestWindow/StartLevelWindow opened");
        // No window will be there to call it later, so the callback runs at once and whoever waits
        // for the closing can go on. The result is null.
        onClose();
        return nullptr;
    }
    // The names of window and template depend on the pass. The asset takes the raw pointer before
    // battlePass is moved into the call, as the reference may be empty after that.
    const IWindowGame::PassWindows names = GetGame().WindowsOf(battlePass.get());
    const WindowAsset asset{names.windowName, Pass, 0, battlePass.get(), names.windowTemplate};
    return BattlePassWindowEntry.Open(asset, useQueue, placeTag, std::move(battlePass), std::move(onClose),
                                      openedFromTag);
}

Ui::Window* GameWindowManager::OpenBattlePassBuyWindow(PassRef battlepass, Action onBuy, const Text& openedFromTag,
                                                       bool useQueue) {
    // The name of the window varies with the pass, while the template stays the same. As above,
    // the asset must be built before the pass is moved.
    const std::string name = GetGame().WindowsOf(battlepass.get()).buyWindowName;
    const WindowAsset asset{name, Pass, 0, battlepass.get(), "BattlePassBuyWindow"};
    return BattlePassBuyWindowEntry.Open(asset, useQueue, std::move(battlepass), openedFromTag, std::move(onBuy));
}

// Has no useQueue parameter and never queues. OpenWith allows for such openers by looking at the
// type of the last parameter.
Ui::Window* GameWindowManager::OpenBattlePassCharacterCardWindow(PassRef battlePass) {
    const WindowAsset asset{"BattlePassCharacterCardWindow", Pass, 0, battlePass.get()};
    return BattlePassCharacterCardWindowEntry.Open(asset, false, std::move(battlePass));
}

namespace {

/// The sample takes the place of the first arguments.
template<class... Args, class Open, class... Sample>
void OpenWith(const Open& open, bool useQueue, Sample... sample) {
    // Every parameter gets a value of its own, even one taken by reference, so nothing dangles
    // while the opener runs. What no sample replaces stays value-initialised: false, 0, null or
    // empty. OpenDebugConfirmWindow, for one, gets its message from the sample, two empty
    // callbacks and then useQueue.
    std::tuple<std::decay_t<Args>...> args;
    // A last parameter of type bool is taken to be useQueue. The check must be made at compile
    // time, because an opener such as OpenBattlePassCharacterCardWindow ends in another type that
    // can't take a bool.
    if constexpr (std::is_same_v<std::tuple_element_t<sizeof...(Args) - 1, decltype(args)>, bool>)
        std::get<sizeof...(Args) - 1>(args) = useQueue;
    // Assigns the samples from the front, by position. A sample may be shorter than the parameter
    // list but not longer, or std::get fails to compile. One that filled the whole list would also
    // replace useQueue.
    [&]<std::size_t... I>(std::index_sequence<I...>) { ((std::get<I>(args) = std::move(sample)), ...); }
    (std::index_sequence_for<Sample...>());
    std::apply(open, std::move(args));
}
// The parameters of an entry do not include the queue flag, though calling it takes one at the
// end, so a bool is added to the list.
template<class... Args, class... Sample>
void OpenRow(const WindowEntry<Args...>& entry, bool useQueue, Sample... sample) {
    OpenWith<Args..., bool>(entry, useQueue, std::move(sample)...);
}
// For openers that are functions. A pointer to a function carries no default arguments, which is
// why OpenWith has to supply each parameter.
template<class... Args, class... Sample>
void OpenRow(Ui::Window* (*open)(Args...), bool useQueue, Sample... sample) {
    OpenWith<Args...>(open, useQueue, std::move(sample)...);
}

} // namespace

namespace {

// The first level of the library, or null if it holds none.
const LevelLibItem* AnyLevel() {
    const auto levels = LevelLibrary::Get().EnumerateItems();
    return levels.empty() ? nullptr : &levels.front();
}
// The first reward of that type, or null if the library has none.
const RewardLibItem* PresentOfType(std::string_view type) {
    for (const RewardLibItem& present : RewardLibrary::Get().EnumerateItems())
        if (present.type == type) return &present;
    return nullptr;
}
// Makes a save that can be told from another at a glance: level 12 comes with 1200 of each
// currency a new save lists, level 20 with 2000. Currencies missing from that list are not added.
GameWindowManager::PlayerRef SaveAtLevel(std::uint32_t order) {
    auto save = std::make_shared<Save::PlayerData>();
    save->levels.currentLevelOrder = order;
    for (auto& currency : save->moneyData.currencyCounts) currency.count = static_cast<int>(order) * 100;
    return save;
}
// The same save as an answer of the server, stamped with the present time. The save is copied into
// the answer, so the two share nothing.
std::shared_ptr<const ResponseGame> ServerSaveAtLevel(std::uint32_t order) {
    auto game = std::make_shared<ResponseGame>();
    game->lastSyncStamp = Core::TimeUtil::GetTimestampInMilliseconds();
    game->syncData = *SaveAtLevel(order);
    return game;
}
// The catalogue reads appVersion, diskFull and libraryUpdate from this without a check, so what
// For returns for null must have all three.
InitControlData::WindowData OwnTexts() { return InitControlData::WindowData::For(nullptr); }
// Built at the first call and kept, so the pointer stays valid after the window has taken it. The
// title is also looked up just once, and a later change of language does not reach it.
const BankLibItem* SomePack() {
    static const BankLibItem PACK = [] {
        BankLibItem pack;
        pack.title = LocaleLibrary::Text("windows.bank.bestPrice");
        for (const DropItem& item : {DropItem::Boost(BoostLibrary::ID_EXTRA_MOVES, 2), DropItem::Boost(4, 1),
                                     DropItem::Money(CurrencyLibrary::HARD_ID, 50)})
            pack.drop.push_back(item.ConvertToDropData());
        return pack;
    }();
    return &PACK;
}

} // namespace

// The rows are static, so the span stays valid after the return. Building the list opens nothing
// and touches no library.
std::span<const GameWindowManager::CatalogueRow> GameWindowManager::Catalogue() {
// Makes a row of the opener's name as text and a function that opens it. The samples stand inside
// the lambda and are evaluated anew at each opening, so the libraries they read must be loaded by
// then, not when the list is made. __VA_OPT__ adds the comma only if there are samples.
#define ROW(operation, ...)                                                                                            \
    {                                                                                                                  \
#operation, [](bool useQueue) { OpenRow(GameWindowManager::operation, useQueue __VA_OPT__(, ) __VA_ARGS__); }  \
    }
    // Samples follow the order of the opener's parameters, so a row that needs a later one must
    // fill those before it, with nullptr for a callback. OpenWebLevelAlertWindow passes nullptr to
    // reach the retry count of 3. If an opener's parameters change, its row has to be looked at
    // too.
    static constexpr CatalogueRow ROWS[] = {
        ROW(OpenStartLevelWindow, Text("catalogue"), AnyLevel()),
        ROW(OpenOutOfTurnsWindow),
        ROW(OpenLevelQuitWindow),
        ROW(OpenRestartLevelWindow),
        ROW(OpenLivesBuyWindow),
        ROW(OpenLivesUnlimitedWindow),
        ROW(OpenLastLevelWindow),
        ROW(OpenChaptersEndAlert),
        ROW(OpenNoAdsWindow),
        ROW(OpenLevelSettingsWindow),
        ROW(OpenBoostBuyWindow, BoostLibrary::Get().GetItem(BoostLibrary::ID_ROCKET_AND_BOMB)),
        ROW(OpenNewBoostWindow, std::make_shared<const Drops>(Drops::Items{DropItem::Boost(4, 3)})),
        ROW(OpenBoostUseWindow, BoostLibrary::Get().GetItem(BoostLibrary::ID_DOUBLE_BEE)),
        ROW(OpenNotEnoughKeysWindow),
        ROW(OpenBuyTurnsWindow, SomePack()),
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
        ROW(OpenVersionControlWindow, nullptr, SaveAtLevel(12), ServerSaveAtLevel(20)),
        ROW(OpenVersionAlertWindow, nullptr, SaveAtLevel(12)),
        ROW(OpenToSupportWindow),
        ROW(OpenReferalWindow),
        ROW(OpenAskIDFANoRewardWindow),
        ROW(OpenAskIDFAWindow, PresentOfType("idfa_accept"), PresentOfType("idfa_refused")),
        ROW(OpenInternetAlertWindow),
        ROW(OpenWebInternetAlertWindow),
        ROW(OpenWebLevelAlertWindow, nullptr, 3),
        ROW(OpenSessionErrorWindow),
        ROW(OpenWebSessionErrorWindow),
        ROW(OpenAppVersionErrorWindow, OwnTexts().appVersion->title, OwnTexts().appVersion->description,
            OwnTexts().appVersion->okBtn),
        ROW(OpenDiskFullAlert, nullptr, OwnTexts().diskFull->title, OwnTexts().diskFull->description,
            OwnTexts().diskFull->okBtn),
        ROW(OpenLibraryUpdateWindow, OwnTexts().libraryUpdate->title, OwnTexts().libraryUpdate->description,
            OwnTexts().libraryUpdate->okBtn, OwnTexts().libraryUpdate->cancelBtn),
        ROW(OpenDebugConfirmWindow, "Everything will be reset."),
        ROW(OpenWebGLWaitForResponseWindow),
        ROW(OpenWebGLAlertWindow),
        ROW(OpenRateUsWindow1),
        ROW(OpenRateUsWindow2),
        ROW(OpenRateUsWindow3),
        ROW(OpenRateUsWindow4),
        ROW(OpenRateUsWindow5),
        ROW(OpenRateUsWindow6),
        ROW(OpenRateUsRewardWindow),
        ROW(OpenRateUsWindowTHX),
        ROW(OpenRateUsWindowInGameReview),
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
