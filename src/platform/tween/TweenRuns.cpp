// How tweens show a moment, and how sequences bring their entries to one.
#include "platform/tween/TweenEngine.h"
#include <numbers>

namespace Quillmont::Platform {

namespace {

/// Out, back and to the other side, lower each time; it ends at rest.
float Swing(float way, int swings, float elasticity) {
    // Each swing is half a sine wave, and 1 - way shrinks it to nothing at the end. With 3 swings
    // and elasticity 0.4, way 0.5 gives -1 * 0.5 * 0.4 = -0.2.
    const float wave = std::sin(way * static_cast<float>(swings) * std::numbers::pi_v<float>);
    return wave * (1 - way) * (wave < 0 ? elasticity : 1);
}

bool IsLinear(const Ease& ease) { return ease.kind == EEase::Linear && !ease.own; }

/// Where the entries of a sequence stand at its present time.
double Bent(const TweenNode& node) {
    if (IsLinear(node.ease)) return node.Way();
    const float share = node.ease.At(static_cast<float>(node.Way()), static_cast<float>(node.duration));
    // An ease that overshoots would bring entries past the ends: a share of 1.1 over 2 seconds
    // stays at 2.
    return std::clamp(static_cast<double>(share), 0.0, 1.0) * node.duration;
}

} // namespace

bool TweenEngine::Show(TweenNode& node, bool last) {
    if (!node.IsSequence()) return Write(node);
    const double to = Bent(node);
    if (node.RunsBack()) return PlaceEntries(node, to);
    // At its end everything has had its turn, wherever the ease ends.
    const double reached = node.local >= node.duration ? node.duration : to;
    // Entry callbacks are called only on the way forward. When the ease swings back behind
    // position, or ends short of the duration, the entries are placed there instead, unless a
    // callback paused the sequence.
    if (reached >= node.position && !RunEntries(node, reached, last)) return false;
    return node.paused || to >= node.position || PlaceEntries(node, to);
}

bool TweenEngine::Write(TweenNode& node, bool before) {
    float values[4] = {};
    const std::uint32_t turn = node.turn;
    const int size = node.property.size;
    Referable* object = node.object.TryGet();
    const std::shared_ptr<const void> kept = node.property.held; // whoever is told may end the tween
    const void* held = kept.get();
    const float share = before ? 0 : node.ease.At(static_cast<float>(node.Way()), static_cast<float>(node.duration));
    try {
        if (node.motion == TweenNode::EMotion::Path) {
            const Vec3 place = node.path->At(share);
            values[0] = place.x, values[1] = place.y, values[2] = place.z;
            if (size > 3) values[3] = node.path->AngleAt(share);
        } else {
            // The property is written whole, so axes that are not tweened get back what they hold
            // now.
            if (node.axes != AXIS_ALL) node.property.read(object, held, values);
            const float swing =
                node.motion == TweenNode::EMotion::Punch ? Swing(share, node.swings, node.elasticity) : 0;
            for (int i = 0; i < size; ++i) {
                if (!(node.axes >> i & 1)) continue;
                // Here the end value is the height of the swing on top of the start, not a place
                // to arrive at.
                if (node.motion == TweenNode::EMotion::Punch) values[i] = node.from[i] + node.to[i] * swing;
                else values[i] = share == 1 ? node.to[i] : node.from[i] + (node.to[i] - node.from[i]) * share;
            }
        }
        if (node.snapping)
            for (int i = 0; i < size; ++i)
                if (node.axes >> i & 1) values[i] = std::nearbyint(values[i]);
        node.property.write(object, held, values);
    } catch (...) {
        // Had the setter moved or ended the tween before it threw, turn would differ, and ending
        // it here would hit the newer state.
        if (node.turn == turn) EndFailed(node);
        return false;
    }
    return node.turn == turn;
}

bool TweenEngine::RunEntries(TweenNode& sequence, double to, bool last) {
    for (;;) {
        // Goes from moment to moment: with callbacks at 0.5 and 1.2 and a target of 2, it settles
        // at 0.5, 1.2 and 2. With nothing ahead NextEntry is endless, and min yields the target.
        sequence.position = std::min(to, sequence.position + NextEntry(sequence));
        const bool arrives = sequence.position >= to;
        if (IsLinear(sequence.ease)) sequence.local = sequence.position; // what callbacks see, and where a pause holds
        if (!SettleEntries(sequence, last && arrives)) return false;
        if (arrives || sequence.paused) return true;
        if (EndIfLost(sequence)) return false;
    }
}

bool TweenEngine::SettleEntries(TweenNode& sequence, bool last) {
    const std::uint32_t turn = sequence.turn;
    for (std::size_t i = 0; i < sequence.entries.size(); ++i) {
        TweenNode::Entry& entry = sequence.entries[i];
        if (entry.at > sequence.position + NOTHING) break;
        const std::uint32_t edits = sequence.edits;
        if (entry.child) {
            TweenNode* child = Find(entry.child);
            if (!child) continue;
            const double time = sequence.position - entry.at;
            if (child->stage == TweenNode::EStage::Ended) {
                // An ease that swung back took it along.
                if (child->Elapsed() < std::min(time, child->FullDuration()) - NOTHING) PlaceAt(*child, time);
            } else if (time > child->Elapsed() || NextMoment(*child) <= NOTHING)
                Forward(*child, std::max(0.0, time - child->Elapsed()), last);
        } else if (!entry.done) {
            // Marked first, so that a callback which edits the sequence or settles it again is not
            // called twice.
            entry.done = true;
            Call(sequence, entry.callback);
        }
        if (sequence.turn != turn) return false;
        // The entries were changed under the loop, so index and reference may be stale. The index
        // wraps to 0 with the next ++i, and the scan starts over.
        if (sequence.edits != edits) i = static_cast<std::size_t>(-1); // what is done stays done
    }
    return true;
}

double TweenEngine::NextEntry(TweenNode& sequence) {
    double next = FOREVER;
    for (const TweenNode::Entry& entry : sequence.entries) {
        // Entries are sorted by time, so the first one ahead limits the answer: at position 1, an
        // entry at 1.4 allows at most 0.4.
        if (entry.at > sequence.position + NOTHING) return std::clamp(next, 0.0, entry.at - sequence.position);
        if (entry.child) {
            TweenNode* child = Find(entry.child);
            // One that is still to be brought to this moment may have something due before it.
            if (child) next = std::min(next, entry.at + child->Elapsed() + NextMoment(*child) - sequence.position);
        } else if (!entry.done) return 0;
    }
    return std::max(0.0, next);
}

double TweenEngine::NextMoment(TweenNode& node) {
    if (node.stage != TweenNode::EStage::Running) return node.stage == TweenNode::EStage::Ended ? FOREVER : 0;
    if (!node.started) return 0;
    const double left = node.duration - node.local;
    // Loop ends count only if someone listens: at 0.25 in the second of three loops of 1 second,
    // the answer is 0.75 with onLoop and 1.75 without.
    if (!node.IsSequence()) return node.onLoop ? left : node.FullDuration() - node.Elapsed();
    // Backward or eased, entry times do not match the sequence's own time, so only the end of the
    // loop can be foretold.
    return node.RunsBack() || !IsLinear(node.ease) ? left : std::min(left, NextEntry(node));
}

bool TweenEngine::PlaceAt(TweenNode& node, double time) {
    if (!node.started) return true;
    const bool before = time < 0;
    time = std::clamp(time, 0.0, node.loops < 0 ? FOREVER : node.FullDuration());
    node.loop = node.duration > 0 ? static_cast<int>(time / node.duration) : 0;
    // The very end belongs to the last loop: with 3 loops of 2 seconds, time 6 gives loop 2 and
    // local 2, not the beginning of a fourth.
    if (node.loops > 0) node.loop = std::min(node.loop, node.loops - 1);
    node.local = time - node.loop * node.duration;
    if (EndIfLost(node)) return false;
    return node.IsSequence() ? PlaceEntries(node, before ? BEFORE : Bent(node)) : Write(node, before);
}

bool TweenEngine::PlaceEntries(TweenNode& sequence, double to) {
    const std::uint32_t turn = sequence.turn;
    // BEFORE is -1, so even entries at 0 count as not begun below, while position itself does not
    // fall under 0. Entry callbacks are neither called nor marked here.
    sequence.position = std::max(0.0, to);
    // What has not begun by then gives back its start values, the latest first; the rest is shown in its order.
    for (std::size_t i = sequence.entries.size(); i-- > 0 && sequence.entries[i].at > to;) {
        // Going backwards leaves the start value of the earliest tween standing when several
        // change the same property.
        if (TweenNode* child = Find(sequence.entries[i].child)) PlaceAt(*child, BEFORE);
        if (sequence.turn != turn) return false;
    }
    for (std::size_t i = 0; i < sequence.entries.size() && sequence.entries[i].at <= to; ++i) {
        TweenNode* child = Find(sequence.entries[i].child);
        if (!child) continue;
        // One that had ended by then and shows it writes no more, as on the way forward.
        const double time = to - sequence.entries[i].at, full = child->FullDuration();
        if (time <= full || child->Elapsed() < full - NOTHING) PlaceAt(*child, time);
        if (sequence.turn != turn) return false;
    }
    return true;
}

bool TweenEngine::BeginLoop(TweenNode& node) {
    // A loop that runs back begins where the last one ended, so there is nothing to rewind.
    if (!node.IsSequence() || node.RunsBack()) return true;
    if (!PlaceEntries(node, BEFORE)) return false;
    ForgetLater(node);
    return true;
}

void TweenEngine::ForgetLater(TweenNode& sequence) {
    for (TweenNode::Entry& entry : sequence.entries) {
        // Strictly before: a callback exactly at position will be called again, and at position 0,
        // as in BeginLoop, every callback will.
        entry.done = entry.at < sequence.position;
        TweenNode* child = Find(entry.child);
        if (!child) continue;
        const bool isOver = entry.at + child->FullDuration() < sequence.position;
        child->stage = isOver ? TweenNode::EStage::Ended : TweenNode::EStage::Running;
        ForgetLater(*child);
    }
}

} // namespace Quillmont::Platform
