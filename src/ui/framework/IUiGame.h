#pragma once
#include "platform/scene/Component.h"
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace Quillmont::Ui {

/// What the user interface asks of the game. The application hands one over; this one stands in for a game without
/// library and settings.
class IUiGame {
public:
    virtual ~IUiGame() = default;

    /// In the player's language, by its place in the texts: "windows.quit.title". Empty when there is none. This one
    /// knows what may have to be said before there is a library, in English.
    virtual std::string Text(std::string_view place) const;
    /// On the owner's audio source, as the player's settings allow.
    virtual void PlaySound(Platform::Component& owner, const std::string& clip, float volume) const;
    /// Seconds since 1970 by the game's own clock.
    virtual std::int64_t Timestamp() const;

    static const IUiGame& Get();
    static void Set(std::shared_ptr<const IUiGame> game); ///< none: the stand-in again
};

} // namespace Quillmont::Ui
