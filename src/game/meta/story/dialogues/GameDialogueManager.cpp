/*
 * Plays dialogues one after another and keeps the rest in a queue. ShowDialogue either begins one
 * or lets it wait; Begin prepares taps, curtain and viewer, and the viewer's OnDialogueHide leads
 * to End, which informs the others and begins the next. _currentShowDialogueProcess marks that a
 * dialogue is on. It stays set while the requester's callback and OnDialogueHide run, so a new
 * dialogue asked for from there is queued and End picks it up.
 */
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "core/logging/Debug.h"
#include "game/meta/story/CurtainController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "platform/assets/Assets.h"
#include "platform/input/Gestures.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

GameDialogueManager::GameDialogueManager(Transform& dialoguesLayer) {
    // Each viewer is made once, initialised, and kept inactive between the dialogues that reuse
    // it.
    const auto make = [&dialoguesLayer](const char* name) {
        auto& viewer = Assets::Get<Template>(name)->Instantiate<DialogueController>(&dialoguesLayer);
        viewer.Init();
        viewer.Deactivate();
        return Ref(viewer);
    };
    _commonDialogue = make("CommonDialogue");
    _bubbleDialogue = make("BubbleDialogue");
    _smsDialogue = make("SMSDialogue");
}

void GameDialogueManager::Dispose() {
    _pendingDialogues.clear();
    // The subscriptions go before the viewer is deactivated, so that a hide raised on the way
    // cannot reach End.
    _ended = {};
    _taps = {};
    if (const auto viewer = std::exchange(_currentDialogueViewer, nullptr)) viewer->Deactivate();
    _currentShowDialogueProcess.reset();
    // Each reference is emptied as it is taken, so a second call, such as the one from the
    // destructor, does not dispose of a viewer twice.
    for (Ref<DialogueController>* viewer : {&_commonDialogue, &_bubbleDialogue, &_smsDialogue})
        if (const auto made = std::exchange(*viewer, nullptr)) made->Dispose();
    ReleaseInstance();
}

void GameDialogueManager::ShowDialogue(const DialogLibItem* dialogue, bool needClose, Done onDone, bool canSkip) {
    if (!dialogue) {
        Debug::LogWarning("GameDialogueManager -> ShowDialogue : Tried to show null dialogue!");
        return onDone();
    }
    // Dialogues are compared by id, not by pointer. With 7 shown and 8 waiting, a request for 8
    // calls onDone at once, while 9 joins the queue.
    const auto isSame = [id = dialogue->id](const ShowDialogueProcess& other) { return other.dialogItem->id == id; };
    if ((_currentShowDialogueProcess && isSame(*_currentShowDialogueProcess)) ||
        std::ranges::any_of(_pendingDialogues, isSame)) {
        Debug::LogWarningFormat("Trying to show already showing or pending dialogue with id {0}!", dialogue->id);
        return onDone();
    }
    ShowDialogueProcess process{dialogue, needClose, canSkip, std::move(onDone)};
    if (_currentShowDialogueProcess) _pendingDialogues.push_back(std::move(process));
    else Begin(std::move(process));
}

DialogueController* GameDialogueManager::ViewerOf(const DialogLibItem& dialogue) const {
    if (dialogue.type == DialogLibItem::DIALOGUE_TYPE_COMMON) return _commonDialogue.TryGet();
    if (dialogue.type == DialogLibItem::DIALOGUE_TYPE_BUBBLE) return _bubbleDialogue.TryGet();
    if (dialogue.type == DialogLibItem::DIALOGUE_TYPE_SMS) return _smsDialogue.TryGet();
    return nullptr;
}

void GameDialogueManager::Begin(ShowDialogueProcess dialogue) {
    // Refers to the library item itself and not to the process, so it stays valid when the process
    // is moved below.
    const DialogLibItem& item = *dialogue.dialogItem;
    GameAnalyticsController::LogEvent(Records::StartCutsceneMetaData(item.id, item.name));
    _currentShowDialogueProcess = std::move(dialogue);
    _currentShowDialogueProcess->start = Time::RealNow();
    _taps = Gestures::Tapped().Subscribe(Bind(this, [this](const Finger&) { CountTap(); }));

    DialogueController* viewer = ViewerOf(item);
    if (!viewer) {
        Debug::LogErrorFormat("GameDialogueManager: dialogue {0} is of the unknown type \"{1}\"", item.id, item.type);
        // Ends like any other dialogue, so that the requester still hears of it and the queue does
        // not stop here.
        return End(false, false);
    }
    const bool hasOwnSkipButton = _currentShowDialogueProcess->canSkip;
    // The curtain's skip button gives way when the dialogue can be skipped by itself, and for
    // every SMS dialogue. End brings it back.
    if ((hasOwnSkipButton || viewer == _smsDialogue.TryGet()) && CurtainController::TryGet()) {
        CurtainController::Get().showSkipBtn = false;
        CurtainController::Get().HideSkipButton();
    }
    if (auto* curtain = CurtainController::TryGet()) { // a tap on it goes on
        curtain->Activate();
        // Remembers a curtain that was raised here, so that End does not lower one that somebody
        // else had shown. The flag lasts through the queue: the second dialogue finds the curtain
        // up and leaves the flag as it is.
        if (!curtain->Curtain()->IsShown()) {
            curtain->ShowCurtain();
            _hasOwnCurtain = true;
        }
    }
    _currentDialogueViewer = viewer;
    // Subscribes before Load, so that a dialogue that ends during Load is noticed. Load comes last
    // because End may already have replaced the current process when it returns.
    _ended = viewer->OnDialogueHide.Subscribe(Bind(this, &GameDialogueManager::End));
    viewer->Load(&item, _currentShowDialogueProcess->needClose, _currentShowDialogueProcess->canSkip);
}

void GameDialogueManager::CountTap() {
    // The process is present here because End drops _taps before it resets it. Taps after 1.5, 2
    // and 4 seconds give firstTap 1.5 and tapCount 3.
    ShowDialogueProcess& dialogue = *_currentShowDialogueProcess;
    if (dialogue.tapCount++ == 0) dialogue.firstTap = static_cast<float>(Time::RealNow() - dialogue.start);
}

/// Whoever asked for it hears first, then the viewer goes, then the next one comes.
void GameDialogueManager::End(bool needClose, bool skipped) {
    // Dropped first, so that a further hide or tap does not count for a dialogue that is already
    // ending.
    _ended = {};
    _taps = {};
    if (auto* curtain = CurtainController::TryGet()) curtain->ShowSkipButton();
    const ShowDialogueProcess& dialogue = *_currentShowDialogueProcess;
    const DialogLibItem& item = *dialogue.dialogItem;
    GameAnalyticsController::LogEvent(Records::FinishCutsceneMetaData(
        skipped, item.id, item.name, static_cast<float>(Time::RealNow() - dialogue.start), dialogue.firstTap,
        dialogue.tapCount));
    // The callback may dispose of this manager or destroy it. The token tells the second case
    // without touching a member, and the empty process tells the first. A copy of onDone is
    // called, since disposing would destroy the original while it runs.
    const std::weak_ptr<const void> life = LifeToken();
    Loop::Guard("whoever asked for a dialogue", Done(dialogue.onDone));
    if (life.expired() || !_currentShowDialogueProcess) return; // it ended with the place

    // This needClose comes with the viewer's event, not from the process. Without it the viewer
    // stays visible.
    if (needClose && _currentDialogueViewer) _currentDialogueViewer->Deactivate();
    OnDialogueHide.Raise(item);
    // HasActiveDialogue is still true for listeners of OnDialogueHide, and false from here on
    // until the next viewer is set.
    _currentDialogueViewer = nullptr;
    _currentShowDialogueProcess.reset();
    if (_pendingDialogues.empty()) {
        if (std::exchange(_hasOwnCurtain, false) && CurtainController::TryGet()) CurtainController::Get().HideCurtain();
        // Nothing is current any more, so a dialogue asked for by a listener begins at once.
        return OnDialoguesComplete.Raise();
    }
    // Taken off the queue before Begin, which can run End straight away for an unknown type; that
    // End must find the following dialogue in front.
    ShowDialogueProcess next = std::move(_pendingDialogues.front());
    _pendingDialogues.pop_front();
    Begin(std::move(next));
}

} // namespace Quillmont::Game
