#include "platform/assets/Asset.h"
#include "base/Error.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Platform {

std::string_view TitleOf(std::string_view path) {
    path.remove_prefix(path.find_last_of('/') + 1); // npos + 1 is 0
    const std::size_t dot = path.rfind('.');
    // A part of a name like "step.2" is no ending.
    const bool hasEnding =
        dot != path.npos && dot + 1 < path.size() && std::isalpha(static_cast<unsigned char>(path[dot + 1]));
    return hasEnding ? path.substr(0, dot) : path;
}

void ThrowMissingAsset(EAssetKind kind, std::string_view name) {
    throw Base::Error("there is no " + std::string(NameOf(kind)) + " named \"" + std::string(name) + "\"");
}

} // namespace Quillmont::Platform
