#pragma once
#include "game/player/economy/DropData.h"

namespace Quillmont::Game {

/// One thing in a reward.
struct DropItem {
    static constexpr int CURRENCY_DROP = 1, BOOST_DROP = 2, LIVES_DROP = 3, INFINITE_LIVES_DROP = 4, DECOR_SKIN = 5,
                         WARDROBE_SKIN = 6, UNLIMITED_BOOST_DROP = 7;
    /// Of these one is drawn.
    static constexpr int CATEGORY_CURRENCY = 8, CATEGORY_BOOSTS = 9, CATEGORY_INFLIFES = 10,
                         CATEGORY_WARDROBESKINS = 11, CATEGORY_DECOR = 12, CATEGORY_UNLIMITED_BOOSTS = 13;
    static constexpr int BP_TOKEN_MULTIPLIER = 14, CATEGORY_TICKETS = 22;

    int type = 0;
    int id = 0;    ///< of the currency, boost or skin, or the multiplier
    int value = 0; ///< the amount, minutes for all that lasts a while, or the skin's id again

    static DropItem Money(int currencyId, int count) { return {CURRENCY_DROP, currencyId, count}; }
    static DropItem Boost(int boostId, int count) { return {BOOST_DROP, boostId, count}; }
    static DropItem UnlimitedBoost(int boostId, int minutes) { return {UNLIMITED_BOOST_DROP, boostId, minutes}; }
    static DropItem Lives(int count) { return {LIVES_DROP, LIVES_DROP, count}; }
    static DropItem InfiniteLives(int minutes) { return {INFINITE_LIVES_DROP, INFINITE_LIVES_DROP, minutes}; }
    static DropItem DecorSkin(int skinId) { return {DECOR_SKIN, skinId, skinId}; }
    static DropItem WardrobeSkin(int skinId) { return {WARDROBE_SKIN, skinId, skinId}; }
    static DropItem TokenMultiplier(int multiplier, int minutes) { return {BP_TOKEN_MULTIPLIER, multiplier, minutes}; }

    DropData ConvertToDropData() const;
    /// The sprite of the main pictures that shows it; empty for skins, whose pictures lie with them.
    std::string Picture() const;
    bool operator==(const DropItem&) const = default;
};

/// A thing that may be drawn.
struct LootboxDropItem {
    int weight = 0;
    DropItem item;
    bool operator==(const LootboxDropItem&) const = default;
};

/// A reward. Items of the library share theirs: whoever changes amounts works on a copy.
struct Drops {
    using Items = std::vector<DropItem>;

    Items money, boosts, unlimitedBoosts;
    DropItem lives = DropItem::Lives(0), infiniteLives = DropItem::InfiniteLives(0);
    Items decorSkins, wardrobeSkins;
    std::vector<LootboxDropItem> lootboxDrop;
    Items bpTokenMultiplier;

    Drops() = default;
    explicit Drops(const std::vector<DropData>& entries) { AddToDrops(entries); }
    explicit Drops(const Items& items);
    /// Leaves out entries of unknown types, with a word in the log: for what comes from a library or a server.
    static Drops Known(const std::vector<DropData>& entries);
    static Drops CreateMoneyDrop(int soft, int hard, int bpToken, int hub, int gacha);
    /// Each amount of hard money by itself.
    static Items CreateSeparateHardCurrencyMoneyDropItems(const DropData& entry);

    /// Fail at an entry of an unknown type; those before it stay.
    void AddToDrops(const std::vector<DropData>& entries);
    void AddToDrops(const DropData& entry);
    void AddDecorSkin(int skinId);
    void AddWardrobeSkin(int skinId);
    void AddBoostDrop(const DropItem& item);
    void AddUnlimitedBoostDrop(const DropItem& item);
    void AddInfiniteLivesDrop(int minutes) { infiniteLives.value += minutes; }
    void AddUpDropPart(const DropItem& part);

    void SubstractDropPart(const DropItem& part);
    void ChangeMoneyItem(int currencyId, int delta);
    void ChangeBoostsItem(int boostId, int delta);
    void ChangeLivesItem(int delta);

    DropItem GetMoneyDropByCurrencyId(int currencyId) const; ///< of 0 when there is none
    int GetBoostDropCount(int boostId) const;
    bool IsEmpty() const;
    int GetAllDropsCount() const; ///< all money counts as one
    int GetUnlimitedDropsCount() const { return static_cast<int>(unlimitedBoosts.size()); }
    Items GetAllDropItems() const;
    std::vector<DropData> GetAllDropDatas() const;
    Drops Clone() const; ///< without what may still be drawn
    /// As the player gets it: what he owns already, or is `coming` anyway, is paid out.
    Drops WithoutOwned(const Items& coming = {}) const;

    int GetLootboxRewardsWeight() const;
    /// Draws one of `lootboxDrop` and adds it.
    Drops& GetLootboxReward();

    /// The player gets it. The saved counts change at once, the shown ones only by themselves.
    void ApplyRealDrops(bool setDecorSkins, bool setNpcSkins) const;
    void ApplyRealDrops(bool autoSetSkins) const { ApplyRealDrops(autoSetSkins, autoSetSkins); }
    void ApplyFakeDrops() const;
    void ApplyDrops(bool autoSetSkins) const;

    bool operator==(const Drops&) const = default;
};

/// Draws rewards from several categories, each with things to draw from.
class CategoryDrop {
public:
    static Drops GetReward(const std::vector<DropData>& categories);
    /// With as many as there are categories each gives one, in any order. With fewer, those that were drawn are taken
    /// out of the list.
    static std::vector<Drops> GetSequenceOfRewards(std::vector<DropData>& categories, int length);
    static void ShuffledDropItems(std::vector<Drops>& rewards);

private:
    static std::size_t NextRewardCategory(const std::vector<DropData>& categories);
};

} // namespace Quillmont::Game
