/*
 * Shows each easing on a card of its own, as a sampled curve between two guide lines with two
 * tiles moving in an endless loop. The page goes through the enum by number, adjusts the easings
 * that need other settings, and hands each to AddEase, which uses the same easing for the curve
 * and the tiles. A last card does this with a custom function.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"
#include "platform/draw/LineRenderer.h"
#include "platform/scene/EnumNames.h"
#include "platform/tween/Tween.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr Vec2 CURVE{170, 110};

void AddLine(Transform& parent, std::vector<Vec3> points, float width, const char* color) {
    auto& line = SceneObject::Create("Line", &parent).Add<LineRenderer>();
    line.SetPoints(std::move(points));
    line.SetWidth(width, width);
    line.SetColors(ParseHtmlColor(color), ParseHtmlColor(color));
}

void AddEase(UiRect& cell, const Ease& ease, const char* tile) {
    std::vector<Vec3> curve;
    // Sixty steps give 61 points. Halfway along, t is 0.5 and x is 0. A value above 1 is not
    // clamped, so an easing that overshoots rises past the upper guide line.
    for (int i = 0; i <= 60; ++i) {
        const float t = static_cast<float>(i) / 60;
        curve.push_back({(t - 0.5f) * CURVE.x, (ease.At(t) - 0.5f) * CURVE.y});
    }
    AddLine(cell, {{-CURVE.x / 2, -CURVE.y / 2}, {CURVE.x / 2, -CURVE.y / 2}}, 3, "#ffffff40");
    AddLine(cell, {{-CURVE.x / 2, CURVE.y / 2}, {CURVE.x / 2, CURVE.y / 2}}, 3, "#ffffff40");
    AddLine(cell, std::move(curve), 7, "#ffb35c");

    // One runs along the curve, one shows what it does to a plain way up.
    Transform& runner = AddActor(cell, "simpleTile-red", CURVE * -0.5f, 0.35f);
    Transform& climber = AddActor(cell, tile, {CURVE.x / 2 + 30, -CURVE.y / 2}, 0.45f);
    // The runner's x moves evenly and so acts as the time, while y is eased; joined, they keep it
    // on the curve. The climber has the same eased y without the sideways motion.
    Sequence sequence = Sequence::Create();
    sequence.Append(Tweens::MoveLocalX(runner, CURVE.x / 2, 1.2f).SetEase(EEase::Linear));
    sequence.Join(Tweens::MoveLocalY(runner, CURVE.y / 2, 1.2f).SetEase(ease));
    sequence.Join(Tweens::MoveLocalY(climber, CURVE.y / 2, 1.2f).SetEase(ease));
    sequence.AppendInterval(0.5f).SetLoops(-1).SetTarget(cell);
}

} // namespace

/// Every easing as a curve, with a tile that follows it.
void EasingsPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {290, 260});
    // Relies on the enum having no gaps up to Flash; a value placed after Flash would get no card.
    for (int i = 0; i <= static_cast<int>(EEase::Flash); ++i) {
        const auto kind = static_cast<EEase>(i);
        Ease ease = kind;
        if (kind == EEase::Flash) ease.overshoot = 6;
        // The comparison takes in whatever lies between the two names, so the elastic kinds must
        // stay next to each other in the enum.
        if (kind >= EEase::InElastic && kind <= EEase::InOutElastic) ease = {kind, 1};
        AddEase(cards.Add(NameOf(kind)), ease, i % 2 ? "simpleTile-blue" : "simpleTile-green");
    }
    Ease steps;
    // Five equal steps: 0.5 of 1.2 seconds is 2.08 fifths, rounded down to 2, which gives 0.4. The
    // value 1 is reached only at the very end.
    steps.own = [](float time, float duration) { return std::floor(time / duration * 5) / 5; };
    AddEase(cards.Add("A function of one's own"), steps, "simpleTile-yellow");
}

} // namespace Quillmont::App
