/*
 * Decides for each place whether this player may see an ad now, starts the show and keeps counts
 * and times in the save. ReloadData has to hand over the save before Init, which completes its
 * entries, plans the daily reset and starts the network once. Questions about a place combine the
 * targeting rule with the saved entry and the state of AdsController. ShowAd books a show before
 * its outcome is known, and OnShowResult takes the booking back if the ad failed or was skipped.
 * Update resets the counts when the day changes.
 */
#include "game/services/ads/GameAdsController.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/AdvTargetingLibrary.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/services/support/GameFeedback.h"
#include "game/shell/windows/LevelWindows.h"
#include "platform/loop/Loop.h"
#include "platform/scene/EnumNames.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

constexpr int SECONDS_PER_DAY = Core::TimeUtil::SECONDS_PER_DAY;

int Now() { return static_cast<int>(IGameClock::Get().Now()); }

/// Those that have a name, in their order.
template<class Work>
void ForEachPlace(Work work) {
    // Numbers in the gaps, such as 7 and 8, are passed over. LAST_ADS_PLACE has to grow with the
    // enum: a place beyond it gets no entry from FillPlaces, and its shows would go uncounted.
    for (int number = 0; number <= LAST_ADS_PLACE; ++number)
        if (const auto place = static_cast<EAdsPlace>(number); !Platform::NameOf(place).empty()) work(place);
}

} // namespace

// Points into the player's save and does not own it. Most methods follow the pointer without a
// check, so this comes first, and again whenever the save object is replaced.
void GameAdsController::ReloadData(Save::PlayerData& data) { _adsData = &data.adsData; }

// Drops listeners only; the network and the update handler go on until Stop.
void GameAdsController::Clear() {
    OnClosedAlertWindow.Clear();
    OnShowCountsReset.Clear();
    OnAdResult.Clear();
    OnAdPaid.Clear();
}

void GameAdsController::Dispose() {
    Stop();
    Clear();
}

void GameAdsController::Stop() {
    // Lets Dispose and the destructor both call this: the second call finds the flag down and does
    // nothing.
    if (!std::exchange(_isStarted, false)) return;
    Core::Juggler::RemoveUpdateHandler(*this);
    _adsController.Dispose();
}

void GameAdsController::Init() {
    if (!AdsEnabled()) return;
    FillPlaces(); // also of a save that has come from elsewhere since
    // Compares the saved day with today, so it must run before the next line overwrites that day.
    ResetOnNewDay();
    _adsData->lastDayTimestamp = Now();
    // A repeated Init refreshes the save data above but neither starts the network nor registers
    // for updates twice.
    if (std::exchange(_isStarted, true)) return;
    StartNetwork();
    // By now ResetOnNewDay has set `_nextReset`. With its initial 0, the first Update would wipe
    // today's counts.
    Core::Juggler::AddUpdateHandler(*this);
}

void GameAdsController::FillPlaces() {
    ForEachPlace([this](EAdsPlace place) {
        // Existing entries keep their counts. Adding may move the others in memory, so a pointer
        // from Find must not be kept across this.
        if (!Find(place)) _adsData->ads.push_back({place, 0, 0});
    });
}

void GameAdsController::ResetOnNewDay() {
    const auto dayOf = [](int stamp) {
        const Core::DateTime time = Core::TimeUtil::TimestampToDateTime(stamp);
        return Core::DateTime{time.year, time.month, time.day};
    };
    // Only a saved day before today resets. The same day, or a later one after the clock was set
    // back, keeps the counts and just plans the next reset.
    if (dayOf(_adsData->lastDayTimestamp) < dayOf(Now())) ResetAllShowCounts();
    else DelayedResetShowCountCall();
}

void GameAdsController::StartNetwork() {
    Player* player = Player::TryGet();
    const ControlClient* client = ControlLibrary::Client();
    // Without a player or client data the choice falls on AdMob.
    const bool isSecond = player && client && player->CheckTargeting(client->ads.secondaryMediatorTargeting);
    CurrentMediator = isSecond ? EAdMediator::YandexMobile : EAdMediator::AdMob;
    // The settings and the consent below are in place before InitAdsApi, which starts the network.
    AdsController::GameData = GameAdDataFactory::GetGameData(CurrentMediator);
    if (const auto privacy = GameAdDataFactory::GetPrivacyOptions(CurrentMediator))
        privacy->SetUserConsent(_isUserConsentObtained);
    const std::string userId = player && player->Settings ? GameFeedback::PlayerNumber() : "";
    const AdService service{CurrentMediator,    &_mediatorFactory, &_adFactory,
                            &_coroutineHandler, &_networkChecker,  &_logHandler};
    _adsController.InitAdsApi(service, Core::ConfigurationData::Instance().Ads().SdkKey(), userId);
}

bool GameAdsController::AdsEnabled() {
    const ControlClient* client = ControlLibrary::Client();
    Player* player = Player::TryGet();
    return client && player && player->CheckTargeting(client->ads.enabledTargeting);
}

const AdvTargetingLibItem* GameAdsController::GetLibItem(EAdsPlace place) {
    const AdvTargetingLibItem* found = nullptr;
    for (const AdvTargetingLibItem& item : AdvTargetingLibrary::Get().EnumerateItems()) {
        // The order is compared before the costlier targeting check, and `>=` lets the earlier
        // item win a tie: of matching items with orders 1, 5, 5 the second is returned.
        if (item.type != static_cast<int>(place) || (found && found->order >= item.order)) continue;
        if (Player::Get().CheckTargeting(item.targeting)) found = &item;
    }
    return found;
}

bool GameAdsController::CanShowAdsEver(EAdsPlace place) const { return AdsEnabled() && GetLibItem(place); }

EAdType GameAdsController::GetExactAdType(EAdsPlace place, bool isLogged) const {
    const EAdType type = GetAdTypeByPlace(place);
    if (type == EAdType::None) return type;
    if (type != REWARDED_OR_INTERSTITIAL) return IsAdAvailable(place, type, isLogged) ? type : EAdType::None;
    // Rewarded is preferred. With `isLogged`, a place that can have neither logs two reasons, one
    // for each type.
    for (const EAdType one : {EAdType::Rewarded, EAdType::Interstitial})
        if (IsAdAvailable(place, one, isLogged)) return one;
    return EAdType::None;
}

bool GameAdsController::IsFaked() const {
    return SwitcherState == AdsSwitcherStateType::SkipAds || SwitcherState == AdsSwitcherStateType::AlwaysSuccess;
}

bool GameAdsController::IsAdAvailable(EAdsPlace place, EAdType type, bool isLogged) const {
    const std::string_view reason = ReasonAgainst(place, type);
    if (isLogged && !reason.empty()) Core::Debug::Log(Base::Format(reason, ToText(place), Platform::NameOf(type)));
    return reason.empty();
}

// The first obstacle found is the one reported. The texts are literals, so the returned view stays
// valid. {0} is filled with the place and {1} with the type.
std::string_view GameAdsController::ReasonAgainst(EAdsPlace place, EAdType type) const {
    if (!CanShowAdsEver(place)) return "Ads {0} not pass targeting";
    if (!_adsController.IsAdsInitialized()) return "Ads {0} type:{1} not initialized";
    // A faked show needs no loaded ad and ignores the cooldown, but the daily limit still holds. A
    // limit of 0 counts as reached, since 0 shows >= 0.
    if (IsFaked()) return IsMaxShowsReached(place) ? "Ads {0} type:{1} maxShows reached" : "";
    if (GetMaxShows(place) == 0) return "Ads {0} type:{1} maxShowsCount = 0";
    if (!IsAdLoaded(type)) return "Ads {0} type:{1} ad didn't load";
    if (IsMaxShowsReached(place)) return "Ads {0} type:{1} maximum time showed";
    if (!IsCooldownPassed(place)) return "Ads {0} type:{1} not pass cooldown";
    return {};
}

bool GameAdsController::IsAdLoaded(EAdType type) const {
    return SwitcherState != AdsSwitcherStateType::NoAds && _adsController.IsAdLoaded(type);
}

// Null for a place without an entry. The pointer is good only until the list of entries changes.
Save::AdsInfo* GameAdsController::Find(EAdsPlace place) const {
    const auto found = std::ranges::find(_adsData->ads, place, &Save::AdsInfo::place);
    return found == _adsData->ads.end() ? nullptr : &*found;
}

int GameAdsController::GetShowsCount(EAdsPlace place) const {
    const Save::AdsInfo* info = Find(place);
    return info ? info->showCount : 0;
}

int GameAdsController::GetMaxShows(EAdsPlace place) const {
    const AdvTargetingLibItem* rule = GetLibItem(place);
    return rule ? rule->maxViewCount : 0;
}

bool GameAdsController::IsCooldownPassed(EAdsPlace place) const {
    const AdvTargetingLibItem* rule = GetLibItem(place);
    const Save::AdsInfo* info = Find(place);
    // The whole cooldown must have gone by: with 60 seconds and a show at 1000, 1060 is still too
    // early and 1061 is fine. A place without a rule or an entry has nothing to wait for.
    return !rule || rule->cooldown == 0 || !info || Now() - info->showAdLastTimeStamp > rule->cooldown;
}

std::optional<Drops> GameAdsController::GetDrops(EAdsPlace place) const {
    const AdvTargetingLibItem* rule = GetLibItem(place);
    return rule ? std::optional(Drops::Known(rule->drop)) : std::nullopt;
}

void GameAdsController::ShowAd(EAdsPlace place, std::optional<Drops> drops, OnAdDone onDone, std::string logPlace) {
    // The type is settled before the show is booked. Afterwards the new count and time could
    // already rule the place out: with a limit of 1, GetExactAdType would give None.
    const Show show{place, GetExactAdType(place), std::move(drops), std::move(onDone), std::move(logPlace)};
    SetLastShowTimestamp(place);
    AddShowCount(place, 1);
    const auto onResult = Bind(this, [this, show](const ShowAdResult& result) { OnShowResult(show, result); });
    if (!IsFaked())
        return _adsController.ShowAd(ToText(place), show.type, onResult,
                                     Bind(this, [this, show](const PaidAdResult& paid) { OnPaid(show, paid); }));
    const bool isWatched = SwitcherState == AdsSwitcherStateType::AlwaysSuccess;
    const AdsController::ShowDelegate answer = onResult;
    // Posted instead of called, so the caller does not hear the outcome from within its own ShowAd
    // call. A faked show gives this one result, with no Started before it.
    Platform::Loop::Post([answer, type = show.type, isWatched] {
        answer({type, isWatched ? EAdStatus::Watched : EAdStatus::Skipped});
    });
}

GameAdsController::Report GameAdsController::Show::MakeReport(bool withOverride) const {
    // The report points at the drops inside this Show, so listeners must copy them if they need
    // them after the event.
    return {drops ? &*drops : nullptr, withOverride && !logPlace.empty() ? logPlace : ToText(place)};
}

void GameAdsController::OnShowResult(const Show& show, const ShowAdResult& result) {
    // The caller hears first, while the count still includes this show, even one that is about to
    // be taken back.
    Platform::Loop::Guard("GameAdsController::ShowAd", [&] { show.onDone(result); });
    // Started passes through here as well and leaves the booking alone. The time set by ShowAd is
    // not taken back, so the cooldown runs after a failed show too.
    if (result.Status == EAdStatus::Failed || result.Status == EAdStatus::Skipped) AddShowCount(show.place, -1);
    DispatchInternalDataChanged();
    OnAdResult.Raise(show.MakeReport(), result);
    // Only a failed rewarded ad opens the window; a failed interstitial passes silently.
    if (result.Status == EAdStatus::Failed && show.type == EAdType::Rewarded)
        OpenNoAdsWindow(show.place, show.logPlace, Bind(this, [this] { OnClosedAlertWindow.Raise(); }), false);
}

void GameAdsController::OnPaid(const Show& show, const PaidAdResult& result) {
    // `logPlace` replaces the name of the place only if the payment names this place as its
    // source.
    OnAdPaid.Raise(show.MakeReport(result.Source == ToText(show.place)), result);
}

void GameAdsController::SetStartLevelBoost(int boostId) {
    _adsData->startLevelBoostId = boostId;
    DispatchInternalDataChanged();
}

void GameAdsController::AddShowCount(EAdsPlace place, int count) {
    // Stops at 0, because a show booked before midnight may fail after the reset: 0 - 1 stays 0.
    if (Save::AdsInfo* info = Find(place)) info->showCount = std::max(0, info->showCount + count);
    DispatchInternalDataChanged();
}

void GameAdsController::SetLastShowTimestamp(EAdsPlace place) {
    if (Save::AdsInfo* info = Find(place)) info->showAdLastTimeStamp = Now();
    _adsData->showAdLastTimeStamp = Now();
    DispatchInternalDataChanged();
}

// Does not announce the change itself; ResetAllShowCounts does so once for all places.
void GameAdsController::ResetShowCount(EAdsPlace place) {
    if (Save::AdsInfo* info = Find(place)) info->showCount = 0;
    else Core::Debug::LogErrorFormat("Reset AdsPlace = {0} Fail! AdsItem = null", ToText(place));
}

void GameAdsController::ResetAllShowCounts() {
    ForEachPlace([this](EAdsPlace place) { ResetShowCount(place); });
    _adsData->failLivesShowCount = 0;
    DelayedResetShowCountCall();
    OnShowCountsReset.Raise();
    DispatchInternalDataChanged();
}

void GameAdsController::DelayedResetShowCountCall() {
    const int now = Now();
    // The remainder is the time since midnight UTC: at 90000 it is 3600, giving 90000 + 86400 -
    // 3600 = 172800. Exactly at midnight the result is a full day ahead, so a reset does not
    // trigger itself again.
    _nextReset = now + SECONDS_PER_DAY - now % SECONDS_PER_DAY;
}

// By the clock, not by a timer: a night in the background must not put the reset off, nor must a clock that was set
// back.
void GameAdsController::Update() {
    const int now = Now();
    // A planned reset is at most 86400 seconds away, so a longer wait can only mean that the clock
    // went back; the reset is then planned anew and the counts stay.
    if (now >= _nextReset) ResetAllShowCounts();
    else if (_nextReset - now > SECONDS_PER_DAY) DelayedResetShowCountCall();
}

} // namespace Quillmont::Game
