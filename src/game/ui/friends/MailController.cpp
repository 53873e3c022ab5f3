/*
 * Makes up letters from friends and keeps them for a day. ReloadData must supply the save before
 * Init, which either restores the saved letters or generates new ones, depending on the day. The
 * save holds only ids, so restoring looks up the letter, its action and the friend again. Removing
 * a letter rewrites the save and raises OnLettersChanged. A separate pair of flag and counter
 * limits how often the window opens by itself.
 */
#include "game/ui/friends/MailController.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/ui/friends/DayOfMonth.h"
#include "game/ui/friends/FriendsController.h"
#include "platform/scene/EnumNames.h"
#include <map>

namespace Quillmont::Game {
namespace {

const ControlClient::PostboxControls& Limits() { return ControlLibrary::Client()->postbox; }

// The library's spelling is lowered to match the enum names, so "Invite" gives invite; an unknown
// word gives nothing.
std::optional<EPlatformActionType> TypeOf(const PlatformActionLibItem& item) {
    return Platform::FindEnum<EPlatformActionType>(Base::ToLower(item.action.type));
}

/// What somebody gets for it; null when it is not meant for the player, or brings nothing.
const PlatformActionLibItem::DropList* GiftOf(const PlatformActionLibItem& item) {
    if (item.action.param.empty()) return nullptr;
    const PlatformActionLibItem::PlatformParam& param = item.action.param.front();
    if (!Player::Get().CheckTargeting(param.targeting)) return nullptr;
    return param.dropList.empty() || param.dropList.front().drop.empty() ? nullptr : &param.dropList.front();
}

} // namespace

void MailController::ReloadData(Save::PlayerData& data) { _fakeMailData = &data.fakeMail; }

std::vector<LetterInfo> MailController::Kinds() {
    std::vector<LetterInfo> kinds;
    // A letter whose action is not in the library is left out, so both pointers of a LetterInfo
    // made here are set.
    for (const FakeMailLibItem& letter : FakeMailLibrary::Get().EnumerateItems())
        if (const PlatformActionLibItem* action = PlatformActionLibrary::Get().GetItem(letter.platformAction))
            kinds.push_back({&letter, action});
    return kinds;
}

void MailController::Init() {
    NeedToShowWindowOnStart = true;
    _serverTime = static_cast<std::uint64_t>(IGameClock::Get().ServerOrDeviceNow()) * 1000;
    _letters.clear();
    const std::vector<LetterInfo> kinds = Kinds();
    if (kinds.empty()) return;
    const auto last = static_cast<std::uint64_t>(_fakeMailData->lastGenerateTime);
    // Zero means that no letters were ever made. It needs its own test, since time 0 falls on day
    // 1 and would pass for today on the first of a month.
    if (last != 0 && DayOfMonth(_serverTime) == DayOfMonth(last)) {
        Restore();
    } else {
        Generate(kinds);
        _fakeMailData->lastGenerateTime = static_cast<std::int64_t>(_serverTime);
        Store();
    }
    OnLettersChanged.Raise();
}

void MailController::Restore() {
    for (const Save::FakeMailInfo& info : _fakeMailData->fakeMailInfo) {
        const FakeMailLibItem* letter = FakeMailLibrary::Get().GetItem(info.fakeMailLibItemId);
        const PlatformActionLibItem* action = PlatformActionLibrary::Get().GetItem(info.platformLibItemId);
        const auto type = letter && action ? TypeOf(*action) : std::nullopt;
        // The friend is checked first because GetFriend throws for a uid that is no longer in the
        // list. Such letters are skipped here, but stay in the save until the next Store.
        if (type && _friends.IsExists(info.userId))
            _letters.push_back({_friends.GetFriend(info.userId), {letter, action}, *type});
    }
}

/// Kinds take turns, each with the next friend whom it suits.
void MailController::Generate(const std::vector<LetterInfo>& kinds) {
    const int limit = Limits().postboxLimit;
    std::map<int, int> counts; // by the action
    std::size_t nextInGame = 0, nextNotInGame = 0;
    // The number of letters is checked between passes, not after each letter. The pass count is
    // bounded too, so the loop ends even when no kind can add anything.
    for (int pass = 0; pass < limit && LettersCount() < std::min(_friends.FriendsCount(), limit); ++pass) {
        for (const LetterInfo& kind : kinds) {
            // Counted by action, so kinds with the same action share its limit. With a limit of 2
            // and two such kinds, the first pass counts 1 and 2 and both may write; the second
            // counts 3 and 4 and both are skipped.
            const int count = ++counts[kind.PlatformLibItem->id];
            const PlatformActionLibItem::DropList* gift = GiftOf(*kind.PlatformLibItem);
            if (!gift || count > gift->limit) continue;
            const auto type = TypeOf(*kind.PlatformLibItem);
            if (!type) {
                Core::Debug::LogError("Undefined platform action type");
                continue;
            }
            const bool isRequest = *type == EPlatformActionType::request;
            const std::vector<User>& users = isRequest ? _friends.InGameFriends() : _friends.NotInGameFriends();
            // A reference, so the step below moves the shared position. All kinds of one group go
            // on from there, and no entry of a list is used twice.
            std::size_t& next = isRequest ? nextInGame : nextNotInGame;
            if (next < users.size()) _letters.push_back({users[next++], kind, *type});
        }
    }
}

void MailController::Store() {
    _fakeMailData->fakeMailInfo.clear();
    for (const Letter& letter : _letters)
        _fakeMailData->fakeMailInfo.push_back(
            {letter.Info.FakeMailLib->id, letter.Info.PlatformLibItem->id, letter.User.Uid});
    DispatchInternalDataChanged();
}

// The letter passed in may be an element of _letters, as GetLetter returns one; it is not read
// after the erase. If no letter has that uid, nothing is saved or raised.
void MailController::RemoveLetter(const Letter& letter) {
    const auto found = std::ranges::find(_letters, letter.User.Uid,
                                         [](const Letter& each) -> const std::string& { return each.User.Uid; });
    if (found == _letters.end()) return;
    _letters.erase(found);
    Store();
    OnLettersChanged.Raise();
}

// Both conditions must hold: ResetOrvelWindowsFlags clears the flag but not the counter. With a
// showCountInSession of 2, the window comes no more after two showings, even when the flag is
// reset.
bool MailController::CanShowAutomaticMailWindow() const {
    return !AutomaticMailWindowShowed && _automaticMailWindowCounter < Limits().showCountInSession;
}

void MailController::OnAutomaticWindowShowed() {
    AutomaticMailWindowShowed = true;
    if (_automaticMailWindowCounter < Limits().showCountInSession) ++_automaticMailWindowCounter;
}

} // namespace Quillmont::Game
