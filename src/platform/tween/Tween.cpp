/*
 * Carries out calls on tween handles by looking up the engine's node anew each time, since a
 * handle can outlive its tween. Options go through Need, which throws for an ended tween, while
 * questions, Pause, Kill and Complete go through Find and pass over it. Plain options are written
 * into the node directly; whatever touches the engine's lists, the time line or the running state
 * is left to TweenEngine.
 */
#include "platform/tween/Tween.h"
#include "base/Error.h"
#include "platform/tween/TweenEngine.h"

namespace Quillmont::Platform {

namespace {

TweenNode* Find(const Tween& tween) { return TweenEngine::Get().Find(tween); }
TweenNode& Need(const Tween& tween) { return TweenEngine::Get().Need(tween); }

// Insert works delay and loops into the times of the sequence, so they must not change once the
// tween has joined one.
TweenNode& NeedFree(const Tween& tween) {
    TweenNode& node = Need(tween);
    if (node.parent) throw Base::Error("tween is in a sequence already!");
    return node;
}

/// The one that plays by itself; null when it is in a sequence.
TweenNode* FindRoot(const Tween& tween) {
    TweenNode* node = Find(tween);
    return node && !node->parent ? node : nullptr;
}

} // namespace

Tween& Tween::SetEase(Ease ease) {
    Need(*this).ease = std::move(ease);
    return *this;
}

Tween& Tween::SetDelay(float seconds) {
    NeedFree(*this).delay = std::max(seconds, 0.f);
    return *this;
}

Tween& Tween::SetLoops(int count, ELoopKind kind) {
    TweenNode& node = NeedFree(*this);
    // Any negative count is endless and 0 means once: -3 becomes -1, 0 becomes 1.
    node.loops = count < 0 ? -1 : std::max(count, 1);
    node.loopKind = kind;
    return *this;
}

Tween& Tween::SetRelative(bool relative) {
    Need(*this).relative = relative;
    return *this;
}

Tween& Tween::SetSnapping(bool snapping) {
    Need(*this).snapping = snapping;
    return *this;
}

Tween& Tween::SetUnscaled(bool unscaled) {
    Need(*this).unscaled = unscaled;
    return *this;
}

Tween& Tween::SetPass(ETweenPass pass) {
    // The engine may have to list the tween in another pass, so the field is not set here.
    TweenEngine::Get().SetPass(Need(*this), pass);
    return *this;
}

Tween& Tween::SetTarget(Ref<Referable> target) {
    TweenEngine::Get().SetTarget(Need(*this), target);
    return *this;
}

Tween& Tween::SetDebugText(std::string_view text, const char* operation) {
    TweenNode& node = Need(*this);
    node.debugText = text;
    node.operation = operation;
    return *this;
}

Tween& Tween::SetAutoKill(bool autoKill) {
    Need(*this).autoKill = autoKill;
    return *this;
}

Tween& Tween::OnStart(Base::Action<> callback) {
    Need(*this).onStart = std::move(callback);
    return *this;
}

Tween& Tween::OnUpdate(Base::Action<> callback) {
    Need(*this).onUpdate = std::move(callback);
    return *this;
}

Tween& Tween::OnLoop(Base::Action<> callback) {
    Need(*this).onLoop = std::move(callback);
    return *this;
}

Tween& Tween::OnComplete(Base::Action<> callback) {
    Need(*this).onComplete = std::move(callback);
    return *this;
}

Tween& Tween::OnKill(Base::Action<> callback) {
    Need(*this).onKill = std::move(callback);
    return *this;
}

void Tween::Play() {
    if (TweenNode* node = FindRoot(*this)) node->paused = false;
}

void Tween::Pause() {
    if (TweenNode* node = FindRoot(*this)) node->paused = true;
}

void Tween::Restart() {
    // An ended tween throws here, while one in a sequence is passed over in silence.
    TweenNode& node = Need(*this);
    if (!node.parent) TweenEngine::Get().Restart(node);
}

void Tween::GoTo(float seconds, bool andPlay) {
    TweenNode& node = Need(*this);
    if (!node.parent) TweenEngine::Get().GoTo(node, seconds, andPlay);
}

void Tween::Kill() {
    if (TweenNode* node = Find(*this)) TweenEngine::Get().End(*node);
}

void Tween::Complete() {
    if (TweenNode* node = Find(*this)) TweenEngine::Get().Complete(*node);
}

void Tween::EndAfterLoop() {
    if (TweenNode* node = Find(*this)) TweenEngine::Get().EndAfterLoop(*node);
}

bool Tween::IsActive() const { return Find(*this) != nullptr; }

bool Tween::IsPlaying() const {
    const TweenNode* node = Find(*this);
    // The pause of the outermost sequence speaks for its children. An ended child stops the climb
    // and is not playing, whatever its sequence does.
    while (node && node->parent && node->stage != TweenNode::EStage::Ended)
        node = TweenEngine::Get().Find(node->parent);
    return node && !node->paused && node->stage != TweenNode::EStage::Ended;
}

bool Tween::IsComplete() const {
    const TweenNode* node = Find(*this);
    // A handle that finds nothing counts as complete. A tween kept after its end, with auto kill
    // off, is complete and active at once.
    return !node || node->stage == TweenNode::EStage::Ended;
}

float Tween::Elapsed() const {
    const TweenNode* node = Find(*this);
    return node ? static_cast<float>(node->local) : 0;
}

float Tween::Duration() const {
    const TweenNode* node = Find(*this);
    return node ? static_cast<float>(node->duration) : 0;
}

float Tween::ElapsedShare() const {
    const TweenNode* node = Find(*this);
    if (!node) return 0;
    // A tween without length counts as all the way through, which also avoids a division by 0.
    return node->duration > 0 ? static_cast<float>(node->Way() / node->duration) : 1;
}

Sequence Sequence::Create() {
    return TweenEngine::SequenceHandle(TweenEngine::Get().Create(TweenNode::EMotion::Sequence, 0));
}

Sequence& Sequence::Append(Tween tween) {
    TweenNode& node = Need(*this);
    // In a sequence 2 seconds long, a tween of 1 second without delay starts at 2 and makes the
    // length 3; lastPlaced becomes 2, where a following Join starts.
    TweenEngine::Get().Insert(node, node.duration, tween);
    return *this;
}

Sequence& Sequence::Join(Tween tween) {
    TweenNode& node = Need(*this);
    TweenEngine::Get().Insert(node, node.lastPlaced, tween);
    return *this;
}

Sequence& Sequence::Insert(float seconds, Tween tween) {
    TweenEngine::Get().Insert(Need(*this), std::max(seconds, 0.f), tween);
    return *this;
}

Sequence& Sequence::AppendInterval(float seconds) {
    TweenNode& node = Need(*this);
    // An interval counts as placed: after one of 1 second at the end of a sequence of 2, Join
    // starts at 2 and Append at 3.
    node.lastPlaced = node.duration;
    node.duration += std::max(seconds, 0.f);
    return *this;
}

Sequence& Sequence::AppendCallback(Base::Action<> callback) {
    TweenNode& node = Need(*this);
    // Place notes the time of the callback as lastPlaced, so a following Join starts at that
    // moment.
    TweenEngine::Get().InsertCallback(node, node.duration, std::move(callback));
    return *this;
}

Sequence& Sequence::InsertCallback(float seconds, Base::Action<> callback) {
    TweenEngine::Get().InsertCallback(Need(*this), std::max(seconds, 0.f), std::move(callback));
    return *this;
}

} // namespace Quillmont::Platform
