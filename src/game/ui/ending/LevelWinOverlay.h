#pragma once
#include "game/ui/ending/AdvRoulette.h"
#include "game/ui/ending/LevelWinGains.h"
#include "game/ui/ending/LevelWinTransition.h"
#include "game/ui/flights/FlyAnimationHelper.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/level/WinStreakPanel.h"
#include "game/ui/rewards/UIDrop.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// The party after a level that was won. The player has everything already; here it is shown, may be multiplied by an
/// advertisement and by the winning streak, and flies to the counters.
class LevelWinOverlay final : public Ui::Overlay {
    COMPONENT(LevelWinOverlay)
public:
    struct Win {
        LevelWinGains gains;
        bool canShowAds = false;
        bool counts = true; ///< otherwise the player has got nothing
    };
    void Load(Win win, Base::Action<> onDone);
    void Show() override;
    /// A tap: what is still offered is offered first; then all of it flies, and the next tap lets it arrive at once.
    void OnHideTriggered() override;
    /// An advertisement was watched to its end: the soft money is worth what the marker says.
    void OnMiniGameAdsShowedSuccess();

protected:
    void OnAwake() override;
    void AttachListeners() override { _advRoulette->AttachListeners(); }
    void DetachListeners() override { _advRoulette->DetachListeners(); }
    void PerformHide() override;
    void PerformHidden() override;
    void ClearAnimation() override;
    void PerformDispose() override;

private:
    enum class EStep : std::uint8_t { Roulette, WinStreak, Rest, Leaving };
    struct Money {
        int currencyId = 0;
        int owed = 0; ///< that the counter does not show yet
        Platform::Ref<UIDrop> drop;
        Platform::Ref<CurrencyPanel> panel; ///< none: it is counted without a flight
        Platform::Sequence flight;
    };

    void Arrange(bool hasOffers);
    void CreateDrops();
    UIDrop& AddDrop(const UIDrop::Data& data);
    void AddMoney(int currencyId, int amount, CurrencyPanel* panel);
    void AnimateStart();
    void SetCanHide(bool canHide);
    void SetHint(bool isShown);
    void Fly(std::size_t index, Base::Action<> onDone);
    void Land(std::size_t index);
    void FlyAll();
    void CompleteFlights();
    void AddSoft(int more);

    void HideRouletteAndShowWinStreak();
    void ShowWinStreak(float delay);
    void OnBagsShown();
    void ShowDoubled();
    void PrepareHide();

    Platform::Ref<Platform::Label> _title, _tapDescription;
    Platform::Ref<SoftCurrencyPanel> _softPanel;
    Platform::Ref<HardCurrencyPanel> _hardPanel;
    Platform::Ref<HubCurrencyPanel> _hubPanel;
    std::shared_ptr<Platform::Template> _dropTemplate;
    Platform::Ref<Platform::Transform> _drops;
    Platform::Ref<Platform::UiRect> _lower; ///< all that was won and is offered
    Platform::Ref<Platform::CanvasGroup> _everything, _light;
    Platform::Ref<Platform::Transform> _gachaPlace;
    std::vector<Platform::Ref<Platform::SceneObject>> _fireworks;
    Platform::Ref<AdvRoulette> _advRoulette;
    Platform::Ref<WinStreakPanel> _winStreakPanel;
    Platform::Ref<FlyAnimationHelper> _flyAnimationHelper;

    Win _win;
    EStep _step = EStep::Rest;
    bool _canHide = true, _canShowWinStreak = false;
    Platform::Vec2 _roulettePlace, _tapPlace;
    std::vector<Money> _money; ///< soft money first
    std::vector<Platform::Ref<UIDrop>> _dropItems;
    Platform::Sequence _start, _hint, _rouletteFinish, _hideRoulette, _winStreakFactor;
};

} // namespace Quillmont::Game
