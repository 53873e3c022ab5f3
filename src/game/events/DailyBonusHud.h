/*
 * Declares the side panel entry that tells its base the time left, the bundle and whether there is
 * news, and an info overlay that adds just its window source to EventInfoOverlay.
 */
#pragma once
#include "game/events/EventInfoOverlay.h"
#include "game/shell/IWindowGame.h"
#include "game/ui/hud/SidePanels.h"

/// What leads to the daily present, and what explains it.
namespace Quillmont::Game {

class DailyBonusSidePanelItem final : public WithIconSidePanelItem {
    COMPONENT(DailyBonusSidePanelItem)
protected:
    std::optional<std::int64_t> LeftTime() const override;
    const Core::BundleLibItem* Bundle() const override;
    bool HasNews() const override;
    void Open() override;
};

class DailyBonusInfoOverlay final : public EventInfoOverlay {
    COMPONENT(DailyBonusInfoOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::DailyBonus;
};

} // namespace Quillmont::Game
