/*
 * Plays the economy of the game without its screens, by steps written as text or drawn at random,
 * and checks after each step that the numbers still agree. Play and PlayRandomStep both choose
 * from the table in Steps and go through PlayStep, which adds the day, the step and the wallet to
 * an error. Animated rewards and prices wait in the Stage as parts and land later in random order,
 * so other steps can come between. The constructor must set the Stage before it starts the game.
 * One generator, seeded by the caller, serves both the steps and the Stage.
 */
#include "game/debug/play/EconomyPlay.h"
#include "base/Text.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>
#include <charconv>
#include <sstream>

namespace Quillmont::Game {
namespace {

constexpr int SECONDS_PER_DAY = 86400;
constexpr int LEVEL_REWARD = 40;

// Throws the error type that PlayStep catches, so a broken rule is reported together with the step
// that led to it.
void Expect(bool isRight, const char* what) {
    if (!isRight) throw Base::Error(what);
}

} // namespace

/// Where rewards and prices fly.
class EconomyPlay::Stage final : public IEconomyGame {
public:
    // Keeps a reference to the generator of EconomyPlay, so the stage must not be used after its
    // owner is gone.
    explicit Stage(Base::Random& random) : _random(random) {}

    // Queues the parts of a reward under its transaction; nothing is applied until they land. Each
    // function holds its own copy of the item, because the list may be gone by then.
    void Fly(int transactionId, const Drops::Items& items) {
        for (const DropItem& item : items) {
            // Only money and lives are split into several parts. Anything else flies as one.
            if (item.type != DropItem::CURRENCY_DROP && item.type != DropItem::LIVES_DROP) {
                _parts.push_back([=] { Player::Get().Drop->ApplyDropPart(item, transactionId); });
                continue;
            }
            for (const int count : Split(item.value)) {
                DropItem part = item;
                part.value = count;
                _parts.push_back([=] { Player::Get().Drop->ApplyDropPart(part, transactionId); });
            }
        }
    }
    void Fly(int transactionId, const PriceItem& item) {
        for (const int count : Split(item.value)) {
            PriceItem part = item;
            part.value = count;
            _parts.push_back([=] { Player::Get().Price->PayPricePart(part, transactionId); });
        }
    }

    void CompleteFlights() const override {
        while (!_parts.empty()) LandOne();
    }
    void LandOne() const {
        if (_parts.empty()) return;
        // Any of the waiting parts may be next, so parts of different transactions can arrive
        // mixed. Range leaves out its upper end, which keeps the index inside the list.
        const auto part = _parts.begin() + _random.Range(0, static_cast<int>(_parts.size()));
        // Taken out of the list before it is called: landing runs game code, and if that adds or
        // completes flights, the list may change without harm to this call.
        const auto land = std::move(*part);
        _parts.erase(part);
        land();
    }
    void Forget() { _parts.clear(); }
    bool IsFlying() const { return !_parts.empty(); }

private:
    // Cuts a value into random parts that add up to it: 10 may become 4, then 5 of the remaining
    // 6, then 1. Each part is at least 1, so the loop ends; 0 gives no parts.
    std::vector<int> Split(int value) const {
        std::vector<int> parts;
        while (value > 0) {
            parts.push_back(_random.Range(1, value + 1));
            value -= parts.back();
        }
        return parts;
    }

    Base::Random& _random;
    mutable std::vector<std::function<void()>> _parts;
};

std::span<const EconomyPlay::Step> EconomyPlay::Steps() {
    using Play = EconomyPlay;
    // After the method come the count of arguments, the range of the first one when drawn at
    // random, its end left out, and the chance. Server draws from 0 to 2 and so gets 0 or 1. The
    // table is static, so iterators from separate calls of Steps can be compared.
    static const Step STEPS[] = {
        {"win", "", "wins a level, if there is a life to play it", &Play::Win, 0, 0, 0, 20},
        {"lose", "", "loses one", &Play::Lose, 0, 0, 0, 15},
        {"earn", "CURRENCY COUNT", "a reward of money", &Play::Earn, 2, 1, 4, 10},
        {"pay", "CURRENCY COUNT", "pays, if there is enough", &Play::Pay, 2, 1, 4, 15},
        {"lives", "COUNT", "a reward of lives", &Play::GetLives, 1, 1, 6, 5},
        {"infinite", "MINUTES", "a reward of infinite lives", &Play::GetInfiniteLives, 1, 1, 120, 2},
        {"boost", "ID COUNT", "a reward of boosts", &Play::GetBoost, 2, 1, 7, 5},
        {"unlimited", "ID MINUTES", "a boost without limit", &Play::GetUnlimitedBoost, 2, 1, 7, 2},
        {"wait", "MINUTES", "lets time pass", &Play::Wait, 1, 1, 300, 25},
        {"clock", "MINUTES", "moves the device's clock, and no other", &Play::ShiftClock, 1, -2000, 2000, 1},
        {"server", "0|1", "whether a server answers", &Play::SetServer, 1, 0, 2, 2},
        {"land", "", "all rewards arrive", &Play::Land, 0, 0, 0, 10},
        {"restart", "", "the game ends and starts again", &Play::Restart, 0, 0, 0, 1},
        {"kill", "", "the same, without a chance to save", &Play::Kill, 0, 0, 0, 1},
    };
    return STEPS;
}

EconomyPlay::EconomyPlay(std::uint64_t seed)
    : _random(seed),
      _stage(std::make_shared<Stage>(_random)),
      _game(seed % 3 != 0),
      _firstDay(_game.Now() / SECONDS_PER_DAY) {
    // The shared generator is seeded too, so that whatever draws from it repeats with the seed.
    Base::Random::Shared() = Base::Random(seed);
    IEconomyGame::Set(_stage);
    _game.Start();
    Check();
}

// Takes the stage out of its global place, since it refers to a generator that ends with this
// object.
EconomyPlay::~EconomyPlay() { IEconomyGame::Set(nullptr); }

// Counts from 1 and changes at multiples of 86400 seconds, not a full day after the start: begun
// 10 seconds before such a multiple, day 2 comes after 10 seconds.
std::int64_t EconomyPlay::Day() const { return _game.Now() / SECONDS_PER_DAY - _firstDay + 1; }

void EconomyPlay::Play(std::string_view line) {
    std::istringstream words{std::string(line)};
    std::string name;
    words >> name;
    const auto step = std::ranges::find(Steps(), std::string_view(name), &Step::name);
    if (step == Steps().end()) throw Base::Error("there is no step " + name);
    std::vector<int> numbers;
    for (int number = 0; words >> number;) numbers.push_back(number);
    // Reading stops at the first word that is no number. In "pay 1 x" the end is then not reached,
    // so the line is refused even before the numbers are counted.
    if (!words.eof() || std::cmp_not_equal(numbers.size(), step->argumentCount))
        throw Base::Error(Base::Format("{0} takes {1}", name, step->argumentCount ? step->arguments : "nothing"));
    PlayStep(*step, numbers);
}

void EconomyPlay::PlayRandomStep() {
    int sum = 0;
    for (const Step& step : Steps()) sum += step.chance;
    int left = _random.Range(0, sum);
    // Takes chances off the draw until it falls below zero. A draw of 37 loses 20 for win and 15
    // for lose, leaving 2; the 10 of earn makes it negative, so earn is played. A draw below the
    // sum always finds a step.
    const auto step = std::ranges::find_if(Steps(), [&left](const Step& each) { return (left -= each.chance) < 0; });
    int numbers[2] = {};
    if (step->argumentCount > 0) numbers[0] = _random.Range(step->randomFrom, step->randomTo);
    // The table has a range for the first argument only; a second one is between 1 and 99.
    if (step->argumentCount > 1) numbers[1] = _random.Range(1, 100);
    PlayStep(*step, std::span(numbers).first(static_cast<std::size_t>(step->argumentCount)));
}

void EconomyPlay::PlayStep(const Step& step, std::span<const int> numbers) {
    try {
        (this->*step.play)(numbers);
        Check();
    } catch (const Base::Error& error) {
        // Written the way Play reads it, such as "pay 1 50", so the step can be copied from the
        // message.
        std::string line(step.name);
        for (const int number : numbers) line += " " + std::to_string(number);
        throw Base::Error(Base::Format("day {0}, after \"{1}\": {2} ({3})", Day(), line, error.Message(), Wallet()));
    }
}

/// What holds at any time.
void EconomyPlay::Check() const {
    const Player& player = Player::Get();
    const Save::PlayerData& data = Player::Get().GetData();
    for (const Save::CurrencyCounts& money : data.moneyData.currencyCounts) {
        Expect(money.count >= 0, "there is less money than none");
        // While parts fly, the shown money may differ from the real amount, so the two are
        // compared only when nothing is in the air.
        Expect(_stage->IsFlying() || player.Money->GetFakeCurrencyCount(money.currencyId) == money.count,
               "the screen shows other money than there is");
    }
    Expect(data.lives.count >= 0 && data.lives.count <= data.lives.maxCount, "lives are out of their limits");
    // For lives the transactions must be closed as well, not just the flights landed.
    const bool isSettled = !_stage->IsFlying() && player.Drop->OpenTransactions().empty();
    Expect(!isSettled || player.Lives->FakeCount() == data.lives.count, "the screen shows other lives than there are");
    for (const Save::BoostItem& boost : data.boostData.boosts)
        Expect(boost.count >= 0, "there are fewer boosts than none");
}

std::string EconomyPlay::Wallet() const {
    const Player& player = Player::Get();
    std::string text = Base::Format("level {0}", player.Levels->CurrentLevelOrder());
    const std::pair<const char*, int> MONEY[] = {{"soft", CurrencyLibrary::SOFT_ID},
                                                 {"hard", CurrencyLibrary::HARD_ID},
                                                 {"tokens", CurrencyLibrary::BP_TOKEN_ID},
                                                 {"hub", CurrencyLibrary::HUB_ID},
                                                 {"gacha", CurrencyLibrary::GACHA}};
    for (const auto& [name, id] : MONEY) text += Base::Format("  {0} {1}", name, player.Money->GetCurrencyCount(id));
    text += Base::Format("  lives {0}/{1}", player.Lives->Count(), player.Lives->GetCurrentLiveMaxValue());
    if (player.Lives->IsInfinite())
        text += Base::Format(" infinite for {0} min", player.Lives->GetInfinityLiveDurationInMinutes());
    text += Base::Format("  boosts {0}  streak {1}", player.Boosts->GetTotalBoostsCount(),
                         player.WinStreak->WinStreakLevel());
    return text;
}

// The steps.

bool EconomyPlay::StartLevel() {
    const Player& player = Player::Get();
    // A level needs a life or infinite lives. Otherwise nothing has changed yet, and Win and Lose
    // end without doing anything.
    if (!player.Lives->IsInfinite() && !player.Lives->HasEnough(1)) return false;
    player.Levels->SetPlayingLevel({});
    player.WinStreak->StartPlayLevel();
    player.Lives->ReserveLife();
    // Between 30 and 299 seconds pass while the life is reserved, so whatever depends on time can
    // happen in the middle of a level.
    _game.Pass(_random.Range(30, 300));
    player.WinStreak->OnTurnSpend();
    return true;
}

void EconomyPlay::Win(std::span<const int>) {
    if (!StartLevel()) return;
    const Player& player = Player::Get();
    player.Lives->UnreserveLife(true);
    player.Levels->FinishLevel(true);
    player.WinStreak->LevelWin();
    Earn(std::array{CurrencyLibrary::SOFT_ID, LEVEL_REWARD});
    // Earn has already sent the plain reward, so only the rest is noted: with a factor of 3 that
    // is 40 * 2 = 80.
    if (player.WinStreak->NeedAddFactorDrop()) // paid by the next start
        player.WinStreak->SetLevelWinSoftDrop(LEVEL_REWARD * (WinStreakController::FactorDropValue - 1));
}

void EconomyPlay::Lose(std::span<const int>) {
    if (!StartLevel()) return;
    const Player& player = Player::Get();
    player.Lives->UnreserveLife(false);
    player.Levels->FinishLevel(false);
    player.WinStreak->LevelLose();
}

void EconomyPlay::Earn(std::span<const int> money) {
    const Drops drops(Drops::Items{DropItem::Money(money[0], money[1])});
    _stage->Fly(Player::Get().Drop->ApplyAnimatedDrop(drops), drops.GetAllDropItems());
}

void EconomyPlay::Pay(std::span<const int> money) {
    Price price;
    price.moneyPriceItems = {PriceItem::Money(money[0], money[1])};
    PriceController& prices = *Player::Get().Price;
    // A price that cannot be paid is no error; the step then does nothing. The list holds just one
    // item, so sending the first sends the whole price.
    if (prices.CheckCanPayPrice(price)) _stage->Fly(prices.PayAnimatedPrice(price), price.moneyPriceItems[0]);
}

void EconomyPlay::GetLives(std::span<const int> count) {
    const Drops drops(Drops::Items{DropItem::Lives(count[0])});
    _stage->Fly(Player::Get().Drop->ApplyAnimatedDrop(drops), drops.GetAllDropItems());
}

void EconomyPlay::GetInfiniteLives(std::span<const int> minutes) {
    // Applied at once, with no parts in the stage, so the check after this step already sees the
    // result.
    Player::Get().Drop->ApplyInstantDrop(Drops(Drops::Items{DropItem::InfiniteLives(minutes[0])}));
}

void EconomyPlay::GetBoost(std::span<const int> boost) {
    Player::Get().Drop->ApplyInstantDrop(Drops(Drops::Items{DropItem::Boost(boost[0], boost[1])}));
}

void EconomyPlay::GetUnlimitedBoost(std::span<const int> boost) {
    Player::Get().Drop->ApplyInstantDrop(Drops(Drops::Items{DropItem::UnlimitedBoost(boost[0], boost[1])}));
}

// Widened before multiplying, since 40 million minutes would overflow an int once turned into
// seconds.
void EconomyPlay::Wait(std::span<const int> minutes) { _game.Pass(std::int64_t{minutes[0]} * 60); }
void EconomyPlay::ShiftClock(std::span<const int> minutes) { _game.ShiftDeviceClock(std::int64_t{minutes[0]} * 60); }
void EconomyPlay::SetServer(std::span<const int> isThere) { _game.SetServer(isThere[0] != 0); }
void EconomyPlay::Land(std::span<const int>) { _stage->CompleteFlights(); }

void EconomyPlay::Restart(std::span<const int>) {
    _stage->Forget();
    // Comes before the first snapshot, so what settling changes is not taken for an effect of the
    // restart.
    _game.Settle();
    // Works on a copy, so the player's data stays untouched. Soft money still owed by the win
    // streak is counted as paid: 100 with 40 owed gives 140 before the restart, and 140 with
    // nothing owed gives the same after it.
    const auto now = [] {
        Save::PlayerData data = Player::Get().GetData();
        for (auto& money : data.moneyData.currencyCounts)
            if (money.currencyId == CurrencyLibrary::SOFT_ID)
                money.count += std::exchange(data.winStreakData.softDropCount, 0); // a start pays it
        data.sessionId = 0;
        data.stamp = 0;
        data.lives.lastAutoIncrementStamp = 0; // of no meaning while lives are full
        return data;
    };
    const Save::PlayerData before = now();
    const std::int64_t time = IGameClock::Get().ServerOrDeviceNow();
    const bool isInfinite = Player::Get().Lives->IsInfinite(); // then a start may still bring some
    _game.Restart();
    // Lives can refill with time, so they are compared only if the clock reads the same on both
    // sides of the restart.
    const bool isSameTime = time == IGameClock::Get().ServerOrDeviceNow(); // without a server the device's counts
    const Save::PlayerData after = now();
    Expect(before.moneyData == after.moneyData, "a restart has changed money");
    Expect(!isSameTime || isInfinite || before.lives == after.lives, "a restart has changed lives");
    Expect(before.boostData.boosts == after.boostData.boosts, "a restart has changed boosts");
    Expect(before.levels == after.levels, "a restart has changed levels");
    Expect(before.quests == after.quests, "a restart has changed the story");
}

void EconomyPlay::Kill(std::span<const int>) {
    // Parts from before must not land in the new game, where their transactions may be unknown.
    // Nothing is compared afterwards, because unsaved changes may be lost; only the general check
    // follows.
    _stage->Forget();
    _game.Kill();
    _game.Start();
}

} // namespace Quillmont::Game
