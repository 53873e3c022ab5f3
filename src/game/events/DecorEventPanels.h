#pragma once
#include "game/events/EventSidePanelItem.h"
#include "game/shell/IWindowGame.h"
#include "game/ui/StepsOverlay.h"
#include "game/ui/hud/CounterPanels.h"
#include "ui/framework/buttons/TextButtons.h"

/// Where the event that has furniture for tokens is seen besides its window.
namespace Quillmont::Game {

/// The tokens that the player has, and how many times each counts now.
class BPTokenCurrencyPanel final : public CurrencyPanel {
    COMPONENT(BPTokenCurrencyPanel)
public:
    BPTokenCurrencyPanel();
    /// Tokens fly here: it stays although the event has ended.
    void SetLockHide(bool isLocked) { _canHide = !isLocked; }

protected:
    void OnAwake() override;
    void OnFrame() override;

private:
    Platform::Ref<Platform::SceneObject> _muliplier;
    Platform::Ref<Platform::Label> _muliplierCount;
    int _lastMuliplierCount = 0;
    bool _canHide = true;
};

/// Beside the home.
class BattlePassDecorEventItem final : public EventSidePanelItem {
    COMPONENT(BattlePassDecorEventItem)
public:
    BattlePassDecorEventItem() : EventSidePanelItem(EventType::BattlePassDecor) {}

protected:
    bool HasNews() const override;
};

/// How one gets tokens and what they are for.
class BattlePassDecorEventInfoOverlay final : public StepsOverlay {
    COMPONENT(BattlePassDecorEventInfoOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::BattlePassDecor;
    void Load(Base::Action<> onDone) { PrepareSteps(std::move(onDone)); }
    static void Open();

protected:
    void OnAwake() override;

private:
    Platform::Ref<Ui::SimpleTextButton> _levelBtn;
};

} // namespace Quillmont::Game
