#pragma once
#include "base/Callback.h"
#include "game/player/economy/Drops.h"
#include "game/player/library/BankLibraries.h"
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Platform {
class SceneObject;
class Transform;
} // namespace Quillmont::Platform

namespace Quillmont::Game {

/// What offers, events and passes have in common for whoever shows their windows when the player comes home.
class IHomeFeature {
public:
    using Done = Base::Action<>;
    virtual ~IHomeFeature() = default;

    virtual bool IsReadyToShow() const = 0;
    /// `onDone` is called once, when the window has closed.
    virtual void OpenWindow(bool manual, Done onDone) = 0;
    /// Its window opens: to be counted and saved.
    virtual void OnWindowShown() = 0;
};

class IHomeOffer : public IHomeFeature {
public:
    virtual bool NeedCheckLastShowTime() const { return true; }
    virtual std::int64_t LastWindowShowTime() const = 0; ///< 0: never
    virtual bool WasShownInSession() const = 0;
    /// Whether it wants its window when the player comes home, or when others are reminded of.
    virtual bool WantsToShowSpecialWindow(bool asReminder) const = 0;
    std::string placeForLogging;
};

class IHomeEvent : public IHomeFeature {
public:
    virtual bool WasEverShown() const = 0;
    virtual bool WasShownInSession() const = 0;
};

/// A battle pass.
class IHomePass : public IHomeFeature {
public:
    virtual bool WasShownInSession() const = 0;
    virtual bool WasEverShown() const = 0;
    virtual bool HasNewLevel() const = 0;
    virtual bool ReturnsFromPreview() const = 0;
    enum class EReason { SessionStart, NewLevel };
    virtual void SetReason(EReason reason) = 0; ///< for the report of the window that opens next

    // By the server's clock, in seconds.

    virtual std::int64_t StartStamp() const { return 0; }
    virtual std::int64_t EndStamp() const { return 0; }
    virtual std::int64_t LastTicketTime() const { return 0; } ///< of the last change of their number; 0: never

    virtual bool IsPurchased() const = 0;
    virtual bool IsAllAds() const { return false; } ///< films pay for it
    /// It brings turns to who has none left: a panel that offers it in this place. Null when it has none.
    virtual Platform::SceneObject* CreateTurnsPanel(Platform::Transform& /*place*/, Done /*onPurchased*/) {
        return nullptr;
    }
};

enum class EHomeEvent : std::uint8_t { MysteryCase, Collection, StickerAlbum, BattlePassDecor, MegaBoost, Gacha };

/// What single features have to say when the player comes home.
enum class EHomeNews : std::uint8_t {
    CollectionGrew,
    MysteryCaseRewards,
    FreeSticker,
    BattlePassTickets,
    BattlePassDecorDialogue,
    DailyBonus,
    GachaHasEnded,
};

/// Saves hard money of levels that were won, until the player opens it.
class IMoneyBox {
public:
    virtual ~IMoneyBox() = default;
    virtual int CollectedCoinCount() const = 0;
    virtual int MinCurrency() const = 0; ///< with which it may be opened
    virtual int MaxCurrency() const = 0;
    virtual void AddCollectedCoinCount(int count) = 0;
    virtual void SetPrevCollectedCoinCount(int count) = 0; ///< that the player has seen in it
};

/// A present from the makers of the game.
struct AdminReward {
    int id = 0;
    std::string title, text;
    Drops drop;
};

/// What comes and goes around the home. The answers here are those of a game without it.
class ILiveOps {
public:
    using Done = Base::Action<>;
    virtual ~ILiveOps() = default;

    virtual IHomeOffer* Offer(BankType) const { return nullptr; }
    virtual std::vector<BankType> ActiveOffers() const { return {}; }
    virtual IHomeEvent* Event(EHomeEvent) const { return nullptr; }
    virtual IHomePass* Pass(bool /*isShort*/) const { return nullptr; }
    virtual IMoneyBox* MoneyBox() const { return nullptr; } ///< while it may be shown
    /// Answers once, at once when there is nothing to tell.
    virtual void ShowNews(EHomeNews, Done onDone) const { onDone(); }

    /// Of a pass that has ended. Takes what it answers out of those that wait.
    virtual std::vector<Drops> TakePendingPassDrops(int /*atMost*/) const { return {}; }
    virtual bool HasPendingPassDrops() const { return false; }

    /// Those that the server has handed out at the last sign-in.
    virtual std::vector<AdminReward> AdminRewards() const { return {}; }
    virtual void TellAdminRewardTaken(int /*id*/) const {}

    static const ILiveOps& Get();
    static void Set(std::shared_ptr<const ILiveOps> liveOps); ///< none: the stand-in again
};

} // namespace Quillmont::Game
