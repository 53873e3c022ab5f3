/*
 * Fills a page of cards with looping particle effects, most of them described purely as data in a
 * table. Each entry holds a name, a position and a piece of JSON that is wrapped into a whole
 * object and put on a masked card. The bubbles go through the same steps but also get a visible
 * line as their ceiling, and the last card holds a comet moved by its own component, with a trail
 * and dust behind it.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"
#include "platform/draw/Canvas.h"
#include "platform/loop/Time.h"
#include "platform/particles/ParticleSystem.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

struct Spray {
    const char* name;
    Vec2 place;
    // The inside of a JSON object without its braces. It is appended after "loops": true and a
    // comma, so it must start with a key and must not end with a comma.
    const char* settings;
};

// Since each of these loops, a burst comes again with every round: Crumbs last 0.9 at most in a
// round of 1.2, so one burst is gone before the next. A steady rate times the life tells how many
// are in the air, as with Leaves, where 5 * 3 makes about 15. Sizes over life are factors: Waves
// of size 260 start at 0.1, which is 26, and end at the full 260.
constexpr Spray SPRAYS[] = {
    {"Crumbs: a burst that falls",
     {0, 30},
     R"("duration": 1.2, "bursts": [{"time": 0, "count": [12, 16]}], "life": [0.5, 0.9], "speed": [150, 420],
        "drag": 0.9, "gravity": [0, -500], "size": [22, 48], "spin": [-400, 400], "sizeOverLife": [[0, 1], [0.6, 1], [1, 0]],
        "sprites": ["simpleTile-ps-red-1", "simpleTile-ps-red-2", "simpleTile-ps-red-3", "simpleTile-ps-red-4", "simpleTile-ps-red-5"])"},
    {"Confetti: two colours and all between",
     {0, -90},
     R"("duration": 2, "bursts": [{"time": 0, "count": 40}], "life": [1.4, 2], "direction": [50, 130],
        "speed": [300, 800], "drag": 0.92, "gravity": [0, -260], "size": [14, 26], "spin": [-500, 500], "color": "#ff8d6b", "otherColor": "#8fe06b",
        "colorOverLife": {"alphas": [{"at": 0.8, "alpha": 1}, {"at": 1, "alpha": 0}]}, "sprites": ["fx-confetti-1", "fx-confetti-2", "fx-confetti-3", "fx-confetti-4", "fx-confetti-5"])"},
    {"Leaves: sink from a line",
     {0, 130},
     R"("rate": 5, "warm": true, "shape": "Line", "shapeSize": [300, 0], "direction": [250, 290], "speed": [40, 80], "life": 3, "size": [26, 46],
        "spin": [-120, 120], "color": "#ffb35c", "otherColor": "#d9553f", "sprites": ["fx-leaf-1", "fx-leaf-2", "fx-leaf-3"],
        "colorOverLife": {"alphas": [{"at": 0, "alpha": 0}, {"at": 0.15, "alpha": 1}, {"at": 0.8, "alpha": 1}, {"at": 1, "alpha": 0}]})"},
    {"Sparkles: add light",
     {},
     R"("rate": 18, "warm": true, "adds": true, "shape": "Circle", "shapeSize": [90, 0], "speed": [0, 20], "life": [0.5, 1], "size": [20, 70], "spin": 90,
        "color": "#ffe08a", "sizeOverLife": [[0, 0], [0.3, 1], [1, 0]], "sprites": ["fx-sparkle"])"},
    {"Rays: as long as they are fast",
     {},
     R"("duration": 1.2, "bursts": [{"time": 0, "count": 24}], "adds": true, "life": [0.3, 0.6], "speed": [300, 600], "drag": 0.95, "size": [10, 18],
        "stretch": 0.2, "color": "#a8e4ff", "colorOverLife": {"alphas": [{"at": 0.3, "alpha": 1}, {"at": 1, "alpha": 0}]})"},
    {"Waves: grow",
     {},
     R"("rate": 2, "warm": true, "adds": true, "speed": 0, "life": 1, "size": 260, "sizeOverLife": [[0, 0.1], [0.5, 0.8], [1, 1]], "sprites": ["fx-ring"],
        "colorOverLife": {"alphas": [{"at": 0, "alpha": 1}, {"at": 1, "alpha": 0}]})"},
    {"Smoke: rises from a box",
     {0, -90},
     R"("rate": 14, "warm": true, "shape": "Box", "shapeSize": [60, 10], "direction": [80, 100], "speed": [60, 110], "drag": 0.4, "life": [1.2, 2],
        "size": [60, 100], "spin": [-40, 40], "color": "#fff3dc", "otherColor": "#c9a9b8", "sizeOverLife": [[0, 0.4], [1, 1.4]], "sprites": ["fx-puff"],
        "colorOverLife": {"alphas": [{"at": 0, "alpha": 0}, {"at": 0.2, "alpha": 0.5}, {"at": 1, "alpha": 0}]})"},
    {"Rockets: face their way, from a ring",
     {},
     R"("rate": 12, "warm": true, "shape": "Ring", "shapeSize": [30, 0], "facesWay": true, "speed": [130, 200], "life": 0.8, "size": [50, 70],
        "sizeOverLife": [[0, 0], [0.2, 1], [1, 0.4]], "sprites": ["rocket"])"},
    {"One picture after another",
     {0, -100},
     R"("rate": 4, "warm": true, "shape": "Line", "shapeSize": [260, 0], "direction": 90, "speed": [150, 260], "gravity": [0, -200], "life": 2.2, "size": 64,
        "spriteRate": 6, "sprites": ["simpleTile-red", "simpleTile-blue", "simpleTile-green", "simpleTile-yellow", "simpleTile-purple"],
        "colorOverLife": {"alphas": [{"at": 0, "alpha": 0}, {"at": 0.1, "alpha": 1}, {"at": 0.8, "alpha": 1}, {"at": 1, "alpha": 0}]})"},
};
// Kept out of the table because the page needs the object that AddSpray returns, to give it a
// ceiling.
constexpr Spray BUBBLES{
    "Bubbles: end at a line",
    {0, -130},
    R"("rate": 9, "warm": true, "shape": "Line", "shapeSize": [300, 0], "direction": 90, "speed": [70, 130], "life": 4, "size": [16, 42],
        "sprites": ["fx-bubble"])"};

// The dust is a child of the moving object, but "worldSpace" leaves its particles where they were
// born instead of carrying them along. The head is a plain picture at the centre, so it leads both
// the dust and the trail.
constexpr std::string_view COMET =
    R"({"components": {"Comet": {}, "TrailRenderer": {"startWidth": 44, "endWidth": 0, "lifetime": 0.6, "colors": {
        "colors": [{"at": 0, "color": "#ffe9a0"}, {"at": 0.4, "color": "#ff9d4a"}, {"at": 1, "color": "#cf3d4b"}], "alphas": [{"at": 0, "alpha": 0.9}, {"at": 1, "alpha": 0}]}}},
    "children": [
        {"name": "Dust", "components": {"ParticleSystem": {"settings": {"loops": true, "rate": 40, "adds": true, "worldSpace": true, "shape": "Circle", "shapeSize": [12, 0], "speed": [0, 20], "life": [0.5, 1],
            "size": [10, 40], "spin": 90, "color": "#ffe08a", "sizeOverLife": [[0, 0], [0.3, 1], [1, 0]], "sprites": ["fx-sparkle"]}}}},
        {"name": "Head", "rect": {"size": [80, 80]}, "components": {"Image": {"sprite": "fx-star", "color": "#fff3dc"}}}]})";

/// Flies a figure of eight.
class Comet final : public Component {
    COMPONENT(Comet)
    void OnAwake() override {
        WantFrames(true);
        // Puts the comet on its path at once, so that it doesn't wait at the centre of the card
        // for its first frame.
        OnFrame();
    }
    void OnFrame() override {
        const auto time = static_cast<float>(Time::Now()) * 2.5f;
        // The height swings twice while the width swings once, which makes the eight. At time π/4
        // the comet is at about (134, 80), at π/2 at (190, 0), and at 3π/4 at (134, -80). With the
        // factor of 2.5 above, one round takes 2π / 2.5, about 2.5 on the clock of Time::Now.
        GetTransform().SetLocalPosition(Vec2{std::sin(time) * 190, std::sin(2 * time) * 80});
    }
};
DECLARE_COMPONENT(Comet, Component) {}

SceneObject& AddSpray(Cards& cards, const Spray& spray) {
    // The opening text leaves four braces open, and the four at the end close them, so the
    // settings themselves have to be balanced.
    SceneObject& object =
        cards.Add(spray.name, std::string(R"({"components": {"ParticleSystem": {"settings": {"loops": true, )") +
                                  spray.settings + "}}}}");
    object.GetTransform().SetLocalPosition(spray.place);
    // The mask goes on the parent that the card gave the spray, not on the spray itself, so
    // particles that fly far are cut off there and don't cover the neighbouring cards.
    object.GetTransform().Parent()->Owner().Add<Mask>();
    return object;
}

} // namespace

/// One of each kind of spray, and a comet whose dust stays where it was.
void ParticlesPage(const GalleryStage& stage) {
    // Has to come before the last card, whose text names Comet.
    ComponentTypes::Add(Comet::StaticType());
    Cards cards(stage.canvas, {480, 360});
    for (const Spray& spray : SPRAYS) AddSpray(cards, spray);
    SceneObject& bubbles = AddSpray(cards, BUBBLES);
    // The line hangs from the same parent as the bubbles, 190 above their start at -130. Even the
    // slowest could rise 70 * 4 = 280 in its life, so it is the line that ends them and not their
    // age.
    SpriteRenderer& surface = AddFrame(*bubbles.GetTransform().Parent(), "white", {0, 60}, {400, 4});
    surface.SetColor(ParseHtmlColor("#a8e4ff"));
    bubbles.Get<ParticleSystem>().SetCeiling(&surface.GetTransform());
    cards.Add("A trail, and dust that stays behind", COMET);
}

} // namespace Quillmont::App
