/*
 * Plays a shop of special offers by weighted random steps and checks after each one that the
 * offers kept their rules. Play draws a step, runs it and calls Look, which makes the offers
 * update without time passing and then runs Check. Check compares each offer with the Sight stored
 * at the last look, then replaces it. Steps that restart the game or move its clock first call
 * Settle, so that a difference afterwards comes from the step and not from a change that was
 * already due. Kill does without, and therefore demands less.
 */
#include "game/debug/play/OffersPlay.h"
#include "base/Text.h"
#include "core/util/InternetChecker.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/Purchase.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/offers/CascadeSpecialOfferController.h"
#include "game/player/offers/GrowingOffers.h"
#include "game/player/offers/PassOffers.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"
#include "platform/assets/Bundle.h"
#include "platform/files/Files.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

using Core::InternetChecker;
using Save::SpecialOfferItem;

namespace {

constexpr std::int64_t HOUR = 3600, DAY = 24 * HOUR;

/// Without a server the device's.
std::int64_t Now() { return IGameClock::Get().ServerOrDeviceNow(); }

void Expect(bool isRight, std::string_view what) {
    if (!isRight) throw Base::Error(std::string(what));
}

/// Without what a start may change: whether windows were seen, and whether somebody was told that an offer is over.
std::vector<SpecialOfferItem> Lasting(std::vector<SpecialOfferItem> offers) {
    // The list came by value, so the save keeps its own flags.
    for (SpecialOfferItem& offer : offers) offer.windowShowed = offer.wasMissed = false;
    return offers;
}

int SumShows(const SpecialOfferItem& data) {
    int sum = 0;
    for (const auto& state : data.boughtBankItems) sum += state.showCount;
    return sum;
}

// Counts packs and market items alike, since BuyPart may take either and expects the sum to rise
// by one.
int SumPurchases(const SpecialOfferItem& offer) {
    int sum = 0;
    for (const auto& state : offer.boughtBankItems) sum += state.buyCount;
    for (const auto& state : offer.boughtMarketItems) sum += state.buyCount;
    return sum;
}

// Says yes for whatever decor is asked about, so no answer from here changes during a run.
class Place final : public IOfferGame {
    bool HasPlace() const override { return true; }
    bool IsInPlace(const DecorLibItem&) const override { return true; }
};

} // namespace

/// They come at once, late or not at all.
class OffersPlay::Bundles final : public IBundles {
public:
    // Keeps a reference to the play's generator, which must outlive this object. Sharing it lets
    // one seed decide the bundles' luck too. The bundle is written and opened once, then handed
    // out again and again.
    explicit Bundles(Base::Random& random) : _random(random) {
        const std::string file = Platform::Files::DataFolder() + "/Offer.bundle";
        Platform::BundleWriter().Write(file);
        _bundle = Platform::Bundle::Open(file);
    }
    void Open(const Core::BundleLibItem&, Base::Action<BundleRef> onDone) const override {
        // Of ten draws, 0 to 4 answer at once, 5 and 6 answer with nothing, and 7 to 9 wait for
        // Arrive.
        const int chance = _random.Range(0, 10);
        if (chance < 5) onDone(_bundle);
        else if (chance < 7) onDone(nullptr);
        else _late.push_back(std::move(onDone));
    }
    void Arrive() {
        // The list is emptied before the callbacks run, so one that opens a bundle again adds to
        // the new list and not to the one being walked.
        for (const auto& onDone : std::exchange(_late, {})) onDone(_bundle);
    }

private:
    Base::Random& _random;
    BundleRef _bundle;
    mutable std::vector<Base::Action<BundleRef>> _late;
};

// Bundles and places are set before the start, which may already ask for them. The first Check has
// no sights to compare with and mainly records them.
OffersPlay::OffersPlay(std::uint64_t seed)
    : _isServed(seed % 3 != 0),
      _random(seed),
      _game(_isServed),
      _bundles(std::make_shared<Bundles>(_random)) {
    IBundles::Set(_bundles);
    IOfferGame::Set(std::make_shared<Place>());
    _game.Start();
    Check();
}

// The connection switch and the two interfaces are static, so they are reset for whoever comes
// after this play.
OffersPlay::~OffersPlay() {
    InternetChecker::SetDebugInternetIsOn(true);
    IBundles::Set(nullptr);
    IOfferGame::Set(nullptr);
}

SpecialOffersController& OffersPlay::Offers() { return *Player::Get().SpecialOffers; }
Save::SpecialOfferData& OffersPlay::Data() const { return Player::Get().GetData().specialOfferData; }

std::string OffersPlay::Report() const {
    return Base::Format("{0}{1} shows, {2} purchases, {3} starts", _isServed ? "" : "without a server, ", _shows,
                        _purchases, _starts);
}

void OffersPlay::Play(int days) {
    static constexpr Step STEPS[] = {
        {"time passes", &OffersPlay::PassTime, 50},
        {"buy", &OffersPlay::Buy, 15},
        {"see a window", &OffersPlay::SeeWindow, 10},
        {"win a level", &OffersPlay::WinLevel, 15},
        {"go on or off line", &OffersPlay::SwitchConnection, 2},
        {"move the device's clock", &OffersPlay::ShiftClock, 1},
        {"restart", &OffersPlay::Restart, 3},
        {"kill", &OffersPlay::Kill, 2},
        {"start without a server", &OffersPlay::LoseServer, 1},
    };
    int sum = 0;
    for (const Step& step : STEPS) sum += step.chance;
    const std::int64_t begin = _game.Now();
    while (_game.Now() < begin + days * DAY) {
        int left = _random.Range(0, sum);
        // Takes chances off the draw until it falls below zero. The chances add up to 99, so 60
        // loses 50 to "time passes", then 15 to "buy", and buys. As the draw is below the sum, a
        // step is always found.
        const auto step = std::ranges::find_if(STEPS, [&](const Step& each) { return (left -= each.chance) < 0; });
        try {
            (this->*step->play)();
            Look();
        } catch (const Base::Error& error) {
            // Counted when the step has failed, so a step that passes midnight of the simulation
            // names the day it ended on.
            const auto day = static_cast<int>((_game.Now() - begin) / DAY);
            throw Base::Error(Base::Format("day {0}, after \"{1}\": {2}", day + 1, step->name, error.Message()));
        }
    }
    constexpr int LONG = 30;
    // A short run may well see no offer, so this is asked from 30 days on.
    Expect(days < LONG || _shows > 0, "nothing was ever offered");
}

// --- What happens

void OffersPlay::PassTime() {
    _game.Pass(_random.Range(1, 12 * static_cast<int>(HOUR)));
    // Late bundles come after the time has passed, so offers have to wait for them in between.
    _bundles->Arrive();
}

// An offer may be active and still not ready, for instance while its bundle is late; what is not
// ready cannot be bought or seen.
std::vector<BaseSpecialOfferController*> OffersPlay::Shown() const {
    std::vector<BaseSpecialOfferController*> shown;
    for (const BankType type : Offers().ActiveOfferTypes())
        if (Offers().GetOffer(type)->IsReadyToShow()) shown.push_back(Offers().GetOffer(type));
    return shown;
}

void OffersPlay::Buy() {
    const auto shown = Shown();
    if (shown.empty() || !InternetChecker::IsConnectionAvailable()) return;
    BuyPart(*shown[static_cast<std::size_t>(_random.Range(0, static_cast<int>(shown.size())))]);
    ++_purchases;
}

/// Answers whether that was the last thing of its offer.
bool OffersPlay::Pay(const BankLibItem& pack) {
    const auto belongings = [] {
        const Save::PlayerData& save = Player::Get().GetData();
        // The tuple holds copies, so the state before the purchase is not touched by it.
        return std::tuple(save.moneyData, save.lives, save.boostData, save.decorData, save.npcData);
    };
    const Purchase purchase = Purchase::OfPack(pack, "");
    const auto before = belongings();
    bool isOver = false;
    // isOver is read right after Buy, so the receipt has to come during the call; otherwise the
    // offer counts as not over.
    purchase.Buy([&isOver](const Purchase::Receipt& receipt) { isOver = receipt.endsOffer; });
    // A pack without goods is excused, as it cannot change what the player owns.
    Expect(purchase.goods.IsEmpty() || belongings() != before, "what was paid for brings nothing");
    return isOver;
}

/// What an offer's window does when something of it is bought.
void OffersPlay::BuyPart(BaseSpecialOfferController& offer) {
    const auto any = [this](const auto& items) {
        return items[static_cast<std::size_t>(_random.Range(0, static_cast<int>(items.size())))]->id;
    };
    const int before = SumPurchases(See(offer).data);
    bool isOver = true;
    auto* cascade = dynamic_cast<CascadeSpecialOfferController*>(&offer);
    // A cascade gives a market item half the time and otherwise goes on to sell a pack like the
    // others.
    if (cascade && _random.Range(0, 2) == 0) {
        const int gift = any(cascade->CurrentMarketItems());
        if (cascade->TestSubItemBought(OfferSubItemType::Market, gift)) return;
        isOver = cascade->OnSubItemBought(OfferSubItemType::Market, gift);
    } else {
        const auto* group = dynamic_cast<const GroupSpecialOfferController*>(&offer);
        const int pack = group ? any(group->CurrentBankItems()) : offer.CurrentMainBankItem()->id;
        // A part that was bought before is no error, just nothing to do.
        if (group && group->TestSubItemBought(pack)) return;
        if (dynamic_cast<const SinglePackSpecialOfferController*>(&offer)) {
            const int limit = offer.CurrentMainBankItem()->limitShop;
            const auto state = OfferRecords::FindState(See(offer).data.boughtBankItems, pack);
            // A limit of 0 means none. With a limit of 2, a pack bought twice must no longer be on
            // sale.
            Expect(limit == 0 || state.buyCount < limit, "a pack is sold beyond its limit");
        }
        isOver = Pay(*BankLibrary::Get().GetItem(pack));
    }
    const SpecialOfferItem data = See(offer).data;
    // The offer may begin again in the very second it was bought out. Then it is running and not
    // bought, so the two checks on its end do not apply, but the purchase must still have counted.
    const bool isBack = data.beginShowTime == Now() && data.beginBuyTime == 0; // without a rest
    Expect(SumPurchases(data) == before + 1, "each purchase counts once");
    Expect(isBack || offer.IsBought() == isOver, "an offer ends when all of it is bought");
    Expect(isBack || offer.IsActive() != isOver, "an offer that was bought still runs");
    // The old sight would make the next look see a return that came too early, so it is dropped.
    // Otherwise the new one is stored, whose earliest return follows from the purchase.
    if (isBack) _sights.erase(offer.Type);
    else _sights[offer.Type] = See(offer);
}

void OffersPlay::SeeWindow() {
    for (BaseSpecialOfferController* offer : Shown()) {
        // The first window that wants to be seen is shown, and the others wait for another step.
        if (!offer->WantsToShowSpecialWindow(false)) continue;
        offer->OnWindowShown();
        Expect(!offer->WantsToShowSpecialWindow(false), "a window that was seen wants to be seen again");
        return;
    }
}

void OffersPlay::WinLevel() {
    // The level is raised before the offers hear of the win, so they find the new one.
    ++Player::Get().GetData().levels.currentLevelOrder;
    Offers().OnLevelWon();
    if (IMoneyBox* box = IHomeOffers::Get().MoneyBox())
        box->AddCollectedCoinCount(std::min(15, box->MaxCurrency() - box->CollectedCoinCount()));
    Offers().SaveState();
}

void OffersPlay::SwitchConnection() { InternetChecker::ToggleDebugInternetConnection(); }

/// Something has begun that would only begin later.
bool OffersPlay::IsClockBehind() const {
    return std::ranges::any_of(Data().offers, [](const SpecialOfferItem& offer) {
        return std::max(offer.beginShowTime, offer.beginBuyTime) > Now();
    });
}

/// Mostly somebody soon sets it right.
void OffersPlay::ShiftClock() {
    // Changes that are due happen now, so the comparison after the restart sees the clock's effect
    // alone.
    Settle();
    const bool wasRight = !IsClockBehind();
    const auto before = Lasting(Data().offers);
    const std::int64_t shift = _random.Range(-300, 300) * HOUR;
    _game.ShiftDeviceClock(shift);
    // Goes on only if this shift is what put the clock behind. In one case of three the wrong
    // clock is left to the following steps.
    if (!wasRight || !IsClockBehind() || _random.Range(0, 3) == 0) return;
    _game.Restart();
    ++_starts;
    Look();
    // Must hold before the clock is set right again, or the time would be the old one and prove
    // nothing.
    Expect(Lasting(Data().offers) == before, "a clock that was set back changes an offer");
    _game.ShiftDeviceClock(-shift);
}

/// One that was running without a place for it may push out another.
bool OffersPlay::HaveAllPlaces() const {
    const std::vector<BankType> active = Offers().ActiveOfferTypes();
    return std::ranges::all_of(Data().offers, [&](const SpecialOfferItem& data) {
        const auto* offer = Offers().GetOffer(data.type);
        // An offer without a controller or one that is not active needs no place.
        return !offer || !offer->IsActive() || std::ranges::find(active, data.type) != active.end();
    });
}

void OffersPlay::Restart() {
    Settle();
    const BattlePassController& passes = *Player::Get().BattlePasses;
    // One that has not got its pictures tries again, and its offers come with it.
    const auto isShown = [](const auto& pass) { return !pass || pass->IsActive(); };
    // Asked before the restart, because it decides whether the start may change anything at all.
    const bool isSteady = HaveAllPlaces() && isShown(passes.Regular) && isShown(passes.Short);
    const auto before = Lasting(Data().offers);
    _game.Restart();
    ++_starts;
    const auto after = Lasting(Data().offers);
    // Compares by position, so a start must keep the order of the records and lose none.
    for (std::size_t i = 0; isSteady && i < before.size(); ++i)
        Expect(after[i] == before[i], Base::Format("a start changes {0}", Platform::NameOf(before[i].type)));
}

void OffersPlay::Kill() {
    // Taken without settling or saving first, as a kill may come at a moment when the file is
    // behind.
    const std::vector<SpecialOfferItem> before = Data().offers;
    _game.Kill();
    _game.Start();
    ++_starts;
    for (const SpecialOfferItem& offer : before) {
        const SpecialOfferItem& now = OfferRecords::GetOffer(Data(), offer.type);
        // With another begin the record belongs to another show, so its purchases are not
        // compared.
        const bool isSameShow = now.beginShowTime == offer.beginShowTime;
        Expect(!isSameShow || SumPurchases(now) >= SumPurchases(offer), "a purchase is forgotten");
    }
    _sights.clear(); // other things may be
}

void OffersPlay::LoseServer() {
    // Without a server there is nothing to lose.
    if (!_isServed) return;
    Settle();
    _game.End();
    _game.SetServer(false);
    _game.Start();
    ++_starts;
    // A copy to compare with, taken after the start, so what the start itself did is not held
    // against the offers.
    const Save::SpecialOfferData before = Data();
    for (int i = _random.Range(0, 5); i > 0; --i) {
        _game.Pass(_random.Range(1, 100) * HOUR);
        Look();
        Expect(Data() == before, "something changes while the time is unknown");
        Expect(Offers().ActiveOfferTypes().empty(), "an offer runs while the time is unknown");
    }
    // The offers catch up in the Look that Play makes after this step.
    _game.SetServer(true);
}

// --- What must be true

void OffersPlay::Look() {
    Offers().SetForceUpdate();
    // Lets the game update once without moving the time, so a show that begins now bears the
    // present second, by which CheckShow knows it.
    _game.Pass(0);
    Check();
}

/// Until nobody has anything to change at this time.
void OffersPlay::Settle() {
    Save::SpecialOfferData before;
    _game.Settle(); // passes look at the clock now and then
    Player::Get().SaveData();
    Player::Get().ForcedSave(); // then everybody asks anew for whom the packs are
    int looks = 0;
    do {
        before = Data();
        Look();
        // Two looks in a row with the same data end the loop. Offers that keep replacing each
        // other would never get there, so the hundredth look fails.
        Expect(++looks < 100, "offers come and go without end");
    } while (Data() != before);
}

OffersPlay::Sight OffersPlay::See(const BaseSpecialOfferController& offer) const {
    Sight sight;
    sight.data = OfferRecords::GetOffer(Data(), offer.Type);
    sight.shows = SumShows(sight.data);
    const BankLibItem* pack = offer.CurrentMainBankItem();
    if (!pack) return sight;
    // A purchase not older than the show belongs to it, and cdShop runs from there; otherwise
    // cdTimeout runs from the show. Shown at 1000 and bought at 1500 with a cdShop of 600, it may
    // return at 2100. Unbought with a cdTimeout of 3000, at 4000.
    const bool isBought = sight.data.beginBuyTime >= sight.data.beginShowTime;
    sight.earliestNext = isBought ? sight.data.beginBuyTime + pack->cdShop : sight.data.beginShowTime + pack->cdTimeout;
    return sight;
}

void OffersPlay::Check() {
    // Without a server time the sights stay as they are, and the next check compares with the last
    // known state.
    if (IGameClock::Get().ServerNow() == 0) return;
    CheckTogether();
    for (const BankTypeLibItem& kind : BankTypeLibrary::Get().EnumerateItems()) {
        const auto* offer = Offers().GetOffer(static_cast<BankType>(kind.id));
        if (!offer) continue;
        // Compared first and stored afterwards, or the offer would be measured against itself.
        if (const auto before = _sights.find(offer->Type); before != _sights.end()) CheckShow(*offer, before->second);
        _sights[offer->Type] = See(*offer);
    }
}

void OffersPlay::CheckShow(const BaseSpecialOfferController& offer, const Sight& before) {
    const Sight now = See(offer);
    const std::string name(Platform::NameOf(offer.Type));
    const bool isAfterPurchase = before.data.beginBuyTime != 0 && now.data.beginBuyTime == 0; // maybe the same second
    if (before.data.beginShowTime > Now()) return; // the clock was ahead then, or is behind
    // New means begun at this second, and with another begin than before. If the begin is the
    // same, a purchase time that has vanished still gives it away.
    const bool isNew =
        now.data.beginShowTime == Now() && (isAfterPurchase || now.data.beginShowTime != before.data.beginShowTime);
    if (!isNew) return Expect(now.shows == before.shows, name + ": a show counts though there is none");
    ++_shows;
    Expect(Now() >= before.earliestNext, name + " comes back too early");
    const bool isGroup = !now.data.bankIds.empty();
    const bool countsElsewhere = !isGroup && !offer.CurrentMainBankItem()->showRanges.empty();
    // A group adds one show for each of its packs, so three packs raise the sum from 4 to 7. A
    // single pack adds one, or none here if it has showRanges.
    const int count = countsElsewhere ? 0 : isGroup ? static_cast<int>(now.data.bankIds.size()) : 1;
    Expect(now.shows == before.shows + count, name + ": a show counts once for each of its packs");
}

void OffersPlay::CheckTogether() const {
    const std::vector<BankType> active = Offers().ActiveOfferTypes();
    const auto isActive = [&](BankType type) { return std::ranges::find(active, type) != active.end(); };
    Expect(std::cmp_less_equal(active.size(), ControlLibrary::Client()->maxSlotsOffer), "more offers than places");
    // Asks the incompatible kinds of each active offer, so a pair is found even if just one of the
    // two names the other.
    for (const BankType type : active)
        Expect(std::ranges::none_of(BankTypeLibrary::Get().GetItem(type)->incompatibility, isActive),
               "two offers run that don't go together");
    // The limit holds for the group as a whole: with a count of 1, two active kinds of it fail
    // even if they are compatible.
    for (const BankTypeGroupLibItem& group : BankTypeGroupLibrary::Get().EnumerateItems())
        Expect(std::cmp_less_equal(std::ranges::count_if(group.bankTypeGroup, isActive), group.count),
               "too many offers of a group");
}

} // namespace Quillmont::Game
