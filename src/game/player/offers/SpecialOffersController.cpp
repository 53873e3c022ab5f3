/*
 * Runs the player's special offers, from building their controllers to starting and ending them.
 * Init makes and loads a controller for each supported type; Update then looks at them every few
 * frames, but judges nothing until there is a server time that MayJudgeBy accepts. The first such
 * look sorts the offers into running and inactive, and later ones end what has run out and start
 * others while there are free slots. The active list, the inactive list, the group counts and the
 * saved ids of running packs describe the same state, so a change to one needs the others.
 */
#include "game/player/offers/SpecialOffersController.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/offers/CascadeSpecialOfferController.h"
#include "game/player/offers/GrowingOffers.h"
#include "game/player/offers/PassOffers.h"
#include "game/player/rules/ClockTrial.h"
#include "game/player/rules/LevelShowRanges.h"
#include "game/player/save/PlayerData.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

using Core::InternetChecker;

namespace {

/// Those that run. They are asked in this order.
constexpr BankType SUPPORTED_OFFER_TYPES[] = {
    BankType::MoneyBox,
    BankType::NpcSkinConversion,
    BankType::AFK,
    BankType::RegularBPOffer,
    BankType::ShorBPOffer,
    BankType::DoubleBPOffer,
    BankType::ShortBPExtension,
    BankType::RegularBPExtension,
    BankType::DecorSkinConversion,
    BankType::DoubleSpecialOffer,
    BankType::BoostsOffer,
    BankType::ShorSaleBPOffer,
    BankType::RegularSaleBPOffer,
    BankType::CoinsForBeginners,
    BankType::TripleSpecialOffer,
    BankType::Cascade,
    BankType::PiggyBank,
};

SpecialOffersController* Offers() { return Player::TryGet() ? Player::Get().SpecialOffers : nullptr; }

// Looks the controller up on each call instead of keeping it, so the one object goes on working
// when the player is replaced, and answers null or an empty list while there is none.
class HomeOffers final : public IHomeOffers {
public:
    IHomeOffer* Offer(BankType type) const override { return Offers() ? Offers()->GetOffer(type) : nullptr; }
    std::vector<BankType> ActiveOffers() const override {
        return Offers() ? Offers()->ActiveOfferTypes() : std::vector<BankType>();
    }
    IMoneyBox* MoneyBox() const override {
        auto* box = Offers() ? Offers()->GetOffer<MoneyBoxSpecialOfferController>(BankType::MoneyBox) : nullptr;
        return box && box->IsReadyToShow() ? box : nullptr;
    }
};

} // namespace

std::span<const BankType> SpecialOffersController::SupportedTypes() { return SUPPORTED_OFFER_TYPES; }

// --- Groups

OffersBankTypeGroups::OffersBankTypeGroups() {
    for (const BankTypeGroupLibItem& group : BankTypeGroupLibrary::Get().EnumerateItems())
        _offersGroups.push_back({&group});
}

bool OffersBankTypeGroups::OffersGroups::HasOfferType(BankType type) const {
    return std::ranges::find(libItem->bankTypeGroup, type) != libItem->bankTypeGroup.end();
}

// With onInit the offer asked about is already counted, hence the extra one. With a limit of 1 and
// two running members, the count of 2 reaches the raised limit and that offer ends; the next one
// sees a count of 1 and stays. A newcomer, not yet counted, is refused at a count of 1. A type in
// no group is not held back.
bool OffersBankTypeGroups::CheckCanAddOffer(BankType type, bool onInit) const {
    return std::ranges::none_of(_offersGroups, [&](const OffersGroups& group) {
        return group.HasOfferType(type) && group.currentCount >= group.libItem->count + (onInit ? 1 : 0);
    });
}

void OffersBankTypeGroups::Count(BankType type, int change) {
    for (OffersGroups& group : _offersGroups)
        if (group.HasOfferType(type)) group.currentCount += change;
}

// --- Life

SpecialOffersController::SpecialOffersController() {
    const ControlClient* control = ControlLibrary::Client();
    _currentActiveOfferCount = control ? std::max(0, control->maxSlotsOffer) : 0;
    IHomeOffers::Set(std::make_shared<HomeOffers>());
}

// Only the address is kept, so the save data must stay in place until Clear or the next call.
void SpecialOffersController::ReloadData(Save::PlayerData& data) { _playerSpecialOffersData = &data.specialOfferData; }

void SpecialOffersController::Clear() {
    if (std::exchange(_isTimerActive, false)) Core::Juggler::RemoveUpdateHandler(*this);
    // The lists hold bare pointers to controllers that _offersByType owns, so they are emptied
    // before it.
    _orderedActiveOffers.clear();
    _inactiveOffers.clear();
    _allOffers.clear();
    _offersByType.clear();
    _offersBankTypeGroups.reset();
    _playerSpecialOffersData = nullptr;
    _hasBegun = false;
}

// Call Clear before a second Init: a new controller replaces the old one in _offersByType and
// destroys it, while _allOffers would still point there. Without a control client nothing is built
// and no update handler is added.
void SpecialOffersController::Init() {
    if (!ControlLibrary::Client()) return;
    for (const BankType type : SUPPORTED_OFFER_TYPES) {
        auto& offer = _offersByType[type] = CreateSpecialOfferController(*this, type);
        _allOffers.push_back(offer.get());
        offer->LoadFromData();
    }
    _isFirstStart = false;
    _inactiveOffers = _allOffers;
    if (!InternetChecker::IsConnectionAvailable())
        for (BaseSpecialOfferController* offer : _allOffers)
            if (offer->IsOfLastActive()) offer->LoadCacheFactory();
    SetForceUpdate();
    Update();
    if (!std::exchange(_isTimerActive, true)) Core::Juggler::AddUpdateHandler(*this);
}

namespace {

/// How far the clock must have been ahead when it was written.
std::int64_t AheadOf(std::int64_t time, const Save::SpecialOfferItem& offer) {
    return std::max(offer.beginShowTime, offer.beginBuyTime) - time;
}

/// It goes on with all that it holds as if it had been written now.
void ComeBackTo(std::int64_t time, Save::SpecialOfferItem& offer) {
    // Both stamps move by the same amount, so their distance stays: at a time of 1,200, stamps of
    // 1,000 and 1,300 are 100 ahead and become 900 and 1,200. A stamp of zero stays zero.
    const std::int64_t ahead = AheadOf(time, offer);
    if (ahead <= 0) return;
    for (auto* stamp : {&offer.beginShowTime, &offer.beginBuyTime})
        if (*stamp != 0) *stamp -= static_cast<int>(ahead);
}

} // namespace

bool SpecialOffersController::MayJudgeBy(std::int64_t time) {
    static constexpr ClockTrial TRIAL("offersClockBehindSince");
    auto& offers = _playerSpecialOffersData->offers;
    const bool isBehind = std::ranges::any_of(offers, [=](const auto& offer) { return AheadOf(time, offer) > 0; });
    // The trial is told on each look whether the clock is behind, also when it is not. The shift
    // and the save below follow only when it accepts a time that lies behind the stamps.
    if (!TRIAL.MayJudgeBy(time, isBehind)) return false;
    if (!isBehind) return true;
    for (Save::SpecialOfferItem& offer : offers) ComeBackTo(time, offer);
    SaveState();
    return true;
}

/// Whatever depends on the time waited for it.
void SpecialOffersController::Begin() {
    const TargetingRules& ads = ControlLibrary::Client()->offersForAdsTargeting;
    // Default rules mean no ads offers here, not rules that fit everyone.
    const bool adsOffersEnabled = !ResponseTargetingHelper::IsDefault(ads) && Player::Get().CheckTargeting(ads);
    for (BaseSpecialOfferController* offer : _allOffers) offer->Init(adsOffersEnabled);
    UpdateActiveAndInactiveOffers();
    for (const BaseSpecialOfferController* offer : _orderedActiveOffers)
        CheckAndAddNewLevelRangeDataForOldOffer(*offer->CurrentMainBankItem());
}

void SpecialOffersController::Update() {
    // With a skip count of 3, the three calls after a look bring it to 2, 1 and 0 and return; the
    // fourth makes it -1 and looks again.
    if (--_skipFrameCount >= 0) return;
    _skipFrameCount = UPDATE_SKIP_FRAME_COUNT;
    const std::int64_t now = IGameClock::Get().ServerNow();
    // The skip count is already set again, so a look given up here is tried anew only after the
    // usual wait.
    if (now == 0 || _allOffers.empty() || !MayJudgeBy(now)) return;
    if (!std::exchange(_hasBegun, true)) Begin();
    // Ending comes before starting, so that the slot it frees can be filled in the same look.
    CheckDeactivations();
    if (HasFreeSlot() && InternetChecker::IsConnectionAvailable()) TryActivateNewOffers();
    for (BaseSpecialOfferController* offer : _orderedActiveOffers) offer->InitBundle();
}

// --- Who runs

bool SpecialOffersController::HasFreeSlot() const {
    return std::cmp_less(_orderedActiveOffers.size(), _currentActiveOfferCount);
}

void SpecialOffersController::SortActive() {
    std::ranges::stable_sort(_orderedActiveOffers, BaseSpecialOfferController::CompareByActiveOrder);
}

/// The last ones first.
void SpecialOffersController::EndThose(const std::function<bool(const BaseSpecialOfferController&)>& isUnwanted) {
    // Each test sees the list and the group counts as the earlier removals left them, and going
    // backwards keeps the indexes still to be visited valid.
    for (std::size_t i = _orderedActiveOffers.size(); i-- > 0;) {
        BaseSpecialOfferController& offer = *_orderedActiveOffers[i];
        if (!isUnwanted(offer)) continue;
        offer.ForceDeactivation();
        _offersBankTypeGroups->TryRemoveOffer(offer.Type);
        _orderedActiveOffers.erase(_orderedActiveOffers.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

/// At the start: those that were running go on, as far as the library still lets them run together. Of two that don't
/// go together the first one stays.
void SpecialOffersController::UpdateActiveAndInactiveOffers() {
    const bool isOnline = InternetChecker::IsConnectionAvailable();
    _orderedActiveOffers.clear();
    for (BaseSpecialOfferController* offer : _allOffers) {
        // Offline the active list stays empty. An offer that still runs then waits among the
        // inactive ones, and TryActivateNewOffers can take it up when the connection is back.
        if (offer->IsActive() && isOnline) _orderedActiveOffers.push_back(offer);
        else offer->CheckMissedOffer();
    }
    // EndThose starts from the back, so this order decides who is dropped first.
    SortActive();
    _offersBankTypeGroups.emplace();
    // All are counted before any is tested, which is what the onInit limit relies on.
    for (const BaseSpecialOfferController* offer : _orderedActiveOffers)
        _offersBankTypeGroups->TryAddOffer(offer->Type);
    EndThose([this](const auto& offer) { return !TestOfferActivityAllowed(offer); });
    EndThose([this](const auto& offer) { return !_offersBankTypeGroups->CheckCanAddOffer(offer.Type, true); });
    // With 5 running and 3 slots, the sizes 5 and 4 are too many and 3 is not, so the last two
    // end.
    EndThose([this](const auto&) { return std::cmp_greater(_orderedActiveOffers.size(), _currentActiveOfferCount); });
    _inactiveOffers = _allOffers;
    std::erase_if(_inactiveOffers, [this](BaseSpecialOfferController* offer) {
        return std::ranges::find(_orderedActiveOffers, offer) != _orderedActiveOffers.end();
    });
    // Offline the saved ids stay as they were, since a rebuild from the empty active list would
    // wipe them.
    if (!isOnline) return;
    Data().lastActiveOffersMainBankIds.clear();
    for (const BaseSpecialOfferController* offer : _orderedActiveOffers)
        OfferRecords::ChangeLastActiveOffersMainBankId(Data(), offer->CurrentMainBankItem()->id, true);
}

/// One at a time.
void SpecialOffersController::CheckDeactivations() {
    const auto ended = std::ranges::find_if_not(_orderedActiveOffers, &BaseSpecialOfferController::IsActive);
    if (ended == _orderedActiveOffers.end()) return;
    BaseSpecialOfferController& offer = **ended;
    _orderedActiveOffers.erase(ended);
    _offersBankTypeGroups->TryRemoveOffer(offer.Type);
    _inactiveOffers.push_back(&offer);
    if (offer.CurrentMainBankItem())
        OfferRecords::ChangeLastActiveOffersMainBankId(Data(), offer.CurrentMainBankItem()->id, false);
    // A purchase also ends a show, so only an end without one is logged as a miss.
    if (!offer.IsBought()) offer.LogMiss();
}

// Only the list of the offer asked about is read. If one type names another that does not name it
// back, the second may join the first while it runs, but not the other way round. An offer without
// a type entry is refused.
bool SpecialOffersController::TestOfferActivityAllowed(const BaseSpecialOfferController& offer) const {
    if (!offer.TypeItem) return false;
    const std::vector<BankType>& others = offer.TypeItem->incompatibility;
    return std::ranges::none_of(_orderedActiveOffers, [&](const BaseSpecialOfferController* active) {
        return std::ranges::find(others, active->Type) != others.end();
    });
}

bool SpecialOffersController::CanStart(const BaseSpecialOfferController& offer) const {
    return TestOfferActivityAllowed(offer) && _offersBankTypeGroups->CheckCanAddOffer(offer.Type, false);
}

/// Who was prepared by this look starts, and so does whoever runs already.
void SpecialOffersController::TryActivateNewOffers() {
    const auto isCandidate = [this](BaseSpecialOfferController* offer) {
        if (!CanStart(*offer)) return false;
        if (offer->IsActive()) return true;
        offer->TryPrepareForActivation();
        return offer->IsReadyForActivation();
    };
    // The search stops at the first candidate, so offers behind it are not prepared in this look,
    // and the order of the inactive list decides who gets the chance. One that runs already counts
    // without being prepared.
    if (std::ranges::none_of(_inactiveOffers, isCandidate)) return;
    OfferList started;
    // The index stays after a start, because the erase moves the next offer into its place.
    for (std::size_t i = 0; HasFreeSlot() && i < _inactiveOffers.size();) {
        BaseSpecialOfferController* offer = _inactiveOffers[i];
        // CanStart is asked anew, since each start before it in this loop has changed the active
        // list and the group counts.
        if ((!offer->IsReadyForActivation() && !offer->IsActive()) || !CanStart(*offer)) {
            ++i;
            continue;
        }
        if (offer->IsReadyForActivation()) offer->Activate();
        _inactiveOffers.erase(_inactiveOffers.begin() + static_cast<std::ptrdiff_t>(i));
        _orderedActiveOffers.push_back(offer);
        _offersBankTypeGroups->TryAddOffer(offer->Type);
        OfferRecords::ChangeLastActiveOffersMainBankId(Data(), offer->CurrentMainBankItem()->id, true);
        started.push_back(offer);
    }
    SortActive();
    SaveState();
    // Raised last, when lists, counts and save are done, and from a list of its own, so a handler
    // that changes the active offers does not upset this loop.
    for (BaseSpecialOfferController* offer : started) OfferReactivatedEvent.Raise(*offer);
}

// --- Questions

void SpecialOffersController::OnLevelWon() {
    auto* bank = GetOffer<PiggyBankSpecialOfferController>(BankType::PiggyBank);
    if (bank && bank->IsActive()) bank->AddLevelCount();
}

BaseSpecialOfferController* SpecialOffersController::GetOffer(BankType type) const {
    const auto found = _offersByType.find(type);
    return found == _offersByType.end() ? nullptr : found->second.get();
}

std::vector<BankType> SpecialOffersController::ActiveOfferTypes() const {
    std::vector<BankType> types;
    for (const BaseSpecialOfferController* offer : _orderedActiveOffers) types.push_back(offer->Type);
    return types;
}

// Sets the controllers going without asking for slots, groups or incompatible types, and leaves
// the active list alone. Later looks of Update take them up as far as free slots and CanStart
// allow.
void SpecialOffersController::DebugStart() {
    for (BaseSpecialOfferController* offer : _allOffers) {
        if (!offer->IsActive()) offer->TryPrepareForActivation();
        if (offer->IsReadyForActivation()) offer->Activate();
    }
}

// Also makes controllers for types that Init leaves out. They go into _offersByType, so GetOffer
// finds them, but not into _allOffers, so Update passes them by.
void SpecialOffersController::DebugStartResting(BankType type) {
    auto& offer = _offersByType[type];
    if (!offer) {
        offer = CreateSpecialOfferController(*this, type);
        offer->LoadFromData();
    }
    if (!offer->IsActive()) offer->TryPrepareForActivation();
    if (offer->IsReadyForActivation()) offer->Activate();
    offer->InitBundle();
}

std::vector<SpecialOffersController::DataBankIds> SpecialOffersController::ActiveOfferIds() const {
    std::vector<DataBankIds> ids;
    for (const BaseSpecialOfferController* offer : _orderedActiveOffers)
        if (const BankLibItem* pack = offer->CurrentMainBankItem()) ids.push_back({pack->id, offer->BankIds()});
    return ids;
}

std::vector<SpecialOffersController::DataBankIds> SpecialOffersController::InactiveOffersIds() const {
    std::vector<DataBankIds> ids;
    for (BaseSpecialOfferController* offer : _inactiveOffers)
        if (const BankLibItem* pack = offer->GetCurrentMainBankItemIfInactive())
            ids.push_back({pack->id, offer->BankIds()});
    return ids;
}

// --- Kinds

std::unique_ptr<BaseSpecialOfferController> CreateSpecialOfferController(SpecialOffersController& offers,
                                                                         BankType type) {
    // The class travels as an argument, so that the template parameter is deduced and the call
    // needs no explicit one.
    const auto make = [&]<class Offer>(std::type_identity<Offer>) -> std::unique_ptr<BaseSpecialOfferController> {
        return std::make_unique<Offer>(offers, type);
    };
    using enum BankType;
    switch (type) {
    case Conversion:
    case ConversionEvent:
        return make(std::type_identity<FirstPaySpecialOfferController>());
    case MoneyBox:
        return make(std::type_identity<MoneyBoxSpecialOfferController>());
    case WithImage:
    case WithImageEvent:
        return make(std::type_identity<WithImageSpecialOfferController>());
    case SimpleOffer:
        return make(std::type_identity<SimpleSpecialOfferController>());
    case NpcSkinConversion:
        return make(std::type_identity<NpcSkinConversionSpecialOfferController>());
    case DecorPlusNpcSkin:
        return make(std::type_identity<DecorPlusNpcSkinSpecialOfferController>());
    case SubscriptionDisposable:
        return make(std::type_identity<SubscriptionOfferController>());
    case DoubleSpecialOfferWithSkin:
        return make(std::type_identity<DoubleSpecialOfferWithSkinController>());
    case AFK:
        return make(std::type_identity<AfkSpecialOfferController>());
    case DecorSkinConversion:
        return make(std::type_identity<DecorSkinConversionSpecialOfferController>());
    case DoubleSpecialOffer:
        return make(std::type_identity<DoubleSpecialOfferController>());
    case ShorBPOffer:
    case RegularBPOffer:
        return make(std::type_identity<BattlePassSpecialOfferController>());
    case ShortBPExtension:
    case RegularBPExtension:
        return make(std::type_identity<BattlePassExtensionSpecialOfferController>());
    case BoostsOffer:
        return make(std::type_identity<BoostsSpecialOfferController>());
    case DoubleBPOffer:
        return make(std::type_identity<DoubleBattlePassSpecialOfferController>());
    case ShorSaleBPOffer:
    case RegularSaleBPOffer:
        return make(std::type_identity<BattlePassSaleSpecialOfferController>());
    case CoinsForBeginners:
        return make(std::type_identity<CoinsForBeginnersSpecialOfferController>());
    case TripleSpecialOffer:
        return make(std::type_identity<TripleSpecialOfferController>());
    case Cascade:
        return make(std::type_identity<CascadeSpecialOfferController>());
    case PiggyBank:
        return make(std::type_identity<PiggyBankSpecialOfferController>());
    // No offers. They are named so that the compiler tells of a kind that was forgotten above.
    case None:
    case NotUsed5:
    case NotUsed8:
    case NotUsed13:
    case WithTurns:
    case BattlePass:
    case Newbie:
    case NotUsed23:
    case BPDecorEventMultiplier:
    case SimpleBank1:
    case SimpleBank2:
    case SimpleBank3:
    case SimpleBank4:
    case SimpleBank5:
    case SimpleBank6:
    case Bundle1:
    case Bundle2:
    case Bundle3:
    case Bundle4:
    case Bundle5:
    case Bundle6:
        break;
    }
    // Reached by the kinds without offers and by a value outside the enum. Because this throws, a
    // caller never gets a null controller. A value without a name is given by its number.
    const std::string_view name = Platform::NameOf(type);
    throw Base::Error(Base::Format("can't create offer controller for type: {0}",
                                   name.empty() ? std::to_string(static_cast<int>(type)) : std::string(name)));
}

} // namespace Quillmont::Game
