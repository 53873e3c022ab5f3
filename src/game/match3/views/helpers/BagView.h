#pragma once
#include "game/match3/views/SimpleTileView.h"

namespace Quillmont::Game::M3 {

/// The reward of a win streak. The engine has put everything in its place already; people see a bag slide on to the
/// board, and all of it jump out to where it belongs. Nobody can play until the last piece has landed.
class BagView final : public Base::Trackable {
public:
    /// Makes room for a boost tile; it can be seen until that one lands.
    void AddKilledTile(Tile& tile, int boostMechId);
    void AddBoost(const BoardCell& cell, Tile& boostTile);
    void AddTurns(int count);
    void Show();
    void Clear();

private:
    /// A boost tile on its way; a bag holds one of each kind.
    struct BoostDrop {
        const BoardCell* spawnCell = nullptr;
        TileRef boostTile;
        SimpleTileView* killedTileView = nullptr;
        int killedTileColorId = 0;
    };

    BoostDrop& DropOf(int boostMechId);
    void ShowDrops(M3GfxAnimation& bag);
    void ShowBoostFlight(BoostDrop& drop, SceneObject& inBag);
    void OnBoostLanded(BoostDrop& drop);
    void ShowTurnsFlight(SceneObject& inBag);
    void OnDropLanded();

    std::array<BoostDrop, 4> _boostDrops; ///< in the order of their mechs, and of their pictures in the bag
    int _addTurnCount = 0;
    int _leftDropCount = 0;
    bool _isInputLocked = false;
};

} // namespace Quillmont::Game::M3
