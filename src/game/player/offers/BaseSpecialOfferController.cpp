/*
 * Runs the life of one special offer: a pack is chosen, sold for a limited time, and followed by a
 * pause before the next. The stored start and purchase times tell whether the offer is active,
 * bought or rested, so no flag for these is kept. Init comes first, since it checks the record and
 * loads the current pack; then TryPrepareForActivation picks a pack, and Activate puts it on sale
 * and asks for its bundle. Derived classes choose the pack and decide what a purchase means for
 * the record.
 */
#include "game/player/offers/BaseSpecialOfferController.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/economy/AdsPriceController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/rules/LevelShowRanges.h"
#include "game/player/rules/Targeting.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

using Save::SpecialOfferItem;

namespace {

BaseSpecialOfferController::Packs PacksOfType(BankType type) {
    const auto packs = BankLibrary::Get().GetItemsByType(type);
    return {packs.begin(), packs.end()};
}

/// A limit of 0 is none.
bool IsBelow(int count, int limit) { return limit <= 0 || count < limit; }

} // namespace

BaseSpecialOfferController::BaseSpecialOfferController(SpecialOffersController& offers, BankType type,
                                                       std::optional<EWhat> what)
    : Type(type), TypeItem(BankTypeLibrary::Get().GetItem(type)), _offers(offers), _bankItems(PacksOfType(type)) {
    if (what) _additionalFactories.emplace(*what);
}

SpecialOfferItem& BaseSpecialOfferController::Data() const { return OfferRecords::GetOffer(_offers.Data(), Type); }
std::int64_t BaseSpecialOfferController::ServerNow() { return IGameClock::Get().ServerNow(); }

bool BaseSpecialOfferController::CompareByActiveOrder(const BaseSpecialOfferController* a,
                                                      const BaseSpecialOfferController* b) {
    return BankLibItem::CompareBySequence(a->_currentMainBankItem, b->_currentMainBankItem);
}

// --- The record

void BaseSpecialOfferController::Init(bool adsOffersEnabled) {
    _isAdsOffer = adsOffersEnabled && AdsPlace() != EAdsPlace{};
    _adsCanBeShown = _isAdsOffer && IOfferGame::Get().CanShowAdsEver(AdsPlace());
    // Without a connection a record that fails the test is kept and loaded as it is, so
    // LoadFromData has to cope with ids the library does not know.
    if (!TestDataIsConsistent() && Core::InternetChecker::IsConnectionAvailable()) {
        const SpecialOfferItem before = Data();
        ResetDataConsistency();
        if (Data() != before) _offers.SaveState(); // else every start would have news for the server
    }
    LoadFromData();
}

bool BaseSpecialOfferController::TestBankItemIdIsValidForThisOffer(int bankId) const {
    const BankLibItem* pack = BankLibrary::Get().GetItem(bankId);
    return pack && pack->type == Type;
}

bool BaseSpecialOfferController::TestDataIsConsistent() {
    const SpecialOfferItem& data = Data();
    const bool isPast =
        data.beginShowTime != 0 && data.beginShowTime <= ServerNow() && data.beginBuyTime <= ServerNow();
    // A stored pack needs a show that has begun, with neither time later than the server's: a
    // beginShowTime of 5000 fails while the server says 4000. With no pack stored the times are
    // not looked at.
    if (data.bankId != 0 && !(isPast && TestBankItemIdIsValidForThisOffer(data.bankId))) return false;
    return std::ranges::all_of(data.bankIds, [this](int id) { return TestBankItemIdIsValidForThisOffer(id); });
}

void BaseSpecialOfferController::ResetDataConsistency() {
    SpecialOfferItem& data = Data();
    // The counts of purchases and shows survive here, so the limits keep holding; ForgetCounters
    // is for classes that want them gone too.
    data.bankId = data.marketId = data.beginShowTime = data.beginBuyTime = 0;
    data.crystalsInMoneyBox = data.prevCrystalsInMoneyBox = 0;
    data.windowShowed = data.windowShowedInCurrentCondition = false;
    data.bankIds.clear();
}

void BaseSpecialOfferController::ForgetCounters() {
    Data().boughtBankItems.clear();
    Data().boughtMarketItems.clear();
}

void BaseSpecialOfferController::LoadFromData() { SetCurrentMainBankItem(Data().bankId); }

void BaseSpecialOfferController::SetCurrentMainBankItem(int bankId) {
    Data().bankId = bankId;
    _currentMainBankItem = BankLibrary::Get().GetItem(bankId);
}

// --- Its times

std::int64_t BaseSpecialOfferController::CurrentDuration() const {
    return _currentMainBankItem ? _currentMainBankItem->duration : 0;
}

bool BaseSpecialOfferController::IsActive() const {
    const std::int64_t now = ServerNow();
    if (now == 0 || !_currentMainBankItem || !CheckBattlePassActual()) return false;
    const SpecialOfferItem& data = Data();
    const int days = _currentMainBankItem->countDays;
    // A pack with days stays active after its purchase until the counter reaches them: with
    // countDays 7 a counter of 6 is active, 7 is not. This comes before the other tests because
    // the purchase would make them fail.
    if (days > 0 && data.beginBuyTime != 0) return data.dailyRewardCounter < days;
    // The end is exclusive: begun at 1000 with a duration of 600, the show is active at 1599 and
    // over at 1600. A record never shown has both times 0 and fails the first comparison.
    return data.beginBuyTime < data.beginShowTime && (!_isAdsOffer || _adsCanBeShown) &&
           now < data.beginShowTime + CurrentDuration() && IsStillOfUse();
}

/// What it was offered for may have been had elsewhere meanwhile.
bool BaseSpecialOfferController::IsStillOfUse() const {
    return Targeting::LacksNamedThings(_currentMainBankItem->targeting, Player::Get().GetData());
}

bool BaseSpecialOfferController::IsBought() const {
    const SpecialOfferItem& data = Data();
    return data.beginShowTime != 0 && data.beginBuyTime != 0 && data.beginBuyTime >= data.beginShowTime;
}

int BaseSpecialOfferController::GetLeftTime() const {
    const std::int64_t now = ServerNow();
    if (now == 0 || !_currentMainBankItem) return 0;
    const SpecialOfferItem& data = Data();
    const std::int64_t days = _currentMainBankItem->countDays;
    // After the purchase of a pack with days the time runs from the purchase: 7 days give 604800
    // seconds from beginBuyTime. Otherwise it runs to the end of the show.
    const std::int64_t end = days >= 1 && data.beginBuyTime >= 1
                                 ? data.beginBuyTime + days * Core::TimeUtil::SECONDS_PER_DAY
                                 : data.beginShowTime + CurrentDuration();
    return static_cast<int>(std::max<std::int64_t>(0, end - now));
}

int BaseSpecialOfferController::TimePassedFromBeginning() const {
    const int begin = Data().beginShowTime;
    return begin == 0 ? 0 : static_cast<int>(IGameClock::Get().Now() - begin);
}

void BaseSpecialOfferController::TryPrepareForActivation() {
    _preparedMainBankItem = nullptr;
    if (_currentMainBankItem) {
        const SpecialOfferItem& data = Data();
        // An unsold show rests after its full duration, a sold one from the moment of purchase.
        // Begun at 1000 with duration 600 and cdTimeout 300, the next may come at 1900; bought at
        // 1200 with cdShop 500, at 1700. With no current pack there is nothing to wait for.
        const std::int64_t rested = data.beginBuyTime < data.beginShowTime
                                        ? data.beginShowTime + CurrentDuration() + _currentMainBankItem->cdTimeout
                                        : std::int64_t{data.beginBuyTime} + _currentMainBankItem->cdShop;
        if (ServerNow() < rested) return;
    }
    _preparedMainBankItem = PrepareNextMainBankItemForActivation();
}

/// What was prepared serves once: the next show has to be earned anew.
void BaseSpecialOfferController::Activate() {
    // Needs a successful TryPrepareForActivation before it, because BeginShow dereferences the
    // prepared pack without a test.
    ActivatePrepared();
    _preparedMainBankItem = nullptr;
}

void BaseSpecialOfferController::ActivatePrepared() {
    BeginShow();
    AddShowCount();
}

void BaseSpecialOfferController::BeginShow() {
    SpecialOfferItem& data = Data();
    data.windowShowed = false;
    data.beginShowTime = static_cast<int>(ServerNow());
    data.beginBuyTime = 0;
    SetCurrentMainBankItem(_preparedMainBankItem->id);
    // The number moves and the state goes back to Idle before InitBundle: an answer to an older
    // request is then ignored, and InitBundle does not stop at the Done or Impossible of the last
    // pack.
    ++_loadNumber;
    _mainFactory = ELoading::Idle;
    _factory = nullptr;
    if (_additionalFactories) _additionalFactories->Clear();
    InitBundle();
    if (AdsPriceController* films = Player::Get().AdsPrice)
        films->RemoveTransaction(AdsPriceController::GetId(*_currentMainBankItem));
    // In group offers bankIds still lists the last show's packs at this point, and those are the
    // ones set back.
    ReturnToFullBuyCount();
}

void BaseSpecialOfferController::AddShowCount() {
    // CheckLimits normally reads the range count for packs with ranges and the record's count for
    // the others, so the show must be added in the matching place.
    if (!_currentMainBankItem->showRanges.empty()) AddShowToLevelShowRangeItem(_currentMainBankItem->id);
    else ++OfferRecords::TakeState(Data().boughtBankItems, Data().bankId).showCount;
}

void BaseSpecialOfferController::ForceDeactivation() {
    const int rest = _currentMainBankItem ? _currentMainBankItem->cdTimeout : 0;
    // The start is moved back so far that show and pause are both over: at 5000 with duration 600
    // and pause 300 it becomes 4100, and an unsold offer may be prepared at 5000.
    Data().beginShowTime = static_cast<int>(ServerNow() - CurrentDuration() - rest);
    _offers.SaveState();
}

void BaseSpecialOfferController::CheckMissedOffer() {
    SpecialOfferItem& data = Data();
    if (IsActive()) data.wasMissed = false;
    else if (_currentMainBankItem && data.beginBuyTime < data.beginShowTime && !data.wasMissed) {
        LogMiss();
        data.wasMissed = true;
    }
}

void BaseSpecialOfferController::LogMiss() {
    IOfferGame::Get().LogActivity(*this, {}, _isAdsOffer ? "bank_miss_ads" : "bank_miss");
}

Drops BaseSpecialOfferController::GoodsOf(const BankLibItem& pack) const { return Drops::Known(pack.drop); }

void BaseSpecialOfferController::SavePurchase() {
    _offers.SaveState();
    Player::Get().ForcedSave();
}

void BaseSpecialOfferController::EndWithPurchase(bool forcesUpdate) {
    SpecialOfferItem& data = Data();
    // The clock read here may be behind the stored start. A purchase at 940 of a show begun at
    // 1000 is stored as 1000, since a smaller value would read as unsold; IsBought takes equal
    // times as bought.
    data.beginBuyTime = std::max(static_cast<int>(IGameClock::Get().ServerOrDeviceNow()), data.beginShowTime);
    SavePurchase();
    if (forcesUpdate) _offers.SetForceUpdate();
    _offers.Update();
}

// --- Which pack comes next

bool BaseSpecialOfferController::Passes(const BankLibItem& pack, const std::function<bool()>& test) {
    // An error in one pack's rules counts as not passing, so the search goes on with the next
    // pack. Exceptions of other types go through to the caller.
    try {
        return test();
    } catch (const Base::Error& error) {
        Core::Debug::LogErrorFormat("Ошибка в таргетинге акционки id {0}. Error: {1}", pack.id, error.Message());
        return false;
    }
}

bool BaseSpecialOfferController::IsForPlayer(const BankLibItem& pack) {
    return Passes(pack, [&] { return Player::Get().CheckTargeting(pack.targeting); });
}

bool BaseSpecialOfferController::CheckLimits(const BankLibItem& pack, ECheckMode mode) const {
    const auto state = OfferRecords::FindState(Data().boughtBankItems, pack.id);
    const bool countsByRange = mode != ECheckMode::WithoutRange && !pack.showRanges.empty();
    // WithoutRange tests purchases and the record's shows, RangeOnly tests just the shows in the
    // range, and Everything tests purchases plus the range count where the pack has ranges, else
    // the record's shows. RangeOnly passes a pack without ranges at once.
    if (mode != ECheckMode::RangeOnly && !IsBelow(state.buyCount, pack.limitShop)) return false;
    if (countsByRange) return IsBelow(GetLevelShowRangeItemLimitShows(pack.id), pack.limitShow);
    return mode == ECheckMode::RangeOnly || IsBelow(state.showCount, pack.limitShow);
}

bool BaseSpecialOfferController::CheckLimits(const MarketLibItem& item, const BankLibItem& pack) const {
    const auto state = OfferRecords::FindState(Data().boughtMarketItems, item.id);
    return IsBelow(state.buyCount, pack.limitShop) && IsBelow(state.showCount, pack.limitShow);
}

// --- Its window

bool BaseSpecialOfferController::IsReadyToShow() const {
    return _mainFactory == ELoading::Done && IsActive() && (!_additionalFactories || _additionalFactories->AreReady());
}

bool BaseSpecialOfferController::IsOfLastActive() const {
    const auto& last = _offers.Data().lastActiveOffersMainBankIds;
    return _currentMainBankItem && std::ranges::find(last, _currentMainBankItem->id) != last.end();
}

bool BaseSpecialOfferController::IsReadyToShowNoConnection() const {
    // The main bundle's state is not asked, because LoadCacheFactory fills the factory without
    // changing it. While the server's time is unknown, having been among the last active offers is
    // enough.
    return _factory && IsOfLastActive() && (ServerNow() == 0 || IsActive());
}

bool BaseSpecialOfferController::WantsToShowSpecialWindow(bool) const {
    const bool opensAtStart = ControlLibrary::Client()->showOffersOnStart && !_windowWasShownInCurrentSession;
    return IsReadyToShow() && (!IsWindowSeen() || opensAtStart);
}

void BaseSpecialOfferController::OnWindowShown() {
    _windowWasShownInCurrentSession = true;
    Data().windowShowed = true;
    Data().lastWindowShowTimeStemp = static_cast<int>(IGameClock::Get().Now());
    _offers.SaveState();
}

void BaseSpecialOfferController::OpenWindow(bool manual, Done onDone) {
    IOfferGame::Get().OpenWindow(*this, manual, std::move(onDone));
}

void BaseSpecialOfferController::InitBundle() {
    if (!_currentMainBankItem || _mainFactory == ELoading::InProcess || _mainFactory == ELoading::Impossible) return;
    if (_mainFactory == ELoading::Done) {
        if (_additionalFactories) _additionalFactories->TryGet(*_currentMainBankItem);
        return;
    }
    const Core::BundleLibItem* bundle = _currentMainBankItem->Bundle();
    if (!bundle) {
        _mainFactory = ELoading::Impossible;
        return Core::Debug::LogErrorFormat("Offer type: {0} - bundle is null! Offer will not show. Bank id: {1}",
                                           Platform::NameOf(Type), _currentMainBankItem->id);
    }
    // Set before Open, so that an answer given within the call is not overwritten and a second
    // call does not ask twice.
    _mainFactory = ELoading::InProcess;
    IBundles::Get().Open(*bundle, Bind(this, [this, number = _loadNumber](BundleRef factory) {
        if (number == _loadNumber) OnBundle(std::move(factory));
    }));
}

void BaseSpecialOfferController::OnBundle(BundleRef factory) {
    _mainFactory = factory ? ELoading::Done : ELoading::Idle;
    if (!factory) return; // the next look tries again
    _factory = std::move(factory);
    if (_additionalFactories) _additionalFactories->TryGet(*_currentMainBankItem);
    NewOfferActivatedEvent.Raise();
}

void BaseSpecialOfferController::LoadCacheFactory() {
    const Core::BundleLibItem* bundle = _currentMainBankItem ? _currentMainBankItem->Bundle() : nullptr;
    if (!bundle) return;
    IBundles::Get().Open(*bundle, Bind(this, [this, number = _loadNumber](BundleRef factory) {
        // The loading state stays as it is, so IsReadyToShow does not take the cached bundle for a
        // finished load. A factory that is already there is not replaced.
        if (number == _loadNumber && !_factory) _factory = std::move(factory);
    }));
}

} // namespace Quillmont::Game
