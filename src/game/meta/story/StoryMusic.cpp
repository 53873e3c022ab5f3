#include "game/meta/story/StoryMusic.h"
#include "core/audio/AudioController.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(StoryMusic, Component) { type.Operation("FadeAway", &StoryMusic::FadeAway); }

void StoryMusic::FadeAway() { Core::AudioController::StopMusic(false); }

} // namespace Quillmont::Game
