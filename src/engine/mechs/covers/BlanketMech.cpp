/*
 * Loads blankets with their buttons, lets hits wear the buttons down and takes a blanket away
 * after its last button is gone. A hit on a covered cell stops there; if the cell holds a button,
 * DamageButton lowers its level or passes it to RemoveButton. The goal is fed in two measures,
 * whole buttons and single levels, and both must stay in step with what TryPostLoad summed up.
 * Blankets and buttons point at each other, so a removal has to undo both the cell's link and the
 * blanket's list.
 */
#include "engine/mechs/covers/BlanketMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

class BlanketLevelMech : public BaseLevelMech {
public:
    struct Button {
        GridCell pos;
        int level;
    };
    std::vector<GridRect> blanketRects;
    std::vector<Button> buttons;
};

void Read(BlanketLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& blanket : block.List("blankets"))
        mech.blanketRects.push_back(
            block.ToRect(blanket["p"], LevelBlock::ToInt(blanket["h"]), LevelBlock::ToInt(blanket["w"])));
    for (const Base::Json& button : block.List("buttons"))
        mech.buttons.push_back({block.ToCell(button["p"]), LevelBlock::ToInt(button["l"])});
}

// The entry for 44 reads a goal along with the layout, one that asks for all the listed buttons;
// the entry for 55 reads the layout alone.
constexpr BlockReader READERS[] = {{44, ReadBlock<Read>, ReadGoalByFlag<AddGoalForAll<"buttons">>},
                                   {55, ReadBlock<Read>}};

} // namespace

extern const MechKind BLANKET_MECH = MechKindOf<BlanketMech>;
extern const LevelDataKind BLANKET_DATA{MakeLevelMech<BlanketLevelMech>, READERS};

void BlanketMech::Load(Level& level) {
    const auto& data = level.GetMech<BlanketLevelMech>();
    // Covers must exist before the buttons, because each button looks up its blanket in the cell.
    for (const GridRect& rect : data.blanketRects) AddCover(rect);
    for (const auto& [pos, buttonLevel] : data.buttons) {
        BoardCell& cell = *Api().GetBoardCell(pos);
        auto* blanket = cell.Find<Blanket>();
        // Refuses a button that lies on no blanket, and a second button in a cell that already has
        // one.
        if (!blanket || FindButton(cell))
            throw M3Exception(*this, "a button needs a place of its own on a blanket: " + cell.Text());
        BlanketButton& button = _buttonPool.GetItem();
        // Assigns all fields at once, so nothing from an earlier use of the pooled button is left
        // over.
        button = {&cell, buttonLevel, blanket};
        cell.Put(&button);
        blanket->buttons.push_back(&button);
    }
}

int BlanketMech::TryPostLoad(Level&) {
    using namespace LevelLoadingResultCode;
    int count = 0, levelSum = 0;
    for (const Blanket* blanket : Blankets()) {
        // The removal of a blanket is set off by its last button, so a blanket without buttons
        // could not be opened by hits.
        if (blanket->buttons.empty()) return BLANKET_WITHOUT_BUTTONS;
        count += static_cast<int>(blanket->buttons.size());
        for (const BlanketButton* button : blanket->buttons) levelSum += button->level;
    }
    const int code = CheckCovers(DISABLED_CELL_UNDER_BLANKET_BOUND, PARTIAL_MULTI_CELL_OBJECT_UNDER_BLANKET);
    if (code != OK) return code;
    _goal.PostLoad();
    // Levels are counted only when the goal asks for all the buttons. Two buttons of levels 1 and
    // 3 give a count of 2 and a level sum of 4.
    if (_goal.AsksForAll(count)) _goal.StartFineCount(levelSum);
    return OK;
}

void BlanketMech::ReactOnCellHit(BoardCell& cell, Hit& hit) {
    if (!Closes(cell)) return;
    // Stops the hit even if the cell has no button, and even for a hypothetical hit, which must
    // meet the same barrier but change nothing.
    hit.Stop();
    BlanketButton* button = FindButton(cell);
    if (button && !hit.IsHypo()) DamageButton(*button);
}

void BlanketMech::DamageButton(BlanketButton& button) {
    // A button of level 3 drops to 2 and then to 1 with one step each, and the third hit removes
    // it with the last step: three steps in all, equal to its starting level.
    if (button.level < 2) return RemoveButton(button);
    --button.level;
    if (listener) listener->OnLevelChanged(button);
    _goal.AddSteps(1);
}

void BlanketMech::RemoveButton(BlanketButton& button) {
    constexpr int BLANKET_REMOVAL_DELAY = 700;
    Blanket& blanket = *button.parentBlanket;
    button.cell->Clear<BlanketButton>();
    std::erase(blanket.buttons, &button);
    if (listener) listener->OnDestroyed(button);
    _goal.AddOne();
    // Adds the levels that are still left, so the steps also add up when Open removes a button
    // before it is worn down.
    _goal.AddSteps(button.level);
    // Tested after the erase above, so it holds just for the last button. The blanket itself goes
    // later, by a scheduled action that refers to it, and must stay alive until then.
    if (blanket.buttons.empty())
        Api().ScheduleAction(BLANKET_REMOVAL_DELAY, [this, &blanket] { StartRemoval(blanket); });
}

bool BlanketMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                             const GridRect& nextPageArea) const {
    // One button that would be left behind is enough to forbid the switch; the area of the blanket
    // itself is not looked at.
    for (const Blanket* blanket : Blankets())
        for (const BlanketButton* button : blanket->buttons)
            if (IsLeftBehind(button->cell->Pos(), currentPageArea, nextPageArea)) return false;
    return true;
}

void BlanketMech::MarkButtons(IJetHitCellMarker& marker, const Blanket& blanket) const {
    for (const BlanketButton* button : blanket.buttons)
        if (!Api().IsCellHidden(*button->cell))
            Api().HitMech().MarkJetHitCellsForCellHitReaction(marker, *button->cell, *this, button->level, 0, 0);
}

void BlanketMech::KeepState(StateKeeper& keeper) {
    RectCoverMech::KeepState(keeper);
    // The button lists shrink during play, so they are kept in addition to the state of the
    // covers.
    for (Blanket* blanket : Blankets()) keeper.KeepObjects(blanket->buttons);
}

} // namespace Quillmont::Match3
