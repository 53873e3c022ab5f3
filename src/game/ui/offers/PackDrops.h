#pragma once
#include "game/ui/rewards/UIDrop.h"

namespace Quillmont::Game {

/// With short times: cards have little room.
std::vector<UIDrop::Data> DropsOnCards(const Drops& drops);

/// What a pack holds besides gems.
class BankItemStartLevelBoostsGroup final : public Platform::Component {
    COMPONENT(BankItemStartLevelBoostsGroup)
public:
    /// What finds no cell is not shown. False when there is nothing.
    bool Load(const Drops& drops);

private:
    std::vector<Platform::Ref<UIDrop>> _boostItems;
};

/// All that a pack holds: money, something to wear or to put up, and what else there is in two rows.
class OfferDrops final : public Platform::Component {
    COMPONENT(OfferDrops)
public:
    /// What finds no place is not shown.
    void Load(const Drops& drops);

private:
    Platform::Ref<UIDrop> _currencyDrop;
    Platform::Ref<UIDrop> _skinDrop; ///< none where such things stand among the others
    std::vector<Platform::Ref<UIDrop>> _topSimpleDrops, _bottomSimpleDrops;
    Platform::Ref<Platform::SceneObject> _simpleDrops; ///< all of them; none where they keep their place
    Platform::Ref<Platform::SceneObject> _bottomSimpleDropsLayout;
};

} // namespace Quillmont::Game
