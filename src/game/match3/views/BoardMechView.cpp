/*
 * Draws the ground once on loading, from pooled images: a chequered tile for each enabled cell,
 * and a border piece for each node where field and surroundings meet. Shaking moves the whole
 * board layer. Requests only record the strongest shake and schedule a single start a moment
 * later, which then builds one path from the recorded values.
 */
#include "game/match3/views/BoardMechView.h"
#include "base/Random.h"
#include "engine/core/ViewsDotCoder.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include <numbers>

namespace Quillmont::Game::M3 {

class BoardMechGfx final : public MechGfx<BoardMechGfx> {
public:
    static constexpr int ALL_FOUR = 15; ///< code of a node in the middle of the field

    BoardMechGfx() {
        for (int code = 1; code < ALL_FOUR; ++code)
            borders.push_back(std::make_unique<M3GfxImagePool>("Board_BgBorderElem" + std::to_string(code)));
    }
    void Populate(LevelRound& round) override {
        const int cells = static_cast<int>(round.Api().EnabledBoardCells().size());
        evenCells.Populate(cells / 2);
        oddCells.Populate(cells / 2);
    }
    M3GfxImagePool evenCells{"Board_BgTileEven"}, oddCells{"Board_BgTileOdd"};
    std::vector<std::unique_ptr<M3GfxImagePool>> borders; ///< by the code of their node, from 1 on
};

extern const MechViewKind BOARD_VIEW = MechViewKindOf<BoardMechView, BoardMechGfx>;

void BoardMechView::DrawBoard() {
    BoardMechGfx& gfx = BoardMechGfx::Get();
    const GridRect& area = _mech.Area();
    for (const GridCell pos : area.Cells())
        if (IsFieldPos(pos)) AddElement(pos.IsEven() ? gfx.evenCells : gfx.oddCells, BoardView::GetCellCenter(pos));
    // Nodes are the corners of cells, so there is one more of them than cells in each direction;
    // `<=` takes in the far edge.
    for (int row = area.row; row <= area.row + area.rowCount; ++row)
        for (int col = area.col; col <= area.col + area.colCount; ++col) {
            const GridNode node{row, col};
            const int code = GetDotCodeInArea([this](GridCell pos) { return IsFieldPos(pos); }, node);
            // With no field cell around the node, or with four, no border runs through it. The
            // remaining codes 1 to 14 match indices 0 to 13 of `borders`.
            if (code == 0 || code == BoardMechGfx::ALL_FOUR) continue;
            AddElement(*gfx.borders[static_cast<std::size_t>(code - 1)], BoardView::GetLocalPosition(node));
        }
}

bool BoardMechView::IsFieldPos(GridCell pos) const {
    const BoardCell* cell = _mech.GetCell(pos);
    return cell && cell->IsEnabled();
}

void BoardMechView::AddElement(M3GfxImagePool& pool, Vec3 place) {
    pool.GetInstance(Layers().back).Display().SetLocalPosition(place);
}

// Killing the tween leaves the layer wherever the shake had brought it, so it's put back to the
// origin.
void BoardMechView::PerformClear() {
    _shakeTween.Kill();
    Layers().board.SetLocalPosition({});
}

void BoardMechView::TriggerShakeAfter(float delay, float strength, float duration) {
    M3TimeLineScheduler::Get().AddAction(delay, [=, this] { TriggerShake(strength, duration); });
}

void BoardMechView::TriggerShake(float strength, float duration) {
    if (!ILevelGame::Get().Settings().m3BoardShakingEnabled) return;
    const bool isShaking = _shakeIsScheduled || _shakeTween.IsActive();
    // Equal strength wins only by lasting longer. During a shake of 0.3 for 0.5 seconds, 0.3 for
    // 0.4 is dropped, but 0.4 for 0.1 takes over.
    if (isShaking &&
        (strength < _currentShakeStrength || (strength == _currentShakeStrength && duration <= _currentShakeDuration)))
        return;
    _currentShakeStrength = strength;
    _currentShakeDuration = duration;
    // When a start is already pending, it will read the values just stored, so several explosions
    // at once make one shake.
    if (std::exchange(_shakeIsScheduled, true)) return;
    M3TimeLineScheduler::Get().AddAction(0.001f, [this] { StartScheduledShake(); });
}

void BoardMechView::StartScheduledShake() {
    constexpr float JUMP_TIME = 0.06f, PI = std::numbers::pi_v<float>;
    Base::Random& random = Base::Random::Shared();
    _shakeIsScheduled = false;
    _shakeTween.Kill();
    // At least one jump remains, however short the shake. 0.5 seconds give 8 - 1 = 7 jumps, and
    // the way back to the origin is the eighth point.
    const int jumps = std::max(2, static_cast<int>(_currentShakeDuration / JUMP_TIME)) - 1;
    float angle = random.Range(0.0f, 2.0f) * PI, strength = _currentShakeStrength;
    std::vector<Vec3> points;
    for (int i = 0; i < jumps; ++i) {
        points.emplace_back(strength * std::cos(angle), strength * std::sin(angle));
        strength *= 0.95f;
        // Turns by 108 to 252 degrees, so each jump goes roughly to the other side.
        angle += random.Range(0.6f, 1.4f) * PI;
    }
    points.emplace_back();
    _shakeTween = Tweens::Path(Layers().board, points, _currentShakeDuration, {EPathKind::CatmullRom, 10, true})
                      .SetEase(EEase::Linear);
    M3TweenManager::Get().AddTween(_shakeTween);
}

} // namespace Quillmont::Game::M3
