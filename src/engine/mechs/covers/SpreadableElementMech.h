#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

/// One cell of a plant. All kinds of plants share the place in the cells. Elements come and go, and the memory of one
/// may be the next one's.
class SpreadableElement : public CellElement {
public:
    const BaseMech* parentMech = nullptr;
};

/// Plants that grow over the board: after every turn in which none of them was harmed one spreads into a cell beside
/// it, and one that is not fully grown gains a level. A kind of plant names its ID, its highest level and its place
/// among the reactions to a stable round.
class SpreadableElementMech : public CellElementMech<SpreadableElementMech, SpreadableElement>,
                              public Occupier<SpreadableElementMech>,
                              public ParquetVeto<SpreadableElementMech>,
                              public BeltVeto<SpreadableElementMech>,
                              public RobotVictim<SpreadableElementMech>,
                              public IWeakHitSenseMech,
                              public ITurnReactMech,
                              public IStabilizationReactMech {
public:
    static constexpr int GOAL_PRIORITY = 3;
    static constexpr int HIT_REACT_ORDER = HitOrder::ELEMENTS;

    explicit SpreadableElementMech(int elementMaxLevel) : _elementMaxLevel(elementMaxLevel) {}
    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void KeepState(StateKeeper& keeper) override { KeepPooledState(keeper); }

    SpreadableElement* FindElement(const BoardCell& cell) const {
        SpreadableElement* element = cell.Find<SpreadableElement>();
        return element && element->parentMech == this ? element : nullptr;
    }
    void ReactOnElementHit(SpreadableElement& element, const Hit& hit);
    void RemoveElement(SpreadableElement& element) { RemoveElement(element, element.level); }

    void OnTurnSpend() override { _needAdvancementOnStabilization = true; }
    void ReactOnSystemStabilization() override;

private:
    enum class ENeighbour { AnyLevelThatMaySpread, MaxLevel };

    void RemoveElement(SpreadableElement& element, int stepCount);
    void TrySpreadSomeElement();
    void SpawnElementAtCell(BoardCell& cell);
    void TryLevelUpSomeElement();
    void CollectElementsToLevelUp(bool besideFullyGrown);
    bool TestCellHasAdjActiveElement(const BoardCell& cell, ENeighbour wanted) const;
    bool IsActive(const BoardCell& cell) const { return Api().TestActivityAllowedAtCell(cell) && cell.IsUnhidden(); }
    bool AllowsSpreading(const BoardCell& from, const BoardCell& to) const;

    const int _elementMaxLevel;
    std::span<ISpreadableElementSpawnAffectMech* const> _spawnAffectMechs;
    bool _needAdvancementOnStabilization = false; ///< a turn was spent, and no element was harmed since
    std::vector<BoardCell*> _candidateCells;
    std::vector<SpreadableElement*> _candidates;
};

} // namespace Quillmont::Match3
