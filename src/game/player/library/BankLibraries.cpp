/*
 * Binds packs, offers and market items to their JSON keys and answers searches over them. The
 * searches walk the whole list on each call and return pointers to the library's own items, which
 * callers must not delete. The boost price builds on the search by boost, and the search for one
 * item by bundle on the search for all of them.
 */
#include "game/player/library/BankLibraries.h"
#include "core/logging/Debug.h"
#include "game/player/library/EconomyLibraries.h"

namespace Quillmont::Game {
namespace {

const DropItem* FindBoost(const MarketLibItem& item, int boostId) {
    // Drop() builds its result once and keeps it in the item, so the pointer returned from here
    // outlives the call.
    const auto& boosts = item.Drop().boosts;
    const auto found = std::ranges::find(boosts, boostId, &DropItem::id);
    return found == boosts.end() ? nullptr : &*found;
}

} // namespace

void LevelShowRange::Fields(Base::JsonFields& f) { f("min", min)("max", max); }

BankLibrary::BankLibrary() : BaseItemListLibrary("bank", false) {}
BankTypeLibrary::BankTypeLibrary() : BaseItemListLibrary("bankType", false) {}
BankTypeGroupLibrary::BankTypeGroupLibrary() : BaseItemListLibrary("bankTypeGroup", false) {}
MarketLibrary::MarketLibrary() : BaseItemListLibrary("market", false) {}

void BankLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("title", title)("targeting", targeting)("price", price)("priceFactor", priceFactor)("usdPrice", usdPrice);
    f("priceTargeting", priceTargeting)("discount", discount)("drop", drop)("dailyDrop", dailyDrop);
    f("countDays", countDays)("limitShop", limitShop)("limitShow", limitShow)("duration", duration)("cdShop", cdShop);
    f("cdTimeout", cdTimeout)("textLocales", textLocales)("firstColor", firstColor)("secondColor", secondColor);
    f("minCurrency", minCurrency)("maxCurrency", maxCurrency)("coef", coef)("sequence", sequence)("type", type);
    f("bundle", bundle)("identificator", identificator)("showRanges", showRanges)("linkBattlePass", linkBattlePass);
    f("linkBattlePassSecond", linkBattlePassSecond)("availablePB", availablePB)("adShowsPrice", adShowsPrice);
}

Core::BundleLibItem* BankLibItem::Bundle() const { return Core::BundleLibrary::Get().GetItem(bundle); }

void BankTypeLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("displayVariant", displayVariant)("incompatibility", incompatibility);
}

void BankTypeGroupLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("count", count)("bankTypeGroup", bankTypeGroup);
}

void MarketLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("price", price)("drop", drop)("bundle", bundle)("adShowsPrice", adShowsPrice);
}

Core::BundleLibItem* MarketLibItem::Bundle() const { return Core::BundleLibrary::Get().GetItem(bundle); }

std::vector<BankLibItem*> BankLibrary::GetItemsByType(BankType type) {
    // Items come in library order, not by sequence; a caller that needs the order of an offer has
    // to sort with CompareBySequence.
    std::vector<BankLibItem*> items;
    for (BankLibItem& item : EnumerateItems())
        if (item.type == type) items.push_back(&item);
    return items;
}

bool BankLibrary::TestItemIsValid(BankLibItem& item) {
    bool isValid = true;
    // Logs the problem and goes on, so one pass reports several: a DecorPlusNpcSkin pack with
    // neither identifier nor drop gives two errors.
    const auto refuse = [&](std::string_view message) {
        Core::Debug::LogErrorFormat(message, item.id);
        isValid = false;
    };
    if (item.identificator.empty()) refuse("Банк id: {0}. Идентификатор не заполнен!");
    if (item.type != BankType::DecorPlusNpcSkin) return isValid;
    // The skin is looked for only in a drop that has entries, so an empty one is reported once.
    if (item.drop.empty()) refuse("Банк id: {0}. Дроп не заполнен!");
    else if (Drops::Known(item.drop).decorSkins.empty()) refuse("Банк id: {0}. Нет скина декора в дропе!");
    return isValid;
}

MarketLibItem* MarketLibrary::GetItemWithBoostDrop(int boostId) {
    // If several items contain the boost, the first in the list decides, and with it the price
    // below.
    for (MarketLibItem& item : EnumerateItems())
        if (FindBoost(item, boostId)) return &item;
    return nullptr;
}

int MarketLibrary::GetBoostHardPrice(int boostId) {
    const MarketLibItem* item = GetItemWithBoostDrop(boostId);
    if (!item) return 0;
    // Cannot be null, as the item was chosen by this same search.
    const int count = FindBoost(*item, boostId)->value;
    // The whole price is divided by the number of this boost: 100 for 3 gives 33. A price below
    // the count, such as 2 for 3, gives 0, the same answer as for a boost that is not sold. A
    // count of 0 is caught before the division.
    return count == 0 ? 0 : item->Price().GetCurrencyCount(CurrencyLibrary::HARD_ID) / count;
}

MarketLibItem* MarketLibrary::GetItemByBundle(int bundleId) {
    const auto items = GetItemsByBundle(bundleId);
    return items.empty() ? nullptr : items.front();
}

std::vector<MarketLibItem*> MarketLibrary::GetItemsByBundle(int bundleId) {
    std::vector<MarketLibItem*> items;
    // An id that the bundle library does not know gives an empty list, even if items carry that
    // number.
    if (Core::BundleLibrary::Get().GetItem(bundleId))
        for (MarketLibItem& item : EnumerateItems())
            if (item.bundle == bundleId) items.push_back(&item);
    return items;
}

} // namespace Quillmont::Game
