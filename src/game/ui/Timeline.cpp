/*
 * Builds one sequence out of a table of movements, each turned into a tween for the part it names.
 */
#include "game/ui/Timeline.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

Tween Move(const KeyTime& key, CanvasGroup& part, float time, std::string_view info) {
    using enum KeyTime::EWhat;
    switch (key.what) {
    case Scale:
        return Ui::DOScaleDbg(part.GetTransform(), info, key.to, time);
    case ScaleX:
        return Ui::DOScaleXDbg(part.GetTransform(), info, key.to, time);
    case ScaleY:
        return Ui::DOScaleYDbg(part.GetTransform(), info, key.to, time);
    case Fade:
        return Ui::DOFadeDbg(part, info, key.to, time);
    case Turn:
        return Ui::DOLocalRotateDbg(part.GetTransform(), info, {0, 0, key.to}, time);
    case X:
        // X and Y move the anchored position, so the target is measured from the part's anchors.
        return Ui::DOAnchorPosXDbg(part.Owner().GetRect(), info, key.to, time);
    case Y:
        return Ui::DOAnchorPosYDbg(part.Owner().GetRect(), info, key.to, time);
    }
    // Reached only by a value outside the enumeration.
    return {};
}

} // namespace

Sequence PlayTimeline(std::span<const KeyTime> keys, TimelineParts parts, float unit, std::string_view info) {
    auto sequence = Sequence::Create();
    // Start and length are both scaled: with a unit of 0.1, a start of 3 and a time of 2 mean from
    // 0.3 s to 0.5 s. The part is used as an index without a check, so each must lie within
    // `parts`.
    for (const KeyTime& key : keys)
        sequence.Insert(key.start * unit, Move(key, *parts[static_cast<std::size_t>(key.part)], key.time * unit, info));
    return sequence;
}

} // namespace Quillmont::Game
