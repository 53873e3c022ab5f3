/*
 * Draws the water of a level, the tiles that go with it and their way to the goal. Rows count
 * downwards, so a smaller surface row means higher water. The height shown is one fractional row,
 * _surfaceRow: ChangeLevel moves it to the engine's row with a tween, and ShowSurface derives from
 * it the fill of every cell, the place of the surface and which waves can be seen. Loading has to
 * create the surface, cells and waves before the first of these calls.
 */
#include "base/Random.h"
#include "engine/mechs/tiles/WaterMech.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/elements/BurstingTileView.h"

namespace Quillmont::Game::M3 {
namespace {

/// Cans, then sponges, each in five colours: as the engine numbers them.
class WaterMechGfx final : public BurstingTileGfx<WaterMechGfx> {
public:
    M3GfxImagePool cells{"Water_Cell"}, surfaces{"Water_Surface"};
    ByAnimatorM3GfxAnimationPool waves{"Water_Wave"};
    ByActivationM3GfxAnimationPool riseFx{"Water_RiseFx", 0.8f};
    M3GfxParticleSystemPool bubbles{"Water_Bubbles", 2};

    // The order of the two calls has to fit LookOf, which counts cans before sponges.
    WaterMechGfx() {
        AddKind("Water_CanElement", "can-", "Water_CanBlowFx-");
        AddKind("Water_SpongeElement", "sponge-", "Water_SpongeBlowFx-");
    }
    void Populate(LevelRound& round) override {
        PopulateElements(static_cast<int>(round.FindMech<WaterMech>()->Tiles().size()) + 8);
        riseFx.Populate(10);
    }
    // Cans keep their colour id and sponges come after them: with five colours, colour 2 is look 2
    // as a can and look 7 as a sponge.
    static int LookOf(const WaterTile& tile) {
        return tile.ColorId() + (tile.waterDir == GridDir::UP ? 0 : M3Diff::COLOR_COUNT);
    }
};

class WaterTileView final : public BurstingTileView<WaterTile, WaterMechGfx> {
public:
    void ShowIdle() override {
        BurstingTileView::ShowIdle();
        // Each can draws its own number, so that cans side by side don't all loop alike. Sponges
        // keep the idle of the base class.
        if (_mainAnim && IsCan()) _mainAnim->PlayLoop("idle", Base::Random::Shared().Range(0.6f, 1.0f));
    }

private:
    // Goes through ShowIdle so that a can's loop starts again after a freeze.
    void PerformUnfreeze() override { ShowIdle(); }
    bool IsCan() const { return GetTile().waterDir == GridDir::UP; }
    TileSounds Sounds() const override {
        return IsCan() ? TileSounds{"can_tap", "can_destroy"} : TileSounds{"sponge_tap", "sponge_destroy"};
    }
};

/// The water stands in the cells themselves, so that it has the shape of the board; waves mark its surface.
class WaterMechView final : public MechViewOf<WaterMech>, public IWaterMechListener, public ISpriteGoalFlyView {
public:
    using MechViewOf::MechViewOf;

    // Can be called while the water still moves: the new movement starts from the height shown at
    // that moment.
    void WaterLevelChange() override { ChangeLevel(STEP_TIME); }
    void KillTile(WaterTile& tile) override {
        constexpr float DELAY = 0.1f;
        WaterMechGfx::Get().ShowBlowFx(WaterMechGfx::LookOf(tile), BoardView::GetLocalPosition(tile.Pos(), 0.5f, 0.5f),
                                       DELAY);
    }

    Goal* FindGoalForTileFly(Tile& tile) override {
        Goal* goal = _mech.MainGoal();
        // The goal's sub id is a direction, the same that tells cans (UP) from sponges. A tile of
        // the other kind gets null and doesn't fly.
        return goal && goal->SubId() == static_cast<const WaterTile&>(tile).waterDir.Id() ? goal : nullptr;
    }
    M3Sprite GetSpriteForGoalPanel(const Goal& goal) override {
        return GetSprite("water_" + std::string(GridDir::FromId(goal.SubId()).Name()));
    }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        const auto& tile = static_cast<const WaterTile&>(*std::get<const Tile*>(element));
        return WaterMechGfx::Get().SpriteOf(WaterMechGfx::LookOf(tile));
    }

private:
    static constexpr float STEP_TIME = 0.5f; ///< longer than the engine's, so that several steps are one movement

    struct WaterCell {
        GridCell pos;
        Transform* water;
    };
    struct Wave {
        int col;
        M3GfxAnimation* anim;
    };

    void PerformLoad() override {
        constexpr float FIRST_TIME = 1, AT_ONCE = 0.01f;
        WaterMechGfx& gfx = WaterMechGfx::Get();
        ListenTo(_mech.listener, *this);
        // The water begins with only the lowest enabled row full and moves to its real level from
        // there.
        _surfaceRow = static_cast<float>(_mech.MaxEnabledRowOnBoard());
        _surface = &gfx.surfaces.GetInstance(Layers().back).Display();
        std::map<int, int> lowestRows;
        for (const BoardCell* cell : LevelRoundView::Get().Api().EnabledBoardCells()) {
            const GridCell pos = cell->Pos();
            Transform& water = gfx.cells.GetInstance(Layers().back).Display();
            // A row share of 1 is the lower edge of the cell, where the water stands; ShowSurface
            // then changes just its height.
            water.SetLocalPosition(BoardView::GetLocalPosition(pos, 1, 0.5f));
            _cells.push_back({pos, &water});
            // A column's entry starts at 0 and grows to its largest row, which is where its
            // bubbles come from.
            lowestRows[pos.col] = std::max(lowestRows[pos.col], pos.row);
        }
        for (const auto& [col, row] : lowestRows) AddColumn(col, row);
        ShowSurface(_surfaceRow);
        const bool isOnePage = LevelRoundView::Get().Api().ProgressionMech().Pages().size() == 1;
        if (isOnePage) ShowTilesArrive();
        // With several pages the tiles don't arrive and the level is set in practically no time,
        // but by the same path.
        ChangeLevel(isOnePage ? FIRST_TIME : AT_ONCE);
    }
    void AddColumn(int col, int lowestRow) {
        WaterMechGfx& gfx = WaterMechGfx::Get();
        M3GfxAnimation& wave = gfx.waves.GetInstance(*_surface);
        // Waves are children of the surface and move with it, so only their column has to be set,
        // once.
        wave.Display().SetLocalPosition({BoardView::GetCellCenter({0, col}).x, 0, 0});
        wave.PlayLoopFromPos("peace", 0);
        _waves.push_back({col, &wave});
        M3GfxParticleSystem& bubbles = gfx.bubbles.GetInstance(Layers().back);
        bubbles.Display().SetLocalPosition(BoardView::GetLocalPosition(GridCell{lowestRow, col}, 0.95f, 0.5f));
        bubbles.Display().Owner().Find<ParticleSystem>()->SetCeiling(_surface);
        bubbles.Play();
    }

    /// What is dry drops in from above, what is wet rises from below.
    void ShowTilesArrive() {
        constexpr float DROP_DELAY = 1, DROP_STEP = 0.1f;
        const int rowCount = BoardView::Get().BoardArea().rowCount, waterRow = _mech.CurrentWaterRow();
        // Splits one second, the time the water takes on loading, among the wet rows. With 9 rows
        // and water from row 5 it is 0.25: row 8 gets a delay of 0 and row 5 one of 0.75, so the
        // last is up after 1 second. The max avoids a division by zero when no row is wet.
        const float riseTime = 1 / static_cast<float>(std::max(rowCount - waterRow, 1));
        for (const Tile* tile : LevelRoundView::Get().Api().BoardTiles()) {
            const BoardCell* cell = tile->fixedCell;
            TileView* view = TilesView::Get().GetTileViewByModel(tile);
            if (!cell || !view || !LevelRoundView::Get().TestTileMobilityAllowedAtCell(*cell)) continue;
            const int row = cell->Pos().row;
            // Dry rows wait for the water and then come from the bottom up: with water from row 5,
            // row 4 gets 1.1 and row 0 gets 1.5.
            if (row < waterRow) view->ShowDelayedLanding(static_cast<float>(waterRow - row) * DROP_STEP + DROP_DELAY);
            else view->ShowFloatingUp(static_cast<float>(rowCount - 1 - row) * riseTime, riseTime);
        }
    }

    void ChangeLevel(float duration) {
        const auto target = static_cast<float>(_mech.CurrentWaterRow());
        // Compared with the height shown, not with the last target, as an earlier movement may be
        // unfinished.
        const bool rises = target < _surfaceRow;
        PlayLevelClip(rises ? "water_up" : "water_down");
        for (const Wave& wave : _waves) {
            wave.anim->PlayLoopFromPos("active", 0);
            // Waves over missing or disabled cells are switched off and get no burst.
            if (rises && wave.anim->Display().Owner().IsActive())
                ShowBurst(WaterMechGfx::Get().riseFx.GetInstance(*_surface), wave.anim->Display().LocalPosition());
        }
        // Two tweens at once would both write _surfaceRow, so the old one has to go first.
        _rise.Kill();
        _rise = M3TweenManager::Get().AddTween(
            Tweens::To([this] { return _surfaceRow; }, [this](float row) { ShowSurface(row); }, target, duration)
                .SetEase(EEase::Linear)
                .SetDebugText("WaterMechView::ChangeLevel")
                .OnComplete([this] {
                    for (const Wave& wave : _waves) wave.anim->PlayLoopFromPos("peace", 0);
                }));
    }
    void ShowSurface(float row) {
        _surfaceRow = row;
        _surface->SetLocalPosition(BoardView::GetLocalPosition(row, 0));
        for (const WaterCell& cell : _cells) {
            // The part of the cell below the surface. At row 4.25 a cell in row 4 gets 0.75, one
            // in row 5 is cut from 1.75 to 1, and one in row 3 comes to -0.25, which becomes 0 and
            // hides it.
            const float share = std::clamp(static_cast<float>(cell.pos.row) + 1 - row, 0.0f, 1.0f);
            cell.water->Owner().SetActive(share > 0);
            cell.water->SetLocalScale({1, share, 1});
        }
        for (const Wave& wave : _waves) {
            // The cell in which the surface lies, row 4 for 4.25. It is null outside the board,
            // and the wave is then hidden as it is over a disabled cell.
            const BoardCell* below = LevelRoundView::Get().GetBoardCell({static_cast<int>(std::floor(row)), wave.col});
            wave.anim->Display().Owner().SetActive(below && below->IsEnabled());
        }
    }

    std::vector<WaterCell> _cells;
    std::vector<Wave> _waves;
    Transform* _surface = nullptr; ///< the waves lie below it
    float _surfaceRow = 0;
    Tween _rise;
};

} // namespace

extern const MechViewKind WATER_VIEW = MechViewKindOf<WaterMechView, WaterMechGfx, WaterTileView>;

} // namespace Quillmont::Game::M3
