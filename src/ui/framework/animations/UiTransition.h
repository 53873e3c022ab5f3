#pragma once
#include "platform/animation/Animator.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Shows and hides a part of the user interface by named states of the animator beside it, and passes on what the
/// clips tell. A clip that shows calls `OnStartShow` at its start and `OnCompleteShow` at its end, one that hides
/// `OnCompleteHide` at its end: without these calls a window never opens or closes.
class UiTransition : public Component {
    COMPONENT(UiTransition)
public:
    /// Told by the clips.
    Event<> OnStartShowing, OnCompleteShowing, OnCompleteHiding;
    Event<UiTransition&> OnCompleteHidingWithTransition;
    /// Told by the calls of the same names.
    Event<> OnEnterPreparedState, OnEnterShowState, OnEnterHideState;

    /// From the start of the state.
    virtual void Show(std::string_view stateName);
    /// A state that plays already goes on.
    virtual void Hide(std::string_view stateName);
    /// Holds the first frame of the state until it is shown.
    void Prepare(std::string_view stateName);

    Animator* GetAnimator() const { return _animator.TryGet(); }

    void OnStartShow() { OnStartShowing.Raise(); }
    void OnCompleteShow() { OnCompleteShowing.Raise(); }
    void OnCompleteHide();
    /// Clips may mark their first frames by these calls.
    void ZeroFrame() {}
    void FirstFrame() {}

protected:
    void OnAwake() override { RegisterListeners(); }
    void OnDestroyed() override { RemoveListeners(); }
    virtual void RegisterListeners() {}
    virtual void RemoveListeners() {}

private:
    Ref<Animator> _animator;
};

/// Has a state of its own for each shape of the screen: "Show_ver" for an upright one and "Show_hor".
class UiOrientableTransition final : public UiTransition {
    COMPONENT(UiOrientableTransition)
public:
    void Show(std::string_view stateName) override { UiTransition::Show(Oriented(stateName)); }
    void Hide(std::string_view stateName) override { UiTransition::Hide(Oriented(stateName)); }

private:
    static std::string Oriented(std::string_view stateName);
};

} // namespace Quillmont::Ui
