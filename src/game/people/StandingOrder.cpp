/*
 * Raises the order of its sorting group each late frame by how far the lowest direct child is
 * below this point.
 */
#include "game/people/StandingOrder.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(StandingOrder, Component) {}

void StandingOrder::OnAwake() {
    _group = Owner().Get<SortingGroup>();
    _ownOrder = _group->Order();
    WantFrames(false, true);
}

void StandingOrder::OnLateFrame() {
    constexpr float ORDERS_A_UNIT = 1000; // as the places are drawn
    float nearer = 0;
    // Children level with the point or above it leave this at 0; one that is 0.25 lower adds 250.
    for (const Transform* person : GetTransform().Children())
        nearer = std::max(nearer, GetTransform().Position().y - person->Position().y);
    _group->SetOrder(_ownOrder + static_cast<int>(std::lround(nearer * ORDERS_A_UNIT)));
}

} // namespace Quillmont::Game
