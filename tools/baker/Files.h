#pragma once
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

namespace Quillmont::Bake {

/// Leaves a file alone that has these bytes already, so that what depends on its time stays done. True when written.
bool WriteFile(const std::filesystem::path& path, std::string_view bytes);

/// 128 bits that tell two contents apart.
std::string Digest(std::string_view bytes);

} // namespace Quillmont::Bake
