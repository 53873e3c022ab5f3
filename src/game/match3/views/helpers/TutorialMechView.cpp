#include "engine/mechs/flow/TutorialMech.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/M3TweenManager.h"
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

/// Shows the steps of a level: the board lies in the dark but for the cells that matter, and a hand makes the move.
class TutorialMechView final : public MechViewOf<TutorialMech>, public ITutorialMechListener, public IM3Updatable {
public:
    using MechViewOf::MechViewOf;

    void OnTutorialReadyForInteraction() override {}
    void OnTutorialShowHider() override {}
    void OnTutorialHideHider() override {}
    void OnTutorialStartAnyKeyTracking() override { _skipUpdateOnce = true; }
    void OnTutorialStopAnyKeyTracking() override {}
    void OnTutorialStepFinished() override { HideStep(); }

private:
    void PerformLoad() override {
        ListenTo(_mech.listener, *this);
        M3Juggler::Get().Add(*this);
    }

    void ShowStep() {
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
    void HideStep() {
        for (const TileRef& tile : _lit)
            if (TileView* view = TilesView::Get().GetTileViewByModel(tile.Get()))
                BoardView::TransferToTileLayer(view->Display());
        _lit.clear();
        _isShown = false;
        _handMove.Kill();
        if (_hider) std::exchange(_hider, nullptr)->PlayOnceAndRelease("Off");
        if (_hand) std::exchange(_hand, nullptr)->Release();
    }
    void Light(GridCell pos) {
        Tile* tile = _mech.Api().GetBoardCell(pos)->fixedTile;
        TileView* view = TilesView::Get().GetTileViewByModel(tile);
        if (!view) return;
        BoardView::TransferToLayer(view->Display(), Layers().aboveHider);
        _lit.emplace_back(tile);
    }
    /// Again and again from one cell to the other.
    void PointAt(GridCell from, GridCell to) {
        constexpr float MOVE_TIME = 1.5f;
        _hand = &TutorialMechGfx::Get().hand.GetInstance(ILevelHud::Get().UiUpperLayer());
        if (from == to) _hand->PlayLoop();
        else _hand->GotoAndStop();
        const auto move = [this, from, to](float time) { PlaceHand(from, to, time); };
        _handMove = M3TweenManager::Get().AddTween(
            Tweens::To([] { return 0.0f; }, move, 1, MOVE_TIME).SetEase(EEase::Linear).SetLoops(-1));
        move(0);
    }
    /// It comes, presses, draws the tile along, and lets go. `time` from 0 to 1.
    void PlaceHand(GridCell from, GridCell to, float time) {
        constexpr float FADE = 0.12f, PRESSED = 0.2f, ARRIVED = 0.65f, GONE = 0.9f, PRESSED_SCALE = 0.9f;
        const auto share = [time](float begin, float end) {
            return std::clamp((time - begin) / (end - begin), 0.f, 1.f);
        };
        const float way = Ease(EEase::InOutQuad).At(share(PRESSED, ARRIVED));
        const Vec3 place = Lerp(BoardView::GetCellCenter(from), BoardView::GetCellCenter(to), way);
        _hand->Display().SetPosition(ILevelHud::Get().FromBoard(place));
        if (from == to) return;
        const float scale = Lerp(1.0f, PRESSED_SCALE, share(FADE, PRESSED) - share(ARRIVED, GONE));
        _hand->Display().Child(0).SetLocalScale({scale, scale, 1});
        _hand->Display().Owner().FindInChildren<Image>(true)->SetColor(
            Color{}.WithAlpha(share(0, FADE) - share(GONE - FADE, GONE)));
    }

    void UpdateM3() override {
        if (!RoundInteractions::Get().AreAllowed()) return; // the level has not begun, or a window is open
        ShowStep();
        AnswerTouch();
    }
    /// A touch anywhere answers steps that only show something. The one that began such a step does not count.
    void AnswerTouch() {
        if (!_mech.AnyKeyTrackingInProgress() || std::exchange(_skipUpdateOnce, false)) return;
        for (const InputEvent& event : Input::Events())
            if (event.kind == InputEvent::EKind::Down) {
                _mech.Api().InputMech().TryTriggerAction({.id = InputActionId::ANY_KEY});
                return;
            }
    }

    std::vector<TileRef> _lit; ///< above the dark
    M3GfxAnimation* _hider = nullptr;
    M3GfxAnimation* _hand = nullptr;
    Tween _handMove;
    bool _isShown = false;
    bool _skipUpdateOnce = false;
};

} // namespace

extern const MechViewKind TUTORIAL_VIEW = MechViewKindOf<TutorialMechView, TutorialMechGfx>;

} // namespace Quillmont::Game::M3
