#pragma once
#include "game/shell/MainScreen.h"
#include "game/ui/hud/ReadyPanel.h"

namespace Quillmont::Game {

class MenuPanel;

/// Leads to one of the main screens.
class MenuPanelElement final : public Platform::Component {
    COMPONENT(MenuPanelElement)
public:
    MainScreenType SceneType() const { return _sceneType; }
    void SetStatus(bool isActive);
    void Init(MenuPanel& panel) { _menuPanel = panel; }

    void AddClickListener() { _btn->AddClickListener(Base::Bind(this, &MenuPanelElement::OnClick)); }
    void RemoveClickListener() { _btn->RemoveClickListener(Base::Bind(this, &MenuPanelElement::OnClick)); }
    Ui::BaseButton& GetButton() const { return *_btn; }
    Platform::Image* TutorialMask() const { return _tutorialMask.TryGet(); }

private:
    void OnClick(Ui::BaseButton&);

    MainScreenType _sceneType = MainScreenType::Location;
    Platform::Ref<Ui::BaseButton> _btn;
    Platform::Ref<Platform::Image> _bg, _icon, _tutorialMask;
    std::shared_ptr<const Platform::Sprite> _notActiveBgSp, _activeBgSp;
    Platform::Color _iconNonActiveColor, _iconActiveColor;
    Platform::Ref<MenuPanel> _menuPanel;
    bool _activeStatus = false;
};

/// Home, wardrobe and make-up: the one that is shown is marked.
class MenuPanel final : public ReadyPanel {
    COMPONENT(MenuPanel)
public:
    /// Without them nobody can leave the screen.
    void AddClickListeners();
    void RemoveClickListeners();
    void SetSelectedSceneType(MainScreenType type);
    MenuPanelElement* GetElementBySceneType(MainScreenType type) const; ///< null when there is none

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;

private:
    std::vector<Platform::Ref<MenuPanelElement>> _elements;
};

} // namespace Quillmont::Game
