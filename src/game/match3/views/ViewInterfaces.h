#pragma once
#include "engine/mechs/flow/Goal.h"
#include "game/match3/gfx/M3ColorItemSet.h"
#include <variant>

namespace Quillmont::Match3 {
class Towel;
}

/// What views may take part in. The round view finds them by these.
namespace Quillmont::Game::M3 {

class TileView;

/// Covers that hold tiles in their places.
struct ITileMobilityAffectMechView {
    virtual bool AllowsTileMobilityAtCell(const BoardCell& targetCell) const = 0;
};

/// The colour of effects for tiles that have none of the five.
struct ITileFxColorProvideMechView {
    virtual Color GetFxColorByTile(const Tile& tile) const = 0;
};

/// What became of a destroyed tile.
struct TileDestruction {
    bool isHandled = false;     ///< nobody else shows it
    bool keepsTileView = false; ///< whoever handled it releases the view later
};

/// Shows how tiles go. Asked for each tile that is destroyed, the lowest order first, until one handles it.
struct ITileDestroyingMechView {
    virtual int ViewDestroyOrder() const = 0;
    virtual TileDestruction TryShowDestroyTile(Tile& tile) = 0;
};

/// The place of the destroying views.
namespace ViewDestroyOrder {
inline constexpr int GOAL = 0;
inline constexpr int COMBO = 1;
inline constexpr int MATCH = 2;
inline constexpr int BOOST_TILE = 3;
} // namespace ViewDestroyOrder

/// Elements that answer when they are tapped. The lowest order is asked first; one of order UNDER_TILE keeps the tap
/// from the tile.
struct ITappedMechView {
    static constexpr int UNDER_TILE = 0, BLANKET = 10, ELEMENT = 20, BUBBLE = 30;
    virtual int TapEffectOrder() const { return ELEMENT; }
    /// True when the element is there and answered.
    virtual bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint tapPoint) = 0;
};

/// The same for tiles.
struct ITappedTileView {
    virtual void ShowTapEffect() = 0;
};

/// Boost tiles that are born before everybody's eyes.
struct ISpawnableTileView {
    virtual void ShowStartSpawn() = 0; ///< by a start boost
    virtual void ShowMatchSpawn() = 0;
    virtual void ShowColorBombSpawn() = 0; ///< by a colour bomb; it is about to go off
};

/// Something that hangs on a tile and moves with it: a bubble, a token.
struct ITileViewElement {
    virtual void ShowIdle() = 0;
    virtual void Freeze() = 0;
    virtual void Unfreeze() = 0;
    virtual void ShowConveyor() = 0;
};

/// Tiles that match by colour.
struct IColoredTileView {
    /// Before the tile leaves the board: its place in the match, and what ShowMatch will need.
    virtual void SaveDataForShowMatch(int index) = 0;
    virtual int SavedForShowMatchIndex() const = 0;
    virtual void ShowMatch(float delay) = 0;
    /// Hands over what it shows, so that it can become a part of a boost tile; null when there is nothing.
    virtual M3GfxAnimation* UnlinkMainAnimForEmergence() = 0;
    /// Its tile has another colour now.
    virtual void UpdateContentColor() = 0;
    virtual void ForceShuffleComplete() = 0;
};

/// Elements that ride on conveyors.
struct IConveyorMovableMechView {
    static constexpr float RIDE_TIME = 0.8f; ///< to the next cell; the engine follows a little later
    virtual bool TryMoveElementBetweenAdjacentCells(BoardCell& fromCell, BoardCell& toCell) = 0;
    virtual bool TryMoveElementFromEdgeToEdge(BoardCell& fromCell, BoardCell& toCell, GridDir fromDir,
                                              GridDir toDir) = 0;
    virtual bool TryAddImpulseAtCell(BoardCell& cell, float impulseVelX, float impulseVelY) = 0;
    virtual void OnAllMovingDone() = 0;
};

/// Elements on the edges between cells.
struct IEdgeElementContainsMechView {
    virtual void ShowElementAtEdge(GridEdge edge) = 0;
    virtual void HideElementAtEdge(GridEdge edge) = 0;
};

/// Views of mechs that count goals: their picture on the goal panel.
struct IGoalAffectMechView {
    virtual M3Sprite GetSpriteForGoalPanel(const Goal& goal) = 0;
    /// The picture on the panel stands by its own pivot.
    virtual bool NeedsPivotCorrectionForSpriteInGoalPanel(const Goal&) { return false; }
};

/// What a view is asked about when its flight begins: a tile that was destroyed, or what the view gave the flight, such
/// as a colour or a variation. Nothing when all that it sends looks the same.
using GoalElement = std::variant<std::monostate, const Tile*, const Towel*, int, M3Sprite>;

/// Things of this mech fly to the goal panel, whose number changes when they arrive. Derive from one of the kinds
/// below.
struct IGoalFlyView : IGoalAffectMechView {
    /// The goal that the destroyed tile counts for, or none. Only for mechs that have tiles.
    virtual Goal* FindGoalForTileFly(Tile&) { return nullptr; }
};
struct ISpriteGoalFlyView : IGoalFlyView {
    virtual M3Sprite GetSpriteForGoalElement(const GoalElement& element) = 0;
};
/// The sprite flies turned, or by another point than its middle.
struct ITransformedSpriteGoalFlyView : ISpriteGoalFlyView {
    virtual int GetSpriteRotationForGoalElement(const GoalElement& element) = 0; ///< degrees
    virtual Vec2 GetSpritePivotForGoalElement(const GoalElement& element) = 0;
};
/// An object of the view's own flies, lent by its pool.
struct IGfxObjectGoalFlyView : IGoalFlyView {
    virtual M3PoolableGo& GetGfxObjectForGoalElement(const GoalElement& element, Transform& parent) = 0;
};
/// Shows the destroyed tile in its own way before anything flies, and releases the tile view.
struct ICustomGoalFlyView {
    virtual void PerformCustomGoalFlyForTileAndReleaseTileView(TileView& tileView, Goal& targetGoal) = 0;
};

} // namespace Quillmont::Game::M3
