#pragma once
#include "base/Json.h"
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// Folders of recipes: JSON files that share values and parts. docs/content.md tells how they are written.
class Recipes {
public:
    explicit Recipes(const std::vector<std::filesystem::path>& folders);

    using Visit = std::function<void(const std::string& file, const Base::Json& document, const std::string& name,
                                     Base::Json recipe)>;
    /// Every recipe of a section of all files, one for each row of its `each`, with values filled in and parts put in
    /// place. Errors name file and recipe.
    void ForEach(std::string_view section, const Visit& visit) const;

private:
    using Values = std::map<std::string, Base::Json, std::less<>>;

    std::vector<Values> Rows(const Base::Json& each) const;
    /// A copy with `{name}` replaced by values; `use` and `like` bring in parts.
    Base::Json Fill(const Base::Json& json, const Values& values, int depth = 0) const;
    Base::Json FillText(const std::string& text, const Values& values) const;
    Base::Json Part(const Base::Json& title, const Base::Json& with, const Values& values, int depth) const;
    Base::Json Use(const Base::Json& layer, const Values& values, int depth) const;

    std::vector<std::pair<std::string, Base::Json>> _documents; ///< by the names of their files
    Values _values;
    std::map<std::string, Base::Json> _parts;
};

/// Throws when something else than a number stands there.
double NumberOf(const Base::Json& json, std::string_view key, double fallback);

} // namespace Quillmont::Bake
