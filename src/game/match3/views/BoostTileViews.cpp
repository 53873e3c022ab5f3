/*
 * Binds each boost mechanic to its animation pool and tile view through templates keyed by the
 * mechanic's ID. The tile view takes an animation from the pool when it loads and, on a blow, lets
 * it play out by itself. BoostKindOf joins these pieces into the kinds exported at the end.
 */
#include "engine/mechs/boosts/BombMech.h"
#include "engine/mechs/boosts/ColorBombMech.h"
#include "engine/mechs/boosts/JetMech.h"
#include "engine/mechs/boosts/LineMech.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

/// The four boost tiles as they lie on the board.
namespace Quillmont::Game::M3 {

namespace {

template<int MECH_ID>
class BoostTileGfx final : public MechGfx<BoostTileGfx<MECH_ID>> {
public:
    static constexpr std::string_view ELEMENT = MECH_ID == MechId::LINE   ? "Line_Element"
                                                : MECH_ID == MechId::BOMB ? "Bomb_Element"
                                                : MECH_ID == MechId::JET  ? "Jet_Element"
                                                                          : "ColorBomb_Tile";
    ByAnimatorM3GfxAnimationPool elements{ELEMENT};
};

template<int MECH_ID>
class BoostTileView final : public OneAnimTileView<Tile>, public ISpawnableTileView {
public:
    void ShowMatchSpawn() override { ShowAppear(1); }
    void ShowBlow() override {
        // The exchange leaves the view without an animation, so a second blow does nothing and the
        // view keeps no pointer to one that releases itself after playing.
        if (M3GfxAnimation* anim = std::exchange(_mainAnim, nullptr)) {
            BoardView::TransferToTileLayer(anim->Display());
            anim->PlayOnceAndRelease("blow");
        }
    }

private:
    void PerformLoad() override {
        _mainAnim = &BoostTileGfx<MECH_ID>::Get().elements.GetInstance(Content());
        // Vertical lines turn by 90 degrees. The others get 0 explicitly, as a pooled animation
        // may have been turned in an earlier use.
        if (const auto* line = dynamic_cast<const LineTile*>(TryGetTile()))
            _mainAnim->Display().SetLocalAngles({0, 0, line->orient == GridOrient::VER ? 90.0f : 0.0f});
    }
};

template<class Mech>
class BoostMechView final : public MechViewOf<Mech> {
public:
    using MechViewOf<Mech>::MechViewOf;

private:
    void PerformLoad() override {}
};

template<class Mech>
inline constexpr MechViewKind BoostKindOf =
    MechViewKindOf<BoostMechView<Mech>, BoostTileGfx<Mech::ID>, BoostTileView<Mech::ID>, 16>;

} // namespace

// Without extern, a const at namespace scope would be visible in this source file alone.
extern const MechViewKind LINE_VIEW = BoostKindOf<LineMech>, BOMB_VIEW = BoostKindOf<BombMech>,
                          JET_VIEW = BoostKindOf<JetMech>, COLOR_BOMB_VIEW = BoostKindOf<ColorBombMech>;

} // namespace Quillmont::Game::M3
