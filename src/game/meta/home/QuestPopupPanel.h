#pragma once
#include "game/ui/flights/FlyAnimationHelper.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/hud/MainPanels.h"
#include "game/ui/quests/QuestItems.h"
#include "ui/framework/animations/UiTransition.h"
#include "ui/framework/buttons/PriceButtons.h"

namespace Quillmont::Game {

/// One quest over the place where it plays, as a step of its range, with the counters that pay it. What was paid begins
/// when the panel has gone; where nobody plays it, the next step comes at once.
class QuestPopupPanel final : public Ui::OverlayPanel {
    COMPONENT(QuestPopupPanel)
public:
    Base::Event<> OnQuestConfirmed; ///< it was paid and has begun
    Base::Event<> OnDecline;
    Base::Event<> OnDone; ///< no quest is left

    static QuestPopupPanel* Create(); ///< null without a user interface
    void Load(const QuestLibItem& quest);
    /// For good.
    void Leave();

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformAfterShow() override;
    void PerformBeforeHide() override;
    void PerformAfterHide() override;
    void PerformDispose() override;
    void Close() override;

private:
    std::array<Ui::BasePanel*, 4> Counters() const;
    void OnCompleteClick();
    void Pay();
    void ShowComplete();
    void OnCompleteShown();
    void Reload();
    template<class Counter>
    void LeadTo(Counter& counter, void (*open)());

    Platform::Ref<HardCurrencyPanel> _hardCurrencyPanel;
    Platform::Ref<LivesPanel> _livesPanel;
    Platform::Ref<SoftCurrencyPanel> _softCurrencyPanel;
    Platform::Ref<SettingsPanel> _settingsPanel;
    Platform::Ref<Ui::UiTransition> _card;
    Platform::Ref<QuestItem> _item;
    Platform::Ref<QuestSteps> _steps;
    Platform::Ref<Ui::PriceGroup> _softPrice;
    Platform::Ref<Ui::BaseButton> _tapAnywhereElse;
    Platform::Ref<FlyAnimationHelper> _coins;

    bool _isBusy = false;         ///< a quest is being paid
    bool _questCompleted = false; ///< it was paid, and somebody plays it
    Base::Subscription _questComplete, _rangeComplete;
    Base::Subscription _stay; ///< from the payment until the story goes on
};

} // namespace Quillmont::Game
