#pragma once
#include "platform/draw/SortingGroup.h"

namespace Quillmont::Game {

/// Draws whoever stands below it by where their feet are, as all things of a place: who passes in front of somebody is
/// seen in front. Further back than the point itself the order stays, since people sit down on things there.
class StandingOrder final : public Platform::Component {
    COMPONENT(StandingOrder)
private:
    void OnAwake() override;
    void OnLateFrame() override;

    Platform::Ref<Platform::SortingGroup> _group;
    int _ownOrder = 0;
};

} // namespace Quillmont::Game
