#include "app/gallery/Gallery.h"
#include "base/Log.h"
#include "platform/device/Screen.h"
#include "platform/draw/Canvas.h"
#include "platform/input/Input.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Scene.h"

namespace Quillmont::App {
namespace {

using namespace Platform;

constexpr Vec2 STAGE{1080, 1920};
constexpr float UNITS = 0.01f; ///< of the world in one canvas unit

/// Builds the page on show and turns to the next one.
class Gallery final : public Component {
    COMPONENT(Gallery)
public:
    void Open(int page) {
        const auto pages = GalleryPages();
        const int count = static_cast<int>(pages.size());
        _page = (page % count + count) % count;
        GetTransform().Owner().DestroyChildren();
        SceneObject& world = SceneObject::Create("World", &GetTransform());
        SceneObject& canvas = SceneObject::Create("Canvas", &GetTransform(), SceneObject::EKind::Ui);
        canvas.Add<Canvas>().SetOrder(1);
        canvas.GetRect().SetSizeDelta(STAGE);
        canvas.GetTransform().SetLocalScale({UNITS, UNITS, UNITS});
        const GalleryPage& shown = pages[static_cast<std::size_t>(_page)];
        Base::Log::Info(std::string("gallery: ") + shown.name);
        shown.build({world.GetTransform(), canvas.GetRect()});
    }

private:
    void OnAwake() override { WantFrames(true); }
    void OnFrame() override {
        if (Input::KeyWentDown(EKey::Right)) Open(_page + 1);
        if (Input::KeyWentDown(EKey::Left)) Open(_page - 1);
        // Only the bottom edge turns pages, so that everything above it can be tried out.
        if (!Input::ButtonWentDown() || Input::PointerPosition().y > Screen::Size().y * 0.04f) return;
        Open(Input::PointerPosition().x < Screen::Size().x / 2 ? _page - 1 : _page + 1);
    }

    int _page = 0;
};
DECLARE_COMPONENT(Gallery, Component) {}

/// The whole stage is seen on every screen.
class StageCamera final : public Component {
    COMPONENT(StageCamera)
    void OnAwake() override {
        WantFrames(true);
        OnFrame();
    }
    void OnFrame() override {
        const Vec2 screen = Screen::Size();
        Owner().Get<Camera>().SetSize(UNITS / 2 * std::max(STAGE.y, STAGE.x * screen.y / std::max(1.0f, screen.x)));
    }
};
DECLARE_COMPONENT(StageCamera, Component) {}

} // namespace

void ShowGallery(std::string_view firstPage) {
    SceneObject& eye = SceneObject::Create("MainCamera");
    eye.GetTransform().SetLocalPosition({0, 0, -100});
    Camera& camera = eye.Add<Camera>();
    camera.settings.clears = true;
    camera.settings.clearColor = *ParseHexColor("#5d3a6b");
    eye.Add<StageCamera>();

    const auto pages = GalleryPages();
    int first = 0;
    for (std::size_t i = 0; i < pages.size(); ++i)
        if (firstPage == pages[i].name) first = static_cast<int>(i);
    SceneObject::Create("Gallery").Add<Gallery>().Open(first);
}

} // namespace Quillmont::App
