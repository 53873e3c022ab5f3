#pragma once
#include "platform/draw/Canvas.h"
#include "platform/ui/Label.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

/// Covers the change from one screen to another. It is stored switched off.
class ScreenSwitchOverlay final : public Component {
    COMPONENT(ScreenSwitchOverlay)
public:
    static constexpr float AnimDuration = 0.4f;

    /// The one that was initialised last; null when there is none.
    static ScreenSwitchOverlay* TryGet() { return _instance.TryGet(); }

    void Init();
    void Show(bool loadingMarkEnabled, Action<> onDone);
    void Hide(Action<> onDone);
    void Dispose();

private:
    Tween Fade(DebugInfo info, float end);

    inline static Ref<ScreenSwitchOverlay> _instance;

    Ref<CanvasGroup> _canvasGroup;
    Ref<Label> _title;
    Ref<SceneObject> _loadingMark;
    Ref<UiRect> _textGroup;
    Vec2 _verticalPosition, _horizontalPosition; ///< of the text group, for each shape of the screen
};

} // namespace Quillmont::Ui
