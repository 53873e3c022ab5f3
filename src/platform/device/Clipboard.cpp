/*
 * Reads the clipboard through SDL while its video part runs, and frees the copy that SDL hands
 * out.
 */
#include "platform/device/Clipboard.h"
#include <SDL2/SDL.h>
#include <memory>

namespace Quillmont::Platform {

std::string Clipboard::Text() {
    if (SDL_WasInit(SDL_INIT_VIDEO) == 0) return {};
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : std::string();
}

} // namespace Quillmont::Platform
