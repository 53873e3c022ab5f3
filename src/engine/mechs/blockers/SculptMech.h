#pragma once
#include "engine/mechs/blockers/SolidElementMech.h"

namespace Quillmont::Match3 {

class Sculpt : public CellElement {
public:
    int variation = 1; ///< how it looks
};

struct ISculptMechListener {
    virtual void OnSculptLevelChanged(Sculpt& sculpt) = 0;
    virtual void OnSculptDestroyed(Sculpt& sculpt) = 0;
    virtual void OnSculptMoved(Sculpt& sculpt) = 0;
};

/// Sculptures: whatever hits them chips a layer off. Who asks for them asks for all.
class SculptMech final : public SolidElementMech<SculptMech, Sculpt, &BoardCell::sculpt>, public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::SCULPT;
    ISculptMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnElementHit(Sculpt& sculpt, const Hit& hit);
    void RemoveElement(Sculpt& sculpt);
    void OnElementMoved(Sculpt& sculpt) {
        if (listener) listener->OnSculptMoved(sculpt);
    }
};

} // namespace Quillmont::Match3
