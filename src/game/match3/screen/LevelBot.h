#pragma once
#include "base/Random.h"
#include "core/scheduler/Juggler.h"
#include "engine/rules/InputAction.h"
#include "game/match3/Names.h"
#include "platform/input/Input.h"

namespace Quillmont::Game::M3 {

/// Plays on screen with a finger of its own: a good move, whenever the board rests. It says yes to all windows.
class LevelBot final : public Core::IUpdateHandler {
public:
    explicit LevelBot(std::uint64_t seed);
    ~LevelBot();

private:
    static constexpr float THINKING_TIME = 0.35f, READING_TIME = 1.5f;

    void Update() override;
    void PlanMove();
    void PlanTurn(const Match3::InputAction& action);
    void PlanAnswer();
    void PlanTap(Vec2 point);
    void PlanSwipe(Vec2 from, Vec2 to);
    void Plan(float after, InputEvent::EKind kind, Vec2 point);

    struct Touch {
        float after; ///< the one before, in seconds
        InputEvent event;
    };
    Base::Random _random;
    std::vector<Touch> _planned; ///< the next one last
    float _waited = 0;
    bool _canPlay = false;
};

} // namespace Quillmont::Game::M3
