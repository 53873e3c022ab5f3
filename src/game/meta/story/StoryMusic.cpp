/*
 * Offers FadeAway as an operation by name, through which a cutscene stops the music.
 */
#include "game/meta/story/StoryMusic.h"
#include "game/shell/AppAudio.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(StoryMusic, Component) { type.Operation("FadeAway", &StoryMusic::FadeAway); }

void StoryMusic::FadeAway() { AppAudio::StopMusic(false); }

} // namespace Quillmont::Game
