/*
 * Points lessons at things in a running match-3 level: the move that the level waits for, the one
 * tile for a boost in hand, and the mega boost button. The two board targets fetch the round and
 * its playing step anew through Round() and Step(), so a level that has ended shows up as null.
 * Find reports presence to the base class, whose Look calls PerformReady once; holes, hand and
 * tracking build on that state. Events of the level's views or of the button end in
 * DispatchActionDone, and the destructors undo the tracking.
 */
#include "base/Text.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/TilesView.h"
#include "game/match3/views/helpers/BoostActionMechView.h"
#include "game/match3/views/helpers/TutorialMechView.h"
#include "game/passes/LevelPasses.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/TutorialLayer.h"
#include "game/tutorial/objects/Targets.h"
#include "game/ui/board/MegaBoostPanel.h"
#include "platform/scene/Scene.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Match3::TutorialMech;
using Match3Core::GridCell;

namespace {

using ActionType = TutorialHandTool::ActionType;

Vec2 PlaceOf(GridCell cell) { return TutorialLayer::Get().FromBoard(M3::BoardView::GetCellCenter(cell)); }

/// What both ways to point at a board need: the lesson that stands in the level.
class BoardTarget : public TutorialObjectController {
public:
    bool HasAction() const override { return true; }
    // Cells are no GUI objects, so a board target asks for the area outside the GUI instead of
    // listing needed objects.
    bool NeedsNonGuiAreaForAction() const override { return true; }

protected:
    /// What the globe of bees and the tickets say would lie over the board; it goes as with a touch.
    void PerformReady() override {
        if (M3::IMegaBoostPanel* globe = M3::ILevelHud::Get().MegaBoostPanel()) globe->OnMatch3Input();
        if (auto* tickets = Scenes::FindComponent<LevelConditionPanelBPReminder>()) tickets->SetBubbleShown(false);
    }
    static M3::LevelRoundView* Round() {
        const auto* level = M3::Match3Screen::TryGet();
        return level && level->LevelRoundIsLoaded() ? M3::LevelRoundView::TryGet() : nullptr;
    }
    // Null also while the mech plays but does not take input yet, so marks are read from a step
    // that the player can act on.
    static const TutorialMech::Step* Step() {
        const auto* mech = Round() ? Round()->GetMech<TutorialMech>() : nullptr;
        return mech && mech->IsReadyForInteraction() ? mech->PlayingStep() : nullptr;
    }
    // Does not return: CheckLesson dereferences the mech right after its null check and relies on
    // the throw.
    static void Fail(std::string_view what) {
        const auto* lessons = TutorialController::TryGet();
        const auto* step = lessons ? lessons->PlayingStep() : nullptr;
        throw Base::Error(
            Base::Format("{0} current stepId = {1}", what, step ? std::to_string(step->id) : std::string("none")));
    }
    /// Throws when the level teaches nothing now.
    static void CheckLesson(const M3::LevelRoundView& round) {
        const auto* mech = round.GetMech<TutorialMech>();
        if (!mech) Fail("tutorial mech not found!");
        if (!mech->IsActive()) Fail("tutorial mech is not playing!");
        // Checked here because the step controller later subscribes to this view without a check
        // of its own.
        if (!round.GetMechView<M3::TutorialMechView>()) Fail("tutorial mech view not found!");
    }
};

/// A step of the level itself: the hand makes the move that the level waits for.
class Match3StepController final : public BoardTarget {
public:
    // Must stand in the derived class: once the base destructor runs, the virtual call no longer
    // reaches this class's PerformStopActionTracking.
    ~Match3StepController() override { TryStopActionTracking(); }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        // A cell may carry several kinds of marks but gets one hole: highlights A, B and swap
        // marks B, C give A, B, C.
        std::vector<GridCell> lit;
        if (const auto* step = Step())
            for (const auto* marks :
                 {&step->highlightMarkPoses, &step->swapMarkPoses, &step->boostMarkPoses, &step->dblTapMarkPoses})
                for (const GridCell cell : *marks)
                    if (std::ranges::find(lit, cell) == lit.end()) lit.push_back(cell);
        return TutorialHiderHole::FromM3BoardCells(lit);
    }
    void Abort() override {
        M3::LevelRoundView* round = Round();
        // Skips all steps of the mech, not just the current one, and does nothing when the round
        // or its view has gone.
        if (auto* view = round ? round->GetMechView<M3::TutorialMechView>() : nullptr) view->TrySkipAllMechSteps();
    }

private:
    EPresence Find() override {
        const M3::LevelRoundView* round = Round();
        if (!round) return EPresence::Missing;
        // A loaded round without an active lesson throws, since waiting for a step there would
        // have no end.
        CheckLesson(*round);
        // The rules rest before those tiles have arrived that rise in water or drop into their places.
        const bool isInPlace = M3::TilesView::Get().floatingAnimCount == 0;
        // Look takes a later Coming as gone, so tiles that float again after Ready also end this
        // target.
        return Step() && isInPlace && M3::Match3Screen::Get().GuiIsReadyForInteraction() ? EPresence::Ready
                                                                                         : EPresence::Coming;
    }
    void PerformShowArrow(Base::Action<> onDone) override {
        const TutorialMech::Step& step = *Step();
        const auto point = [this](GridCell at, ActionType type, Match3Core::GridDir dir = {}) {
            Tools().hand.ShowHand(PlaceOf(at), type, dir);
        };
        // The first kind of mark that fits wins. With swap marks A, B the hand swipes from A
        // towards B; a single swap mark gives no direction, so the choice falls through to the
        // boost and double tap marks.
        if (step.swapMarkPoses.size() >= 2)
            point(step.swapMarkPoses[0], ActionType::Swipe,
                  Match3Core::GridDir::FromTo(step.swapMarkPoses[0], step.swapMarkPoses[1]));
        else if (!step.boostMarkPoses.empty()) point(step.boostMarkPoses[0], ActionType::Tap);
        else if (!step.dblTapMarkPoses.empty()) point(step.dblTapMarkPoses[0], ActionType::DoubleTap);
        // Called even when no mark fitted and no hand is shown, or the caller would wait for it in
        // vain.
        onDone();
    }
    void PerformStartActionTracking() override {
        // The level judges the move: the action is done when the mech view reports a finished
        // step, not when the player touches the board.
        _finished = Round()->GetMechView<M3::TutorialMechView>()->StepFinishedEvent.Subscribe(
            Bind(this, &Match3StepController::DispatchActionDone));
    }
    void PerformStopActionTracking() override { _finished.Reset(); }

    Base::Subscription _finished;
};

/// The glove is in hand, and takes one tile only.
class GloveCellTarget final : public BoardTarget {
public:
    ~GloveCellTarget() override { TryStopActionTracking(); }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        return TutorialHiderHole::FromM3BoardCells(std::array{Cell()});
    }

private:
    // Needs a playing step, and at() throws if that step marks no boost cell.
    static GridCell Cell() { return Step()->boostMarkPoses.at(0); }
    void PerformLoad(const std::string&) override {
        // Unlike the step controller, which waits for a round, this one throws on loading without
        // it.
        if (const M3::LevelRoundView* round = Round()) CheckLesson(*round);
        else Fail("tutorial mech not found!");
    }
    // There is no Coming here. Without a step, a target that was not ready yet goes on waiting,
    // while one that was ready is gone.
    EPresence Find() override { return Step() ? EPresence::Ready : EPresence::Missing; }
    void PerformShowArrow(Base::Action<> onDone) override {
        Tools().hand.ShowHand(PlaceOf(Cell()), ActionType::Tap);
        onDone();
    }
    void PerformStartActionTracking() override {
        auto& view = *Round()->GetMechView<M3::BoostActionMechView>();
        // The selection is narrowed before the subscription, so that the first choice heard of is
        // made under that limit.
        view.SetOnlyAllowedPosForSelection(Cell());
        _selected = view.FirstCellSelectedEvent.Subscribe(Bind(this, &GloveCellTarget::DispatchActionDone));
    }
    void PerformStopActionTracking() override {
        _selected.Reset();
        M3::LevelRoundView* round = Round();
        // The level may have ended before the step did, so the limit is lifted only if the view
        // can still be found.
        if (auto* view = round ? round->GetMechView<M3::BoostActionMechView>() : nullptr)
            view->ClearOnlyAllowedPosForSelection();
    }
    Base::Subscription _selected;
};

/// The globe is full. It takes a moment to shine.
class MegaBoostTarget final : public TutorialObjectController {
public:
    ~MegaBoostTarget() override {
        TryStopActionTracking();
        // A step may end within the delay, and the hand must not appear after that.
        _delay.Kill();
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        const Image* mask = Panel()->TutorialMask();
        const UiRect& button = Panel()->StartMegaBoostButton().Owner().GetRect();
        // Without a mask the button's own rectangle is the hole. Half the button's width goes with
        // it either way: a button 120 wide gives 60.
        return {TutorialHiderHole::FromGuiObjectRect(mask ? mask->Owner().GetRect() : button, button.Size().x / 2)};
    }
    bool HasAction() const override { return true; }
    std::vector<SceneObject*> EnumerateNeededGuiObjectsForAction() const override {
        return {&Panel()->StartMegaBoostButton().Owner()};
    }

private:
    static M3::MegaBoostPanel* Panel() { return FindLevelPanel<M3::MegaBoostPanel>(); }
    EPresence Find() override { return PresenceOfPanel(Panel()); }
    void PerformShowArrow(Base::Action<> onDone) override {
        constexpr float DELAY = 0.8f;
        _delay = Tweens::Delay(DELAY, Bind(this, [this, onDone] {
                                   // The panel can go during the 0.8 seconds, so it is looked up
                                   // again. Without it no hand is shown, but onDone still comes so
                                   // that the caller can go on.
                                   if (Panel())
                                       Tools().hand.ShowHand(TutorialLayer::Get().MiddleOf(
                                                                 Panel()->StartMegaBoostButton().Owner().GetRect()),
                                                             ActionType::Tap);
                                   onDone();
                               }));
    }
    void PerformStartActionTracking() override {
        _click = Panel()->StartMegaBoostButton().SubscribeClick(
            Bind(this, [this](Ui::BaseButton&) { DispatchActionDone(); }));
    }
    void PerformStopActionTracking() override { _click.Reset(); }
    Tween _delay;
    Base::Subscription _click;
};

} // namespace

TutorialTarget MakeLevelTarget(TutorialObject object) {
    switch (object) {
    case TutorialObject::Match3Step:
        return std::make_unique<Match3StepController>();
    case TutorialObject::FirstCellSelectionForGloveBoost:
        return std::make_unique<GloveCellTarget>();
    case TutorialObject::MegaBoostPanel:
        return std::make_unique<MegaBoostTarget>();
    default:
        return nullptr;
    }
}

} // namespace Quillmont::Game
