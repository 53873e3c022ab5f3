#pragma once
#include "engine/rules/Fwd.h"

/// Taking part in the course of a round: ticks, stability, turns, pages.
namespace Quillmont::Match3 {

/// Ticks every 10 ms of the round.
struct IUpdatableMech {
    virtual void Update(int deltaTime) = 0;
};

/// Keeps the round from being stable while it works. It tells each change with BaseMech::HasBecomeStable and
/// HasBecomeUnstable.
struct IStabilizableMech {
    virtual bool IsStable() const = 0;
};

struct IDestabilizationReactMech {
    virtual void HandleAllMechDestabilized() = 0;
};

/// Acts when the round has come to rest; the walk ends at the first that makes it unstable again.
struct IStabilizationReactMech {
    virtual int StabilizationReactOrder() const = 0; ///< see StabilizationOrder
    virtual void ReactOnSystemStabilization() = 0;
};

struct IProgressionReactMech {
    virtual void ReactOnProgressionPageChanged() = 0;
};

struct ITurnReactMech {
    virtual void OnTurnSpend() = 0;
};

struct IInputListenMech {
    virtual void OnInputActionExecuted(const InputAction& action) = 0;
};

} // namespace Quillmont::Match3
