#pragma once
#include "engine/rules/BoardCell.h"
#include "game/match3/gfx/M3ColorItemSet.h"
#include <ranges>
#include <span>
#include <unordered_map>
#include <unordered_set>

namespace Quillmont::Platform {
class SpriteRenderer;
}

namespace Quillmont::Game::M3 {

/// Cells that make one surface: grass, jam, a blanket. A piece stands on each corner of cells; which of the four cells
/// around it are covered tells its picture, so that neighbours grow together and the border runs around all of them.
class NodeLayerView {
public:
    struct Look {
        ByAnimatorM3GfxAnimationPool& pool;   ///< of a template like `nodePiece`
        const std::vector<M3Sprite>& sprites; ///< for the codes of corners from 1 to 15
        Transform& layer;
        int order = 0;
        std::span<const float> angles = {}; ///< by the same codes, for sprites that serve several of them; degrees
    };
    explicit NodeLayerView(Look look) : _look(look) {}

    /// All at once, as the level begins.
    template<class Cells>
    void Load(const Cells& poses) {
        for (const GridCell pos : poses) _cells.insert(pos);
        MakePieces();
    }
    /// The new pieces come up over the old ones.
    void Grow(GridCell pos);
    /// The old pieces fade over the new ones.
    void Shrink(GridCell pos);
    /// At once, as when something else hides the change.
    void Add(GridCell pos);

    /// All pieces go back to their pool.
    void Clear();

    bool Has(GridCell pos) const { return _cells.contains(pos); }
    /// The picture at the corner, or none.
    SpriteRenderer* FindPiece(GridNode node) const;

private:
    struct Piece {
        M3GfxAnimation* anim;
        float time; ///< of the engine's step that made it
    };
    void MakePieces();
    int GetCode(GridNode node) const;
    Piece MakePiece(GridNode node, int code) const;
    /// Puts the right piece there and gives back the one that stood there; none when nobody has seen it yet.
    M3GfxAnimation* Exchange(GridNode node);

    Look _look;
    std::unordered_set<GridCell> _cells;
    std::unordered_map<GridNode, Piece> _pieces;
};

/// The places of cells, or of what stands in them, for NodeLayerView::Load.
inline auto PosesOf(const std::vector<BoardCell*>& cells) {
    return cells | std::views::transform([](const BoardCell* cell) { return cell->Pos(); });
}
template<class E>
auto PosesOf(const std::vector<E*>& elements) {
    return elements | std::views::transform([](const E* element) { return element->cell->Pos(); });
}

} // namespace Quillmont::Game::M3
