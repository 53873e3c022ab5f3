/*
 * Stands for the current regular or short pass in a side panel: it tells the time left, the art
 * and whether there is news, and opens the pass window. Pass() asks the controller anew each time
 * and may yield nothing, so its users check it first.
 */
#include "game/passes/PassSideItems.h"
#include "game/player/Player.h"
#include "game/player/passes/BattlePassController.h"
#include "game/shell/windows/PassWindows.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(BattlePassSidePanelItem, WithIconSidePanelItem) {}
DECLARE_COMPONENT(BattlePassRegularSidePanelItem, BattlePassSidePanelItem) {}
DECLARE_COMPONENT(BattlePassShortSidePanelItem, BattlePassSidePanelItem) {}

const BattlePass::PassRef& BattlePassSidePanelItem::Pass() const {
    return Player::Get().BattlePasses->Current(_isShort);
}

void BattlePassSidePanelItem::OnAwake() {
    WithIconSidePanelItem::OnAwake();
    BattlePassController& passes = *Player::Get().BattlePasses;
    auto& activated = _isShort ? passes.OnShortBattlePassActivated : passes.OnRegularBattlePassActivated;
    // The item may wake before a pass of its kind has started, so its visibility is worked out
    // again on activation.
    _activation = activated.Subscribe(Base::Bind(this, [this](BattlePass&) { ActivateAndUpdateVisibilityAtPanel(); }));
}

std::optional<std::int64_t> BattlePassSidePanelItem::LeftTime() const {
    // Without a pass that can be shown, online or offline, there is no time to tell.
    if (!Pass() || !(Pass()->IsReadyToShow() || Pass()->IsReadyToShowNoConnection())) return {};
    return Pass()->TimeLeft();
}

const Core::BundleLibItem* BattlePassSidePanelItem::Bundle() const {
    return Pass() ? ArtBundleLibItem(Pass()->LibItem()) : nullptr;
}

bool BattlePassSidePanelItem::HasNews() const {
    // The big prize counts as news only if the pass is bought.
    return Pass() &&
           (Pass()->HasNotCollectedItems(false, false) || (Pass()->IsPurchased() && Pass()->CanTakeBigPrize()));
}

void BattlePassSidePanelItem::Open() {
    if (Pass())
        OpenBattlePassWindow(
            Pass(), "manual", Pass()->KindNames().MainWindowTag, [] {}, true);
}

} // namespace Quillmont::Game
