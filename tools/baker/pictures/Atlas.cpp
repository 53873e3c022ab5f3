/*
 * Packs a bundle's pictures into larger sheets and writes these as PNG files with a JSON index of
 * where each picture lies. PutAtlas lets Arrange settle every position first, then copies the
 * pixels, and encodes the sheets after the last copy. Positions and pictures share one index, and
 * a position's page number is also the number of its sheet and file. Each picture has a margin of
 * BLEED pixels on all sides; stored positions point past it, at the picture itself.
 */
#include "baker/pictures/Atlas.h"
#include <algorithm>
#include <numeric>
#include <tuple>

namespace Quillmont::Bake {

using Base::Json;

namespace {

// The longest side of a shared page. It is a multiple of STEP, so rounding up in Sheet cannot push
// a page past it.
constexpr int PAGE = 2048;
/// Pixels around each picture that repeat its edge, so that scaling and smoothing never mix in a neighbour.
constexpr int BLEED = 2;
/// The sides of pages are multiples of it, so that the game can halve them twice.
constexpr int STEP = 4;

struct Place {
    int page = 0, x = 0, y = 0;
};

/// Keeps the lowest free height of every column and puts each picture where it ends lowest.
class Page {
public:
    bool Find(int width, int height, int& x, int& y) const {
        int best = PAGE + 1;
        for (std::size_t i = 0; i < _steps.size(); ++i) {
            // The steps run from left to right, so once one leaves too little width, those after
            // it do too.
            if (_steps[i].x + width > PAGE) break;
            int top = 0;
            // The picture rests on the highest step it spans: over heights 50 and 20 it starts at
            // 50, and the gap above the 20 is lost.
            for (std::size_t j = i; j < _steps.size() && _steps[j].x < _steps[i].x + width; ++j)
                top = std::max(top, _steps[j].y);
            if (top + height <= PAGE && top + height < best) {
                best = top + height;
                x = _steps[i].x;
                y = top;
            }
        }
        return best <= PAGE;
    }
    // Expects a place that Find gave. The steps under the picture give way to one at its lower
    // end, and a step at its right edge brings back the height that was free there. On a new page,
    // 100 by 50 at 0, 0 turns {0, 0} into {0, 50} and {100, 0}.
    void Take(int x, int y, int width, int height) {
        std::vector<Step> next;
        int after = 0;
        for (const Step& step : _steps) {
            if (step.x <= x + width) after = step.y;
            if (step.x < x || step.x > x + width) next.push_back(step);
        }
        next.push_back({x, y + height});
        if (x + width < PAGE) next.push_back({x + width, after});
        std::sort(next.begin(), next.end(), [](const Step& a, const Step& b) { return a.x < b.x; });
        _steps = std::move(next);
        used = std::max(used, y + height);
        right = std::max(right, x + width);
    }
    int used = 0, right = 0;

private:
    struct Step {
        int x, y;
    };
    // Sorted by x, the first at 0; each step holds up to the x of the next.
    std::vector<Step> _steps{{0, 0}};
};

Picture Sheet(int width, int height) {
    const auto up = [](int side) { return (side + STEP - 1) / STEP * STEP; };
    return Picture(up(width), up(height));
}

// Clamping makes the margin repeat the nearest edge pixel. BLEED pixels around the place must be
// free on the page.
void Put(Picture& page, const Picture& picture, int x, int y) {
    for (int row = -BLEED; row < picture.Height() + BLEED; ++row) {
        const std::uint32_t* from = picture.Row(std::clamp(row, 0, picture.Height() - 1));
        std::uint32_t* to = page.Row(y + row) + x;
        for (int column = -BLEED; column < picture.Width() + BLEED; ++column)
            to[column] = from[std::clamp(column, 0, picture.Width() - 1)];
    }
}

Json List(std::initializer_list<Json> items) {
    Json list = Json::Array();
    for (const Json& item : items) list.Add(item);
    return list;
}

/// Where each picture lies, and how large the pages are.
struct Layout {
    std::vector<Place> places;
    std::vector<Picture> sheets;
};

/// What is seen together lies on pages of its own, the highest first. A picture as large as a page gets
/// one for itself, behind the others.
Layout Arrange(const std::vector<DrawnPicture>& pictures) {
    std::vector<std::size_t> order(pictures.size());
    std::iota(order.begin(), order.end(), 0);
    // Stable, so pictures of equal rank keep their given order.
    std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) {
        const auto rank = [](const DrawnPicture& drawn) {
            return std::tuple(drawn.recipe->first, drawn.picture.Height(), drawn.picture.Width());
        };
        return rank(pictures[a]) > rank(pictures[b]);
    });

    Layout layout{std::vector<Place>(pictures.size()), {}};
    std::vector<Page> pages;
    std::vector<std::size_t> alone;
    int group = 0;
    std::size_t firstOfGroup = 0; // page
    for (const std::size_t index : order) {
        const int width = pictures[index].picture.Width() + 2 * BLEED,
                  height = pictures[index].picture.Height() + 2 * BLEED;
        // Both sides must exceed half a page: a banner of 2000 by 100 still shares one.
        if (width > PAGE / 2 && height > PAGE / 2) {
            alone.push_back(index);
            continue;
        }
        int x = 0, y = 0;
        // The sorting keeps equal `first` values together, so a change closes all earlier pages to
        // what follows.
        if (pictures[index].recipe->first != group) {
            group = pictures[index].recipe->first;
            firstOfGroup = pages.size();
        }
        std::size_t page = firstOfGroup;
        while (page < pages.size() && !pages[page].Find(width, height, x, y)) ++page;
        if (page == pages.size()) pages.emplace_back().Find(width, height, x, y);
        pages[page].Take(x, y, width, height);
        layout.places[index] = {static_cast<int>(page), x + BLEED, y + BLEED};
    }
    // Shared pages come first and in order, so the page numbers stored above hold as sheet
    // numbers.
    for (const Page& page : pages) layout.sheets.push_back(Sheet(page.right, page.used));
    for (const std::size_t index : alone) {
        const Picture& picture = pictures[index].picture;
        layout.places[index] = {static_cast<int>(layout.sheets.size()), BLEED, BLEED};
        layout.sheets.push_back(Sheet(picture.Width() + 2 * BLEED, picture.Height() + 2 * BLEED));
    }
    return layout;
}

Json Describe(const PictureRecipe& recipe, const Picture& picture, const Place& place) {
    Json sprite = Json::Object();
    sprite.Set("page", place.page);
    sprite.Set("rect", List({place.x, place.y, picture.Width(), picture.Height()}));
    sprite.Set("pivot", List({recipe.pivotX, recipe.pivotY}));
    if (!recipe.border.empty())
        sprite.Set("border", List({recipe.border[0], recipe.border[1], recipe.border[2], recipe.border[3]}));
    return sprite;
}

} // namespace

void PutAtlas(Tray& tray, const std::string& bundle, const std::vector<DrawnPicture>& pictures) {
    Layout layout = Arrange(pictures);
    Json sprites = Json::Object(), sets = Json::Object();
    for (std::size_t index = 0; index < pictures.size(); ++index) {
        const auto& [recipe, picture] = pictures[index];
        const Place& place = layout.places[index];
        Put(layout.sheets[static_cast<std::size_t>(place.page)], picture, place.x, place.y);
        sprites.Set(recipe->name, Describe(*recipe, picture, place));
        if (recipe->set.empty()) continue;
        // The list is taken out, extended and set back, so its names follow the order of
        // `pictures`.
        Json set = sets.Has(recipe->set) ? sets[recipe->set] : Json::Array();
        set.Add(recipe->name);
        sets.Set(recipe->set, std::move(set));
    }
    Json files = Json::Array();
    for (std::size_t page = 0; page < layout.sheets.size(); ++page) {
        const std::string name = bundle + "-" + std::to_string(page) + ".png";
        tray.Put(bundle, name, EncodePng(layout.sheets[page]));
        files.Add(name);
    }
    Json index = Json::Object();
    index.Set("pixelsPerUnit", 100);
    index.Set("pages", std::move(files));
    index.Set("sprites", std::move(sprites));
    index.Set("sets", std::move(sets));
    tray.Put(bundle, bundle + ".atlas.json", index.WritePretty());
}

} // namespace Quillmont::Bake
