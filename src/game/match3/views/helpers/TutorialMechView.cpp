#include "game/match3/views/helpers/TutorialMechView.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "platform/input/Input.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game::M3 {
namespace {

class TutorialMechGfx final : public MechGfx<TutorialMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool hider{"LevelHider"}, hand{"TutorialHand"};
};

} // namespace

extern const MechViewKind TUTORIAL_VIEW = MechViewKindOf<TutorialMechView, TutorialMechGfx>;

void TutorialMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    M3Juggler::Get().Add(*this);
}

void TutorialMechView::TrySkipAllMechSteps() {
    _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::SKIP_TUTORIAL});
}

void TutorialMechView::OnTutorialStepFinished() {
    HideStep();
    StepFinishedEvent();
}

void TutorialMechView::UpdateM3() {
    if (!RoundInteractions::Get().M3RoundInteractionsAllowed()) return; // the level has not begun, or a window is open
    ShowStep();
    AnswerTouch();
}

void TutorialMechView::AnswerTouch() {
    if (!_mech.AnyKeyTrackingInProgress() || std::exchange(_skipUpdateOnce, false)) return;
    for (const InputEvent& event : Input::Events())
        if (event.kind == InputEvent::EKind::Down) {
            _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::ANY_KEY});
            return;
        }
}

void TutorialMechView::ShowStep() {
    const auto* step = _mech.PlayingStep();
    if (!step || !_mech.IsReadyForInteraction() || std::exchange(_isShown, true)) return;
    for (const auto* marks :
         {&step->swapMarkPoses, &step->boostMarkPoses, &step->dblTapMarkPoses, &step->highlightMarkPoses})
        for (const GridCell pos : *marks) Light(pos);
    if (step->useHider) {
        _hider = &TutorialMechGfx::Get().hider.GetInstance(Layers().hider);
        _hider->PlayOnce("Start");
    }
    if (step->swapMarkPoses.size() >= 2) PointAt(step->swapMarkPoses[0], step->swapMarkPoses[1]);
    else if (!step->dblTapMarkPoses.empty()) PointAt(step->dblTapMarkPoses.back(), step->dblTapMarkPoses.back());
}

void TutorialMechView::HideStep() {
    for (const TileRef& tile : _lit)
        if (TileView* view = TilesView::Get().GetTileViewByModel(tile.Get()))
            BoardView::TransferToTileLayer(view->Display());
    _lit.clear();
    _isShown = false;
    _handMove.Kill();
    if (_hider) std::exchange(_hider, nullptr)->PlayOnceAndRelease("Off");
    if (_hand) std::exchange(_hand, nullptr)->Release();
}

void TutorialMechView::Light(GridCell pos) {
    Tile* tile = _mech.Api().GetBoardCell(pos)->fixedTile;
    TileView* view = TilesView::Get().GetTileViewByModel(tile);
    if (!view) return;
    BoardView::TransferToLayer(view->Display(), Layers().aboveHider);
    _lit.emplace_back(tile);
}

void TutorialMechView::PointAt(GridCell from, GridCell to) {
    constexpr float MOVE_TIME = 1.5f;
    _hand = &TutorialMechGfx::Get().hand.GetInstance(ILevelHud::Get().UiUpperLayer());
    if (from == to) _hand->PlayLoop();
    else _hand->GotoAndStop();
    const auto move = [this, from, to](float time) { PlaceHand(from, to, time); };
    _handMove = M3TweenManager::Get().AddTween(
        Tweens::To([] { return 0.0f; }, move, 1, MOVE_TIME).SetEase(EEase::Linear).SetLoops(-1));
    move(0);
}

void TutorialMechView::PlaceHand(GridCell from, GridCell to, float time) {
    constexpr float FADE = 0.12f, PRESSED = 0.2f, ARRIVED = 0.65f, GONE = 0.9f, PRESSED_SCALE = 0.9f;
    const auto share = [time](float begin, float end) {
        return std::clamp((time - begin) / (end - begin), 0.0f, 1.0f);
    };
    const float way = Ease(EEase::InOutQuad).At(share(PRESSED, ARRIVED));
    const Vec3 place = Lerp(BoardView::GetCellCenter(from), BoardView::GetCellCenter(to), way);
    _hand->Display().SetPosition(ILevelHud::Get().FromBoard(place));
    const bool taps = from == to; // in its own way, without a pause
    const float scale = taps ? 1 : Lerp(1.0f, PRESSED_SCALE, share(FADE, PRESSED) - share(ARRIVED, GONE));
    const float alpha = taps ? 1 : share(0, FADE) - share(GONE - FADE, GONE);
    Transform& body = _hand->Display().Child(0);
    body.SetLocalScale({scale, scale, 1});
    body.Owner().Get<Image>().SetColor(Color{}.WithAlpha(alpha));
}

} // namespace Quillmont::Game::M3
