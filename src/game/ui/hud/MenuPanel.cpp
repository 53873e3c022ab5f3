/*
 * Keeps a row of buttons in step with the main screen that is shown, by marking the matching one.
 * A tap on an unmarked element has the panel move the mark and then asks the game to go there. At
 * each show the panel takes the mark from the current screen instead. PerformInit must come before
 * any tap, as it gives each element its panel.
 */
#include "game/ui/hud/MenuPanel.h"
#include "game/ui/hud/IHudGame.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(MenuPanelElement, Component) {
    type.Field("sceneType", &MenuPanelElement::_sceneType)
        .Field("btn", &MenuPanelElement::_btn)
        .Field("bg", &MenuPanelElement::_bg)
        .Field("icon", &MenuPanelElement::_icon)
        .Field("tutorialMask", &MenuPanelElement::_tutorialMask)
        .Field("notActiveBgSp", &MenuPanelElement::_notActiveBgSp)
        .Field("activeBgSp", &MenuPanelElement::_activeBgSp)
        .Field("iconNonActiveColor", &MenuPanelElement::_iconNonActiveColor)
        .Field("iconActiveColor", &MenuPanelElement::_iconActiveColor);
}

void MenuPanelElement::SetStatus(bool isActive) {
    _activeStatus = isActive;
    _bg->SetSprite(isActive ? _activeBgSp : _notActiveBgSp);
    _icon->SetColor(isActive ? _iconActiveColor : _iconNonActiveColor);
}

void MenuPanelElement::OnClick(Ui::BaseButton&) {
    if (_activeStatus) return;
    // The mark moves before the screen does, so a second tap on the same element already stops at
    // the check above.
    _menuPanel->SetSelectedSceneType(_sceneType);
    IHudGame::Get().GoTo(_sceneType);
}

DECLARE_COMPONENT(MenuPanel, ReadyPanel) { type.Field("elements", &MenuPanel::_elements); }

void MenuPanel::PerformInit() {
    ReadyPanel::PerformInit();
    for (const auto& element : _elements) {
        element->Init(*this);
        // Marks the first element until a show or a tap chooses another; an empty list never
        // reaches front().
        element->SetStatus(element == _elements.front());
    }
}

void MenuPanel::PerformBeforeShow() {
    ReadyPanel::PerformBeforeShow();
    // With no current screen the mark stays where it was.
    if (const auto screen = IHudGame::Get().CurrentMainScreen()) SetSelectedSceneType(*screen);
}

void MenuPanel::AddClickListeners() {
    for (const auto& element : _elements) element->AddClickListener();
}

void MenuPanel::RemoveClickListeners() {
    for (const auto& element : _elements) element->RemoveClickListener();
}

// A type that no element has clears every mark.
void MenuPanel::SetSelectedSceneType(MainScreenType type) {
    for (const auto& element : _elements) element->SetStatus(element->SceneType() == type);
}

MenuPanelElement* MenuPanel::GetElementBySceneType(MainScreenType type) const {
    for (const auto& element : _elements)
        if (element->SceneType() == type) return element.TryGet();
    return nullptr;
}

} // namespace Quillmont::Game
