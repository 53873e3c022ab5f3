/*
 * Writes a number to a label, at once or by rolling to it. RollTo stores the target and starts a
 * tween that feeds Roll with the values between, and Set stops the tween and writes the exact
 * number.
 */
#include "game/ui/hud/HudCounter.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(HudCounter, Component) {
    type.Field("label", &HudCounter::_label).Field("picture", &HudCounter::_picture);
}

void HudCounter::Set(int count) {
    _rolling.Kill();
    _count = _written = count;
    _rolled = static_cast<float>(count);
    _label->SetText(std::to_string(count));
}

void HudCounter::RollTo(int count) {
    // A roll that is already on its way to this number goes on undisturbed.
    if (count == _count) return;
    if (_picture && count > _count) _picture->SetTrigger("hit");
    _count = count;
    _rolling.Kill();
    _rolling = Tweens::Property<&HudCounter::Rolled, &HudCounter::Roll>(*this, static_cast<float>(count), ROLL_TIME);
    _rolling.OnComplete(Base::Bind(this, [this] { Set(_count); })); // large numbers are not exact on the way
}

void HudCounter::Roll(float count) {
    _rolled = count;
    const int rounded = static_cast<int>(std::lround(count));
    // Many steps round to the same number, as 12.3 and 12.4 do, and need no new text.
    if (rounded == _written) return;
    _written = rounded;
    _label->SetText(std::to_string(rounded));
}

} // namespace Quillmont::Game
