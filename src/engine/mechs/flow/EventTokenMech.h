#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

struct IEventTokenMechListener {
    virtual void OnDestroyToken(Tile& tile) = 0;
    virtual void OnTokenAddedToTile(Tile& tile) = 0;
};

/// While an event of the game runs, some simple tiles carry its tokens. They count when their tile dies.
class EventTokenMech final : public BaseMech,
                             public IEventTokenMech,
                             public ITileKillListenMech,
                             public IGoalReactMech {
public:
    static constexpr int ID = MechId::EVENT_TOKEN;
    IEventTokenMechListener* listener = nullptr;

    void Load(Level& level) override;
    void Start() override;
    void TryAddTokenToTile(Tile& tile) override;
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    void ReactOnRoundGoalProgressChanged() override;

    bool IsEnabled() const { return _isEnabled; }
    bool IsTileContainsToken(const Tile& tile) const;
    const std::vector<Tile*>& TokenedTiles() const { return _tokenedTiles; } ///< in the order in which they got theirs
    int CollectedTokensCount() const { return _collectedTokensCount; }

    void KeepState(StateKeeper& keeper) override;

private:
    bool _isEnabled = false;
    bool _allGoalsCompleted = false;
    int _collectedTokensCount = 0;
    std::vector<Tile*> _tokenedTiles;
};

} // namespace Quillmont::Match3
