/*
 * Shows the event outside its window: the token counter with its multiplier, the item beside the
 * home and the overlay that explains it. The first two ask Event() anew each time instead of
 * keeping a pointer, so they notice when the event can no longer be seen and treat null as no
 * multiplier and no news.
 */
#include "game/events/DecorEventPanels.h"
#include "game/player/Player.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

/// Null while the event can't be seen.
BattlePassDecorEventController* Event() {
    EventsController* events = Player::TryGet() ? Player::Get().Events : nullptr;
    return events && events->BattlePassDecorEvent().IsReadyToShow() ? &events->BattlePassDecorEvent() : nullptr;
}

} // namespace

DECLARE_COMPONENT(BPTokenCurrencyPanel, CurrencyPanel) {
    type.Field("muliplier", &BPTokenCurrencyPanel::_muliplier)
        .Field("muliplierCount", &BPTokenCurrencyPanel::_muliplierCount);
}

BPTokenCurrencyPanel::BPTokenCurrencyPanel() : CurrencyPanel(CurrencyLibrary::BP_TOKEN_ID) {}

void BPTokenCurrencyPanel::OnAwake() {
    CurrencyPanel::OnAwake();
    WantFrames(true);
    AddClickListener([](Ui::BaseButton&) { OpenBattlePassDecorMultiplierBuyWindow(false); });
}

void BPTokenCurrencyPanel::OnFrame() {
    const BattlePassDecorEventController* event = Event();
    // Hides only from the Shown state, so the call isn't repeated on each frame while the panel
    // goes away. A lock set through SetLockHide merely delays this: the first frame after its
    // release hides the panel.
    if (!event && _canHide && State() == PanelState::Shown) Hide();
    const int multiplier = event ? event->Multiplier() : 1;
    // The label is touched only on a change. The stored value starts at 0, so a first multiplier
    // of 1 also counts as one and hides the badge; a later 2 shows "x2".
    if (std::exchange(_lastMuliplierCount, multiplier) == multiplier) return;
    _muliplier->SetActive(multiplier > 1);
    _muliplierCount->SetText("x" + std::to_string(multiplier));
}

DECLARE_COMPONENT(BattlePassDecorEventItem, EventSidePanelItem) {}

bool BattlePassDecorEventItem::HasNews() const { return Event() && Event()->CanGetChest(); }

DECLARE_COMPONENT(BattlePassDecorEventInfoOverlay, StepsOverlay) {
    type.Field("levelBtn", &BattlePassDecorEventInfoOverlay::_levelBtn);
}

void BattlePassDecorEventInfoOverlay::OnAwake() {
    StepsOverlay::OnAwake();
    _levelBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) {
        // The overlay goes before the level window is asked for.
        Hide();
        GameUIController::Get().TryShowLevelStartWindow("BattlePassDecorEventInfoOverlayContent : OnLevelBtnClick",
                                                        true, nullptr);
    }));
}

void BattlePassDecorEventInfoOverlay::Open() {
    if (auto* hud = GameUIController::TryGet()) hud->ShowOverlay<BattlePassDecorEventInfoOverlay>([] {});
}

} // namespace Quillmont::Game
