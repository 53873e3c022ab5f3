/*
 * Shows the bonus phase after a won round with overlays, flights, music and sounds, and keeps the
 * level book in step. Phase 1 waits for the goal animations and then sends CONTINUE_MAGIC_TIME as
 * an input action, so the mech itself moves the phase on. Boosts that spawn send a trail from the
 * turn counter to the board; boosts that go off send a coin to the panel, and _coinCount adds up
 * what has landed. OnEndCalled sets _isOver, after which late coins count no more, and
 * OnMagicTimePhase3Ended pays in the difference.
 */
#include "game/match3/views/MagicTimeMechView.h"
#include "core/scheduler/Juggler.h"
#include "engine/mechs/tiles/CoinMech.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/helpers/StartAndFailBoostsView.h"
#include "game/shell/AppAudio.h"
#include "platform/draw/TrailRenderer.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game::M3 {

namespace {

// Trails and coins go back to their pools only when the tweens below call Release on them, so a
// new use of GetInstance for these two needs its own Release.
class MagicTimeMechGfx final : public MechGfx<MagicTimeMechGfx> {
public:
    ByActivationM3GfxAnimationPool spawnTrails{"MagicTime_SpawnTrail", 5}, coinElements{"MagicTime_CoinElement", 5},
        coinGoalEffects{"MagicTime_CoinFx", 2};
    void Populate(LevelRound&) override {
        spawnTrails.Populate(5);
        coinElements.Populate(10);
        coinGoalEffects.Populate(5);
    }
};

ILevelConditionPanel& Panel() { return ILevelHud::Get().ConditionPanel(); }

} // namespace

extern const MechViewKind MAGIC_TIME_VIEW = MechViewKindOf<MagicTimeMechView, MagicTimeMechGfx>;

// If phase 1 has begun already, its call went by before this view was listening, so the handler
// runs on LevelRoundLoadedEvent instead. Keep ties that subscription to the view, and Dispose ends
// it.
void MagicTimeMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    // A level that is won before anybody listens gets its panels first.
    if (_mech.Phase1IsStarted())
        Keep(Match3Screen::Get().LevelRoundLoadedEvent.Subscribe(
            Bind(this, &MagicTimeMechView::OnMagicTimePhase1Started)));
}

MagicTimePrices MagicTimeMechView::GetPrices() { return ILevelGame::Get().Settings().magicTimePrices; }

void MagicTimeMechView::SkipMagicTime() { _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::SKIP}); }

// --- The goals are complete

void MagicTimeMechView::OnMagicTimePhase1Started() {
    // This may run from the mech or from LevelRoundLoadedEvent; in both cases the screen, the
    // level book and the HUD must exist by then.
    Match3Screen::Get().OnMagicTimeStarted();
    ILevelGame::Get().Book().OnMagicTimeStarted();
    ILevelGame::Get().CloseOutOfTurnsWindow();
    ILevelHud::Get().BoostPanel().DropChoice();
    // Once all that flies has arrived.
    Panel().PerformOnCompletionAnimsDone(Bind(this, &MagicTimeMechView::OnGoalMechViewReady));
}

// Both ways lead to Continue. With drops enabled the overlay gets it as a callback; without them
// it follows after a wait of one frame, not from inside the completion callback.
void MagicTimeMechView::OnGoalMechViewReady() {
    if (_isOver) return; // whoever has left the game skipped the rest
    if (ILevelGame::Get().Settings().isMagicTimeDropsEnabled) {
        // The level's own coins plus those harvested in the round: 20 and 5 give the overlay 25. A
        // round without a CoinMech shows the level's coins alone.
        int coins = Match3Screen::Get().TargetLevelLibItem().coins;
        if (const CoinMech* harvest = Match3Screen::Get().Round().FindMech<CoinMech>())
            coins += harvest->HarvestedCoinCount();
        ILevelHud::Get().ShowAllGoalCompleteOverlay(coins, Bind(this, &MagicTimeMechView::Continue));
        AppAudio::StopMusic(true);
        return;
    }
    ILevelHud::Get().HideMegaBoostPanel();
    Core::Juggler::InvokeAfterWaitFrame(Bind(this, &MagicTimeMechView::Continue), 1);
}

void MagicTimeMechView::Continue() {
    _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::CONTINUE_MAGIC_TIME});
}

// Books one boost for each id, so LINE, LINE, JET call AddRocket(1) twice and AddBee(1) once. An
// id outside these four throws, so a new kind of boost needs a case here.
void MagicTimeMechView::LogBoosts(std::span<const int> boosts) {
    LevelBook& book = ILevelGame::Get().Book();
    for (const int mechId : boosts) {
        switch (mechId) {
        case MechId::LINE:
            book.AddRocket(1);
            break;
        case MechId::BOMB:
            book.AddBomb(1);
            break;
        case MechId::JET:
            book.AddBee(1);
            break;
        case MechId::COLOR_BOMB:
            book.AddSpinner(1);
            break;
        default:
            throw Base::Error("Unknown boost id");
        }
    }
}

void MagicTimeMechView::OnMagicTimePhase3Started() {
    constexpr float MUSIC_VOLUME = 0.9f;
    // Stays off until OnEndCalled allows it again.
    ILevelGame::Get().Book().LoggingTilesIsAllowed = false;
    ILevelHud::Get().ShowMagicTimeOverlay(Bind(this, &MagicTimeMechView::SkipMagicTime));
    // After the fanfare, until the party has music of its own.
    AppAudio* audio = AppAudio::TryGet();
    // This hangs on the same setting as the StopMusic in OnGoalMechViewReady; with drops disabled
    // neither touches the music. Without an AppAudio the phase goes on without this tune.
    if (audio && ILevelGame::Get().Settings().isMagicTimeDropsEnabled) audio->PlayBgm("bonus_background", MUSIC_VOLUME);
}

// --- Spare turns become boost tiles

void MagicTimeMechView::OnSpawnTileGenerated(BoardCell& cellForSpawn) {
    constexpr float FLIGHT_TIME = 1, FADE_TIME = 0.25f;
    constexpr int HIGHEST_NOTE = 6;
    M3GfxAnimation& trail = MagicTimeMechGfx::Get().spawnTrails.GetInstance(Panel().ElementsTransform());
    Transform& display = trail.Display();
    // Both ends of the flight must be in the space of the HUD, so the centre of the cell goes
    // through FromBoard.
    const Vec3 from = Panel().TurnsTransform().Position();
    const Vec3 to = ILevelHud::Get().FromBoard(BoardView::GetCellCenter(cellForSpawn.Pos()));
    const Vec3 bend = AnimationCalculateHelper::GetBezierSupportPoint(from, to, (from + to) * 0.5f);
    display.SetPosition(from);
    display.Owner().FindInChildren<TrailRenderer>(true)->Clear(); // it was elsewhere the last time
    trail.PlayLoop();

    Sequence flight = M3TweenManager::Get().GetNewSequence();
    // The points are copied because the tween outlives this call. The display is held by
    // reference, which works because the trail stays taken until OnComplete releases it.
    const auto move = [=, &display](float t) {
        display.SetPosition(AnimationCalculateHelper::CalculateBezierPoint(t, from, bend, to));
    };
    // The flight runs t from 0 to 1, then the trail shrinks to nothing; it is released after 1 +
    // 0.25 = 1.25.
    flight.Append(Tweens::To([] { return 0.0f; }, move, 1, FLIGHT_TIME).SetEase(EEase::InOutSine))
        .Append(Tweens::Scale(display, 0, FADE_TIME).SetEase(EEase::Linear));
    flight.OnComplete([&trail] { trail.Release(); });

    Panel().SetTurnCount(_mech.SpawnCounter());
    PlayLevelClip("bee");
    // The count rises before it is used: the first boost plays match_1, the sixth match_6, and
    // later ones stay on match_6.
    PlayLevelClip(Base::Format("match_{0}", std::min(++_spawnCount, HIGHEST_NOTE)));
}

void MagicTimeMechView::OnTileSpawnedInCell(Tile& tile, BoardCell& cell) {
    StartAndFailBoostsMechGfx::Get().ShowBoostAppearFx(cell.Pos());
    PlayLevelClip("boost_convert");
    // It comes on to the board at the end of this call.
    M3TimeLineScheduler::Get().AddAction(0.001f, [tile = TileRef(tile)] {
        if (auto* view = TilesView::Get().GetTileViewAs<ISpawnableTileView>(tile.Get())) view->ShowStartSpawn();
    });
}

// --- Boost tiles become coins

void MagicTimeMechView::OnBoostTileTrigger(Tile& boostTile) {
    constexpr float FLIGHT_TIME = 0.7f;
    // Without drops no coin flies and _coinCount stays 0, so the whole of FinalDrop() is added at
    // the end.
    if (!ILevelGame::Get().Settings().isMagicTimeDropsEnabled) return;
    M3GfxAnimation& coin = MagicTimeMechGfx::Get().coinElements.GetInstance(Panel().ElementsTransform());
    coin.Display().SetPosition(ILevelHud::Get().FromBoard(BoardView::GetLocalPosition(boostTile.Pos(), 0.5f, 0.5f)));
    // OnCoinArrived fades this image to 0 before the coin is released; a reused coin would be
    // invisible if its colour were not set again.
    coin.Display().Owner().FindInChildren<Image>(true)->SetColor({1, 1, 1, 1});
    coin.PlayLoop();
    // The price is asked for now, while the tile is at hand; the callback keeps just the number
    // and needs no tile when the coin lands 0.7 later.
    M3TweenManager::Get().AddTween(
        Tweens::Move(coin.Display(), Panel().MagicTimeCoinPosition(), FLIGHT_TIME)
            .SetEase(EEase::InSine)
            .SetDebugText("MagicTimeMechView::OnBoostTileTrigger")
            .OnComplete([this, &coin, price = _mech.CoinsFor(boostTile)] { OnCoinArrived(coin, price); }));
}

void MagicTimeMechView::OnCoinArrived(M3GfxAnimation& coin, int price) {
    constexpr float FADE_TIME = 0.1f;
    // A coin that lands after the end still fades and bursts, but its price is already part of the
    // difference that OnMagicTimePhase3Ended adds. Counting it here too would pay it twice.
    if (!_isOver) {
        _coinCount += price;
        Panel().AddMagicTimeCoins(price);
    }
    M3TweenManager::Get().AddTween(
        Tweens::Fade(*coin.Display().Owner().FindInChildren<Image>(true), 0, FADE_TIME).OnComplete([&coin] {
            coin.Release();
        }));
    // The coin is released only after its fade, so its position can still be read. Both effects
    // are taken for the same panel transform, so the local position fits the burst.
    ShowBurst(MagicTimeMechGfx::Get().coinGoalEffects.GetInstance(Panel().ElementsTransform()),
              coin.Display().LocalPosition());
}

// --- The end

void MagicTimeMechView::OnEndCalled(bool isSkipped, std::span<const int> fakeBoosts, int spentTurnCount,
                                    int leftTurnCount) {
    LevelBook& book = ILevelGame::Get().Book();
    book.MagicTimeSkipped = isSkipped;
    book.LoggingTilesIsAllowed = true;
    // The two flags above are set at every call, but the booking is done once: std::exchange gives
    // back the old value, and a second call leaves here.
    if (std::exchange(_isOver, true)) return;
    // A skipped phase has not shown all its boosts, so the ones handed over in fakeBoosts and an
    // estimate from the turn counts are booked instead.
    if (isSkipped) {
        LogBoosts(fakeBoosts);
        book.AddEstimate(spentTurnCount, leftTurnCount);
    } else book.LogTempStatistics();
}

// With a FinalDrop() of 12 and 7 coins arrived, 5 are added, so the panel has been given 12 in
// all. If every coin has landed, this adds 0.
void MagicTimeMechView::OnMagicTimePhase3Ended() {
    // Whatever was skipped or is still in the air.
    Panel().AddMagicTimeCoins(FinalDrop() - _coinCount);
    Panel().SetTurnCount(0);
    ILevelHud::Get().HideMagicTimeOverlay();
}

} // namespace Quillmont::Game::M3
