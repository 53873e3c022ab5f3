#include "game/meta/home/QuestPopupPanel.h"
#include "core/scheduler/Juggler.h"
#include "game/app/root/AppContent.h"
#include "game/player/Player.h"
#include "game/player/quests/IQuestGame.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(QuestPopupPanel, Ui::OverlayPanel) {
    type.Field("item", &QuestPopupPanel::_item)
        .Field("tapAnywhereElse", &QuestPopupPanel::_tapAnywhereElse)
        .Field("coins", &QuestPopupPanel::_coins);
}

QuestPopupPanel* QuestPopupPanel::Create() {
    if (!GameUIController::TryGet()) return nullptr;
    Transform* layer = AppContent::Get().Layers().uiLower.TryGet();
    return &Assets::Get<Template>("QuestPopupPanel")->Instantiate<QuestPopupPanel>(layer);
}

void QuestPopupPanel::PerformInit() {
    OverlayPanel::PerformInit();
    _item->OnButtonClick.Add(Bind(this, [this](QuestItem&) { OnCompleteClick(); }));
    _tapAnywhereElse->AddClickListener(Bind(this, [this](Ui::BaseButton&) { Close(); }));
}

void QuestPopupPanel::SetCounters(bool areShown) {
    GameUIController* ui = GameUIController::TryGet();
    if (!ui) return;
    for (const EHudPanel panel :
         {EHudPanel::HardCurrency, EHudPanel::Lives, EHudPanel::SoftCurrency, EHudPanel::Settings}) {
        if (areShown) ui->Panels().Show(panel);
        else ui->Panels().Hide(panel);
    }
}

void QuestPopupPanel::OnCompleteClick() {
    if (_isPaid) return;
    const QuestLibItem& quest = _item->CurrentQuest();
    if (!IQuestGame::Get().HasAssets(quest)) {
        GameWindowManager::OpenBundlesDownloadWindow(false);
        return;
    }
    _isPaid = Player::Get().PayAndProcessQuest(quest) != -1;
    if (_isPaid) return ShowComplete();
    Close();
    GameUIController::Get().ShowMetaTutorialOverlay(true, "QuestPopupPanel:OnSoftCurrencyPanelClick");
}

/// Coins fly to the price, and the card gets its tick.
void QuestPopupPanel::ShowComplete() {
    const auto tick = [this] { _item->AnimateStart(Bind(this, [this] { OnQuestConfirmed.Raise(); })); };
    auto* money = GameUIController::Find<SoftCurrencyPanel>();
    if (!money) return tick();
    _coins->AnimateFlyingMoney({.container = GetTransform(),
                                .start = static_cast<UiRect&>(money->HUDReceiver()),
                                .end = _item->PriceIcon(),
                                .scaleTarget = {},
                                .onDone = Bind(this, tick)});
}

void QuestPopupPanel::Close() {
    if (!_isPaid) OnDecline.Raise();
}

void QuestPopupPanel::PerformAfterHide() {
    if (_isPaid) Player::Get().ExecuteLastQuestProcess();
    Core::Juggler::InvokeAfterWaitFrame(Bind(this, [this] { Dispose(); }), 1);
}

} // namespace Quillmont::Game
