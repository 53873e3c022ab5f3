/*
 * Gives coloured tile elements their look, their tap and the burst of ordinary tiles. The look
 * number picks a kind and a colour, and the gfx turns it into a sprite, an animation and a blow
 * effect from the pools of that kind. The tile view takes its animation on loading and gives it up
 * at the first burst. For a match, look, sound and place are saved beforehand, and ShowMatch()
 * works from those instead of the tile.
 */
#pragma once
#include "game/match3/views/elements/TileElementView.h"

/// Coloured elements that burst as ordinary tiles do. A look is a number from 1 on: the colours of the first kind, then
/// those of the next.
namespace Quillmont::Game::M3 {

template<class Gfx>
class BurstingTileGfx : public MechGfx<Gfx> {
public:
    const M3Sprite& SpriteOf(int look) { return KindOf(look).sprites[ColorOf(look)]; }
    M3GfxAnimation& GetElement(int look, Transform& parent) {
        M3GfxAnimation& anim = KindOf(look).elements.GetInstance(parent);
        // One pool serves all colours of a kind, so an instance may still wear the colour of its
        // last use.
        BodyOf(anim).SetSprite(SpriteOf(look));
        return anim;
    }
    void ShowBlowFx(int look, Vec3 place, float delay = 0) {
        ShowBurst(KindOf(look).blowFx.GetInstance(ColorOf(look), Layers().explosion.fx), place, delay);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(SpriteOf(tileVariant.subId), parent);
    }

protected:
    void AddKind(const char* element, const char* sprites, const char* blowFx) {
        _kinds.push_back(std::make_unique<Kind>(element, sprites, blowFx));
    }
    // The count is per kind. Kinds added later are not reached, so AddKind() has to come first.
    void PopulateElements(int count) {
        for (const auto& kind : _kinds) {
            kind->elements.Populate(count);
            kind->blowFx.Populate(3);
        }
    }

private:
    struct Kind {
        // The lambda keeps the pointer blowFxName, not a copy of the text: pass a string that
        // outlives the pools, such as a literal.
        Kind(const char* element, const char* spriteName, const char* blowFxName)
            : elements(element), sprites(GetColorSprites(spriteName)), blowFx([blowFxName](int colorId) {
                  return std::make_unique<ByActivationM3GfxAnimationPool>(WithColorName(blowFxName, colorId), 0.9f);
              }) {}
        ByAnimatorM3GfxAnimationPool elements;
        M3ColorSprites sprites;
        M3ColorPools<ByActivationM3GfxAnimationPool> blowFx;
    };
    // If there were 6 colours, look 8 would be kind (8 - 1) / 6 = 1, the second one, and colour 7
    // % 6 + 1 = 2. Looks must start at 1; one beyond the last kind makes at() throw.
    Kind& KindOf(int look) { return *_kinds.at(static_cast<std::size_t>((look - 1) / M3Diff::COLOR_COUNT)); }
    static int ColorOf(int look) { return (look - 1) % M3Diff::COLOR_COUNT + 1; }

    std::vector<std::unique_ptr<Kind>> _kinds;
};

/// Gfx is a BurstingTileGfx that tells the look of a tile with LookOf.
template<class T, class Gfx>
class BurstingTileView : public ColoredTileView<OneAnimTileView<T>>, public ITappedTileView {
    using Colored = ColoredTileView<OneAnimTileView<T>>;

public:
    void ShowAppear(float) override { this->ShowIdle(); }
    void ShowTapEffect() override {
        if (_mainAnim) _mainAnim->PlayOnce("tap", [this] { this->ShowIdle(); });
        PlayLevelClip(Sounds().tap);
    }
    void ShowBlow() override { Burst(Sounds().hit); }
    void SaveDataForShowMatch(int index) override {
        Colored::SaveDataForShowMatch(index);
        _savedLook = Gfx::LookOf(this->GetTile());
        _savedSound = Sounds().hit;
        _savedPlace = BoardView::GetLocalPosition(this->GetTile().Pos(), 0.5f, 0.5f);
    }
    void ShowMatch(float delay) override {
        Burst(_savedSound);
        Gfx::Get().ShowBlowFx(_savedLook, _savedPlace, delay);
    }

protected:
    using OneAnimTileView<T>::_mainAnim;
    virtual TileSounds Sounds() const = 0;
    void PerformLoad() override { _mainAnim = &Gfx::Get().GetElement(Gfx::LookOf(this->GetTile()), this->Content()); }

private:
    void Burst(const char* sound) {
        // A second burst finds _mainAnim empty and plays just the sound. The animation moves to
        // the tile layer so that it can play on without the tile's view.
        if (M3GfxAnimation* anim = std::exchange(_mainAnim, nullptr)) {
            BoardView::TransferToTileLayer(anim->Display());
            anim->PlayOnceAndRelease("match");
        }
        PlayLevelClip(sound);
    }

    int _savedLook = 1;
    const char* _savedSound = "";
    Vec3 _savedPlace;
};

} // namespace Quillmont::Game::M3
