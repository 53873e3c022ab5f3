#pragma once
#include "game/meta/home/LocationPreviews.h"
#include "game/ui/hud/MainPanels.h"

/// Below a thing that an event sells in its room.
namespace Quillmont::Game {

/// What it is, what it costs, and the button that buys it.
class BPDecorSkinPanel final : public ButtonPanel {
    COMPONENT(BPDecorSkinPanel)
public:
    void Load(const BPEventDecor& decor);

private:
    Platform::Ref<Platform::Label> _priceCount, _label;
    Platform::Ref<Platform::SceneObject> _loaderIcon;
    Platform::Ref<Platform::Image> _decorImage;
    int _request = 0;
};

/// The way back without it.
class BPDecorEventClosePanel final : public ButtonPanel {
    COMPONENT(BPDecorEventClosePanel)
};

} // namespace Quillmont::Game
