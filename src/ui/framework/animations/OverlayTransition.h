#pragma once
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// How a full-screen overlay comes and goes. One that animates calls `OnCompleteShow` and `OnCompleteHide` when it is
/// done; this one does nothing.
class OverlayTransition : public Component {
    COMPONENT(OverlayTransition)
public:
    /// Of the overlay, one for each.
    Action<> OnCompleteShowing, OnCompleteHiding;

    virtual void Prepare() {}
    virtual void Show() {}
    virtual void Hide() {}
    /// Whether a tap beside the overlay closes it. If not, it closes when the transition says so.
    virtual bool NeedClickForHide() const { return true; }

    void OnCompleteShow() { OnCompleteShowing(); }
    void OnCompleteHide() { OnCompleteHiding(); }

protected:
    void OnAwake() override;
    void OnDestroyed() override { RemoveListeners(); }
    virtual void RegisterListeners() {}
    virtual void RemoveListeners() {}
};

/// Passes on what a clip tells.
class AnimationEventController final : public Component {
    COMPONENT(AnimationEventController)
public:
    Event<> OnAnimationStartEvent, OnAnimationEndEvent;

    void OnAnimationStart() { OnAnimationStartEvent.Raise(); }
    void OnAnimationEnd() { OnAnimationEndEvent.Raise(); }
};

} // namespace Quillmont::Ui
