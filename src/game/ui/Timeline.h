#pragma once
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include <span>
#include <string_view>

namespace Quillmont::Game {

/// One movement of a choreography, which is a table of them. Its times are counted in a unit of its own.
struct KeyTime {
    /// Parts that turn or move stand alone in a place of their own, from where `X` and `Y` are measured.
    enum class EWhat { Scale, ScaleX, ScaleY, Fade, Turn, X, Y };

    float start;
    int part; ///< its place among those who take part
    EWhat what;
    float to;
    float time;
};

using TimelineParts = std::span<const Platform::Ref<Platform::CanvasGroup>>;

/// `unit` is in seconds; `info` names the place in the log. It starts at once, and its end can still be listened to.
/// Completed at once, it puts everything where it ends: so a table may also say how things stand before they come.
Platform::Sequence PlayTimeline(std::span<const KeyTime> keys, TimelineParts parts, float unit, std::string_view info);

} // namespace Quillmont::Game
