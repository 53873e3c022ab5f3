/*
 * Turns a boost picked on the HUD panel into an action for the input mech, and shows the tool at
 * work. Choose sets _chosen, locks the ordinary input view and signs up for UpdateM3, which sends
 * touches to Touch or TouchWithGlove; these three go together, and Forget undoes them together.
 * Use hands the action to the mech, which answers through the listener methods. Those book the
 * boost, drop the choice and play the animation, so a boost is paid for only once its tool has
 * started.
 */
#include "game/match3/views/helpers/BoostActionMechView.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/M3TimeLineScheduler.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/BoardMechView.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/InputMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "platform/input/Input.h"
#include "platform/ui/EventSystem.h"

namespace Quillmont::Game::M3 {
namespace {

class BoostActionMechGfx final : public MechGfx<BoostActionMechGfx> {
public:
    ByActivationM3GfxAnimationPool hammer{"BoostAction_Hammer", 2}, hammerFx{"BoostAction_HammerFx", 1},
        maul{"BoostAction_Maul", 2}, gloveFx{"BoostAction_GloveFx", 0.7f};
    ByAnimatorM3GfxAnimationPool glove{"BoostAction_Glove"}, extraSelection{"BoostAction_ExtraSelection"},
        selection{"Input_CellSelection"};
    void Populate(LevelRound&) override { extraSelection.Populate(4); }
};

// Tools are drawn on a HUD layer, so the board point is converted to HUD space. `deltaRow` shifts
// it in parts of a row: 0.15 gives a row offset of 0.65.
Vec3 ToolPlace(GridCell pos, float deltaRow) {
    return ILevelHud::Get().FromBoard(BoardView::GetLocalPosition(pos, deltaRow + 0.5f, 0.5f));
}

/// Over all panels, as large as on the board.
template<class Pool>
M3GfxAnimation& ShowTool(Pool& pool, GridCell pos, float deltaRow = 0) {
    M3GfxAnimation& tool = pool.GetInstance(ILevelHud::Get().UiUpperLayer());
    tool.Display().SetPosition(ToolPlace(pos, deltaRow));
    const float scale = 100 * ILevelHud::Get().BoardScale();
    tool.Display().SetLocalScale({scale, scale, 1});
    return tool;
}

/// In the level that brings a boost, players who have none use it for nothing.
void BookUse(EBoostActionType type) {
    ILevelGame& game = ILevelGame::Get();
    const int boostId = static_cast<int>(type);
    const bool isInfinite = game.InfiniteBoostId() == boostId;
    // This exit skips both the count of uses and the spending. An infinite boost is counted but
    // not spent, and one in stock is counted and spent even in the level that brings it.
    if (!isInfinite && game.BoostCount(boostId) == 0 && game.CurrentLevelOrder() == game.BoostMinLevel(boostId)) return;
    game.AddBoostUsed(boostId);
    if (!isInfinite) game.SpendBoost(boostId);
}

} // namespace

void BoostActionMechView::OnHammerBlowStarted(GridCell pos) {
    constexpr float FX_DELAY = 0.917f;
    StartUse(EBoostActionType::Hammer);
    ShowTool(BoostActionMechGfx::Get().hammer, pos).PlayOnceAndRelease();
    ShowBurst(BoostActionMechGfx::Get().hammerFx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(pos),
              FX_DELAY);
}

void BoostActionMechView::OnHammerBlowEnded(GridCell) {
    PlayLevelClip("boost_hammer");
    LevelRoundView::Get().GetMechView<BoardMechView>()->TriggerShake(0.1f, 0.25f);
}

void BoostActionMechView::OnMaulBlowStarted(GridCell pos) {
    StartUse(EBoostActionType::Maul);
    ShowTool(BoostActionMechGfx::Get().maul, pos).PlayOnceAndRelease();
}

void BoostActionMechView::OnMaulBlowEnded(GridCell) {
    PlayLevelClip("boost_sledge");
    LevelRoundView::Get().GetMechView<BoardMechView>()->TriggerShake(0.2f, 0.35f);
}

void BoostActionMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    Keep(ILevelHud::Get().BoostPanel().OnBoostChosen.Subscribe(Bind(this, &BoostActionMechView::Choose)));
    // The event can also come with nothing chosen, and then the panel is left alone.
    Keep(RoundInteractions::Get().ForbiddenEvent.Subscribe(Bind(this, [this] {
        if (_chosen) DropChoice();
    })));
}

// Choose uses this pointer unchecked, so no boost may be chosen before this stage of loading.
void BoostActionMechView::PerformPostLoad() { _inputMechView = LevelRoundView::Get().GetMechView<InputMechView>(); }

void BoostActionMechView::Choose(int boostId) {
    // Going straight from one boost to another first gives back the old lock, so the input view
    // never holds two from here. NO_BOOST needs nothing more than this.
    Forget();
    if (boostId == ILevelBoostPanel::NO_BOOST) return;
    _chosen = static_cast<EBoostActionType>(boostId);
    _inputMechView->AddLock();
    M3Juggler::Get().Add(*this);
}

void BoostActionMechView::Forget() {
    // Makes repeated calls harmless: without it a second one would remove a lock that isn't ours.
    if (!_chosen) return;
    _chosen.reset();
    _inputMechView->RemoveLock();
    M3Juggler::Get().Remove(*this);
    ForgetFirstCell();
}

void BoostActionMechView::ForgetFirstCell() {
    _gloveFirstPos.reset();
    for (M3GfxAnimation* mark : _marks) mark->Release();
    _marks.clear();
}

void BoostActionMechView::DropChoice() {
    Forget();
    ILevelHud::Get().BoostPanel().ClearState();
}

void BoostActionMechView::UpdateM3() {
    if (!EventSystem::IsOn()) return;
    for (const InputEvent& event : Input::Events()) {
        const bool isOnBoard = !EventSystem::IsOverUi(event.position);
        const GridCell pos = InputMechView::GetBoardPoint(event.position).cell;
        // Only the first touch of a frame is handled. It may end the choice, and Touch reads
        // _chosen without a check, so going on to a second event could read an empty value.
        if (event.kind == InputEvent::EKind::Down) return isOnBoard ? Touch(pos) : TouchDark();
        // The glove also takes a tile along under the finger.
        if (event.kind == InputEvent::EKind::Move && Input::IsButtonHeld() && _gloveFirstPos &&
            pos.IsAdjTo(*_gloveFirstPos))
            return TouchWithGlove(pos);
    }
}

bool BoostActionMechView::IsLessonPlaying() const {
    const auto* tutorial = _mech.Api().FindMech<ITutorialMech>();
    return tutorial && tutorial->IsActive();
}

/// Whoever touches anything else has thought better of it.
void BoostActionMechView::TouchDark() {
    if (!IsLessonPlaying()) DropChoice();
}

void BoostActionMechView::Touch(GridCell pos) {
    const BoardCell* cell = _mech.Api().GetBoardCell(pos);
    if (!cell || !cell->IsUnhidden()) return TouchDark();
    if (*_chosen == EBoostActionType::Glove) return TouchWithGlove(pos);
    const bool isHammer = *_chosen == EBoostActionType::Hammer;
    Use({.id = isHammer ? InputActionId::HAMMER_BOOST : InputActionId::MAUL_BOOST, .pos = pos});
}

void BoostActionMechView::TouchWithGlove(GridCell pos) {
    // Another touch of the first cell changes nothing. A cell apart from it becomes the new first
    // cell, except in a lesson, while a neighbour is taken as the second. If that neighbour
    // doesn't suit the glove, the first cell stays selected and the player can try another.
    if (pos == _gloveFirstPos) return;
    if (!_gloveFirstPos) return SelectFirstCell(pos);
    if (!pos.IsAdjTo(*_gloveFirstPos)) return IsLessonPlaying() ? void() : SelectFirstCell(pos);
    if (_mech.TestPosIsGoodForGlove(pos, false))
        Use({.id = InputActionId::GLOVE_BOOST, .pos = *_gloveFirstPos, .toPos = pos});
}

void BoostActionMechView::SelectFirstCell(GridCell pos) {
    // Checked before the old selection is cleared, so a touch elsewhere in a lesson leaves the
    // marks as they are. A cell refused further down does clear them.
    if (_onlyAllowedPos && pos != *_onlyAllowedPos) return;
    ForgetFirstCell();
    if (!_mech.TestPosIsGoodForGlove(pos, true) || !Trigger({.id = InputActionId::GLOVE_BOOST_FIRST_CELL, .pos = pos}))
        return;
    _gloveFirstPos = pos;
    M3GfxAnimation& frame = Mark(BoostActionMechGfx::Get().selection, pos);
    frame.Display().SetLocalPosition(InputMechView::GetFramePlace(pos));
    frame.GotoAndStop("stay");
    for (const GridCell near : pos.EnumerateAdjCells())
        if (_mech.Api().GetBoardCell(near) && _mech.TestPosIsGoodForGlove(near, false))
            Mark(BoostActionMechGfx::Get().extraSelection, near).PlayLoop("idle");
    // Raised last, when the position and the marks are in place for whoever listens.
    FirstCellSelectedEvent();
}

M3GfxAnimation& BoostActionMechView::Mark(ByAnimatorM3GfxAnimationPool& pool, GridCell pos) {
    // Keeping the mark in _marks is what gets it released, by ForgetFirstCell; callers must not
    // release it themselves.
    M3GfxAnimation& mark = *_marks.emplace_back(&pool.GetInstance(Layers().back));
    mark.Display().SetLocalPosition(BoardView::GetCellCenter(pos));
    return mark;
}

void BoostActionMechView::Use(const InputAction& action) {
    // Set before the action, so whatever the action calls back already sees it. The choice is not
    // dropped here but in StartUse, so a refused action leaves the boost in hand.
    Match3Screen::Get().inGameBoostUsedInLastRound = true;
    Trigger(action);
}

bool BoostActionMechView::Trigger(const InputAction& action) {
    return _mech.Api().InputMech().TryTriggerAction(action);
}

/// It is spent at once: the last one can't be taken again while it is still at work.
void BoostActionMechView::StartUse(EBoostActionType type) {
    // In debug mode boosts cost nothing, but the choice is still dropped.
    if (!Match3Screen::Get().DebugMode()) BookUse(type);
    DropChoice();
}

void BoostActionMechView::OnGloveSwapStarted(GridCell fromPos, GridCell toPos) {
    constexpr float DELTA_ROW = 0.15f, MOVE_TIME = 1.4f, HALF = 0.15f, TAKE_OUT_TIME = 1.7f;
    StartUse(EBoostActionType::Glove);
    M3GfxAnimation& glove = ShowTool(BoostActionMechGfx::Get().glove, fromPos, DELTA_ROW);
    const Vec3 from = glove.Display().Position(), to = ToolPlace(toPos, DELTA_ROW);
    Sequence move = M3TweenManager::Get().GetNewSequence();
    // Three quarters of the way are covered from 1.4 s to 1.55 s, speeding up, and the rest by 1.7
    // s, slowing down. That is TAKE_OUT_TIME, so the glove leaves just as it arrives; change these
    // times together.
    move.Insert(MOVE_TIME, Tweens::Move(glove.Display(), from + (to - from) * 0.75f, HALF).SetEase(EEase::InQuad));
    move.Insert(MOVE_TIME + HALF, Tweens::Move(glove.Display(), to, HALF).SetEase(EEase::OutQuad));
    glove.PlayOnce("take");
    M3TimeLineScheduler::Get().AddAction(TAKE_OUT_TIME, [&glove] { glove.PlayOnceAndRelease("take-out"); });

    // The effect is unturned for direction id 1, and each further id turns it by another -90
    // degrees: id 2 gives -90, id 0 gives 90.
    ShowBurst(BoostActionMechGfx::Get().gloveFx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(fromPos),
              MOVE_TIME, -90.0f * static_cast<float>(GridDir::FromTo(fromPos, toPos).Id() - 1));
    PlayLevelClip("boost_glove");
}

extern const MechViewKind BOOST_ACTION_VIEW = MechViewKindOf<BoostActionMechView, BoostActionMechGfx>;

} // namespace Quillmont::Game::M3
