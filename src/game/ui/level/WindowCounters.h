#pragma once
#include "game/ui/hud/CounterPanels.h"

namespace Quillmont::Game {

/// Lives and money as they stand in the HUD. They come and go with the window around them. Those that the template
/// leaves out are missing.
class WindowCounters final : public Platform::Component {
    COMPONENT(WindowCounters)
public:
    /// Where the player comes from who wants more money, for the shop and for reports.
    void SetPlace(std::string bankPlaceTag, std::string metaPlaceTag, bool fromRestartWindow = false);

    LivesPanel* Lives() const { return _lives.TryGet(); }
    HardCurrencyPanel* HardCurrency() const { return _hard.TryGet(); }
    /// Where crystals fly from.
    Platform::UiRect& Crystals() const { return static_cast<Platform::UiRect&>(_hard->HUDReceiver()); }

protected:
    void OnAwake() override;

private:
    void OnHardClick(Ui::BaseButton&);
    void OnLivesClick(Ui::BaseButton&);

    Platform::Ref<LivesPanel> _lives;
    Platform::Ref<SoftCurrencyPanel> _soft;
    Platform::Ref<HardCurrencyPanel> _hard;
    std::string _bankPlaceTag, _metaPlaceTag;
    bool _fromRestartWindow = false;
};

} // namespace Quillmont::Game
