#pragma once
#include "platform/draw/Canvas.h"
#include "platform/ui/CanvasScaler.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// On the outermost canvas: its corners, which panels keep to.
class RootCanvasController final : public Component {
    COMPONENT(RootCanvasController)
public:
    /// In the world: bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> Corners() const { return GetRect().WorldCorners(); }
    UiRect& GetRect() const { return Owner().GetRect(); }
    Platform::CanvasScaler& CanvasScaler() const { return Owner().Get<Platform::CanvasScaler>(); }
};

} // namespace Quillmont::Ui
