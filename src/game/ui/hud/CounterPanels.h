#pragma once
#include "game/ui/hud/HudCounter.h"
#include "game/ui/hud/ReadyPanel.h"

/// What the player has, along the upper edge of the screen. The numbers are those that are shown: they follow what
/// flies to them and away.
namespace Quillmont::Game {

/// One currency. The button to get more of it is there while somebody listens to it.
class CurrencyPanel : public ReadyPanel {
    COMPONENT(CurrencyPanel)
public:
    void AddClickListener(Ui::BaseButton::Listener listener);
    void RemoveClickListener(const Ui::BaseButton::Listener& listener);
    Ui::BaseButton& Button() const { return *_addButton; }
    Platform::Image* TutorialMask() const { return _tutorialMask.TryGet(); }
    /// So much is on its way to what the player buys, and is paid when it gets there.
    void ShowLeaving(int amount) { _counter->RollTo(Count() - amount); }
    /// Where it flies to and comes from.
    Platform::Transform& HUDReceiver() const { return *_receiver; }

protected:
    explicit CurrencyPanel(int currencyId) : _currencyId(currencyId) {}
    void PerformBeforeShow() override;
    void PerformAfterHide() override;
    void PerformDispose() override;

private:
    int Count() const;
    void UpdateCount() { _counter->RollTo(Count()); }

    int _currencyId;
    int _listeners = 0;
    Platform::Ref<HudCounter> _counter;
    Platform::Ref<Ui::BaseButton> _addButton;
    Platform::Ref<Platform::Transform> _receiver;
    Platform::Ref<Platform::Image> _tutorialMask;
    Base::Subscription _changes;
};

class SoftCurrencyPanel final : public CurrencyPanel {
    COMPONENT(SoftCurrencyPanel)
public:
    SoftCurrencyPanel();
};
class HardCurrencyPanel final : public CurrencyPanel {
    COMPONENT(HardCurrencyPanel)
public:
    HardCurrencyPanel();
};
class GachaCurrencyPanel final : public CurrencyPanel {
    COMPONENT(GachaCurrencyPanel)
public:
    GachaCurrencyPanel();
};

/// Makes room for the tokens of a battle pass beside it.
class HubCurrencyPanel final : public CurrencyPanel {
    COMPONENT(HubCurrencyPanel)
public:
    HubCurrencyPanel();
    void SetPosition(bool showBpTokenPanel, bool buyDecor);
    void SetPosition(Platform::Vec2 position) { _buttonContainer->SetAnchoredPosition(position); }
    Platform::UiRect& ButtonContainer() const { return *_buttonContainer; }

private:
    Platform::Ref<Platform::UiRect> _buttonContainer;
    Platform::Vec2 _vertical, _verticalWithBpTokens, _horizontal, _horizontalWithBpTokens, _buyDecor;
    Base::Subscription _screenChanged;
};

/// How many there are, and how long until the next one, or until there is an end of them again.
class LivesPanel final : public Ui::Panel {
    COMPONENT(LivesPanel)
public:
    void AddClickListener(Ui::BaseButton::Listener listener) { _addLivesButton->AddClickListener(std::move(listener)); }
    void RemoveClickListener(const Ui::BaseButton::Listener& listener) {
        _addLivesButton->RemoveClickListener(listener);
    }
    Platform::Transform& HUDReceiver() const { return *_receiver; }

    // While lives that were bought are on their way, whoever shows them tells the numbers too.
    Platform::Vec3 CounterPos() const { return _livesCounter->GetTransform().Position(); }
    void SetTextAlphaForBuyAnim(float alpha);
    void StopUpdateTimer() {
        _changes = {};
        _ticks = {};
    }

protected:
    void PerformBeforeShow() override;
    void PerformBeforeHide() override { StopUpdateTimer(); }
    void PerformDispose() override;

private:
    void ShowLives();
    void UpdateTimer();

    Platform::Ref<Platform::Transform> _receiver;
    Platform::Ref<Platform::Label> _livesCounter, _liveRestoreTimerText;
    Platform::Ref<Platform::Animator> _picture;
    Platform::Ref<Platform::SceneObject> _infiniteLives;
    Platform::Ref<Ui::BaseButton> _addLivesButton;
    int _lastShownLeftTime = -1, _lastShownCount = -1;
    Base::Subscription _changes, _ticks;
};

} // namespace Quillmont::Game
