/*
 * Holds the one game object that the user interface asks for texts, sounds and the time. Until Set
 * brings another, a plain IUiGame serves with the few texts built in here.
 */
#include "ui/framework/IUiGame.h"
#include "core/audio/AudioController.h"
#include "core/util/TimeUtil.h"

namespace Quillmont::Ui {
namespace {

std::shared_ptr<const IUiGame>& Current() {
    // Made at the first use and never destroyed, so it can still be asked while other statics are
    // being torn down.
    static auto* current = new std::shared_ptr<const IUiGame>(std::make_shared<IUiGame>());
    return *current;
}

constexpr std::pair<std::string_view, std::string_view> BUILT_IN_TEXTS[] = {
    {"windows.internetAlert.title", "No connection"},
    {"windows.internetAlert.subtitle", "Check it and try again."},
    {"windows.internetAlert.downloadBtn", "Try again"},
    {"windows.quit.title", "Leave?"},
    {"windows.quit.description", "The house stays as it is."},
    {"windows.quit.cancel", "Stay"},
    {"windows.quit.confirm", "Leave"},
    {"windows.sessionErrorWindow.title", "Played elsewhere"},
    {"windows.sessionErrorWindow.description", "The game is open on another device. Start it again here."},
    {"windows.sessionErrorWindow.okBtn", "Start again"},
};

} // namespace

std::string IUiGame::Text(std::string_view place) const {
    for (const auto& [known, text] : BUILT_IN_TEXTS)
        if (known == place) return std::string(text);
    // An unknown place gives an empty text, not an error.
    return {};
}

void IUiGame::PlaySound(Platform::Component& owner, const std::string& clip, float volume) const {
    Core::AudioController::PlayClip(owner, clip, volume);
}

std::int64_t IUiGame::Timestamp() const { return Core::TimeUtil::GetTimestamp(); }

const IUiGame& IUiGame::Get() { return *Current(); }

void IUiGame::Set(std::shared_ptr<const IUiGame> game) {
    // Null brings the plain one back, so Get has something to refer to. A reference taken from Get
    // earlier may end here with its object.
    Current() = game ? std::move(game) : std::make_shared<IUiGame>();
}

} // namespace Quillmont::Ui
