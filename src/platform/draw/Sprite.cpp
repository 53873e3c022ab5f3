#include "platform/draw/Sprite.h"
#include "base/Error.h"
#include "base/Text.h"
#include "platform/assets/AssetNames.h"

namespace Quillmont::Platform {

Sprite::Sprite(std::string name, std::shared_ptr<const Texture> texture, Rect area, Vec2 pivot, Borders border)
    : Asset(std::move(name)), _texture(std::move(texture)), _area(area), _pivot(pivot), _border(border) {
    const Vec2 size = _texture->Size();
    _uv = {area.x / size.x, area.y / size.y, area.width / size.x, area.height / size.y};
}

Sprite::Sprite(std::shared_ptr<const Texture> texture)
    : Sprite(texture->Name(), texture, {0, 0, texture->Size().x, texture->Size().y}) {}

namespace {

float Number(const Base::Json& list, std::size_t index) { return static_cast<float>(list[index].AsDouble()); }

std::shared_ptr<Sprite> ParseSprite(const std::string& name, const Base::Json& row,
                                    const std::vector<std::shared_ptr<const Texture>>& pages) {
    const std::int64_t page = row["page"].AsInt(-1);
    if (page < 0 || page >= static_cast<std::int64_t>(pages.size())) throw Base::Error("no page for " + name);
    const auto& texture = pages[static_cast<std::size_t>(page)];
    const Base::Json& rect = row["rect"];
    Rect area{Number(rect, 0), Number(rect, 1), Number(rect, 2), Number(rect, 3)};
    area.y = texture->Size().y - area.YMax(); // the index counts from the top
    if (area.width <= 0 || area.height <= 0 || area.x < 0 || area.y < 0 || area.XMax() > texture->Size().x ||
        area.YMax() > texture->Size().y)
        throw Base::Error("outside of its page: " + name);
    Vec2 pivot{0.5f, 0.5f};
    if (const Base::Json* own = row.Find("pivot")) pivot = {Number(*own, 0), Number(*own, 1)};
    Borders border;
    if (const Base::Json* own = row.Find("border"))
        border = {Number(*own, 0), Number(*own, 1), Number(*own, 2), Number(*own, 3)};
    return std::make_shared<Sprite>(name, texture, area, pivot, border);
}

} // namespace

std::shared_ptr<Atlas> Atlas::Parse(const std::string& name, const Base::Json& index,
                                    const std::function<std::shared_ptr<const Texture>(const std::string&)>& loadPage) {
    std::vector<std::shared_ptr<const Texture>> pages;
    for (const Base::Json& page : index["pages"].Items()) pages.push_back(loadPage(page.AsText()));
    auto atlas = std::make_shared<Atlas>(name);
    try {
        for (const auto& [sprite, row] : index["sprites"].Members()) atlas->Add(ParseSprite(sprite, row, pages));
    } catch (const Base::Error& error) {
        throw Base::Error("atlas " + name + ": " + error.Message());
    }
    return atlas;
}

void Atlas::Add(std::shared_ptr<Sprite> sprite) {
    _places[AssetNames::Title(sprite->Name())] = _sprites.size();
    _sprites.push_back(std::move(sprite));
}

std::shared_ptr<Sprite> Atlas::Find(std::string_view name) const {
    const auto found = _places.find(AssetNames::Title(name));
    return found == _places.end() ? nullptr : _sprites[found->second];
}

} // namespace Quillmont::Platform
