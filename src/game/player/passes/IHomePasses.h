#pragma once
#include "base/Door.h"
#include "game/player/IHomeFeature.h"
#include "game/player/economy/Drops.h"
#include <cstdint>
#include <vector>

namespace Quillmont::Platform {
class SceneObject;
class Transform;
} // namespace Quillmont::Platform

namespace Quillmont::Game {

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
    /// Only levels bring tickets: without any to come the player keeps what is earned, and is sold nothing more.
    virtual bool HasLevelsAhead() const { return true; }
    bool IsForSale() const { return !IsPurchased() && HasLevelsAhead(); }
    virtual bool IsAllAds() const { return false; } ///< films pay for it
    /// It brings turns to who has none left: a panel that offers it in this place. Null when it has none.
    virtual Platform::SceneObject* CreateTurnsPanel(Platform::Transform& /*place*/, Done /*onPurchased*/) {
        return nullptr;
    }
};

/// The battle passes, as those see them who show them when the player comes home. The answers here are those of a game
/// without any.
class IHomePasses : public Base::Door<IHomePasses> {
public:
    virtual ~IHomePasses() = default;
    virtual IHomePass* Pass(bool /*isShort*/) const { return nullptr; }
    /// Of a pass that has ended. Takes what it answers out of those that wait.
    virtual std::vector<Drops> TakePendingPassDrops(int /*atMost*/) { return {}; }
    virtual bool HasPendingPassDrops() const { return false; }
};

} // namespace Quillmont::Game
