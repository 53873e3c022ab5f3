/*
 * Runs the gallery: a camera, one canvas with a backdrop and a bar, and between them the page on
 * show. ShowGallery sets these up and opens the first page; from then on the bar's buttons and the
 * arrow keys call Gallery::Open with the neighbouring number. Open discards the objects of the old
 * page and hands the new one a fresh canvas and world to build in. Bundles, default font and
 * scaler have to be there before the Gallery component is added, since its OnAwake uses them.
 */
#include "app/gallery/Gallery.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Widgets.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/audio/AudioController.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/draw/Canvas.h"
#include "platform/input/Input.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/CanvasScaler.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::App {
namespace {

using namespace Platform;

constexpr float UNITS = 0.01f; ///< of the world in one canvas unit

// Order -1 puts the picture behind the world of a page, while the gallery's canvas has order 1 and
// lies before it. It lets touches through, so it takes none from the page.
constexpr std::string_view BACKDROP = R"({"rect": {"anchors": "stretch", "size": [0, 0]},
    "components": {"Canvas": {"ownOrder": true, "order": -1}},
    "children": [{"name": "Picture", "components": {"Image": {"sprite": "shared-bg", "catchesTouches": false}, "AspectFitter": {"fit": "Cover"}}}]})";

// The height of 100 is repeated in Gallery::Open as the lower margin of the page, so the two must
// change together. The title reaches 190 units to each side of the middle and so stays between the
// buttons at -260 and 260.
constexpr std::string_view BAR = R"({"rect": {"anchors": "bottom-stretch", "pivot": [0.5, 0], "size": [0, 100]},
    "children": [
        {"name": "Ground", "rect": {"size": [560, 72]}, "components": {"Image": {"sprite": "frame-dark", "mode": "Sliced"}}},
        {"name": "Title", "rect": {"size": [380, 60]}, "components": {"Label": {"size": 36, "minSize": 16, "color": "#fff3dc"}}},
        {"name": "Back", "template": "ButtonRoundOrange", "scale": 0.75, "rect": {"position": [-260, 0]}, "children": [{"name": "Face", "children": [{"name": "Icon", "components": {"Image": {"sprite": "sign-back"}}}]}]},
        {"name": "Next", "template": "ButtonRoundOrange", "scale": 0.75, "rect": {"position": [260, 0]}, "children": [{"name": "Face", "children": [{"name": "Icon", "components": {"Image": {"sprite": "sign-next"}}}]}]}
    ]})";

// The setters do nothing, so no page can switch the sound off for the ones after it.
class SoundsOn final : public Core::BaseSettingsController {
    bool IsMusicEnabled() const override { return true; }
    void SetMusicEnabled(bool) override {}
    bool IsSoundsEnabled() const override { return true; }
    void SetSoundsEnabled(bool) override {}
};

/// The game's buttons want to be heard.
void SwitchSoundsOn() {
    // Static, so it outlives the Gallery and whatever AudioController keeps of it stays valid.
    static SoundsOn settings;
    Core::AudioController::Init(settings);
    if (auto sounds = Assets::Find<AudioDatabase>("SharedAudioDatabase"))
        Core::AudioController::AddDatabase(std::move(sounds));
}

/// Builds the page on show and turns to the next one.
class Gallery final : public Component {
    COMPONENT(Gallery)
public:
    void Open(int page) {
        const auto pages = GalleryPages();
        const int count = static_cast<int>(pages.size());
        // The remainder of a negative number is negative in C++, hence the second step. With 12
        // pages, -1 gives -1, then 11, and 12 gives 0, so turning wraps at both ends. There is at
        // least one page here, or NumberOf would have thrown.
        _page = (page % count + count) % count;
        // The world has no parent and would not go with the canvas, so each is destroyed by
        // itself. Both are empty on the first call.
        for (const Ref<SceneObject>& old : {_world, _canvas})
            if (old) old->Destroy();
        const GalleryPage& shown = pages[static_cast<std::size_t>(_page)];
        Base::Log::Info(std::string("gallery: ") + shown.name);
        _title->SetText(Base::Format("{0}   {1} / {2}", shown.name, _page + 1, count));

        _world = SceneObject::Create("World", nullptr, SceneObject::EKind::Plain);
        // Pages place things in canvas units: 300 there is 3 in the world.
        _world->GetTransform().SetLocalScale({UNITS, UNITS, UNITS});
        _canvas = SceneObject::Create("Page", &GetTransform());
        UiRect& canvas = _canvas->GetRect();
        canvas.SetAnchors({0, 0}, {1, 1});
        canvas.SetOffsetMin({0, 100});
        canvas.SetOffsetMax({0, 0});
        shown.build({canvas, _world->GetTransform()});
    }

private:
    void OnAwake() override {
        SwitchSoundsOn();
        _screen = Screen::Changed().Subscribe(Base::Bind(this, &Gallery::Follow));
        // The subscription tells of changes alone, so the first fit is made by hand.
        Follow();
        UiRect& canvas = Owner().GetRect();
        MakeFromText(canvas, BACKDROP);
        SceneObject& bar = MakeFromText(canvas, BAR);
        _title = bar.FindChild("Title")->Get<Label>();
        Turn(*bar.FindChild("Back"), -1);
        Turn(*bar.FindChild("Next"), 1);
        WantFrames(true);
    }
    void OnDestroyed() override { Core::AudioController::Dispose(); }
    /// Turns the canvas with the screen, as a game does when it starts.
    void Follow() { Owner().Get<CanvasScaler>().FitScreen(); }
    void Turn(SceneObject& button, int step) {
        // The step is captured, not a page number: _page is read at the click, so the button goes
        // on from whatever page is shown then.
        button.Get<Ui::BaseButton>().AddClickListener(
            Base::Bind(this, [this, step](Ui::BaseButton&) { Open(_page + step); }));
    }
    void OnFrame() override {
        if (Input::KeyWentDown(EKey::Right)) Open(_page + 1);
        if (Input::KeyWentDown(EKey::Left)) Open(_page - 1);
    }

    int _page = 0;
    Ref<SceneObject> _world, _canvas;
    Ref<Label> _title;
    Base::Subscription _screen;
};
DECLARE_COMPONENT(Gallery, Component) {}

// An empty name means the first page. An unknown one throws an error that lists all the names,
// gathered while searching.
int NumberOf(std::string_view name) {
    const auto pages = GalleryPages();
    std::string names;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        if (name.empty() || name == pages[i].name) return static_cast<int>(i);
        names += std::string(" ") + pages[i].name;
    }
    throw Base::Error("the gallery has no page " + std::string(name) + ", only" + names);
}

} // namespace

void ShowGallery(std::string_view firstPage) {
    // Done first, so that a wrong name fails before any bundle or object is made.
    const int page = NumberOf(firstPage);
    OpenBundles();
    // The font comes from the bundles just opened, and the labels of the bar, which name none,
    // need it.
    Label::SetDefaultFont(GameText(40).font);
    SceneObject& eye = SceneObject::Create("MainCamera");
    eye.GetTransform().SetLocalPosition({0, 0, -100});
    Camera& camera = eye.Add<Camera>();
    camera.settings.clears = true;
    camera.settings.layers = 1; // pages draw other layers with cameras of their own
    SceneObject& canvas = SceneObject::Create("Gallery", nullptr, SceneObject::EKind::Ui);
    canvas.Add<Canvas>().SetCamera(&camera);
    canvas.Get<Canvas>().SetOrder(1);
    // Must come before the Gallery, whose OnAwake already fits the scaler to the screen.
    canvas.Add<CanvasScaler>();
    canvas.Add<Gallery>().Open(page);
}

} // namespace Quillmont::App
