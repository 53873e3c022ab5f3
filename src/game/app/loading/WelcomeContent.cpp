/*
 * Creates and runs the part of the loading screen that comes from bundles: a panel with two
 * buttons, a build label and a player id label. OnAssetsControllerReady makes the content,
 * ActivateButtons then wires the buttons, and the hide causes switch the panel off and on. The
 * content and the player id may become ready in either order, and the later of the two fills the
 * label. Restart takes everything back, so the same object can go through the sequence again.
 */
#include "game/app/loading/WelcomeContent.h"
#include "base/Text.h"
#include "core/library/BundleLibrary.h"
#include "core/logging/Debug.h"
#include "game/services/server/IServerSteps.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/device/OperatingSystem.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;

void LoadingScreenFrontUiDynamicContentHelper::OnAssetsControllerReady() {
    CreateContent();
    TryShowPlayerId();
}

void LoadingScreenFrontUiDynamicContentHelper::CreateContent() {
    constexpr float SCALE_ON_WIDE_SCREENS = 0.8f;
    // The exchange tests and sets in one step: a second creation without DestroyContent in between
    // throws instead of leaving two sets of objects on the screen.
    if (std::exchange(_contentCreated, true)) throw Base::Error("content already created!");
    const auto add = [this](const char* name) -> SceneObject& {
        return Assets::Get<Template>(name)->Instantiate(&_parent.GetTransform());
    };
    SceneObject& panel = add("WelcomeScreenButtonsPanel");
    // The panel stays off until ActivateButtons, since the buttons have no click listeners from
    // here before that.
    panel.SetActive(false);
    const float scale = Screen::IsPortrait() ? 1 : SCALE_ON_WIDE_SCREENS;
    panel.GetTransform().SetLocalScale({scale, scale, scale});
    _buttonsPanel = panel;
    _playBtn = panel.FindChild("playBtn")->Get<Ui::SimpleTextButton>();
    const SceneObject& social = *panel.FindChild("socialLoginBtn");
    _socialLoginBtn = social.Get<Ui::SimpleTextButton>();
    social.FindChild("labelGroup/logo")->SetActive(IServerSteps::Get().FacebookOnly());
    // This child may be absent from the template, and ActivateButtons tests _saveTitle for that
    // reason. The children looked up above must exist.
    if (const SceneObject* title = social.FindChild("descriptionLabel")) _saveTitle = title->Get<Label>();

    _buildVersionText = add("WelcomeScreenBuildNumber").Get<Label>();
    const std::string& variant = Core::BundleLibItem::PREFERRED_ASSET_VARIANT;
    // Version 1.2 with variant hd gives "build: 1.2:[hd]"; with an empty variant the second
    // argument goes unused and the text is "build: 1.2".
    _buildVersionText->SetText(
        Base::Format(variant.empty() ? "build: {0}" : "build: {0}:[{1}]", OperatingSystem::GameVersion(), variant));
    _playerIdText = add("WelcomeScreenUserId").Get<Label>();
}

void LoadingScreenFrontUiDynamicContentHelper::OnPlayerIdReady() {
    _playerIdIsReady = true;
    TryShowPlayerId();
}

void LoadingScreenFrontUiDynamicContentHelper::TryShowPlayerId() {
    if (!_contentCreated || !_playerIdIsReady) return;
    if (!_playerIdText) return Core::Debug::LogWarning("playerIdText is null");
    const Player* player = Player::TryGet();
    // Without a player or his settings the label shows "id: " with nothing after it.
    const bool isKnown = player && player->Settings;
    _playerIdText->SetText("id: " + (isKnown ? std::to_string(player->Settings->Id()) : std::string()));
}

void LoadingScreenFrontUiDynamicContentHelper::ActivateButtons(bool enableSocialBtn, Done onPlayBtnClick,
                                                               Done onSocialLoginBtnClick) {
    if (!_contentCreated) throw Base::Error("content is not created yet!");
    // Activating twice would add a second click listener to each button, so DeactivateButtons must
    // come in between.
    if (std::exchange(_buttonsActivated, true)) throw Base::Error("buttons already activated!");
    const auto activate = [](Ui::SimpleTextButton& button, const std::string& text, const char* state, Done onClick) {
        button.Owner().SetActive(true);
        button.SetText(text);
        button.Show();
        button.Owner().Get<Animator>().Play(state);
        button.AddClickListener([onClick](Ui::BaseButton&) { onClick(); });
    };
    _buttonsPanel->SetActive(true);
    // The play button's height depends on its company: y is -70 with the social button shown and
    // -167 when it stands alone.
    _playBtn->Owner().GetRect().SetAnchoredPosition({392, enableSocialBtn ? -70.0f : -167.0f});
    activate(*_playBtn, LocaleLibrary::Text("overlays.welcome.playBtn"), "PlayOn", std::move(onPlayBtnClick));
    GameAnalyticsController::LogEvent(Records::GameStartMeta("play_button_available"));
    _socialLoginBtn->Owner().SetActive(enableSocialBtn);
    if (!enableSocialBtn) return;
    if (_saveTitle) _saveTitle->SetText(LocaleLibrary::Text("overlays.welcome.saveTitle"));
    activate(*_socialLoginBtn, LocaleLibrary::Text("overlays.welcome.fbBtn"), "LoginOn",
             std::move(onSocialLoginBtnClick));
}

void LoadingScreenFrontUiDynamicContentHelper::DeactivateButtons() {
    // Does nothing when the buttons are not active, so Restart may call it in any state.
    if (!std::exchange(_buttonsActivated, false)) return;
    _buttonsPanel->SetActive(false);
    for (const auto& button : {_playBtn, _socialLoginBtn}) {
        // Listeners are taken off here because the next ActivateButtons adds new ones to the same
        // buttons.
        button->RemoveAllListeners();
        button->Hide();
    }
}

void LoadingScreenFrontUiDynamicContentHelper::RequireButtons() const {
    if (!_buttonsActivated) throw Base::Error("buttons not activated!");
}

void LoadingScreenFrontUiDynamicContentHelper::AddButtonsHideCause() {
    RequireButtons();
    // Causes are counted. With two added, removing one leaves 1 and the panel stays off; removing
    // the other gives 0 and shows it again. One removal too many throws.
    if (++_buttonsHideCauseCount == 1) _buttonsPanel->SetActive(false);
}

void LoadingScreenFrontUiDynamicContentHelper::RemoveButtonsHideCause() {
    RequireButtons();
    if (--_buttonsHideCauseCount < 0) throw Base::Error("counter error!");
    if (_buttonsHideCauseCount == 0) _buttonsPanel->SetActive(true);
}

void LoadingScreenFrontUiDynamicContentHelper::DestroyContent() {
    if (!std::exchange(_contentCreated, false)) return;
    // The buttons and the title are children of the panel, so only the panel is listed for them.
    for (SceneObject* object : {_buttonsPanel.TryGet(), _buildVersionText ? &_buildVersionText->Owner() : nullptr,
                                _playerIdText ? &_playerIdText->Owner() : nullptr})
        if (object) object->Destroy();
}

void LoadingScreenFrontUiDynamicContentHelper::Restart() {
    // The buttons must be deactivated first, as that works on the panel and the buttons which
    // DestroyContent then destroys.
    DeactivateButtons();
    DestroyContent();
    _playerIdIsReady = false;
    // Open causes are dropped here, since RemoveButtonsHideCause throws once the buttons are
    // inactive.
    _buttonsHideCauseCount = 0;
}

} // namespace Quillmont::Game
