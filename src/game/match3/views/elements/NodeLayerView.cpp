/*
 * Keeps one animated piece on a corner between cells, chosen by which of the cells around it are
 * covered. A change of one cell goes through Exchange for its corners, which puts the new piece in
 * the map and hands the old one to the caller. Grow, Shrink and Add differ in what they do with
 * that old piece: fade it beneath, fade it on top, or release it at once. The cell set must be
 * changed before Exchange runs, because the codes are read from it.
 */
#include "game/match3/views/elements/NodeLayerView.h"
#include "engine/core/ViewsDotCoder.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/BoardView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {

namespace {

SpriteRenderer& PictureOf(const M3GfxAnimation& piece) {
    return piece.Display().Child(0).Owner().Get<SpriteRenderer>();
}

} // namespace

int NodeLayerView::GetCode(GridNode node) const {
    return GetDotCodeInArea([this](GridCell pos) { return Has(pos); }, node);
}

NodeLayerView::Piece NodeLayerView::MakePiece(GridNode node, int code) const {
    // Codes start at 1, so code 15 takes entry 14. Code 0 has no entry and must be kept out by the
    // caller.
    const auto place = static_cast<std::size_t>(code - 1);
    M3GfxAnimation& anim = _look.pool.GetInstance(_look.layer);
    anim.Display().SetLocalPosition(BoardView::GetLocalPosition(node));
    if (!_look.angles.empty()) anim.Display().SetLocalAngles({0, 0, _look.angles[place]});
    SpriteRenderer& picture = PictureOf(anim);
    picture.SetSprite(_look.sprites[place]);
    picture.SetOrder(_look.order);
    anim.GotoAndStop("off"); // it begins in full view
    return {&anim, M3EngineUpdater::Get().passedTime};
}

void NodeLayerView::MakePieces() {
    for (const GridCell pos : _cells)
        for (const GridNode node : pos.EnumerateNodes())
            if (!_pieces.contains(node)) _pieces.emplace(node, MakePiece(node, GetCode(node)));
}

M3GfxAnimation* NodeLayerView::Exchange(GridNode node) {
    std::optional<Piece> old;
    if (const auto found = _pieces.find(node); found != _pieces.end()) {
        old = found->second;
        _pieces.erase(found);
    }
    // Code 0 means that no covered cell touches the corner any more, so the place stays empty in
    // the map.
    if (const int code = GetCode(node)) _pieces.emplace(node, MakePiece(node, code));
    // If cells A and B grow in one step, A's call hands out the piece that was on screen and B's
    // call finds the piece A has just made. That one bears the present time, so it is dropped
    // without a fade.
    if (!old || old->time != M3EngineUpdater::Get().passedTime) return old ? old->anim : nullptr;
    old->anim->Release(); // two neighbours changed in one step
    return nullptr;
}

void NodeLayerView::Grow(GridCell pos) {
    constexpr float COVERED_AFTER = 0.45f, FADE_SPEED = 2;
    _cells.insert(pos);
    for (const GridNode node : pos.EnumerateNodes()) {
        if (M3GfxAnimation* old = Exchange(node)) {
            PictureOf(*old).SetOrder(_look.order - 1);
            old->PlayOnceAndRelease("off", FADE_SPEED, 0, COVERED_AFTER);
        }
        // The cell was inserted above, so its corners have a piece by now and at() finds it.
        _pieces.at(node).anim->PlayOnce("on");
    }
}

void NodeLayerView::Shrink(GridCell pos) {
    _cells.erase(pos);
    for (const GridNode node : pos.EnumerateNodes())
        if (M3GfxAnimation* old = Exchange(node)) {
            PictureOf(*old).SetOrder(_look.order + 1);
            old->PlayOnceAndRelease("off");
        }
}

void NodeLayerView::Add(GridCell pos) {
    _cells.insert(pos);
    for (const GridNode node : pos.EnumerateNodes())
        if (M3GfxAnimation* old = Exchange(node)) old->Release();
}

void NodeLayerView::Clear() {
    for (const auto& [node, piece] : _pieces) piece.anim->Release();
    _pieces.clear();
    _cells.clear();
}

SpriteRenderer* NodeLayerView::FindPiece(GridNode node) const {
    const auto found = _pieces.find(node);
    return found == _pieces.end() ? nullptr : &PictureOf(*found->second.anim);
}

} // namespace Quillmont::Game::M3
