#pragma once
#include "platform/draw/Canvas.h"

namespace Quillmont::Platform {

/// Beside the outermost canvas: gives it the shape of the screen, as many units large as its reference says, and shows
/// all of it in its camera. 100 units stay 1 world unit; the camera's size follows.
class CanvasScaler final : public Component {
    COMPONENT(CanvasScaler)
public:
    /// The side on which the canvas is as long as the reference; the other one has what is left.
    enum class EMatch {
        Whole, ///< the side on which nothing of the reference is lost
        Width,
        Height,
    };

    Vec2 Reference() const { return _reference; }
    void SetReference(Vec2 units);
    EMatch Match() const { return _match; }
    void SetMatch(EMatch match);

    /// 1080 x 1920 for a screen that is higher than wide, else 1920 x 1080, and all of it seen.
    void FitScreen();

    /// Follows the screen; called with each layout.
    void Apply();
    static void ApplyAll();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Vec2 _reference{1080, 1920};
    EMatch _match = EMatch::Whole;
};

} // namespace Quillmont::Platform
