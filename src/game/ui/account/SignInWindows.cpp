/*
 * Fills and runs the three windows around a social sign-in: the choice of a service, the notice of
 * a failure and the present. Load sets the texts and takes the caller's callback, and
 * AttachListeners ties the buttons to their handlers. The choice window answers through _onDone,
 * while the other two report from a handler that runs once they are closed. Whether the present is
 * still due depends on fbRewardReceived in the player's save, which Close reads and Grant sets.
 */
#include "game/ui/account/SignInWindows.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/PlayerData.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

// --- With whom

DECLARE_COMPONENT(SocialLoginWindow, Ui::Window) {
    type.Field("description", &SocialLoginWindow::_description)
        .Field("loginButtonApple", &SocialLoginWindow::_loginButtonApple)
        .Field("loginButtonFb", &SocialLoginWindow::_loginButtonFb);
}

void SocialLoginWindow::Load(Action<ESocialService> onDone) {
    _onDone = std::move(onDone);
    // Closing without a choice answers None. The exchange empties _onDone, so the caller's
    // callback cannot be used a second time.
    OnceClosed(Bind(this, [this](Ui::BaseWindow&) { std::exchange(_onDone, nullptr)(ESocialService::None); }));
    Dummy().title->SetText(Locale("signIn.title"));
    _description->SetText(Locale("signIn.description"));
    _loginButtonApple->SetText(Locale("signIn.appleBtn"));
    _loginButtonFb->SetText(Locale("signIn.fbBtn"));
    const auto isOffered = [](ESocialService service) {
        // The list is held in a local so that find and end() work on the same one.
        const auto all = SocialLoginHelper::AvailablePlatforms();
        return std::ranges::find(all, service) != all.end();
    };
    // A service that is not in the list has its whole button object switched off, not merely
    // locked.
    _loginButtonApple->Owner().SetActive(isOffered(ESocialService::Apple));
    _loginButtonFb->Owner().SetActive(isOffered(ESocialService::Facebook));
}

void SocialLoginWindow::AttachListeners() {
    Window::AttachListeners();
    for (const auto& button : {_loginButtonApple, _loginButtonFb})
        ListenTo(*button, Bind(this, &SocialLoginWindow::OnServiceClick));
}

void SocialLoginWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _onDone = nullptr;
}

void SocialLoginWindow::OnServiceClick(Ui::BaseButton& button) {
    // Taken out before Close, or the closed handler set in Load would answer None ahead of the
    // real choice. The local copy also outlives the clearing of _onDone when the window is
    // destroyed.
    const auto onDone = std::exchange(_onDone, nullptr);
    Close();
    // Only two buttons are listened to, so whatever is not the Apple one counts as Facebook. A
    // third service would need its own case here.
    onDone(&button == _loginButtonApple.TryGet() ? ESocialService::Apple : ESocialService::Facebook);
}

// --- It has failed

DECLARE_COMPONENT(SocialLoginErrorWindow, Ui::Window) {
    type.Field("description", &SocialLoginErrorWindow::_description).Field("okBtn", &SocialLoginErrorWindow::_okBtn);
}

void SocialLoginErrorWindow::Load(Action<> callback) {
    Dummy().title->SetText(Locale("signInError.title"));
    _description->SetText(Locale("signInError.description"));
    _okBtn->SetText(Locale("signInError.okBtn"));
    OnceClosed([callback](Ui::BaseWindow&) { callback(); });
}

void SocialLoginErrorWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okBtn, Bind(this, &SocialLoginErrorWindow::OnCloseClick));
}

// --- Welcome

DECLARE_COMPONENT(SocialLoginRewardWindow, Ui::Window) {
    type.Field("hardCurrencyPanel", &SocialLoginRewardWindow::_hardCurrencyPanel)
        .Field("description", &SocialLoginRewardWindow::_description)
        .Field("reward", &SocialLoginRewardWindow::_reward)
        .Field("okBtn", &SocialLoginRewardWindow::_okBtn);
}

void SocialLoginRewardWindow::Load(ESocialService service, bool showCurrencyPanel, Action<> callback) {
    _service = service;
    _showCurrencyPanel = showCurrencyPanel;
    OnceClosed([callback](Ui::BaseWindow&) { callback(); });
    Dummy().title->SetText(Locale("signInReward.title"));
    _description->SetText(Locale("signInReward.description"));
    _okBtn->SetText(Locale("signInReward.okBtn"));
    // The same fbReward serves both services; _service only changes what Grant reports.
    const Drops drops = Drops::Known(ControlLibrary::Client()->fbReward);
    // Only the first money drop is shown: values of 50 and 10 give "50". The check comes first
    // because front() must not be called on an empty list.
    _reward->SetText(drops.money.empty() ? "" : std::to_string(drops.money.front().value));
}

void SocialLoginRewardWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okBtn, Bind(this, &SocialLoginRewardWindow::OnCloseClick));
}

void SocialLoginRewardWindow::BeginShow() {
    Window::BeginShow();
    if (_showCurrencyPanel) _hardCurrencyPanel->Show();
}

void SocialLoginRewardWindow::AnimateHide(Action<> onDone) {
    if (_showCurrencyPanel) _hardCurrencyPanel->Hide();
    Window::AnimateHide(std::move(onDone));
}

void SocialLoginRewardWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    if (restart) _hardCurrencyPanel->Dispose();
}

/// A second tap while it goes finds nothing more to give.
void SocialLoginRewardWindow::Close() {
    Window::Close();
    // The flag lives in the save, so a player who got the present in an earlier session closes the
    // window without another.
    if (!Player::Get().GetData().fbRewardReceived) Grant();
}

void SocialLoginRewardWindow::Grant() const {
    Player& player = Player::Get();
    const Drops drops = Drops::Known(ControlLibrary::Client()->fbReward);
    GameAnalyticsController::LogEvent(Records::CheckInMeta(_service == ESocialService::Apple, "reward", drops));
    // Set before the drops are applied, so a Close reached meanwhile grants nothing more. SaveData
    // comes last, so that one save holds both the flag and the goods.
    player.GetData().fbRewardReceived = true;
    drops.ApplyDrops(true);
    player.SaveData();
}

} // namespace Quillmont::Game
