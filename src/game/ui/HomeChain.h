#pragma once
#include "core/process/SerialProcess.h"
#include "game/player/events/IHomeEvents.h"
#include "game/player/offers/IHomeOffers.h"
#include "game/player/passes/IHomePasses.h"

namespace Quillmont::Game {

/// What happens by itself when the player comes home: presents that wait, then whatever offers, events and passes want
/// to show, one after another and always in the same order. Each step ends at once when it has nothing to show.
class HomeChain final : public Base::Trackable {
public:
    using Done = Base::Action<>;

    /// After a switch to a main screen, or after one that returned to it.
    std::shared_ptr<Core::SerialProcess> Create(bool isReturn);
    /// The steps of the last time, one in a line, and which of them had something to show.
    std::string Report() const;

    // Also when the player asks for it; then a missing connection is told.
    void TryShowOffer(BankType type, bool manual, Done onDone);
    void TryShowEvent(EHomeEvent event, bool manual, Done onDone);
    /// What a pass that has ended still owes.
    void ShowPendingPassDrops(Done onDone);
    /// Its button has just appeared beside the HUD.
    void OnOfferAppeared(BankType type);

    /// Of the last run, which the player has got already.
    std::optional<Drops> runnerDrops;
    /// While these are set nothing of the kind opens by itself.
    bool forbidsOffers = false, forbidsPasses = false;
    /// Some window of this kind was opened since the player came.
    bool hasShownWindow = false;

private:
    struct Step {
        explicit Step(std::string name) : name(std::move(name)) {}
        std::string name;
        bool hasShown = false;
    };
    using Show = Base::Action<Done>;
    void Add(Core::SerialProcess& chain, std::string name, Show show);
    void AddSteps(Core::SerialProcess& chain);
    void AddEvent(Core::SerialProcess& chain, EHomeEvent event);
    void AddPass(Core::SerialProcess& chain, bool isShort);
    void TryShowPass(bool isShort, Done onDone);
    void AskForRating(Done onDone);
    void ShowRunnerRewards(Done onDone);
    void ShowBoostsOfLevel(Done onDone);
    void HandOutPassDrops(Done onDone);
    void ShowAdminRewards(Done onDone);
    void RemindOfOffer(Done onDone);
    std::vector<BankType> OffersToRemind() const;
    bool IsTimeToRemind() const;

    std::vector<std::shared_ptr<Step>> _steps;
    int _transitions = 0; ///< since the last reminder
    int _reminderRounds = 0;
    std::vector<BankType> _reminded; ///< in this round
    BankType _toRemind = BankType::None;
};

} // namespace Quillmont::Game
