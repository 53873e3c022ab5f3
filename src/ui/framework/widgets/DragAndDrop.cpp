/*
 * Moves its element along with the finger, then reports where the drag began and which slot lies
 * beneath.
 */
#include "ui/framework/widgets/DragAndDrop.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(DragAndDrop, Component) {}

void DragAndDrop::Load(Action<Vec2, ISlot*> onDrop, Action<> onDrag) {
    _onDrop = std::move(onDrop);
    _onDrag = std::move(onDrag);
}

/// While it is dragged, touches see what lies beneath it.
void DragAndDrop::OnBeginDrag(const PointerEvent&) {
    _isDragged = true;
    Group().blocksTouches = false;
    _initialPosition = RectTransform().AnchoredPosition();
    _onDrag();
}

// Movement is divided by the canvas scale: 30 at a scale of 1.5 moves the element by 20.
void DragAndDrop::OnDrag(const PointerEvent& event) {
    const Canvas* canvas = Canvas::RootOf(Owner());
    if (!canvas) return;
    RectTransform().SetAnchoredPosition(RectTransform().AnchoredPosition() + event.movement / canvas->ScaleFactor());
}

void DragAndDrop::OnEndDrag(const PointerEvent& event) {
    _isDragged = false;
    Group().blocksTouches = true;
    _onDrop(_initialPosition, event.over ? event.over->FindInParents<ISlot>(true) : nullptr);
}

// Switched off in mid-drag, it takes touches again, but no drop is reported.
void DragAndDrop::OnDisabled() {
    if (std::exchange(_isDragged, false)) Group().blocksTouches = true;
}

} // namespace Quillmont::Ui
