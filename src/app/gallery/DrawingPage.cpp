/*
 * Fills cards with still examples of sprites, masks and lines, placed by hand around the middle of
 * each card. Each helper receives the free area of a card and adds its objects there. AddMasked
 * puts nine tiles under a mask that the caller can adjust, and returns the mask's transform so
 * that the tiles can be changed afterwards.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/LineRenderer.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

void AddSizes(UiRect& card) {
    AddFrame(card, "frame-window", {-160, 20}, {180, 200});
    AddFrame(card, "frame-inset", {10, 60}, {130, 110});
    AddFrame(card, "button-green-big", {165, 60}, {150, 110});
    AddFrame(card, "bar-track", {90, -50}, {300, 50});
    // The fill begins 5 units inside its track: its left edge is at -55, that of the track at -60.
    AddFrame(card, "bar-fill-orange", {40, -50}, {190, 42});
}

void AddScales(UiRect& card) {
    float x = -235;
    for (const float scale : {0.2f, 0.35f, 0.55f, 0.8f, 1.6f}) {
        // Goes forward by half a tile before and after each picture, counting a tile as 100 wide,
        // with 6 between neighbours. The first tile has its middle at -219 and the second at
        // -185.5.
        x += 50 * scale + 6;
        AddPicture(card, "simpleTile-red", {x, 0}, scale);
        x += 50 * scale;
    }
}

void AddAngles(UiRect& card) {
    // Two rows of four, each tile turned 45 degrees further: number 5 is at {-57, -55} and turned
    // by 225.
    for (int i = 0; i < 8; ++i)
        AddPicture(card, "simpleTile-blue",
                   {static_cast<float>(i % 4) * 115 - 172, 55 - static_cast<float>(i / 4) * 110}, 0.9f)
            .GetTransform()
            .SetLocalAngles({0, 0, static_cast<float>(i) * 45});
}

void AddFlips(UiRect& card) {
    for (int i = 0; i < 4; ++i) {
        // The two halves of the number serve as the two flips: 0 has none, 1 the first, 2 the
        // second and 3 both.
        AddPicture(card, "boost-hammer", {static_cast<float>(i) * 115 - 172, 55}, 0.55f).SetFlip(i % 2, i / 2);
        // The alpha falls from 1 through 0.75 and 0.5 to 0.25, so even the last tile can still be
        // seen.
        AddPicture(card, "simpleTile-green", {static_cast<float>(i) * 115 - 172, -60}, 0.9f)
            .SetColor({1, 1, 1, 1 - static_cast<float>(i) / 4});
    }
}

void AddRepeated(UiRect& card) {
    SpriteRenderer& tiles = AddPicture(card, "Board_BgTileOdd", {});
    tiles.SetMode(ESpriteMode::Tiled);
    tiles.SetSize({4.48f, 2});
}

/// A cut picture of tiles.
Transform& AddMasked(UiRect& card, float x, const std::function<void(Mask&)>& change) {
    SceneObject& object = SceneObject::Create("Mask", &card);
    object.GetRect().SetSize({150, 150});
    object.GetRect().SetAnchoredPosition({x, 0});
    change(object.Add<Mask>());
    // The tiles are 62 apart and reach about 90 from the middle, beyond the 75 of the mask, so the
    // outer ones are visibly cut.
    for (int i = 0; i < 9; ++i)
        AddPicture(object.GetTransform(), i % 2 ? "simpleTile-green" : "simpleTile-purple",
                   {static_cast<float>(i % 3 - 1) * 62, static_cast<float>(i / 3 - 1) * 62}, 0.55f);
    return object.GetTransform();
}

void AddMasks(UiRect& card) {
    AddMasked(card, -160, [](Mask&) {});
    AddMasked(card, 0, [](Mask& mask) { mask.GetTransform().SetLocalAngles({0, 0, 30}); });
    AddMasked(card, 160, [](Mask& mask) { mask.softness = {50, 50}; });
}

void AddPictureMasks(UiRect& card) {
    // The mask takes its shape from the sprite on its own object and doesn't draw that sprite, so
    // the star is seen only through the tiles it cuts.
    const auto cutByPicture = [](Mask& mask) {
        mask.shape = Mask::EShape::Picture;
        mask.showsPicture = false;
        auto& shape = mask.Owner().Add<SpriteRenderer>();
        shape.SetSprite(GamePicture("icon-star"));
        shape.SetMode(ESpriteMode::Sliced);
        shape.SetSize({170, 170});
    };
    AddMasked(card, -110, cutByPicture);
    // Another stencil comparison on each tile turns the cut round: these tiles show around the
    // star instead of within it.
    for (Transform* child : AddMasked(card, 110, cutByPicture).Children())
        child->Owner().Get<SpriteRenderer>().Overrides().SetInt("_StencilComp", 6);
}

LineRenderer& AddLine(UiRect& card, Vec2 place, std::vector<Vec3> points, float start, float end) {
    SceneObject& object = SceneObject::Create("Line", &card, SceneObject::EKind::Plain);
    object.GetTransform().SetLocalPosition(place);
    auto& line = object.Add<LineRenderer>();
    line.SetPoints(std::move(points));
    line.SetWidth(start, end);
    return line;
}

void AddLines(UiRect& card) {
    // Closing the line adds the bottom edge, from the last point at {60, -35} back to the first at
    // {-60, -35}.
    AddLine(card, {-150, 50}, {{-60, -35}, {-60, 35}, {0, 35}, {0, 0}, {60, 0}, {60, -35}}, 7, 7).SetClosed(true);
    AddLine(card, {-150, -60}, {{-70, -30}, {-35, 30}, {0, -30}, {35, 30}, {70, -30}}, 20, 2)
        .SetColors({1, 0.8f, 0.3f}, {1, 0.3f, 0.2f});
    std::vector<Vec3> wave, ring;
    // Forty steps of 0.157 make one full turn. The wave doubles the angle, so it swings twice on
    // its way from -110 to 110. The ring leaves out the last step, which would fall on its first
    // point again, and is closed by the line itself.
    for (int i = 0; i <= 40; ++i) {
        const float angle = static_cast<float>(i) * 0.157f;
        wave.push_back({-110 + static_cast<float>(i) * 5.5f, 30 * std::sin(angle * 2)});
        if (i < 40) ring.push_back({42 * std::cos(angle), 42 * std::sin(angle)});
    }
    AddLine(card, {80, -60}, wave, 3, 3);
    AddLine(card, {80, 45}, ring, 12, 12).SetClosed(true);
}

} // namespace

/// What sprites, masks and lines can do.
void DrawingPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {520, 300});
    AddSizes(cards.Add("Nine parts, any size"));
    AddRepeated(cards.Add("Repeated"));
    AddScales(cards.Add("Sharp at every size"));
    AddAngles(cards.Add("And at every angle"));
    AddFlips(cards.Add("Flipped, faded"));
    AddLines(cards.Add("Lines"));
    AddMasks(cards.Add("Cut by rectangles: upright, turned, soft"));
    AddPictureMasks(cards.Add("Cut by a picture, and all around it"));
}

} // namespace Quillmont::App
