#pragma once
#include "base/Random.h"
#include "platform/driver/FaultLog.h"
#include "platform/input/Input.h"
#include "platform/scene/SceneObject.h"
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Platform {

/// What is alive besides what the frame needs; a test compares it before and after.
struct Leftovers {
    int objects = 0, tweens = 0, routines = 0, listeners = 0, sounds = 0;
    static Leftovers Count();
    bool operator==(const Leftovers&) const = default;
};

struct DriverOptions {
    bool draws = false;
    Vec2 size{1080, 1920};
    float step = 1.0f / 60;
    std::uint64_t seed = 0; ///< above 0: steps of random length, long hitches among them
};

/// Plays without a display: advances frames by steps of its own, touches and types on the road that real fingers and
/// keys take, and remembers how long frames took and what went wrong. The device's clock goes with its frames. Points
/// are in pixels from the lower left.
class Driver {
public:
    explicit Driver(const DriverOptions& options = {});
    ~Driver();

    void Frame();
    void RunFor(float seconds);
    /// False when it did not come true in time.
    bool RunUntil(const std::function<bool()>& condition, float atMost = 30);
    double Now() const { return _now; }
    /// Noon of that day, by universal time. Without it the day is the present one.
    void SetDate(int year, int month, int day);
    void SetStep(float step); ///< 0: frames take as long as they really do
    void SetSeed(std::uint64_t seed);

    /// The screen's size in pixels, and how much of its top a notch takes.
    void SetScreen(Vec2 size, float notch = 0);

    /// These begin now and go on over the frames that follow.
    void Tap(Vec2 point);
    void Swipe(Vec2 from, Vec2 to, float seconds, int finger = 0);
    void PressKey(EKey key);
    /// On the middle of an object, as a player would; throws when it is not there to be touched.
    void Tap(std::string_view objectName);
    /// The first object of this name whose middle a finger would reach: several windows have a button "Close".
    static const SceneObject* FindTouchable(std::string_view objectName);
    static bool CanBeTouched(std::string_view objectName) { return FindTouchable(objectName) != nullptr; }

    /// The application goes to the background and returns; its clocks stand still meanwhile.
    void Pause(float seconds);

    /// Only frames that are saved are drawn: many times as fast.
    void SetHurry(bool isInHurry) { _isInHurry = isInHurry; }
    /// What was drawn last, as a PNG.
    void Shot(const std::string& file);

    /// Errors in the log since it began.
    int FaultCount() const { return _faults.Count(); }
    /// Frames, average and 99th percentile of update and draw time, what was left behind.
    std::string Report() const;

private:
    struct Planned {
        double time;
        InputEvent event;
    };
    static bool CanBeTouched(const SceneObject& object);
    void Plan(double delay, InputEvent event);
    void SetClock() const;
    float NextStep();
    float RealStep() const;

    DriverOptions _options;
    Base::Random _random{0};
    double _now = 0;
    std::int64_t _utcStart; ///< milliseconds
    float _pause = 0;
    bool _isInHurry = false;
    std::vector<Planned> _planned;       ///< by time
    std::vector<float> _updates, _draws; ///< milliseconds
    FaultLog _faults;
    std::unique_ptr<class Window> _window;
};

} // namespace Quillmont::Platform
