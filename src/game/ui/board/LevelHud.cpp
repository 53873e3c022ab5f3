/*
 * Lets a match-3 level drive what surrounds its board: it finds the panels, shows and hides them
 * for a round, and divides the screen among them. Calls go to the panels in AllPanels(), while the
 * popups, the finale and the board's area belong to one tree made from a template and kept in
 * _root. SwitchToLevel turns that tree on and SwitchToEmpty turns it off, but it is destroyed only
 * with the hud. Because tickets change the room for the board, Arrange runs for each level as well
 * as on changes of the screen.
 */
#include "game/ui/GameUIController.h"
#include "game/ui/board/LevelBoostPanel.h"
#include "game/ui/board/LevelConditionPanel.h"
#include "game/ui/board/LevelFinale.h"
#include "game/ui/board/LevelHider.h"
#include "game/ui/board/MegaBoostPanel.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game::M3 {

LevelHud::LevelHud(UiRect& layer) : _layer(layer) {
    AllPanels(); // below all that stands here
    _root = Assets::Get<Template>("LevelHud")->Instantiate(&layer);
    _popups = Part("Popups").Owner().Get<LevelPopupText>();
    _finale = std::make_unique<Finale>(*this);
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &LevelHud::Arrange));
    Arrange();
    SwitchToEmpty();
}

LevelHud::~LevelHud() {
    if (_root) _root->Destroy();
}

/// The game's HUD is made anew when the game restarts.
HudPanels& LevelHud::AllPanels() {
    if (GameUIController* game = GameUIController::TryGet()) return game->Panels();
    if (!_ownPanels) _ownPanels = std::make_unique<HudPanels>(*_layer, EHudPanel::LevelCondition);
    return *_ownPanels;
}

template<class Panel>
Panel& LevelHud::Get() {
    // Whoever calls Get can't go on without the panel. Code that can do without it calls Find and
    // tests for null, as Arrange does.
    if (Panel* panel = AllPanels().Find<Panel>()) return *panel;
    throw Base::Error("a level needs its " + Panel::StaticType().Name());
}

UiRect& LevelHud::Part(const char* name) const {
    if (SceneObject* part = _root->FindChild(name)) return part->GetRect();
    throw Base::Error(std::string("the level's panels have no ") + name);
}

ILevelConditionPanel& LevelHud::ConditionPanel() { return Get<LevelConditionPanel>(); }
ILevelBoostPanel& LevelHud::BoostPanel() { return Get<LevelBoostPanel>(); }
Camera& LevelHud::UiCamera() { return *Canvas::RootOf(*_root)->GetCamera(); }

// Null also while the panel is hiding or hidden, so callers must test the result each time.
IMegaBoostPanel* LevelHud::MegaBoostPanel() {
    using enum Ui::BasePanel::PanelState;
    // M3:: is needed because inside this class the plain name means the method.
    auto* panel = AllPanels().Find<M3::MegaBoostPanel>();
    return panel && (panel->State() == Showing || panel->State() == Shown) ? panel : nullptr;
}

void LevelHud::SwitchToLevel(bool withMegaBoost) {
    _root->SetActive(true);
    if (GameUIController* game = GameUIController::TryGet()) game->SwitchToLevel(withMegaBoost);
    else AllPanels().ShowLevel(withMegaBoost);
    Arrange();                         // tickets may hang below the goals
    _root->GetTransform().SetAsLast(); // a panel may have been made just now
}

void LevelHud::SwitchToEmpty() {
    AllPanels().HideLevel();
    if (auto* goals = AllPanels().Find<LevelConditionPanel>()) goals->ForgetRound();
    _popups->HideAll();
    _finale->Hide();
    _root->SetActive(false);
}

/// Each takes its part of the safe screen; the board gets what is left.
void LevelHud::Arrange() {
    constexpr float GOALS = 290, TICKETS = 85;
    const bool isPortrait = Screen::IsPortrait();
    const auto* goals = AllPanels().Find<LevelConditionPanel>();
    const float upper = GOALS + (goals && goals->HasTickets() ? TICKETS : 0);
    UiRect& board = BoardArea();
    board.SetOffsetMin(isPortrait ? Vec2{30, 300} : Vec2{330, 40});
    board.SetOffsetMax(isPortrait ? Vec2{-30, -upper} : Vec2{-264, -40});
    // On a wide screen the side margins differ: (330 - 264) / 2 puts the middle 33 units to the
    // right, which is 0.515 of a layer 2200 wide. On an upright one they cancel out and it stays
    // 0.5.
    const float boardMiddle = 0.5f + (board.OffsetMin().x + board.OffsetMax().x) / 2 / _layer->Size().x;
    for (const char* name : {"Popups", "Finale/Banner", "Finale/Glory"})
        Part(name).SetAnchors({boardMiddle, 0.5f}, {boardMiddle, 0.5f});
}

// --- In the dark

void LevelHud::ShowHiderPanel(int boostId, const UiRect& button) { Get<LevelHiderPanel>().ShowFor(boostId, button); }
void LevelHud::ShowComplexHider(SpriteRenderer& middle) { Get<ComplexHiderPanel>().ShowAround(middle); }
void LevelHud::HideComplexHider(Action<> onDone) { Get<ComplexHiderPanel>().Hide(std::move(onDone)); }

// --- The round is won

void LevelHud::ShowAllGoalCompleteOverlay(int coins, Action<> onShowDone) {
    AllPanels().Hide(EHudPanel::LevelBoost);
    HideMegaBoostPanel();
    // Throws if there is no condition panel, and then the finale does not start and onShowDone is
    // not passed on.
    ConditionPanel().ShowMagicTime();
    _finale->ShowGoalsComplete(coins, std::move(onShowDone));
}

void LevelHud::ShowMagicTimeOverlay(Action<> onSkip) {
    AllPanels().Hide(EHudPanel::LevelBoost);
    HideMegaBoostPanel();
    _finale->ShowSkip(std::move(onSkip));
}
void LevelHud::HideMagicTimeOverlay() { _finale->HideSkip(); }

} // namespace Quillmont::Game::M3
