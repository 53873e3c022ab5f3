/*
 * Builds rewards, adds to them, takes parts away and draws from them. AddToDrops puts plain
 * entries into the list or sum of their kind, while categories become weighted chances in
 * `lootboxDrop`. Those count for nothing until GetLootboxReward draws one and adds it to the same
 * reward. The count, the emptiness test and the way back to DropData go through ForEachDrop, so
 * they share its order and don't see the chances. CategoryDrop draws twice, first a category and
 * then a chance in it, both with Draw.
 */
#include "game/player/economy/Drops.h"
#include "base/Random.h"
#include "core/logging/Debug.h"
#include "game/player/economy/DropKinds.h"
#include "game/player/library/EconomyLibraries.h"
#include "platform/loop/Loop.h"
#include <algorithm>
#include <numeric>
#include <optional>

namespace Quillmont::Game {
namespace {

using Items = Drops::Items;

// Compares ids alone, so a list must hold things of one type.
Items::iterator Find(Items& items, int id) { return std::ranges::find(items, id, &DropItem::id); }

// Adds up amounts of the same id: 3 of a boost and 2 more make one entry of 5.
void Merge(Items& items, const DropItem& item) {
    if (const auto found = Find(items, item.id); found != items.end()) found->value += item.value;
    else items.push_back(item);
}

void AddOnce(Items& items, const DropItem& skin) {
    if (Find(items, skin.id) == items.end()) items.push_back(skin);
}

/// The place of the entry that a random number up to the sum of the weights falls on; entries of weight 0 never come.
std::optional<std::size_t> Draw(const std::vector<int>& weights) {
    const int total = std::accumulate(weights.begin(), weights.end(), 0);
    // No entries, or none with a weight, means nothing can be drawn; the callers turn this into an
    // error.
    if (total < 1) return std::nullopt;
    // Starts at 1, because 0 would fall on a leading entry of weight 0. With weights 2, 0 and 3
    // the total is 5: 1 and 2 give the first place, 3 to 5 give the third, and the second is never
    // reached.
    const int wanted = Base::Random::Shared().Range(1, total + 1);
    int sum = 0;
    for (std::size_t i = 0; i < weights.size(); ++i)
        if ((sum += weights[i]) >= wanted) return i;
    return std::nullopt;
}

// A category weighs as much as all its chances together; its own `weight` field plays no part. The
// first filled list is the one that counts, and an entry without chances weighs 0.
int WeightOf(const DropData& category) {
    const auto sum = [](const auto& chances) {
        int weight = 0;
        for (const auto& chance : chances) weight += chance.weight;
        return weight;
    };
    const DropData::Data& data = category.data;
    if (!data.currencyCategory.empty()) return sum(data.currencyCategory);
    if (!data.boostsCategory.empty()) return sum(data.boostsCategory);
    if (!data.unlBoostsCategory.empty()) return sum(data.unlBoostsCategory);
    if (!data.infLivesCategory.empty()) return sum(data.infLivesCategory);
    if (!data.wardrobeSkinsCategory.empty()) return sum(data.wardrobeSkinsCategory);
    return sum(data.decorCategory);
}

// GetLootboxReward answers a reference to the temporary reward, so the result is moved out before
// that temporary is gone. Throws when the category has no chance with a weight.
Drops RewardOf(const DropData& category) { return std::move(Drops({category}).GetLootboxReward()); }

} // namespace

std::string DropItem::Picture() const {
    const DropKind* kind = DropKind::Find(type);
    // Empty for skins, whose kinds have no picture function, and for unknown types.
    return kind && kind->picture ? kind->picture(*this) : std::string();
}

// The reverse of AddToDrops for one thing: fills just the field that belongs to `type`. Skins keep
// their id alone, and a category type throws.
DropData DropItem::ConvertToDropData() const {
    DropData entry{type, {}};
    DropData::Data& data = entry.data;
    switch (type) {
    case CURRENCY_DROP:
        data.currency = {{id, value}};
        break;
    case BOOST_DROP:
        data.boost = {{id, value}};
        break;
    case UNLIMITED_BOOST_DROP:
        data.unlBoost = {{id, value}};
        break;
    case LIVES_DROP:
        data.lives = value;
        break;
    case INFINITE_LIVES_DROP:
        data.unlLives = value;
        break;
    case DECOR_SKIN:
        data.decorSkin = {{id}};
        break;
    case WARDROBE_SKIN:
        data.wardrobeSkin = {{id}};
        break;
    case BP_TOKEN_MULTIPLIER:
        // A multiplier travels in `id` and its minutes in `value`, so 2 for 60 minutes is {2, 60}.
        data.bpTokenMultiplier = {id, value};
        break;
    default:
        throw Base::Error("Unknown DropItem type: " + std::to_string(type));
    }
    return entry;
}

// Takes the items as they are, without merging equal ids as AddToDrops does. A kind with a sum
// takes over the whole item, and an unknown type throws.
Drops::Drops(const Items& items) {
    for (const DropItem& item : items) {
        const DropKind* kind = DropKind::Find(item.type);
        if (!kind) throw Base::Error("Unknown drop item type! id = " + std::to_string(item.id));
        if (kind->sum) this->*kind->sum = item;
        else (this->*kind->items).push_back(item);
    }
}

Drops Drops::Known(const std::vector<DropData>& entries) {
    Drops drops;
    // AddToDrops throws for an id it doesn't know, so each entry gets a guard of its own rather
    // than one around the loop.
    for (const DropData& entry : entries) Platform::Loop::Guard("Drops", [&] { drops.AddToDrops(entry); });
    return drops;
}

// All five currencies get an entry, even for an amount of 0. That is why IsEmpty looks at values
// and not at the length of the lists.
Drops Drops::CreateMoneyDrop(int soft, int hard, int bpToken, int hub, int gacha) {
    return Drops(Items{DropItem::Money(CurrencyLibrary::SOFT_ID, soft), DropItem::Money(CurrencyLibrary::HARD_ID, hard),
                       DropItem::Money(CurrencyLibrary::BP_TOKEN_ID, bpToken),
                       DropItem::Money(CurrencyLibrary::HUB_ID, hub), DropItem::Money(CurrencyLibrary::GACHA, gacha)});
}

// Keeps the entries apart: two of 10 hard money stay two items, where AddToDrops would make one of
// 20.
Items Drops::CreateSeparateHardCurrencyMoneyDropItems(const DropData& entry) {
    Items items;
    for (const DropData::Money& each : entry.data.currency)
        if (each.currencyID == CurrencyLibrary::HARD_ID) items.push_back(DropItem::Money(each.currencyID, each.count));
    return items;
}

void Drops::AddToDrops(const std::vector<DropData>& entries) {
    for (const DropData& entry : entries) AddToDrops(entry);
}

void Drops::AddToDrops(const DropData& entry) {
    const DropData::Data& data = entry.data;
    // Stores each chance with its weight and the item it would give. `item` builds that item,
    // since the chance types name their fields differently.
    const auto chances = [this](const auto& category, auto item) {
        for (const auto& chance : category) lootboxDrop.push_back({chance.weight, item(chance)});
    };
    switch (entry.id) {
    case DropItem::CURRENCY_DROP:
        for (const auto& each : data.currency) Merge(money, DropItem::Money(each.currencyID, each.count));
        break;
    case DropItem::BOOST_DROP:
        for (const auto& each : data.boost) Merge(boosts, DropItem::Boost(each.boostID, each.count));
        break;
    case DropItem::LIVES_DROP:
        // Changes the amount alone; the item keeps the type it has.
        lives.value += data.lives;
        break;
    case DropItem::INFINITE_LIVES_DROP:
        infiniteLives.value += data.unlLives;
        break;
    case DropItem::DECOR_SKIN:
        for (const auto& each : data.decorSkin) AddDecorSkin(each.decor);
        break;
    case DropItem::WARDROBE_SKIN:
        for (const auto& each : data.wardrobeSkin) AddWardrobeSkin(each.wardrobe);
        break;
    case DropItem::UNLIMITED_BOOST_DROP:
        for (const auto& each : data.unlBoost)
            Merge(unlimitedBoosts, DropItem::UnlimitedBoost(each.boostID, each.count));
        break;
    case DropItem::CATEGORY_CURRENCY:
        chances(data.currencyCategory, [](const auto& c) { return DropItem::Money(c.currencyID, c.count); });
        break;
    case DropItem::CATEGORY_BOOSTS:
        chances(data.boostsCategory, [](const auto& c) { return DropItem::Boost(c.boostID, c.count); });
        break;
    case DropItem::CATEGORY_INFLIFES:
        chances(data.infLivesCategory, [](const auto& c) { return DropItem::InfiniteLives(c.duration); });
        break;
    case DropItem::CATEGORY_WARDROBESKINS:
        chances(data.wardrobeSkinsCategory, [](const auto& c) { return DropItem::WardrobeSkin(c.wardrobeID); });
        break;
    case DropItem::CATEGORY_DECOR:
        chances(data.decorCategory, [](const auto& c) { return DropItem::DecorSkin(c.decorID); });
        break;
    case DropItem::CATEGORY_UNLIMITED_BOOSTS:
        chances(data.unlBoostsCategory, [](const auto& c) { return DropItem::UnlimitedBoost(c.boostID, c.count); });
        break;
    case DropItem::BP_TOKEN_MULTIPLIER:
        // Never merged, as 2 for 30 minutes and 3 for 60 minutes have no common sum.
        bpTokenMultiplier.push_back(
            DropItem::TokenMultiplier(data.bpTokenMultiplier.multiplier, data.bpTokenMultiplier.count));
        break;
    default:
        throw Base::Error("Unknown drop type! id = " + std::to_string(entry.id));
    }
}

void Drops::AddDecorSkin(int skinId) { AddOnce(decorSkins, DropItem::DecorSkin(skinId)); }
void Drops::AddWardrobeSkin(int skinId) { AddOnce(wardrobeSkins, DropItem::WardrobeSkin(skinId)); }
void Drops::AddBoostDrop(const DropItem& item) { Merge(boosts, item); }
void Drops::AddUnlimitedBoostDrop(const DropItem& item) { Merge(unlimitedBoosts, item); }

// Follows the `more` rule of the kind: add to the amount, keep one of each, or append. An unknown
// type is passed over in silence here, where AddToDrops throws. Currency is appended as an entry
// of its own.
void Drops::AddUpDropPart(const DropItem& part) {
    const DropKind* kind = DropKind::Find(part.type);
    if (!kind) return;
    if (kind->sum) (this->*kind->sum).value += part.value;
    else if (kind->more == DropKind::EMore::Together) Merge(this->*kind->items, part);
    else if (kind->more == DropKind::EMore::Once) AddOnce(this->*kind->items, part);
    else (this->*kind->items).push_back(part);
}

// Other kinds are left as they are, which is what keeps a DropTransaction with skins or timed
// things open until CloseTransaction.
void Drops::SubstractDropPart(const DropItem& part) {
    if (part.type == DropItem::CURRENCY_DROP) ChangeMoneyItem(part.id, -part.value);
    else if (part.type == DropItem::BOOST_DROP) ChangeBoostsItem(part.id, -part.value);
    else if (part.type == DropItem::LIVES_DROP) ChangeLivesItem(-part.value);
}

// The change is made inside the condition, and `&&` keeps it away from other currencies. An entry
// that reaches 0 stays in the list; one that falls below 0 is logged and keeps its negative value.
// ChangeBoostsItem works the same way.
void Drops::ChangeMoneyItem(int currencyId, int delta) {
    for (DropItem& item : money)
        if (item.id == currencyId && (item.value += delta) < 0)
            Core::Debug::LogErrorFormat("Drops : ChangeMoneyItem -> CurrencyID : {0}, {1}", currencyId, item.value);
}

void Drops::ChangeBoostsItem(int boostId, int delta) {
    for (DropItem& item : boosts)
        if (item.id == boostId && (item.value += delta) < 0)
            Core::Debug::LogErrorFormat("Drops : ChangeBoostItem -> BoostID : {0}, {1}", boostId, item.value);
}

void Drops::ChangeLivesItem(int delta) {
    if ((lives.value += delta) < 0) Core::Debug::LogErrorFormat("Drops : ChangeLivesItem -> {0}", lives.value);
}

// Always answers an item, with an amount of 0 for a currency that the reward lacks, so callers
// need no check.
DropItem Drops::GetMoneyDropByCurrencyId(int currencyId) const {
    const auto found = std::ranges::find(money, currencyId, &DropItem::id);
    return found == money.end() ? DropItem::Money(currencyId, 0) : *found;
}

int Drops::GetBoostDropCount(int boostId) const {
    const auto found = std::ranges::find(boosts, boostId, &DropItem::id);
    return found == boosts.end() ? 0 : found->value;
}

// Paid-off entries remain with a value of 0 and count as empty, while a negative value does not.
// Undrawn chances are not looked at.
bool Drops::IsEmpty() const {
    bool isEmpty = true;
    ForEachDrop(*this, [&](const DropKind&, const DropItem& item) { isEmpty = isEmpty && item.value == 0; });
    return isEmpty;
}

// All currencies together count as one thing. Two currencies, one boost and 3 lives make 1 + 1 + 1
// = 3. Sums count when above 0, listed things whatever their amount.
int Drops::GetAllDropsCount() const {
    int count = money.empty() ? 0 : 1;
    ForEachDrop(*this, [&](const DropKind& kind, const DropItem& item) {
        if (kind.items != &Drops::money && (!kind.sum || item.value > 0)) ++count;
    });
    return count;
}

Items Drops::GetAllDropItems() const {
    Items all;
    ForEachDrop(*this, [&](const DropKind&, const DropItem& item) { all.push_back(item); });
    return all;
}

std::vector<DropData> Drops::GetAllDropDatas() const {
    std::vector<DropData> entries;
    for (const DropItem& item : GetAllDropItems()) entries.push_back(item.ConvertToDropData());
    return entries;
}

// Leaves out the chances, so that the copy holds what is given and not what might have been drawn.
Drops Drops::Clone() const {
    Drops clone = *this;
    clone.lootboxDrop.clear();
    return clone;
}

int Drops::GetLootboxRewardsWeight() const {
    int weight = 0;
    for (const LootboxDropItem& chance : lootboxDrop) weight += chance.weight;
    return weight;
}

// Changes this reward: the drawn item is added to what is there, and the chances stay, so another
// call draws again and adds more. Throws when no chance has a weight.
Drops& Drops::GetLootboxReward() {
    std::vector<int> weights;
    for (const LootboxDropItem& chance : lootboxDrop) weights.push_back(chance.weight);
    const auto drawn = Draw(weights);
    if (!drawn) throw Base::Error("Random value grater than all drops weight!");
    AddUpDropPart(lootboxDrop[*drawn].item);
    return *this;
}

// Answers a place in `categories`, which works because `weights` is filled in the same order.
// Throws for an empty list.
std::size_t CategoryDrop::NextRewardCategory(const std::vector<DropData>& categories) {
    std::vector<int> weights;
    for (const DropData& category : categories) weights.push_back(WeightOf(category));
    const auto drawn = Draw(weights);
    if (!drawn) throw Base::Error("Random value grater than all categories weight!");
    return *drawn;
}

// Drawing in two steps keeps the odds of one big draw. With chances of 10 and 20 in one category
// and 10 in another, the first comes with 30/40 * 10/30 = 10/40. This needs `id` to name the list
// that WeightOf counts.
Drops CategoryDrop::GetReward(const std::vector<DropData>& categories) {
    return RewardOf(categories[NextRewardCategory(categories)]);
}

// Draws without repeating a category, and takes the drawn ones out of the caller's list unless all
// are wanted. With 3 categories and a length of 2, one remains in `categories`. A length above
// their number ends in the throw of NextRewardCategory.
std::vector<Drops> CategoryDrop::GetSequenceOfRewards(std::vector<DropData>& categories, int length) {
    std::vector<Drops> rewards;
    // When each category is needed once there is nothing to choose, so `categories` stays whole
    // and only the order is left to chance. cmp_equal compares the signed length correctly, so a
    // negative one never matches and ends in an empty result.
    if (std::cmp_equal(length, categories.size())) {
        for (const DropData& category : categories) rewards.push_back(RewardOf(category));
        ShuffledDropItems(rewards);
        return rewards;
    }
    for (int i = 0; i < length; ++i) {
        const std::size_t next = NextRewardCategory(categories);
        rewards.push_back(RewardOf(categories[next]));
        // Has to follow RewardOf, since `next` stands for another category, or none, once this one
        // is gone.
        categories.erase(categories.begin() + static_cast<std::ptrdiff_t>(next));
    }
    return rewards;
}

void CategoryDrop::ShuffledDropItems(std::vector<Drops>& rewards) { Base::Random::Shared().Shuffle(rewards); }

} // namespace Quillmont::Game
