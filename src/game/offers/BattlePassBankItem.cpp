/*
 * Fills the shop card of the golden pass and opens the pass's own window from it. FindPass picks
 * the pass, SetInfo keeps it together with the shop window, and OpenPass needs both, so SetInfo
 * has to run first. The shop is told to refill when the pass reaches its Complete state, or when
 * it is found bought after its window has closed.
 */
#include "game/offers/BattlePassBankItem.h"
#include "game/offers/BankWindow.h"
#include "game/player/Player.h"
#include "game/player/passes/BattlePassController.h"
#include "game/shell/windows/PassWindows.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/PassArt.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(BattlePassBankItem, BaseBankItem) {
    type.Field("title", &BattlePassBankItem::_title)
        .Field("description", &BattlePassBankItem::_description)
        .Field("goldPass", &BattlePassBankItem::_goldPass)
        .Field("characterPreview", &BattlePassBankItem::_characterPreview)
        .Field("coloredBackground", &BattlePassBankItem::_coloredBackground)
        .Field("pattern", &BattlePassBankItem::_pattern);
}

BattlePass::PassRef BattlePassBankItem::FindPass() {
    const BattlePassController* passes = Player::Get().BattlePasses;
    if (!passes) return nullptr;
    // The regular pass is asked first and wins when both would do. Null is passed over, too.
    for (const auto& pass : {passes->Regular, passes->Short})
        if (pass && pass->IsForSale() && pass->IsReadyToShow() && !pass->IsAllAdvType()) return pass;
    return nullptr;
}

void BattlePassBankItem::SetInfo(const BattlePass::PassRef& pass, BankWindow& rootController) {
    const auto text = [](const char* name) { return WindowText(std::string("battlepass.") + name); };
    _controller = pass;
    _rootController = rootController;
    SetPack(pass->BankLibItem());
    _title->SetText(pass->LibItemTitle());
    _description->SetText(text("activationButtonDescription"));
    _goldPass->SetText(WindowText("battlePassBuy.goldTicket"));
    _buyButton->SetText(text("activationButton"));
    _coloredBackground->SetColor(ParseHtmlColor(pass->LibItem().firstColor));
    PassArt::Show(_characterPreview.TryGet(), PassArt::Find(*pass, PassArt::CHARACTER));
    PassArt::Show(_pattern.TryGet(), PassArt::Find(*pass, PassArt::SIGNS));
    // Other states leave the card as it is.
    _changes = pass->OnChangeState.Subscribe(Bind(this, [this](BattlePass&, BattlePassState state) {
        if (state == BattlePassState::Complete) _rootController->ReloadItems();
    }));
}

/// The shop lies in the dark meanwhile.
void BattlePassBankItem::OpenPass() {
    Ui::Window* window = OpenBattlePassBuyWindow(_controller, {}, "bank", false);
    // No window, no darkness: nothing would lift it again.
    if (!window) return;
    _rootController->ChangeCanvases(true);
    // The callback holds the shop and the pass themselves, not the card, so it still asks about
    // the pass that was opened if SetInfo has since given the card another one.
    window->OnceClosed(Bind(_rootController.TryGet(), [shop = _rootController, pass = _controller](Ui::BaseWindow&) {
        shop->ChangeCanvases(false);
        if (pass->IsPurchased()) shop->ReloadItems();
    }));
}

} // namespace Quillmont::Game
