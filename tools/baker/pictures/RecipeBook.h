#pragma once
#include "base/Json.h"
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace Quillmont::Bake {

/// One picture to draw: everything it needs stands in `layer`, values filled in and parts put in place.
struct PictureRecipe {
    std::string name, bundle, sheet; ///< the sheet bears the name of its recipe file
    int width = 0, height = 0;
    double pivotX = 0.5, pivotY = 0.5; ///< from the lower left corner, 0 to 1
    std::string set;                   ///< pictures of one set are asked for together
    std::vector<int> border;           ///< left, bottom, right, top of a picture that is stretched in nine parts
    bool isOnBoard = false;            ///< stands on a cell: the board's contact sheet shows it
    Base::Json layer;
};

/// Reads drawing recipes. docs/content.md tells how they are written.
class RecipeBook {
public:
    explicit RecipeBook(const std::filesystem::path& folder);

    const std::vector<PictureRecipe>& Pictures() const { return _pictures; }

private:
    using Values = std::map<std::string, Base::Json, std::less<>>;

    void AddPictures(const std::string& bundle, const std::string& sheet, const std::string& name,
                     const Base::Json& recipe);
    std::vector<Values> Rows(const Base::Json& each) const;
    /// A copy with `{name}` replaced by values and `use` by the part that it names.
    Base::Json Fill(const Base::Json& json, const Values& values, int depth = 0) const;
    Base::Json FillText(const std::string& text, const Values& values) const;
    Base::Json Use(const Base::Json& layer, const Values& values, int depth) const;

    Values _values;
    std::map<std::string, Base::Json> _parts;
    std::vector<PictureRecipe> _pictures;
};

} // namespace Quillmont::Bake
