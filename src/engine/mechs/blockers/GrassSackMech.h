#pragma once
#include "engine/mechs/blockers/SolidElementMech.h"

namespace Quillmont::Match3 {

class GrassMech;
class GrassSack : public CellElement {};

/// Sacks of seed: when one bursts, grass grows all around it. While there are any, the grass cannot be done with.
class GrassSackMech final : public SolidElementMech<GrassSackMech, GrassSack>, public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::GRASS_SACK;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void RemoveElement(GrassSack& sack);

private:
    void SpawnGrass(const BoardCell& cell, bool isLast);

    GrassMech* _grassMech = nullptr;
};

} // namespace Quillmont::Match3
