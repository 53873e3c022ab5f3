#pragma once
#include "game/shell/WindowEntry.h"
#include "game/shell/WindowTypes.h"
#include "ui/framework/windows/WindowManager.h"
#include <map>

namespace Quillmont::Game {

/// The game's windows. Each is made once, when it is first opened, and used again for every later opening: what a
/// second `Load` is given takes the place of the first, so subscribe to `OnClosed` for one time only.
///
/// Every operation takes what the window's `Load` takes, and last whether the window waits for its turn. Where one does
/// more than to open a window, the window's entry stands before it.
class GameWindowManager final : public Ui::WindowManager {
public:
    template<class... Args>
    using Entry = WindowEntry<Args...>;
    using Action = Base::Action<>;
    using Text = std::string;
    using Picture = std::shared_ptr<const Platform::Sprite>;
    using PassRef = std::shared_ptr<BattlePass>;
    using enum EWindowSource;

    GameWindowManager(Platform::Transform& windowsLayer, Platform::Transform& queuedWindowsLayer)
        : WindowManager(windowsLayer, queuedWindowsLayer) {}
    void Dispose() override;

    static const IWindowGame& GetGame();
    static void SetGame(std::shared_ptr<const IWindowGame> game); ///< none: the stand-in again

    // Levels.

    using ReplayRef = std::shared_ptr<const Match3::Replay>;
    static constexpr Entry<const LevelLibItem*, Action, bool, ReplayRef> StartLevelWindowEntry{"StartLevelWindow"};
    static Ui::Window* OpenStartLevelWindow(const Text& from, const LevelLibItem* level, Action onClose, bool debugMode,
                                            ReplayRef replay, bool useQueue);
    static constexpr Entry<int, Base::Action<std::vector<int>>> OpenOutOfTurnsWindow{"LevelEndWindow"};
    static constexpr Entry<Base::Action<bool>> OpenLevelQuitWindow{"LevelEndWindow"};
    /// Answers with what the level is to begin with again, or null for leaving; again, as long as the window is open.
    using RestartAction = Base::Action<const StartLevelEventData*>;
    static constexpr Entry<RestartAction> RestartLevelWindowEntry{"RestartLevelWindow"};
    static Ui::Window* OpenRestartLevelWindow(RestartAction callback, bool useQueue);
    static constexpr Entry<Action> OpenLivesBuyWindow{"LivesBuyWindow"};
    static constexpr Entry<> OpenLivesUnlimitedWindow{"LivesUnlimitedWindow"};
    static constexpr Entry<Text, Text, Text, Text, Action> LastLevelWindowEntry{"LastLevelWindow"};
    static Ui::Window* OpenLastLevelWindow(Action callback, bool useQueue);
    static Ui::Window* OpenChaptersEndAlert(Action callback, bool useQueue);
    static constexpr Entry<EAdsPlace, Text, Action> OpenNoAdsWindow{"NoAdsWindow"};
    static constexpr Entry<bool, Action> LevelSettingsWindowEntry{"LevelSettingsWindow"},
        LevelSettingsWindowHorEntry{"LevelSettingsWindowHor"};
    static Ui::Window* OpenLevelSettingsWindow(bool useMegaboostSettingsIcon, bool useQueue);
    /// What is bought is also chosen in the window that asked, if that is an `IStartLevelWindow` and still there.
    static constexpr Entry<const BoostLibItem*, Platform::Ref<Ui::Window>, Action, Text, bool> OpenBoostBuyWindow{
        "BoostBuyWindow"};
    static constexpr Entry<std::shared_ptr<const Drops>, Action> OpenNewBoostWindow{"NewBoostWindow"};
    static constexpr Entry<const BoostLibItem*, Base::Action<bool>> OpenBoostUseWindow{"BoostUseWindow"};
    static constexpr Entry<> OpenNotEnoughKeysWindow{"NotEnoughKeysWindow"};
    static constexpr Entry<const BankLibItem*, Base::Action<const Drops&>> BuyTurnsWindowEntry{"BuyTurnsWindow"};
    static Ui::Window* OpenBuyTurnsWindow(const BankLibItem* bankItem, Base::Action<const Drops&> onBuy, bool useQueue);
    static constexpr Entry<Text> OpenRunnerStartWindow{"StartRunnerWindow"};
    /// To be confirmed is that the run goes on.
    static Ui::Window* OpenRunnerCloseWindow(Action onConfirmed, Action onCanceled, bool useQueue);

    // The main screen, the account and the services.

    static constexpr Entry<Action> OpenQuestWindow{"QuestWindow"};
    static Ui::Window* OpenSkipQuestWindow(Action cancelClick, Action confirmClick, bool useQueue);
    static Ui::Window* OpenQuitWindow(Action cancelClick, Action confirmClick, bool useQueue);
    static constexpr Entry<Action> OpenMailWindow{"MailWindow"};
    static constexpr Entry<> OpenNavigationWindow{"NavigationWindow", MainUi, 0, EWindowQueue::Never};
    static constexpr Entry<> OpenBundlesDownloadWindow{"BundlesDownloadWindow"};
    static constexpr Entry<Text, Text, bool> BankWindowEntry{"BankWindow"};
    /// Without a connection an alert opens instead, and the callback hears when that has closed.
    static Ui::Window* OpenBankWindow(const Text& bankPlaceTag, const Text& metaPlaceTag, bool fromRestartWindow,
                                      Base::Action<Ui::BaseWindow&> callBackIfNotOpen, bool useQueue);
    static constexpr Entry<Text, Text, Action> RestorePurchaseWindowEntry{"RestorePurchaseWindow"};
    static Ui::Window* OpenPendingBattlePassDropsWindow(Action callback, bool useQueue);
    static constexpr Entry<Text, Text, Action> OpenAdminRewardWindow{"AdminRewardWindow"};
    static constexpr Entry<> OpenMainSettingsWindow{"MainSettingsWindow"};
    static constexpr Entry<> OpenAdvancedSettingsWindow{"AdvancedSettingsWindow"};
    static constexpr Entry<> OpenLanguageSettingsWindow{"LanguageSettingsWindow"};
    static constexpr Entry<Action> OpenAvatarNicknameWindow{"AvatarNicknameWindow", MainUi, 0, EWindowQueue::Never};
    static constexpr Entry<> OpenDeleteAccountWindow{"DeleteAccountWindow"};
    static constexpr Entry<bool, Action, Action> PrivacyPolicyWindowEntry{"PrivacyPolicyWindow"};
    static Ui::Window* OpenPrivacyPolicyWindow(Action onClose, Action onAcceptBtn, bool useQueue);
    static constexpr Entry<ENotesType, Action> OpenEnableNotificationsWindow{"EnableNotificationsWindow"};
    static constexpr Entry<Base::Action<ESocialService>> OpenSocialLoginWindow{"SocialLoginWindow"};
    static constexpr Entry<ESocialService, bool, Action> OpenSocialLoginRewardWindow{"SocialLoginRewardWindow"};
    static constexpr Entry<Action> OpenSocialLoginErrorWindow{"SocialLoginErrorWindow"};
    using ControlRef = std::shared_ptr<const InitControlData>;
    using PlayerRef = std::shared_ptr<const Save::PlayerData>;
    static constexpr Entry<ControlRef, PlayerRef, std::shared_ptr<const ResponseGame>, Base::Action<bool>, Action>
        OpenVersionControlWindow{"VersionControlWindow"};
    static constexpr Entry<ControlRef, PlayerRef, Base::Action<bool>> OpenVersionAlertWindow{"VersionAlertWindow"};
    static constexpr Entry<Action> OpenToSupportWindow{"ToSupportWindow"};
    static constexpr Entry<> OpenReferalWindow{"ReferalWindow"};
    static constexpr Entry<Action> OpenAskIDFANoRewardWindow{"AskIDFANoRewardWindow"};
    /// The presents for allowing it and for refusing.
    static constexpr Entry<const RewardLibItem*, const RewardLibItem*, Action> OpenAskIDFAWindow{"AskIDFAWindow"};
    static constexpr Entry<Action> OpenInternetAlertWindow{"InternetAlertWindow"};
    static constexpr Entry<Action> OpenWebInternetAlertWindow{"WebInternetAlertWindow"};
    static constexpr Entry<Action, int> OpenWebLevelAlertWindow{"WebLevelAlertWindow"};
    /// Title, text, button, its click, a picture, whether a tap beside it closes it, its end, whether the back key
    /// does.
    static constexpr Entry<Text, Text, Text, Action, Picture, bool, Action, bool> AlertWindowEntry{"AlertWindow"};
    /// Title, text, to cancel, to confirm, their clicks, whether a tap beside it cancels, whether developers who skip
    /// confirm, whether the buttons change their colours.
    static constexpr Entry<Text, Text, Text, Text, Action, Action, bool, bool, bool> ConfirmWindowEntry{
        "ConfirmWindow"};
    static Ui::Window* OpenSessionErrorWindow(Action okClick, bool useQueue);
    static Ui::Window* OpenWebSessionErrorWindow(Action okClick, bool useQueue);
    static Ui::Window* OpenAppVersionErrorWindow(const Text& title, const Text& description, const Text& okBtn,
                                                 Action okClick, bool useQueue);
    static Ui::Window* OpenDiskFullAlert(Action okClick, const Text& title, const Text& description, const Text& okBtn,
                                         bool useQueue);
    static Ui::Window* OpenLibraryUpdateWindow(const Text& title, const Text& description, const Text& okBtn,
                                               const Text& cancelBtn, Action cancelClick, Action confirmClick,
                                               bool isSwap, bool useQueue);
    static Ui::Window* OpenDebugConfirmWindow(const Text& message, Action onConfirmed, Action onCanceled,
                                              bool useQueue);
    static constexpr Entry<Action> OpenWebGLWaitForResponseWindow{"WebGLWaitForResponseWindow", MainUi, 0,
                                                                  EWindowQueue::Never};
    static constexpr Entry<Base::Action<Base::Action<bool>>> OpenWebGLAlertWindow{"WebGLAlertWindow", MainUi, 0,
                                                                                  EWindowQueue::Never};
    static constexpr Entry<Action> OpenRateUsWindow1{"RateUsWindow_1"};
    static constexpr Entry<Action> OpenRateUsWindow2{"RateUsWindow_2"};
    static constexpr Entry<Action> OpenRateUsWindow3{"RateUsWindow_3"};
    static constexpr Entry<Action> OpenRateUsWindow4{"RateUsWindow_4"};
    static constexpr Entry<Action> OpenRateUsWindow5{"RateUsWindow_5"};
    static constexpr Entry<Action> OpenRateUsWindow6{"RateUsWindow_6"};
    static constexpr Entry<Action> OpenRateUsRewardWindow{"RateUsRewardWindow"};
    static constexpr Entry<Action> OpenRateUsWindowTHX{"RateUsWindowTHX"};
    static constexpr Entry<Action> OpenRateUsWindowInGameReview{"RateUsWindowInGameReview"};

    // Events.

    static constexpr Entry<bool, Action> OpenMegaBoostWindow{"MegaBoostEventWindow", MegaBoost};
    static constexpr Entry<EMysteryCaseState, Action> OpenMysteryCaseWindow{"MysteryCaseWindow", MysteryCase};
    static constexpr Entry<Base::Action<bool>> OpenMysteryCaseBadBoxWindow{"MysteryCaseBadBoxWindow", MysteryCase};
    static constexpr Entry<bool, Base::Action<bool>> OpenMysteryCaseQuitWindow{"MysteryCaseQuitWindow", MysteryCase};
    static constexpr Entry<Action> OpenGachaEventWindow{"GachaEventWindow", Gacha};
    static constexpr Entry<Action> OpenGachaTimeEndWindow{"GachaTimeEndWindow", Gacha};
    static constexpr Entry<int, Base::Action<bool>> OpenGachaBuyCurrencyWindow{"GachaBuyCurrencyWindow", Gacha};
    static constexpr Entry<> OpenGachaProbabilitiestWindow{"GachaProbabilitiesWindow", Gacha};
    static constexpr Entry<Action> OpenBattlePassDecorWindow{"BattlePassDecorEventWindow", BattlePassDecor};
    static constexpr Entry<> OpenBattlePassDecorMultiplierBuyWindow{"MultiplierBuyWindow", BattlePassDecor};
    static constexpr Entry<Action> OpenCollectionWindow{"CollectionWindow", Collection};
    static constexpr Entry<Action> OpenStickerAlbumWindow{"StickerAlbumWindow", StickerAlbum};
    static constexpr Entry<Text, Action> OpenDailyBonusWindow{"DailyBonusWindow", DailyBonus};

    // Special offers.

    static constexpr Entry<Action> OpenDecorSkinConversionSpecialOfferWindow{"DecorSkinConversionSpecialOfferWindow"};
    static constexpr Entry<BankType, Action> OpenBattlePassSpecialOfferWindow{"BattlePassSpecialOfferWindow"};
    static constexpr Entry<BankType, Action> OpenDoubleBattleSpecialPassOfferWindow{
        "DoubleBattlePassSpecialOfferWindow"};
    static constexpr Entry<PassRef, BankType, Action> BattlePassExtensionSpecialOfferWindowEntry{
        "BattlePassExtensionSpecialOfferWindow"},
        BattlePassSaleSpecialOfferWindowEntry{"BattlePassSaleSpecialOfferWindow"};
    /// The type says for which of the two battle passes it is.
    static Ui::Window* OpenBattlePassExtensionSpecialOfferWindow(BankType type, Action onClose, bool useQueue);
    static Ui::Window* OpenBattlePassSaleSpecialOfferWindow(BankType type, Action onClose, bool useQueue);
    static constexpr Entry<Action> OpenDoubleSpecialOfferWindow{"DoubleSpecialOfferWindow"};
    static constexpr Entry<Action> OpenTripleSpecialOfferWindow{"TripleSpecialOfferWindow"};
    using OfferEntry = Entry<BankType, Action>; ///< with a bundle of its own
    static constexpr OfferEntry NpcSkinConversionSpecialOfferWindowEntry{"NpcSkinConversionSpecialOfferWindow", Offer};
    static Ui::Window* OpenNpcSkinConversionSpecialOfferWindow(BankType bankType, Action onClose,
                                                               bool needDisposeWindowsAsset, bool useQueue);
    static constexpr Entry<Action> OpenMoneyBoxWindow{"MoneyBoxSpecialOfferWindow", Offer, 7};
    static constexpr Entry<Action> OpenUnicornPiggyBankWindow{"UnicornPiggyBankSpecialOfferWindow", Offer, 52};
    static constexpr Entry<Action> OpenAfkSpecialOfferWindow{"AfkSpecialOfferWindow", Offer, 24};
    static constexpr Entry<Action> OpenBoostsSpecialOfferWindow{"BoostsSpecialOfferWindow", Offer, 33};
    static constexpr Entry<Action> OpenCascadeSpecialWindow{"CascadeSpecialOfferWindow", Offer, 51};
    static constexpr OfferEntry CoinsForBeginnersSpecialOfferWindowEntry{"CoinsForBeginnersSpecialOfferWindow", Offer,
                                                                         49};
    static Ui::Window* OpenCoinsForBeginnersSpecialOfferWindow(Action onClose, bool useQueue);

    // Battle passes. Two of them keep two windows made from one template.

    static constexpr Entry<Text, PassRef, Action, Text> BattlePassWindowEntry{"BattlePassWindow", Pass};
    /// None while the player prepares a level or looks at the quests: `onClose` is called at once.
    static Ui::Window* OpenBattlePassWindow(PassRef battlePass, const Text& placeTag, const Text& openedFromTag,
                                            Action onClose, bool useQueue);
    static constexpr Entry<PassRef, Text, Action> BattlePassBuyWindowEntry{"BattlePassBuyWindow", Pass};
    static Ui::Window* OpenBattlePassBuyWindow(PassRef battlepass, Action onBuy, const Text& openedFromTag,
                                               bool useQueue);
    static constexpr Entry<PassRef> BattlePassCharacterCardWindowEntry{"BattlePassCharacterCardWindow", Pass};
    static Ui::Window* OpenBattlePassCharacterCardWindow(PassRef battlePass);

    // What is no single window.

    /// Tells of a failure at any stage of the start. One click answers everybody who has asked.
    static void OpenAlert(Action callback, bool useQueue);
    static void OpenFatalErrorWindow(int errorCode, Action onOkClick = nullptr);
    static void OpenRateUsWindowByType(Action onDone);

    /// Makes the largest window ahead of its first opening.
    static void PrepareBankPrefab(const Action& onDone);
    /// Destroys a window that is not in use; false when it is, or when there is none.
    static bool TryDisposeWindowAsset(std::string_view objectName);
    /// Forgets a window, which stays as it is.
    static void TryRemoveWindowAsset(std::string_view objectName);
    void DisposeAssets() { _windowsAssets.clear(); }

    struct CatalogueRow {
        const char* operation;
        void (*open)(bool useQueue); ///< with its sample, and else with arguments that say nothing
    };
    /// All of the above, for whoever wants to see them.
    static std::span<const CatalogueRow> Catalogue();

private:
    friend class WindowOpener;
    Ui::Window& LoadWindowAsset(const WindowAsset& asset, int copy = 0);
    Ui::Window& MakeStandIn(const WindowAsset& asset);
    static bool IsInUse(std::string_view objectName); ///< or waits in the queue

    void OnPrepareWindowForShow(Ui::BaseWindow& window) override;
    void OnWindowClose(Ui::BaseWindow& window) override;
    void OnCloseAllWindows() override;

    std::map<std::string, Platform::Ref<Ui::Window>, std::less<>> _windowsAssets;
    /// Each window that is open keeps touches away from the level beneath it.
    std::map<std::int64_t, Base::Subscription> _roundLocks;
};

} // namespace Quillmont::Game
