#include "app/gallery/Cards.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/TrailRenderer.h"
#include "platform/loop/Time.h"
#include "platform/particles/ParticleSystem.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

/// Flies a figure of eight.
class Comet final : public Component {
    COMPONENT(Comet)
    void OnAwake() override {
        WantFrames(true);
        OnFrame();
    }
    void OnFrame() override {
        const auto time = static_cast<float>(Time::Now()) * 2.5f;
        GetTransform().SetLocalPosition(Vec2{std::sin(time) * 190, std::sin(2 * time) * 80});
    }
};
DECLARE_COMPONENT(Comet, Component) {}

ParticleSystem& AddSpray(UiRect& card, Vec2 place, const std::function<void(ParticleSettings&)>& change) {
    card.Owner().GetOrAdd<Mask>();
    SceneObject& object = SceneObject::Create("Spray", &card, SceneObject::EKind::Plain);
    object.GetTransform().SetLocalPosition(place);
    object.SetActive(false);
    auto& spray = object.Add<ParticleSystem>();
    spray.settings.loops = true;
    spray.settings.duration = 1.2f;
    change(spray.settings);
    object.SetActive(true);
    return spray;
}

std::vector<std::shared_ptr<const Sprite>> Pictures(std::initializer_list<const char*> names) {
    std::vector<std::shared_ptr<const Sprite>> pictures;
    for (const char* name : names) pictures.push_back(GamePicture(name));
    return pictures;
}

void Crumbs(ParticleSettings& s) {
    s.bursts = {{0, {12, 16}}};
    s.life = {0.5f, 0.9f};
    s.speed = {150, 420};
    s.drag = 0.9f;
    s.gravity = {0, -500};
    s.size = {22, 48};
    s.spin = {-400, 400};
    s.sizeOverLife.keys = {{0, 1}, {0.6f, 1}, {1, 0}};
    s.sprites = Pictures({"simpleTile-ps-red-1", "simpleTile-ps-red-2", "simpleTile-ps-red-3", "simpleTile-ps-red-4",
                          "simpleTile-ps-red-5"});
}

void Sparkles(ParticleSettings& s) {
    s.rate = 18;
    s.shape = ParticleSettings::EShape::Circle;
    s.shapeSize = {90, 0};
    s.speed = {0, 20};
    s.life = {0.5f, 1};
    s.size = {20, 70};
    s.spin = 90;
    s.color = ParseHtmlColor("#ffe08a");
    s.sizeOverLife.keys = {{0, 0}, {0.3f, 1}, {1, 0}};
    s.sprites = Pictures({"fx-sparkle"});
    s.adds = true;
    s.warm = true;
}

void Confetti(ParticleSettings& s) {
    s.bursts = {{0, 40}};
    s.duration = 2;
    s.life = {1.4f, 2};
    s.direction = {50, 130};
    s.speed = {300, 800};
    s.drag = 0.92f;
    s.gravity = {0, -260};
    s.size = {14, 26};
    s.spin = {-500, 500};
    s.color = ParseHtmlColor("#ff8d6b");
    s.otherColor = ParseHtmlColor("#8fe06b");
    s.sprites = Pictures({"fx-confetti-1", "fx-confetti-2", "fx-confetti-3", "fx-confetti-4", "fx-confetti-5"});
    s.colorOverLife.alphas = {{0.8f, 1}, {1, 0}};
}

void Leaves(ParticleSettings& s) {
    s.rate = 5;
    s.shape = ParticleSettings::EShape::Line;
    s.shapeSize = {300, 0};
    s.direction = {250, 290};
    s.speed = {40, 80};
    s.life = 3;
    s.size = {26, 46};
    s.spin = {-120, 120};
    s.color = ParseHtmlColor("#ffb35c");
    s.otherColor = ParseHtmlColor("#d9553f");
    s.colorOverLife.alphas = {{0, 0}, {0.15f, 1}, {0.8f, 1}, {1, 0}};
    s.sprites = Pictures({"fx-leaf-1", "fx-leaf-2", "fx-leaf-3"});
    s.warm = true;
}

void Rays(ParticleSettings& s) {
    s.bursts = {{0, 24}};
    s.life = {0.3f, 0.6f};
    s.speed = {300, 600};
    s.drag = 0.95f;
    s.size = {10, 18};
    s.stretch = 0.2f;
    s.color = ParseHtmlColor("#a8e4ff");
    s.adds = true;
    s.colorOverLife.alphas = {{0.3f, 1}, {1, 0}};
}

void Waves(ParticleSettings& s) {
    s.rate = 2;
    s.speed = 0;
    s.life = 1;
    s.size = 260;
    s.sizeOverLife.keys = {{0, 0.1f}, {0.5f, 0.8f}, {1, 1}};
    s.colorOverLife.alphas = {{0, 1}, {1, 0}};
    s.sprites = Pictures({"fx-ring"});
    s.adds = true;
    s.warm = true;
}

void Smoke(ParticleSettings& s) {
    s.rate = 14;
    s.shape = ParticleSettings::EShape::Box;
    s.shapeSize = {60, 10};
    s.direction = {80, 100};
    s.speed = {60, 110};
    s.drag = 0.4f;
    s.life = {1.2f, 2};
    s.size = {60, 100};
    s.spin = {-40, 40};
    s.color = ParseHtmlColor("#fff3dc");
    s.otherColor = ParseHtmlColor("#c9a9b8");
    s.sizeOverLife.keys = {{0, 0.4f}, {1, 1.4f}};
    s.colorOverLife.alphas = {{0, 0}, {0.2f, 0.5f}, {1, 0}};
    s.sprites = Pictures({"fx-puff"});
    s.warm = true;
}

void Bubbles(ParticleSettings& s) {
    s.rate = 9;
    s.shape = ParticleSettings::EShape::Line;
    s.shapeSize = {300, 0};
    s.direction = 90;
    s.speed = {70, 130};
    s.life = 4;
    s.size = {16, 42};
    s.sprites = Pictures({"fx-bubble"});
    s.warm = true;
}

void Darts(ParticleSettings& s) {
    s.rate = 16;
    s.shape = ParticleSettings::EShape::Ring;
    s.shapeSize = {40, 0};
    s.speed = {130, 200};
    s.life = 0.7f;
    s.size = {34, 50};
    s.facesWay = true;
    s.sizeOverLife.keys = {{0, 0}, {0.2f, 1}, {1, 0.2f}};
    s.sprites = Pictures({"rocket"});
    s.warm = true;
}

void Changing(ParticleSettings& s) {
    s.rate = 4;
    s.shape = ParticleSettings::EShape::Line;
    s.shapeSize = {260, 0};
    s.direction = 90;
    s.speed = {150, 260};
    s.gravity = {0, -200};
    s.life = 2.2f;
    s.size = 64;
    s.spriteRate = 6;
    s.sprites =
        Pictures({"simpleTile-red", "simpleTile-blue", "simpleTile-green", "simpleTile-yellow", "simpleTile-purple"});
    s.colorOverLife.alphas = {{0, 0}, {0.1f, 1}, {0.8f, 1}, {1, 0}};
    s.warm = true;
}

void AddWater(UiRect& card) {
    UiRect& water = SceneObject::Create("Surface", &card).GetRect();
    water.SetAnchoredPosition({0, 60});
    AddPicture(water, "white", {}).SetMode(ESpriteMode::Sliced);
    auto& line = water.Child(0).Owner().Get<SpriteRenderer>();
    line.SetSize({4, 0.04f});
    line.SetColor(ParseHtmlColor("#a8e4ff"));
    AddSpray(card, {0, -130}, Bubbles).SetCeiling(&water);
}

void AddComet(UiRect& card) {
    SceneObject& object = SceneObject::Create("Comet", &card, SceneObject::EKind::Plain);
    object.SetActive(false);
    object.Add<Comet>();
    auto& trail = object.Add<TrailRenderer>();
    trail.SetWidth(44, 0);
    trail.SetLifetime(0.6f);
    Gradient fire;
    fire.colors = {{0, ParseHtmlColor("#ffe9a0")}, {0.4f, ParseHtmlColor("#ff9d4a")}, {1, ParseHtmlColor("#cf3d4b")}};
    fire.alphas = {{0, 0.9f}, {1, 0}};
    trail.SetColors(fire);
    SceneObject& dust = SceneObject::Create("Dust", &object.GetTransform(), SceneObject::EKind::Plain);
    ParticleSettings& settings = dust.Add<ParticleSystem>().settings;
    Sparkles(settings);
    settings.loops = true;
    settings.rate = 40;
    settings.shapeSize = {12, 0};
    settings.size = {10, 40};
    settings.worldSpace = true;
    settings.warm = false;
    AddPicture(object.GetTransform(), "fx-star", {}, 0.6f).SetColor(ParseHtmlColor("#fff3dc"));
    object.SetActive(true);
}

} // namespace

/// One of each kind of spray, and a comet whose dust stays where it was.
void ParticlesPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {480, 360});
    AddSpray(cards.Add("Crumbs: a burst that falls"), {0, 30}, Crumbs);
    AddSpray(cards.Add("Confetti: two colours and all between"), {0, -90}, Confetti);
    AddSpray(cards.Add("Leaves: sink from a line"), {0, 130}, Leaves);
    AddSpray(cards.Add("Sparkles: add light"), {}, Sparkles);
    AddSpray(cards.Add("Rays: as long as they are fast"), {}, Rays);
    AddSpray(cards.Add("Waves: grow"), {}, Waves);
    AddSpray(cards.Add("Smoke: rises from a box"), {0, -90}, Smoke);
    AddWater(cards.Add("Bubbles: end at a line"));
    AddSpray(cards.Add("Rockets: face their way, from a ring"), {}, Darts);
    AddSpray(cards.Add("One picture after another"), {0, -100}, Changing);
    AddComet(cards.Add("A trail, and dust that stays behind"));
}

} // namespace Quillmont::App
