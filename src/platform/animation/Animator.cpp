/*
 * Gives an object's scripts a way to steer animation by name, while the running state, time and
 * parameter values live in an AnimatorPlayback. That playback is made when first needed and thrown
 * away with a change of controller. Calls fetch it through Current(), turn names into indices of
 * the controller, then act on it. While enabled, the component is listed with AnimatorRunner;
 * Evaluate moves it on directly.
 */
#include "platform/animation/Animator.h"
#include "base/Log.h"
#include "platform/animation/AnimatorPlayback.h"
#include "platform/animation/AnimatorRunner.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(Animator, Component) {
    type.Field("controller", &Animator::_controller).Field("speed", &Animator::_speed);
}

// Being const with a mutable _playback, this lets plain getters create or reset the playback too.
// The pointer is good until the controller is set again.
AnimatorPlayback* Animator::Current() const {
    if (!_playback && _controller) _playback = std::make_shared<AnimatorPlayback>(_controller, Owner());
    else if (_playback && _playback->IsOutdated()) _playback->Reset();
    return _playback.get();
}

void Animator::OnEnabled() {
    Current();
    AnimatorRunner::Add(*this);
}

void Animator::OnDisabled() { AnimatorRunner::Remove(*this); }

// Without a time, a state that already runs is left alone. CrossFade passes a time, 0 by default,
// so fading to the running state does start it again.
void Animator::Enter(std::string_view state, std::optional<float> normalizedTime, float crossFade) {
    AnimatorPlayback* playback = Current();
    const int index = playback ? _controller->FindState(state) : -1;
    if (index < 0) return Base::Log::Warning("no animator state " + std::string(state) + " on " + Owner().Name());
    if (normalizedTime || playback->State() != index) playback->Enter(index, normalizedTime.value_or(0), crossFade);
}

void Animator::Play(std::string_view state) { Enter(state, {}, 0); }
void Animator::Play(std::string_view state, float normalizedTime) { Enter(state, normalizedTime, 0); }
void Animator::CrossFade(std::string_view state, float seconds, float normalizedTime) {
    Enter(state, normalizedTime, seconds);
}

// The local shared pointer keeps the playback alive through Advance, even if a handler calls
// SetController and so drops _playback.
void Animator::Evaluate(float seconds) {
    Current();
    // A handler may take the controller away.
    if (const std::shared_ptr<AnimatorPlayback> playback = _playback) playback->Advance(*this, seconds);
}

float Animator::NormalizedTime() const {
    const AnimatorPlayback* playback = Current();
    return playback ? static_cast<float>(playback->NormalizedTime()) : 1;
}

const std::string& Animator::CurrentState() const {
    static const std::string NONE;
    const AnimatorPlayback* playback = Current();
    return playback ? _controller->states[static_cast<std::size_t>(playback->LeftState())].name : NONE;
}

// With "Base.Run" the dot is at 4 and the name starts at 5. Without a dot, rfind gives npos, and
// adding 1 wraps to 0, so the whole name is returned.
std::string_view Animator::CurrentShortName() const {
    const std::string_view name = CurrentState();
    return name.substr(name.rfind('.') + 1);
}

bool Animator::HasState(std::string_view state) const { return _controller && _controller->FindState(state) >= 0; }

bool Animator::IsInTransition() const {
    const AnimatorPlayback* playback = Current();
    return playback && playback->IsFading();
}

void Animator::SetParameter(std::string_view name, float value) {
    AnimatorPlayback* playback = Current();
    const int index = playback ? _controller->FindParameter(name) : -1;
    if (index < 0) return Base::Log::Warning("no animator parameter " + std::string(name) + " on " + Owner().Name());
    playback->Parameter(index) = value;
}

// A trigger is a parameter set to 1; the transition that uses it puts it back to 0.
void Animator::SetTrigger(std::string_view name) { SetParameter(name, 1); }
void Animator::SetBool(std::string_view name, bool value) { SetParameter(name, value); }
void Animator::SetFloat(std::string_view name, float value) { SetParameter(name, value); }

void Animator::ResetTriggers() {
    AnimatorPlayback* playback = Current();
    for (int i = 0; playback && i < static_cast<int>(_controller->parameters.size()); ++i)
        if (_controller->parameters[static_cast<std::size_t>(i)].isTrigger) playback->Parameter(i) = 0;
}

void Animator::SetController(std::shared_ptr<const AnimatorController> controller) {
    _controller = std::move(controller);
    _playback.reset();
}

void Animator::Rebind() {
    if (AnimatorPlayback* playback = Current()) playback->FindNodes();
}

} // namespace Quillmont::Platform
