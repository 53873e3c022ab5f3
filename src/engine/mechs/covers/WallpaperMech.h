/*
 * A wallpaper closes cells of the board and stops the hits on them until its bound goal is
 * complete. Goals report their progress to this mech as their destination, and the tests for a
 * strong hit answer no, so hit previews expect nothing from a closed cell. CellAnswers can also
 * open or mark a wallpaper through its cell.
 */
#pragma once
#include "engine/mechs/shared/RectCoverMech.h"

namespace Quillmont::Match3 {

class Wallpaper : public RectCover {
public:
    // Not owned here. Progress arrives as a Goal, so this pointer tells which wallpaper is meant.
    Goal* goal = nullptr; ///< brings the wallpaper down once it is reached
    bool isMarking = false;
};

struct IWallpaperMechListener {
    virtual void OnWallpaperGoalProgressChanged(Wallpaper& wallpaper) = 0;
    virtual void OnWallpaperRemovalStarted(Wallpaper& wallpaper) = 0;
};

/// Covers part of the board until a goal of its own is reached, which another mech counts. No hit harms it.
class WallpaperMech final : public RectCoverMech<WallpaperMech, Wallpaper>, public IGoalDestinationMech {
public:
    static constexpr int ID = MechId::WALLPAPER;
    IWallpaperMechListener* listener = nullptr;

    const std::vector<Wallpaper*>& Wallpapers() const { return Covers(); }
    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnCellHit(BoardCell& cell, Hit& hit) override {
        // A cell that no wallpaper closes any longer lets the hit pass on.
        if (Closes(cell)) hit.Stop();
    }
    bool WillHaveEffectOnCellStrongHit(const BoardCell&) const override { return false; }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell&) const override { return false; }
    void OnGoalProgressChanged(Goal& changedGoal) override;
    void OnCoverRemovalStarted(Wallpaper& wallpaper);
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;

    // --- For CellAnswers
    void Open(BoardCell& cell) { StartRemoval(*cell.Find<Wallpaper>()); }
    // The cell must hold a wallpaper, because the result of Find is dereferenced without a test.
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const { MarkOne(marker, *cell.Find<Wallpaper>()); }
    void MarkAll(IJetHitCellMarker& marker, bool) const {
        for (Wallpaper* wallpaper : Wallpapers()) MarkOne(marker, *wallpaper);
    }

private:
    void BindGoals();
    int CountStepsLeft() const;
    void MarkOne(IJetHitCellMarker& marker, Wallpaper& wallpaper) const;
};

} // namespace Quillmont::Match3
