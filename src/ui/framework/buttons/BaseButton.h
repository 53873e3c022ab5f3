#pragma once
#include "platform/ui/Button.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Every button of the game: clicks, press and release as events, and hooks for how it comes and goes. Stands beside
/// the platform's button, which is found when the template names none.
class BaseButton : public Component, public IPressHandler {
    COMPONENT(BaseButton)
public:
    using Listener = Action<BaseButton&>;

    void AddClickListener(Listener listener) { _clickListener.Add(std::move(listener)); }
    void RemoveClickListener(const Listener& listener) { _clickListener.Remove(listener); }
    [[nodiscard]] Base::Subscription SubscribeClick(Listener listener) {
        return _clickListener.Subscribe(std::move(listener));
    }
    /// These are called after all others.
    void AddClickListenerEnd(Listener listener) { _clickListenerEnd.Add(std::move(listener)); }
    void RemoveClickListenerEnd(const Listener& listener) { _clickListenerEnd.Remove(listener); }
    void AddDownListener(Action<> listener) { _onPointerDownListener.Add(std::move(listener)); }
    void RemoveDownListener(const Action<>& listener) { _onPointerDownListener.Remove(listener); }
    void AddUpListener(Action<> listener) { _onPointerUpListener.Add(std::move(listener)); }
    void RemoveUpListener(const Action<>& listener) { _onPointerUpListener.Remove(listener); }
    void RemoveAllListeners();

    /// A plain switch: one Unlock undoes any number of locks.
    void Lock() { SetInteractable(false); }
    void Unlock() { SetInteractable(true); }

    void Show() { AnimateShow(); }
    void ForceShowComplete() { ForceAnimateShowComplete(); }
    void Hide() { AnimateHide(); }

    void OnPointerDown(const PointerEvent& event) override; ///< not heard by the listeners while it is locked
    void OnPointerUp(const PointerEvent& event) override;

protected:
    BaseButton() = default;
    void OnAwake() override;
    void OnDestroyed() override { RemoveAllListeners(); }

    virtual void AnimateShow() {}
    virtual void ForceAnimateShowComplete() {}
    virtual void AnimateHide() {}
    /// Before all listeners.
    virtual void PerformOnClick() {}

private:
    Button* FindButton();
    void SetInteractable(bool interactable);
    void OnClick();

    Ref<Button> _button;
    Ref<Graphic> _touchArea; ///< larger than what is seen
    Event<BaseButton&> _clickListener, _clickListenerEnd;
    Event<> _onPointerDownListener, _onPointerUpListener;
};

/// With the sound that nearly all buttons make.
class ClickSoundButton : public BaseButton {
    COMPONENT(ClickSoundButton)
protected:
    ClickSoundButton() = default;
    void PerformOnClick() override;
};

} // namespace Quillmont::Ui
