/*
 * Fetches one sprite by name out of a bundle, opening the bundle first.
 */
#include "game/meta/home/BundlePictures.h"
#include "game/meta/home/PlaceBundles.h"
#include "platform/draw/Sprite.h"

namespace Quillmont::Game {

using namespace Platform;

void BundlePictures::LoadSprite(const Core::BundleLibItem& bundle, const std::string& name, OnSprite onDone) {
    PlaceBundles::Get().Open(bundle, [name, onDone](const PlaceBundles::BundleRef& opened) {
        if (!opened) return onDone(nullptr);
        const auto request = opened->FindAsync(EAssetKind::Sprite, name);
        // The callback holds `opened` so that the bundle stays until the picture is there, but the
        // request only by bare pointer, or it would own itself.
        request->WhenDone([onDone, request = request.get(), opened] {
            onDone(std::static_pointer_cast<const Sprite>(std::shared_ptr<const Asset>(request->result)));
        });
    });
}

} // namespace Quillmont::Game
