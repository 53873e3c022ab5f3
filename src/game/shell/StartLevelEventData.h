#pragma once
#include "game/player/library/LevelLibraries.h"
#include "platform/scene/Ref.h"
#include "ui/framework/windows/Window.h"

namespace Quillmont::Match3 {
class Replay;
}

namespace Quillmont::Game {

/// What the player has chosen when a level begins.
struct StartLevelEventData {
    const LevelLibItem* level = nullptr;
    std::vector<int> startBoosts = {}; ///< by their ids
    bool debugMode = false;            ///< nothing about it counts
    std::shared_ptr<const Match3::Replay> replay = nullptr;
    Platform::Ref<Ui::Window> startLevelWindow = nullptr; ///< that closes when the level begins
    int lastGotBoostAfterAdv = 0;                         ///< won by an ad for this level
    std::vector<int> infiniteStartBoostIds = {};          ///< cost nothing
    int winStreakLevel = 0;
};

/// Takes what the player has chosen from what he has. It is gone when the level begins, however that ends.
void UseStartBoosts(const StartLevelEventData& event);

} // namespace Quillmont::Game
