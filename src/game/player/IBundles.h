#pragma once
#include "base/Door.h"
#include "platform/assets/Bundle.h"

namespace Quillmont::Core {
class BundleLibItem;
}

namespace Quillmont::Game {

/// Brings in what belongs to features that come and go, such as events and passes. The answer here is that of a game
/// without bundles.
class IBundles : public Base::Door<IBundles> {
public:
    using BundleRef = std::shared_ptr<Platform::Bundle>;
    virtual ~IBundles() = default;
    /// The bundle with everything in it loaded, now or later; null when it can't be had. Answers once.
    virtual void Open(const Core::BundleLibItem&, Base::Action<BundleRef> onDone) const { onDone(nullptr); }
};

} // namespace Quillmont::Game
