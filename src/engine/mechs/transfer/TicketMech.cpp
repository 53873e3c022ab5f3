/*
 * Lets scissors cut tapes of tickets from their ends inwards and counts each fallen ticket towards
 * the goal. A strong hit on scissors reserves an outer line of a tape, and a scheduled flight ends
 * in LandScissors, which starts the cut or defers it. TryStartCut fixes which tickets will fall,
 * and ApplyCut later frees their cells, counts them and rechecks matches. Deferred lines are tried
 * again each time a started cut has had its delay. Lines and tickets are passed to scheduled
 * actions by address, so tapes have to stay alive after leaving _tapes.
 */
#include "engine/mechs/transfer/TicketMech.h"
#include "base/ScopeGuard.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/shared/GroupedTargets.h"
#include "engine/mechs/transfer/TicketLevelMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

void Read(TicketLevelMech& mech, const LevelBlock& block) {
    mech.maxScissorsOnBoard = block.Int("maxScissorsOnBoard");
    for (const Base::Json& scissors : block.List("scissorsList"))
        mech.scissorsList.push_back({block.ToCell(scissors["p"]), block.ToColorId(scissors["c"])});
    for (const Base::Json& tape : block.List("ticketTapes")) {
        const GridCell begin = block.ToCell(tape["p1"]), end = block.ToCell(tape["p2"]);
        // Equal columns are refused as well, so a tape has at least two tickets and one line.
        // Columns 2 to 5 give a size of 4.
        if (begin.row != end.row || begin.col >= end.col) block.Refuse("invalid tape of tickets");
        mech.ticketTapes.push_back({begin, end.col - begin.col + 1, LevelBlock::ToInt(tape["g"])});
    }
}

constexpr BlockReader READERS[] = {{67, ReadBlock<Read>}};

constexpr int TICKET_CUT_DELAY = 200; ///< between cuts side by side

// A cut begun at 1000 counts as settled from 1200 on, the bound included.
bool IsSettled(const CuttingLine& line, int now) { return line.IsCut() && now >= line.cutStartTime + TICKET_CUT_DELAY; }

} // namespace

extern const MechKind TICKET_MECH = MechKindOf<TicketMech>;
extern const LevelDataKind TICKET_DATA{MakeLevelMech<TicketLevelMech>, READERS};

// Null means the tape ends on that side, which FindCutTickets takes as nothing holding the ticket
// there.
const CuttingLine* TicketTape::FindLine(int index) const {
    const auto i = static_cast<std::size_t>(index); // below 0 it is far too large
    return i < lines.size() ? &lines[i] : nullptr;
}

// --- Loading

void TicketMech::Load(Level& level) {
    const auto& data = level.GetMech<TicketLevelMech>();
    int lineCount = 0;
    for (const auto& [pos, size, groupId] : data.ticketTapes) {
        LoadTape(pos, size, groupId);
        // Each line uses up one pair of scissors, so tapes of 4 and 2 tickets need 3 + 1 = 4 in
        // all.
        lineCount += size - 1;
    }
    // ChooseTargetLine takes the first suitable tape, so the order made here decides which one is
    // cut first.
    OrderTargetsByGroup(_tapes, Api().Random());
    _stock.Load(lineCount, data.maxScissorsOnBoard);
    for (const auto& [pos, colorId] : data.scissorsList) Api().LoadTileInCell(CreateTile(colorId.value_or(0)), pos);
}

void TicketMech::LoadTape(GridCell pos, int size, int groupId) {
    TicketTape& tape = _pool.GetItem();
    tape.groupId = groupId;
    for (int i = 0; i < size; ++i) {
        BoardCell& cell = *Api().GetBoardCell({pos.row, pos.col + i});
        // Earlier tapes have already put their tickets in the cells, so an overlap shows up here.
        // One tape cannot clash with itself, as its columns only grow.
        if (Closes(cell)) throw M3Exception(*this, "two tickets in cell " + cell.Text());
        tape.cells.push_back(&cell);
        tape.tickets.push_back({.tape = &tape, .index = i, .cell = &cell});
        if (i > 0) tape.lines.push_back({.tape = &tape, .index = i - 1});
    }
    tape.lastTicket = size - 1;
    tape.lastFreeLine = size - 2;
    // Cells get ticket addresses only after the list is complete, since adding to it could move
    // the tickets.
    for (Ticket& ticket : tape.tickets) {
        ticket.cell->Put(&ticket);
        Api().AddMatchingAtCellLock(*ticket.cell);
    }
    _tapes.push_back(&tape);
}

int TicketMech::TryPostLoad(Level&) {
    // Comes before any change, so a call that was too early can simply be repeated.
    if (!Api().TestTileGeneratingMechsArePostLoaded()) return LevelLoadingResultCode::NOT_READY;
    _goal.PostLoad();
    if (!MainGoal()) return LevelLoadingResultCode::TICKET_GOAL_NOT_FOUND;
    if (_stock.MaxTotal() < _stock.CreationProgress().CurrentCount()) return LevelLoadingResultCode::TOO_MANY_SCISSORS;
    _stock.PostLoad();
    return LevelLoadingResultCode::OK;
}

// --- Scissors on their way

void TicketMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    constexpr int CELL_LOCK_TIME = 50;
    // Hypothetical and weak hits must not reserve a line or use up the scissors.
    if (hit.IsHypo() || !hit.IsStrong()) return;
    CuttingLine* line = ChooseTargetLine(true);
    if (!line) line = ChooseTargetLine(false);
    if (!line) return KillTile(tile, CELL_LOCK_TIME); // the last tape has gone with its page
    // Balanced by the Remove in LandScissors; the board counts as unstable for the whole flight.
    _instability.Add();
    TicketTape& tape = *line->tape;
    // Reserves the line before the flight, so scissors hit meanwhile pick another. When one line
    // is left both bounds are equal, and moving the first past the last empties the range.
    if (line->index == tape.firstFreeLine) ++tape.firstFreeLine;
    else --tape.lastFreeLine;
    const int duration = DrawFlightTime(tile, *line);
    if (listener) listener->OnScissorsTransferringStarted(tile, *line, duration);
    Api().ScheduleAction(duration, [this, line] { LandScissors(*line); });
    KillTile(tile, CELL_LOCK_TIME);
}

/// One of the outer lines of the first tape that has any. The last line of a tape is drawn for like two.
CuttingLine* TicketMech::ChooseTargetLine(bool onActivePageOnly) {
    const auto isOnPage = [this](GridCell pos) { return Api().IsPosOnCurrentActivePage(pos); };
    for (TicketTape* tape : _tapes) {
        if (tape->FreeLineCount() < 1) continue;
        const auto find = [&](int index) -> CuttingLine* {
            CuttingLine& line = tape->lines[static_cast<std::size_t>(index)];
            const GridEdge edge = tape->EdgeOf(line);
            return !onActivePageOnly || (isOnPage(edge.AdjCell1()) && isOnPage(edge.AdjCell2())) ? &line : nullptr;
        };
        CuttingLine *left = find(tape->firstFreeLine), *right = find(tape->lastFreeLine);
        if (left && right) return Api().Random().ChooseOneOf(left, right, 0.5f);
        // An end on the page wins without a draw when the other is off it. If neither fits, the
        // next tape is asked, even if inner lines of this one are on the page, because a tape is
        // cut from its ends.
        if (left || right) return left ? left : right;
    }
    return nullptr;
}

int TicketMech::DrawFlightTime(Tile& scissors, const CuttingLine& line) {
    constexpr TransferCoefs COEFS{75, 300};
    constexpr int SCISSORS_TRANSFER_MIN_FLY_DURATION = 350, SCISSORS_TRANSFER_EXTRA_DURATION = 300;
    // The start of the flight is read from the tile's position, so that has to be brought up to
    // date first.
    Api().RefreshTilePos(scissors);
    const GridPoint start = scissors.Pos() + GridVectorF(0.5f, 0.5f);
    const GridPoint end = line.tape->EdgeOf(line).CenterPoint() + GridVectorF(0.5f, 0);
    const int duration = COEFS.GetDuration(end - start, Api().Random().GetFloat(0.9f, 1.1f));
    // The minimum applies before the extra is added: 200 becomes 350 + 300 = 650, and 500 becomes
    // 800. No flight is shorter than 650.
    return std::max(duration, SCISSORS_TRANSFER_MIN_FLY_DURATION) + SCISSORS_TRANSFER_EXTRA_DURATION;
}

void TicketMech::LandScissors(CuttingLine& line) {
    if (listener) listener->OnScissorsTransferringFinished(line);
    // Scissors may land before those sent to the line further out. Their line then waits here
    // until a neighbour's cut lets it go.
    if (!TryStartCut(line)) _deferredLines.push_back(&line);
    _instability.Remove();
}

// --- Cuts

bool TicketMech::TryStartCut(CuttingLine& line) {
    constexpr int CUT_DURATION = 500;
    const CutTickets cut = FindCutTickets(line);
    // Nothing has been changed yet, so a refused line can be tried again later.
    if (!cut.left && !cut.right) return false;
    for (Ticket* ticket : {cut.left, cut.right})
        if (ticket) ticket->isCutting = true;
    // From here on neighbouring lines see this one as cut, though its tickets fall only when
    // ApplyCut runs.
    line.cutStartTime = Api().LevelRoundPassedTime();
    if (listener) listener->OnTicketTapeCutStart(line, cut.left, cut.right);
    Api().ScheduleAction(CUT_DURATION, [this, &line, cut] { ApplyCut(line, cut); });
    // The same delay that IsSettled tests, so at the retry this cut no longer holds its neighbours
    // back.
    Api().ScheduleAction(TICKET_CUT_DELAY, [this] { TryStartDeferredCuts(); });
    return true;
}

/// A ticket falls when nothing holds it on its other side any more. A cut that has just begun there holds it still.
TicketMech::CutTickets TicketMech::FindCutTickets(CuttingLine& line) const {
    const int now = Api().LevelRoundPassedTime();
    TicketTape& tape = *line.tape;
    const CuttingLine *before = tape.FindLine(line.index - 1), *after = tape.FindLine(line.index + 1);
    const auto isFree = [&](const CuttingLine* side) { return !side || IsSettled(*side, now); };
    const auto isOpen = [](const CuttingLine* side) { return !side || side->IsCut(); };
    if (isOpen(before) && isOpen(after) && !(isFree(before) && isFree(after))) return {};
    Ticket &left = tape.LeftOf(line), &right = tape.RightOf(line);
    // A ticket already being cut is left out, so it is not freed and counted twice.
    return {left.isCutting || !isFree(before) ? nullptr : &left, right.isCutting || !isFree(after) ? nullptr : &right};
}

void TicketMech::ApplyCut(CuttingLine& line, CutTickets cut) {
    TicketTape& tape = *line.tape;
    if (cut.left) tape.firstTicket = line.index + 1;
    if (cut.right) tape.lastTicket = line.index;
    for (Ticket* ticket : {cut.left, cut.right})
        if (ticket) FreeCell(*ticket);
    if (listener) listener->OnTicketTapeCutFinish(line, cut.left, cut.right);
    // Only the pointer leaves the list; the tickets of this tape are still read below.
    if (tape.IsOutOfTickets()) std::erase(_tapes, &tape);
    for (const Ticket* ticket : {cut.left, cut.right})
        if (ticket) _goal.AddOne();
    // A separate pass after both cells are free, so a match across the two is not checked while
    // one is still locked.
    for (const Ticket* ticket : {cut.left, cut.right})
        if (ticket) Api().MatchMech().RecheckMatchAtCell(*ticket->cell);
}

// Undoes both steps of LoadTape, the ticket in the cell and the matching lock; they have to stay
// paired.
void TicketMech::FreeCell(Ticket& ticket) {
    ticket.cell->Clear<Ticket>();
    Api().RemoveMatchingAtCellLock(*ticket.cell);
}

void TicketMech::TryStartDeferredCuts() {
    // The predicate itself starts cuts while the list is being walked. That works because
    // TryStartCut does not touch _deferredLines; lines are added in LandScissors.
    std::erase_if(_deferredLines, [this](CuttingLine* line) { return TryStartCut(*line); });
}

// --- In the way

void TicketMech::ReactOnCellHit(BoardCell& cell, Hit& hit) {
    if (Closes(cell)) hit.Stop();
}

bool TicketMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals,
                                                            const GridRect& currentPageArea,
                                                            const GridRect& nextPageArea) const {
    const auto isLeftBehind = [&](const BoardCell* cell) {
        return IsLeftBehind(cell->Pos(), currentPageArea, nextPageArea);
    };
    // Fully cut tapes have left _tapes, so only those with tickets remaining can hold the page
    // back.
    return std::ranges::none_of(
               _tapes,
               [&](const TicketTape* tape) { return std::ranges::any_of(tape->EnumerateOwnCells(), isLeftBehind); }) &&
           OwnTileMech::AllowsProgressionPageSwitchByOwnRoundGoals(goals, currentPageArea, nextPageArea);
}

/// Scissors under a ticket cannot be hit. What brings new ones may lie there as well, and would ask back for them.
void TicketMech::MarkScissors(IJetHitCellMarker& marker, bool withSearch) const {
    // Marking can lead back here through the mechs that bring new scissors. The flag ends that
    // loop, and the scoped value resets it on every way out.
    if (_isMarking) return;
    const Base::ScopedValue marking(_isMarking, true);
    for (const Tile* scissors : _stock)
        if (!scissors->fixedCell || !Closes(*scissors->fixedCell))
            JetUtil::TryMarkHitCellsForVisibleTileHitReaction(marker, Api(), *scissors, 1);
    JetUtil::MarkHitCellsForVisibleTileGenerationOrProbableSearch(marker, Api(), {ID});
    if (withSearch) JetUtil::MarkHitCellsForProbableTileSlotUnhides(marker, Api());
}

// --- Snapshots

void TicketMech::KeepState(StateKeeper& keeper) {
    OwnTileMech::KeepState(keeper);
    // The list shrinks as tapes are used up, so the base's state alone would not be enough.
    keeper.KeepObjects(_tapes);
}

} // namespace Quillmont::Match3
