#pragma once
#include "baker/pictures/Atlas.h"
#include <filesystem>

namespace Quillmont::Bake {

struct BakeOptions {
    std::filesystem::path content, packages, output, sheets;
    std::string only; ///< draw on sheets only pictures whose names contain this
};

/// Bakes what has changed since the last time; what each picture came from is remembered beside the output.
class Kitchen {
public:
    explicit Kitchen(BakeOptions options) : _options(std::move(options)) {}
    void Bake();

private:
    std::vector<DrawnPicture> DrawPictures(const RecipeBook& book, class Painter& painter);

    BakeOptions _options;
    std::size_t _drawn = 0;
};

} // namespace Quillmont::Bake
