#include "game/meta/home/QuestPopupPanel.h"
#include "core/scheduler/Juggler.h"
#include "game/app/root/AppContent.h"
#include "game/ui/GameUIController.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(QuestPopupPanel, Ui::OverlayPanel) {
    type.Field("item", &QuestPopupPanel::_item).Field("tapAnywhereElse", &QuestPopupPanel::_tapAnywhereElse);
}

QuestPopupPanel* QuestPopupPanel::Create() {
    if (!GameUIController::TryGet()) return nullptr;
    Transform* layer = AppContent::Get().Layers().uiLower.TryGet();
    return &Assets::Get<Template>("QuestPopupPanel")->Instantiate<QuestPopupPanel>(layer);
}

void QuestPopupPanel::PerformInit() {
    OverlayPanel::PerformInit();
    _item->OnButtonClick.Add(Bind(this, [this](QuestItem&) { OnQuestConfirmed.Raise(); }));
    _tapAnywhereElse->AddClickListener(Bind(this, [this](Ui::BaseButton&) { Close(); }));
}

void QuestPopupPanel::PerformAfterHide() {
    Core::Juggler::InvokeAfterWaitFrame(Bind(this, [this] { Dispose(); }), 1);
}

void QuestPopupPanel::SetCounters(bool areShown) {
    GameUIController* ui = GameUIController::TryGet();
    if (!ui) return;
    for (const EHudPanel panel : {EHudPanel::HardCurrency, EHudPanel::Lives, EHudPanel::SoftCurrency}) {
        if (areShown) ui->Panels().Show(panel);
        else ui->Panels().Hide(panel);
    }
}

} // namespace Quillmont::Game
