#pragma once
#include "base/Instance.h"
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Label.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

enum class EHiderLocale : std::int32_t {
    SomeTimeLater = 0,
    FewHoursEarlier = 1,
    TobeContinued = 2,
    StillSomeTimeLater = 3,
    AndStill = 4,
};

/// A curtain with a caption over a gap in the story.
class CutsceneHider final : public Component {
    COMPONENT(CutsceneHider)
public:
    static constexpr float HIDE_TIME = 0.5f;

    void Load(std::string_view text, Action<> onShow = nullptr, Action<> onHide = nullptr);
    void Load(EHiderLocale text, Action<> onShow = nullptr, Action<> onHide = nullptr);
    void Show();
    void Hide(); ///< and it is gone for good

private:
    Ref<Animator> _animator;
    Ref<Label> _text;
    Action<> _onShow, _onHide;
};

/// Makes curtains, one at a time, and takes away the one that nobody takes away.
class HiderController final : public Base::Instance<HiderController>, public Base::Trackable {
public:
    explicit HiderController(Transform& layer) : _layer(layer) {}
    ~HiderController() { Dispose(); }

    /// The caller loads and shows it; after so many seconds it hides by itself.
    CutsceneHider& CreateCutsceneHider(float delay);
    CutsceneHider* Hider() const { return _hider.TryGet(); }
    void Hide();
    void Dispose();

private:
    Ref<Transform> _layer;
    Ref<CutsceneHider> _hider;
    Tween _autoCloseTween;
};

} // namespace Quillmont::Ui
