/*
 * Puts the ticket art of the given pass on the overlay's pictures and prepares its steps.
 */
#include "game/passes/BattlePassInfoOverlay.h"
#include "game/ui/PassArt.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(BattlePassInfoOverlay, StepsOverlay) {
    type.Field("tickets", &BattlePassInfoOverlay::_tickets)
        .Field("stepsWithFilms", &BattlePassInfoOverlay::_stepsWithFilms);
}

void BattlePassInfoOverlay::Load(const BattlePass::PassRef& pass, Base::Action<> onDone) {
    for (const auto& ticket : _tickets) PassArt::Show(ticket.TryGet(), PassArt::Ticket(*pass));
    // An all-films pass prepares only _stepsWithFilms steps; otherwise no count is given.
    if (pass->IsAllAdvType()) PrepareSteps(std::move(onDone), static_cast<std::size_t>(_stepsWithFilms));
    else PrepareSteps(std::move(onDone));
}

} // namespace Quillmont::Game
