#include "game/meta/home/LocationSceneStateMachine.h"

namespace Quillmont::Game {

void LocationSceneStateMachine::PerformSwitchToState(const StateRef& target) {
    _switchingToState = target;
    SwitchToState(target, Base::Bind(this, [this] { _switchingToState = nullptr; }));
}

void LocationSceneStateMachine::SwitchToIdleState(ScreenEnterType screenEnterType, bool afterDialogue) {
    if (CurrentState()->Type() == IdleState::TYPE) return;
    _idleState->Prepare(screenEnterType, afterDialogue);
    PerformSwitchToState(_idleState);
}

void LocationSceneStateMachine::SwitchToBuyDecorState(BuyDecorState::Choice choice) {
    _buyDecorState->Prepare(std::move(choice));
    PerformSwitchToState(_buyDecorState);
}

void LocationSceneStateMachine::SwitchToDecorPreviewState(std::shared_ptr<const PreviewDecors> previewDecors) {
    _decorPreviewState->Prepare(std::move(previewDecors));
    PerformSwitchToState(_decorPreviewState);
}

void LocationSceneStateMachine::SwitchToBuyBPEventDecorState(std::shared_ptr<const BPEventDecor> eventDecor) {
    _bpEventBuyDecorState->Prepare(std::move(eventDecor));
    PerformSwitchToState(_bpEventBuyDecorState);
}

void LocationSceneStateMachine::SwitchToQuestPopupState(int questId, Base::Action<> onQuestConfirmed,
                                                        Base::Action<> onQuestCancelled, Base::Action<> onPopupDone) {
    _questPopupState->Prepare(questId, std::move(onQuestConfirmed), std::move(onQuestCancelled),
                              std::move(onPopupDone));
    PerformSwitchToState(_questPopupState);
}

} // namespace Quillmont::Game
