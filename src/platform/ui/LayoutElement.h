#pragma once
#include "platform/ui/Layouts.h"

namespace Quillmont::Platform {

/// Tells the layout above what its object wants, instead of what texts and pictures on it would say.
class LayoutElement final : public Component, public ILayoutWisher {
    COMPONENT(LayoutElement)
public:
    /// The layout above neither places nor counts it.
    bool IsIgnored() const { return _ignored; }
    void SetIgnored(bool ignored);
    /// Below 0 for no wish.
    Vec2 MinSize() const { return {_minWidth, _minHeight}; }
    void SetMinSize(Vec2 size);
    Vec2 PreferredSize() const { return {_width, _height}; }
    void SetPreferredSize(Vec2 size);
    /// Its part of the room that is left over, against those of the others.
    void SetShare(Vec2 share);

    static bool IsIgnored(const SceneObject& object);

protected:
    LayoutWish Wish(EAxis axis) const override;
    void OnEnabled() override { Layouts::Mark(Owner()); }
    void OnDisabled() override { Layouts::Mark(Owner()); }

private:
    bool _ignored = false;
    float _minWidth = -1, _minHeight = -1;
    float _width = -1, _height = -1;
    float _shareX = -1, _shareY = -1;
};

} // namespace Quillmont::Platform
