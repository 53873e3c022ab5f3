#pragma once
#include "engine/rules/Tile.h"

namespace Quillmont::Match3 {

/// A tile that takes as many hits as its level says.
class LevelTile : public Tile {
public:
    int level = 1;

protected:
    void PerformClear() override { level = 1; }
};

} // namespace Quillmont::Match3
