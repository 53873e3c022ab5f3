#pragma once
#include "game/ui/rewards/RewardOverlay.h"

namespace Quillmont::Game {

/// What was found in the cases. Whoever has come to the top sees the big prize by itself, large, above the rest. It
/// lies on the overlay of all rewards, and rearranges it as long as that one is on the screen.
class MysteryCaseRewardOverlay final : public Platform::Component {
    COMPONENT(MysteryCaseRewardOverlay)
public:
    /// The player has it already. `grandPrize` is a part of its hard money. `onDone` is called once, when everything
    /// has flown away.
    static void Show(const Drops& drops, int grandPrize, Base::Action<> onDone);

private:
    void SetApart(const UIDrop::Data& prize);
    void FillRows();
    void Restore();

    Platform::Ref<Platform::Transform> _drops, _room, _roomBeside;
    Platform::Ref<UIDrop> _prize;
};

} // namespace Quillmont::Game
