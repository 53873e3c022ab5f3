#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

struct IProgressionMechListener {
    virtual void OnPageSwitchingTryStart() = 0;
    virtual void OnPageSwitchingStart() = 0;
    virtual void OnPageSwitchingFinish() = 0;
    virtual void OnPageSwitchingTryFinish() = 0;
};

/// Plays a large board page by page: it moves on once no round goal needs the present page any more.
class ProgressionMech final : public BaseMech, public IProgressionMech, public IStabilizationReactMech {
public:
    static constexpr int ID = MechId::PROGRESSION;
    static constexpr int MIN_TIME_BEFORE_PAGE_LEAVING = 2000;
    static constexpr int PAGE_SWITCHING_TIME = 3000;
    IProgressionMechListener* listener = nullptr;

    void Load(Level& level) override;
    int StartOrder() const override { return StartOrder::PROGRESSION; }
    void Start() override { TrySwitchToNextPage(); }
    void KeepState(StateKeeper& keeper) override;

    std::span<const GridRect> Pages() const override { return _pages; }
    int CurrentPageIndex() const override { return _currentPageIndex; }
    /// The current one when there is none after it.
    GridRect NextPageArea() const;
    /// What the board has of the current page.
    GridRect CurrentBoardArea() const { return *CurrentPageArea().GetIntersection(Api().BoardArea()); }
    bool SwitchingTryInProgress() const { return _inProcess; }
    void TryDebugChangeCurrentPage(int pageIndex);

    int StabilizationReactOrder() const override { return StabilizationOrder::ELEMENTS; }
    void ReactOnSystemStabilization() override { TrySwitchToNextPage(); }

private:
    bool IsOnLastPage() const { return _currentPageIndex + 1 >= static_cast<int>(_pages.size()); }
    bool TestPageSwitchAllowed() const;
    void TrySwitchToNextPage();
    void ReleaseLeavingCells();
    void StartSwitchProcess();
    void FinishSwitchProcess();
    void ChangeCurrentPage(int pageIndex);
    void EndTry();

    std::vector<GridRect> _pages;
    int _currentPageIndex = 0;
    bool _inProcess = false;
};

} // namespace Quillmont::Match3
