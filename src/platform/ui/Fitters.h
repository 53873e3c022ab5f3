#pragma once
#include "platform/ui/Layouts.h"

namespace Quillmont::Platform {

/// Makes its object as large as what lies on it wishes: texts, pictures, layout groups.
class SizeFitter final : public LayoutPart {
    COMPONENT(SizeFitter)
public:
    enum class EFit { Free, Min, Preferred };
    void SetFit(EFit width, EFit height);

protected:
    void SizeItself(EAxis axis) override;

private:
    EFit _width = EFit::Free, _height = EFit::Free;
};

/// Keeps its object's width in proportion to its height.
class AspectFitter final : public LayoutPart {
    COMPONENT(AspectFitter)
public:
    enum class EFit {
        Height, ///< follows the width
        Width,  ///< follows the height
        Inside, ///< as large as the parent allows
        Cover,  ///< as small as covers the parent
    };
    void SetFit(EFit fit);
    /// Width through height.
    float Aspect() const { return _aspect; }
    void SetAspect(float aspect);

protected:
    void SizeItself(EAxis axis) override;

private:
    void FitParent(UiRect& rect) const;

    EFit _fit = EFit::Height;
    float _aspect = 1;
};

} // namespace Quillmont::Platform
