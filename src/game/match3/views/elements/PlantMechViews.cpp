/*
 * Shows plants that spread over the board, with a common base for foliage and bushes. The base
 * keeps one plant for a cell, grows and removes it on the mech's events, and passes the same
 * changes to a NodeLayerView that draws the ground beneath. The kinds supply the pictures and the
 * bursts through Dress, ShowGrown and ShowGone. A growing plant holds the view of the tile it
 * swallows until EndGrowth, which is run by the end of the animation or earlier by a hit.
 */
#include "base/Random.h"
#include "engine/mechs/covers/PlantMechs.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/NodeLayerView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

/// What both kinds of plants have, by their names.
struct PlantPools {
    explicit PlantPools(const std::string& kind)
        : elements(kind + "_Element"), grounds(kind + "_BgElement"), blowFx(kind + "_BlowFx", 1) {}
    void Populate(const SpreadableElementMech& mech) {
        constexpr int TO_COME = 10, BLOW_COUNT = 16;
        // Plants can be added later, so there are spare instances: 12 at the start give 22 of both
        // the plants and the ground pieces.
        const int count = static_cast<int>(mech.Elements().size()) + TO_COME;
        elements.Populate(count);
        grounds.Populate(count);
        blowFx.Populate(BLOW_COUNT);
    }
    ByAnimatorM3GfxAnimationPool elements, grounds;
    ByActivationM3GfxAnimationPool blowFx;
};

/// Plants stand on ground that they share. One that grows swallows the tile of its cell.
class PlantMechView : public MechViewOf<SpreadableElementMech>,
                      public IElementListener<SpreadableElement>,
                      public IGoalAffectMechView {
public:
    void OnAdded(SpreadableElement& element) override {
        const GridCell pos = element.cell->Pos();
        Plant& plant = AddPlant(element);
        if (TileView* tile = TilesView::Get().GetTileViewInCell(*element.cell)) {
            tile->AddPositionUpdatingLock(); // its tile may soon be another one
            // The view is cut loose from its tile but stays on screen under the growing plant.
            // From here on this plant must release it, which EndGrowth does.
            plant.swallowedTile = &TilesView::Get().UnlinkTileView(*element.cell->fixedTile);
        }
        // The callback keeps the position and not the element, and finds the plant again by its
        // cell.
        plant.anim->PlayOnce("on", [this, pos] { EndGrowth(pos); });
        _ground.Grow(pos);
        PlayLevelClip("leaf_create");
    }
    void OnDestroyed(SpreadableElement& element) override {
        const GridCell pos = element.cell->Pos();
        // A plant may be hit while it still grows. Ending the growth first releases the swallowed
        // tile, which nothing else would do once the plant is out of the map.
        EndGrowth(pos);
        // A copy, because the next line destroys the entry while its animation is still needed
        // below.
        const Plant plant = _plants.at(pos);
        // This has to come before ShowGone, where a bush above looks for a neighbour below and
        // must not find this one.
        _plants.erase(pos);
        BoardView::TransferToExplosionLayer(plant.anim->Display(), Layers().explosion.fig2);
        plant.anim->PlayOnceAndRelease("off");
        _ground.Shrink(pos);
        ShowGone(pos, plant);
        PlayLevelClip("leaf_destroy");
    }

protected:
    struct Plant {
        M3GfxAnimation* anim;
        TileView* swallowedTile = nullptr; ///< as long as it grows
        /// The plant itself, then the flower on it.
        SpriteRenderer& Picture(int part = 0) const {
            return anim->Display().Child(0).Child(part).Owner().Get<SpriteRenderer>();
        }
    };

    PlantMechView(Match3::BaseMech& mech, PlantPools& pools, NodeLayerView::Look ground)
        : MechViewOf(mech), _pools(pools), _ground(ground) {}

    Plant* FindPlant(GridCell pos) {
        const auto found = _plants.find(pos);
        return found == _plants.end() ? nullptr : &found->second;
    }
    /// At once, when something happens to it before it is done.
    void EndGrowth(GridCell pos) {
        Plant& plant = _plants.at(pos);
        // The exchange empties the field, so a repeated call finds no tile and does not release it
        // twice. Grown plants can therefore pass through here as well.
        if (TileView* tile = std::exchange(plant.swallowedTile, nullptr)) tile->Release();
        plant.anim->GotoAndStop("stay");
        ShowGrown(pos);
    }

private:
    virtual void Dress(GridCell pos, const SpreadableElement& element, const Plant& plant) = 0;
    // Called whenever growth ends, also at load and on calls for a plant that was already grown,
    // so an override must bear repetition.
    virtual void ShowGrown(GridCell) {}
    virtual void ShowGone(GridCell pos, const Plant& plant) = 0;

    void PerformLoad() override {
        for (const SpreadableElement* element : _mech.Elements()) AddPlant(*element);
        // A second pass, after the plants are in the map: a bush picks its picture by its
        // neighbour below, which may have been added after it.
        for (const SpreadableElement* element : _mech.Elements()) EndGrowth(element->cell->Pos());
        _ground.Load(PosesOf(_mech.Elements()));
        ListenTo(_mech.listener, *this);
    }
    Plant& AddPlant(const SpreadableElement& element) {
        const GridCell pos = element.cell->Pos();
        const Plant plant{&_pools.elements.GetInstance(Layers().fig2)};
        plant.anim->Display().SetLocalPosition(BoardView::GetCellCenter(pos));
        // The plant is not in the map yet, so Dress gets it as an argument and cannot find it with
        // FindPlant.
        Dress(pos, element, plant);
        // The reference stays good when the map grows later, until this entry is erased.
        return _plants[pos] = plant;
    }

    PlantPools& _pools;
    std::unordered_map<GridCell, Plant> _plants;
    NodeLayerView _ground;
};

// --- Foliage

class FoliageMechGfx final : public MechGfx<FoliageMechGfx> {
public:
    static constexpr int VARIATION_COUNT = 3;
    PlantPools pools{"Foliage"};
    std::vector<M3Sprite> fronts = GetSprites("foliage-element-front-", 1, VARIATION_COUNT);

    void Populate(LevelRound& round) override { pools.Populate(*round.FindMech<FoliageMech>()); }

    /// Five pieces of ground serve all corners, turned towards the cells that are covered.
    static constexpr std::array<float, 15> GROUND_ANGLES = {0,  -90, 0,   90,  90, 0,   0, 180,
                                                            90, -90, -90, 180, 90, 180, 0};
    // Lists a piece for each of the 15 corner codes, to be read together with the angle at the
    // same place. Codes 1, 2, 4 and 8 share the first piece, turned by 0, -90, 90 and 180 degrees.
    std::vector<M3Sprite> groundSprites = [] {
        const std::vector<M3Sprite> pieces = GetSprites("foliage-back-", 1, 5);
        std::vector<M3Sprite> sprites;
        // These are places in the list of five, counted from 0. Code 7 is the seventh entry, 3, so
        // it shows the fourth piece at angle 0; code 11 shows the same piece at -90.
        for (const std::size_t piece : {0, 0, 1, 0, 1, 2, 3, 0, 2, 1, 3, 1, 3, 3, 4}) sprites.push_back(pieces[piece]);
        return sprites;
    }();
};

class FoliageMechView final : public PlantMechView, public ITappedMechView {
public:
    explicit FoliageMechView(Match3::BaseMech& mech)
        : PlantMechView(mech, FoliageMechGfx::Get().pools,
                        {.pool = FoliageMechGfx::Get().pools.grounds,
                         .sprites = FoliageMechGfx::Get().groundSprites,
                         .layer = Layers().foliageBack,
                         .angles = FoliageMechGfx::GROUND_ANGLES}) {}

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("foliage.png"); }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        // A cell without foliage is left for others to answer. Where there is foliage, the answer
        // is a sound alone.
        if (!FindPlant(tapCell.Pos())) return false;
        PlayLevelClip("leaf_tap");
        return true;
    }

private:
    void Dress(GridCell, const SpreadableElement&, const Plant& plant) override {
        const int variation = Base::Random::Shared().Range(0, FoliageMechGfx::VARIATION_COUNT);
        plant.Picture().SetSprite(FoliageMechGfx::Get().fronts[static_cast<std::size_t>(variation)]);
    }
    void ShowGone(GridCell pos, const Plant&) override {
        ShowBurst(FoliageMechGfx::Get().pools.blowFx.GetInstance(Layers().explosion.fig2),
                  BoardView::GetCellCenter(pos));
    }
};

// --- Bushes

class BushMechGfx final : public MechGfx<BushMechGfx> {
public:
    static constexpr int FLOWER_COUNT = 4;
    PlantPools pools{"Bush"};
    ByActivationM3GfxAnimationPool flowerBlowFx{"Bush_WithFlowerBlowFx", 1};
    std::vector<M3Sprite> fronts = GetSprites("bush-front-", 1, 2),
                          bottomFronts = GetSprites("bush-bottom-front-", 1, 2);
    std::vector<M3Sprite> flowers = GetSprites("bush-flower-", 1, FLOWER_COUNT);
    std::vector<M3Sprite> groundSprites = GetSprites("bush-back-", 1, 15);

    void Populate(LevelRound& round) override {
        pools.Populate(*round.FindMech<BushMech>());
        flowerBlowFx.Populate(16);
    }
};

/// Bushes that are fully grown bear a flower, which the first hit takes.
class BushMechView final : public PlantMechView {
public:
    explicit BushMechView(Match3::BaseMech& mech)
        : PlantMechView(mech, BushMechGfx::Get().pools,
                        {.pool = BushMechGfx::Get().pools.grounds,
                         .sprites = BushMechGfx::Get().groundSprites,
                         .layer = Layers().bushBack}) {}

    void OnLevelChanged(SpreadableElement& element) override {
        const GridCell pos = element.cell->Pos();
        // The level may change before the growth animation is over, so the plant is brought to its
        // final state before another animation starts on it.
        EndGrowth(pos);
        const Plant& plant = *FindPlant(pos);
        // Above 1 the bush has come into flower; otherwise a hit has taken the flower and the bush
        // itself remains.
        if (element.level > 1) {
            PutFlowerOn(plant);
            plant.anim->PlayOnce("flower");
            return;
        }
        plant.Picture(FLOWER).SetSprite(nullptr);
        plant.anim->PlayOnce("damage");
        ShowBlow(pos, BushMechGfx::Get().flowerBlowFx);
        PlayLevelClip("leaf_destroy");
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("bush.png"); }

private:
    static constexpr int FLOWER = 1;

    void Dress(GridCell, const SpreadableElement& element, const Plant& plant) override {
        // The instance comes from a pool and may still show the flower of an earlier bush, so the
        // part is emptied before the level is looked at.
        plant.Picture(FLOWER).SetSprite(nullptr);
        if (element.level > 1) PutFlowerOn(plant);
        ChoosePicture(element.cell->Pos(), plant);
    }
    void ShowGrown(GridCell pos) override {
        // A bush that has grown here hides the lower edge of the one above, so both are chosen
        // again. While it was growing, the upper one kept its edge.
        for (const GridCell near : {pos, pos.UpCell()})
            if (const Plant* plant = FindPlant(near)) ChoosePicture(near, *plant);
    }
    void ShowGone(GridCell pos, const Plant& plant) override {
        BushMechGfx& gfx = BushMechGfx::Get();
        // This cell is already out of the map, so the bush above now finds nothing below and gets
        // its lower edge back.
        if (const Plant* above = FindPlant(pos.UpCell())) ChoosePicture(pos.UpCell(), *above);
        // The flower's sprite tells whether the bush still bore one. A bush removed in full
        // flower, without the hit that takes it, bursts with the flower effect.
        ShowBlow(pos, plant.Picture(FLOWER).GetSprite() ? gfx.flowerBlowFx : gfx.pools.blowFx);
    }

    /// Neighbours differ, and one that has no bush below shows its lower edge.
    void ChoosePicture(GridCell pos, const Plant& plant) {
        const BushMechGfx& gfx = BushMechGfx::Get();
        const auto& sprites = FindPlant(pos.DownCell()) ? gfx.fronts : gfx.bottomFronts;
        // Even and odd cells take different pictures, and the choice depends on the place alone,
        // so a bush keeps its variant when its lower edge comes or goes.
        plant.Picture().SetSprite(sprites[pos.IsEven() ? 0 : 1]);
    }
    static void PutFlowerOn(const Plant& plant) {
        const int variation = Base::Random::Shared().Range(0, BushMechGfx::FLOWER_COUNT);
        plant.Picture(FLOWER).SetSprite(BushMechGfx::Get().flowers[static_cast<std::size_t>(variation)]);
    }
    static void ShowBlow(GridCell pos, ByActivationM3GfxAnimationPool& fx) {
        ShowBurst(fx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(pos));
    }
};

} // namespace

extern const MechViewKind FOLIAGE_VIEW = MechViewKindOf<FoliageMechView, FoliageMechGfx>;
extern const MechViewKind BUSH_VIEW = MechViewKindOf<BushMechView, BushMechGfx>;

} // namespace Quillmont::Game::M3
