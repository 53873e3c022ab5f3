/*
 * Reads the pictures of a part from a template and ties the part to a person while it is enabled.
 * The codec builds one constant list of pieces, in which Find later picks a picture by side and
 * name and PlaceOf lays it out around its bone. Enabling looks upwards for a figure and joins it;
 * disabling leaves it again, so the part can be hung elsewhere in between.
 */
#include "game/people/FigurePart.h"
#include "game/people/Figure.h"
#include "platform/draw/StoredTexture.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

/// Pictures are looked up once, when the template is read; copies share them.
template<>
struct FieldCodec<std::shared_ptr<const Game::FigurePieces>> {
    using Pieces = std::shared_ptr<const Game::FigurePieces>;
    using Piece = Game::FigurePiece;

    // A plain text becomes one look with an empty name, while an object gives one look for each
    // member, named after its mood or gesture.
    static std::vector<Piece::Look> ReadLooks(const Base::Json& json, TemplateReader& reader) {
        std::vector<Piece::Look> looks;
        const auto add = [&](const std::string& name, const Base::Json& sprite) {
            looks.push_back({name, nullptr});
            FieldCodec<std::shared_ptr<const Sprite>>::Read(looks.back().sprite, sprite, reader);
            // At home people are seen much smaller than in dialogues.
            const StoredTexture* page =
                looks.back().sprite ? StoredTexture::From(looks.back().sprite->GetTexture().get()) : nullptr;
            if (page) page->SetMayShrink(true);
        };
        if (json.IsText()) add("", json);
        for (const auto& [name, sprite] : json.Members()) add(name, sprite);
        return looks;
    }
    static std::vector<float> ReadLayers(const Base::Json& json) {
        std::vector<float> layers;
        for (const Base::Json& layer : json.Items()) layers.push_back(static_cast<float>(layer.AsDouble()));
        return layers;
    }
    static void Read(Pieces& to, const Base::Json& json, TemplateReader& reader) {
        // The list is filled while nobody else holds it and handed over as constant at the end; if
        // reading throws, `to` keeps what it had.
        auto pieces = std::make_shared<Game::FigurePieces>();
        for (const Base::Json& item : json.Items()) {
            Piece& piece = pieces->emplace_back();
            piece.joint = item["joint"].AsText();
            // A joint takes precedence: the bone is then not read and stays `Ground`.
            if (piece.joint.empty()) FieldCodec<Game::EBone>::Read(piece.bone, item["bone"], reader);
            piece.layer = static_cast<float>(item["layer"].AsDouble());
            if (item.Has("by")) FieldCodec<Piece::EBy>::Read(piece.by, item["by"], reader);
            piece.front = ReadLooks(item["front"], reader);
            // Without "side" the front pictures serve for both views. If "only" is "front" as
            // well, the side gets no looks of its own, and Find has nothing to show there.
            piece.side =
                item.Has("side") || item["only"].AsText() == "front" ? ReadLooks(item["side"], reader) : piece.front;
            piece.under = ReadLayers(item["under"]);
            piece.with = ReadLayers(item["with"]);
            piece.held = item["held"].AsBool();
            piece.seated = item["seated"].AsBool();
        }
        to = std::move(pieces);
    }
    // Pieces name their joints by text and hold no objects of the scene, so a copy has nothing to
    // redirect.
    static void Redirect(Pieces&, const CloneMap&) {}
};

} // namespace Quillmont::Platform

namespace Quillmont::Game {

DECLARE_COMPONENT(FigurePart, Component) {
    type.Field("pieces", &FigurePart::_pieces)
        .Field("scale", &FigurePart::_scale)
        .Field("without", &FigurePart::_without)
        .Field("material", &FigurePart::_material);
}

// Returns a reference, hence the static null for a miss. Where nothing is chosen by mood or
// gesture, the name is ignored and the first look is taken.
const std::shared_ptr<const Platform::Sprite>& FigurePiece::Find(bool fromSide, const std::string& name) const {
    static const std::shared_ptr<const Platform::Sprite> NOTHING;
    const std::vector<Look>& looks = fromSide ? side : front;
    if (by == EBy::Nothing) return looks.empty() ? NOTHING : looks.front().sprite;
    for (const Look& look : looks)
        if (look.name == name) return look.sprite;
    return NOTHING;
}

void FigurePart::SetMaterial(std::shared_ptr<const Platform::Material> material) {
    _material = std::move(material);
    if (_figure) _figure->Refresh();
}

// The pivot is a fraction of the size and lands on the bone: 100 by 200 at scale 1 with the pivot
// (0.5, 0.25) starts at (-50, -50).
Platform::Rect FigurePart::PlaceOf(const Platform::Sprite& picture) const {
    const Platform::Vec2 size = picture.Size() * _scale, pivot = picture.Pivot();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Platform::Transform* FigurePart::FindJoint(const std::string& name) const {
    const auto found = _joints.find(name);
    return found == _joints.end() ? nullptr : found->second.TryGet();
}

void FigurePart::OnEnabled() {
    _cloth = Owner().Find<Cloth>();
    // The search begins at the part's own object and stops at the nearest figure. It runs only
    // while `_figure` is null, which is why OnDisabled has to clear it.
    for (const Platform::Transform* above = &GetTransform(); above && !_figure; above = above->Parent())
        _figure = above->Owner().Find<Figure>();
    if (_figure) _figure->Add(*this);
}

void FigurePart::OnDisabled() {
    if (_figure) _figure->Remove(*this);
    _figure = nullptr;
}

} // namespace Quillmont::Game
