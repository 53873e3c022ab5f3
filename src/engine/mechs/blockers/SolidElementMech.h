#pragma once
#include "engine/core/Level.h"
#include "engine/mechs/blockers/CellElementLevelMech.h"
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

/// The base of elements that stand in a cell in place of a tile, ride on belts, give way to robots and keep parquet
/// out: sculpts, popcorn, sacks of seed, blocks of ice.
template<class M, class E>
class SolidElementMech : public CellElementMech<M, E>,
                         public Occupier<M>,
                         public Rider<M>,
                         public RobotVictim<M>,
                         public ParquetVeto<M> {
public:
    static constexpr int GOAL_PRIORITY = 6, HIT_REACT_ORDER = HitOrder::SHIELD;
    void Load(Level& level) override {
        for (const CellElementLevelMech::Element& element : level.GetMech<CellElementLevelMech>(M::ID).elements)
            this->AddElement(element.pos, element.level);
    }
    int TryPostLoad(Level&) override {
        this->_goal.PostLoad();
        this->StartFineCount();
        return LevelLoadingResultCode::OK;
    }
};

} // namespace Quillmont::Match3
