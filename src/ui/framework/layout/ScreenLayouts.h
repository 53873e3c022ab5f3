#pragma once
#include "platform/ui/LayoutGroup.h"
#include "ui/framework/Names.h"

/// One description for upright and wide screens.
namespace Quillmont::Ui {

/// Its children stand in a column on an upright screen and side by side on a wide one.
class TurningLayout final : public LinearLayout {
    COMPONENT(TurningLayout)
public:
    TurningLayout() : LinearLayout(EAxis::Y) {}

protected:
    void OnAwake() override;

private:
    void Turn();
    Base::Subscription _screenChanged;
};

/// Stands at one place of its parent on an upright screen and at another on a wide one; at a third on wide tablets, if
/// there is one.
class TurningPlace final : public Component {
    COMPONENT(TurningPlace)
public:
    struct Place {
        Vec2 anchor{0.5f, 0.5f}, position;
        float scale = 1;
        void Fields(RecordFields& f);
    };
    const Place& Current() const;

protected:
    void OnAwake() override;

private:
    void Turn();

    Place _upright, _wide;
    std::optional<Place> _tablet;
    Base::Subscription _screenChanged;
};

/// Fills one part of its parent on an upright screen and another on a wide one.
class TurningArea final : public Component {
    COMPONENT(TurningArea)
public:
    struct Area {
        // Of the left, lower, right and upper edge: where it is tied to the parent, and how far inside of that it lies.
        Rect anchors{0, 0, 1, 1}, offsets;
        void Fields(RecordFields& f);
    };

protected:
    void OnAwake() override;

private:
    void Turn();

    Area _upright, _wide;
    Base::Subscription _screenChanged;
};

/// Has one size on an upright screen and another on a wide one.
class TurningSize final : public Component {
    COMPONENT(TurningSize)
protected:
    void OnAwake() override;

private:
    void Turn();

    Vec2 _upright, _wide;
    Base::Subscription _screenChanged;
};

/// Shrinks its element where the parent has no room for it.
class ShrinkToFit final : public Component {
    COMPONENT(ShrinkToFit)
protected:
    void OnAwake() override { WantFrames(false, true); }
    void OnEnabled() override { OnLateFrame(); }
    void OnLateFrame() override;

private:
    Vec2 _margin;             ///< that stays free on each side, for what sticks out
    Vec2 _wideMargin{-1, -1}; ///< that of wide screens, if it is another one
};

} // namespace Quillmont::Ui
