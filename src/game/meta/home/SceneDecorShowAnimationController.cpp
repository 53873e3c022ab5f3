/*
 * Runs two tween sequences on the sprites below a decor variant: a bounce that plays once and a
 * glow that repeats until it is killed. Both take their sprites from Pictures, so the same pieces
 * are left out of each. A new bounce first completes the old one, which puts its pieces at their
 * rest values. A new glow first kills the old one, whose kill callback takes material and
 * overrides away again. Reading scales, positions or emission before that would take a half-played
 * value for the resting one.
 */
#include "game/meta/home/SceneDecorShowAnimationController.h"
#include "game/player/library/HomeLibraries.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr const char* EMISSION = "_Emission";
constexpr const char* BOUNCING = "bouncing";

/// What a piece is made of; light and shadow stay where they are.
std::vector<SpriteRenderer*> Pictures(const SceneObject& variant) {
    std::vector<SpriteRenderer*> pictures = variant.FindAllInChildren<SpriteRenderer>();
    // The test goes by the object's name and heeds case: "SofaShadow" and "GlowLamp" drop out,
    // while "ShadowSofa" would stay.
    std::erase_if(pictures, [](const SpriteRenderer* picture) {
        const std::string& name = picture->Owner().Name();
        return name.ends_with("Shadow") || name.starts_with("Glow");
    });
    return pictures;
}

// Gives 1 where the renderer has no override of its own, so a first glow climbs from 1 to 1.15.
float Emission(const Renderer& renderer) { return renderer.Overrides().GetFloat(EMISSION, 1); }

/// Only while it glows: things at rest are drawn together with their shadows.
void SetGlowing(SpriteRenderer& picture, bool isGlowing) {
    // One material serves all glowing pictures; what differs between them lies in the overrides of
    // each renderer.
    static const auto MATERIAL = std::make_shared<Material>("Decor", "Decor");
    picture.SetMaterial(isGlowing ? MATERIAL : nullptr);
    // Clears all overrides of the picture, not only the emission, so nothing else that must
    // outlast a glow can be kept there.
    if (!isGlowing) picture.Overrides().Clear();
}

} // namespace

SceneDecorShowAnimationController& SceneDecorShowAnimationController::Get() {
    // The constructor is private, so std::make_unique couldn't reach it.
    static std::unique_ptr<SceneDecorShowAnimationController> made(new SceneDecorShowAnimationController);
    return *made;
}

void SceneDecorShowAnimationController::TryAnimateShow(const DecorLibItem& item, Variant& variant) {
    // An item without an animation also ends a bounce that still runs for another one.
    if (item.animation.empty()) return _bounceSequence.Complete();
    // Starting over would snap the pieces to rest and begin the squash anew. A different variant
    // gets past this check, and AnimateBouncing then completes the earlier bounce.
    if (_currentDecorVariant.TryGet() == &variant && _bounceSequence.IsActive()) return;
    _currentDecorVariant = variant;
    if (item.animation == BOUNCING) AnimateBouncing();
}

/// Down, up again, and once more a little.
void SceneDecorShowAnimationController::AnimateBouncing() {
    constexpr float BETWEEN = 0.045f, DOWN = 0.15f, SETTLED = 0.375f, STEP = 0.000462f;
    // Has to come before the scales and positions are read below: taken in mid-squash, they would
    // become the new rest.
    _bounceSequence.Complete();
    _bounceSequence = Sequence::Create();
    float start = 0;
    // Each picture begins 0.045 s after the one before and takes 0.525 s: squashed until 0.15,
    // back in shape at 0.3, lowered and raised again by 0.375, then the small second squash. With
    // three pictures the last begins at 0.09 and the whole ends at 0.615 s.
    for (const SpriteRenderer* picture : Pictures(*_currentDecorVariant)) {
        Transform& part = picture->GetTransform();
        const Vec3 s = part.LocalScale(), p = part.LocalPosition();
        const auto scale = [&](float at, Vec3 to, float seconds, const char* name) {
            _bounceSequence.Insert(start + at, Ui::DOScaleDbg(part, name, to, seconds));
        };
        const auto move = [&](float at, Vec3 to, float seconds, const char* name) {
            _bounceSequence.Insert(start + at, Ui::DOLocalMoveDbg(part, name, to, seconds));
        };
        scale(0, {1.1f * s.x, 1.1f * s.y, 0.9f * s.z}, DOWN,
              "SceneDecorShowAnimationController::AnimateBouncingScale1");
        scale(DOWN, s, DOWN, "SceneDecorShowAnimationController::AnimateBouncingScale2");
        move(DOWN, {p.x, p.y - STEP, p.z}, DOWN, "SceneDecorShowAnimationController::AnimateBouncingMove1");
        move(2 * DOWN, p, DOWN / 2, "SceneDecorShowAnimationController::AnimateBouncingMove2");
        scale(SETTLED, {1.03f * s.x, 1.03f * s.y, 0.96f * s.z}, 0.045f,
              "SceneDecorShowAnimationController::AnimateBouncingScale3");
        scale(SETTLED + 0.045f, s, 0.105f, "SceneDecorShowAnimationController::AnimateBouncingScale4");
        start += BETWEEN;
    }
}

void SceneDecorShowAnimationController::AnimateHighlightings(const std::vector<Variant*>& variants) {
    constexpr float BRIGHTER = 1.15f, HALF = 0.75f;
    // Comes first because it clears the old emission. Read at the peak of a running glow, 1.15
    // would be taken for the resting value and the next peak would be 1.3225.
    StopHighlighting();
    _highlightSequence = Sequence::Create();
    std::vector<Ref<SpriteRenderer>> before;
    for (const Variant* variant : variants)
        for (SpriteRenderer* picture : Pictures(*variant)) {
            const float emission = Emission(*picture);
            before.emplace_back(*picture);
            SetGlowing(*picture, true);
            // Setter and getter both test the Ref, so a picture that goes away during the loop is
            // passed over while the others glow on.
            const auto glow = [picture = Ref<SpriteRenderer>(*picture)](float value) {
                if (picture) picture->Overrides().SetFloat(EMISSION, value);
            };
            const auto read = [picture = Ref<SpriteRenderer>(*picture)] { return picture ? Emission(*picture) : 1; };
            // Up in 0.75 s and back down in 0.75 s, so one round takes 1.5 s and ends at the value
            // it began with, which lets the loop repeat without a jump.
            _highlightSequence.Insert(0, Tweens::To(Tweens::Getter<float>(read), glow, BRIGHTER * emission, HALF));
            _highlightSequence.Insert(HALF, Tweens::To(Tweens::Getter<float>(read), glow, emission, HALF));
        }
    // The callback owns its list, so killing this glow resets the pictures it lit, whichever are
    // chosen next.
    _highlightSequence.SetLoops(-1).OnKill([before] {
        for (const auto& picture : before)
            if (picture) SetGlowing(*picture, false);
    });
}

void SceneDecorShowAnimationController::StopHighlighting() {
    _highlightSequence.Kill(); // which gives back all that it has changed
    _highlightSequence = {};
}

void SceneDecorShowAnimationController::Kill() {
    _bounceSequence.Complete(); // nothing stays squashed
    StopHighlighting();
}

} // namespace Quillmont::Game
