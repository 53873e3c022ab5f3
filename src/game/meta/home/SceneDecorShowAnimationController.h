#pragma once
#include "base/Instance.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

struct DecorLibItem;

/// How furniture that was just put there lands, and how it glows while it is chosen. One thing bounces at a time, and
/// one choice glows.
class SceneDecorShowAnimationController final : public Base::Instance<SceneDecorShowAnimationController> {
public:
    using Variant = Platform::SceneObject;

    static SceneDecorShowAnimationController& Get(); ///< made when it is first needed
    ~SceneDecorShowAnimationController() { Kill(); }

    /// As its library item wants it; while the same thing bounces it goes on doing so.
    void TryAnimateShow(const DecorLibItem& item, Variant& variant);
    void AnimateHighlighting(Variant& variant) { AnimateHighlightings({&variant}); }
    void AnimateHighlightings(const std::vector<Variant*>& variants); ///< in place of what glowed before
    void StopHighlighting();
    void Kill();

private:
    SceneDecorShowAnimationController() = default;
    void AnimateBouncing();

    Platform::Ref<Variant> _currentDecorVariant;
    Platform::Sequence _bounceSequence, _highlightSequence;
};

} // namespace Quillmont::Game
