/*
 * Reads picture recipes into PictureRecipe and adapts them to a smaller canvas. RecipeBook runs
 * through the recipe files, ReadPicture splits each recipe into settings and a layer, and the
 * caller adds name, bundle and sheet. CutTo works on a finished recipe with a box in pixels of its
 * canvas, changing the recipe rather than any drawn pixels.
 */
#include "baker/pictures/RecipeBook.h"
#include "base/Error.h"
#include "base/Text.h"
#include <set>

namespace Quillmont::Bake {

using Base::Json;

namespace {

/// Takes out what concerns the whole picture; what remains is its outermost layer.
PictureRecipe ReadPicture(Json recipe) {
    PictureRecipe picture;
    picture.width = static_cast<int>(recipe["canvas"][0].AsDouble());
    picture.height = static_cast<int>(recipe["canvas"][1].AsDouble());
    if (picture.width <= 0 || picture.height <= 0) throw Base::Error("needs a canvas: [width, height]");
    if (recipe.Has("pivot")) {
        picture.pivotX = recipe["pivot"][0].AsDouble();
        picture.pivotY = recipe["pivot"][1].AsDouble();
    }
    for (const Json& side : recipe["border"].Items()) picture.border.push_back(static_cast<int>(side.AsDouble()));
    if (!picture.border.empty() && picture.border.size() != 4) throw Base::Error("a border has four sides");
    picture.set = recipe["set"].AsText();
    picture.isTexture = recipe["texture"].AsBool();
    picture.isOnBoard = recipe["onBoard"].AsBool();
    picture.first = static_cast<int>(recipe["first"].AsInt());
    picture.isTrimmed = recipe["trim"].AsBool();
    // These keys have to go, since Painter takes each key of a layer that it does not know for an
    // effect and throws. A new setting of the whole picture must be added here too.
    for (const char* key : {"canvas", "pivot", "border", "set", "texture", "onBoard", "first", "trim"})
        recipe.Remove(key);
    picture.layer = std::move(recipe);
    return picture;
}

} // namespace

std::string PictureRecipe::Describe() const {
    std::string text = Base::Format(" {0} {1} {2} {3} {4}", name, pivotX, pivotY, set, isTexture);
    // The word in front keeps this number apart from the sides of the border, which follow as bare
    // numbers.
    if (first != 0) text += Base::Format(" first {0}", first);
    for (const int side : border) text += " " + std::to_string(side);
    return text;
}

// The box must not be empty, as its sides are divisors. Width and height are replaced last,
// because the pivot and the shift are worked out from the old ones.
void PictureRecipe::CutTo(const Picture::Box& box) {
    const int wide = box.right - box.left, high = box.bottom - box.top;
    // Width 100, pivot 0.5 and a box from 20 to 60 give (50 - 20) / 40 = 0.75. Vertically the
    // pivot counts from below but the box from above, hence the two turns by 1 - y. A pivot
    // outside the box leaves the range 0 to 1.
    pivotX = (pivotX * width - box.left) / wide;
    pivotY = 1 - ((1 - pivotY) * height - box.top) / high;
    Json at = Json::Array(), layers = Json::Array();
    // The origin is the middle of the canvas, so the old drawing moves by the distance between the
    // two middles: 50 - 40 = 10 in the same example. Wrapping it in an outer layer leaves its own
    // `at` and effects untouched.
    at.Add((width - box.left - box.right) / 2.0);
    at.Add((height - box.top - box.bottom) / 2.0);
    layers.Add(std::move(layer));
    layer = Json::Object();
    layer.Set("at", std::move(at));
    layer.Set("layers", std::move(layers));
    width = wide;
    height = high;
    isTrimmed = false;
}

RecipeBook::RecipeBook(const std::vector<std::filesystem::path>& folders) {
    std::set<std::string> names;
    Recipes(folders).ForEach("pictures",
                             [&](const std::string& file, const Json& document, const std::string& name, Json recipe) {
                                 PictureRecipe& picture = _pictures.emplace_back(ReadPicture(std::move(recipe)));
                                 picture.name = name;
                                 picture.bundle = document["bundle"].AsText();
                                 picture.sheet = file;
                                 // The same name may stand in two bundles, but not twice in one,
                                 // even from different files.
                                 if (!names.insert(picture.bundle + "/" + name).second)
                                     throw Base::Error("there is another " + name);
                             });
}

} // namespace Quillmont::Bake
