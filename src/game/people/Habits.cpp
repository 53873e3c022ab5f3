/*
 * Plays small sequences of moods and poses on the figure beside it, chosen by its present emotion.
 * Each frame compares that emotion with the last one seen; a change picks the matching feeling and
 * starts a wait. When the time is up, Follow shows the next step, or ends the habit and waits
 * again.
 */
#include "game/people/Habits.h"
#include "base/Random.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(Habits, Component) { type.Field("feelings", &Habits::_feelings); }

void Habits::Step::Fields(RecordFields& f) { f("mood", mood)("pose", pose)("seconds", seconds); }
void Habits::Habit::Fields(RecordFields& f) { f("steps", steps); }
void Habits::Feeling::Fields(RecordFields& f) {
    f("emotion", emotion)("mood", mood)("first", first)("pause", pause)("habits", habits);
}

void Habits::OnAwake() {
    // Follow takes a remainder by the number of habits, which must not be zero.
    for (const Feeling& feeling : _feelings)
        if (feeling.habits.empty()) throw Base::Error("a feeling without habits: " + feeling.emotion);
    WantFrames(true);
}

/// Nobody waits as long as the other one, so they never begin together.
float Habits::Pause() const { return Base::Random::Shared().Range(_feeling->pause.x, _feeling->pause.y); }

/// Feelings that are not listed leave people as they are; a place is no feeling.
void Habits::Begin(const std::string& emotion) {
    _emotion = emotion;
    const auto found = std::ranges::find(_feelings, emotion, &Feeling::emotion);
    const bool isPlace = emotion.starts_with("location");
    _feeling = found != _feelings.end() ? &*found : isPlace && !_feelings.empty() ? &_feelings.front() : nullptr;
    _isActing = false;
    // With `first` at 5 and a pause from 3 to 7, the first habit comes after 8 to 12 seconds.
    if (_feeling) _left = _feeling->first + Pause();
}

void Habits::OnFrame() {
    const std::string& emotion = Owner().Get<Figure>().Emotion();
    if (emotion != _emotion) Begin(emotion);
    if (_feeling && (_left -= Time::Step()) <= 0) Follow();
}

void Habits::Follow() {
    auto& figure = Owner().Get<Figure>();
    const std::vector<Habit>& habits = _feeling->habits;
    // `_step` already points past the step on show, so the last one has had its full time when
    // this holds.
    if (_isActing && _step == habits[_habit].steps.size()) {
        _isActing = false;
        _left = Pause();
        figure.SetMood(_feeling->mood);
        return figure.SetPose("");
    }
    if (!_isActing) {
        const int others = std::max(1, static_cast<int>(habits.size()) - 1); // never the same again
        // With three habits, after habit 1 a draw of 0 gives 2 and a draw of 1 wraps round to 0. A
        // single habit follows itself.
        _habit = (_habit + 1 + static_cast<std::size_t>(Base::Random::Shared().Range(0, others))) % habits.size();
        _step = 0;
        _isActing = true;
    }
    const Step& step = habits[_habit].steps[_step++];
    _left = step.seconds;
    figure.SetMood(step.mood);
    figure.SetPose(step.pose);
}

} // namespace Quillmont::Game
