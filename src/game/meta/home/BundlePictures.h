#pragma once
#include "game/player/library/SkinPreviews.h"

namespace Quillmont::Game {

/// Small pictures out of the bundles of furniture and clothes.
class BundlePictures final : public IBundlePictures {
public:
    void LoadSprite(const Core::BundleLibItem& bundle, const std::string& name, OnSprite onDone) override;
};

} // namespace Quillmont::Game
