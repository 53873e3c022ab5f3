#pragma once
#include "game/ui/rewards/UIDrop.h"

namespace Quillmont::Game {

/// With short times: cards have little room.
std::vector<UIDrop::Data> DropsOnCards(const Drops& drops);

/// What a pack holds besides gems.
class BankItemStartLevelBoostsGroup final : public Platform::Component {
    COMPONENT(BankItemStartLevelBoostsGroup)
public:
    /// What finds no cell is not shown.
    void Load(const Drops& drops);

private:
    std::vector<Platform::Ref<UIDrop>> _boostItems;
};

} // namespace Quillmont::Game
