/*
 * Shows tweens on cards, each running without end. Most helpers build a finite tween and pass it
 * to Repeat, which puts a pause after it and loops the pair; paths and plain loops carry endless
 * loops of their own instead. AddSequence goes furthest, with one sequence of several overlapping
 * tweens for each tile. Positions are local to the card, and the paths and the jumping frog begin
 * at START.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/TrailRenderer.h"
#include "platform/tween/Tween.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr Vec2 START{-190, -50};

/// Its points, and somebody who follows it and leaves a trail.
void AddPath(UiRect& card, EPathKind kind, std::span<const Vec3> points, const char* picture) {
    // The points of a cubic curve come in threes, an end point followed by two that only pull the
    // curve. A step of 3 therefore puts dots on end points alone: bow has three points and gets
    // one dot, at {190, -50}.
    const std::size_t step = kind == EPathKind::CubicBezier ? 3 : 1;
    for (std::size_t i = 0; i < points.size(); i += step)
        AddPicture(card, "fx-dot", points[i].XY(), 0.6f).SetColor(ParseHtmlColor("#fff3dc"));
    Transform& flyer = AddActor(card, picture, START, 0.5f);
    auto& trail = flyer.Owner().Add<TrailRenderer>();
    trail.SetWidth(16, 4);
    trail.SetLifetime(1.2f);
    Gradient faint;
    faint.alphas = {{0, 0.5f}, {1, 0}};
    trail.SetColors(faint);
    PathOptions options;
    options.kind = kind;
    // The points are in the space of the card, like the dots, so the flyer meets them wherever the
    // card lies.
    options.local = true;
    options.lookAhead = 0.01f;
    Tweens::Path(flyer, points, 2.5f, options).SetEase(EEase::InOutSine).SetLoops(-1, ELoopKind::BackAndForth);
}

/// Starts it again each time it has ended.
void Repeat(Transform& card, Tween tween) {
    Sequence sequence = Sequence::Create();
    sequence.Append(tween);
    sequence.AppendInterval(0.6f).SetLoops(-1).SetTarget(card);
}

void AddJumps(UiRect& card) {
    // The jump moves this empty parent, and the picture rides along as its child.
    UiRect& frog = SceneObject::Create("Frog", &card).GetRect();
    frog.SetAnchoredPosition(START);
    AddPicture(frog, "simpleTile-green", {}, 0.7f);
    Repeat(card, Tweens::JumpAnchored(frog, {190, -50}, 120, 3, 1.6f));
}

void AddPunches(UiRect& card) {
    Repeat(card, Tweens::PunchScale(AddActor(card, "simpleTile-red", {-110, 0}), {0.4f, 0.4f, 0}, 0.8f));
    Repeat(card, Tweens::PunchPosition(AddActor(card, "simpleTile-blue", {110, 0}), {0, 60, 0}, 0.8f, 6, 0.5f));
}

void AddTurns(UiRect& card) {
    Sequence turn = Sequence::Create();
    Transform& wheel = AddActor(card, "simpleTile-yellow", {-110, 0});
    // A full turn ends at the angle where it began, so it is given as a relative rotation; as a
    // plain target, -360 would be the same as no turn.
    turn.Append(Tweens::RotateLocal(wheel, {0, 0, -360}, 1, true).SetRelative().SetEase(EEase::InOutCubic));
    turn.Append(Tweens::RotateLocal(wheel, {0, 0, 90}, 0.4f).SetEase(EEase::OutBack));
    Repeat(card, turn);
    Repeat(card,
           Tweens::ScaleX(AddActor(card, "simpleTile-purple", {110, 0}), -1, 1).SetLoops(2, ELoopKind::BackAndForth));
}

void AddColors(UiRect& card) {
    SpriteRenderer& tinted = AddPicture(card, "icon-star", {-110, 0});
    // Two loops there and back end at the first colour, so the pause shows the star untinted. One
    // round takes 0.7 + 0.7 + 0.6 = 2 seconds.
    Repeat(card, Tweens::Tint(tinted, ParseHtmlColor("#ee5a52"), 0.7f).SetLoops(2, ELoopKind::BackAndForth));
    Repeat(card, Tweens::Fade(AddPicture(card, "icon-star", {110, 0}), 0, 0.7f).SetLoops(2, ELoopKind::BackAndForth));
}

void AddLoops(UiRect& card) {
    float y = 70;
    // Takes y by reference and lowers it after each runner, which gives rows at 70, 0 and -70.
    const auto add = [&](const char* picture) -> Transform& {
        Transform& runner = AddActor(card, picture, {-180, y}, 0.5f);
        y -= 70;
        return runner;
    };
    Tweens::MoveLocalX(add("simpleTile-red"), 180, 1).SetLoops(-1);
    Tweens::MoveLocalX(add("simpleTile-green"), 180, 1).SetLoops(-1, ELoopKind::BackAndForth);
    Tweens::MoveLocalX(add("simpleTile-blue"), 180, 1).SetLoops(-1).SetDelay(0.5f);
}

void AddSequence(UiRect& card) {
    for (int i = 0; i < 5; ++i) {
        Transform& tile =
            AddActor(card, i % 2 ? "simpleTile-blue" : "simpleTile-red", {static_cast<float>(i) * 92 - 184, 0}, 0);
        Sequence pop = Sequence::Create();
        // Each tile starts 0.08 seconds after the one before. The last begins at 0.32 and has
        // finished its hop at 0.82, well before the common exit at 1.6.
        const float at = static_cast<float>(i) * 0.08f;
        pop.Insert(at, Tweens::Scale(tile, {0.75f, 0.75f, 1}, 0.4f).SetEase(EEase::OutBack));
        pop.Insert(at, Tweens::MoveLocalY(tile, 50, 0.25f).SetLoops(2, ELoopKind::BackAndForth));
        // The exit is at the same time for all tiles, so each sequence lasts 1.9 seconds, or 2.5
        // with the pause of Repeat. That equal length keeps the five separate loops in step; an
        // exit that depended on i would let them drift apart.
        pop.Insert(1.6f, Tweens::Fade(tile.Owner().Add<CanvasGroup>(), 0, 0.3f));
        pop.Insert(1.6f, Tweens::Scale(tile, {1.3f, 1.3f, 1}, 0.3f));
        Repeat(card, pop);
    }
}

} // namespace

/// Ways through space: paths, jumps, punches, turns, and what several of them make together.
void TweensPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {520, 300});
    const Vec3 corners[] = {{-70, 60}, {30, -50}, {110, 60}, {190, -50}};
    // The end point comes first, then the two points that pull; the curve begins where the flyer
    // stands, at START.
    const Vec3 bow[] = {{190, -50}, {-120, 130}, {120, 130}};
    AddPath(cards.Add("Straight from point to point"), EPathKind::Linear, corners, "simpleTile-yellow");
    AddPath(cards.Add("A curve through all points"), EPathKind::CatmullRom, corners, "simpleTile-green");
    AddPath(cards.Add("A curve pulled by two points"), EPathKind::CubicBezier, bow, "simpleTile-blue");
    AddJumps(cards.Add("Jumps"));
    AddPunches(cards.Add("Punches"));
    AddTurns(cards.Add("Turns, and a flip"));
    AddColors(cards.Add("Tint and fade"));
    AddLoops(cards.Add("Again, there and back, with a delay"));
    AddSequence(cards.Add("Many in one sequence"));
}

} // namespace Quillmont::App
