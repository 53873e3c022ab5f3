/*
 * Takes a chosen quest from the click to its payment. Callers go through Prepare, then Pay, and
 * after Paid through TryComplete. Time may pass between the first two, so both check that the
 * quest is still unpaid. Whether there is a story decides which quests are finished on the spot.
 */
#include "game/ui/quests/QuestStart.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/PriceController.h"
#include "game/player/quests/IQuestGame.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/ITestMachine.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/quests/QuestWindow.h"
#include "game/ui/tutorials/TutorialOverlays.h"

namespace Quillmont::Game {
namespace {

QuestController& Quests() { return *Player::Get().Quests; }

bool IsUnpaid(const QuestLibItem& quest) {
    // A quest that the controller does not find counts as not payable, like one that is past
    // During.
    const QuestController::QuestItem* current = Quests().FindQuest(quest.id);
    return current && current->state <= QuestController::QuestState::During;
}

bool MayBegin(const QuestLibItem& quest, const std::string& from) {
    if (!IsUnpaid(quest)) return false;
    // With a story, the quest that would end the last chapter is not begun; the player gets the
    // alert instead.
    if (Quests().IsQuestGonnaCompleteChapter(quest) && Quests().IsLastChapter() && IHudGame::Get().HasStory()) {
        OpenChaptersEndAlert(nullptr, false);
        return false;
    }
    if (Player::Get().Price->CheckCanPayPrice(quest.Price())) return true;
    GameUIController::Get().ShowMetaTutorialOverlay(QuestWindow::CurrentInstance(), from);
    return false;
}

} // namespace

void QuestStart::Prepare(const QuestLibItem& quest, const std::string& from, Base::Action<bool> onDone) {
    // Refusals answer before Prepare returns, while the answer after loading may come later.
    // Callers must be ready for both.
    if (MetaTutorialOverlay::IsActive()) return onDone(false);
    const IQuestGame& game = IQuestGame::Get();
    if (!game.HasAssets(quest)) {
        OpenBundlesDownloadWindow(false);
        ITestMachine::Get().DownloadBundles();
        return onDone(false);
    }
    // The quest is held by reference and must outlive the loading. Whether it may begin is asked
    // only afterwards, as things stand then.
    game.PreloadAssets(quest, [&quest, from, onDone] {
        if (onDone.IsAlive()) onDone(MayBegin(quest, from));
    });
}

QuestStart::EResult QuestStart::Pay(const QuestLibItem& quest) {
    Player& player = Player::Get();
    if (!IsUnpaid(quest)) {
        Core::Debug::LogErrorFormat("Trying to start a quest (id: {0}) that was already started", quest.id);
        return EResult::Refused;
    }
    // Set before it is decided where the quest is played. There must be a current chapter.
    player.CurrentLocationId = Quests().CurrentChapter()->location;
    if (IHudGame::Get().HasStory() && IHudGame::Get().PlayQuestElsewhere(quest)) {
        GameUIController::Get().SwitchToEmpty(); // nothing leads away before it has begun there
        return EResult::Elsewhere;
    }
    return player.PayAndProcessQuest(quest) == -1 ? EResult::Refused : EResult::Paid;
}

bool QuestStart::TryComplete(const QuestLibItem& quest) {
    const bool hasStory = IHudGame::Get().HasStory();
    if (hasStory && quest.GetQuestType(true) != EQuestType::Empty) return false;
    // Without a story every quest ends here, whatever its type, and is entered as completed below.
    // With one, only the type Empty gets this far.
    Player::Get().ExecuteLastQuestProcess();
    if (!hasStory) Quests().AddCompletedQuest(quest);
    return true;
}

} // namespace Quillmont::Game
