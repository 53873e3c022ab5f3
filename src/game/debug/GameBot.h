#pragma once
#include "game/match3/screen/LevelBot.h"

namespace Quillmont::Game {

/// Plays the whole game with a finger of its own, as somebody who wants to know how the story goes on: pays for what
/// can be paid, wins levels in between, and says yes. What it touches stands in the log.
class GameBot final : public Core::IUpdateHandler {
public:
    explicit GameBot(std::uint64_t seed);
    ~GameBot();

private:
    void Update() override;
    static const Platform::SceneObject* WhatToTouch();
    static void Touch(Platform::Vec2 point) { Drag(point, point); }
    static void Drag(Platform::Vec2 from, Platform::Vec2 to);

    M3::LevelBot _levels;
    float _waited = 0;
};

} // namespace Quillmont::Game
