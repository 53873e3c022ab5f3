/*
 * Plays through the story as a state machine that the game drives with hooks. Handle looks up the
 * current state and the hook in one table, changes the state and does the press of that row, at
 * once or a second later; what the press sets off in the game is expected to bring the next hook.
 * Lessons go past the table through AnswerLesson, as they depend on the trigger too. While the
 * machine is not active, hooks and lessons are ignored.
 */
#include "game/debug/TestMachine.h"
#include "core/logging/Debug.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/dialogues/DialogSmsController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/MainPanels.h"
#include "game/ui/hud/MenuPanel.h"
#include "game/ui/quests/QuestItems.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/scene/EnumNames.h"
#include "platform/scene/Scene.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;
using State = StateContext;
using Hook = TestMachine::EHook;

namespace {

// One row: in this state, this hook leads to that state and then does the press. Each pair of
// state and hook appears once, as only the first fitting row would be used.
struct Transition {
    State from;
    Hook hook;
    State to;
    TestMachine::Press press;
};

// The flag asks for the delay. NOTHING has no function, which Do takes as no press at all.
constexpr TestMachine::Press NOTHING{}, OPEN_QUESTS{&TestMachine::PressQuestPanel, false},
    OPEN_QUESTS_SOON{&TestMachine::PressQuestPanel, true}, BUY{&TestMachine::BuyFirstQuest, false},
    GO_ON{&TestMachine::PressCurtain, false}, TAP{&TestMachine::TapOverlay, false},
    ACCEPT_SOON{&TestMachine::AcceptSkin, true}, LEAVE_DOWNLOAD{&TestMachine::LeaveDownload, false},
    TELL_END{&TestMachine::TellTheEnd, false}, OPEN_AGAIN{&TestMachine::OpenAgain, false};

/// Whatever is not here is a fault of the game or of the machine: the log says so, and nothing happens. Lessons are
/// answered below.
constexpr Transition TRANSITIONS[] = {
    {State::WindowQuestClose, Hook::OpenWindowQuest, State::WindowQuestOpen, OPEN_QUESTS},
    {State::WindowQuestOpen, Hook::TryBuyQuest, State::QuestBought, BUY},
    {State::WindowQuestOpen, Hook::EndChapter, State::EndChapter,
     TAP}, // a chapter's present comes before its next quest
    {State::WindowQuestOpen, Hook::CompletedTM, State::StopTransition, TELL_END},
    {State::QuestBought, Hook::OpenWindowQuest, State::WindowQuestOpen, OPEN_QUESTS_SOON},
    {State::QuestBought, Hook::ShowDialog, State::Dialog, GO_ON},
    {State::QuestBought, Hook::SelectSkin, State::SelectSkin, ACCEPT_SOON},
    {State::QuestBought, Hook::EndChapter, State::EndChapter, TAP},
    {State::QuestBought, Hook::DownloadBundles, State::DownloadBundles, NOTHING},
    {State::SelectSkin, Hook::OpenWindowQuest, State::WindowQuestOpen, OPEN_QUESTS_SOON},
    {State::SelectSkin, Hook::ShowDialog, State::Dialog, GO_ON},
    {State::SelectSkin, Hook::EndChapter, State::EndChapter, TAP},
    {State::Dialog, Hook::OpenWindowQuest, State::WindowQuestOpen, OPEN_QUESTS_SOON},
    {State::Dialog, Hook::ShowDialog, State::Dialog, GO_ON},
    {State::Dialog, Hook::EndChapter, State::EndChapter, TAP},
    {State::Tutorial, Hook::OpenWindowQuest, State::WindowQuestOpen, OPEN_QUESTS_SOON},
    {State::EndChapter, Hook::EndChapter, State::EndChapter, TAP}, // presents may follow each other
    {State::EndChapter, Hook::ShowDialog, State::Dialog, GO_ON},   // what a run gives comes amid the story
    {State::EndChapter, Hook::TryTakeReward, State::TakeReward, TAP},
    {State::EndChapter, Hook::OpenWindowQuest, State::WindowQuestOpen, OPEN_QUESTS_SOON},
    {State::TakeReward, Hook::TryBuyQuest, State::QuestBought, BUY},
    {State::TakeReward, Hook::OpenWindowQuest, State::WindowQuestOpen, OPEN_QUESTS_SOON},
    {State::TakeReward, Hook::ShowDialog, State::Dialog, GO_ON},
    {State::DownloadBundles, Hook::DownloadBundlesCompleted, State::WindowQuestOpen, LEAVE_DOWNLOAD},
    {State::StopTransition, Hook::OpenWindowQuest, State::WindowQuestClose, OPEN_AGAIN},
};

// WindowQuestOpen becomes WindowQuestOpenState; used for the log and for labels only.
std::string ClassOf(State state) { return std::string(NameOf(state)) + "State"; }

} // namespace

// --- States

void TestMachine::Handle(EHook hook) {
    if (!_isActive) return;
    // Kept for the log line of TransitionTo, and set even if the hook turns out not to fit.
    _currentMethod = hook;
    // Stopping is possible from each state, so it needs no row.
    if (hook == EHook::StopTransition) return TransitionTo(State::StopTransition);
    const auto fits = [&](const Transition& row) { return row.from == _state && row.hook == hook; };
    const auto* const row = std::ranges::find_if(TRANSITIONS, fits);
    if (row == std::end(TRANSITIONS))
        return Debug::LogErrorFormat("[TM] : Incorrect action in {0} method = {1}", ClassOf(_state), NameOf(hook));
    // A row that stays in its state, such as ShowDialog during Dialog, logs no transition but
    // still does its press.
    if (row->to != _state) TransitionTo(row->to); // first: a press may bring the next hook at once
    Do(row->press);
}

void TestMachine::TransitionTo(StateContext next) {
    // Logged before the assignment, while the old state is still known.
    if (_needLog)
        Debug::LogFormat("[TM] : {0} TransitionTo (Method = {1}) {2}", ClassOf(_state), NameOf(_currentMethod),
                         ClassOf(next));
    _state = next;
}

void TestMachine::Do(const Press& press) {
    // The name goes into the label only: AcceptSkin gives SelectSkin, any other delayed press
    // OpenWindowQuest.
    if (press.isDelayed) Delay(press.act == &TestMachine::AcceptSkin ? "SelectSkin" : "OpenWindowQuest", 1, press.act);
    else if (press.act) (this->*press.act)();
}

void TestMachine::Delay(const char* what, float seconds, void (TestMachine::*act)()) {
    // A new delay replaces the one that waits, so two delayed presses do not pile up.
    StopPresses();
    // Handle has changed the state by now, so the label names the new one: SelectSkin after a
    // purchase gives "[TM] : State: SelectSkinState SelectSkin_delayed".
    _label = "[TM] : State: " + ClassOf(_state) + " " + what + "_delayed";
    _delayed = Ui::DOVirtualDbg::DelayedCall(_label, seconds, Bind(this, act));
}

void TestMachine::Deactivate() {
    // Has to come while the machine is still active, or Handle would return before changing the
    // state.
    Handle(EHook::StopTransition);
    StopPresses();
    _isActive = false;
}

// --- Presses

void TestMachine::PressQuestPanel() {
    if (auto* panel = GameUIController::Find<QuestPanel>()) panel->ClickTM();
}

void TestMachine::BuyFirstQuest() {
    auto* item = Scenes::FindComponent<QuestItem>();
    if (!item) return;
    // Stored before the click is raised, since its listeners may bring the next hook before Raise
    // returns.
    _currentQuestId = item->CurrentQuest().id;
    if (_needLog) Debug::LogFormat("[TM] : Start QuestId = {0}", _currentQuestId);
    item->OnButtonClick.Raise(*item);
}

void TestMachine::PressCurtain() {
    auto* curtain = CurtainController::TryGet();
    if (!curtain) return;
    // OnSkip is raised for a chat whether or not the curtain is shown; OnNext needs a curtain that
    // is.
    if (Scenes::FindComponent<DialogSmsController>()) curtain->OnSkip.Raise(); // a chat wants answers instead
    else if (curtain->Curtain() && curtain->Curtain()->IsShown()) curtain->Curtain()->OnNext.Raise();
}

void TestMachine::TapOverlay() {
    if (auto* overlay = Scenes::FindComponent<RewardOverlay>()) overlay->OnHideTriggered();
}

void TestMachine::AcceptSkin() {
    const SkinsPanel* panel = SkinsPanel::TryGet();
    // Confirms the first skin offered. Without a panel or items nothing is pressed, and the state
    // stays SelectSkin until another hook comes.
    if (panel && !panel->Items().empty()) panel->Items().front()->Confirm();
}

void TestMachine::LeaveDownload() {
    SceneObject* window = Scenes::FindObject("BundlesDownloadWindow");
    if (!window) return;
    window->Get<Ui::BaseWindow>().Close();
    // The state is WindowQuestOpen by now, for which the table has a TryBuyQuest row;
    // DownloadBundles has none.
    TryBuyQuest();
}

void TestMachine::TellTheEnd() { Debug::LogError("[TM] : There are no available quests and you can stopped"); }

// The row has just led from StopTransition to WindowQuestClose. The same hook once more leads from
// there to WindowQuestOpen and presses the quest panel.
void TestMachine::OpenAgain() { OpenWindowQuest(); }

// --- Lessons

void TestMachine::Tutorial(TutorialTrigger trigger) {
    if (!_isActive) return;
    _currentMethod = EHook::Tutorial;
    // The table has no row for the Tutorial hook, so a lesson in another state ends as an
    // incorrect action in the log.
    if (_state == State::SelectSkin || _state == State::Dialog || _state == State::Tutorial) AnswerLesson(trigger);
    else Handle(EHook::Tutorial);
}

void TestMachine::AnswerLesson(TutorialTrigger trigger) {
    using enum TutorialTrigger;
    // The branches exclude each other, so a lesson that turns Dialog into Tutorial is not answered
    // a second time in the same call. From Dialog each trigger changes the state, though only two
    // press a menu; in the other two states a trigger that does not fit is passed over without a
    // log line.
    if (_state == State::Dialog) {
        TransitionTo(State::Tutorial);
        if (trigger == NotHomeSceneEnteredWithCurrentQuestAndAnotherStepOpen) PressMenu(MainScreenType::Location);
        if (trigger == NotWardrobeSceneEnteredWithCurrentQuestAndAnotherStepOpen) PressMenu(MainScreenType::Wardrobe);
    } else if (_state == State::Tutorial && trigger == TutorialStepFinished) {
        TransitionTo(State::WindowQuestOpen);
        // The state is WindowQuestOpen a second before the panel is pressed.
        Delay("Tutorial", 1, &TestMachine::PressQuestPanel);
    } else if (_state == State::SelectSkin && trigger == MakeupSceneEnteredWithCompletedQuestAndAnotherStepOpen) {
        TransitionTo(State::Tutorial);
        // Selection is pressed now and SelectionEnd a second later; the machine then waits in
        // Tutorial for the step to finish.
        PressButton(EHudPanel::Selection);
        Delay("Tutorial", 1, &TestMachine::PressSelectionEnd);
    }
}

void TestMachine::PressMenu(MainScreenType type) {
    const auto* menu = GameUIController::Find<MenuPanel>();
    if (const MenuPanelElement* element = menu ? menu->GetElementBySceneType(type) : nullptr)
        element->GetButton().Owner().Get<Button>().Click();
}

void TestMachine::PressButton(EHudPanel panel) {
    auto* hud = GameUIController::TryGet();
    // The cast gives null for a missing panel as well as for one that is no ButtonPanel, and both
    // are passed over.
    if (auto* button = hud ? dynamic_cast<ButtonPanel*>(hud->Panels().At(panel)) : nullptr)
        button->Button().Owner().Get<Platform::Button>().Click();
}

// Delay takes only functions without parameters, so the panel is fixed here.
void TestMachine::PressSelectionEnd() { PressButton(EHudPanel::SelectionEnd); }

} // namespace Quillmont::Game
