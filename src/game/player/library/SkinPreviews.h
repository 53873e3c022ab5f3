#pragma once
#include "base/Callback.h"
#include "base/Instance.h"
#include "core/library/BundleLibrary.h"

namespace Quillmont::Platform {
class Sprite;
}

namespace Quillmont::Game {

enum class ESpriteType : std::int32_t { Preview = 0, Card = 1 };

using OnSprite = Base::Action<std::shared_ptr<const Platform::Sprite>>; ///< null when it can't be had

/// Where pictures out of downloaded bundles come from. Without an instance there are none.
class IBundlePictures : public Base::Instance<IBundlePictures> {
public:
    virtual ~IBundlePictures() = default;
    /// Answers once, now or later.
    virtual void LoadSprite(const Core::BundleLibItem& bundle, const std::string& name, OnSprite onDone) = 0;
};

/// Tells of a picture that is missing: as a warning where it may still be on its way, else as an error.
void LoadPreview(const Core::BundleLibItem& bundle, const std::string& name, const std::string& warning,
                 const std::string& error, bool notLoadingSpriteIsValid, OnSprite onDone);

} // namespace Quillmont::Game
