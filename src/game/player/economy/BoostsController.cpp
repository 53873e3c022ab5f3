/*
 * Keeps a count and an optional end time for each boost in the save, and runs a frame handler
 * while at least one boost is unlimited. IsUnlimited does not search the boosts: it compares the
 * clock with unlimitedBoostEndStamp, the latest end time, which GetUnlimitedBoostTimeStamp must
 * work out again when an end time grows. The handler ends boosts whose time is over, and once none
 * is left it takes itself off and raises OnUnlimitedDisable. ReloadData must come before Init and
 * the queries.
 */
#include "game/player/economy/BoostsController.h"
#include "core/util/QMExtension.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

int Now() { return static_cast<int>(IGameClock::Get().Now()); }

} // namespace

void BoostsController::ReloadData(Save::PlayerData& data) { _boostData = &data.boostData; }

void BoostsController::Clear() {
    DeactivateTimer(); // who hears of it may still ask for the boosts
    _boostData = nullptr;
}

void BoostsController::Init() {
    // The order matters: boosts that ended while the game was closed are cleared first, then the
    // latest end is taken from what remains, and the timer is started by that result.
    CheckIsTimeEnd();
    GetUnlimitedBoostTimeStamp();
    if (IsUnlimited()) ActivateTimer();
}

Save::BoostItem* BoostsController::Find(int boostId) const {
    // Points into the vector, so adding a boost or ending one in CheckIsTimeEnd may leave the
    // pointer dangling.
    const auto found = std::ranges::find(_boostData->boosts, boostId, &Save::BoostItem::id);
    return found == _boostData->boosts.end() ? nullptr : &*found;
}

int BoostsController::GetBoostCount(int boostId) const {
    const Save::BoostItem* boost = Find(boostId);
    return boost ? boost->count : 0;
}

int BoostsController::GetTotalBoostsCount() const {
    int count = 0;
    for (const Save::BoostItem& boost : _boostData->boosts) count += boost.count;
    return count;
}

void BoostsController::ChangeBoostData(int boostId, int delta, bool sendAction) {
    if (Save::BoostItem* boost = Find(boostId)) boost->count += delta;
    else _boostData->boosts.push_back({boostId, delta});
    DispatchInternalDataChanged();
    if (sendAction) OnCountChanged.Raise(boostId);
}

bool BoostsController::IsUnlimited() const { return Now() < _boostData->unlimitedBoostEndStamp; }

const Save::BoostItem* BoostsController::GetUnlimitedBoost(int boostId) const { return Find(boostId); }

int BoostsController::GetUnlimitedBoostDurationInMinutes(int boostId) const {
    const Save::BoostItem* boost = Find(boostId);
    // Whole minutes, rounded down: 119 seconds give 1 and 59 give 0. A boost that is not unlimited
    // has an end of 0, and the negative difference is raised to 0.
    return boost ? std::max((boost->endTimestamp - Now()) / 60, 0) : 0;
}

void BoostsController::AddUnlimitedBoost(int boostId, int seconds) {
    if (seconds <= 0) return;
    Save::BoostItem* boost = Find(boostId);
    if (!boost) boost = &_boostData->boosts.emplace_back(Save::BoostItem{boostId});
    // Time is added to a running boost and otherwise counted from now: with the clock at 900, 600
    // more seconds turn an end of 1000 into 1600, while a boost that was not running ends at 1500.
    boost->endTimestamp = (boost->unlimited ? boost->endTimestamp : Now()) + seconds;
    boost->unlimited = true;
    GetUnlimitedBoostTimeStamp();
    ActivateTimer();
    DispatchInternalDataChanged();
}

void BoostsController::GetUnlimitedBoostTimeStamp() {
    int last = 0;
    for (const Save::BoostItem& boost : _boostData->boosts) last = std::max(last, boost.endTimestamp);
    _boostData->unlimitedBoostEndStamp = last;
}

void BoostsController::CheckIsTimeEnd() {
    const int now = Now();
    std::erase_if(_boostData->boosts, [now](Save::BoostItem& boost) {
        // An end equal to now is already over, which agrees with the strict comparison in
        // IsUnlimited.
        if (!boost.unlimited || boost.endTimestamp > now) return false;
        boost.unlimited = false;
        boost.endTimestamp = 0;
        // The record goes when nothing is left to spend; with a count of 3 it stays as an ordinary
        // boost.
        return boost.count < 1;
    });
}

bool BoostsController::IsBoostHasUsedOnce(int boostId) const {
    const auto& used = _boostData->boostsIdHasUsedOnce;
    return std::ranges::find(used, boostId) != used.end();
}

void BoostsController::AddBoostUsed(int boostId) {
    if (IsBoostHasUsedOnce(boostId)) return;
    _boostData->boostsIdHasUsedOnce.push_back(boostId);
    DispatchInternalDataChanged();
}

const BoostLibItem* BoostsController::GetHintBoost() const {
    const ControlClient* control = ControlLibrary::Client();
    if (!control) return nullptr;
    const int level = static_cast<int>(Player::Get().Levels->CurrentLevelOrder());
    const ControlClient::BoostsMinLevel& from = control->boostsMinLevel;
    std::vector<int> open;
    if (level >= from.bees) open.push_back(BoostLibrary::ID_DOUBLE_BEE);
    if (level >= from.spinner) open.push_back(BoostLibrary::ID_SPINNER);
    if (level >= from.fireworksAndBomb) open.push_back(BoostLibrary::ID_ROCKET_AND_BOMB);
    std::vector<int> owned = open;
    std::erase_if(owned, [this](int id) { return GetBoostCount(id) < 1; });
    // Picks among open boosts the player owns, and falls back to all open ones when none is owned.
    // At level 6, with minimum levels of 5, 8 and 10, only the double bee is open.
    const int* chosen = Core::QMExtension::GetRandomElement(owned.empty() ? open : owned);
    return chosen ? BoostLibrary::Get().GetItem(*chosen) : nullptr;
}

void BoostsController::ActivateTimer() {
    // The flag keeps the handler from being registered twice, since both Init and
    // AddUnlimitedBoost come here.
    if (!std::exchange(_isTimerActive, true)) Core::Juggler::AddUpdateHandler(*this);
}

void BoostsController::DeactivateTimer() {
    if (!std::exchange(_isTimerActive, false)) return;
    Core::Juggler::RemoveUpdateHandler(*this);
    OnUnlimitedDisable.Raise();
}

void BoostsController::Update() {
    // The first call after construction does the work and sets 59; the next 59 calls count down to
    // 0 and return, and the 60th works again.
    if (--_skipFrameCount >= 0) return;
    _skipFrameCount = UPDATE_SKIP_FRAME_COUNT;
    CheckIsTimeEnd();
    if (!IsUnlimited()) DeactivateTimer();
    // Raised after the timer may have stopped, so listeners get one last tick once the unlimited
    // time is over.
    OnTick.Raise();
}

} // namespace Quillmont::Game
