/*
 * Lays finished pictures with their names out on contact sheets and writes them as PNG.
 * WriteSheets groups the recipes by their file, draws each group in parallel and hands the results
 * to WriteSheet, which fills rows, then pages. Widths come from Width both when rows are filled
 * and when they are painted, so the two must go on using the same measure.
 */
#include "baker/pictures/Sheets.h"
#include "Parallel.h"
#include "baker/Files.h"
#include "baker/pictures/Effects.h"
#include "base/Text.h"
#include <algorithm>

namespace Quillmont::Bake {

namespace {

// WIDTH also limits the height of a page.
constexpr int WIDTH = 1410, GAP = 12, LABEL = 18;
constexpr std::uint32_t GROUND = 0xff6b4f7a;

using Item = std::pair<Picture, std::string>;

struct Row {
    std::vector<Item> items;
    int height = 0, width = 0;
};

// Reckons 7 pixels for each byte of the label: eight letters under a picture 40 wide take 56 + 12
// = 68.
int Width(const Item& item) { return std::max(item.first.Width(), 7 * static_cast<int>(item.second.size())) + GAP; }

std::string Escaped(const std::string& text) {
    std::string result;
    // Only these two can break text between tags; quotes would matter in attributes alone.
    for (const char c : text) result += c == '<' ? "&lt;" : c == '&' ? "&amp;" : std::string(1, c);
    return result;
}

Picture Label(const std::string& text, int width) {
    return DrawSvg(Base::Format("<text x='0' y='13' font-size='12' font-family='sans-serif' fill='#fff'>{0}</text>",
                                Escaped(text)),
                   {}, width, LABEL);
}

} // namespace

void WritePicture(const std::filesystem::path& path, const Picture& picture) { WriteFile(path, EncodePng(picture)); }

void WriteSheet(const std::filesystem::path& path, std::vector<Item> items) {
    std::vector<Row> rows;
    for (Item& item : items) {
        const int width = Width(item);
        // The GAP at the end of the last item makes up for the one at the left edge, so a full row
        // just fits. An item too wide for any row gets one of its own and is clipped when painted.
        if (rows.empty() || rows.back().width + width > WIDTH) rows.emplace_back();
        rows.back().width += width;
        rows.back().height = std::max(rows.back().height, item.first.Height() + LABEL + GAP);
        rows.back().items.push_back(std::move(item));
    }
    int page = 1;
    for (std::size_t first = 0, last = 0; first < rows.size(); first = last, ++page) {
        int height = GAP;
        // The first row is taken whatever its height; otherwise a very tall one would leave `last`
        // at `first` and the loop would never move on.
        for (last = first; last < rows.size() && (last == first || height + rows[last].height <= WIDTH); ++last)
            height += rows[last].height;
        Picture sheet(WIDTH, height);
        for (std::uint32_t& pixel : sheet.Pixels()) pixel = GROUND;
        int y = GAP;
        for (std::size_t row = first; row < last; ++row) {
            int x = GAP;
            for (const Item& item : rows[row].items) {
                sheet.DrawOver(item.first, x, y);
                sheet.DrawOver(Label(item.second, Width(item)), x, y + item.first.Height());
                x += Width(item);
            }
            y += rows[row].height;
        }
        WritePicture(path.string() + "-" + std::to_string(page) + ".png", sheet);
    }
}

void WriteSheets(const std::filesystem::path& folder, const RecipeBook& book, Painter& painter,
                 const std::string& only) {
    std::map<std::string, std::vector<const PictureRecipe*>> sheets;
    // Picks names that contain `only` anywhere. The pointers lead into the book, which must not
    // change until the sheets are written.
    for (const PictureRecipe& recipe : book.Pictures())
        if (recipe.name.find(only) != std::string::npos) sheets[recipe.sheet].push_back(&recipe);
    for (const auto& [sheet, recipes] : sheets) {
        std::vector<Item> real(recipes.size()), large(recipes.size()), grey(recipes.size());
        // Each run writes only to slot i of vectors that already have their full size, so no lock
        // is needed here.
        Parallel(recipes.size(), [&](std::size_t i) {
            const PictureRecipe& recipe = *recipes[i];
            const int longest = std::max(recipe.width, recipe.height);
            // Never enlarged, but reduced to 900 at most: a picture of 1800 is drawn at 0.5.
            real[i] = {painter.Draw(recipe, std::min(1.0, 900.0 / longest)), recipe.name};
            if (recipe.isOnBoard) {
                grey[i] = real[i];
                ChangeColours(grey[i].first, {.chroma = 0});
            }
            // A longest side of 100 is drawn 3 times as large, one of 400 at 1.5, and from 600 on
            // there is no large version.
            const double zoom = std::min(3.0, 600.0 / longest);
            if (zoom > 1) large[i] = {painter.Draw(recipe, zoom), recipe.name};
        });
        // Slots that were not filled have no name and are dropped, while the others keep their
        // order.
        for (std::vector<Item>* items : {&grey, &large})
            std::erase_if(*items, [](const Item& item) { return item.second.empty(); });
        real.insert(real.end(), std::make_move_iterator(grey.begin()), std::make_move_iterator(grey.end()));
        WriteSheet(folder / sheet, std::move(real));
        WriteSheet(folder / (sheet + "-large"), std::move(large));
    }
}

} // namespace Quillmont::Bake
