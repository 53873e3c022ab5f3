#pragma once
#include "game/ui/hud/CounterPanels.h"

namespace Quillmont::Game {

/// Lives and money as they stand in the HUD, inside of a window. Those that the template leaves out are missing.
class WindowCounters final : public Platform::Component {
    COMPONENT(WindowCounters)
public:
    /// Where the player comes from who wants more money, for the shop and for reports.
    void SetPlace(std::string bankPlaceTag, std::string metaPlaceTag, bool fromRestartWindow = false);
    void Show();
    void Hide();
    void Dispose();

    LivesPanel* Lives() const { return _lives.TryGet(); }
    HardCurrencyPanel* HardCurrency() const { return _hard.TryGet(); }
    /// Where crystals fly from.
    Platform::UiRect& Crystals() const { return static_cast<Platform::UiRect&>(_hard->HUDReceiver()); }

private:
    void OnHardClick(Ui::BaseButton&);
    void OnLivesClick(Ui::BaseButton&);
    template<class Do>
    void ForAll(Do&& act);

    Platform::Ref<LivesPanel> _lives;
    Platform::Ref<SoftCurrencyPanel> _soft;
    Platform::Ref<HardCurrencyPanel> _hard;
    std::string _bankPlaceTag, _metaPlaceTag;
    bool _fromRestartWindow = false;
};

} // namespace Quillmont::Game
