/*
 * Brings battle passes into the screens around a level: an offer for lives, the tickets just
 * earned and a reminder of the tickets a level brings. LevelPasses reads the passes from the
 * player's controller at every call, and its Create methods return the made object, or null when
 * there is nothing to show. Once loaded, the reminder runs by itself, driven by the updates of the
 * passes, its button and the first touch.
 */
#include "game/passes/LevelPasses.h"
#include "game/passes/AddTicketsOverlay.h"
#include "game/passes/PassPanels.h"
#include "game/player/Player.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/passes/BattlePassController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/PassArt.h"
#include "platform/input/Gestures.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

SceneObject* LevelPasses::CreateLivesPanel(Transform& place, Base::Action<> onPurchased) const {
    const auto& pass = Player::Get().BattlePasses->Regular;
    if (!pass || !pass->IsForSale() || pass->IsAllAdvType() || !pass->IsReadyToShow()) return nullptr;
    return PassPanel::Make<BattlePassLivesPanel>(pass, place, std::move(onPurchased));
}

void LevelPasses::ShowEarnedTickets(Base::Action<> onDone) const {
    // Holds its own copy of onDone, as the overlay may finish after this call has returned. The
    // counts go back to 0 before onDone runs; with no overlay due, both happen at once.
    const auto finish = [onDone] {
        for (const auto& pass : Player::Get().BattlePasses->ActivePasses()) pass->EarnedTicketsCount = 0;
        onDone();
    };
    auto* hud = GameUIController::TryGet();
    if (hud && AddTicketsBPOverlay::IsDue()) hud->ShowOverlay<AddTicketsBPOverlay>(finish);
    else finish();
}

SceneObject* LevelPasses::CreateReminder(Transform& place, int multiplier) const {
    for (const auto& pass : Player::Get().BattlePasses->ActivePasses()) {
        if (!pass->CanGetTickets()) continue;
        // The first pass that can get tickets lends its art, though the reminder itself covers
        // both passes. If its template is not found, no other pass is tried.
        const auto made = PassArt::FindTemplate(*pass, "BattlePassLevelReminder");
        if (!made) return nullptr;
        auto& reminder = made->Instantiate<LevelConditionPanelBPReminder>(&place);
        reminder.Load(multiplier);
        return &reminder.Owner();
    }
    return nullptr;
}

DECLARE_COMPONENT(BPTicketLevelItem, Component) {
    type.Field("ticketImage", &BPTicketLevelItem::_ticketImage).Field("count", &BPTicketLevelItem::_count);
}

void BPTicketLevelItem::Load(const BattlePass& pass, int multiplier) {
    PassArt::Show(_ticketImage.TryGet(), PassArt::Ticket(pass));
    _count->SetText(Base::Format("x{0}", pass.GetTicketsCountForLevel(multiplier)));
}

DECLARE_COMPONENT(LevelConditionPanelBPReminder, Component) {
    using R = LevelConditionPanelBPReminder;
    type.Field("tickets", &R::_tickets)
        .Field("bubble", &R::_bubble)
        .Field("bubbleDescription", &R::_bubbleDescription)
        .Field("showBubbleBtn", &R::_showBubbleBtn);
}

// Meant for one call per object: a second one would add another click listener and more entries to
// _updates. _tickets needs at least two items, or at() throws.
void LevelConditionPanelBPReminder::Load(int multiplier) {
    const BattlePassController& passes = *Player::Get().BattlePasses;
    Follow(passes.Regular, *_tickets.at(0), multiplier);
    Follow(passes.Short, *_tickets.at(1), multiplier);
    _bubbleDescription->SetText(LocaleLibrary::Text("panels.battlePassReminder.description"));
    _showBubbleBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { SetBubbleShown(!_bubble->IsActive()); }));
    SetBubbleShown(true);
    _firstTouch = Gestures::WentDown().Subscribe(Bind(this, [this](const Finger&) {
        // Dropping the subscription makes this happen once; after that the button alone opens and
        // shuts the bubble.
        _firstTouch = {};
        SetBubbleShown(false);
    }));
}

/// Tickets of a pass that ends meanwhile go; the last ones take everything with them.
void LevelConditionPanelBPReminder::Follow(const BattlePass::PassRef& pass, BPTicketLevelItem& item, int multiplier) {
    const bool takesPart = pass && pass->CanGetTickets();
    item.Owner().SetActive(takesPart);
    if (!takesPart) return;
    item.Load(*pass, multiplier);
    _updates.push_back(
        pass->OnUpdate.Subscribe(Bind(this, [this, shown = Ref<BPTicketLevelItem>(item)](int secondsLeft) {
            if (secondsLeft > 0) return;
            // Switched off before the check, so that the last ticket to end finds none active and
            // closes the panel. While the other pass still runs, the panel stays.
            shown->Owner().SetActive(false);
            const auto isThere = [](const auto& ticket) { return ticket->Owner().IsActive(); };
            if (std::ranges::none_of(_tickets, isThere)) Owner().SetActive(false);
        })));
}

void LevelConditionPanelBPReminder::SetBubbleShown(bool isShown) { _bubble->SetActive(isShown); }

} // namespace Quillmont::Game
