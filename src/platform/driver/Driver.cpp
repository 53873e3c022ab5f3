/*
 * Runs the application frame by frame on a clock of its own and feeds it planned input. Taps,
 * swipes and keys become events in a list sorted by time, and Frame reports those that are due
 * before it runs the loop. The same clock sets the device's time, so both move together. RunFor
 * and RunUntil repeat Frame, and Shot and Pause work around it. The duration of each frame's
 * update is kept for Report.
 */
#include "platform/driver/Driver.h"
#include "base/Event.h"
#include "base/Text.h"
#include "platform/audio/AudioSource.h"
#include "platform/device/Screen.h"
#include "platform/device/Window.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/StoredTexture.h"
#include "platform/draw/TextureStore.h"
#include "platform/driver/ScreenView.h"
#include "platform/files/Files.h"
#include "platform/loop/Loop.h"
#include "platform/loop/RoutineRunner.h"
#include "platform/loop/Time.h"
#include "platform/loop/Workers.h"
#include "platform/scene/Scene.h"
#include "platform/scene/SceneRunner.h"
#include "platform/tween/Tween.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/TouchHits.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <numeric>
#include <thread>

namespace Quillmont::Platform {
namespace {

constexpr double TAP_TIME = 0.06;
constexpr float FASTEST = 30;   ///< times as fast as a player
constexpr double PATIENCE = 60; ///< real seconds
constexpr double MOVE_INTERVAL = 1.0 / 120;

/// Frames of a known length bring the same in every run, however busy the machine is.
void WaitForWorkers() {
    // A share of zero stays zero; a positive one becomes so long that real time hardly ever
    // decides what gets done in a frame.
    Workers::Finish();
    if (Workers::FrameShare() > 0) Workers::SetFrameShare(PATIENCE);
}

// Takes a copy, because finding the percentile reorders the values.
std::string Milliseconds(std::vector<float> times) {
    if (times.empty()) return "none";
    const float average = std::accumulate(times.begin(), times.end(), 0.0f) / static_cast<float>(times.size());
    const auto longest = std::ranges::max_element(times); // an average hides it
    // Counted from 1, and taken before nth_element moves the values to other places.
    const auto frame = longest - times.begin() + 1;
    const float most = *longest;
    // Whole-number arithmetic: of 200 values it picks index 199 * 99 / 100 = 197, the 198th
    // smallest.
    const auto place = times.begin() + static_cast<std::ptrdiff_t>((times.size() - 1) * 99 / 100);
    std::nth_element(times.begin(), place, times.end());
    return Base::Format("{0:0.00} ms, 99th percentile {1:0.00} ms, {2:0} ms in frame {3}", average, *place, most,
                        frame);
}

} // namespace

Leftovers Leftovers::Count() {
    return {.objects = SceneRunner::ObjectCount(),
            .tweens = Tweens::ActiveCount(),
            .routines = RoutineRunner::Count(),
            .listeners = Base::HandlerList::CountAll(),
            .sounds = AudioSource::CountPlaying()};
}

Driver::Driver(const DriverOptions& options) : _options(options), _utcStart(Time::UtcMilliseconds()) {
    if (options.draws) _window = std::make_unique<Window>(Window::Options{.offscreen = true});
    SetSeed(options.seed);
    SetScreen(options.size);
}

// The clock was set for the whole process, so it has to be released here.
Driver::~Driver() { Time::SetUtcMilliseconds(std::nullopt); }

void Driver::SetStep(float step) {
    // Written as a negation so that NaN is refused as well.
    if (!(step >= 0)) throw Base::Error("time has to pass in each frame");
    _options.step = step;
}

void Driver::SetSeed(std::uint64_t seed) {
    _options.seed = seed;
    // Starting the generator anew makes the same seed give the same steps from here on.
    _random = Base::Random(seed);
}

void Driver::SetScreen(Vec2 size, float notch) { Screen::SetSize(size, notch); }

/// Of real time, at the pace of a display.
float Driver::RealStep() const {
    constexpr double SHORTEST = 1.0 / 60;
    // Compares real time with the driver's own. When 5 ms have passed since the last frame it
    // sleeps for about 12 ms more; when 50 ms have passed it does not sleep and returns 0.05.
    const double left = SHORTEST - (Time::RealNow() - _now);
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
    return static_cast<float>(std::max(SHORTEST, Time::RealNow() - _now));
}

/// Mostly the frames of an uneven device, now and then a hitch.
float Driver::NextStep() {
    // A seed takes precedence over a fixed step, and a step of 0 means real time.
    if (_options.seed == 0) return _options.step > 0 ? _options.step : RealStep();
    const float kind = _random.Value();
    // Nine frames in ten take 4 to 50 ms, eight in a hundred up to 0.3 s, and the remaining two up
    // to 1.5 s.
    return kind < 0.9f    ? _random.Range(0.004f, 0.05f)
           : kind < 0.98f ? _random.Range(0.05f, 0.3f)
                          : _random.Range(0.3f, 1.5f);
}

void Driver::SetClock() const { Time::SetUtcMilliseconds(_utcStart + static_cast<std::int64_t>(_now * 1000)); }

void Driver::SetDate(int year, int month, int day) {
    using namespace std::chrono;
    const year_month_day date(std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day)));
    if (!date.ok()) throw Base::Error("there is no such day");
    // Time already played is taken off, since SetClock adds it again. After 5 seconds of play the
    // start lies 5000 ms before noon, and the clock shows noon now.
    _utcStart = duration_cast<milliseconds>((sys_days(date) + hours(12)).time_since_epoch()).count() -
                static_cast<std::int64_t>(_now * 1000);
    SetClock();
}

void Driver::Frame() {
    const float step = NextStep();
    // Others need real time for what they load or send.
    if (_isInHurry) std::this_thread::sleep_for(std::chrono::duration<float>(step / FASTEST));
    // With real steps nobody waits, since the frames are not meant to repeat exactly.
    if (_options.step > 0) WaitForWorkers();
    _now += step;
    std::size_t due = 0;
    // Events are moved out in order of time and erased together afterwards, which keeps the
    // indices valid during the loop.
    for (; due < _planned.size() && _planned[due].time <= _now; ++due) Input::Report(std::move(_planned[due].event));
    _planned.erase(_planned.begin(), _planned.begin() + static_cast<std::ptrdiff_t>(due));
    SetClock();
    const bool draws = _options.draws && !_isInHurry;
    // The length of a pause is handed over once, with the first frame after it.
    Loop::RunFrame(std::exchange(_pause, 0) + step, draws);
    if (!draws && GraphicsDevice::IsRunning()) TextureStore::FreeForgotten(); // else the next picture does
    const Loop::FrameTimes times = Loop::LastFrame();
    _updates.push_back(static_cast<float>(times.update * 1000));
    if (_options.draws) _draws.push_back(static_cast<float>(times.draw * 1000));
}

void Driver::RunFor(float seconds) {
    // Ends on the first frame that reaches the end, so it may overshoot by part of a step. A
    // negative time runs no frame.
    for (const double end = _now + seconds; _now < end && !Loop::IsQuitting();) Frame();
}

bool Driver::RunUntil(const std::function<bool()>& condition, float atMost) {
    // The condition is tested before the deadline, so one that comes true in the last frame still
    // counts. Quitting does not end this loop; a caller who needs that puts it into the condition.
    for (const double end = _now + atMost; !condition(); Frame())
        if (_now >= end) return false;
    return true;
}

void Driver::Plan(double delay, InputEvent event) {
    const double time = _now + delay;
    // upper_bound places an event behind others of the same time, so events planned for one moment
    // arrive in the order of planning.
    const auto place = std::upper_bound(_planned.begin(), _planned.end(), time,
                                        [](double t, const Planned& planned) { return t < planned.time; });
    _planned.insert(place, {time, std::move(event)});
}

void Driver::Tap(Vec2 point) {
    Plan(0, {.kind = InputEvent::EKind::Down, .position = point});
    Plan(TAP_TIME, {.kind = InputEvent::EKind::Up, .position = point});
}

void Driver::Swipe(Vec2 from, Vec2 to, float seconds, int finger) {
    Plan(0, {.kind = InputEvent::EKind::Down, .finger = finger, .position = from});
    // A swipe of 0.25 seconds gets 30 moves. At least one is planned, so that even a swipe of no
    // duration reaches its goal before the finger lifts.
    const int moves = std::max(1, static_cast<int>(std::ceil(seconds / MOVE_INTERVAL)));
    for (int i = 1; i <= moves; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(moves);
        Plan(seconds * share, {.kind = InputEvent::EKind::Move, .finger = finger, .position = Lerp(from, to, share)});
    }
    // Has the same time as the last move and must be planned after it to arrive after it.
    Plan(seconds, {.kind = InputEvent::EKind::Up, .finger = finger, .position = to});
}

void Driver::PressKey(EKey key) {
    Plan(0, {.kind = InputEvent::EKind::KeyDown, .key = key});
    Plan(TAP_TIME, {.kind = InputEvent::EKind::KeyUp, .key = key});
}

void Driver::Tap(std::string_view objectName) {
    const SceneObject* object = FindTouchable(objectName);
    // Finds an object that is covered or not interactable too; the tap then lands on whatever is
    // in front at its middle.
    if (!object) object = Scenes::FindObject(objectName);
    if (!object) throw Base::Error("there is no active object \"" + std::string(objectName) + "\" to tap");
    const Rect rect = ScreenView::RectOf(*object);
    if (rect.width <= 0 || rect.height <= 0) throw Base::Error("no camera shows \"" + object->Name() + "\"");
    const Vec2 middle = rect.Center(), screen = Screen::Size();
    if (middle.x < 0 || middle.y < 0 || middle.x >= screen.x || middle.y >= screen.y)
        throw Base::Error("\"" + object->Name() + "\" is not on the screen");
    Tap(middle);
}

const SceneObject* Driver::FindTouchable(std::string_view objectName) {
    if (!EventSystem::IsOn()) return nullptr;
    const SceneObject* found = nullptr;
    const auto isIt = [&found, objectName](const SceneObject& object) {
        if (object.Name() != objectName || !CanBeTouched(object)) return false;
        found = &object;
        return true;
    };
    for (const auto& scene : Scenes::All())
        for (const SceneObject* root : scene->Roots())
            if (root->Walk(false, isIt)) return found;
    return nullptr;
}

bool Driver::CanBeTouched(const SceneObject& object) {
    const Rect rect = ScreenView::RectOf(object);
    const auto hit = rect.width > 0 && rect.height > 0 ? TouchHits::Front(rect.Center()) : std::nullopt;
    // What is hit may be a child, such as the label on a button, so the hit only has to lie inside
    // the object.
    return hit && hit->object->GetTransform().IsInside(object.GetTransform()) &&
           CanvasGroup::Around(object).interactable;
}

void Driver::Shot(const std::string& file) {
    if (!_options.draws) throw Base::Error("nothing is drawn, so there is no picture");
    // In a hurry nothing has been drawn lately, so one frame is drawn first; it moves the clock on
    // by its step.
    if (std::exchange(_isInHurry, false)) {
        Frame();
        _isInHurry = true;
    }
    while (StoredTexture::AreAnyComing()) { // one that has just become small is asked for again
        Workers::Finish();
        // A step of 0 draws again without moving the driver's clock.
        Loop::RunFrame(0, true);
    }
    const std::vector<std::uint8_t> png = GraphicsDevice::ReadScreen().ToPng();
    Files::Write(file, {reinterpret_cast<const char*>(png.data()), png.size()});
}

void Driver::Pause(float seconds) {
    Input::CancelAll();
    Loop::SetPaused(true);
    // No frame runs meanwhile. Planned events whose time falls into the pause are reported with
    // the next frame.
    _now += seconds;
    SetClock();
    Loop::SetPaused(false);
    _pause = seconds;
}

std::string Driver::Report() const {
    const Leftovers left = Leftovers::Count();
    return Base::Format(
        "{0} frames; update {1}; drawing {2}\nleft: {3} objects, {4} tweens, {5} routines, {6} listeners, "
        "{7} sounds; {8} errors\n",
        _updates.size(), Milliseconds(_updates), Milliseconds(_draws), left.objects, left.tweens, left.routines,
        left.listeners, left.sounds, _faults.Count());
}

} // namespace Quillmont::Platform
