#pragma once
#include "game/meta/MainScreenHelper.h"
#include "game/meta/home/LocationStates.h"

namespace Quillmont::Game {

/// What the player does in a place now. There is one for the whole game; while somebody is dressed it rests in its idle
/// state.
class LocationSceneStateMachine final : public Core::BaseStateMachine,
                                        public Base::Instance<LocationSceneStateMachine>,
                                        public ILocationStates {
public:
    using Base::Instance<LocationSceneStateMachine>::Get;
    using Base::Instance<LocationSceneStateMachine>::TryGet;
    LocationSceneStateMachine() : BaseStateMachine("LocationScene") {}

    std::string CurrentType() const override { return CurrentState()->Type(); }
    std::string PreviousType() const override { return _previousState ? _previousState->Type() : std::string(); }

    const StateRef& SwitchingToState() const { return _switchingToState; } ///< null when none is under way

    /// Nothing happens while it is idle.
    void SwitchToIdleState(ScreenEnterType screenEnterType, bool afterDialogue);
    void SwitchToIdleState(bool afterDialogue) override { SwitchToIdleState(ScreenEnterType::NotEnter, afterDialogue); }
    void SwitchToLockedIdleState() { PerformSwitchToState(_lockedIdleState); }
    void SwitchToCutsceneState() override { PerformSwitchToState(_cutsceneState); }
    void SwitchToEditDecorState(const std::string& /*from*/) override { PerformSwitchToState(_editDecorState); }
    void SwitchToBuyDecorState(BuyDecorState::Choice choice);
    void SwitchToDecorPreviewState(std::shared_ptr<const PreviewDecors> previewDecors);
    void SwitchToBuyBPEventDecorState(std::shared_ptr<const BPEventDecor> eventDecor);
    void SwitchToQuestPopupState(int questId, Base::Action<> onQuestConfirmed, Base::Action<> onQuestCancelled,
                                 Base::Action<> onPopupDone);

private:
    void OnSetState(const StateRef& previousState, const StateRef&) override { _previousState = previousState; }
    void PerformSwitchToState(const StateRef& target);

    StateRef _previousState, _switchingToState;
    const std::shared_ptr<IdleState> _idleState = std::make_shared<IdleState>();
    const std::shared_ptr<LockedIdleState> _lockedIdleState = std::make_shared<LockedIdleState>();
    const std::shared_ptr<CutsceneState> _cutsceneState = std::make_shared<CutsceneState>();
    const std::shared_ptr<EditDecorState> _editDecorState = std::make_shared<EditDecorState>();
    const std::shared_ptr<BuyDecorState> _buyDecorState = std::make_shared<BuyDecorState>();
    const std::shared_ptr<DecorPreviewState> _decorPreviewState = std::make_shared<DecorPreviewState>();
    const std::shared_ptr<BPEventBuyDecorState> _bpEventBuyDecorState = std::make_shared<BPEventBuyDecorState>();
    const std::shared_ptr<QuestPopupState> _questPopupState = std::make_shared<QuestPopupState>();
};

} // namespace Quillmont::Game
