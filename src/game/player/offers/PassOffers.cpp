/*
 * Ties special offers to the battle passes they sell or extend. A pack names its pass by id, and
 * an offer is enabled only while that pass runs; its duration is cut at the pass's end and becomes
 * 0 when the pass no longer fits the show. The passes are fetched anew for each question, so the
 * answers follow the present ones. A purchase is told to the pass first and then settled in the
 * offer's own record.
 */
#include "game/player/offers/PassOffers.h"
#include "core/logging/Debug.h"
#include "game/player/passes/BattlePass.h"
#include "game/player/rules/LevelShowRanges.h"

namespace Quillmont::Game {
namespace {

// The pass must not be null, so callers test it first.
int PassId(const IHomePass* pass) { return IOfferGame::Get().PassId(*pass); }

// The members are filled when an object is made, so each new one holds the passes of that moment.
// It is true only when both exist, which must be known before either is dereferenced.
struct BothPasses {
    const IHomePass* regular = IHomePasses::Get().Pass(false);
    const IHomePass* brief = IHomePasses::Get().Pass(true);
    explicit operator bool() const { return regular && brief; }
};

// The end itself is outside: a pass that ends at 1000 runs at 999 and no longer at 1000.
bool IsRunning(const IHomePass* pass, const BankLibItem& pack, std::int64_t now) {
    return pass && PassId(pass) == pack.linkBattlePass && now < pass->EndStamp();
}

/// A pack may have less time than its pass.
std::int64_t Limit(const BankLibItem& pack, std::int64_t untilEnd) {
    // A duration of 0 or less sets no limit of its own. With 900 left, a pack of 600 gets 600, and
    // a pack of 0 or 2000 gets 900.
    return pack.duration > 0 ? std::min<std::int64_t>(pack.duration, untilEnd) : untilEnd;
}

/// 0 when the pack's pass is over. Its next edition is another one, which this show was not for.
std::int64_t DurationUntilEnd(const IHomePass* pass, const BankLibItem* pack, std::int64_t begin, std::int64_t now) {
    // The id alone is not enough: a pass that started after the show began is refused even when
    // its id matches. A show begun at 200 does not go on with a pass started at 300.
    const bool isActual =
        pass && pack && PassId(pass) == pack->linkBattlePass && pass->StartStamp() <= begin && pass->EndStamp() >= now;
    return isActual ? Limit(*pack, pass->EndStamp() - begin) : 0;
}

} // namespace

// Three types belong to the short pass, and any other type gets the regular one. The answer may be
// null.
IHomePass* FindPassOf(BankType type) {
    using enum BankType;
    const bool isShort = type == ShorBPOffer || type == ShorSaleBPOffer || type == ShortBPExtension;
    return IHomePasses::Get().Pass(isShort);
}

// --- Furniture

bool BattlePassSpecialOfferController::IsEnabled(const BankLibItem& pack) const {
    return IsRunning(FindPassOf(Type), pack, ServerNow());
}

std::int64_t BattlePassSpecialOfferController::CurrentDuration() const {
    return DurationUntilEnd(FindPassOf(Type), CurrentMainBankItem(), Data().beginShowTime, ServerNow());
}

// --- The pass

bool BattlePassSaleSpecialOfferController::IsEnabled(const BankLibItem& pack) const {
    return CheckBattlePassActual() && IsRunning(FindPassOf(Type), pack, ServerNow());
}

std::int64_t BattlePassSaleSpecialOfferController::CurrentDuration() const {
    return DurationUntilEnd(FindPassOf(Type), CurrentMainBankItem(), Data().beginShowTime, ServerNow());
}

bool BattlePassSaleSpecialOfferController::CheckBattlePassActual() const {
    const IHomePass* pass = FindPassOf(Type);
    return pass && pass->IsForSale();
}

bool BattlePassSaleSpecialOfferController::IsReadyToShow() const {
    const IHomePass* pass = FindPassOf(Type);
    return pass && pass->IsReadyToShow() && SinglePackSpecialOfferController::IsReadyToShow();
}

bool BattlePassSaleSpecialOfferController::OnPackBought(int packId) {
    // The cast gives null both for no pass and for another kind of pass; then only the offer's own
    // part is done.
    if (auto* pass = dynamic_cast<BattlePass*>(FindPassOf(Type))) pass->OnBoughtFromOffer();
    return SinglePackSpecialOfferController::OnPackBought(packId);
}

// --- More time

bool BattlePassExtensionSpecialOfferController::IsReadyToShow() const {
    const IHomePass* pass = FindPassOf(Type);
    return pass && pass->IsReadyToShow() && GroupSpecialOfferController::IsReadyToShow();
}

std::int64_t BattlePassExtensionSpecialOfferController::CurrentDuration() const {
    return DurationUntilEnd(FindPassOf(Type), CurrentMainBankItem(), Data().beginShowTime, ServerNow());
}

bool BattlePassExtensionSpecialOfferController::CheckBattlePassActual() const {
    const IHomePass* pass = FindPassOf(Type);
    // Having no pass is no obstacle here, since IsRunning turns down each pack in that case.
    return !pass || pass->HasLevelsAhead();
}

const BankLibItem* BattlePassExtensionSpecialOfferController::GetBankItem(bool withGP) const {
    // TestPair accepts only two packs that differ in this flag, so in such a pair it picks exactly
    // one.
    const auto found = std::ranges::find(CurrentBankItems(), withGP, &BankLibItem::availablePB);
    return found == CurrentBankItems().end() ? nullptr : *found;
}

const BankLibItem* BattlePassExtensionSpecialOfferController::PrepareNextMainBankItemForActivation() {
    if (!CheckBattlePassActual()) return nullptr;
    const BankLibItem* first = nullptr;
    // Packs that are not for the player or whose pass is not running are passed over, and the rest
    // are taken two by two. Of A, B, C, D the pairs tried are A with B, then C with D, never B
    // with C. A last one without a partner yields nothing.
    for (const BankLibItem* pack : OrderedBankItems()) {
        if (!IsForPlayer(*pack) || !IsRunning(FindPassOf(Type), *pack, ServerNow())) continue;
        if (!first) {
            first = pack;
            continue;
        }
        if (TestPair(*first, *pack)) return PrepareGroup(*first, {pack});
        first = nullptr;
    }
    return nullptr;
}

bool BattlePassExtensionSpecialOfferController::TestPair(const BankLibItem& first, const BankLibItem& second) const {
    // Tested first, so that packs of different bundles never get as far as the level range and
    // limits.
    if (first.bundle != second.bundle) {
        LogNoPair(first);
        return false;
    }
    if (!CheckAndUpdateLevelShowRange(first) || !CheckLimits(first)) return false;
    // The second pack's own limits are asked only when it has no show ranges.
    if (second.showRanges.empty() && !CheckLimits(second)) return false;
    // Both packs must extend the same pass and differ in availablePB, because GetBankItem tells
    // them apart by that flag alone.
    if (first.linkBattlePass == second.linkBattlePass && first.availablePB != second.availablePB) return true;
    Core::Debug::LogErrorFormat(first.linkBattlePass == second.linkBattlePass
                                    ? "BaseBattlePassExtensionSpecialOfferController "
                                      "PrepareNextMainBankItemForActivation: dont right set goldenPassBuyed value "
                                      "bankitems ids: {0}, {1}"
                                    : "BaseBattlePassExtensionSpecialOfferController "
                                      "PrepareNextMainBankItemForActivation: battle pass links various: {0}, {1}",
                                first.id, second.id);
    return false;
}

bool BattlePassExtensionSpecialOfferController::OnPackBought(int packId) {
    if (auto* pass = dynamic_cast<BattlePass*>(FindPassOf(Type))) pass->BuyExtension();
    OnItemBought(packId);
    return true;
}

void BattlePassExtensionSpecialOfferController::OnItemBought(int bankItemId) {
    // A pack outside the present group is not counted, but the show ends with it all the same. For
    // one inside, the count must rise before SettleAll evens out the group.
    if (IsCurrent(bankItemId)) {
        ++OfferRecords::TakeState(Data().boughtBankItems, bankItemId).buyCount;
        SettleAll();
    }
    EndWithPack(bankItemId);
}

// --- Both

bool DoubleBattlePassSpecialOfferController::CheckBattlePassActual() const {
    const BothPasses passes;
    return passes && passes.regular->IsForSale() && passes.brief->IsForSale();
}

bool DoubleBattlePassSpecialOfferController::CheckOfferActual(const BankLibItem& pack) const {
    const int links[] = {pack.linkBattlePass, pack.linkBattlePassSecond};
    const auto isLinked = [&](const IHomePass* pass) { return PassId(pass) == links[0] || PassId(pass) == links[1]; };
    const BothPasses passes;
    // The order matters: CheckBattlePassActual makes sure that both passes exist before isLinked
    // dereferences them. Which link names which pass is free: links 7 and 9 fit a regular 9 with a
    // brief 7, but 7 and 7 are refused.
    return CheckBattlePassActual() && links[0] != links[1] && isLinked(passes.regular) && isLinked(passes.brief);
}

bool DoubleBattlePassSpecialOfferController::IsEnabled(const BankLibItem& pack) const {
    const BothPasses passes;
    // CheckOfferActual stands first because it also guards the pointers used after it. The pass
    // that ends sooner closes the offer.
    return CheckOfferActual(pack) && ServerNow() < std::min(passes.regular->EndStamp(), passes.brief->EndStamp());
}

std::int64_t DoubleBattlePassSpecialOfferController::CurrentDuration() const {
    if (!CurrentMainBankItem() || !CheckOfferActual(*CurrentMainBankItem())) return 0;
    const BothPasses passes;
    // Both passes must have started by the time the show began: with starts at 100 and 300, a show
    // begun at 200 gets 0.
    if (std::max(passes.regular->StartStamp(), passes.brief->StartStamp()) > Data().beginShowTime) return 0;
    // The braces make std::minmax answer values; with two plain arguments it would answer
    // references to temporaries. The time runs to the earlier end: begun at 100 with ends at 500
    // and 900, it is at most 400.
    const auto [first, last] = std::minmax({passes.regular->EndStamp(), passes.brief->EndStamp()});
    return last >= ServerNow() ? Limit(*CurrentMainBankItem(), first - Data().beginShowTime) : 0;
}

bool DoubleBattlePassSpecialOfferController::IsReadyToShow() const {
    const BothPasses passes;
    return passes && passes.regular->IsReadyToShow() && passes.brief->IsReadyToShow() &&
           SinglePackSpecialOfferController::IsReadyToShow();
}

bool DoubleBattlePassSpecialOfferController::OnPackBought(int packId) {
    // One pack pays for both passes, so each is told before the offer settles its own purchase.
    for (const bool isShort : {true, false})
        if (auto* pass = dynamic_cast<BattlePass*>(IHomePasses::Get().Pass(isShort))) pass->OnBoughtFromOffer();
    return SinglePackSpecialOfferController::OnPackBought(packId);
}

} // namespace Quillmont::Game
