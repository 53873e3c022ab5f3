/*
 * Builds the shared movements as sequences from M3TweenManager and computes points for curved
 * flights. Simple moves go through Start, which inserts one tween and appends the callback; the
 * shadow, the conveyor step and the combo lay out several tweens by absolute times. Places are
 * worked out when a function is called, not when its tween begins, and callbacks that touch a
 * transform later hold it by Ref and test it first. The geometry helpers at the end keep no state.
 */
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/gfx/BoardLayers.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/LevelRoundView.h"
#include <numbers>

namespace Quillmont::Game::M3 {

namespace TweenM3Animations {

namespace {

// The callback is appended after the tween, so it runs at `atPosition` plus the tween's duration.
// An empty one is left out.
Sequence Start(Tween tween, Action<> onDone, const char* name, float atPosition = 0) {
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    sequence.Insert(atPosition, tween.SetDebugText(name));
    if (onDone) sequence.AppendCallback(std::move(onDone));
    return sequence;
}

// Cell positions are used for x and y only; the target keeps its own z, and with it its depth.
Vec3 AtDepthOf(const Transform& target, Vec3 place) { return {place.x, place.y, target.Position().z}; }

} // namespace

Sequence DoMoveTo(Transform& target, Vec3 position, float duration, Action<> onDone) {
    return Start(Tweens::Move(target, position, duration), std::move(onDone), "TweenM3Animations::DoMoveTo");
}

// Three phases share the duration. With 3 seconds the shadow parts until 0.999, stays apart until
// 2.001, and is back and faded out at 3.
Sequence DoShadow(Renderer& shadowImage, Transform& element, float duration) {
    constexpr float AWAY = 75 * BoardView::CELL_SIZE, ALPHA = 0.4f;
    const float third = duration * 0.333f;
    Transform& image = shadowImage.GetTransform();
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    // The parent follows the element while the image moves locally below it, so the two movements
    // add up without disturbing each other.
    sequence.OnUpdate([parent = Ref<Transform>(image.Parent()), element = Ref<Transform>(element)] {
        if (parent && element) parent->SetPosition(element->Position());
    });
    const auto add = [&](float at, Tween tween, const char* name) {
        sequence.Insert(at, tween.SetEase(EEase::InSine).SetDebugText(name));
    };
    add(0, Tweens::MoveLocal(image, {AWAY, -AWAY}, third), "TweenM3Animations::DoShadow");
    add(0, Tweens::Fade(shadowImage, ALPHA, third), "TweenM3Animations::DoShadow(3)");
    add(duration - third, Tweens::MoveLocal(image, {}, third), "TweenM3Animation::DoShadow(2)");
    add(duration - third, Tweens::Fade(shadowImage, 0, third), "TweenM3Animations::DoShadow(4)");
    return sequence;
}

Sequence DoTweenMoveToCell(Transform& target, GridCell targetPos, float duration, Action<> onDone, float deltaRow,
                           float deltaCol) {
    // A share of 0.5 is the middle of the cell. A `deltaCol` of 0.5 makes it 1, the border to the
    // next column.
    const Vec3 place = BoardView::GetLocalPosition(targetPos, 0.5f + deltaRow, 0.5f + deltaCol);
    return Start(Tweens::Move(target, AtDepthOf(target, place), duration), std::move(onDone),
                 "TweenM3Animations::DoTweenMoveToCell");
}

// The first half of the time belongs to the old cell, the second to the new one. A half whose cell
// is hidden has no slide: the element waits in the old cell, or is put straight into the centre of
// the new one.
Sequence DoTweenElementBetweenConveyorEdges(Transform& target, GridCell currentPos, GridCell targetPos, GridDir fromDir,
                                            GridDir toDir, float duration, Action<> onDone) {
    const float half = duration * 0.5f;
    const LevelRoundView& round = LevelRoundView::Get();
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    const auto halfCell = [](GridCell pos, GridDir dir, float share) {
        return BoardView::GetCellCenter(pos) + BoardView::GetVectorFromDir(dir) * (BoardView::CELL_SIZE * share);
    };
    const auto place = [target = Ref<Transform>(target)](Vec3 at) {
        return [target, at] {
            if (target) target->SetPosition(at);
        };
    };
    if (round.IsPosUnhidden(currentPos)) {
        const Vec3 edge = AtDepthOf(target, halfCell(currentPos, fromDir, 0.5f));
        sequence.Insert(0, Tweens::Move(target, edge, half).SetDebugText("TweenM3Animations::DoTweenMoveToCell"));
    }
    if (round.IsPosUnhidden(targetPos)) {
        // The share is negative because the element comes in on the side opposite to `toDir`. The
        // jump has to come at the same moment as the slide that starts from there.
        sequence.InsertCallback(half, place(halfCell(targetPos, toDir, -0.5f)));
        sequence.Insert(half, Tweens::Move(target, BoardView::GetCellCenter(targetPos), half)
                                  .SetDebugText("TweenM3Animations::DoTweenMoveToCell"));
    } else sequence.InsertCallback(half, place(BoardView::GetCellCenter(targetPos)));
    // Inserted at the full duration rather than appended: with a hidden target nothing else lies
    // beyond `half`, and an appended callback would come that much too early.
    if (onDone) sequence.InsertCallback(duration, std::move(onDone));
    return sequence;
}

Sequence DoTweenMoveToHalfCellDistance(Transform& target, GridCell targetPos, float duration, float atPosition,
                                       Action<> onDone) {
    // Read now, so with a later `atPosition` the middle still refers to where the target stands at
    // the call. From x = 2 to a centre at x = 3 it goes to 2.5.
    const Vec3 start = target.Position();
    const Vec3 middle = Lerp(start, AtDepthOf(target, BoardView::GetCellCenter(targetPos)), 0.5f);
    return Start(Tweens::Move(target, middle, duration), std::move(onDone),
                 "TweenM3Animations::DoTweenMoveToHalfCellDistance", atPosition);
}

Vec2 Rotate(Vec2 v, float angle) {
    const float radians = angle * std::numbers::pi_v<float> / 180, sin = std::sin(radians), cos = std::cos(radians);
    return {v.x * cos - v.y * sin, v.x * sin + v.y * cos};
}

// Both tiles reach opposite sides of `toTile`'s place at 0.54, each 0.7 cells away from it, and
// meet there again at 0.81. Meanwhile `fromTile` shrinks and then grows, while `toTile` grows and
// then shrinks.
void DoCombo(Transform& fromTile, Transform& toTile, GridDir direction, Action<> onDone) {
    const Vec3 place = toTile.Position();
    const Vec3 offset = BoardView::GetVectorFromDir(direction) * (BoardView::CELL_SIZE * 0.7f);
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    const auto add = [&](float at, Tween tween, const char* name) { sequence.Insert(at, tween.SetDebugText(name)); };
    // The layer is captured by reference and must outlive the sequence; the tile may be gone by
    // then.
    const auto toLayer = [](Transform& tile, Transform& layer) {
        return [tile = Ref<Transform>(tile), &layer] {
            if (tile) tile->SetParent(&layer);
        };
    };
    add(0, Tweens::Move(fromTile, place + offset, 0.54f), "TweenM3Animations::DoCombo");
    add(0, Tweens::Scale(fromTile, {0.7f, 0.7f, 0}, 0.27f).OnComplete(toLayer(fromTile, Layers().highFig)),
        "TweenM3Animations::DoCombo(5)");
    add(0.12f,
        Tweens::Move(toTile, place - offset, 0.42f).SetEase(EEase::Linear).OnComplete(toLayer(toTile, Layers().fig1)),
        "TweenM3Animations::DoCombo(2)");
    add(0.27f, Tweens::Scale(fromTile, {1.3f, 1.3f, 0}, 0.54f), "TweenM3Animations::DoCombo(6)");
    add(0.27f, Tweens::Scale(toTile, {1.3f, 1.3f, 0}, 0.27f), "TweenM3Animations::DoCombo(7)");
    add(0.54f, Tweens::Move(fromTile, place, 0.27f).SetEase(EEase::Linear), "TweenM3Animations::DoCombo(3)");
    add(0.54f, Tweens::Move(toTile, place, 0.27f), "TweenM3Animations::DoCombo(4)");
    add(0.54f, Tweens::Scale(toTile, {0.7f, 0.7f, 0}, 0.27f), "TweenM3Animations::DoCombo(8)");
    // The scales end at 1.3 and 0.7, so both are set back before `onDone` sees the tiles.
    sequence.OnComplete([from = Ref<Transform>(fromTile), to = Ref<Transform>(toTile), onDone = std::move(onDone)] {
        if (from) from->SetLocalScale({1, 1, 1});
        if (to) to->SetLocalScale({1, 1, 1});
        onDone();
    });
}

} // namespace TweenM3Animations

namespace AnimationCalculateHelper {

// The distance isn't limited to the segment. From (0, 0) towards (3, 4), 10 gives (6, 8), and (-6,
// -8) when `belongsSegment` is false.
Vec3 CalculatePointOnLine(Vec3 p0, Vec3 p1, float distance, bool belongsSegment) {
    const Vec2 way = p1.XY() - p0.XY();
    const float length = way.Length(), sign = belongsSegment ? 1.0f : -1.0f;
    // Without a way to go by, it goes down.
    const Vec2 step = length > 0 ? way * (sign * distance / length) : Vec2{0, -distance};
    return p0 + Vec3(step);
}

Vec3 GetBezierSupportPoint(Vec3 p0, Vec3 p1, Vec3 pSupporting) {
    const Vec2 way = p1.XY() - p0.XY();
    const float length = way.Length();
    // Two points above each other have no right side, and the division below would be by zero.
    if (length == 0) return pSupporting;
    const Vec2 right = Vec2{way.y, -way.x} / length;
    // The bend grows with the flight: from (0, 0) to (0, 10), a supporting point at (0, 5) moves
    // to (4, 5).
    return pSupporting + Vec3(right * (0.4f * (p1 - p0).Length()));
}

// Quadratic curve that starts at `p0` and ends at `p2`; `p1` only pulls it. At t = 0.5 the weights
// are 0.25, 0.5 and 0.25.
Vec3 CalculateBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2) {
    const float u = 1 - t;
    return p0 * (u * u) + p1 * (2 * u * t) + p2 * (t * t);
}

} // namespace AnimationCalculateHelper

} // namespace Quillmont::Game::M3
