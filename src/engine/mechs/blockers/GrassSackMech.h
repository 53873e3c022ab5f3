#pragma once
#include "engine/mechs/blockers/SolidElementMech.h"

namespace Quillmont::Match3 {

class GrassMech;
class GrassSack : public CellElement {};

struct IGrassSackMechListener {
    virtual void OnSackLevelChanged(GrassSack& sack) = 0;
    virtual void OnSackDestroy(GrassSack& sack) = 0; ///< it still stands in its cell
    virtual void OnSackMoved(GrassSack& sack) = 0;
};

/// Sacks of seed: when one bursts, grass grows all around it. While there are any, the grass cannot be done with.
class GrassSackMech final : public SolidElementMech<GrassSackMech, GrassSack, &BoardCell::grassSack>,
                            public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::GRASS_SACK;
    IGrassSackMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnElementHit(GrassSack& sack, const Hit& hit);
    void RemoveElement(GrassSack& sack);
    void OnElementMoved(GrassSack& sack) {
        if (listener) listener->OnSackMoved(sack);
    }

private:
    void SpawnGrass(const BoardCell& cell, bool isLast);

    GrassMech* _grassMech = nullptr;
};

} // namespace Quillmont::Match3
