/*
 * Shows robots that walk a road of cells and the batteries that charge them. Events of the mech
 * are passed to the RobotView of that robot, which moves its picture, removes the road piece ahead
 * and slides the swapped tile the other way. A step begins with StartStep and ends with
 * FinishStep; between them the tile may be replaced, which needs the removal of its old view first
 * and then ExchangeSwappingTile. At the end of the road the robot's picture is released and a goal
 * element flies from the same place.
 */
#include "engine/mechs/transfer/RobotMech.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/elements/BurstingTileView.h"
#include <set>

namespace Quillmont::Game::M3 {
namespace {

class RobotMechGfx final : public BurstingTileGfx<RobotMechGfx> {
public:
    RobotMechGfx() { AddKind("Robot_BatteryElement", "battery-", "Robot_BatteryBlowFx-"); }
    ByAnimatorM3GfxAnimationPool robots{"Robot_Element"}, roadPieces{"Robot_RoadPiece"};
    ByActivationM3GfxAnimationPool sparksFx{"Robot_SparksFx", 1.25f};
    M3Sprite off = GetSprite("robot-off"), standby = GetSprite("robot-standby"), work = GetSprite("robot-work"),
             error = GetSprite("robot-error");
    M3Sprite roadLine = GetSprite("robot-road-1"), roadCorner = GetSprite("robot-road-2"),
             roadEnd = GetSprite("robot-road-3");

    static int LookOf(const Tile& battery) { return battery.ColorId(); }
    void Populate(LevelRound& round) override {
        // Makes five more than the batteries at the start, as a reserve for later ones.
        PopulateElements(static_cast<int>(round.FindMech<RobotMech>()->Tiles().size()) + 5);
        sparksFx.Populate(5);
    }
};

class BatteryTileView final : public BurstingTileView<Tile, RobotMechGfx> {
    TileSounds Sounds() const override { return {"robot_tap", "battery_match"}; }
};

/// The piece of road in one cell. Its pictures lead up; the corner then turns left.
M3GfxAnimation& AddRoadPiece(GridCell pos, GridDir entry, GridDir exit) {
    RobotMechGfx& gfx = RobotMechGfx::Get();
    // ZERO as the exit marks the last cell of the road. Any other exit that differs from the entry
    // is a turn.
    const bool isEnd = exit == GridDir::ZERO, isCorner = !isEnd && exit != entry;
    M3GfxAnimation& piece = gfx.roadPieces.GetInstance(Layers().back);
    BodyOf(piece).SetSprite(isEnd ? gfx.roadEnd : isCorner ? gfx.roadCorner : gfx.roadLine);
    // The scale works before the rotation. Entering UP and leaving LEFT needs no change, and
    // leaving RIGHT mirrors it. Entering LEFT lays the picture down by 90 degrees, so its left
    // turn now leads DOWN, and leaving UP needs the mirror.
    const bool isMirrored = isCorner && (exit == GridDir::RIGHT || exit == GridDir::UP);
    const bool isUpsideDown = entry == GridDir::DOWN || entry == GridDir::RIGHT;
    const bool isLying = entry == GridDir::LEFT || entry == GridDir::RIGHT;
    Transform& display = piece.Display();
    display.SetLocalScale({isMirrored ? -1.0f : 1.0f, isUpsideDown ? -1.0f : 1.0f, 1});
    display.SetLocalAngles({0, 0, isLying ? 90.0f : 0.0f});
    display.SetLocalPosition(BoardView::GetCellCenter(pos));
    piece.GotoAndStop("idle");
    return piece;
}

/// A robot on its road. With each step it changes places with the tile ahead.
class RobotView {
public:
    RobotView(const Robot& robot, int boardColCount)
        : _robot(robot), _anim(&RobotMechGfx::Get().robots.GetInstance(Layers().fig2)) {
        _anim->Display().SetLocalPosition(Place());
        _anim->GotoAndStop("stay");
        BodyOf(*_anim).SetSprite(RobotMechGfx::Get().off);
        // A first guess towards the wider side of the board: with 9 columns, 0 to 3 look right and
        // the others left. TurnToWay replaces it if the road has a horizontal step ahead.
        Face(robot.CurrentCell().Pos().col < boardColCount / 2 ? GridDir::RIGHT : GridDir::LEFT);
        TurnToWay();
        const auto& road = robot.roadCells;
        // The starting cell gets no piece, so the one for roadCells[i] lies at _road[i - 1].
        // StartStep relies on this shift: with roadIndex 0 it takes away the piece of
        // roadCells[1].
        for (std::size_t i = 1; i < road.size(); ++i) {
            const GridDir entry = GridDir::FromTo(road[i - 1]->Pos(), road[i]->Pos());
            const GridDir exit = i + 1 < road.size() ? GridDir::FromTo(road[i]->Pos(), road[i + 1]->Pos()) : GridDir();
            _road.push_back(&AddRoadPiece(road[i]->Pos(), entry, exit));
        }
    }

    void ShowStandby() {
        BodyOf(*_anim).SetSprite(RobotMechGfx::Get().standby);
        _anim->PlayLoop("idle");
    }
    void SwitchTo(const M3Sprite& look) {
        Switch(look, [this] { _anim->PlayLoop("idle"); });
    }
    void SwitchOff() {
        Switch(RobotMechGfx::Get().off, [this] { _anim->GotoAndStop("stay"); });
    }
    void ShowError() {
        // Two switches in a row: the error look stays until its animation ends, then the second
        // one leads to standby and the idle loop.
        Switch(RobotMechGfx::Get().error, [this] { SwitchTo(RobotMechGfx::Get().standby); });
    }
    /// They go with it, as it may start at once.
    void ShowCharge() { RobotMechGfx::Get().sparksFx.GetInstance(_anim->Display()).PlayOnceAndRelease(); }

    void StartStep() {
        M3GfxAnimation*& piece = _road[_robot.roadIndex];
        // The place is emptied as the piece is released, so a step that starts again from the same
        // index does not release it twice.
        if (piece) std::exchange(piece, nullptr)->PlayOnceAndRelease("off");
        _step = MoveTo(_anim->Display(), BoardView::GetCellCenter(_robot.NextCell().Pos()), STEP_TIME);
        TakeSwappingTile();
        // The tile heads for the robot's current cell in the same time as the robot leaves it, so
        // that they pass each other.
        if (_tileView) _tileStep = MoveTo(_tileView->Display(), Place(), STEP_TIME);
    }
    /// Another tile has taken the place of the one that moved; it goes on from there.
    void ExchangeSwappingTile() {
        // Saved by OnTileViewRemoved, which must have run for the old tile during this step;
        // otherwise the place is that of an earlier one.
        const Vec3 place = _lostTilePlace;
        TakeSwappingTile();
        if (!_tileView) return;
        _tileView->Display().SetLocalPosition(place);
        // The new tile gets the time that is left, so it arrives together with the robot: 0.2 into
        // a step of 0.5 it has 0.3. The maximum keeps the time from going below zero.
        _tileStep = MoveTo(_tileView->Display(), Place(), std::max(0.0f, _step.Duration() - _step.Elapsed()));
    }
    void OnTileViewRemoved(const TileView& view) {
        if (_tileView != &view) return;
        _lostTilePlace = view.Display().LocalPosition();
        // The tween has to stop before the view is let go, or it would go on moving a view that no
        // longer belongs to this step.
        _tileStep.Kill();
        _tileView = nullptr;
    }
    void FinishStep() {
        _step.Kill();
        _tileStep.Kill();
        // Forgotten at the end of the step, so that a later removal of this tile is not taken for
        // a loss during a walk.
        _tileView = nullptr;
        TurnToWay();
    }
    /// Where it stood at the end.
    Vec3 Leave() {
        // Read before the release, and in world space, unlike the local positions used for the
        // steps. After this call _anim is null, and the methods that show or move the robot must
        // not be called again.
        const Vec3 place = _anim->Display().Position();
        _step.Kill();
        std::exchange(_anim, nullptr)->Release();
        return place;
    }

private:
    static constexpr float STEP_TIME = 0.5f;

    Vec3 Place() const { return BoardView::GetCellCenter(_robot.CurrentCell().Pos()); }
    static Tween MoveTo(Transform& display, Vec3 end, float time) {
        return M3TweenManager::Get().AddTween(Tweens::MoveLocal(display, end, time).SetEase(EEase::Linear));
    }
    void TakeSwappingTile() { _tileView = TilesView::Get().GetTileViewByModel(_robot.swappingTile); }

    void TurnToWay() {
        // With no horizontal step to come, the robot keeps the side it faces.
        if (const GridDir dir = _robot.GetNearestHorStepDir(); dir != GridDir::ZERO) Face(dir);
    }
    /// Its picture looks to the left.
    void Face(GridDir dir) { _anim->Display().SetLocalScale({dir == GridDir::LEFT ? 1.0f : -1.0f, 1, 1}); }
    void Switch(const M3Sprite& look, M3Action then) {
        constexpr float LOOK_DELAY = 0.067f;
        // Kept in a field and not in the action, so a delayed action puts on the latest look. If
        // two switches follow within the delay, the first action already shows the second look.
        _look = look;
        M3TimeLineScheduler::Get().AddAction(LOOK_DELAY, [this] {
            // The robot may have left during the delay, and then there is no picture to change.
            if (_anim) BodyOf(*_anim).SetSprite(_look);
        });
        _anim->PlayOnce("switch", then);
    }

    const Robot& _robot;
    M3GfxAnimation* _anim; ///< none once it has left
    M3Sprite _look;
    std::vector<M3GfxAnimation*> _road; ///< from the cell after the first
    Tween _step, _tileStep;
    TileView* _tileView = nullptr; ///< of the tile that changes places with it
    Vec3 _lostTilePlace;
};

/// Robots walk their roads, a cell for each battery.
class RobotMechView final : public MechViewOf<RobotMech>,
                            public IRobotMechListener,
                            public ISpriteGoalFlyView,
                            public ITappedMechView {
public:
    using MechViewOf::MechViewOf;

    void OnRobotGotCharge(Robot& robot) override { ViewOf(robot).ShowCharge(); }
    void OnRobotActivated(Robot& robot) override { ViewOf(robot).SwitchTo(RobotMechGfx::Get().work); }
    void OnRobotSwapProcessStarted(Robot& robot) override {
        ViewOf(robot).StartStep();
        // A walk has many steps but one starting sound: insert succeeds for the first step alone,
        // until deactivation takes the robot out of the set.
        if (_walking.insert(&robot).second) PlayLevelClip("robot_start_move");
    }
    void OnRobotSwapProcessFinished(Robot& robot) override { ViewOf(robot).FinishStep(); }
    void OnRobotSwapProcessSwappingTileExchanged(Robot& robot) override { ViewOf(robot).ExchangeSwappingTile(); }
    void OnRobotDeactivated(Robot& robot, bool withError) override {
        _walking.erase(&robot);
        if (!withError) return ViewOf(robot).SwitchTo(RobotMechGfx::Get().standby);
        ViewOf(robot).ShowError();
        PlayLevelClip("robot_fail_move");
    }
    void OnRobotSelectedForCharge(Robot& robot) override { ViewOf(robot).SwitchTo(RobotMechGfx::Get().standby); }
    void OnRobotDeselectedForCharge(Robot& robot) override { ViewOf(robot).SwitchOff(); }
    void OnRobotFinishedRoad(Robot& robot) override {
        // Leave gives the place and releases the picture first, so the flying element takes over
        // where the robot stood.
        _goalMechView->StartMoveSingleElement(ViewOf(robot).Leave(), *_mech.MainGoal());
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("robot.png"); }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return RobotMechGfx::Get().work; }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        // A robot at work does not answer a tap. Cells are compared by address, so the tapped cell
        // must be the very one the robot stands on.
        const bool isThere = std::ranges::any_of(
            _mech.Robots(), [&](const Robot* robot) { return !robot->isActive && &robot->CurrentCell() == &tapCell; });
        if (isThere) PlayLevelClip("robot_tap");
        return isThere;
    }

private:
    void PerformLoad() override {
        // Views are built inside the map and stay there, which their callbacks need, as they hold
        // a pointer to the RobotView.
        for (const Robot* robot : _mech.Robots())
            _robots.try_emplace(robot, *robot, BoardView::Get().BoardArea().colCount);
        // The robot that is already chosen at load goes straight to standby, without the switching
        // animation. There may be none.
        if (const Robot* robot = _mech.RobotToCharge()) ViewOf(*robot).ShowStandby();
        ListenTo(_mech.listener, *this);
        Keep(TilesView::Get().TileViewRemoveEvent.Subscribe(Bind(this, &RobotMechView::OnTileViewRemoved)));
    }
    void PerformPostLoad() override { _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>(); }
    void OnTileViewRemoved(Tile&, TileView& view) {
        // The event does not tell which robot is concerned, so it goes to all of them, and those
        // that hold another tile view or none ignore it.
        for (auto& [robot, robotView] : _robots) robotView.OnTileViewRemoved(view);
    }
    RobotView& ViewOf(const Robot& robot) { return _robots.at(&robot); }

    GoalMechView* _goalMechView = nullptr;
    std::map<const Robot*, RobotView> _robots;
    std::set<const Robot*> _walking; ///< those that were heard to start
};

} // namespace

extern const MechViewKind ROBOT_VIEW = MechViewKindOf<RobotMechView, RobotMechGfx, BatteryTileView>;

} // namespace Quillmont::Game::M3
