#include "platform/assets/Asset.h"
#include "base/Error.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Platform {

std::string_view TitleOf(std::string_view path) {
    path.remove_prefix(path.find_last_of('/') + 1); // npos + 1 is 0
    return path.substr(0, path.find_last_of('.'));
}

void ThrowMissingAsset(EAssetKind kind, std::string_view name) {
    throw Base::Error("there is no " + std::string(NameOf(kind)) + " named \"" + std::string(name) + "\"");
}

} // namespace Quillmont::Platform
