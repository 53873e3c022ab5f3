#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Quillmont::Match3Core {

struct GridVector;
struct GridCell;
struct GridNode;
struct GridEdge;
struct GridPoint;

/// How a line lies. The ids are part of the level format.
class GridOrient {
public:
    enum EId : std::uint8_t { NONE, HOR, VER };

    constexpr GridOrient(EId id = NONE) : _id(id) {}
    constexpr operator EId() const { return _id; }

    /// Any unknown id gives NONE.
    static constexpr GridOrient FromId(int id) { return id == HOR ? HOR : id == VER ? VER : NONE; }
    /// HOR in one row, VER in one column, NONE when equal or slanting.
    static constexpr GridOrient From(GridCell a, GridCell b);
    static constexpr GridOrient From(GridNode a, GridNode b);
    static constexpr GridOrient From(GridPoint a, GridPoint b);
    static constexpr std::array<EId, 2> EnumerateOrients() { return {HOR, VER}; }
    static constexpr std::array<EId, 3> EnumerateOrientsAndNone() { return {HOR, VER, NONE}; }

    constexpr int Id() const { return _id; }
    constexpr int RowCoef() const { return _id == VER; }
    constexpr int ColCoef() const { return _id == HOR; }
    constexpr GridOrient OrthoOrient() const { return _id == HOR ? VER : _id == VER ? HOR : NONE; }
    constexpr std::string_view Name() const { return std::array{"none", "hor", "ver"}[_id]; }
    std::string Text() const { return std::string(Name()); }

private:
    EId _id;
};

/// The nine ways to step on the grid; rows grow downward, columns rightward. The ids are part of the level format.
/// `GridDir::UP` and its like serve as values and in `case` alike.
class GridDir {
public:
    enum EId : std::uint8_t { ZERO, RIGHT, DOWN, LEFT, UP, DOWN_RIGHT, DOWN_LEFT, UP_LEFT, UP_RIGHT };

    /// The order in which neighbours are looked at is behaviour.
    static constexpr std::array<EId, 4> MAIN_4_DIRS = {RIGHT, DOWN, LEFT, UP};
    static constexpr std::array<EId, 4> DIAG_4_DIRS = {DOWN_RIGHT, DOWN_LEFT, UP_LEFT, UP_RIGHT};
    static constexpr std::array<EId, 8> ALL_8_DIRS = {RIGHT, DOWN_RIGHT, DOWN, DOWN_LEFT, LEFT, UP_LEFT, UP, UP_RIGHT};

    constexpr GridDir(EId id = ZERO) : _id(id) {}
    constexpr operator EId() const { return _id; }

    /// Throws "unknown dir id".
    static GridDir FromId(int id);
    static constexpr bool IsId(int id) { return id >= ZERO && id <= UP_RIGHT; }
    /// By the signs of the two differences alone, however far apart.
    static constexpr GridDir FromSigns(int deltaRow, int deltaCol);
    static constexpr GridDir FromTo(GridCell from, GridCell to);
    static constexpr GridDir FromTo(GridNode from, GridNode to);
    static constexpr GridDir FromTo(GridPoint from, GridPoint to);
    static constexpr GridDir FromTo(float fromRow, float fromCol, float toRow, float toCol);
    /// Which side of the cell the edge is; throws when it is none.
    static GridDir FromTo(GridCell from, GridEdge to);
    static GridDir FromTo(GridEdge from, GridCell to);
    /// Which corner of the cell the node is; throws when it is none.
    static GridDir FromTo(GridCell from, GridNode to);
    static GridDir FromTo(GridNode from, GridCell to);
    /// Halfway between two directions 90 degrees apart; throws for any other pair.
    static GridDir FromNearbyDirs(GridDir a, GridDir b);

    constexpr int Id() const { return _id; }
    constexpr int DeltaRow() const { return std::array{0, 0, 1, 0, -1, 1, 1, -1, -1}[_id]; }
    constexpr int DeltaCol() const { return std::array{0, 1, 0, -1, 0, 1, -1, -1, 1}[_id]; }
    constexpr GridVector Vector() const;
    constexpr bool IsMain() const { return _id >= RIGHT && _id <= UP; }
    constexpr bool IsDiagonal() const { return _id >= DOWN_RIGHT; }
    constexpr GridOrient Orient() const {
        return !IsMain() ? GridOrient::NONE : DeltaRow() ? GridOrient::VER : GridOrient::HOR;
    }

    constexpr GridDir Ccw90Dir() const {
        return Turn({UP, RIGHT, DOWN, LEFT, UP_RIGHT, DOWN_RIGHT, DOWN_LEFT, UP_LEFT});
    }
    constexpr GridDir Ccw45Dir() const {
        return Turn({UP_RIGHT, DOWN_RIGHT, DOWN_LEFT, UP_LEFT, RIGHT, DOWN, LEFT, UP});
    }
    constexpr GridDir Cw90Dir() const {
        return Turn({DOWN, LEFT, UP, RIGHT, DOWN_LEFT, UP_LEFT, UP_RIGHT, DOWN_RIGHT});
    }
    constexpr GridDir Cw45Dir() const {
        return Turn({DOWN_RIGHT, DOWN_LEFT, UP_LEFT, UP_RIGHT, DOWN, LEFT, UP, RIGHT});
    }
    constexpr GridDir BackDir() const {
        return Turn({LEFT, UP, RIGHT, DOWN, UP_LEFT, UP_RIGHT, DOWN_RIGHT, DOWN_LEFT});
    }

    constexpr std::string_view Name() const {
        return std::array{"zero", "right", "down", "left", "up", "downRight", "downLeft", "upLeft", "upRight"}[_id];
    }
    std::string Text() const { return std::string(Name()); }

private:
    /// `table` starts with RIGHT.
    constexpr GridDir Turn(const std::array<EId, 8>& table) const { return _id == ZERO ? ZERO : table[_id - 1u]; }

    EId _id;
};

constexpr GridDir GridDir::FromSigns(int deltaRow, int deltaCol) {
    const int row = (deltaRow > 0) - (deltaRow < 0), col = (deltaCol > 0) - (deltaCol < 0);
    return std::array{UP_LEFT, UP, UP_RIGHT, LEFT, ZERO, RIGHT, DOWN_LEFT, DOWN, DOWN_RIGHT}[static_cast<unsigned>(
        row * 3 + col + 4)];
}

constexpr GridDir GridDir::FromTo(float fromRow, float fromCol, float toRow, float toCol) {
    return FromSigns((toRow > fromRow) - (toRow < fromRow), (toCol > fromCol) - (toCol < fromCol));
}

} // namespace Quillmont::Match3Core
