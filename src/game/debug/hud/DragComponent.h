#pragma once
#include "platform/ui/PointerEvents.h"

namespace Quillmont::Game {

/// Lets a finger push its object about.
class DragComponent final : public Platform::Component, public Platform::IDragHandler {
    COMPONENT(DragComponent)
public:
    void OnDrag(const Platform::PointerEvent& event) override;
};

} // namespace Quillmont::Game
