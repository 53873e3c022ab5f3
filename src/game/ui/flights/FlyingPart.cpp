/*
 * Makes the pictures that fly to and from the counters, moves them and reports their landing.
 * Fly() hands the sequence to the base class, whose Land() runs when it completes, when the part
 * is landed early or when it is destroyed. The first of these takes the callback out, so the later
 * ones do not report again.
 */
#include "game/ui/flights/FlyingPart.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(FlyingPart, Component) { type.Field("image", &FlyingPart::_image); }
DECLARE_COMPONENT(HudDrop, FlyingPart) { type.Field("canvasGroup", &HudDrop::_canvasGroup); }
DECLARE_COMPONENT(HudPrice, FlyingPart) {}

// GetParts(3, 10) gives 3, 3, 3, 1. A size of 0 or less, or one not below the amount, gives a
// single part, even for an amount of 0.
std::vector<int> GetParts(int countPerPart, int fullCount) {
    if (countPerPart <= 0 || countPerPart >= fullCount) return {fullCount};
    std::vector<int> parts;
    for (int left = fullCount; left > 0; left -= countPerPart) parts.push_back(std::min(left, countPerPart));
    return parts;
}

void FlyingPart::Land() {
    _sequence.Kill();
    // The field is emptied before the call, since the callback may destroy the part and so come
    // back here. It runs from the temporary, so what it captured outlives the part.
    std::exchange(_onLanded, nullptr)();
}

void FlyingPart::Fly(Sequence sequence) {
    _sequence = sequence;
    _sequence.OnComplete(Bind(this, &FlyingPart::Land));
}

void FlyingPart::SetPicture(std::shared_ptr<const Sprite> picture) {
    if (_image) _image->SetSprite(std::move(picture));
}

void FlyingPart::Resize(PreviewType size) {
    // Indexed by the value of PreviewType, so both must keep the same order and length.
    constexpr float SIZES[] = {67, 100, 150, 256, 350};
    const float side = SIZES[static_cast<int>(size)];
    _image->Owner().GetRect().SetSize({side, side});
}

HudDrop& HudDrop::CreateHudDrop(const DropItem& item, Transform& parent, PreviewType previewType) {
    auto& drop = Assets::Get<Template>("HudDropItem")->Instantiate<HudDrop>(&parent);
    drop._item = item;
    drop.Resize(previewType);
    LoadDropPicture(item, Bind(&drop, [&drop](std::shared_ptr<const Sprite> picture) { drop.SetPicture(picture); }));
    return drop;
}

void HudDrop::AnimateFlightTo(Vec2 position, bool fadeImmidiate, float duration, float startDuration) {
    constexpr DebugInfo INFO = "HudDrop::AnimateFlightTo";
    // With a duration of 0.68 and no delay a quarter is 0.17 s: the drop leaves at 0.17, arrives
    // at 0.68, shrinks its picture from 0.34 to 1.02 and is scaled away by 1.19. Only then does it
    // land, about half a second after reaching its target.
    const float quarter = duration / 4, start = quarter + startDuration, fade = fadeImmidiate ? 0 : start;
    const Vec2 sizeAtTarget = _item.type == DropItem::BOOST_DROP ? Vec2{} : Vec2{104, 106};
    UiRect& rect = Owner().GetRect();
    _canvasGroup->alpha = fadeImmidiate ? 1 : 0;
    Sequence flight = Sequence::Create();
    flight.Insert(fade, DOFadeDbg(*_canvasGroup, INFO, 1, fadeImmidiate ? 0 : quarter));
    flight.Insert(start, DOScaleDbg(rect, INFO, ANIM_OVER_SCALE, quarter).SetEase(EEase::InBack));
    flight.Insert(start, DOLocalMoveXDbg(rect, INFO, position.x, 3 * quarter).SetEase(EEase::InSine));
    flight.Insert(start, DOLocalMoveYDbg(rect, INFO, position.y, 3 * quarter).SetEase(EEase::InBack));
    flight.Insert(duration / 2 + startDuration,
                  DOSizeDeltaDbg(_image->Owner().GetRect(), INFO, sizeAtTarget, duration));
    flight.Insert(1.5f * duration + startDuration,
                  DOScaleDbg(rect, INFO, ANIM_TARGET_SCALE, quarter).SetEase(EEase::InBack));
    Fly(flight);
}

HudPrice& HudPrice::CreateHudPrice(const PriceItem& item, Transform& parent, PreviewType previewType) {
    SceneObject& object = SceneObject::Create("HudPrice", &parent, SceneObject::EKind::Ui);
    Image& image = object.Add<Image>();
    image.SetCatchesTouches(false);
    auto& price = object.Add<HudPrice>();
    price._image = image;
    price.SetPicture(MainPicture(item.Picture()));
    // The two larger sizes leave the picture at its native size.
    if (previewType <= PreviewType::size150x150) price.Resize(previewType);
    else image.SetNativeSize();
    return price;
}

void HudPrice::AnimateFlightTo(Vec2 position, float duration, float delay) {
    constexpr DebugInfo INFO = "HudPrice::AnimateFlightTo";
    // It grows for the first quarter and travels for the other three: with 0.8 s, 0.2 and then
    // 0.6. The delay shifts the whole sequence, so the part waits at its start.
    const float quarter = duration / 4;
    Sequence flight = Sequence::Create();
    flight.Insert(0, DOScaleDbg(GetTransform(), INFO, ANIM_OVER_SCALE, quarter).SetEase(EEase::InBack));
    flight.Insert(quarter, DOScaleDbg(GetTransform(), INFO, ANIM_TARGET_SCALE, 3 * quarter));
    flight.Insert(quarter, DOLocalMoveXDbg(GetTransform(), INFO, position.x, 3 * quarter).SetEase(EEase::InSine));
    flight.Insert(quarter, DOLocalMoveYDbg(GetTransform(), INFO, position.y, 3 * quarter).SetEase(EEase::InBack));
    flight.SetDelay(delay);
    Fly(flight);
}

} // namespace Quillmont::Game
