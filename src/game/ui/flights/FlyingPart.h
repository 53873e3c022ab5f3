#pragma once
#include "game/player/economy/Drops.h"
#include "game/player/economy/Price.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

/// How large the picture of something that flies is, in units of the canvas.
enum class PreviewType : std::int32_t {
    size67x67 = 0,
    size100x100 = 1,
    size150x150 = 2,
    size256x256 = 3,
    size350x350 = 4
};

/// A picture on its way between a place on the screen and a counter. However it ends, whoever waits for it hears that
/// it has landed, once.
class FlyingPart : public Platform::Component {
    COMPONENT(FlyingPart)
public:
    void SetOnLanded(Base::Action<> onLanded) { _onLanded = std::move(onLanded); }
    /// It is there now.
    void Land();

protected:
    FlyingPart() = default;
    void OnDestroyed() override { Land(); }
    void Fly(Platform::Sequence sequence);
    void SetPicture(std::shared_ptr<const Platform::Sprite> picture);
    void Resize(PreviewType size);

    Platform::Ref<Platform::Image> _image;

private:
    Platform::Sequence _sequence;
    Base::Action<> _onLanded;
};

/// Part of a reward.
class HudDrop final : public FlyingPart {
    COMPONENT(HudDrop)
public:
    static constexpr float ANIM_DURATION = 0.68f, ANIM_OVER_SCALE = 1.1f, ANIM_TARGET_SCALE = 0;

    static HudDrop& CreateHudDrop(const DropItem& item, Platform::Transform& parent, PreviewType previewType);
    /// To a place of its parent. It begins to move after `startDuration`, and is seen from then on unless
    /// `fadeImmidiate`.
    void AnimateFlightTo(Platform::Vec2 position, bool fadeImmidiate, float duration, float startDuration);

private:
    DropItem _item;
    Platform::Ref<Platform::CanvasGroup> _canvasGroup;
};

/// Part of a cost.
class HudPrice final : public FlyingPart {
    COMPONENT(HudPrice)
public:
    static constexpr float ANIM_DURATION = 0.8f, ANIM_OVER_SCALE = 1.1f, ANIM_TARGET_SCALE = 0.8f;

    static HudPrice& CreateHudPrice(const PriceItem& item, Platform::Transform& parent, PreviewType previewType);
    void AnimateFlightTo(Platform::Vec2 position, float duration, float delay);
};

/// An amount in parts of one size; the last one takes the rest. Without a size it is one part.
std::vector<int> GetParts(int countPerPart, int fullCount);

} // namespace Quillmont::Game
