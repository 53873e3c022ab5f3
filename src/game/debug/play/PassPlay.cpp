#include "game/debug/play/PassPlay.h"
#include "base/Text.h"
#include "core/util/InternetChecker.h"
#include "game/debug/play/EmptyLibrary.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/LibraryList.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

BattlePassController& Passes() { return *Player::Get().BattlePasses; }

// Stops the play by throwing, with the id of the pass in the message.
void Require(bool isTrue, const char* what, int pass) {
    if (!isTrue) throw Base::Error(Base::Format("battle pass {0}: {1}", pass, what));
}

// The ids of the things run from 1 to THINGS, so a random pick uses Range(1, THINGS + 1), whose
// upper end is left out.
constexpr int THINGS = 5, THING = 40; ///< how many there are, and what each is worth

// Brings a reward down to one number that can be compared with Fortune: 30 soft, 5 hard and one
// thing make 30 + 5 + 40 = 75.
int Worth(const std::vector<DropData>& drop) {
    int sum = 0;
    for (const DropData& entry : drop)
        sum += entry.GetCurrencyCount(CurrencyLibrary::SOFT_ID) + entry.GetCurrencyCount(CurrencyLibrary::HARD_ID) +
               THING * static_cast<int>(entry.data.decorSkin.size());
    return sum;
}

/// Money of both kinds, and furniture.
int Fortune() {
    const auto things = DecorSkinLibrary::Get().EnumerateItems();
    return Player::Get().Money->GetSoftCount() + Player::Get().Money->GetHardCount() +
           THING * static_cast<int>(std::ranges::count_if(things, &DecorSkinLibItem::IsOwned));
}

} // namespace

/// Films come and go, and windows may be open.
class PassPlay::World final : public IPassGame {
public:
    // Shares the random source of the play, so the seed also decides how windows answer. It keeps
    // a reference, and the play has to outlive it.
    explicit World(Base::Random& random) : _random(random) {}
    bool AreStepAdsPossible() override { return hasFilms; }
    bool DisposeWindows(const BattlePass&) override { return _random.Range(0, 2) == 0; }

    // Changed only between a stop and a start in Restart. Owed reads it too, to know which reward
    // an ended pass still gives.
    bool hasFilms = false;

private:
    Base::Random& _random;
};

// The library and the world both draw from or refer to _random, so it is declared before them in
// the class.
PassPlay::PassPlay(std::uint64_t seed)
    : _isServed(seed % 3 != 0),
      _random(seed),
      _library(RandomLibrary(_random)),
      _world(std::make_shared<World>(_random)),
      _bundles(std::make_shared<UnsteadyBundles>()),
      _game(_isServed) {
    // The library, the world and the bundles are in place before the game starts, since the start
    // already runs with them.
    LibraryList::Instance().LoadData(*_library);
    IPassGame::Set(_world);
    IBundles::Set(_bundles);
    _game.Start();
    // The player's first money and things are the opening balance; without it the first Look would
    // find a difference.
    _earned = Fortune();
}

PassPlay::~PassPlay() {
    // The game stops before the world and the bundles are taken away from it. The internet switch
    // is global, so it is turned on again for whatever runs next.
    _game.Kill();
    IPassGame::Set(nullptr);
    IBundles::Set(nullptr);
    Core::InternetChecker::SetDebugInternetIsOn(true);
}

/// Some of its passes can't run, and must not disturb the others.
std::shared_ptr<LibrariesData> PassPlay::RandomLibrary(Base::Random& random) {
    auto library = MakeEmptyLibrary({{"control", R"({"client":{"lives":{"max":5,"autoIncrementTime":1800},
        "battlePass":{"levelTicketsCount":4,"reduceTicketsOnLevelLose":true},"battlePassPurchasedEffects":true,
        "battlePassPurchasedLifesCount":8,"battlePassExtensionTime":172800,"battlePassExtensionTicketsBonus":2}})"}});
    ControlClient& control = library->control->client;
    if (random.Range(0, 2) == 0) control.offersForAdsTargeting.emplace_back().data.emplace().all = true;

    // The rewards give things by id, and all five belong to this one decor.
    library->decor->emplace_back().id = 1;
    for (int id = 1; id <= THINGS; ++id) {
        DecorSkinLibItem& thing = library->decorSkins->emplace_back();
        thing.id = id;
        thing.decorId = 1;
        thing.systemId = "Var_" + std::to_string(id);
    }
    // The chance is in tenths: 8 gives a drop in 80 of 100 cases, 10 in all, and otherwise the
    // drop stays empty. One filled drop in four also has a thing, and with only five of them the
    // same thing turns up in several rewards.
    const auto reward = [&random](int chance) {
        std::vector<DropData> drop;
        if (random.Range(0, 10) >= chance) return drop;
        drop.push_back(DropItem::Money(CurrencyLibrary::SOFT_ID, random.Range(1, 100)).ConvertToDropData());
        if (random.Range(0, 4) == 0)
            drop.push_back(DropItem::DecorSkin(random.Range(1, THINGS + 1)).ConvertToDropData());
        return drop;
    };
    library->bundle->resize(1);
    library->bundle->front().id = 1;
    library->bank->resize(1);
    library->bank->front().id = 1;
    // Three of the twelve are special: 5 has the type "odd", 7 has no stages at all, and the big
    // prizes of 9 cost nothing.
    for (int id = 1; id <= 12; ++id) {
        BattlePassLibItem& pass = library->battlepass->emplace_back();
        pass.id = id;
        pass.uiBundle = pass.artBundle = pass.priceUnlock = 1;
        pass.adsForPaidUnlock = random.Range(0, 3);
        pass.battlepassData.type = id == 5 ? "odd" : random.Range(0, 3) > 0 ? "base" : "short";
        // Days stop at 28, so each date exists in each month. Begin and end are drawn apart, and
        // the end may be the earlier date in the year.
        pass.battlepassData.begin = {random.Range(1, 29), random.Range(1, 13)};
        pass.battlepassData.end = {random.Range(1, 29), random.Range(1, 13)};
        pass.battlepassData.durationInDays = random.Range(1, 40);
        pass.battlepassData.order = random.Range(1, 20);
        pass.rewardsByStep.resize(id == 7 ? 0 : static_cast<std::size_t>(random.Range(1, 31)));
        for (RewardByStep& step : pass.rewardsByStep)
            step = {.price = random.Range(0, 12), .free = reward(8), .paid = reward(8), .promo = reward(2)};
        pass.mainPrize.resize(static_cast<std::size_t>(random.Range(0, 4)));
        for (BattlePassBigPrizeData& prize : pass.mainPrize)
            prize = {.ticketPrices = id == 9 ? 0 : random.Range(0, 20), .drop = reward(10)};
    }
    return library;
}

// One step in twelve flips the network, as many set the server on or off, and restarts and wrong
// clocks are rarer. They come before the passes are played, so the step runs under the new
// conditions.
void PassPlay::PlayDay() {
    constexpr int DAY = 86400, STEPS = 8;
    for (int i = 0; i < STEPS; ++i) {
        if (_random.Range(0, 12) == 0) Core::InternetChecker::ToggleDebugInternetConnection();
        if (_random.Range(0, 12) == 0) _game.SetServer(_random.Range(0, 3) > 0);
        if (_random.Range(0, 15) == 0) Restart();
        if (_random.Range(0, 80) == 0) SetClockWrong();
        // The list holds copies of the two pointers, so a pass that appears while the first one is
        // played waits for the next step.
        const auto& passes = {Passes().Regular, Passes().Short};
        for (const auto& pass : passes)
            if (pass) PlayStep(*pass);
        HandOutPending();
        // A step lasts from 0 to 21599 seconds, about 10800 on average, so eight of them make
        // roughly a day.
        _game.Pass(_random.Range(0, 2 * DAY / STEPS));
        _game.Settle();
        Look();
    }
}

// Out of 100 draws 45 win a level, 10 only start one, 35 try a reward and 7 a big prize. 97
// extends an active pass, and 98 and 99 buy one that is active and not yet bought. In other cases
// nothing happens.
void PassPlay::PlayStep(BattlePass& pass) {
    const int chance = _random.Range(0, 100);
    if (chance < 45) WinLevel();
    else if (chance < 55) Passes().OnLevelStarted();
    else if (chance < 90) TakeReward(pass);
    else if (chance < 97) TakeBigPrize(pass);
    else if (pass.IsActive() && chance == 97) pass.BuyExtension();
    else if (pass.IsActive() && !pass.IsPurchased()) pass.BuyBattlePass("test", nullptr);
    Look();
}

void PassPlay::WinLevel() {
    // The list is kept, so that the tickets before and after belong to the same passes, index by
    // index.
    const auto passes = Passes().ActivePasses();
    std::vector<int> before;
    for (const auto& pass : passes) before.push_back(pass->TicketsCount());
    Passes().OnLevelStarted();
    Passes().OnLevelWin(_random.Range(1, 4));
    // Online any change is accepted; offline the count must stay exactly as it was.
    for (std::size_t i = 0; i < passes.size(); ++i)
        Require(passes[i]->TicketsCount() == before[i] || Core::InternetChecker::IsConnectionAvailable(),
                "a level that was won offline brought tickets", passes[i]->ID());
}

/// Also what may not be taken, and what was taken already.
void PassPlay::TakeReward(BattlePass& pass) {
    // The step is drawn from all stages, reached or not, and AddCollectedItem has to refuse what
    // is not due. The accounts change only when it agrees.
    const int step = _random.Range(0, pass.LastStage() + 1);
    const bool isFree = _random.Range(0, 2) == 0;
    const RewardByStep& reward = pass.RewardsByStep()[static_cast<std::size_t>(step)];
    const bool needsFilm = isFree ? ShouldGetNotPaidForAds(reward, pass.IsPurchased()) : pass.IsAllAdvType();
    // Worked out before the reward is given, so that the giving can't influence the expected sum.
    const int worth = Worth(isFree ? NotPaid(reward) : reward.paid);
    const auto paidBy = needsFilm ? BattlePass::EPaidBy::Films : BattlePass::EPaidBy::Tickets;
    if (!pass.AddCollectedItem(step, isFree, true, paidBy)) return;
    Book& book = _books[pass.ID()];
    // The pair of step and kind goes into a set, so a second success for the same pair fails here.
    // The free and the paid reward of one step are two pairs.
    Require(book.taken.emplace(step, isFree).second, "a reward was given twice", pass.ID());
    Require(step <= book.stage, "a reward came before its stage", pass.ID());
    _earned += worth;
    ++_taken;
}

void PassPlay::TakeBigPrize(BattlePass& pass) {
    // Valued first, because another prize may be the current one once this one is given.
    const int worth = Worth(pass.CurrentBigPrizeDrop().GetAllDropDatas());
    if (!pass.GiveBigPrize()) return;
    _earned += worth;
    ++_books[pass.ID()].prizes;
    ++_bigPrizes;
}

/// What was written is what there was.
void PassPlay::Restart() {
    Player::Get().SaveData();
    Player::Get().ForcedSave();
    // A copy, taken after the forced save, since the live data doesn't outlast the stop. Whether
    // the game is killed or ended, the store must give back the same battle pass data.
    const Save::BattlePassSaveData before = Player::Get().GetData().battlePass;
    if (_random.Range(0, 2) == 0) _game.Kill();
    else _game.End();
    if (const auto stored = Save::PlayerStore().LoadData(); !stored || stored->battlePass != before)
        throw Base::Error("the save has changed on its way");
    // Bundles and films change while no game runs, so the next start meets them as they are.
    _bundles->areThere = _random.Range(0, 5) > 0;
    _world->hasFilms = _random.Range(0, 2) == 0;
    _game.Start();
    ++_restarts;
    Look();
}

/// Mostly somebody soon sets it right.
void PassPlay::SetClockWrong() {
    constexpr int MONTH = 30 * 86400;
    // Ids are kept instead of passes, because the restart below builds the game anew.
    std::vector<int> running;
    for (const auto& pass : {Passes().Regular, Passes().Short})
        if (pass) running.push_back(pass->ID());
    const int shift = _random.Range(-MONTH, MONTH);
    _game.ShiftDeviceClock(shift);
    Restart();
    _game.Settle();
    Look();
    // In one case of three the clock stays wrong, and the play goes on with it.
    if (_random.Range(0, 3) == 0) return;
    _game.ShiftDeviceClock(-shift);
    _game.Settle();
    Look();
    if (_isServed) return; // a start may have learnt from the server that its time was over
    // Set forward, the clock may rightly have ended a pass. Set back, for example by five days,
    // and then put right, it must have ended none of those that were running.
    for (const int id : running) Require(shift > 0 || !_books[id].isOver, "a clock that was set back has ended it", id);
}

// Done in one step of three. The drops move from pending to owned, and as Look counts both,
// _earned stays as it is.
void PassPlay::HandOutPending() {
    if (_random.Range(0, 3) > 0) return;
    for (const Drops& drops : Passes().TakePendingPassDrops(9)) drops.ApplyRealDrops(true);
}

// --- The accounts

void PassPlay::Look() {
    const Save::BattlePassSaveData& save = Player::Get().GetData().battlePass;
    for (const BattlePassLibItem& item : *_library->battlepass) {
        const auto found = _books.find(item.id);
        // A pass may stand in either list, depending on its type, so both are searched.
        const bool isOver = std::ranges::count(save.finishedRegularBattlePasses, item.id) +
                                std::ranges::count(save.finishedShortBattlePasses, item.id) >
                            0;
        // The exchange comes last, so a book is closed only when the save calls its pass finished.
        // The next time it returns true and the pass is skipped, which adds the debt once. A pass
        // that was never seen running has no book and owes nothing.
        if (!isOver || found == _books.end() || std::exchange(found->second.isOver, true)) continue;
        _earned += Owed(item, found->second);
        ++_finished;
    }
    for (const auto& pass : {Passes().Regular, Passes().Short})
        if (pass) LookAt(*pass);
    // Pending drops count as the player's: with 60 in hand and 40 pending, _earned must be 100.
    const int has = Fortune() + Worth(save.pendingBattlePassDrops);
    if (has != _earned) throw Base::Error(Base::Format("the player has {0}, and should have {1}", has, _earned));
}

// Notes the state for the day when the pass is gone and can't be asked any more. The checks come
// before the notes, since they compare with the last look.
void PassPlay::LookAt(BattlePass& pass) {
    Book& book = _books[pass.ID()];
    Require(!book.isOver, "it has begun a second time", pass.ID());
    Require(pass.CurrentStage() >= book.stage, "a stage was lost", pass.ID());
    book.stage = pass.CurrentStage();
    book.tickets = pass.TicketsCount();
    book.isPurchased = pass.IsPurchased();
}

// Works only from the library and the book. The prices of all steps but the first are taken from
// the tickets, and what remains pays for big prizes.
int PassPlay::Owed(const BattlePassLibItem& item, const Book& book) const {
    int owed = 0, beyond = book.tickets;
    for (std::size_t step = 0; step < item.rewardsByStep.size(); ++step) {
        const RewardByStep& reward = item.rewardsByStep[step];
        if (step > 0) beyond -= reward.price;
        // Skipped only after its price was subtracted: a stage not reached must still lower what
        // is left for big prizes.
        if (static_cast<int>(step) > book.stage) continue;
        const bool isForFilm = _world->hasFilms && !reward.promo.empty();
        const auto isTaken = [&](bool isFree) { return book.taken.contains({static_cast<int>(step), isFree}); };
        // With films about, a step that has a promo reward owes it to buyers only, in place of the
        // free one. Without films, the free reward is owed to everybody.
        if (!isTaken(true) && (!isForFilm || book.isPurchased)) owed += Worth(isForFilm ? reward.promo : reward.free);
        if (!isTaken(false) && book.isPurchased) owed += Worth(reward.paid);
    }
    const auto& prizes = item.mainPrize;
    const bool costNothing = std::ranges::all_of(prizes, [](const auto& prize) { return prize.ticketPrices == 0; });
    // An empty list also counts as costing nothing, which keeps the remainder below from dividing
    // by zero. Free prizes leave here too, as the loop would never end.
    if (costNothing || !book.isPurchased) return owed;
    for (int count = 0;; ++count) {
        const BattlePassBigPrizeData& prize = prizes[static_cast<std::size_t>(count) % prizes.size()];
        // The first prize needs only a finished track, and later ones cost their own price. With
        // 20 tickets left and prices 5 and 8, the rest goes 20, 12, 7, -1: three prizes are
        // reached, and if one was taken, two are owed.
        if (count > 0) beyond -= prize.ticketPrices;
        if (beyond < 0) return owed;
        if (count >= book.prizes) owed += Worth(prize.drop);
    }
}

std::string PassPlay::Report() const {
    return Base::Format("{5}{0} passes ended, {1} rewards and {2} big prizes were taken, the game restarted {3} times; "
                        "worth {4}, each reward once",
                        _finished, _taken, _bigPrizes, _restarts, _earned, _isServed ? "" : "without a server, ");
}

} // namespace Quillmont::Game
