#pragma once
#include "game/player/economy/Drops.h"
#include "game/player/library/SkinPreviews.h"

namespace Quillmont::Game {

/// The picture of something won: at once, but for skins, whose pictures lie in bundles of their own. Always answers
/// once; what can't be shown is a present.
void LoadDropPicture(const DropItem& item, OnSprite onDone);

/// One of the main pictures; a present when it is missing.
std::shared_ptr<const Platform::Sprite> MainPicture(std::string_view name);

/// A picture of any bundle. Answers once, with none when it can't be had.
void LoadBundlePicture(const Core::BundleLibItem* bundle, const std::string& name, OnSprite onDone);

} // namespace Quillmont::Game
