/*
 * Declares the three sign-in windows, each opened through the Load of its loader base with a
 * callback for the result. The choice window keeps that callback as a member because two paths
 * compete to use it, a click on a service and a plain close. The reward window instead keeps what
 * its later steps need: the service for the report, and whether the currency panel is to appear
 * and go with it.
 */
#pragma once
#include "game/services/social/SocialLoginHelper.h"
#include "game/shell/windows/AccountWindows.h"
#include "game/ui/hud/CounterPanels.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// With which social account? Answers once, with None when the player closes it.
class SocialLoginWindow final : public Ui::Window, public LoaderOf<OpenSocialLoginWindow> {
    COMPONENT(SocialLoginWindow)
public:
    void Load(Base::Action<ESocialService> onDone) override;

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    void OnServiceClick(Ui::BaseButton& button);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _loginButtonApple, _loginButtonFb;
    // Emptied by whichever path answers first, so it is set only while an answer is still owed.
    Base::Action<ESocialService> _onDone;
};

class SocialLoginErrorWindow final : public Ui::Window, public LoaderOf<OpenSocialLoginErrorWindow> {
    COMPONENT(SocialLoginErrorWindow)
public:
    void Load(Base::Action<> callback) override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
};

/// The present for the first sign-in. However the player closes the window, he gets it, and gets it once.
class SocialLoginRewardWindow final : public Ui::Window, public LoaderOf<OpenSocialLoginRewardWindow> {
    COMPONENT(SocialLoginRewardWindow)
public:
    void Load(ESocialService service, bool showCurrencyPanel, Base::Action<> callback) override;
    // Overridden because the present is given on closing, not on a press of the button.
    void Close() override;

protected:
    void BeginShow() override;
    void AnimateHide(Base::Action<> onDone) override;
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    // Does not check whether the present was given before; Close does that and must stay its
    // guard.
    void Grant() const;

    Platform::Ref<HardCurrencyPanel> _hardCurrencyPanel;
    Platform::Ref<Platform::Label> _description, _reward;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
    ESocialService _service{};
    bool _showCurrencyPanel = false;
};

} // namespace Quillmont::Game
