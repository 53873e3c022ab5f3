/*
 * Tells SDL where text is typed and when typing begins and ends, as long as its video part runs.
 */
#include "platform/device/Keyboard.h"
#include "platform/device/Screen.h"
#include <SDL2/SDL.h>

namespace Quillmont::Platform {

void Keyboard::Open(Rect place) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    // SDL counts y from the top: on a screen 1920 high, a place with its upper edge at 500 begins
    // at 1420.
    const SDL_Rect area{static_cast<int>(place.x), static_cast<int>(Screen::Size().y - place.YMax()),
                        static_cast<int>(place.width), static_cast<int>(place.height)};
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
}

void Keyboard::Close() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}

} // namespace Quillmont::Platform
