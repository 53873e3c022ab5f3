#include "game/player/quests/IQuestGame.h"
#include "game/player/economy/Drops.h"

namespace Quillmont::Game {
namespace {

std::shared_ptr<const IQuestGame>& Current() {
    static std::shared_ptr<const IQuestGame> current = std::make_shared<IQuestGame>();
    return current;
}

} // namespace

void IQuestGame::ShowReward(const Drops& drops, const std::string&, Base::Action<> onDone) const {
    drops.ApplyFakeDrops();
    onDone();
}

const IQuestGame& IQuestGame::Get() { return *Current(); }
void IQuestGame::Set(std::shared_ptr<const IQuestGame> game) {
    Current() = game ? std::move(game) : std::make_shared<IQuestGame>();
}

} // namespace Quillmont::Game
