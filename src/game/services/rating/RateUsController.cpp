/*
 * Decides when to ask the player for a rating, remembers the answer in the player's save and hands
 * out the present for it. OpenRateUsWindow only picks a window and notes it in fields; the window
 * is opened elsewhere and reports back through OnRateUsWindowOpened, OnRateClick or OnCancelClick.
 * Presents go two ways: SetDropOnPause holds one in memory for a moment, while ApplyReward saves
 * an id that GiveReward redeems later. ReloadData must come before the methods that read the save,
 * as they use its pointer unchecked.
 */
#include "game/services/rating/RateUsController.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/device/OperatingSystem.h"
#include "platform/device/Outside.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

namespace {

// The client's settings must be loaded by now, since the pointer is not checked.
const ControlClient::RateUsControls& Limits() { return ControlLibrary::Client()->rateUs; }
int Now() { return static_cast<int>(IGameClock::Get().Now()); }
int SessionId() { return Player::Get().GetData().sessionId; }

const RateUsWindowLibItem* FindItem(int id) { return id == 0 ? nullptr : RateUsWindowLibrary::Get().GetItem(id); }

} // namespace

// Points into the player's save and does not own it, so it has to be set again when that data is
// replaced. Clear drops it.
void RateUsController::ReloadData(Save::PlayerData& data) { _data = &data.rateUsData; }

void RateUsController::Init() { Core::Juggler::AddPauseHandler(*this); }

void RateUsController::Clear() {
    Core::Juggler::RemovePauseHandler(*this);
    _data = nullptr;
    _wait.Kill();
    _dropOnPause.reset(); // the counters show it from now on, and nobody waits for it any more
    _getDropCallback = nullptr;
}

// --- Which window, and when

void RateUsController::OpenRateUsWindow(const std::string& triggerType) {
    if (!CanShowRateWindow()) return;
    const RateUsWindowLibItem* item = RateUsWindowLibrary::Get().GetSuitableItem(triggerType);
    if (!item) return;
    // Dereferenced unchecked: an item found for this trigger type is relied on to have data for
    // it.
    const RateUsWindowLibItem::ShowTriggerData& trigger = *item->GetSuitableTriggerData(triggerType);
    // The first id is cleared once the window has opened; the second stays, so LastSuitableItem
    // still finds the window's item.
    _suitableId = _lastSuitableId = item->id;
    _windowToOpen = item->windowType;
    const Drops::Items skins = Drops::Known(item->drops).decorSkins;
    // Copied now because the close and rating events are logged later, when _suitableId may be 0
    // again. Only the first skin among the drops is noted, or 0 if there is none.
    _logEventData = {item->windowType, item->id, skins.empty() ? 0 : skins.front().id, trigger.triggerType,
                     trigger.value};
}

const RateUsWindowLibItem* RateUsController::SuitableItem() const { return FindItem(_suitableId); }
const RateUsWindowLibItem* RateUsController::LastSuitableItem() const { return FindItem(_lastSuitableId); }

void RateUsController::OnRateUsWindowOpened(bool) {
    _suitableId = 0;
    _windowToOpen.clear();
}

bool RateUsController::CanShowRateWindow() const {
    // With revoteSupported, a rating blocks further windows until GameVersion changes. Without it
    // the version plays no part, and only the checks below decide.
    if (Limits().revoteSupported && IsCurrentVersionRated()) return false;
    return Core::InternetChecker::IsConnectionAvailable() && IsIntervalToShowPassed() && IsSessionIntervalReached();
}

bool RateUsController::IsCurrentVersionRated() const {
    return !_data->completedBuildVersion.empty() && _data->completedBuildVersion == OperatingSystem::GameVersion();
}

bool RateUsController::IsIntervalToShowPassed() const { return Now() - _data->lastShowStamp > Limits().interval; }

/// Whoever gave all the stars is not asked again.
bool RateUsController::IsSessionIntervalReached() const {
    constexpr int BEST = 5;
    // The difference must exceed the interval: with 5 and a last session of 10, session 15 is too
    // early and 16 is the first that passes.
    const bool hasPassed = SessionId() - _data->lastShowSessionId > Limits().sessionInterval;
    // A stamp of 0 means no window was answered yet, and then neither the sessions nor the rating
    // matter.
    return (hasPassed && _data->rating < BEST) || _data->lastShowStamp == 0;
}

bool RateUsController::IsNativeShowsLimitReached() const {
    // A limit of 0 or less counts as reached even with no shows, and a limit of 3 is reached at
    // the third. The comparison is by value, though one side is unsigned.
    return std::cmp_greater_equal(_data->nativeShows.size(), std::max(Limits().showsLimit, 0));
}

// --- What the player did

void RateUsController::RequestReview() { Platform::Outside::Get().RequestReview(); }

void RateUsController::OnRateClick(int rating, bool isNative) {
    const int now = Now();
    _data->lastShowStamp = _data->completeStamp = now;
    _data->completedBuildVersion = OperatingSystem::GameVersion();
    _data->rating = rating;
    _data->lastShowSessionId = SessionId();
    if (isNative) _data->nativeShows.push_back(now);
    DispatchInternalDataChanged();
}

void RateUsController::OnCancelClick() {
    LogEvent("close", 0, "");
    // Only the time starts anew. Rating, version and session stay as the last rating left them, so
    // closing the window does not restart the session interval.
    _data->lastShowStamp = Now();
    DispatchInternalDataChanged();
}

void RateUsController::LogEvent(const std::string& action, int rating, const std::string& review) {
    Records::RateUsWindowData record;
    record.action = action;
    record.window_id = static_cast<std::uint16_t>(_logEventData.WindowId);
    record.window_type = _logEventData.WindowToOpen;
    record.window_drop_id = static_cast<std::uint16_t>(_logEventData.SkinId);
    record.trigger_type = _logEventData.TriggerType;
    record.trigger_value = _logEventData.TriggerValue;
    record.rating = static_cast<std::uint8_t>(rating);
    record.review = review;
    GameAnalyticsController::LogEvent(record);
}

void RateUsController::LogOpenWindow() {
    // Must run before OnRateUsWindowOpened, which sets this id to 0.
    GameAnalyticsController::LogEvent(Records::OpenWindowMetaData("rate_window", "", _suitableId));
}

// --- Presents

void RateUsController::SetDropOnPause(const Drops& drops, Action<> callback) {
    constexpr float WAIT = 1.5f;
    _dropOnPause = drops;
    _getDropCallback = std::move(callback);
    // A second call replaces the waiting present and its callback, and the old timer must not fire
    // for the new one.
    _wait.Kill();
    _wait = Ui::DOVirtualDbg::DelayedCall("RateUsController::SetDropOnPause", WAIT,
                                          Bind(this, &RateUsController::PresentDrop));
}

void RateUsController::HandlePause(bool pauseStatus) {
    // Going away stops the timer, so the present does not appear meanwhile; coming back shows it
    // at once. If no pause comes within 1.5 seconds, the timer shows it.
    _wait.Kill();
    if (!pauseStatus) PresentDrop();
}

void RateUsController::PresentDrop() {
    if (!_dropOnPause) return;
    // Both fields are emptied before the present is shown, so whichever of timer and return comes
    // second finds nothing to do.
    const Drops drops = *std::exchange(_dropOnPause, std::nullopt);
    IEconomyGame::Get().ShowPresent(drops, std::exchange(_getDropCallback, nullptr));
}

void RateUsController::ApplyReward(int itemId) {
    // Nothing is given yet. The id is saved at once, so the present is still owed after a restart,
    // until GiveReward takes it.
    _data->rewardToAddId = itemId;
    DispatchInternalDataChanged();
    Player::Get().ForcedSave();
}

bool RateUsController::NeedShowReward() const { return _data->rewardToAddId > 0; }

void RateUsController::GiveReward(Action<> callback) {
    // Taking the id out first means a second call finds 0 and gives nothing. An id the library no
    // longer knows gives empty drops, and the callback is still passed on.
    const RateUsWindowLibItem* item = FindItem(std::exchange(_data->rewardToAddId, 0));
    const Drops drops = item ? Drops::Known(item->drops) : Drops();
    Player::Get().Drop->ApplyRealDrops(drops, true, true);
    DispatchInternalDataChanged();
    IEconomyGame::Get().ShowPresent(drops, std::move(callback));
}

} // namespace Quillmont::Game
