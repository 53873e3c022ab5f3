/*
 * Sets up a canvas with its own camera that follows the shape of the screen, and makes objects on
 * it from template text. OpenUiStage prepares what the labels and buttons rely on, the default
 * font and the sounds, before it creates the camera and the canvas. MakeFromText parses a text
 * with GalleryAssets as the source of the pictures and templates it names.
 */
#include "app/gallery/UiStage.h"
#include "app/gallery/Exhibits.h"
#include "core/audio/AudioController.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"
#include "platform/ui/CanvasScaler.h"
#include "platform/ui/Label.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

/// Turns the canvas with the screen, as a game does when it starts.
class ScreenFollower final : public Component {
    COMPONENT(ScreenFollower)
    void OnAwake() override {
        _screen = Screen::Changed().Subscribe(Base::Bind(this, &ScreenFollower::Follow));
        // The subscription tells only of later changes, so the first fit is made by hand.
        Follow();
    }
    void Follow() { Owner().Get<CanvasScaler>().FitScreen(); }
    Base::Subscription _screen;
};
DECLARE_COMPONENT(ScreenFollower, Component) {}

// Fixed answers for the audio controller: music and sounds are on, and attempts to change that
// have no effect.
class SoundsOn final : public Core::BaseSettingsController {
    bool IsMusicEnabled() const override { return true; }
    void SetMusicEnabled(bool) override {}
    bool IsSoundsEnabled() const override { return true; }
    void SetSoundsEnabled(bool) override {}
};

/// The game's buttons want to be heard. Once for all pages.
void SwitchSoundsOn() {
    static auto* settings = new SoundsOn;
    // A static local is initialised once, so opening further pages does not run Init again. The
    // settings stay allocated, which keeps the reference given to the controller valid. Without
    // the database the step is skipped.
    static const bool isOn = [] {
        Core::AudioController::Init(*settings);
        if (auto sounds = Assets::Find<AudioDatabase>("SharedAudioDatabase"))
            Core::AudioController::AddDatabase(std::move(sounds));
        return true;
    }();
    (void)isOn;
}

class GalleryAssets final : public IAssetSource {
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
        if (kind == EAssetKind::Sprite) return GamePicture(name);
        const std::string_view text = kind == EAssetKind::Template ? WidgetText(name) : std::string_view();
        if (text.empty()) return Assets::All().Find(kind, name);
        return Template::Parse(std::string(name), Base::Json::Parse(text), *this);
    }
};

} // namespace

UiRect& OpenUiStage(const GalleryStage& stage) {
    // Comes before any label of the page is made. Only the font is taken, so the size 40 does not
    // matter.
    Label::SetDefaultFont(GameText(40).font);
    SwitchSoundsOn();
    SceneObject& eye = SceneObject::Create("UiCamera", &stage.world);
    eye.GetTransform().SetLocalPosition({0, 0, -100});
    Camera& camera = eye.Add<Camera>();
    camera.settings.depth = 1;
    camera.settings.layers = 0; // nothing but its canvas
    SceneObject& canvas = SceneObject::Create("UiStage", &stage.world, SceneObject::EKind::Ui);
    canvas.Add<Canvas>().SetCamera(&camera);
    canvas.Add<CanvasScaler>();
    // Added after CanvasScaler, which Follow looks up on the same object.
    canvas.Add<ScreenFollower>();
    return canvas.GetRect();
}

// Every direct child of the page must have a child called Caption that carries a Label.
void NameExhibits(const SceneObject& page) {
    for (const Transform* exhibit : page.GetTransform().Children())
        exhibit->Owner().FindChild("Caption")->Get<Label>().SetText(exhibit->Owner().Name());
}

SceneObject& MakeFromText(UiRect& parent, std::string_view text) {
    GalleryAssets assets;
    return Template::Parse("Exhibit", Base::Json::Parse(text), assets)->Instantiate(&parent);
}

} // namespace Quillmont::App
