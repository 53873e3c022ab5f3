#pragma once
#include "engine/mechs/blockers/BaseBoxMech.h"

namespace Quillmont::Match3 {

/// The plain box: every hit harms it.
class BoxMech final : public BaseBoxMech<BoxMech, BaseBox> {
public:
    static constexpr int ID = MechId::BOX;
    static bool TestHitAllowed(const BaseBox&, const Hit&) { return true; }
};

} // namespace Quillmont::Match3
