#pragma once
#include "ui/framework/buttons/IconButton.h"
#include "ui/framework/layout/SafeArea.h"
#include "ui/framework/panels/BasePanel.h"

namespace Quillmont::Ui {

/// A panel that slides in and out. Where its template puts it is where it is shown; it keeps that distance from the
/// edges or the corner of the canvas that its anchor names, and from the screen's notch when a `SafeArea` follows it on
/// its object.
class Panel : public BasePanel, public ISafeAreaMoveHandler {
    COMPONENT(Panel)
public:
    enum class Anchor : std::int32_t {
        None = 0,
        Left = 1,
        Right = 2,
        Top = 4,
        Bottom = 8,
        TopLeft = 5,
        TopRight = 6,
        BottomLeft = 9,
        BottomRight = 10,
    };
    static constexpr float DEFAULT_ANIMATION_DURATION = 0.4f;
    static constexpr float DEFAULT_SHOW_DELAY = 0.5f;

    /// All places are in the units of the panel's parent. Another way to move overrides the two last operations; each
    /// makes a new sequence and leaves it in `_currentAnimation`.
    class PanelAnimator : public IPanelAnimator, public Base::Trackable {
    public:
        float ShowDuration = DEFAULT_ANIMATION_DURATION, HideDuration = DEFAULT_ANIMATION_DURATION;
        float ShowDelay = DEFAULT_SHOW_DELAY;

        void InitAndSetHidedState(BasePanel& ownerPanel, CanvasGroup& ownerPanelCanvasGroup) override;
        void AnimateShow(Action<> onDone) override;
        void AnimateHide(Action<> onDone) override;
        void ForceCurrentAnimationComplete() override { _currentAnimation.Complete(); }
        void Dispose() override;

        /// Moves a panel that is shown at once; for all others it holds from the next show on.
        void SetOffset(Vec3 offset);
        Vec3 SafeAreaOffset() const { return _safeAreaOffset; }

    protected:
        virtual void ProceedAnimateShow();
        virtual void ProceedAnimateHide();

        Panel& Owner() const { return *_ownerPanel; }
        Transform& OwnTransform() const { return _ownerPanel->GetTransform(); }
        Vec3 ShownPosition() const { return _anchorPosition + _shownOffset; }
        Vec3 HidedPosition() const { return _anchorPosition + _hidedOffset; }
        Sequence _currentAnimation;

    private:
        Vec3 CalculateAnchorPosition() const;
        void SetPositions();
        void SetPosBeforeShow();
        void Settle();
        void Finish();

        Ref<Panel> _ownerPanel;
        Action<> _onCurrentAnimationDone;
        Vec3 _safeAreaOffset;
        Vec3 _anchorPosition;
        Vec3 _shownOffset, _hidedOffset; ///< from the anchor's position; measured at the first show
        bool _positionsSet = false;
        bool _animShowing = false; ///< since the first show
    };

    Vec3 SafeAreaOffset() const { return OwnAnimator().SafeAreaOffset(); }
    void SetOffset(Vec3 offset) override { OwnAnimator().SetOffset(offset); }

protected:
    explicit Panel(std::unique_ptr<PanelAnimator> animator = std::make_unique<PanelAnimator>())
        : BasePanel(std::move(animator)) {}
    PanelAnimator& OwnAnimator() const { return static_cast<PanelAnimator&>(GetAnimator()); }
    void OnAwake() override;
    void PerformInit() override;

private:
    Ref<Transform> _showFrom; ///< where it flies in from and goes back to; none: it only waits in its place
    Anchor _anchor = Anchor::None;
    float _showDuration = DEFAULT_ANIMATION_DURATION, _hideDuration = DEFAULT_ANIMATION_DURATION;
    float _showDelay = DEFAULT_SHOW_DELAY;
};

/// Also closed by the back key.
class OverlayPanel : public Panel {
    COMPONENT(OverlayPanel)
public:
    virtual void OnCloseTriggered() { Close(); }

protected:
    using Panel::Panel;
    virtual void Close() = 0;
};

/// One button that fills it.
class FullscreenPanel final : public Panel {
    COMPONENT(FullscreenPanel)
public:
    void AddClickListener(BaseButton::Listener listener) { _fullscreenButton->AddListener(std::move(listener)); }
    void RemoveClickListener(const BaseButton::Listener& listener) { _fullscreenButton->RemoveListener(listener); }

private:
    Ref<FullscreenButton> _fullscreenButton;
};

/// The panels along the lower edge of the main screen.
class BottomSidePanel : public Panel {
    COMPONENT(BottomSidePanel)
protected:
    BottomSidePanel() = default;
};

} // namespace Quillmont::Ui
