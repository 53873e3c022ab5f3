#pragma once
#include "game/meta/home/PlaceBundles.h"
#include <vector>

namespace Quillmont::Game {

struct DecorSkinLibItem;

/// Those of the skins that have one; the log tells of the others.
std::vector<const Core::BundleLibItem*> BundlesOf(const std::vector<const DecorSkinLibItem*>& skins);

/// Fetches what a place will need, before the player is taken there. Answers once: false when one of them can't be had.
void FetchBundles(const std::vector<const Core::BundleLibItem*>& bundles, Base::Action<bool> onDone);

} // namespace Quillmont::Game
