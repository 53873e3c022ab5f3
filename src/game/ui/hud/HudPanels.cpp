/*
 * Makes the HUD's panels from templates found by name, and shows and hides them by their enum
 * value, which is also their slot in the array. The constructor makes those before MegaBoost in
 * the order of the enum; the later ones are made when Show first needs them. A panel that could
 * not be made leaves its slot empty: Hide passes over it, and Show calls onDone right away.
 */
#include "game/ui/hud/HudPanels.h"
#include "core/logging/Debug.h"
#include "game/player/library/ControlLibrary.h"
#include "game/shell/IWindowGame.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game {
namespace {

struct Source {
    std::string name;
    // Applies wherever SourceOf gives a name alone.
    EWindowSource source = EWindowSource::MainUi;
};

Source SourceOf(EHudPanel panel) {
    switch (panel) {
    case EHudPanel::Lives:
        return {"LivesPanel"};
    case EHudPanel::HardCurrency:
        return {"HardCurrencyPanel"};
    case EHudPanel::SoftCurrency:
        return {"SoftCurrencyPanel"};
    case EHudPanel::HubCurrency:
        return {"HubCurrencyPanel"};
    case EHudPanel::Skins:
        return {"SkinsPanel"};
    case EHudPanel::Rotate:
        return {"RotatePanel"};
    case EHudPanel::BodyParts:
        return {"BodyPartsPanel"};
    case EHudPanel::Settings:
        return {"SettingsPanel"};
    case EHudPanel::Menu:
        return {ControlLibrary::Client()->locationsEnabled ? "MenuPanel" : "MenuPanelNoLocation"};
    case EHudPanel::Selection:
        return {"SelectionPanel"};
    case EHudPanel::SelectionEnd:
        return {"SelectionEndPanel"};
    case EHudPanel::RightSide:
        return {"MainRightSidePanel"};
    case EHudPanel::LeftSide:
        return {"MainLeftSidePanel"};
    case EHudPanel::LevelStart:
        return {"LevelStartPanel"};
    case EHudPanel::Map:
        return {ControlLibrary::Client()->showFirstLocationOnStart ? "MapPanel" : "MapPanelWithHome"};
    case EHudPanel::Quest:
        return {"QuestPanel"};
    case EHudPanel::DecorPreviewBack:
        return {"DecorPreviewBackPanel"};
    case EHudPanel::DecorPreviewTitle:
        return {"DecorPreviewTitlePanel"};
    case EHudPanel::LevelCondition:
        return {"LevelConditionPanel"};
    case EHudPanel::LevelBoost:
        return {"LevelBoostPanel"};
    case EHudPanel::LevelHider:
        return {"LevelHiderPanel"};
    case EHudPanel::ComplexHider:
        return {"ComplexHiderPanel"};
    case EHudPanel::MegaBoost:
        return {"MegaBoostPanel", EWindowSource::MegaBoost};
    case EHudPanel::BPDecorSkin:
        return {"BPDecorSkinPanel", EWindowSource::BattlePassDecor};
    case EHudPanel::BPDecorClose:
        return {"BPDecorEventClosePanel", EWindowSource::BattlePassDecor};
    case EHudPanel::BPTokenCurrency:
        return {"BPTokenCurrencyPanel"};
    case EHudPanel::Collection:
        // The orientation counts at the moment the panel is made. Turning the screen later does
        // not change the template, since a panel that exists is not made again.
        return {Platform::Screen::IsPortrait() ? "CollectionPanel" : "CollectionHorizontalPanel",
                EWindowSource::Collection};
    case EHudPanel::FriendsFeed:
        return {"FriendsFeedPanel"};
    case EHudPanel::COUNT:
        break;
    }
    // Reached by COUNT, which is a size and not a panel, and by values outside the enum.
    throw Base::Error("no such panel!");
}

} // namespace

HudPanels::HudPanels(Platform::Transform& layer, EHudPanel first) : _layer(layer) {
    // The order of the enum decides what is made: starting from LevelCondition gives that panel,
    // LevelBoost and the two hiders, and starting from MegaBoost or later gives none.
    for (auto panel = first; panel < EHudPanel::MegaBoost; panel = static_cast<EHudPanel>(static_cast<int>(panel) + 1))
        Make(panel);
}

HudPanels::~HudPanels() {
    for (const auto& panel : _panels)
        if (panel) panel->Dispose();
}

void HudPanels::Make(EHudPanel panel) {
    const Source source = SourceOf(panel);
    IObjectFactory* factory = IWindowGame::Get().Factory(source.source, {}, nullptr);
    // A missing factory is treated like a missing template: it is logged, the slot stays empty and
    // the game goes on.
    Platform::SceneObject* object = factory ? factory->InstantiateObject(source.name, _layer.TryGet(), true) : nullptr;
    if (object) _panels[Index(panel)] = object->Get<Ui::BasePanel>();
    else Core::Debug::Log("HUD without " + source.name);
}

void HudPanels::Show(EHudPanel panel, Base::Action<> onDone) {
    // An event panel that could not be made is tried again at each Show, while the earlier ones
    // get only the attempt in the constructor.
    if (!At(panel) && panel >= EHudPanel::MegaBoost) Make(panel);
    if (Ui::BasePanel* shown = At(panel)) shown->Show(std::move(onDone));
    else onDone();
}

void HudPanels::Hide(EHudPanel panel) {
    if (Ui::BasePanel* shown = At(panel)) shown->Hide();
}

void HudPanels::ShowLevel(bool withMegaBoost) {
    Show(EHudPanel::LevelCondition);
    Show(EHudPanel::LevelBoost);
    if (withMegaBoost) Show(EHudPanel::MegaBoost);
}

void HudPanels::HideLevel() {
    // Takes in the two hiders, which ShowLevel does not show, and MegaBoost whether or not it was
    // asked for. Hide never makes a panel, so naming an absent one costs nothing.
    for (const EHudPanel panel : {EHudPanel::LevelCondition, EHudPanel::LevelBoost, EHudPanel::LevelHider,
                                  EHudPanel::ComplexHider, EHudPanel::MegaBoost})
        Hide(panel);
}

} // namespace Quillmont::Game
