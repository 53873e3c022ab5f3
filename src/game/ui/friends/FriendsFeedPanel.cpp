/*
 * Shows friends in a sliding panel, where a card sends a request to one who plays or an invitation
 * to one who does not. When the panel is set up, the gift counters start anew if the day has
 * changed; before each showing the scroll gets the number of friends and calls Fill for its cards.
 * A click goes from the card's button through its OnAction event to the panel, which logs the
 * message and may give a gift. The counters live in the player's save, shared by the check and the
 * giving.
 */
#include "game/ui/friends/FriendsFeedPanel.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/ui/GameUIController.h"
#include "game/ui/friends/DayOfMonth.h"
#include "game/ui/friends/FriendGift.h"
#include "game/ui/friends/PlayerSocial.h"
#include "game/ui/hud/SidePanels.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

constexpr int GIFT_ACTION = 2;

// May be null when the library has no such action; CanTakeGift tests for that before anything is
// given.
const PlatformActionLibItem* GiftAction() { return PlatformActionLibrary::Get().GetItem(GIFT_ACTION); }
Save::OkGiftData& Gifts() { return Player::Get().GetData().okGiftData; }
const FriendsController& Friends() { return PlayerSocial::Get().Friends; }

} // namespace

// --- A friend

DECLARE_COMPONENT(FriendItem, Component) {
    type.Field("avatar", &FriendItem::_avatar)
        .Field("name", &FriendItem::_name)
        .Field("addFriendPlaceholder", &FriendItem::_addFriendPlaceholder)
        .Field("gift", &FriendItem::_gift)
        .Field("actionBtn", &FriendItem::_actionBtn);
}

void FriendItem::OnAwake() {
    _actionBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnAction.Raise(*this); }));
}

// The card keeps its own copy of the user, so it does not depend on the friend list staying as it
// is. The gift needs a request as well as canTakeGift, so an invitation never shows one.
void FriendItem::Load(const User& user, EPlatformActionType type, bool canTakeGift) {
    _friend = user;
    _actionType = type;
    _avatar->Load(&user, false);
    _name->SetText(user.FirstName);
    _addFriendPlaceholder->SetActive(type == EPlatformActionType::invite);
    _gift->SetActive(type == EPlatformActionType::request && canTakeGift);
}

// --- All of them

DECLARE_COMPONENT(FriendsFeedPanel, Ui::Panel) {
    type.Field("friendsScroll", &FriendsFeedPanel::_friendsScroll)
        .Field("mainContent", &FriendsFeedPanel::_mainContent)
        .Field("hideRibbonArrow", &FriendsFeedPanel::_hideRibbonArrow)
        .Field("hideRibbonButton", &FriendsFeedPanel::_hideRibbonButton)
        .Field("expandedPosition", &FriendsFeedPanel::_expandedPosition);
}

bool FriendsFeedPanel::IsWanted() {
    if (!PlayerSocial::TryGet() || Friends().FriendsCount() == 0) return false;
    const TargetingRules& hidden = ControlLibrary::Client()->friendsFeedPanel.hideOnLevels;
    // An empty rule list hides the panel from nobody, and is tested first so that CheckTargeting
    // is not asked about no rules at all.
    return hidden.empty() || !Player::Get().CheckTargeting(hidden);
}

void FriendsFeedPanel::PerformInit() {
    Panel::PerformInit();
    ResetGifts();
    _friendsScroll->OnFill.Add(Bind(this, &FriendsFeedPanel::Fill));
    _hideRibbonButton->AddClickListener(Bind(this, [this](Ui::BaseButton&) {
        // Only this button sets the mark; Expand and Collapse called from code leave it alone.
        IsUserInteracted = true;
        SlideTo(CurrentDisplayState == DisplayState::Expanded ? DisplayState::Collapsed : DisplayState::Expanded);
    }));
}

/// The limits are those of a day.
void FriendsFeedPanel::ResetGifts() {
    // The clock is multiplied by 1000 because DayOfMonth and the saved time count in milliseconds.
    const std::uint64_t now = static_cast<std::uint64_t>(IGameClock::Get().ServerOrDeviceNow()) * 1000;
    Save::OkGiftData& gifts = Gifts();
    if (DayOfMonth(now) == DayOfMonth(gifts.lastGenerateTime)) {
        Core::Debug::LogFormat("Get gift limit from save, current currentGiftCount {0}", gifts.currentGiftCount);
        return;
    }
    Core::Debug::Log("Reset friends gifts limit");
    gifts = {now, 0, {}};
    Player::Get().SaveData();
}

void FriendsFeedPanel::PerformBeforeShow() {
    Panel::PerformBeforeShow();
    _friendsScroll->InitData(Friends().FriendsCount());
}

/// Those who play come first.
void FriendsFeedPanel::Fill(int index, SceneObject& card) {
    // The scroll has one index over both lists: with three friends who play, index 2 is the last
    // of them and index 4 is entry 1 of the others.
    const int inGame = Friends().FriendsInGameCount();
    const bool plays = index < inGame;
    const User& user = plays ? Friends().GetFriendInGame(index) : Friends().GetFriendNotInGame(index - inGame);
    auto& item = card.Get<FriendItem>();
    // A card may be filled again for another friend; without Clear each filling would add a
    // listener, and one click would act several times.
    item.OnAction.Clear();
    item.OnAction.Add(Bind(this, &FriendsFeedPanel::OnAction));
    item.Load(user, plays ? EPlatformActionType::request : EPlatformActionType::invite, CanTakeGift(user));
}

void FriendsFeedPanel::SlideTo(DisplayState state) {
    constexpr float TIME = 0.3f, HALF_TURN = -180;
    constexpr Ui::DebugInfo INFO = "FriendsFeedPanel::SlideTo";
    // Set before the movement starts, so a click during the slide already turns it round.
    CurrentDisplayState = state;
    const bool isExpanded = state == DisplayState::Expanded;
    // The running slide is ended first, or two sequences would move the same objects towards
    // different places.
    _slide.Kill();
    _slide = Sequence::Create();
    _slide.Append(Ui::DOAnchorPosXDbg(*_mainContent, INFO, isExpanded ? _expandedPosition : 0, TIME));
    _slide.Join(Ui::DOLocalRotateDbg(*_hideRibbonArrow, INFO, {0, 0, isExpanded ? HALF_TURN : 0}, TIME));
    const auto* icons = GameUIController::Find<MainLeftSidePanel>();
    if (!icons) return;
    // The icons at the left make room only when they reach down to the panel; otherwise, and on
    // collapsing, they go back to 0.
    const float room = isExpanded && icons->ReachesDownTo(*_mainContent) ? _expandedPosition : 0;
    _slide.Join(Ui::DOAnchorPosXDbg(icons->Holder(), INFO, room, TIME));
}

/// No network takes messages yet: the log tells what it would be asked for.
void FriendsFeedPanel::OnAction(FriendItem& item) {
    // The clicked friend heads the list, and is excepted from the draw so as not to be named
    // twice. The others are at most five from the same group as that friend.
    const std::string except[] = {item.Friend().Uid};
    const bool isRequest = item.ActionType() == EPlatformActionType::request;
    std::vector<std::string> uids = {item.Friend().Uid};
    for (const User& user :
         isRequest ? Friends().GetRandomFriendsInGame(except, true) : Friends().GetRandomFriendsNotInGame(except, true))
        uids.push_back(user.Uid);
    Core::Debug::LogFormat(isRequest ? "OnClick_ActionBtn FriendItem Api.ShowNotification message={0} uids={1}"
                                     : "OnClick_ActionBtn FriendItem Api.ShowInvite message={0} uids={1}",
                           isRequest ? LocaleLibrary::Text("panels.friendsFeedPanel.notification")
                                     : LocaleLibrary::Text("panels.friendsFeedPanel.invite"),
                           Base::Join(uids, ";"));
    if (item.HasGift()) ApplyNotificationDrop(item);
}

// The order of the tests matters: an action whose gift is not empty has a first param and a first
// drop list, so the limit can be read from them. A friend whose uid is already noted brings
// nothing more until the reset.
bool FriendsFeedPanel::CanTakeGift(const User& user) const {
    const PlatformActionLibItem* action = GiftAction();
    const Save::OkGiftData& gifts = Gifts();
    return action && !GiftOf(*action).IsEmpty() &&
           gifts.currentGiftCount <= action->action.param.front().dropList.front().limit &&
           std::ranges::find(gifts.exceptedUids, user.Uid) == gifts.exceptedUids.end();
}

void FriendsFeedPanel::ApplyNotificationDrop(FriendItem& item) {
    // Asked again, because the card shows what was true when it was filled, and gifts from other
    // friends may have used up the limit since.
    if (!CanTakeGift(item.Friend())) return;
    Save::OkGiftData& gifts = Gifts();
    ++gifts.currentGiftCount;
    gifts.exceptedUids.push_back(item.Friend().Uid);
    // The count and the uid are saved before the gift is given, so the same friend is already
    // barred by the time the drop is applied.
    Player::Get().SaveData();
    item.HideGift();
    GiveFriendGift(*GiftAction(), item.GetTransform().Position(), "friend_panel");
}

} // namespace Quillmont::Game
