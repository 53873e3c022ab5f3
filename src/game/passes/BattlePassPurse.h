#pragma once
#include "game/ui/flights/FlyingPart.h"
#include "game/ui/rewards/UIDrop.h"

namespace Quillmont::Game {

/// Single rewards fly into it, as many at a time as the player takes. It comes with the first one, tells how much there
/// is now, and goes when no more follow.
class BattlePassPurse final : public Platform::Component {
    COMPONENT(BattlePassPurse)
public:
    /// The player has it already; the counters follow when it lands. `from` is a place in the world.
    void Take(const DropItem& reward, Platform::Vec3 from);
    /// Whatever is on its way lands now.
    void Close();

protected:
    void OnDestroyed() override { Close(); }

private:
    void OnLanded(const DropItem& reward);
    void ShowAmount(const DropItem& reward);
    void Show();

    Platform::Ref<Platform::CanvasGroup> _plate;
    Platform::Ref<UIDrop> _content;
    std::vector<Platform::Ref<HudDrop>> _flying;
    Platform::Sequence _motion;
    int _landed = 0; ///< since it came
};

} // namespace Quillmont::Game
