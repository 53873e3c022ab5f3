#pragma once
#include "platform/ui/Label.h"
#include "ui/framework/animations/UIElementAnimations.h"
#include "ui/framework/animations/UiTransition.h"
#include "ui/framework/buttons/BaseButton.h"
#include "ui/framework/windows/BaseWindow.h"

namespace Quillmont::Ui {

class BasePanel;
class Overlay;

/// The parts of the frame that every window has.
class WindowDummy final : public Component {
    COMPONENT(WindowDummy)
public:
    Ref<Label> title;
    Ref<BaseButton> closeButton; ///< none for windows that end in another way

private:
    Ref<BaseUIElementAnimation> _animatedTitle;
};

/// The base of the game's windows: its content comes and goes by the states "Show" and "Hide" of a transition. Derived
/// windows take what they need in a `Load` of their own (see WindowCatalogue), before they are opened.
class Window : public BaseWindow {
    COMPONENT(Window)
public:
    void HideUntilStartsShowing() override;
    void Dispose(bool destroyObj) override;

    /// Such as a counter: it comes, goes and is destroyed with the window, as those do that the template names.
    void TakeAlong(BasePanel& panel);

    /// Windows of offers let parts of themselves fade while an overlay lies above them.
    virtual void HideElementsPartially(float hidePartValue, float hidingTime) { (void)hidePartValue, (void)hidingTime; }

protected:
    Window() = default;
    void OnAwake() override;

    WindowDummy& Dummy() const;
    /// A text of the windows, such as "quit.title".
    static std::string Locale(std::string_view place);

    void PrepareForAnimation() override {}
    void BeginShow() override;
    void AnimateShow(Action<> onDone) override;
    void AnimateHide(Action<> onDone) override;
    void ForceAnimateHideComplete() override;
    void ClearOnDestroy(bool restart) override;

    /// Each opening begins with it; what it says with `ListenTo` holds until the window lets go of all of it.
    virtual void AttachListeners();
    void DetachListeners() { _listeners.clear(); }
    void ListenTo(BaseButton& button, BaseButton::Listener onClick) {
        _listeners.push_back(button.SubscribeClick(std::move(onClick)));
    }
    template<class... Args>
    void ListenTo(Event<Args...>& event, std::type_identity_t<Action<Args...>> handler) {
        _listeners.push_back(event.Subscribe(std::move(handler)));
    }
    virtual void OnCloseClick(BaseButton&) { OnCloseTriggered(); }
    virtual void OnCompleteShowing() {}
    virtual void OnCompleteHiding() {} ///< the window is switched off already
    virtual void ShowElements(Overlay&) {}
    /// The screen has another shape while the window is seen, and all that turns by itself has its new place.
    virtual void OnTurned() {}

private:
    /// These look for the parts when they are first asked for them: a window is told what to show before it wakes.
    UiTransition* FindTransition() const;
    bool CanPlay(const char* state) const;
    void OnScreenChanged();
    void OnContentStarts();
    void OnContentShown();
    void OnContentHidden();

    mutable Ref<WindowDummy> _windowDummy;        ///< that of its object when the template names none
    mutable Ref<UiTransition> _contentTransition; ///< the first one below it when the template names none
    std::vector<Ref<BasePanel>> _panels;
    Vec2 _endPosition;
    Action<> _onShown, _onHidden; ///< while the content comes or goes
    std::vector<Base::Subscription> _listeners;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Ui
