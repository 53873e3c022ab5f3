#pragma once
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

/// On the ground of a window that may bear a label with a picture of a skin.
class BackgroundContent final : public Platform::Component {
    COMPONENT(BackgroundContent)
public:
    Platform::SceneObject& Label() const { return *_label; }
    Platform::Label& LabelText() const { return *_labelText; }
    Platform::Image& LabelSkinImg() const { return *_labelSkinImg; }

private:
    Platform::Ref<Platform::SceneObject> _label;
    Platform::Ref<Platform::Label> _labelText;
    Platform::Ref<Platform::Image> _labelSkinImg;
};

} // namespace Quillmont::Game
