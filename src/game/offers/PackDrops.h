#pragma once
#include "game/ui/rewards/UIDrop.h"

namespace Quillmont::Game {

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
