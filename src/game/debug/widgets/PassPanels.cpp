/*
 * Builds the debug panels for the long and the short battle pass: activating, resetting, and
 * changing tickets. One flag, isShort, picks the pass throughout. The pass is looked up at each
 * press or redraw, so the panels can be built before there is a player.
 */
#include "base/Text.h"
#include "game/debug/widgets/Panels.h"
#include "game/player/Player.h"
#include "game/player/passes/BattlePassController.h"

namespace Quillmont::Game {
namespace {

// Null without a player, without a controller, or while no pass of this length is current.
std::shared_ptr<BattlePass> Find(bool isShort) {
    const BattlePassController* passes = Player::TryGet() ? Player::Get().BattlePasses : nullptr;
    return passes ? passes->Current(isShort) : nullptr;
}

// For actions that make no sense without a pass: it throws, where Tickets() shows "-" and
// ChangeTickets() leaves things as they are.
BattlePass& Get(bool isShort) {
    if (const auto pass = Find(isShort)) return *pass; // the controller keeps it
    throw Base::Error("there is no such battle pass now");
}

std::string Tickets(bool isShort) {
    const auto pass = Find(isShort);
    return pass ? Base::ToText(pass->TicketsCount()) : "-";
}

// False only for an empty field; a missing pass still gives true.
bool ChangeTickets(bool isShort, const PanelInput& input) {
    if (input.IsEmpty(0)) return false;
    if (const auto pass = Find(isShort)) pass->IncreaseTicketCount(input.Change(0));
    return true;
}

PlainPanel TicketsPanel(std::string_view name, std::string_view title, bool isShort) {
    // Captured by value, since the panel outlives this call. The same function serves both
    // buttons, and the sign of -1 makes the second one subtract.
    const auto change = [isShort](const PanelInput& input) { return ChangeTickets(isShort, input); };
    return {.name = name,
            .title = title,
            .text = [isShort] { return Tickets(isShort); },
            .fields = {{"Tickets", ""}},
            .buttons = {{.caption = "Add", .act = change}, {.caption = "Subtract", .act = change, .sign = -1}}};
}

} // namespace

std::vector<PlainPanel> Panels::OfPasses() {
    return {
        {.name = "BattlePassRegularActivateWidget",
         .title = "Golden ticket, long pass",
         .buttons = {{"Activate", [] { Get(false).DebugActivate(); }}}},
        {.name = "BattlePassShortActivateWidget",
         .title = "Golden ticket, short pass",
         .buttons = {{"Activate", [] { Get(true).DebugActivate(); }}}},
        {.name = "BattlePassRegularResetWidget",
         .title = "Long pass",
         .buttons = {{"Begin anew", [] { Get(false).DebugReset(); }}}},
        {.name = "BattlePassShortResetWidget",
         .title = "Short pass",
         .buttons = {{"Begin anew", [] { Get(true).DebugReset(); }}}},
        TicketsPanel("BattlePassTicketsWidget", "Tickets, long pass", false),
        TicketsPanel("BattlePassShortTicketsWidget", "Tickets, short pass", true),
    };
}

} // namespace Quillmont::Game
