#pragma once
#include "platform/SceneFixture.h"
#include "platform/device/Screen.h"
#include "platform/device/Window.h"
#include "platform/draw/Camera.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/scene/Transform.h"

namespace Quillmont::Platform {

/// Draws small scenes without a display and reads their pixels. One world unit is ten pixels, the middle of the
/// picture is the origin.
class PictureTest : public SceneTest {
protected:
    static constexpr int SIDE = 100;

    PictureTest() {
        Screen::SetSize({SIDE, SIDE});
        SceneObject& eye = SceneObject::Create("MainCamera");
        eye.GetTransform().SetPosition({0, 0, -10});
        camera = &eye.Add<Camera>();
        camera->SetSize(SIDE / 20.f);
        camera->settings.clears = true;
    }

    /// A plain square in the world.
    static SpriteRenderer& Square(Color color, Vec3 place, float side = 4, Transform* parent = nullptr) {
        SceneObject& object = SceneObject::Create("Square", parent);
        object.GetTransform().SetPosition(place);
        auto& square = object.Add<SpriteRenderer>();
        square.SetSprite(std::make_shared<Sprite>(Texture::White()));
        square.SetMode(ESpriteMode::Sliced);
        square.SetSize({side, side});
        square.SetColor(color);
        return square;
    }

    void Draw() {
        Loop::RunFrame(0, true);
        picture = GraphicsDevice::ReadScreen();
    }
    /// "rrggbb" at a place in the world.
    std::string At(float x, float y) const {
        const std::uint8_t* pixel =
            picture.At(static_cast<int>(SIDE / 2 + x * 10), static_cast<int>(SIDE / 2 + y * 10));
        char text[8];
        std::snprintf(text, sizeof text, "%02x%02x%02x", pixel[0], pixel[1], pixel[2]);
        return text;
    }

    Window window{{.offscreen = true}};
    Camera* camera = nullptr;
    Pixels picture;
};

} // namespace Quillmont::Platform
