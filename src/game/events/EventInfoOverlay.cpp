#include "game/events/EventInfoOverlay.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {
namespace {

enum EPart { TITLE, PICTURE_1, NAME_1, PICTURE_2, NAME_2, PICTURE_3, NAME_3, ARROW_1, ARROW_2, TAP };

constexpr float UNIT = 0.025f;
constexpr auto SCALE = KeyTime::EWhat::Scale;
constexpr KeyTime STEPS[] = {
    {0, TITLE, SCALE, 1.1f, 5},       {5, TITLE, SCALE, 1, 7},          {9, PICTURE_1, SCALE, 1.1f, 10},
    {11, NAME_1, SCALE, 1.1f, 9},     {11, PICTURE_2, SCALE, 1.1f, 10}, {13, NAME_2, SCALE, 1.1f, 10},
    {13, PICTURE_3, SCALE, 1.1f, 10}, {15, NAME_3, SCALE, 1.1f, 10},    {19, PICTURE_1, SCALE, 1, 10},
    {20, NAME_1, SCALE, 1, 11},       {21, PICTURE_2, SCALE, 1, 10},    {23, NAME_2, SCALE, 1, 10},
    {23, PICTURE_3, SCALE, 1, 10},    {25, NAME_3, SCALE, 1, 10},       {31, ARROW_1, SCALE, 1.1f, 6},
    {37, ARROW_1, SCALE, 1, 8},       {37, ARROW_2, SCALE, 1.1f, 6},    {43, ARROW_2, SCALE, 1, 8},
    {43, TAP, SCALE, 1, 8},
};

} // namespace

DECLARE_COMPONENT(EventInfoOverlay, Ui::Overlay) { type.Field("parts", &EventInfoOverlay::_parts); }

std::span<const KeyTime> EventInfoOverlay::Choreography() const { return STEPS; }

void EventInfoOverlay::Load(Base::Action<> onDone) {
    constexpr float DARK = 0.907f;
    Hider().ChangeTargetColor(Ui::WindowsHider::Shade(DARK));
    CallWhenGone(std::move(onDone));
    PrepareAnimation();
}

void EventInfoOverlay::PrepareAnimation() {
    _sequence.Kill();
    for (const auto& part : _parts) part->GetTransform().SetLocalScale({0, 0, 1});
}

void EventInfoOverlay::AnimateShowChildren() {
    PrepareAnimation();
    _sequence = PlayTimeline(Choreography(), _parts, UNIT, "EventInfoOverlay::AnimateShowChildren");
    _sequence.OnComplete(Base::Bind(this, [this] { OnAnimateShowDone(); }));
}

void EventInfoOverlay::AnimateHideChildren() {
    PrepareAnimation();
    OnAnimateHideDone();
}

} // namespace Quillmont::Game
