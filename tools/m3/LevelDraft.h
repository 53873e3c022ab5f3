#pragma once
#include "base/Json.h"
#include "base/Random.h"

namespace Quillmont::M3Tool {

/// A cell takes one thing of each layer: grass or parquet; a tile, an element or an object; ice, jam or a blanket.
enum class ELayer : std::uint8_t { Floor, Content, Cover };

Base::Json Object(std::initializer_list<std::pair<const char*, Base::Json>> members);

/// A level in the making: a board with generators above its columns, to which parts add their elements. What is drawn
/// comes from `random` alone. Cells go by their index, row by row.
class LevelDraft {
public:
    LevelDraft(int rows, int cols, int colorCount, int holePercent, Base::Random& levelRandom);

    const int rowCount;
    const int colCount;
    Base::Random& random;
    int turnCount = 25;
    int bubblePercent = 0; ///< of the tiles that generators make

    /// As many free cells below the top row as random.Range(from, to) says, fewer when the layer is full. Content
    /// leaves most of the board to plain tiles. What needs the cell to itself takes `otherLayer` as well.
    std::vector<int> TakeCells(ELayer layer, int from, int to, std::optional<ELayer> otherLayer = {});
    /// The top left cell of a free rectangle; none when there is no room.
    std::optional<int> TakeRect(ELayer layer, int rows, int cols);
    /// The number of cells in play.
    int EnabledCount() const { return static_cast<int>(std::ranges::count(_isEnabled, true)); }
    bool IsInPlay(int cell) const { return _isEnabled[static_cast<std::size_t>(cell)]; }
    /// The lowest cell of every column.
    std::vector<int> BottomCells() const;

    /// In the newest format of the mech's block.
    void AddBlock(int mechId, const Base::Json& data);
    void AddGoal(int mechId, int count, int subId = 0, int mode = 0);
    /// A goal that frees the thing with this sub id of another mech.
    void AddSpecialGoal(int destMechId, int destSubId, int mechId, int count, int subId);
    bool HasRoomForGoal() const { return _goals.Items().size() < 4; }
    /// Lets the generators make such tiles, too; simple tiles of a colour weigh 1.
    void AddGeneratedTile(int mechId, int subId, float weight);
    /// Beside those above the columns.
    void AddGenerator(int cell, int dirId) { _generators.Add(Object({{"p", cell}, {"d", dirId}})); }

    std::string Write() const;

private:
    Base::Json Pages() const;
    bool IsFree(ELayer layer, int index) const;
    void Take(ELayer layer, int index) {
        _isTaken[static_cast<std::size_t>(layer)][static_cast<std::size_t>(index)] = true;
    }

    std::vector<bool> _isEnabled;
    std::array<std::vector<bool>, 3> _isTaken;
    int _contentLeft;
    Base::Json _blocks = Base::Json::Array();
    Base::Json _goals = Base::Json::Array();
    Base::Json _colors = Base::Json::Array();
    Base::Json _tiles = Base::Json::Array();
    Base::Json _weights = Base::Json::Array();
    Base::Json _generators = Base::Json::Array();
};

} // namespace Quillmont::M3Tool
