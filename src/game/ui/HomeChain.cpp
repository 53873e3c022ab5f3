/*
 * Builds the series of presents, windows, offers and passes that a player meets on coming home, as
 * a serial process that the window manager runs. Create chooses the full or the short series, and
 * each named step goes through Add, which notes for the log whether it showed something. A step
 * gets a callback and has to call it even when it has nothing to show, or the chain stops there.
 * Steps share hasShownWindow, which keeps the random reminder from following another window, and
 * the flags that forbid offers or passes. Waiting presents are handed out in rounds that call
 * themselves until none is left.
 */
#include "game/ui/HomeChain.h"
#include "base/Random.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "core/util/InternetChecker.h"
#include "game/player/IServerPresents.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/PassWindows.h"
#include "game/shell/windows/RatingWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/level/ILevelPasses.h"
#include "platform/files/Preferences.h"
#include "platform/scene/EnumNames.h"
#include "ui/framework/overlays/CutsceneHider.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::InternetChecker;
using Platform::NameOf;

namespace {

/// Presents that were handed out: the server may not have heard of it, and hand them out again.
class TakenRewards {
public:
    static bool Contains(int id) {
        const std::vector<int> ids = All();
        return std::ranges::find(ids, id) != ids.end();
    }
    static void Add(int id) {
        // The list is kept short by dropping the oldest: when the 201st id is added, the first one
        // goes. An id that has gone counts as not taken again.
        constexpr std::size_t MOST = 200;
        std::vector<int> ids = All();
        ids.push_back(id);
        if (ids.size() > MOST) ids.erase(ids.begin());
        std::string text;
        // The ids 7 and 12 are stored as "7 12 ", which All splits at the spaces again.
        for (const int taken : ids) text += std::to_string(taken) + " ";
        Platform::Preferences::SetText(KEY, text);
    }

private:
    static constexpr const char* KEY = "takenAdminRewards";
    static std::vector<int> All() {
        std::vector<int> ids;
        // A word that isn't a number, such as an empty one after the last space, is left out.
        for (const std::string& word : Base::Split(Platform::Preferences::GetText(KEY, ""), ' '))
            if (const auto id = Base::ParseInt(word)) ids.push_back(static_cast<int>(*id));
        return ids;
    }
};

void ShowReward(const Drops& drops, Reward::DropManagement management, bool withPresent, bool setNpcSkins,
                Base::Action<> onDone) {
    // No overlay comes for nothing, yet the chain has to go on.
    if (drops.IsEmpty()) return onDone();
    Reward reward{.drops = drops, .onDone = std::move(onDone), .dropManagement = management};
    reward.showPresent = withPresent;
    reward.setNpcSkins = setNpcSkins;
    GameUIController::Get().ShowReward(std::move(reward));
    if (auto* curtain = withPresent ? Ui::HiderController::TryGet() : nullptr) curtain->Hide();
}

/// Kinds that have no place of their own in the order come last, so that a new one opens by itself, too.
std::vector<BankType> OffersWithoutPlace(const std::vector<BankType>& named) {
    // Keeps the order of SupportedTypes. The result is a new list, so the caller may go on adding
    // to the one it passed in.
    std::vector<BankType> others;
    std::ranges::copy_if(SpecialOffersController::SupportedTypes(), std::back_inserter(others),
                         [&](BankType type) { return std::ranges::find(named, type) == named.end(); });
    return others;
}

} // namespace

std::shared_ptr<Core::SerialProcess> HomeChain::Create(bool isReturn) {
    auto chain = std::make_shared<Core::SerialProcess>();
    // The report covers the latest chain only. An older chain may still run, since its steps hold
    // their entries themselves.
    _steps.clear();
    // The short series has just the two passes and the decor event. It leaves hasShownWindow as it
    // was, while the full series starts with it cleared.
    if (isReturn) {
        AddPass(*chain, true);
        AddPass(*chain, false);
        AddEvent(*chain, EHomeEvent::BattlePassDecor);
    } else {
        hasShownWindow = false;
        AddSteps(*chain);
    }
    // Added last, so that the report is written when the steps before it have answered.
    if (Core::Debug::IsDebugBuild())
        chain->AddSyncAction(Bind(this, [this] { Core::Debug::Log("Coming home:\n" + Report()); }));
    return chain;
}

/// What does not answer at once shows something.
void HomeChain::Add(Core::SerialProcess& chain, std::string name, Show show) {
    const auto step = std::make_shared<Step>(std::move(name));
    _steps.push_back(step);
    chain.AddAsyncAction([step, show = std::move(show)](const Done& done) {
        // Shared, because the answer may come long after this function has returned. If show
        // answers before it returns, the flag is true and the step counts as silent; if a window
        // is still open, it is false and the step counts as shown.
        const auto hasAnswered = std::make_shared<bool>(false);
        show([hasAnswered, done] {
            *hasAnswered = true;
            done();
        });
        step->hasShown = !*hasAnswered;
    });
}

std::string HomeChain::Report() const {
    std::string text;
    for (const auto& step : _steps) text += Base::Format("{0}: {1}\n", step->name, step->hasShown ? "shown" : "-");
    return text;
}

/// Their order is what players are used to.
void HomeChain::AddSteps(Core::SerialProcess& chain) {
    const auto step = [&](const char* name, void (HomeChain::*show)(Done)) { Add(chain, name, Bind(this, show)); };
    // Each call of offers below adds its types here, so at the end the list holds all that have a
    // place.
    std::vector<BankType> named;
    const auto offers = [&](const std::vector<BankType>& types) {
        named.insert(named.end(), types.begin(), types.end());
        for (const BankType type : types)
            Add(chain, std::string(NameOf(type)),
                Bind(this, [this, type](Done done) { TryShowOffer(type, false, std::move(done)); }));
    };
    const auto event = [&](EHomeEvent which) { AddEvent(chain, which); };
    const auto news = [&](EHomeNews what) {
        Add(chain, std::string(NameOf(what)),
            [what](Done done) { IHomeEvents::Get().ShowNews(what, std::move(done)); });
    };
    using enum BankType;

    step("RunnerRewards", &HomeChain::ShowRunnerRewards);
    step("BoostsOfLevel", &HomeChain::ShowBoostsOfLevel);
    step("PendingPassDrops", &HomeChain::ShowPendingPassDrops);
    step("AdminRewards", &HomeChain::ShowAdminRewards);
    step("Rating", &HomeChain::AskForRating);
    offers({CoinsForBeginners, NpcSkinConversion, MoneyBox, AFK});
    // Of the steps before this one, only the rating question and the four offers set
    // hasShownWindow. A present doesn't keep the reminder away.
    step("OfferReminder", &HomeChain::RemindOfOffer);
    news(EHomeNews::CollectionGrew);
    news(EHomeNews::MysteryCaseRewards);
    event(EHomeEvent::MysteryCase);
    event(EHomeEvent::Collection);
    news(EHomeNews::FreeSticker);
    event(EHomeEvent::StickerAlbum);
    Add(chain, "BattlePassTickets", [](Done done) { ILevelPasses::Get().ShowEarnedTickets(std::move(done)); });
    AddPass(chain, true);
    AddPass(chain, false);
    offers({DoubleBPOffer, DecorSkinConversion, DoubleSpecialOffer, ShorBPOffer});
    // One frame passes here before the next offers. It is added without a name and so doesn't
    // appear in the report.
    chain.AddAsyncAction([](Done done) { Core::Juggler::InvokeAfterWaitFrame(std::move(done), 1); });
    offers({RegularBPOffer, ShortBPExtension, RegularBPExtension, BoostsOffer, ShorSaleBPOffer, RegularSaleBPOffer,
            TripleSpecialOffer, Cascade, PiggyBank});
    news(EHomeNews::BattlePassDecorDialogue);
    event(EHomeEvent::BattlePassDecor);
    news(EHomeNews::DailyBonus);
    event(EHomeEvent::MegaBoost);
    event(EHomeEvent::Gacha);
    news(EHomeNews::GachaHasEnded);
    // Has to stay the last call of offers: a type named after it would be in the chain twice.
    offers(OffersWithoutPlace(named));
}

void HomeChain::AddEvent(Core::SerialProcess& chain, EHomeEvent event) {
    Add(chain, std::string(NameOf(event)) + "Event",
        Bind(this, [this, event](Done done) { TryShowEvent(event, false, std::move(done)); }));
}

void HomeChain::AddPass(Core::SerialProcess& chain, bool isShort) {
    Add(chain, isShort ? "ShortPass" : "RegularPass",
        Bind(this, [this, isShort](Done done) { TryShowPass(isShort, std::move(done)); }));
}

// --- Offers, events, passes

void HomeChain::TryShowOffer(BankType type, bool manual, Done onDone) {
    constexpr std::int64_t PAUSE = 6 * 60 * 60; // between two times by itself
    IHomeOffer* offer = IHomeOffers::Get().Offer(type);
    // The flag holds back only what comes by itself; a tap on the offer still opens it.
    if (!manual && forbidsOffers) return onDone();
    // Without a connection nothing opens. A player who has tapped is told why, and onDone doesn't
    // wait for that alert to close.
    if (!InternetChecker::IsConnectionAvailable()) {
        if (manual) OpenInternetAlertWindow(nullptr, true);
        return onDone();
    }
    const auto isDue = [&] {
        if (manual) return offer->IsReadyToShow();
        // With a last showing at 100000, the offer has rested from 121600 on. Offers that don't
        // ask for this check count as rested, and manual opening skips it.
        const bool hasRested =
            !offer->NeedCheckLastShowTime() || IGameClock::Get().Now() - offer->LastWindowShowTime() >= PAUSE;
        return hasRested && offer->WantsToShowSpecialWindow(false);
    };
    // The order matters, as isDue uses the offer without asking whether there is one.
    if (!offer || !isDue()) return onDone();
    // Chosen before OnWindowShown hears of this opening and before _toRemind is cleared, as it
    // tells how things stood until now. The first match wins, so an offer never shown before is
    // logged as "first" even when the reminder picked it.
    offer->placeForLogging = manual                             ? "manual"
                             : offer->LastWindowShowTime() == 0 ? "first"
                             : !offer->WasShownInSession()      ? "start"
                             : _toRemind == type                ? "auto"
                                                                : "";
    // A type counts as reminded only once its window really opens, not when it was merely picked.
    if (_toRemind == type) {
        _toRemind = BankType::None;
        _reminded.push_back(type);
    }
    offer->OnWindowShown();
    hasShownWindow |= !manual;
    offer->OpenWindow(manual, std::move(onDone));
}

void HomeChain::TryShowEvent(EHomeEvent which, bool manual, Done onDone) {
    if (!manual && forbidsOffers) return onDone();
    if (!InternetChecker::IsConnectionAvailable()) {
        if (manual) OpenInternetAlertWindow(nullptr, true);
        return onDone();
    }
    IHomeEvent* event = IHomeEvents::Get().Event(which);
    if (!event || !event->IsReadyToShow()) return onDone();
    // By itself an event opens if it was never seen, or once per session where the settings ask
    // for offers at the start. There is no pause in hours as for offers.
    const bool isNews =
        !event->WasEverShown() || (ControlLibrary::Client()->showOffersOnStart && !event->WasShownInSession());
    if (!manual && !isNews) return onDone();
    event->OnWindowShown();
    hasShownWindow = true;
    event->OpenWindow(manual, std::move(onDone));
}

void HomeChain::TryShowPass(bool isShort, Done onDone) {
    IHomePass* pass = IHomePasses::Get().Pass(isShort);
    if (forbidsPasses || !InternetChecker::IsConnectionAvailable() || !pass || !pass->IsReadyToShow()) return onDone();
    const bool isStart = !pass->WasShownInSession() && ControlLibrary::Client()->showOffersOnStart;
    // The first reason that fits is taken, so a pass that was never seen gives SessionStart even
    // if it has a new level, too. With neither reason the window stays closed. The reason is set
    // before the window opens.
    if (pass->ReturnsFromPreview() || !pass->WasEverShown() || isStart)
        pass->SetReason(IHomePass::EReason::SessionStart);
    else if (pass->HasNewLevel()) pass->SetReason(IHomePass::EReason::NewLevel);
    else return onDone();
    pass->OnWindowShown();
    hasShownWindow = true;
    pass->OpenWindow(false, std::move(onDone));
}

void HomeChain::OnOfferAppeared(BankType type) {
    auto* windows = GameWindowManager::TryGet();
    // An offer that appears while a window is open is not queued here; the home chain can still
    // show it later. The chain of one step passes manual as false, so the flag and the pause hold
    // for it as well.
    if (!windows || windows->HasOpenedWindows() || !InternetChecker::IsConnectionAvailable()) return;
    auto chain = std::make_shared<Core::SerialProcess>();
    chain->AddAsyncAction(Bind(this, [this, type](Done done) { TryShowOffer(type, false, std::move(done)); }));
    windows->BeginWindowChainProcess(std::move(chain));
}

bool HomeChain::IsTimeToRemind() const {
    using enum ControlClient::EStateTransitionType;
    // The two level cases also need the player to come straight from a level, so coming home from
    // another screen reminds only with AfterAnything.
    const bool isWon = !Player::Get().FailedLastLevelInSession();
    switch (ControlLibrary::Client()->randomSpecialOfferReminder.stateTransitionType) {
    case AfterAnything:
        return true;
    case AfterWin:
        return IHudGame::Get().ComesFromLevel() && isWon;
    case AfterLose:
        return IHudGame::Get().ComesFromLevel() && !isWon;
    case AfterEvents:
        return false;
    }
    // Each known case returns above, so this is reached only with a value that has none.
    Core::Debug::LogError("Unexpected State Transition");
    return false;
}

std::vector<BankType> HomeChain::OffersToRemind() const {
    std::vector<BankType> offers = IHomeOffers::Get().ActiveOffers();
    // Leaves offers that still exist, want to be shown as a reminder and haven't had their turn in
    // this round.
    std::erase_if(offers, [this](BankType type) {
        const IHomeOffer* offer = IHomeOffers::Get().Offer(type);
        return std::ranges::find(_reminded, type) != _reminded.end() || !offer ||
               !offer->WantsToShowSpecialWindow(true);
    });
    return offers;
}

/// Goes through all active offers in any order, so many times while the game runs.
void HomeChain::RemindOfOffer(Done onDone) {
    const auto& settings = ControlLibrary::Client()->randomSpecialOfferReminder;
    // A homecoming that already had a window, or is of the wrong kind, isn't counted as a
    // transition.
    if (hasShownWindow || !IsTimeToRemind()) return onDone();
    // With howOftenToShow at 2, two homecomings only raise the counter from 0 to 2, and the third
    // gets past this line and sets it back to 0.
    if (_transitions != settings.howOftenToShow) return ++_transitions, onDone();
    _transitions = 0;
    if (_reminderRounds >= settings.showCountInSession || IHomeOffers::Get().ActiveOffers().empty()) return onDone();
    std::vector<BankType> offers = OffersToRemind();
    // An empty list ends a round, and the counter rises only then. With showCountInSession at 2,
    // the first empty list makes it 1 and all offers may come again; the second makes it 2, and
    // from then on the check above ends the reminders.
    if (offers.empty() && ++_reminderRounds < settings.showCountInSession) {
        _reminded.clear();
        offers = OffersToRemind();
    }
    if (offers.empty()) return onDone();
    static Base::Random random;
    _toRemind = offers[static_cast<std::size_t>(random.Range(0, static_cast<int>(offers.size())))];
    TryShowOffer(_toRemind, false, std::move(onDone));
}

/// Nothing else opens on top of that question.
void HomeChain::AskForRating(Done onDone) {
    const auto hasAnswered = std::make_shared<bool>(false);
    OpenRateUsWindowByType([hasAnswered, onDone = std::move(onDone)] {
        *hasAnswered = true;
        onDone();
    });
    // As in Add, no answer yet means that the question is open. A quick answer leaves an earlier
    // true as it is.
    hasShownWindow |= !*hasAnswered;
}

// --- Presents that wait

void HomeChain::ShowRunnerRewards(Done onDone) {
    if (!runnerDrops) return onDone();
    // The drops are taken out before they are shown, so a second call finds nothing and doesn't
    // show them again.
    ShowReward(*std::exchange(runnerDrops, std::nullopt), Reward::DropManagement::Fake, false, true, std::move(onDone));
}

void HomeChain::ShowBoostsOfLevel(Done onDone) {
    const LevelController& levels = *Player::Get().Levels;
    const auto& all = LevelLibrary::Get().LevelsByOrder();
    // With a current order of 5 this is index 4, the level before it. An order of 0 wraps to a
    // huge index, which the size check below turns away.
    const std::size_t won = levels.CurrentLevelOrder() - 1;
    if (!IHudGame::Get().ComesFromLevel() || levels.IsLastLevelFailed() || won >= all.size() || !all[won])
        return onDone();
    const Drops boosts(all[won]->Drops().boosts);
    if (boosts.IsEmpty()) return onDone();
    // They were shown when the level was won, so this one asks for no tap.
    GameUIController::Get().ShowReward(
        {.drops = boosts, .onDone = std::move(onDone), .dropManagement = Reward::DropManagement::Fake, .stays = 1});
}

void HomeChain::ShowPendingPassDrops(Done onDone) {
    if (!InternetChecker::IsConnectionAvailable() || !IHomePasses::Get().HasPendingPassDrops()) return onDone();
    // The HUD stays empty until the last round is over. The way back uses NotEnter, since Enter
    // would begin a new home chain inside this one.
    GameUIController::Get().SwitchToEmpty();
    const auto onTaken = [this, onDone = std::move(onDone)] {
        HandOutPassDrops([onDone] {
            GameUIController::Get().SwitchToMain(GameUIController::ScreenEnterType::NotEnter);
            onDone();
        });
    };
    OpenPendingBattlePassDropsWindow(Bind(this, onTaken), true);
}

void HomeChain::HandOutPassDrops(Done onDone) {
    constexpr int AT_ONCE = 9;
    constexpr float PAUSE = 0.2f;
    Drops some;
    // Up to nine pending drops are added up into one reward. Twenty would make rewards of 9, 9 and
    // 2, and the call after those finds nothing and ends the series.
    for (const Drops& drops : IHomePasses::Get().TakePendingPassDrops(AT_ONCE))
        for (const DropItem& item : drops.GetAllDropItems()) some.AddUpDropPart(item);
    if (some.IsEmpty()) return onDone();
    // Shown with All, so the reward itself gives the drops; the next round starts 0.2 seconds
    // after its end.
    const auto goOn = [this, onDone = std::move(onDone)] { HandOutPassDrops(onDone); };
    ShowReward(some, Reward::DropManagement::All, true, false, Bind(this, [this, goOn = Bind(this, goOn)] {
                   Ui::DOVirtualDbg::DelayedCall("HomeChain::HandOutPassDrops", PAUSE, goOn);
               }));
}

void HomeChain::ShowAdminRewards(Done onDone) {
    Core::Debug::Log("GameUIController:: TryShowAdminReward");
    std::vector<AdminReward> rewards = IServerPresents::Get().AdminRewards();
    // The list from the server may still hold presents that were taken, so they are sorted out
    // before asking whether any is left.
    std::erase_if(rewards, [](const AdminReward& reward) { return TakenRewards::Contains(reward.id); });
    if (!InternetChecker::IsConnectionAvailable() || rewards.empty()) return onDone();
    const AdminReward& reward = rewards.front();
    // The present is copied into the callback, because the list it comes from is gone when the
    // window answers.
    const auto onTaken = [this, reward, onDone = std::move(onDone)] {
        // Asked again, so that a second answer for the same present gives nothing twice.
        if (TakenRewards::Contains(reward.id)) return onDone();
        // What the player already owns is taken out. If nothing remains, the present still counts
        // as taken, and ShowReward goes straight on to the next.
        const Drops present = reward.drop.WithoutOwned();
        present.ApplyRealDrops(true);
        // Noted and saved before the server hears of it. If that message is lost, the list keeps
        // the present from being given again, and it also lets the next round move on to another
        // one.
        TakenRewards::Add(reward.id);
        Player::Get().ForcedSave(); // writes both as one
        IServerPresents::Get().TellAdminRewardTaken(reward.id);
        ShowReward(present, Reward::DropManagement::Fake, true, true,
                   Bind(this, [this, onDone] { ShowAdminRewards(onDone); }));
    };
    OpenAdminRewardWindow(reward.title, reward.text, Bind(this, onTaken), true);
}

} // namespace Quillmont::Game
