/*
 * Gives UI tests a screen, a camera and a canvas, with helpers that place boxes and images and
 * play pointer events. Tests name places from the middle of the screen, and ToScreen shifts them
 * before they are reported to Input. Down, Move and Up go through Send, which reports the event
 * and then runs a frame, so it is handled before the test goes on.
 */
#pragma once
#include "platform/SceneFixture.h"
#include "platform/device/Screen.h"
#include "platform/input/Input.h"
#include "platform/ui/CanvasScaler.h"
#include "platform/ui/Image.h"

namespace Quillmont::Platform {

/// A screen of 1080 x 1920 pixels, on which a canvas unit is a pixel. Places count from the middle.
class UiTest : public SceneTest {
protected:
    UiTest() {
        Input::Reset();
        Screen::SetSize({1080, 1920});
        camera = &SceneObject::Create("UiCamera").Add<Camera>();
        camera->GetTransform().SetPosition({0, 0, -100});
        SceneObject& root = SceneObject::Create("UICanvas", nullptr, SceneObject::EKind::Ui);
        root.Add<Canvas>().SetCamera(camera);
        root.Add<CanvasScaler>();
        canvas = &root.GetRect();
    }
    ~UiTest() override {
        Scenes::Reset();
        Input::Reset();
        Screen::Set({});
    }

    static UiRect& AddBox(UiRect& parent, std::string name, Vec2 place, Vec2 size) {
        UiRect& box = SceneObject::Create(std::move(name), &parent).GetRect();
        box.SetAnchoredPosition(place);
        box.SetSize(size);
        return box;
    }
    static Image& AddImage(UiRect& parent, std::string name, Vec2 place, Vec2 size) {
        return AddBox(parent, std::move(name), place, size).Owner().Add<Image>();
    }

    // Half the screen is added: {100, 200} becomes {640, 1160} on 1080 x 1920.
    static Vec2 ToScreen(Vec2 place) { return place + Screen::Size() / 2; }
    // Only reports and runs no frame, so a test can put several events into one.
    static void Report(InputEvent::EKind kind, Vec2 place, int finger = 0) {
        Input::Report({.kind = kind, .finger = finger, .position = ToScreen(place)});
    }
    static void Down(Vec2 place, int finger = 0) { Send(InputEvent::EKind::Down, place, finger); }
    static void Move(Vec2 place, int finger = 0) { Send(InputEvent::EKind::Move, place, finger); }
    static void Up(Vec2 place, int finger = 0) { Send(InputEvent::EKind::Up, place, finger); }
    static void Tap(Vec2 place) {
        Down(place);
        Up(place);
    }

    Camera* camera;
    UiRect* canvas;

private:
    // One event, one frame of 0.02 seconds; a Tap therefore spans two frames.
    static void Send(InputEvent::EKind kind, Vec2 place, int finger) {
        Report(kind, place, finger);
        Frames(1, 0.02f);
    }
};

} // namespace Quillmont::Platform
