/*
 * Shows ice blocks, which change their sprite as they lose a level and burst at the end. The base
 * class keeps the views, and this class makes their pictures and answers the engine's events. A
 * hit starts the jump and the splinters at once but changes the sprite later, at the top of the
 * jump. Idle events start after loading and run over the views of the blocks.
 */
#include "engine/mechs/blockers/IceBlockMech.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

class IceBlockMechGfx final : public MechGfx<IceBlockMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"IceBlock_Element"};
    ByActivationM3GfxAnimationPool blowFx{"IceBlock_BlowFx", 0.7f};
    std::vector<M3Sprite> sprites = GetSprites("iceBlock-", 1, 2);

    void Populate(LevelRound&) override { blowFx.Populate(8); }
};

/// Blocks of ice jump when they are hit. Now and then a shiver runs over all of them, from corner to corner.
class IceBlockMechView final : public ElementMechView<IceBlockMech>,
                               public IGoalAffectMechView,
                               public IIdleEventHandler {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(IceBlockElement& block) override {
        AnimOf(block).PlayOnce("jump");
        // The block may be gone before the top of the jump, hence the look for its view. The level
        // is read only then, so after two quick hits both actions dress the block for its latest
        // level.
        M3TimeLineScheduler::Get().AddAction(JUMP_TOP_TIME, [this, &block] {
            if (FindView(block)) Dress(AnimOf(block), block);
        });
        ShowBlow(block);
    }
    void OnDestroyed(IceBlockElement& block) override {
        ShowEnd(block, Layers().fig2, "burst");
        ShowBlow(block);
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("iceBlock.png"); }

    void HandleIdleEvent() override {
        constexpr float DELAY_PER_CELL = 0.18f, CROSSFADE = 0.1f; // one of them may be in the air
        for (auto& [block, view] : Views()) {
            const GridCell pos = block->cell->Pos();
            // The delay grows with the distance from the corner: the block at row 2, column 3
            // starts after 5 * 0.18 = 0.9 s, and blocks on the same diagonal start together.
            view.Anim()->PlayOnce("idle", {}, 1, CROSSFADE, static_cast<float>(pos.row + pos.col) * DELAY_PER_CELL);
        }
    }

private:
    static constexpr float JUMP_TOP_TIME = 0.283f; ///< when it loses its outer layer

    void PerformPostLoad() override { _idleEvents.ActivateWithProgress(); }
    M3GfxAnimation& MakePicture(const IceBlockElement& block) override {
        M3GfxAnimation& anim = IceBlockMechGfx::Get().elements.GetInstance(Layers().fig2);
        Dress(anim, block);
        anim.GotoAndStop("stay");
        return anim;
    }
    static void Dress(const M3GfxAnimation& anim, const IceBlockElement& block) {
        const auto& sprites = IceBlockMechGfx::Get().sprites;
        // Below level 2 the first sprite is used, from level 2 on the second. The renderer has to
        // be on the first child of the picture.
        anim.Display().Child(0).Owner().Get<SpriteRenderer>().SetSprite(sprites[block.level < 2 ? 0 : 1]);
    }
    static void ShowBlow(const IceBlockElement& block) {
        constexpr float DELAY = 0.05f;
        ShowBurst(IceBlockMechGfx::Get().blowFx.GetInstance(Layers().explosion.fx), PlaceOf(block), DELAY);
        PlayLevelClip("ice_destroy");
    }

    IdleEventGenerator _idleEvents{*this, 6, 10};
};

} // namespace

extern const MechViewKind ICE_BLOCK_VIEW = MechViewKindOf<IceBlockMechView, IceBlockMechGfx>;

} // namespace Quillmont::Game::M3
