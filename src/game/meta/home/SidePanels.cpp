/*
 * Registers the panels' fields for the scene, picks the picture of the selection panel by the
 * current screen and fills the title of the preview.
 */
#include "game/meta/home/SidePanels.h"
#include "game/app/screens/ScreenManager.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(SelectionPanel, ButtonPanel) {
    type.Field("icon", &SelectionPanel::_icon)
        .Field("decoratingIco", &SelectionPanel::_decoratingIco)
        .Field("wardrobeIco", &SelectionPanel::_wardrobeIco)
        .Field("makeupIco", &SelectionPanel::_makeupIco);
}
DECLARE_COMPONENT(SelectionEndPanel, ButtonPanel) {}
DECLARE_COMPONENT(DecorPreviewBackPanel, ButtonPanel) {}
DECLARE_COMPONENT(DecorPreviewTitlePanel, Ui::BottomSidePanel) { type.Field("label", &DecorPreviewTitlePanel::_label); }

// The picture is chosen before each show, so a change of screen since the last one is taken up.
void SelectionPanel::PerformBeforeShow() {
    ButtonPanel::PerformBeforeShow();
    // Without a manager or a current screen the name stays empty; a name that matches neither
    // special screen gets the decorating picture.
    const BaseScreen* screen = ScreenManager::TryGet() ? ScreenManager::Get().CurrentScreen() : nullptr;
    const std::string name = screen ? screen->Name() : std::string();
    _icon->SetSprite(name == ScreenNames::WARDROBE ? _wardrobeIco
                     : name == ScreenNames::MAKEUP ? _makeupIco
                                                   : _decoratingIco);
}

// Gives the label its default text before anyone calls SetTitle.
void DecorPreviewTitlePanel::PerformInit() {
    Ui::BottomSidePanel::PerformInit();
    SetTitle({});
}

// An empty title brings back the default, so it can't be used to blank the label.
void DecorPreviewTitlePanel::SetTitle(const std::string& title) {
    _label->SetText(title.empty() ? LocaleLibrary::Text("windows.battlepass.decorsPreviewTitle") : title);
}

} // namespace Quillmont::Game
