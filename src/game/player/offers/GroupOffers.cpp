/*
 * Handles offers that sell several packs together, some with a market item beside them. The
 * classes sort the library's packs, and preparation walks that order until it finds a complete
 * set, which is held back until activation moves it into the record. A purchase raises buyCount; a
 * completed set has its count copied to fullBuyCount, while the next show sets the counts of an
 * unfinished one back. The main pack stands at the front of bankIds, and the consistency test and
 * the settling of counts depend on that place.
 */
#include "game/player/offers/GroupOffers.h"
#include "core/logging/Debug.h"
#include "game/player/rules/LevelShowRanges.h"

namespace Quillmont::Game {

using Save::SpecialOfferItem;

GroupSpecialOfferController::GroupSpecialOfferController(SpecialOffersController& offers, BankType type, Rules rules,
                                                         std::optional<EWhat> what)
    : BaseSpecialOfferController(offers, type, what), _rules(rules), _orderedBankItems(BankItems()) {}

void GroupSpecialOfferController::SortBankItems(bool (*isBefore)(const BankLibItem*, const BankLibItem*)) {
    // Stable, so that a second sort keeps the order of the first among equal packs; the triple
    // offer sorts twice for this.
    std::ranges::stable_sort(_orderedBankItems, isBefore);
}

// --- The record

bool GroupSpecialOfferController::TestDataIsConsistent() {
    if (!BaseSpecialOfferController::TestDataIsConsistent()) return false;
    SpecialOfferItem& data = Data();
    if (data.bankIds.empty()) return data.bankId == 0;
    // This test also completes the record: with findsMain a missing bankId is taken from the front
    // of bankIds, so ids 7 and 8 with bankId 0 give bankId 7.
    if (data.bankId == 0 && _rules.findsMain) data.bankId = data.bankIds.front();
    if (data.bankIds.size() != _rules.count || data.bankIds.front() != data.bankId) return false;
    // The base test has found each id of bankIds in the library, and the front equals bankId, so
    // neither lookup here gives null.
    const BankLibItem& main = *BankLibrary::Get().GetItem(data.bankId);
    return std::ranges::all_of(data.bankIds, [&](int id) {
        const BankLibItem& pack = *BankLibrary::Get().GetItem(id);
        return (!_rules.sameBundle || pack.bundle == main.bundle) &&
               (!_rules.sameSequence || pack.sequence == main.sequence);
    });
}

void GroupSpecialOfferController::ResetDataConsistency() {
    BaseSpecialOfferController::ResetDataConsistency();
    ForgetCounters();
}

void GroupSpecialOfferController::LoadFromData() {
    BaseSpecialOfferController::LoadFromData();
    _currentBankItems.clear();
    for (const int id : Data().bankIds)
        if (const BankLibItem* pack = BankLibrary::Get().GetItem(id)) _currentBankItems.push_back(pack);
    _currentMarketItem = MarketLibrary::Get().GetItem(Data().marketId);
}

void GroupSpecialOfferController::SetCurrentMarketItem(const MarketLibItem* item) {
    _currentMarketItem = item;
    Data().marketId = item ? item->id : 0;
}

// --- Shows

const BankLibItem* GroupSpecialOfferController::PrepareGroup(const BankLibItem& main, Packs others) {
    // The other packs wait here until ActivatePrepared, while the main pack goes back through
    // TryPrepareForActivation. The next successful search overwrites them.
    _preparedOthers = std::move(others);
    return &main;
}

/// Half-finished purchases are forgotten for the packs of the last show, and shows are counted for the new ones.
void GroupSpecialOfferController::ActivatePrepared() {
    BeginShow();
    // Only now may the lists change: BeginShow has just set back the counts of the packs in the
    // old bankIds. The main pack goes in front, as the consistency test demands, and AddShowCount
    // has to wait for the new ids.
    _currentBankItems = {CurrentMainBankItem()};
    _currentBankItems.insert(_currentBankItems.end(), _preparedOthers.begin(), _preparedOthers.end());
    Data().bankIds.clear();
    for (const BankLibItem* pack : _currentBankItems) Data().bankIds.push_back(pack->id);
    AddShowCount();
}

void GroupSpecialOfferController::AddShowCount() {
    SpecialOfferItem& data = Data();
    // Unlike in the base class, a pack with ranges is counted in the record as well; the range
    // count is added for the main pack alone.
    for (const int id : data.bankIds) ++OfferRecords::TakeState(data.boughtBankItems, id).showCount;
    if (data.marketId != 0) ++OfferRecords::TakeState(data.boughtMarketItems, data.marketId).showCount;
    if (!CurrentMainBankItem()->showRanges.empty()) AddShowToLevelShowRangeItem(CurrentMainBankItem()->id);
}

void GroupSpecialOfferController::ReturnToFullBuyCount() {
    SpecialOfferItem& data = Data();
    const auto reopen = [](OfferRecords::ItemStates& states, int id) {
        OfferRecords::ItemState& state = OfferRecords::TakeState(states, id);
        // With buyCount 3 and fullBuyCount 2 the unfinished round is undone and both are 2. An id
        // listed twice does no harm, as the second pass changes nothing.
        state.buyCount = state.fullBuyCount;
    };
    for (const int id : data.bankIds) reopen(data.boughtBankItems, id);
    if (data.marketId != 0) reopen(data.boughtMarketItems, data.marketId);
}

void GroupSpecialOfferController::LogNoPair(const BankLibItem& pack) {
    Core::Debug::LogErrorFormat("WithImage PrepareNextMainBankItemForActivation: didn't find pair for bankitem id: {0}",
                                pack.id);
}

// --- Purchases

const BankLibItem& GroupSpecialOfferController::CheapestPack() const {
    // Needs a list that is not empty; among equal prices the first pack is taken.
    return **std::ranges::min_element(_currentBankItems, {}, &BankLibItem::price);
}

Drops GroupSpecialOfferController::GoodsOf(const BankLibItem& pack) const {
    std::vector<DropData> drop;
    for (const BankLibItem* part : PartsOf(pack)) drop.insert(drop.end(), part->drop.begin(), part->drop.end());
    return Drops::Known(drop);
}

Drops GroupSpecialOfferController::WithDecorAtLast(Drops goods, OfferSubItemType type, int id) const {
    // The item being bought is treated as taken, whether or not its count is raised already. With
    // packs 7 and 8 and no market item, buying 8 after 7 gives the cheaper pack's decor, and
    // buying 8 first gives none.
    const auto isLeft = [&](OfferSubItemType otherType, int otherId) {
        return (otherType != type || otherId != id) && !TestSubItemBought(otherType, otherId);
    };
    goods.decorSkins.clear();
    if (_currentMarketItem && isLeft(OfferSubItemType::Market, _currentMarketItem->id)) return goods;
    for (const BankLibItem* pack : _currentBankItems)
        if (isLeft(OfferSubItemType::Bank, pack->id)) return goods;
    if (!_currentBankItems.empty()) goods.decorSkins = Drops::Known(CheapestPack().drop).decorSkins;
    return goods;
}

bool GroupSpecialOfferController::TestSubItemBought(OfferSubItemType subItemType, int subItemId) const {
    const SpecialOfferItem& data = Data();
    const auto& states = subItemType == OfferSubItemType::Bank ? data.boughtBankItems : data.boughtMarketItems;
    return OfferRecords::IsBought(OfferRecords::FindState(states, subItemId));
}

bool GroupSpecialOfferController::IsCurrent(int bankItemId) const {
    return std::ranges::find(_currentBankItems, bankItemId, &BankLibItem::id) != _currentBankItems.end();
}

bool GroupSpecialOfferController::AreAllBought() const {
    return (!_currentMarketItem || TestSubItemBought(OfferSubItemType::Market, _currentMarketItem->id)) &&
           std::ranges::all_of(_currentBankItems,
                               [this](const BankLibItem* pack) { return TestSubItemBought(pack->id); });
}

void GroupSpecialOfferController::SettleAll() {
    SpecialOfferItem& data = Data();
    // The first pack's count becomes the fullBuyCount of each member, the market item included: at
    // 3, they all get 3. The list must hold at least one pack.
    const int count = OfferRecords::FindState(data.boughtBankItems, _currentBankItems.front()->id).buyCount;
    for (const BankLibItem* pack : _currentBankItems)
        OfferRecords::TakeState(data.boughtBankItems, pack->id).fullBuyCount = count;
    if (_currentMarketItem)
        OfferRecords::TakeState(data.boughtMarketItems, _currentMarketItem->id).fullBuyCount = count;
}

void GroupSpecialOfferController::EndWithPack(int bankItemId, std::size_t times) {
    // The record is rewritten before EndWithPurchase saves it. Id 7 with times 3 stores 7 three
    // times; id 0 leaves no main pack, and the next preparation then waits for no pause.
    SetCurrentMainBankItem(bankItemId);
    if (CurrentMainBankItem()) _currentBankItems.assign(times, CurrentMainBankItem());
    else _currentBankItems.clear();
    if (bankItemId != 0) Data().bankIds.assign(times, bankItemId);
    else Data().bankIds.clear();
    EndWithPurchase();
}

// --- Pairs

const BankLibItem* PairSpecialOfferController::PrepareNextMainBankItemForActivation() {
    const BankLibItem* first = nullptr;
    for (const BankLibItem* pack : OrderedBankItems()) {
        if (!IsForPlayer(*pack)) continue;
        if (!first) {
            first = pack;
            continue;
        }
        // Packs are taken two by two in sorted order, and the first is released whatever the
        // outcome: after A and B fail, the search goes on with C and D. If the second pack has
        // ranges, only the first pack's limits count.
        const BankLibItem& main = *std::exchange(first, nullptr);
        if (main.bundle != pack->bundle) LogNoPair(main);
        else if (CheckAndUpdateLevelShowRange(main) &&
                 (CheckLimits(main) || (pack->showRanges.empty() && CheckLimits(*pack))))
            return PrepareGroup(main, {pack});
    }
    return nullptr;
}

bool PairSpecialOfferController::OnSubItemBought(int bankItemId) {
    const bool isCurrent = IsCurrent(bankItemId);
    if (isCurrent) {
        ++OfferRecords::TakeState(Data().boughtBankItems, bankItemId).buyCount;
        // A purchase that leaves the pair incomplete is saved, and the show stays open. The one
        // that completes it makes its pack the main one of the record; a pack outside the pair
        // ends the show uncounted.
        if (!AreAllBought()) {
            SavePurchase();
            return false;
        }
        SettleAll();
    }
    EndWithPack(bankItemId);
    return isCurrent;
}

SimpleSpecialOfferController::SimpleSpecialOfferController(SpecialOffersController& offers, BankType type)
    : PairSpecialOfferController(offers, type, {.count = 2, .sameSequence = true, .findsMain = true}) {
    SortBankItems(BankLibItem::CompareBySequence);
}

const BankLibItem* SimpleSpecialOfferController::PrepareNextMainBankItemForActivation() {
    const BankLibItem* first = nullptr;
    for (const BankLibItem* pack : OrderedBankItems()) {
        if (!IsForPlayer(*pack)) continue;
        // A pack of another sequence becomes the new first one: sequences 1, 2, 2 pair the second
        // with the third.
        if (!first || first->sequence != pack->sequence) {
            first = pack;
            continue;
        }
        if (TestPair(*first, *pack)) return PrepareGroup(*first, {pack});
        first = nullptr;
    }
    return nullptr;
}

Drops SimpleSpecialOfferController::GoodsOf(const BankLibItem& pack) const {
    return WithDecorAtLast(PairSpecialOfferController::GoodsOf(pack), OfferSubItemType::Bank, pack.id);
}

bool SimpleSpecialOfferController::TestPair(const BankLibItem& first, const BankLibItem& second) const {
    const auto isAnyWithin = [&](ECheckMode mode) { return CheckLimits(first, mode) || CheckLimits(second, mode); };
    if (!CheckAndUpdateLevelShowRange(first)) return false;
    if (second.showRanges.empty()) return isAnyWithin(ECheckMode::Everything);
    // The two conditions may be met by different packs: one may have purchases left while the
    // other has shows left in its range.
    return isAnyWithin(ECheckMode::WithoutRange) && isAnyWithin(ECheckMode::RangeOnly);
}

DoubleSpecialOfferController::DoubleSpecialOfferController(SpecialOffersController& offers, BankType type)
    : PairSpecialOfferController(offers, type, {.count = 2, .sameBundle = true, .sameSequence = true},
                                 EWhat::DecorAndNpcSkins) {
    SortBankItems(BankLibItem::CompareBySequence);
}

DoubleSpecialOfferWithSkinController::DoubleSpecialOfferWithSkinController(SpecialOffersController& offers,
                                                                           BankType type)
    : PairSpecialOfferController(offers, type, {.count = 2, .sameBundle = true, .findsMain = true}, EWhat::NpcSkins) {
    SortBankItems(BankLibItem::CompareByBundleId);
}

bool DoubleSpecialOfferWithSkinController::OnSubItemBought(OfferSubItemType subItemType, int subItemId) {
    if (subItemType == OfferSubItemType::Bank) return PairSpecialOfferController::OnSubItemBought(subItemId);
    // Anything but a pack raises no count here and ends the show with no main pack.
    EndWithPack(0);
    return false;
}

// --- Three and all

TripleSpecialOfferController::TripleSpecialOfferController(SpecialOffersController& offers, BankType type)
    : GroupSpecialOfferController(offers, type, {.count = 4, .sameBundle = true, .sameSequence = true},
                                  EWhat::DecorAndNpcSkins) {
    // The later sort decides: higher prices come first, and equal prices keep their sequence
    // order. The dearest pack of a set thereby becomes the main one.
    SortBankItems(BankLibItem::CompareBySequence);
    SortBankItems([](const BankLibItem* a, const BankLibItem* b) { return a->price > b->price; });
}

const BankLibItem* TripleSpecialOfferController::PrepareNextMainBankItemForActivation() {
    const BankLibItem* main = nullptr;
    Packs others;
    const auto drop = [&] {
        main = nullptr;
        others.clear();
    };
    for (const BankLibItem* pack : OrderedBankItems()) {
        if (!IsForPlayer(*pack)) continue;
        if (!main) {
            main = pack;
            continue;
        }
        // Three packs must follow the main one, so prices 40, 20, 15 and 10 in one bundle make a
        // set. A broken run is dropped and the search goes on, but a pack with ranges ends the
        // search altogether when the main pack is at its limits.
        if (main->bundle != pack->bundle) {
            LogNoPair(*main);
            drop();
        } else if (!CheckAndUpdateLevelShowRange(*main)) drop();
        else if (!pack->showRanges.empty() && !CheckLimits(*main)) return nullptr;
        else if (pack->showRanges.empty() && !CheckLimits(*main) && !CheckLimits(*pack)) drop();
        else if (others.push_back(pack); others.size() == 3) return PrepareGroup(*main, std::move(others));
    }
    return nullptr;
}

bool TripleSpecialOfferController::OnSubItemBought(int bankItemId) {
    bool isAllBought = false;
    if (IsCurrent(bankItemId)) {
        OfferRecords::ItemState& state = OfferRecords::TakeState(Data().boughtBankItems, bankItemId);
        ++state.buyCount;
        // Any purchase ends the show. The first pack stands for the whole set, and buying it
        // settles all; buying another closes only that pack's own count, so the next show takes
        // nothing back from it.
        isAllBought = TestSubItemBought(CurrentBankItems().front()->id);
        if (isAllBought) SettleAll();
        else state.fullBuyCount = state.buyCount;
    }
    if (isAllBought) SetCurrentMainBankItem(bankItemId);
    EndWithPurchase();
    return isAllBought;
}

bool TripleSpecialOfferController::OnPackBought(int packId) {
    OnSubItemBought(packId);
    return true;
}

GroupSpecialOfferController::Packs TripleSpecialOfferController::PartsOf(const BankLibItem& pack) const {
    const Packs& packs = CurrentBankItems();
    // The first pack gives the goods of the packs behind it and not its own. It is recognized by
    // address, so a copy of it would be taken for a single pack.
    if (packs.empty() || &pack != packs.front()) return {&pack};
    return {packs.begin() + 1, packs.end()};
}

// --- Three and a picture

WithImageSpecialOfferController::WithImageSpecialOfferController(SpecialOffersController& offers, BankType type)
    : GroupSpecialOfferController(offers, type, {.count = 2, .sameBundle = true, .findsMain = true},
                                  EWhat::SceneDecor) {
    SortBankItems(BankLibItem::CompareByBundleId);
}

bool WithImageSpecialOfferController::TestDataIsConsistent() {
    if (!GroupSpecialOfferController::TestDataIsConsistent()) return false;
    SpecialOfferItem& data = Data();
    if (data.bankId == 0) return true;
    const int bundle = BankLibrary::Get().GetItem(data.bankId)->bundle;
    // A missing market item is filled in from the bundle, so this test can change the record too.
    // The stored item has to share the pack's bundle.
    if (data.marketId == 0)
        if (const MarketLibItem* item = MarketLibrary::Get().GetItemByBundle(bundle)) data.marketId = item->id;
    const MarketLibItem* item = MarketLibrary::Get().GetItem(data.marketId);
    return item && item->bundle == bundle;
}

const BankLibItem* WithImageSpecialOfferController::PrepareNextMainBankItemForActivation() {
    const BankLibItem* first = nullptr;
    const MarketLibItem* item = nullptr;
    for (const BankLibItem* pack : OrderedBankItems()) {
        if (!IsForPlayer(*pack)) continue;
        if (!first) {
            // The market item is looked up together with the first pack, and a pack whose bundle
            // has none cannot start a pair.
            item = MarketLibrary::Get().GetItemByBundle(pack->bundle);
            if (item) first = pack;
            else
                Core::Debug::LogErrorFormat(
                    "WithImage PrepareNextMainBankItemForActivation: didn't find marketItem for bankitem id: {0}",
                    pack->id);
            continue;
        }
        const BankLibItem& main = *std::exchange(first, nullptr);
        if (main.bundle != pack->bundle) LogNoPair(main);
        else if (CheckAndUpdateLevelShowRange(main) &&
                 (CheckLimits(main) || (pack->showRanges.empty() && CheckLimits(*pack)) || CheckLimits(*item, main))) {
            _preparedMarketItem = item;
            return PrepareGroup(main, {pack});
        }
    }
    return nullptr;
}

void WithImageSpecialOfferController::ActivatePrepared() {
    // Set before the group's activation, whose AddShowCount reads marketId; any later, and the
    // show would be counted for the former item.
    SetCurrentMarketItem(_preparedMarketItem);
    GroupSpecialOfferController::ActivatePrepared();
}

bool WithImageSpecialOfferController::OnSubItemBought(OfferSubItemType subItemType, int subItemId) {
    const bool isPack = subItemType == OfferSubItemType::Bank;
    const bool isCurrent = isPack ? IsCurrent(subItemId) : CurrentMarketItem() && CurrentMarketItem()->id == subItemId;
    if (isCurrent) {
        SpecialOfferItem& data = Data();
        ++OfferRecords::TakeState(isPack ? data.boughtBankItems : data.boughtMarketItems, subItemId).buyCount;
        if (!AreAllBought()) {
            SavePurchase();
            return false;
        }
        SettleAll();
    }
    // A market item that ends the show leaves no main pack, while a pack that ends it becomes the
    // main one.
    EndWithPack(isPack ? subItemId : 0);
    return isCurrent;
}

Drops WithImageSpecialOfferController::GoodsOf(const BankLibItem& pack) const {
    return WithDecorAtLast(GroupSpecialOfferController::GoodsOf(pack), OfferSubItemType::Bank, pack.id);
}

Drops WithImageSpecialOfferController::GoodsOfMarketItem(Drops goods) const {
    // Needs a current market item, which is dereferenced without a test.
    return WithDecorAtLast(std::move(goods), OfferSubItemType::Market, CurrentMarketItem()->id);
}

} // namespace Quillmont::Game
