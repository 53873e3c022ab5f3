#pragma once
#include "base/Door.h"
#include "game/player/library/TutorialLibrary.h"
#include <optional>

namespace Quillmont::Game {

/// What the rooms beneath the lessons tell them and ask of them. The answers here are those of a game without any.
class ILessons : public Base::Door<ILessons> {
public:
    virtual ~ILessons() = default;

    virtual bool IsTutorialPlaying() const { return false; }
    virtual int PlayedStep() const { return 0; } ///< its number; 0 while none is played
    /// What the lesson is about that is being played.
    virtual std::optional<TutorialTrigger> PlayedLesson() const { return {}; }
    virtual void OnMoment(TutorialTrigger) {} ///< at which a lesson may begin
    /// The helper that the played level teaches, and that costs nothing there; 0 for none.
    virtual int LentBoostId() const { return 0; }
};

} // namespace Quillmont::Game
