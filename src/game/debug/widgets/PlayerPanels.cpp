/*
 * Describes, as data, the debug panels that change the player: lives, currencies, boosts, clock,
 * daily presents, quest and restart. OfPlayer returns one entry for each panel, with its fields
 * and buttons. An action gets the panel's input and reads the fields by index, so the order of the
 * fields in an entry and the indexes in its action must agree. The actions reach the controllers
 * through Player::Get when they run, while the functions for text and visibility ask TryGet first
 * and so cope with there being no player.
 */
#include "base/Text.h"
#include "game/debug/widgets/Panels.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/IGameScreens.h"

namespace Quillmont::Game {
namespace {

using EThen = PanelButton::EThen;

/// The same once with a plus and once with a minus.
std::vector<PanelButton> AddAndSubtract(const PanelAct& act) {
    // Both buttons hold the same act, so the sign can reach it only through its PanelInput. The
    // acts passed in here therefore read their amounts with Change, not with Number.
    return {{.caption = "Add", .act = act}, {.caption = "Subtract", .act = act, .sign = -1}};
}

void ChangeMoney(const PanelInput& input) {
    std::size_t field = 0;
    // One press goes through all four currencies. Field 0 is HARD_ID, 1 SOFT_ID, 2 BP_TOKEN_ID and
    // 3 HUB_ID, the order of the fields in CurrencyWidget, so a currency added here needs its
    // field at the same place there. The pass tokens keep index 2 even while their field is
    // hidden.
    for (const int currency :
         {CurrencyLibrary::HARD_ID, CurrencyLibrary::SOFT_ID, CurrencyLibrary::BP_TOKEN_ID, CurrencyLibrary::HUB_ID})
        Player::Get().Money->ChangeMoneyDatas(currency, input.Change(field++));
}

/// Without its event nobody would see these tokens.
bool HoldsDecorEvent() {
    // No player, or a player without events, counts as no event.
    const EventsController* events = Player::TryGet() ? Player::Get().Events : nullptr;
    return events && events->BattlePassDecorEvent().IsReadyToShow();
}

/// Hours before minutes, each a change of its own.
void ChangeTime(const PanelInput& input) {
    constexpr int HOUR = 3600, MINUTE = 60;
    // With 2 hours and 30 minutes, Add passes 7200 and then 1800 seconds.
    Player::Get().AddTimeHack(input.Change(0) * HOUR);
    Player::Get().AddTimeHack(input.Change(1) * MINUTE);
}

std::string TimeHack() {
    // The hack is kept in seconds: 5400 shows as 90m, and without a player it shows 0m.
    return Base::Format("TimeHack = {0}m", Player::TryGet() ? Player::Get().GetData().timeHack / 60 : 0);
}

std::vector<PanelField> Boosts() {
    std::vector<PanelField> fields;
    for (const char* name : {"Spinner", "Bees", "Bomb", "Hammer", "Maul", "Glove"}) {
        // Taken before push_back and captured by value, so each button reads the field it belongs
        // to. The id of the boost is one more: Spinner has field 0 and id 1, Glove field 5 and id
        // 6. Reordering the names would give the wrong boosts.
        const std::size_t field = fields.size();
        const auto add = [field](const PanelInput& input) {
            Player::Get().Boosts->ChangeBoostData(static_cast<int>(field) + 1, input.Number(field), true);
        };
        fields.push_back({.caption = name, .buttons = {{"Add", add, EThen::Stay}}});
    }
    return fields;
}

// An id that is not in the library returns false before anything has changed. Otherwise the list
// of completed quests and the story controller are both set from the same item, so they agree.
bool SetQuest(const PanelInput& input) {
    const QuestLibItem* quest = QuestLibrary::Get().GetItem(input.Number(0));
    if (!quest) return false;
    Player::Get().Quests->FillCompletedQuestList(*quest);
    QuestsCutscenesController::SetQuest(quest->id);
    return true;
}

} // namespace

// TimeHack and HoldsDecorEvent are handed over as functions, to be asked later, whereas Boosts()
// is called here and gives its finished fields.
std::vector<PlainPanel> Panels::OfPlayer() {
    return {
        {.name = "LivesWidget",
         .title = "Lives",
         .fields = {{"Lives"}},
         .buttons =
             AddAndSubtract([](const PanelInput& in) { Player::Get().Lives->ChangeLiveDatas(in.Change(0), false); })},
        {.name = "CurrencyWidget",
         .title = "Money",
         .fields = {{"Gems"}, {"Coins"}, {.caption = "Pass tokens", .isThere = HoldsDecorEvent}, {"Hub money"}},
         .buttons = AddAndSubtract(ChangeMoney)},
        {.name = "BoostWidget", .title = "Boosts", .fields = Boosts()},
        {.name = "TimeHackWidget",
         .title = "Clock of the game",
         .text = TimeHack,
         .fields = {{"Hours"}, {"Minutes"}},
         .buttons = AddAndSubtract(ChangeTime)},
        {.name = "NextDayWidget",
         .title = "The next daily present",
         .buttons = {{"Now", [] { Player::Get().DailyBonus->DebugResetTimer(); }}}},
        {.name = "ResetDailyBonusWidget",
         .title = "Daily presents",
         .buttons = {{"To the first day", [] { Player::Get().DailyBonus->DebugReset(); }},
                     {"Complete", [] { Player::Get().DailyBonus->DebugComplete(); }}}},
        {.name = "SetQuestWidget", .title = "To a quest", .fields = {{"Quest", ""}}, .buttons = {{"Go", SetQuest}}},
        {.name = "SoftRestartWidget",
         .title = "Start again",
         .buttons = {{"Restart", [] { IGameScreens::Get().DoSoftRestart(false, false); }}}},
        {.name = "DecorRewardOverlayWidget",
         .title = "Show a thing",
         .fields = {{"Decor", ""}},
         .buttons = {{"Apply", [] {}}}},
    };
}

} // namespace Quillmont::Game
