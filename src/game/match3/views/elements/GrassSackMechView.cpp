/*
 * Shows seed sacks with a sprite chosen by level, and adds bursts and sounds for hits, taps and
 * the end. MakePicture sets the sprite, a level change goes through ShowChange, and the end
 * through ShowEnd. At level 1 a sprout also comes up, after a hit as well as after a tap.
 */
#include "engine/mechs/blockers/GrassSackMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

class GrassSackMechGfx final : public MechGfx<GrassSackMechGfx> {
public:
    static constexpr int MAX_LEVEL = 3;
    ByAnimatorM3GfxAnimationPool elements{"GrassSack_Element"};
    ByActivationM3GfxAnimationPool seedsFx{"GrassSack_SeedsFx", 1}, sproutFx{"GrassSack_SproutFx", 0.7f},
        blowFx{"GrassSack_BlowFx", 1.5f};
    std::vector<M3Sprite> sprites = GetSprites("grassSack-", 1, MAX_LEVEL);

    void Populate(LevelRound& round) override {
        constexpr std::size_t MOST = 4;
        const std::size_t sackCount = round.FindMech<GrassSackMech>()->Elements().size();
        // One instance per sack, but four at the most: two sacks fill two, ten fill four, and none
        // fill nothing.
        for (auto* pool : {&seedsFx, &sproutFx, &blowFx}) pool->Populate(static_cast<int>(std::min(sackCount, MOST)));
    }
};

/// Sacks of seed. The fewer hits one takes, the more grass looks out of it.
class GrassSackMechView final : public ElementMechView<GrassSackMech>, public IGoalAffectMechView {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(GrassSack& sack) override {
        constexpr float SPROUT_DELAY = 0.25f;
        ShowChange(sack, Layers().fig2, "off").PlayOnce("on");
        ShowBurst(GrassSackMechGfx::Get().seedsFx.GetInstance(Layers().explosion.fx), PlaceOf(sack));
        // The level is already the new one. After a hit the sprout waits 0.25 s, while a tap shows
        // it at once.
        if (sack.level == 1) ShowSprout(sack, SPROUT_DELAY);
        PlayLevelClip("sack_hit");
    }
    /// The grass around it grows a moment later.
    void OnDestroyed(GrassSack& sack) override {
        ShowEnd(sack, Layers().explosion.fig2, "destroy");
        ShowBurst(GrassSackMechGfx::Get().blowFx.GetInstance(Layers().explosion.fx), PlaceOf(sack));
        PlayLevelClip("sack_destroy");
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("grassSack.png"); }

private:
    M3GfxAnimation& MakePicture(const GrassSack& sack) override {
        GrassSackMechGfx& gfx = GrassSackMechGfx::Get();
        M3GfxAnimation& anim = gfx.elements.GetInstance(Layers().fig2);
        // Clamped before 1 is taken off, as a level of 0 would otherwise turn into a huge index.
        // Level 3 gives sprites[2], and so does level 9.
        const auto place = static_cast<std::size_t>(std::clamp(sack.level, 1, GrassSackMechGfx::MAX_LEVEL) - 1);
        // The sprite is set each time, since a picture from the pool may still have that of
        // another level.
        anim.Display().Child(0).Owner().Get<SpriteRenderer>().SetSprite(gfx.sprites[place]);
        anim.GotoAndStop("stay");
        return anim;
    }
    bool ShowTap(const GrassSack& sack, GridPoint) override {
        AnimOf(sack).PlayOnce("tap");
        if (sack.level == 1) ShowSprout(sack, 0);
        PlayLevelClip("sack_tap");
        return true;
    }
    static void ShowSprout(const GrassSack& sack, float delay) {
        // 0.3 instead of the middle's 0.5 puts the sprout a fifth of a cell above the centre.
        const Vec3 top = BoardView::GetLocalPosition(sack.cell->Pos(), 0.3f, 0.5f);
        ShowBurst(GrassSackMechGfx::Get().sproutFx.GetInstance(Layers().explosion.fx), top, delay);
    }
};

} // namespace

extern const MechViewKind GRASS_SACK_VIEW = MechViewKindOf<GrassSackMechView, GrassSackMechGfx>;

} // namespace Quillmont::Game::M3
