/*
 * Builds one sequence of fades and scalings from a table of keys whose times count in units: at
 * unit 0.1, start 3 begins at 0.3 seconds.
 */
#include "game/events/Timeline.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

Platform::Sequence PlayTimeline(std::span<const KeyTime> keys, TimelineParts parts, float unit, std::string_view info) {
    auto sequence = Platform::Sequence::Create();
    for (const KeyTime& key : keys) {
        // The part is used as an index, and its pointer must not be null.
        Platform::CanvasGroup& part = *parts[static_cast<std::size_t>(key.part)];
        const float time = key.time * unit;
        sequence.Insert(key.start * unit, key.what == KeyTime::EWhat::Fade
                                              ? Ui::DOFadeDbg(part, info, key.to, time)
                                              : Ui::DOScaleDbg(part.GetTransform(), info, key.to, time));
    }
    return sequence;
}

} // namespace Quillmont::Game
