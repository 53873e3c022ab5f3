#pragma once
#include "game/player/library/CharacterLibraries.h"
#include "game/ui/hud/HudPanels.h"
#include "game/ui/hud/MainPanels.h"

/// The panels with which players begin and end changing a place or a person.
namespace Quillmont::Game {

/// Clicks on a panel of one button, for as long as the answer lives. Nothing is heard where the HUD lacks it.
Base::Subscription ListenToPanel(EHudPanel panel, Base::Action<> action);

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

/// Keeps what was tried, where only one thing can be said about it.
class ConfirmPanel final : public ButtonPanel {
    COMPONENT(ConfirmPanel)
};

/// Turns whoever is dressed. Its buttons stand further apart in one dressing room than in the other.
class RotatePanel final : public Ui::BottomSidePanel {
    COMPONENT(RotatePanel)
public:
    void Load(DressingType dressingType);
    Ui::BaseButton& LeftRotateBtn() const { return *_leftRotateBtn; }
    Ui::BaseButton& RightRotateBtn() const { return *_rightRotateBtn; }
    Platform::CanvasGroup& CanvasGroup() const { return *_group; }

private:
    struct PositionByType {
        std::int32_t type = 0;
        Platform::Vec2 position; ///< of the right one; the left one stands opposite
        void Fields(Platform::RecordFields& f) { f("type", type)("position", position); }
    };
    void TakePlaces();

    Platform::Ref<Ui::BaseButton> _leftRotateBtn, _rightRotateBtn;
    Platform::Ref<Platform::CanvasGroup> _group;
    std::vector<PositionByType> _verticalPositions, _horizontalPositions;
    DressingType _dressingType = DressingType::Wardrobe;
    Base::Subscription _screenChanged;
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
