#pragma once
#include <vector>

namespace Quillmont::Game {

struct BoostLibItem;

/// A boost that the player takes into the level.
struct StartLevelBoostInfo {
    const BoostLibItem* boost = nullptr;
    bool isFree = false; ///< costs none of those that the player has
};

/// A window from which a level begins. Whoever offers or sells boosts for it changes its list.
class IStartLevelWindow {
public:
    virtual ~IStartLevelWindow() = default;

    std::vector<StartLevelBoostInfo> ChosenBoosts;
    int LastGotBoostAfterAdv = 0; ///< won by an advertisement in this window

    bool IsChosen(int boostId) const;
    /// Nothing when it is chosen already.
    void Choose(const BoostLibItem& boost, bool isFree);
    void Unchoose(int boostId);
};

} // namespace Quillmont::Game
