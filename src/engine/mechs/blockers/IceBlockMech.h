#pragma once
#include "engine/mechs/blockers/SolidElementMech.h"

namespace Quillmont::Match3 {

class IceBlockElement : public CellElement {};

struct IIceBlockMechListener {
    virtual void OnIceBlockElementLevelChanged(IceBlockElement& element) = 0;
    virtual void OnIceBlockElementMoved(IceBlockElement& element) = 0;
    virtual void OnIceBlockElementDestroyed(IceBlockElement& element) = 0;
};

/// Blocks of solid ice: only boosts break them.
class IceBlockMech final : public SolidElementMech<IceBlockMech, IceBlockElement, &BoardCell::iceBlockElement> {
public:
    static constexpr int ID = MechId::ICE_BLOCK, GOAL_PRIORITY = 5;
    IIceBlockMechListener* listener = nullptr;

    void ReactOnElementHit(IceBlockElement& element, const Hit& hit);
    void RemoveElement(IceBlockElement& element);
    void OnElementMoved(IceBlockElement& element) {
        if (listener) listener->OnIceBlockElementMoved(element);
    }
};

} // namespace Quillmont::Match3
