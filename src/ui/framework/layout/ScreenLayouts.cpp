/*
 * Switches layouts between upright and wide screens. Each Turning component calls its Turn on
 * waking and again on screen changes, through a subscription it holds, and Turn writes the layout
 * outright instead of adjusting the last one. ShrinkToFit measures in every late frame, so it also
 * follows size changes that come without a turn of the screen.
 */
#include "ui/framework/layout/ScreenLayouts.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(TurningLayout, LinearLayout) {}

void TurningLayout::OnAwake() {
    Turn();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &TurningLayout::Turn));
}

void TurningLayout::Turn() { SetMain(Screen::IsPortrait() ? EAxis::Y : EAxis::X); }

DECLARE_COMPONENT(TurningPlace, Component) {
    type.Field("upright", &TurningPlace::_upright)
        .Field("wide", &TurningPlace::_wide)
        .Field("tablet", &TurningPlace::_tablet);
}

void TurningPlace::Place::Fields(RecordFields& f) { f("anchor", anchor)("position", position)("scale", scale); }

void TurningPlace::OnAwake() {
    Turn();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &TurningPlace::Turn));
}

const TurningPlace::Place& TurningPlace::Current() const {
    constexpr float HARDLY_WIDE = 1.5f;
    if (Screen::IsPortrait()) return _upright;
    // Less than 1.5 times as wide as high counts as a tablet: 2048 by 1536 does (the limit is
    // 2304), 2400 by 1080 doesn't (1620). Without a tablet place the wide one serves.
    return _tablet && Screen::Size().x < HARDLY_WIDE * Screen::Size().y ? *_tablet : _wide;
}

void TurningPlace::Turn() {
    const Place& place = Current();
    UiRect& rect = Owner().GetRect();
    rect.SetAnchors(place.anchor, place.anchor);
    rect.SetAnchoredPosition(place.position);
    rect.SetLocalScale({place.scale, place.scale, 1});
}

DECLARE_COMPONENT(TurningArea, Component) {
    type.Field("upright", &TurningArea::_upright).Field("wide", &TurningArea::_wide);
}

void TurningArea::Area::Fields(RecordFields& f) { f("anchors", anchors)("offsets", offsets); }

void TurningArea::OnAwake() {
    Turn();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &TurningArea::Turn));
}

void TurningArea::Turn() {
    const auto& [anchors, offsets] = Screen::IsPortrait() ? _upright : _wide;
    UiRect& rect = Owner().GetRect();
    // The Rect holds four edges here, not a size: width and height are the right and upper anchor.
    rect.SetAnchors({anchors.x, anchors.y}, {anchors.width, anchors.height});
    rect.SetOffsetMin({offsets.x, offsets.y});
    // Insets count inwards but the upper offset counts outwards, hence the minus: 20 becomes -20.
    rect.SetOffsetMax({-offsets.width, -offsets.height});
}

DECLARE_COMPONENT(TurningSize, Component) {
    type.Field("upright", &TurningSize::_upright).Field("wide", &TurningSize::_wide);
}

void TurningSize::OnAwake() {
    Turn();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &TurningSize::Turn));
}

void TurningSize::Turn() { Owner().GetRect().SetSize(Screen::IsPortrait() ? _upright : _wide); }

DECLARE_COMPONENT(ShrinkToFit, Component) {
    type.Field("margin", &ShrinkToFit::_margin).Field("wideMargin", &ShrinkToFit::_wideMargin);
}

void ShrinkToFit::OnLateFrame() {
    const UiRect& own = Owner().GetRect();
    const SceneObject* parent = own.Parent() ? &own.Parent()->Owner() : nullptr;
    if (!parent || !parent->TryRect() || own.Size().x <= 0 || own.Size().y <= 0) return;
    // A negative _wideMargin.x, as by default, means that _margin serves wide screens too.
    const Vec2 margin = Screen::IsPortrait() || _wideMargin.x < 0 ? _margin : _wideMargin;
    const Vec2 room = parent->GetRect().Size() - margin * 2;
    // A 920 wide element in a parent of 500 with margin 20 has 460 and gets 0.5; the 1 stops it
    // from growing.
    const float scale = std::min({1.0f, room.x / own.Size().x, room.y / own.Size().y});
    if (own.LocalScale().x != scale) GetTransform().SetLocalScale({scale, scale, 1});
}

} // namespace Quillmont::Ui
