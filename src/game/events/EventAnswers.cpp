/*
 * Answers what the event rules, the home and the levels ask about events, through interfaces that
 * Give installs and TakeBack clears. The classes here look up the player and the event at each
 * call and keep no pointer to them, so they can be installed before the player is set up. Most
 * event lookups go through Shown, which yields null for an event that can't be seen. The home's
 * news are shown one at a time: each path either calls onDone at once or hands it to the window,
 * overlay or dialogue that it opens.
 */
#include "game/events/EventAnswers.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "engine/mechs/flow/EventTokenMech.h"
#include "game/events/CollectionHud.h"
#include "game/events/DecorEventPanels.h"
#include "game/events/EventsLog.h"
#include "game/events/GachaHud.h"
#include "game/events/MysteryCaseRewardOverlay.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/player/Player.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/LevelController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/CollectionEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/events/MegaBoostEventController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/library/DialogLibrary.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"
#include "ui/framework/overlays/CutsceneHider.h"

namespace Quillmont::Game {
namespace {

using Done = Base::Action<>;

/// Null before the player is set up.
const EventsController* Events() { return Player::TryGet() ? Player::Get().Events : nullptr; }

/// The event, if it can be seen now.
template<class Event>
Event* Shown(Event& (EventsController::*event)() const) {
    // The argument is a getter of EventsController, from which the event's type is deduced. It
    // gives a changeable reference, so callers can also alter the event they get.
    const EventsController* events = Events();
    return events && (events->*event)().IsReadyToShow() ? &(events->*event)() : nullptr;
}

// --- What the rules ask

class EventsGame final : public IEventsGame {
    void OpenWindow(EventType type, bool manual, Done onDone) const override {
        switch (type) {
        case EventType::MysteryCase:
            OpenMysteryCaseWindow(EMysteryCaseState::StartWindow, std::move(onDone), true);
            break;
        case EventType::Collection:
            OpenCollectionWindow(std::move(onDone), true);
            break;
        case EventType::StickerAlbum:
            OpenStickerAlbumWindow(std::move(onDone), true);
            break;
        case EventType::BattlePassDecor:
            OpenBattlePassDecorWindow(std::move(onDone), true);
            break;
        case EventType::MegaBoost:
            OpenMegaBoostWindow(manual, std::move(onDone), true);
            break;
        case EventType::Gacha:
            OpenGachaEventWindow(std::move(onDone), true);
            break;
        }
    }
    void GiveMysteryCaseReward(const Drops& drops, int grandPrize, Done onDone) const override {
        drops.ApplyRealDrops(true); // it may have to wait for its turn to be seen
        MysteryCaseRewardOverlay::Show(drops, grandPrize, std::move(onDone));
    }
    // Needs both a connection and an ad that is available for this place right now. The question
    // for the mega boost below is a wider one: whether ads can be shown there at all.
    bool CanWatchAdForSticker() const override {
        return Core::InternetChecker::IsConnectionAvailable() &&
               Player::Get().Ads->CanShowAdsNow(EAdsPlace::StickerAlbumWindow).IsAvailable();
    }
    bool CanEverWatchAdForMegaBoost() const override { return Player::Get().Ads->CanShowAdsEver(EAdsPlace::MegaBoost); }
    void ShowHowToEarnTokens() const override { BattlePassDecorEventInfoOverlay::Open(); }
    int TokensOfLevel() const override {
        auto* level = M3::Match3Screen::TryGet();
        // The round is asked only once the level is loaded. No level, an unfinished load and a
        // level without this mech all count as 0 tokens.
        const auto* tokens = level && level->IsLoaded() ? level->Round().FindMech<Match3::EventTokenMech>() : nullptr;
        return tokens ? tokens->CollectedTokensCount() : 0;
    }
};

// --- What the home asks

class HomeEvents final : public IHomeEvents {
    IHomeEvent* Event(EventType type) const override { return Events() ? Events()->GetEventController(type) : nullptr; }
    void ShowNews(EHomeNews news, Done onDone) const override {
        switch (news) {
        case EHomeNews::MysteryCaseRewards:
            return ShowMysteryCaseRewards(std::move(onDone));
        case EHomeNews::FreeSticker:
            return GiveFreeSticker(std::move(onDone));
        case EHomeNews::BattlePassDecorDialogue:
            return ShowDecorDialogue(std::move(onDone));
        case EHomeNews::DailyBonus:
            // Leaves the switch instead of returning, so that onDone below is still called and the
            // caller isn't kept waiting.
            if (!Player::TryGet() || !Player::Get().DailyBonus->CanShowWinOnStart()) break;
            OpenDailyBonusWindow("auto", std::move(onDone), true);
            return;
        case EHomeNews::CollectionGrew:
            return ShowCollected(std::move(onDone));
        case EHomeNews::GachaHasEnded:
            return RemindOfGacha(std::move(onDone));
        }
        onDone();
    }

    static void ShowCollected(Done onDone) {
        auto* event = Shown(&EventsController::CollectionEvent);
        if (!event || event->OldCollected == event->Collected()) return onDone();
        if (event->GetPendingRewards(false).empty()) { // all jars were full before
            // The result is dropped: this call with true is made for its effect on the event,
            // while the one above with false only feeds the check.
            event->GetPendingRewards(true);
            return onDone();
        }
        GameUIController::Get().ShowOverlay<CollectionOverlay>(std::move(onDone));
    }
    /// Once, after a level, when there is enough for a draw and little time.
    static void RemindOfGacha(Done onDone) {
        const auto* event = Shown(&EventsController::GachaEvent);
        if (!event || !event->NeedShowTimeEndWindow()) return onDone();
        OpenGachaTimeEndWindow(std::move(onDone), true);
    }
    static void ShowMysteryCaseRewards(Done onDone) {
        // The connection is checked before the rewards are taken, so that without one they stay
        // unclaimed for another time.
        if (!Events() || !Core::InternetChecker::IsConnectionAvailable()) return onDone();
        const Drops drops = Events()->MysteryCaseEvent().TakeUnclaimedRewards();
        if (drops.IsEmpty()) return onDone();
        Core::Debug::Log("GameUIController:: TryShowMysteryCaseUnclaimedRewards");
        MysteryCaseRewardOverlay::Show(drops, 0, std::move(onDone));
    }
    static void GiveFreeSticker(Done onDone) {
        auto* album = Shown(&EventsController::StickerAlbumEvent);
        // TryGiveSticker comes last in the test because it is the step that gives; it isn't
        // reached without a visible album. DropSticker is read only after it has succeeded.
        if (!album || !album->TryGiveSticker(StickerType::Free)) return onDone();
        GameUIController::Get().ShowStickerOverlay(UIDrop::Data::CreateStickerData(album->DropSticker()),
                                                   std::move(onDone));
    }
    /// Somebody tells of the event, once. Then one may look at it.
    static void ShowDecorDialogue(Done onDone) {
        auto* event = Shown(&EventsController::BattlePassDecorEvent);
        auto* dialogues = GameDialogueManager::TryGet();
        const DialogLibItem* dialogue =
            event && !event->DialogShowed() ? DialogLibrary::Get().GetItem(event->DialogId()) : nullptr;
        // Also ends here when the dialogue was told before, since the item is then not even looked
        // up.
        if (!dialogue || !dialogues) return onDone();
        // Runs when the dialogue is over, perhaps much later. It therefore captures only onDone
        // and looks up the caption and the events again, as the player may be gone by then.
        const auto onTold = [onDone] {
            if (auto* caption = Ui::HiderController::TryGet()) caption->Hide(); // of a dialogue that was skipped
            if (!Events()) return onDone();
            // Marked only now, so a dialogue that never came to its end can be told again. The
            // mark is set before the chain goes on to the event, and onDone passes to that chain.
            Events()->BattlePassDecorEvent().SetDialogShowed(true);
            GameUIController::Get().Chain().TryShowEvent(EHomeEvent::BattlePassDecor, false, onDone);
        };
        dialogues->ShowDialogue(dialogue, true, onTold, true);
    }
};

// --- What levels and the windows around them ask

class MegaBoostEvent final : public IMegaBoostEvent {
    // Has no null check: an object of this class may be used only while the player and his events
    // exist. LevelEvents::MegaBoost tests this before it hands one out.
    static MegaBoostEventController& Event() { return Player::Get().Events->MegaBoostEvent(); }
    bool IsReadyToShow() const override { return Event().IsReadyToShow(); }
    int GetLeftTime() const override { return Event().GetLeftTime(); }
    void OpenWindow() override {
        Event().ShowEventWindow(true, [] {});
    }
    std::string Title() const override { return Event().LibItem()->title; }
    std::string StartDescription() const override { return Event().LibItem()->startDescription; }
    Scores GetScores() const override {
        return {Event().ScoreToLaunch(), Event().BeeScoreMatch(), Event().BeeScoreSpinner()};
    }
    bool Free() const override { return Event().Free(); }
    bool ActiveForHard() const override { return Event().ActiveForHard(); }
    const MarketLibItem* BuyAttemptMarketItem() const override { return Event().BuyAttemptMarketItem(); }
    void OnAttempBuy() override { Event().OnAttempBuy(); }
    void OnMegaBoostActivated() override { Event().OnMegaBoostActivated(); }
};

class LevelEvents final : public ILevelEvents {
    // An empty answer means that the event can't be seen, which differs from an event with both
    // multipliers off.
    std::optional<TokenMultipliers> GetTokenMultipliers() const override {
        const auto* event = Shown(&EventsController::BattlePassDecorEvent);
        if (!event) return {};
        return TokenMultipliers{event->Isx2Multiplier(), event->Isx3Multiplier(), event->x2MultiplierTimeLeft(),
                                event->x3MultiplierTimeLeft()};
    }
    std::vector<UIDrop::Data> MultipliedExtras(int multiplier) const override {
        std::vector<UIDrop::Data> extras;
        if (const auto* event = Shown(&EventsController::CollectionEvent)) {
            const Player& player = Player::Get();
            // During a level the number comes from its statistics. Outside one there is nothing to
            // count, so a single find is assumed and the multiplier itself is the number: 2 gives
            // 2.
            const int found = player.Levels->IsPlayingLevel()
                                  ? event->GetCollectedNumber(player.Levels->StatisticsWithoutMagicTime(), multiplier)
                                  : multiplier;
            // A level in which nothing was found adds no entry, rather than one with a zero.
            if (found > 0)
                extras.push_back(UIDrop::Data::CreateCollectionData(found, CollectiblePicture(event->Target())));
        }
        return extras;
    }
    /// The player keeps them also when the connection is lost before the level is won.
    int CollectedTokens(int multiplier) const override {
        const EventsController* events = Events();
        // Asks the controller directly and not through Shown, whose test could turn the tokens
        // down.
        return events ? events->BattlePassDecorEvent().GetCollectedTokensCount(multiplier) : 0;
    }
    // Null means no mega boost for this level. Otherwise the pointer leads to a member of this
    // object, so the caller doesn't own it and must not keep it longer than the object lives. The
    // check is the one that does without a connection, unlike IsReadyToShow in Shown.
    IMegaBoostEvent* MegaBoost() const override {
        const EventsController* events = Events();
        return events && events->MegaBoostEvent().IsReadyToShowNoConnection() ? &_megaBoost : nullptr;
    }
    bool GivesGachaCurrency() const override {
        const auto* event = Shown(&EventsController::GachaEvent);
        return event && event->CanGetCurrenccy();
    }
    // Does nothing when the event can't be seen. Otherwise it puts a new panel under `place` and
    // loads the gain before the animation, which goes into the caller's own sequence after
    // `delay`.
    void ShowGachaProgress(Platform::Transform& place, int gained, Platform::Sequence& sequence,
                           float delay) const override {
        const auto* event = Shown(&EventsController::GachaEvent);
        if (!event) return;
        auto& panel =
            event->UIFactory()->Get<Platform::Template>("GachaLevelWinPanel")->Instantiate<GachaLevelWinPanel>(&place);
        panel.Load(gained);
        panel.AnimateProgress(sequence, delay);
    }
    Picture StickerFor(const LevelLibItem& level) const override {
        const auto* album = Shown(&EventsController::StickerAlbumEvent);
        // Tells CanGiveSticker whether the level is still ahead or being played. The player must
        // be set up here, as this is read before the album is tested.
        const bool isBefore = !Player::Get().Levels->IsPlayingLevel();
        // DropSticker is asked only when a regular sticker can be given for this level; in the
        // other cases the picture is null.
        return album && album->CanGiveSticker(StickerType::Regular, &level, isBefore) ? album->DropSticker() : nullptr;
    }

    // Mutable because MegaBoost is const and yet returns a pointer through which the event can be
    // changed. It holds no data of its own.
    mutable MegaBoostEvent _megaBoost;
};

} // namespace

// Must run before anything asks through these interfaces. An interface added here needs its
// counterpart in TakeBack, or its object would stay installed.
void EventAnswers::Give() {
    IEventsGame::Set(std::make_shared<EventsGame>());
    IEventsLog::Set(std::make_shared<EventsLog>());
    IHomeEvents::Set(std::make_shared<HomeEvents>());
    ILevelEvents::Set(std::make_shared<LevelEvents>());
}

// Afterwards all four are null, so whoever may still ask has to be finished first or must check
// for that.
void EventAnswers::TakeBack() {
    IEventsGame::Set(nullptr);
    IEventsLog::Set(nullptr);
    IHomeEvents::Set(nullptr);
    ILevelEvents::Set(nullptr);
}

} // namespace Quillmont::Game
