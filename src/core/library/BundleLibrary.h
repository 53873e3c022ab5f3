#pragma once
#include "core/library/Library.h"

namespace Quillmont::Core {

/// One built file of an asset bundle.
struct BundleLibItemFile {
    std::uint32_t version = 0;
    std::string crc;    ///< hexadecimal, or "undefined"
    std::string binary; ///< its path on the static content server
    std::vector<std::string> dependencies;
    std::uint32_t size = 0;
    std::string type; ///< the asset variant it was built for

    void Fields(Base::JsonFields& f);
    bool operator==(const BundleLibItemFile&) const = default;
};

/// One asset bundle that can be downloaded.
class BundleLibItem : public BaseLibItem {
public:
    /// What this build prefers among `variant`; set once, before any file is chosen.
    inline static std::string PREFERRED_ASSET_VARIANT;

    std::string title;
    BundleLibItemFile file;
    std::vector<BundleLibItemFile> variant; ///< the same for other asset variants
    std::uint32_t crc = 0;                  ///< of the chosen file
    bool inBuild = false;                   ///< part of the start set
    bool isMarked = false;                  ///< chosen at run time

    void Fields(Base::JsonFields& f);
    void PostLoad() override;

    /// The file of the preferred variant, else `file`; the first one with anything in it stays chosen.
    const BundleLibItemFile& bundleFile() const;
    std::vector<std::string> GetDependencies(std::string_view filter = {}) const; ///< those that begin with the filter
    /// The name of its binary without folders and ending.
    std::string GetFileNameFromUrl() const;

private:
    mutable BundleLibItemFile _file;
};

class BundleLibrary final : public BaseItemListLibrary<BundleLibrary, BundleLibItem> {
public:
    BundleLibrary();
    /// Case is ignored. Null for an unknown name only with `nullAllowed`.
    BundleLibItem* GetBundleByName(std::string_view bundleName, bool nullAllowed = false);

protected:
    void OnClear() override { _bundlesByName.clear(); }
    bool SupportsValidation() const override { return true; }
    /// Logs what is wrong, and accepts the item all the same.
    bool TestItemIsValid(BundleLibItem& item) override;

private:
    std::unordered_map<std::string, BundleLibItem*> _bundlesByName;
};

/// The list of the library documents that came with the game, one for each language.
struct LibraryGetFileListResponseData {
    struct File {
        std::string locale, fileName;
        void Fields(Base::JsonFields& f);
    };
    struct Response {
        std::vector<File> files;
        std::string localeDefault;
        void Fields(Base::JsonFields& f);
    };
    Response response;
    void Fields(Base::JsonFields& f);
};

} // namespace Quillmont::Core
