/*
 * Shows a single mark at a point of the screen and locks two panels while it is visible. Show
 * makes the mark on first use and keeps it in a static that Hide and Destroy share; whether the
 * mark is active tells if the locks are held.
 */
#include "game/meta/home/DecorSelector.h"
#include "core/audio/AudioController.h"
#include "game/shell/AppContent.h"
#include "game/ui/GameUIController.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game::DecorSelector {

using namespace Platform;

namespace {

Ref<SceneObject>& Shown() {
    static Ref<SceneObject> selector;
    return selector;
}

/// Whoever rests a finger on furniture does not mean to play. Locks are counted, so each shown mark sets and takes one.
void LockButtons(bool isLocked) {
    GameUIController* ui = GameUIController::TryGet();
    for (const EHudPanel panel : {EHudPanel::Quest, EHudPanel::LevelStart}) {
        Ui::BasePanel* shown = ui ? ui->Panels().At(panel) : nullptr;
        if (shown && isLocked) shown->AddInteractionLock("DecorSelector::Show");
        else if (shown) shown->RemoveInteractionLock("DecorSelector::Hide");
    }
}

} // namespace

void Show(Vec2 screenPoint) {
    const AppContent& content = AppContent::Get();
    Ref<SceneObject>& selector = Shown();
    if (!selector) {
        selector = Assets::Get<Template>("DecorSelector")->Instantiate(content.Layers().uiLower.TryGet());
        selector->SetActive(false);
    }
    // The point goes from the screen to the world and then into the space of the mark's parent,
    // where z = 0 lays it flat on that layer.
    const Vec3 world = content.Cameras().ui->ScreenToWorld({screenPoint.x, screenPoint.y, 0});
    Vec3 place = selector->GetTransform().Parent()->ToLocalPoint(world);
    place.z = 0;
    selector->GetTransform().SetLocalPosition(place);
    // A mark that is already visible is only moved: the sound and the locks come once per showing.
    if (selector->IsActive()) return;
    selector->SetActive(true);
    Core::AudioController::PlayClip(selector->GetTransform(), "long_click");
    LockButtons(true);
}

void Hide() {
    if (!Shown() || !Shown()->IsActive()) return;
    Shown()->SetActive(false);
    LockButtons(false);
}

void Destroy() {
    // Hiding comes first, or the panels would stay locked after the mark is gone.
    Hide();
    if (Shown()) Shown()->Destroy();
}

} // namespace Quillmont::Game::DecorSelector
