#include "app/gallery/Exhibits.h"
#include "app/gallery/UiStage.h"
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

/// Lies in the scene, swells when it is pressed, and can be carried about.
class Toy final : public Component, public IPressHandler, public IDragHandler {
    COMPONENT(Toy)
public:
    void OnPointerDown(const PointerEvent&) override {
        GetTransform().SetAsLast();
        Swell(1.25f, EEase::OutQuad);
    }
    void OnPointerUp(const PointerEvent&) override { Swell(1, EEase::OutBack); }
    void OnDrag(const PointerEvent& event) override { GetTransform().SetPosition({event.world.XY(), 0}); }

private:
    void Swell(float scale, EEase ease) {
        Tweens::KillTarget(GetTransform());
        Tweens::Scale(GetTransform(), scale, 0.2f).SetEase(ease);
    }
};
DECLARE_COMPONENT(Toy, Component) {}

/// Writes down what fingers do. Two of them, or the wheel, change the size of the toys.
class FingerLog final : public Component {
    COMPONENT(FingerLog)
public:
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
        _heard.push_back(event.Subscribe(Base::Bind(this, [this, what](const Finger&) {
            _words.push_back(what);
            if (_words.size() > 9) _words.erase(_words.begin());
            Owner().Get<Label>().SetText(Base::Join(_words, ", "));
        })));
    }
    void OnFrame() override {
        const float pinch = Gestures::Pinch(Gestures::BesideUi(2), 0.1f);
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

void TouchesPage(const GalleryStage& stage) {
    Camera::Main()->Owner().GetOrAdd<SceneTouches>();
    Transform& toys = SceneObject::Create("Toys", &stage.canvas).GetTransform();
    const std::array pictures{"simpleTile-red", "simpleTile-purple", "simpleTile-yellow", "simpleTile-green",
                              "simpleTile-blue"};
    for (std::size_t i = 0; i < 15; ++i)
        AddToy(toys, pictures[i % 5], {static_cast<float>(i % 5) * 190 - 380, static_cast<float>(i / 5) * 190 - 190});

    UiRect& canvas = OpenUiStage(stage);
    MakeFromText(canvas,
                 R"({"rect": {"anchors": "bottom-stretch", "pivot": [0.5, 0], "position": [0, 90], "size": [-80, 200]},
        "components": {"Image": {"sprite": "frame-inset", "mode": "Sliced"}},
        "children": [{"name": "Text", "rect": {"anchors": "stretch", "size": [-60, -40]},
            "components": {"Label": {"size": 32, "color": "#7b3b2e", "text": "Pull the tiles about. Fingers that begin on this panel do not reach them."}}}]})");
    MakeFromText(canvas,
                 R"({"rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "position": [0, -60], "size": [-60, 130]},
        "components": {"Label": {"size": 44, "color": "#fbe3bf", "text": "Touch the screen"}}})")
        .Add<FingerLog>()
        .toys = toys;
}

} // namespace Quillmont::App
