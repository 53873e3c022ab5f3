#pragma once
#include "base/Event.h"
#include "game/player/passes/AssetsLoadingHelper.h"
#include "game/player/passes/IHomePasses.h"
#include "game/player/passes/IPassGame.h"
#include "game/player/passes/PassItem.h"

namespace Quillmont::Game {

struct BankLibItem;

/// What a pass remembers. The same stands in the save, from where it is read when the game starts.
struct BattlePassLocalPlayerData : Save::BattlePassData {
    const BattlePassLibItem* libItem = nullptr;
    bool IsValid() const { return libItem && id != 0; }
};

/// One battle pass: tickets open its stages one after another, and each stage has a reward for everybody and one for
/// whoever has bought the pass. Past the last stage further tickets bring big prizes.
///
/// Whatever changes is in the save at once. A pass that has ended owes what was not taken; the controller keeps that.
class BattlePass : public IHomePass, public std::enable_shared_from_this<BattlePass>, public Base::Trackable {
public:
    using PassRef = std::shared_ptr<BattlePass>;
    using Drop = std::vector<DropData>;

    BattlePass(const BattlePassLibItem& libItem, BattlePassType type) : Type(type), _libItem(libItem) {}
    ~BattlePass() override = default;

    const BattlePassType Type;
    Base::Event<BattlePass&, BattlePassState> OnChangeState;
    Base::Event<> OnDataChanged;
    Base::Event<int> OnUpdate; ///< seconds left, about once a second; a last time with 0 when it has ended

    // Life. Its controller calls these.

    void Init(Save::BattlePassSaveData& save);
    bool TryActivate(std::int64_t serverTime);
    void LoadBundles(Base::Action<bool> onDone);
    void Update(std::int64_t serverTime);
    void SwitchToState(BattlePassState targetState);
    void Finish();
    /// The save is no longer its own: it changes nothing any more, and tells nobody.
    void Detach();
    /// Destroys the windows of a pass that has ended, and lets go of its bundles. Whoever closes one of them tries
    /// again.
    void TryDisposeWindows();

    bool IsValid() const { return _data.IsValid(); }
    bool IsActive() const { return _save && State() == BattlePassState::Active; }
    BattlePassState State() const { return _data.state; }
    const BattlePassLocalPlayerData& Data() const { return _data; }
    const BattlePassLibItem& LibItem() const { return _libItem; }
    int ID() const { return _libItem.id; }
    const std::string& LibItemTitle() const { return _libItem.title; }
    int TimeLeft() const { return _timeLeft; } ///< seconds
    bool IsReadyToShowNoConnection() const { return IsActive() && UiBundleFactory(); }
    bool NeedsToDisposeWindow() const { return _needsToDisposeWindow; }

    // Tickets and stages. The first stage is reached from the start.

    int TicketsCount() const { return _data.ticketsCount; }
    int MaxTicketsCount() const; ///< for all stages
    int CurrentStage() const { return Reach().stage; }
    int NextStage() const { return std::min(CurrentStage() + 1, LastStage()); }
    int LastStage() const { return static_cast<int>(_libItem.rewardsByStep.size()) - 1; }
    int PreviousStage() const { return _lastWindowStage; } ///< what the window showed last
    void SetLastWindowStage(int stage) { _lastWindowStage = stage; }
    bool HasNewLevel() const override { return _lastWindowStage != -1 && _lastWindowStage < CurrentStage(); }
    int CurrentTicketsCount() const { return Reach().tickets; } ///< towards the next stage
    int CurrentStageMaxTickets() const { return PriceOf(CurrentStage()); }
    int NextStageMaxTickets() const { return PriceOf(NextStage()); }
    bool HasCollectAllTickets() const { return TicketsCount() >= MaxTicketsCount(); }
    bool CanGetTickets() const;
    int GetTicketsCountForLevel(int currencyMultiplier) const;
    void OnLevelWin(int currencyMultiplier);
    void IncreaseTriesNumber();
    void IncreaseTicketCount(int ticketCount);
    float GetProgress(int tickets, bool current) const; ///< of the next stage, or of the present one
    float GetProgressForLevelWinOverlay(int tickets, bool current) const {
        return tickets < 1 ? 1 : GetProgress(tickets, current);
    }
    /// Of the last level that brought any.
    int EarnedTicketsCount = 0;

    // Rewards of the stages.

    const std::vector<RewardByStep>& RewardsByStep() const { return _libItem.rewardsByStep; }
    const RewardByStep* GetReward(int index) const;
    Drops GetDrop(int index, bool getFreeDrop) const; ///< as the player would get it, or as it was when it is taken
    int GemsOnTheWay() const;                         ///< in all rewards of both lines
    /// What holds nothing counts as taken.
    bool CheckItemIsTaken(int indexItem, bool isFreeItem) const;
    enum class EPaidBy { Tickets, Films };
    /// The player gets the reward; false when it was taken or is owed already. Who has watched a film for it gets it
    /// even when the pass ended meanwhile.
    bool AddCollectedItem(int indexItem, bool isFreeItem, bool autoSetSkins, EPaidBy paidBy = EPaidBy::Tickets);
    bool HasNotCollectedItems(bool allStages, bool includePurchased) const;
    bool HasCollectedAnyEventItems() const;
    bool HasAdItems() const;
    bool IsOneStripeType() const; ///< no stage has both rewards
    /// What the player has earned and not taken, marked as taken from now on.
    Drop TakeOwedRewards();

    // Big prizes come in turn. The first one costs nothing beyond the stages.

    bool HasBigPrize() const { return AreBigPrizesSound() && !IsAllAdvType(); }
    bool CanTakeBigPrize() const;
    int BigPrizeTicketsCount() const; ///< towards the next one
    int TicketPrices() const { return CurrentBigPrize().ticketPrices; }
    Drops CurrentBigPrizeDrop() const { return Drops::Known(CurrentBigPrize().drop); }
    int TakenBigPrizes() const { return _data.takenBigPrizes; }
    bool GiveBigPrize();

    /// As the window's bar begins.
    struct StartValues {
        int NextStage = 0;
        bool CollectAllTickets = false;
        int CurrentTicketsCount = 0, MaxTicketsCount = 0;
    };
    StartValues StartValue;
    void SetStartValues();

    // The paid line.

    bool IsPurchased() const override { return _data.isPurchased; }
    bool HasLevelsAhead() const override;
    bool IsExtension() const { return _data.isExtension; }
    int BeginBuyTime() const { return _data.beginBuyTime; }
    const Game::BankLibItem* BankLibItem() const;
    void BuyBattlePass(const std::string& openedFromTag, const Base::Action<bool>& onPurchaseComplete);
    void OnBoughtFromOffer();
    void BuyExtension();
    bool IsPurchasedEffectsEnabled() const;
    bool IsPurchasedEffectsActive() const { return IsPurchasedEffectsEnabled() && IsPurchased(); }
    void EnablePurchasedEffects() const;

    /// Films pay for golden rewards: for whoever is asked to watch them, and has not bought the pass.
    bool IsAllAdvType() const;
    int CountAdsForGoldItem() const { return _libItem.adsForPaidUnlock; }
    static bool NotPaidForAdsEnabled() { return IPassGame::Get().AreStepAdsPossible(); }

    // Its window.

    void SetShowedMainWindow(); ///< the player has closed it
    bool ShowedMainWindowInCurrentSession = false;
    /// Kept while a preview covers the window; below 0 there is none.
    float BeforePreviewScrollPosition() const { return _beforePreviewScrollPosition; }
    void SetBeforePreviewScrollPosition(float position) { _beforePreviewScrollPosition = position; }
    void LogOpenedInfoOverlay() const { IPassGame::Get().LogHint(*this); }
    void LogOpenedDecorsPreview() const { IPassGame::Get().LogDecorsPreview(*this); }

    /// Null until both of its bundles are there.
    IBundles::BundleRef UiBundleFactory() const { return Factory(UIBundleLibItem(_libItem)); }
    IBundles::BundleRef ArtBundleFactory() const { return Factory(ArtBundleLibItem(_libItem)); }

    // What its kind decides.

    struct Names {
        std::string WindowName, BuyWindowName;
        std::string SessionStartTag, EventStartTag, LevelAutoTag, MainWindowTag, LevelFailTag; ///< for reports
        std::string AdsTag, TicketSpriteName;
    };
    virtual const Names& KindNames() const = 0;
    std::string WindowTemplate() const { return IsOneStripeType() ? "BattlePassOneStripeWindow" : "BattlePassWindow"; }
    virtual bool HasPurchaseEffects() const = 0;
    /// Whether it may begin now, and until when it would run.
    virtual bool CheckCanActivate(std::int64_t serverTime, std::int64_t& endTime) const;

    // For whoever brings the player home.

    bool IsReadyToShow() const override;
    void OpenWindow(bool manual, Done onDone) override;
    void OnWindowShown() override {} ///< it counts when it has been closed
    bool WasShownInSession() const override { return ShowedMainWindowInCurrentSession; }
    bool WasEverShown() const override { return _data.showedMainWindow; }
    bool ReturnsFromPreview() const override { return _beforePreviewScrollPosition >= 0; }
    void SetReason(EReason reason) override { _reason = reason; }
    /// It runs, and would only begin later: this clock is behind, or was ahead when it began.
    bool IsAheadOf(std::int64_t time) const { return time < _data.startStamp; }
    /// The clock was ahead then: it goes on with all that it holds as if it had begun now, or no other would come until
    /// then.
    void ComeBackTo(std::int64_t time);
    /// Seconds. No clock makes it longer than it is.
    int LeftAt(std::int64_t time) const;
    std::int64_t StartStamp() const override { return _data.startStamp; }
    std::int64_t EndStamp() const override { return _data.endStamp; }
    std::int64_t LastTicketTime() const override { return _data.lastTicketTime; }
    bool IsAllAds() const override { return IsAllAdvType(); }
    Platform::SceneObject* CreateTurnsPanel(Platform::Transform& place, Done onPurchased) override;

    // For developers.

    void DebugReset() { Finish(); }
    void DebugActivate() { OnBoughtFromOffer(); }

protected:
    virtual void PerformFinish() {}

private:
    using Record = std::optional<Save::BattlePassData>;
    Record& SavedRecord() const;
    void MakeNewData();
    void ForgetUnreached();
    void WriteData(bool takesOver = false);
    void SetTicketsCount(int count);
    void OnBought();
    void RemovePurchasedEffects() const;

    struct Reached {
        int stage = 0, tickets = 0;
    };
    Reached Reach() const;
    int PriceOf(int stage) const { return _libItem.rewardsByStep[static_cast<std::size_t>(stage)].price; }
    const std::vector<int>& Collected(bool isFreeItem) const;
    void NoteCollected(int indexItem, bool isFreeItem);

    bool AreBigPrizesSound() const;
    const BattlePassBigPrizeData& CurrentBigPrize() const;
    const Drop& GiveBigPrizeDropDataOnly();
    IBundles::BundleRef Factory(const Core::BundleLibItem* item) const;

    const BattlePassLibItem& _libItem;
    Save::BattlePassSaveData* _save = nullptr;
    mutable BattlePassLocalPlayerData _data; ///< a question may find out for whom the films are
    std::unique_ptr<AssetsLoadingHelper> _assetManager;
    int _lastWindowStage = -1;
    float _beforePreviewScrollPosition = -1;
    int _timeLeft = 0;
    bool _needsToDisposeWindow = false;
    EReason _reason = EReason::SessionStart;
};

} // namespace Quillmont::Game
