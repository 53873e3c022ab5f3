#include "game/meta/home/DecorSelector.h"
#include "game/app/root/AppContent.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game::DecorSelector {

using namespace Platform;

namespace {

Ref<SceneObject>& Shown() {
    static Ref<SceneObject> selector;
    return selector;
}

} // namespace

void Show(Vec2 screenPoint) {
    const AppContent& content = AppContent::Get();
    Ref<SceneObject>& selector = Shown();
    if (!selector) selector = Assets::Get<Template>("DecorSelector")->Instantiate(content.Layers().uiLower.TryGet());
    const Vec3 world = content.Cameras().ui->ScreenToWorld({screenPoint.x, screenPoint.y, 0});
    Vec3 place = selector->GetTransform().Parent()->ToLocalPoint(world);
    place.z = 0;
    selector->GetTransform().SetLocalPosition(place);
    selector->SetActive(true);
}

void Hide() {
    if (Shown()) Shown()->SetActive(false);
}

void Destroy() {
    if (Shown()) Shown()->Destroy();
}

} // namespace Quillmont::Game::DecorSelector
