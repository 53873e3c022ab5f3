#include "engine/mechs/flow/TutorialMech.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/M3TweenManager.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "platform/input/Input.h"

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

    void OnTutorialReadyForInteraction() override { ShowStep(); }
    void OnTutorialShowHider() override {}
    void OnTutorialHideHider() override {}
    void OnTutorialStartAnyKeyTracking() override { _skipUpdateOnce = true; }
    void OnTutorialStopAnyKeyTracking() override {}
    void OnTutorialStepFinished() override {
        HideStep();
        ShowStep();
    }

private:
    void PerformLoad() override {
        ListenTo(_mech.listener, *this);
        M3Juggler::Get().Add(*this);
    }
    void PerformPostLoad() override { ShowStep(); }

    void ShowStep() {
        const auto* step = _mech.PlayingStep();
        if (!step || !_mech.IsReadyForInteraction() || _hand || !_lit.empty()) return;
        for (const auto* marks :
             {&step->swapMarkPoses, &step->boostMarkPoses, &step->dblTapMarkPoses, &step->highlightMarkPoses})
            for (const GridCell pos : *marks) Light(pos);
        if (step->useHider) {
            _hider = &TutorialMechGfx::Get().hider.GetInstance(Layers().hider);
            _hider->GotoAndStop("Start", 1);
        }
        if (step->swapMarkPoses.size() >= 2) PointAt(step->swapMarkPoses[0], step->swapMarkPoses[1]);
        else if (!step->dblTapMarkPoses.empty()) PointAt(step->dblTapMarkPoses.back(), step->dblTapMarkPoses.back());
    }
    void HideStep() {
        for (const TileRef& tile : _lit)
            if (TileView* view = TilesView::Get().GetTileViewByModel(tile.Get()))
                BoardView::TransferToTileLayer(view->Display());
        _lit.clear();
        for (M3GfxAnimation** anim : {&_hider, &_hand})
            if (*anim) std::exchange(*anim, nullptr)->Release();
        _handMove.Kill();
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
        constexpr float MOVE_TIME = 1.1f;
        ILevelHud& hud = ILevelHud::Get();
        _hand = &TutorialMechGfx::Get().hand.GetInstance(hud.UiUpperLayer());
        _hand->Display().SetPosition(hud.FromBoard(BoardView::GetCellCenter(from)));
        if (from == to) return _hand->PlayLoop();
        _handMove = M3TweenManager::Get().AddTween(
            Tweens::Move(_hand->Display(), hud.FromBoard(BoardView::GetCellCenter(to)), MOVE_TIME)
                .SetEase(EEase::InOutQuad)
                .SetLoops(-1));
    }

    /// A touch anywhere answers steps that only show something. The one that began such a step does not count.
    void UpdateM3() override {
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
    bool _skipUpdateOnce = false;
};

} // namespace

extern const MechViewKind TUTORIAL_VIEW = MechViewKindOf<TutorialMechView, TutorialMechGfx>;

} // namespace Quillmont::Game::M3
