/*
 * Plays the two short effects for decor variants: a fall that ends in dust and a sound, and a
 * burst of sparkles. Both spawn their particles through one helper and take their size from the
 * hit area on the variant's parent. Tweens carry the motion and the clean-up, so neither call
 * waits for its effect to end.
 */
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

// The area belongs to the parent, not to the variant itself. Null means no parent or no area on
// it; dust then keeps its template size, and sparkles are left out.
const HitArea* AreaOf(const SceneObject& variant) {
    const Transform* place = variant.GetTransform().Parent();
    return place ? place->Owner().Find<HitArea>() : nullptr;
}

/// It lasts a moment.
ParticleSystem& AddEffect(const char* name, SceneObject& variant, int order) {
    // The effect hangs under the variant and its object is destroyed after 1.8 seconds, so a
    // caller may adjust it but must not keep the reference.
    constexpr float LASTS = 1.8f;
    auto& effect = Assets::Get<Template>(name)->Instantiate<ParticleSystem>(&variant.GetTransform());
    effect.SetOrder(order);
    SceneObject& object = effect.Owner();
    Tweens::Delay(LASTS, [&object] { object.Destroy(); }).SetTarget(object);
    return effect;
}

/// Along all of the foot, in front of it.
void RaiseDust(SceneObject& variant, int order) {
    constexpr float FULL_WIDTH = 5, LEAST = 0.35f;
    ParticleSystem& dust = AddEffect("DecorDust", variant, order);
    if (const HitArea* area = AreaOf(variant)) {
        // A width of 2 gives particles 0.4 of their size, a width of 1 would give 0.2 and is
        // raised to 0.35, and from 5 upwards they keep full size.
        const float width = area->Size().x, share = std::clamp(width / FULL_WIDTH, LEAST, 1.f);
        dust.settings.shapeSize.x = width * 0.9f;
        dust.settings.size = {dust.settings.size.min * share, dust.settings.size.max * share};
    }
    Core::AudioController::PlayClip(dust, "decor_lands");
}

} // namespace

void LandDecor(SceneObject& variant) {
    constexpr const char* TAG = "LandDecor";
    SceneObject* shadow = variant.FindChild("Shadow");
    if (!shadow) return;
    Transform &thing = variant.GetTransform(), &below = shadow->GetTransform();
    // Both tweens must be finished before the heights are read below. Otherwise a second call in
    // mid-fall would take a height in the air for the floor.
    Tweens::CompleteTarget(thing); // whoever taps quickly never lifts it for good
    Tweens::CompleteTarget(below);
    const float floor = thing.LocalPosition().y, own = below.LocalPosition().y;
    thing.SetLocalPosition(thing.LocalPosition() + Vec3{0, HEIGHT, 0});
    // The shadow is a child and would rise with the thing, so it is lowered by the same amount.
    // Equal time and easing for both tweens then keep it still on the floor.
    below.SetLocalPosition(below.LocalPosition() - Vec3{0, HEIGHT, 0});
    Ui::DOLocalMoveYDbg(below, TAG, own, SECONDS).SetEase(EEase::InQuad);
    const int order = shadow->Get<SpriteRenderer>().Order() + 8;
    Ui::DOLocalMoveYDbg(thing, TAG, floor, SECONDS)
        .SetEase(EEase::InQuad)
        .OnComplete([variant = Ref<SceneObject>(variant), order] {
            // The variant may be gone or switched off by the time the fall ends, hence the Ref and
            // this check.
            if (variant && variant->IsActiveInHierarchy()) RaiseDust(*variant, order);
        });
}

void SparkleDecor(SceneObject& variant) {
    constexpr int BEFORE_ALL = 8900;
    constexpr float WIDEST = 7, HIGHEST = 5;
    const HitArea* area = AreaOf(variant);
    if (!area) return;
    ParticleSystem& sparkles = AddEffect("DecorSparkles", variant, BEFORE_ALL);
    sparkles.GetTransform().SetPosition(area->Center());
    sparkles.settings.shapeSize = {std::min(area->Size().x, WIDEST), std::min(area->Size().y, HIGHEST)};
}

} // namespace Quillmont::Game
