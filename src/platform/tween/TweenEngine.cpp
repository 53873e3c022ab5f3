/*
 * Keeps tweens as nodes in reusable slots and moves them on once a pass. RunPass walks the listed
 * roots, RunRoot deals with pause and delay, and Forward takes a node through its stages, calling
 * back on the way. A callback may move or end any tween, so such calls raise the node's turn, and
 * code that has called out compares it and returns when it changed. End raises the generation as
 * well, so that old handles no longer find the slot.
 */
#include "platform/tween/TweenEngine.h"
#include "base/Error.h"
#include "base/Log.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Platform {

// Slot, generation and turn outlive the tween, as old handles and callers still on the stack are
// checked against them. Entries and text are emptied and handed over to keep their memory.
void TweenNode::Clear() {
    entries.clear();
    debugText.clear();
    TweenNode fresh;
    fresh.slot = slot;
    fresh.generation = generation;
    fresh.turn = turn;
    fresh.entries = std::move(entries);
    fresh.debugText = std::move(debugText);
    *this = std::move(fresh);
}

TweenEngine& TweenEngine::Get() {
    static auto* engine = new TweenEngine; // handles may be asked until the very end of the program
    return *engine;
}

TweenNode& TweenEngine::Create(TweenNode::EMotion motion, float seconds) {
    if (_free.empty()) {
        const auto first = static_cast<std::uint32_t>(_chunks.size() * CHUNK);
        // Each chunk stays where it is when others are added, so references to nodes remain good.
        _chunks.push_back(std::make_unique<std::array<TweenNode, CHUNK>>());
        _targets.resize(_chunks.size() * CHUNK);
        // Room for all slots, so that End can give one back without allocating.
        _free.reserve(_targets.size());
        for (std::uint32_t i = CHUNK; i-- > 0;) {
            At(first + i).slot = first + i;
            _free.push_back(first + i);
        }
    }
    TweenNode& node = At(_free.back());
    _free.pop_back();
    node.alive = true;
    node.motion = motion;
    node.duration = seconds > NOTHING ? seconds : 0;
    if (node.IsSequence()) node.ease = EEase::Linear;
    node.built = ++_lastNumber;
    List(node);
    return node;
}

void TweenEngine::List(TweenNode& node) {
    // The new number makes older entries of this node stale; RunPass drops those, so nobody has to
    // search the lists.
    node.listed = ++_lastNumber;
    _passes[static_cast<int>(node.pass)].push_back({node.slot, node.listed});
}

TweenNode* TweenEngine::Find(std::uint64_t id) {
    // The low half of an id is the slot, the high half the generation: 0x300000005 is slot 5 in
    // generation 3.
    const auto slot = static_cast<std::uint32_t>(id);
    if (id == 0 || slot >= _targets.size()) return nullptr;
    TweenNode& node = At(slot);
    return node.alive && node.generation == id >> 32 ? &node : nullptr;
}

TweenNode& TweenEngine::Need(const Tween& tween) {
    if (TweenNode* node = Find(tween)) return *node;
    throw Base::Error(tween._id ? "tween has ended!" : "there is no tween!");
}

void TweenEngine::SetTarget(TweenNode& node, const Ref<Referable>& target) {
    node.target = target;
    const Referable* object = target.TryGet();
    _targets[node.slot] = object ? object->Id() : 0;
}

void TweenEngine::SetPass(TweenNode& node, ETweenPass pass) {
    if (node.pass == pass) return;
    node.pass = pass;
    if (!node.parent) List(node);
}

void TweenEngine::Insert(TweenNode& sequence, double at, const Tween& tween) {
    TweenNode* found = Find(tween);
    if (!found) return;
    TweenNode& child = *found;
    if (&sequence == &child || child.parent) throw Base::Error("tween is in a sequence already!");
    if (child.loops < 0) {
        Base::Log::Warning("an endless tween runs once in a sequence: " + child.debugText);
        child.loops = 1;
    }
    child.parent = sequence.Id();
    // Makes the entry in the pass list stale, as the sequence plays the child from now on. A pause
    // has to go too, since Play does not reach children.
    child.listed = 0;
    child.paused = false;
    TweenNode::Entry entry;
    entry.at = at + child.delay;
    entry.child = child.Id();
    sequence.duration = std::max(sequence.duration, entry.at + child.FullDuration());
    Place(sequence, std::move(entry));
    // Place noted the time with the delay: a child put in at 2 with a delay of 0.5 starts at 2.5,
    // yet Join has to start at 2.
    sequence.lastPlaced = at;
}

void TweenEngine::InsertCallback(TweenNode& sequence, double at, Base::Action<> callback) {
    TweenNode::Entry entry;
    entry.at = at;
    entry.callback = std::move(callback);
    sequence.duration = std::max(sequence.duration, at);
    Place(sequence, std::move(entry));
}

void TweenEngine::Place(TweenNode& sequence, TweenNode::Entry entry) {
    // Finds the first entry that is clearly later, so the list stays sorted and equal times keep
    // the order of insertion.
    const auto later = std::upper_bound(sequence.entries.begin(), sequence.entries.end(), entry.at,
                                        [](double at, const TweenNode::Entry& e) { return at < e.at - NOTHING; });
    sequence.lastPlaced = entry.at;
    sequence.entries.insert(later, std::move(entry));
    ++sequence.edits;
}

void TweenEngine::RunPass(ETweenPass pass, float step, float unscaledStep) {
    auto& list = _passes[static_cast<int>(pass)];
    const std::size_t count = list.size(); // what callbacks build waits for the next pass
    for (std::size_t i = 0; i < count; ++i) {
        TweenNode& node = At(list[i].slot);
        if (node.listed != list[i].listed) list[i].listed = 0;
        else RunRoot(node, node.unscaled ? unscaledStep : step);
    }
    std::erase_if(list, [](const Listed& listed) { return listed.listed == 0; });
}

void TweenEngine::RunRoot(TweenNode& node, double time) {
    const bool waits = node.waited < node.delay;
    if (node.paused || node.stage == TweenNode::EStage::Ended || waits) {
        if (EndIfLost(node) || !waits || node.paused) return;
        node.waited += time;
        if (node.waited < node.delay - NOTHING) return;
        // The rest of the step is not lost: with a delay of 1, 0.9 waited and a step of 0.25, the
        // tween starts with 0.15.
        time = std::max(0.0, node.waited - node.delay);
    }
    Forward(node, time, true);
}

// One call may cross several loops: with 1 second a loop, 0.75 done and 0.5 to go, it ends the
// loop and goes 0.25 into the next. The next stage is stored before its callback runs, so a
// Complete from inside goes on from there and repeats nothing. When a helper returns false, the
// node may already belong to another tween and must not be touched.
void TweenEngine::Forward(TweenNode& node, double time, bool last) {
    using enum TweenNode::EStage;
    ++node.turn;
    if (EndIfLost(node)) return;
    if (!node.started && !Start(node)) return;
    for (;;) {
        if (node.paused) time = 0; // by a callback: what falls on the same moment still happens
        switch (node.stage) {
        case Running: {
            const double left = node.duration - node.local;
            const bool loopEnds = time >= left - NOTHING;
            node.local = loopEnds ? node.duration : node.local + time;
            if (!Show(node, last || loopEnds)) return;
            if (node.paused && node.local < node.duration) return;
            if (loopEnds) node.stage = LoopOver;
            time = std::max(0.0, time - left);
            if ((last || loopEnds) && !Call(node, node.onUpdate)) return;
            if (!loopEnds) return;
            break;
        }
        case LoopOver:
            node.stage = node.HasMoreLoops() ? NextLoop : Finished;
            if (!Call(node, node.onLoop)) return;
            break;
        case NextLoop:
            if (EndIfLost(node)) return;
            if (node.loops < 0 && IsDeserted(node)) return End(node); // nobody else might ever do it
            node.stage = Running;
            ++node.loop;
            node.local = 0;
            if (!BeginLoop(node)) return;
            break;
        case Finished:
            node.stage = Ended;
            if (!Call(node, node.onComplete)) return;
            break;
        case Ended:
            // An ended child keeps its node, which its sequence may need again in another loop.
            if (!node.parent && node.autoKill) End(node);
            return;
        }
    }
}

bool TweenEngine::Start(TweenNode& node) {
    // Set before the callback, so that a call from inside it does not start the tween twice.
    node.started = true;
    if (!Call(node, node.onStart)) return false;
    if (EndIfLost(node)) return false;
    if (node.IsSequence()) return true;
    const std::uint32_t turn = node.turn;
    const std::shared_ptr<const void> held = node.property.held; // whoever is asked may end the tween
    try {
        node.property.read(node.object.TryGet(), held.get(), node.from);
    } catch (...) {
        // If the read ended or moved the tween before it failed, the node is no longer this call's
        // to end.
        if (node.turn == turn) EndFailed(node);
        return false;
    }
    if (node.turn != turn) return false;
    if (node.motion == TweenNode::EMotion::Path) {
        node.path->Begin({node.from[0], node.from[1], node.from[2]});
        return true;
    }
    // A relative end of 2 from 3 becomes 5. Angles take the short way: from 350 to 10 the
    // remainder of -340 is 20, so the end becomes 370.
    for (int i = 0; i < node.property.size; ++i) {
        if (node.relative) node.to[i] += node.from[i];
        else if (node.motion == TweenNode::EMotion::Angles)
            node.to[i] = node.from[i] + std::remainder(node.to[i] - node.from[i], 360.f);
    }
    return true;
}

// Tells whether the callback left this tween alone. An exception is logged and does not stop the
// tween.
bool TweenEngine::Call(TweenNode& node, const Base::Action<>& action) {
    if (!action) return true;
    const std::uint32_t turn = node.turn;
    try {
        action();
    } catch (...) {
        Loop::LogFault(node.turn == turn ? "tween " + node.debugText : "tween");
    }
    return node.turn == turn;
}

void TweenEngine::EndFailed(TweenNode& node) {
    Loop::LogFault("tween " + node.debugText);
    End(node);
}

bool TweenEngine::IsLost(const TweenNode& node) const {
    return (node.target.WasSet() && !node.target) || (node.object.WasSet() && !node.object);
}

bool TweenEngine::IsDeserted(const TweenNode& sequence) {
    // A tween that is no sequence has no entries and so counts as not deserted: one living child
    // keeps the sequence going.
    if (sequence.entries.empty() || sequence.onLoop || sequence.onUpdate) return false;
    return std::ranges::none_of(sequence.entries, [this](const TweenNode::Entry& entry) {
        const TweenNode* child = Find(entry.child);
        return child ? !IsDeserted(*child) : entry.callback.IsAlive();
    });
}

bool TweenEngine::EndIfLost(TweenNode& node) {
    if (!IsLost(node)) return false;
    if (node.operation) Base::Log::Warning(std::string(node.operation) + " tween target fail! info: " + node.debugText);
    End(node);
    return true;
}

void TweenEngine::End(TweenNode& node) {
    // These change first, so that handles used by the children's callbacks no longer find this
    // tween. The slot is given back only after the children, or a tween built meanwhile could take
    // it while the entries are read.
    ++node.turn;
    ++node.generation;
    node.alive = false;
    node.listed = 0;
    _targets[node.slot] = 0;
    for (std::size_t i = 0; i < node.entries.size(); ++i)
        if (TweenNode* child = Find(node.entries[i].child)) End(*child);
    // Taken out before Clear wipes it, and called last, when the slot may be used again.
    const Base::Action<> onKill = std::move(node.onKill);
    node.Clear();
    _free.push_back(node.slot);
    Call(node, onKill);
}

void TweenEngine::Complete(TweenNode& node) {
    if (node.loops < 0) EndAfterLoop(node);
    node.waited = node.delay;
    const std::uint64_t id = node.Id();
    // A callback that pauses the tween does not keep the later ones from running.
    std::uint32_t turn = 0;
    // Forward raises turn by one. If it still has that value afterwards, a callback has at most
    // paused the tween, which is then sent on; any other value means that it was moved or ended
    // elsewhere.
    do {
        node.paused = false;
        turn = node.turn + 1;
        Forward(node, FOREVER, true);
    } while (node.turn == turn && node.paused);
    // Forward leaves an ended child in place; one completed through its handle is taken out here.
    if (Find(id) && node.parent && node.stage == TweenNode::EStage::Ended) End(node);
}

void TweenEngine::EndAfterLoop(TweenNode& node) {
    node.loops = node.loop + 1;
    // Forward chooses the stage before it calls onLoop, so a call from inside that callback has to
    // take the choice back.
    if (node.stage == TweenNode::EStage::NextLoop) node.stage = TweenNode::EStage::Finished;
}

void TweenEngine::GoTo(TweenNode& node, double time, bool andPlay) {
    const bool stays = node.paused && !andPlay;
    const std::uint64_t id = node.Id();
    // Forward does not advance a paused tween, so the pause is lifted for the move and set again
    // afterwards.
    node.paused = false;
    node.waited = node.delay;
    if (time >= node.Elapsed()) Forward(node, time - node.Elapsed(), true);
    else {
        // The way back does not pass through Forward, so one still on the stack is told here to
        // stop.
        ++node.turn;
        if (!PlaceAt(node, std::max(0.0, time))) return;
        node.stage = TweenNode::EStage::Running;
        ForgetLater(node);
    }
    if (stays && Find(id)) node.paused = true;
}

void TweenEngine::Restart(TweenNode& node) {
    ++node.turn;
    if (!PlaceAt(node, BEFORE)) return;
    ForgetLater(node);
    node.stage = TweenNode::EStage::Running;
    node.waited = 0;
    node.paused = false;
}

std::vector<std::uint64_t> TweenEngine::ListTargeted(const Referable* target) const {
    // Slots are used again, so their order says nothing about age. Ids are returned because a
    // callback may end a tween further down the list.
    std::vector<std::pair<std::uint64_t, std::uint64_t>> found; // by age
    for (std::uint32_t slot = 0; slot < _targets.size(); ++slot) {
        if (target && _targets[slot] != target->Id()) continue;
        const TweenNode& node = At(slot);
        if (node.alive) found.emplace_back(node.built, node.Id());
    }
    std::sort(found.begin(), found.end());
    std::vector<std::uint64_t> ids;
    for (const auto& [built, id] : found) ids.push_back(id);
    return ids;
}

int TweenEngine::CountActive() const {
    // A tween whose target has died is left out even before a pass has ended it.
    int count = 0;
    for (const auto& chunk : _chunks)
        for (const TweenNode& node : *chunk) count += node.alive && !node.parent && !IsLost(node);
    return count;
}

bool TweenEngine::HasTarget(const Referable& target) const {
    // End sets the entry to 0, so ended tweens do not match; children and completed tweens that
    // were kept do.
    return std::find(_targets.begin(), _targets.end(), target.Id()) != _targets.end();
}

} // namespace Quillmont::Platform
