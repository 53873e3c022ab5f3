/*
 * Connects a match3 level with the player's progress, boosts, lives and events. Begin comes first:
 * it keeps the start data, listens for boost counts, takes over the settings and translates the
 * level into Params. EventTokensOfTile and CheckTargeting read the start data kept by Begin, so
 * they have no meaning before it. During play the other methods mostly pass calls on to the
 * player's controllers, log events or open windows. When a restart is chosen, its start data is
 * put into _next.
 */
#include "game/app/screens/LevelGame.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/services/analytics/EventNames.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"
#include "platform/assets/Assets.h"

namespace Quillmont::Game {
namespace {

// Counts hard currency only; whatever else the drops hold is left out.
int HardIn(const Drops& drops) { return drops.GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value; }

} // namespace

// Copies the values one by one, so a level keeps the numbers it began with. The control client
// must already be loaded, as it is used straight away.
void LevelGame::ReadSettings() {
    const ControlClient& client = *ControlLibrary::Client();
    _settings.m3SwapDuration = client.m3SwapDuration;
    _settings.m3GravityMaxVel = client.m3GravityMaxVel;
    _settings.m3GravityAcc = client.m3GravityAcc;
    _settings.m3JetFlightDurCoef1 = client.m3JetFlightDurCoef1;
    _settings.m3JetFlightDurCoef2 = client.m3JetFlightDurCoef2;
    _settings.m3JetFlightMaxTotalDur1 = client.m3JetFlightMaxTotalDur1;
    _settings.m3JetFlightMaxTotalDur2 = client.m3JetFlightMaxTotalDur2;
    _settings.m3JetFlightMinRadius = client.m3JetFlightMinRadius;
    _settings.m3JetFlightMaxRadius = client.m3JetFlightMaxRadius;
    _settings.recommendedSeedsEnabled = client.recommendedSeedsEnabled;
    _settings.seedVariations = client.seedVariations;
    _settings.m3BoardShakingEnabled = client.m3BoardShakingEnabled;
    _settings.winStreakHasSoftFactor = WinStreakController::HasFactorDrop();
    _settings.isMagicTimeDropsEnabled = client.isMagicTimeDropsEnabled;
    // The array has no names, so the order rocket, bee, bomb, spinner is a rule for whoever reads
    // magicTimePrices by index. The first row holds prices for turns, the second prices for coins.
    const auto prices = [](const ControlClient::MagicTimeBoostCost& cost) {
        return std::array{cost.rocket, cost.bee, cost.bomb, cost.spinner};
    };
    _settings.magicTimePrices = {prices(client.magicTimeBoostCostTurns), prices(client.magicTimeBoostCostCoins)};
}

LevelGame::Params LevelGame::Begin(const StartLevelEventData& start) {
    _start = start;
    // The new count is not passed on: listeners learn only that something changed and can ask
    // BoostCount.
    _boostsChanged =
        Player::Get().Boosts->OnCountChanged.Subscribe(Base::Bind(this, [this](int) { BoostsChangedEvent.Raise(); }));
    PrepareEnd();
    ReadSettings();
    ReadMegaBoost();
    const LevelLibItem& level = *start.level;
    Params params;
    M3::LevelToPlay& toPlay = params.levelToPlay;
    toPlay.id = level.id;
    toPlay.order = level.order;
    toPlay.file = level.file;
    toPlay.isEventLevel = level.libraryType == LevelLibraryType::Event;
    // Adds the level's own reward and the extra one for its hardness: 20 and 5 show as 25.
    toPlay.coins = HardIn(level.Drops()) + HardIn(level.HardnessDrops());
    toPlay.recommendedSeeds = level.recommendedSeeds;
    for (std::size_t i = 0; i < level.complexity.size(); ++i) {
        const ComplexityData& from = level.complexity[i];
        M3::ComplexityData& to = toPlay.complexity.emplace_back();
        to.logName = from.logName;
        // Carries the position in the list instead of the real targeting. The third entry gets
        // "2", and CheckTargeting("2") later finds the targeting of entry 2 in the kept level.
        to.targeting = std::to_string(i); // asked for by CheckTargeting
        to.count = from.count;
        to.steps = from.steps;
        for (const auto& color : from.colors) to.colors.push_back({color.color, color.value});
    }
    // The list of infinite boosts only marks entries: start boosts 2 and 5 with infinite 5 give 2
    // as a normal boost and 5 as an infinite one. An id that is only in the infinite list adds
    // nothing.
    for (const int id : start.startBoosts)
        params.startBoosts.push_back({static_cast<Match3::EStartAndFailBoostsType>(id),
                                      std::ranges::count(start.infiniteStartBoostIds, id) > 0});
    params.debugMode = start.debugMode;
    params.replay = start.replay;
    params.winStreakLevel = start.winStreakLevel;
    return params;
}

void LevelGame::GiveUp(Action<> onDone) {
    // The life is released before the window opens, so this doesn't depend on when the player
    // closes it.
    Player::Get().Lives->UnreserveLife(true);
    AlertWindowEntry(LocaleLibrary::Text("windows.fatalErrorWindow.title"),
                     LocaleLibrary::Text("windows.signInError.description"),
                     LocaleLibrary::Text("windows.signInError.okBtn"), {},
                     Platform::Assets::Get<Platform::Sprite>("icon-acorn"), false, std::move(onDone), false, false);
}

int LevelGame::BoostCount(int boostId) const { return Player::Get().Boosts->GetBoostCount(boostId); }

// Only three boosts have a level of their own. Any other id gets 0, a bound that doesn't hold the
// player back.
int LevelGame::BoostMinLevel(int boostId) const {
    const ControlClient::BoostsMinLevel& levels = ControlLibrary::Client()->boostsMinLevel;
    switch (boostId) {
    case BoostLibrary::ID_HAMMER:
        return levels.hammer;
    case BoostLibrary::ID_MAUL:
        return levels.maul;
    case BoostLibrary::ID_GLOVE:
        return levels.glove;
    default:
        return 0;
    }
}

void LevelGame::AddBoostUsed(int boostId) { Player::Get().Boosts->AddBoostUsed(boostId); }
// Takes one boost away and then logs it twice: as a boost spent inside the level, with its price
// in hard currency, and as a change of -1 in the player's items.
void LevelGame::SpendBoost(int boostId) {
    Player::Get().Boosts->ChangeBoostData(boostId, -1, true);
    const int price = MarketLibrary::Get().GetBoostHardPrice(boostId);
    GameAnalyticsController::LogEvent(Records::BoostSpendLevelData(GamePlaceTag::InsideLevel, boostId, price));
    GameAnalyticsController::LogEvent(Records::DropChangedMetaData(GamePlaceTag::InsideLevel, "boost_use",
                                                                   Drops(Drops::Items{DropItem::Boost(boostId, -1)})));
}
void LevelGame::OpenBoostBuyWindow(int boostId) {
    Game::OpenBoostBuyWindow(BoostLibrary::Get().GetItem(boostId), nullptr, nullptr,
                             std::string(GamePlaceTag::InsideLevel), false, true);
}
void LevelGame::OpenLevelSettings() { OpenLevelSettingsWindow(false, true); }

void LevelGame::ReadMegaBoost() {
    // Emptied first, so that the scores of an earlier level don't stay when the event is missing
    // or not ready now.
    _megaBoost.reset();
    const IMegaBoostEvent* event = ILevelEvents::Get().MegaBoost();
    if (!event || !event->IsReadyToShow()) return;
    const IMegaBoostEvent::Scores scores = event->GetScores();
    // Read once per Begin: an event that starts or ends during the level doesn't change these
    // scores. The values are filled in by position.
    _megaBoost = {scores.toLaunch, scores.beeOfMatch, scores.beeOfSpinner};
}

// Asked for anew on each call, unlike the mega boost, so the answer can change during a level.
bool LevelGame::HasEventTokens() const { return Player::Get().Events->BattlePassDecorEvent().IsReadyToShow(); }

int LevelGame::EventTokensOfTile() const {
    return Player::Get().Events->BattlePassDecorEvent().GetTokenMultiplier(_start.level->HardnessCurrencyMultiplier());
}

int LevelGame::CurrentLevelOrder() const { return static_cast<int>(Player::Get().Levels->CurrentLevelOrder()); }
int LevelGame::UsualFailStreak() const { return Player::Get().GetData().levels.usualFailStreak; }

bool LevelGame::CheckTargeting(const std::string& targeting) const {
    // Turns the text made in Begin back into a position. Text that isn't a number counts as 0 and
    // so means the first entry; a position outside the list makes at throw instead of reading past
    // the end.
    const auto number = static_cast<std::size_t>(Base::ParseInt(targeting).value_or(0));
    return Player::Get().CheckTargeting(_start.level->complexity.at(number).targeting);
}

bool LevelGame::TestRecommendedSeedWasPlayed(int seed) const {
    return Player::Get().Levels->TestRecommendedSeedWasPlayed(seed);
}

// The returned book is the player's level controller itself, not a copy, so changes made through
// it reach the player, and the reference is good only as long as that controller is.
LevelBook& LevelGame::Book() { return *Player::Get().Levels; }
void LevelGame::SetPlayedLevelSeed(int seed) { Player::Get().Levels->SetPlayedLevelSeed(seed); }
void LevelGame::AddPlayedRecommendedSeed(int seed) { Player::Get().Levels->AddPlayedRecommendedSeed(seed); }
void LevelGame::SetLastUsualEaseName(const std::string& name) { Player::Get().Levels->SetLastUsualEaseName(name); }
void LevelGame::OnLevelStarted(const Match3::LevelRound&) {
    GameAnalyticsController::LogEvent(Records::StartLevelData());
}
void LevelGame::OnTurnSpend() { Player::Get().WinStreak->OnTurnSpend(); }

/// The window books the loss when it is loaded. It stays until the next level begins, so it may answer several times.
void LevelGame::OpenRestartLevelWindow(const Params& params, Action<std::optional<Params>> onDone) {
    // Params is captured by copy because the answer comes after this method has returned. A null
    // start means that the player doesn't restart, and onDone gets no value. Otherwise _next is
    // filled before onDone runs, so the new start data is already in place for it, while the
    // params go back as they came.
    const auto onChoice = [this, params, onDone](const StartLevelEventData* start) {
        if (start) _next = *start;
        onDone(start ? std::optional(params) : std::nullopt);
    };
    Game::OpenRestartLevelWindow(Base::Bind(this, onChoice), true);
}

} // namespace Quillmont::Game
