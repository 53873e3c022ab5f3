#pragma once
#include "base/Json.h"
#include <filesystem>

namespace Quillmont::Bake {

/// Packs that are shown for a while, and that nobody would see: of a kind that never begins, or without the picture of
/// their button.
std::vector<std::string> FindLostOffers(const Base::Json& document, const std::filesystem::path& bundles);

} // namespace Quillmont::Bake
