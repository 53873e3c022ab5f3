/*
 * Builds the debug panels for the collection, the sticker album, the mystery cases and the gacha
 * tokens. The event handlers hold no pointer between calls: each looks its controller up anew
 * through Running(), since an event may have ended while the panel stayed open. Without a running
 * event the texts say "NO DATA", the choice counts as none, and the buttons change nothing. The
 * tokens go straight to the player's money instead.
 */
#include "base/Text.h"
#include "game/debug/widgets/Panels.h"
#include "game/player/Player.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/CollectionEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/library/EconomyLibraries.h"

namespace Quillmont::Game {
namespace {

using EThen = PanelButton::EThen;
using Album = StickerAlbumEventController;

const EventsController* Events() { return Player::TryGet() ? Player::Get().Events : nullptr; }

/// Null while the library has none of it, or there is no player.
template<class Event>
Event* Running(Event& (EventsController::*event)() const) {
    // The getter returns a reference, so it may be called only once Events() is known not to be
    // null.
    Event* found = Events() ? &(Events()->*event)() : nullptr;
    return found && found->LibItem() && found->EventSaveItem() ? found : nullptr;
}
CollectionEventController* Collection() { return Running(&EventsController::CollectionEvent); }
Album* Stickers() { return Running(&EventsController::StickerAlbumEvent); }
MysteryCaseEventController* Cases() { return Running(&EventsController::MysteryCaseEvent); }

// --- Collection

std::string Collected() {
    const CollectionEventController* event = Collection();
    if (!event) return "NO DATA";
    const int total = event->Collected(), steps = event->GetCompletedSteps(total);
    const auto& conditions = event->Conditions();
    const std::string needed = static_cast<std::size_t>(steps) < conditions.size()
                                   ? Base::ToText(conditions[static_cast<std::size_t>(steps)])
                                   : "???";
    return Base::Format("{0} in all\nlevel {1}/{2}\n{3}/{4} in it", total, steps + 1, conditions.size(),
                        total - event->GetCollectedForCompletedSteps(steps), needed);
}

// Add and Subtract share this handler; only the sign given to the button tells them apart. An
// empty field returns false, whereas a missing event still returns true, with nothing changed.
bool ChangeCollected(const PanelInput& input) {
    if (input.IsEmpty(0)) return false;
    if (auto* event = Collection()) event->HackSetCollected(event->Collected() + input.Change(0));
    return true;
}

// The level is counted from 1, as Collected() shows it, so level 3 means two completed steps and
// sets exactly the pieces that those two need. Reads field 1, the second of the panel.
bool SetCollectionLevel(const PanelInput& input) {
    if (input.IsEmpty(1)) return false;
    if (auto* event = Collection()) event->HackSetCollected(event->GetCollectedForCompletedSteps(input.Number(1) - 1));
    return true;
}

// --- Stickers

std::string IdsOf(const std::vector<int>& ids) {
    std::vector<std::string> texts;
    for (const int id : ids) texts.push_back(Base::ToText(id));
    return Base::Join(texts, ", ");
}

std::string StickerIds() {
    const Album* event = Stickers();
    // Two lines, as in the usual text below.
    if (!event) return "NO DATA\nNO DATA";
    return "Pasted: " + IdsOf(event->HackCollectedIds()) + "\nTo be pasted: " + IdsOf(event->HackNotCollectedIds());
}

/// Writes the id of the one that would come next in this way.
PanelButton NextStickerButton(std::string_view caption, StickerType type) {
    // The type is captured by value because the button is pressed long after this function has
    // returned. Without an event, or with no sticker left of this type, 0 is written.
    const auto write = [type](const PanelInput& input) {
        const Album* event = Stickers();
        const StickerLibItem* sticker = event ? event->GetNextStickerToCollect(type) : nullptr;
        input.Write(0, Base::ToText(sticker ? sticker->id : 0));
    };
    // The panel stays, so that the id just written can be used at once by Give, Paste or Remove.
    return {caption, write, EThen::Stay};
}

// Give, Paste and Remove differ only in the status captured here; all three take the id from field
// 0.
PanelButton StickerButton(std::string_view caption, Album::HackChangeStatus status) {
    const auto change = [status](const PanelInput& input) {
        if (Album* event = Stickers()) event->HackChangeSticker(input.Number(0), status);
    };
    return {caption, change, EThen::Stay};
}

// --- Cases, and the dip

int ChosenLuck() {
    // The result is an index into the panel's options: 0 for "Wins", 1 for "Loses", -1 for
    // neither. The winning flag is asked first and would prevail if both were set.
    const MysteryCaseEventController* event = Cases();
    return !event ? -1 : event->DebugLevelWin ? 0 : event->DebugLevelLose ? 1 : -1;
}

void ChooseLuck(int option) {
    MysteryCaseEventController* event = Cases();
    if (!event) return;
    // Both flags are written from the same option, so at most one is true afterwards, and -1
    // clears both.
    event->DebugLevelWin = option == 0;
    event->DebugLevelLose = option == 1;
    // Runs after the flags are set. With no outcome chosen the luck is tried again; otherwise the
    // rewards are brought in line with the forced outcome.
    if (option < 0) event->TryLuck();
    else event->DebugUpdateRewards(option == 0);
}

void ResetCases() {
    MysteryCaseEventController* event = Cases();
    if (!event) return;
    event->DebugResetEvent();
    event->DebugResetTutorial();
}

// Needs no running event, unlike the handlers above, and has no counterpart that subtracts.
bool AddGachaMoney(const PanelInput& input) {
    if (input.IsEmpty(0)) return false;
    Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, input.Number(0));
    return true;
}

} // namespace

std::vector<PlainPanel> Panels::OfEvents() {
    using enum Album::HackChangeStatus;
    // The order inside the lists matters: handlers address fields by position ("Pieces" is 0,
    // "Level" is 1), and ChooseLuck and ChosenLuck count on "Wins" before "Loses".
    return {
        {.name = "CollectionWidget",
         .title = "Collection",
         .text = Collected,
         .fields = {{"Pieces", ""}, {"Level", "", {{"Set", SetCollectionLevel}}}},
         .buttons = {{.caption = "Add", .act = ChangeCollected},
                     {.caption = "Subtract", .act = ChangeCollected, .sign = -1}}},
        {.name = "StickerAlbumWidget",
         .title = "Album",
         .text = StickerIds,
         .fields = {{"Sticker",
                     "",
                     {NextStickerButton("Level", StickerType::Regular), NextStickerButton("Film", StickerType::Ads),
                      NextStickerButton("Free", StickerType::Free)}}},
         .buttons = {StickerButton("Give", Give), StickerButton("Paste", Paste), StickerButton("Remove", Remove)}},
        {.name = "MysteryCaseLuckyWidget",
         .title = "The next case",
         .choice = {.options = {"Wins", "Loses"}, .choose = ChooseLuck, .chosen = ChosenLuck}},
        {.name = "ResetMysteryCaseEventWidget", .title = "Cases", .buttons = {{"Begin anew", ResetCases}}},
        {.name = "GachaWidget", .title = "Lucky dip", .fields = {{"Tokens", ""}}, .buttons = {{"Add", AddGachaMoney}}},
    };
}

} // namespace Quillmont::Game
