/*
 * Draws a line boost: its tile, the burst when it goes off, and the halves that race away with the
 * waves. Each wave process has one flying part, kept in `_linePartsByProcess` from the start call
 * to the done call. Cells hit in between put their tiles into `_tilesForDestroy`, and
 * `TryShowDestroyTile` takes a tile out again when its destruction is to be shown. That set is
 * shared by all waves, so it is emptied when no wave is left in the map.
 */
#include "game/match3/views/boosts/LineMechView.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/boosts/BoostTileView.h"
#include "platform/draw/TrailRenderer.h"

namespace Quillmont::Game::M3 {

namespace {

class LineMechGfx final : public MechGfx<LineMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Line_Element"};
    ByActivationM3GfxAnimationPool explosions{"Line_Explosion", 3};
    ByAnimatorM3GfxAnimationPool rightParts{"Line_ExplosionR"}, leftParts{"Line_ExplosionL"};

    void Populate(LevelRound&) override {
        elements.Populate(16);
        explosions.Populate(8);
        rightParts.Populate(12);
        leftParts.Populate(12);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant variant, Transform& parent) override {
        constexpr int VER_SUB_ID = 2;
        SceneObject& image = SharedGfx::Get().CreateTileImage(_imageSprite, parent);
        // The turn points the right end of the sprite down, and the flip then keeps its top side
        // on the left instead of the right.
        if (variant.subId == VER_SUB_ID) {
            image.GetTransform().SetLocalAngles({0, 0, -90});
            image.GetTransform().SetLocalScale({1, -1, 1});
        }
        return &image;
    }

private:
    M3Sprite _imageSprite = GetSprite("rocket");
};

// The angle gives the axis alone; which way a part looks comes from the choice of half. At -90 the
// right half points down and the left half points up.
float AngleOf(GridOrient orient) { return orient == GridOrient::VER ? -90.0f : 0.0f; }

class LineTileView final : public BoostTileView<LineTile> {
    void PerformLoad() override {
        _mainAnim = &LineMechGfx::Get().elements.GetInstance(Content());
        _mainAnim->Display().SetLocalAngles({0, 0, AngleOf(GetTile().orient)});
    }
};

} // namespace

extern const MechViewKind LINE_VIEW = MechViewKindOf<LineMechView, LineMechGfx, LineTileView, 16>;

void LineMechView::OnLineTileBlow(GridCell epicenter, bool) {
    ShowBurst(LineMechGfx::Get().explosions.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(epicenter),
              0.15f);
}

void LineMechView::OnLineWaveProcessStarted(BoardCell& epicenter, LineWaveProcess& process) {
    constexpr float FLIGHT_TIME = 7 / 6.0f, FLIGHT_CELLS = 14;
    const GridDir dir = process.Direction();
    const bool isLeft = dir == GridDir::UP || dir == GridDir::LEFT;
    LineMechGfx& gfx = LineMechGfx::Get();
    M3GfxAnimation& part = (isLeft ? gfx.leftParts : gfx.rightParts).GetInstance(Layers().explosion.fx);
    Transform& display = part.Display();
    const Vec3 start = BoardView::GetCellCenter(epicenter.Pos());
    display.SetLocalPosition(start);
    display.SetLocalAngles({0, 0, AngleOf(dir.Orient())});
    display.Owner().FindInChildren<TrailRenderer>(true)->Clear(); // it was elsewhere the last time
    part.PlayOnce("flightStart");

    // The target is 14 cells away wherever the board ends, so the speed is the same for each wave:
    // 14 cells in 7/6 s make 12 cells a second. Where the part really stops is decided in
    // `OnLineWaveProcessDone`.
    const Vec3 end = start + BoardView::GetVectorFromDir(dir) * (BoardView::CELL_SIZE * FLIGHT_CELLS);
    Tween flight = Tweens::Move(display, end, FLIGHT_TIME).SetEase(EEase::Linear).SetDebugText("LineMechView");
    _linePartsByProcess[&process] = {&part, M3TweenManager::Get().AddTween(flight)};
    PlayLevelClip("rocket");
    ILevelGame::Get().Book().AddRocket(1);
}

void LineMechView::OnLineWaveProcessHitCell(BoardCell& hitCell, GridDir, LineWaveProcess&) {
    if (hitCell.fixedTile) _tilesForDestroy.insert(hitCell.fixedTile);
    if (hitCell.IsEnabled()) SharedGfx::Get().ShowCellHighlightFx(hitCell.Pos(), 0.4f);
}

void LineMechView::OnLineWaveProcessDone(LineWaveProcess& process, BoardCell& endCell) {
    constexpr float TIME_TO_FLY_OUT = 1.5f;
    // Taking the entry out before the test for empty lets the last wave see an empty map and clear
    // the tiles.
    auto found = _linePartsByProcess.extract(&process);
    if (_linePartsByProcess.empty()) _tilesForDestroy.clear(); // what has survived may go another way later
    if (!found) return;
    auto [anim, flight] = found.mapped();
    const BoardCell* next = LevelRoundView::Get().GetBoardCell(endCell.Pos() + process.Direction().Vector());
    // With no cell of the active page ahead, the part flies on out of view. 1.5 s is longer than
    // the whole flight of about 1.17 s, so the tween has run out before the part goes back to its
    // pool.
    if (!next || !next->IsOnActivePage())
        return M3TimeLineScheduler::Get().AddAction(TIME_TO_FLY_OUT, [anim = anim] { anim->Release(); });
    // The wave has stopped inside the board. A tween left running would drag the part on during
    // "flightEnd".
    flight.Kill();
    anim->PlayOnceAndRelease("flightEnd");
    ShowBurst(SharedGfx::Get().GetRocketExplosion(Layers().explosion.fx), BoardView::GetCellCenter(endCell.Pos()));
}

TileDestruction LineMechView::TryShowDestroyTile(Tile& tile) {
    // Tiles without color are turned down before the erase, so they stay in the set. Erasing makes
    // a hit count for one destruction only.
    if (!tile.hasColor || _tilesForDestroy.erase(&tile) == 0) return {};
    TilesView::Get().GetTileViewByModel(&tile)->ShowBlow();
    ShowBurst(SharedGfx::Get().GetColoredExplosion(tile.ColorId(), Layers().explosion.fx),
              BoardView::GetLocalPosition(tile.Pos(), 0.5f, 0.5f));
    return {.isHandled = true};
}

} // namespace Quillmont::Game::M3
