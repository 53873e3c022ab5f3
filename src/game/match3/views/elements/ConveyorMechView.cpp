/*
 * Draws conveyor belts, moves the tiles and elements on them, and runs a light along them when the
 * board is at rest. PerformLoad builds the belt pictures, and PerformPostLoad collects the views
 * whose elements can ride. A move of the mech stops the light and starts the rides; OnMoveDone
 * ends them. UpdateM3 counts the waiting time, starts the wave and steps it, and each lit cell
 * gets a delayed nudge. The cells are linked as a ring, so the last one of a belt leads to its
 * first.
 */
#include "engine/mechs/covers/ConveyorMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game::M3 {
namespace {

class ConveyorMechGfx final : public MechGfx<ConveyorMechGfx> {
public:
    struct Skin {
        explicit Skin(const std::string& color)
            : line(GetSprite("conveyor-line-" + color)),
              corner(GetSprite("conveyor-corner-" + color)),
              edge(GetSprite("conveyor-edge-" + color)) {}
        M3Sprite line, corner, edge;
    };
    M3GfxImagePool elements{"Conveyor_Element"};
    ByActivationM3GfxAnimationPool lineFx{"Conveyor_LineFx", 2}, cornerFx{"Conveyor_CornerFx", 2},
        cornerFxCcw{"Conveyor_CornerFxCcw", 2};
    Skin blue{"blue"}, red{"red"};

    void Populate(LevelRound&) override {
        lineFx.Populate(15);
        cornerFx.Populate(5);
        cornerFxCcw.Populate(5);
    }
};

/// Belts, and the ride of all that lies on them. While nothing happens a light runs along each belt and nudges what it
/// passes, so that people see which way it goes.
class ConveyorMechView final : public MechViewOf<ConveyorMech>,
                               public IConveyorMechListener,
                               public IEdgeElementContainsMechView,
                               public IM3Updatable {
public:
    using MechViewOf::MechViewOf;

    void OnConveyorMove() override {
        EndWave();
        ++_waveId; // what it has not nudged yet it never will
        PlayLevelClip("conveyor");
        for (const auto& [cell, tile] : _mech.MovingTiles()) MoveTile(*cell, *tile);
        for (const auto& [cell, elements] : _mech.MovingElements())
            for (IConveyorMovableMechView* view : _movableViews) MoveElements(*view, *cell);
    }
    /// After a long frame tiles may have fallen on already, and a ride that still runs would bring them back.
    void OnMoveDone() override {
        for (Sequence& ride : _rides) ride.Kill();
        _rides.clear();
        for (IConveyorMovableMechView* view : _movableViews) view->OnAllMovingDone();
    }
    void ShowElementAtEdge(GridEdge edge) override { SetShown(edge, true); }
    void HideElementAtEdge(GridEdge edge) override { SetShown(edge, false); }

private:
    /// A belt as people see it.
    struct Belt {
        // Points into the mech's own list, which has to stay in place while the belts are in use.
        const Conveyor* conveyor;
        const ConveyorCell* lit = nullptr; ///< where the wave is; none once it has been everywhere
        std::size_t stepCount = 0;
    };

    void PerformLoad() override {
        for (const Conveyor& conveyor : _mech.Conveyors()) {
            _belts.push_back({&conveyor});
            for (const ConveyorCell& cell : conveyor.cells) ShowCell(conveyor, cell);
        }
        ListenTo(_mech.listener, *this);
        M3Juggler::Get().Add(*this);
    }
    void PerformPostLoad() override {
        _movableViews = LevelRoundView::Get().GetMechViewsOfType<IConveyorMovableMechView>();
    }
    void PerformClear() override {
        for (const auto& [edge, piece] : _edgePieces) SetShown(edge, true); // the next level finds them in the pool
    }

    // --- The belts

    static GridDir InDir(const ConveyorCell& cell) {
        // A cell without inDir takes the direction from the cell before it. value_or works out its
        // argument in both cases, so previous must not be null even where inDir is set. The same
        // goes for next in OutDir.
        return cell.inDir.value_or(GridDir::FromTo(cell.previous->boardCell->Pos(), cell.boardCell->Pos()));
    }
    static GridDir OutDir(const ConveyorCell& cell) {
        return cell.outDir.value_or(GridDir::FromTo(cell.boardCell->Pos(), cell.next->boardCell->Pos()));
    }
    /// Of a picture that is drawn for the right.
    static float AngleOf(GridDir dir) { return -90.0f * static_cast<float>(dir.Id() - GridDir(GridDir::RIGHT).Id()); }
    /// A corner is drawn for the right and the lower side.
    static float CornerAngle(GridDir in, GridDir out) {
        const GridDir from = in.BackDir();
        // The right side of the picture stands for the open side whose clockwise neighbour is the
        // other one. Coming in from the right and leaving downwards gives the angle 0, and so does
        // coming in from below and leaving to the right: one sprite serves both ways of travel.
        return AngleOf(from.Cw90Dir() == out ? from : out);
    }

    void ShowCell(const Conveyor& conveyor, const ConveyorCell& cell) {
        const ConveyorMechGfx& gfx = ConveyorMechGfx::Get();
        const auto& skin = conveyor.color == ConveyorLevelMech::EColor::Blue ? gfx.blue : gfx.red;
        const GridCell pos = cell.boardCell->Pos();
        const GridDir in = InDir(cell), out = OutDir(cell);
        if (in == out) AddPiece(pos, skin.line, in.Orient() == GridOrient::HOR ? 0 : 90.0f);
        else AddPiece(pos, skin.corner, CornerAngle(in, out));
        const auto addEdge = [&](GridDir side) {
            // Order 1 puts the edge above the belt, 81 against 80. The map lets SetShown find the
            // piece by its edge later.
            _edgePieces[pos.GetEdge(side)] = &AddPiece(pos, skin.edge, AngleOf(side), 1);
        };
        // The belt comes in from behind its direction, so one that enters going right has this
        // edge on its left.
        if (cell.inDir) addEdge(in.BackDir());
        if (cell.outDir) addEdge(out);
    }
    static M3GfxImage& AddPiece(GridCell pos, const M3Sprite& sprite, float angle, int order = 0) {
        constexpr int BELT_ORDER = 80;
        M3GfxImage& piece = ConveyorMechGfx::Get().elements.GetInstance(Layers().back);
        piece.Display().SetLocalPosition(BoardView::GetCellCenter(pos));
        piece.Display().SetLocalAngles({0, 0, angle});
        auto& picture = piece.Display().Owner().Get<SpriteRenderer>();
        picture.SetSprite(sprite);
        picture.SetOrder(BELT_ORDER + order);
        return piece;
    }
    void SetShown(GridEdge edge, bool isShown) {
        if (const auto piece = _edgePieces.find(edge); piece != _edgePieces.end())
            piece->second->Display().Owner().SetActive(isShown);
    }

    // --- The ride

    void MoveTile(const ConveyorCell& cell, const Tile& tile) {
        TileView* view = TilesView::Get().GetTileViewByModel(&tile);
        if (!view) return;
        const GridCell from = cell.boardCell->Pos(), to = cell.next->boardCell->Pos();
        // Neighbours get a plain move, also when the end of a belt lies beside its beginning. A
        // jump needs outDir on this cell and inDir on the next, as both are read below.
        if (from.IsAdjTo(to)) {
            _rides.push_back(
                TweenM3Animations::DoTweenMoveToCell(view->Display(), to, IConveyorMovableMechView::RIDE_TIME));
            return;
        }
        view->ShowConveyor();
        _rides.push_back(TweenM3Animations::DoTweenElementBetweenConveyorEdges(
            view->Display(), from, to, *cell.outDir, *cell.next->inDir, IConveyorMovableMechView::RIDE_TIME));
    }
    static void MoveElements(IConveyorMovableMechView& view, const ConveyorCell& cell) {
        BoardCell &from = *cell.boardCell, &to = *cell.next->boardCell;
        if (from.Pos().IsAdjTo(to.Pos())) view.TryMoveElementBetweenAdjacentCells(from, to);
        else view.TryMoveElementFromEdgeToEdge(from, to, *cell.outDir, *cell.next->inDir);
    }

    // --- The wave

    void UpdateM3() override {
        constexpr float WAVE_DELAY = 3, CELL_TIME = 0.05f;
        _waitTime += Time::Step();
        if (!_isWaveRunning && _waitTime > WAVE_DELAY) {
            // Set to 0 also when the board is not at rest, so the next try comes a full delay
            // later and not on the next frame.
            _waitTime = 0;
            if (LevelRoundView::Get().Api().AreAllMechIsStable()) StartWave();
        }
        if (!_isWaveRunning) return;
        _stepTime += Time::Step();
        if (_stepTime <= CELL_TIME) return;
        // The time left over is dropped, and a frame makes at most one step: with frames of 0.02
        // the light moves on every third frame, at 0.06.
        _stepTime = 0;
        MakeWaveStep();
    }
    /// At the end of the belt, so that the light comes in at its beginning.
    void StartWave() {
        _isWaveRunning = true;
        for (Belt& belt : _belts) {
            const auto& cells = belt.conveyor->cells;
            const auto end =
                std::ranges::find_if(cells, [](const ConveyorCell& cell) { return cell.outDir.has_value(); });
            // A belt with no outDir is closed and starts from its first cell, so its second one
            // lights up first. Each belt needs at least one cell.
            belt.lit = end == cells.end() ? &cells.front() : &*end;
            belt.stepCount = 0;
        }
    }
    void MakeWaveStep() {
        bool runsOn = false;
        for (Belt& belt : _belts) {
            if (!belt.lit) continue;
            // A belt of 3 cells lights one in each of the steps 1 to 3 and is done in step 4.
            // Without the count the light would go round for good, since next leads back to the
            // beginning.
            belt.lit = ++belt.stepCount > belt.conveyor->cells.size() ? nullptr : belt.lit->next;
            if (!belt.lit) continue;
            runsOn = true;
            LightUp(*belt.lit);
        }
        if (!runsOn) EndWave();
    }
    void EndWave() {
        // _waveId stays as it is, so nudges still due after the last step are carried out. The
        // waiting time counts anew from here.
        _isWaveRunning = false;
        _waitTime = 0;
    }
    void LightUp(const ConveyorCell& cell) {
        constexpr float NUDGE_DELAY = 0.2f;
        ConveyorMechGfx& gfx = ConveyorMechGfx::Get();
        const GridDir in = InDir(cell), out = OutDir(cell);
        const Vec3 place = BoardView::GetCellCenter(cell.boardCell->Pos());
        const auto show = [&](ByActivationM3GfxAnimationPool& fx, float angle) {
            ShowBurst(fx.GetInstance(Layers().front), place, 0, angle);
        };
        // The two corner effects run opposite ways round, and the counter-clockwise one is turned
        // 90 further. Going up and then right gives 0 for the first; going left and then down
        // gives 0 + 90 for the other.
        if (in == out) show(gfx.lineFx, AngleOf(in));
        else if (in.Cw90Dir() == out) show(gfx.cornerFx, CornerAngle(in, out));
        else show(gfx.cornerFxCcw, CornerAngle(in, out) + 90);
        // A ride that starts within the delay raises _waveId, and the number kept here no longer
        // matches. The lambda copies the cell pointer and the direction, since the locals are gone
        // when it runs.
        M3TimeLineScheduler::Get().AddAction(NUDGE_DELAY, [this, wave = _waveId, boardCell = cell.boardCell, out] {
            if (wave == _waveId) Nudge(*boardCell, out);
        });
    }
    void Nudge(BoardCell& cell, GridDir dir) {
        constexpr float STRENGTH = 1.2f;
        const Vec3 push = BoardView::GetVectorFromDir(dir) * STRENGTH;
        // dir is the way out of the cell, so at a corner the push already follows the turn.
        for (IConveyorMovableMechView* view : _movableViews) view->TryAddImpulseAtCell(cell, push.x, push.y);
        if (TileView* tile = TilesView::Get().GetTileViewInCell(cell)) tile->AddImpulse(push.x, push.y);
    }

    std::vector<Belt> _belts;
    std::unordered_map<GridEdge, M3GfxImage*> _edgePieces;
    std::vector<IConveyorMovableMechView*> _movableViews;
    std::vector<Sequence> _rides; ///< of tiles
    bool _isWaveRunning = false;
    float _waitTime = 0, _stepTime = 0;
    // Counts rides, not waves: it is raised in OnConveyorMove alone.
    int _waveId = 0;
};

} // namespace

extern const MechViewKind CONVEYOR_VIEW = MechViewKindOf<ConveyorMechView, ConveyorMechGfx>;

} // namespace Quillmont::Game::M3
