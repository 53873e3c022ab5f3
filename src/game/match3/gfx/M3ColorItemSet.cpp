/*
 * Looks up sprites whose names are joined from a base name and a colour name or number, with
 * GetSprite as the shared way to the assets.
 */
#include "game/match3/gfx/M3ColorItemSet.h"
#include "platform/assets/Assets.h"

namespace Quillmont::Game::M3 {

M3Sprite GetSprite(std::string_view name) { return Assets::Get<Sprite>(name); }

std::string WithColorName(std::string_view baseName, int colorId) {
    return std::string(baseName).append(M3Diff::ColorName(colorId));
}

M3ColorSprites GetColorSprites(std::string_view baseName) {
    return M3ColorSprites([baseName](int colorId) { return GetSprite(WithColorName(baseName, colorId)); });
}

// Both ends count: "a" with 1 and 3 gives a1, a2, a3. The list is empty when `last` is below
// `first`.
std::vector<M3Sprite> GetSprites(std::string_view baseName, int first, int last) {
    std::vector<M3Sprite> sprites;
    for (int i = first; i <= last; ++i) sprites.push_back(GetSprite(std::string(baseName) + std::to_string(i)));
    return sprites;
}

} // namespace Quillmont::Game::M3
