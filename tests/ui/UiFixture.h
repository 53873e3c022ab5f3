/*
 * Builds the small world in which the UI tests run: an upright screen, a scheduler, a camera, a
 * canvas fitted to the screen, and a game that only records or echoes what it is asked. The
 * constructor sets the global state and the destructor resets it, so tests do not inherit it from
 * each other. Tests instantiate templates below `canvas`, report input, and advance time with
 * `Frames`.
 */
#pragma once
#include "core/scheduler/Juggler.h"
#include "platform/SceneFixture.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/files/Files.h"
#include "platform/input/Input.h"
#include "platform/scene/Template.h"
#include "platform/ui/CanvasScaler.h"
#include "ui/RegisterComponents.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Ui {

using namespace Platform;

/// Remembers which sounds were asked for.
class SilentGame : public IUiGame {
public:
    void PlaySound(Component&, const std::string& clip, float) const override { sounds.push_back(clip); }
    // The place comes back in angle brackets, so a test can read from a label which text was asked
    // for.
    std::string Text(std::string_view place) const override { return "<" + std::string(place) + ">"; }
    // Mutable because `PlaySound` is const in the interface.
    mutable std::vector<std::string> sounds;
};

/// A canvas on an upright screen, a running scheduler and the game's own templates.
class FrameworkTest : public SceneTest {
protected:
    FrameworkTest() {
        OpenBundles();
        Input::Reset();
        // Must come before `FitScreen` below, which fits the canvas to this size.
        Screen::SetSize({1080, 1920});
        Core::Juggler::Reset();
        SceneObject::Create("Juggler").Add<Core::Juggler>();
        Core::Juggler::Execute();
        Camera& camera = SceneObject::Create("UiCamera").Add<Camera>();
        camera.GetTransform().SetPosition({0, 0, -100});
        SceneObject& root = SceneObject::Create("UICanvas", nullptr, SceneObject::EKind::Ui);
        root.Add<Canvas>().SetCamera(&camera);
        root.Add<CanvasScaler>().FitScreen();
        canvas = &root.GetRect();
        IUiGame::Set(game);
    }
    ~FrameworkTest() override {
        // The loop and the scenes end first; the game is withdrawn only after the objects that may
        // ask for it are gone.
        Loop::Quit();
        Scenes::Reset();
        Core::Juggler::Reset();
        IUiGame::Set(nullptr);
        Input::Reset();
        Screen::Set({});
    }

    SceneObject& Make(std::string_view name) { return Assets::Get<Template>(name)->Instantiate(canvas); }
    template<class C>
    C& Make(std::string_view name) {
        return Make(name).Get<C>();
    }

    /// On the middle of an object, which must not be covered.
    static void Tap(const SceneObject& object) {
        const Camera& camera = *Camera::All().front();
        const Vec2 place =
            camera.WorldToScreen(object.GetRect().ToWorldPoint(object.GetRect().LocalRect().Center())).XY();
        // Press and release go into separate frames, so each is handled by itself.
        Input::Report({.kind = InputEvent::EKind::Down, .position = place});
        Frames(1, 0.02f);
        Input::Report({.kind = InputEvent::EKind::Up, .position = place});
        Frames(1, 0.02f);
    }

    // Belongs to the scene, so it must not be used once the scenes have been reset.
    UiRect* canvas;
    std::shared_ptr<SilentGame> game = std::make_shared<SilentGame>();

private:
    static void OpenBundles() {
        // A local static is initialised once per process, so all tests share the registration and
        // the open bundles. The list is never deleted, which keeps them open until the process
        // ends.
        static const auto* bundles = [] {
            RegisterComponents();
            auto* open = new std::vector<std::shared_ptr<Bundle>>;
            for (const char* name : {"FontsEu", "MainUi"})
                open->push_back(Bundle::Open(Files::ShippedFolder() + "/bundles/" + name + ".bundle"));
            return open;
        }();
        (void)bundles;
    }
};

} // namespace Quillmont::Ui
