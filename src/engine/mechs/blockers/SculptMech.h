#pragma once
#include "engine/mechs/blockers/SolidElementMech.h"

namespace Quillmont::Match3 {

class Sculpt : public CellElement {
public:
    int variation = 1; ///< how it looks
};

/// Sculptures: whatever hits them chips a layer off. Who asks for them asks for all.
class SculptMech final : public SolidElementMech<SculptMech, Sculpt>, public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::SCULPT;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void RemoveElement(Sculpt& sculpt);
};

} // namespace Quillmont::Match3
