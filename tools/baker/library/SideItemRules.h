#pragma once
#include "game/ui/hud/ISideItems.h"
#include "platform/assets/Assets.h"

namespace Quillmont::Bake {

/// Buttons beside the home that nobody would see: on no list, or listed without a template.
std::vector<std::string> FindLostSideItems(const std::vector<std::string>& templates, Platform::IAssetSource& assets,
                                           const Game::ISideItems& list);

} // namespace Quillmont::Bake
