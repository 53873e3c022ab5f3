#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/ProgressData.h"

namespace Quillmont::Game {

/// Which steps of the tutorial the player has behind them.
class FinishedLessons final : public PlayerSubcontroller {
public:
    void ReloadData(Save::PlayerData& data) override;
    void Clear() override { _data = nullptr; }
    void Init() override {}
    void Dispose() override { Clear(); }

    bool IsStepClosed(int stepId) const;
    void CloseStep(int stepId);
    void ClearAllDataForDebug();
    void OpenStepForDebug(int stepId);

private:
    Save::TutorialData* _data = nullptr;
};

} // namespace Quillmont::Game
