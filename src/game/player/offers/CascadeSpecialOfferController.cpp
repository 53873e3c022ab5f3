/*
 * Sells a chain of paid packs and free market items that share one bundle. Preparation walks the
 * sorted packs and collects one bundle's packs together with its gifts; activation writes both
 * lists to the record, and each step taken raises a purchase count there. Taking the last step
 * settles the counts and ends the show, with the number of packs kept in the record for the next
 * preparation.
 */
#include "game/player/offers/CascadeSpecialOfferController.h"
#include "core/logging/Debug.h"
#include "game/player/rules/LevelShowRanges.h"

namespace Quillmont::Game {

using Save::SpecialOfferItem;

CascadeSpecialOfferController::CascadeSpecialOfferController(SpecialOffersController& offers, BankType type)
    : GroupSpecialOfferController(offers, type, {}) {
    SortBankItems(BankLibItem::CompareByBundleId);
}

// --- The record

bool CascadeSpecialOfferController::TestDataIsConsistent() {
    // The group's own test is passed over, because it compares the number of packs with one fixed
    // count, while here packs and gifts together make 12, such as 5 and 7.
    if (!BaseSpecialOfferController::TestDataIsConsistent()) return false;
    const SpecialOfferItem& data = Data();
    if (data.bankIds.empty()) return data.bankId == 0;
    if (data.bankIds.size() + data.marketIds.size() != STEP_COUNT || data.bankIds.front() != data.bankId) return false;
    // The base test has found each stored pack in the library, so the pack lookups here cannot be
    // null. The gifts were not looked up yet and are tested for null below.
    const BankLibItem& main = *BankLibrary::Get().GetItem(data.bankId);
    const auto isPaidStep = [&](int id) {
        const BankLibItem& pack = *BankLibrary::Get().GetItem(id);
        return pack.bundle == main.bundle && pack.sequence == main.sequence;
    };
    const auto isGift = [&](int id) {
        const MarketLibItem* gift = MarketLibrary::Get().GetItem(id);
        return gift && gift->bundle == main.bundle;
    };
    return std::ranges::all_of(data.bankIds, isPaidStep) && std::ranges::all_of(data.marketIds, isGift);
}

void CascadeSpecialOfferController::ResetDataConsistency() {
    GroupSpecialOfferController::ResetDataConsistency();
    Data().marketIds.clear();
}

void CascadeSpecialOfferController::LoadFromData() {
    GroupSpecialOfferController::LoadFromData();
    _currentMarketItems.clear();
    for (const int id : Data().marketIds)
        if (const MarketLibItem* gift = MarketLibrary::Get().GetItem(id)) _currentMarketItems.push_back(gift);
}

// --- Shows

/// Only the last of all packs completes a cascade: so it has every pack of its bundle.
const BankLibItem* CascadeSpecialOfferController::PrepareNextMainBankItemForActivation() {
    const BankLibItem* main = nullptr;
    Gifts gifts;
    Packs others;
    for (const BankLibItem* pack : OrderedBankItems()) {
        if (!IsForPlayer(*pack)) continue;
        if (!main) {
            const auto found = MarketLibrary::Get().GetItemsByBundle(pack->bundle);
            gifts.assign(found.begin(), found.end());
            others.clear();
            if (!gifts.empty()) main = pack;
            else
                Core::Debug::LogErrorFormat(
                    "Cascade PrepareNextMainBankItemForActivation: didn't find marketItem for bankitem id: {0}",
                    pack->id);
            continue;
        }
        // One limit with room is enough: the first pack's, that of a pack without ranges, or those
        // of all gifts together. The gift test cannot pass on an empty list, since a pack without
        // gifts never becomes main.
        const bool isWithin = pack->bundle == main->bundle && CheckAndUpdateLevelShowRange(*main) &&
                              (CheckLimits(*main) || (pack->showRanges.empty() && CheckLimits(*pack)) ||
                               CheckLimitMarketItems(gifts, *main));
        if (pack->bundle != main->bundle) LogNoPair(*main);
        if (!isWithin) {
            main = nullptr;
            continue;
        }
        others.push_back(pack);
        if (pack != OrderedBankItems().back()) continue;
        // The record still holds as many ids as the last cascade had packs: after 5, this bundle
        // must give the main pack and 4 others, or nothing is prepared.
        if (!BankIds().empty() && BankIds().size() != others.size() + 1) return nullptr;
        _preparedMarketItems = std::move(gifts);
        return PrepareGroup(*main, std::move(others));
    }
    return nullptr;
}

bool CascadeSpecialOfferController::CheckLimitMarketItems(const Gifts& gifts, const BankLibItem& main) const {
    return std::ranges::all_of(gifts, [&](const MarketLibItem* gift) { return CheckLimits(*gift, main); });
}

void CascadeSpecialOfferController::ActivatePrepared() {
    _currentMarketItems = _preparedMarketItems;
    // The new gift ids are stored before the group's activation, whose BeginShow reads marketIds
    // through ReturnToFullBuyCount; at that moment bankIds still lists the last show's packs.
    Data().marketIds.clear();
    for (const MarketLibItem* gift : _currentMarketItems) Data().marketIds.push_back(gift->id);
    GroupSpecialOfferController::ActivatePrepared();
}

void CascadeSpecialOfferController::ReturnToFullBuyCount() {
    GroupSpecialOfferController::ReturnToFullBuyCount();
    SpecialOfferItem& data = Data();
    for (const int id : data.marketIds) {
        OfferRecords::ItemState& state = OfferRecords::TakeState(data.boughtMarketItems, id);
        state.buyCount = state.fullBuyCount;
    }
}

// --- Steps

bool CascadeSpecialOfferController::IsCurrentGift(int marketItemId) const {
    return std::ranges::find(_currentMarketItems, marketItemId, &MarketLibItem::id) != _currentMarketItems.end();
}

bool CascadeSpecialOfferController::AreAllStepsTaken() const {
    return AreAllBought() && std::ranges::all_of(_currentMarketItems, [this](const MarketLibItem* gift) {
               return TestSubItemBought(OfferSubItemType::Market, gift->id);
           });
}

void CascadeSpecialOfferController::SettleAllSteps() {
    SettleAll();
    SpecialOfferItem& data = Data();
    // The first pack's count stands for the whole cascade: at 3, each gift gets a fullBuyCount of
    // 3. The list of packs must not be empty.
    const int count = OfferRecords::FindState(data.boughtBankItems, CurrentBankItems().front()->id).buyCount;
    for (const MarketLibItem* gift : _currentMarketItems)
        OfferRecords::TakeState(data.boughtMarketItems, gift->id).fullBuyCount = count;
}

bool CascadeSpecialOfferController::OnSubItemBought(OfferSubItemType subItemType, int subItemId) {
    const bool isPaid = subItemType == OfferSubItemType::Bank;
    const bool isStep = isPaid ? IsCurrent(subItemId) : IsCurrentGift(subItemId);
    if (isStep) {
        SpecialOfferItem& data = Data();
        ++OfferRecords::TakeState(isPaid ? data.boughtBankItems : data.boughtMarketItems, subItemId).buyCount;
        // A step that is not the last is only saved, and the show goes on. An id that is no step
        // skips this block, so the show ends without a count being raised.
        if (!AreAllStepsTaken()) {
            SavePurchase();
            return false;
        }
        SettleAllSteps();
    }
    // The first pack stands for all; their number stays, by which the next preparation knows them.
    EndWithPack(CurrentMainBankItem() ? CurrentMainBankItem()->id : 0, BankIds().size());
    return isStep;
}

} // namespace Quillmont::Game
