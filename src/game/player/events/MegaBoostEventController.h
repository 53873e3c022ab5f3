#pragma once
#include "game/player/events/WithBundlesEventController.h"

namespace Quillmont::Game {

struct MarketLibItem;

/// Levels have a globe that bees fill; whoever wants launches it then. The first launch costs nothing, further ones
/// more each time, until the level is over. The event waits for a level that is being played before it ends.
class MegaBoostEventController final : public WithBundlesAndSaveEventController<Save::MegaBoostEventItem> {
public:
    MegaBoostEventController() : WithBundlesAndSaveEventController(EventType::MegaBoost) {}

    void Init() override;
    bool IsTimeExpired() const override;
    bool TryOff(int serverTime) override;
    void OnShowEventWindow() override;

    int ScoreToLaunch() const { return LibItem()->event.scoreToLaunch; }
    int BeeScoreMatch() const { return LibItem()->event.beeScoreMatch; }
    int BeeScoreSpinner() const { return LibItem()->event.BeeScoreSpinner; }
    bool ActiveForHard() const { return LibItem()->event.activeForHard; }
    bool Free() const; ///< nothing is asked for the first launch, nor where there are no advertisements

    const MarketLibItem* BuyAttemptMarketItem() const; ///< for the next one in this level
    void OnAttempBuy() { ++_buyAttempsCountOnLevel; }
    void ClearAttempCount() { _buyAttempsCountOnLevel = 0; } ///< a round is over, however it ended
    void OnMegaBoostActivated();

protected:
    Save::MegaBoostEventItem& Record(Save::PlayerData& data) const override;

private:
    int _buyAttempsCountOnLevel = 0;
};

} // namespace Quillmont::Game
