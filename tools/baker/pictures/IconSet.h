#pragma once
#include <filesystem>
#include <map>
#include <string>

namespace Quillmont::Bake {

/// The vector pictures of an icon package: one large JSON file with an SVG fragment per name, on a 32 x 32 ground.
/// Only the places of the fragments are looked up; a bake reads the few that recipes name.
class IconSet {
public:
    /// `index` keeps the places between runs.
    IconSet(std::filesystem::path package, const std::filesystem::path& index);

    std::string Body(const std::string& name) const;    ///< throws when the package has no such picture
    const std::string& Stamp() const { return _stamp; } ///< another one for each version of the package

private:
    struct Place {
        std::size_t offset = 0, length = 0;
    };
    void Scan();

    std::filesystem::path _file;
    std::string _stamp;
    std::map<std::string, Place> _places;
};

} // namespace Quillmont::Bake
