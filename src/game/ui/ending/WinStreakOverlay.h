#pragma once
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Label.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// Tells what winning levels in a row brings.
class WinStreakOverlay final : public Ui::Overlay {
    COMPONENT(WinStreakOverlay)
public:
    void Load();

protected:
    void AnimateHideChildren() override;
    void ClearAnimation() override { _fade.Kill(); }

private:
    Platform::Ref<Platform::Label> _title;
    Platform::Ref<Platform::CanvasGroup> _content;
    Platform::Ref<Platform::SceneObject> _helpers, _doubledMoney; ///< what the last bag brings
    Platform::Sequence _fade;
};

} // namespace Quillmont::Game
