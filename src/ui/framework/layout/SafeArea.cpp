/*
 * Shifts an element by the notch or sizes it to the safe area. Waking remembers the authored
 * position, applies the offset and subscribes to screen changes; a change applies it at once and
 * again in a late frame, which then switches itself off. Offsets start from a stored place, so
 * repeated calls don't add up.
 */
#include "ui/framework/layout/SafeArea.h"
#include "platform/device/Screen.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/CanvasScaler.h"
#include "ui/framework/layout/ScreenLayouts.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(SafeArea, Component) { type.Field("side", &SafeArea::_side).Field("type", &SafeArea::_type); }

void SafeArea::OnAwake() {
    const UiRect* rect = Owner().TryRect();
    if (!rect) return;
    _initPosition = rect->AnchoredPosition();
    Apply();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &SafeArea::Follow));
}

/// Now, for those that are hidden, and once more when the canvas has its new size.
void SafeArea::Follow() {
    Apply();
    WantFrames(false, true);
}

void SafeArea::OnLateFrame() {
    // Fill divides by the canvas's scale factor, so the scalers must be up to date first.
    CanvasScaler::ApplyAll();
    Apply();
    WantFrames(false, false);
}

void SafeArea::Apply() {
    UiRect* rect = Owner().TryRect();
    if (!rect) return;
    if (_type == EType::Fill) return Fill(*rect);
    if (_side == ESide::None) return;
    const float offset = GetNotchOffset(_side);
    if (_safeAreaMoveHandler) _safeAreaMoveHandler->SetOffset({0, offset, 0});
    else {
        const auto* turning = Owner().Find<TurningPlace>(); // has another place for each shape of the screen
        rect->SetAnchoredPosition((turning ? turning->Current().position : _initPosition) + Vec2{0, offset});
    }
}

void SafeArea::Fill(UiRect& rect) const {
    const Canvas* canvas = Canvas::RootOf(Owner());
    if (!canvas) return;
    // Pixels become canvas units: 1080 by 2200 at a scale factor of 2 gives 540 by 1100.
    rect.SetSize(Screen::SafeArea().Size() / canvas->ScaleFactor());
    rect.SetOffsetMin({rect.OffsetMin().x, 0});
}

// A safe area ending at 2300 on a screen 2400 high gives -100, a move downwards.
float SafeArea::TopOffset() { return Screen::SafeArea().YMax() - Screen::Size().y; }

float SafeArea::BottomOffset() { return Screen::SafeArea().y; }

float SafeArea::GetNotchOffset(ESide side) {
    // The sides are bits, so a value may hold both; Top counts only in Portrait, Bottom only
    // upside down.
    const auto includes = [side](ESide one) { return (static_cast<int>(side) & static_cast<int>(one)) != 0; };
    const EScreenOrientation orientation = Screen::Orientation();
    if (orientation == EScreenOrientation::Portrait && includes(ESide::Top)) return TopOffset();
    if (orientation == EScreenOrientation::PortraitUpsideDown && includes(ESide::Bottom)) return BottomOffset();
    return 0;
}

std::array<Vec2, 4> SafeArea::GetSafeAreaCorners() {
    const Rect safe = Screen::SafeArea();
    return {Vec2{safe.x, safe.y}, {safe.x, safe.YMax()}, {safe.XMax(), safe.YMax()}, {safe.XMax(), safe.y}};
}

} // namespace Quillmont::Ui
