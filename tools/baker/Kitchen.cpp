#include "baker/Kitchen.h"
#include "baker/Files.h"
#include "baker/Parallel.h"
#include "baker/pictures/Painter.h"
#include "baker/pictures/Sheets.h"
#include "base/Text.h"
#include <atomic>
#include <cstring>
#include <iostream>
#include <set>

namespace Quillmont::Bake {

namespace {

bool ReadDrawn(const std::filesystem::path& path, Picture& picture) {
    if (!std::filesystem::exists(path)) return false;
    const std::string bytes = ReadFile(path);
    const std::size_t size = picture.Pixels().size() * sizeof(std::uint32_t);
    if (bytes.size() != size) return false;
    std::memcpy(picture.Pixels().data(), bytes.data(), size);
    return true;
}

} // namespace

void Kitchen::Bake() {
    const std::filesystem::path cache = _options.output / "cache";
    const IconSet icons(_options.packages / "@iconify-json" / "fluent-emoji", cache / "icons.txt");
    const RecipeBook book(_options.content / "pictures");
    Painter painter(icons);
    if (!_options.sheets.empty()) {
        WriteSheets(_options.sheets, book, painter, _options.only);
        return;
    }
    const std::vector<DrawnPicture> pictures = DrawPictures(book, painter);
    std::set<std::string> bundles;
    for (const DrawnPicture& drawn : pictures) bundles.insert(drawn.recipe->bundle);
    for (const std::string& bundle : bundles) {
        std::vector<DrawnPicture> own;
        std::string state;
        for (const DrawnPicture& drawn : pictures)
            if (drawn.recipe->bundle == bundle) own.push_back(drawn);
        WriteAtlases(_options.output / "bundles", bundle, own);
    }
    std::cout << Base::Format("{0} pictures, {1} drawn anew\n", pictures.size(), _drawn);
}

std::vector<DrawnPicture> Kitchen::DrawPictures(const RecipeBook& book, Painter& painter) {
    const std::string program = Digest(ReadFile("/proc/self/exe"));
    std::vector<DrawnPicture> pictures(book.Pictures().size());
    std::atomic<std::size_t> drawn = 0;
    Parallel(pictures.size(), [&](std::size_t index) {
        const PictureRecipe& recipe = book.Pictures()[index];
        Picture picture(recipe.width, recipe.height);
        const std::string key =
            Digest(Base::Format("{0} {1} {2} {3}", program, recipe.width, recipe.height, recipe.layer.Write()));
        const std::filesystem::path cached = _options.output / "cache" / "pictures" / key;
        if (!ReadDrawn(cached, picture)) {
            picture = painter.Draw(recipe);
            WriteFile(cached, std::string_view(reinterpret_cast<const char*>(picture.Pixels().data()),
                                               picture.Pixels().size() * sizeof(std::uint32_t)));
            ++drawn;
        }
        pictures[index] = {&recipe, std::move(picture)};
    });
    _drawn = drawn;
    return pictures;
}

} // namespace Quillmont::Bake
