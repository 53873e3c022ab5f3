#pragma once
#include "engine/mechs/shared/MultiCellMech.h"
#include "engine/mechs/shared/RollUp.h"

namespace Quillmont::Match3 {

/// A straight object that rolls up towards its head.
class RollingObject : public MultiCellObject {
public:
    RollingObject(const RollUp::Speed& speed, int length) : roll(speed, length) {}

    GridCell headPos;
    GridDir headDir = GridDir::ZERO; ///< from the head along the object
    RollUp roll;
    SourceFilter hitSources;
    bool isLastHitDue = false;  ///< hit more often than there are cells to roll over
    bool isSelfHitMode = false; ///< its page is being left, and nothing else harms it any more

    int Length() const { return roll.Length(); }
    float GetDynamicLength(int levelRoundPassedTime) const { return roll.GetDynamicLength(levelRoundPassedTime); }
    GridCell GetPos(int index) const { return headPos + headDir.Vector() * index; }
};

template<class E>
struct IRollingListener {
    virtual void OnReducingStarted(E&) {}
    virtual void OnReducingStepDone(E&) {}
    virtual void OnReducingStopped(E&) {}
    virtual void OnRemoved(E&) {}
};

/// The base of rulers and towels: every hit makes them a cell shorter. M says in which order a cell comes free, and
/// how the object goes:
///     void FreeCell(E& object, BoardCell& cell);
///     void RemoveObject(E& object);
///     void OnRollStopped(E& object);
template<class M, class E>
class RollingMech : public FilteringHitSources<MultiCellMech<M, E>>,
                    public RobotVeto<M, EVeto::Either>,
                    public IDirectionHitReactMech,
                    public IProgressionReactMech,
                    public IWeakHitSenseMech {
public:
    IRollingListener<E>* listener = nullptr;

    int GoalPriority() const override { return 3; }
    int HitReactOrder() const override { return HitOrder::CELL_AND_EDGE; }
    /// Lines end at an object that lies along their way.
    void ReactOnDirectionHit(BoardCell& from, BoardCell& to, Hit& hit) override {
        if (this->Closes(from) && this->FindObject(from) == this->FindObject(to)) hit.Stop();
    }
    void ReactOnObjectHit(E& object, BoardCell&, const Hit& hit) {
        if (!object.isSelfHitMode) ReceiveHit(object, hit.SourceId());
    }
    /// Once for each cell that a page leaves behind.
    void Open(BoardCell& cell) {
        E& object = *this->FindObject(cell);
        object.isSelfHitMode = true;
        ReceiveHit(object, 0);
    }
    void ReactOnProgressionPageChanged() override {
        for (E* object : this->Objects()) object->isSelfHitMode = false;
    }

protected:
    using FilteringHitSources<MultiCellMech<M, E>>::Api;

    /// Puts it into its cells, from the head on.
    void LayOut(E& object, GridCell headPos, GridDir headDir) {
        object.headPos = headPos;
        object.headDir = headDir;
        for (int i = 0; i < object.Length(); ++i) this->AddCell(object, object.GetPos(i), object);
    }

private:
    void ReceiveHit(E& object, int sourceId) {
        if (!object.hitSources.TryAccept(sourceId)) return;
        if (object.roll.IsRolling()) {
            if (!object.roll.TryProlong()) object.isLastHitDue = true;
            return;
        }
        if (object.Length() == 1) return this->Self().RemoveObject(object);
        object.roll.Start(Api().LevelRoundPassedTime());
        ScheduleStep(object);
        if (listener) listener->OnReducingStarted(object);
    }
    void ScheduleStep(E& object) {
        Api().ScheduleAction(object.roll.GetNextStepDelay(Api().LevelRoundPassedTime()),
                             [this, &object] { FinishStep(object); });
    }
    void FinishStep(E& object) {
        object.roll.EndStep();
        BoardCell& cell = *Api().GetBoardCell(object.GetPos(object.Length()));
        std::erase(object.cells, &cell);
        this->Self().FreeCell(object, cell);
        if (object.roll.TryStop()) this->Self().OnRollStopped(object);
        else ScheduleStep(object);
    }
};

} // namespace Quillmont::Match3
