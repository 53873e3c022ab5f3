#pragma once
#include "base/Door.h"
#include "game/player/economy/Drops.h"
#include <string>
#include <vector>

namespace Quillmont::Game {

/// A present from the makers of the game.
struct AdminReward {
    int id = 0;
    std::string title, text;
    Drops drop;
};

/// Presents that the server has handed out at the last sign-in.
class IServerPresents : public Base::Door<IServerPresents> {
public:
    virtual ~IServerPresents() = default;
    virtual std::vector<AdminReward> AdminRewards() const { return {}; }
    virtual void TellAdminRewardTaken(int /*id*/) const {}
};

} // namespace Quillmont::Game
