/*
 * Tells quests part by part, driven by the events of their controllers. A change of state reaches
 * OnQuestStateChanged, Tell loads the bundles and asks the stage whether it can tell the quest,
 * and PlayQuestCutscene picks the part by the quest's state at that time. A part with scenes runs
 * as a chain with its own player, and its end sets the next state or completes the quest, which
 * brings the next event. Quests that cannot be told yet stay in _waiting. The skip flag and
 * _isCutsceneShowing are shared by all chains. CreateInitProcess must come before Activate, which
 * subscribes to the controllers handed over there.
 */
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "core/logging/Debug.h"
#include "core/process/SerialProcess.h"
#include "core/scheduler/Juggler.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/IStoryGame.h"
#include "game/meta/story/NpcsManager.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/meta/story/quests/IQuestStage.h"
#include "platform/scene/EnumNames.h"
#include "ui/framework/overlays/CutsceneHider.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;
using Core::SerialProcess;

namespace {

// With a scene's number added, the prefix names its timeline, as in "Before_1". The prefix of the
// last part is also kept, and tells RunSteps whether a setup came before.
constexpr const char* BEFORE_CUTSCENE_PREFIX = "Before_";
constexpr const char* AFTER_CUTSCENE_PREFIX = "After_";
constexpr const char* SETUP_CUTSCENE_PREFIX = "Setup_";

void HideHider() {
    if (auto* hider = Ui::HiderController::TryGet()) hider->Hide();
}

// Does nothing when there is no manager, so callers need not check.
template<class Action>
void WithPeople(Action action) {
    if (auto* people = NpcsManager::TryGet()) action(*people);
}

} // namespace

std::shared_ptr<Core::Process>
QuestsCutscenesController::CreateInitProcess(std::vector<QuestController*> questControllers) {
    // The controllers are not owned: they must live until Dispose lets go of them.
    _questControllers = std::move(questControllers);
    auto process = std::make_shared<SerialProcess>(true, "QuestsCutscenesController.LoadQuestsCutscenes");
    for (const QuestController* controller : _questControllers)
        for (const QuestController::QuestItem& item : controller->CurrentQuests())
            if (const QuestLibItem* quest = QuestLibrary::Get().GetItem(item.id))
                process->AddAsyncAction(Bind(this, [this, quest](Done done) { LoadQuestBundle(*quest, done); }))
                    .SetDebugTag("LoadQuestBundle");
    return process;
}

void QuestsCutscenesController::Activate() {
    // A second call must not subscribe again, or each change of state would be told twice.
    if (std::exchange(_isActive, true)) return;
    for (QuestController* controller : _questControllers) {
        _listening.push_back(
            controller->OnQuestStateChanged.Subscribe(Bind(this, &QuestsCutscenesController::OnQuestStateChanged)));
        _listening.push_back(controller->OnChapterComplete.Subscribe(
            [](const QuestChapterLibItem&) { WithPeople([](NpcsManager& people) { people.ShowAll(nullptr); }); }));
        _listening.push_back(controller->OnRangeComplete.Subscribe(
            Bind(this, [this](const QuestRangeLibItem&, const QuestRangeLibItem*) { OnRangeComplete(); })));
    }
    // A curtain that appears only later is not heard until the next Activate.
    if (auto* curtain = CurtainController::TryGet())
        _listening.push_back(curtain->OnSkip.Subscribe(Bind(this, &QuestsCutscenesController::OnSkipCutscene)));
}

void QuestsCutscenesController::Deactivate() {
    if (!std::exchange(_isActive, false)) return;
    _listening.clear();
    // The list is emptied before the players are disposed, so whatever that sets off finds none of
    // them in it. A chain that still runs gets a new player at its next step.
    for (const auto& [player, state] : std::exchange(_cutscenesControllers, {})) player->Dispose();
}

// Also called by the destructor, so it may run a second time; by then the lists are empty. The
// running processes are killed before the bundles with their scenes are cleared.
void QuestsCutscenesController::Dispose() {
    Deactivate();
    DropCallbacks();
    for (const auto& steps : std::exchange(_steps, {}))
        if (const auto running = steps.lock()) running->KillIfIncomplete();
    _bundles.Clear();
    _questControllers.clear();
    Base::Instance<QuestsCutscenesController>::ReleaseInstance();
    IQuestsCutscenes::ReleaseInstance();
}

void QuestsCutscenesController::LoadQuestBundle(const QuestLibItem& quest, Done onDone) {
    // One after the other: onDone is handed on only when the quest's own scenes are dealt with,
    // and it then waits for the people as well.
    _bundles.Load(quest, Bind(this, [this, &quest, onDone] { _bundles.LoadPeople(quest, onDone); }));
}

// ---- which quest, and how far it is

const QuestController::QuestItem* QuestsCutscenesController::FindCurrent(int questId) const {
    // Null means that no controller has the quest among its current ones. ReleasePreviousQuest
    // takes that as the sign that its scenes can go.
    for (const QuestController* controller : _questControllers)
        if (const auto* item = controller->FindQuest(questId)) return item;
    return nullptr;
}

QuestController* QuestsCutscenesController::GetControllerByQuest(const QuestLibItem& quest) const {
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest.id);
    for (QuestController* controller : _questControllers)
        if (chapter && controller->GetChapterOrder(*chapter) >= 0) return controller;
    throw Base::Error(Base::Format("no story has quest {0}", quest.id));
}

void QuestsCutscenesController::SetQuestState(const QuestLibItem& quest, QuestState state) {
    GetControllerByQuest(quest)->SetQuestState(quest, state);
}

void QuestsCutscenesController::CompleteQuest(const QuestLibItem& quest) {
    GetControllerByQuest(quest)->AddCompletedQuest(quest);
}

void QuestsCutscenesController::OnQuestStateChanged(int questId, QuestState state) {
    IQuestStage::Get().UpdateDecorStates();
    // Any change of state, of whichever quest, ends the skipping, even one that is ignored below.
    _isSkipCutsceneState = false;
    // Whoever completes a quest announces all that are open as new. One that tells its end must not begin it again.
    const QuestController::QuestItem* item = FindCurrent(questId);
    // Compares by the order of the enum's values, so that order matters. It is the quest's own
    // state that counts, not the announced one: a quest in After that is announced as Before stops
    // here.
    if (state == QuestState::Before && item && item->state >= QuestState::SetVariant) return;
    // It is told now, or Tell puts it back.
    _waiting.erase(questId);
    if (const QuestLibItem* quest = QuestLibrary::Get().GetItem(questId)) Tell(*quest);
}

void QuestsCutscenesController::Tell(const QuestLibItem& quest) {
    // Loading may take a while, so the stage is asked only afterwards, and only the id is passed
    // on: PlayQuestCutscene looks the state up again, as it may have changed meanwhile.
    LoadQuestBundle(quest, Bind(this, [this, &quest] {
                        if (IQuestStage::Get().CanTell(quest)) PlayQuestCutscene(quest.id);
                        else _waiting.insert(quest.id);
                    }));
}

void QuestsCutscenesController::PlayQuestCutscene(int questId) {
    const QuestController::QuestItem* item = FindCurrent(questId);
    const QuestLibItem* quest = QuestLibrary::Get().GetItem(questId);
    if (!item || !quest) return Debug::Log(Base::Format("PlayQuestBeforeCutscene: quest: {0} not found", questId));
    // Set before the part begins, because TellStarted sends it to the listeners.
    _currentState = item->state;
    switch (item->state) {
    case QuestState::Before:
        // The prefix is noted only after the call, since RunSteps within it must still see that of
        // the part before. During and SelectVariant leave it alone, so a setup is still remembered
        // when the end of the quest is told.
        PlayBefore(*quest);
        _prevCutscenePrefix = BEFORE_CUTSCENE_PREFIX;
        return;
    case QuestState::During:
        return PlayDuring(*quest);
    case QuestState::SelectVariant:
        return SelectVariant(*quest);
    case QuestState::SetVariant:
        SetVariant(*quest);
        _prevCutscenePrefix = SETUP_CUTSCENE_PREFIX;
        return;
    case QuestState::After:
        PlayAfter(*quest);
        _prevCutscenePrefix = AFTER_CUTSCENE_PREFIX;
        return;
    }
    throw Base::Error("QuestsCutscenesController: PlayQuestCutscene: invalid quest state!");
}

// ---- before, during and after

void QuestsCutscenesController::PlayBefore(const QuestLibItem& quest) {
    Debug::Log(Base::Format("PlayQuestBeforeCutscene: quest: {0}", quest.id));
    const auto playAll = [] { WithPeople([](NpcsManager& people) { people.PlayAll(); }); };
    // Without steps the quest goes to During at once, and the people begin to play.
    if (quest.before.empty()) {
        SetQuestState(quest, QuestState::During);
        playAll();
    } else {
        const auto isBefore = [](const auto& player) { return player.second == QuestState::Before; };
        // The quest keeps its state, and the scenes of the previous quest are not released on this
        // way out.
        if (std::ranges::any_of(_cutscenesControllers, isBefore)) return; // one after another
        const ChainRef chain = BeginChain(quest, QuestState::Before);
        TellStarted();
        // The end is announced before the state changes. This chain's player is still listed then,
        // so a PlayDuring that comes at once from the change sees a player of Before and does not
        // announce it again.
        RunSteps(chain, quest.before, BEFORE_CUTSCENE_PREFIX, Bind(this, [this, chain, playAll] {
                     _isCutsceneShowing = false;
                     OnShowAllCutscenesDone.Raise();
                     SetQuestState(*chain->quest, QuestState::During);
                     EndChain(*chain);
                     playAll();
                 }));
    }
    ReleasePreviousQuest(); // another quest may still tell its end: it must come to it
}

void QuestsCutscenesController::PlayDuring(const QuestLibItem& quest) {
    Debug::Log(Base::Format("PlayQuestDuringCutscene: quest: {0}", quest.id));
    HideHider();
    const auto isDuring = [](const auto& player) { return player.second == QuestState::During; };
    // An empty list passes too: with nobody playing, everything counts as shown.
    if (!std::ranges::all_of(_cutscenesControllers, isDuring)) return; // another quest still tells its part
    _isCutsceneShowing = false;
    OnShowAllCutscenesDone.Raise();
}

void QuestsCutscenesController::PlayAfter(const QuestLibItem& quest) {
    Debug::Log(Base::Format("PlayQuestAfterCutscene: quest: {0}", quest.id));
    // Noted even when there are no steps, so that the next PlayBefore can release this quest's
    // scenes.
    _prevQuestId = quest.id;
    if (quest.after.empty()) return CompleteQuest(quest);
    const ChainRef chain = BeginChain(quest, QuestState::After);
    TellStarted();
    // The player goes first, because completing the quest announces others, and their parts look
    // through the list of players.
    RunSteps(chain, quest.after, AFTER_CUTSCENE_PREFIX, Bind(this, [this, chain] {
                 EndChain(*chain);
                 CompleteQuest(*chain->quest);
             }));
}

/// Its scenes are not needed any more.
void QuestsCutscenesController::ReleasePreviousQuest() {
    // Ids begin at 1 here; 0 means that no end has been told yet. A quest that is still current
    // keeps its bundle.
    const QuestLibItem* previous = _prevQuestId >= 1 ? QuestLibrary::Get().GetItem(_prevQuestId) : nullptr;
    if (previous && !FindCurrent(_prevQuestId)) _bundles.Release(*previous);
}

// ---- steps

QuestsCutscenesController::Player QuestsCutscenesController::CreateCutscenesController(const std::string& name) {
    auto player = std::make_shared<CutscenesController>(&SceneObject::Create(name).Add<TimelinePlayer>());
    player->Activate();
    return player;
}

QuestsCutscenesController::ChainRef QuestsCutscenesController::BeginChain(const QuestLibItem& quest, QuestState state) {
    // A skip meant for an earlier part must not carry over to this one.
    if (auto* curtain = CurtainController::TryGet()) curtain->ForgetSkip();
    // The player starts as null, which matches none in the list, so ProvidePlayer makes one.
    const auto chain = std::make_shared<Chain>(Chain{&quest, state, nullptr});
    ProvidePlayer(*chain);
    return chain;
}

/// A new one when the last went with the screen on which the chain began.
void QuestsCutscenesController::ProvidePlayer(Chain& chain) {
    // Players leave the list through Deactivate and DisposePlayersOf while their chain may still
    // run. The chain is shared, so its later steps see the new player.
    const auto isHis = [&chain](const auto& player) { return player.first == chain.player; };
    if (std::ranges::any_of(_cutscenesControllers, isHis)) return;
    chain.player =
        CreateCutscenesController(Base::Format("CutscenesController (q{0} {1})", chain.quest->id, NameOf(chain.state)));
    _cutscenesControllers.emplace_back(chain.player, chain.state);
}

std::vector<std::string> QuestsCutscenesController::PlayerNames() const {
    std::vector<std::string> names;
    for (const auto& [player, state] : _cutscenesControllers) names.push_back(player->GetName());
    return names;
}

void QuestsCutscenesController::EndChain(const Chain& chain) {
    chain.player->Dispose();
    std::erase_if(_cutscenesControllers, [&chain](const auto& player) { return player.first == chain.player; });
}

void QuestsCutscenesController::DisposePlayersOf(QuestState state) {
    // The copy allows erasing within the loop and keeps each player alive until it has been
    // compared.
    for (const auto& [player, playsFor] : std::vector(_cutscenesControllers)) {
        if (playsFor != state) continue;
        player->Dispose();
        std::erase_if(_cutscenesControllers, [&player](const auto& other) { return other.first == player; });
    }
}

void QuestsCutscenesController::SetDuringActive(bool isActive) {
    for (const auto& [player, state] : std::vector(_cutscenesControllers))
        if (state == QuestState::During) player->SetActive(isActive);
}

void QuestsCutscenesController::TellStarted() {
    // Set before the event, so that listeners who ask already see the scene as showing.
    _isCutsceneShowing = true;
    OnShowCutscenesStarted.Raise(_currentState);
}

/// Scenes are counted apart from dialogues. The first of them brings the camera, also after a dialogue.
void QuestsCutscenesController::RunSteps(const ChainRef& chain, const std::vector<QuestStep>& steps,
                                         const std::string& prefix, Done onDone) {
    const std::shared_ptr<Bundle> bundle = _bundles.Find(*chain->quest);
    // Gives null without a bundle as well; the step is then still run, only without a timeline.
    const auto find = [&](int number) {
        return bundle ? bundle->Find<Timeline>(prefix + std::to_string(number)) : nullptr;
    };
    const auto process = std::make_shared<SerialProcess>();
    // Only after a setup: the camera is brought to the first scene before any step, even when a
    // dialogue comes first.
    if (const auto first = _prevCutscenePrefix == SETUP_CUTSCENE_PREFIX ? find(1) : nullptr)
        process->AddAsyncAction([chain, first](Done done) { chain->player->PrepareCutsceneCamera(first, done); });
    int scenes = 0;
    bool isFirst = true;
    // For dialogue, scene, dialogue, scene with the prefix "After_", the second step plays
    // "After_1" and the fourth "After_2". Only "After_1" scrolls the camera; if it is missing the
    // numbers stay the same and "After_2" does it.
    for (const QuestStep& step : steps) {
        Step shown;
        switch (step.GetQuestStepType()) {
        case QuestStep::QuestStepType::goToCurrentRangeScreen:
            process->AddAsyncAction([](Done done) { IQuestStage::Get().GoToCurrentRange(done); });
            continue;
        case QuestStep::QuestStepType::dialog:
            // Points into the quest's own list of steps, which must outlive the process.
            shown.dialogue = &step;
            break;
        case QuestStep::QuestStepType::cutscene:
            shown.backgroundCutscene = find(++scenes);
            break;
        }
        if (shown.backgroundCutscene) shown.needScrollMainCamera = std::exchange(isFirst, false);
        process->AddAsyncAction(
            Bind(this, [this, chain, shown](Done done) { ShowQuestStep(chain, shown, std::move(done)); }));
    }
    // Ended processes are dropped from the list here. The others are held weakly, just so that
    // Dispose can kill them.
    std::erase_if(_steps, [](const auto& steps) { return steps.expired(); });
    _steps.push_back(process);
    process->Execute(std::move(onDone));
}

void QuestsCutscenesController::ShowQuestStep(const ChainRef& chain, const Step& step, Done onDone) {
    // Checked at each step, since the player may have been disposed between two of them.
    ProvidePlayer(*chain);
    WithPeople([](NpcsManager& people) { people.StopAll(); });
    // A skipped step still passes onDone on, so the chain runs through to its end and the quest
    // gets its next state. Its dialogue is not opened.
    if (_isSkipCutsceneState) return chain->player->SkipCutscene(step.backgroundCutscene, std::move(onDone));
    HideHider();
    Core::AsyncAction dialogue;
    if (step.dialogue)
        dialogue = Bind(this, [this, chain, step](Done done) { ShowDialogue(chain, step, std::move(done)); });
    chain->player->PlayDialogCutscene(step.backgroundCutscene, false, std::move(dialogue), step.needScrollMainCamera,
                                      std::move(onDone));
}

void QuestsCutscenesController::ShowDialogue(const ChainRef& chain, const Step& step, Done onDone) {
    // The skip may have come after the step began. Without a dialogue manager the step counts as
    // done, so that the chain does not stop here.
    if (_isSkipCutsceneState || !GameDialogueManager::TryGet()) return onDone();
    // After a dialogue without a scene, the process from AfterDialogue runs first, and only then
    // does the wait before onDone begin.
    GameDialogueManager::Get().ShowDialogue(
        step.dialogue->Dialogue(), step.dialogue->stepDialog.closeDialog,
        [chain, step, onDone] {
            if (step.backgroundCutscene) chain->player->AbortCurrentCutscene();
            // Whoever was seen in the dialogue is back in the place by then, where the next scene looks for them.
            const auto goOn = [onDone] { Core::Juggler::InvokeAfterWaitFrame(onDone, 1); };
            if (step.backgroundCutscene) goOn();
            else IQuestStage::Get().AfterDialogue(*step.dialogue)->Execute(goOn);
        },
        true);
}

/// What is left of the running parts passes unseen, until some quest goes on.
void QuestsCutscenesController::OnSkipCutscene() {
    // Must be set before the players are aborted: that can lead straight to the next step, which
    // has to find the flag.
    _isSkipCutsceneState = true;
    // A copy, because an aborted scene may end its chain and take the player out of the list.
    for (const auto& [player, state] : std::vector(_cutscenesControllers))
        if (state != QuestState::During) player->AbortCurrentCutscene();
}

void QuestsCutscenesController::OnRangeComplete() {
    DisposePlayersOf(QuestState::After);
    // With one quest in Before that is not waiting, the showing goes on into its part. If all of
    // them wait, or there are none, the end is announced.
    for (const QuestLibItem* quest : CurrentQuests([](QuestState state) { return state == QuestState::Before; }))
        if (!_waiting.contains(quest->id)) return; // it begins now
    _isCutsceneShowing = false;                    // all stories may be told by now
    OnShowAllCutscenesDone.Raise();
}

void QuestsCutscenesController::RepairBindingsAfterAnyChange(Done onDone) {
    // With no player there is nothing to repair, and the caller goes on at once.
    if (_cutscenesControllers.empty()) return onDone();
    for (const auto& [player, state] : std::vector(_cutscenesControllers)) player->RepairBindings(true, onDone);
}

} // namespace Quillmont::Game
