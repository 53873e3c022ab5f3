/*
 * Runs the show of the mega boost, from filling the globe to relighting the board. Sparkles add to
 * `_currentBeesCount` as they land; once it reaches the launch score, `TryBoostAction` can pass
 * the action to the input mech. The listener calls then darken the board, lift and mark tiles, and
 * end in either blows or an abort, both of which go through `LightUp`. A set `_hider` means that
 * the action is at work: bees are not counted then, and tiles are not laid back.
 */
#include "game/match3/views/boosts/MegaBoostMechView.h"
#include "base/Log.h"
#include "engine/mechs/moves/SwapPatterns.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/BoardMechView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/SimpleTileView.h"

namespace Quillmont::Game::M3 {

namespace {

class MegaBoostGfx final : public MechGfx<MegaBoostGfx> {
public:
    M3GfxImagePool hider{"MegaBoost_Hider"};
    ByActivationM3GfxAnimationPool idleGlow{"MegaBoostIdleGlow", 10}, beeSparkle{"BeeSparkle", 10},
        starTrail{"StarTrail", 10};
    void Populate(LevelRound&) override {
        // Levels without the boost keep these pools unfilled.
        if (!ILevelGame::Get().MegaBoost()) return;
        hider.Populate(1);
        beeSparkle.Populate(30);
    }
};

/// Null when the level has ended, or a replay plays one without it.
IMegaBoostPanel* Panel() { return ILevelHud::Get().MegaBoostPanel(); }

/// Swings out to the side, passes the middle of its way and comes in from above.
void FlyInCurve(M3GfxAnimation& flyer, Vec3 from, Vec3 to, float duration, Action<> onDone) {
    const Vec2 way = to.XY() - from.XY();
    const auto point = [=](Vec3 start, float angle, float share) {
        return start + Vec3(TweenM3Animations::Rotate(way, angle) * share);
    };
    // For a way of 4 units along one axis the middle lies about 1.93 along and 0.52 to the side.
    // The control points around it are one unit before and after it, parallel to the way, so the
    // two curves join without a kink.
    const Vec3 middle = point(from, 15, 0.5f), quarter = Vec3(way * 0.25f);
    // Two cubic pieces, each given as its end point followed by its two control points; the start
    // is the position set below.
    const std::array path{middle, point(from, 25, 0.25f), middle - quarter,
                          to,     middle + quarter,       point(to, 155, 0.25f)};
    flyer.Display().SetPosition(from);
    flyer.PlayLoop();
    M3TweenManager::Get().AddTween(Tweens::Path(flyer.Display(), path, duration, {.kind = EPathKind::CubicBezier})
                                       .SetEase(EEase::InOutSine)
                                       .SetDebugText("MegaBoostCurveFlyView")
                                       .OnComplete([&flyer, onDone = std::move(onDone)] {
                                           // The flyer is back in its pool before `onDone` runs,
                                           // so the callback must not touch it.
                                           flyer.Release();
                                           onDone();
                                       }));
}

} // namespace

extern const MechViewKind MEGA_BOOST_VIEW = MechViewKindOf<MegaBoostMechView, MegaBoostGfx>;

void MegaBoostMechView::PerformLoad() {
    _scores = ILevelGame::Get().MegaBoost();
    // Without scores nothing is listened to, `CanActivateMegaBoost` stays false and sparkles do
    // not fly.
    if (!_scores) return;
    ListenTo(_mech.listener, *this);
}

// --- Bees fill the globe

void MegaBoostMechView::StartSparkleCurveFly(Vec3 startPosition, bool isCreatedByColorBombCombo) {
    constexpr float FLIGHT_TIME = 0.5f;
    IMegaBoostPanel* panel = Panel();
    if (!_scores || !panel) return;
    // The worth is fixed at the start of the flight, but it is added only on landing.
    const int score = isCreatedByColorBombCombo ? _scores->beeScoreSpinner : _scores->beeScoreMatch;
    ILevelHud& hud = ILevelHud::Get();
    FlyInCurve(MegaBoostGfx::Get().beeSparkle.GetInstance(hud.UiUpperLayer()), hud.FromBoard(startPosition),
               panel->GlobeTransform().Position(), FLIGHT_TIME, [this, score] { OnEarnBee(score); });
}

void MegaBoostMechView::OnEarnBee(int score) {
    if (_hider) return; // it is at work, and empties
    const bool wasFilled = CanActivateMegaBoost();
    // The last bee may overshoot, but later ones add nothing. If 10 are needed and 9 are there, a
    // bee worth 3 makes 12, and it stays at 12. Only the bee that crosses the limit plays
    // "match_boost".
    if (!wasFilled) _currentBeesCount += score;
    if (IMegaBoostPanel* panel = Panel()) panel->ShowGlobeBeeReact(_currentBeesCount, CanActivateMegaBoost());
    PlayLevelClip(CanActivateMegaBoost() && !wasFilled ? "match_boost" : "gem_jump");
}

// --- The player sets it off

bool MegaBoostMechView::TestCanStart() const {
    const bool isReplay = LevelRoundView::Get().Round().IsReplayPlaybackMode();
    // A replay or locked input is only logged; the popup below is for the one case that the player
    // can understand, a board without a matching swap.
    if (isReplay || !RoundInteractions::Get().M3RoundInteractionsAllowed()) {
        Base::Log::Warning(isReplay ? "ReplayPlaybackMode on megaBoost action" : "LockingAll on megaBoost action");
        return false;
    }
    if (TestCanMakeAnySwap()) return true;
    ILevelHud::Get().PopupTexts().ShowNoTurnsForMegaBoost();
    return false;
}

bool MegaBoostMechView::TryBoostAction() {
    // The test comes first, so the mech is not asked when no swap could match. The flag below is
    // set only once the action has been accepted.
    if (!TestCanStart() || !_mech.Api().InputMech().TryTriggerAction({.id = InputActionId::MEGA_BOOST})) return false;
    Match3Screen::Get().inGameBoostUsedInLastRound = true;
    return true;
}

bool MegaBoostMechView::TestCanMakeAnySwap() const {
    CellSet cells;
    // Cells with a matching lock are left out, so a swap that needs one of them does not count.
    for (BoardCell& cell : _mech.Api().UnhiddenCells())
        if (cell.matchingLockCount == 0) cells.Add(cell);
    return SwapPatterns(_mech.Api(), cells).HasSwapMatch();
}

// --- The board in the dark

void MegaBoostMechView::OnActionStart() {
    ILevelHud::Get().BoostPanel().DropChoice();
    if (IMegaBoostPanel* panel = Panel()) panel->ShowOnStartSwapsAnim();
    // From here until `LightUp` the board counts as dark.
    _hider = &MegaBoostGfx::Get().hider.GetInstance(Layers().hider);
    ILevelHud::Get().ShowComplexHider(_hider->Display().Owner().Get<SpriteRenderer>());
    _highlightedCount = 0;
    PlayLevelClip("spinner_1");
}

void MegaBoostMechView::OnFirstCellHighlighted(BoardCell& cell, bool isSecondaryPhase) {
    constexpr float FLIGHT_TIME = 0.85f;
    constexpr int HIGHEST_NOTE = 6;
    // The note is fixed when the cell is highlighted, not when the trail lands. The first six
    // cells play match_1 to match_6, and all later ones repeat match_6. The tile is held by a
    // `TileRef` and its view is looked up on landing, since 0.85 s may have passed.
    const auto lift = [tile = TileRef(cell.fixedTile), isSecondaryPhase,
                       note = std::min(++_highlightedCount, HIGHEST_NOTE)] {
        if (auto* view = TilesView::Get().GetTileViewAs<SimpleTileView>(tile.Get()))
            view->PlayFromCellMegaBoostAppear(isSecondaryPhase);
        PlayLevelClip("match_" + std::to_string(note));
    };
    // Cells of the secondary phase get no trail from the globe and are lifted at once, as are all
    // cells when there is no panel.
    if (isSecondaryPhase) return lift();
    ILevelHud& hud = ILevelHud::Get();
    IMegaBoostPanel* panel = Panel();
    if (!panel) return lift();
    FlyInCurve(MegaBoostGfx::Get().starTrail.GetInstance(hud.UiUpperLayer()), panel->GlobeTransform().Position(),
               hud.FromBoard(BoardView::GetCellCenter(cell.Pos())), FLIGHT_TIME, lift);
}

void MegaBoostMechView::OnCellMatched(BoardCell& cell) {
    auto* view = TilesView::Get().GetTileViewAs<SimpleTileView>(cell.fixedTile);
    // Tiles shown by another kind of view get neither the lift nor a glow.
    if (!view) return;
    view->PlayOtherCellMegaBoostAppear();
    M3GfxAnimation& glow = *_glows.emplace_back(&MegaBoostGfx::Get().idleGlow.GetInstance(Layers().hider));
    glow.Display().SetLocalPosition(BoardView::GetCellCenter(cell.Pos()));
    glow.PlayLoop();
}

void MegaBoostMechView::OnStartMatchBlows() {
    // Emptied here and not in `OnActionStart`, so that an aborted action keeps what was collected.
    _currentBeesCount = 0;
    // The bursts take their places from the glows, so this must come before `LightUp`, which
    // releases them.
    for (const M3GfxAnimation* glow : _glows)
        ShowBurst(SharedGfx::Get().GetRocketExplosion(Layers().explosion.fx), glow->Display().LocalPosition());
    LightUp();
    PlayLevelClip("spinner_3");
    LevelRoundView::Get().GetMechView<BoardMechView>()->TriggerShake(0.23f, 0.4f);
}

/// It may still be set off another time.
void MegaBoostMechView::OnActionAborted() {
    LightUp();
    if (IMegaBoostPanel* panel = Panel()) panel->ShowGlobeBeeReact(_currentBeesCount, CanActivateMegaBoost());
}

void MegaBoostMechView::LightUp() {
    constexpr float BLOWS_TIME = 0.5f;
    if (IMegaBoostPanel* panel = Panel()) panel->ShowOnEndSwapsAnim();
    // The member is cleared at once, so bees count again while the hider is still fading; the
    // image itself is released when the fading is done.
    if (M3GfxImage* hider = std::exchange(_hider, nullptr))
        ILevelHud::Get().HideComplexHider(Bind(this, [hider] { hider->Release(); }));
    for (M3GfxAnimation* glow : std::exchange(_glows, {})) glow->Release();
    // The wait gives matched tiles half a second to blow, so that only the leftovers are laid
    // back.
    M3TimeLineScheduler::Get().AddAction(BLOWS_TIME, [this] { LayBackTiles(); });
}

/// Those that were taken and found no match after all.
void MegaBoostMechView::LayBackTiles() {
    // The action was started again within that half second, and the tiles above the hider now
    // belong to it.
    if (_hider) return;
    for (const Tile* tile : _mech.Api().BoardTiles()) {
        TileView* view = TilesView::Get().GetTileViewByModel(tile);
        // The parent layer is the only mark of a lifted tile; no list of them is kept.
        if (!view || view->Display().Parent() != &Layers().aboveHider) continue;
        BoardView::TransferToTileLayer(view->Display());
        view->ShowIdle();
    }
}

} // namespace Quillmont::Game::M3
