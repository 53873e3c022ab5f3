/*
 * Keeps the numbers on the goal panel in step with what the player sees, while the engine's counts
 * run ahead. A destroyed tile or a request from another view raises flyingCount and starts a
 * flight; the landing comes back through OnFlightToGoalComplete, which moves the number. Progress
 * without a flight goes straight to the panel, and deferred progress waits for
 * ApplyDeferredGoalUpdate. These paths share the ShownGoal records, which PerformPostLoad fills
 * once, so pointers from Find stay valid afterwards.
 */
#include "game/match3/views/GoalMechView.h"
#include "base/Random.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MatchMechView.h"
#include "game/match3/views/MechViews.h"
#include <numeric>

namespace Quillmont::Game::M3 {

extern const MechViewKind GOAL_VIEW = MechViewKindOf<GoalMechView, GoalMechGfx>;

GoalMechView::GoalMechView(Match3::BaseMech& mech)
    : MechViewOf(mech), _flights([this](const Goal& goal) { OnFlightToGoalComplete(goal); }) {}

void GoalMechView::PerformLoad() { ListenTo(_mech.listener, *this); }

void GoalMechView::PerformPostLoad() {
    for (Goal* goal : _mech.RoundGoals()) {
        IGoalAffectMechView& view = LevelRoundView::Get().GetGoalAffectMechView(goal->ProviderMechId());
        view.GetSpriteForGoalPanel(*goal); // a level with a goal that nobody could see fails here, before it begins
        // The cast gives null for a view that can't let things fly; progress of such a goal is
        // shown at once.
        ShownGoal& shown = _goals.emplace_back(ShownGoal{goal, dynamic_cast<IGoalFlyView*>(&view), 0});
        shown.visualCount = shown.ActualCount();
    }
}

GoalMechView::ShownGoal* GoalMechView::Find(const Goal& goal) {
    const auto found = std::find_if(_goals.begin(), _goals.end(), [&](const ShownGoal& s) { return s.goal == &goal; });
    return found == _goals.end() ? nullptr : &*found;
}

int GoalMechView::FlyingCount() const {
    return std::accumulate(_goals.begin(), _goals.end(), 0, [](int sum, const ShownGoal& shown) {
        return sum + shown.flyingCount + shown.countCorrection;
    });
}

ILevelConditionItem& GoalMechView::ItemOf(const ShownGoal& shown) const {
    return ILevelHud::Get().ConditionPanel().GetGoalItem(*shown.goal);
}

TileDestruction GoalMechView::TryShowDestroyTile(Tile& tile) {
    const auto owner = std::find_if(_goals.begin(), _goals.end(), [&](const ShownGoal& shown) {
        return shown.flyView && shown.goal->ProviderMechId() == tile.ParentMechId();
    });
    // The owner is just the first goal of the tile's mechanic that has a fly view. That view then
    // picks the exact goal, which may be another one or none.
    Goal* goal = owner == _goals.end() ? nullptr : owner->flyView->FindGoalForTileFly(tile);
    ShownGoal* shown = goal ? Find(*goal) : nullptr;
    if (!shown || (shown->visualCount <= 0 && !shown->IsCollect())) return {};
    TileView* view = TilesView::Get().GetTileViewByModel(&tile);
    const Vec3 place = view->ContentDisplayPosition();

    MatchMechView::MatchData* match = LevelRoundView::Get().GetMechView<MatchMechView>()->CurrentData();
    // All tiles of a match may fly while the panel's number is above zero, even more than it
    // needs: with 2 left, a match of three sends three.
    if (match && match->IndexOf(tile) >= 0) {
        if (_forcedCompleteForDebug) return {.isHandled = true};
        // A negative factor means that none is chosen yet. The first tile picks it and the rest of
        // the match reuses it, so they bend to the same side.
        if (match->shiftRandomFactorForFlight < 0)
            match->shiftRandomFactorForFlight = Base::Random::Shared().Range(0.0f, 1.0f);
        if (tile.ColorId() > 0) {
            M3GfxAnimation& pop = SharedGfx::Get().GetColoredExplosion(tile.ColorId(), Layers().explosion.back);
            pop.Display().SetPosition(place);
            pop.PlayOnceAndRelease();
        }
        ++shown->flyingCount;
        StartFlight(*shown, place, &tile, match->shiftRandomFactorForFlight);
        return {.isHandled = true};
    }
    if (goal->IsComplete()) return {};
    if (auto* custom = dynamic_cast<ICustomGoalFlyView*>(shown->flyView)) {
        // The custom view takes over the tile's view, hence keepsTileView. flyingCount isn't
        // raised here.
        custom->PerformCustomGoalFlyForTileAndReleaseTileView(*view, *goal);
        return {.isHandled = true, .keepsTileView = true};
    }
    return {.isHandled = StartMoveSingleElement(place, *goal, &tile)};
}

bool GoalMechView::StartMoveSingleElement(Vec3 startPosition, Goal& goal, const GoalElement& element) {
    ShownGoal* shown = Find(goal);
    // For goals that count down, things in the air may not exceed the number on the panel: with 3
    // shown and 3 flying, a fourth is refused. Collect goals have no such limit.
    if (_forcedCompleteForDebug || !shown || (shown->flyingCount >= shown->visualCount && !shown->IsCollect()))
        return false;
    ++shown->flyingCount;
    StartFlight(*shown, startPosition, element, GoalFlightAnimManager::OWN_WAY);
    return true;
}

// The reservation holds back the panel's number until StartPreparedMoveSingleElement uses it or
// gives it back. One that is never started would keep FlyingCount above zero.
void GoalMechView::PrepareToStartMoveSingleElement(Goal& goal) {
    ShownGoal* shown = Find(goal);
    if (_forcedCompleteForDebug || !shown) return;
    if (shown->flyingCount < shown->visualCount || shown->IsCollect()) ++shown->flyingCount;
}

void GoalMechView::StartPreparedMoveSingleElement(Vec3 startPosition, Goal& goal, const GoalElement& element) {
    ShownGoal* shown = Find(goal);
    if (_forcedCompleteForDebug || !shown) return;
    // The 1 taken off is this element's own reservation. With 2 shown and 2 counted, it flies; if
    // the number has dropped to 1 meanwhile, the other one suffices.
    if (shown->flyingCount - 1 < shown->visualCount || shown->IsCollect())
        StartFlight(*shown, startPosition, element, GoalFlightAnimManager::OWN_WAY);
    else UpdateCountAfterFlight(*shown); // others came before it; the level must not wait for it
}

void GoalMechView::AddDeferredGoalUpdate(Goal& goal) {
    ShownGoal* shown = Find(goal);
    if (!shown) return;
    // Two counters, as two events follow in their own time: the engine's news uses up
    // deferredCount, and Apply takes back countCorrection. A goal with 5 left goes to 4 in the
    // engine, but 4 + 1 still shows 5 until Apply.
    ++shown->deferredCount;
    ++shown->countCorrection;
}

void GoalMechView::ApplyDeferredGoalUpdate(Goal& goal) {
    ShownGoal* shown = Find(goal);
    if (!shown) return;
    --shown->countCorrection;
    ShowActualCount(*shown);
    ItemOf(*shown).PlayIconAnimation();
}

void GoalMechView::OnRoundGoalProgressChanged(Goal& goal) {
    ShownGoal* shown = Find(goal);
    if (!shown) return;
    if (shown->deferredCount > 0) {
        --shown->deferredCount;
    } else if (_forcedCompleteForDebug || !shown->flyView || shown->flyingCount == 0) {
        ShowActualCount(*shown);
        ItemOf(*shown).PlayIconAnimation();
    }
}

void GoalMechView::StartFlight(ShownGoal& shown, Vec3 boardPlace, const GoalElement& element, float shiftRandomFactor) {
    _flights.ShowFlight(*shown.goal, ILevelHud::Get().FromBoard(boardPlace), *shown.flyView, element,
                        shiftRandomFactor);
}

void GoalMechView::OnFlightToGoalComplete(const Goal& goal) {
    // Flights start from a ShownGoal, and those aren't removed, so Find succeeds here.
    ShownGoal* shown = Find(goal);
    if (!_forcedCompleteForDebug) UpdateCountAfterFlight(*shown);
    ItemOf(*shown).PlayIconAnimation();
    PlayLevelClip("goal_arrives");
}

void GoalMechView::ShowActualCount(ShownGoal& shown) {
    ILevelConditionItem& item = ItemOf(shown);
    item.SetCount(shown.ActualCount() + shown.countCorrection, false);
    if (shown.countCorrection == 0 && shown.goal->IsComplete()) item.ShowComplete(shown.goal->Mode());
}

void GoalMechView::UpdateCountAfterFlight(ShownGoal& shown) {
    const int actual = shown.ActualCount(), old = shown.visualCount;
    // One step for each that arrives; the last one brings the truth.
    shown.visualCount = shown.flyingCount == 1 ? actual : old + (actual > old) - (actual < old);
    ILevelConditionItem& item = ItemOf(shown);
    item.SetCount(shown.visualCount, !shown.IsCollect()); // goals that grow were shown without it
    shown.flyingCount = std::max(0, shown.flyingCount - 1);
    // Completion waits for the last flight, even if the number has already reached zero.
    if (shown.flyingCount > 0) return;
    if (shown.IsCollect() ? shown.goal->IsComplete() : shown.visualCount <= 0)
        M3TimeLineScheduler::Get().AddAction(COMPLETE_SHOW_DELAY,
                                             [&item, mode = shown.goal->Mode()] { item.ShowComplete(mode); });
}

} // namespace Quillmont::Game::M3
