#include "ui/framework/IUiGame.h"
#include "core/audio/AudioController.h"
#include "core/util/TimeUtil.h"

namespace Quillmont::Ui {
namespace {

std::shared_ptr<const IUiGame>& Current() {
    static auto* current = new std::shared_ptr<const IUiGame>(std::make_shared<IUiGame>());
    return *current;
}

} // namespace

void IUiGame::PlaySound(Platform::Component& owner, const std::string& clip, float volume) const {
    Core::AudioController::PlayClip(owner, clip, volume);
}

std::int64_t IUiGame::Timestamp() const { return Core::TimeUtil::GetTimestamp(); }

const IUiGame& IUiGame::Get() { return *Current(); }

void IUiGame::Set(std::shared_ptr<const IUiGame> game) {
    Current() = game ? std::move(game) : std::make_shared<IUiGame>();
}

} // namespace Quillmont::Ui
