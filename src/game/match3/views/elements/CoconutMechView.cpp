/*
 * Shows coconuts level by level, with one sprite and one crack effect for each level on a shared
 * kind of animation. On a change the tile view reads the new level, bursts the crack of the level
 * just left and swaps its picture. The last crack comes when the tile blows up. Levels count from
 * 1, and the gfx class turns them into array places.
 */
#include "engine/mechs/tiles/CoconutMech.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class CoconutMechGfx final : public MechGfx<CoconutMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Coconut_Element"};
    std::vector<M3Sprite> sprites = GetSprites("coconut-", 1, CoconutRules::LEVEL_COUNT);
    M3Sprite goal = GetSprite("coconut.png");

    const M3Sprite& SpriteOf(int level) const { return sprites[PlaceOf(level)]; }
    M3GfxAnimation& GetCoconut(int level, Transform& parent) {
        M3GfxAnimation& coconut = elements.GetInstance(parent);
        // All levels share one pool, so an instance may still wear the sprite of another level.
        BodyOf(coconut).SetSprite(SpriteOf(level));
        return coconut;
    }
    /// What breaks off one that leaves that level.
    void ShowCrack(int level, GridPoint pos, float delay) {
        ShowBurst(_crackFx[PlaceOf(level)].GetInstance(Layers().explosion.fx),
                  BoardView::GetLocalPosition(pos, 0.5f, 0.5f), delay);
    }
    void Populate(LevelRound& round) override {
        const int count = static_cast<int>(round.FindMech<CoconutMech>()->Tiles().size()) + 5;
        elements.Populate(count);
        for (auto& pool : _crackFx) pool.Populate(std::min(count, 8));
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(SpriteOf(tileVariant.subId), parent);
    }

private:
    static std::size_t PlaceOf(int level) {
        // A level out of range takes the nearest place: level 0 gives place 0, level 2 gives place
        // 1. The subId of a tile variant passes through here too.
        return static_cast<std::size_t>(std::clamp(level, 1, CoconutRules::LEVEL_COUNT) - 1);
    }
    std::array<ByActivationM3GfxAnimationPool, CoconutRules::LEVEL_COUNT> _crackFx{{
        {"Coconut_CrackFx1", 1},
        {"Coconut_CrackFx2", 1},
        {"Coconut_CrackFx3", 1},
    }};
};

class CoconutTileView final : public StirringTileView<LevelTile> {
public:
    CoconutTileView() : StirringTileView({"coconut_tap", "coconut_hit"}, 16, 25) {}

    void ShowLevelChange() {
        constexpr float SHELL_DELAY = 0.3f;
        const int level = GetTile().level;
        // The level has already dropped, so the one just left is level + 1: a tile now at 2 shows
        // the third crack after the delay, a tile now at 1 the second crack at once.
        CoconutMechGfx::Get().ShowCrack(level + 1, GetTile().Pos(), level == 2 ? SHELL_DELAY : 0);
        // The old picture has to go before _mainAnim is overwritten, as the view keeps no other
        // pointer to it.
        PerformClear();
        _mainAnim = &CoconutMechGfx::Get().GetCoconut(level, Content());
        PlayBetweenStirs("on");
        PlayHitSound();
    }
    void ShowBlow() override {
        constexpr float CRACK_DELAY = 0.25f;
        StirringTileView::ShowBlow();
        CoconutMechGfx::Get().ShowCrack(1, GetTile().Pos(), CRACK_DELAY);
    }

private:
    void PerformLoad() override {
        _mainAnim = &CoconutMechGfx::Get().GetCoconut(GetTile().level, Content());
        _mainAnim->GotoAndStop("idle");
    }
};

/// Coconuts crack, open, and burst.
class CoconutMechView final : public TileElementMechView<CoconutMech, CoconutMechGfx, CoconutTileView> {
public:
    using TileElementMechView::TileElementMechView;
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return CoconutMechGfx::Get().SpriteOf(1); }
};

} // namespace

extern const MechViewKind COCONUT_VIEW = MechViewKindOf<CoconutMechView, CoconutMechGfx, CoconutTileView>;

} // namespace Quillmont::Game::M3
