#pragma once
#include "engine/core/M3Exception.h"
#include "engine/mechs/shared/GoalBook.h"
#include "engine/mechs/shared/JetUtil.h"
#include "engine/mechs/shared/TileStock.h"
#include "engine/mechs/shared/VariantSources.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

/// The base of mechs whose elements lie among the tiles and count for one goal. It keeps the stock and the goal, and
/// answers pages, generators and jets; what a hit does is the mech's own.
template<class T>
class OwnTileMech : public OneGoalMech, public ITileOwnMech, public ITileVariantMaker {
public:
    /// In the order of making.
    const std::vector<T*>& Tiles() const { return _stock.Tiles(); }

    void OnBeforeTileKill(Tile& tile, bool) override {
        if (T* own = _stock.Remove(tile)) OnOwnTileDeath(*own);
    }
    void ReactOnProgressionPageChanged() override { _stock.ReactOnProgressionPageChanged(); }
    void OnTileEnteredActivePage(Tile& tile) override { _stock.OnTileEnteredActivePage(tile); }
    void OnTileLeftActivePage(Tile& tile) override { _stock.OnTileLeftActivePage(tile); }
    bool WillHaveEffectOnOwnTileStrongHit(const Tile&) const override { return true; }
    void MarkJetHitCellsForOwnTileRemovalFromCell(IJetHitCellMarker& marker, Tile& tile) override {
        JetUtil::MarkHitCellsForTileHitReaction(marker, Api(), tile, HitsLeft(static_cast<T&>(tile)));
    }
    void MarkJetHitCellsForOwnTileHitStopReactionRemoval(IJetHitCellMarker&, Tile&, Hit&) override {}
    /// Whether one of its tiles lies there; for CellAnswers.h, too.
    bool Closes(const BoardCell& cell) const { return cell.fixedTile && cell.fixedTile->ParentMech() == this; }

    bool TestGenerationSourceIsEnabled(bool checkCreationAllowed) const override {
        return _stock.AllowsGeneration(checkCreationAllowed);
    }

    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override {
        return _stock.AllowsPageSwitch(currentPageArea, nextPageArea);
    }
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) override { Harvest(marker, true); }

    void KeepState(StateKeeper& keeper) override {
        OneGoalMech::KeepState(keeper);
        _stock.KeepState(keeper);
    }

protected:
    /// How many hits the tile still takes.
    virtual int HitsLeft(const T&) const { return 1; }
    /// Whatever kills it.
    virtual void OnOwnTileDeath(T&) {}

    /// For mechs that make no more once their goal is reached.
    bool AllowsGenerationForGoal(bool checkCreationAllowed) const {
        return !(checkCreationAllowed && MainGoal() && MainGoal()->IsComplete()) &&
               _stock.AllowsGeneration(checkCreationAllowed);
    }
    /// Marks every tile in sight for jets; with search also where more of them come from or may be hidden.
    void Harvest(IJetHitCellMarker& marker, bool withSearch) const {
        for (const T* tile : _stock)
            JetUtil::TryMarkHitCellsForVisibleTileHitReaction(marker, Api(), *tile, HitsLeft(*tile));
        if (withSearch) JetUtil::MarkHitCellsForVisibleTileGenerationOrProbableSearch(marker, Api(), {Id()});
    }
    /// The cell stays closed for so many milliseconds, while the end of the tile is shown.
    void KillTile(T& tile, int cellLockTime) {
        if (tile.fixedCell) Api().AddTemporaryCellLock(*tile.fixedCell, cellLockTime);
        Api().KillTile(tile);
    }

    TileStock<T> _stock{*this};
};

/// Adds that the tiles are all alike, and have no colour.
template<class Base>
class PlainTiles : public Base {
public:
    TileGenerationSource& GetOwnTileGenerationSource(int) override { return _sources.Get(1); }
    int GetOwnTileSubId(const Tile&) const override { return 1; }
    Tile& GetTileForGenerationSource(int) override { return CreateTile(); }

protected:
    Tile& CreateTile() {
        Tile& tile = this->Api().template CreateTile<Tile>(*this, false, false, 0);
        this->_stock.Add(tile);
        return tile;
    }

private:
    VariantSources _sources{*this, 1, 1};
};

/// Adds that the tiles match by colour, and that their kinds are the colours.
template<class Base>
class ColoredTiles : public Base {
public:
    TileGenerationSource& GetOwnTileGenerationSource(int subId) override { return _sources.Get(subId); }
    int GetOwnTileSubId(const Tile& tile) const override { return tile.ColorId(); }
    Tile& GetTileForGenerationSource(int colorId) override { return CreateTile(colorId); }
    bool TestGenerationSourceIsEnabled(bool checkCreationAllowed) const override {
        return this->AllowsGenerationForGoal(checkCreationAllowed);
    }

protected:
    /// Colour 0 leaves it to the painter.
    Tile& CreateTile(int colorId) {
        Tile& tile = this->Api().template CreateTile<Tile>(*this, true, colorId > 0, colorId);
        this->_stock.Add(tile);
        return tile;
    }

private:
    VariantSources _sources{*this, 1, M3Diff::COLOR_COUNT};
};

/// Adds that the tiles are in the way, so that jets go for them when no goal asks for anything.
template<class Base>
class HinderingTiles : public Base, public IHinderingMech {
public:
    void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) override { this->Harvest(marker, false); }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const override { return this->Closes(cell); }
};

/// Adds that all of the tiles come with the level: generators and objects never make them.
template<class T>
class LevelOnlyTileMech : public HinderingTiles<OwnTileMech<T>> {
public:
    TileGenerationSource& GetOwnTileGenerationSource(int) override { throw Refusal(); }
    int GetOwnTileSubId(const Tile&) const override { throw Refusal(); }
    Tile& GetTileForGenerationSource(int) override { throw Refusal(); }

private:
    M3Exception Refusal() const { return M3Exception(*this, "its tiles are never generated"); }
};

} // namespace Quillmont::Match3
