/*
 * Registers the component, which overrides its renderer's stencil comparison on waking.
 */
#include "ui/framework/layout/CutoutMaskable.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(CutoutMaskable, Component) {}

} // namespace Quillmont::Ui
