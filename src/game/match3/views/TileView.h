#pragma once
#include "game/match3/gfx/M3GfxAnimation.h"
#include "game/match3/views/TileViewPulsator.h"
#include "game/match3/views/ViewInterfaces.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game::M3 {

/// What people see of one tile. It follows its tile, swings when something pushes it, and shows what all tiles have in
/// common: hints, ice, shuffles, portals. Kinds of tiles add their own looks in Content().
class TileView : public M3PoolableGo, public ITilePositionListener {
public:
    /// When it goes back to its pool. Who listens takes himself out.
    Event<> BeforeReleaseEvent;

    /// Made by its pool, below `parent`.
    void InitDisplay(Transform& parent);
    void Load(Tile& tile);
    void Release() override;

    Tile* TryGetTile() const { return _tile; }
    /// Swings with every push; what the kind shows goes into Content().
    Transform& ContentDisplay() const { return *_contentDisplay; }
    Transform& Content() const { return *_content; }
    Vec2 ContentDisplayPosition() const { return _contentDisplay->Position().XY(); }

    /// While anybody holds a lock, the engine's moves of the tile do not move the view, and he who holds it does.
    void AddPositionUpdatingLock();
    void RemovePositionUpdatingLock();
    void OnTilePositionChanged() override { Move(_tile->Pos()); }
    void Move(GridPoint pos);

    void AddImpulse(GridDir dir, float vel);
    void AddImpulse(float impulseVelX, float impulseVelY);
    void AddScaleImpulse(float impulseVelX, float impulseVelY) { _pulsator->AddScaleImpulse(impulseVelX, impulseVelY); }

    /// The end of a fall over so many cells.
    void ShowFall(float fallDist);
    void ShowHintSwap(GridDir dir);
    void ShowHint() { _contentAnimation->PlayLoopFromPos("hint", 0); }
    void HideHint() { _contentAnimation->GotoAndStop("stay"); }
    void ShowPortal(float duration);
    void ShowConveyor();
    void Freeze();
    void Unfreeze(bool iceDestroyMode);
    void ShowShuffleOut(M3Action onDone);
    void ShowShuffleIn();
    /// Rises into its place, as things do in water.
    void ShowFloatingUp(float delay, float time);
    /// Drops into its place from above.
    void ShowDelayedLanding(float delay);

    void AddElement(ITileViewElement& element) { _elements.push_back(&element); }
    void RemoveElement(ITileViewElement& element);

    virtual void ShowAppear(float speed) = 0;
    virtual void ShowIdle();
    /// The tile's own way to go, when nobody else shows it.
    virtual void ShowBlow() = 0;
    // Two more, for a tile of its kind among many. They give the view back to its pool.
    void ShowBlowFromSpinnerHitAndRelease();
    /// Thrown away from there.
    void ShowBlowFromDoubleColorBombHitAndRelease(GridCell blowPos);
    /// Takes the main thing it shows out, so that somebody else can fly it on; null when there is none.
    virtual M3PoolableGo* DisconnectAndGetView() = 0;

protected:
    /// Builds what the kind shows for its tile; PerformClear gives back what it took.
    virtual void PerformLoad() = 0;
    virtual void PerformClear() = 0;
    virtual void PerformFreeze() {}
    virtual void PerformUnfreeze() {}
    /// Hands out the pictures that fade with the tile.
    virtual void EnumerateCurrentContentSpriteRenderers(std::vector<SpriteRenderer*>&) const {}

private:
    void ClearForPool() final;
    bool IsUnhidden() const;
    /// Waits, then moves the display from another row into its place.
    void ShowArrival(float delay, float fromRow, float time, bool lands, const char* name);
    void FinishArrival();

    void BeginFading();
    void EndFading();
    void SetContentAlpha(float alpha);
    Tween FadeContent(float from, float to, float time, EEase ease = EEase::InOutQuad);

    Ref<Transform> _contentDisplay, _content;
    std::optional<M3GfxSubAnimator> _contentAnimation;
    std::optional<TileViewPulsator> _pulsator;
    Tile* _tile = nullptr;
    int _positionUpdatingLockCount = 0;
    Tween _displayTween;
    Sequence _conveyorSequence;
    std::vector<ITileViewElement*> _elements;
    std::vector<SpriteRenderer*> _fadingSprites;
    std::vector<Color> _ownColors; ///< of those
};

/// The view of tiles of the class T.
template<class T>
class TileViewOf : public TileView {
public:
    T& GetTile() const { return static_cast<T&>(*TryGetTile()); }
};

/// Most tiles show one animated object, which stands in its state "idle" unless something happens to it.
template<class T>
class OneAnimTileView : public TileViewOf<T> {
public:
    void ShowAppear(float speed) override {
        if (_mainAnim)
            _mainAnim->PlayOnce(
                "appear", [this] { this->ShowIdle(); }, speed);
    }
    void ShowIdle() override {
        TileView::ShowIdle();
        if (_mainAnim) _mainAnim->GotoAndStop("idle");
    }
    M3PoolableGo* DisconnectAndGetView() override { return std::exchange(_mainAnim, nullptr); }

protected:
    void PerformFreeze() override {
        if (_mainAnim) _mainAnim->GotoAndStop("idle");
    }
    void PerformClear() override {
        if (M3GfxAnimation* anim = std::exchange(_mainAnim, nullptr)) anim->Release();
    }
    void EnumerateCurrentContentSpriteRenderers(std::vector<SpriteRenderer*>& sprites) const override {
        if (!_mainAnim) return;
        for (SpriteRenderer* sprite : _mainAnim->Display().Owner().template FindAllInChildren<SpriteRenderer>())
            sprites.push_back(sprite);
    }

    M3GfxAnimation* _mainAnim = nullptr; ///< taken in PerformLoad, below Content()
};

} // namespace Quillmont::Game::M3
