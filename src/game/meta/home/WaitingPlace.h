#pragma once
#include "platform/scene/Component.h"

namespace Quillmont::Game {

/// Lies on the point of a person who stands somewhere else until a quest is complete.
class WaitingPlace final : public Platform::Component {
    COMPONENT(WaitingPlace)
public:
    bool IsTaken() const;
    Platform::Vec3 At() const { return {_at.x, _at.y, 0}; } ///< from that point

private:
    int _untilQuest = 0;
    Platform::Vec2 _at;
};

} // namespace Quillmont::Game
