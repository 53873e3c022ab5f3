/*
 * Passes the game's requests on to the system through SDL, and leaves the system alone while there
 * is no window. Calls go through the shared object that Get returns; Set puts another in its
 * place, whose overrides then answer. Requests for a rating, an installed app or an advertising
 * identifier don't reach the system here: the first is only logged, the others get a fixed answer.
 */
#include "platform/device/Outside.h"
#include "base/Log.h"
#include "platform/loop/Loop.h"
#include <SDL2/SDL.h>
#include <algorithm>

namespace Quillmont::Platform {
namespace {

std::unique_ptr<Outside>& Current() {
    static std::unique_ptr<Outside> current = std::make_unique<Outside>();
    return current;
}

bool HasWindow() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

// Compared as written and with the colon, so "http:" doesn't match an address that begins with
// "https:".
constexpr std::string_view SCHEMES[] = {"https:", "http:", "mailto:", "market:", "fb:"};

} // namespace

Outside& Outside::Get() { return *Current(); }
void Outside::Set(std::unique_ptr<Outside> other) {
    Current() = other ? std::move(other) : std::make_unique<Outside>();
}

/// Addresses may hold whom a letter is for, so the log tells only their kind.
void Outside::OpenUrl(const std::string& address) {
    const auto scheme = std::ranges::find_if(SCHEMES, [&](std::string_view each) { return address.starts_with(each); });
    // Any other kind ends here, before SDL gets to see it.
    if (scheme == std::end(SCHEMES)) return Base::Log::Warning("an address that is not opened");
    Base::Log::Info("opens an address, " + std::string(*scheme));
    if (HasWindow() && SDL_OpenURL(address.c_str()) != 0)
        Base::Log::Warning(std::string("it could not be opened: ") + SDL_GetError());
}

void Outside::PushToClipboard(const std::string& text) {
    if (HasWindow()) SDL_SetClipboardText(text.c_str());
}

void Outside::ShowAlert(const std::string& title, const std::string& message, const std::string& okBtnText,
                        Base::Action<> onOkBtnClick) {
    Base::Log::Warning(title + ": " + message);
    if (HasWindow()) {
        // The button and the box only point to the caller's texts, which live on until the box is
        // closed.
        const SDL_MessageBoxButtonData button{SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 0, okBtnText.c_str()};
        const SDL_MessageBoxData box{
            SDL_MESSAGEBOX_WARNING, nullptr, title.c_str(), message.c_str(), 1, &button, nullptr};
        // SDL writes the number of the button here; with a single button there is nothing to tell
        // apart.
        int pressed = 0;
        SDL_ShowMessageBox(&box, &pressed);
    }
    // Reached with or without a window, and also when the box could not be shown, so the caller's
    // next step doesn't depend on it.
    Loop::Post(onOkBtnClick);
}

void Outside::RequestReview() { Base::Log::Info("the shop would ask for a rating"); }
bool Outside::IsAppInstalled(const std::string&) const { return false; }
std::string Outside::RequestAdvertisingIdentifier() const { return {}; }

} // namespace Quillmont::Platform
