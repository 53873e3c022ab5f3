#pragma once
#include "game/match3/views/BoardView.h"
#include "game/match3/views/HintView.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// What people see of a round: a view for each of its mechs. Views find each other and the mechs here.
class LevelRoundView final : public ILevelRoundListener, public Base::Trackable, public Base::Instance<LevelRoundView> {
public:
    explicit LevelRoundView(LevelRound& round) : _levelRound(round) {}

    /// Shows the round, which is loaded and has not begun.
    void Load();
    /// Whatever the views were doing ends. Also after a Load that failed halfway. `clearAllPools` destroys what the
    /// pools hold as well.
    void Clear(bool clearAllPools = false);
    bool IsLoaded() const { return _isLoaded; }

    /// Whether people may touch the board; RoundInteractions may forbid it too, as while a window is open.
    void ActivateInteractions() { SetInteractionsLocked(false); }
    void DeactivateInteractions() { SetInteractionsLocked(true); }

    LevelRound& Round() const { return _levelRound; }
    MechApi& Api() const { return _levelRound.Api(); }
    template<class T>
    T* GetMech() const {
        return _levelRound.FindMech<T>();
    }

    /// The first view of a class or with an interface; null when the round has none.
    template<class View>
    View* GetMechView() const {
        for (const auto& view : _mechViews)
            if (View* found = dynamic_cast<View*>(view.get())) return found;
        return nullptr;
    }
    template<class View>
    std::vector<View*> GetMechViewsOfType() const {
        std::vector<View*> views;
        for (const auto& view : _mechViews)
            if (View* found = dynamic_cast<View*>(view.get())) views.push_back(found);
        return views;
    }
    MechView* FindMechView(int mechId) const;
    /// Null as well when that view does not have the interface.
    template<class View>
    View* FindMechView(int mechId) const {
        return dynamic_cast<View*>(FindMechView(mechId));
    }
    /// Throws when the view of the mech has no goals.
    IGoalAffectMechView& GetGoalAffectMechView(int mechId) const;

    BoardCell* GetBoardCell(GridCell pos) const { return Api().GetBoardCell(pos); }
    const CellSet& UnhiddenCells() const { return Api().UnhiddenCells(); }
    bool IsPosUnhidden(GridCell pos) const;
    /// Whether the tile there may move: no cover holds it.
    bool TestTileMobilityAllowedAtCell(const BoardCell& targetCell) const;

    BoardView& Board() { return _boardView; }
    HintView& Hints() { return _hintView; }

    void OnAllMechStabilized() override;
    void OnMechDestabilised() override { _hintView.Deactivate(); }
    void OnLevelRoundExit() override { AbortProgression(); }
    void OnForcedWinForDebug() override { AbortProgression(); }

private:
    void SetInteractionsLocked(bool isLocked);
    void AbortProgression();

    LevelRound& _levelRound;
    BoardView _boardView;
    HintView _hintView;
    std::vector<std::unique_ptr<MechView>> _mechViews; ///< in the order of the round's mechs
    std::vector<ITileMobilityAffectMechView*> _tileMobilityAffectMechViews;
    bool _lockedForMethods = false;
    bool _isLoaded = false;
};

} // namespace Quillmont::Game::M3
