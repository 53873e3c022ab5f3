/*
 * Builds sequences that wait and then call back. Both public calls share `Wait` for the interval
 * and `Explained` for the callback, and differ only in the event they hook.
 */
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
#include "base/Text.h"

namespace Quillmont::Ui {
namespace {

Sequence Wait(DebugInfo info, float delay, bool ignoreTimeScale) {
    Sequence sequence = Sequence::Create();
    sequence.AppendInterval(delay).SetUnscaled(ignoreTimeScale).SetDebugText(info);
    return sequence;
}

// The text is copied because a view could outlive its characters during the wait. An empty
// callback stays empty instead of becoming a wrapper that fails. Exceptions not derived from
// std::exception pass through unchanged.
Action<> Explained(DebugInfo info, Action<> callback) {
    if (!callback) return nullptr;
    return [info = std::string(info), callback] {
        try {
            callback();
        } catch (const std::exception& error) {
            const auto* own = dynamic_cast<const Base::Error*>(&error);
            throw Base::Error(Base::Format("DelayedCall callback fail! info:{0}, msg={1}, stack={2} stackEnd", info,
                                           error.what(), own ? own->StackTrace() : std::string()));
        }
    };
}

} // namespace

Sequence DOVirtualDbg::DelayedCall(DebugInfo info, float delay, Action<> callback, bool ignoreTimeScale) {
    Sequence sequence = Wait(info, delay, ignoreTimeScale);
    sequence.OnLoop(Explained(info, std::move(callback)));
    return sequence;
}

Sequence DOVirtualDbg::DelayedCall2(DebugInfo info, float delay, Action<> callback, bool ignoreTimeScale) {
    Sequence sequence = Wait(info, delay, ignoreTimeScale);
    sequence.OnComplete(Explained(info, std::move(callback)));
    return sequence;
}

} // namespace Quillmont::Ui
