#pragma once
#include "platform/assets/Asset.h"
#include <filesystem>
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// Compares templates with what code relies on: children, components, states, clip events, stored switched off.
/// Every breach as "TEMPLATE: what is wrong".
std::vector<std::string> FindBreaches(const std::filesystem::path& recipes, Platform::IAssetSource& assets);

} // namespace Quillmont::Bake
