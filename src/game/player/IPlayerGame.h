#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Game {

class QuestLibItem;

/// What the player's set-up asks of the rest of the game and of the device. The answers here are those of a game
/// without it. Those who are asked answer once, on any thread.
class IPlayerGame : public Base::Door<IPlayerGame> {
public:
    virtual ~IPlayerGame() = default;

    /// Whether skins of decor can be paid with ads at all.
    virtual bool CanEverShowAdsForDecor() const { return true; }
    /// The scene takes away what lay there before the quest.
    virtual void FixTrashQuest(const QuestLibItem&) const {}

    /// Some systems let an app follow its users elsewhere only when these agree; there it must be asked before ads.
    virtual bool HasTrackingQuestion() const { return false; }
    virtual double SystemVersion() const { return 0; }
    virtual bool IsTrackingAuthorized() const { return false; }
    virtual void RequestTrackingAuthorization(Base::Action<> onDone) const { onDone(); }
    /// Whether ads may be chosen for this user.
    virtual void RequestConsent(const std::vector<std::string>& /*testDevices*/, Base::Action<bool> onDone) const {
        onDone(false);
    }
};

} // namespace Quillmont::Game
