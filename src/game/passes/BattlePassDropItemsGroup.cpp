/*
 * Builds one stage row of the pass track and plays its opening. Load hands the same pass, stage
 * and owner to a free and a golden item; SetParent then records whether the stage is reached, and
 * UpdateStates passes that on to both items together with what the pass says was taken. The two
 * layouts differ in how they show a reached stage and in the time SetOpenAnim returns, which lets
 * a caller chain rows on one shared sequence. Load has to come first, as the other steps read the
 * stored pass and stage.
 */
#include "game/passes/BattlePassDropItemsGroup.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(BattlePassDropItemsGroupBase, Component) {
    type.Field("levelNumber", &BattlePassDropItemsGroupBase::_levelNumber)
        .Field("reachedNumber", &BattlePassDropItemsGroupBase::_reachedNumber)
        .Field("freeItem", &BattlePassDropItemsGroupBase::_freeItem)
        .Field("paidItem", &BattlePassDropItemsGroupBase::_paidItem)
        .Field("levelIco", &BattlePassDropItemsGroupBase::_levelIco)
        .Field("levelGround", &BattlePassDropItemsGroupBase::_levelGround)
        .Field("levelRing", &BattlePassDropItemsGroupBase::_levelRing)
        .Field("content", &BattlePassDropItemsGroupBase::_content);
}

void BattlePassDropItemsGroupBase::Load(const BattlePass::PassRef& pass, int stage, BattlePassDropItem::IOwner& owner) {
    _pass = pass;
    _stage = stage;
    _levelIco->Owner().SetActive(stage > 0); // everybody begins there
    _levelGround->SetColor(ParseHtmlColor(pass->LibItem().firstColor));
    _levelRing->SetColor(ParseHtmlColor(pass->LibItem().thirdColor));
    _levelNumber->SetText(std::to_string(stage));
    _reachedNumber->SetText(std::to_string(stage));
    _freeItem->Load(pass, stage, false, owner);
    _paidItem->Load(pass, stage, true, owner);
}

void BattlePassDropItemsGroupBase::SetParent(Transform& parent, bool completed) {
    // The parent is changed only when it differs, but the completed look is set on each call, so a
    // row that stays where it is still gets refreshed.
    if (GetTransform().Parent() != &parent) GetTransform().SetParent(&parent, false);
    _isCompleted = completed;
    ShowCompleted(completed);
}

void BattlePassDropItemsGroupBase::UpdateStates() {
    for (BattlePassDropItem* item : {_freeItem.TryGet(), _paidItem.TryGet()}) {
        // A side without a reward is skipped and keeps the look it got from Load.
        if (!item->HasReward()) continue;
        item->UpdateType();
        // The second argument asks for the free side, hence the negation: the golden item passes
        // false. _isCompleted comes from SetParent, so that has to run before this for a stage
        // that has just changed sides.
        item->SetState(_pass->CheckItemIsTaken(_stage, !item->IsGoldItem()), _isCompleted);
    }
}

void BattlePassDropItemsGroupBase::SetLocked(bool isLocked) {
    _freeItem->SetLocked(isLocked);
    _paidItem->SetLocked(isLocked);
}

void BattlePassDropItemsGroupBase::SetDisabledIfTimeEnd() {
    _freeItem->SetDisabledIfTimeEnd();
    _paidItem->SetDisabledIfTimeEnd();
}

void BattlePassDropItemsGroupBase::ClearItems() {
    _freeItem->Clear();
    _paidItem->Clear();
}

void BattlePassDropItemsGroupBase::SetSeen(bool isSeen) {
    // The content is switched only on a change, while the gleam is set on each call, because the
    // golden reward may have been taken since the last one.
    if (_content->IsActive() != isSeen) _content->SetActive(isSeen);
    _paidItem->TogglePaidIdleAnimation(isSeen && _paidItem->HasReward() && !_paidItem->IsTaken());
}

void BattlePassDropItemsGroupBase::OpenItems(Sequence& sequence, float delay) {
    _paidItem->SetOpenAnim(sequence, delay);
    _freeItem->SetOpenAnim(sequence, delay);
}

// --- Two lines

DECLARE_COMPONENT(BattlePassDropItemsGroup, BattlePassDropItemsGroupBase) {
    type.Field("levelStar", &BattlePassDropItemsGroup::_levelStar);
}

// Returns the delay it was given, so the next row may open at the same moment. With a delay of 1
// the star and the items start at 1, and the icon shrinks at 1.6, grows at 1.7 and settles between
// 1.85 and 1.95.
float BattlePassDropItemsGroup::SetOpenAnim(Sequence& sequence, float delay, bool) {
    constexpr DebugInfo INFO = "BattlePassDropItemsGroup::SetOpenAnim";
    OpenItems(sequence, delay);
    sequence.InsertCallback(delay, Bind(this, [this] { ShowCompleted(true); }));
    sequence.Insert(delay + 0.6f, DOScaleDbg(LevelIcon(), INFO, 0.9f, 0.1f));
    sequence.Insert(delay + 0.7f, DOScaleDbg(LevelIcon(), INFO, 1.1f, 0.1f));
    sequence.Insert(delay + 0.85f, DOScaleDbg(LevelIcon(), INFO, 1, 0.1f));
    return delay;
}

// --- One line

DECLARE_COMPONENT(BattlePassOneSpriteDropItemsGroup, BattlePassDropItemsGroupBase) {
    type.Field("levelStar", &BattlePassOneSpriteDropItemsGroup::_levelStar)
        .Field("line", &BattlePassOneSpriteDropItemsGroup::_line)
        .Field("completeLine", &BattlePassOneSpriteDropItemsGroup::_completeLine);
}

void BattlePassOneSpriteDropItemsGroup::Load(const BattlePass::PassRef& pass, int stage,
                                             BattlePassDropItem::IOwner& owner) {
    BattlePassDropItemsGroupBase::Load(pass, stage, owner);
    _line->SetActive(stage < pass->LastStage()); // nothing follows the last stop
}

/// The path leads away from it.
bool BattlePassOneSpriteDropItemsGroup::HasFullLine() const { return Stage() < Pass().CurrentStage(); }

void BattlePassOneSpriteDropItemsGroup::ShowCompleted(bool isCompleted) {
    _levelStar->SetActive(isCompleted);
    // A reached stage has its line filled only when the pass has moved beyond it: at current stage
    // 5 the line of stage 4 is full and that of stage 5 is empty.
    _isLineShown = isCompleted && HasFullLine();
    _completeLine->SetFill(_isLineShown ? 1.0f : 0.0f);
}

float BattlePassOneSpriteDropItemsGroup::SetOpenAnim(Sequence& sequence, float delay, bool isLastState) {
    constexpr DebugInfo INFO = "BattlePassOneSpriteDropItemsGroup::SetOpenAnim";
    constexpr float FILLS = 0.3f, OPENS = 0.35f, FOLLOWS = 0.95f;
    const auto fill = [&](float at) {
        // The flag is set when the tween is scheduled, not when it starts, so a later call does
        // not fill the same line again.
        _isLineShown = true;
        sequence.Insert(
            at, Tracked(Tweens::Property<&Image::Fill, &Image::SetFill>(*_completeLine, 1, FILLS), INFO, "fill"));
        return at + FILLS;
    };
    // A stage whose star is already lit needs at most its line. If that is shown too, nothing is
    // added and the delay comes back unchanged.
    if (IsCompleted() && _levelStar->IsActive()) return _isLineShown ? delay : fill(delay);
    sequence.InsertCallback(delay, Bind(this, [this] { _levelStar->SetActive(true); }));
    sequence.Insert(delay, DOScaleDbg(LevelIcon(), INFO, 0.9f, 0.1f));
    sequence.Insert(delay + 0.1f, DOScaleDbg(LevelIcon(), INFO, 1.1f, 0.15f));
    sequence.Insert(delay + 0.25f, DOScaleDbg(LevelIcon(), INFO, 1, 0.1f));
    OpenItems(sequence, delay + OPENS);
    // With a delay of 1 the star lights at 1, the items open at 1.35 and the line fills from 1.95
    // to 2.25, which is the time returned. Without a line to fill the answer is 1.95. isLastState
    // fills the line even when HasFullLine says no.
    return HasFullLine() || isLastState ? fill(delay + FOLLOWS) : delay + FOLLOWS;
}

} // namespace Quillmont::Game
