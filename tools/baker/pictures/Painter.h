#pragma once
#include "baker/pictures/IconSet.h"
#include "baker/pictures/Picture.h"
#include "baker/pictures/RecipeBook.h"
#include "baker/pictures/Svg.h"
#include "base/Json.h"
#include <mutex>

namespace Quillmont::Bake {

/// Draws the layers of a recipe. May be used by several threads at once.
class Painter {
public:
    explicit Painter(const IconSet& icons) : _icons(icons) {}

    /// The origin of a recipe is the middle of its canvas, y goes down. `zoom` draws it larger, still sharp.
    /// Errors name the picture.
    Picture Draw(const PictureRecipe& recipe, double zoom = 1);
    /// What can be seen of it, in pixels of its canvas, with a little air around it. Throws when that is nothing.
    Picture::Box Measure(const PictureRecipe& recipe);

private:
    struct Canvas {
        int width, height;
    };
    struct Bounds {
        double left, top, right, bottom;
    };
    Picture DrawWhole(const PictureRecipe& recipe, double zoom);
    Picture DrawLayer(const Base::Json& layer, const Placement& outer, const Canvas& canvas);
    Picture DrawSource(const Base::Json& layer, const Placement& placement, const Canvas& canvas);
    Picture DrawIcon(const Base::Json& layer, const Placement& placement, const Canvas& canvas);
    Picture DrawPart(const std::string& body, const Placement& placement, const Canvas& canvas);
    Bounds IconBounds(const std::string& name, const std::string& body);

    const IconSet& _icons;
    std::mutex _lock;
    std::map<std::string, Bounds> _bounds;
};

} // namespace Quillmont::Bake
