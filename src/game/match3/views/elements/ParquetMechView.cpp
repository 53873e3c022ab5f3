/*
 * Shows a parquet floor that is laid cell by cell during the round. A new cell first gets an
 * animation of falling planks, and joins the shared floor surface when they land, together with
 * the sound. The surface itself, with its joined borders, is left to NodeLayerView, which is
 * loaded once with the cells that exist at the start.
 */
#include "engine/mechs/covers/ParquetMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/NodeLayerView.h"

namespace Quillmont::Game::M3 {
namespace {

class ParquetMechGfx final : public MechGfx<ParquetMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Parquet_Element"}, appearFx{"Parquet_AppearFx"};
    std::vector<M3Sprite> sprites = GetSprites("parquet_", 1, 15);

    void Populate(LevelRound&) override { appearFx.Populate(24); }
};

/// A floor that only grows: planks drop into the cell, and are part of it when they lie.
class ParquetMechView final : public MechViewOf<ParquetMech>, public IParquetMechListener, public IGoalAffectMechView {
public:
    using MechViewOf::MechViewOf;

    void OnParquetCellAdded(BoardCell& cell) override {
        constexpr float LANDING_TIME = 0.217f;
        M3GfxAnimation& planks = ParquetMechGfx::Get().appearFx.GetInstance(Layers().back);
        planks.Display().SetLocalPosition(BoardView::GetCellCenter(cell.Pos()));
        planks.PlayOnceAndRelease("appear");
        // Until this action runs, the floor does not count the cell as covered, so the
        // neighbouring borders stay as they were. The position is captured by value and the cell
        // is not needed later.
        M3TimeLineScheduler::Get().AddAction(LANDING_TIME, [this, pos = cell.Pos()] {
            _floor.Add(pos);
            PlayLevelClip("parquet_appear");
        });
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("parquet.png"); }

private:
    static constexpr int ORDER = 90;

    void PerformLoad() override {
        // The starting cells are laid without planks or sound, before the view begins to listen.
        _floor.Load(PosesOf(_mech.ParquetCells()));
        ListenTo(_mech.listener, *this);
    }

    NodeLayerView _floor{{.pool = ParquetMechGfx::Get().elements,
                          .sprites = ParquetMechGfx::Get().sprites,
                          .layer = Layers().back,
                          .order = ORDER}};
};

} // namespace

extern const MechViewKind PARQUET_VIEW = MechViewKindOf<ParquetMechView, ParquetMechGfx>;

} // namespace Quillmont::Game::M3
