/*
 * Plays what runs beside the levels, the battle passes and live events, through the controllers of
 * the global Player. OnSitting handles what waits for a returning player: owed rewards, passes to
 * buy and the boxes. OnLevelWon reports a won level to the passes and events and takes their
 * rewards at once. The bundles are set for the whole process and unset by the destructor, so a
 * Seasons has to live as long as the play that uses it.
 */
#include "grove/Seasons.h"
#include "base/Text.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/CollectionEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/passes/BattlePassController.h"
#include "platform/scene/EnumNames.h"

using namespace Quillmont;
using Game::Player;

namespace Grove {
namespace {

constexpr int FOUND_IN_LEVEL = 40; ///< pieces of the colour that an event collects
constexpr int LAST_BOX = 8;        ///< a careful player leaves with what is safe

Game::EventsController& Events() { return *Player::Get().Events; }

} // namespace

Seasons::Seasons(std::uint64_t seed, bool buysPasses)
    : _random(seed), _buysPasses(buysPasses), _bundles(std::make_shared<Game::UnsteadyBundles>()) {
    Game::IBundles::Set(_bundles);
}

Seasons::~Seasons() { Game::IBundles::Set(nullptr); }

void Seasons::OnSitting() {
    for (const Game::Drops& owed : Player::Get().BattlePasses->TakePendingPassDrops(9)) owed.ApplyRealDrops(true);
    // Tried at each sitting, so a pass that begins later is bought when it is first seen, and one
    // that is still not purchased is tried again.
    if (_buysPasses)
        for (const auto& pass : Player::Get().BattlePasses->ActivePasses())
            if (!pass->IsPurchased()) pass->BuyBattlePass("walk", nullptr);
    if (Events().MysteryCaseEvent().IsReadyToShow()) OpenBoxes();
}

void Seasons::OnLevelWon(const Game::LevelLibItem& level) {
    const Player& player = Player::Get();
    // Start and win are reported together, after the round: lost rounds do not come here, so the
    // passes hear nothing of them.
    player.BattlePasses->OnLevelStarted();
    player.BattlePasses->OnLevelWin(level.HardnessCurrencyMultiplier());
    for (const auto& pass : player.BattlePasses->ActivePasses()) TakeStages(*pass);
    Collect(level);
    if (Events().GachaEvent().IsReadyToShow()) DrawPrizes();
}

// Goes through all stages from 0 after each win, free and paid: with CurrentStage at 2 that makes
// six calls. Nothing here remembers what was taken before; that is left to the pass.
void Seasons::TakeStages(Game::BattlePass& pass) const {
    for (int stage = 0; stage <= pass.CurrentStage(); ++stage)
        for (const bool isFree : {true, false}) pass.AddCollectedItem(stage, isFree, true);
    // Several big prizes may be due at once, so it asks until the pass says no.
    while (pass.GiveBigPrize()) {
    }
}

void Seasons::Collect(const Game::LevelLibItem& level) {
    Game::CollectionEventController& jars = Events().CollectionEvent();
    if (jars.IsReadyToShow()) {
        Game::LevelStatistics found;
        // Whatever the level, the event sees 40 red gems and nothing else collected; the hardness
        // goes in as a factor of its own.
        found.red_gem_collected = FOUND_IN_LEVEL;
        jars.OnLevelWon(found, level.HardnessCurrencyMultiplier());
        jars.GetPendingRewards(true);
    }
    Game::StickerAlbumEventController& album = Events().StickerAlbumEvent();
    // Skips only the album, as the jars are done by now. A further event added below would be
    // skipped with it.
    if (!album.IsReadyToShow()) return;
    album.OnLevelStarted(level);
    album.TryGiveSticker(Game::StickerType::Regular, &level);
    album.TryGiveSticker(Game::StickerType::Free);
    album.OnLevelWon(level);
    for (const Game::Drops& reward : album.ClaimFirstUnclaimed()) reward.ApplyDrops(true);
}

void Seasons::DrawPrizes() {
    Game::GachaEventController& dip = Events().GachaEvent();
    if (dip.CanGetCurrenccy()) Player::Get().Money->ChangeMoneyDatas(Game::CurrencyLibrary::GACHA, _random.Range(1, 4));
    dip.OnLevelComplete();
    // Both conditions are needed: without the second, the rest of the currency would be spent when
    // no prize is left. With 5 in hand and a price of 2, two draws are made and 1 stays.
    while (dip.CanBuyOneGacha() && dip.CountNotGetRewards() > 0) {
        Player::Get().Money->ChangeMoneyDatas(Game::CurrencyLibrary::GACHA,
                                              -Game::GachaEventController::OneChanceBuyPrice());
        for (const Game::GachaRewardItem& prize : dip.GetAndSetRewards(1)) Game::Drops(prize.DropData).ApplyDrops(true);
    }
}

void Seasons::OpenBoxes() {
    Game::MysteryCaseEventController& boxes = Events().MysteryCaseEvent();
    // Only the free attempt is used, so without one the boxes stay shut.
    if (!boxes.FreeAttemptIsAvailable()) return;
    boxes.UseFreeAttempt();
    boxes.ResetEventData(false);
    while (boxes.PlayerWonLevelReward()) {
        boxes.UpdateGainedRewards(boxes.CurrentLevelReward());
        // Leaves before LevelUp, so the question after the loop is still about the box just won.
        if (boxes.CurrentLevel() >= LAST_BOX) break;
        boxes.LevelUp();
    }
    // Tells the two ways out of the loop apart: stopped at the last box, the player takes the
    // gains; a box that was not won forfeits them.
    if (boxes.PlayerWonLevelReward()) boxes.GiveReward([] {});
    else boxes.ResetUnclaimedReward();
    // Follows either outcome, as the free attempt is used up in both.
    boxes.TrySetNextFreeAttempStamp();
}

std::string Seasons::Tell() {
    std::vector<std::string> on;
    for (const auto& pass : Player::Get().BattlePasses->ActivePasses())
        on.push_back(Base::Format("{0} {1}", pass->LibItem().title, pass->CurrentStage()));
    // Counts on the event types being numbered from 0 without gaps and on Gacha being the last; a
    // type behind it would not be listed.
    for (int kind = 0; kind <= static_cast<int>(Game::EventType::Gacha); ++kind)
        if (const auto* event = Events().GetEventController(static_cast<Game::EventType>(kind)); event->IsReadyToShow())
            on.push_back(event->LibItem()->title);
    return Base::Join(on, ", ");
}

} // namespace Grove
