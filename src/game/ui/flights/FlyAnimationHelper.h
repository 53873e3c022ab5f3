#pragma once
#include "base/Callback.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

/// Lets a handful of coins or the like fly from one thing to another, which bounces as they arrive. They count nothing.
class FlyAnimationHelper final : public Platform::Component {
    COMPONENT(FlyAnimationHelper)
public:
    struct Flight {
        Platform::Transform& container; ///< what flies lies in it
        Platform::UiRect &start, &end;
        float time = 0.6f, delay = 0.1f; ///< of each, and between two
        bool useScale = false;           ///< as large as where it comes from, and then as where it goes
        bool linear = false;
        Platform::Ref<Platform::Transform> scaleTarget;
        Base::Action<> onDone;
    };
    Platform::Sequence AnimateFlyingMoney(const Flight& flight) { return AnimateFlyingObjects(flight, _soft); }
    Platform::Sequence AnimateFlyingCrystals(const Flight& flight) { return AnimateFlyingObjects(flight, _hard); }
    Platform::Sequence AnimateFlyingBpToken(const Flight& flight) { return AnimateFlyingObjects(flight, _bpToken); }
    Platform::Sequence AnimateFlyingHubCurrency(const Flight& flight) { return AnimateFlyingObjects(flight, _hub); }

private:
    struct Look {
        std::shared_ptr<Platform::Template> fly, trail, end;
        void Fields(Platform::RecordFields& f);
    };
    static constexpr int COUNT = 5;

    static Platform::Sequence AnimateFlyingObjects(const Flight& flight, const Look& look);
    static Platform::Sequence ShowObjectFly(const Flight& flight, const Look& look, int index);
    static void Pulse(Platform::Sequence& sequence, const Flight& flight);

    Look _soft, _hard, _bpToken, _hub;
};

} // namespace Quillmont::Game
