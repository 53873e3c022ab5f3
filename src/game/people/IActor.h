#pragma once
#include <string>

namespace Quillmont::Game {

/// What a cutscene asks of a figure beside moving its bones. A component on the figure's object or below it answers.
class IActor {
public:
    virtual ~IActor() = default;
    /// By name, as in dialogues; "idle" is at rest.
    virtual void ShowEmotion(const std::string& emotion) = 0;
};

} // namespace Quillmont::Game
