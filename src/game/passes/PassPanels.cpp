/*
 * Offers a pass inside another window, with a title, a colour, a picture and a button that leads
 * to buying it. PassPanel::Make finds the template by the name of the panel class; Load fills the
 * common part and calls ShowWorth, where the turns and lives panels write their own numbers. A
 * panel destroys its object once its pass is complete.
 */
#include "game/passes/PassPanels.h"
#include "core/util/InternetChecker.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/PassWindows.h"
#include "game/shell/windows/WindowText.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(PassPanel, Component) {
    type.Field("bpTitle", &PassPanel::_bpTitle)
        .Field("goldPass", &PassPanel::_goldPass)
        .Field("rewardsLabel", &PassPanel::_rewardsLabel)
        .Field("activateBtn", &PassPanel::_activateBtn)
        .Field("bg", &PassPanel::_bg)
        .Field("decor", &PassPanel::_decor);
}

// Needs a pass, which is used at once without a check. Meant for one call per panel, as each adds
// a click listener.
void PassPanel::Load(const BattlePass::PassRef& pass, Base::Action<> onPurchased) {
    _pass = pass;
    _onPurchased = std::move(onPurchased);
    _bpTitle->SetText(pass->LibItemTitle());
    _goldPass->SetText(WindowText("outOfTurns.battlePassGoldPass"));
    _activateBtn->SetText(WindowText("outOfTurns.battlePassActivateBtn"));
    _bg->SetColor(ParseHtmlColor(pass->LibItem().firstColor));
    PassArt::Show(_decor.TryGet(), PassArt::Find(*pass, PassArt::SIGNS));
    ShowWorth();
    _activateBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { Activate(); }));
    _changes = pass->OnChangeState.Subscribe(Bind(this, [this](BattlePass&, BattlePassState state) {
        if (state == BattlePassState::Complete) Owner().Destroy();
    }));
}

// The action stays in _onPurchased and is not moved away, so the button still works when it is
// pressed again. Without a connection only the alert opens.
void PassPanel::Activate() {
    if (!Core::InternetChecker::IsConnectionAvailable()) OpenInternetAlertWindow(nullptr, false);
    else OpenBattlePassBuyWindow(_pass, _onPurchased, _pass->KindNames().LevelFailTag, false);
}

// --- Moves

DECLARE_COMPONENT(BattlePassTurnsPanel, PassPanel) {
    type.Field("description", &BattlePassTurnsPanel::_description)
        .Field("turnsCount", &BattlePassTurnsPanel::_turnsCount);
}

/// In whole helpers, as they will be used.
void BattlePassTurnsPanel::ShowWorth() {
    const int each = BoostLibrary::Get().GetItem(BoostLibrary::ID_EXTRA_MOVES)->GetTurns();
    // Integer division rounds down to whole helpers: at 5 turns each, a setting of 12 shows 10. A
    // helper that gives 0 turns leads to 0 instead of a division by zero.
    const int moves = each > 0 ? ControlLibrary::Client()->battlePassOutOfTurnsTurnsAdd / each * each : 0;
    _description->SetText(Base::Format(WindowText("outOfTurns.battlePassDescription"), moves));
    _rewardsLabel->SetText(WindowText("outOfTurns.battlePassRewards"));
    _turnsCount->SetText(Base::Format("+{0}", moves));
}

// --- Lives

DECLARE_COMPONENT(BattlePassLivesPanel, PassPanel) { type.Field("livesCount", &BattlePassLivesPanel::_livesCount); }

void BattlePassLivesPanel::ShowWorth() {
    _rewardsLabel->SetText(WindowText("lives.bpDescription"));
    _livesCount->SetText(std::to_string(ControlLibrary::Client()->battlePassPurchasedLifesCount));
}

} // namespace Quillmont::Game
