#pragma once
#include "game/player/ILessons.h"

namespace Quillmont::Game {

/// Answers for the lessons, as long as there are any.
class Lessons final : public ILessons {
public:
    bool IsTutorialPlaying() const override;
    int PlayedStep() const override;
    std::optional<TutorialTrigger> PlayedLesson() const override;
    void OnMoment(TutorialTrigger moment) override;
    int LentBoostId() const override { return _lentBoostId; }

private:
    int _lentBoostId = 0;
};

} // namespace Quillmont::Game
