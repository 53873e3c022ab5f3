#pragma once
#include "platform/draw/Renderer.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Beside an image: shows it only where the picture mask that it lies in is not.
class CutoutMaskable final : public Component {
    COMPONENT(CutoutMaskable)
protected:
    void OnAwake() override { Owner().Get<Renderer>().Overrides().SetInt("_StencilComp", 6); }
};

} // namespace Quillmont::Ui
