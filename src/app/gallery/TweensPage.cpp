#include "app/gallery/Exhibits.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

Transform& AddRow(const GalleryStage& stage, const char* name, float y) {
    SceneObject& object = SceneObject::Create(name, &stage.canvas);
    object.GetTransform().SetLocalPosition({0, y});
    AddCaption(object.GetTransform(), name, {0, -135});
    return object.GetTransform();
}

void AddPath(Transform& row, EPathKind kind, std::span<const Vec3> points, const char* picture, Vec2 start) {
    const std::size_t step = kind == EPathKind::CubicBezier ? 3 : 1;
    for (std::size_t i = 0; i < points.size(); i += step)
        AddPicture(row, "white", points[i].XY(), 4).SetColor(ParseHtmlColor("#ffffff80"));
    Transform& flyer = AddActor(row, picture, start, 0.6f);
    PathOptions options;
    options.kind = kind;
    options.local = true;
    options.lookAhead = 0.01f;
    Tweens::Path(flyer, points, 2.5f, options).SetEase(EEase::InOutSine).SetLoops(-1, ELoopKind::BackAndForth);
}

/// Starts it again each time it has ended.
void Repeat(Transform& row, Sequence sequence) { sequence.AppendInterval(0.6f).SetLoops(-1).SetTarget(row); }

} // namespace

/// Ways through space: paths, jumps, punches, turns, and what several of them make together.
void TweensPage(const GalleryStage& stage) {
    const Vec3 corners[] = {{-150, 90}, {50, -60}, {250, 90}, {400, -60}};
    AddPath(AddRow(stage, "Linear path", 780), EPathKind::Linear, corners, "simpleTile-yellow", {-400, -60});
    AddPath(AddRow(stage, "Catmull-Rom path", 450), EPathKind::CatmullRom, corners, "simpleTile-green", {-400, -60});
    const Vec3 bow[] = {{400, -60}, {-200, 260}, {200, 260}};
    AddPath(AddRow(stage, "Bezier path", 120), EPathKind::CubicBezier, bow, "simpleTile-blue", {-400, -60});

    Transform& jumps = AddRow(stage, "Jump, punch, turn", -260);
    SceneObject& frog = SceneObject::Create("Frog", &jumps, SceneObject::EKind::Ui);
    frog.GetRect().SetAnchoredPosition({-420, -60});
    AddPicture(frog.GetTransform(), "simpleTile-green", {}, 0.8f);
    Sequence jump = Sequence::Create();
    jump.Append(Tweens::JumpAnchored(frog.GetRect(), {-120, 20}, 110, 3, 1.5f));
    Repeat(jumps, jump);
    Sequence punch = Sequence::Create();
    Transform& ball = AddActor(jumps, "simpleTile-red", {60, -20});
    punch.Append(Tweens::PunchScale(ball, {0.4f, 0.4f, 0}, 0.8f));
    Repeat(jumps, punch);
    Transform& wheel = AddActor(jumps, "simpleTile-yellow", {320, -20});
    Sequence turn = Sequence::Create();
    turn.Append(Tweens::RotateLocal(wheel, {0, 0, -360}, 1, true).SetRelative().SetEase(EEase::InOutCubic));
    turn.Append(Tweens::RotateLocal(wheel, {0, 0, 90}, 0.4f).SetEase(EEase::OutBack));
    Repeat(jumps, turn);

    Transform& together = AddRow(stage, "A sequence", -640);
    for (int i = 0; i < 7; ++i) {
        Transform& tile =
            AddActor(together, i % 2 ? "simpleTile-blue" : "simpleTile-red", {static_cast<float>(i) * 130 - 390, 0}, 0);
        Sequence pop = Sequence::Create();
        const float at = static_cast<float>(i) * 0.08f;
        pop.Insert(at, Tweens::Scale(tile, {1, 1, 1}, 0.4f).SetEase(EEase::OutBack));
        pop.Insert(at, Tweens::MoveLocalY(tile, 60, 0.25f).SetLoops(2, ELoopKind::BackAndForth));
        pop.Insert(1.6f, Tweens::Fade(tile.Owner().Add<CanvasGroup>(), 0, 0.3f));
        pop.Insert(1.6f, Tweens::Scale(tile, {1.6f, 1.6f, 1}, 0.3f));
        Repeat(together, pop);
    }
}

} // namespace Quillmont::App
