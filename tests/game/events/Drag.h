/*
 * Plays a drag as three input reports, press, move and lift, with two frames after each so that
 * the scene can handle one before the next. The pointer jumps to the target in a single move.
 */
#pragma once
#include "platform/input/Input.h"
#include "platform/loop/Loop.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Game {

/// From the middle of one object to that of another.
inline void Drag(const Platform::SceneObject& what, const Platform::SceneObject& where) {
    using enum Platform::InputEvent::EKind;
    const auto report = [](Platform::InputEvent::EKind kind, const Platform::SceneObject& at) {
        // Measured anew for each report, as the objects may have moved in the frames between.
        const Platform::Vec3 place = at.GetRect().ToWorldPoint(at.GetRect().LocalRect().Center());
        Platform::Input::Report({.kind = kind, .position = Platform::Camera::All().front()->WorldToScreen(place).XY()});
        for (int i = 0; i < 2; ++i) Platform::Loop::RunFrame(0.02f, false);
    };
    report(Down, what);
    report(Move, where);
    report(Up, where);
}

} // namespace Quillmont::Game
