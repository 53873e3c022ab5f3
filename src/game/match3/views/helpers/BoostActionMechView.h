#pragma once
#include "engine/mechs/flow/BoostActionMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

class InputMechView;

/// The player has chosen a hammer, a maul or a glove: the next touch of the board uses it.
class BoostActionMechView final : public MechViewOf<BoostActionMech>,
                                  public IBoostActionMechListener,
                                  public IM3Updatable {
public:
    using MechViewOf::MechViewOf;

    /// The glove has taken the first of the two tiles that it swaps.
    Event<> FirstCellSelectedEvent;
    /// For lessons: the glove begins nowhere else.
    void SetOnlyAllowedPosForSelection(GridCell pos) { _onlyAllowedPos = pos; }
    void ClearOnlyAllowedPosForSelection() { _onlyAllowedPos.reset(); }

    void OnHammerBlowStarted(GridCell pos) override;
    void OnHammerBlowEnded(GridCell pos) override;
    void OnMaulBlowStarted(GridCell pos) override;
    void OnMaulBlowEnded(GridCell pos) override;
    void OnGloveSwapStarted(GridCell fromPos, GridCell toPos) override;
    void OnGloveSwapEnded() override {}

private:
    void PerformLoad() override;
    void PerformPostLoad() override;
    void PerformClear() override { Forget(); }
    void UpdateM3() override;

    void Choose(int boostId);
    void Forget();
    void ForgetFirstCell();
    void DropChoice();

    bool IsLessonPlaying() const;
    void Touch(GridCell pos);
    void TouchDark();
    void TouchWithGlove(GridCell pos);
    void SelectFirstCell(GridCell pos);
    M3GfxAnimation& Mark(ByAnimatorM3GfxAnimationPool& pool, GridCell pos);
    void Use(const InputAction& action);
    bool Trigger(const InputAction& action);
    void StartUse(EBoostActionType type);

    InputMechView* _inputMechView = nullptr;
    std::optional<EBoostActionType> _chosen;
    std::optional<GridCell> _gloveFirstPos, _onlyAllowedPos;
    std::vector<M3GfxAnimation*> _marks; ///< of the first cell, and of those it may be swapped with
};

} // namespace Quillmont::Game::M3
