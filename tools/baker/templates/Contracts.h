#pragma once
#include "platform/assets/Asset.h"
#include <filesystem>
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// Looks for clips that move what is not there, and compares templates with what code relies on: children, components,
/// states, clip events, stored switched off. Every breach as "TEMPLATE: what is wrong".
std::vector<std::string> FindBreaches(const std::filesystem::path& recipes, const std::vector<std::string>& templates,
                                      Platform::IAssetSource& assets);

} // namespace Quillmont::Bake
