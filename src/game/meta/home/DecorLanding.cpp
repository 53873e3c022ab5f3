#include "game/meta/home/DecorLanding.h"
#include "core/audio/AudioController.h"
#include "platform/assets/Assets.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/input/HitArea.h"
#include "platform/particles/ParticleSystem.h"
#include "platform/scene/Template.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float HEIGHT = 0.55f, SECONDS = 0.16f;

/// Along all of the foot, in front of it.
void RaiseDust(SceneObject& variant, int order) {
    constexpr float LASTS = 1.5f, FULL_WIDTH = 5, LEAST = 0.35f;
    const HitArea* area = variant.GetTransform().Parent()->Owner().Find<HitArea>();
    auto& dust = Assets::Get<Template>("DecorDust")->Instantiate<ParticleSystem>(&variant.GetTransform());
    if (area) {
        const float width = area->Size().x, share = std::clamp(width / FULL_WIDTH, LEAST, 1.f);
        dust.settings.shapeSize.x = width * 0.9f;
        dust.settings.size = {dust.settings.size.min * share, dust.settings.size.max * share};
    }
    dust.SetOrder(order);
    Core::AudioController::PlayClip(dust, "decor_lands");
    Tweens::Delay(LASTS, [object = Ref<SceneObject>(dust.Owner())] {
        if (object) object->Destroy();
    });
}

} // namespace

void LandDecor(SceneObject& variant) {
    constexpr const char* TAG = "LandDecor";
    SceneObject* shadow = variant.FindChild("Shadow");
    if (!shadow || !variant.GetTransform().Parent()) return;
    Transform &thing = variant.GetTransform(), &below = shadow->GetTransform();
    Tweens::CompleteTarget(thing); // whoever taps quickly never lifts it for good
    Tweens::CompleteTarget(below);
    const float floor = thing.LocalPosition().y, own = below.LocalPosition().y;
    thing.SetLocalPosition(thing.LocalPosition() + Vec3{0, HEIGHT, 0});
    below.SetLocalPosition(below.LocalPosition() - Vec3{0, HEIGHT, 0});
    Ui::DOLocalMoveYDbg(below, TAG, own, SECONDS).SetEase(EEase::InQuad);
    const int order = shadow->Get<SpriteRenderer>().Order() + 8;
    Ui::DOLocalMoveYDbg(thing, TAG, floor, SECONDS)
        .SetEase(EEase::InQuad)
        .OnComplete([variant = Ref<SceneObject>(variant), order] {
            if (variant && variant->IsActiveInHierarchy()) RaiseDust(*variant, order);
        });
}

} // namespace Quillmont::Game
