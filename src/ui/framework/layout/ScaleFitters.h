#pragma once
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Scales its element to be as large as fits its parent.
class ParentScaleFitter final : public Component {
    COMPONENT(ParentScaleFitter)
protected:
    void OnAwake() override { WantRectChanges(); }
    void OnEnabled() override { Fit(); }
    void OnRectChanged() override { Fit(); }

private:
    void Fit();
};

/// Scales its element, which was made for a rectangle of the base size, to what the rectangle measures when it starts:
/// by one length or, when both are given, by the one that leaves less room.
class ChildrenFitter final : public Component {
    COMPONENT(ChildrenFitter)
protected:
    void OnStart() override;
    void OnFrame() override;

private:
    float FittingScale(Vec2 size) const;

    float _baseWidth = 2000, _baseHeight = 0;
    bool _scaleByCanvas = false; ///< the rectangle is that of the whole canvas, not its own
    bool _scaleUpwards = false;  ///< for one length: also where there is more room
    Vec3 _scale{1, 1, 1};
};

} // namespace Quillmont::Ui
