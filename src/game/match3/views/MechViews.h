#pragma once
#include "game/match3/views/MechView.h"
#include "game/match3/views/TilesView.h"
#include <span>

namespace Quillmont::Game::M3 {

/// What a view's .cpp file gives the list: the view, and the pictures and tile views that it has, if any.
struct MechViewKind {
    std::unique_ptr<MechView> (*createView)(BaseMech& mech) = nullptr;
    std::unique_ptr<M3GfxBlock> (*createGfx)() = nullptr;
    std::unique_ptr<TileViewPool> (*createTileViewPool)() = nullptr;
    int tileViewReserve = 0; ///< how many tile views to have ready beyond the tiles that the level begins with
};

template<class View>
std::unique_ptr<MechView> MakeMechView(BaseMech& mech) {
    return std::make_unique<View>(mech);
}
template<class Gfx>
std::unique_ptr<M3GfxBlock> MakeGfx() {
    return std::make_unique<Gfx>();
}
template<class View>
std::unique_ptr<TileViewPool> MakeTileViewPool() {
    return std::make_unique<TileViewPoolOf<View>>();
}

/// `extern const MechViewKind COOKIE_VIEW = MechViewKindOf<CookieMechView, CookieMechGfx, CookieTileView>;`
template<class View, class Gfx = void, class TileView = void, int TILE_VIEW_RESERVE = 8>
inline constexpr MechViewKind MechViewKindOf = [] {
    MechViewKind kind{MakeMechView<View>};
    if constexpr (!std::is_void_v<Gfx>) kind.createGfx = MakeGfx<Gfx>;
    if constexpr (!std::is_void_v<TileView>) {
        kind.createTileViewPool = MakeTileViewPool<TileView>;
        kind.tileViewReserve = TILE_VIEW_RESERVE;
    }
    return kind;
}();

struct MechViewRow {
    int mechId;
    const MechViewKind* kind; ///< none for a mech that shows nothing of its own
};

/// All mechs that can be shown, by their ids.
std::span<const MechViewRow> MechViews();
/// Throws for a mech that is not in the list; none when there is nothing to see of it.
const MechViewKind* FindMechViewKind(int mechId);

} // namespace Quillmont::Game::M3
