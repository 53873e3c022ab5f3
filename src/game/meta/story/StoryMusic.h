#pragma once
#include "platform/scene/Component.h"

namespace Quillmont::Game {

/// Lets a cutscene end the music, for something that wants to be heard alone. What follows the scene brings its own.
class StoryMusic final : public Platform::Component {
    COMPONENT(StoryMusic)
public:
    void FadeAway();
};

} // namespace Quillmont::Game
