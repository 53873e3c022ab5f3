#include "platform/assets/Asset.h"
#include "base/Error.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Platform {

void ThrowMissingAsset(EAssetKind kind, std::string_view name) {
    throw Base::Error("there is no " + std::string(NameOf(kind)) + " named \"" + std::string(name) + "\"");
}

} // namespace Quillmont::Platform
