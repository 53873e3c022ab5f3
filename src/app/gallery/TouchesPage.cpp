/*
 * Builds a scene of ten tiles that fingers can press and drag, with two UI panels over it. Toy
 * handles the presses and drags that reach a single tile, while FingerLog listens to gestures on
 * the whole screen, lists them in a label and scales the common parent of the tiles. TouchesPage
 * ties them together: it puts SceneTouches on the main camera, makes the tiles under one transform
 * and gives that transform to the log.
 */
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "base/Text.h"
#include "platform/draw/Camera.h"
#include "platform/input/Gestures.h"
#include "platform/input/HitArea.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Label.h"
#include "platform/ui/PointerEvents.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

// The stretched anchors make the width relative: -80 leaves 40 free at either side of the canvas.
constexpr std::string_view PANEL =
    R"({"rect": {"anchors": "bottom-stretch", "pivot": [0.5, 0], "position": [0, 40], "size": [-80, 180]},
    "components": {"Image": {"sprite": "frame-card", "mode": "Sliced"}},
    "children": [{"name": "Text", "rect": {"anchors": "stretch", "size": [-80, -60]},
        "components": {"Label": {"size": 34, "color": "#7b3b2e", "text": "Pull the tiles about. Fingers that begin on this panel do not reach them."}}}]})";
// This panel lets touches through, so a tile lying beneath it can still be taken hold of.
constexpr std::string_view HEARD =
    R"({"rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "position": [0, -40], "size": [-80, 150]},
    "components": {"Image": {"sprite": "frame-dark", "mode": "Sliced", "catchesTouches": false}},
    "children": [{"name": "Text", "rect": {"anchors": "stretch", "size": [-60, -30]},
        "components": {"Label": {"size": 44, "minSize": 24, "color": "#fbe3bf", "text": "Touch the screen"}}}]})";

/// Lies in the scene, swells when it is pressed, and can be carried about.
class Toy final : public Component, public IPressHandler, public IDragHandler {
    COMPONENT(Toy)
public:
    void OnPointerDown(const PointerEvent&) override {
        // Moves the pressed tile behind its siblings in the order of children.
        GetTransform().SetAsLast();
        Swell(1.25f, EEase::OutQuad);
    }
    void OnPointerUp(const PointerEvent&) override { Swell(1, EEase::OutBack); }
    // The centre of the tile goes straight to the finger's point in the world, whatever spot was
    // pressed, and z stays 0.
    void OnDrag(const PointerEvent& event) override { GetTransform().SetPosition({event.world.XY(), 0}); }

private:
    void Swell(float scale, EEase ease) {
        // A quick tap releases the tile before the 0.2 seconds of swelling are over. Ending that
        // tween first keeps two of them from writing the same scale.
        Tweens::KillTarget(GetTransform());
        Tweens::Scale(GetTransform(), scale, 0.2f).SetEase(ease);
    }
};
DECLARE_COMPONENT(Toy, Component) {}

/// Writes down what fingers do. Two of them, or the wheel, change the size of the toys.
class FingerLog final : public Component {
    COMPONENT(FingerLog)
public:
    // Set by TouchesPage right after the component is added; OnFrame needs it as soon as a pinch
    // changes.
    Ref<Transform> toys;

private:
    void OnAwake() override {
        Hear(Gestures::WentDown(), "down");
        Hear(Gestures::WentUp(), "up");
        Hear(Gestures::Tapped(), "tap");
        Hear(Gestures::Swiped(), "swipe");
        WantFrames(true);
    }
    void Hear(Gestures::FingerEvent& event, std::string what) {
        // The subscriptions are kept in _heard for as long as the component lives. The lambda
        // copies what, because the parameter is gone once Hear returns.
        _heard.push_back(event.Subscribe(Base::Bind(this, [this, what](const Finger&) {
            _words.push_back(what);
            // Nine words stay: the tenth pushes out the oldest.
            if (_words.size() > 9) _words.erase(_words.begin());
            Owner().Get<Label>().SetText(Base::Join(_words, ", "));
        })));
    }
    void OnFrame() override {
        const float pinch = Gestures::Pinch(Gestures::BesideUi(2), 0.1f);
        // Dividing means that a factor below 1 enlarges: 0.8 makes the toys 1.25 times as large.
        // The result builds on the present scale, so changes add up from frame to frame.
        if (pinch != 1) toys->SetLocalScale(toys->LocalScale() / pinch);
    }

    std::vector<std::string> _words;
    std::vector<Base::Subscription> _heard;
};
DECLARE_COMPONENT(FingerLog, Component) {}

void AddToy(Transform& parent, std::string_view picture, Vec2 place) {
    Transform& toy = AddActor(parent, picture, place);
    toy.Owner().Add<BoxArea>().SetBox({}, {112, 112, 0});
    toy.Owner().Add<Toy>();
}

} // namespace

/// Fingers on what lies in the scene, and beside it.
void TouchesPage(const GalleryStage& stage) {
    Camera::Main()->Owner().GetOrAdd<SceneTouches>();
    Transform& toys = SceneObject::Create("Toys", &stage.world).GetTransform();
    for (int i = 0; i < 10; ++i) {
        constexpr const char* PICTURES[] = {"simpleTile-red", "simpleTile-purple", "simpleTile-yellow",
                                            "simpleTile-green", "simpleTile-blue"};
        // Five columns from -380 to 380 and two rows at -60 and 130. Tile 7 is in column 2 of row
        // 1, at {0, 130}, and is yellow.
        AddToy(toys, PICTURES[i % 5], {static_cast<float>(i % 5) * 190 - 380, static_cast<float>(i / 5) * 190 - 60});
    }
    MakeFromText(stage.canvas, PANEL);
    MakeFromText(stage.canvas, HEARD).FindChild("Text")->Add<FingerLog>().toys = toys;
}

} // namespace Quillmont::App
