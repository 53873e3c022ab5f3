/*
 * Takes a dialogue from Load to its end, reported through OnDialogueHide. Activate either goes
 * straight on to the phrases or first brings in the background, the people and the skip panel.
 * Running out of phrases and skipping both lead to CompleteDialogue, where _hasEnded lets just the
 * first call through. Skips that pass through a window or a caption carry the number from
 * _dialogues, so that a late answer cannot end a newer dialogue. The tapped variant moves on by
 * signals from the curtain and stops at the next phrase that has a text.
 */
#include "game/meta/story/dialogues/DialogueController.h"
#include "core/logging/Debug.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/CutscenesController.h"
#include "game/meta/story/IStoryGame.h"
#include "game/meta/story/dialogues/PhrasePanel.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/shell/windows/HomeWindows.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

namespace {

// Without a quests controller, the story counts as not skipped.
bool IsStorySkipped() {
    const auto* quests = QuestsCutscenesController::TryGet();
    return quests && quests->IsSkipCutsceneState();
}

} // namespace

DECLARE_COMPONENT(DialogueSkipPanel, Ui::Panel) {}

DECLARE_COMPONENT(DialogueController, Component) {
    type.Field("skipPanel", &DialogueController::_skipPanel).Field("skipButton", &DialogueController::_skipButton);
}

DECLARE_COMPONENT(TappedDialogueController, DialogueController) {}

// The previous id changes only when a dialogue was held before, so it outlasts a null one. The
// counter goes up even for null, which makes skips still pending from earlier invalid.
void DialogueController::Load(const DialogLibItem* dialogue, bool needClose, bool canSkip) {
    ++_dialogues;
    _hasEnded = false;
    if (_dialogueLibItem) _previousDialogueLibItemId = _dialogueLibItem->id;
    _dialogueLibItem = dialogue;
    _needClose = needClose;
    _canSkip = canSkip;
    _phraseIndex = 0;
    _textIndex = 0;
    Activate();
}

// A null dialogue still raises the completion event, so that whoever waits for it can go on.
void DialogueController::Activate() {
    if (!_dialogueLibItem) {
        Debug::LogError("GameDialogueController:  Activate -> Tried activate null dialogue!");
        _hasEnded = true;
        return DispatchDialogComplete(_needClose, false);
    }
    // Load may run many times before Deactivate; the flag keeps the click listener from being
    // added again.
    if (!std::exchange(_isListening, true)) _skipButton->AddClickListener(Bind(this, &DialogueController::AskToSkip));
    Owner().SetActive(true);
    if (_isActive) return NextDialogue(); // with the same people
    PrepareForActivation();
    // Background and people start without waiting for each other. The skip panel and the first
    // phrase wait for the people, but not for the background.
    _activateProcess = std::make_shared<Core::ConditionalProcess>();
    _activateProcess->AddAsyncAction(Bind(this, &DialogueController::AnimateShowBackground));
    const auto people = _activateProcess->AddAsyncAction(Bind(this, &DialogueController::LoadCharacters));
    _activateProcess->AddAsyncAction(Bind(this, &DialogueController::AnimateShowRest)).AddRequirements({people});
    _activateProcess->AddSyncAction(Bind(this, &DialogueController::NextDialogue)).AddRequirements({people});
    // The temporary copy keeps the process alive while it executes, even if a step leads to
    // Deactivate, which empties the member.
    std::shared_ptr(_activateProcess)->Execute();
}

void DialogueController::PrepareForActivation() { _skipPanel->Owner().SetActive(false); }

// The skip handler is registered once the panel has come in, and this step counts as done only
// then.
void DialogueController::AnimateShowRest(Done onDone) {
    if (!_canSkip) return onDone();
    _skipPanel->Owner().SetActive(true);
    _skipPanel->Show(Bind(this, [this, onDone] {
        SetSkipper(true);
        onDone();
    }));
}

void DialogueController::AnimateHide(Done onDone) {
    SetSkipper(false);
    if (_canSkip) _skipPanel->Hide(std::move(onDone));
    else onDone();
}

// When the viewer may stay open and the story is not being skipped, the event goes out at once
// with false and the view remains for the next dialogue. Otherwise it hides first and then reports
// true: with _needClose false but the story skipped, the listener still gets true.
void DialogueController::CompleteDialogue(bool skipped) {
    if (std::exchange(_hasEnded, true)) return;
    if (!_needClose && !IsStorySkipped()) return DispatchDialogComplete(false, skipped);
    AnimateHide(Bind(this, [this, skipped] { DispatchDialogComplete(true, skipped); }));
}

// Ends quietly, without OnDialogueHide. Setting _hasEnded makes any later CompleteDialogue return
// at its first line.
void DialogueController::Deactivate() {
    if (const auto activation = std::exchange(_activateProcess, nullptr)) activation->KillIfIncomplete();
    _hasEnded = true;
    Clear();
    if (std::exchange(_isListening, false))
        _skipButton->RemoveClickListener(Bind(this, &DialogueController::AskToSkip));
    SetSkipper(false);
    Owner().SetActive(false);
}

void DialogueController::Dispose() {
    _skipPanel->Dispose();
    Owner().Destroy();
}

// ---- skipping

void DialogueController::AskToSkip(Ui::BaseButton&) {
    OpenSkipQuestWindow(nullptr,
                        Bind(this,
                             [this, dialogue = _dialogues] {
                                 // The answer may come after another Load: asked during dialogue 4
                                 // and answered during 5, it is dropped. If dialogue 4 has
                                 // meanwhile ended by itself, the number still matches and
                                 // _hasEnded stops the skip.
                                 if (dialogue != _dialogues) return;
                                 if (IStoryGame::Get().IsDialogueStageReady()) SkipDialog();
                                 else Skip();
                             }),
                        false);
}

void DialogueController::Skip() {
    HideBehindCaption("DialogueController::Skip", Bind(this, [this, dialogue = _dialogues] {
                          if (dialogue == _dialogues) SkipDialog();
                      }));
}

void DialogueController::SkipBySkipper() {
    SetSkipper(false);
    Skip();
}

// Nothing happens when the state stays the same, so adding and removing the handler stay paired
// however often this is called.
void DialogueController::SetSkipper(bool isOn) {
    if (std::exchange(_hasSkipper, isOn) == isOn) return;
    const Done handler = Bind(this, &DialogueController::SkipBySkipper);
    if (isOn) IStoryGame::Get().AddSkipHandler(handler, IStoryGame::ESkip::NotDefined);
    else IStoryGame::Get().RemoveSkipHandler(handler, IStoryGame::ESkip::NotDefined);
}

// ---- tap by tap

void TappedDialogueController::PrepareForActivation() {
    // The base hides the skip panel, so an override has to call it. The three subscriptions are
    // made only if there is a curtain, and last until Clear.
    DialogueController::PrepareForActivation();
    if (auto* curtain = CurtainController::TryGet())
        _listening = {curtain->OnSkip.Subscribe(Bind(this, [this] { SkipDialog(); })),
                      curtain->OnNext.Subscribe(Bind(this, [this] { TryContinueDialogue(); })),
                      SkipCutsceneReceiver::OnAvailableSkip.Subscribe(
                          Bind(this, &TappedDialogueController::OnAvailable_SkipCutscene))};
}

void TappedDialogueController::Clear() { _listening = {}; }

void TappedDialogueController::TryContinueDialogue() {
    PhrasePanel* panel = ShownPanel();
    // A signal counts only once a phrase has been loaded and its panel exists. When
    // CheckPhraseTextEnd returns true, the signal goes no further and the same phrase stays.
    if (HasEnded() || _phraseIndex == 0 || !panel || panel->CheckPhraseTextEnd()) return;
    if (CutscenesController::IsSkipAvailable) NextDialogue();
}

void TappedDialogueController::NextDialogue() {
    if (HasEnded()) return;
    // Goes round again only after a phrase without any text entries, which is loaded and logged
    // but does not wait for a tap.
    for (;;) {
        ShowNextPageBtn();
        if (!_dialogueLibItem && _previousDialogueLibItemId != 0)
            Debug::LogErrorFormat("_dialogueLibItem is null, _previousDialogueLibItemId = {0}",
                                  _previousDialogueLibItemId);
        // This is also the regular end: after the last phrase, the next call finds the index equal
        // to the size. A dialogue with no phrases ends here on the first call.
        if (!_dialogueLibItem || _phraseIndex >= _dialogueLibItem->phrases.size()) return CompleteDialogue(false);
        // During LoadPhrase the index still points at the phrase being loaded; it moves on in the
        // check below.
        LoadPhrase();
        if (!_dialogueLibItem->phrases[_phraseIndex++].text.empty()) {
            ++_textIndex;
            return;
        }
        Debug::LogErrorFormat("phrase is null in _dialogueLibItem id: {0}", _dialogueLibItem->id);
    }
}

// Counts strings, not phrases, and leaves out empty ones. The dialogue must not be null.
int TappedDialogueController::CountTexts() const {
    int count = 0;
    for (const DialogLibItem::Phrases& phrase : _dialogueLibItem->phrases)
        count +=
            static_cast<int>(std::ranges::count_if(phrase.text, [](const std::string& text) { return !text.empty(); }));
    return count;
}

void TappedDialogueController::OnAvailable_SkipCutscene() {
    // With three phrases of one text each, the count is 3, which _textIndex reaches when the third
    // is loaded.
    if (_dialogueLibItem && CountTexts() == _textIndex) ShowNextPageBtn();
    IStoryGame::Get().TellDialogueWaits();
}

} // namespace Quillmont::Game
