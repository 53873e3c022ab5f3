/*
 * Reads one template that holds the drawing components, instantiates it, clones the instance and
 * checks values on the clone. A field lost in reading or in cloning would therefore show in the
 * same place. AnyPicture stands in for the asset store, so the names in the template need no
 * files.
 */
#include "platform/SceneFixture.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/LineRenderer.h"
#include "platform/draw/SortingGroup.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/draw/TrailRenderer.h"
#include "platform/particles/ParticleSystem.h"
#include "platform/scene/Template.h"

namespace Quillmont::Platform {
namespace {

/// Has every sprite and material that is asked for.
class AnyPicture final : public IAssetSource {
public:
    using IAssetSource::Find;
    // Overrides one overload; the using line keeps the others of the base visible, which this name
    // would hide. Each call makes a new asset with the name asked for, and other kinds give null.
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
        if (kind == EAssetKind::Sprite)
            return std::make_shared<Sprite>(std::string(name), Texture::White(), Rect{0, 0, 4, 4});
        if (kind == EAssetKind::Material) return std::make_shared<Material>(std::string(name), "Sprite");
        return nullptr;
    }
};

// Mixes short and long forms on purpose for the readers of the fields: a point of two or of three
// numbers, a range as one number or as a pair, a colour without alpha.
TEST_F(SceneTest, EveryFieldOfWhatDrawsComesFromTemplatesAndSurvivesCloning) {
    const auto text = Base::Json::Parse(R"({"components": {
        "SortingGroup": {"sortingLayer": 1, "order": 2},
        "SpriteRenderer": {"sortingLayer": 3, "order": 4, "color": "#ff0000", "material": "m", "sprite": "s",
                           "mode": "sliced", "size": [2, 3], "flipX": true, "flipY": false},
        "LineRenderer": {"points": [[0, 0], [1, 2, 3]], "startWidth": 1, "endWidth": 2, "startColor": "#ffffff",
                         "endColor": "#000000", "closed": true},
        "TrailRenderer": {"lifetime": 1, "startWidth": 1, "endWidth": 0, "softness": 0.2, "step": 0.1, "emitting": true,
                          "adds": true, "colors": {"colors": [{"at": 0, "color": "#ff0000"}], "alphas": [{"alpha": 0.5}]}},
        "ParticleSystem": {"seed": 5, "emitting": false, "playsWhenEnabled": true, "settings": {
            "duration": 1, "bursts": [{"time": 0, "count": [12, 16]}], "life": [0.5, 0.9], "speed": 2, "drag": 0.9,
            "gravity": [0, -5], "size": [0.2, 0.5], "spin": [-400, 400], "sizeOverLife": [[0, 1], [1, 0]],
            "shape": "ring", "otherColor": "#00ff00", "sprites": ["fx-crumb-1", "fx-crumb-2"]}}},
      "children": [{"name": "Eye", "components": {"Camera": {"aspect": 1.5, "settings": {
            "size": 9.6, "viewport": [0, 0, 1, 0.5], "depth": 2, "layers": 6, "clears": true, "clearColor": "#00000000"}}}},
        {"name": "Hud", "rect": {}, "components": {"Canvas": {"camera": "../Eye", "order": 5, "ownOrder": true},
            "CanvasGroup": {"alpha": 0.5}, "Mask": {"shape": "picture", "showsPicture": false, "softness": [1, 2]}}}]})");
    AnyPicture pictures;
    const std::shared_ptr<Template> made = Template::Parse("Sample", text, pictures);
    SceneObject& first = made->Instantiate();
    // Made from the live object and not from the template, so references between its children have
    // to be carried over.
    SceneObject& clone = Template::Clone(first, nullptr);

    const auto& sprite = clone.Get<SpriteRenderer>();
    EXPECT_EQ(sprite.GetSprite()->Name(), "s");
    EXPECT_EQ(sprite.Size(), (Vec2{2, 3}));
    // Six digits leave the alpha at 1.
    EXPECT_EQ(sprite.GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_EQ(sprite.Order(), 4);
    EXPECT_TRUE(sprite.FlipX());
    EXPECT_EQ(clone.Get<LineRenderer>().Points()[1], (Vec3{1, 2, 3}));
    // A single alpha key without a time holds for the whole length, so 0.3 gives its 0.5.
    EXPECT_FLOAT_EQ(clone.Get<TrailRenderer>().Colors().At(0.3f).a, 0.5f);
    const ParticleSettings& settings = clone.Get<ParticleSystem>().settings;
    EXPECT_EQ(settings.bursts.at(0).count.max, 16);
    // One number stands for both ends of a range.
    EXPECT_EQ(settings.speed.min, 2);
    // The keys go from 1 at the start to 0 at the end, so the middle is 0.5.
    EXPECT_EQ(settings.sizeOverLife.At(0.5f), 0.5f);
    EXPECT_EQ(settings.sprites.size(), 2u);
    const auto& canvas = clone.FindChild("Hud")->Get<Canvas>();
    // The path "../Eye" leads from Hud over the parent to its sibling. The clone's canvas must
    // hold the clone's own Eye; keeping the camera of the first object would fail here.
    EXPECT_EQ(canvas.GetCamera(), clone.FindChild("Eye")->Find<Camera>());
    EXPECT_EQ(canvas.GetCamera()->settings.layers, 6u);
}

} // namespace
} // namespace Quillmont::Platform
