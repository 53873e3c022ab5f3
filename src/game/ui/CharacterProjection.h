#pragma once
#include "platform/draw/Camera.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/RawImage.h"

namespace Quillmont::Game {

/// People stand in a canvas on a render layer of their own. As long as this lives, a camera draws them into a picture
/// of that canvas, which shows the part that it covers: so they can fade with it, and lie behind whatever lies before
/// it.
class CharacterProjection final {
public:
    /// What is left out is that of the game: people in its canvas, seen as its interface is.
    struct Setup {
        Platform::Ref<Platform::Camera> camera;
        Base::Action<Platform::Camera&> setUp; ///< again after the screen was turned
        Platform::Ref<Platform::Canvas> canvas;
    };
    explicit CharacterProjection(Platform::RawImage& image) : CharacterProjection(image, Setup()) {}
    CharacterProjection(Platform::RawImage& image, Setup setup);
    ~CharacterProjection();
    CharacterProjection(const CharacterProjection&) = delete;
    CharacterProjection& operator=(const CharacterProjection&) = delete;

    std::shared_ptr<const Platform::Texture> Still() const; ///< what was drawn last, for whoever is about to go
    void UpdateUv();                                        ///< each frame while the picture moves

private:
    Platform::Ref<Platform::RawImage> _image;
    Setup _setup;
    std::shared_ptr<Platform::RenderTexture> _texture;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
