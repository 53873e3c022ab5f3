/*
 * Shows the tvs of a level, which throw the tiles they hold on to the board. When the mech reports
 * a flight, the view makes a flight picture with the tv as its origin and lets the tv jump;
 * TakeTile hands over the tile on the screen and brings up the next. Destruction is only noted at
 * first and played when a jump ends, after which the tv counts for its goal. Timed actions and
 * animation callbacks point back at the tv views, so these stay in their map to the end.
 */
#include "base/Random.h"
#include "engine/mechs/transfer/TvMech.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/elements/AimedFlightView.h"
#include "game/match3/views/elements/TileElementView.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game::M3 {
namespace {

class TvMechGfx final : public MechGfx<TvMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool tvs{"Tv_Element"};
    M3GfxImagePool trails{"Tv_TileTrail"};
    M3Sprite goal = GetSprite("tv.png");
    void Populate(LevelRound&) override { trails.Populate(5); }
};

/// Shows the next tile on its screen, and how many there are. Noise runs over it now and then.
class TvView final : public IAimedFlightOrigin {
public:
    // Part looks through _anim, so _anim must be declared before _noise. The count is copied from
    // the model because from then on it follows the pictures, not the model.
    explicit TvView(const Tv& tv)
        : _tv(tv),
          _anim(TvMechGfx::Get().tvs.GetInstance(Layers().fig1)),
          _noise(Part(NOISE).Owner()),
          _shownCount(tv.innerTileCount) {
        _anim.Display().SetLocalPosition(BoardView::GetLocalPosition(tv.rect.CenterPoint()));
        _anim.GotoAndStop("stay");
        ShowNextTile();
        ShowCount();
        _noise.GotoAndStop("off");
        ScheduleSoftNoise();
    }
    // Callbacks capture the address of the view, so a copy would not be the one they reach.
    TvView(const TvView&) = delete;

    void ShowHardNoise() { _noise.PlayOnce("hard"); }
    void ShowShot() {
        ShowHardNoise();
        PlayLevelClip("tv_shot");
        _anim.PlayOnce("jump", [this] {
            // Set by EndAfterShot if the tv was destroyed in the meantime; otherwise it stays for
            // the next shot.
            if (_goalMechView) ShowEnd();
        });
    }
    /// It leaves when it stands still.
    void EndAfterShot(GoalMechView& goals, Goal* goal) {
        _goalMechView = &goals;
        _goal = goal;
        if (goal) goals.PrepareToStartMoveSingleElement(*goal);
    }

    TileView& TakeTile(const AimedFlight& flight) override {
        // Normally the tile on the screen is the one that flies, and its view is handed over. If
        // the flight carries another, a view is made for that one and the screen keeps its tile.
        TileView* tile = _nextTile && _nextTile->TryGetTile() == flight.transferringTile
                             ? std::exchange(_nextTile, nullptr)
                             : &MakeTile(*flight.transferringTile);
        --_shownCount;
        ShowCount();
        // Empty after a handover, or when there was no next tile before.
        if (!_nextTile) ShowNextTile();
        return *tile;
    }

private:
    enum EPart { SCREEN = 1, COUNT = 2, NOISE = 3 };
    Transform& Part(EPart part) const { return _anim.Display().Child(0).Child(part); }

    TileView& MakeTile(Tile& tile) {
        TileView& view = TilesView::Get().CreateUnlinkedTileView(tile, Part(SCREEN));
        view.AddPositionUpdatingLock();
        view.Display().SetLocalPosition({});
        view.ShowIdle();
        return view;
    }
    void ShowNextTile() {
        if (Tile* tile = _tv.NextInnerTile()) _nextTile = &MakeTile(*tile);
    }
    void ShowCount() { Part(COUNT).Owner().Get<Label>().SetText(_shownCount > 0 ? std::to_string(_shownCount) : ""); }
    void ScheduleSoftNoise() {
        // Each action orders the next after 1 to 5 seconds, so one is pending at a time. The chain
        // breaks at the first action after EndAfterShot.
        M3TimeLineScheduler::Get().AddAction(Base::Random::Shared().Range(1.0f, 5.0f), [this] {
            if (_goalMechView) return;
            _noise.PlayOnce("soft");
            ScheduleSoftNoise();
        });
    }
    void ShowEnd() {
        _noise.Stop();
        _anim.PlayOnce("off", [this] {
            // The position has to be read before the release, as the flight to the goal starts
            // from there.
            if (_goal) _goalMechView->StartPreparedMoveSingleElement(_anim.Display().Position(), *_goal);
            _anim.Release();
        });
    }

    const Tv& _tv;
    M3GfxAnimation& _anim;
    M3GfxSubAnimator _noise;
    TileView* _nextTile = nullptr;
    int _shownCount;                       ///< falls when a tile leaves the screen
    GoalMechView* _goalMechView = nullptr; ///< set for its end
    Goal* _goal = nullptr;
};

/// Tvs throw their tiles on to the board.
class TvMechView final : public MechViewOf<TvMech>,
                         public ITvMechListener,
                         public ISpriteGoalFlyView,
                         public ITappedMechView {
public:
    using MechViewOf::MechViewOf;

    void OnFlightStarted(AimedFlight& flight) override {
        static constexpr AimedFlightManner MANNER{.leaveTime = 150, .ease = EEase::OutQuad, .endScale = 0.5f};
        // Elements of a std::map don't move, so the flight can refer to the tv for as long as it
        // lasts.
        TvView& tv = _tvs.at(static_cast<const Tv*>(flight.origin));
        _flights.try_emplace(&flight, flight, tv, MANNER, TvMechGfx::Get().trails);
        tv.ShowShot();
    }
    void OnFlightDone(AimedFlight& flight) override {
        _flights.at(&flight).Finish();
        _flights.erase(&flight);
    }
    void OnDestroyed(Tv& tv) override { _tvs.at(&tv).EndAfterShot(*_goalMechView, _mech.MainGoal()); }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return TvMechGfx::Get().goal; }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return TvMechGfx::Get().goal; }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const Tv* tv = _mech.FindObject(tapCell);
        if (!tv) return false;
        _tvs.at(tv).ShowHardNoise();
        PlayLevelClip("tv_tap");
        return true;
    }

private:
    void PerformLoad() override {
        // The views are there before the listener is set, since its calls look them up with at(),
        // which throws for an unknown tv. They are built in place, as they can't be copied.
        for (const Tv* tv : _mech.Objects()) _tvs.try_emplace(tv, *tv);
        ListenTo(_mech.listener, *this);
    }
    // Fetched after loading; OnDestroyed relies on it.
    void PerformPostLoad() override { _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>(); }

    GoalMechView* _goalMechView = nullptr;
    std::map<const Tv*, TvView> _tvs; ///< those that have gone, too
    std::map<const AimedFlight*, AimedFlightView> _flights;
};

} // namespace

extern const MechViewKind TV_VIEW = MechViewKindOf<TvMechView, TvMechGfx>;

} // namespace Quillmont::Game::M3
