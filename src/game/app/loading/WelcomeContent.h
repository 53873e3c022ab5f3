#pragma once
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// What the loading screen shows once the windows' bundle is there: the buttons to play and to sign in, the program's
/// number and the player's.
class LoadingScreenFrontUiDynamicContentHelper final {
public:
    using Done = Base::Action<>;

    explicit LoadingScreenFrontUiDynamicContentHelper(Platform::Component& parent) : _parent(parent) {}

    void OnAssetsControllerReady();
    void OnPlayerIdReady();

    void ActivateButtons(bool enableSocialBtn, Done onPlayBtnClick, Done onSocialLoginBtnClick);
    void DeactivateButtons();
    /// The buttons are hidden while there is any cause.
    void AddButtonsHideCause();
    void RemoveButtonsHideCause();
    void Restart();

private:
    void CreateContent();
    void DestroyContent();
    void TryShowPlayerId();
    void RequireButtons() const;

    Platform::Component& _parent;
    Platform::Ref<Platform::SceneObject> _buttonsPanel;
    Platform::Ref<Ui::SimpleTextButton> _playBtn, _socialLoginBtn;
    Platform::Ref<Platform::Label> _saveTitle, _buildVersionText, _playerIdText;
    bool _playerIdIsReady = false, _contentCreated = false, _buttonsActivated = false;
    int _buttonsHideCauseCount = 0;
};

} // namespace Quillmont::Game
