#pragma once
#include "base/Door.h"
#include <string>

namespace Quillmont::Game {

/// What a run asks of the game around it. This one stands in for a game without runs.
class IRunnerGame : public Base::Door<IRunnerGame> {
public:
    virtual ~IRunnerGame() = default;
    virtual bool IsRunnerMetaReady() const { return false; } ///< its scenes and pictures are there
    virtual bool IsRunSeen() const { return true; }          ///< no curtain hides it any more
    virtual void SwitchToRunnerScreen(const std::string& /*levelSceneName*/) const {}
};

} // namespace Quillmont::Game
