#pragma once
#include "platform/draw/Camera.h"
#include "platform/ui/CanvasScaler.h"
#include "platform/ui/Image.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Four bars around the part of the screen that is drawn.
class ClipBorders final : public Component {
    COMPONENT(ClipBorders)
public:
    /// In parts of the screen, around its middle.
    void SetDrawRect(Rect rect);

protected:
    void OnAwake() override;

private:
    Ref<Image> _bottom, _top, _left, _right;
    Color _defaultColor{0, 0, 0, 1};
};

/// Can hold the game's cameras at the canvas's own proportions, with bars around them. The game fills every screen, so
/// it is switched off.
class ScreenAspectRatioController final : public Component {
    COMPONENT(ScreenAspectRatioController)
public:
    static bool IsOn() { return _isOn; }
    static void SetOn(bool on) { _isOn = on; }

    float AspectRatio() const;
    void AddCamera(Camera& camera);
    void RemoveCamera(Camera& camera); ///< it gets the whole screen back

protected:
    void OnAwake() override { WantRectChanges(); }
    void OnRectChanged() override { UpdateDrawRect(); }

private:
    void UpdateDrawRect();
    Rect CalculateDrawRect() const;

    inline static bool _isOn = false;
    Ref<CanvasScaler> _aspectRatioProvider;
    Ref<ClipBorders> _clipBorders;
    std::vector<Ref<Camera>> _cameras;
};

} // namespace Quillmont::Ui
