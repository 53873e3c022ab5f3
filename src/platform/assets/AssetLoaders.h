#pragma once
#include "base/Json.h"
#include "platform/assets/Asset.h"
#include <cstdint>
#include <variant>
#include <vector>

namespace Quillmont::Platform {

/// How bytes become an asset, in two steps: what takes long, on any thread, and what needs other assets or the scene,
/// on the main thread. One row for each kind stands in the .cpp file.
class AssetLoaders {
public:
    using Prepared = std::variant<std::monostate, Base::Json, std::shared_ptr<Asset>>;

    static Prepared Prepare(EAssetKind kind, const std::string& name, std::vector<std::uint8_t> bytes);
    static std::shared_ptr<Asset> Finish(EAssetKind kind, const std::string& name, Prepared prepared,
                                         IAssetSource& assets);
};

} // namespace Quillmont::Platform
