#pragma once
#include "platform/assets/Asset.h"
#include "platform/draw/Texture.h"
#include <cstdint>
#include <memory>
#include <vector>

namespace Quillmont::Platform {

/// A typeface whose letters are kept as distance fields: sharp at every size, with outlines and shadows for free.
/// Letters it lacks come from its fallbacks, in order, and from theirs.
class Font final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Font;

    /// The bytes of a font file; throws when they are none. Of a collection, letters come from the first face that has
    /// them.
    Font(std::string name, std::vector<std::uint8_t> file);
    ~Font() override;

    const std::vector<std::shared_ptr<Font>>& Fallbacks() const { return _fallbacks; }
    /// May change at any time; texts are laid out anew.
    void SetFallbacks(std::vector<std::shared_ptr<Font>> fonts);
    bool HasLetter(char32_t letter) const { return FaceFor(letter) != nullptr; } ///< itself, without fallbacks

    /// Counts up whenever any font's fallbacks change; whoever keeps a layout compares it.
    static std::uint32_t Version();

    /// For whoever sets texts.
    struct Face;
    const Face& MainFace() const { return *_faces.front(); }
    const Face* FaceFor(char32_t letter) const; ///< null when it has no such letter

private:
    std::vector<std::unique_ptr<Face>> _faces;
    std::vector<std::shared_ptr<Font>> _fallbacks;
};

} // namespace Quillmont::Platform
