/*
 * Grows the title, pictures, names and closing parts of an event's explanation from nothing, along
 * tables of key times. Two tables are merged into one sequence: a fixed one for the first seven
 * parts, and one from AfterPictures() that a derived overlay may replace.
 */
#include "game/events/EventInfoOverlay.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {
namespace {

constexpr float UNIT = 0.025f;
constexpr auto SCALE = KeyTime::EWhat::Scale;

} // namespace

DECLARE_COMPONENT(EventInfoOverlay, Ui::Overlay) { type.Field("parts", &EventInfoOverlay::_parts); }

std::span<const KeyTime> EventInfoOverlay::AfterPictures() const {
    // Numbering goes on where the fixed parts stop, so ARROW_1 is index 7 in _parts.
    enum EPart { ARROW_1 = OWN_PARTS, ARROW_2, TAP };
    static constexpr KeyTime STEPS[] = {
        {31, ARROW_1, SCALE, 1.1f, 6}, {37, ARROW_1, SCALE, 1, 8}, {37, ARROW_2, SCALE, 1.1f, 6},
        {43, ARROW_2, SCALE, 1, 8},    {43, TAP, SCALE, 1, 8},
    };
    return STEPS;
}

void EventInfoOverlay::Load(Base::Action<> onDone) {
    constexpr float DARK = 0.907f;
    Hider().ChangeTargetColor(Ui::WindowsHider::Shade(DARK));
    CallWhenGone(std::move(onDone));
    PrepareAnimation();
}

void EventInfoOverlay::PrepareAnimation() {
    // Killed before the scales are reset, or a running timeline would go on growing the parts.
    _sequence.Kill();
    for (const auto& part : _parts) part->GetTransform().SetLocalScale({0, 0, 1});
}

void EventInfoOverlay::AnimateShowChildren() {
    enum EPart { TITLE, PICTURE_1, NAME_1, PICTURE_2, NAME_2, PICTURE_3, NAME_3 };
    static constexpr KeyTime PICTURES[] = {
        {0, TITLE, SCALE, 1.1f, 5},       {5, TITLE, SCALE, 1, 7},          {9, PICTURE_1, SCALE, 1.1f, 10},
        {11, NAME_1, SCALE, 1.1f, 9},     {11, PICTURE_2, SCALE, 1.1f, 10}, {13, NAME_2, SCALE, 1.1f, 10},
        {13, PICTURE_3, SCALE, 1.1f, 10}, {15, NAME_3, SCALE, 1.1f, 10},    {19, PICTURE_1, SCALE, 1, 10},
        {20, NAME_1, SCALE, 1, 11},       {21, PICTURE_2, SCALE, 1, 10},    {23, NAME_2, SCALE, 1, 10},
        {23, PICTURE_3, SCALE, 1, 10},    {25, NAME_3, SCALE, 1, 10},
    };
    // Keeps this enum and OWN_PARTS in step, since AfterPictures() numbers its parts from there.
    static_assert(NAME_3 + 1 == OWN_PARTS);
    constexpr std::string_view INFO = "EventInfoOverlay::AnimateShowChildren";
    PrepareAnimation();
    _sequence = PlayTimeline(PICTURES, _parts, UNIT, INFO);
    // Inserted at 0 because its times count from the same start: the first arrow begins at 31
    // units, 31 * 0.025 = 0.775.
    _sequence.Insert(0, PlayTimeline(AfterPictures(), _parts, UNIT, INFO));
    _sequence.OnComplete(Base::Bind(this, [this] { OnAnimateShowDone(); }));
}

void EventInfoOverlay::AnimateHideChildren() {
    // There is no closing timeline: the parts vanish and the end is reported at once.
    PrepareAnimation();
    OnAnimateHideDone();
}

} // namespace Quillmont::Game
