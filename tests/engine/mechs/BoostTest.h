#pragma once
#include "engine/TestRound.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/RoundDigest.h"

namespace Quillmont::Match3::Testing {

/// Writes down all hits on cells (`12`: row 1, column 2) and on the edges between them (`12>13`), a line for each
/// moment. Weak ones have a `~`.
class HitProbe final : public BaseMech, public ICellHitReactMech, public IDirectionHitReactMech {
public:
    static constexpr int ID = MechId::GRASS;
    std::string trace;

    int HitReactOrder() const override { return HitOrder::HIDING; }
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override {
        if (!hit.IsHypo()) Write(hit, Name(cell));
    }
    void ReactOnDirectionHit(BoardCell& from, BoardCell& to, Hit& hit) override {
        Write(hit, Name(from) + ">" + Name(to));
    }
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker&, BoardCell&, Hit&) override {}
    bool WillHaveEffectOnCellStrongHit(const BoardCell&) const override { return false; }

private:
    static std::string Name(const BoardCell& cell) {
        return Base::ToText(cell.Pos().row) + Base::ToText(cell.Pos().col);
    }
    void Write(const Hit& hit, const std::string& text) {
        const int now = Api().LevelRoundPassedTime();
        if (now != _time || trace.empty()) trace += (trace.empty() ? "" : "\n") + Base::ToText(now) + ":";
        _time = now;
        trace += (hit.IsStrong() ? " " : " ~") + text;
    }
    int _time = 0;
};

/// With it, neighbours feel what is hit.
struct WeakSenseMech final : BaseMech, IWeakHitSenseMech {
    static constexpr int ID = MechId::CHAIN;
};

/// A board on which nothing falls, with boost tiles on it.
class BoostTest : public TestRound {
public:
    explicit BoostTest(std::vector<std::string> rows) : BoostTest(TestLevel{.rows = std::move(rows)}) {}
    explicit BoostTest(const TestLevel& level, std::vector<MechDescriptor> registry = RegistryWith<HitProbe>())
        : TestRound(level, std::move(registry)) {
        HoldTiles();
    }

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
