#pragma once
#include "game/people/Figure.h"

namespace Quillmont::Platform {
class RecordFields;
}

namespace Quillmont::Game {

/// What somebody does now and then while nobody asks anything of them. It stands beside the figure, and counts by what
/// the person feels; in a place, where emotions bear its name, they are at rest.
class Habits final : public Platform::Component {
    COMPONENT(Habits)
private:
    /// Moods and poses, one after another.
    struct Step {
        std::string mood, pose;
        float seconds = 1;
        void Fields(Platform::RecordFields& f);
    };
    struct Habit {
        std::vector<Step> steps;
        void Fields(Platform::RecordFields& f);
    };
    struct Feeling {
        std::string emotion;
        std::string mood;     ///< between two habits
        float first = 5;      ///< seconds that it lasts before anything follows, for it has a pose of its own
        Platform::Vec2 pause; ///< least and most seconds between them
        std::vector<Habit> habits;
        void Fields(Platform::RecordFields& f);
    };

    void OnAwake() override;
    void OnDisabled() override { _emotion.clear(); } ///< it begins anew
    void OnFrame() override;
    void Begin(const std::string& emotion);
    void Follow();
    float Pause() const;

    std::vector<Feeling> _feelings; ///< the first one is that of people at rest
    std::string _emotion;
    const Feeling* _feeling = nullptr;
    std::size_t _habit = 0, _step = 0; ///< the last one, and its next step
    bool _isActing = false;
    float _left = 0; ///< seconds until the next step or habit
};

} // namespace Quillmont::Game
