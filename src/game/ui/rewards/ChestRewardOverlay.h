#pragma once
#include "game/ui/rewards/RewardOverlay.h"

namespace Quillmont::Game {

/// Shows a reward that lies in a chest: the chest comes from where it stood, hops until it is tapped, and bursts. It
/// takes the place of the gift box as long as its reward is on the screen.
class BattlePassChestRewardOverlay final : public Platform::Component {
    COMPONENT(BattlePassChestRewardOverlay)
public:
    enum class EChest { Free, Gold, Big };
    /// `chest` is its picture on the screen. `onDone` is called once, when everything has flown away.
    static void Show(const Drops& drops, Base::Action<> onDone, Reward::DropManagement dropManagement,
                     Platform::Ref<Platform::UiRect> chest, EChest kind);

private:
    struct Piece {
        std::shared_ptr<const Platform::Sprite> sprite;
        Platform::Vec2 position, size;
        void Fields(Platform::RecordFields& f);
    };
    struct Look {
        Piece inside, box, lid;
        float bottom = 0;
        void Fields(Platform::RecordFields& f);
    };
    void PutOn(const Look& look);
    const Look& LookOf(EChest kind) const;

    Look _gift, _free, _gold, _big;
    Platform::Ref<Platform::UiRect> _body;
    Platform::Ref<Platform::Image> _inside, _box, _lid;
};

} // namespace Quillmont::Game
