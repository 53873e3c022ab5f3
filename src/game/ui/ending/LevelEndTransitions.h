#pragma once
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "ui/framework/animations/OverlayTransition.h"
#include "ui/framework/animations/UiTransition.h"

namespace Quillmont::Game {

/// Somebody comes and goes with it.
class LevelEndTransition final : public Ui::UiTransition {
    COMPONENT(LevelEndTransition)
protected:
    void RegisterListeners() override;

private:
    Platform::Ref<Ui::UiTransition> _charTransition;
};

/// Gold and a box. The button for an advertisement comes at once, the one to go on without it a little later.
class LevelDoneAdTransition final : public Ui::OverlayTransition {
    COMPONENT(LevelDoneAdTransition)
public:
    void Show() override;
    void Hide() override;
    bool NeedClickForHide() const override { return false; }

protected:
    void RemoveListeners() override;

private:
    using ButtonRef = Platform::Ref<Ui::UiTransition>;
    static void ShowButton(const ButtonRef& button, Platform::Sequence& wait, float delay);
    static void HideButton(const ButtonRef& button);

    Platform::Ref<Ui::UiTransition> _goldTransition, _boxTransition, _adButtonTransition, _closeButtonTransition;
    std::vector<Platform::Ref<Platform::Image>> _boxRenderers;
    Platform::Sequence _adWait, _closeWait, _hide;
};

} // namespace Quillmont::Game
