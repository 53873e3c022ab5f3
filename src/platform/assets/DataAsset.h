#pragma once
#include "base/Json.h"
#include "platform/assets/Asset.h"

namespace Quillmont::Platform {

/// A document of its own: tables, settings of a feature.
class DataAsset final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Data;
    DataAsset(std::string name, Base::Json json) : Asset(std::move(name)), json(std::move(json)) {}

    const Base::Json json;
};

} // namespace Quillmont::Platform
