/*
 * Keeps the counters of currencies and lives in step with the numbers that the player is meant to
 * see. When shown, a panel subscribes to the OnFakeChanged event of its controller and writes the
 * present number; later changes come through that subscription until the panel is hidden or
 * disposed. The currency panels share one base and give it their id, and the hub's also chooses
 * its place by the orientation of the screen. The lives panel listens to ticks as well, for its
 * timer, and remembers what it last wrote.
 */
#include "game/ui/hud/CounterPanels.h"
#include "game/player/Player.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/TimeText.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(CurrencyPanel, ReadyPanel) {
    type.Field("counter", &CurrencyPanel::_counter)
        .Field("addButton", &CurrencyPanel::_addButton)
        .Field("receiver", &CurrencyPanel::_receiver)
        .Field("tutorialMask", &CurrencyPanel::_tutorialMask);
}
DECLARE_COMPONENT(SoftCurrencyPanel, CurrencyPanel) {}
DECLARE_COMPONENT(HardCurrencyPanel, CurrencyPanel) {}
DECLARE_COMPONENT(GachaCurrencyPanel, CurrencyPanel) {}
DECLARE_COMPONENT(HubCurrencyPanel, CurrencyPanel) {
    type.Field("buttonContainer", &HubCurrencyPanel::_buttonContainer)
        .Field("vertical", &HubCurrencyPanel::_vertical)
        .Field("verticalWithBpTokens", &HubCurrencyPanel::_verticalWithBpTokens)
        .Field("horizontal", &HubCurrencyPanel::_horizontal)
        .Field("horizontalWithBpTokens", &HubCurrencyPanel::_horizontalWithBpTokens)
        .Field("buyDecor", &HubCurrencyPanel::_buyDecor);
}

SoftCurrencyPanel::SoftCurrencyPanel() : CurrencyPanel(CurrencyLibrary::SOFT_ID) {}
HardCurrencyPanel::HardCurrencyPanel() : CurrencyPanel(CurrencyLibrary::HARD_ID) {}
GachaCurrencyPanel::GachaCurrencyPanel() : CurrencyPanel(CurrencyLibrary::GACHA) {}
HubCurrencyPanel::HubCurrencyPanel() : CurrencyPanel(CurrencyLibrary::HUB_ID) {}

void CurrencyPanel::AddClickListener(Ui::BaseButton::Listener listener) {
    _addButton->AddClickListener(std::move(listener));
    _addButton->Owner().SetActive(++_listeners > 0);
}

void CurrencyPanel::RemoveClickListener(const Ui::BaseButton::Listener& listener) {
    _addButton->RemoveClickListener(listener);
    // Never below zero: after a removal too many the count would be -1, and the next listener
    // would only bring it to 0 and leave the button hidden.
    _listeners = std::max(0, _listeners - 1);
    _addButton->Owner().SetActive(_listeners > 0);
}

int CurrencyPanel::Count() const { return Player::Get().Money->GetFakeCurrencyCount(_currencyId); }

void CurrencyPanel::PerformBeforeShow() {
    ReadyPanel::PerformBeforeShow();
    _changes = Player::Get().Money->OnFakeChanged.Subscribe(Bind(this, &CurrencyPanel::UpdateCount));
    // Written at once rather than rolled, so the panel does not open by counting up from what it
    // showed last time.
    _counter->Set(Count());
}

void CurrencyPanel::PerformAfterHide() {
    _changes = {};
    ReadyPanel::PerformAfterHide();
}

void CurrencyPanel::PerformDispose() {
    _changes = {};
    ReadyPanel::PerformDispose();
}

void HubCurrencyPanel::SetPosition(bool showBpTokenPanel, bool buyDecor) {
    const auto takePlace = [=, this] {
        // The place for buying decor counts in portrait only, where it wins over the token panel.
        // With both flags set, portrait gives _buyDecor and landscape gives
        // _horizontalWithBpTokens.
        if (buyDecor && Screen::IsPortrait()) SetPosition(_buyDecor);
        else if (Screen::IsPortrait()) SetPosition(showBpTokenPanel ? _verticalWithBpTokens : _vertical);
        else SetPosition(showBpTokenPanel ? _horizontalWithBpTokens : _horizontal);
    };
    // The lambda keeps copies of both flags. Assigning the new subscription replaces the one from
    // an earlier call, so old flags no longer answer when the screen turns.
    _screenChanged = Screen::Changed().Subscribe(Bind(this, takePlace));
    takePlace();
}

DECLARE_COMPONENT(LivesPanel, Ui::Panel) {
    type.Field("receiver", &LivesPanel::_receiver)
        .Field("livesCounter", &LivesPanel::_livesCounter)
        .Field("liveRestoreTimerText", &LivesPanel::_liveRestoreTimerText)
        .Field("picture", &LivesPanel::_picture)
        .Field("infiniteLives", &LivesPanel::_infiniteLives)
        .Field("addLivesButton", &LivesPanel::_addLivesButton);
}

void LivesPanel::PerformBeforeShow() {
    LiveController& lives = *Player::Get().Lives;
    // No count equals -1, so the first ShowLives writes its text even if the number is the same as
    // before the panel was hidden.
    _lastShownLeftTime = _lastShownCount = -1;
    _changes = lives.OnFakeChanged.Subscribe(Bind(this, &LivesPanel::ShowLives));
    _ticks = lives.OnTick.Subscribe(Bind(this, &LivesPanel::UpdateTimer));
    ShowLives();
    UpdateTimer();
}

void LivesPanel::PerformDispose() {
    StopUpdateTimer();
    Panel::PerformDispose();
}

void LivesPanel::ShowLives() {
    const LiveController& lives = *Player::Get().Lives;
    const bool isInfinite = lives.IsInfinite();
    _infiniteLives->SetActive(isInfinite);
    _livesCounter->Owner().SetActive(!isInfinite);
    // While lives are infinite the last shown count is left alone, so the next finite count is
    // compared with the one seen before.
    if (isInfinite || lives.Count() == _lastShownCount) return;
    _livesCounter->SetText(std::to_string(lives.Count()));
    // The picture reacts only to a gain over a known count: 3 to 4 triggers it, while 4 to 3, or
    // -1 to 5 on opening, does not.
    if (const int before = std::exchange(_lastShownCount, lives.Count()); before >= 0 && before < lives.Count())
        _picture->SetTrigger("hit");
}

void LivesPanel::UpdateTimer() {
    const LiveController& lives = *Player::Get().Lives;
    const bool isInfinite = lives.IsInfinite();
    // Either the time until infinite lives end or the time until the next life is added.
    const int left = isInfinite ? lives.InfiniteLivesTimeLeft() : lives.GetTimeToAutoIncrement(false);
    // Ticks that leave the time unchanged end here, without touching the labels.
    if (std::exchange(_lastShownLeftTime, left) == left) return;
    // Brings back the counter that ShowLives hid as soon as the infinite time has run out, without
    // waiting for a change of the count.
    if (left == 0 || !isInfinite) _livesCounter->Owner().SetActive(true);
    _liveRestoreTimerText->SetText(left > 0 ? SecondsToTimeString(left) : LocaleLibrary::Text("panels.lives.full"));
}

void LivesPanel::SetTextAlphaForBuyAnim(float alpha) {
    _livesCounter->SetColor(_livesCounter->GetColor().WithAlpha(alpha));
    _liveRestoreTimerText->SetColor(_liveRestoreTimerText->GetColor().WithAlpha(alpha));
}

} // namespace Quillmont::Game
