#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/services/social/User.h"

namespace Quillmont::Game {

class FriendsController;
struct FakeMailLibItem;
struct PlatformActionLibItem;
namespace Save {
struct FakeMailData;
}

/// What a player can do for a friend: bring one who does not play, or help one who does.
enum class EPlatformActionType : std::int32_t { invite = 0, request = 1 };

/// A kind of letter, and what its button does.
struct LetterInfo {
    const FakeMailLibItem* FakeMailLib = nullptr;
    const PlatformActionLibItem* PlatformLibItem = nullptr;
};

struct Letter {
    Game::User User;
    LetterInfo Info;
    EPlatformActionType ActionType{};
};

/// The letters that friends seem to have written. There are new ones every day; until then those that were not answered
/// stay, also when the game starts again.
class MailController final : public PlayerSubcontroller {
public:
    explicit MailController(const FriendsController& friends) : _friends(friends) {}

    Base::Event<> OnLettersChanged;

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override { _fakeMailData = nullptr; }
    void Init() override; ///< when the friends are known
    void Dispose() override {}

    int LettersCount() const { return static_cast<int>(_letters.size()); }
    const Letter& GetLetter(int index) const { return _letters.at(static_cast<std::size_t>(index)); }
    void RemoveLetter(const Letter& letter); ///< the first one of the same friend

    // The window may come by itself, so often while the game runs.

    bool NeedToShowWindowOnStart = false;
    bool AutomaticMailWindowShowed = false;
    bool CanShowAutomaticMailWindow() const;
    void OnAutomaticWindowShowed();
    void ResetOrvelWindowsFlags() { AutomaticMailWindowShowed = false; }

private:
    static std::vector<LetterInfo> Kinds();
    void Restore();
    void Generate(const std::vector<LetterInfo>& kinds);
    void Store();

    const FriendsController& _friends;
    std::vector<Letter> _letters;
    Save::FakeMailData* _fakeMailData = nullptr;
    std::uint64_t _serverTime = 0; ///< milliseconds, when the letters came
    int _automaticMailWindowCounter = 0;
};

} // namespace Quillmont::Game
