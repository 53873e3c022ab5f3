#pragma once
#include "engine/rules/Tile.h"
#include "engine/rules/interfaces/StabilityInterfaces.h"

/// Taking part in the life of tiles.
namespace Quillmont::Match3 {

struct ITileFixStateReactMech {
    /// Not told any more once the tile has left the cell again.
    virtual void OnTileFixedInCell(Tile& fixedTile, BoardCell& fixedCell) = 0;
    virtual void OnTileUnfixedFromCell(Tile& unfixedTile, BoardCell& unfixedCell) = 0;
};

struct ITileKillListenMech {
    virtual void OnBeforeTileKill(Tile& tileToKill, bool isSilent) = 0;
};

/// Hears which tiles enter and leave the page on screen. Without any such mech the hub does not follow them.
struct ITileMovingListenMech {
    virtual void OnTileEnteredActivePage(Tile& enteredTile) = 0;
    virtual void OnTileLeftActivePage(Tile& leftTile) = 0;
};

struct ITileExchangeListenMech {
    virtual void OnTileExchanged(Tile& srcTile, Tile& destTile) = 0;
};

struct ITileSpawnOrReplaceAffectMech {
    virtual bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& targetCell) const = 0;
};

/// What a generator or an object makes tiles of one kind with; the mech that owns the kind holds it.
class TileGenerationSource {
public:
    virtual ~TileGenerationSource() = default;
    /// `checkCreationAllowed` also asks whether one more tile may be made now.
    virtual bool IsEnabledForGeneratorMech(bool checkCreationAllowed) const = 0;
    virtual Tile& CreateTile() = 0; ///< not on the board yet
};

/// A mech that has tiles of its own. Name this one alone: it brings the other three.
struct ITileOwnMech : ITileKillListenMech, ITileMovingListenMech, IProgressionReactMech {
    virtual TileGenerationSource& GetOwnTileGenerationSource(int ownTileVariantSubId) = 0;
    virtual int GetOwnTileSubId(const Tile& ownTile) const = 0;
    virtual void MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker& marker, Tile& ownTile) = 0;
    virtual void ReactOnOwnTileHit(Tile& targetOwnTile, Hit& hit) = 0;
    virtual void MarkJetHitCellsForOwnTileHitStopReactionRemoval(IJetHitCellMarker& marker, Tile& ownTile,
                                                                 Hit& hypoHit) = 0;
    virtual bool WillHaveEffectOnOwnTileStrongHit(const Tile& targetOwnTile) const = 0;
};

/// The tiles that somebody looks for: all of a mech, or those whose sub id is one of `subIdCount` ids from
/// `initialSubId` on, `subIdStep` apart.
struct TileKinds {
    int parentMechId = 0;
    int initialSubId = 0;
    int subIdCount = 0; ///< 0 means every sub id
    int subIdStep = 0;

    bool IsEverySubId() const { return subIdCount == 0; }
    bool Include(TileVariant tile) const {
        if (tile.parentMechId != parentMechId) return false;
        if (IsEverySubId()) return true;
        for (int i = 0; i < subIdCount; ++i)
            if (tile.subId == initialSubId + i * subIdStep) return true;
        return false;
    }
};

/// Makes tiles, or holds some back.
struct ITileGeneratingMech {
    virtual bool AllowsProgressionPageSwitchByTileGeneration(const TileKinds& tiles, const GridRect& currentPageArea,
                                                             const GridRect& nextPageArea) const = 0;
    virtual void MarkJetHitCellsForVisibleTileGeneration(IJetHitCellMarker& marker, const TileKinds& expectedTiles) = 0;
    virtual void MarkJetHitCellsForPossibleTileGeneration(IJetHitCellMarker& marker, const TileKinds& expectedTiles,
                                                          bool bubbleExpected) = 0;
};

/// Keeps simple tiles out of cells when a level fills up.
struct ISimpleTileSpawnAtStartAffectMech {
    /// False while its answers may still change, so that the simple tiles wait.
    virtual bool KnowsCellsWithoutSimpleTiles() const { return true; }
    virtual bool AllowsSimpleTileSpawnAtStart(const BoardCell& cell) const = 0;
};

struct ITilePaintReactMech {
    virtual void ReactOnTilePainted(Tile& tile) = 0;
};

/// Asked of a tile's own mech; without it the tile never carries a bubble.
struct IBubbleSupportMech {
    virtual bool SupportsBubbleSpawnOnTile(const Tile& parentTile) const = 0;
};

struct IShuffleAffectMech {
    virtual bool AllowsShuffleForTile(const Tile& tile) const = 0;
};

} // namespace Quillmont::Match3
