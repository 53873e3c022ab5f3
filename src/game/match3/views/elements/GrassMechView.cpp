/*
 * Shows grass as two layers of sprites on the board, one for short grass and one for tall. Loading
 * puts every grass cell in the short layer and those above level 1 in the tall one too, then
 * starts to listen. Later events make a layer grow or shrink at one cell and add a burst there.
 * Both layers draw from one pool and differ in sprites and order.
 */
#include "engine/mechs/covers/GrassMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/NodeLayerView.h"

namespace Quillmont::Game::M3 {
namespace {

class GrassMechGfx final : public MechGfx<GrassMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Grass_Element"};
    ByActivationM3GfxAnimationPool shortFx{"Grass_FxLvl1", 1}, tallFx{"Grass_FxLvl2", 1},
        spawnFx{"Grass_SpawnFx", 0.8f};
    std::vector<M3Sprite> shortSprites = GetSprites("grass-lvl1-", 1, 15);
    std::vector<M3Sprite> tallSprites = GetSprites("grass-lvl2-", 1, 15);

    void Populate(LevelRound&) override {
        shortFx.Populate(8);
        tallFx.Populate(8);
        spawnFx.Populate(9); // a sack sows so many cells at once
    }
};

/// Short grass everywhere, and tall grass over it where it takes two hits.
class GrassMechView final : public MechViewOf<GrassMech>,
                            public IElementListener<GrassElement>,
                            public IGoalAffectMechView {
public:
    using MechViewOf::MechViewOf;

    void OnLevelChanged(GrassElement& grass) override {
        // The level is the new one: at 1 the tall grass goes and the short grass under it stays,
        // while 2 or more shows tall grass growing.
        if (grass.level < 2) Mow(_tall, GrassMechGfx::Get().tallFx, grass);
        else ShowTallGrowing(grass);
    }
    // Only the short layer is touched here, so tall grass has to be gone by an earlier level
    // change.
    void OnDestroyed(GrassElement& grass) override { Mow(_short, GrassMechGfx::Get().shortFx, grass); }
    void OnAdded(GrassElement& grass) override {
        _short.Grow(grass.cell->Pos());
        ShowTallGrowing(grass);
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("grass.png"); }

private:
    // Both are in the same scene layer, so the higher order is what puts tall grass on top.
    static constexpr int SHORT_ORDER = 100, TALL_ORDER = 110;

    void PerformLoad() override {
        _short.Load(PosesOf(_mech.Elements()));
        std::vector<GrassElement*> tall;
        // A cell of level 2 is in both layers, one of level 1 only in the short one.
        std::ranges::copy_if(_mech.Elements(), std::back_inserter(tall),
                             [](const auto* grass) { return grass->level > 1; });
        _tall.Load(PosesOf(tall));
        ListenTo(_mech.listener, *this);
    }
    static void Mow(NodeLayerView& layer, ByActivationM3GfxAnimationPool& fx, const GrassElement& grass) {
        layer.Shrink(grass.cell->Pos());
        ShowBurst(fx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(grass.cell->Pos()));
        PlayLevelClip("grass_destroy");
    }
    void ShowTallGrowing(const GrassElement& grass) {
        _tall.Grow(grass.cell->Pos());
        // This burst goes to the back layer, where the grass is, and not to the explosion layer
        // that Mow uses.
        ShowBurst(GrassMechGfx::Get().spawnFx.GetInstance(Layers().back), BoardView::GetCellCenter(grass.cell->Pos()));
    }

    NodeLayerView _short{{.pool = GrassMechGfx::Get().elements,
                          .sprites = GrassMechGfx::Get().shortSprites,
                          .layer = Layers().back,
                          .order = SHORT_ORDER}};
    NodeLayerView _tall{{.pool = GrassMechGfx::Get().elements,
                         .sprites = GrassMechGfx::Get().tallSprites,
                         .layer = Layers().back,
                         .order = TALL_ORDER}};
};

} // namespace

extern const MechViewKind GRASS_VIEW = MechViewKindOf<GrassMechView, GrassMechGfx>;

} // namespace Quillmont::Game::M3
