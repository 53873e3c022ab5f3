#pragma once
#include "base/Text.h"
#include "engine/rules/M3Diff.h"
#include "game/match3/gfx/M3GfxObjects.h"
#include "platform/draw/Sprite.h"

namespace Quillmont::Game::M3 {

/// One thing for each colour of tiles.
template<class T>
class M3ColorItemSet {
public:
    /// `load` makes the thing for a colour id.
    template<class Load>
    requires std::invocable<Load, int>
    explicit M3ColorItemSet(Load load) {
        for (int id = 1; id <= M3Diff::COLOR_COUNT; ++id) _items[static_cast<std::size_t>(id - 1)] = load(id);
    }

    T& operator[](int colorId) { return _items[Place(colorId)]; }
    const T& operator[](int colorId) const { return _items[Place(colorId)]; }
    auto begin() { return _items.begin(); }
    auto end() { return _items.end(); }

private:
    static std::size_t Place(int colorId) {
        if (!M3Diff::IsColorId(colorId)) throw Base::Error(Base::Format("unknown colorId: {0}", colorId));
        return static_cast<std::size_t>(colorId - 1);
    }
    std::array<T, M3Diff::COLOR_COUNT> _items;
};

using M3Sprite = std::shared_ptr<const Sprite>;
using M3ColorSprites = M3ColorItemSet<M3Sprite>;

/// Throws when there is no such picture.
M3Sprite GetSprite(std::string_view name);
/// The sprites named after the base name and the colour: "can-red", "can-purple" and so on.
M3ColorSprites GetColorSprites(std::string_view baseName);
/// With the numbers from `first` to `last` after their name.
std::vector<M3Sprite> GetSprites(std::string_view baseName, int first, int last);
std::string WithColorName(std::string_view baseName, int colorId);

/// A pool for each colour.
template<class Pool>
class M3ColorPools : public M3ColorItemSet<std::unique_ptr<Pool>> {
public:
    using M3ColorItemSet<std::unique_ptr<Pool>>::M3ColorItemSet;
    Pool& operator[](int colorId) { return *M3ColorItemSet<std::unique_ptr<Pool>>::operator[](colorId); }
    auto& GetInstance(int colorId, Transform& parent) { return (*this)[colorId].GetInstance(parent); }
    void Populate(int countOfEach) {
        for (const auto& pool : *this) pool->Populate(countOfEach);
    }
};

} // namespace Quillmont::Game::M3
