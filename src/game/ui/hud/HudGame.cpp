/*
 * Holds the one IHudGame that the HUD asks; before one is set, or after null is set, the base
 * class gives its default answers.
 */
#include "game/ui/hud/IHudGame.h"

namespace Quillmont::Game {
namespace {

std::shared_ptr<const IHudGame>& Current() {
    static std::shared_ptr<const IHudGame> current = std::make_shared<IHudGame>();
    return current;
}

} // namespace

const IHudGame& IHudGame::Get() { return *Current(); }
void IHudGame::Set(std::shared_ptr<const IHudGame> game) {
    Current() = game ? std::move(game) : std::make_shared<IHudGame>();
}

} // namespace Quillmont::Game
