#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/Instability.h"
#include "engine/mechs/shared/MultiCellMech.h"
#include "engine/mechs/shared/OwnTileMech.h"

namespace Quillmont::Match3 {

class TicketTape;

class Ticket {
public:
    TicketTape* tape = nullptr;
    int index = 0; ///< from the left
    BoardCell* cell = nullptr;
    bool isCutting = false; ///< it falls, or has fallen
};

/// Between two tickets: line i has ticket i to its left and ticket i + 1 to its right.
struct CuttingLine {
    static constexpr int NEVER = -1;
    TicketTape* tape = nullptr;
    int index = 0;
    int cutStartTime = NEVER;

    bool IsCut() const { return cutStartTime != NEVER; }
};

class TicketTape : public MultiCellObject {
public:
    int groupId = 0;
    std::vector<Ticket> tickets;
    std::vector<CuttingLine> lines;
    // What is left of it; nothing once the first lies behind the last.
    int firstTicket = 0;
    int lastTicket = 0;
    // The lines that no scissors are on their way to.
    int firstFreeLine = 0;
    int lastFreeLine = 0;

    Ticket& LeftOf(const CuttingLine& line) { return tickets[static_cast<std::size_t>(line.index)]; }
    Ticket& RightOf(const CuttingLine& line) { return tickets[static_cast<std::size_t>(line.index) + 1]; }
    /// None beyond the ends.
    const CuttingLine* FindLine(int index) const;
    GridEdge EdgeOf(const CuttingLine& line) const {
        return tickets[static_cast<std::size_t>(line.index)].cell->Pos().RightEdge();
    }
    int FreeLineCount() const { return lastFreeLine - firstFreeLine + 1; }
    bool IsOutOfTickets() const { return firstTicket > lastTicket; }
    std::span<const Ticket> RemainingTickets() const {
        return std::span(tickets).subspan(static_cast<std::size_t>(firstTicket),
                                          static_cast<std::size_t>(lastTicket - firstTicket + 1));
    }
    std::span<BoardCell* const> EnumerateOwnCells() const override {
        return std::span(cells).subspan(static_cast<std::size_t>(firstTicket),
                                        static_cast<std::size_t>(lastTicket - firstTicket + 1));
    }
};

struct ITicketMechListener {
    virtual void OnScissorsTransferringStarted(Tile& scissors, CuttingLine& targetLine, int duration) = 0;
    virtual void OnScissorsTransferringFinished(CuttingLine& line) = 0;
    /// One of the tickets may be none.
    virtual void OnTicketTapeCutStart(CuttingLine& line, Ticket* left, Ticket* right) = 0;
    virtual void OnTicketTapeCutFinish(CuttingLine& line, Ticket* left, Ticket* right) = 0;
};

/// Tapes of tickets lie over the tiles and freeze them. Scissors match like any tile and fly to a line at one end of a
/// tape, so that it gets shorter ticket by ticket; each of them counts.
class TicketMech final : public ColoredTiles<OwnTileMech<Tile>>,
                         public FrozenCellVetoes<TicketMech>,
                         public ICellHitReactMech,
                         public IHinderingMech,
                         public IStabilizableMech,
                         public IMultiCellObjectOwnMech {
public:
    static constexpr int ID = MechId::TICKET;
    ITicketMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    /// In the order in which they are cut.
    const std::vector<TicketTape*>& Tapes() const { return _tapes; }

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;

    int GoalPriority() const override { return 1; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) override { MarkScissors(marker, true); }

    /// Neither the tile nor anything else in the cell is hit.
    int HitReactOrder() const override { return HitOrder::SHIELD; }
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override;
    void MarkJetHitCellsForCellHitStopReactionRemoval(IJetHitCellMarker& marker, BoardCell&, Hit&) override {
        MarkScissors(marker, false);
    }
    bool WillHaveEffectOnCellStrongHit(const BoardCell&) const override { return false; }

    bool IsStable() const override { return _instability.IsStable(); }
    const IMultiCellObject* GetMultiCellObjectAtCell(const BoardCell& cell) const override {
        const Ticket* ticket = cell.Find<Ticket>();
        return ticket ? ticket->tape : nullptr;
    }
    void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) override { MarkScissors(marker, false); }
    bool WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const override { return OwnTileMech::Closes(cell); }

    // For CellAnswers
    bool Closes(const BoardCell& cell) const { return cell.Find<Ticket>(); }
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell&) const { MarkScissors(marker, false); }

    void KeepState(StateKeeper& keeper) override;

private:
    struct CutTickets {
        Ticket* left = nullptr;
        Ticket* right = nullptr;
    };

    void LoadTape(GridCell pos, int size, int groupId);
    CuttingLine* ChooseTargetLine(bool onActivePageOnly);
    int DrawFlightTime(Tile& scissors, const CuttingLine& line);
    void LandScissors(CuttingLine& line);
    bool TryStartCut(CuttingLine& line);
    CutTickets FindCutTickets(CuttingLine& line) const;
    void ApplyCut(CuttingLine& line, CutTickets cut);
    void FreeCell(Ticket& ticket);
    void TryStartDeferredCuts();
    void MarkScissors(IJetHitCellMarker& marker, bool withSearch) const;

    Instability _instability{*this};
    M3Pool<TicketTape> _pool; ///< keeps its tapes to the end of the round
    std::vector<TicketTape*> _tapes;
    mutable bool _isMarking = false;
    std::vector<CuttingLine*> _deferredLines; ///< the scissors are there, and wait for the cut beside them
};

} // namespace Quillmont::Match3
