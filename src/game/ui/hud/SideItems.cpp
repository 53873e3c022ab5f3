/*
 * Decides when three side buttons are seen and what a tap on them does. Each works out its
 * condition in ActivateAndUpdateVisibilityAtPanel and passes the result to SetVisibleAtPanel. The
 * mail button has this repeated when letters change, the tracking button when its window closes.
 */
#include "game/ui/hud/SideItems.h"
#include "core/server/RequestController.h"
#include "game/player/IPlayerGame.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/services/social/SocialLoginHelper.h"
#include "game/shell/windows/AccountWindows.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/ui/friends/PlayerSocial.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;

// --- Letters

DECLARE_COMPONENT(MailPanelItem, SidePanelItem) { type.Field("count", &MailPanelItem::_count); }

void MailPanelItem::OnAwake() {
    SidePanelItem::OnAwake();
    // Without the social part there is nothing to subscribe to, and the count below is taken as 0.
    if (PlayerSocial* social = PlayerSocial::TryGet())
        _letters =
            social->Mail.OnLettersChanged.Subscribe(Bind(this, &MailPanelItem::ActivateAndUpdateVisibilityAtPanel));
}

void MailPanelItem::ActivateAndUpdateVisibilityAtPanel() {
    const int count = PlayerSocial::TryGet() ? PlayerSocial::Get().Mail.LettersCount() : 0;
    _count->SetText(std::to_string(count));
    // Needs at least one letter as well as the player's targeting; with no letters the player is
    // not asked for.
    SetVisibleAtPanel(count > 0 && Player::Get().CheckTargeting(ControlLibrary::Client()->postbox.postboxLvl));
}

void MailPanelItem::OnClick() { OpenMailWindow(nullptr, true); }

// --- Signing in

DECLARE_COMPONENT(FacebookItem, SidePanelItem) {}

void FacebookItem::ActivateAndUpdateVisibilityAtPanel() {
    // The login helper is asked only once a request controller exists.
    SetVisibleAtPanel(Core::RequestController::TryGet() && SocialLoginHelper::Available() &&
                      !SocialLoginHelper::IsLoggedIn());
}

void FacebookItem::OnClick() { SocialLoginHelper::Login(nullptr); }

// --- Being followed

DECLARE_COMPONENT(AskIDFAItem, SidePanelItem) {}

void AskIDFAItem::ActivateAndUpdateVisibilityAtPanel() {
    const ControlClient::IDFA& settings = ControlLibrary::Client()->idfa;
    // Either window is reason enough to show the button, as long as the question applies and has
    // not been put yet.
    SetVisibleAtPanel(IPlayerGame::Get().HasTrackingQuestion() && !Player::Get().GetData().idfaRequested &&
                      (settings.rewardEnabled || settings.noRewardWindowEnabled));
}

void AskIDFAItem::OnClick() {
    RewardLibrary& rewards = RewardLibrary::Get();
    // Closing the window judges the button again, so it can go once the request is recorded.
    const Base::Action<> onClosed = Bind(this, &AskIDFAItem::ActivateAndUpdateVisibilityAtPanel);
    // If both windows are enabled, the one with rewards wins.
    if (ControlLibrary::Client()->idfa.rewardEnabled)
        OpenAskIDFAWindow(rewards.GetItemByTargeting("idfa_accept"), rewards.GetItemByTargeting("idfa_refused"),
                          onClosed, true);
    else OpenAskIDFANoRewardWindow(onClosed, true);
}

} // namespace Quillmont::Game
