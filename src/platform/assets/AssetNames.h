#pragma once
#include "platform/assets/Asset.h"
#include <map>
#include <optional>
#include <vector>

namespace Quillmont::Platform {

/// Finds numbers by kind and name. Case and ending are ignored; a name with folders must match the end of the path; a
/// name that fits two assets of a kind is an error.
class AssetNames {
public:
    void Add(EAssetKind kind, std::string_view path, std::size_t number);
    std::optional<std::size_t> Find(EAssetKind kind, std::string_view name) const;
    /// Everything that a text could name, whatever its kind.
    struct Mention {
        EAssetKind kind;
        std::size_t number;
    };
    std::vector<Mention> FindMentioned(std::string_view text) const;
    /// In lower case, without folders and ending.
    static std::string Title(std::string_view name);

private:
    struct Member {
        EAssetKind kind;
        std::string path; ///< lower case, without ending
        std::size_t number;
    };
    std::map<std::string, std::vector<Member>, std::less<>> _byTitle;
};

} // namespace Quillmont::Platform
