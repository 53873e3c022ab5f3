/*
 * Works out what a level pays and hands it to the player. Of puts the drops for the level's
 * hardness before the level's own, takes the amounts of four currencies out by id and leaves the
 * rest as general drops. Credit books all of it at once, the four as real money; LevelWinOverlay
 * raises the counters on the screen later.
 */
#include "game/ui/ending/LevelWinGains.h"
#include "game/player/Player.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/level/ILevelEvents.h"

namespace Quillmont::Game {

namespace {

// Credit pairs this list with its amounts by index, so both must keep the same order and length.
constexpr int OWN_COUNTS[] = {CurrencyLibrary::SOFT_ID, CurrencyLibrary::HARD_ID, CurrencyLibrary::BP_TOKEN_ID,
                              CurrencyLibrary::HUB_ID};

} // namespace

LevelWinGains LevelWinGains::Of(const LevelLibItem& level, int magicTimeCoins, int harvestedCoins) {
    Drops::Items all = level.HardnessDrops().GetAllDropItems();
    const Drops::Items own = level.Drops().GetAllDropItems();
    all.insert(all.end(), own.begin(), own.end());
    // Hard levels may name an amount of their own: the first one counts.
    const auto amountOf = [&](int currencyId) {
        const auto found = std::ranges::find_if(
            all, [&](const DropItem& item) { return item.type == DropItem::CURRENCY_DROP && item.id == currencyId; });
        return found == all.end() ? 0 : found->value;
    };
    const int multiplier = level.HardnessCurrencyMultiplier();
    const ILevelEvents& events = ILevelEvents::Get();
    LevelWinGains gains;
    // With 30 soft in the hardness drops, 20 in the level's own and a multiplier of 2 this gives
    // 60; the 20 is not added.
    gains.soft = amountOf(CurrencyLibrary::SOFT_ID) * multiplier;
    gains.hard = amountOf(CurrencyLibrary::HARD_ID) + magicTimeCoins;
    if (level.Difficulty() == LevelDifficulty::Bonus) gains.hard += harvestedCoins;
    gains.hub = amountOf(CurrencyLibrary::HUB_ID);
    gains.tokens = events.CollectedTokens(multiplier);
    gains.gacha = events.GivesGachaCurrency() ? multiplier : 0;
    // Each entry of these four goes, even one that amountOf passed over; left in, it would be paid
    // by ApplyDrops as well.
    std::erase_if(all, [](const DropItem& item) {
        return item.type == DropItem::CURRENCY_DROP && std::ranges::find(OWN_COUNTS, item.id) != std::end(OWN_COUNTS);
    });
    gains.others = Drops(all);
    return gains;
}

void LevelWinGains::Credit() const {
    Player& player = Player::Get();
    const int amounts[] = {soft, hard, tokens, hub};
    // A copy for the record alone: the counted amounts join it, while others stays without them,
    // so ApplyDrops does not pay them twice.
    Drops all = others;
    for (std::size_t i = 0; i < std::size(amounts); ++i) {
        if (amounts[i] == 0) continue;
        player.Money->ChangeRealMoneyData(OWN_COUNTS[i], amounts[i]);
        all.money.push_back(DropItem::Money(OWN_COUNTS[i], amounts[i]));
    }
    if (gacha != 0) player.Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, gacha);
    others.ApplyDrops(true);
    // Paid when the player sees it, or with the next start.
    if (player.WinStreak->IsAvailable() && player.WinStreak->NeedAddFactorDrop())
        player.WinStreak->SetLevelWinSoftDrop(soft * WinStreakController::FactorDropValue - soft);
    GameAnalyticsController::LogEvent(Records::DropChangedMetaData("reward_level", "reward", all));
}

} // namespace Quillmont::Game
