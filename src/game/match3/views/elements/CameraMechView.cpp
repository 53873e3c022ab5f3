/*
 * Plays cameras that flash when triggered and, if there is a main goal, sends their photos to it.
 * A trigger starts the camera's animation, the flash and two timers: one throws the photo, the
 * other reports the trigger as done. The flight is announced to the GoalMechView at once and
 * starts when the photo has been on show for a while. The cameras leave together, when the mech
 * has reported them all removed and no trigger is still running. In quiet times they glint, which
 * stops while another animation plays.
 */
#include "base/Random.h"
#include "engine/mechs/blockers/CameraMech.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/CellElementView.h"

namespace Quillmont::Game::M3 {
namespace {

using Element = Match3::Camera;

class CameraMechGfx final : public MechGfx<CameraMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool cameras{"Camera_Camera"}, photos{"Camera_Photo"}, idleFx{"Camera_IdleFx"};
    ByActivationM3GfxAnimationPool flashFx{"Camera_FlashFx", 1};
    std::vector<M3Sprite> photoSprites = GetSprites("photo-", 1, 2);

    void Populate(LevelRound& round) override {
        constexpr int MOST = 10;
        const auto cameraCount = static_cast<int>(round.FindMech<CameraMech>()->Elements().size());
        // Two cameras give 8 photos and 8 flashes; three would give 12, cut to 10.
        photos.Populate(std::min(4 * cameraCount, MOST));
        flashFx.Populate(std::min(4 * cameraCount, MOST));
        idleFx.Populate(std::min(cameraCount, MOST));
    }
};

/// Glints now and then.
class Glint final : public IIdleEventHandler, private IIdleEventHooker {
public:
    explicit Glint(M3GfxAnimation& camera) : _camera(camera) {
        events.SetHooker(*this);
        events.ActivateWithProgress();
    }
    IdleEventGenerator events{*this, 6, 10};

private:
    void HandleIdleEvent() override {
        // Gives back a glint that is still playing; otherwise _fx would lose track of an instance
        // lent by the pool.
        End();
        _fx = &CameraMechGfx::Get().idleFx.GetInstance(_camera.Display());
        _fx->PlayOnce("idle", [this] { End(); });
    }
    bool HookIdleEventGeneratorActivation() override { return false; }
    /// A camera at work has no time for it, and one that leaves would take it along.
    void HookIdleEventGeneratorDeactivation() override { End(); }
    void End() {
        if (M3GfxAnimation* fx = std::exchange(_fx, nullptr)) fx->Release();
    }

    M3GfxAnimation& _camera;
    M3GfxAnimation* _fx = nullptr;
};

/// Cameras flash when they are triggered, and throw out a photo that flies to the goal.
class CameraMechView final : public MechViewOf<CameraMech>,
                             public ICameraMechListener,
                             public CellElementViews<Element>,
                             public ISpriteGoalFlyView,
                             public ITappedMechView {
public:
    using MechViewOf::MechViewOf;

    void OnCameraTriggered(Element& camera) override {
        constexpr float TRIGGER_TIME = 0.717f, PHOTO_DELAY = 0.2f;
        // Pairs with the start of the flight in ThrowPhoto(), which depends on the main goal in
        // the same way.
        if (Goal* goal = _mech.MainGoal()) _goalMechView->PrepareToStartMoveSingleElement(*goal);
        ++_activeTriggerAnimCount;
        // The photo is due to leave for the goal at 0.2 + 0.5 = 0.7, just before this timer, at
        // 0.717, may clear the cameras.
        M3TimeLineScheduler::Get().AddAction(TRIGGER_TIME, [this] { FinishTrigger(); });
        PlayTrigger(camera);
        PlayLevelClip("camera_photo");
        ShowBurst(CameraMechGfx::Get().flashFx.GetInstance(Layers().explosion.fx),
                  FindView(camera)->Anim()->Display().LocalPosition());
        // The cell is copied now, so the photo starts where the camera was triggered even if it
        // has moved since.
        M3TimeLineScheduler::Get().AddAction(PHOTO_DELAY, [this, pos = camera.cell->Pos()] { ThrowPhoto(pos); });
    }
    void OnMoved(Element& camera) override { FindView(camera)->PutIntoCell(camera.cell->Pos()); }
    void OnAllCamerasRemoved() override {
        _allCamerasRemoved = true;
        // Counts as one more trigger, which FinishTrigger() takes off again. With two running, the
        // count goes 2, 3, 2 and the last timer clears the cameras; with none it goes 0, 1, 0 and
        // they are cleared at once.
        ++_activeTriggerAnimCount;
        FinishTrigger();
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("camera.png"); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        return CameraMechGfx::Get().photoSprites[static_cast<std::size_t>(std::get<int>(element))];
    }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const auto* camera = tapCell.Find<Element>();
        // The views are dropped when the cameras leave, so a camera found in the cell may have
        // none.
        if (!camera || !FindView(*camera)) return false;
        PlayTrigger(*camera);
        return true;
    }

private:
    void PerformLoad() override {
        for (const Element* camera : _mech.Elements()) {
            M3GfxAnimation& anim = CameraMechGfx::Get().cameras.GetInstance(Layers().fig2);
            anim.GotoAndStop("trigger");
            AddView(*camera, anim);
            _glints.try_emplace(camera, anim);
        }
        ListenTo(_mech.listener, *this);
    }
    // The pointer is null up to here, so a trigger that counts for a goal must not come earlier.
    void PerformPostLoad() override { _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>(); }
    void ShowRide(const Element& camera, M3GfxAnimation&) override { PlayBetweenGlints(camera, "conveyor"); }

    void PlayTrigger(const Element& camera) { PlayBetweenGlints(camera, "trigger"); }
    void PlayBetweenGlints(const Element& camera, const char* state) {
        // The callback keeps this reference. It stays valid because nothing here erases from
        // _glints and map nodes do not move.
        IdleEventGenerator& events = _glints.at(&camera).events;
        events.Deactivate();
        FindView(camera)->Anim()->PlayOnce(state, [&events] { events.Activate(); });
    }

    /// Towards the middle of the page, so that it is seen.
    void ThrowPhoto(GridCell pos) {
        constexpr float SLIDE_TIME = 0.2f, FLIGHT_DELAY = 0.5f;
        CameraMechGfx& gfx = CameraMechGfx::Get();
        const GridRect page = LevelRoundView::Get().Api().ProgressionMech().CurrentPageArea();
        // On a page whose centre is at row 4.5, a camera centred at row 2.5 throws its photo down;
        // one at 4.5 or more throws it up.
        const bool isInUpperHalf = pos.CenterPoint().row < page.CenterPoint().row;
        // An index into photoSprites. The same number is handed on with the flight to the goal, so
        // that both show one picture.
        const int variation = Base::Random::Shared().Range(0, 2);
        M3GfxAnimation& photo = gfx.photos.GetInstance(Layers().explosion.fx);
        photo.Display().Child(0).Owner().Find<SpriteRenderer>()->SetSprite(GetSpriteForGoalElement(variation));
        const Vec3 place = BoardView::GetCellCenter(pos);
        photo.Display().SetLocalPosition(place);
        photo.PlayOnce(isInUpperHalf ? "fly-down" : "fly-up");
        const auto shift = [] { return Base::Random::Shared().Range(-0.5f, 0.5f); };
        // The slide of 0.2 is over well before the photo is released at 0.5, so it does not pull
        // at an instance that is back in the pool.
        M3TweenManager::Get().AddTween(
            Tweens::MoveLocal(photo.Display(), place + Vec3{shift(), shift(), 0}, SLIDE_TIME).SetEase(EEase::Linear));
        // The flight starts from the child that carries the sprite, read at this moment and before
        // the release, so it takes over where the photo is.
        M3TimeLineScheduler::Get().AddAction(FLIGHT_DELAY, [this, &photo, variation] {
            if (Goal* goal = _mech.MainGoal())
                _goalMechView->StartPreparedMoveSingleElement(photo.Display().Child(0).Position(), *goal, variation);
            photo.Release();
        });
    }

    /// All cameras go together, once the last photo is taken.
    void FinishTrigger() {
        if (--_activeTriggerAnimCount > 0 || !_allCamerasRemoved) return;
        for (auto& [camera, view] : Views()) {
            _glints.at(camera).events.Deactivate();
            if (M3GfxAnimation* anim = view.TakeAnim()) anim->PlayOnceAndRelease("off");
        }
        Views().clear();
    }

    GoalMechView* _goalMechView = nullptr;
    std::map<const Element*, Glint> _glints;
    // Triggers whose TRIGGER_TIME is not over yet. Taps play the same animation but are not
    // counted.
    int _activeTriggerAnimCount = 0;
    bool _allCamerasRemoved = false;
};

} // namespace

extern const MechViewKind CAMERA_VIEW = MechViewKindOf<CameraMechView, CameraMechGfx>;

} // namespace Quillmont::Game::M3
