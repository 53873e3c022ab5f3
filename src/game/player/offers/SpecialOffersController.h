#pragma once
#include "core/scheduler/Juggler.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/offers/BaseSpecialOfferController.h"
#include <map>
#include <span>

namespace Quillmont::Game {

/// Counts the active offers of each group that the library limits. A type may belong to several groups or to none.
class OffersBankTypeGroups {
public:
    OffersBankTypeGroups();
    /// `onInit`: the offer itself is counted already.
    bool CheckCanAddOffer(BankType type, bool onInit) const;
    void TryAddOffer(BankType type) { Count(type, 1); }
    void TryRemoveOffer(BankType type) { Count(type, -1); }

private:
    struct OffersGroups {
        const BankTypeGroupLibItem* libItem;
        int currentCount = 0;
        bool HasOfferType(BankType type) const;
    };
    void Count(BankType type, int change);

    std::vector<OffersGroups> _offersGroups;
};

/// Lets the special offers begin and end: at most so many at once, and only together with those that they go with. It
/// looks every 60th frame, and changes nothing while the server's time is unknown.
class SpecialOffersController final : public PlayerSubcontroller, public Core::IUpdateHandler {
public:
    static std::span<const BankType> SupportedTypes(); ///< in the order in which they are asked

    static constexpr int UPDATE_SKIP_FRAME_COUNT = 59;

    SpecialOffersController();
    ~SpecialOffersController() override { Clear(); }

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override;
    void Dispose() override { Clear(); }

    /// Null for types that never run.
    BaseSpecialOfferController* GetOffer(BankType type) const;
    template<class Offer>
    Offer* GetOffer(BankType type) const {
        return dynamic_cast<Offer*>(GetOffer(type));
    }
    std::vector<BankType> ActiveOfferTypes() const; ///< in their order
    Base::Event<BaseSpecialOfferController&> OfferReactivatedEvent;

    void OnLevelWon(); ///< some offers grow with it
    /// Counts a frame; so the offers of a purchase may go on a little earlier.
    void Update() override;
    void SetForceUpdate() { _skipFrameCount = 0; } ///< the next frame is one in which it looks

    // For the offers.

    void SaveState() { DispatchInternalDataChanged(); }
    Save::SpecialOfferData& Data() const { return *_playerSpecialOffersData; }
    bool IsFirstStart() const { return _isFirstStart; } ///< and not a restart around the same player

    // For developers.

    /// Everything that is meant for the player and has rested begins at once, also without a place for it.
    void DebugStart();
    /// An offer of a kind that rests begins. Nobody hears of it but who asks for it.
    void DebugStartResting(BankType type);
    /// A pack, and those that are sold with it.
    struct DataBankIds {
        int CurrentMainBankItem;
        std::vector<int> AssociatedBankIds;
    };
    std::vector<DataBankIds> ActiveOfferIds() const;
    std::vector<DataBankIds> InactiveOffersIds() const;

private:
    using OfferList = std::vector<BaseSpecialOfferController*>;

    bool MayJudgeBy(std::int64_t time);
    void Begin();
    void UpdateActiveAndInactiveOffers();
    void EndThose(const std::function<bool(const BaseSpecialOfferController&)>& isUnwanted);
    void CheckDeactivations();
    void TryActivateNewOffers();
    bool CanStart(const BaseSpecialOfferController& offer) const;
    bool TestOfferActivityAllowed(const BaseSpecialOfferController& offer) const;
    bool HasFreeSlot() const;
    void SortActive();

    std::map<BankType, std::unique_ptr<BaseSpecialOfferController>> _offersByType;
    OfferList _allOffers; ///< in the order in which they are asked
    OfferList _orderedActiveOffers, _inactiveOffers;
    std::optional<OffersBankTypeGroups> _offersBankTypeGroups;
    Save::SpecialOfferData* _playerSpecialOffersData = nullptr;
    int _currentActiveOfferCount; ///< slots
    int _skipFrameCount = 0;
    bool _isTimerActive = false;
    bool _hasBegun = false; ///< not before the server's time is known
    bool _isFirstStart = true;
};

/// Fails for a type that is no special offer.
std::unique_ptr<BaseSpecialOfferController> CreateSpecialOfferController(SpecialOffersController& offers,
                                                                         BankType type);

} // namespace Quillmont::Game
