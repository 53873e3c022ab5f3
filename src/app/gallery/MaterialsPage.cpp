/*
 * Shows what shaders do to pictures and what cameras draw into textures, one function to a card.
 * The first cards give a sprite a material through AddShaded and set its properties as overrides,
 * which Swing can move for ever. The later ones put objects before a Studio camera and show its
 * texture through Show. A still picture is drawn once and its studio destroyed, while the mirror's
 * studio stays, as its tiles keep moving.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"
#include "platform/draw/Camera.h"
#include "platform/tween/Tween.h"
#include "platform/ui/RawImage.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr Vec2 PICTURE{440, 200};

/// Moves a property of one renderer's material there and back, for ever.
Tween Swing(Renderer& renderer, const char* property, float from, float to, float seconds) {
    // The starting value has to be written first, because the tween reads where it begins through
    // the getter.
    renderer.Overrides().SetFloat(property, from);
    // The two lambdas outlive this call, so they hold a Ref of their own instead of the parameter.
    const Ref<Renderer> shown = renderer;
    Tween tween =
        Tweens::To([shown, property] { return shown->Overrides().GetFloat(property); },
                   [shown, property](float value) { shown->Overrides().SetFloat(property, value); }, to, seconds);
    // The seconds are for one way, so 0.75 makes a round of 1.5. Endless loops mean that nothing
    // here ends the tween; it has the renderer as its target.
    return tween.SetTarget(renderer).SetEase(EEase::InOutSine).SetLoops(-1, ELoopKind::BackAndForth);
}

// Makes a new material for each picture, so no two of them share one.
SpriteRenderer& AddShaded(UiRect& card, std::string_view picture, Vec2 place, const char* shader) {
    SpriteRenderer& shown = AddPicture(card, picture, place);
    shown.SetMaterial(std::make_shared<Material>("Shown", shader));
    return shown;
}

// Four tiles at -172, -57, 58 and 173, with amounts of 0, 1/3, 2/3 and 1.
void AddGreys(UiRect& card) {
    for (int i = 0; i < 4; ++i)
        AddShaded(card, "simpleTile-yellow", {static_cast<float>(i) * 115 - 172, 0}, "Custom/UI/Grayscale")
            .Overrides()
            .SetFloat("_EffectAmount", static_cast<float>(i) / 3);
}

void AddDecor(UiRect& card) {
    AddShaded(card, "aquarium", {-150, 0}, "Decor").Overrides().SetColor("_Color", {0.45f, 0.45f, 0.45f});
    AddShaded(card, "aquarium", {0, 0}, "Decor");
    Swing(AddShaded(card, "aquarium", {150, 0}, "Decor"), "_Emission", 1, 1.4f, 0.75f);
}

/// A disc, as soft as it is large.
void Paint(Pixels& pixels, Vec2 middle, float radius, Color color) {
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            const float way = (Vec2{static_cast<float>(x), static_cast<float>(y)} - middle).Length();
            // Full cover up to two pixels from the rim, then falling to nothing. With a radius of
            // 76, a pixel 74 from the middle gets 1, at 75 it gets 0.5 and from 76 on 0.
            const float cover = std::clamp((radius - way) / 2, 0.f, 1.f);
            const PackedColor paint(color.WithAlpha(cover));
            std::uint8_t* pixel = pixels.At(x, y);
            const std::array parts{paint.r, paint.g, paint.b, paint.a};
            // Lays the paint over what is there, taking its colour as already multiplied by its
            // alpha. With an alpha of 128, an old value of 200 keeps 200 * 127 / 255 = 99. As no
            // part then exceeds the alpha, the sum fits a byte.
            for (std::size_t i = 0; i < 4; ++i)
                pixel[i] = static_cast<std::uint8_t>(parts[i] + pixel[i] * (255 - paint.a) / 255);
        }
}

// Places and radii are in pixels of a 160 by 160 picture, so {80, 80} is its middle. Later discs
// are painted over earlier ones.
std::shared_ptr<Texture> Discs(std::initializer_list<std::pair<Vec2, float>> discs, Color color) {
    Pixels pixels(160, 160);
    for (const auto& [middle, radius] : discs) Paint(pixels, middle, radius, color);
    return std::make_shared<Texture>("Discs", std::move(pixels));
}

// Face, eyes and cheeks are textures of the same size, so their discs can be placed in the same
// pixels. Both figures share the face sprite; one swings its cheeks, the other flashes, 0.125 each
// way.
void AddFaces(UiRect& card) {
    const auto face = std::make_shared<Sprite>(Discs({{{80, 80}, 76}}, {1, 0.8f, 0.62f}));
    const auto add = [&](float x) -> SpriteRenderer& {
        SpriteRenderer& shown = AddShaded(card, "white", {x, 0}, "Figure");
        shown.SetSprite(face);
        shown.Overrides().SetTexture("_LEyeTex", Discs({{{50, 100}, 9}, {{110, 100}, 9}}, {0.3f, 0.15f, 0.15f}));
        shown.Overrides().SetFloat("_LEyeTexAlpha", 1);
        shown.Overrides().SetTexture("_LCheekTex", Discs({{{38, 68}, 16}, {{122, 68}, 16}}, {1, 0.4f, 0.4f}));
        return shown;
    };
    Swing(add(-100), "_LCheekTexAlpha", 0, 0.8f, 1);
    Swing(add(100), "_LerpAmmount", 0, 0.7f, 0.125f);
}

void AddPageMask(UiRect& card) {
    SpriteRenderer& background = AddPicture(card, "shared-bg", {}, 0.11f);
    const Vec2 size = background.Size() * 11;
    // Starts 40 inside the left edge and turns 40 before the right one, passing under the mask in
    // the middle.
    Transform& tile = AddActor(card, "simpleTile-blue", {-size.x / 2 + 40, 0}, 0.6f);
    Tweens::MoveLocalX(tile, size.x / 2 - 40, 2).SetEase(EEase::Linear).SetLoops(-1, ELoopKind::BackAndForth);
    SpriteRenderer& mask = AddShaded(card, "white", {}, "BackgroundMask");
    mask.SetSprite(std::make_shared<Sprite>(Texture::White()));
    mask.SetMode(ESpriteMode::Sliced);
    mask.SetSize(Vec2{size.x / 3, size.y} / Sprite::PIXELS_PER_UNIT);
    const Sprite& whole = *background.GetSprite();
    mask.Overrides().SetTexture("_BackTex", whole.GetTexture());
    // The mask covers the middle third of the background, so it has to read the same third of its
    // texture. Were the background's uv to start at 0 and be 0.6 wide, the mask would take a width
    // of 0.2 from 0.2 on. Starting from Uv() also suits a sprite that fills just part of its
    // texture.
    mask.Overrides().SetFloat("_ScaleFactorX", whole.Uv().width / 3);
    mask.Overrides().SetFloat("_ScaleFactorY", whole.Uv().height);
    mask.Overrides().SetFloat("_xOffset", whole.Uv().x + whole.Uv().width / 3);
    mask.Overrides().SetFloat("_yOffset", whole.Uv().y);
}

/// A camera that draws what lies on a layer of its own into a texture.
struct Studio {
    // Declared first because members are initialized in this order, and the camera is created
    // below it. Destroying its owner takes the camera along, but not the texture, which is shared.
    Transform& place; ///< for what it sees
    Camera& camera;
    std::shared_ptr<RenderTexture> texture;

    Studio(const GalleryStage& stage, int layer, Vec2 size, int samples = 1)
        : place(SceneObject::Create("Studio", &stage.world).GetTransform()),
          camera(SceneObject::Create("Camera", &place).Add<Camera>()),
          texture(std::make_shared<RenderTexture>("Studio", size.x, size.y, samples)) {
        camera.GetTransform().SetLocalPosition({0, 0, -600});
        camera.SetSize(size.y / 200);
        camera.settings.clears = true;
        // Clearing to full transparency leaves the picture see-through wherever nothing is drawn.
        camera.settings.clearColor = {0, 0, 0, 0};
        // One bit for one layer, so 9 gives 512 and the camera draws nothing from other layers.
        // Fill has to be given the same number.
        camera.settings.layers = 1u << layer;
        camera.SetTarget(texture);
    }
    void Fill(int layer, const std::function<void(Transform&)>& fill) const {
        fill(place);
        // Comes after fill, so that the objects just added get the layer too.
        place.Owner().SetRenderLayer(layer);
    }
};

RawImage& Show(UiRect& card, std::shared_ptr<const Texture> texture, Vec2 place, Vec2 size) {
    SceneObject& object = SceneObject::Create("Shown", &card);
    object.GetRect().SetAnchoredPosition(place);
    object.GetRect().SetSize(size);
    auto& image = object.Add<RawImage>();
    image.SetTexture(std::move(texture));
    return image;
}

void AddHoles(const GalleryStage& stage, UiRect& card) {
    for (int i = 0; i < 12; ++i)
        AddPicture(card, i % 2 ? "simpleTile-red" : "simpleTile-green",
                   {static_cast<float>(i % 6) * 72 - 180, static_cast<float>(i / 6) * 90 - 45}, 0.6f);
    const Studio studio(stage, 9, PICTURE);
    studio.Fill(9, [](Transform& holes) {
        AddFrame(holes, "frame-slot", {-108, -45}, {150, 90});
        AddFrame(holes, "frame-slot", {108, 45}, {80, 90});
    });
    // The order matters: draw, then destroy the studio, then show. After Destroy, place and camera
    // refer to things that are gone, and just the texture may still be used.
    studio.camera.DrawNow();
    studio.place.Owner().Destroy();
    RawImage& dark = Show(card, studio.texture, {}, PICTURE);
    dark.SetMaterial(std::make_shared<Material>("Dark", "Holes"));
    dark.SetColor({0.1f, 0, 0.1f, 0.8f});
}

// The Studio struct ends with this function, but its objects belong to the world and go on drawing
// the moving tiles. Both images show the one texture.
void AddMirror(const GalleryStage& stage, UiRect& card) {
    const Studio studio(stage, 14, {PICTURE.x, 130});
    studio.camera.settings.fieldOfView = 12;
    studio.Fill(14, [](Transform& row) {
        for (int i = 0; i < 5; ++i) {
            Transform& tile = AddActor(row, i % 2 ? "simpleTile-blue" : "simpleTile-yellow",
                                       {static_cast<float>(i) * 90 - 180, -8}, 0.8f);
            Tweens::MoveLocalZ(tile, 500, 1.2f)
                .SetDelay(static_cast<float>(i) * 0.2f)
                .SetLoops(-1, ELoopKind::BackAndForth)
                .SetEase(EEase::InOutSine);
        }
    });
    Show(card, studio.texture, {0, 45}, {PICTURE.x, 130});
    RawImage& below = Show(card, studio.texture, {0, -72}, {PICTURE.x, 98});
    // A negative height turns the picture upside down, from 0.75 down to 0. That is three quarters
    // of it, and 130 * 0.75 is about the 98 that the image is high, so nothing is stretched.
    below.SetUvRect({0, 0.75f, 1, -0.75f});
    below.SetColor({0.7f, 0.8f, 1, 0.35f});
}

// A tilted square in 40 by 40 pixels is shown at 190, almost five times as large, so the steps
// along its edges can be seen. Each studio is destroyed before the next is made, so both can use
// layer 13.
void AddSamples(const GalleryStage& stage, UiRect& card) {
    float x = -110;
    for (const int samples : {1, 8}) {
        const Studio studio(stage, 13, {40, 40}, samples);
        studio.Fill(13, [](Transform& place) {
            AddFrame(place, "white", {}, {26, 26}).GetTransform().SetLocalAngles({0, 0, 20});
        });
        studio.camera.DrawNow();
        studio.place.Owner().Destroy();
        Show(card, studio.texture, {x, 0}, {190, 190});
        x = 110;
    }
}

} // namespace

/// What shaders make of pictures, and what cameras draw into textures.
void MaterialsPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {520, 300});
    AddGreys(cards.Add("Grey by degrees"));
    AddDecor(cards.Add("Tinted, plain, glowing"));
    AddFaces(cards.Add("Pictures laid over, and a flash"));
    AddPageMask(cards.Add("The background once more hides what passes"));
    AddHoles(stage, cards.Add("Dark, with painted holes"));
    AddMirror(stage, cards.Add("A camera's picture, and its mirror"));
    AddSamples(stage, cards.Add("One sample a pixel, and eight"));
}

} // namespace Quillmont::App
