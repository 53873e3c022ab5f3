#pragma once
#include "platform/draw/Canvas.h"
#include "ui/framework/Names.h"
#include <deque>

namespace Quillmont::Ui {

/// A part of a screen that comes and goes. It can be touched while it is shown and nobody has locked it; its own lock
/// lasts from the start of each hide to the end of the next show. The template is stored switched on: the panel
/// switches itself off when it wakes.
class BasePanel : public Component {
    COMPONENT(BasePanel)
public:
    enum class PanelState : std::int32_t { Showing = 0, Shown = 1, Hiding = 2, Hided = 3 };

    /// How a panel moves. `onDone` is called exactly once when a motion ends, maybe before the call returns.
    class IPanelAnimator {
    public:
        virtual ~IPanelAnimator() = default;
        virtual void InitAndSetHidedState(BasePanel& ownerPanel, CanvasGroup& ownerPanelCanvasGroup) = 0;
        virtual void AnimateShow(Action<> onDone) = 0;
        virtual void AnimateHide(Action<> onDone) = 0;
        /// The running motion ends inside the call, and its `onDone` runs.
        virtual void ForceCurrentAnimationComplete() = 0;
        /// Stops, and calls nobody.
        virtual void Dispose() = 0;
    };
    /// Comes and goes in one step.
    class DefaultAnimator final : public IPanelAnimator {
    public:
        void InitAndSetHidedState(BasePanel&, CanvasGroup& group) override { group.alpha = 1; }
        void AnimateShow(Action<> onDone) override { onDone(); }
        void AnimateHide(Action<> onDone) override { onDone(); }
        void ForceCurrentAnimationComplete() override {}
        void Dispose() override {}
    };

    Event<BasePanel&> OnBeforeShowEvent, OnAfterShowEvent, OnBeforeHideEvent, OnAfterHideEvent;

    /// While a panel goes, showing it ends that first, and the other way round.
    void Show(Action<> onDone = nullptr);
    void Hide(Action<> onDone = nullptr);

    /// Counted. `targetMethod` names the caller for whoever looks for a lock that was never removed.
    void AddInteractionLock(std::string_view targetMethod);
    void RemoveInteractionLock(std::string_view targetMethod);
    const std::deque<std::string>& InteractionLockHistory() const { return _interactionLockHistory; }

    /// Destroys its object.
    void Dispose();
    PanelState State() const { return _state; }
    bool IsInitialized() const { return _isInitialized; }

protected:
    explicit BasePanel(std::unique_ptr<IPanelAnimator> animator = std::make_unique<DefaultAnimator>())
        : _animator(std::move(animator)) {}
    IPanelAnimator& GetAnimator() const { return *_animator; }
    void OnAwake() override;
    void OnDestroyed() override;

    virtual void PerformInit() {}
    virtual void PerformBeforeShow() {}
    virtual void PerformAfterShow() {}
    virtual void PerformBeforeHide() {}
    virtual void PerformAfterHide() {}
    virtual void PerformDispose() {}

private:
    [[noreturn]] void Fail(const std::string& message) const;
    void CheckState(PanelState expected) const;
    /// A hook or a listener that fails is logged, and the panel goes on.
    template<class Body>
    bool Guard(Body&& body) const;
    void CallAll(std::vector<Action<>> waiting) const;
    void OnShowAnimationDone();
    void OnHideAnimationDone();
    void Note(const char* operation, std::string_view targetMethod);
    void SetInteractable(bool interactable);

    PanelState _state = PanelState::Hided;
    Ref<CanvasGroup> _canvasGroup;
    int _interactionLockCount = 0;
    std::deque<std::string> _interactionLockHistory;
    std::unique_ptr<IPanelAnimator> _animator;
    bool _isInitialized = false, _isDisposed = false;
    std::vector<Action<>> _onShowDone, _onHideDone; ///< of those who wait for the running motion
};

} // namespace Quillmont::Ui
