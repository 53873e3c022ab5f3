/*
 * Takes the player into a level, from a main screen or straight from another level.
 * TrySwitchToMatch3Screen first checks that a switch is possible and that the player may start;
 * only then does it close the start window, use up the boosts, register the start and hand the
 * event data to the level screen. UseStartBoosts decides for each chosen boost whether it is
 * endless, free in debug mode, earned by an advert or paid for.
 */
#include "game/app/screens/LevelScreen.h"
#include "game/app/screens/ScreenManager.h"
#include "game/app/screens/ScreenSwitchAdController.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/BankLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/AppAudio.h"
#include "game/shell/StartLevelEventData.h"
#include "game/shell/windows/LevelWindows.h"

namespace Quillmont::Game {
namespace {

// UseStartBoosts takes ids from 1 up to this one from the stock; other ids are only reported as
// spent.
constexpr int LAST_START_BOOST = 3;

bool Contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

void TakeFromStock(BoostsController& boosts, int id) {
    boosts.AddBoostUsed(id);
    const Save::BoostItem* unlimited = boosts.GetUnlimitedBoost(id);
    // With an end at 100, the boost is still free at 99 and comes from the stock at 100.
    const bool isUnlimited = unlimited && unlimited->endTimestamp > IGameClock::Get().Now();
    if (!isUnlimited && boosts.GetBoostCount(id) > 0) // its endless time may have ended on the way
        boosts.ChangeBoostData(id, -1, false);
}

} // namespace

void UseStartBoosts(const StartLevelEventData& event) {
    BoostsController& boosts = *Player::Get().Boosts;
    Drops::Items used;
    for (const int id : event.startBoosts) {
        // Endless boosts are sorted out first, so they are noted as used even in debug mode, but
        // neither touch the stock nor get logged.
        if (Contains(event.infiniteStartBoostIds, id)) {
            boosts.AddBoostUsed(id);
            continue;
        }
        if (event.debugMode) continue;
        // The boost earned by an advert has its own record and leaves the stock alone.
        if (id == event.lastGotBoostAfterAdv) {
            GameAnalyticsController::LogEvent(Records::BoostForAdvSpendLevelData(GamePlaceTag::StartLevel, id));
            continue;
        }
        if (id >= 1 && id <= LAST_START_BOOST) TakeFromStock(boosts, id);
        const int price = MarketLibrary::Get().GetBoostHardPrice(id);
        GameAnalyticsController::LogEvent(Records::BoostSpendLevelData(GamePlaceTag::StartLevel, id, price));
        used.push_back(DropItem::Boost(id, -1));
    }
    if (!used.empty())
        GameAnalyticsController::LogEvent(
            Records::DropChangedMetaData(GamePlaceTag::StartLevel, "boost_use", Drops(std::move(used))));
}

bool ScreenManager::TrySwitchToMatch3Screen(const StartLevelEventData& eventData) {
    // Asked first: a refused switch must cost nothing.
    if (State() != StateType::Standby) throw Base::Error("screen switch not allowed!");
    Player& player = Player::Get();
    // Debug levels start without this check. A refusal opens the window for buying lives and
    // leaves boosts and start window as they are.
    if (!eventData.debugMode && !player.CanStartLevel()) {
        OpenLivesBuyWindow(nullptr, false);
        return false;
    }
    if (eventData.startLevelWindow) eventData.startLevelWindow->Close();
    UseStartBoosts(eventData);
    AppAudio::StopMusic(false);
    player.StartLevel(*eventData.level);
    if (auto* ads = ScreenSwitchAdController::TryGet()) {
        // The old screen is still the current one here, so finding a level means that one level
        // follows another.
        const bool followsLevel = CurrentScreen() && CurrentScreen()->Name() == ScreenNames::MATCH3;
        ads->SetSwitchType(followsLevel ? ScreenSwitchAdController::SwitchType::Restart
                                        : ScreenSwitchAdController::SwitchType::Start);
    }
    // The params copy the event data. This matters when LevelScreen passes a reference into its
    // own level, which goes away with that screen.
    SwitchToScreen(ScreenNames::MATCH3, true, std::make_shared<LevelScreenParamsForLoad>(eventData));
    return true;
}

} // namespace Quillmont::Game
