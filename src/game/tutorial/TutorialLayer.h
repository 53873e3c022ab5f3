#pragma once
#include "base/Instance.h"
#include "platform/draw/Canvas.h"

namespace Quillmont::Game {

/// Where lessons are drawn: above all windows, as large as the screen. All places are in its units, from its middle.
class TutorialLayer final : public Base::Instance<TutorialLayer> {
public:
    explicit TutorialLayer(Platform::UiRect& layer) : _layer(layer) {}

    Platform::UiRect& Area() const { return *_layer; }
    /// The root of the whole user interface.
    Platform::UiRect& CanvasRoot() const { return Platform::Canvas::RootOf(_layer->Owner())->Owner().GetRect(); }

    /// Without what the device covers of the screen.
    Platform::Rect SafeRect() const;
    Platform::Vec2 MiddleOf(const Platform::UiRect& object) const { return RectOf(object).Center(); }
    /// Grown by `padSize` in the object's own units, half of it on each side.
    Platform::Rect RectOf(const Platform::UiRect& object, float padSize = 0) const;
    /// Of a point that the board's camera sees.
    Platform::Vec2 FromBoard(Platform::Vec3 boardPoint) const;

private:
    Platform::Ref<Platform::UiRect> _layer;
};

} // namespace Quillmont::Game
