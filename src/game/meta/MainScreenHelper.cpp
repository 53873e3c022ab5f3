/*
 * Chooses the background music of a main screen, finishes a quest that came with the switch, and
 * moves the location between states as cutscenes start and end. OnLoad stores what was given,
 * OnBeforeBeginWork subscribes and then activates the cutscenes, OnAfterBeginWork pays for the
 * quest, and OnBeforeEndWork drops the subscriptions. Between the start and the end of the
 * cutscenes two flags carry what the start handler saw, and the end handler clears them as it
 * picks the next state.
 */
#include "game/meta/MainScreenHelper.h"
#include "game/meta/story/CurtainController.h"
#include "game/player/Player.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/AppAudio.h"

namespace Quillmont::Game {

using Base::Bind;
using QuestState = Save::QuestData::QuestState;

namespace {

/// Some quest is in this state, and what is shown for it ends in a dialogue.
bool EndsInDialogue(QuestState state) {
    // Quests in another state become null here and are skipped. A state other than Before reads
    // the steps told after the quest, so the caller asks just for Before and After.
    for (const auto& item : Player::Get().Quests->CurrentQuests()) {
        const QuestLibItem* quest = item.state == state ? QuestLibrary::Get().GetItem(item.id) : nullptr;
        if (!quest) continue;
        const std::vector<QuestStep>& steps = state == QuestState::Before ? quest->before : quest->after;
        // The last step decides: a dialogue followed by something else does not count.
        if (!steps.empty() && steps.back().GetQuestStepType() == QuestStep::QuestStepType::dialog) return true;
    }
    return false;
}

/// Each place has its own, and so has the story, wherever it is told.
constexpr const char* STORY_MUSIC = "story_background";
std::string MusicOf(const MainScreenParamsForLoad& params) {
    constexpr int GARDEN = 2;
    const auto* place = dynamic_cast<const LocationScreenParamsForLoad*>(&params);
    if (!place) return "wardrobe_background";
    return place->locationId == GARDEN ? "garden_background" : "map_background";
}

void PlayMusic(const std::string& name) {
    if (AppAudio* audio = AppAudio::TryGet()) audio->SetMainBgm(name);
}

} // namespace

void MainScreenHelper::OnLoad(const MainScreenParamsForLoad& params) {
    _music = MusicOf(params);
    _questForPlay = params.quest;
    _onQuestComplete = params.onQuestComplete;
}

void MainScreenHelper::OnBeforeBeginWork() {
    IQuestsCutscenes* cutscenes = IQuestsCutscenes::TryGet();
    // A cutscene may be showing already, and its start event came too early for the subscription
    // below, so it is asked for here.
    PlayMusic(cutscenes && cutscenes->IsCutsceneShowing() ? STORY_MUSIC : _music);
    if (!cutscenes) return;
    _started = cutscenes->OnShowCutscenesStarted.Subscribe(Bind(this, &MainScreenHelper::OnShowCutscenesStarted));
    _done = cutscenes->OnShowAllCutscenesDone.Subscribe(Bind(this, &MainScreenHelper::OnShowAllCutscenesDone));
    cutscenes->Activate();
}

void MainScreenHelper::OnAfterBeginWork() {
    if (auto* cutscenes = IQuestsCutscenes::TryGet()) {
        if (cutscenes->IsCutsceneShowing()) FrameStory(); // it has led here
        cutscenes->RestorePreviousSessionCutscenes();
    }
    // Both are emptied before the quest is processed, so the next start of work cannot pay for it
    // again without a new OnLoad.
    const auto onComplete = std::exchange(_onQuestComplete, nullptr);
    const QuestLibItem* quest = std::exchange(_questForPlay, nullptr);
    if (!quest) return;
    const int result = Player::Get().PayAndProcessQuest(*quest);
    Player::Get().ExecuteLastQuestProcess();
    onComplete(result);
}

void MainScreenHelper::OnBeforeEndWork() {
    _started.Reset();
    _done.Reset();
}

void MainScreenHelper::OnShowCutscenesStarted(QuestState state) {
    PlayMusic(STORY_MUSIC);
    const ILocationStates* location = ILocationStates::TryGet();
    if (!location) return;
    // Set but not cleared here: cutscenes that follow one another keep it until the last is done.
    if (location->PreviousType() == "EditDecor") _fromEditDecor = true;
    FrameStory();
    if ((state == QuestState::Before || state == QuestState::After) && EndsInDialogue(state)) _startedDialogue = true;
}

/// With the bars, and the button to skip it.
void MainScreenHelper::FrameStory() {
    ILocationStates* location = ILocationStates::TryGet();
    if (!location) return;
    if (location->CurrentType() != "Cutscene") return location->SwitchToCutsceneState();
    auto* curtains = CurtainController::TryGet();
    if (curtains && curtains->Curtain() && !curtains->Curtain()->IsShown()) curtains->ShowCurtain();
}

void MainScreenHelper::OnShowAllCutscenesDone() {
    PlayMusic(_music);
    // Taken before the location is looked for, so nothing is left over for the next cutscenes when
    // there is none.
    const bool fromEditDecor = std::exchange(_fromEditDecor, false);
    const bool afterDialogue = std::exchange(_startedDialogue, false);
    ILocationStates* location = ILocationStates::TryGet();
    if (!location) return;
    const std::string current = location->CurrentType();
    // Decor editing goes first. Otherwise just Empty and Cutscene lead to idle, and a location in
    // another state is left there.
    if (fromEditDecor) location->SwitchToEditDecorState("OnShowAllCutscenesDone");
    else if (current == "Empty" || current == "Cutscene") location->SwitchToIdleState(afterDialogue);
}

} // namespace Quillmont::Game
