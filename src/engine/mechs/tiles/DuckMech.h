#pragma once
#include "engine/mechs/tiles/GuidableTileMech.h"

namespace Quillmont::Match3 {

/// Ducks are brought up to their receivers, keys down.
class DuckMech final : public GuidableTileMech {
public:
    static constexpr int ID = MechId::DUCK;
    DuckMech() : GuidableTileMech(GridDir::UP) {}
};

} // namespace Quillmont::Match3
