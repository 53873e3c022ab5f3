#pragma once
#include "game/ui/friends/Avatars.h"
#include "game/ui/friends/MailController.h"
#include "ui/framework/lists/InfiniteScroll.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game {

/// Gives something to a friend who plays, or invites one who does not.
class FriendItem final : public Platform::Component {
    COMPONENT(FriendItem)
public:
    Base::Event<FriendItem&> OnAction;

    void Load(const User& user, EPlatformActionType type, bool canTakeGift);
    const User& Friend() const { return _friend; }
    EPlatformActionType ActionType() const { return _actionType; }
    void HideGift() { _gift->SetActive(false); }
    bool HasGift() const { return _gift->IsActive(); }

protected:
    void OnAwake() override;

private:
    Platform::Ref<UserAvatar> _avatar;
    Platform::Ref<Platform::Label> _name;
    Platform::Ref<Platform::SceneObject> _addFriendPlaceholder, _gift;
    Platform::Ref<Ui::BaseButton> _actionBtn;
    User _friend;
    EPlatformActionType _actionType{};
};

/// The player's friends beside the home, behind a tab. Those who play bring a small gift, once a day each.
class FriendsFeedPanel final : public Ui::Panel {
    COMPONENT(FriendsFeedPanel)
public:
    enum class DisplayState : std::int32_t { Expanded = 0, Collapsed = 1 };
    DisplayState CurrentDisplayState = DisplayState::Collapsed;
    bool IsUserInteracted = false; ///< the player has pulled it out or pushed it back

    void Expand() { SlideTo(DisplayState::Expanded); }
    void Collapse() { SlideTo(DisplayState::Collapsed); }

    /// Whether the player has friends, and the library wants them to be seen.
    static bool IsWanted();

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformDispose() override { _slide.Kill(); }

private:
    void ResetGifts();
    void Fill(int index, Platform::SceneObject& card);
    void SlideTo(DisplayState state);
    void OnAction(FriendItem& item);
    bool CanTakeGift(const User& user) const;
    void ApplyNotificationDrop(FriendItem& item);

    Platform::Ref<Ui::InfiniteScroll> _friendsScroll;
    Platform::Ref<Platform::UiRect> _mainContent;
    Platform::Ref<Platform::Transform> _hideRibbonArrow;
    Platform::Ref<Ui::BaseButton> _hideRibbonButton;
    float _expandedPosition = 0;
    Platform::Sequence _slide;
};

} // namespace Quillmont::Game
