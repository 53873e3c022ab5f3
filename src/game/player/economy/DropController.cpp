/*
 * Hands a reward to the player on two tracks: the real values, which change all at once, and the
 * fake ones, which the counters show. ApplyInstantDrop moves both together. ApplyAnimatedDrop
 * changes the real ones, opens a transaction with a copy of the reward and leaves the shown money
 * and lives to ApplyDropPart, called for the parts as they arrive. The transaction shrinks with
 * them, and when the last open one is gone the player's fake values are synced. The `Drops`
 * methods at the end lead back here when there is a player with such a controller.
 */
#include "game/player/economy/DropController.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/DropKinds.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/NpcController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/HomeLibraries.h"
#include <algorithm>
#include <set>

namespace Quillmont::Game {
namespace {

/// Null, with a word in the log, for a skin that the library no longer has.
template<class Library>
auto* SkinOf(const DropItem& item) {
    auto* skin = Library::Get().GetItem(item.id);
    if (!skin) Core::Debug::LogErrorFormat("DropController: no skin {0} of type {1}", item.id, item.type);
    return skin;
}

// Both the skin and its decor must be found, or nothing is given. The skin is added before it is
// made the state, under the same scene path; with `putOn` false the work stops after adding it.
void GiveDecorSkin(DecorController& decor, const DropItem& item, bool putOn) {
    const auto* skin = SkinOf<DecorSkinLibrary>(item);
    const DecorLibItem* place = skin ? skin->Decor() : nullptr;
    if (!place) return;
    decor.AddSkin(place->scenePath, skin->systemId);
    if (!putOn) return;
    decor.SetState(place->scenePath, skin->systemId);
    decor.TrySetDecorFromDrop(*skin);
}

/// In hard money: what the thing costs in its room or wardrobe.
int WorthOf(const SkinLibItem& skin) {
    constexpr int CHEAPEST = 40; // of all that are sold there: for what is not
    const PaidSettings& paid = skin.paidSettings;
    return paid.isPaid && paid.paidData.paidMethod.type == PaidSettings::Crystals ? paid.Count() : CHEAPEST;
}

/// Takes out what the player owns already, or is `coming` anyway, and answers what it is worth.
int TakeOwned(Drops& drops, const Drops::Items& coming = {}) {
    // One owned skin sold for 120 crystals and one that is not sold make 120 + 40 = 160.
    int worth = 0;
    const auto takeFrom = [&](Drops::Items& items, auto& library) {
        // A skin that the library lacks does not count as owned: it stays in the list, for SkinOf
        // to log when the reward is given.
        std::erase_if(items, [&](const DropItem& item) {
            const SkinLibItem* skin = library.GetItem(item.id);
            const bool isOwned = skin && (std::ranges::find(coming, item) != coming.end() || skin->IsOwned());
            if (isOwned) worth += WorthOf(*skin);
            return isOwned;
        });
    };
    takeFrom(drops.decorSkins, DecorSkinLibrary::Get());
    takeFrom(drops.wardrobeSkins, NpcSkinLibrary::Get());
    return worth;
}

} // namespace

// The payout for owned skins is no part of `drops`. ApplyRealDrops has put it into both kinds of
// money by itself, so the fake pass does not count it twice.
void DropController::ApplyInstantDrop(const Drops& drops) {
    ApplyRealDrops(drops, true, true);
    ApplyFakeDrops(drops);
}

void DropController::ApplyRealDrops(const Drops& reward, bool setDecorSkins, bool setNpcSkins) {
    const Player& player = Player::Get();
    // A copy, because TakeOwned erases from it. This has to come before any skin is given below,
    // or the new skins would count as owned and be paid out as well.
    Drops drops = reward;
    // Nobody who shows the reward knows of this money, so it is counted at once.
    if (const int worth = TakeOwned(drops)) player.Money->ChangeMoneyDatas(CurrencyLibrary::HARD_ID, worth);
    for (const DropItem& item : drops.money) player.Money->ChangeRealMoneyData(item.id, item.value);
    player.Lives->ChangeRealLivesData(drops.lives.value, false);
    // The reward holds minutes, so 30 becomes 1800 seconds here. The same goes for the unlimited
    // boosts below.
    player.Lives->AddInfiniteLives(drops.infiniteLives.value * 60);
    player.Lives->ChangeInfiniteLivesData();
    for (const DropItem& item : drops.decorSkins) GiveDecorSkin(*player.Decor, item, setDecorSkins);
    for (const DropItem& item : drops.boosts) player.Boosts->ChangeBoostData(item.id, item.value, true);
    for (const DropItem& item : drops.unlimitedBoosts) player.Boosts->AddUnlimitedBoost(item.id, item.value * 60);

    // Collects the owners, so that a character who gets two skins in one reward is dressed once,
    // after the last SetSkin.
    std::set<int> dressed;
    for (const DropItem& item : drops.wardrobeSkins) {
        const auto* skin = SkinOf<NpcSkinLibrary>(item);
        if (!skin) continue;
        const int owner = NpcController::OwnerOf(*skin);
        player.Npc->AddPaidSkin(owner, skin->id);
        if (!setNpcSkins) continue;
        player.Npc->SetSkin(owner, skin->id);
        dressed.insert(owner);
    }
    for (const int npcId : dressed) IEconomyGame::Get().DressNpc(npcId);
    IEconomyGame::Get().ChangeTokenMultipliers(drops.bpTokenMultiplier);
}

// Money and lives are the kinds that this class keeps a shown amount for; the rest of the reward
// was dealt with in full by ApplyRealDrops.
void DropController::ApplyFakeDrops(const Drops& drops) {
    const Player& player = Player::Get();
    for (const DropItem& item : drops.money) player.Money->ChangeFakeMoneyData(item.id, item.value);
    player.Lives->ChangeFakeLivesData(drops.lives.value, false);
}

int DropController::ApplyAnimatedDrop(const Drops& drops) {
    // Comes before the new transaction exists, so whatever it completes belongs to earlier
    // rewards.
    IEconomyGame::Get().CompleteFlights();
    ApplyRealDrops(drops, true, true);
    // Holds the reward as it was passed in, with the skins that were paid out still in it, since
    // its parts are what will arrive. Clone leaves the undrawn chances behind.
    _transactions.push_back({++_transactionId, drops.Clone()});
    return _transactionId;
}

void DropController::ApplyDropPart(const DropItem& part, int transactionId) {
    ApplyDropItem(part); // listeners may open and close transactions
    const auto transaction = std::ranges::find(_transactions, transactionId, &DropTransaction::id);
    if (transaction == _transactions.end()) return;
    transaction->DeductPart(part);
    // With 100 coins on the way, a part of 60 leaves 40 and the transaction stays open; the next
    // part of 40 brings it to 0 and closes it. An amount below 0 is not empty either and keeps it
    // open.
    if (!transaction->IsCompleted()) return;
    _transactions.erase(transaction);
    // Waits for the last transaction, because the others still have amounts that the counters have
    // yet to show.
    if (_transactions.empty()) Player::Get().SyncControllersFakeDatas();
}

void DropController::CloseTransaction(int transactionId) {
    const auto closed = std::erase_if(_transactions, [=](const auto& open) { return open.id == transactionId; });
    // A number that is not open, such as one closed before, removes nothing and so causes no sync.
    if (closed > 0 && _transactions.empty()) Player::Get().SyncControllersFakeDatas();
}

void DropController::ApplyDropItem(const DropItem& part) {
    const Player& player = Player::Get();
    switch (part.type) {
    case DropItem::CURRENCY_DROP:
        player.Money->ChangeFakeMoneyData(part.id, part.value);
        break;
    case DropItem::LIVES_DROP:
        player.Lives->ChangeFakeLivesData(part.value, false);
        break;
    case DropItem::INFINITE_LIVES_DROP:
        // Takes no amount: the time itself was added in ApplyRealDrops.
        player.Lives->ChangeInfiniteLivesData();
        break;
    case DropItem::DECOR_SKIN:
        GiveDecorSkin(*player.Decor, part, false);
        break;
    // Has a case of its own because DropKind has no entry for it, so the default branch would
    // throw.
    case DropItem::CATEGORY_TICKETS:
        break;
    default: // no other kind changes a counter
        if (!DropKind::Find(part.type)) throw Base::Error("Unknown type - " + std::to_string(part.type));
    }
}

// What a reward does by itself.

Drops Drops::WithoutOwned(const Items& coming) const {
    Drops left = *this;
    const Player* player = Player::TryGet();
    // Ownership can be asked only with a player there; without one the reward comes back
    // unchanged.
    const int worth = player && player->Drop ? TakeOwned(left, coming) : 0;
    // Joins the hard money already in the reward: 100 and one skin worth 40 give a single entry of
    // 140. The skins paid for are gone from `left`, so ApplyRealDrops does not pay for them again.
    if (worth > 0) left.AddToDrops(DropItem::Money(CurrencyLibrary::HARD_ID, worth).ConvertToDropData());
    return left;
}

void Drops::ApplyRealDrops(bool setDecorSkins, bool setNpcSkins) const {
    if (const Player* player = Player::TryGet(); player && player->Drop)
        player->Drop->ApplyRealDrops(*this, setDecorSkins, setNpcSkins);
}

void Drops::ApplyFakeDrops() const {
    if (const Player* player = Player::TryGet(); player && player->Drop) player->Drop->ApplyFakeDrops(*this);
}

void Drops::ApplyDrops(bool autoSetSkins) const {
    ApplyRealDrops(autoSetSkins);
    ApplyFakeDrops();
}

} // namespace Quillmont::Game
