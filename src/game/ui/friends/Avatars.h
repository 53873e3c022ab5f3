#pragma once
#include "game/services/social/User.h"
#include "platform/net/WebRequest.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/BaseButton.h"

/// Small pictures of people: friends, and whom the player wants to be.
namespace Quillmont::Game {

struct AvatarsLibItem;
namespace Save {
enum class EAvatarType : std::int32_t;
}

/// A friend, as the network shows them. Until the picture is there, and when there is none, somebody like them.
class UserAvatar final : public Platform::Component {
    COMPONENT(UserAvatar)
public:
    /// The same user again changes nothing once the picture is there, unless it is to be fetched anew.
    void Load(const User* user, bool forceReload);

protected:
    void OnDestroyed() override { Stop(); }

private:
    void Stop();
    void ShowLoader(bool isLoading);
    void ShowDefault();
    void OnLoaded();

    Platform::Ref<Platform::Image> _avatar;
    Platform::Ref<Platform::SceneObject> _loaderIco;
    std::shared_ptr<const Platform::Sprite> _maleAvatar, _femaleAvatar;
    std::optional<User> _user;
    std::shared_ptr<Platform::WebRequest> _downloadAvatarRequest;
    bool _avatarLoaded = false;
};

/// One of the portraits that players may take: shows what its type names, and nothing of the others.
class SettingsAvatarItem : public Platform::Component {
    COMPONENT(SettingsAvatarItem)
public:
    virtual void Load(const AvatarsLibItem* libItem, Save::EAvatarType type);

protected:
    const AvatarsLibItem* LibItem() const { return _libItem; }
    Save::EAvatarType AvatarType() const { return _avatarType; }
    virtual void OnShown() {} ///< its picture may come later

private:
    void Show();

    Platform::Ref<Platform::SceneObject> _avatarMale, _avatarFemale;
    Platform::Ref<Platform::Image> _avatarImg;
    const AvatarsLibItem* _libItem = nullptr;
    Save::EAvatarType _avatarType{};
};

/// The same as a button that takes it.
class AvatarItem final : public SettingsAvatarItem {
    COMPONENT(AvatarItem)
public:
    void Load(const AvatarsLibItem* libItem, Save::EAvatarType type) override;

protected:
    void OnAwake() override;
    void OnShown() override;

private:
    void OnClick_SelectBtn(Ui::BaseButton&);

    Platform::Ref<Platform::Image> _border, _selectIco;
    Platform::Ref<Ui::BaseButton> _selectBtn;
    Platform::Ref<Platform::SceneObject> _fbBtn;
};

} // namespace Quillmont::Game
