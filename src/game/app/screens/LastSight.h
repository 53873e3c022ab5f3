#pragma once
#include "platform/draw/RenderTexture.h"
#include "platform/ui/RawImage.h"

namespace Quillmont::Game {

/// What the player sees of a place, as a picture that fades over the next one: so places change without curtains and
/// without a jump. It lies behind the user interface and lets touches through.
class LastSight {
public:
    ~LastSight() { Drop(); }

    void Hold();
    void Fade(); ///< once the next one is there
    void Drop();

private:
    static constexpr float TIME = 0.35f;

    Platform::Ref<Platform::RawImage> _picture;
};

} // namespace Quillmont::Game
