#pragma once
#include "baker/Recipes.h"
#include "baker/pictures/Picture.h"

namespace Quillmont::Bake {

/// One picture to draw: everything it needs stands in `layer`.
struct PictureRecipe {
    std::string name, bundle, sheet; ///< the sheet bears the name of its recipe file
    int width = 0, height = 0;
    double pivotX = 0.5, pivotY = 0.5; ///< from the lower left corner, 0 to 1
    std::string set;                   ///< pictures of one set are asked for together
    std::vector<int> border;           ///< left, bottom, right, top of a picture that is stretched in nine parts
    bool isTexture = false;            ///< code asks for the texture itself: it stays out of the atlas
    bool isOnBoard = false;            ///< stands on a cell: the board's contact sheet shows it
    int first = 0;          ///< the highest lie on the first pages of their atlas; each number has pages of its own
    bool isTrimmed = false; ///< the canvas will be cut to what can be seen
    Base::Json layer;

    /// All that an atlas says about it.
    std::string Describe() const;
    /// Another canvas, in pixels of the present one, on which everything keeps its place and its pivot.
    void CutTo(const Picture::Box& box);
};

/// All pictures of some folders of recipes.
class RecipeBook {
public:
    explicit RecipeBook(const std::vector<std::filesystem::path>& folders);

    const std::vector<PictureRecipe>& Pictures() const { return _pictures; }
    std::vector<PictureRecipe>& Pictures() { return _pictures; }

private:
    std::vector<PictureRecipe> _pictures;
};

} // namespace Quillmont::Bake
