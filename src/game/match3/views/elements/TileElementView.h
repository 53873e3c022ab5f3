#pragma once
#include "engine/mechs/tiles/LevelTile.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

/// What elements that lie among the tiles have in common.
namespace Quillmont::Game::M3 {

/// The picture that an element's body is, or one of those on it.
inline SpriteRenderer& BodyOf(const M3GfxAnimation& anim) {
    return *anim.Display().Child(0).Owner().Find<SpriteRenderer>();
}
inline SpriteRenderer& PartOf(const M3GfxAnimation& anim, int child) {
    return *anim.Display().Child(0).Child(child).Owner().Find<SpriteRenderer>();
}

struct TileSounds {
    const char* tap;
    const char* hit;
};

/// Stirs now and then while it waits, answers a tap, and leaves in its state "off".
template<class T>
class StirringTileView : public OneAnimTileView<T>, public ITappedTileView, public IIdleEventHandler {
public:
    void ShowAppear(float) override { _stirs.ActivateWithProgress(); }
    void ShowIdle() override {
        OneAnimTileView<T>::ShowIdle();
        _stirs.ActivateWithProgress();
    }
    void ShowTapEffect() override {
        PlayBetweenStirs("tap");
        PlayLevelClip(_sounds.tap);
    }
    void ShowBlow() override {
        if (!_mainAnim) return;
        ShowEnd();
        PlayLevelClip(_sounds.hit);
    }
    M3PoolableGo* DisconnectAndGetView() override {
        _stirs.Deactivate();
        return std::exchange(_mainAnim, nullptr);
    }
    void HandleIdleEvent() override {
        if (_mainAnim) _mainAnim->PlayOnce("idle");
    }

protected:
    using OneAnimTileView<T>::_mainAnim;

    /// Seconds between two stirs.
    explicit StirringTileView(TileSounds sounds, float minDelay = 6, float maxDelay = 10)
        : _sounds(sounds), _stirs(*this, minDelay, maxDelay) {}

    void PlayBetweenStirs(std::string_view state) {
        _stirs.Deactivate();
        if (!_mainAnim) return;
        _mainAnim->GotoAndStop("idle"); // a stir may have moved parts that this state leaves alone
        _mainAnim->PlayOnce(state, [this] { _stirs.Activate(); });
    }
    void PlayHitSound() { PlayLevelClip(_sounds.hit); }
    /// What it showed plays on among the tiles, without the tile.
    void ShowEnd() {
        _stirs.Deactivate();
        M3GfxAnimation* anim = std::exchange(_mainAnim, nullptr);
        if (!anim) return;
        BoardView::TransferToTileLayer(anim->Display());
        anim->PlayOnceAndRelease("off");
    }
    /// After a hit: the next picture comes while the old one leaves.
    void ShowExchange(M3GfxAnimation& next) {
        ShowEnd();
        _mainAnim = &next;
        next.GotoAndStop("idle");
        PlayBetweenStirs("on");
        PlayHitSound();
    }

    void PerformFreeze() override {
        _stirs.Deactivate();
        OneAnimTileView<T>::PerformFreeze();
    }
    void PerformUnfreeze() override { _stirs.ActivateWithProgress(); }
    void PerformClear() override {
        _stirs.Deactivate();
        OneAnimTileView<T>::PerformClear();
    }

private:
    TileSounds _sounds;
    IdleEventGenerator _stirs;
};

/// Adds to a tile view what elements need that match by colour. When a match takes one it is simply gone; a kind with
/// an end of its own says so in ShowMatch.
template<class View>
class ColoredTileView : public View, public IColoredTileView {
public:
    void SaveDataForShowMatch(int index) override { _savedIndex = index; }
    int SavedForShowMatchIndex() const override { return _savedIndex; }
    void ShowMatch(float) override {}
    M3GfxAnimation* UnlinkMainAnimForEmergence() override {
        if (this->_mainAnim) this->_mainAnim->GotoAndStop("idle");
        return static_cast<M3GfxAnimation*>(this->DisconnectAndGetView());
    }
    void UpdateContentColor() override {
        this->PerformClear();
        this->PerformLoad();
        this->ShowIdle();
    }
    void ForceShuffleComplete() override { UpdateContentColor(); }

protected:
    using View::View;

private:
    int _savedIndex = 0;
};

/// The pictures of elements that look alike but for their colour.
template<class Gfx>
class ColoredTileGfx : public MechGfx<Gfx> {
public:
    ByAnimatorM3GfxAnimationPool elements;
    M3ColorSprites sprites;

    M3GfxAnimation& GetElement(int colorId, Transform& parent) {
        M3GfxAnimation& anim = elements.GetInstance(parent);
        BodyOf(anim).SetSprite(sprites[colorId]);
        return anim;
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(sprites[tileVariant.subId], parent);
    }

protected:
    ColoredTileGfx(std::string_view elementTemplate, std::string_view spriteName)
        : elements(elementTemplate), sprites(GetColorSprites(spriteName)) {}
};

/// The view of a tile with such a picture.
template<class Gfx>
class ColoredElementTileView : public ColoredTileView<StirringTileView<Tile>> {
protected:
    using ColoredTileView::ColoredTileView;
    void PerformLoad() override {
        _mainAnim = &Gfx::Get().GetElement(GetTile().ColorId(), Content());
        _mainAnim->GotoAndStop("idle");
    }
};

/// Takes the picture off a tile that is about to go, so that it can fly on; null when it has none.
inline M3GfxAnimation* TakePictureOf(const Tile& tile) {
    TileView* view = TilesView::Get().GetTileViewByModel(&tile);
    return view ? static_cast<M3GfxAnimation*>(view->DisconnectAndGetView()) : nullptr;
}

/// The mech view of elements that fly to their goal when they are destroyed. Gfx has the picture that flies, `goal`;
/// View shows what a hit has changed with ShowLevelChange.
template<class Mech, class Gfx, class View, class T = LevelTile>
class TileElementMechView : public MechViewOf<Mech>,
                            public std::remove_pointer_t<decltype(Mech::listener)>,
                            public ISpriteGoalFlyView {
public:
    using MechViewOf<Mech>::MechViewOf;

    void OnLevelChanged(T& tile) override {
        if (auto* view = TilesView::Get().GetTileViewAs<View>(&tile)) view->ShowLevelChange();
    }
    Goal* FindGoalForTileFly(Tile&) override { return this->_mech.MainGoal(); }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return Gfx::Get().goal; }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return Gfx::Get().goal; }

protected:
    void PerformLoad() override { this->ListenTo(this->_mech.listener, *this); }
};

} // namespace Quillmont::Game::M3
