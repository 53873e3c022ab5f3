/*
 * Lights buttons and panels of the interface for a tutorial step and, where the step asks for it,
 * waits for a click on them. The table ROWS gives for each object a function that tells whether it
 * is there, one that gathers what to light and click, and the way it is pointed at; ButtonTarget
 * does the work for all rows. The parts are gathered anew at each use and not stored. Those
 * functions mostly follow the current window or panel without a check, so they count on the
 * presence function having found it first.
 */
#include "game/events/DecorEventPanels.h"
#include "game/events/GachaEventWindow.h"
#include "game/events/MysteryCaseWindow.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/meta/dressing/BodyPartsPanel.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/offers/CascadeSpecialOfferWindow.h"
#include "game/tutorial/TutorialLayer.h"
#include "game/tutorial/objects/Targets.h"
#include "game/ui/GameUIController.h"
#include "game/ui/board/LevelBoostPanel.h"
#include "game/ui/board/LevelConditionPanel.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/hud/MenuPanel.h"
#include "game/ui/level/StartLevelWindow.h"
#include "game/ui/navigation/NavigationWindow.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

using EPresence = TutorialObjectController::EPresence;

/// What is shown of a target. Buttons without a picture that says how large they look are lit as they are.
struct Parts {
    // Each rectangle becomes one hole in the hider. The pointers belong to objects of the scene,
    // so they are meant for use at once and not for keeping.
    std::vector<const UiRect*> lit;
    std::vector<Ui::BaseButton*> buttons; ///< a click on any of them is what the lesson waits for
    const UiRect* pointedAt = nullptr;    ///< else the first button
    const UiRect* host = nullptr;         ///< who is seen there, and not covered by words
};

// A mask changes only what is lit: the click is still awaited on the button itself.
Parts OfButton(Ui::BaseButton& button, const Image* mask = nullptr) {
    return {{mask ? &mask->Owner().GetRect() : &button.Owner().GetRect()}, {&button}};
}

// None also means that the step has no action to wait for, see HasAction.
enum class EPointer : std::uint8_t { None, Arrow, Hand };

/// Where an arrow stands, seen from the target.
struct Side {
    float angle = 0, distance = 0;
};

// Both functions must be set, since they are called without a check. A row with a pointer must
// also yield at least one button, or Find reports its target as missing.
struct Row {
    TutorialObject object;
    EPointer pointer = EPointer::None;
    Side arrow;
    EPresence (*find)(int number) = nullptr;
    Parts (*parts)(int number) = nullptr;
    bool takesNumber = false; ///< such as the id of a boost
    bool mayVanish = false;   ///< at once after it has come: it is looked at once more, a frame later
    // Used when the screen is not in portrait; without it the arrow stands as it does there.
    std::optional<Side> wideArrow = {};
};

// For a panel type that has a Button(), one whose button is switched off counts as missing even if
// the panel itself is there. Which types have it is settled at compile time, so a panel without a
// button, or with several, can use this too.
template<class Panel>
EPresence PanelPresence(int) {
    const auto* panel = GameUIController::Find<Panel>();
    if constexpr (requires { panel->Button(); })
        if (panel && !panel->Button().Owner().IsActiveInHierarchy()) return EPresence::Missing;
    return PresenceOfPanel(panel);
}

// The panel's type decides at compile time which mask is taken: ButtonTutorialMask where there is
// one, else TutorialMask. The panel is not checked for null, so PanelPresence must have found it
// before.
template<class Panel>
Parts PanelButton(int) {
    const auto* panel = GameUIController::Find<Panel>();
    if constexpr (requires { panel->ButtonTutorialMask(); })
        return OfButton(panel->Button(), panel->ButtonTutorialMask());
    else return OfButton(panel->Button(), panel->TutorialMask());
}

// A menu without an element for this scene gives empty parts, which ButtonTarget::Find turns into
// Missing.
template<MainScreenType TYPE>
Parts MenuButton(int) {
    const MenuPanelElement* element = GameUIController::Find<MenuPanel>()->GetElementBySceneType(TYPE);
    return element ? OfButton(element->GetButton(), element->TutorialMask()) : Parts();
}

EPresence StartWindow(int) { return PresenceOf(StartLevelWindow::CurrentInstance()); }

// A level whose round is not loaded is Missing and not Coming; only a loaded one that does not
// take touches yet is worth waiting for.
EPresence LevelPanels(int) {
    const auto* level = M3::Match3Screen::TryGet();
    if (!level || !level->LevelRoundIsLoaded()) return EPresence::Missing;
    return level->GuiIsReadyForInteraction() ? EPresence::Ready : EPresence::Coming;
}

// The parent of the turns is lit and not the turns alone. There is no button, which fits the row's
// pointer None.
Parts GoalsAndTurns(int) {
    auto* panel = FindLevelPanel<M3::LevelConditionPanel>();
    return {{panel->TurnsTransform().Parent()->Owner().TryRect()}, {}};
}

// A boost that is not on the panel gives empty parts, so the step finds its target missing instead
// of failing here.
Parts LevelBoost(int id) {
    auto* button = FindLevelPanel<M3::LevelBoostPanel>()->GetBoostButton(id);
    return button ? OfButton(*button, button->TutorialMask()) : Parts();
}

// The buttons are lit but not listed as buttons, so no click on them is awaited.
Parts StartBoosts(int) {
    Parts parts;
    for (const auto& button : StartLevelWindow::CurrentInstance()->Boosts().EnumerateButtons())
        parts.lit.push_back(&button->Owner().GetRect());
    return parts;
}

Parts StartButton(int) { return OfButton(StartLevelWindow::CurrentInstance()->GetStartButton()); }

/// The whole window, and all ways out of it.
Parts WholeStartWindow(int) {
    const StartLevelWindow& window = *StartLevelWindow::CurrentInstance();
    const SceneObject* sheet = window.Owner().FindChild("Content/Box");
    // The start button has to stay first: no pointedAt is set, so the arrow goes to the first
    // button.
    Parts parts = {{&(sheet ? *sheet : window.Owner()).GetRect()}, {&window.GetStartButton()}};
    if (Ui::BaseButton* close = window.GetCloseButton()) parts.buttons.push_back(close);
    // The button for watching an advert counts only while it is shown; the close button may not
    // exist at all.
    if (window.GetAdvWatchButton().Owner().IsActive()) parts.buttons.push_back(&window.GetAdvWatchButton());
    return parts;
}

// An open window is not enough, since its boxes may not take touches yet; until they do, the
// answer is Coming.
EPresence Cases(int) {
    const MysteryCaseWindow* window = MysteryCaseWindow::CurrentInstance();
    const EPresence found = PresenceOf(window);
    return found == EPresence::Ready && !window->IsReadyForInteraction() ? EPresence::Coming : found;
}
// A click on any one box ends the step, while the hand points at the first of them. The host is
// optional: without that child nothing is kept free of words.
Parts AllCases(int) {
    const MysteryCaseWindow& window = *MysteryCaseWindow::CurrentInstance();
    Parts parts{{&window.TutorialMask()}, {}};
    for (const auto& box : window.Boxes()) parts.buttons.push_back(&box->Owner().Get<Ui::BaseButton>());
    if (const SceneObject* host = window.Owner().FindChild("Content/Attic/Ash")) parts.host = &host->GetRect();
    return parts;
}

EPresence Places(int) { return PresenceOf(NavigationWindow::CurrentInstance()); }
Parts PlacesPanel(int) {
    return {{&NavigationWindow::CurrentInstance()->CharactersPanelTutorialMask()->Owner().GetRect()}, {}};
}

// A window that has no first step left counts as missing. This also protects FirstOfCascade, which
// follows that step without a check.
EPresence Cascade(int) {
    const auto* window = CascadeSpecialOfferWindow::CurrentInstance();
    return window && !window->FirstStep() ? EPresence::Missing : PresenceOf(window);
}
Parts FirstOfCascade(int) {
    const CascadeItem& step = *CascadeSpecialOfferWindow::CurrentInstance()->FirstStep();
    return {{&step.Owner().GetRect()}, {&step.Button()}};
}

EPresence Dip(int) { return PresenceOf(GachaEventWindow::CurrentInstance()); }
Parts DipMachine(int) { return {{&GachaEventWindow::CurrentInstance()->WindowTutorialMask()->Owner().GetRect()}, {}}; }
Parts DipMagnifier(int) {
    const GachaEventWindow& window = *GachaEventWindow::CurrentInstance();
    return OfButton(window.DropInfoBtn(), window.LoupButtonTutorialMask());
}
Parts DipOpenOne(int) {
    const GachaEventWindow& window = *GachaEventWindow::CurrentInstance();
    return OfButton(window.BuyX1Button(), window.OpenButtonTutorialMask());
}

EPresence BodyParts(int) { return PresenceOfPanel(BodyPartsPanel::TryGet()); }
// The mask is lit, but the arrow points at the whole part. An unknown id throws, and this can
// already happen in Find, which gathers the parts as soon as the panel is ready.
Parts BodyPart(int id) {
    const BodyPartPanelElement* part = BodyPartsPanel::Get().FindPart(id);
    if (!part)
        throw Base::Error(Base::Format("Не получилось найти часть тела с id {0} (баббл части тела в туториале)", id));
    Parts parts = OfButton(part->Button(), part->TutorialMask());
    parts.pointedAt = &part->Owner().GetRect();
    return parts;
}

using enum EPointer;
// One row for each object, as the first match wins. The last Side is for wide screens: the arrow
// at BPTokenCurrencyPanel stands at angle 270 and distance 100 in portrait, and at 210 and 150
// otherwise. QuestsButtonOfMainScene has none and keeps 45 and 120 in both.
const Row ROWS[] = {
    {TutorialObject::LevelGoalsAndTurns, None, {}, LevelPanels, GoalsAndTurns},
    {TutorialObject::BoostButtonOfInGameBoostPanel, Hand, {}, LevelPanels, LevelBoost, true},
    {TutorialObject::BoostButtonsOfStartLevelWindow, None, {}, StartWindow, StartBoosts},
    {TutorialObject::QuestsButtonOfMainScene, Arrow, {45, 120}, PanelPresence<QuestPanel>, PanelButton<QuestPanel>},
    {TutorialObject::PlayButtonOfMainScene,
     Arrow,
     {135, 120},
     PanelPresence<LevelStartPanel>,
     PanelButton<LevelStartPanel>},
    {TutorialObject::PlayButtonOfStartLevelWindow, Arrow, {-90, 75}, StartWindow, StartButton},
    {TutorialObject::HomeButtonOfMainScene,
     Arrow,
     {90, 80},
     PanelPresence<MenuPanel>,
     MenuButton<MainScreenType::Location>},
    {TutorialObject::WardrobeButtonOfMainScene,
     Arrow,
     {90, 80},
     PanelPresence<MenuPanel>,
     MenuButton<MainScreenType::Wardrobe>},
    {TutorialObject::MakeupButtonOfMainScene,
     Arrow,
     {90, 80},
     PanelPresence<MenuPanel>,
     MenuButton<MainScreenType::Makeup>},
    {TutorialObject::SelectionButtonOfMainScene,
     Arrow,
     {180, 120},
     PanelPresence<SelectionPanel>,
     PanelButton<SelectionPanel>,
     false,
     true},
    {TutorialObject::MapButtonOfMainScene, Arrow, {0, 120}, PanelPresence<BaseMapPanel>, PanelButton<BaseMapPanel>},
    {TutorialObject::BoxesPlaceOfMysteryCaseWindow, Hand, {}, Cases, AllCases},
    {TutorialObject::CharsPanelOfNavigationWindow, None, {}, Places, PlacesPanel},
    {TutorialObject::HubCurrencyPanelOfMainScene,
     Arrow,
     {-90, 75},
     PanelPresence<HubCurrencyPanel>,
     PanelButton<HubCurrencyPanel>},
    {TutorialObject::BPTokenCurrencyPanel,
     Arrow,
     {270, 100},
     PanelPresence<BPTokenCurrencyPanel>,
     PanelButton<BPTokenCurrencyPanel>,
     false,
     false,
     Side{210, 150}},
    {TutorialObject::SelectionEndButtonOfMainScene,
     Arrow,
     {0, 120},
     PanelPresence<SelectionEndPanel>,
     PanelButton<SelectionEndPanel>},
    {TutorialObject::BodyPartBubble, Arrow, {40, 75}, BodyParts, BodyPart, true},
    {TutorialObject::AllAreaOfStartLevelWindow,
     Arrow,
     {-90, 60},
     StartWindow,
     WholeStartWindow,
     false,
     false,
     Side{90, 60}},
    {TutorialObject::SkinAndMachineGachaEventWindow, None, {}, Dip, DipMachine, false, true},
    {TutorialObject::LoupSelectionGachaEventWindow, Arrow, {-135, 90}, Dip, DipMagnifier, false, true},
    {TutorialObject::OpenButtonSelectionGachaEventWindow, Arrow, {90, 90}, Dip, DipOpenOne, false, true},
    {TutorialObject::CascadeOfferItem, Arrow, {90, 75}, Cascade, FirstOfCascade, false, false, Side{-90, 75}},
};

// Serves any row of the table. It holds a reference to the row, which is good because ROWS lives
// as long as the program.
class ButtonTarget final : public TutorialObjectController {
public:
    explicit ButtonTarget(const Row& row) : _row(row) {}
    // Tracking has to stop here: once the base destructor runs, a virtual call no longer reaches
    // this class.
    ~ButtonTarget() override { TryStopActionTracking(); }

    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        constexpr float CORNER = 56;
        std::vector<TutorialHiderHole> holes;
        for (const UiRect* lit : _row.parts(_number).lit)
            holes.push_back(TutorialHiderHole::FromGuiObjectRect(*lit, CORNER));
        return holes;
    }
    std::vector<const UiRect*> EnumerateKeptFree() const override {
        const UiRect* host = _row.parts(_number).host;
        return host ? std::vector{host} : std::vector<const UiRect*>();
    }
    bool HasAction() const override { return _row.pointer != None; }
    std::vector<SceneObject*> EnumerateNeededGuiObjectsForAction() const override {
        std::vector<SceneObject*> objects;
        for (const Ui::BaseButton* button : _row.parts(_number).buttons) objects.push_back(&button->Owner());
        return objects;
    }

private:
    void PerformLoad(const std::string& params) override {
        // For the other rows the parameters are ignored and the number stays 0.
        if (_row.takesNumber) _number = ToInt(params);
    }
    EPresence Find() override {
        EPresence found = _row.find(_number);
        // A lesson that waits for a button nobody has would never end.
        if (found == EPresence::Ready && HasAction() && _row.parts(_number).buttons.empty()) found = EPresence::Missing;
        // With mayVanish the first Ready is answered as Coming, because _wasReady was still false,
        // and the second Ready in a row is passed on. If the target is gone in between, the flag
        // falls back to false and the count starts again. Rows without mayVanish skip the
        // exchange, so the first Ready counts.
        const bool isSure = !_row.mayVanish || std::exchange(_wasReady, found == EPresence::Ready);
        return found == EPresence::Ready && !isSure ? EPresence::Coming : found;
    }
    void PerformShowArrow(Base::Action<> onDone) override {
        const Parts parts = _row.parts(_number);
        // With nothing to point at, onDone is called at once, or whoever waits for the arrow would
        // wait forever.
        if (_row.pointer == None || parts.buttons.empty()) return onDone();
        const UiRect& at = parts.pointedAt ? *parts.pointedAt : parts.buttons.front()->Owner().GetRect();
        const Vec2 place = TutorialLayer::Get().MiddleOf(at);
        if (_row.pointer == Arrow) {
            const Side& side = Screen::IsPortrait() ? _row.arrow : _row.wideArrow.value_or(_row.arrow);
            return Tools().arrows.AddArrow(place, side.angle, side.distance, std::move(onDone));
        }
        // The hand is not given onDone, so it is called right after showing it; the arrow above
        // takes it along instead.
        Tools().hand.ShowHand(place, TutorialHandTool::ActionType::Tap);
        onDone();
    }
    void PerformStartActionTracking() override {
        // Buttons are gathered once, at this moment: one that appears later is not listened to
        // until tracking starts anew. Clicks on different buttons all report the same action.
        for (Ui::BaseButton* button : _row.parts(_number).buttons)
            _clicks.push_back(
                button->SubscribeClick(Base::Bind(this, [this](Ui::BaseButton&) { DispatchActionDone(); })));
    }
    void PerformStopActionTracking() override { _clicks.clear(); }

    const Row& _row;
    int _number = 0;
    // What the last look found; kept up only for rows with mayVanish.
    bool _wasReady = false;
    std::vector<Base::Subscription> _clicks;
};

} // namespace

// Gives null for an object that has no row, which is not an error here.
TutorialTarget MakeButtonTarget(TutorialObject object) {
    const auto row = std::ranges::find(ROWS, object, &Row::object);
    return row == std::end(ROWS) ? nullptr : std::make_unique<ButtonTarget>(*row);
}

} // namespace Quillmont::Game
