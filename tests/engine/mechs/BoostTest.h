#pragma once
#include "engine/TestRound.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/RoundDigest.h"

namespace Quillmont::Match3::Testing {

/// Writes down all hits on cells (`12`: row 1, column 2) and on the edges between them (`12>13`), a line for each
/// moment.
class HitProbe final : public BaseMech, public ICellHitReactMech, public IDirectionHitReactMech {
public:
    static constexpr int ID = MechId::GRASS;
    std::string trace;

    int HitReactOrder() const override { return HitOrder::HIDING; }
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override {
        if (!hit.IsHypo()) Write(Name(cell));
    }
    void ReactOnDirectionHit(BoardCell& from, BoardCell& to, Hit&) override { Write(Name(from) + ">" + Name(to)); }
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker&, BoardCell&, Hit&) override {}
    bool WillHaveEffectOnCellStrongHit(const BoardCell&) const override { return false; }

private:
    static std::string Name(const BoardCell& cell) {
        return Base::ToText(cell.Pos().row) + Base::ToText(cell.Pos().col);
    }
    void Write(const std::string& text) {
        const int now = Api().LevelRoundPassedTime();
        if (now != _time || trace.empty()) trace += (trace.empty() ? "" : "\n") + Base::ToText(now) + ":";
        _time = now;
        trace += " " + text;
    }
    int _time = 0;
};

/// A board on which nothing falls, with boost tiles on it.
class BoostTest : public TestRound {
public:
    explicit BoostTest(std::vector<std::string> rows) : BoostTest(TestLevel{.rows = std::move(rows)}) {}
    explicit BoostTest(const TestLevel& level) : TestRound(level, RegistryWith<HitProbe>()) { HoldTiles(); }

    Tile& PutBoost(int mechId, GridCell pos, GridOrient orient = GridOrient::HOR) {
        Tile& tile = api.FindMech<IBoostTileMech>(mechId)->CreateTileWithOrient(orient);
        api.AddTileOnBoard(tile);
        api.FixTileInCell(tile, *api.GetBoardCell(pos));
        return tile;
    }
    void DoubleTap(GridCell pos) {
        EXPECT_TRUE(round.TryTriggerInputAction({.id = InputActionId::BOOST_TILE_TRIGGER, .pos = pos}));
    }
    /// What has been hit once all is over; no lock may be left.
    std::string Trace() {
        Settle();
        const std::string trace = round.FindMech<HitProbe>()->trace;
        for (BoardCell& cell : api.BoardCells()) api.RemoveTileMovingLockFromCell(cell);
        Settle();
        EXPECT_EQ(FindFaultsAtRest(api), "");
        return trace;
    }
};

} // namespace Quillmont::Match3::Testing
