#pragma once
#include "platform/assets/Bundle.h"

namespace Quillmont::Platform {

/// All open bundles as one, in the order in which they were opened.
class Assets {
public:
    static IAssetSource& All();
    template<class T>
    static std::shared_ptr<T> Find(std::string_view name) {
        return All().Find<T>(name);
    }
    /// Throws when there is none.
    template<class T>
    static std::shared_ptr<T> Get(std::string_view name) {
        return All().Get<T>(name);
    }
    static std::shared_ptr<AssetRequest> FindAsync(EAssetKind kind, std::string_view name, bool isForLater = false);
    /// Frees what nobody uses; always ends.
    static std::shared_ptr<AsyncOperation> ReleaseUnused();

private:
    friend class Bundle;
    static std::vector<Bundle*>& Bundles();
};

} // namespace Quillmont::Platform
