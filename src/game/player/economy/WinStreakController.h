#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/ProgressData.h"

namespace Quillmont::Game {

/// Levels won in a row. Each gives the next level more boosts, and the last step doubles its soft money. Only a level
/// in which the player made a move can end it.
class WinStreakController final : public PlayerSubcontroller {
public:
    static constexpr int MAX_WIN_STREAK_LEVEL = 5;
    static constexpr int FactorDropValue = 2;

    /// Pays soft money that was won and not handed out: the player's money is there before this.
    void ReloadData(Save::PlayerData& data) override;
    void Clear() override { _data = nullptr; }
    void Init() override {}
    void Dispose() override { Clear(); }

    int WinStreakLevel() const { return _data->currentWinStreakLevel; }
    int PreviousWinStreakLevel() const { return _previousWinStreakLevel; } ///< when the level began
    bool TurnSpended() const { return _data->levelOneTurnSpended; }

    static bool IsEnabled();
    static int ActivateLevel(); ///< the order of the level from which it counts
    bool IsAvailable() const;
    bool CanShowOnLevelEnd() const;
    static bool HasFactorDrop();
    bool NeedAddFactorDrop() const;

    void StartPlayLevel();
    void OnTurnSpend();
    void LevelWin();
    void LevelLose();

    /// Soft money on top of what the level gave, until it is paid.
    int LevelWinSoftDrop() const { return _data->softDropCount; }
    void SetLevelWinSoftDrop(int count);

private:
    Save::WinStreakData* _data = nullptr;
    int _previousWinStreakLevel = 0;
};

} // namespace Quillmont::Game
