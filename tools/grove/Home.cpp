/*
 * Plays the game day by day as a simulated player and watches which windows open by themselves on
 * the way home. Windows stands in for the game's user interface: it writes down each window and
 * closes it at once, so the chain can go on. Visits moves the clock, wins levels and runs the home
 * chain after each step, counting the times when more than two windows open. Home runs the asked
 * number of days, prints the totals and fails when such crowding is too frequent.
 */
#include "base/Text.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/debug/play/UnsteadyBundles.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/LevelController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/rules/LastLevel.h"
#include "game/player/save/DaysGone.h"
#include "game/player/save/PlayerData.h"
#include "game/ui/HomeChain.h"
#include "grove/Commands.h"
#include "grove/Playground.h"
#include "platform/scene/EnumNames.h"
#include <chrono>
#include <iostream>
#include <set>

using namespace Quillmont;
using Game::Player;
using Platform::NameOf;

namespace {

constexpr int HOUR = 3600, DAY = 24 * HOUR;

/// Notes which windows open, and closes each of them at once.
class Windows final : public Game::IOfferGame,
                      public Game::IPassGame,
                      public Game::IEventsGame,
                      public Game::IHomeEvents,
                      public Game::IEconomyGame {
public:
    using Done = Base::Action<>;
    // Mutable, since several of the interfaces' methods that open windows are const.
    mutable std::vector<std::string> opened;

private:
    bool HasPlace() const override { return true; }
    bool IsInPlace(const Game::DecorLibItem&) const override { return true; }
    void OpenWindow(Game::BaseSpecialOfferController& offer, bool, Done onDone) override {
        Close(NameOf(offer.Type), onDone);
    }
    /// Whatever can be taken there is taken.
    void OpenWindow(const std::shared_ptr<Game::BattlePass>& pass, const std::string&, bool, Done onDone) override {
        // Leaves the pass as a player would who has seen the window and emptied it: shown, at its
        // current stage, and with stages 0 up to and including that one collected.
        pass->SetShowedMainWindow();
        pass->SetLastWindowStage(pass->CurrentStage());
        for (int stage = 0; stage <= pass->CurrentStage(); ++stage) pass->AddCollectedItem(stage, true, true);
        Close(pass->LibItemTitle(), onDone);
    }
    void OpenWindow(Game::EventType type, bool, Done onDone) const override {
        // This event keeps its own mark of having been shown, and with no real window here to set
        // it, it is set by hand.
        if (type == Game::EventType::BattlePassDecor)
            Player::Get().Events->BattlePassDecorEvent().ShowedMainWindow = true;
        Close(NameOf(type), onDone);
    }
    Game::IHomeEvent* Event(Game::EHomeEvent event) const override {
        // The chain may ask while no player exists; then there is no event either.
        return Player::TryGet() ? Player::Get().Events->GetEventController(event) : nullptr;
    }
    void ShowNews(Game::EHomeNews news, Done onDone) const override {
        Game::DailyBonusController& present = *Player::Get().DailyBonus;
        // Other news, or a bonus that isn't due, goes straight on and leaves no entry, so it
        // doesn't count as a window.
        if (news != Game::EHomeNews::DailyBonus || !present.CanShowWinOnStart()) return onDone();
        present.SetWindowShowed();
        present.PickupBonus(false);
        Close(NameOf(news), onDone);
    }
    void LoadBundle(Core::BundleLibItem&, Base::Action<bool> onDone) const override { onDone(true); }

    // The name is noted before `onDone` runs, because that may open the next window at once; the
    // list so keeps the order of opening.
    void Close(std::string_view name, const Done& onDone) const {
        opened.emplace_back(name);
        onDone();
    }
};

// The date in UTC, without leading zeros: time 0 gives 1970-1-1.
std::string DateOf(std::int64_t time) {
    const std::chrono::year_month_day day{
        std::chrono::floor<std::chrono::days>(std::chrono::sys_seconds(std::chrono::seconds(time)))};
    return Base::Format("{0}-{1}-{2}", static_cast<int>(day.year()),
                        static_cast<int>(static_cast<unsigned>(day.month())),
                        static_cast<int>(static_cast<unsigned>(day.day())));
}

/// Somebody who comes in the morning and in the evening, wins some levels, buys nothing, and stays at one level at
/// last. Twice a year there is a week without the game.
class Visits {
public:
    Visits(int dayOfYear, int level) : _level(level) {
        // The game's interfaces are set before the game starts, so that they are there for
        // whatever the start calls.
        Game::IBundles::Set(std::make_shared<Game::UnsteadyBundles>());
        Game::IOfferGame::Set(_windows);
        Game::IPassGame::Set(_windows);
        Game::IEventsGame::Set(_windows);
        Game::IHomeEvents::Set(_windows);
        Game::IEconomyGame::Set(_windows);
        _game.Pass(std::int64_t{dayOfYear} * DAY);
        _game.Start();
        // With level 0 the save keeps the level it starts with. Otherwise the level is written and
        // saved here, before PlayDay restarts the game for the first time.
        if (_level > 0) Player::Get().GetData().levels.currentLevelOrder = static_cast<std::uint32_t>(_level);
        Player::Get().ForcedSave();
    }
    ~Visits() {
        // The game ends first, while the interfaces that it may still call are in place.
        _game.End();
        Game::IBundles::Set(nullptr);
        Game::IOfferGame::Set(nullptr);
        Game::IPassGame::Set(nullptr);
        Game::IEventsGame::Set(nullptr);
        Game::IHomeEvents::Set(nullptr);
        Game::IEconomyGame::Set(nullptr);
    }

    void PlayDay() {
        constexpr int LEVELS = 2, HALF_YEAR = 182, WEEK = 7;
        // The counter is raised first, so the pauses come before days 182, 364 and so on, and the
        // seven days aren't counted as played.
        if (++_day % HALF_YEAR == 0) _game.Pass(WEEK * DAY);
        // Whole days are cut off by integer division: 100000 becomes 86400.
        const std::int64_t midnight = _game.Now() / DAY * DAY;
        for (const int hour : {8, 20}) {
            // Moves on by what is left until the hour, so the minutes spent on levels in the
            // morning don't push the evening back.
            _game.Pass(midnight + hour * HOUR - _game.Now());
            _game.Restart();
            // The count of days takes milliseconds, while the simulated clock runs in seconds. It
            // comes after the restart, so that it works on the player's data as loaded.
            Game::Save::CountDaysGone(Player::Get().GetData(), _game.Now() * 1000);
            Player::Get().ForcedSave();
            _game.Settle();
            // The first round comes home without a win, then once after each of two levels: three
            // times a visit, six times a day.
            for (int i = 0; i <= LEVELS; ++i) {
                if (i > 0) WinLevel();
                ComeHome();
            }
        }
        // Ends at the next midnight, so that the next call starts on a new date.
        _game.Pass(midnight + DAY - _game.Now());
    }
    int Count() const { return _count; }
    int CrowdedCount() const { return _crowdedCount; }
    /// Packs of offers that nobody has ever seen.
    std::vector<std::string> NeverOffered() const {
        const auto kinds = Game::SpecialOffersController::SupportedTypes();
        std::vector<std::string> packs;
        // Only packs of a type that the offers support are listed; the others could never turn up
        // here.
        for (const Game::BankLibItem& pack : Game::BankLibrary::Get().EnumerateItems())
            if (std::ranges::find(kinds, pack.type) != kinds.end() && !_offered.contains(pack.id))
                packs.push_back(pack.identificator);
        return packs;
    }

private:
    void WinLevel() {
        constexpr std::uint32_t LAST = 65;
        constexpr int MINUTES = 3;
        _game.Pass(MINUTES * 60);
        const Player& player = Player::Get();
        // Once all levels are won, time still passes, but neither passes nor offers hear of
        // another win.
        if (Game::AreAllLevelsWon()) return _game.Settle();
        // With a fixed level, or from order 65 on, the level stays where it is. Passes and offers
        // are still told of a win below, so they go on as for an active player.
        if (_level == 0 && player.Levels->CurrentLevelOrder() < LAST) {
            player.Levels->SetPlayingLevel({});
            player.Levels->FinishLevel(true);
        }
        player.BattlePasses->OnLevelStarted();
        player.BattlePasses->OnLevelWin(1);
        player.SpecialOffers->OnLevelWon();
        _game.Settle();
    }
    /// Presents of a pass that has ended were taken before.
    void ComeHome() {
        constexpr std::size_t MOST = 2;
        constexpr int PATIENCE = 100; // frames
        Player::Get().BattlePasses->ClearPendingBattlePassDrops({});
        // Emptied before each way home, so that the count below is for this one alone.
        _windows->opened.clear();
        const auto chain = _chain.Create(false);
        bool isDone = false;
        chain->Execute([&isDone] { isDone = true; });
        // No time passes on the clock while waiting; each call only gives the chain another turn.
        // After 100 of them it counts as stuck and the run fails.
        for (int i = 0; i < PATIENCE && !isDone; ++i) _game.Pass(0);
        if (!isDone) throw Base::Error("the way home does not end");
        ++_count;
        // Packs are gathered after the chain has ended, when offers that it started are active.
        // Both the main pack and those tied to it count as offered.
        for (const auto& offer : Player::Get().SpecialOffers->ActiveOfferIds()) {
            _offered.insert(offer.CurrentMainBankItem);
            _offered.insert(offer.AssociatedBankIds.begin(), offer.AssociatedBankIds.end());
        }
        const auto& opened = _windows->opened;
        // Two windows are still fine; from the third on the line gets a "!" and counts as crowded.
        if (opened.size() > MOST) ++_crowdedCount;
        if (!opened.empty())
            std::cout << Base::Format("{0}{1}, level {2}: {3}\n", opened.size() > MOST ? "! " : "", DateOf(_game.Now()),
                                      Player::Get().Levels->CurrentLevelOrder(), Base::Join(opened, ", "));
    }

    std::shared_ptr<Windows> _windows = std::make_shared<Windows>();
    // Declared before the chain and after the windows, so the chain goes first when this is
    // destroyed and the windows go last.
    Game::SimulatedGame _game;
    Game::HomeChain _chain;
    const int _level; ///< 0: from the first one on
    int _day = 0;
    int _count = 0, _crowdedCount = 0;
    std::set<int> _offered; ///< packs
};

} // namespace

int Grove::Home(Words words) {
    constexpr int RARE = 100;
    const PlayWords asked(words);
    if (!asked.files.empty()) throw Base::Error("there is no use for " + asked.files[0]);
    // Made before the visits and so destroyed after them; it has to stay for the whole run.
    const Playground ground(asked.library);
    Visits visits(asked.dayOfYear, asked.level);
    for (int day = 0; day < asked.days; ++day) visits.PlayDay();
    std::cout << Base::Format("came home {0} times, {1} of them to more than two windows\n", visits.Count(),
                              visits.CrowdedCount());
    std::cout << "never on offer: " << Base::Join(visits.NeverOffered(), ", ") << '\n';
    // Up to one in a hundred is accepted: of 600 times, 6 crowded ones pass and 7 fail. The totals
    // are printed before, so they can be read in either case.
    if (visits.CrowdedCount() * RARE > visits.Count()) throw Base::Error("too much opens by itself");
    return 0;
}
