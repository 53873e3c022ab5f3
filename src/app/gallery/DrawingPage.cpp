#include "app/gallery/Exhibits.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/LineRenderer.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

void AddSizes(Transform& canvas) {
    AddCaption(canvas, "nine parts, any size", {0, 925});
    AddFrame(canvas, "frame-window", {-330, 760}, {340, 260});
    AddFrame(canvas, "frame-inset", {0, 820}, {220, 130});
    AddFrame(canvas, "button-green-big", {330, 810}, {340, 150});
    AddFrame(canvas, "bar-track", {170, 690}, {560, 60});
    AddFrame(canvas, "bar-fill-orange", {70, 690}, {350, 52});
}

void AddScales(Transform& canvas) {
    AddCaption(canvas, "sharp at every size and angle", {0, 595});
    float x = -480;
    for (const float scale : {0.25f, 0.4f, 0.6f, 0.8f, 1.f, 1.5f, 2.f}) {
        x += 56 * scale + 14;
        AddPicture(canvas, "simpleTile-red", {x, 480}, scale);
        x += 56 * scale;
    }
    for (int i = 0; i < 9; ++i)
        AddPicture(canvas, "simpleTile-blue", {-460 + static_cast<float>(i) * 115, 320})
            .GetTransform()
            .SetLocalAngles({0, 0, static_cast<float>(i) * 40});
}

void AddGreys(Transform& canvas) {
    AddCaption(canvas, "grey by degrees, flipped, faded", {-200, 225});
    const auto material = std::make_shared<Material>("Grey", "Custom/UI/Grayscale");
    for (int i = 0; i < 5; ++i) {
        SpriteRenderer& picture = AddPicture(canvas, "simpleTile-yellow", {-460 + static_cast<float>(i) * 115, 140});
        picture.SetMaterial(material);
        picture.Overrides().SetFloat("_EffectAmount", static_cast<float>(i) / 4);
    }
    AddPicture(canvas, "boost-hammer", {190, 130});
    AddPicture(canvas, "boost-hammer", {310, 130}).SetFlip(true, false);
    AddPicture(canvas, "simpleTile-green", {440, 140}).SetColor({1, 1, 1, 0.4f});
}

/// A cut picture of tiles.
Transform& AddMasked(Transform& canvas, Vec2 place, const std::function<void(Mask&)>& change) {
    SceneObject& object = SceneObject::Create("Mask", &canvas);
    object.GetRect().SetSize({180, 180});
    object.GetRect().SetAnchoredPosition(place);
    change(object.Add<Mask>());
    for (int i = 0; i < 9; ++i)
        AddPicture(object.GetTransform(), i % 2 ? "simpleTile-green" : "simpleTile-purple",
                   {static_cast<float>(i % 3 - 1) * 70, static_cast<float>(i / 3 - 1) * 70}, 0.62f);
    return object.GetTransform();
}

void AddMasks(Transform& canvas) {
    AddCaption(canvas, "masks: upright, turned, soft, a picture, around it", {0, 55});
    AddMasked(canvas, {-430, -80}, [](Mask&) {});
    AddMasked(canvas, {-215, -80}, [](Mask& mask) { mask.GetTransform().SetLocalAngles({0, 0, 30}); });
    AddMasked(canvas, {0, -80}, [](Mask& mask) { mask.softness = {60, 60}; });
    const auto cutByPicture = [](Mask& mask) {
        mask.shape = Mask::EShape::Picture;
        mask.showsPicture = false;
        auto& shape = mask.Owner().Add<SpriteRenderer>();
        shape.SetSprite(GamePicture("button-round-green"));
        shape.SetMode(ESpriteMode::Sliced);
        shape.SetSize({150, 150});
    };
    AddMasked(canvas, {215, -80}, cutByPicture);
    Transform& around = AddMasked(canvas, {430, -80}, cutByPicture);
    for (Transform* child : around.Children())
        child->Owner().Get<SpriteRenderer>().Overrides().SetInt("_StencilComp", 6);
}

LineRenderer& AddLine(Transform& canvas, Vec2 place, std::vector<Vec3> points, float start, float end) {
    SceneObject& object = SceneObject::Create("Line", &canvas, SceneObject::EKind::Plain);
    object.GetTransform().SetLocalPosition(place);
    auto& line = object.Add<LineRenderer>();
    line.SetPoints(std::move(points));
    line.SetWidth(start, end);
    return line;
}

void AddLines(Transform& canvas) {
    AddCaption(canvas, "lines", {0, -225});
    AddLine(canvas, {-350, -340}, {{-100, -60}, {-100, 60}, {0, 60}, {0, 0}, {100, 0}, {100, -60}}, 8, 8)
        .SetClosed(true);
    AddLine(canvas, {-80, -340}, {{-100, -50}, {-50, 50}, {0, -50}, {50, 50}, {100, -50}}, 24, 2)
        .SetColors({1, 0.8f, 0.3f}, {1, 0.3f, 0.2f});
    std::vector<Vec3> wave, ring;
    for (int i = 0; i <= 40; ++i) {
        const float angle = static_cast<float>(i) * 0.157f;
        wave.push_back({-120 + static_cast<float>(i) * 6, 50 * std::sin(angle * 2)});
        if (i < 40) ring.push_back({55 * std::cos(angle), 55 * std::sin(angle)});
    }
    AddLine(canvas, {200, -340}, wave, 3, 3);
    AddLine(canvas, {430, -340}, ring, 14, 14).SetClosed(true);
}

void AddTiles(Transform& canvas) {
    AddCaption(canvas, "repeated", {0, -465});
    SpriteRenderer& tiles = AddPicture(canvas, "Board_BgTileOdd", {0, -640});
    tiles.SetMode(ESpriteMode::Tiled);
    tiles.SetSize({9.5f, 2.5f});
}

} // namespace

/// Sizes, scales, colours, masks and lines.
void DrawingPage(const GalleryStage& stage) {
    AddSizes(stage.canvas);
    AddScales(stage.canvas);
    AddGreys(stage.canvas);
    AddMasks(stage.canvas);
    AddLines(stage.canvas);
    AddTiles(stage.canvas);
}

} // namespace Quillmont::App
