/*
 * Plays a dialogue in two speech bubbles, one for the owner of the current place and one that all
 * other speakers share. `LoadCharacters` fills `_characters` and fetches portraits, then
 * `LoadPhrase` picks a bubble for each phrase and lets `ShowOnly` swap them when the side changes.
 * `_lastPanel` and `_lastCharacterId` remember the previous phrase, so that only what differs is
 * changed. `Clear` forgets all of this before another dialogue.
 */
#include "game/meta/story/dialogues/BubbleDialogueController.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include "game/people/IPeopleGame.h"
#include "game/player/Player.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/quests/QuestController.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr const char* SPRITE_NAME = "bubbleDialogue";

// Any gap on the way from the player to the location, such as no current chapter, gives the main
// NPC as owner.
int OwnerOfThePlace() {
    const QuestController* quests = Player::TryGet() ? Player::Get().Quests : nullptr;
    const QuestChapterLibItem* chapter = quests ? quests->CurrentChapter() : nullptr;
    const LocationLibItem* location = chapter ? chapter->LocationLib() : nullptr;
    return location ? location->npc : NpcLibrary::MAIN_NPC_ID;
}

} // namespace

DECLARE_COMPONENT(BubbleDialogueController, TappedDialogueController) {
    type.Field("nextButton", &BubbleDialogueController::_nextButton)
        .Field("currentCharacterPanel", &BubbleDialogueController::_currentCharacterPanel)
        .Field("otherCharacterPanel", &BubbleDialogueController::_otherCharacterPanel);
}

void BubbleDialogueController::Init() {
    _nextButton->AddClickListener(Bind(this, [this](Ui::BaseButton&) { TryContinueDialogue(); }));
    _currentCharacterPanel->Init();
    _otherCharacterPanel->Init();
}

void BubbleDialogueController::Dispose() {
    Deactivate();
    TappedDialogueController::Dispose();
}

void BubbleDialogueController::Clear() {
    TappedDialogueController::Clear();
    // The swap is stopped before the panels are cleared, or its later steps could still show or
    // hide a bubble.
    if (const auto change = std::exchange(_change, nullptr)) change->KillIfIncomplete();
    for (BubbleDialoguePhrasePanel* panel : {_currentCharacterPanel.TryGet(), _otherCharacterPanel.TryGet()}) {
        panel->Clear();
        panel->Owner().SetActive(false);
    }
    // A portrait that arrives after this finds no entry for its id and is dropped, see
    // `LoadCharacter`.
    _characters.clear();
    _dialogueLibItem = nullptr;
    _lastPanel = nullptr;
    _lastCharacterId = 0;
    _isActive = false;
}

void BubbleDialogueController::AnimateShowBackground(Done onDone) {
    _isActive = true;
    onDone();
}

void BubbleDialogueController::AnimateHide(Done onDone) {
    _isActive = false;
    const auto both = std::make_shared<Core::ParallelProcess>();
    both->AddAsyncAction(Bind(this, [this](Done done) { ShowOnly(nullptr, std::move(done)); }));
    both->AddAsyncAction(Bind(this, [this](Done done) { TappedDialogueController::AnimateHide(std::move(done)); }));
    both->Execute(std::move(onDone));
}

void BubbleDialogueController::ShowNextPageBtn() {
    _currentCharacterPanel->ShowNextPageBtn();
    _otherCharacterPanel->ShowNextPageBtn();
}

void BubbleDialogueController::LoadCharacters(Done onDone) {
    _currentCharacter = OwnerOfThePlace();
    const auto all = std::make_shared<Core::ParallelProcess>();
    for (const DialogLibItem::Members& member : _dialogueLibItem->members) {
        const NpcLibItem* npc = NpcLibrary::Get().GetItem(member.npc);
        if (!npc) continue;
        // The entry has to exist before the load starts, because the callback fills only ids it
        // finds here. The owner gets an entry too, for the title, but no portrait is loaded.
        _characters[npc->id] = {npc, nullptr};
        if (npc->id != _currentCharacter)
            all->AddAsyncAction(Bind(this, [this, npc](Done done) { LoadCharacter(*npc, std::move(done)); }));
    }
    all->Execute(std::move(onDone));
}

void BubbleDialogueController::LoadCharacter(const NpcLibItem& npc, Done onDone) {
    const Core::BundleLibItem* bundle = npc.BaseAssetBundle();
    // Every way out calls `onDone`, also without a bundle or a sprite, since the parallel process
    // in `LoadCharacters` waits for each speaker.
    if (!bundle || !IPeopleGame::TryGet()) return onDone();
    IPeopleGame::Get().LoadBundle(*bundle, [self = Ref(this), id = npc.id, onDone](std::shared_ptr<Bundle> loaded) {
        const auto sprite = loaded ? loaded->Find<Sprite>(SPRITE_NAME) : nullptr;
        if (!sprite) Core::Debug::LogErrorFormat("Для персонажа с id {0} в артдесе нет спрайта {1}", id, SPRITE_NAME);
        if (self && self->_characters.contains(id)) self->_characters[id].sprite = sprite;
        onDone();
    });
}

/// Whoever taps quickly comes here before the last change has ended.
void BubbleDialogueController::ShowOnly(BubbleDialoguePhrasePanel* bubble, Done onDone) {
    // Ending the old swap first keeps two of them from working on the same bubbles. The steps run
    // in series: the visible other bubble hides, then the wanted one shows.
    if (_change) _change->KillIfIncomplete();
    const auto change = std::make_shared<Core::SerialProcess>();
    _change = change;
    for (BubbleDialoguePhrasePanel* other : {_currentCharacterPanel.TryGet(), _otherCharacterPanel.TryGet()})
        if (other != bubble && other->Owner().IsActive())
            change->AddAsyncAction(Bind(other, &BubbleDialoguePhrasePanel::Hide));
    if (bubble) change->AddAsyncAction(Bind(bubble, &BubbleDialoguePhrasePanel::Show));
    change->Execute(std::move(onDone));
}

void BubbleDialogueController::LoadPhrase() {
    const DialogLibItem::Phrases& phrase = _dialogueLibItem->phrases[_phraseIndex];
    const Ref<BubbleDialoguePhrasePanel> panel =
        phrase.npc == _currentCharacter ? _currentCharacterPanel : _otherCharacterPanel;
    // Two guests in a row share a bubble: if 1 owns the place and 5 speaks, then 7, nothing is
    // swapped for 7, only text, title and portrait change. Nobody waits for the swap, so the text
    // is set while it runs.
    if (panel != _lastPanel) ShowOnly(panel.TryGet(), nullptr);
    if (!phrase.text.empty() && !phrase.text.front().empty()) panel->SetPhraseText(phrase.text.front());
    if (phrase.npc != _lastCharacterId) {
        // A speaker who is not among the members gets an empty entry here, and so an empty title
        // and no portrait.
        const Speaker& speaker = _characters[phrase.npc];
        panel->SetCharacter(speaker.npc ? speaker.npc->title : std::string(), speaker.sprite);
    }
    _lastCharacterId = phrase.npc;
    _lastPanel = panel;
}

} // namespace Quillmont::Game
