#pragma once
#include "game/player/events/WithBundlesEventController.h"

namespace Quillmont::Game {

struct MarketLibItem;

/// One prize of the machine.
struct GachaRewardItem {
    std::vector<Game::DropData> DropData;
    bool IsRare = false;
    float Weight = 0;
    int Index = 0; ///< among all; the save knows it by this
};

/// A machine that draws prizes for a currency that levels bring. Each comes once; with the last one the event ends.
/// What is left of the currency ends with it.
class GachaEventController final : public WithBundlesAndSaveEventController<Save::GachaEventItem> {
public:
    GachaEventController() : WithBundlesAndSaveEventController(EventType::Gacha) {}

    void Init() override;
    bool IsActive() const override { return WithBundlesEventController::IsActive() && !IsFinished(); }
    bool IsFinished() const override { return DerivedSaveItem() && DerivedSaveItem()->isFinished; }
    bool ShowWindow() const override;
    bool TryOff(int serverTime) override;

    // What a chance costs.

    static const Game::MarketLibItem* MarketLibItem();
    static int OneChanceBuyPrice();
    int SoftBuyPrice() const { return LibItem()->event.rateCurrency; } ///< hard money for one of the currency
    static bool CanBuyOneGacha();
    /// More of the currency would still buy something.
    bool CanGetCurrenccy() const;

    // The prizes.

    const std::vector<GachaRewardItem>& Rewards() const { return _rewards; }
    int CountNotGetRewards() const;
    bool RewardIsTaken(int index) const;
    /// Draws so many of those that are left, and fewer when there are not enough. Whoever calls was paid, and gives
    /// them.
    std::vector<GachaRewardItem> GetAndSetRewards(int count);
    void FinishEvent(); ///< there are none left

    // The reminder that it ends.

    void OnLevelComplete();
    bool NeedShowTimeEndWindow() const;
    void OnTimeEndWindowShowed() { _timeEndWindowShowed = true; }
    bool NeedToShowEventWindowAfterBuy = false;

    Picture GetCharSprite() const { return ArtSprite("char"); }

protected:
    Save::GachaEventItem& Record(Save::PlayerData& data) const override;
    void Reinit() override;
    bool TurnOnEvent() override;
    void TurnOffEvent() override;
    void ResetSaveData() override;

private:
    void SetRewards();
    const GachaRewardItem& DrawReward() const;

    std::vector<GachaRewardItem> _rewards;
    bool _timeEndWindowShowed = false;
    bool _levelCompleted = false; ///< with enough for a chance
};

} // namespace Quillmont::Game
