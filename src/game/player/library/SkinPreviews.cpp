/*
 * Asks for a picture and logs when it is missing, before the caller gets the answer.
 */
#include "game/player/library/SkinPreviews.h"
#include "core/logging/Debug.h"

namespace Quillmont::Game {

void LoadPreview(const Core::BundleLibItem& bundle, const std::string& name, const std::string& warning,
                 const std::string& error, bool notLoadingSpriteIsValid, OnSprite onDone) {
    // Captures copies, since the answer may come after the referenced strings are gone.
    const OnSprite onLoaded = [=](std::shared_ptr<const Platform::Sprite> sprite) {
        if (!sprite && notLoadingSpriteIsValid) Core::Debug::LogWarning(warning);
        else if (!sprite) Core::Debug::LogError(error);
        onDone(std::move(sprite));
    };
    // Without an instance the callback runs at once with null, so logging and answer stay the
    // same.
    IBundlePictures* pictures = IBundlePictures::TryGet();
    if (pictures) pictures->LoadSprite(bundle, name, onLoaded);
    else onLoaded(nullptr);
}

} // namespace Quillmont::Game
