/*
 * Describes covers that are held down by buttons. A button knows its cell and its blanket, and the
 * blanket lists the buttons it still has; the mech owns the buttons in a pool and keeps these
 * links in agreement. The mech answers hits and questions about cells by looking for a button in
 * the cell, while the placing and removal of whole blankets rest on RectCoverMech.
 */
#pragma once
#include "engine/mechs/shared/ElementListener.h"
#include "engine/mechs/shared/RectCoverMech.h"

namespace Quillmont::Match3 {

class Blanket;

class BlanketButton {
public:
    BoardCell* cell = nullptr;
    // The number of hits the button still takes; the hit that finds it at 1 removes it.
    int level = 1;
    Blanket* parentBlanket = nullptr;
};

class Blanket : public RectCover {
public:
    // Plain pointers into the mech's pool. When the list becomes empty, the removal of the blanket
    // is scheduled.
    std::vector<BlanketButton*> buttons; ///< those still sewn on
};

struct IBlanketMechListener : IElementListener<BlanketButton> {
    virtual void OnBlanketRemovalStarted(Blanket& blanket) = 0;
};

/// A blanket lies over part of the board until all of its buttons have been hit off. The goal counts buttons.
class BlanketMech final : public RectCoverMech<BlanketMech, Blanket> {
public:
    static constexpr int ID = MechId::BLANKET;
    IBlanketMechListener* listener = nullptr;

    const std::vector<Blanket*>& Blankets() const { return Covers(); }
    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    void ReactOnCellHit(BoardCell& cell, Hit& hit) override;
    // The pointer serves as a yes or no: a covered cell without a button stops a hit but is not
    // changed by it.
    bool WillHaveEffectOnCellStrongHit(const BoardCell& cell) const override { return FindButton(cell); }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const override { return FindButton(cell); }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    void OnCoverRemovalStarted(Blanket& blanket) {
        if (listener) listener->OnBlanketRemovalStarted(blanket);
    }

    // --- For CellAnswers
    /// A page that is left takes its buttons along.
    void Open(BoardCell& cell) {
        // Removes the button whatever its level, without wearing it down first. Cells without a
        // button are left alone.
        if (BlanketButton* button = FindButton(cell)) RemoveButton(*button);
    }
    // The cell must lie under a blanket, as the result of Find is dereferenced unchecked. All the
    // buttons of that blanket are marked, not just one in this cell.
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const { MarkButtons(marker, *cell.Find<Blanket>()); }
    void MarkAll(IJetHitCellMarker& marker, bool) const {
        for (const Blanket* blanket : Blankets()) MarkButtons(marker, *blanket);
    }

private:
    static BlanketButton* FindButton(const BoardCell& cell) { return cell.Find<BlanketButton>(); }
    void DamageButton(BlanketButton& button);
    void RemoveButton(BlanketButton& button);
    void MarkButtons(IJetHitCellMarker& marker, const Blanket& blanket) const;

    M3Pool<BlanketButton> _buttonPool;
};

} // namespace Quillmont::Match3
