/*
 * Draws the chains that cover a tile and plays their rattling, breaking and sounds. One pooled
 * picture holds both chains of a cell; when a level is lost that picture stays with one chain, and
 * another instance plays the second one breaking off. Taps, level changes and tiles moved by
 * gravity all end in Rattle, which brings the picture back to its idle frame.
 */
#include "engine/mechs/covers/ChainMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/GravityMechView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class ChainMechGfx final : public MechGfx<ChainMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Chain_Element"};
    ByActivationM3GfxAnimationPool breakFx{"Chain_BreakFx", 1};

    void Populate(LevelRound& round) override {
        // The sum covers the standing picture of a chain and one more for each level that breaks
        // off before the last, so a chain of level 2 needs two. Ten such chains make 20, and the
        // pool then starts with 16.
        constexpr int MOST = 16;
        int levels = 0;
        for (const ChainElement* chain : round.FindMech<ChainMech>()->Elements()) levels += chain->level;
        elements.Populate(std::min(levels, MOST));
        breakFx.Populate(4);
    }
};

/// One chain lies across the tile for each level, the second as a mirror image of the first. They rattle when
/// something touches them: a finger, a hit, or a tile that falls through.
class ChainMechView final : public ElementMechView<ChainMech>,
                            public TileCover<ChainElement>,
                            public IGoalAffectMechView,
                            public IFallReactMechView {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(ChainElement& chain) override {
        ShowChains(AnimOf(chain), true, false);
        Rattle(chain);
        // The piece that breaks off is another instance, so it needs its place, its flip and its
        // choice of chain before it plays. It shows just the second chain, which was hidden on the
        // standing picture above.
        M3GfxAnimation& broken = ChainMechGfx::Get().elements.GetInstance(Layers().explosion.front);
        broken.Display().SetLocalPosition(PlaceOf(chain));
        Mirror(broken, chain);
        ShowChains(broken, false, true);
        broken.PlayOnceAndRelease("off");
        ShowBreak(chain);
    }
    void OnDestroyed(ChainElement& chain) override {
        ShowEnd(chain, Layers().explosion.front, "off");
        ShowBreak(chain);
    }
    void OnGravityProcessFinished(GravityMoveProcess& process) override { RattleAt(process.destCell); }
    void OnGravityProcessProlonged(GravityMoveProcess& process) override { RattleAt(process.fromCell); }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("chain.png"); }

private:
    M3GfxAnimation& MakePicture(const ChainElement& chain) override {
        M3GfxAnimation& anim = ChainMechGfx::Get().elements.GetInstance(Layers().front);
        Mirror(anim, chain);
        ShowChains(anim, true, chain.level > 1);
        anim.GotoAndStop("idle");
        return anim;
    }
    bool ShowTap(const ChainElement& chain, GridPoint) override {
        Rattle(chain);
        PlayLevelClip("chain_tap");
        return true;
    }

    static void Mirror(const M3GfxAnimation& anim, const ChainElement& chain) {
        // The picture is drawn as a flipped chain, so one that is not flipped gets the scale -1.
        anim.Display().SetLocalScale({chain.isFlipped ? 1.0f : -1.0f, 1, 1});
    }
    static void ShowChains(const M3GfxAnimation& anim, bool first, bool second) {
        const Transform& body = anim.Display().Child(0);
        // The children lie in reverse: child 0 is the second chain, child 1 the first.
        body.Child(0).Owner().SetActive(second);
        body.Child(1).Owner().SetActive(first);
    }
    void Rattle(const ChainElement& chain) {
        M3GfxAnimation& anim = AnimOf(chain);
        anim.PlayOnce("tap", [&anim] { anim.GotoAndStop("idle"); });
    }
    void RattleAt(const GravityCell* cell) {
        // A null cell and a cell without a chain both do nothing.
        if (const ChainElement* chain = cell ? cell->boardCell->Find<ChainElement>() : nullptr) Rattle(*chain);
    }
    static void ShowBreak(const ChainElement& chain) {
        ShowBurst(ChainMechGfx::Get().breakFx.GetInstance(Layers().explosion.fx), PlaceOf(chain));
        PlayLevelClip("chain_destroy");
    }
};

} // namespace

extern const MechViewKind CHAIN_VIEW = MechViewKindOf<ChainMechView, ChainMechGfx>;

} // namespace Quillmont::Game::M3
