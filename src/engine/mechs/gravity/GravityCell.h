#pragma once
#include "engine/core/GridCell.h"
#include "engine/rules/BoardCell.h"
#include "engine/rules/interfaces/MoveInterfaces.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class GravityMech;
class GravityMoveProcess;

/// A way for tiles from one cell to the next.
struct RouteLink {
    /// Straight on, or a diagonal that only a cell without a straight feed has.
    enum class EPriority : std::uint8_t { Primary, Secondary };
    /// Fed by a generator, so that tiles keep coming, or only as long as its source holds a tile.
    enum class EStrength : std::uint8_t { Strong, Weak };

    EPriority priority = EPriority::Primary;
    EStrength strength = EStrength::Strong;
    EMovingType type = EMovingType::Default;
    GravityCell* sourceCell = nullptr;
    GravityCell* destCell = nullptr;

    std::string Text() const;
};

/// A short list in place; it keeps its order when something leaves it.
class RouteLinkList {
public:
    static constexpr int CAPACITY = 8; ///< a cell has four diagonal neighbours, and at most one link with each

    void Add(RouteLink& link);
    bool Remove(const RouteLink& link);
    int Count() const { return _count; }
    bool IsEmpty() const { return _count == 0; }
    RouteLink& operator[](int i) const { return *_links[static_cast<std::size_t>(i)]; }
    RouteLink* const* begin() const { return _links.data(); }
    RouteLink* const* end() const { return _links.data() + _count; }

private:
    std::array<RouteLink*, CAPACITY> _links{};
    int _count = 0;
};

/// What gravity knows of a cell: where tiles leave it, which ways lead in and out, and whether it is a stopper: it
/// holds a tile whose every way on is missing or ends in another stopper.
struct GravityCell {
    static constexpr std::array<GridDir::EId, 4> PASSAGE_DIRS = {GridDir::LEFT, GridDir::RIGHT, GridDir::UP,
                                                                 GridDir::DOWN};

    BoardCell* boardCell = nullptr;
    /// What a tile reaches through each side, portals included, in the order of PASSAGE_DIRS.
    std::array<GravityCell*, 4> passageCells{};
    GridDir outDir = GridDir::DOWN; ///< ZERO: tiles never leave
    GridDir generatorDir = GridDir::ZERO;
    bool hasGenerator = false;
    bool isStopper = false;
    int enabledIndex = -1; ///< among the board's enabled cells
    RouteLink* primarySource = nullptr;
    RouteLink* primaryDest = nullptr;
    RouteLinkList secondarySources;
    RouteLinkList secondaryDests;
    GravityMoveProcess* incomingFall = nullptr;

    bool IsDestForMoveProcess() const { return incomingFall != nullptr; }
    GravityCell* PrimarySourceCell() const { return primarySource ? primarySource->sourceCell : nullptr; }
    GravityCell* PrimaryDestCell() const { return primaryDest ? primaryDest->destCell : nullptr; }
    GravityCell*& PassageCell(GridDir mainDir);

    bool HasAnySource() const { return hasGenerator || primarySource || !secondarySources.IsEmpty(); }
    bool HasStrongPrimarySource() const { return hasGenerator || IsStrong(primarySource); }
    bool HasStrongSource() const;
    bool HasAnyDest() const { return primaryDest || !secondaryDests.IsEmpty(); }

    /// Up-left, up-right, down-left, down-right; none where the board ends.
    std::array<GravityCell*, 4> EnumerateDiagonalAdjCells() const;
    std::string Text() const { return boardCell->Text(); }

private:
    static bool IsStrong(const RouteLink* link) { return link && link->strength == RouteLink::EStrength::Strong; }
};

} // namespace Quillmont::Match3
