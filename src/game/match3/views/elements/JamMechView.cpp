/*
 * Draws jam as one joined surface over its cells, with a bubble effect on each cell. Loading
 * builds the surface from all the positions and places the bubbles, which are kept by cell. When
 * the engine removes a layer, the surface shrinks by that cell, a burst is shown and the bubbles
 * go back to their pool.
 */
#include "engine/mechs/covers/JamMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/NodeLayerView.h"

namespace Quillmont::Game::M3 {
namespace {

class JamMechGfx final : public MechGfx<JamMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Jam_Element"};
    ByActivationM3GfxAnimationPool blowFx{"Jam_BlowFx", 1.5f};
    M3GfxImagePool bubbles{"Jam_BubblesFx"};
    std::vector<M3Sprite> sprites = GetSprites("jam-", 1, 15);

    void Populate(LevelRound& round) override {
        constexpr int MOST = 8;
        // Made ahead by the number of jam cells, but 8 at most.
        blowFx.Populate(std::min(static_cast<int>(round.FindMech<JamMech>()->JamCells().size()), MOST));
    }
};

// Holds the surface and the bubbles together: a cell leaves both in the same call, so they cover
// the same cells.
class JamMechView final : public MechViewOf<JamMech>,
                          public ICellLayerListener,
                          public IGoalAffectMechView,
                          public ITappedMechView {
public:
    using MechViewOf::MechViewOf;

    void OnLayerRemoved(BoardCell& cell) override {
        _surface.Shrink(cell.Pos());
        ShowBurst(JamMechGfx::Get().blowFx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(cell.Pos()));
        PlayLevelClip("jam_destroy");
        // The bubbles must still be there, so a cell may be reported once only and has to have had
        // jam at loading.
        const auto bubbles = _bubbles.find(&cell);
        bubbles->second->Release();
        _bubbles.erase(bubbles);
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("jam.png"); }
    /// Nothing of what lies below is seen, so nothing answers.
    int TapEffectOrder() const override { return UNDER_TILE; }
    // The engine's flag decides here and not the map, so the answer follows the board even while a
    // burst is still playing.
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override { return tapCell.hasJam; }

private:
    void PerformLoad() override {
        // The surface gets the positions of all jam cells in one call, before the first removal
        // can reach it through the listener below.
        _surface.Load(PosesOf(_mech.JamCells()));
        for (const BoardCell* cell : _mech.JamCells()) {
            M3GfxImage& bubbles = JamMechGfx::Get().bubbles.GetInstance(Layers().front);
            bubbles.Display().SetLocalPosition(BoardView::GetCellCenter(cell->Pos()));
            _bubbles.emplace(cell, &bubbles);
        }
        ListenTo(_mech.listener, *this);
    }

    static constexpr int ORDER = 300; ///< above all that may lie in front of the tiles; the bubbles come up through it

    // Set up together with the view, before PerformLoad, so the pools, the sprites and the layers
    // have to exist when the view is made.
    NodeLayerView _surface{{.pool = JamMechGfx::Get().elements,
                            .sprites = JamMechGfx::Get().sprites,
                            .layer = Layers().front,
                            .order = ORDER}};
    // An entry lives as long as the jam on its cell, and its image is released just before it is
    // erased.
    std::map<const BoardCell*, M3GfxImage*> _bubbles;
};

} // namespace

extern const MechViewKind JAM_VIEW = MechViewKindOf<JamMechView, JamMechGfx>;

} // namespace Quillmont::Game::M3
