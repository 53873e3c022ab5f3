#pragma once
#include "engine/mechs/tiles/GuidableTileMech.h"

namespace Quillmont::Match3 {

class KeyMech final : public GuidableTileMech {
public:
    static constexpr int ID = MechId::KEY;
    KeyMech() : GuidableTileMech(GridDir::DOWN) {}
};

} // namespace Quillmont::Match3
