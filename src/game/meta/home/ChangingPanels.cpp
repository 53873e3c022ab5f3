/*
 * Fits the panels for changing a place or a person to the moment: the picture, the places of the
 * buttons and the title are all set at run time. The picture follows the current screen each time
 * the panel is about to show. The turning buttons are placed when loaded and again whenever the
 * screen changes. A title comes from the caller or falls back to a text of the library. Clicks
 * reach other code through a subscription that has to be kept for as long as they are wanted.
 */
#include "game/meta/home/ChangingPanels.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/shell/IGameScreens.h"
#include "game/shell/ScreenNames.h"
#include "game/ui/GameUIController.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

Base::Subscription ListenToPanel(EHudPanel panel, Base::Action<> action) {
    GameUIController* ui = GameUIController::TryGet();
    // The cast also gives null for a null panel or one that is no ButtonPanel, so both cases end
    // in the empty subscription.
    auto* button = ui ? dynamic_cast<ButtonPanel*>(ui->Panels().At(panel)) : nullptr;
    if (!button) return {};
    const Ui::BaseButton::Listener listener = [action](Ui::BaseButton&) { action(); };
    button->AddClickListener(listener);
    // Removal needs the same listener that was added, so the subscription keeps a copy. The button
    // is tested first because it may be gone before the subscription ends.
    return Base::Subscription([button = Ref<ButtonPanel>(*button), listener] {
        if (button) button->RemoveClickListener(listener);
    });
}

DECLARE_COMPONENT(SelectionPanel, ButtonPanel) {
    type.Field("icon", &SelectionPanel::_icon)
        .Field("decoratingIco", &SelectionPanel::_decoratingIco)
        .Field("wardrobeIco", &SelectionPanel::_wardrobeIco)
        .Field("makeupIco", &SelectionPanel::_makeupIco);
}
DECLARE_COMPONENT(SelectionEndPanel, ButtonPanel) {}
DECLARE_COMPONENT(ConfirmPanel, ButtonPanel) {}
DECLARE_COMPONENT(DecorPreviewBackPanel, ButtonPanel) {}
DECLARE_COMPONENT(DecorPreviewTitlePanel, Ui::BottomSidePanel) { type.Field("label", &DecorPreviewTitlePanel::_label); }

void SelectionPanel::PerformBeforeShow() {
    ButtonPanel::PerformBeforeShow();
    const BaseScreen* screen = IGameScreens::TryGet() ? IGameScreens::Get().CurrentScreen() : nullptr;
    // Without screens or a current one the name stays empty; a name that matches neither constant
    // gets the decorating picture.
    const std::string name = screen ? screen->Name() : std::string();
    _icon->SetSprite(name == ScreenNames::WARDROBE ? _wardrobeIco
                     : name == ScreenNames::MAKEUP ? _makeupIco
                                                   : _decoratingIco);
}

DECLARE_COMPONENT(RotatePanel, Ui::BottomSidePanel) {
    type.Field("leftRotateBtn", &RotatePanel::_leftRotateBtn)
        .Field("rightRotateBtn", &RotatePanel::_rightRotateBtn)
        .Field("group", &RotatePanel::_group)
        .Field("verticalPositions", &RotatePanel::_verticalPositions)
        .Field("horizontalPositions", &RotatePanel::_horizontalPositions);
}

void RotatePanel::Load(DressingType dressingType) {
    // Stored first, because TakePlaces searches by it. The subscription covers later changes only,
    // hence the direct call.
    _dressingType = dressingType;
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &RotatePanel::TakePlaces));
    TakePlaces();
}

void RotatePanel::TakePlaces() {
    const auto& places = Screen::IsPortrait() ? _verticalPositions : _horizontalPositions;
    const auto place = std::ranges::find(places, static_cast<std::int32_t>(_dressingType), &PositionByType::type);
    // TakePlaces also runs on a change of the screen, so both lists need an entry for each type in
    // use: one lacking in the other orientation throws only once the screen is turned.
    if (place == places.end()) throw Base::Error("the buttons that turn people have no place in this dressing room");
    const Vec2 right = place->position;
    // Only the right place is stored; the left one mirrors x. A place of (120, 40) puts the
    // buttons at (120, 40) and (-120, 40).
    _leftRotateBtn->Owner().GetRect().SetAnchoredPosition({-right.x, right.y});
    _rightRotateBtn->Owner().GetRect().SetAnchoredPosition(right);
}

void DecorPreviewTitlePanel::PerformInit() {
    Ui::BottomSidePanel::PerformInit();
    // Puts the default title in, so that the label has a text even if nobody sets one.
    SetTitle({});
}

void DecorPreviewTitlePanel::SetTitle(const std::string& title) {
    _label->SetText(title.empty() ? LocaleLibrary::Text("windows.battlepass.decorsPreviewTitle") : title);
}

} // namespace Quillmont::Game
