#pragma once
#include "platform/draw/Canvas.h"
#include "platform/ui/PointerEvents.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Marks what something may be dropped on.
class ISlot {
public:
    virtual ~ISlot() = default;
};

/// Lets its element follow the finger. Where that lets go it stays, until whoever hears of it puts it elsewhere.
class DragAndDrop : public Component, public IDragHandler {
    COMPONENT(DragAndDrop)
public:
    /// `onDrop` gets the place where the drag began, and the slot under the finger or null.
    void Load(Action<Vec2, ISlot*> onDrop = nullptr, Action<> onDrag = nullptr);
    UiRect& RectTransform() const { return Owner().GetRect(); }

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

protected:
    void OnDisabled() override;

private:
    CanvasGroup& Group() { return Owner().GetOrAdd<CanvasGroup>(); }

    Action<Vec2, ISlot*> _onDrop;
    Action<> _onDrag;
    Vec2 _initialPosition;
    bool _isDragged = false;
};

} // namespace Quillmont::Ui
