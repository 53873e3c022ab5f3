/*
 * Changes single facts of the account in the save and asks for a write through SaveData. That only
 * marks the save, so several setters in a row end in one write. Some setters first check whether
 * there is anything to note. The queries at the end only read.
 */
#include "core/logging/Debug.h"
#include "engine/mechs/flow/FinishMech.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

void Player::SetPrivacyPolicyAccept() {
    _data->privacyAccept = true;
    SaveData();
}

void Player::SetFirebaseToken(const std::string& token) {
    _data->firebaseNotificationToken = token;
    SaveData();
}

void Player::SetIDFARequested() {
    // RequestTrackingAuthorization reads this and does not ask a second time.
    _data->idfaRequested = true;
    SaveData();
}

void Player::SetAvatar(Save::EAvatarType type, int libItemId) {
    _data->avatarData.avatarType = type;
    _data->avatarData.avatarLibItemId = libItemId;
    SaveData();
}

void Player::SetAvatarNickname(const std::string& nickname) {
    _data->avatarData.nickname = nickname;
    SaveData();
}

void Player::SetAfConversionData(const std::string& adset, const std::string& campaign,
                                 const std::string& attribution) {
    Core::Debug::LogFormat("SetAfConversionData adset={0} campaign={1} attribution={2}", adset, campaign, attribution);
    const auto set = [](std::string& field, const std::string& value) { return std::exchange(field, value) != value; };
    // The single | runs all three calls; with || a new adset would end the chain and leave the old
    // campaign and attribution in place.
    const bool isNews =
        set(_data->afAdset, adset) | set(_data->afCampaign, campaign) | set(_data->afAttribution, attribution);
    if (isNews) SaveData(); // it comes at every start
}

void Player::SetRef(const std::string& ref) {
    _data->ref = ref;
    SaveData();
}

void Player::SaveStarterVideoWatchingState() {
    _data->isStarterVideoWatched = true;
    SaveData();
}

void Player::AddTimeHack(int seconds) {
    _data->timeHack += seconds;
    SaveData();
}

void Player::TrySetCheaterFlag(int code) {
    // 0 means no flag: after code 1, a code 2 changes nothing and saves nothing.
    if (_data->cheater != 0) return;
    _data->cheater = code;
    SaveData();
}

void Player::AddBilling(const Save::BillingItem& item) {
    if (_data->billing.AddItem(item)) SaveData();
}

bool Player::IsAdmin() const { return _data->type == "admin"; }

const std::string& Player::PlayerId() const {
    // The answer is a reference, so the empty text must outlive the call.
    static const std::string none;
    return Settings ? Settings->PlayerId() : none;
}

std::vector<QuestController*> Player::QuestControllers() const {
    return HubQuests ? std::vector{Quests, HubQuests} : std::vector{Quests};
}

// Every reason but a win counts as failed, an aborted round included.
bool Player::FailedLastLevelInSession() const { return RoundFinishReason != Match3::EFinishReason::PlayerWonRound; }

} // namespace Quillmont::Game
