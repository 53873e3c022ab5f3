#pragma once
#include "game/ui/hud/HudPanels.h"
#include "game/ui/hud/MainPanels.h"

/// The panels with which players begin and end changing what stands in a place.
namespace Quillmont::Game {

/// Begins it; its picture tells what can be changed on this screen.
class SelectionPanel final : public ButtonPanel {
    COMPONENT(SelectionPanel)
protected:
    void PerformBeforeShow() override;

private:
    Platform::Ref<Platform::Image> _icon;
    std::shared_ptr<const Platform::Sprite> _decoratingIco, _wardrobeIco, _makeupIco;
};

class SelectionEndPanel final : public ButtonPanel {
    COMPONENT(SelectionEndPanel)
};

/// Ends a preview.
class DecorPreviewBackPanel final : public ButtonPanel {
    COMPONENT(DecorPreviewBackPanel)
};

/// Names what is looked at.
class DecorPreviewTitlePanel final : public Ui::BottomSidePanel, public ITitledPanel {
    COMPONENT(DecorPreviewTitlePanel)
public:
    void SetTitle(const std::string& title) override;

protected:
    void PerformInit() override;

private:
    Platform::Ref<Platform::Label> _label;
};

} // namespace Quillmont::Game
