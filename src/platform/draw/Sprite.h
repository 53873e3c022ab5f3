#pragma once
#include "base/Json.h"
#include "platform/draw/Texture.h"
#include <functional>
#include <map>

namespace Quillmont::Platform {

/// Widths in pixels that keep their size when a picture is sliced.
struct Borders {
    float left = 0, bottom = 0, right = 0, top = 0;

    bool IsEmpty() const { return left == 0 && bottom == 0 && right == 0 && top == 0; }
    bool operator==(const Borders&) const = default;
};

/// A part of a texture with a pivot. 100 pixels are 1 world unit, and 1 pixel is 1 canvas unit.
class Sprite final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Sprite;
    static constexpr float PIXELS_PER_UNIT = 100;

    /// `area` in pixels of the texture, the pivot as a part of the size; both from the lower left. `size` tells how
    /// large it is drawn, where the texture holds a smaller copy.
    Sprite(std::string name, std::shared_ptr<const Texture> texture, Rect area, Vec2 pivot = {0.5f, 0.5f},
           Borders border = {}, std::optional<Vec2> size = {});
    /// The whole texture.
    explicit Sprite(std::shared_ptr<const Texture> texture);

    const std::shared_ptr<const Texture>& GetTexture() const { return _texture; }
    Vec2 Size() const { return _size; } ///< in pixels, as it is drawn
    Vec2 Pivot() const { return _pivot; }
    const Borders& Border() const { return _border; }
    /// Parts of the texture; y grows upwards, so that the lower left of the picture is (x, y).
    const Rect& Uv() const { return _uv; }

private:
    std::shared_ptr<const Texture> _texture;
    Vec2 _size, _pivot;
    Rect _uv;
    Borders _border;
};

/// Sprites that share a few textures, as the baker packs them: a `.atlas.json` index beside its pages. A page is
/// loaded when somebody asks for one of its sprites, and is free to go when the last of them has gone.
class Atlas final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Atlas;
    /// Hands out the texture of a page by its file name.
    using LoadPage = std::function<std::shared_ptr<const Texture>(const std::string&)>;

    /// Throws when the index is broken.
    static std::shared_ptr<Atlas> Parse(const std::string& name, const Base::Json& index, LoadPage loadPage);

    /// Null when there is none. Throws when it does not lie on its page.
    std::shared_ptr<Sprite> Find(std::string_view name) const;
    /// Those that somebody uses.
    std::vector<std::shared_ptr<Sprite>> Sprites() const;
    std::vector<std::string> Names() const;

private:
    struct Place;
    Atlas(std::string name, LoadPage loadPage);

    LoadPage _loadPage;
    std::map<std::string, std::shared_ptr<Place>, std::less<>> _places; ///< by the sprite's title
};

} // namespace Quillmont::Platform
