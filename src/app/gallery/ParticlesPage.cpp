#include "app/gallery/Exhibits.h"
#include "platform/draw/TrailRenderer.h"
#include "platform/loop/Time.h"
#include "platform/particles/ParticleSystem.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

/// Flies a figure of eight.
class Comet final : public Component {
    COMPONENT(Comet)
public:
    Vec2 middle;

private:
    void OnAwake() override {
        WantFrames(true);
        OnFrame();
    }
    void OnFrame() override {
        const auto time = static_cast<float>(Time::Now()) * 2.5f;
        GetTransform().SetLocalPosition(middle + Vec2{std::sin(time) * 380, std::sin(2 * time) * 90});
    }
};
DECLARE_COMPONENT(Comet, Component) {}

void AddSpray(Transform& canvas, const char* caption, Vec2 place,
              const std::function<void(ParticleSettings&)>& change) {
    SceneObject& object = SceneObject::Create("Spray", &canvas, SceneObject::EKind::Plain);
    object.GetTransform().SetLocalPosition(place);
    object.SetActive(false);
    ParticleSettings& settings = object.Add<ParticleSystem>().settings;
    settings.loops = true;
    settings.duration = 1.2f;
    change(settings);
    object.SetActive(true);
    AddCaption(canvas, caption, place + Vec2{0, -170});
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

} // namespace

/// One of each kind of spray, and a comet whose dust stays where it was.
void ParticlesPage(const GalleryStage& stage) {
    Transform& canvas = stage.canvas;
    AddSpray(canvas, "crumbs", {-260, 700}, Crumbs);
    AddSpray(canvas, "sparkles", {260, 700}, Sparkles);
    AddSpray(canvas, "confetti", {-260, 250}, Confetti);
    AddSpray(canvas, "leaves", {260, 330}, Leaves);
    AddSpray(canvas, "rays", {-260, -120}, Rays);
    AddSpray(canvas, "waves", {260, -120}, Waves);

    SceneObject& object = SceneObject::Create("Comet", &canvas, SceneObject::EKind::Plain);
    object.SetActive(false);
    object.Add<Comet>().middle = {0, -520};
    auto& trail = object.Add<TrailRenderer>();
    trail.SetWidth(50, 0);
    trail.SetLifetime(0.7f);
    Gradient fire;
    fire.colors = {{0, ParseHtmlColor("#ffe9a0")}, {0.4f, ParseHtmlColor("#ff9d4a")}, {1, ParseHtmlColor("#cf3d4b")}};
    fire.alphas = {{0, 0.9f}, {1, 0}};
    trail.SetColors(fire);
    SceneObject& dust = SceneObject::Create("Dust", &object.GetTransform(), SceneObject::EKind::Plain);
    dust.SetActive(false);
    ParticleSettings& settings = dust.Add<ParticleSystem>().settings;
    Sparkles(settings);
    settings.rate = 40;
    settings.shapeSize = {12, 0};
    settings.size = {10, 40};
    settings.worldSpace = true;
    settings.warm = false;
    dust.SetActive(true);
    object.SetActive(true);
    AddPicture(object.GetTransform(), "fx-star", {}, 0.7f).SetColor(ParseHtmlColor("#fff3dc"));
    AddCaption(canvas, "a trail, and dust that stays behind", {0, -700});
}

} // namespace Quillmont::App
