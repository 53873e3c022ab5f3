#pragma once
#include "engine/mechs/covers/SpreadableElementMech.h"

namespace Quillmont::Match3 {

/// Takes two hits, and gains a level after a turn that did the bushes no harm.
class BushMech final : public SpreadableElementMech {
public:
    static constexpr int ID = MechId::BUSH, MAX_BUSH_LEVEL = 2;
    BushMech() : SpreadableElementMech(MAX_BUSH_LEVEL) {}
    int StabilizationReactOrder() const override { return StabilizationOrder::BUSH; }
};

class FoliageMech final : public SpreadableElementMech {
public:
    static constexpr int ID = MechId::FOLIAGE;
    FoliageMech() : SpreadableElementMech(1) {}
    int StabilizationReactOrder() const override { return StabilizationOrder::FOLIAGE; }
};

} // namespace Quillmont::Match3
