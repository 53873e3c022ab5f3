/*
 * Shows portraits of friends and of the player's own choices. UserAvatar downloads a friend's
 * picture over the web and falls back to a male or female sprite; it holds at most one request,
 * which is let go before a new one starts. SettingsAvatarItem switches between three views, and
 * its picture comes from a bundle through a callback that may find the item already reloaded.
 * AvatarItem adds the selection mark and the click that stores the choice in the player.
 */
#include "game/ui/friends/Avatars.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/draw/OutsidePicture.h"
#include "platform/draw/Sprite.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Save::EAvatarType;

// --- Friends

DECLARE_COMPONENT(UserAvatar, Component) {
    type.Field("avatar", &UserAvatar::_avatar)
        .Field("loaderIco", &UserAvatar::_loaderIco)
        .Field("maleAvatar", &UserAvatar::_maleAvatar)
        .Field("femaleAvatar", &UserAvatar::_femaleAvatar);
}

// The user is copied, so the pointer need only live for this call. The shortcut compares the uid
// alone: a changed picture link for the same uid is fetched only with forceReload. While a
// download still runs, _avatarLoaded is false, so the same user starts it again.
void UserAvatar::Load(const User* user, bool forceReload) {
    constexpr float PATIENCE = 8;
    if (!forceReload && user && _user && _avatarLoaded && _user->Uid == user->Uid) return;
    Stop();
    _avatarLoaded = false;
    _user = user ? std::optional(*user) : std::nullopt;
    const bool hasPicture = _user && !_user->PicLink50x50.empty();
    // This also switches the image back on when there is no picture, as an earlier load may have
    // left the loader in its place.
    ShowLoader(hasPicture);
    if (!hasPicture) return ShowDefault();
    _downloadAvatarRequest = WebRequest::Get(_user->PicLink50x50);
    _downloadAvatarRequest->SetTimeout(PATIENCE);
    _downloadAvatarRequest->WhenDone(Bind(this, &UserAvatar::OnLoaded));
    _downloadAvatarRequest->Send();
}

void UserAvatar::Stop() {
    // The member is already null when Abort runs, so the request cannot be aborted twice.
    if (_downloadAvatarRequest) std::exchange(_downloadAvatarRequest, nullptr)->Abort();
}

/// What comes is no picture, or a broken one, for all we know.
void UserAvatar::OnLoaded() {
    constexpr int MOST_SIDE = 1024; // fifty would do
    // Emptying the member leaves Stop nothing to abort, while the local pointer keeps the request
    // alive until its body is read.
    const auto request = std::exchange(_downloadAvatarRequest, nullptr);
    ShowLoader(false);
    std::string error = request->Result() == WebRequest::EResult::Success
                            ? std::string()
                            : Base::Format("{0} {1}", NameOf(request->Result()), request->Status());
    // The flag is set last, so whatever is thrown while reading or building the sprite leaves it
    // false and leads to the default below.
    try {
        if (error.empty()) {
            Pixels pixels = ReadOutsidePicture(request->Body(), MOST_SIDE);
            _avatar->SetSprite(std::make_shared<Sprite>(std::make_shared<Texture>("avatar", std::move(pixels))));
            _avatarLoaded = true;
        }
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    if (_avatarLoaded) return;
    // _user is set here, because a request starts only for a user with a picture link.
    Core::Debug::LogWarning("Невозможно загрузить аватар для uid, ставим default " + _user->Uid + ": " + error);
    ShowDefault();
}

void UserAvatar::ShowLoader(bool isLoading) {
    _loaderIco->SetActive(isLoading);
    _avatar->Owner().SetActive(!isLoading);
}

void UserAvatar::ShowDefault() {
    _avatar->SetSprite(_user && _user->Gender == UserGender::Female ? _femaleAvatar : _maleAvatar);
}

// --- The player

DECLARE_COMPONENT(SettingsAvatarItem, Component) {
    type.Field("avatarMale", &SettingsAvatarItem::_avatarMale)
        .Field("avatarFemale", &SettingsAvatarItem::_avatarFemale)
        .Field("avatarImg", &SettingsAvatarItem::_avatarImg);
}

// Item and type are stored first, because the picture callback compares them with what it was
// started for.
void SettingsAvatarItem::Load(const AvatarsLibItem* libItem, EAvatarType type) {
    _libItem = libItem;
    _avatarType = type;
    if (type != EAvatarType::Image) return Show();
    const NpcSkinLibItem* skin = libItem ? NpcSkinLibrary::Get().GetItem(libItem->skin) : nullptr;
    if (!skin) return;
    const auto show = [this, libItem](std::shared_ptr<const Sprite> picture) {
        // If item A is loaded and then B, a late picture for A finds _libItem pointing to B and is
        // dropped.
        if (!picture || _libItem != libItem || _avatarType != EAvatarType::Image) return;
        _avatarImg->SetSprite(std::move(picture));
        Show();
    };
    LoadBundlePicture(skin->AssetBundle(), "preview_small_" + Base::ToLower(skin->systemId), Bind(this, show));
}

// Each view is set on every call, so a reused item keeps nothing of its former type. Facebook
// turns all three off, and OnShown then lets the subclass add its own parts.
void SettingsAvatarItem::Show() {
    _avatarMale->SetActive(_avatarType == EAvatarType::Male);
    _avatarFemale->SetActive(_avatarType == EAvatarType::Female);
    _avatarImg->Owner().SetActive(_avatarType == EAvatarType::Image);
    OnShown();
}

DECLARE_COMPONENT(AvatarItem, SettingsAvatarItem) {
    type.Field("border", &AvatarItem::_border)
        .Field("selectIco", &AvatarItem::_selectIco)
        .Field("selectBtn", &AvatarItem::_selectBtn)
        .Field("fbBtn", &AvatarItem::_fbBtn);
}

void AvatarItem::OnAwake() { _selectBtn->AddClickListener(Bind(this, &AvatarItem::OnClick_SelectBtn)); }

// The mark needs both type and id to match, since the same library item can be offered under
// several types. Without an item it stays as it was.
void AvatarItem::Load(const AvatarsLibItem* libItem, EAvatarType type) {
    SettingsAvatarItem::Load(libItem, type);
    const Save::AvatarData& chosen = Player::Get().GetData().avatarData;
    if (libItem) _selectIco->Owner().SetActive(chosen.avatarType == type && chosen.avatarLibItemId == libItem->id);
}

// Runs inside the base Load for every type but Image, where it waits for the picture; it therefore
// relies only on the stored type.
void AvatarItem::OnShown() {
    _border->Owner().SetActive(AvatarType() != EAvatarType::Facebook);
    _fbBtn->SetActive(AvatarType() == EAvatarType::Facebook);
}

void AvatarItem::OnClick_SelectBtn(Ui::BaseButton&) {
    if (LibItem()) Player::Get().SetAvatar(AvatarType(), LibItem()->id);
}

} // namespace Quillmont::Game
