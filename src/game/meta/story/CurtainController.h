#pragma once
#include "base/Instance.h"
#include "core/scene/AnimatorStateEvent.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

/// Covers the screen with a caption, and calls when nobody sees what happens behind it.
void HideBehindCaption(std::string_view info, Base::Action<> onHidden);

/// The bars around a cutscene, with the buttons to skip it and to go on.
class SceneCurtain final : public Platform::Component {
    COMPONENT(SceneCurtain)
public:
    Base::Event<> OnShow, OnHide, OnSkip, OnNext;

    void Show(bool showsSkip, bool now);
    void Hide();
    void HideSkipButton() { SetSkipButton(false); }
    void ShowSkipButton() { SetSkipButton(IsShown()); }
    /// Another scene begins: a skip that was asked for or confirmed before does not concern it.
    void ForgetSkip() { ++_scenes; }
    bool IsShown() const;
    /// Puts the dialogue back to where it lay before the question whether to skip.
    void ResetDialogSiblingIndex();

private:
    void OnStart() override;
    void OnDestroyed() override;
    void SetSkipButton(bool isShown);
    void SyncSkipperWidget();
    void AskToSkip(Ui::BaseButton&);
    void AskToSkipByWidget() { AskToSkip(*_skipButton); }
    void Skip(int scene);

    Platform::Ref<Core::AnimatorStateEvent> _animationState;
    Platform::Ref<Ui::BaseButton> _skipButton, _nextButton;
    int _dialogSiblingIndex = 0;
    bool _skipperHandlerAdded = false;
    int _scenes = 0; ///< counts them
};

/// The one curtain of the story.
class CurtainController final : public Base::Instance<CurtainController>, public Base::Trackable {
public:
    explicit CurtainController(Platform::Transform& root);
    ~CurtainController() { Dispose(); }
    void Dispose();

    void ShowCurtain() { _curtain->Show(showSkipBtn, false); }
    void ShowCurtainNow() { _curtain->Show(showSkipBtn, true); }
    void HideCurtain();
    void HideSkipButton() { _curtain->HideSkipButton(); }
    void ShowSkipButton();
    void ForgetSkip() { _curtain->ForgetSkip(); } ///< whoever begins a chain of scenes calls it

    void Activate(); ///< passes on what the curtain tells
    void Deactivate();
    bool IsActive() const { return _isActive; }

    SceneCurtain* Curtain() const { return _curtain.TryGet(); }
    Platform::Image* GetSeparator() const { return _separator.TryGet(); }

    bool showSkipBtn = true; ///< whether it is wanted
    Base::Event<> OnCurtainShown, OnCurtainHided, OnSkip, OnNext;

private:
    Platform::Ref<SceneCurtain> _curtain;
    Platform::Ref<Platform::Image> _separator;
    bool _isActive = false;
    std::array<Base::Subscription, 4> _forwarded;
};

} // namespace Quillmont::Game
