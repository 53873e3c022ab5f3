/*
 * Finds, adds and removes boosts in the window's list by id, so Choose never adds a second entry
 * for the same id.
 */
#include "game/ui/level/IStartLevelWindow.h"
#include "game/player/library/EconomyLibraries.h"

namespace Quillmont::Game {
namespace {

auto Find(auto& boosts, int boostId) {
    return std::ranges::find_if(boosts, [=](const StartLevelBoostInfo& info) { return info.boost->id == boostId; });
}

} // namespace

bool IStartLevelWindow::IsChosen(int boostId) const { return Find(ChosenBoosts, boostId) != ChosenBoosts.end(); }

// A boost already in the list keeps its first `isFree`; changing it takes an Unchoose before.
void IStartLevelWindow::Choose(const BoostLibItem& boost, bool isFree) {
    if (!IsChosen(boost.id)) ChosenBoosts.push_back({&boost, isFree});
}

void IStartLevelWindow::Unchoose(int boostId) {
    if (const auto found = Find(ChosenBoosts, boostId); found != ChosenBoosts.end()) ChosenBoosts.erase(found);
}

} // namespace Quillmont::Game
