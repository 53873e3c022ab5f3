#pragma once
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// The ground of the board: its cells, the border around them, and its shaking when something explodes.
class BoardMechView final : public MechViewOf<BoardMech> {
public:
    using MechViewOf::MechViewOf;

    /// A weaker shake than the one that runs changes nothing. Strength in units, duration in seconds.
    void TriggerShake(float strength, float duration);
    /// The same after a time, as explosions want it.
    void TriggerShakeAfter(float delay, float strength, float duration);

private:
    void PerformLoad() override { DrawBoard(); }
    void PerformClear() override;
    void DrawBoard();
    /// All cells in play, also those under leaves or jam.
    bool IsFieldPos(GridCell pos) const;
    void AddElement(M3GfxImagePool& pool, Vec3 place);
    void StartScheduledShake();

    float _currentShakeStrength = 0, _currentShakeDuration = 0;
    bool _shakeIsScheduled = false;
    Tween _shakeTween;
};

} // namespace Quillmont::Game::M3
