/*
 * Places and turns a pooled animation, then plays it once and has it released afterwards.
 */
#include "game/match3/views/boosts/BoostTileView.h"

namespace Quillmont::Game::M3 {

void ShowBurst(M3GfxAnimation& burst, Vec3 place, float delay, float angle) {
    burst.Display().SetLocalPosition(place);
    burst.Display().SetLocalAngles({0, 0, angle});
    burst.PlayOnceAndRelease(delay);
}

} // namespace Quillmont::Game::M3
