/*
 * Makes the hand and the arrows from templates, as children of the lessons' layer, and takes them
 * away again. The hand is a single object that is reused until it is hidden. Arrows are kept in a
 * list, and each fades by itself; `Covered` tells of both which places they take up.
 */
#include "game/tutorial/TutorialPointers.h"
#include "core/process/ParallelProcess.h"
#include "game/tutorial/TutorialLayer.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
#include <cmath>
#include <numbers>

namespace Quillmont::Game {

using namespace Platform;

// --- The hand

std::string TutorialHandTool::GetAnimationName(ActionType actionType, Match3Core::GridDir dir) {
    // Only a swipe has a direction in its name; the others ignore `dir`.
    switch (actionType) {
    case ActionType::Tap:
        return "tap";
    case ActionType::Swipe:
        return "swipe-" + dir.Text();
    case ActionType::DoubleTap:
        return "dtap";
    }
    return {};
}

void TutorialHandTool::ShowHand(Vec2 place, ActionType actionType, Match3Core::GridDir dir) {
    if (!_hand) _hand = Assets::Get<Template>("TutorialHand")->Instantiate<Animator>(&TutorialLayer::Get().Area());
    _hand->GetTransform().SetLocalPosition(place);
    _hand->Play(GetAnimationName(actionType, dir));
}

std::vector<Rect> TutorialHandTool::Covered() const {
    constexpr float REACH = 130; // with its gesture
    if (!_hand) return {};
    // The box is not centred, since the hand reaches down and to the right of its tip: for a tip
    // at (0, 0) it spans -130 to 260 across and -260 to 130 upwards.
    const Vec2 tip = _hand->GetTransform().LocalPosition().XY();
    return {{tip.x - REACH, tip.y - 2 * REACH, 3 * REACH, 3 * REACH}};
}

void TutorialHandTool::HideHand() {
    if (_hand) std::exchange(_hand, nullptr)->Owner().Destroy();
}

// --- Arrows

DECLARE_COMPONENT(TutorialArrow, Component) {
    type.Field("rotator", &TutorialArrow::_rotator)
        .Field("spacer", &TutorialArrow::_spacer)
        .Field("image", &TutorialArrow::_image);
}

void TutorialArrow::Setup(float angle, float distance) {
    _rotator->SetLocalAngles({0, 0, angle});
    _spacer->SetAnchoredPosition({distance, 0});
}

void TutorialArrow::Show(Base::Action<> onDone) {
    _image->SetColor(Color{}.WithAlpha(0));
    FadeTo("TutorialArrow::Show", 1, std::move(onDone));
}

void TutorialArrow::HideAndSelfDestroy(Base::Action<> onDone) {
    // The arrow may be destroyed by somebody else before the fade ends, hence the reference that
    // is checked; `onDone` is called in either case.
    FadeTo("TutorialArrow::HideAndSelfDestroy", 0, [self = Ref(this), onDone] {
        if (self) self->Owner().Destroy();
        onDone();
    });
}

void TutorialArrow::FadeTo(const char* info, float alpha, Base::Action<> onDone) {
    constexpr float FADE_DURATION = 0.333f;
    // An arrow may be told to hide while it still appears, and two fades would pull at the same
    // alpha.
    Tweens::KillTarget(*_image);
    Ui::Tracked(Tweens::Fade(*_image, alpha, FADE_DURATION), info, "Fade").OnComplete(std::move(onDone));
}

void TutorialArrowTool::AddArrow(Vec2 place, float angle, float distance, Base::Action<> onDone) {
    constexpr float LENGTH = 176, HALF_TURN = 180, TO_RADIANS = std::numbers::pi_v<float> / HALF_TURN;
    // At the edge of the screen it comes from the other side.
    const Vec2 way = {std::cos(angle * TO_RADIANS), std::sin(angle * TO_RADIANS)};
    // The far end of the arrow is tested, not only its tip. At x = 400 with angle 0 and distance
    // 50 it would end at 626; if the safe area ends at 540, the arrow is turned to 180 and stands
    // on the left.
    if (!TutorialLayer::Get().SafeRect().Contains(place + way * (distance + LENGTH))) angle += HALF_TURN;
    auto& arrow = Assets::Get<Template>("TutorialArrow")->Instantiate<TutorialArrow>(&TutorialLayer::Get().Area());
    arrow.GetTransform().SetLocalPosition(place);
    arrow.Setup(angle, distance);
    _arrows.emplace_back(arrow);
    arrow.Show(std::move(onDone));
}

std::vector<Rect> TutorialArrowTool::Covered() const {
    std::vector<Rect> rects;
    for (const auto& arrow : _arrows)
        if (arrow) {
            const Vec2 middle = TutorialLayer::Get().MiddleOf(arrow->Picture());
            // The width serves for both sides, so the result does not depend on how the arrow is
            // turned.
            const float half = arrow->Picture().Size().x / 2;
            rects.push_back({middle.x - half, middle.y - half, 2 * half, 2 * half});
        }
    return rects;
}

void TutorialArrowTool::RemoveAllArrows(Base::Action<> onDone) {
    auto process = std::make_shared<Core::ParallelProcess>();
    // The list is emptied at once, so `IsEmpty` is true while the arrows still fade, and one that
    // is added meanwhile is not removed with them.
    for (const auto& arrow : std::exchange(_arrows, {}))
        if (arrow)
            process->AddAsyncAction([arrow](Base::Action<> done) { arrow->HideAndSelfDestroy(std::move(done)); });
    process->Execute(std::move(onDone));
}

// Without a fade or a callback, so it also suits the destructor.
void TutorialArrowTool::ForceRemoveAllArrows() {
    for (const auto& arrow : std::exchange(_arrows, {}))
        if (arrow) arrow->Owner().Destroy();
}

} // namespace Quillmont::Game
