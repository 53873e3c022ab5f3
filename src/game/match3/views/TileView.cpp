/*
 * Keeps the picture of a tile in step with its model and plays the effects that all kinds share.
 * Load ties the view to a tile and lets the subclass build its look; from then on the tile reports
 * its moves here, unless a lock is held. Effects work on separate levels: tweens move and scale
 * the display, the pulsator and animator work on the content below it, and fades change the
 * sprites' colours. ClearForPool undoes all of this, because the same view later serves another
 * tile.
 */
#include "game/match3/views/TileView.h"
#include "base/Random.h"
#include "engine/core/M3Exception.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/M3TweenManager.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/LevelRoundView.h"

namespace Quillmont::Game::M3 {

namespace {

// Used as z while a view waits for its arrival, so that x and y keep the tile's place.
constexpr float OUT_OF_SIGHT = 1000000;

} // namespace

// Three levels are nested: the display follows the tile, the content swings and plays the common
// animations, and "Body" holds what the kind adds. A push therefore does not disturb the position
// in the cell.
void TileView::InitDisplay(Transform& parent) {
    SceneObject& display = SceneObject::Create("TileView", &parent, SceneObject::EKind::Plain);
    _display = display.GetTransform();
    SceneObject& content = SharedGfx::Get().CreateTileContent(display.GetTransform());
    _contentDisplay = content.GetTransform();
    _content = content.FindChild("Body")->GetTransform();
    _contentAnimation.emplace(content.Get<Animator>());
    _pulsator.emplace(*_contentDisplay);
}

// The tile is set first because PerformLoad reads it, and ShowAppear comes last because it plays
// what PerformLoad built. A lock taken before loading is respected: the view is placed once but
// does not listen.
void TileView::Load(Tile& tile) {
    _tile = &tile;
    Move(tile.Pos());
    if (_positionUpdatingLockCount == 0) tile.positionListener = this;
    PerformLoad();
    _contentAnimation->GotoAndStop("stay");
    ShowAppear(1);
}

// Listeners are told before the base takes the view back, so they can still ask for its tile.
void TileView::Release() {
    BeforeReleaseEvent();
    M3PoolableGo::Release();
}

void TileView::ClearForPool() {
    FinishArrival(); // its callbacks want to see the content
    Tweens::KillTarget(Display());
    PerformClear();
    _elements.clear();
    TilesView::Get().floatingAnimCount = 0;
    Display().Owner().SetActive(true);
    _contentAnimation->Stop();
    _conveyorSequence.Kill();
    _pulsator->Reset();
    _contentDisplay->SetLocalPosition({});
    _contentDisplay->SetLocalScale({1, 1, 1});
    _positionUpdatingLockCount = 0;
    // The tile may report to another view by now, so the listener is cleared only if it is this
    // one.
    if (Tile* tile = std::exchange(_tile, nullptr); tile && tile->positionListener == this)
        tile->positionListener = nullptr;
    // A fade that was cut short has left its sprites partly clear; they get their own colours
    // back.
    EndFading();
}

// Locks are counted: with two holders, the first to let go leaves the count at 1, and the view
// listens again only at 0.
void TileView::AddPositionUpdatingLock() {
    ++_positionUpdatingLockCount;
    if (_tile) _tile->positionListener = nullptr;
}

// Letting go does not move the view; it catches up at the tile's next move. A call without a
// matching lock throws.
void TileView::RemovePositionUpdatingLock() {
    if (--_positionUpdatingLockCount < 0) throw M3Exception("TileView", "position updating lock count error!");
    if (_positionUpdatingLockCount == 0 && _tile) _tile->positionListener = this;
}

void TileView::Move(GridPoint pos) { Display().SetLocalPosition(BoardView::GetLocalPosition(pos, 0.5f, 0.5f)); }

bool TileView::IsUnhidden() const { return _tile && LevelRoundView::Get().IsPosUnhidden(_tile->NearestGridCell()); }

// A view without a tile may swing here, whereas the overload below needs a tile that is not
// hidden.
void TileView::AddImpulse(GridDir dir, float vel) {
    const Vec3 way = BoardView::GetVectorFromDir(dir) * vel;
    if (!_tile || IsUnhidden()) _pulsator->AddImpulse(way.x, way.y);
}

void TileView::AddImpulse(float impulseVelX, float impulseVelY) {
    if (IsUnhidden()) _pulsator->AddImpulse(impulseVelX, impulseVelY);
}

// AddScaleImpulse has no check for hidden tiles, so it is made here; AddImpulse makes its own. A
// fall of 1 takes LAND_VEL_2, one of 1.5 or more LAND_VEL.
void TileView::ShowFall(float fallDist) {
    constexpr float SQUASH_VEL = 1.1f;
    if (IsUnhidden()) AddScaleImpulse(SQUASH_VEL, -SQUASH_VEL);
    AddImpulse(GridDir::DOWN, fallDist < 1.5f ? PulsatorSettings::LAND_VEL_2 : PulsatorSettings::LAND_VEL);
    PlayLevelClip("gem_jump", 0.8f);
}

void TileView::ShowHintSwap(GridDir dir) { _contentAnimation->PlayLoopFromPos("hint-" + std::string(dir.Name()), 0); }

// With a duration of 1 the tile shrinks to a tenth from 0.1 to 0.65 and is back at full size at 1.
void TileView::ShowPortal(float duration) {
    Transform& display = Display();
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    sequence
        .Insert(0.1f * duration, Tweens::ScaleY(display, 0.1f, 0.55f * duration).SetDebugText("TileView::ShowPortal"))
        .Insert(0.1f * duration,
                Tweens::ScaleX(display, 0.1f, 0.55f * duration).SetDebugText("TileView::ShowPortal(2)"))
        .Insert(0.65f * duration, Tweens::ScaleY(display, 1, 0.35f * duration).SetDebugText("TileView::ShowPortal(3)"))
        .Insert(0.65f * duration, Tweens::ScaleX(display, 1, 0.35f * duration).SetDebugText("TileView::ShowPortal(4)"));
}

// The old sequence is killed before the new fade begins, or its last callback would end that fade
// early. The whole takes 0.634 s: a short wait, 0.2 s out, 0.167 s unseen and 0.2 s in.
void TileView::ShowConveyor() {
    for (ITileViewElement* element : _elements) element->ShowConveyor();
    _conveyorSequence.Kill();
    BeginFading();
    _conveyorSequence = M3TweenManager::Get().GetNewSequence();
    _conveyorSequence.SetPass(ETweenPass::Late);
    _conveyorSequence.AppendInterval(0.067f)
        .Append(FadeContent(1, 0, 0.2f))
        .Append(FadeContent(0, 0, 0.167f, EEase::Linear))
        .Append(FadeContent(0, 1, 0.2f))
        .AppendCallback([this] { EndFading(); });
}

void TileView::Freeze() {
    _contentAnimation->GotoAndStop("stay");
    for (ITileViewElement* element : _elements) element->Freeze();
    PerformFreeze();
}

void TileView::Unfreeze(bool iceDestroyMode) {
    if (iceDestroyMode) _contentAnimation->PlayOnce("unfreeze");
    for (ITileViewElement* element : _elements) element->Unfreeze();
    PerformUnfreeze();
}

void TileView::ShowIdle() {
    for (ITileViewElement* element : _elements) element->ShowIdle();
}

// An element that was added twice is taken out completely by one call; an unknown one throws.
void TileView::RemoveElement(ITileViewElement& element) {
    if (std::erase(_elements, &element) == 0) throw Base::Error("TileView not contains element!");
}

void TileView::BeginFading() {
    EndFading();
    EnumerateCurrentContentSpriteRenderers(_fadingSprites);
    for (const SpriteRenderer* sprite : _fadingSprites) _ownColors.push_back(sprite->GetColor());
}

/// What it showed may be back in its pool by now, and serves the next tile.
void TileView::EndFading() {
    SetContentAlpha(1);
    _fadingSprites.clear();
    _ownColors.clear();
}

// Scales the remembered alpha, not the current one, so repeated calls do not add up: a sprite with
// 0.5 of its own shows 0.25 at alpha 0.5.
void TileView::SetContentAlpha(float alpha) {
    for (std::size_t i = 0; i < _fadingSprites.size(); ++i)
        _fadingSprites[i]->SetColor(_ownColors[i].WithAlpha(_ownColors[i].a * alpha));
}

// Starts at `from`, whatever the sprites show now. The display is named as target so that
// ClearForPool can kill the tween through it.
Tween TileView::FadeContent(float from, float to, float time, EEase ease) {
    return Tweens::To([from] { return from; }, [this](float alpha) { SetContentAlpha(alpha); }, to, time)
        .SetEase(ease)
        .SetPass(ETweenPass::Late)
        .SetTarget(Display());
}

// The fade is left open on purpose of what follows: the pictures stay clear until BeginFading in
// ShowShuffleIn restores them and collects those shown by then.
void TileView::ShowShuffleOut(M3Action onDone) {
    BeginFading();
    M3TweenManager::Get().AddTween(FadeContent(1, 0, 0.25f));
    _contentAnimation->PlayOnce("shuffle-out", onDone);
}

void TileView::ShowShuffleIn() {
    BeginFading();
    M3TweenManager::Get().AddTween(FadeContent(0, 1, 0.25f).OnComplete([this] { EndFading(); }));
    _contentAnimation->PlayOnce("shuffle-in");
}

// The lock keeps the engine's moves from shifting the view while it plays. It is not given back
// here, as ClearForPool resets the count.
void TileView::ShowBlowFromSpinnerHitAndRelease() {
    AddPositionUpdatingLock();
    _contentAnimation->PlayOnce("off-by-spinner", [this] { Release(); });
}

void TileView::ShowBlowFromDoubleColorBombHitAndRelease(GridCell blowPos) {
    constexpr float PUSH = 0.5f, TIME = 0.05f;
    AddPositionUpdatingLock();
    Vec3 place = BoardView::GetCellCenter(_tile->NearestGridCell(), Display().Position().z);
    // Each call moves `place` on, so the second push starts where the first will end, although
    // neither has run yet.
    const auto push = [&](float distance, const char* name) {
        place =
            AnimationCalculateHelper::CalculatePointOnLine(place, BoardView::GetCellCenter(blowPos), distance, false);
        return Tweens::Move(Display(), place, TIME).SetDebugText(name);
    };
    Sequence sequence = M3TweenManager::Get().GetNewSequence();
    sequence.Append(push(PUSH, "TileView::ShowBlowFromDoubleColorBombHitAndRelease1"))
        .Append(
            push(Base::Random::Shared().Range(PUSH, 2 * PUSH), "TileView::ShowBlowFromDoubleColorBombHitAndRelease2"));
    _contentAnimation->PlayOnce("off-by-dbl-spinner", [this] { Release(); });
}

void TileView::ShowFloatingUp(float delay, float time) {
    ShowArrival(delay, 0.75f, time, false, "TileView::ShowFloatingUp");
}

void TileView::ShowDelayedLanding(float delay) {
    ShowArrival(delay, -0.75f, 0.2f, true, "TileView::ShowDelayedLanding");
}

void TileView::ShowArrival(float delay, float fromRow, float time, bool lands, const char* name) {
    ++TilesView::Get().floatingAnimCount;
    Display().SetLocalPosition({Display().LocalPosition().XY(), OUT_OF_SIGHT});
    _displayTween = Tweens::Delay(
        delay,
        [=, this] {
            if (!lands) ShowAppear(0.33f);
            const Vec3 place = Display().LocalPosition(); // the tile may have moved meanwhile
            Move(_tile->Pos() + GridVectorF{fromRow, 0});
            _displayTween =
                Tweens::MoveLocal(Display(), {place.x, place.y, 0}, time).SetDebugText(name).OnComplete([=, this] {
                    int& count = TilesView::Get().floatingAnimCount;
                    // ClearForPool may have set the count to 0 meanwhile, so it is kept from going
                    // below that.
                    count = std::max(0, count - 1);
                    Move(_tile->Pos()); // somebody may have swapped it on its way
                    if (lands) ShowFall(1);
                });
            M3TweenManager::Get().AddTween(_displayTween);
        },
        false);
    M3TweenManager::Get().AddTween(_displayTween.SetDebugText(name));
}

// Completing the wait runs its callback, which stores the move, so the loop goes round again for
// that one. The handle is taken out before Complete, or the new tween would be lost. The callbacks
// read _tile, so it must still be set.
void TileView::FinishArrival() {
    while (_displayTween.IsActive()) std::exchange(_displayTween, {}).Complete();
    _displayTween = {};
}

} // namespace Quillmont::Game::M3
