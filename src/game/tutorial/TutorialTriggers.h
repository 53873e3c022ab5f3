#pragma once
#include "game/player/library/TutorialLibrary.h"
#include <memory>

namespace Quillmont::Game {

/// Says whether a step that waits for a moment may begin now that it has come. There is one for each step.
class TutorialTriggerController {
public:
    virtual ~TutorialTriggerController() = default;
    /// Throws for what is no parameter of this moment.
    virtual void Init(const std::string& /*params*/) {}
    virtual bool TestActivationAllowed() = 0;
};

class TutorialTriggerControllerFactory {
public:
    /// Throws for a moment that the game does not know.
    static std::unique_ptr<TutorialTriggerController> CreateController(const TutorialStepLibItem::Trigger& trigger);
};

} // namespace Quillmont::Game
