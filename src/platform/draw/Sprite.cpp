/*
 * Cuts sprites out of textures, singly or from the index of an atlas. Parsing an atlas only
 * records where each sprite lies; the page is asked for and the sprite made when it is first
 * looked up. The atlas holds its sprites weakly, while each sprite holds its texture, so users of
 * the sprites decide how long a page is kept by them.
 */
#include "platform/draw/Sprite.h"
#include "base/Error.h"
#include "base/Text.h"
#include "platform/assets/AssetNames.h"

namespace Quillmont::Platform {

Sprite::Sprite(std::string name, std::shared_ptr<const Texture> texture, Rect area, Vec2 pivot, Borders border,
               std::optional<Vec2> size)
    : Asset(std::move(name)),
      _texture(std::move(texture)),
      _size(size.value_or(area.Size())),
      _pivot(pivot),
      _border(border) {
    // Taken from the member, since the parameter has been moved from. An area at (100, 200), 50 by
    // 50, of a texture of 1000 by 500 becomes (0.1, 0.4, 0.05, 0.1).
    const Vec2 whole = _texture->Size();
    _uv = {area.x / whole.x, area.y / whole.y, area.width / whole.x, area.height / whole.y};
}

Sprite::Sprite(std::shared_ptr<const Texture> texture)
    : Sprite(texture->Name(), texture, {0, 0, texture->Size().x, texture->Size().y}) {}

struct Atlas::Place {
    std::string name, page;
    Rect area; ///< of the page, from its top
    Vec2 pivot{0.5f, 0.5f};
    Borders border;
    std::optional<Vec2> size;
    // Empty until the first lookup, and expired again once nobody uses the sprite.
    std::weak_ptr<Sprite> sprite;
};

namespace {

float Number(const Base::Json& list, std::size_t index) { return static_cast<float>(list[index].AsDouble()); }
Vec2 Pair(const Base::Json& list) { return {Number(list, 0), Number(list, 1)}; }

} // namespace

Atlas::Atlas(std::string name, LoadPage loadPage) : Asset(std::move(name)), _loadPage(std::move(loadPage)) {}

std::shared_ptr<Atlas> Atlas::Parse(const std::string& name, const Base::Json& index, LoadPage loadPage) {
    const std::shared_ptr<Atlas> atlas(new Atlas(name, std::move(loadPage)));
    const std::vector<Base::Json>& pages = index["pages"].Items();
    for (const auto& [sprite, row] : index["sprites"].Members()) {
        const std::int64_t page = row["page"].AsInt(-1);
        // -1 fails here just as an index beyond the list does.
        if (page < 0 || page >= static_cast<std::int64_t>(pages.size()))
            throw Base::Error("atlas " + name + ": no page for " + sprite);
        auto place = std::make_shared<Place>();
        place->name = sprite;
        place->page = pages[static_cast<std::size_t>(page)].AsText();
        const Base::Json& rect = row["rect"];
        place->area = {Number(rect, 0), Number(rect, 1), Number(rect, 2), Number(rect, 3)};
        if (const Base::Json* own = row.Find("pivot")) place->pivot = Pair(*own);
        if (const Base::Json* own = row.Find("border"))
            place->border = {Number(*own, 0), Number(*own, 1), Number(*own, 2), Number(*own, 3)};
        if (const Base::Json* own = row.Find("size")) place->size = Pair(*own);
        // Lookups pass through the same `Title`, so both must change together. Of two names with
        // the same title the later one stays.
        atlas->_places[AssetNames::Title(sprite)] = std::move(place);
    }
    return atlas;
}

// Gives the same sprite to everybody while one is alive. A page that cannot be had gives null,
// just as an unknown name does.
std::shared_ptr<Sprite> Atlas::Find(std::string_view name) const {
    const auto found = _places.find(AssetNames::Title(name));
    if (found == _places.end()) return nullptr;
    Place& place = *found->second;
    if (auto sprite = place.sprite.lock()) return sprite;
    const auto texture = _loadPage(place.page);
    if (!texture) return nullptr;
    const Vec2 page = texture->Size();
    Rect area = place.area;
    // The index counts from the top, sprites from the bottom: 50 high at 100 on a page of 1000
    // ends at 150, so it starts at 850.
    area.y = page.y - area.YMax();
    // Checked only now because the size of the page is not known before it is loaded.
    if (area.width <= 0 || area.height <= 0 || area.x < 0 || area.y < 0 || area.XMax() > page.x || area.YMax() > page.y)
        throw Base::Error("atlas " + Name() + ": outside of its page: " + place.name);
    auto sprite = std::make_shared<Sprite>(place.name, texture, area, place.pivot, place.border, place.size);
    place.sprite = sprite;
    return sprite;
}

std::vector<std::shared_ptr<Sprite>> Atlas::Sprites() const {
    std::vector<std::shared_ptr<Sprite>> sprites;
    for (const auto& [title, place] : _places)
        if (auto sprite = place->sprite.lock()) sprites.push_back(std::move(sprite));
    return sprites;
}

// By their spelling in the index, and whether or not they are in use, unlike `Sprites`.
std::vector<std::string> Atlas::Names() const {
    std::vector<std::string> names;
    for (const auto& [title, place] : _places) names.push_back(place->name);
    return names;
}

} // namespace Quillmont::Platform
