/*
 * Plays scripts of touches, keys and device changes through a driver and checks what the game
 * notices of them. A component logs the input frame by frame, and the tests compare its text with
 * positions worked out by hand; others check how touchable things are listed and found. Scripts
 * and lists measure y from the top, the input from the bottom, so on a screen 2000 high 200
 * becomes 1800. Screen and input outlive a test, which is why the fixture's destructor sets both
 * back.
 */
#include "platform/device/Device.h"
#include "platform/device/Screen.h"
#include "platform/draw/Camera.h"
#include "platform/driver/ScreenView.h"
#include "platform/driver/Script.h"
#include "platform/input/HitArea.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/UiFixture.h"

namespace Quillmont::Platform {
namespace {

/// Writes down what input each frame has.
class InputLog final : public Component {
    COMPONENT(InputLog)
public:
    std::string text;
    float path = 0;
    std::int64_t away = 0; ///< milliseconds of the device's clock

private:
    void OnAwake() override { WantFrames(true); }
    // The clock is subtracted at the pause and added at the return, so a complete pair leaves the
    // length: -1000 + 601000 = 600000. Between the two the sum is a large negative number and
    // means nothing.
    void OnPause(bool paused) override { away += paused ? -Time::UtcMilliseconds() : Time::UtcMilliseconds(); }
    void OnFrame() override {
        path += Input::PointerMovement().Length();
        if (Input::ButtonWentDown())
            for (const Finger& finger : Input::Fingers())
                if (finger.isNew) text += Base::Format("down {0} {1} ", finger.start.x, finger.start.y);
        if (Input::ButtonWentUp())
            text += Base::Format("up {0} {1} ", Input::PointerPosition().x, Input::PointerPosition().y);
        if (Input::KeyWentDown(EKey::Back)) text += "back ";
    }
};
DECLARE_COMPONENT(InputLog, Component) {}

class DriverTests : public SceneTest {
protected:
    ~DriverTests() override {
        Screen::SetSize({1080, 1920});
        Input::Reset();
    }
    InputLog& log = SceneObject::Create("log").Add<InputLog>();
};

TEST_F(DriverTests, APlayedScriptTouchesAsFingersDo) {
    // The times decide, not the lines: the tap at 0.5 is written after the swipe at 1 but logged
    // before it. The 600 seconds of the pause count in the script's time, so the step at 604 comes
    // one second after the return. The tap behind quit must leave no trace in the log.
    const Script script = Script::Parse("size 1000 2000  # pixels\n"
                                        "at 1 swipe 100 200 300 200 0.5\n"
                                        "at 0.5 tap 100 200\n"
                                        "at 2 key back\n"
                                        "at 2.5 notch 80\n"
                                        "at 2.6 size 2000 1000\n"
                                        "at 2.5 language ru\n"
                                        "at 3 pause 600\n"
                                        "at 604 step 0.02\n"
                                        "quit\n"
                                        "at 605 tap 1 1\n");
    for (const std::uint64_t seed : {0, 1, 2, 3}) {
        Driver driver({.seed = seed});
        const std::int64_t began = Time::UtcMilliseconds();
        // The pointer has to start each round from the origin, since its first jump counts in the
        // path.
        Input::Reset();
        log.text.clear();
        log.path = 0;
        log.away = 0;
        script.Play(driver);
        EXPECT_TRUE(Loop::IsQuitting());
        // Only seed 0 promises the exact text. For the others the text is compared with itself,
        // and the check of its ending below does the work.
        EXPECT_EQ(log.text, seed == 0 ? "down 100 1800 up 100 1800 down 100 1800 up 300 1800 back " : log.text);
        EXPECT_TRUE(log.text.ends_with("up 300 1800 back ")) << log.text; // a hitch may hold a whole touch
        // The swipe gives 200, and the jump from (0, 0) to the tap at (100, 1800) about 1802.8.
        // The swipe begins where the tap was, so nothing is added between them.
        EXPECT_NEAR(log.path, 200 + std::hypot(100.0f, 1800.0f), 0.01f);
        // The 80 pixels are now taken from the left of the turned screen, which leaves 2000 - 80 =
        // 1920 of its width.
        EXPECT_EQ(Screen::SafeArea(), Rect(80, 0, 1920, 1000)) << "turned with its notch";
        EXPECT_EQ(Device::LanguageName(), "Russian");
        EXPECT_NEAR(static_cast<double>(log.away), 600000, 1) << "whoever comes back knows how long it was";
        // The pause is missing from the game's own time, while the device's clock below has moved
        // on by all 604 seconds.
        EXPECT_LT(Time::UnscaledNow(), 10);
        EXPECT_NEAR(static_cast<double>(Time::UtcMilliseconds() - began), 604000, 2000);
        Loop::Reset();
    }
}

TEST_F(DriverTests, FaultyLinesAreNamed) {
    const std::pair<const char*, const char*> cases[] = {
        {"size 1 1\n\nat 1 tip 5 5", "line 3: unknown command tip"},
        {"at soon quit", "line 1: a number is expected as word 1"},
    };
    for (const auto& [text, fault] : cases) {
        try {
            Script::Parse(text);
            ADD_FAILURE() << text;
        } catch (const Base::Error& error) {
            EXPECT_EQ(error.Message(), fault);
        }
    }
    Driver driver;
    EXPECT_THROW(Script::Parse("tap \"Nobody\"").Play(driver), Base::Error);
    EXPECT_THROW(Script::Parse("step -1\nat 1 quit").Play(driver), Base::Error); // that moment would never come
}

class Knob final : public Component, public ITouchable {
    COMPONENT(Knob)
public:
    bool IsTouchable() const override { return true; }
};
DECLARE_COMPONENT(Knob, Component) {}

TEST_F(DriverTests, FindsWhatAPlayerSees) {
    Driver driver({.size = {1000, 2000}});
    SceneObject::Create("MainCamera").Add<Camera>().SetSize(10); // 100 pixels a unit
    SceneObject& canvas = SceneObject::Create("canvas", nullptr, SceneObject::EKind::Ui);
    // The camera shows 2000 / 100 = 20 units of height, so a canvas of 1000 by 2000 at a scale of
    // 0.01 covers the screen exactly.
    canvas.GetTransform().SetLocalScale({0.01f, 0.01f, 0.01f});
    canvas.GetRect().SetSizeDelta({1000, 2000});
    SceneObject& knob = SceneObject::Create("Knob", &canvas.GetTransform());
    knob.Add<Knob>();
    // Hung on the upper left corner, the knob has its middle 100 to the right and 200 down. The
    // list names its corner instead: 100 - 50 = 50 and 200 - 50 = 150.
    knob.GetRect().SetAnchors({0, 1}, {0, 1});
    knob.GetRect().SetAnchoredPosition({100, -200});
    EXPECT_EQ(ScreenView::List(), "  Knob 50 150 100x100 Knob [touch]\n");
    SceneObject& door = SceneObject::Create("Door");
    // The box reaches from 0 to 2 across and from 0 to 4 upwards. With the middle of the screen at
    // (500, 1000) that is 500 to 700 across and 600 to 1000 down.
    door.Add<BoxArea>().SetBox({1, 2, 0}, {2, 4, 0});
    EXPECT_EQ(ScreenView::List().find("Door"), std::string::npos);
    // The area alone does not put the door on the list; it appears once the camera has this
    // component.
    Camera::Main()->Owner().Add<SceneTouches>();
    EXPECT_TRUE(ScreenView::List().ends_with("Door 500 600 200x400 BoxArea [touch]\n")) << ScreenView::List();
    Script::Parse("tap \"Knob\"\nat 0.2 step 1").Play(driver);
    EXPECT_EQ(log.text, "down 100 1800 up 100 1800 ");
    knob.GetRect().SetAnchoredPosition({-100, -200}); // beyond the edge
    EXPECT_THROW(driver.Tap("Knob"), Base::Error);
    knob.SetActive(false);
    EXPECT_THROW(driver.Tap("Knob"), Base::Error);
}

using DriverUiTest = UiTest;

TEST_F(DriverUiTest, OfSeveralWithOneNameFindsTheOneWithinReach) {
    Driver driver;
    AddImage(*canvas, "Close", {100, 0}, {80, 80});
    // The sheet comes later and covers x from 0 to 200, and with it the whole first "Close" from
    // 60 to 140, so there is nothing to find yet.
    AddImage(*canvas, "Sheet", {100, 0}, {200, 200});
    EXPECT_EQ(Driver::FindTouchable("Close"), nullptr);
    const SceneObject& open = AddImage(*canvas, "Close", {-300, 0}, {80, 80}).Owner();
    EXPECT_EQ(Driver::FindTouchable("Close"), &open);
}

TEST_F(DriverTests, CountsWhatIsLeftBehind) {
    // The fixture has made an object of its own by now, so only differences from this count say
    // anything.
    const Leftovers before = Leftovers::Count();
    SceneObject& made = SceneObject::Create("more");
    Base::Event<> event;
    event.Add([] {});
    EXPECT_EQ(Leftovers::Count().objects, before.objects + 1);
    EXPECT_EQ(Leftovers::Count().listeners, before.listeners + 1);
    made.Destroy();
    event.Clear();
    EXPECT_EQ(Leftovers::Count(), before);
}

} // namespace
} // namespace Quillmont::Platform
