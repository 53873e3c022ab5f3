/*
 * Changes a tile's position and colour, describes it as text and resets it for its pool. Listeners
 * are called after the new value is stored, so they can read it from the tile.
 */
#include "engine/rules/Tile.h"
#include "base/Text.h"
#include "engine/rules/M3Diff.h"
#include "engine/rules/MechRegistry.h"

namespace Quillmont::Match3 {

void Tile::Move(GridPoint pos) {
    _pos = pos;
    if (positionListener) positionListener->OnTilePositionChanged();
}

void Tile::ChangeColor(int newColorId) {
    _colorId = newColorId;
    if (colorListener) colorListener->OnTileColorChanged();
}

GridCell Tile::NearestGridCell() const { return {M3Math::Round(_pos.row), M3Math::Round(_pos.col)}; }

std::string Tile::Text() const {
    const std::string_view color = !isColorType ? "noColor" : !hasColor ? "undefColor" : M3Diff::ColorName(_colorId);
    return Base::Format("(id{0},{1},{2:F3},{3:F3})", _id, color, _pos.row, _pos.col);
}

void Tile::Clear() {
    // Runs first, while the base fields still hold the values of the ending life.
    PerformClear();
    fixedCell = nullptr;
    fall = nullptr;
    colorLockCount = movingLockCount = hitLockCount = 0;
    isOnBoard = isColorType = hasColor = false;
    positionListener = nullptr;
    colorListener = nullptr;
    // Id 0 marks the tile as pooled, and a TileRef taken while it lived no longer matches.
    _id = _colorId = 0;
    _parentMechId = MechId::NONE;
    _isOnActivePageMoving = _hasUnknownPage = false;
    _owner = nullptr;
    _boostMech = nullptr;
    _parentMech = nullptr;
}

std::string TileVariant::Text() const { return MechName(parentMechId) + "." + Base::ToText(subId); }

} // namespace Quillmont::Match3
