/*
 * Takes up the current quests again when the player comes back to the story. RestoreAll runs once
 * for each controller object, guarded by _cutscenesRestored, while quests left in _waiting are
 * looked at on each call. RestoreAll settles surplus choices first, then hands quests of the main
 * story to Tell and puts those of side stories into _waiting. TellWhatWaited runs through the
 * Juggler afterwards and lets side stories begin only when the main one has nothing to tell.
 */
#include "core/scheduler/Juggler.h"
#include "game/meta/story/quests/IQuestStage.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/NpcController.h"
#include "game/shell/IGameScreens.h"
#include "ui/framework/overlays/CutsceneHider.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
// The story goes on where the player left it.

namespace Quillmont::Game {

namespace {

using QuestState = QuestController::QuestState;

// During has no scenes of its own, so there is nothing to take up again.
bool IsTold(QuestState state) { return state != QuestState::During; }
bool IsOfSideStory(const QuestLibItem& quest) { return QuestChapterLibrary::Get().GetByQuest(quest.id)->IsHub(); }

} // namespace

void QuestsCutscenesController::RestorePreviousSessionCutscenes() {
    // When this returns true nothing more happens now; the method itself is the callback and
    // starts again from the top.
    if (IQuestStage::Get().TryFinishJump(Bind(this, &QuestsCutscenesController::RestorePreviousSessionCutscenes)))
        return;
    Ui::DOVirtualDbg::DelayedCall("QuestsCutscenesController::RestorePreviousSessionCutscenes", 0.5f, [] {
        if (auto* hider = Ui::HiderController::TryGet()) hider->Hide();
    });
    // The flag is set before RestoreAll runs, so a call from within it would not restore twice.
    if (!std::exchange(_cutscenesRestored, true)) RestoreAll();
    // Whatever brought the player here goes first.
    if (!_waiting.empty())
        Core::Juggler::InvokeAfterWaitFrame(Bind(this, &QuestsCutscenesController::TellWhatWaited), 0);
}

void QuestsCutscenesController::RestoreAll() {
    // Only one thing can be chosen at a time: of the others the player gets what is free.
    std::vector<const QuestLibItem*> choosing =
        CurrentQuests([](QuestState state) { return state == QuestState::SelectVariant; });
    if (choosing.size() > 1) {
        // The last one stays open for the player. With choices A, B and C, A and B are completed
        // here and C is offered.
        choosing.pop_back();
        const bool wasActive = _isActive;
        // Without subscriptions the state changes below do not start any telling. Activate
        // subscribes anew, but only if the controller was active before.
        Deactivate();
        for (const QuestLibItem* quest : choosing) CompleteOnRestore(*quest);
        if (wasActive) Activate();
    }
    // Asked anew, since completing quests may have changed which ones are current.
    for (const QuestLibItem* quest : CurrentQuests(IsTold)) {
        if (IsOfSideStory(*quest)) _waiting.insert(quest->id);
        else Tell(*quest);
    }
}

/// A side story lets the main one go first: the game begins where that goes on.
void QuestsCutscenesController::TellWhatWaited() {
    const auto isOfMain = [](const QuestLibItem* quest) { return !IsOfSideStory(*quest); };
    const bool rests = !_isCutsceneShowing && std::ranges::none_of(CurrentQuests(IsTold), isOfMain);
    // Goes over a copy, because ids are erased in the loop and Tell may put them back. Quests of
    // the main story are told even when it does not rest.
    for (const int id : std::set(_waiting)) {
        const QuestLibItem& quest = *QuestLibrary::Get().GetItem(id);
        if (!rests && IsOfSideStory(quest)) continue;
        // Must come before Tell, which inserts the id again if the stage cannot tell the quest
        // yet.
        _waiting.erase(id);
        Tell(quest);
    }
}

std::vector<const QuestLibItem*> QuestsCutscenesController::CurrentQuests(bool (*isMeant)(QuestState)) const {
    std::vector<const QuestLibItem*> quests;
    for (const QuestController* controller : _questControllers)
        for (const QuestController::QuestItem& item : controller->CurrentQuests())
            if (const QuestLibItem* quest = QuestLibrary::Get().GetItem(item.id); quest && isMeant(item.state))
                quests.push_back(quest);
    return quests;
}

// With neither decor nor makeup the quest only moves to After, and RestoreAll then picks it up
// like the others to tell its end.
void QuestsCutscenesController::CompleteOnRestore(const QuestLibItem& quest) {
    if (quest.DecorItem()) CompleteDecor(quest);
    else if (!quest.makeup.empty()) CompleteMakeup(quest);
    else SetQuestState(quest, QuestState::After);
}

void QuestsCutscenesController::CompleteDecor(const QuestLibItem& quest) {
    DecorController& decors = *Game::Player::Get().Decor;
    const DecorLibItem& decor = *quest.DecorItem();
    const auto free = DecorSkinLibrary::Get().EnumerateDefaultSkinsForDecor(decor.id);
    // The player gets all default skins, but the first is the one selected and shown. With none
    // the quest is still completed and the decor stays as it is.
    for (const DecorSkinLibItem* skin : free) decors.AddSkin(decor.scenePath, skin->systemId);
    SetQuestState(quest, QuestState::After);
    if (!free.empty()) GetControllerByQuest(quest)->SetQuestSelectedVariant(quest, free.front()->systemId);
    CompleteQuest(quest);
    if (free.empty()) return;
    decors.SetState(decor.scenePath, free.front()->systemId);
    IQuestStage::Get().ShowDecor(*free.front());
}

void QuestsCutscenesController::CompleteMakeup(const QuestLibItem& quest) {
    NpcController& people = *Game::Player::Get().Npc;
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest.id);
    const LocationLibItem* location = chapter ? chapter->LocationLib() : nullptr;
    const NpcSkinLibItem* last = nullptr;
    for (const int id : quest.makeup) {
        const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(id);
        // Paid skins are not given away, and without a location there is nobody to dress.
        if (!skin || skin->paidSettings.isPaid || !location) continue;
        last = skin;
        people.AddSkin(location->npc, id);
        if (quest.IsDressingSetup()) people.SetSkin(location->npc, id);
    }
    // For makeup 5, 6 and 7 with 6 paid, 5 and 7 are added and only 7 is put on here. With a
    // dressing setup each was already put on in the loop.
    if (last && !quest.IsDressingSetup()) people.SetSkin(location->npc, last->id);
    SetQuestState(quest, QuestState::After);
    if (last) IQuestStage::Get().SetSkinFromRestore(*last);
    CompleteQuest(quest);
}

void QuestsCutscenesController::SetQuest(int questId) {
    // The jump is prepared before the restart; RestorePreviousSessionCutscenes asks for it through
    // TryFinishJump.
    IQuestStage::Get().PrepareJump(questId);
    IGameScreens::Get().DoSoftRestart(false, false);
}

} // namespace Quillmont::Game
