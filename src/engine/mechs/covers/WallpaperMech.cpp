/*
 * Runs wallpapers, rectangular covers that each come off when a goal of their own is complete.
 * After loading, every wallpaper is bound to one goal that another mech provides; progress of that
 * goal updates the steps left and, once it is complete, starts the removal. The mech's own goal
 * counts wallpapers, and boosts looking for targets are passed on to the mech behind the inner
 * goal.
 */
#include "engine/mechs/covers/WallpaperMech.h"
#include "base/ScopeGuard.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

class WallpaperLevelMech : public BaseLevelMech {
public:
    std::vector<GridRect> wallpaperRects;
};

void Read(WallpaperLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& wallpaper : block.List("wallpapers"))
        mech.wallpaperRects.push_back(
            block.ToRect(wallpaper["p"], LevelBlock::ToInt(wallpaper["h"]), LevelBlock::ToInt(wallpaper["w"])));
}

constexpr BlockReader READERS[] = {{75, ReadBlock<Read>}};

} // namespace

extern const MechKind WALLPAPER_MECH = MechKindOf<WallpaperMech>;
extern const LevelDataKind WALLPAPER_DATA{MakeLevelMech<WallpaperLevelMech>, READERS};

void WallpaperMech::Load(Level& level) {
    for (const GridRect& rect : level.GetMech<WallpaperLevelMech>().wallpaperRects) AddCover(rect);
}

int WallpaperMech::TryPostLoad(Level&) {
    using namespace LevelLoadingResultCode;
    BindGoals();
    // Must come before CountStepsLeft, which reads the goal of every wallpaper without a check.
    if (!std::ranges::all_of(Wallpapers(), &Wallpaper::goal)) return WALLPAPER_WITHOUT_INNER_GOAL_FOUND;
    const int code = CheckCovers(DISABLED_CELL_UNDER_WALLPAPER_BOUND, PARTIAL_MULTI_CELL_OBJECT_UNDER_WALLPAPER);
    if (code != OK) return code;
    _goal.PostLoad();
    if (_goal.AsksForAll(static_cast<int>(Wallpapers().size()))) _goal.StartFineCount(CountStepsLeft());
    return OK;
}

/// A goal says by its sub id which wallpaper it is for.
void WallpaperMech::BindGoals() {
    for (Goal* goal : Api().GoalMech().Goals()) {
        if (goal->DestMech() != this) continue;
        // A negative sub id becomes a huge number in the cast and fails the range check. Also
        // refused are a second goal for the same wallpaper and a goal this mech provides itself,
        // as wallpapers cannot wait for wallpapers.
        const auto index = static_cast<std::size_t>(goal->DestSubId());
        if (index >= Wallpapers().size() || Wallpapers()[index]->goal || &goal->ProviderMech() == this)
            throw M3Exception(*this, "invalid wallpaper inner goal");
        Wallpapers()[index]->goal = goal;
    }
}

int WallpaperMech::CountStepsLeft() const {
    int count = 0;
    // Inner goals with 3 and 5 left give 8 steps.
    for (const Wallpaper* wallpaper : Wallpapers()) count += wallpaper->goal->progress.LeftCount();
    return count;
}

/// The wallpaper may have gone with its page.
void WallpaperMech::OnGoalProgressChanged(Goal& changedGoal) {
    const auto found = std::ranges::find(Wallpapers(), &changedGoal, &Wallpaper::goal);
    if (found == Wallpapers().end()) return;
    Wallpaper& wallpaper = **found;
    if (listener) listener->OnWallpaperGoalProgressChanged(wallpaper);
    // The sum is taken afresh rather than lowered by one, so it holds whatever the size or
    // direction of the change.
    _goal.SetStepsLeft(CountStepsLeft());
    if (changedGoal.IsComplete()) StartRemoval(wallpaper);
}

void WallpaperMech::OnCoverRemovalStarted(Wallpaper& wallpaper) {
    if (listener) listener->OnWallpaperRemovalStarted(wallpaper);
    // The wallpaper counts when its removal starts, not when it ends.
    _goal.AddOne();
}

bool WallpaperMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                               const GridRect& nextPageArea) const {
    return std::ranges::none_of(Wallpapers(), [&](const Wallpaper* wallpaper) {
        const GridRect& rect = wallpaper->rect;
        // A wallpaper on the current page must lie wholly on the next one, for which two opposite
        // corners suffice. One over rows 4 to 6 allows a switch to rows 3 to 8, but not to rows 3
        // to 5.
        return rect.Intersects(currentPageArea) &&
               !(nextPageArea.HasCell(rect.FirstCell()) && nextPageArea.HasCell(rect.LastCell()));
    });
}

/// What serves the wallpaper's goal. Whoever counts it may ask back for what covers its own elements.
void WallpaperMech::MarkOne(IJetHitCellMarker& marker, Wallpaper& wallpaper) const {
    // The flag ends the circle when the goal's mech asks back about this same wallpaper. One with
    // all its cells hidden offers no targets.
    if (wallpaper.isMarking || std::ranges::none_of(wallpaper.cells, &BoardCell::IsUnhidden)) return;
    const Base::ScopedValue marking(wallpaper.isMarking, true);
    wallpaper.goal->ProviderMech().MarkJetHitCellsForOwnGoals(marker, *wallpaper.goal);
}

} // namespace Quillmont::Match3
