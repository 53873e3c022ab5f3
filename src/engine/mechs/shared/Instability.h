#pragma once
#include "engine/core/M3Exception.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Counts what a mech has under way. The mech answers IStabilizableMech::IsStable with it.
class Instability {
public:
    explicit Instability(const BaseMech& mech) : _mech(mech) {}
    bool IsStable() const { return _count == 0; }
    void Add() {
        if (_count++ == 0) _mech.Api().HandleMechDestabilized();
    }
    void Remove() {
        if (--_count < 0) throw M3Exception(_mech, "Instability count error!");
        if (_count == 0) _mech.Api().HandleMechStabilized();
    }

private:
    const BaseMech& _mech;
    int _count = 0;
};

} // namespace Quillmont::Match3
