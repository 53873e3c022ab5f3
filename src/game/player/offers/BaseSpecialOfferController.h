#pragma once
#include "base/Event.h"
#include "game/player/offers/AdditionalFactories.h"
#include "game/player/offers/IHomeOffers.h"
#include "game/player/offers/IOfferGame.h"
#include "game/player/offers/OfferRecords.h"
#include <functional>
#include <optional>

namespace Quillmont::Game {

class SpecialOffersController;

/// One special offer. It is shown for a while, rests after that or after a purchase, and comes back, perhaps with
/// another pack. Where it stands follows from the times in its record of the save, which go by the server's clock;
/// while that is unknown it is not active.
///
/// It lives until the player is set up anew: who needs it longer than a call asks `SpecialOffersController` again.
class BaseSpecialOfferController : public IHomeOffer, public Base::Trackable {
public:
    using Packs = std::vector<const BankLibItem*>;
    using BundleRef = IBundles::BundleRef;
    using EWhat = AdditionalFactories::EWhat;
    enum class ECheckMode : std::uint8_t { WithoutRange = 0, RangeOnly = 1, Everything = 2 };

    /// `what`: things of the packs whose bundles the window needs.
    BaseSpecialOfferController(SpecialOffersController& offers, BankType type, std::optional<EWhat> what = {});

    const BankType Type;
    const BankTypeLibItem* const TypeItem; ///< null when the library does not know the type

    // The present show.

    const BankLibItem* CurrentMainBankItem() const { return _currentMainBankItem; } ///< null before the first show
    bool IsActive() const;
    bool IsBought() const;
    int GetLeftTime() const; ///< seconds
    int TimePassedFromBeginning() const;
    bool IsAdsOffer() const { return _isAdsOffer; } ///< films pay for it
    virtual EAdsPlace AdsPlace() const { return {}; }
    /// Null until it is there, with the window and the icon.
    const BundleRef& Factory() const { return _factory; }
    Base::Event<> NewOfferActivatedEvent; ///< another bundle is there

    // For purchases.

    virtual Drops GoodsOf(const BankLibItem& pack) const; ///< what the player gets for it
    /// The player has it, and the record says so. False while the show goes on with others.
    virtual bool OnPackBought(int packId) = 0;

    // For whoever shows its window.

    bool IsReadyToShow() const override;
    bool IsReadyToShowNoConnection() const; ///< its icon only
    bool NeedCheckLastShowTime() const override { return false; }
    std::int64_t LastWindowShowTime() const override { return Data().lastWindowShowTimeStemp; }
    bool WasShownInSession() const override { return _windowWasShownInCurrentSession; }
    bool IsShowedEver() const { return Data().windowShowed; }
    bool WantsToShowSpecialWindow(bool asReminder) const override;
    void OnWindowShown() override;
    void OpenWindow(bool manual, Done onDone) override;

    // For whoever lets offers begin and end.

    /// The server's time is known: looks whether the record can be true, and goes on with it.
    void Init(bool adsOffersEnabled);
    virtual void LoadFromData();
    void TryPrepareForActivation();
    bool IsReadyForActivation() const { return _preparedMainBankItem; }
    void Activate();
    void ForceDeactivation(); ///< it may come back at once
    void CheckMissedOffer();
    void LogMiss();
    /// Asks for those bundles that are not there yet.
    void InitBundle();
    /// Its pack was on sale when the game was last online.
    bool IsOfLastActive() const;
    /// So that the player sees its icon without a connection.
    void LoadCacheFactory();
    /// What would come next.
    const BankLibItem* GetCurrentMainBankItemIfInactive() { return PrepareNextMainBankItemForActivation(); }
    const std::vector<int>& BankIds() const { return Data().bankIds; }
    static bool CompareByActiveOrder(const BaseSpecialOfferController* a, const BaseSpecialOfferController* b);

protected:
    Save::SpecialOfferItem& Data() const;
    SpecialOffersController& Offers() const { return _offers; }
    const Packs& BankItems() const { return _bankItems; } ///< all packs of its type, as the library lists them

    virtual bool TestDataIsConsistent();
    virtual void ResetDataConsistency();
    /// Null when there is nothing for this player now.
    virtual const BankLibItem* PrepareNextMainBankItemForActivation() = 0;
    virtual void ActivatePrepared();
    virtual void AddShowCount();
    virtual void ReturnToFullBuyCount() {} ///< what was bought of an unfinished set counts no more
    /// Whether the player has seen what there is to see; while not, the window wants to open by itself.
    virtual bool IsWindowSeen() const { return Data().windowShowed; }
    virtual bool CheckBattlePassActual() const { return true; }
    /// False once nothing of it would be new to the player: then it ends before its time.
    virtual bool IsStillOfUse() const;
    virtual std::int64_t CurrentDuration() const; ///< seconds

    /// All of an activation but the count of shows.
    void BeginShow();
    void SetCurrentMainBankItem(int bankId);
    void ForgetCounters();

    bool CheckLimits(const BankLibItem& pack, ECheckMode mode = ECheckMode::Everything) const;
    bool CheckLimits(const MarketLibItem& item, const BankLibItem& pack) const;
    /// For choosing a pack: whether it passes. One with broken rules is told of, and stays out.
    static bool Passes(const BankLibItem& pack, const std::function<bool()>& test);
    static bool IsForPlayer(const BankLibItem& pack); ///< whether it passes by its targeting alone

    /// What was paid is written at once, so that it is not sold again.
    void SavePurchase();
    /// The show ends with it.
    void EndWithPurchase(bool forcesUpdate = false);
    static std::int64_t ServerNow();

private:
    bool TestBankItemIdIsValidForThisOffer(int bankId) const;
    void OnBundle(BundleRef factory);

    SpecialOffersController& _offers;
    const Packs _bankItems;
    const BankLibItem* _currentMainBankItem = nullptr;
    const BankLibItem* _preparedMainBankItem = nullptr;
    bool _windowWasShownInCurrentSession = false;
    bool _isAdsOffer = false, _adsCanBeShown = false;

    enum class ELoading : std::uint8_t { Idle, InProcess, Done, Impossible };
    ELoading _mainFactory = ELoading::Idle;
    int _loadNumber = 0; ///< late answers belong to an earlier one
    BundleRef _factory;
    std::optional<AdditionalFactories> _additionalFactories;
};

} // namespace Quillmont::Game
